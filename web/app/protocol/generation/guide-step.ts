/*
 * Shows a guide draft for reading and editing and, once it is confirmed, follows its adoption
 * until a plan exists. A loop carries the next move: 'back' asks the person again, 'retry' adopts
 * without asking, and other values end the page. An adoption pass repeats the safety check if
 * needed, joins the shared background run and shows a waiting page or the signing transition.
 * Waits are followed by a look at 还在, since the person may be on another step by then.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { type 漏斗事件名, 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { 承诺标记 } from '../../shell/data/finale-marks';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建流程页头, 创建流程页脚 } from '../../shell/kit/flow-page';
import { 带减弱动效的动画 } from '../../shell/layers/motion';
import { 轻触再 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';
import { 播放音效 } from '../../shell/sound/effects';
import { 读取首次引导阶段 } from '../first-guide';
import { 创建草稿修改 } from '../guide/edits';
import { 已收尾等待页 } from '../guide/effects';
import { 草稿标识, type 说明书草稿 } from '../guide/lookups';
import { 创建说明书视图 } from '../guide/viewer';
import { 签署过渡动画 } from '../preview/sign-transition';
import { 草稿过期说明 } from '../preview/texts';
import { 后台采纳说明书, 说明书过期错误, 读取采纳中报告id } from './adoption';
import { 显示没做成, 显示草稿过期页, 显示还在处理页 } from './error-pages';
import type { 步骤宿主 } from './layer';
import { 读取生成预检 } from './precheck';
import { 采纳前再确认 } from './safety';
import { 翻译固定文案 } from './texts';
import { 显示生成等待页 } from './waiting';
import { 计划等待配置, 首次计划等待配置 } from './waiting-configs';

export type 说明书页回答 = 'accepted' | 'close' | 'regenerate';
export type 说明书页选项 = {
  /** 这份报告已经在采纳了：直接接着等。 */
  接着采纳?: boolean | undefined;
  /** 已经知道它旧了：先说，再给人看。 */
  过期?: 说明书过期错误 | undefined;
  /** 答 false 以后，这一步不再碰屏幕。 */
  还在: () => boolean;
  播放完成音?: boolean | undefined;
  来源?: string | undefined;
  /** 第一份计划：没有返回，确认以后说明书变成计划的预览。 */
  签署模式?: boolean | undefined;
};

const 采纳最长等待 = 180_000;
/** 平常几秒就排好；再久，过场就让给等待页：上面说得出在等什么，也走得开。 */
const 过场最久 = 8000;

export function 创建签署式说明书外框(视图: HTMLElement, 确认: () => void, 背景?: HTMLElement) {
  const 按钮 = 创建按钮(双语('就按这份说明书来，去生成计划', 'Use this guide to build my plan'), {
    大小: '大',
    通栏: true,
    onclick: 轻触再(确认),
  });
  const 面板 = 块('sign-panel', 创建元素('div', { children: 视图 }), 创建流程页脚(按钮, undefined, false));
  const 页头 = 创建流程页头(翻译固定文案('皮肤说明书'), 5);
  const 根 = 创建元素('section', { className: 'sign-frame', children: [背景, 页头, 面板] });
  // The old waiting page stays visible behind the rising panel but must not take input.
  if (背景) 背景.inert = true;
  async function 弹入(): Promise<void> {
    const 标题 = 背景 && 页头.querySelector('h1');
    if (标题) void 带减弱动效的动画(标题, [{ opacity: 0 }, { opacity: 1 }], 220, 380, 'ease-out');
    // Opacity is already full at 1% of the progress, so the panel slides in solid and does not
    // fade.
    const 帧们 = [
      { opacity: 0, transform: 'translateY(100%)' },
      { opacity: 1, offset: 0.01 },
      { opacity: 1, transform: 'none' },
    ];
    await 带减弱动效的动画(面板, 帧们, 780, 0, 'cubic-bezier(.22, 1.15, .36, 1)');
    // 留着的变换会让里面固定定位的东西错位。
    for (const 动画 of 面板.getAnimations()) 动画.cancel();
    背景?.remove();
  }
  return { 根, 按钮, 弹入 };
}

