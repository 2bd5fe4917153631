/*
 * Shows one-time tips beside features as a signed-in user first meets them. Targets are filtered,
 * then shown one after another, at once or after an idle wait, and conditions are checked again
 * before each card because time has passed. The `practice-…` mark written when a card goes up is
 * the one the filter reads next time.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 记录漏斗事件 } from '../analytics/funnel';
import { 浮层挂载点 } from '../layers/modal';
import { 教学进行中 } from '../layers/teaching';
import { 获得当前用户id } from '../session/current-user';
import { 设置教程标记 } from '../session/mark-sync';
import { 教程标记已设置 } from '../session/tutorial-marks';
import { 等空闲再提示 } from './idle';
import { type 卡片结局, 展示单张卡片, 提示锁 } from './lone-card';
import { 有布局, 滚到眼前 } from './scene';
import { 翻译固定文案 } from './texts';

export type 用到才教目标 = {
  功能: 'chat' | 'voice' | 'gear' | 'gear-result' | 'gear-used' | 'cabinet';
  目标: HTMLElement;
  标题: string;
  说明: string;
  卡片停靠靠顶?: boolean | undefined;
  白绒豆名字?: string | undefined;
  /** 有更要紧的事了：还没出现就不出现，出现了就收起。 */
  作罢?: AbortSignal | undefined;
};

/** 练习里用的是真的表单，它们要的提示不出现，也不算看过。 */
const 提示开着 = () => !教学进行中(提示锁);

/** 每样功能第一次用到时讲一句，一个人只讲一次；几条就一条接一条。 */
export function 显示用到才教气泡(
  根: ShadowRoot,
  目标们: readonly 用到才教目标[],
  { 排队, 容器 }: { 排队: boolean; 容器?: HTMLElement | undefined },
): void {
  const 用户id = 获得当前用户id();
  if (!用户id) return;
  const 该讲 = ({ 功能, 目标 }: 用到才教目标) =>
    提示开着() && 获得当前用户id() === 用户id && 目标.isConnected && !教程标记已设置(用户id, `practice-${功能}`);
  const 该讲的 = 目标们.filter(该讲);
  if (该讲的.length === 0) return;
  const 逐条讲 = async () => {
    for (const 一条 of 该讲的) {
      // A card that ends in '关闭' stops the whole run; later tips stay unmarked and can still be
      // shown another time.
      if (该讲(一条) && (await 展示用到才教卡片(根, 一条, 容器, () => 该讲(一条))) === '关闭') return;
    }
  };
  const 讲 = () => void 逐条讲().catch((错误: unknown) => 获得网页日志().warn('用到才教气泡失败', 错误));
  if (!排队) return 讲();
  // The key joins the feature names, so chat and voice give `用到才教:chat,voice`. After the wait, one
  // tip still worth showing is enough to go on.
  等空闲再提示(`用到才教:${该讲的.map(({ 功能 }) => 功能).join(',')}`, 根, 用户id, false, () => 该讲的.some(该讲), 讲);
}

/** 真的出现了才算看过。 */
export async function 展示用到才教卡片(
  根: ShadowRoot,
  { 功能, 目标, 标题, 说明, 卡片停靠靠顶, 白绒豆名字, 作罢 }: 用到才教目标,
  容器?: HTMLElement,
  还要讲 = () => true,
): Promise<卡片结局> {
  滚到眼前(目标);
  await new Promise((完成) => setTimeout(完成, 550));
  const 用户id = 获得当前用户id();
  // Things may have changed during the 550 ms wait. Leaving here comes before the mark is set, so
  // an unshown tip does not count as seen.
  if (!用户id || !有布局(目标) || !还要讲() || 作罢?.aborted) return '关闭';
  const feature = 功能.replaceAll('-', '_');
  const 结局 = 展示单张卡片(
    {
      目标,
      标题,
      说明,
      行动: 翻译固定文案('知道了'),
      形式: '指引',
      // 通话已经开着：要挂断的人不必先读完这句话。
      允许目标操作: 功能 === 'voice',
      卡片停靠靠顶,
      停靠保留遮罩: 卡片停靠靠顶,
      白绒豆名字,
      教学名称: 白绒豆名字 ? 双语(`${白绒豆名字}的教学`, `${白绒豆名字}'s tutorial`) : 翻译固定文案('Mirvo 的教学'),
    },
    容器 ?? 浮层挂载点(根),
    作罢,
  );
  设置教程标记(用户id, `practice-${功能}`);
  void 记录漏斗事件(用户id, 'feature_tip_shown', { feature });
  // The argument is awaited before the call, so this function pauses here until the card is
  // closed, and the done event follows the shown one.
  void 记录漏斗事件(用户id, 'feature_tip_done', { feature, how: (await 结局) === '知道了' ? 'done' : 'closed' });
  return 结局;
}
