/*
 * Reads the user's product document and checks its shape; a refused reply or a failed check is
 * logged and becomes null.
 */
import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静调用 } from '../../../toolkit/request/call';
import { 查询请求体 } from '../../shell/data/document-store';
import { 限时 } from '../../shell/data/time-limit';
import type { 装备文档 } from '../records/product-chip';

const 装备们模式 = z.array(
  z.looseObject({
    assets: z.array(z.object({ id: z.string(), name: z.string(), status: z.string(), imageUrl: z.string().nullish() })),
  }),
);

/** 没读到时答 null：那时任务上不提产品，也不说它不可用。 */
export async function 读取装备文档(): Promise<装备文档 | null> {
  const 响应 = await 安静调用(文档契约, 查询请求体('user_assets'), 限时);
  try {
    if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
    // No document at all counts as an empty product list, which differs from null: the read
    // worked, there is just nothing in it.
    return 装备们模式.parse(响应.data.data)[0] ?? { assets: [] };
  } catch (错误) {
    void 获得网页日志().warn('计划页读取装备失败', 错误);
    return null;
  }
}