function 取引导气泡(用户id: string): string | undefined {
  const 阶段 = 读取首次引导阶段(用户id);
  // The bubble needs a guide stage that has begun and is not done. The mark set below makes it
  // appear once per user.
  if (教程标记已设置(用户id, 'protocol-draft') || !阶段 || 阶段 === 'done') return undefined;
  设置教程标记(用户id, 'protocol-draft');
  return 翻译固定文案('皮肤说明书好了，先看看');
}

/** 看草稿、改草稿，确认以后等它变成计划。 */
export async function 显示说明书页(
  宿主: 步骤宿主,
  { 报告id, 说明书 }: 说明书草稿,
  选项: 说明书页选项,
): Promise<说明书页回答> {
  const { 接着采纳, 过期, 还在, 播放完成音, 来源, 签署模式 } = 选项;
  const { 容器 } = 宿主;
  const [用户id, 标识] = [获得当前用户id() ?? '', 草稿标识({ 报告id, 说明书 })];
  const 记录 = (事件: 漏斗事件名, 字段?: JSON对象) => void 记录漏斗事件(用户id, 事件, 字段);
  let 选择 = 创建待定<'confirm' | 'close'>();
  const 确认 = () => 选择.完成('confirm');
  // The helper uses up its mark when called, so it runs only where the bubble will really be
  // shown.
  const 气泡 = 签署模式 || 接着采纳 || 说明书.status !== 'draft' ? undefined : 取引导气泡(用户id);
  let 外框: ReturnType<typeof 创建签署式说明书外框> | null = null;
  const 视图 = 创建说明书视图(null, 说明书, {
    只读: false,
    ...创建草稿修改(报告id),
    引导气泡文字: 气泡,
    修改中: (在改) => 外框?.按钮.toggleAttribute('disabled', 在改),
    ...(签署模式 ? {} : { 返回: () => 选择.完成('close'), 确认: async () => 确认() }),
  });
  // Must be read before the first drawing, which replaces the container's children. Only a waiting
  // page registered as finished is reused as the background.
  const 等待页 = 容器.firstElementChild as HTMLElement | null;
  外框 = 签署模式 ? 创建签署式说明书外框(视图, 确认, 等待页 && 已收尾等待页.has(等待页) ? 等待页 : undefined) : null;
  const 显示 = () => 容器.replaceChildren(外框?.根 ?? 视图);

  async function 采纳(点的: boolean): Promise<说明书页回答 | 'back' | 'retry'> {
    let 过渡: ReturnType<typeof 签署过渡动画> = null;
    try {
      // If this report is already being adopted, the question was passed earlier and is not asked
      // again.
      const 身体 = 读取采纳中报告id() === 报告id ? '照排' : await 采纳前再确认(宿主, 说明书.createdAt);
      if (身体 !== '照排') return 身体;
      if (!还在()) return 'close';
      if (!视图.isConnected) 显示();
      if (点的 && 签署模式 && !承诺标记.已写(用户id)) 过渡 = 签署过渡动画(容器, 视图, 用户id);
      // 过渡时屏幕上没有可点的东西；等待页上的“先退出”要留给人。
      if (过渡) 容器.style.pointerEvents = 'none';
      // On a retry after a timeout this joins the run still under way. After a failure the entry
      // is gone, so a new run starts.
      const 任务 = 后台采纳说明书(报告id, 说明书.createdAt);
      const 配置 = 签署模式 ? 首次计划等待配置() : 计划等待配置();
      // The cleanup runs on success, timeout and error alike; without it the container would stay
      // untouchable after the transition.
      const 等 = (最久: number) =>
        显示生成等待页(宿主, 任务, 配置, 最久, 过渡 !== null).finally(() => {
          容器.style.pointerEvents = '';
        });
      // With a transition the wait is 8 s and then up to 180 s more on the waiting page; without
      // one it is 180 s from the start.
      let { 状态 } = await 等(过渡 ? 过场最久 : 采纳最长等待);
      if (状态 === 'timeout' && 过渡 && 还在()) {
        过渡.取消();
        过渡 = null;
        ({ 状态 } = await 等(采纳最长等待));
      }
      if (状态 === 'done' && 还在()) {
        记录('verdict_adopted');
        await 过渡?.采用完成();
        return 'accepted';
      }
      过渡?.取消();
      // The timeout ends only this page's wait. The background run goes on, so leaving here does
      // not cancel the plan.
      return 状态 === 'timeout' && 还在() && (await 显示还在处理页(宿主)) === 'retry' ? 'retry' : 'close';
    } catch (错误) {
      过渡?.取消();
      if (!还在() || 是中止错误(错误)) return 'close';
      if (错误 instanceof 说明书过期错误) return 过期了(错误);
      void 获得网页日志().warn('采用说明书失败', 错误);
      // 拒绝的码各家不同：是不是换了一份、旧了，自己看得出来。
      const 现在 = 错误 instanceof 网络请求错误 ? null : await 读取生成预检().catch(() => null);
      if (!还在()) return 'close';
      // A different draft takes over the whole step: its page runs with the same options but
      // without resuming, so it has to be confirmed itself, and its answer becomes this page's
      // answer.
      if (现在?.草稿 && 草稿标识(现在.草稿) !== 标识) {
        警告提示(双语('别处又写了一份，这是新的：看过再确认。', 'This is a newer guide. Read it, then confirm.'));
        return 显示说明书页(宿主, 现在.草稿, { ...选项, 接着采纳: false, 过期: undefined });
      }
      if (现在?.draft?.stale) return 过期了(new 说明书过期错误({ error: '', ...现在.draft }));
      const 兜底 = 双语('没能生成护肤计划，请稍后再试。', 'Could not create your plan. Please try again.');
      return (await 显示没做成(宿主, 错误, 兜底)) === 'retry' ? 'retry' : 'close';
    }
  }

  // Maps the page's 'cancel' to 'close'. 'back' returns to the loop, which shows the draft again
  // and waits for a new choice.
  async function 过期了({ 过期原因: 原因, 新增装备, 移除装备 }: 说明书过期错误): Promise<说明书页回答 | 'back'> {
    记录('draft_stale_shown', { where: 'adopt' });
    const 标题 =
      原因 === 'gear'
        ? 双语('你的护肤架变了', 'Your skincare shelf changed')
        : 双语('资料有更新', 'Your info was updated');
    const 回答 = await 显示草稿过期页(宿主, 标题, 草稿过期说明({ 原因, 新增装备, 移除装备 }));
    if (回答 === 'regenerate') 记录('draft_stale_regenerate', { where: 'adopt' });
    return 回答 === 'cancel' ? 'close' : 回答;
  }

  显示();
  if (外框) {
    for (const 元素 of 视图.querySelectorAll<HTMLElement>('[data-deck-header], [data-deck-spacer]')) 元素.hidden = true;
    void 外框.弹入();
  }
  // 从这一刻起，资料再变，这一份就旧了。
  读取生成预检().catch(() => undefined);
  记录('verdict_opened', { ...(来源 ? { from: 来源 } : {}), first: true });
  if (播放完成音) void 播放音效('协议生成完成');

  // A known stale draft is explained first, even when an adoption was to be resumed; resuming
  // skips the confirmation, and the normal case asks for it.
  let 下一步: Awaited<ReturnType<typeof 采纳>> = 过期 ? await 过期了(过期) : 接着采纳 ? 'retry' : 'back';
  while (还在() && (下一步 === 'back' || 下一步 === 'retry')) {
    const 要问 = 下一步 === 'back';
    if (要问) {
      if (!视图.isConnected) 显示();
      // Each round needs a fresh choice, since the last one is already settled. The button
      // handlers read the variable when tapped and so reach the new one.
      选择 = 创建待定();
      if ((await Promise.race([选择.结果, 宿主.取消了])) !== 'confirm') return 'close';
      记录('verdict_confirm_tapped');
      // 计划也是 AI 排的；草稿写好以后，同意可能已经收回了。
      if (!(await 征求AI同意('protocol')) || !还在()) continue;
    }
    // Only a fresh confirmation passes true, so a retry or a resumed adoption does not play the
    // signing transition. If consent is refused, this line is skipped and the next move stays
    // 'back'.
    下一步 = await 采纳(要问);
  }
  return 下一步 === 'accepted' || 下一步 === 'regenerate' ? 下一步 : 'close';
}
