import { 业务日期偏移, 计算日期字符串差, 计算用户业务日期 } from '../../../toolkit/contracts/business-date';
import { 获得当前用户 } from './current-user';

/** 服务说的今天，和那一刻设备以为的今天。 */
let 业务日期锚点: { 业务日期: string; 登记时本机业务日期: string } | null = null;

export const 设备时区 = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
export const 账号时区 = () => 获得当前用户()?.timeZone ?? 设备时区();
const 本机业务日期 = () => 计算用户业务日期(Date.now(), 账号时区());

export function 登记业务日期锚点(业务日期: string | null): void {
  业务日期锚点 = 业务日期 === null ? null : { 业务日期, 登记时本机业务日期: 本机业务日期() };
}

/** 不给时刻就是今天：从服务的日期起随设备一天天往前走，设备的钟拨回去也不倒退。 */
export function 取用户业务日期(时刻?: number): string {
  if (时刻 !== undefined) return 计算用户业务日期(时刻, 账号时区());
  const 本机 = 本机业务日期();
  if (!业务日期锚点) return 本机;
  return 业务日期偏移(业务日期锚点.业务日期, Math.max(0, 计算日期字符串差(业务日期锚点.登记时本机业务日期, 本机)));
}

/** 推算日期的依据变了，它就变。 */
export const 当前日历标记 = (): string =>
  [账号时区(), 业务日期锚点?.业务日期, 业务日期锚点?.登记时本机业务日期].join('|');
