/*
 * Sends the two edits a reader can make to a guide draft and returns the resulting guide. Both go
 * through 改好, which gives 丢了就去看 the request together with a way to look up whether the edit
 * already took effect.
 */
import { 删约定契约, 改判决契约 } from '../../../toolkit/contracts/api/guide';
import { type 判决, type 护肤品类别, 有效判决, type 说明书 } from '../../../toolkit/contracts/guide-document';
import { 认定用户 } from '../../../toolkit/request/call';
import { 丢了就去看 } from '../../shell/data/lost-answer';
import { 读取最新说明书草稿 } from './lookups';

function 取说明书(回答: { error: string } | { prescription: 说明书 }): 说明书 {
  if ('error' in 回答) throw new Error(回答.error);
  return 回答.prescription;
}

/** 被拒绝时抛出，错误的文字就是服务给的码；怎么对人说，由看说明书的那一页定。 */
export function 创建草稿修改(reportId: string) {
  const { 安静取得 } = 认定用户();
  const 改好 = async (改: Promise<Parameters<typeof 取说明书>[0]>, 改成了: (说明书: 说明书) => boolean) =>
    取说明书(
      await 丢了就去看(改, async () => {
        const 最新 = await 读取最新说明书草稿(安静取得);
        // The newest draft counts as proof only if it belongs to the same report and shows the
        // wanted change.
        return 最新?.报告id === reportId && 改成了(最新.说明书) ? { prescription: 最新.说明书 } : null;
      }),
    );
  return {
    改判决: (assetId: string, verdict: 判决, role?: 护肤品类别) =>
      改好(安静取得(改判决契约, { reportId, assetId, verdict, ...(role && { role }) }), ({ assetVerdicts }) =>
        assetVerdicts.some((条目) => 条目.assetId === assetId && 有效判决(条目) === verdict),
      ),
    // every is true for an empty list, so deleting the last agreement is recognised too.
    删约定: (agreementId: string) =>
      改好(安静取得(删约定契约, { reportId, agreementId }), (它) =>
        它.agreements.every(({ id }) => id !== agreementId),
      ),
  };
}
