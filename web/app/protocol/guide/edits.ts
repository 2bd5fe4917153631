import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 删约定契约, 改判决契约 } from '../../../toolkit/contracts/api/guide';
import {
  type 判决,
  type 护肤品类别,
  有效判决,
  type 说明书,
  说明书读取模式,
} from '../../../toolkit/contracts/guide-document';
import { 认定用户 } from '../../../toolkit/request/call';
import { 查询请求体 } from '../../shell/data/document-store';
import { 丢了就去看 } from '../../shell/data/lost-answer';

function 取说明书(回答: { error: string } | { prescription: 说明书 }): 说明书 {
  if ('error' in 回答) throw new Error(回答.error);
  return 回答.prescription;
}

/** 被拒绝时抛出，错误的文字就是服务给的码；怎么对人说，由看说明书的那一页定。 */
export function 创建草稿修改(reportId: string) {
  const { 安静取得 } = 认定用户();
  /** 回答丢了：草稿里看得到这处修改就算成了，看不到就再改一次。 */
  const 改好 = (改: () => Promise<说明书>, 改过了: (草稿: 说明书) => boolean): Promise<说明书> =>
    丢了就去看(改(), async () => {
      const { data } = await 安静取得(文档契约, 查询请求体('user_weekly_reports', { filters: { _id: reportId } }));
      const 草稿 = 说明书读取模式.parse(data[0]?.prescription);
      return 改过了(草稿) ? 草稿 : 改();
    });
  return {
    改判决: (assetId: string, verdict: 判决, role?: 护肤品类别) =>
      改好(
        async () => 取说明书(await 安静取得(改判决契约, { reportId, assetId, verdict, ...(role && { role }) })),
        ({ assetVerdicts }) => assetVerdicts.some((项) => 项.assetId === assetId && 有效判决(项) === verdict),
      ),
    删约定: (agreementId: string) =>
      改好(
        async () => 取说明书(await 安静取得(删约定契约, { reportId, agreementId })),
        ({ agreements }) => !agreements.some(({ id }) => id === agreementId),
      ),
  };
}
