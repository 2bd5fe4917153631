/*
 * Shows the review form in a container and returns a promise for the answers. Taps write into 目标自评
 * and 有刺激, then 更新 recalculates the ring and the submit button from them. Submitting resolves with
 * the answers and going back resolves with null; the page stays in the container either way, so
 * removing it is left to the caller.
 */
import type { 说明书 } from '../../../../toolkit/contracts/guide-document';
import { 双语 } from '../../../../toolkit/texts/pair';
import type { 用户档案 } from '../../../shell/data/profiles';
import { 创建按钮 } from '../../../shell/kit/controls';
import { 轻触再 } from '../../../shell/native/haptics';
import type { 复盘提交 } from '../../generation/guide-task';
import type { 约定守住 } from '../../guide/lookups';
import { 创建自查卡 } from '../criteria-card';
import type { 肤质记录对比 } from '../skin-log/records';
import { 创建复盘全屏页, 创建复盘内容, 复盘标题, 更新完成圆环, type 自评值 } from './content';

type 这一期 = {
  说明书: Pick<说明书, 'goals' | 'periodNumber'>;
  约定守住: readonly 约定守住[];
  肤质记录: 肤质记录对比 | null;
  档案: 用户档案 | null;
};

/** 每个目标和刺激都答了才能交；返回答 null，答了一半的不留。 */
export function 复盘问卷(容器: HTMLElement, { 说明书, 约定守住, 肤质记录, 档案 }: 这一期): Promise<复盘提交 | null> {
  const { goals: 目标组 } = 说明书;
  const 目标自评: Record<string, 自评值> = {};
  let 有刺激: boolean | undefined;
  return new Promise((答) => {
    const 按钮 = 创建按钮(双语('生成下一期', 'Build the next plan'), {
      大小: '大',
      通栏: true,
      disabled: true,
      onclick: 轻触再(() => 答({ 目标自评, 有刺激: 有刺激 === true })),
    });
    const 更新 = () => {
      // Unanswered goals become empty arrays and drop out, so the length counts answered goals
      // only.
      const 答过的 = 目标组.flatMap(({ id }) => 目标自评[id] ?? []);
      // The share is taken over all goals, not just the answered ones: one goal met out of three
      // reads 33% even while two are open. The null case also avoids dividing by zero when a plan
      // has no goals.
      更新完成圆环(容器, 答过的.length === 0 ? null : 答过的.filter((值) => 值 === '做到').length / 目标组.length);
      按钮.disabled = 有刺激 === undefined || 答过的.length < 目标组.length;
    };
    const 内容 = 创建复盘内容({
      目标组,
      自评: 目标自评,
      选择(id, 值) {
        目标自评[id] = 值;
        更新();
      },
      选刺激(有) {
        有刺激 = 有;
        更新();
      },
      圆环比例: null,
      圆环标签: 双语('目标做到率', 'Goals met'),
      约定守住组: 约定守住,
      肤质记录,
      自查卡: 创建自查卡(档案),
    });
    容器.replaceChildren(
      创建复盘全屏页({
        标题: 复盘标题(说明书.periodNumber),
        副标题: 双语('凭感觉选就行，这会决定下一期怎么调', 'Go by feel. This decides how we adjust next time'),
        内容,
        返回: () => 答(null),
        底部: 按钮,
      }),
    );
  });
}
