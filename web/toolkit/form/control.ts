/*
 * Gives form controls their shared ground: the contract a form reads and writes them through, a
 * common look, and helpers for help buttons, validation text, blur and cancellable waits. A
 * control extends the base class to adopt the stylesheet, styles its fields with the common style
 * function, and passes those fields to the validation helper when the form reports a state. That
 * helper keeps one description element per root, so repeated calls reuse the same element and id.
 * Blur watching depends on the component's cleanup hook to drop a pending timer.
 */
import { css, 创建元素, 创建共用样式, type 样式, 组件基类 } from '../base';
import { 提示管理器 } from '../overlay/tooltip';
import { 双语 } from '../texts/pair';

/** 表单只靠这些成员读写控件；除前两个外，控件有才调用。 */
export interface 表单控件协议<T = unknown> {
  获得值(): T;
  /** 不派发 `变化`；渲染前先存进配置。 */
  设置值(值: T): void;
  设置禁用?(禁用: boolean): void;
  获得禁用?(): boolean;
  聚焦?(): void;
  设置可访问名称?(名称: string): void;
  设置校验状态?(错误: string | null, 描述文本列表: readonly string[]): void;
}

/** 控件的配置：每一项都可以不给。 */
export type 可缺<T> = { [K in keyof T]?: T[K] | undefined };
export type 控件通用配置 = { 禁用: boolean; 可访问名称: string; 元素样式: 样式; 宿主样式: 样式 };
export type 选项 = { 值: string; 文本: string; 禁用?: boolean | undefined };

/** 页面关掉了轮廓线，所以焦点和出错都由边框与光环表示；方框和圆钮自己画，两个主题才一致。 */
export const 控件样式 = 创建共用样式(css`
  :is(input, select, textarea)::placeholder {
    color: var(--占位文字);
    opacity: 1;
  }
  :is(input, select, textarea, button)[aria-invalid="true"] {
    border-color: var(--错误颜色) !important;
  }
  :is(input, select, textarea):focus-visible {
    border-color: var(--主色调) !important;
    box-shadow: var(--聚焦环) !important;
  }
  input:is([type="checkbox"], [type="radio"]):not([role="switch"]) {
    appearance: none;
    display: grid;
    place-items: center;
    flex: none;
    width: 20px;
    height: 20px;
    margin: 0;
    border: 1.5px solid var(--次要文字颜色);
    border-radius: 6px;
    background: var(--输入框背景);
    cursor: inherit;
    transition:
      background-color var(--动画-快),
      border-color var(--动画-快),
      box-shadow var(--动画-快);
  }
  input[type="radio"] {
    border-radius: 50% !important;
  }
  input:is([type="checkbox"], [type="radio"]):checked {
    border-color: var(--主色调);
    background: var(--主色调);
  }
  input:is([type="checkbox"], [type="radio"]):disabled {
    opacity: 0.6;
  }
  input[type="checkbox"]:checked::after {
    content: "";
    width: 5px;
    height: 10px;
    border: solid var(--主色调文字);
    border-width: 0 2px 2px 0;
    transform: translateY(-1px) rotate(45deg);
  }
  input[type="radio"]:checked::after {
    content: "";
    width: 8px;
    height: 8px;
    border-radius: 50%;
    background: var(--主色调文字);
  }
`);

/**
 * Clipped to one pixel rather than removed from layout, so sighted users don't see the text while
 * assistive technology can still read it.
 */
const 隐藏描述样式: 样式 = {
  position: 'absolute',
  width: '1px',
  height: '1px',
  overflow: 'hidden',
  clipPath: 'inset(50%)',
  whiteSpace: 'nowrap',
};

const 帮助按钮样式: 样式 = {
  display: 'inline-grid',
  placeItems: 'center',
  flex: 'none',
  width: '18px',
  height: '18px',
  padding: '0',
  border: '1px solid var(--边框颜色)',
  borderRadius: '50%',
  background: 'var(--次要背景颜色)',
  color: 'var(--次要文字颜色)',
  font: 'inherit',
  fontSize: '11px',
  lineHeight: '1',
  cursor: 'help',
};

export abstract class 表单组件基类 extends 组件基类 {
  constructor() {
    super();
    this.采用样式(控件样式);
  }

  创建提示图标(文本: string): HTMLButtonElement {
    return 创建表单帮助按钮(文本);
  }
}

