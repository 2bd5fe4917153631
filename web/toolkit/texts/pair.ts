import { 获得当前语言 } from '../contracts/language';

export const 是英文 = () => 获得当前语言() === 'en-US';

/** 只执行当前语言的那个函数。 */
export function 选择语言文案<T>(中文: () => T, 英文: () => T): T {
  return 是英文() ? 英文() : 中文();
}

/** 把 {名称} 换成给出的值；没有给出的占位保持原样。 */
export function 填入文案(文案: string, 值们: Record<string, string | number>): string {
  return 文案.replace(/\{(\w+)\}/g, (占位, 名称: string) => String(值们[名称] ?? 占位));
}

export function 格式化数字(值: number, 选项?: Intl.NumberFormatOptions): string {
  return new Intl.NumberFormat(获得当前语言(), 选项).format(值);
}

export function 格式化日期(日期: Date, 选项: Intl.DateTimeFormatOptions): string {
  return new Intl.DateTimeFormat(获得当前语言(), 选项).format(日期);
}

/** 用在英文文案函数里。 */
export function 英文单复数(数量: number, 单数: string, 复数: string): string {
  return 数量 === 1 ? 单数 : 复数;
}
