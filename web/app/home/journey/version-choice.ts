/*
 * Compares two versions of the same check-in and, when asked, shows both in a panel so a person
 * can pick one. 看得出不同 decides whether a difference is worth asking about; 挑一版 draws the panel and
 * resolves with the choice once the panel has closed.
 */
import { css, 创建元素, 块 } from '../../../toolkit/base';
import type { 旅程内容, 旅程记录 } from '../../../toolkit/contracts/api/journey';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建面板按钮, 升起面板 } from '../../shell/kit/sheets/drag-sheet';

export type 一版 = Pick<旅程记录, 'content' | 'photoId'>;

const 两版样式 = css`
  .journey-version {
    display: grid;
    gap: 4px;
    padding: 12px 14px;
    border-radius: var(--圆角-中);
    background: var(--次要背景颜色);
    overflow-wrap: anywhere;
  }
  .journey-version b {
    color: var(--tab-激活文字);
    font-size: var(--字号-说明);
  }
  .journey-version p {
    margin: 0;
    font-size: var(--字号-强调);
    white-space: pre-line;
  }
  .journey-version small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .journey-version-note {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .journey-version-buttons {
    display: grid;
    gap: var(--间距-2);
  }
`;

/** 除了那句感受，还有这些看得出不同。 */
const 细节们: [中: string, 英: string, 说: (版: 一版) => string][] = [
  ['精力', 'Energy', ({ content }) => `${content.energy} / 5`],
  ['标题', 'Title', ({ content }) => content.title],
  ['少一点', 'Less', ({ content }) => content.less.join(双语('、', ', '))],
  ['多一点', 'More', ({ content }) => content.more.join(双语('、', ', '))],
  ['照片', 'Photo', ({ photoId }) => (photoId ? 双语('有', 'yes') : '')],
];

/**
 * Serialising makes lists compare by content and order, not by identity.
 */
const 原文 = ({ content, photoId }: 一版, 字段们: (keyof 旅程内容)[]) =>
  JSON.stringify([photoId, ...字段们.map((字段) => content[字段])]);
/** 版式和展示的开关不算：那样的两份，不用劳人来挑。 */
export const 看得出不同 = (甲: 一版, 乙: 一版): boolean => {
  // Two versions that differ just in template or showDay count as equal; energy 3 against 4, or
  // another photoId, counts as different.
  const 字段们: (keyof 旅程内容)[] = ['words', 'energy', 'title', 'direction', 'less', 'more'];
  return 原文(甲, 字段们) !== 原文(乙, 字段们);
};

/** 两台设备写了同一站：都给人看，由他挑。`写的还在` 时可以先不挑，那就答 null。 */
export function 挑一版(
  根: ShadowRoot,
  别处的: 一版,
  我的: 一版,
  写的还在: () => boolean,
): Promise<'别处的' | '我的' | null> {
  // Details are compared as displayed text, and rows that read the same in both versions are left
  // out. The words are shown regardless.
  const 不同的 = 细节们.filter(([, , 说]) => 说(别处的) !== 说(我的));
  const 画 = (名: string, 版: 一版) =>
    创建元素('section', {
      className: 'journey-version',
      children: [
        创建元素('b', { children: 名 }),
        创建元素('p', { children: 版.content.words }),
        不同的.map(([中, 英, 说]) =>
          创建元素('small', { children: `${双语(中, 英)}${双语('：', ': ')}${说(版) || 双语('没有', 'none')}` }),
        ),
      ],
    });
  return new Promise((答) => {
    // Stays null when the panel closes without a choice, and that null becomes the answer.
    let 挑了: '别处的' | '我的' | null = null;
    const 挑 = (哪版: '别处的' | '我的') => () => {
      // Must be set before closing, because 关闭后 reads it to resolve the promise.
      挑了 = 哪版;
      关闭();
    };
    const 关闭 = 升起面板(根, {
      标题: 双语('留下哪一份？', 'Which one should I keep?'),
      内容: [
        创建元素('style', { textContent: 两版样式 }),
        创建元素('p', {
          className: 'journey-version-note',
          children: 双语('另一台设备也写了这一次。', 'This check-in was also written on another device.'),
        }),
        画(双语('你刚写的', 'What you just wrote'), 我的),
        画(双语('另一台设备上的', 'On the other device'), 别处的),
      ],
      底栏: 块(
        'journey-version-buttons',
        创建面板按钮('主要', 双语('留下我刚写的', 'Keep what I wrote'), 挑('我的')),
        创建面板按钮('次要', 双语('用另一台设备上的', 'Use the other one'), 挑('别处的')),
      ),
      可以关: 写的还在,
      // The promise settles here and not in the buttons, so choosing and dismissing take the same
      // way out.
      关闭后: () => 答(挑了),
    });
  });
}
