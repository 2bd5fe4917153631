import { 项目标识 } from '../../toolkit/contracts/identity';

/**
 * 外壳在本机存储里的全部键。
 * 以 vorbel_ 开头的是私人的，退出登录时删掉（`退出后保留` 里的除外）；
 * 以项目标识开头的留下：对这台设备说过一次就算数的答应，和去重用的操作编号。
 */
export const 存储键 = {
  隐私同意: 'vorbel_privacy_consent',
  声音开关: 'vorbel_sound_enabled',
  触感开关: 'vorbel_haptics_enabled',
  声音每日记录: 'vorbel_sound_daily',
  使用分析设备: 'vorbel_analytics_device_id',
} as const;

/** 属于设备而不是账号的选择。 */
export const 退出后保留: readonly string[] = [存储键.隐私同意, 存储键.声音开关, 存储键.触感开关, 存储键.使用分析设备];

export const 用户键 = (键: string, 用户id: string): string => `${键}:${用户id}`;
export const 项目键 = (名: string): string => `${项目标识}-${名}`;

/** 存储可能被浏览器关掉；读不到就当没有。 */
export function 读取存储(键: string): string | null {
  try {
    return localStorage.getItem(键);
  } catch {
    return null;
  }
}

export function 读取开关(键: string): boolean | null {
  const 值 = 读取存储(键);
  return 值 === 'true' ? true : 值 === 'false' ? false : null;
}
