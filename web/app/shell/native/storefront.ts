/*
 * Reads the App Store country on iOS, waiting at most 2000 ms; a failure is logged and becomes
 * null, so callers need no error handling of their own.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { VorbelStore, 有插件, 获得平台 } from './plugins';

/** App Store 的店面国家，三个大写字母；读不到是 null。 */
export async function 读取店面国家(): Promise<string | null> {
  if (获得平台() !== 'ios' || !有插件('VorbelStore')) return null;
  try {
    const 店面 = await 最多等(VorbelStore.getStorefront(), 2000);
    const 代码 = 店面?.countryCode ?? '';
    // `usa` becomes `USA`, while `US` or an empty code gives null.
    return /^[a-z]{3}$/i.test(代码) ? 代码.toUpperCase() : null;
  } catch (错误) {
    void 获得网页日志().warn('读取 App Store 店面国家失败', 错误);
    return null;
  }
}
