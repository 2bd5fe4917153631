/*
 * Picks between Chinese and English, fills placeholders and formats numbers and dates. Each call
 * asks for the current language again, so results should not be stored across a language change.
 * 填入文案 sends numbers through the same cached formats as 格式化数字.
 */
import { 获得当前语言 } from '../contracts/language';

/** 同一句话的两种说法。 */
export type 文案对 = readonly [中文: string, 英文: string];

export const 是英文 = () => 获得当前语言() === 'en-US';

/** 只执行当前语言的那个函数。 */
export function 选择语言文案<T>(中文: () => T, 英文: () => T): T {
  return 是英文() ? 英文() : 中文();
}

/** 两句现成的话里取一句。 */
export const 双语 = (中文: string, 英文: string): string => (是英文() ? 英文 : 中文);

/** “名称：说明”，冒号跟着语言走。 */
export const 加说明 = (名称: string, 说明: string): string => `${名称}${双语('：', ': ')}${说明}`;

/** 把 {名称} 换成给出的值；没有给出的占位保持原样。 */
export function 填入文案(文案: string, 值们: Record<string, string | number>): string {
  return 文案.replace(/\{([\p{L}\d_]+)\}/gu, (占位, 名称: string) => {
    // Own properties only, so {constructor} stays as written instead of picking up an inherited
    // member.
    const 值 = Object.hasOwn(值们, 名称) ? 值们[名称] : 占位;
    return typeof 值 === 'number' ? 格式化数字(值) : (值 ?? 占位);
  });
}

/** 建一个格式比用它慢得多，所以每种只建一次。 */
function 每种一个<选项, 格式>(建: (语言: string, 选项?: 选项) => 格式): (选项?: 选项) => 格式 {
  const 建过的 = new Map<string, 格式>();
  return (选项) => {
    // The language is part of the key; without it, a format built for one language would be reused
    // after switching.
    const 键 = 获得当前语言() + JSON.stringify(选项);
    const 格式 = 建过的.get(键) ?? 建(获得当前语言(), 选项);
    建过的.set(键, 格式);
    return 格式;
  };
}
const 数字格式 = 每种一个((语言, 选项?: Intl.NumberFormatOptions) => new Intl.NumberFormat(语言, 选项));
const 日期格式 = 每种一个((语言, 选项?: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(语言, 选项));

export function 格式化数字(值: number, 选项?: Intl.NumberFormatOptions): string {
  return 数字格式(选项).format(值);
}

export function 格式化日期(日期: Date, 选项: Intl.DateTimeFormatOptions): string {
  return 日期格式(选项).format(日期);
}

/** 用在英文文案函数里。 */
export function 英文单复数(数量: number, 单数: string, 复数: string): string {
  return 数量 === 1 ? 单数 : 复数;
}
