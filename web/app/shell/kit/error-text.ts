import { 翻译错误码 } from '../../../toolkit/request/failure-texts';

/** 给人看的一句话：错误自己的说法，没有就用备好的。 */
export const 取错误文字 = (错误: unknown, 后备: string): string =>
  错误 instanceof Error && 错误.message ? 翻译错误码(错误.message) : 后备;
