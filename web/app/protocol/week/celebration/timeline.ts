/*
 * Gives each celebration screen one object that owns its timers, finishing steps and animations,
 * so the whole screen can be held, started, stopped or skipped together. A timeline created as
 * waiting queues its work until 开始时间线 runs. Stopping only silences the timers; skipping also
 * brings everything to its end state.
 */
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 减弱动效中 } from '../../../shell/layers/motion';

/** 一屏一条：跳过时，还没发生的都立刻到头。 */
export type 今日庆祝时间线 = {
  已跳过: boolean;
  计时组: ReturnType<typeof setTimeout>[];
  收尾组: (() => void)[];
  动画组: Animation[];
  /** 还没开始的，动画停在开头，到点要做的事也还不计时。 */
  等开始: (() => void)[] | null;
};

export const 创建时间线 = (先等着 = false): 今日庆祝时间线 => ({
  ...{ 已跳过: false, 计时组: [], 收尾组: [], 动画组: [] },
  等开始: 先等着 ? [] : null,
});

export function 开始时间线(线: 今日庆祝时间线): void {
  const 等着的 = 线.等开始 ?? [];
  // Cleared before the queue runs: the queued steps call 到时候 again, and would otherwise queue
  // themselves once more instead of setting a timer.
  线.等开始 = null;
  for (const 开始 of 等着的) 开始();
}

/** 这一屏不在了：还没响的声音不再响。 */
export function 停下时间线(线: 今日庆祝时间线): void {
  线.已跳过 = true;
  for (const 计时 of 线.计时组.splice(0)) clearTimeout(计时);
}

export function 跳过时间线(线: 今日庆祝时间线): void {
  // Comes first so that 已跳过 is set while the finishing steps run; an animation they start then
  // jumps to its end.
  停下时间线(线);
  for (const 收尾 of 线.收尾组.splice(0)) 收尾();
  for (const 动画 of 线.动画组.splice(0)) {
    try {
      动画.finish();
    } catch (错误) {
      void 获得网页日志().warn('打卡成功动画跳过失败', 错误);
    }
  }
}

/** 跳过了就不做。 */
export function 到时候(线: 今日庆祝时间线, 毫秒: number, 做: () => void): void {
  if (线.等开始) 线.等开始.push(() => 到时候(线, 毫秒, 做));
  else if (!线.已跳过) 线.计时组.push(setTimeout(做, 毫秒));
}

/** 跳过了就马上做；`做` 要经得起做两次。 */
export function 最迟到(线: 今日庆祝时间线, 毫秒: number, 做: () => void): void {
  到时候(线, 毫秒, 做);
  // Stays registered even after the timer has fired, which is why a later skip runs it a second
  // time.
  线.收尾组.push(做);
}

/** 不移动、不转，缩放只留三成。 */
export function 减弱关键帧({ translate: _移, rotate: _转, transform, ...其余 }: Keyframe): Keyframe {
  const 倍数们 = typeof transform === 'string' && /scale\(([^)]+)\)/.exec(transform)?.[1]?.split(',');
  if (!倍数们) return 其余;
  // Each factor keeps 30% of its distance from 1: scale(0.97, 1.05) becomes scale(0.991, 1.015).
  // Any other function in the transform is dropped.
  return { ...其余, transform: `scale(${倍数们.map((倍) => (1 + (Number(倍) - 1) * 0.3).toFixed(3)).join(', ')})` };
}

export function 庆祝动画(
  线: 今日庆祝时间线,
  元素: Element,
  帧们: Keyframe[],
  选项: KeyframeAnimationOptions,
  减弱 = 减弱动效中(),
): Animation {
  const 动画 = 元素.animate(减弱 ? 帧们.map(减弱关键帧) : 帧们, { fill: 'both', ...选项 });
  const 不停 = 选项.iterations === Infinity;
  // An endless animation has no end to jump to and finish() would throw, so it is cancelled, and
  // it is kept out of 动画组 for the same reason.
  if (不停 && (减弱 || 线.已跳过)) 动画.cancel();
  else if (线.已跳过) 动画.finish();
  else {
    if (!不停) 线.动画组.push(动画);
    if (线.等开始) {
      动画.pause();
      线.等开始.push(() => 动画.play());
    }
  }
  return 动画;
}
