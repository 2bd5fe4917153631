import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触反馈, 选中反馈 } from '../../shell/native/haptics';

export function 创建清除记录按钮(动作: () => void): HTMLButtonElement {
  return 创建元素('button', {
    type: 'button',
    style: {
      justifySelf: 'center',
      minHeight: '44px',
      padding: '0 16px',
      border: '0',
      borderRadius: '999px',
      background: 'transparent',
      color: 'var(--次要文字颜色)',
      font: 'inherit',
      fontSize: '14px',
      cursor: 'pointer',
    },
    onclick: 动作,
    children: 双语('清除这条记录', 'Clear this record'),
  });
}

export function 创建记好了按钮(动作: () => void): HTMLButtonElement {
  return 创建元素('button', {
    type: 'button',
    style: {
      width: '100%',
      minHeight: '56px',
      padding: '0 20px',
      border: '0',
      borderRadius: '999px',
      background: 'var(--主要按钮背景)',
      color: 'var(--主要按钮文字)',
      font: 'inherit',
      fontSize: '17px',
      fontWeight: '700',
      cursor: 'pointer',
    },
    onclick: 动作,
    children: 双语('记好了', 'Done'),
  });
}

/** 一张图、两行字、一个向右的箭头。 */
export function 创建选择卡片(图片: string, 标题: string, 副标题: string, 动作: () => void): HTMLButtonElement {
  return 创建元素('button', {
    type: 'button',
    style: {
      display: 'grid',
      gridTemplateColumns: '50px minmax(0, 1fr) auto',
      alignItems: 'center',
      gap: '14px',
      width: '100%',
      minHeight: '78px',
      padding: '14px 16px',
      border: '1px solid var(--柔和卡片边框)',
      borderRadius: '20px',
      background: 'var(--柔和卡片背景)',
      color: 'var(--文字颜色)',
      font: 'inherit',
      textAlign: 'left',
      cursor: 'pointer',
    },
    onclick: () => {
      轻触反馈();
      动作();
    },
    children: [
      创建元素('img', { src: 图片, alt: '', style: { width: '50px', height: '50px', objectFit: 'contain' } }),
      创建元素('span', {
        style: { display: 'grid', gap: '2px', overflowWrap: 'anywhere' },
        children: [
          创建元素('b', { style: { fontSize: '16px' }, children: 标题 }),
          创建元素('span', { style: { fontSize: '13px', color: 'var(--次要文字颜色)' }, children: 副标题 }),
        ],
      }),
      创建线条图标('chevron-right', 18),
    ],
  });
}

export type 图片选项<值> = { 值: 值; 图: string; 文字: string };

const 选项外观 = {
  position: 'relative',
  display: 'grid',
  justifyItems: 'center',
  alignContent: 'start',
  gap: '6px',
  padding: '10px 4px 8px',
  borderRadius: '18px',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontSize: '12px',
  fontWeight: '600',
  lineHeight: '1.3',
  textWrap: 'balance',
  wordBreak: 'keep-all',
  cursor: 'pointer',
};
const 勾外观 = {
  position: 'absolute',
  top: '-6px',
  right: '-6px',
  placeItems: 'center',
  width: '24px',
  height: '24px',
  borderRadius: '50%',
  background: 'var(--主色调)',
  color: 'var(--主色调文字)',
};

type 图片单选格配置<值> = {
  选项: readonly 图片选项<值>[];
  列数: number;
  图高: number;
  选中: 值 | null;
  当选择: (值: 值) => void;
};

/** 一格一个带图的选项；选中的有勾。 */
export function 创建图片单选格<值>({ 选项, 列数, 图高, 选中, 当选择 }: 图片单选格配置<值>): HTMLElement {
  const 格们 = 选项.map((项) => ({
    值: 项.值,
    ...创建选项格(项, 图高, () => {
      选中反馈();
      显示选中(项.值);
      当选择(项.值);
    }),
  }));
  const 显示选中 = (值: 值 | null) => {
    for (const 格 of 格们) 格.设选中(格.值 === 值);
  };
  显示选中(选中);
  return 创建元素('div', {
    style: { display: 'grid', gridTemplateColumns: `repeat(${列数}, minmax(0, 1fr))`, gap: '10px' },
    children: 格们.map(({ 按钮 }) => 按钮),
  });
}

const 多选外观 = {
  display: 'flex',
  alignItems: 'center',
  gap: '4px',
  minHeight: '44px',
  padding: '0 10px 0 6px',
  borderRadius: '999px',
  color: 'var(--文字颜色)',
  font: 'inherit',
  fontSize: '13px',
  fontWeight: '600',
  cursor: 'pointer',
};

type 图片多选条配置<值> = { 选项: readonly 图片选项<值>[]; 选中: readonly 值[]; 当变化: (值们: 值[]) => void };

/** 可以选几个，也可以不选；按选项的先后给出。 */
export function 创建图片多选条<值>({ 选项, 选中, 当变化 }: 图片多选条配置<值>): HTMLElement {
  const 已选 = new Set(选中);
  const 按钮们 = 选项.map(({ 值, 图, 文字 }) => {
    const 按钮 = 创建元素('button', {
      type: 'button',
      style: 多选外观,
      onclick: () => {
        选中反馈();
        if (!已选.delete(值)) 已选.add(值);
        显示按下(按钮, 已选.has(值));
        当变化(选项.flatMap((项) => (已选.has(项.值) ? [项.值] : [])));
      },
      children: [创建元素('img', { src: 图, alt: '', draggable: false, width: 24, height: 24 }), 文字],
    });
    显示按下(按钮, 已选.has(值));
    return 按钮;
  });
  return 创建元素('div', { style: { display: 'flex', flexWrap: 'wrap', gap: '8px' }, children: 按钮们 });
}

function 显示按下(按钮: HTMLButtonElement, 选中: boolean): void {
  按钮.ariaPressed = String(选中);
  按钮.style.border = `2px solid ${选中 ? 'var(--主色调)' : 'transparent'}`;
  按钮.style.background = 选中 ? 'var(--选中背景颜色)' : 'var(--柔和卡片背景)';
}

function 创建选项格({ 图, 文字 }: 图片选项<unknown>, 图高: number, 点击: () => void) {
  const 勾 = 创建元素('span', { 'aria-hidden': 'true', style: 勾外观, children: 创建线条图标('check', 15, 2.6) });
  const 按钮 = 创建元素('button', {
    type: 'button',
    style: 选项外观,
    onclick: 点击,
    children: [
      创建元素('img', {
        src: 图,
        alt: '',
        draggable: false,
        style: { height: `${图高}px`, maxWidth: '100%', objectFit: 'contain' },
      }),
      创建元素('span', { children: 文字 }),
      勾,
    ],
  });
  return {
    按钮,
    设选中(选中: boolean) {
      显示按下(按钮, 选中);
      勾.style.display = 选中 ? 'grid' : 'none';
    },
  };
}
