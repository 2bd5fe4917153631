/*
 * Asks for a plan straight from the plan page, with no guide in between, and returns the sentence
 * to show the person. Consent comes first, then the waiting panel, the saved decision, the request
 * and a reread of the page. Failures are turned into words, so after the panel appears the caller
 * has no error to catch from these steps.
 */
import { v4 as 新编号 } from 'uuid';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 认定用户 } from '../../../toolkit/request/call';
import { 接口请求错误, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 带上记号 } from '../../questions/skin/answer-box';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { 改写用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import { 翻译项目词条 } from '../texts';
import { 请求生成协议 } from './plan-request';
import { 创建计划生成等待面板 } from './tracker-panels';

export type 页内生成回调 = { 开始(面板: HTMLElement): void; 重读(): Promise<void> };

/**
 * Lives outside the function so that a second press can send the same number; a session reset
 * drops it.
 */
let 操作编号: string | null = null;
监听会话重置(() => {
  操作编号 = null;
});

/**
 * A missing profile is passed through as it is. An earlier gear decision is kept, and 'later'
 * fills in only where there was none.
 */
const 决定好了 = (档案: 用户档案 | null) =>
  档案 && {
    ...带上记号(档案, { gear: true }),
    onboardingDecisions: {
      ...档案.onboardingDecisions,
      gear: 档案.onboardingDecisions?.gear ?? 'later',
      protocol: 'generate',
    },
  };

/** 在计划页上直接排一份计划；答做完以后要对人说的话。 */
export async function 页内生成协议({ 开始, 重读 }: 页内生成回调): Promise<string> {
  if (!(await 征求AI同意('protocol'))) {
    return 双语(
      '你已取消 AI 护肤计划生成；其他不依赖 AI 的功能仍可继续使用。',
      'AI plan generation was cancelled. Features that do not rely on AI are still available.',
    );
  }
  开始(创建计划生成等待面板(undefined, 翻译项目词条('协议生成进度提示'), true));
  try {
    await 改写用户档案(获得当前用户id() ?? '', 决定好了, { 问: 认定用户().安静取得 });
    // 没听到回答的那一次，再按还是它：服务不会排两份。
    操作编号 ??= 新编号();
    const { warning } = await 请求生成协议({ regenerate: false, requestId: 操作编号 });
    // Cleared before the reread, so trouble reading the page cannot make the next press reuse a
    // finished request.
    操作编号 = null;
    await 重读();
    成功反馈();
    return warning || 翻译项目词条('新协议已准备');
  } catch (错误) {
    if (!(错误 instanceof 网络请求错误)) 操作编号 = null;
    void 获得网页日志().warn('协议生成失败', 错误);
    失败反馈();
    return 错误 instanceof 接口请求错误 ? 错误.message : 翻译项目词条('协议生成失败');
  }
}
