import { v4 as 新编号 } from 'uuid';
import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 上传图片契约, 删除文件契约 } from '../../../toolkit/contracts/api/files';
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

/** 传了又不要的；记录放下的由服务自己删。失败时抛出，不惊动用户。还有记录在用的，服务会留着。 */
export async function 删除上传文件(id: string): Promise<void> {
  await 安静取得(删除文件契约, { id });
}

/** 不是文件链接就答 null。 */
export const 文件链接编号 = (链接: string | null | undefined): string | null =>
  链接?.match(/\/api\/project\/vorbel\/file\/([\w-]+)\.\w+$/)?.[1] ?? null;
