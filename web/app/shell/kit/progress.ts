/*
 * Draws the labelled progress bar for a staged flow and supplies the texts shown between its
 * steps. The last stage drawn is kept in the module, so a newly built bar can animate from it;
 * each build overwrites that value. A shared layout setting drops the first segment in repeat
 * mode, while stage numbers keep their meaning.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 减弱动效中 } from '../layers/motion';

const 段们 = [
  ['肤质', 'Skin'],
  ['了解你', 'About you'],
  ['护肤品', 'Products'],
  ['生成', 'Build'],
] as const;

/** 再次生成的人不用重测肤质，也不用重新认识：路只有后三段。 */
export const 进度布局: { 值: 'full' | 'repeat' } = { 值: 'full' };
const 略过几段 = () => (进度布局.值 === 'repeat' ? 1 : 0);

const 轨道外观 = {
  position: 'relative',
  height: '4px',
  marginTop: '4px',
  overflow: 'hidden',
  borderRadius: '999px',
  background: 'color-mix(in srgb, #ec6c9c 22%, var(--实色卡片背景))',
} satisfies 样式;

/** 新画的进度条从上次的样子动过来。 */
let 上次阶段: number | undefined;

function 段名(序号: number): string {
  // In repeat mode the second stage goes by a different name.
  const 名 = 序号 === 2 && 略过几段() ? (['近况', 'Check-in'] as const) : 段们[序号 - 1];
  return 名 ? 双语(名[0], 名[1]) : '';
}

function 说明(阶段: number): string {
  // Numbers are shifted for display: in repeat mode stage 3 is announced as 2 of 3. In full mode
  // stage 5 exceeds 4 and reads as all done.
  const [第, 共, 名] = [阶段 - 略过几段(), 段们.length - 略过几段(), 段名(阶段)];
  if (第 <= 0) return 双语(`共 ${共} 段，还没开始`, `${共} stages, not started yet`);
  if (第 > 共) return 双语(`共 ${共} 段，全部完成`, `All ${共} stages done`);
  return 双语(`第 ${第} 段，共 ${共} 段：${名}`, `Stage ${第} of ${共}: ${名}`);
}

/**
 * Null means the segment is not reached. The current one has the full accent, passed ones a 70%
 * mix.
 */
function 填色(序号: number, 阶段: number | undefined): string | null {
  if (阶段 === undefined || 序号 > 阶段) return null;
  return 序号 === 阶段 ? 'var(--进度强调色)' : 'color-mix(in srgb, var(--进度强调色) 70%, var(--实色卡片背景))';
}

function 创建填充(序号: number, 阶段: number, 旧阶段: number | undefined): HTMLElement | null {
  const [现在, 以前] = [填色(序号, 阶段), 填色(序号, 旧阶段)];
  // When the flow goes back, the old colour is kept so the emptying segment has something to
  // shrink.
  const 颜色 = 现在 ?? 以前;
  if (!颜色) return null;
  const 填充 = 创建元素('span', {
    style: {
      position: 'absolute',
      inset: '0',
      borderRadius: 'inherit',
      background: 颜色,
      transformOrigin: 'left',
      transform: `scaleX(${现在 ? 1 : 0})`,
    },
  });
  // Nothing moves on the first draw, or when the segment was and stays filled, or was and stays
  // empty.
  if (旧阶段 === undefined || (现在 === null) === (以前 === null)) return 填充;
  const [从, 到] = 现在 ? [0, 1] : [1, 0];
  // 挂进文档之前的动画不会走。
  requestAnimationFrame(() => {
    // The scale is pinned to 1 because an emptying segment already has scaleX(0) in its style and
    // its fade would be invisible.
    if (减弱动效中()) 填充.animate({ opacity: [从, 到], transform: ['scaleX(1)', 'scaleX(1)'] }, 150);
    else 填充.animate({ transform: [`scaleX(${从})`, `scaleX(${到})`] }, { duration: 300, easing: 'ease-in-out' });
  });
  return 填充;
}

/** 做计划的四段路；0 是还没开始，5 是全部走完。 */
export function 创建四段进度条(阶段: number): HTMLElement {
  const 旧阶段 = 上次阶段;
  上次阶段 = 阶段;
  return 创建元素('div', {
    role: 'img',
    ariaLabel: 说明(阶段),
    style: { display: 'grid', gridAutoFlow: 'column', gridAutoColumns: '1fr', gap: '8px', padding: '0 16px' },
    children: 段们.slice(略过几段()).map((_段, 位置) => {
      // In repeat mode position 0 is stage 2, so comparisons with the current stage still hold.
      const 序号 = 位置 + 1 + 略过几段();
      const 当前 = 序号 === 阶段;
      return 创建元素('div', {
        children: [
          创建元素('div', {
            style: {
              fontSize: 'var(--字号-小)',
              textAlign: 'center',
              fontWeight: 当前 ? '800' : '600',
              color: 当前 ? 'var(--进度强调色)' : 'var(--次要文字颜色)',
            },
            children: 段名(序号),
          }),
          创建元素('div', { style: 轨道外观, children: 创建填充(序号, 阶段, 旧阶段) }),
        ],
      });
    }),
  });
}

const 成品过场 = [
  ['你的护肤计划生成好啦', 'Your plan is ready'],
  ['送你一个盲盒', 'A blind box for you'],
  ['今天打完卡就能拆开啦', 'Finish today’s plan, then open it'],
] as const;
const 见面礼过场 = [
  ['为你准备了一份见面礼', 'We prepared a little welcome gift'],
  ['点一点盲盒，看看它的秘密', 'Tap the box to peek at its secret'],
  ['盲盒会在首页等你', 'The box will wait for you on Home'],
] as const;

/**
 * Numbers start at 1; one outside the list gives undefined.
 */
const 取文案 = (文案们: readonly (readonly [string, string])[], 序号: number): string | undefined => {
  const 文案 = 文案们[序号 - 1];
  return 文案 && 双语(文案[0], 文案[1]);
};
export const 取成品过场文案 = (序号: number) => 取文案(成品过场, 序号);
export const 取见面礼过场文案 = (序号: number) => 取文案(见面礼过场, 序号);
