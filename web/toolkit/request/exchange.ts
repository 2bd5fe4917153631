/*
 * Carries one request to an end: an answer, a timeout or the caller's cancellation. A silent or
 * broken request may be sent again, and the first usable answer wins. The time the last ordinary
 * answer took is shared by all requests and stretches both the wait before a repeat and the
 * default limit.
 */
import { 等待可取消任务 } from '../contracts/abort';
import type { 标准接口响应 } from '../contracts/envelope';
import { 最多等 } from '../contracts/waiting';
import { 是断线, 是网络错误码, 超时码 } from './failure-texts';
import { 当前网络不可用 } from './network-state';

export const 一般时限 = 20_000;
/** 网络闪断常常一眨眼就好。 */
const 断了再问 = 500;

export type 一次询问 = {
  /** 每叫一次就送出一次；`来回信号` 触发时连来回本身也断开。 */
  送出: (来回信号: AbortSignal) => Promise<标准接口响应>;
  /** 不再等待：调用方取消、换了人、过了时限。 */
  本次: AbortController;
  /** 其中调用方自己的取消，照原样抛出。 */
  信号: AbortSignal | undefined;
  /** 不给就是 20 秒，服务慢的时候 40 秒。 */
  时限: number | undefined;
  可重问: boolean | '断了才问';
  /** 静了多久就再问一次。 */
  耐心: number;
};

let 在路上 = 0;
/** 上一个平常的回答用了多久：服务慢的时候，别的也多等一会儿；又快了，就不再等。 */
let 上次用了 = 0;

const 停 = (毫秒: number) => new Promise<void>((到了) => setTimeout(到了, 毫秒));

/** 页面要没了：已经送出的，等它们有回答，但不等太久。 */
export async function 等路上的(): Promise<void> {
  // At most 50 rounds of 100 ms, about 5 s.
  for (let 次数 = 0; 在路上 > 0 && 次数 < 50; 次数 += 1) await 停(100);
}

/** 每个请求都有终点，过了时限和丢了回答一样。可重问的，静得太久就再问一次，断了也再问一次，先答的算数。 */
export async function 问到有回答({ 送出, 本次, 信号, 时限, 可重问, 耐心 }: 一次询问): Promise<标准接口响应> {
  // Ends the transport, while 本次 ends the waiting; the two can stop at different moments.
  const 来回 = new AbortController();
  const 到头 = () => {
    来回.abort();
    本次.abort();
  };
  let 计时 = setTimeout(() => {
    // The extra 20 s is granted if no limit was given and the last answer took at least half the
    // patience, 3.5 s for 7 s.
    if (时限 !== undefined || 2 * 上次用了 < 耐心) 到头();
    else 计时 = setTimeout(到头, 一般时限);
  }, 时限 ?? 一般时限);

  const 送一次 = async () => {
    const 送出于 = performance.now();
    在路上 += 1;
    try {
      const 响应 = await 送出(来回.signal);
      if (时限 === undefined && !是网络错误码(响应.data)) 上次用了 = performance.now() - 送出于;
      return 响应;
    } finally {
      在路上 -= 1;
    }
  };
  const 答案 = async () => {
    // Read before sending, since a network that was already down cannot explain a later break.
    const 原来就断着 = 当前网络不可用();
    const 头一次 = 送一次();
    if (!可重问) return 头一次;
    let 先到的 = await (可重问 === '断了才问' ? 头一次 : 最多等(头一次, 耐心));
    // Waits in steps of a second because 上次用了 may drop meanwhile, when another request is answered
    // quickly.
    for (let 等了 = 耐心; !先到的 && 等了 < 2 * 上次用了; 等了 += 1000) 先到的 = await 最多等(头一次, 1000);
    const 问着的 = 先到的 || 本次.signal.aborted ? [头一次] : [头一次, 送一次()];
    先到的 = await Promise.race(问着的);
    if (!是断线(先到的.data)) return 先到的;
    const 先断于 = performance.now();
    // One broken send does not decide the outcome; the other may still bring an answer.
    const 答了的 = (await Promise.all(问着的)).find(({ data }) => !是断线(data));
    // 一起断的是网络换了；各断各的是服务不行，不多问。
    if (答了的 || 原来就断着 || performance.now() - 先断于 > 断了再问) return 答了的 ?? 先到的;
    await 停(断了再问);
    return 本次.signal.aborted ? 先到的 : 送一次();
  };

  try {
    return await 等待可取消任务(答案(), 本次.signal);
  } catch (错误) {
    // The caller's cancellation and genuine errors pass through; what remains was ended by 本次 and
    // becomes a timeout.
    if (信号?.aborted || !本次.signal.aborted) throw 错误;
    return { status: 'unexpected', data: 超时码 };
  } finally {
    // 调用方不等了，来回照常跑完；但它也有自己的终点，不会一直占着连接。
    if (!信号?.aborted) {
      clearTimeout(计时);
      if (可重问) 来回.abort();
    }
  }
}
