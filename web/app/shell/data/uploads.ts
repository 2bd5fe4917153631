import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 上传图片契约 } from '../../../toolkit/contracts/api/files';
import { 认定用户 } from '../../../toolkit/request/call';
import { 压缩照片 } from './compress-photo';

export type 图片种类 = 正文<typeof 上传图片契约>['kind'];
export type 上传文件 = 回答<typeof 上传图片契约>;

export async function 上传图片文件(图片: Blob, 种类: 图片种类, 信号?: AbortSignal): Promise<上传文件> {
  // 压缩要花时间；这时换了人，照片不能传到别人名下。
  const 我 = 认定用户();
  const 用途 = 种类 === 'avatar' || 种类 === 'skin' ? 'avatar' : 'photo';
  return 我.调用(上传图片契约, { kind: 种类, files: await 压缩照片(图片, `${种类}.jpg`, 用途) }, { 信号 });
}