export function 创建表单帮助按钮(文本: string): HTMLButtonElement {
  const 按钮 = 创建元素('button', {
    title: 双语('查看帮助', 'Show help'),
    style: 帮助按钮样式,
    children: '?',
  });
  // Hover and focus both lead here, and a click arrives by way of focus, so the tooltip has a
  // single way in and blur can close it again.
  const 显示 = () => 提示管理器.显示({ 文本 }, 按钮);
  const 隐藏 = () => 提示管理器.隐藏();
  // 手指一抬就算离开，所以触摸只看点按和焦点。
  const 悬停时 = (做: () => void) => (事件: PointerEvent) => 事件.pointerType !== 'touch' && 做();
  按钮.addEventListener('pointerenter', 悬停时(显示));
  按钮.addEventListener('pointerleave', 悬停时(隐藏));
  按钮.addEventListener('focus', 显示);
  按钮.addEventListener('blur', 隐藏);
  // 有的手机浏览器点按钮不给焦点。
  按钮.addEventListener('click', () => 按钮.focus());
  return 按钮;
}

/** 各种输入框、下拉框共用的外观。 */
export function 获得表单控件基础样式(选项: 可缺<{ 高度: string; 禁用: boolean; 光标: string }> = {}): 样式 {
  const { 高度 = 'var(--控件高度)', 禁用 = false, 光标 } = 选项;
  return {
    width: '100%',
    height: 高度,
    boxSizing: 'border-box',
    border: '1px solid var(--边框颜色)',
    borderRadius: 'var(--圆角-中)',
    background: 禁用 ? 'var(--禁用背景)' : 'var(--输入框背景)',
    color: 'var(--文字颜色)',
    cursor: 禁用 ? 'not-allowed' : 光标,
    opacity: 禁用 ? 0.6 : 1,
    fontFamily: 'inherit',
    fontSize: 'var(--字号-正文)',
    transition: 'border-color var(--动画-快), box-shadow var(--动画-快)',
  };
}

/**
 * Goes up only when a root gets its first description, so ids differ between controls in the same
 * module instance.
 */
let 描述序号 = 0;
/**
 * Keyed weakly by root: once a control's shadow tree is unreachable, its description element can
 * be collected with it.
 */
const 描述元素表 = new WeakMap<Node, HTMLElement>();

function 取得描述元素(根: Node): HTMLElement {
  let 元素 = 描述元素表.get(根);
  if (!元素) {
    描述序号 += 1;
    元素 = 创建元素('span', { id: `tovk-form-control-description-${描述序号}`, style: 隐藏描述样式 });
    描述元素表.set(根, 元素);
  }
  return 元素;
}

/** aria-describedby 出不了影子树，所以说明和错误要在控件里面再写一份。 */
export function 同步表单控件校验状态(
  内部元素们: readonly HTMLElement[],
  错误: string | null,
  描述文本列表: readonly string[],
): void {
  // The first element decides the root, so the elements passed in must all live in the same tree;
  // an id reference can't reach another one. An empty list, as before first render, ends the call
  // with nothing written.
  const 根 = 内部元素们[0]?.getRootNode();
  if (!根) return;
  const 描述 = 取得描述元素(根);
  // Descriptions come first and the error last: ['说明'] with '错了' gives '说明；错了'. An empty error
  // string adds no text here but still marks the fields invalid below, because only null means no
  // error.
  const 文本们 = [...描述文本列表, 错误 ?? ''].filter((文本) => 文本 !== '');
  描述.textContent = 文本们.join('；');
  // The element leaves the tree but stays in the table, so the next message puts the same one back
  // under the same id.
  if (文本们.length === 0) 描述.remove();
  else if (描述.parentNode !== 根) 根.appendChild(描述);
  for (const 元素 of 内部元素们) {
    元素.setAttribute('aria-invalid', String(错误 !== null));
    if (文本们.length > 0) 元素.setAttribute('aria-describedby', 描述.id);
    else 元素.removeAttribute('aria-describedby');
  }
}

/** 焦点离开 `范围` 后的下一轮才判断，焦点在控件内部移动或马上回来都不算；离开文档时作废。 */
export function 监看失焦(组件: 组件基类, 范围: HTMLElement, 离开: () => void): void {
  let 等待: ReturnType<typeof setTimeout> | undefined;
  范围.addEventListener('focusout', () => {
    clearTimeout(等待);
    等待 = setTimeout(() => {
      // shadow.activeElement is null once focus is outside the component, and contains(null) is
      // false, so that case counts as having left.
      if (!范围.contains(组件.shadow.activeElement)) 离开();
    });
  });
  组件.注册清理(() => clearTimeout(等待));
}

/** 中止时立刻以 `中止原因` 失败。 */
export function 可取消等待(毫秒: number, 信号: AbortSignal, 中止原因: () => unknown): Promise<void> {
  return new Promise((完成, 失败) => {
    // Uses the timer declared just below, so it may run only after that line; this is why the
    // check for an already aborted signal comes last.
    const 中止 = () => {
      clearTimeout(计时);
      失败(中止原因());
    };
    const 计时 = setTimeout(() => {
      // A signal may outlive many waits; without this, each finished wait would leave a listener
      // behind on it.
      信号.removeEventListener('abort', 中止);
      完成();
    }, 毫秒);
    if (信号.aborted) 中止();
    else 信号.addEventListener('abort', 中止, { once: true });
  });
}
