/*
 * Picks what the blind box on the home page says, as plain data for the caller to draw. The cases
 * are tried in a fixed order and the first match returns, so a gift-only box is answered even when
 * 安静 holds the rest back. Nothing is recorded here: 说一次 names the mark that the caller has to
 * store.
 */
import { 双语, 填入文案, 英文单复数 } from '../../../toolkit/texts/pair';
import { type 教学场景, 教学标记, 盲盒首页判断 } from '../../collection/boxes/home-questions';
import type { 首页盲盒 } from '../../collection/boxes/status';
import { 翻译固定文案 } from '../../collection/boxes/texts';
import type { 简单标记名 } from '../../shell/session/tutorial-marks';

export type 盒子说的话 = {
  引导: { 文字: string; 教学场景: 教学场景 | null } | null;
  状态: { 主行?: string; 次行?: string } | null;
  /** 只说一次的话：说过了，就记下它。 */
  说一次: 简单标记名 | null;
};

const 可拆行 = (count: number) =>
  填入文案(翻译固定文案('首页盒子提示可拆'), { count, unit: 英文单复数(count, 'box', 'boxes') });
const 还差行 = (count: number) =>
  填入文案(翻译固定文案('首页盒子提示还差'), { count, unit: 英文单复数(count, 'day', 'days') });
const 不说: 盒子说的话 = { 引导: null, 状态: null, 说一次: null };
const 说 = (文字: string, 教学场景: 教学场景 | null = null): 盒子说的话 => ({
  ...不说,
  引导: { 文字, 教学场景 },
  说一次: 教学场景 === '展柜教学' ? 教学标记.展柜教学 : null,
});

/** `安静`：过场或首页教学还没演，盒子先不抢话。 */
export function 决定盒子说的话(用户id: string, 盲盒: 首页盲盒, 安静: boolean): 盒子说的话 {
  const { 数据, 层状态 } = 盲盒;
  if (盲盒.仅送的盒子) return { ...不说, 状态: { 主行: 可拆行(盲盒首页判断.取可拆送盒数(数据)) } };
  if (安静) return 不说;
  const 能拆 = 盲盒首页判断.首页盒子可拆(盲盒);
  const 教学 = 盲盒首页判断.读取盒子教学气泡(用户id, 数据);
  if (数据.giftBoxState) {
    if (能拆) return 说(双语('今天可以拆盲盒啦', 'Your blind box is ready'));
    if (盲盒首页判断.赠送盒气泡已看(用户id)) return 教学 ? 说(教学.文字, 教学.场景) : 不说;
    const 送你 = 双语('送你一个盲盒，今天打完卡就能拆', 'A blind box for you. Finish today’s plan and open it');
    // 说一次 follows the spread because 说 sets it to null for a line without a scene.
    return { ...说(送你), 说一次: 'gift-box-bubble' };
  }
  if (能拆 && 盲盒首页判断.教学待展示(用户id, '拆层教学')) {
    const 层数 = { done: 层状态.已拆层数, ready: 层状态.可拆层数, total: 层状态.总层数 };
    return 说(填入文案(翻译固定文案('盒子教学拆层'), 层数), '拆层教学');
  }
  if (教学) return 说(教学.文字, 教学.场景);
  const { 可拆个数, 还差天数 } = 盲盒首页判断.计算盒子提示(数据);
  // Two boxes ready and zero days left give 主行 alone; two zeros give silence.
  if (可拆个数 + 还差天数 === 0) return 不说;
  return {
    ...不说,
    状态: { ...(可拆个数 > 0 && { 主行: 可拆行(可拆个数) }), ...(还差天数 > 0 && { 次行: 还差行(还差天数) }) },
  };
}
