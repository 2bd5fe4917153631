/*
 * Takes in, serves and deletes users' pictures. Reading passes the login check first, which
 * supplies the user id for the lookup; the path is returned only when id, extension and owner all
 * match. Uploads are recognised by their bytes before they are stored.
 */
import { 静态文件返回器 } from '../../../service/framework/host/file-returners';
import { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { 路径解析插件 } from '../../../service/framework/plugins';
import { Left, Right } from '../../../service/framework/result';
import { 检查系统用户登录 } from '../../../service/interface-logic/check/check-login-jwt';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 上传图片契约, 删除文件契约, 照片太多了 } from '../../../web/toolkit/contracts/api/files';
import { 造表单接口 } from '../interface/remote-endpoint';
import { 存放文件, 文件路径, 没人用, 认出图片 } from '../model/files';
import { 远端句柄 } from '../model/schema';
import { 设置 } from '../settings';
import { type 主题, 写迁移 } from './subject';

/** 别人的文件和没有的文件，回答一样。 */
const 找到自己的文件 = 接口逻辑.构造([new 路径解析插件()], async ({ path }, { userId }: { userId: string }) => {
  // Drops the dot: ".webp" becomes "webp". The id is the file name without those five characters.
  const 扩展名 = path.ext.slice(1);
  const 文件 = await 远端句柄()
    .selectFrom('vorbel_file')
    .select('id')
    .where('id', '=', path.file.slice(0, -path.ext.length))
    .where('extension', '=', 扩展名)
    .where('user_id', '=', userId)
    .executeTakeFirst();
  return 文件 ? new Right({ filePath: 文件路径(文件.id, 扩展名) }) : new Left('文件不存在');
});

const 读取文件 = new 接口(
  /^\/api\/project\/vorbel\/file\/[0-9a-f-]{36}\.[a-z]+$/,
  'get',
  检查系统用户登录.绑定(找到自己的文件),
  // 浏览器的缓存不看令牌：留下了，同一台设备上的下一个人也读得到。
  new 静态文件返回器({ 缓存控制: 'no-store', MIME类型映射: { '.webp': 'image/webp' } }),
);

const 上传图片 = 造表单接口(上传图片契约, async (userId, { operationId }, [图片, 多余的]) => {
  if (!图片 || 多余的) return new Left('请选择一张图片');
  // The file name and the type sent along play no part; the extension comes from the content.
  const 扩展名 = 认出图片(图片.buffer);
  if (!扩展名) return new Left('只支持 JPEG、PNG 或 WebP 图片');
  // No file back means the user's storage is full.
  const 文件 = await 存放文件(userId, 图片.buffer, 扩展名, operationId);
  return 文件 ? new Right(文件) : new Left(照片太多了);
});

export const 文件: 主题 = {
  迁移们: [
    写迁移(
      'remote-file-0001',
      'create table remote_let_go_file (id text primary key references vorbel_file (id) on delete cascade) strict',
    ),
  ],
  接口们: [
    读取文件,
    上传图片,
    造应用接口(删除文件契约, async (用户id, { id }) => {
      const 删 = 远端句柄().deleteFrom('vorbel_file').where('id', '=', id).where('user_id', '=', 用户id);
      // Normally only a file nobody uses is deleted; with 只照约定 on, use is not checked. The answer
      // is the same when nothing matched, so it doesn't show whether a file was there.
      await (设置.只照约定 ? 删 : 删.where(没人用())).execute();
      return new Right({});
    }),
  ],
};
