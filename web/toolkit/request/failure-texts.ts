/*
 * Holds the codes and error classes for failed requests and chooses the words a person sees for
 * them. Codes made by the page itself are plain strings compared by value, so callers can tell a
 * timeout or chosen offline mode from a refusal. 获得接口错误提示 goes from the specific markers to the
 * general texts.
 */
import { type JSON值, 服务不可用码, 服务维护原文, 服务维护码, type 标准接口响应 } from '../contracts/envelope';
import { 双语, 选择语言文案 } from '../texts/pair';
import { 前缀英文, 原因词条 } from '../texts/tables/reasons';

class 带错误码的错误 extends Error {
  readonly 错误码: JSON值;
  /**
   * Set after construction by whoever knows the contract; null until then.
   */
  接口路径: string | null = null;

  constructor(说明: string, 错误码: JSON值 = null) {
    super(说明);
    this.错误码 = 错误码;
  }
}

/** 服务拒绝了请求；错误码是它给的原因。 */
export class 接口请求错误 extends 带错误码的错误 {
  override readonly name = '接口请求错误';
}

/** 网络或服务出了意外，包括调用方自己判断的离线。 */
export class 网络请求错误 extends 带错误码的错误 {
  override readonly name = '网络请求错误';
}

/** 这几种 "unexpected" 是页面自己答的；前一种，服务也许已经办了。 */
export const 超时码 = '请求超时';
export const 手动离线码 = '手动离线模式';
/** 这一种，服务答了“成功”，页面却读不懂：要做的事多半办了。 */
export const 读不懂码 = '服务器返回了无法解析的响应，请稍后重试。';

/** 服务没有答话：断在路上、等过了时限、或者自己选了离线。 */
export const 是网络错误码 = (数据: JSON值): boolean => 数据 === 超时码 || 数据 === 手动离线码 || 是断线(数据);

/** 浏览器把一切连不上都报成 TypeError。 */
export const 是断线 = (数据: JSON值): boolean => typeof 数据 === 'string' && 数据.startsWith('TypeError: ');

/** 浏览器和校验库的原文不是给人看的：它们的错误另有英文的名字。 */
export const 有话可说 = (错误: unknown): 错误 is Error =>
  错误 instanceof Error && 错误.message !== '' && /^Error$|\p{Script=Han}/u.test(错误.name);

export const 看不懂说明 = (): string =>
  双语('有内容没能读懂，更新应用或稍后再试。', 'Some content couldn’t be read. Update the app, or try again later.');

/**
 * A Map holds just the table's own entries, so a service text that equals an inherited property
 * name finds nothing.
 */
const 逐字对照 = new Map(Object.entries(原因词条));

/** 中文原样返回；英文先认前缀，再查逐字对照表，都没有就保留原文。 */
export function 翻译错误码(文本: string): string {
  return 选择语言文案(
    () => 文本,
    () => 前缀英文.find(([前缀]) => 文本.startsWith(前缀))?.[1] ?? 逐字对照.get(文本) ?? 文本,
  );
}

/**
 * Reads the code from plain objects only; strings, arrays and null give undefined.
 */
function 取错误码(数据: JSON值): JSON值 | undefined {
  return typeof 数据 === 'object' && 数据 !== null && !Array.isArray(数据) ? 数据.错误码 : undefined;
}

/**
 * null means no maintenance, whereas an object with null minutes means maintenance of unknown
 * length. Minutes must be a positive whole number, so 15 is kept and 2.5 becomes null.
 */
export function 解析服务升级标记(数据: JSON值): { 预计恢复分钟: number | null } | null {
  if (数据 === 服务维护码 || 数据 === 服务维护原文) return { 预计恢复分钟: null };
  if (取错误码(数据) !== 服务维护码) return null;
  const { 预计恢复分钟: 分钟 } = 数据 as { 预计恢复分钟?: JSON值 };
  return { 预计恢复分钟: typeof 分钟 === 'number' && Number.isInteger(分钟) && 分钟 > 0 ? 分钟 : null };
}

export function 解析服务不可用标记(数据: JSON值): boolean {
  return 取错误码(数据) === 服务不可用码;
}

/**
 * The markers are tested before the status, so an unexpected answer that names maintenance still
 * says so. After that, unexpected answers get a general sentence, and refusals show their detail
 * or a translated code. A successful answer is a caller's mistake and throws.
 */
export function 获得接口错误提示({ status, data, detail }: 标准接口响应): string {
  if (status === 'success') throw new Error('成功响应不应生成错误提示');
  if (解析服务升级标记(data)) {
    return 双语('服务正在升级，请稍后再试。', 'The service is being upgraded. Please try again shortly.');
  }
  if (解析服务不可用标记(data)) {
    return 双语('服务暂时出了点问题，请稍后再试。', "Something's wrong on our side. Please try again shortly.");
  }
  if (data === 读不懂码) return 看不懂说明();
  if (status === 'unexpected') {
    return 双语('发生了问题，请稍后重试。', 'Something went wrong. Please try again.');
  }
  if (detail?.trim()) return detail;
  return typeof data === 'string' ? 翻译错误码(data) : JSON.stringify(data);
}
