import * as z from 'zod';
import { 编号文本 } from '../limited-text';
import { 定契约, 应用前缀 } from './contract';

/** 同一次上传再送一遍，服务只存一份；不认识它的服务照旧各存各的。 */
export const 上传编号 = 编号文本.optional();
export const 带着上传编号 = ({ operationId }: { operationId?: string | undefined }): boolean =>
  operationId !== undefined;

export const 照片太多了 = '存的照片太多了，先删掉一些再传';

export const 上传图片契约 = 定契约({
  路径: `${应用前缀}file/upload`,
  仅远端: true,
  正文: z.object({ kind: z.enum(['avatar', 'feedback', 'chat', 'journey', 'skin']), operationId: 上传编号 }),
  文件: ['files'],
  失败: ['请选择一张图片', '只支持 JPEG、PNG 或 WebP 图片', 照片太多了],
  成功: z.object({ id: z.string(), url: z.string() }),
  可重问: 带着上传编号,
});

/** 只删自己的、已经没有记录在用的文件；其余情形和删过了一样，都算成功。 */
export const 删除文件契约 = 定契约({
  路径: `${应用前缀}file/delete`,
  仅远端: true,
  正文: z.object({ id: 编号文本 }),
  成功: z.object({}),
  可重问: true,
});
