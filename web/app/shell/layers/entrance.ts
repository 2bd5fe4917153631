/*
 * Plays the staggered entrance of a screen. Elements carrying data-enter marks decide the order;
 * without any, the order is derived from the structure of a flow page. Either way the result is a
 * list of elements with a kind, and the kind selects duration and keyframes from one table. The
 * player turns the position in that list into a growing delay and resolves when every animation
 * has ended or been cancelled.
 */
import { 减弱动效中, 等待动画 } from './motion';

export type 入场种类 = 'text' | 'card' | 'opt' | 'btn';
type 入场项 = { 元素: HTMLElement; 种类: 入场种类 };
type 入场参数 = { 毫秒: number; 帧: Keyframe[] };

const 升起 = (毫秒: number): 入场参数 => ({
  毫秒,
  帧: [
    { opacity: 0, transform: 'translateY(9px)', easing: 'ease-out' },
    { opacity: 1, transform: 'translateY(-2px)', easing: 'ease-in-out', offset: 0.6 },
    { opacity: 1, transform: 'none' },
  ],
});

const 入场表: Record<入场种类, 入场参数> = {
  text: 升起(420),
  card: 升起(440),
  opt: {
    毫秒: 380,
    帧: [
      { opacity: 0, transform: 'scale(0.933)', easing: 'ease-out' },
      { opacity: 1, transform: 'scale(1.027)', easing: 'ease-in-out', offset: 0.5 },
      { opacity: 1, transform: 'scale(1)' },
    ],
  },
  btn: {
    毫秒: 460,
    帧: [
      { opacity: 0, transform: 'translateY(9px) scale(0.9)', easing: 'ease-out' },
      { opacity: 1, transform: 'translateY(-1px) scale(1.033)', easing: 'ease-in-out', offset: 0.6 },
      { opacity: 1, transform: 'translateY(0) scale(1)' },
    ],
  },
};
/**
 * Used when data-enter-kind is absent or not in the table: level 5 moves as an option, level 6 as
 * a button.
 */
const 级别种类: Record<string, 入场种类> = { 1: 'text', 2: 'text', 3: 'text', 4: 'card', 5: 'opt', 6: 'btn' };

export const 入场动画参数 = (种类: 入场种类): 入场参数 => 入场表[种类];

/**
 * Object.hasOwn keeps inherited names such as "toString" from passing as a kind.
 */
const 是种类 = (值: string | undefined): 值 is 入场种类 => 值 !== undefined && Object.hasOwn(入场表, 值);
const 找 = (根: ParentNode, 选择器: string) => 根.querySelector<HTMLElement>(选择器);

/** 页面自己标记过先后的元素；一个标记也没有时答 null。 */
export function 收集入场标记元素(根: ParentNode): 入场项[] | null {
  const 标记们 = [...根.querySelectorAll<HTMLElement>('[data-enter]')];
  if (标记们.length === 0) return null;
  // The sort is stable, so equal levels keep document order. An element with neither a valid kind
  // nor a level from 1 to 6 is dropped.
  const 项们 = 标记们
    .sort((甲, 乙) => Number(甲.dataset.enter) - Number(乙.dataset.enter))
    .flatMap((元素): 入场项[] => {
      const 种类 = 是种类(元素.dataset.enterKind) ? 元素.dataset.enterKind : 级别种类[元素.dataset.enter ?? ''];
      return 种类 ? [{ 元素, 种类 }] : [];
    });
  const 标题 = 找(根, '[data-flow-title]');
  return 标题 ? [{ 元素: 标题, 种类: 'text' }, ...项们] : 项们;
}

const 是选项 = (元素: Element) => 元素.matches('[role="radio"], [role="checkbox"], [aria-pressed], [data-option]');
const 子元素们 = (元素: Element | null | undefined) =>
  [...(元素?.children ?? [])].filter((子) => 子.tagName !== 'STYLE') as HTMLElement[];

/** 没有标记的流程页：卡片、标题、正文各块，最后是按钮。 */
export function 推导流程入场元素(根: ParentNode): 入场项[] {
  const 卡片 = 找(根, '[data-flow-content]')?.firstElementChild as HTMLElement | null | undefined;
  if (!卡片) return [];
  const 标题 = 找(根, '[data-flow-title]');
  // The last child counts as the button row only when the card has other children; a single child
  // is content.
  const 操作行 = 卡片.childElementCount > 1 ? 卡片.lastElementChild : null;
  let 各块 = 子元素们(卡片.firstElementChild);
  // Steps through lone wrappers until there are several blocks. It stops at an option, or at an
  // element with fewer than two children, so those animate whole.
  for (let 唯一 = 各块[0]; 各块.length === 1 && 唯一 && 唯一.childElementCount > 1 && !是选项(唯一); 唯一 = 各块[0]) {
    各块 = 子元素们(唯一);
  }
  return [
    { 元素: 卡片, 种类: 'card' },
    ...(标题 ? [{ 元素: 标题, 种类: 'text' } as const] : []),
    ...各块.flatMap((块): 入场项[] => {
      const 成员们 = 块.matches('[data-enter-group]') ? 子元素们(块) : [];
      if (成员们.length > 0) return 成员们.map((元素) => ({ 元素, 种类: 'text' }));
      return [{ 元素: 块, 种类: 是选项(块) ? 'opt' : 'text' }];
    }),
    ...子元素们(操作行).map((元素): 入场项 => ({ 元素, 种类: 'btn' })),
  ];
}

async function 播放一个(元素: HTMLElement, 种类: 入场种类, delay: number): Promise<void> {
  const { 毫秒, 帧 } = 入场表[种类];
  const 减弱 = 减弱动效中();
  // Filling backwards holds the first frame during the delay; otherwise the element would show,
  // vanish and then enter.
  const 动画 = 元素.animate(减弱 ? [{ opacity: 0 }, { opacity: 1 }] : 帧, {
    duration: 减弱 ? 150 : 毫秒,
    delay,
    easing: 'linear',
    fill: 'backwards',
  });
  await 等待动画(动画);
}

export const 播放单个入场动画 = (元素: HTMLElement, 种类: 入场种类, 延迟毫秒 = 0): Promise<void> =>
  播放一个(元素, 种类, 延迟毫秒);

/** 一块接一块地进来；第六个以后的选项一起进，免得人等。 */
export async function 播放入场动画(
  根: ParentNode,
  立即开始 = false,
  选项: { 间隔毫秒?: number } | null = null,
): Promise<void> {
  const 间隔 = 选项?.间隔毫秒 ?? 50;
  const 选项间隔 = 选项 ? 间隔 : 45;
  const 起点 = 立即开始 ? 0 : 120;
  // With options given, starting one interval below zero puts a first text at 0. Without them, a
  // first text waits 120 + 50 = 170 ms, a card after it 230 and a button after that 280.
  let 偏移 = 选项 ? -间隔 : 0;
  let 选项数 = 0;
  const 等待们 = (收集入场标记元素(根) ?? 推导流程入场元素(根)).map(({ 元素, 种类 }, 位置) => {
    if (种类 === 'card') 偏移 = 位置 === 0 ? 0 : 偏移 + 60;
    else if (种类 === 'opt') 偏移 += ++选项数 <= 6 ? 选项间隔 : 0;
    else 偏移 += 间隔;
    return 播放一个(元素, 种类, 减弱动效中() ? 0 : 起点 + 偏移);
  });
  await Promise.all(等待们);
}
