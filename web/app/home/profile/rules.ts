/*
 * Holds the profile page's calculations as functions without side effects: masking a phone number,
 * classing a BMI, keeping an avatar crop covered, and checking, storing and merging the period
 * form. Checks return a message or null rather than throwing.
 */
import type { 用户档案 } from '../../shell/data/profiles';

/**
 * '+8613800000000' becomes '138****0000'. A text of fewer than eight digits does not match and
 * comes back unmasked.
 */
export const 遮盖手机号 = (号码: string): string =>
  号码.replace(/^\+86/, '').replace(/^(\d{3})\d+(\d{4})$/, '$1****$2');

/** 等级不是说给每个人的：孩子瘦不瘦要看年龄，怀着孩子的也不照它看。还不知道就给 null。 */
export function 计算BMI(身高: number | null | undefined, 体重: number | null | undefined, 看等级: boolean | null) {
  if (!身高 || !体重) return { 值: null, 等级: '待完善' } as const;
  // Rounded before it is classed, so the class agrees with the number shown. 61.4 kg at 160 cm is
  // 23.98, shown as 24.0 and classed 超重.
  const 值 = Math.round((体重 / (身高 / 100) ** 2) * 10) / 10;
  if (!看等级) return { 值, 等级: 看等级 === null ? '待完善' : null } as const;
  return { 值, 等级: 值 < 18.5 ? '偏瘦' : 值 < 24 ? '理想' : 值 < 28 ? '超重' : '注意' } as const;
}

export const 头像边长 = 640;

/** 不管怎么拖、怎么缩放，照片总盖满整个方框。 */
export function 计算裁剪(图: { width: number; height: number }, 缩放: number, dx: number, dy: number) {
  const 倍数 = Math.max(头像边长 / 图.width, 头像边长 / 图.height) * 缩放;
  const [w, h] = [图.width * 倍数, 图.height * 倍数];
  // The offset counts from the centre, so it may reach half of the overhang each way. An 800 by
  // 1600 picture at zoom 1 becomes 640 by 1280: no sideways movement, 320 up or down. The zoom
  // must be at least 1 for the square to stay covered.
  const 限住 = (偏移: number, 长: number) => Math.max((头像边长 - 长) / 2, Math.min((长 - 头像边长) / 2, 偏移));
  return { w, h, dx: 限住(dx, w), dy: 限住(dy, h) };
}

export type 周期表单 = {
  规律性: string;
  开始日期: string;
  经期天数: number | null;
  周期天数: number | null;
  跳过细节: boolean;
  程度: Record<'dysmenorrheaLevel' | 'moodFluctuationLevel' | 'periodAcneLevel', string>;
  帮助: string[];
};

/** 第一次引导里的“不想说”和这里的“不记录”，都不再问日期。 */
export const 不记周期 = (规律性: string): boolean => 规律性 === 'opt_out' || 规律性 === 'prefer_not_to_say';

const 整数在 = (数: number | null, 最小: number, 最大: number) =>
  数 !== null && Number.isInteger(数) && 数 >= 最小 && 数 <= 最大;

export function 检查周期表单({ 规律性, 开始日期, 经期天数, 周期天数 }: 周期表单, 今天: string) {
  if (规律性 === 'unknown') return '请选择周期规律性';
  if (不记周期(规律性)) return null;
  // Dates in year-month-day form sort as text, so a plain comparison works. Today itself is
  // accepted.
  if (!开始日期 || 开始日期 > 今天) return '上次生理期第一天不能为空且不能晚于今天';
  if (!整数在(经期天数, 2, 10)) return '平均经期持续天数必须在 2 到 10 天之间';
  if (规律性 === 'regular' && !整数在(周期天数, 21, 45)) return '平均周期长度必须在 21 到 45 天之间';
  return null;
}

export function 写成周期资料({ 规律性, 经期天数, 周期天数, 跳过细节, 程度, 帮助 }: 周期表单) {
  const enabled = !不记周期(规律性);
  const 有细节 = enabled && !跳过细节;
  return {
    enabled,
    cycleRegularity: 规律性,
    averageCycleLength: 规律性 === 'regular' ? 周期天数 : null,
    averagePeriodDuration: enabled ? 经期天数 : null,
    ...Object.fromEntries(Object.entries(程度).map(([字段, 值]) => [字段, 有细节 && 值 !== 'unknown' ? 值 : null])),
    helpPreferences: 有细节 ? 帮助 : [],
  };
}

type 周期资料 = 用户档案['menstrual'];

/** 表单开着的时候别处也许改过：和打开时不一样的才写，其余留着现在的。 */
export function 改进周期资料(
  新的: ReturnType<typeof 写成周期资料>,
  打开时的: 周期资料,
  现在的: 周期资料,
): NonNullable<周期资料> {
  // Compared as JSON, so lists count by content and order. With nothing stored at opening, every
  // value counts as changed.
  const 原样 = (键: string, 值: unknown) => JSON.stringify(值) === JSON.stringify(打开时的?.[键]);
  const 动过的 = Object.fromEntries(Object.entries(新的).filter(([键, 值]) => !原样(键, 值)));
  return { ...(现在的 ?? 新的), ...动过的 };
}
