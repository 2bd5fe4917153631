/*
 * Sorts failures into a service that is down or upgrading, a network problem, and the rest, and
 * words the message for the first kind. 取服务状态 reads the error code, and 判断网络错误 and 服务怎么了 both rely
 * on it to tell an outage from an ordinary refusal.
 */
import * as z from 'zod';
import { 账号契约 } from '../../../toolkit/contracts/api/account';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import type { JSON值 } from '../../../toolkit/contracts/envelope';
import { 安静取得 } from '../../../toolkit/request/call';
import {
  接口请求错误,
  是网络错误码,
  网络请求错误,
  解析服务不可用标记,
  解析服务升级标记,
} from '../../../toolkit/request/failure-texts';
import { 选择语言文案 } from '../../../toolkit/texts';

export type 服务状态 = { 类型: '升级' | '不可用'; 预计恢复分钟: number | null };

/** 服务自己说它在升级或出了问题时的说法；别的失败答 null。 */
export function 取服务状态(错误: unknown): 服务状态 | null {
  if (!(错误 instanceof 接口请求错误 || 错误 instanceof 网络请求错误)) return null;
  const 数据: JSON值 = 错误.错误码;
  const 升级 = 解析服务升级标记(数据);
  // The parsed marker carries the estimated minutes along; the outage case below has none.
  if (升级) return { 类型: '升级', ...升级 };
  return 解析服务不可用标记(数据) ? { 类型: '不可用', 预计恢复分钟: null } : null;
}

/** 服务答过话就不是网络的问题；等过了时限、按需加载的页面下载不了则是。 */
export function 判断网络错误(错误: unknown, 网络不可用: boolean): boolean {
  // Checked first, so a refusal while the device reports no network still does not count as a
  // network error.
  if (错误 instanceof 接口请求错误 || 取服务状态(错误)) return false;
  if (错误 instanceof 网络请求错误 && 是网络错误码(错误.错误码)) return true;
  return 网络不可用 || 是下载失败(错误);
}

/** 按需加载的代码没有下来；各家浏览器说法不同。 */
export const 是下载失败 = (错误: unknown): boolean =>
  错误 instanceof TypeError && /dynamically imported|module script|fetch/i.test(错误.message);

/** 服务不答话的原因；拒绝也是答话，维护中不是。答话就是 null。 */
export async function 服务怎么了(时限?: number): Promise<unknown> {
  try {
    // Any body shape passes the loose schema, since the question is whether an answer came at all.
    await 安静取得(宽读(账号契约, z.unknown()), {}, { 离线也问: true, 时限 });
    return null;
  } catch (错误) {
    // A plain refusal gives null, while a refusal that carries an upgrade or outage marker is
    // returned as the reason.
    return 错误 instanceof 接口请求错误 && !取服务状态(错误) ? null : 错误;
  }
}

export function 服务状态说明({ 类型, 预计恢复分钟 }: 服务状态): string {
  return 类型 === '升级' ? 维护预计恢复文案({ 预计恢复分钟 }) : 不可用说明();
}

export function 维护预计恢复文案({ 预计恢复分钟: 分钟 }: { 预计恢复分钟: number | null }): string {
  return 选择语言文案(
    () => (分钟 === null ? '一般几分钟就好，好了会自动进入。' : `预计 ${分钟} 分钟后恢复，好了会自动进入。`),
    () =>
      分钟 === null
        ? "Usually back within a few minutes. We'll reconnect automatically."
        : `Expected back in about ${分钟} min. We'll reconnect automatically.`,
  );
}

const 不可用说明 = () =>
  选择语言文案(
    () => '我们正在处理，好了会自动进入。',
    () => "We're on it and will reconnect automatically.",
  );
