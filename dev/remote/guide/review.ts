/*
 * Builds the review of a finished plan from its stored check-offs and the person's own answers.
 * 写复盘 flattens the days into tasks, counts the finished ones, and passes the ratio to 下期建议 for one
 * line of advice.
 */
import type { 生成入参 } from '../../../web/toolkit/contracts/api/guide';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 协议文档模式, 读取任务完成 } from '../../../web/toolkit/contracts/plan-document';
import { 文, 译出 } from '../seeds/content/bilingual';

export type 复盘回答 = NonNullable<生成入参['review']>;

/**
 * The order sets the priority: irritation outranks a worsened goal, and both outrank the
 * completion rate. Exactly 0.7, such as 7 of 10, already counts as keeping the rhythm.
 */
function 下期建议({ irritation, goalSelfCheck }: 复盘回答, 完成率: number) {
  if (irritation)
    return 文(
      '下一期只留温和的基础护肤，让皮肤歇一歇；刺痛、泛红一直不退，就去看医生。',
      'Keep to the gentle basics next week and let your skin rest. See a doctor if stinging or redness lasts.',
    );
  if (Object.values(goalSelfCheck).includes('变差'))
    return 文('有一项反而变差了，下一期先别加新产品。', 'Something got worse, so add no new products next time.');
  return 完成率 < 0.7
    ? 文('不用全做到，先守住早晚的基础护肤。', 'No need to do it all. Start with the morning and evening basics.')
    : 文('下一期先保持同样的节奏。', 'Keep the same rhythm next time.');
}

/** 数字都从打卡里数出来。 */
export function 写复盘(计划文档: unknown, 约定们: readonly { id: string }[], 回答: 复盘回答, 语言: 语言, 时间: number) {
  const 计划 = 协议文档模式.optional().parse(计划文档);
  // Dropping the prefix turns d3-hands-off into hands-off, which is how kept days are matched to
  // agreement ids.
  const 任务们 = (计划?.weeklyProtocol?.days ?? []).flatMap((当天, 天) =>
    当天.map((任务) => ({ 名: 任务.id.replace(/^d\d+-/, ''), 做了: 计划 && 读取任务完成(计划, 天, 任务.id) })),
  );
  const 做了的 = 任务们.filter(({ 做了 }) => 做了);
  const [做了, 总数] = [做了的.length, 任务们.length];
  // With no tasks this gives 0 / 1 = 0 instead of NaN.
  const completedRatio = 做了 / Math.max(1, 总数);
  return {
    ...回答,
    completedRatio,
    agreementNotes: 约定们.map(({ id }) => ({ id, keptDays: 做了的.filter(({ 名 }) => 名 === id).length, note: '' })),
    summary: 译出(文(`这一期 ${总数} 件事，你做了 ${做了} 件。`, `You did ${做了} of ${总数} things this week.`), 语言),
    nextAdvice: 译出(下期建议(回答, completedRatio), 语言),
    createdAt: 时间,
  };
}
