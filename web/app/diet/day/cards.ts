/*
 * Builds the DOM sections that make up the diet day page: heading, day switcher, hints, calorie
 * card, nutrient rings, shelf link and footer. The functions keep no state. They take plain values
 * and callbacks and return new elements, so a change is shown by building the section again. The
 * calorie card and the nutrient rings draw through the same ring helper, and both take null
 * records to mean an unknown day, shown as a dash and not as zero.
 */
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 双语, 格式化数字 } from '../../../toolkit/texts';
import type { 饮食记录 } from '../../shell/data/diet-shape';
import { 创建列表行, 创建卡片, 创建图标按钮, 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 健康内容来源, 创建参考来源说明 } from '../../shell/kit/sources';
import { 创建图形 } from '../../shell/kit/svg';
import { 创建品牌字标 } from '../../shell/kit/wordmark';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 业务日期标签 } from '../../shell/session/date-label';
import { 翻译固定文案, 翻译项目数量, 翻译项目词条 } from '../texts';
import { 合计, 环的百分比, 缺营养的条数, 营养目标 } from '../totals';

/**
 * Record field, translation key and stroke colour. `as const` keeps the field names as literal
 * types for 合计 and 营养目标.
 */
const 营养环们 = [
  ['carbs', '碳水', '#ffb27f'],
  ['protein', '蛋白', '#ff9fc4'],
  ['fat', '脂肪', '#b095f0'],
] as const;

const 字 = (标签: 'b' | 'small' | 'span' | 'p' | 'dt' | 'dd', children: 子内容) => 创建元素(标签, { children });

export const 创建标题 = (编辑身体数据: () => void): HTMLElement =>
  块(
    'design-heading',
    创建元素('div', {
      children: [创建元素('h1', { children: 创建品牌字标('90px', '页面') }), 字('p', 翻译固定文案('饮食记录'))],
    }),
    创建元素('button', {
      className: 'design-icon-button',
      ariaLabel: 翻译固定文案('身体数据'),
      title: 翻译固定文案('身体数据'),
      'data-focus': 'body-data',
      onclick: 编辑身体数据,
      children: 创建线条图标('stats', 31, 1.8),
    }),
  );

/**
 * Dates are compared as text, which gives calendar order for the YYYY-MM-DD form. On today or
 * later the forward arrow is disabled.
 */
export const 创建日期切换 = (日期: string, 切换: (偏移: 1 | -1) => void): HTMLElement =>
  创建元素('section', {
    className: 'diet-days',
    title: 日期,
    'data-focus': 'days',
    children: [
      创建图标按钮('chevron-left', 翻译项目词条('前一天'), { onclick: () => 切换(-1) }),
      字('b', 业务日期标签(日期)),
      创建图标按钮('chevron-right', 翻译项目词条('后一天'), {
        disabled: 日期 >= 取用户业务日期(),
        // The disabled state dates from when the button was built, so 饮食页.切换日期 checks against
        // today once more.
        onclick: () => 切换(1),
      }),
    ],
  });

export const 创建资料提示 = (缺的: readonly string[], 去补充: () => void): HTMLElement =>
  块(
    'diet-hint',
    字('p', [字('b', 翻译项目数量('缺失身体数据', 缺的.length)), 字('small', 缺的.join(双语('、', ', ')))]),
    创建按钮(翻译项目词条('补充身体数据'), { 大小: '小', onclick: 去补充 }),
  );

/** 手机上没读到过的一天：没有数，不等于零。 */
export const 创建没读到提示 = (): HTMLElement =>
  创建元素('div', {
    className: 'diet-hint',
    role: 'status',
    children: 字(
      'p',
      双语(
        '这一天记过什么还没读到，连上网就会补上。',
        'This day’s log hasn’t loaded yet. It will appear once you’re connected.',
      ),
    ),
  });

/**
 * `pathLength` of 100 turns the dash into a percentage at any ring size: 40 draws 40 parts, and
 * the gap of 100 hides the rest.
 */
