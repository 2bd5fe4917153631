/*
 * Decides whether a failed request gets its own message, joins the merged one or stays silent. The
 * module remembers the latest single, merged and service-state messages for the whole page, and
 * compares their times with a clock that never runs backwards. Pressing retry is announced as a
 * window event, which listeners use to load again.
 */
import type { 提示句柄 } from '../overlay/stage';
import { 显示吐司, 错误提示 } from '../overlay/toast';
import { 双语 } from '../texts/pair';
import { 离线提示看得见 } from './offline-bar';

const 重试事件 = 'vorbel-retry-failed-requests';
/** 单条提示之后这么久内再失败，就合并成一条“网络不太好”。 */
const 合并窗口 = 1500;
const 合并提示时长 = 8000;

/** 全页共用：互不相干的请求同时失败，也只占一条提示。 */
let 单条: { 吐司: 提示句柄; 时间: number } | undefined;
let 合并: { 吐司: 提示句柄; 时间: number } | undefined;
/** 服务维护或不可用的提示。 */
let 服务状态: { 吐司: 提示句柄; 文字: string } | undefined;
let 暂停到 = 0;

/** 页面自己会再试：人什么也没做，同一句话就不说第二遍。 */
const 说过 = new Map<string, number>();
/**
 * Any press or key makes old messages sayable again, since the person may now be waiting for a
 * result.
 */
let 上次动手 = 0;
/** 设备的钟可以拨，间隔不能跟着它走。 */
const 现在 = () => performance.now();
for (const 类型 of ['pointerdown', 'keydown']) {
  globalThis.addEventListener?.(类型, () => (上次动手 = 现在()), { capture: true, passive: true });
}

export function 显示网络不稳提示(
  文字 = 双语('网络不太好，部分内容没加载出来', 'Network is unstable. Some content failed to load.'),
): 提示句柄 {
  合并?.吐司.关闭();
  const 吐司 = 显示吐司(文字, {
    类型: 'error',
    持续时间: 合并提示时长,
    操作: {
      文字: 双语('重试', 'Retry'),
      点击: () => {
        // Cleared before the event goes out, so a failure during reloading is not merged into the
        // message just answered.
        合并 = undefined;
        window.dispatchEvent(new CustomEvent(重试事件));
      },
    },
  });
  合并 = { 吐司, 时间: 现在() };
  return 吐司;
}

function 显示或合并(文字: string, 合并文字: string | undefined): 提示句柄 {
  // Each renewal restarts the 8 s, so a steady run of failures keeps showing one merged message.
  if (合并 && 现在() - 合并.时间 < 合并提示时长) return 显示网络不稳提示(合并文字);
  if (单条 && 现在() - 单条.时间 < 合并窗口) {
    单条.吐司.关闭();
    单条 = undefined;
    return 显示网络不稳提示(合并文字);
  }
  单条 = { 吐司: 错误提示(文字), 时间: 现在() };
  return 单条.吐司;
}

export const 断网说明 = () => 双语('网络断开了，连上后再试一次。', 'You’re offline. Reconnect, then try again.');

/** 断网时不提示：底部的离线条已经说了，除非它正被盖着。人做的每一件，都说它自己的原因。 */
export function 提示接口失败(文字: string, 是服务状态 = false, 人做的 = false): void {
  if (现在() < 暂停到 || 离线提示看得见()) return;
  if (人做的 && !是服务状态) return void 错误提示(文字);
  const 上次 = 说过.get(文字);
  // Within 8 s a repeated text still goes on to be merged; silence begins after that, and lasts
  // until the person acts.
  if (上次 !== undefined && 上次 > 上次动手 && 现在() - 上次 > 合并提示时长) return;
  说过.set(文字, 现在());
  if (!是服务状态) {
    显示或合并(文字, undefined);
    return;
  }
  const 已在提示 = 服务状态?.文字 === 文字;
  服务状态?.吐司.关闭();
  // A repeated state message bypasses 单条. Otherwise a failure 10 ms later would close it and show
  // the network text in its place.
  服务状态 = { 文字, 吐司: 已在提示 ? 错误提示(文字) : 显示或合并(文字, 文字) };
}

export function 暂停接口失败提示(毫秒: number): void {
  暂停到 = 现在() + 毫秒;
}

/** 用户按了“重试”：把没加载出来的再加载一次。 */
export function 监听重试失败请求(监听: () => void): () => void {
  const 处理 = () => 监听();
  window.addEventListener(重试事件, 处理);
  return () => window.removeEventListener(重试事件, 处理);
}
