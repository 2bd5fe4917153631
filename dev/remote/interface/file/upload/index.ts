import { Left, Right } from '../../../../../service/framework/result';
import { 上传图片契约, 照片太多了 } from '../../../../../web/toolkit/contracts/api/files';
import { 存放文件, 认出图片 } from '../../../model/files';
import { 造表单接口 } from '../../remote-endpoint';

export default 造表单接口(上传图片契约, async (userId, { operationId }, [图片, 多余的]) => {
  if (!图片 || 多余的) return new Left('请选择一张图片');
  const 扩展名 = 认出图片(图片.buffer);
  if (!扩展名) return new Left('只支持 JPEG、PNG 或 WebP 图片');
  const 文件 = await 存放文件(userId, 图片.buffer, 扩展名, operationId);
  return 文件 ? new Right(文件) : new Left(照片太多了);
});