function 创建环(百分比: number, 颜色: string, 里面: HTMLElement[]): HTMLElement {
  const 圆 = (属性 = {}) => 创建图形('circle', { cx: '50%', cy: '50%', r: '45%', ...属性 });
  const 图 = 创建图形('svg', {}, 圆());
  // 圆头的线再短也是一个点。
  if (百分比 > 0) 图.append(圆({ pathLength: '100', 'stroke-dasharray': `${百分比} 100`, style: `stroke: ${颜色}` }));
  return 块('diet-ring', 图, 里面);
}

const 写数 = (数: number | null) => (数 === null ? '—' : 格式化数字(数));

/** `记录组` 是 null：不知道吃了什么。`多吃些` 的人吃够以后，就只看见目标。 */
export function 创建热量卡(记录组: readonly 饮食记录[] | null, 目标: number | null, 多吃些: boolean): HTMLElement {
  // An empty array is truthy and still goes to 合计; null passes through and ends up as a dash.
  const 吃了 = 记录组 && 合计(记录组, 'calories');
  // Negative means over target: 1800 − 2000 gives −200, shown as 200 under “Over target”.
  const 还差 = 吃了 === null || 目标 === null ? null : 目标 - 吃了;
  const 一项 = (名称: string, 值: number | null) => [字('dt', 名称), 字('dd', [写数(值), 字('small', ' kcal')])];
  // With 多吃些, the first row stays while the remainder is unknown (null counts as 1) or above 0.
  // Otherwise it is there throughout, and exactly 0 still reads “Left”.
  return 创建元素('section', {
    className: 'diet-calories',
    ariaLabel: 翻译固定文案('热量'),
    children: [
      创建环(环的百分比(吃了 ?? 0, 目标), 'var(--热量环颜色)', [
        字('b', 写数(吃了)),
        字('small', 双语('已摄入 kcal', 'kcal eaten')),
      ]),
      创建元素('dl', {
        children: [
          (!多吃些 || (还差 ?? 1) > 0) &&
            一项((还差 ?? 0) < 0 ? 双语('比目标多', 'Over target') : 双语('还可以吃', 'Left'), 还差 && Math.abs(还差)),
          一项(双语('每日目标', 'Daily target'), 目标),
        ],
      }),
    ],
  });
}

export function 创建营养环(记录组: readonly 饮食记录[] | null, 每日热量: number | null): HTMLElement {
  const 缺的 = 缺营养的条数(记录组 ?? []);
  const 环们 = 营养环们.map(([字段, 词条, 颜色]) => {
    const [名称, 吃了, 目标] = [翻译项目词条(词条), 合计(记录组 ?? [], 字段), 营养目标(字段, 每日热量)];
    // The sums above treat an unknown day as an empty list, so the dash has to be chosen from 记录组
    // itself.
    const 数 = 记录组 ? Math.round(吃了) : '—';
    // The label carries the whole reading in one string, such as “碳水 0 / 246g”, because role `img`
    // hides the inner texts from screen readers.
    return 创建元素('div', {
      role: 'img',
      ariaLabel: `${名称} ${数} / ${目标 ?? 翻译项目词条('未计算')}g`,
      children: [创建环(环的百分比(吃了, 目标), 颜色, [字('b', 数), 字('small', `/${目标 ?? '—'}g`)]), 名称],
    });
  });
  return 创建元素('section', {
    className: 'diet-macros',
    ariaLabel: 翻译项目词条('营养摄入'),
    children: [环们, 缺的 > 0 && 字('p', 翻译项目数量('未提供营养数据', 缺的))],
  });
}

export const 创建装备入口 = (点击: () => void): HTMLElement =>
  创建卡片(
    创建列表行({
      标题: 翻译固定文案('装备库'),
      说明: 双语('手上的护肤品和补剂', 'The skincare and supplements you own'),
      点击,
    }),
    { className: 'diet-shelf-link', 'data-focus': 'shelf' },
  );

export const 创建页脚 = (): HTMLElement =>
  创建参考来源说明({
    文字: 翻译固定文案('用于估算每日推荐热量，不构成医疗建议。'),
    来源组: 健康内容来源.diet,
    居中: true,
    文字样式: { fontSize: 'var(--字号-微)', color: 'var(--次要文字颜色)' },
  });
