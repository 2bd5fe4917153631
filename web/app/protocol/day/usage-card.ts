/*
 * Opens a panel that explains one step: what product it needs, how to use it and what to watch
 * for. 创建用法小节 drops sections without text, and a fallback line appears if none remain. The main
 * button closes the panel and sends the reader to the matching place in the guide.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 任务分组, type 任务说明, type 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建面板按钮, 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import { 组标题 } from './group-texts';

export type 说明书位置 = { 滚动到: '流程' | '约定' | '生活' | '补剂'; 步骤id?: string };

/**
 * Also strips flags, skin tones and the invisible joiners that would stay behind. “🧼 温和洁面” becomes
 * “温和洁面”.
 */
const 去掉表情 = (文字: string) =>
  文字.replace(/\p{Extended_Pictographic}|\p{RI}|\p{EMod}|\u200d|\ufe0f|\u20e3/gu, '').trim();

/** 没有一行写了东西时，整节都不要。 */
export function 创建用法小节(标题: string, 行们: readonly string[]): HTMLElement | null {
  // Lines are trimmed before the test, so one made of spaces disappears.
  const 内容 = 行们.map((行) => 行.trim()).filter(Boolean);
  if (内容.length === 0) return null;
  return 创建元素('section', {
    className: 'usage-section',
    children: [
      创建元素('h3', { className: 'usage-small', children: 标题 }),
      ...内容.map((行) => 创建元素('p', { className: 'usage-text', children: 行 })),
    ],
  });
}

/** 任务在说明书里讲的是哪一处。 */
function 取说明书位置({ id }: 协议任务项, 说明: 任务说明): 说明书位置 {
  const 组 = 任务分组(说明);
  // Only routine steps carry an id: d3-am-cleanse loses its day prefix and becomes am-cleanse.
  if (组 === '早' || 组 === '晚') return { 滚动到: '流程', 步骤id: id.replace(/^d\d+-/, '') };
  return { 滚动到: ({ 约定: '约定', 记录: '生活', 补剂: '补剂' } as const)[组] };
}

/** 这一步要什么、怎么用、小心什么。 */
export function 打开用法卡(
  根: ShadowRoot,
  任务: 协议任务项,
  说明: 任务说明,
  看为什么: (位置: 说明书位置) => void,
  孕期提醒: string | null = null,
): void {
  const 名称 = 去掉表情(任务.content);
  // 说明.usage may be absent; empty defaults then lead to the fallback line.
  const { requirement = '', technique = '', cautions = [] } = 说明.usage ?? {};
  const 小节们 = [
    创建用法小节(翻译固定文案('这一步要什么样的产品'), [requirement]),
    创建用法小节(翻译固定文案('怎么用'), [technique]),
    创建用法小节(翻译固定文案('用的时候注意'), [孕期提醒 ?? '', ...cautions]),
  ].filter((节) => 节 !== null);
  // The buttons refer to 关闭 before it is assigned, which works because they run only when pressed.
  const 关闭 = 升起面板(根, {
    标题: 名称,
    页头: 创建元素('header', {
      children: [
        创建元素('p', {
          className: 'usage-small',
          children: `${组标题(任务分组(说明))} · ${双语(`第 ${说明.step} 步`, `Step ${说明.step}`)}`,
        }),
        创建元素('h2', { className: 'usage-title', children: 名称 }),
      ],
    }),
    内容:
      小节们.length > 0 ? 小节们 : 创建元素('p', { className: 'usage-text', children: 翻译固定文案('用法卡无内容') }),
    底栏: 块('usage-actions', [
      创建面板按钮('次要', 翻译固定文案('关闭'), () => 关闭()),
      创建面板按钮('主要', 翻译固定文案('看为什么'), () => {
        轻触反馈();
        // The panel closes before 看为什么 moves on, so it does not cover the guide.
        关闭();
        看为什么(取说明书位置(任务, 说明));
      }),
    ]),
  });
}
