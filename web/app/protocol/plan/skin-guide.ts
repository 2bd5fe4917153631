/*
 * Fetches the guide belonging to one weekly report and keeps a copy in per-user storage. The
 * service is asked first, and the stored copy answers only when the call ends as unexpected, not
 * when it ends as fail.
 */
import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读给人看 } from '../../../toolkit/contracts/reading';
import { 安静调用 } from '../../../toolkit/request/call';
import { 查询请求体 } from '../../shell/data/document-store';
import { 留离线数据 } from '../../shell/data/read-cache';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { type 说明书概要, 说明书概要模式 } from '../guide-records';

const 周报模式 = z.looseObject({ prescription: 说明书概要模式.nullish() });
const 副本模式 = z.object({ userId: z.string(), reportId: z.string(), prescription: 说明书概要模式 });

/** 手机上留着的那一份，不问服务。 */
export function 读取说明书副本(用户id: string, 报告id: string | null | undefined): 说明书概要 | null {
  const 副本 = 留离线数据(用户id) ? 读取存储JSON(用户键(每用户存储键.离线说明书, 用户id), 副本模式) : null;
  // There is one copy per user, so the report id must match too; a copy from another report counts
  // as none.
  return 副本?.userId === 用户id && 副本.reportId === 报告id ? 副本.prescription : null;
}

/** 没有、服务不给、读不懂，都答 null：没有说明书，计划照样能用。没问到又没存过，答 undefined。 */
export async function 读取说明书(
  用户id: string,
  报告id: string | null | undefined,
): Promise<说明书概要 | null | undefined> {
  if (!报告id) return null;
  const 键 = 用户键(每用户存储键.离线说明书, 用户id);
  const 响应 = await 安静调用(文档契约, 查询请求体('user_weekly_reports', { filters: { _id: 报告id } }));
  if (响应.status === 'fail') {
    void 获得网页日志().warn('说明书读取失败', 响应.data);
    return null;
  }
  if (响应.status === 'unexpected') return 读取说明书副本(用户id, 报告id) ?? undefined;
  const 说明书 = 读给人看('user_weekly_reports', 周报模式, 响应.data.data[0] ?? {})?.prescription ?? null;
  // A null guide is not written, so an earlier copy stays in storage.
  if (说明书 && 留离线数据(用户id)) {
    const 副本: z.infer<typeof 副本模式> = { userId: 用户id, reportId: 报告id, prescription: 说明书 };
    // cachedAt is not in 副本模式, and z.object drops unknown keys when the copy is read back.
    写入存储(键, JSON.stringify({ ...副本, cachedAt: Date.now() }));
  }
  return 说明书;
}
