/*
 * Sets the contracts for uploading and deleting stored files, together with the optional upload id
 * and the too-many-photos message that the food and product contracts reuse, so that failure text
 * stays identical.
 */
import * as z from 'zod';
import { 编号文本 } from '../limited-text';
import { 定远端契约 } from './contract';

/** 旧页面写在表单里；现在和别的一样，写在地址里。 */
export const 上传编号 = 编号文本.optional();

export const 照片太多了 = '存的照片太多了，先删掉一些再传';

export const 上传图片契约 = 定远端契约('file/upload', {
  正文: z.object({ kind: z.enum(['avatar', 'feedback', 'chat', 'journey', 'skin']), operationId: 上传编号 }),
  文件: ['files'],
  失败: ['请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片', 照片太多了],
  成功: z.object({ id: z.string(), url: z.string() }),
  办一次: true,
});

/** 只删自己的、已经没有记录在用的文件；其余情形和删过了一样，都算成功。 */
export const 删除文件契约 = 定远端契约('file/delete', {
  正文: z.object({ id: 编号文本 }),
  成功: z.object({}),
  可重问: true,
});
