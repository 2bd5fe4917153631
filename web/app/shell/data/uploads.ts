import { v4 as 新编号 } from 'uuid';
import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 上传图片契约, 删除文件契约 } from '../../../toolkit/contracts/api/files';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 压缩照片 } from './compress-photo';

export type 图片种类 = 正文<typeof 上传图片契约>['kind'];
export type 上传文件 = 回答<typeof 上传图片契约>;

/** 失败时提示并抛出；`安静` 的只抛出，由调用的人说。 */
export async function 上传图片文件(图片: Blob, 种类: 图片种类, 信号?: AbortSignal, 安静 = false): Promise<上传文件> {
  // 压缩要花时间；这时换了人，照片不能传到别人名下。
  const 我 = 认定用户();
  const 用途 = 种类 === 'avatar' || 种类 === 'skin' ? 'avatar' : 'photo';
  const files = await 压缩照片(图片, `${种类}.jpg`, 用途);
  const 问 = 安静 ? 我.安静取得 : 我.调用;
  return 问(上传图片契约, { kind: 种类, operationId: 新编号(), files }, { 信号 });
}

/** 传了又不要的；还有记录在用的，服务会留着。没删成也不惊动人：没有记录用，过一天服务自己删。 */
export function 删除上传文件(id: string): void {
  安静取得(删除文件契约, { id }).catch((错误: unknown) => 获得网页日志().warn('没用上的照片没能马上删掉', 错误));
}
