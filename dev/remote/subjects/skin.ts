/*
 * Stands in for skin analysis and stores the starting choices. The form endpoint derives scores
 * from the photo's hash and keeps nothing; the other endpoint appends a row to
 * remote_skin_baseline, which the skin log later reads as a possible day 1. The scenario refuses
 * one analysis and then answers with 示例分数.
 */
import { createHash } from 'node:crypto';
import { Left, Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 肤质分析契约, 肤质起点契约 } from '../../../web/toolkit/contracts/api/skin';
import { 造表单接口 } from '../interface/remote-endpoint';
import { 认出图片 } from '../model/files';
import { 远端句柄 } from '../model/schema';
import { type 主题, 写迁移, 属于用户 } from './subject';

declare module '../model/schema' {
  interface 远端表 {
    remote_skin_baseline: { user_id: string; choices_json: string; created_at: number };
  }
}

const 示例分数 = { od: 7, sr: 6, pn: 4, wt: 3, qualityIssue: null, confidence: null };

export const 肤质: 主题 = {
  迁移们: [
    写迁移(
      'remote-skin-0001',
      `create table remote_skin_baseline (${属于用户}, choices_json text not null, created_at integer not null) strict`,
    ),
  ],
  接口们: [
    // 不看脸，也不留照片：同一张图总得到同一组示例分数。
    造表单接口(肤质分析契约, async (_用户id, _正文, [照片]) => {
      if (!照片 || !认出图片(照片.buffer)) return new Left('照片质量不足');
      const 摘要 = createHash('sha256').update(照片.buffer).digest();
      // The remainder is 0 to 6, so a score lies between 2 and 8: a byte of 200 leaves 4 and gives
      // 6.
      const 分 = (位: number) => 2 + (摘要.readUInt8(位) % 7);
      return new Right({ ...示例分数, od: 分(0), sr: 分(1), pn: 分(2), wt: 分(3) });
    }),
    造应用接口(肤质起点契约, async (user_id, { choices }) => {
      // The table has no unique key, so each call adds a row and earlier baselines stay; readers
      // choose by created_at.
      await 远端句柄()
        .insertInto('remote_skin_baseline')
        .values({ user_id, choices_json: JSON.stringify(choices), created_at: Date.now() })
        .execute();
      return new Right({});
    }),
  ],
  场景们: {
    'photo-refused': {
      说明: '第一张脸部照片被退回，之后的通过',
      规则们: [
        {
          path: 'skin/analyze',
          fault: 'fail',
          text: '照片质量不足',
          detail: '光线太暗，请到亮一点的地方再拍',
          times: 1,
        },
        { path: 'skin/analyze', fault: 'answer', data: 示例分数 },
      ],
    },
  },
};
