/*
 * Builds the home page's entry cards for diet and the skincare shelf, plus a plain UV reminder
 * card. The two entry cards share one builder that shows stacked photo covers, or a fixed picture
 * when there are none. Stacked covers are told apart by inline opacity alone: the builder hides
 * those after the first, and the carousel step reads and rewrites the same values.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语, 格式化数字, 英文单复数 } from '../../../toolkit/texts';
import type { 紫外线提醒 } from '../../shell/data/weather';
import type { 首页摘要 } from '../../shell/frame/home-summary';
import { 创建卡片 } from '../../shell/kit/controls';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import { 创建餐照封面 } from '../widgets/photo-cover';

const 最多轮播 = 4;

/** 还没读到时没有数，照样点得进去。 */
type 入口 = { 名: string; 标题: string; 数: number | null; 单位?: string; 说明: string; 图: string; 照片: string[] };

function 创建入口卡({ 名, 标题, 数, 单位, 说明, 图, 照片 }: 入口, 打开: () => void): HTMLElement {
  const 封面们 = 照片.slice(0, 最多轮播).map((地址) => 创建餐照封面(地址, ''));
  // The first cover keeps an empty opacity, which 轮播一步 counts as showing because it is not '0'.
  for (const 封面 of 封面们.slice(1)) 封面.style.opacity = '0';
  return 创建元素('button', {
    className: 'home-card',
    'data-focus': 名,
    onclick: 轻触再(打开),
    children: [
      封面们.length > 0
        ? 创建元素('div', { className: 'home-card-photos', children: 封面们 })
        : 创建元素('img', { src: 图, alt: '', draggable: false }),
      创建元素('span', { children: 标题 }),
      数 !== null && 创建元素('span', { children: [创建元素('b', { children: 格式化数字(数) }), 单位 && ` ${单位}`] }),
      数 !== null && 创建元素('span', { children: 说明 }),
    ],
  });
}

export function 轮播一步(卡: HTMLElement): void {
  const 封面们 = [...卡.querySelectorAll<HTMLElement>('.home-card-photos > *')];
  // With four covers and the last one showing, (3 + 1) % 4 wraps to 0. A card without covers gives
  // NaN, and the loop below then has nothing to run over.
  const 下一张 = (封面们.findIndex(({ style }) => style.opacity !== '0') + 1) % 封面们.length;
  for (const [位置, { style }] of 封面们.entries()) style.opacity = 位置 === 下一张 ? '1' : '0';
}

export function 创建饮食卡(摘要: 首页摘要 | null, 打开: () => void, 三餐都没吃 = false): HTMLElement {
  // A missing summary counts as 0 here, but 数 is null then, so the builder leaves the note out.
  const 餐 = 摘要?.今日餐次数 ?? 0;
  const 没记 = 三餐都没吃 ? 双语('三餐都有交代', 'All meals accounted for') : 双语('今天还没记', 'None logged yet');
  const 记了 = 餐 > 0 ? 双语(`今天记了 ${餐} 餐`, `${餐} ${英文单复数(餐, 'meal', 'meals')} today`) : 没记;
  return 创建入口卡(
    {
      名: 'diet',
      标题: 翻译固定文案('饮食记录'),
      数: 摘要 && Math.round(摘要.今日热量),
      单位: 'kcal',
      说明: 摘要?.今日只拍了的餐.length ? 双语('照片还没记食物', 'Photos still without food') : 记了,
      图: 素材地址('计划类别', '饮食'),
      照片: 摘要?.今日饮食照片 ?? [],
    },
    打开,
  );
}

export const 创建装备卡 = (摘要: 首页摘要 | null, 打开: () => void): HTMLElement =>
  创建入口卡(
    {
      名: 'shelf',
      标题: 翻译固定文案('我的护肤架'),
      数: 摘要?.装备数 ?? null,
      说明: 摘要?.装备数 === 1 ? 双语('件已入库', 'product saved') : 翻译固定文案('件已入库'),
      图: 素材地址('清单', '面霜'),
      照片: 摘要?.装备照片 ?? [],
    },
    打开,
  );

export const 创建紫外线卡 = ({ 名称, 标题, 正文 }: 紫外线提醒): HTMLElement =>
  创建卡片(
    [
      创建元素('img', { src: 素材地址('说明书', '太阳'), alt: '' }),
      创建元素('b', { children: 标题 }),
      创建元素('span', { children: 正文 }),
    ],
    { className: 'home-uv', ariaLabel: 名称 },
  );
