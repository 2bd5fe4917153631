/*
 * Takes a matched request through plugins, logic and returner, and logs how long this took. A
 * request with a small body runs its whole logic in one go. One whose body may be large runs step
 * by step: the first step can establish who is asking, and the rest wait their turn in 读大正文. A
 * plugin refusal is answered on the spot, while a Left from the logic still goes to the returner.
 */
import type { 接口 } from './interface';
import type { 接口逻辑Base } from './logic';
import { 描述数据 } from './redact';
import { type 响应, 哪一处, type 请求, type 请求附加参数 } from './request';
import { type Either, Right } from './result';
import { 轮流 } from './turns';

export const 慢请求毫秒 = 500;

/** 谁送来的都先读：登录的人也好、没登录的也好，写错了就听得到错在哪里。 */
const 小正文 = 64 * 1024;

/** 压缩过的、没说多大的和带文件的，都当作很大。 */
const 正文可能大 = ({ headers }: 请求): boolean =>
  headers['transfer-encoding'] !== undefined ||
  headers['content-encoding'] !== undefined ||
  String(headers['content-type']).startsWith('multipart/') ||
  Number(headers['content-length'] ?? 0) > 小正文;

/** 读进来的都在内存里。 */
const 读大正文 = new 轮流(8);
/**
 * The key for taking turns: the userId from the upstream value if there is one, otherwise the
 * place the address belongs to.
 */
const 是谁 = (上游: unknown, { ip = '' }: 请求): string => (上游 as { userId?: string }).userId ?? 哪一处(ip);

/** 插件 → 逻辑 → 返回器；意外的异常留给主机回答。 */
export async function 执行已匹配接口({
  req,
  res,
  目标接口,
  请求附加参数,
}: {
  req: 请求;
  res: 响应;
  目标接口: 接口;
  请求附加参数: 请求附加参数;
}): Promise<void> {
  const 日志 = 请求附加参数.log;
  const 开始 = performance.now();
  const 逻辑 = 目标接口.获得接口逻辑();
  await 日志.trace('调用接口逻辑...');
  await 日志.trace('找到 %o 个 插件, 准备执行...', 逻辑.获得插件们().length);
  // Shared by both calls of 走, so the second carries on from where the first stopped. The first
  // step receives the empty object as its upstream value.
  let 结局: Either<unknown, unknown> = new Right({});
  /** 答 false：有插件拒绝，已经回答了。 */
  const 走 = async (各步: readonly 接口逻辑Base[]): Promise<boolean> => {
    for (const 一步 of 各步) {
      // Steps after a Left are skipped together with their plugins, but the answer is still true,
      // because the returner has yet to reply.
      if (结局.isLeft()) break;
      const 参数 = await 一步.计算插件结果(req, res, 请求附加参数);
      if (参数.isLeft()) {
        const { code, data } = 参数.assertLeft().getLeft();
        await 日志.warn('插件执行拒绝: %d %o', code, 描述数据(data));
        // 拒绝的文字会带上客户端送来的内容，不能被当成网页打开。
        if (typeof data === 'string') res.setHeader('Content-Type', 'text/plain; charset=utf-8');
        res.status(code).send(data);
        return false;
      }
      await 日志.trace('插件 执行完毕');
      await 日志.trace('准备执行接口实现...');
      结局 = await 一步.调用(
        参数.assertRight().getRight() as never,
        结局.assertRight().getRight() as never,
        请求附加参数,
      );
      await 日志.trace('接口实现执行完毕');
    }
    return true;
  };
  // 平常先读完整个请求再做第一步。正文大的先认人，才为它花内存和时间，一个人也花不了多少。
  const 大 = 正文可能大(req);
  // A large body with three steps gives 几步认人 = 1: one step runs at once and two wait their turn. A
  // small body, or a logic with a single step, gives 0, and everything runs in 其余.
  const 各步 = 大 ? 逻辑.获得各步() : [逻辑];
  const 几步认人 = 各步.length > 1 ? 1 : 0;
  const 其余 = () => 走(各步.slice(几步认人));
  if (!(await 走(各步.slice(0, 几步认人)))) return;
  // If the first step ended in a Left, no turn is taken: 其余 then stops at once and returns true.
  if (!(await (大 && 结局.isRight() ? 读大正文.办(是谁(结局.getRight(), req), 其余) : 其余()))) return;
  const 逻辑耗时 = 经过(开始);
  // Exactly 500 ms still counts as normal. For a large body the time includes waiting for a turn.
  if (逻辑耗时 > 慢请求毫秒) await 日志.warn('接口逻辑执行完毕 (慢执行), 耗时: %o ms', 逻辑耗时);
  else await 日志.trace('接口逻辑执行完毕, 耗时: %o ms', 逻辑耗时);
  const 返回开始 = performance.now();
  // 接口在构造时已经查过逻辑和返回器对得上。
  await 目标接口.获得接口返回器().实现(req, res, 结局 as Either<never, never>, 请求附加参数);
  await 日志.trace('返回逻辑执行完毕, 耗时: %o ms', 经过(返回开始));
  await 日志.trace('接口完整流转耗时: %o ms', 经过(开始));
}

export const 经过 = (开始: number): number => Math.round(performance.now() - 开始);
