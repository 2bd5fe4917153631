/*
 * Compares the skin records of day 1 and day 7 side by side. Each day becomes a cell with a photo,
 * the labels of the chosen pictures or a note that nothing was logged. Only when both days used
 * picture comparison does a row per dimension say whether the score changed; otherwise a small
 * note explains the pair.
 */
import { 创建元素, type 子内容 } from '../../../../toolkit/base';
import { 设置API图片地址 } from '../../../../toolkit/request/api-manager';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 肤质图片题组 } from '../../../questions/skin/questions';
import { 维度们, 说 } from '../../../questions/skin/types';
import { 块, 段, 粗 } from '../../guide/blocks';
import type { 图片选择, 肤质记录对比, 肤质记录项 } from '../skin-log/records';
import { 翻译固定文案 } from '../texts';

const 维度名 = { od: '肤质记录出油', sr: '肤质记录敏感', pn: '肤质记录色素', wt: '肤质记录紧致' } as const;
const 日名 = { 第1天: '肤质记录第1天', 第7天: '肤质记录第7天' } as const;
const 方式名 = { 照片: '肤质记录照片', 图片对比: '肤质记录图片对比' } as const;

const 小字 = (文字: string) => 段(文字, 'guide-muted review-center');

function 选的图({ 维度, 分数 }: 图片选择): string[] {
  // A score must match a picture exactly. One without a match adds no line to the cell.
  const 图 = 肤质图片题组.find((组) => 组.维度 === 维度)?.图片组.find((项) => 项.分数 === 分数);
  return 图 ? [说(图.标签)] : [];
}

/**
 * With 带标题 set to false the subtitle is left out too, even if one is passed.
 */
export const 创建肤质记录块 = (内容: 子内容, 带标题 = true, 副标题?: string): HTMLElement =>
  创建元素('section', {
    className: 'review-box',
    'data-testid': 'review-skin-block',
    children: [
      带标题 && 块('', 创建元素('h3', { children: 翻译固定文案('肤质记录标题') }), 副标题 && 段(副标题, 'guide-muted')),
      内容,
    ],
  });

export function 创建肤质记录格(哪天: keyof 肤质记录对比, 记录: 肤质记录项 | null): HTMLElement {
  const 头 = [日名[哪天], ...(记录 ? [方式名[记录.方式]] : [])].map((键) => 翻译固定文案(键)).join(' · ');
  const 格 = 块(哪天 === '第7天' ? 'review-cell review-day7' : 'review-cell', 创建元素('b', { children: 头 }));
  // appendChild returns the image, so it is already in the cell when its address is set. The
  // heading doubles as its alternative text.
  if (记录?.方式 === '照片') 设置API图片地址(格.appendChild(创建元素('img', { alt: 头 })), 记录.照片地址);
  else if (记录) 格.append(段(记录.选择组.flatMap(选的图).join('\n')));
  else 格.append(段(双语('没有记录', 'Nothing logged'), 'guide-muted'));
  return 格;
}

/** 只说变没变，不说好坏。 */
const 创建变化行 = (之前: 图片选择[], 之后: 图片选择[]): HTMLElement =>
  块(
    'review-changes',
    维度们.map((维度) => {
      const [甲, 乙] = [之前, 之后].map((组) => 组.find((项) => 项.维度 === 维度)?.分数);
      // A dimension missing on either day gets no entry, since there is nothing to compare. Scores
      // of 9 and 6.5 count as changed, with no direction given.
      if (甲 === undefined || 乙 === undefined) return null;
      const 变没变 = 甲 === 乙 ? 段(翻译固定文案('肤质记录没变'), 'guide-muted') : 粗(翻译固定文案('肤质记录变了'));
      return 块('', 翻译固定文案(维度名[维度]), 变没变);
    }),
  );

/** 两天都没记，就没有这一块。 */
export function 创建肤质对比({ 第1天, 第7天 }: 肤质记录对比): HTMLElement | null {
  if (!第1天 && !第7天) return null;
  const 两格 = 块('review-pair', 创建肤质记录格('第1天', 第1天), 创建肤质记录格('第7天', 第7天));
  if (第1天?.方式 === '图片对比' && 第7天?.方式 === '图片对比')
    return 创建肤质记录块([两格, 创建变化行(第1天.选择组, 第7天.选择组)], true, 翻译固定文案('肤质记录复盘副标题对比'));
  // Two picture comparisons have already returned above, so equal methods here mean two photos.
  // With one day missing the note is chosen but not shown.
  const 说明 = 第1天?.方式 === 第7天?.方式 ? '肤质记录复盘照片小字' : '肤质记录复盘方式不同';
  return 创建肤质记录块(
    [两格, 第1天 && 第7天 && 小字(翻译固定文案(说明))],
    true,
    翻译固定文案('肤质记录复盘副标题照片'),
  );
}
