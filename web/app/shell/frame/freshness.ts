/*
 * Re-reads a visible page whenever there is a reason to. Triggers go through 旧了, which merges
 * those arriving within 50 ms and then starts 读 or marks the running one for a follow-up. 没读全
 * collects what is missing and leaves the waiting to 重试节奏, whose callback 再读 picks between 补上, a
 * full read and a longer wait. 序号 names the newest read, and only that one may settle the shared
 * state.
 */
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 监听重试失败请求 } from '../../../toolkit/request/failure-toasts';
import { 当前网络不可用, 服务好着, 监听网络恢复 } from '../../../toolkit/request/network-state';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import type { 补读 } from '../kit/failure/incomplete';
import { 取用户业务日期 } from '../session/business-day';
import { 监听别处改动 } from '../session/signals';

const 巡看间隔 = 30_000;
/** 读了这么久还没读到的，多半悬着：有了新的由头就另读一次，不等它。 */
const 算是悬着 = 12_000;
/** 请求到时限都会结束；还没读完的，等的是别的，例如下载。 */
const 最多等它 = 45_000;

export type 保鲜员 = {
  /** 也许旧了：看得见就重读，几个由头一起来也只读一次。 */
  旧了: () => void;
  /** 有东西没读到：越久没好，再试得越稀。每一样都给了 `补读`，就只读那几样。 */
  没读全: (补读?: 补读 | null) => void;
};

/**
 * 让眼前的一页不必重开也是新的：回到前台、网络恢复、过了三点、别处改了它的数据、
 * 按了提示上的“重试”，都重读一次；没读成就隔一会儿再读。看不见的时候不读。
 * `重读` 悄悄地换内容，留着焦点、滚动和正在写的字；没读到就抛出。
 */
export function 保持新鲜(重读: () => unknown, 信号: AbortSignal): 保鲜员 {
  // 没有新的由头，就等正在读的那一次：叠着读，网只会更慢，先到的回答也用不上。
  const 节奏 = new 重试节奏(() => void 再读());
  const 在读 = (最久: number) => 开始于 !== null && performance.now() - 开始于 < 最久;
  async function 再读(): Promise<void> {
    // One null is enough to force a full read: [甲] refills only 甲, while [甲, null] reads the whole
    // page again.
    const 只补 = 缺的.length > 0 && !缺的.includes(null);
    // 断着的时候有人在探路，恢复了自会叫到。
    别的好着 = !在读(最多等它) && !当前网络不可用() && (只补 || (await 服务好着()));
    if (!别的好着) 节奏.没成();
    else if (只补) await 补上();
    else 旧了();
  }
  async function 补上(): Promise<void> {
    const 本次 = 序号;
    // splice empties the list before the refills run, so one that fails again can put itself back
    // and the check below sees only what is still missing.
    await Promise.allSettled(缺的.splice(0).map((补) => 补?.()));
    if (本次 === 序号 && 缺的.length === 0) 节奏.成了();
  }
  let 读的是哪天 = 取用户业务日期();
  let 开始于: number | null = null;
  let 约好了 = false;
  let 序号 = 0;
  let 读着又旧了 = false;
  /** null 是说不出怎样只读那一块的。 */
  let 缺的: (补读 | null)[] = [];
  /** 服务在答话，只是缺着的还读不到。 */
  let 别的好着 = false;

  function 旧了(): void {
    if (约好了 || 信号.aborted || document.hidden) return;
    约好了 = true;
    // 回到前台和网络恢复常常一起来。
    setTimeout(() => {
      约好了 = false;
      if (信号.aborted || document.hidden) return;
      if (在读(算是悬着)) 读着又旧了 = true;
      else void 读();
    }, 50);
  }

  function 没读全(补读: 补读 | null = null): void {
    缺的.push(补读);
    节奏.没成(别的好着);
  }

  async function 读(): Promise<void> {
    const 本次 = ++序号;
    开始于 = performance.now();
    读着又旧了 = false;
    缺的 = [];
    读的是哪天 = 取用户业务日期();
    let 没读成 = false;
    try {
      await 重读();
    } catch (错误) {
      没读成 = !是中止错误(错误);
    }
    // A newer read has taken over, so this one must not clear its start time or report its result.
    if (本次 !== 序号) return;
    开始于 = null;
    if (没读成) 没读全();
    // 读的时候说“没读全”的，和随后才挂上的失败画面，都不算读成：停顿要接着变长。
    else setTimeout(() => 本次 === 序号 && 缺的.length === 0 && 节奏.成了());
    if (读着又旧了) 旧了();
  }

  const 计时 = setInterval(() => 读的是哪天 !== 取用户业务日期() && 旧了(), 巡看间隔);
  const 停听们 = [监听网络恢复(旧了), 监听重试失败请求(旧了), 监听别处改动(旧了)];
  document.addEventListener('visibilitychange', 旧了, { signal: 信号 });
  信号.addEventListener('abort', () => {
    clearInterval(计时);
    节奏.成了();
    for (const 停听 of 停听们) 停听();
  });
  return { 旧了, 没读全 };
}
