/*
 * Builds the button that returns someone who was adding products to the plan they were making. A
 * click records the gear step in the profile, then either hands control back to a waiting subtask
 * or loads and starts plan generation. Failures show a message and turn the button into a retry.
 */
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts';
import { 改写用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮 } from '../../shell/kit/controls';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 翻译固定文案 } from './texts';

async function 准备七日协议(导航: 页面上下文, 宿主: ShadowRoot): Promise<void> {
  // Stored flags override the `false` defaults, and `gear: true` comes last so it wins: a finished
  // skinTest stays true.
  const 加好了 = (档案: 用户档案 | null) => {
    if (!档案) throw new Error('请先完成基础档案');
    return {
      onboardTasks: { info: false, skinTest: false, menstrual: false, ...档案.onboardTasks, gear: true },
      onboardingDecisions: { ...档案.onboardingDecisions, gear: 'add', protocol: 'generate' },
    };
  };
  await 改写用户档案(获得当前用户id() ?? '', 加好了, { 问: 认定用户().安静取得 });
  // The page may have been left during the profile write. A true from 交回子任务 ends the work here, so
  // no generation is started.
  if (!导航.有效() || 导航.交回子任务()) return;
  void (await import('../../protocol/generation/run')).开始生成流程(宿主);
}

/** 做计划的半路上来加产品的人，从这里回去。 */
export function 创建协议按钮(导航: 页面上下文, 宿主: ShadowRoot): HTMLElement {
  const 按钮 = 创建按钮(双语('加好了，继续', 'Done, continue'), { 种类: '次要' });
  const 说明失败 = (错误: unknown) => {
    if (!导航.有效()) return;
    失败反馈();
    显示短提示(取错误文字(错误, 翻译固定文案('七日协议生成失败，请重试。')));
  };
  按钮.onclick = async () => {
    const 成了 = await 以忙碌状态执行(
      按钮,
      翻译固定文案('正在准备七日协议…'),
      () => 准备七日协议(导航, 宿主),
      说明失败,
    );
    if (!成了) 按钮.textContent = 翻译固定文案('重试生成七日协议');
  };
  return 按钮;
}
