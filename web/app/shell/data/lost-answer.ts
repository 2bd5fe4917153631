/*
 * Checks whether a write took effect after its answer was lost. Errors other than network errors
 * are rethrown without looking, and a failed look rethrows the original error.
 */
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';

/** 服务一声不响的日子，不能为看一眼又等那么久。 */
const 最多看 = 15_000;

/** 回答丢在路上时，事情也许已经办成：先用 `去看` 问一眼，它给不出结果才算没成。 */
export async function 丢了就去看<结果>(做: Promise<结果>, 去看: () => Promise<结果 | null | undefined>): Promise<结果> {
  try {
    return await 做;
  } catch (错误) {
    const 办成的 = 错误 instanceof 网络请求错误 ? await 最多等(去看(), 最多看).catch(() => null) : null;
    if (办成的 === null || 办成的 === undefined) throw 错误;
    return 办成的;
  }
}
