/*
 * Makes a scrolling wheel of text rows that acts as a spin button, and a group that sets several
 * side by side. Drags, row clicks and arrow keys merely move the scroll position; the scroll
 * listener then finds the middle row, updates 序号 and calls 当选择. 设置选项 goes the other way and writes
 * 序号 before it scrolls, so its own jump is not reported as a choice.
 */
import { css, 创建元素, 应用样式, type 样式 } from '../../../toolkit/base';
import { 减弱动效中 } from '../layers/motion';
import { 选中反馈 } from '../native/haptics';
import { 播放音效 } from '../sound/effects';

export type 滚轮配置 = {
  名称: string;
  选项: readonly string[];
  值: string;
  行高?: number;
  当选择: (文字: string) => void;
};
/**
 * When 值 is not among the options, 设置选项 takes the first row without calling 当选择, so read 取值()
 * afterwards if that can happen.
 */
export type 滚轮选择器 = {
  元素: HTMLElement;
  取值(): string;
  设置选项(选项: readonly string[], 值: string): void;
};

const 渐隐 = 'linear-gradient(rgb(0 0 0 / .25), #000 34%, #000 66%, rgb(0 0 0 / .25))';
const 外观 = {
  position: 'relative',
  width: '100%',
  overflowX: 'hidden',
  overflowY: 'scroll',
  overscrollBehavior: 'contain',
  scrollSnapType: 'y mandatory',
  scrollbarWidth: 'none',
  touchAction: 'pan-y',
  maskImage: 渐隐,
  WebkitMaskImage: 渐隐,
} satisfies 样式;
/** 画在外面的焦点环会被渐隐的蒙版切掉。 */
const 焦点规则 = css`
  [role="spinbutton"][tabindex]:focus-visible {
    border-radius: 12px;
    box-shadow: inset 0 0 0 2px var(--主色调) !important;
  }
`;
const 行外观 = {
  display: 'grid',
  placeItems: 'center',
  scrollSnapAlign: 'center',
  fontSize: '22px',
  whiteSpace: 'nowrap',
  userSelect: 'none',
  cursor: 'pointer',
} satisfies 样式;

