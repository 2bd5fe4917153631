/*
 * Lets the user pick a photo, compresses and uploads it, and deletes uploaded files again. Cleanup
 * takes file ids out of links by their address pattern, waits for the write to end, reads the
 * record, and then deletes only ids the record no longer mentions.
 */
import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 上传图片契约, 删除文件契约 } from '../../../toolkit/contracts/api/files';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 压缩照片 } from './compress-photo';

export type 图片种类 = 正文<typeof 上传图片契约>['kind'];
export type 上传文件 = 回答<typeof 上传图片契约>;

export const 图片类型 = 'image/jpeg,image/png,image/webp';

/** 要在点击的当下调用；没选答 null。 */
export function 选一张照片(当场拍 = false): Promise<File | null> {
  // 安卓的外壳只给 image/* 打开相机，别的都去翻文件。
  const accept = 当场拍 ? 'image/*' : 图片类型;
  const 输入 = Object.assign(document.createElement('input'), { type: 'file', hidden: true, accept });
  if (当场拍) 输入.setAttribute('capture', 'user');
  return new Promise((答) => {
    // Shared by change and cancel, so the promise settles either way and the hidden input leaves
    // the page.
    const 结束 = () => {
      答(输入.files?.[0] ?? null);
      输入.remove();
    };
    输入.addEventListener('change', 结束);
    输入.addEventListener('cancel', 结束);
    document.body.append(输入);
    输入.click();
  });
}

/** 失败时提示并抛出；`安静` 的只抛出，由调用的人说。 */
export async function 上传图片文件(图片: Blob, 种类: 图片种类, 信号?: AbortSignal, 安静 = false): Promise<上传文件> {
  // 压缩要花时间；这时换了人，照片不能传到别人名下。
  const 我 = 认定用户();
  const 用途 = 种类 === 'avatar' || 种类 === 'skin' ? 'avatar' : 'photo';
  const files = await 压缩照片(图片, `${种类}.jpg`, 用途);
  const 问 = 安静 ? 我.安静取得 : 我.调用;
  return 问(上传图片契约, { kind: 种类, files }, { 信号 });
}

/** 别的地址答 null。 */
export const 文件链接编号 = (链接: string | null | undefined): string | null =>
  链接?.match(/\/api\/project\/vorbel\/file\/([\w-]+)\./)?.[1] ?? null;

/** 早就没有了也算删掉。失败时抛出，不提示。 */
export async function 删除上传文件(id: string): Promise<void> {
  await 安静取得(删除文件契约, { id });
}

/**
 * 一条记录放下的、传了却没用上的照片，不留在服务上。先看它现在的样子，还写着的不删，看不到就都不删。
 * `写` 是要用这些照片的那一次：丢了回答，它也许还在路上，就什么也不删。
 */
export async function 收走没用的照片(
  链接们: readonly (string | null | undefined)[],
  看记录: () => Promise<unknown>,
  写: Promise<unknown> = Promise.resolve(),
): Promise<void> {
  // Links without a file id give null, which turns into an empty array and drops out.
  const 编号们 = 链接们.flatMap((链接) => 文件链接编号(链接) ?? []);
  if (编号们.length === 0) return;
  try {
    // A refusal is swallowed because the record can still tell which photos are unused. A 网络请求错误
    // is thrown on to the outer catch, which skips all deletion.
    await 写.catch((错误: unknown) => {
      if (错误 instanceof 网络请求错误) throw 错误;
    });
    const 现在的 = JSON.stringify(await 看记录());
    // Searches the record's whole JSON text, so an id mentioned anywhere in it keeps its file.
    await Promise.all(编号们.filter((id) => !现在的.includes(id)).map(删除上传文件));
  } catch (错误) {
    void 获得网页日志().warn('没用上的照片没能删掉', 错误);
  }
}
