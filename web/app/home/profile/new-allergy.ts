/*
 * Follows up a saved allergy change. The memory book is updated in the background, and if 解析过敏摘要
 * finds something to report while a plan is still running, a dialog warns the user and offers to
 * regenerate it.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 双语 } from '../../../toolkit/texts/pair';
import { 翻译固定文案 } from '../../protocol/generation/texts';
import { 解析过敏摘要 } from '../../questions/onboarding/allergy-summary';
import { 记忆书跟上过敏 } from '../../questions/skin/answer-box';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import type { 用户档案 } from '../../shell/data/profiles';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 获得路由影子 } from '../../shell/navigation/router';
import { 取用户业务日期 } from '../../shell/session/business-day';
import type { 个人页面 } from './kit';

/** 计划只在生成时看档案：正在走的这一份，今晚还会照样建议他刚说过敏的东西。读不到就当有。 */
const 有计划在走 = (用户id: string): Promise<boolean> =>
  读取当前护肤计划(用户id).then(
    ({ 协议 }) => 协议?.weeklyProtocol !== undefined && !读取协议到期(协议, 取用户业务日期()),
    () => true,
  );

/** 档案已经存好：记忆书跟上；手上的计划还不知道的，说出来，也给一条路。 */
export async function 过敏改了以后(页: 个人页面, 原来的: 用户档案, allergies: string): Promise<void> {
  // An unchanged answer has nothing to follow up.
  if (allergies === 原来的.allergies) return;
  // Not awaited: the warning below does not depend on it, and a failure is only logged.
  记忆书跟上过敏(原来的, allergies).catch((错误: unknown) => 获得网页日志().warn('记忆书没能跟上过敏', 错误));
  const 过敏 = 解析过敏摘要(allergies, 原来的.allergies);
  // The plan is read last, only when the two cheaper checks pass.
  if (!有远端服务 || !过敏 || !(await 有计划在走(原来的._id))) return;
  const { 词组, 更多 } = 过敏;
  const 要重新生成 = await 显示应用确认框(
    获得路由影子(),
    双语('现在的计划还不知道这件事', 'Your current plan doesn’t know this yet'),
    双语(
      `你写了“${词组.join('、')}${更多 ? '…' : ''}”。计划是之前排的，可能还在建议会让你过敏的东西，先别用。重新生成一份，就会避开。`,
      `You wrote “${词组.join(', ')}${更多 ? '…' : ''}”. The plan was made earlier and may still suggest things you’re allergic to. Skip those for now, and regenerate your plan to leave them out.`,
    ),
    翻译固定文案('重新生成'),
    双语('以后再说', 'Later'),
  );
  // The generation code is loaded on demand, only after the user agreed.
  if (要重新生成)
    await (await import('../../protocol/generation/run')).开始生成流程(页.根, {
      原因: 双语('用户改了过敏信息', 'User updated their allergies'),
    });
}
