import { 等待可取消任务 } from '../contracts/abort';
import type { 标准接口响应 } from '../contracts/envelope';
import { 是断线, 是网络错误码, 超时码 } from './failure-texts';
import { 当前网络不可用 } from './network-state';

export const 一般时限 = 20_000;
/** 网络闪断常常一眨眼就好。 */
const 断了再问 = 500;
/** 这么久没有回答，多半是那条连接死了。 */
const 悬着再问 = 7000;
/** 浏览器对一个服务只开六条连接：快占满了，再问之前先放开悬着的那条。 */
const 连接快满了 = 5;

let 在路上 = 0;

const 停 = (毫秒: number) => new Promise<void>((到了) => setTimeout(到了, 毫秒));

export type 问法 = {
  /** 每叫一次就送出一次；`来回信号` 触发时连来回本身也断开。 */
  送出: (来回信号: AbortSignal) => Promise<标准接口响应>;
  /** 不再等待：调用方取消、换了人、过了时限。 */
  本次: AbortController;
  /** 其中调用方自己的取消，照原样抛出。 */
  信号: AbortSignal | undefined;
  时限: number;
  可重问: boolean;
};

/** 每个请求都有终点，过了时限和丢了回答一样。再问一次也无妨的，断在半路或悬着时再问一次。 */
export async function 问到有回答(问: 问法): Promise<标准接口响应> {
  const 原来就断着 = 当前网络不可用();
  // 本来就要做很久的事，等着就是。
  const 响应 = await (问.可重问 && 问.时限 <= 一般时限 ? 谁先答(问) : 问一次(问));
  if (!问.可重问 || 原来就断着 || 响应.status !== 'unexpected' || !是断线(响应.data)) return 响应;
  await 等待可取消任务(停(断了再问), 问.本次.signal);
  return 问一次(问);
}

async function 答了话(一次: Promise<标准接口响应>): Promise<标准接口响应> {
  const 响应 = await 一次;
  if (是网络错误码(响应.data)) throw 响应;
  return 响应;
}

/** 没有回答就隔一会儿再问，谁先答用谁的；都没成，就是最后一次的结果。 */
async function 谁先答(问: 问法): Promise<标准接口响应> {
  const 来回们: AbortController[] = [];
  const 各次: Promise<标准接口响应>[] = [];
  const 截止 = performance.now() + 问.时限;
  for (;;) {
    if (在路上 >= 连接快满了) 来回们.at(-1)?.abort();
    const 来回 = new AbortController();
    // 时限是从头一次算起的：不然放开一次、再问一次，就没有完了。
    const 这次 = 问一次({ ...问, 时限: Math.max(0, 截止 - performance.now()) }, 来回);
    来回们.push(来回);
    各次.push(这次);
    const 答的 = Promise.any(各次.map(答了话)).catch(() => 这次);
    const 响应 = await Promise.race([答的, 停(悬着再问)]);
    if (!响应) continue;
    // 别的还悬着，别让它们占着连接。
    for (const 一个 of 来回们) 一个.abort();
    return 响应;
  }
}

async function 问一次({ 送出, 本次, 信号, 时限 }: 问法, 来回 = new AbortController()): Promise<标准接口响应> {
  // 调用方不等了，来回照常跑完；但它也有自己的终点，不会一直占着连接。
  const 计时 = setTimeout(() => {
    来回.abort();
    本次.abort();
  }, 时限);
  在路上 += 1;
  try {
    return await 等待可取消任务(送出(来回.signal), 本次.signal);
  } catch (错误) {
    if (信号?.aborted || !本次.signal.aborted) throw 错误;
    // 也许是另一次先到了时限：这一次也不能再占着连接。
    来回.abort();
    return { status: 'unexpected', data: 超时码 };
  } finally {
    在路上 -= 1;
    if (!信号?.aborted) clearTimeout(计时);
  }
}
