/*
 * Opens a sheet for editing gender, birth year, height, weight and activity. The controls are
 * filled from the profile given at opening and their starting values are remembered. On save, the
 * numbers are checked first, then the changes are worked out against the profile as it is at that
 * moment, and `保存后` runs once the write has succeeded.
 */
import { css, 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts/pair';
import { 改写用户档案, type 档案字段, type 用户档案 } from '../data/profiles';
import { 创建线条图标 } from '../kit/line-icons';
import { 打开拖动面板 } from '../kit/sheets/drag-sheet';
import { 健康内容来源, 创建参考来源说明 } from '../kit/sources';
import { 获得当前用户id } from '../session/current-user';
import { 创建出生年份选择 } from './birth-year';
import { 创建身体数字框 } from './body-number';
import { 翻译固定文案 } from './texts';

type 选项 = readonly [值: string, 文字: string];

const 字段外观 = { position: 'relative', display: 'grid', gap: '6px', minWidth: '0' } satisfies 样式;
const 标签外观 = { fontSize: 'var(--字号-说明)', fontWeight: '600', color: 'var(--次要文字颜色)' } satisfies 样式;
const 控件外观 = {
  appearance: 'none',
  width: '100%',
  minHeight: '50px',
  padding: '0 14px',
  border: '1px solid var(--边框颜色)',
  borderRadius: '16px',
  background: 'var(--输入框背景)',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontSize: 'var(--字号-强调)',
} satisfies 样式;
/**
 * The arrow lies over the select, so it must let clicks through to it.
 */
const 箭头外观 = { position: 'absolute', right: '12px', bottom: '16px', pointerEvents: 'none' } satisfies 样式;
const 焦点样式 = css`
  :is(input, select):focus-visible {
    border-color: var(--主色调) !important;
    box-shadow: var(--聚焦环);
  }
`;

/** 别处存下的值不在选项里时照样列出来，保存才不会悄悄改掉它。 */
function 创建选择(选项们: readonly 选项[], 值: string): HTMLSelectElement {
  // For example, 'very_active' is not among the four activity choices, so it is added as a fifth
  // with its own label.
  const 全部 = 选项们.some(([已有]) => 已有 === 值) ? 选项们 : [...选项们, [值, 未列出的活动量(值)] as const];
  const 选择 = 创建元素('select', {
    style: 控件外观,
    children: 全部.map(([value, 文字]) => 创建元素('option', { value, children: 文字 })),
  });
  // A select can only take a value it has an option for, so this comes after the options are
  // created.
  选择.value = 值;
  return 选择;
}

/**
 * Unknown values other than 'very_active' are shown as they were stored.
 */
const 未列出的活动量 = (值: string): string => (值 === 'very_active' ? 双语('极高强度活动', 'Extremely active') : 值);

function 创建字段(名称: string, 控件: HTMLElement): HTMLElement {
  const 箭头 = 创建线条图标('chevron-down', 18);
  应用样式(箭头, 箭头外观);
  return 创建元素('label', {
    style: 字段外观,
    children: [创建元素('span', { style: 标签外观, children: 名称 }), 控件, 控件 instanceof HTMLSelectElement && 箭头],
  });
}

/** 每日推荐热量要用的几项；保存后运行 `保存后`。 */
export function 打开身体数据编辑(
  根: HTMLElement | ShadowRoot,
  档案: 用户档案 | null,
  保存后: () => void | Promise<void>,
): void {
  const 性别 = 创建选择(
    [
      ['female', 翻译固定文案('女')],
      ['male', 翻译固定文案('男')],
    ],
    档案?.gender || 'female',
  );
  const 出生年份 = 创建出生年份选择(档案?.birthday, 控件外观);
  const 身高 = 创建身体数字框('height', 档案?.height, { style: 控件外观 });
  const 体重 = 创建身体数字框('weight', 档案?.weight, { style: 控件外观 });
  const 活动量 = 创建选择(
    [
      ['sedentary', 翻译固定文案('久坐')],
      ['light', 翻译固定文案('轻度活动')],
      ['moderate', 翻译固定文案('中等活动')],
      ['active', 翻译固定文案('高强度活动')],
    ],
    档案?.activityLevel || 'moderate',
  );

  // Taken after the defaults are filled in, so a preset 'female' or 'moderate' counts as untouched
  // until the user changes it.
  const 起初 = new Map([性别, 出生年份, 身高.输入, 体重.输入, 活动量].map((控件) => [控件, 控件.value]));
  /** 表单开着的时候别处也许改过，打开时也可能没读到档案：只写动过的，和现在还空着的。 */
  const 取改动 = (现在的: 用户档案 | null, height: number | null, weight: number | null): 档案字段 => {
    // Undefined means the field is left alone. Opened with weight 70 while 75 is now stored:
    // untouched gives undefined, and changed to 72 gives 72. If nothing is stored now, the shown
    // value is written even when untouched.
    const 要写 = <值>(控件: HTMLInputElement | HTMLSelectElement, 存着的: unknown, 值: 值) =>
      控件.value !== 起初.get(控件) || !存着的 ? 值 : undefined;
    // Birthday has a second check, since the form knows only the year. A stored 1990-05-06 with
    // 1990 chosen gives undefined and keeps the month and day; choosing 1991 gives 1991-01-01.
    return {
      gender: 要写(性别, 现在的?.gender, 性别.value),
      birthday: 要写(出生年份, 现在的?.birthday, 改过的生日(现在的?.birthday, 出生年份.value)),
      height: 要写(身高.输入, 现在的?.height, height),
      weight: 要写(体重.输入, 现在的?.weight, weight),
      activityLevel: 要写(活动量, 现在的?.activityLevel, 活动量.value),
    };
  };

  const 保存 = async () => {
    // 档案的编号就是用户的编号。
    const 用户id = 档案?._id ?? 获得当前用户id();
    if (用户id === null) throw new Error('未登录');
    // Both readers throw on bad input, so a wrong number stops the save before anything is
    // written.
    const [高, 重] = [身高.取值(), 体重.取值()];
    // The callback receives the current profile, not the copy the form was opened with; comparing
    // with the old copy could overwrite changes made elsewhere.
    await 改写用户档案(用户id, (现在的) => 取改动(现在的, 高, 重), { 问: 认定用户().安静取得 });
    await 保存后();
  };

  // The sheet gets `保存` itself, so a failed check or write reaches it as a rejected promise.
  打开拖动面板(
    根,
    翻译固定文案('身体数据'),
    创建参考来源说明({
      文字: 翻译固定文案('用于估算每日推荐热量，不构成医疗建议。'),
      来源组: 健康内容来源.diet,
      居中: true,
      文字样式: { fontSize: 'var(--字号-小)', margin: '0', color: 'var(--次要文字颜色)' },
    }),
    创建元素('div', {
      style: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: 'var(--间距-3)' },
      children: [
        创建元素('style', { textContent: 焦点样式 }),
        创建字段(翻译固定文案('性别'), 性别),
        创建字段(翻译固定文案('出生年份'), 出生年份),
        创建字段(`${翻译固定文案('身高')} · cm`, 身高.输入),
        创建字段(`${翻译固定文案('体重')} · kg`, 体重.输入),
        创建元素('div', {
          style: { gridColumn: '1 / -1' },
          children: 创建字段(翻译固定文案('日常活动量'), 活动量),
        }),
      ],
    }),
    保存,
  );
}

/** 这里只问年份：没改就留着原来的月和日，没选就什么也不写。 */
const 改过的生日 = (原来: string | null | undefined, 年份: string): string | undefined =>
  !年份 || 原来?.slice(0, 4) === 年份 ? undefined : `${年份}-01-01`;
