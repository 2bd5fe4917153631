import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { Form参数解析插件 } from '../../../../../service/framework/plugins';
import { Left, Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../../../service/interface-logic/check/check-login-jwt';
import { 存放文件, 认出图片 } from '../../../model/files';

const 参数 = new Form参数解析插件(z.object({ kind: z.enum(['avatar', 'feedback', 'chat', 'journey', 'skin']) }));

const 上传图片 = 接口逻辑.构造([参数], async ({ form: { files } }, { userId }: { userId: string }) => {
  const [图片, 多余的] = files.filter(({ fieldname }) => fieldname === 'files');
  if (!图片 || 多余的) return new Left('请选择一张图片');
  const 扩展名 = 认出图片(图片.buffer);
  return 扩展名 ? new Right(await 存放文件(userId, 图片.buffer, 扩展名)) : new Left('只支持 JPEG、PNG 或 WebP 图片');
});

export default new 接口(
  '/api/project/vorbel/file/upload',
  'post',
  检查系统用户登录.绑定(上传图片),
  new 常用接口返回器(
    z.enum(['未登录', '请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片']),
    z.object({ id: z.string(), url: z.string() }),
    Vorbel跨域头,
  ),
);