/** 像转轮一样滚着选；选中的是停在中间的那一行。到头就停，不绕回来。 */
export function 创建滚轮选择器({ 名称, 选项: 初始选项, 值, 行高 = 36, 当选择 }: 滚轮配置): 滚轮选择器 {
  let 选项们: readonly string[] = [];
  let 行们: HTMLElement[] = [];
  let 序号 = 0;
  /** 按键要去的那一行；连按时从它数起，而不是从还在半路的位置。 */
  let 去向: number | null = null;
  // Rows still styled from the last drawing. Those that are no longer near get cleared, so a long
  // list costs only a few updates per scroll.
  let 画过的: HTMLElement[] = [];
  const 元素 = 创建元素('div', {
    role: 'spinbutton',
    tabIndex: 0,
    ariaLabel: 名称,
    style: { ...外观, height: `${3 * 行高}px` },
  });
  // With no options the upper bound would be -1; the inner max keeps the result at 0.
  const 夹住 = (位置: number) => Math.min(Math.max(位置, 0), Math.max(0, 选项们.length - 1));
  const 滚到 = (位置: number, 平滑: boolean) =>
    元素.scrollTo({ top: 夹住(位置) * 行高, behavior: 平滑 && !减弱动效中() ? 'smooth' : 'instant' });

  const 重画 = () => {
    const 位置 = 元素.scrollTop / 行高;
    const 中间 = 夹住(Math.round(位置));
    const 文字 = 选项们[中间] ?? '';
    // A row such as "170 cm" is announced as 170, while text with no leading number falls back to
    // its index.
    const 数值 = Number.parseFloat(文字);
    元素.ariaValueNow = String(Number.isNaN(数值) ? 中间 : 数值);
    元素.ariaValueText = 文字;
    // Four rows either side: middle 10 takes rows 6 to 14. Near the top the max matters, as a
    // negative start would count from the end.
    const 附近 = 行们.slice(Math.max(0, 中间 - 4), 中间 + 5);
    for (const 行 of 画过的) if (!附近.includes(行)) 应用样式(行, { transform: '', opacity: '' });
    画过的 = 附近;
    for (const 行 of 附近) {
      // Fractional while moving. At scrollTop 90 with 36px rows 位置 is 2.5, so row 3 is 0.5 away:
      // turned -12deg, scaled to 0.97, opacity 0.85.
      const 距离 = 行们.indexOf(行) - 位置;
      const 远 = Math.min(Math.abs(距离), 3);
      const 居中 = 行 === 行们[中间];
      应用样式(行, {
        // 透视写在每一行里：写在滚动区上，WebKit 从内容的开头算它，邻近的几行就不见了。
        transform: `perspective(420px) rotateX(${-Math.sign(距离) * 24 * 远}deg) scale(${1 - 0.06 * 远})`,
        opacity: Math.max(0.18, 1 - 0.3 * 远),
        fontWeight: 居中 ? 800 : 500,
        color: 居中 ? 'var(--文字颜色)' : 'var(--次要文字颜色)',
      });
    }
  };

  const 设置选项 = (新选项: readonly string[], 新值: string) => {
    选项们 = 新选项;
    去向 = null;
    序号 = Math.max(0, 新选项.indexOf(新值));
    行们 = 新选项.map((文字, 位置) =>
      创建元素('div', {
        'aria-hidden': 'true',
        style: { ...行外观, height: `${行高}px` },
        onclick: () => 滚到(位置, true),
        children: 文字,
      }),
    );
    // One blank row at each end lets the first and last option reach the middle, and makes
    // scrollTop equal to index times row height.
    const 空行 = () => 创建元素('div', { style: { height: `${行高}px` } });
    元素.replaceChildren(创建元素('style', { textContent: 焦点规则 }), 空行(), ...行们, 空行());
    滚到(序号, false);
    重画();
  };

  const 滚到了 = () => {
    const 现在 = 夹住(Math.round(元素.scrollTop / 行高));
    // A wheel without height has no usable scroll position; reading it as row 0 would throw away
    // the choice.
    if (现在 !== 序号 && 元素.clientHeight > 0) {
      // Set before the callback, so 取值() called from inside 当选择 already gives the new row.
      序号 = 现在;
      选中反馈();
      播放音效('刻度滴答');
      当选择(选项们[序号] ?? '');
    }
    if (序号 === 去向) 去向 = null;
    重画();
  };
  元素.addEventListener('scroll', 滚到了);
  // A finger or wheel takes over, so the next key counts from the row actually reached and not
  // from an abandoned target.
  const 换成手动 = () => {
    去向 = null;
  };
  for (const 事件 of ['pointerdown', 'wheel']) 元素.addEventListener(事件, 换成手动, { passive: true });
  元素.addEventListener('keydown', (事件) => {
    // 和别的数字框一样，向上是加。
    const 方向 = { ArrowUp: 1, ArrowDown: -1 }[事件.key];
    if (!方向) return;
    事件.preventDefault();
    // From row 4, three quick ArrowUp presses aim at 5, 6 and 7 even if the smooth scroll has not
    // left row 4 yet.
    去向 = 夹住((去向 ?? 序号) + 方向);
    滚到(去向, true);
  });
  // 建好时可能还没有尺寸，滚不动。
  const 观察 = new ResizeObserver(() => {
    if (元素.clientHeight === 0) return;
    // Needed only for the first real size; after that the scroll position is kept by scrolling
    // itself.
    观察.disconnect();
    滚到(去向 ?? 序号, false);
    // Called directly because a jump to the position it already has fires no scroll event.
    滚到了();
  });
  观察.observe(元素);
  设置选项(初始选项, 值);
  return { 元素, 取值: () => 选项们[序号] ?? '', 设置选项 };
}

/** 几个滚轮并排，中间一条亮带。 */
export function 创建滚轮组(列们: readonly { 标题: string; 滚轮: 滚轮选择器 }[], 行高 = 36): HTMLElement {
  const 网格 = {
    display: 'grid',
    gridTemplateColumns: `repeat(${列们.length}, minmax(0, 1fr))`,
    gap: '8px',
  } satisfies 样式;
  const 标题外观 = { fontSize: 'var(--字号-小)', textAlign: 'center', color: 'var(--次要文字颜色)' } satisfies 样式;
  // One row down and one row high, which is the middle of the three visible rows. 行高 therefore has
  // to equal the one the wheels were made with.
  const 亮带 = {
    position: 'absolute',
    inset: `${行高}px 0 auto`,
    height: `${行高}px`,
    borderRadius: '12px',
    background: 'var(--选中背景颜色)',
    pointerEvents: 'none',
  } satisfies 样式;
  return 创建元素('div', {
    style: { display: 'grid', gap: '2px' },
    children: [
      创建元素('div', {
        style: 网格,
        children: 列们.map(({ 标题 }) => 创建元素('span', { style: 标题外观, children: 标题 })),
      }),
      创建元素('div', {
        style: { ...网格, position: 'relative' },
        children: [创建元素('div', { 'aria-hidden': 'true', style: 亮带 }), ...列们.map(({ 滚轮 }) => 滚轮.元素)],
      }),
    ],
  });
}
