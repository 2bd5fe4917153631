import { 静态文件返回器 } from '../../../../../service/framework/host/file-returners';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { 路径解析插件 } from '../../../../../service/framework/plugins';
import { Left, Right } from '../../../../../service/framework/result';
import { 检查系统用户登录 } from '../../../../../service/interface-logic/check/check-login-jwt';
import { 文件路径 } from '../../../model/files';
import { 远端句柄 } from '../../../model/schema';

/** 别人的文件和没有的文件，回答一样。 */
const 找到自己的文件 = 接口逻辑.构造([new 路径解析插件()], async ({ path }, { userId }: { userId: string }) => {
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

export default new 接口(
  /^\/api\/project\/vorbel\/file\/[0-9a-f-]{36}\.[a-z]+$/,
  'get',
  检查系统用户登录.绑定(找到自己的文件),
  // 浏览器的缓存不看令牌：留下了，同一台设备上的下一个人也读得到。
  new 静态文件返回器({ 缓存控制: 'no-store', MIME类型映射: { '.webp': 'image/webp' } }),
);
