import { 删约定契约, 改判决契约 } from '../../../toolkit/contracts/api/guide';
import type { 判决, 护肤品类别, 说明书 } from '../../../toolkit/contracts/guide-document';
import { 认定用户 } from '../../../toolkit/request/call';

function 取说明书(回答: { error: string } | { prescription: 说明书 }): 说明书 {
  if ('error' in 回答) throw new Error(回答.error);
  return 回答.prescription;
}

/** 被拒绝时抛出，错误的文字就是服务给的码；怎么对人说，由看说明书的那一页定。 */
export function 创建草稿修改(reportId: string) {
  const { 安静取得 } = 认定用户();
  return {
    改判决: async (assetId: string, verdict: 判决, role?: 护肤品类别) =>
      取说明书(await 安静取得(改判决契约, { reportId, assetId, verdict, ...(role && { role }) })),
    删约定: async (agreementId: string) => 取说明书(await 安静取得(删约定契约, { reportId, agreementId })),
  };
}
