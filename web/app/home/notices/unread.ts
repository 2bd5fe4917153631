/*
 * Makes one quiet call for the unread notice count and unpacks the number from the reply.
 */
import { 未读公告数契约 } from '../../../toolkit/contracts/api/notices';
import { 安静调用 } from '../../../toolkit/request/call';

/** 没问到答 null：铃铛上留着原来的数。 */
export async function 读取未读公告数(): Promise<number | null> {
  const 响应 = await 安静调用(未读公告数契约, {});
  return 响应.status === 'success' ? 响应.data.unread : null;
}
