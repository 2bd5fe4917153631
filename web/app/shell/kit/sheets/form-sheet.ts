/*
 * Builds a modal form that sits at the bottom, or in the middle when it guards a dangerous action.
 * Submitting runs under a busy state on the main button: a failure is reported and leaves the form
 * up, a success closes it. The form may also be closed while the submit is pending, so one
 * AbortController remembers that. Its signal decides where a later failure is told, and it is also
 * handed back to the caller.
 */
import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 是中止错误 } from '../../../../toolkit/contracts/abort';
import { 翻译固定文案 } from '../../../../toolkit/texts';
import { 关闭交互层, 打开交互层 } from '../../layers/interaction-layer';
import { 失败反馈, 成功反馈, 警示反馈, 轻触再 } from '../../native/haptics';
import { 播放音效 } from '../../sound/effects';
import { 以忙碌状态执行 } from '../busy-button';
import { 创建按钮 } from '../controls';
import { 补上控件样式 } from '../controls-style';
import { 取错误文字 } from '../error-text';
import { 提示离开后没成, 显示短提示 } from '../toasts/short-toast';

export const 底部遮罩外观 = {
  position: 'fixed',
  inset: '0',
  zIndex: 'var(--层级-弹层)',
  display: 'flex',
  alignItems: 'flex-end',
  justifyContent: 'center',
  boxSizing: 'border-box',
  background: 'rgba(0, 0, 0, .38)',
  WebkitBackdropFilter: 'blur(6px)',
  backdropFilter: 'blur(6px)',
} satisfies 样式;
export const 底部面板外观 = {
  display: 'grid',
  gap: 'var(--间距-3)',
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: '480px',
  maxHeight: 'calc(100% - var(--安全区顶部) - 20px)',
  padding: 'var(--间距-5) var(--间距-5) calc(var(--间距-5) + var(--安全区底部))',
  // 底栏向两边伸出面板的内边距；WebKit 把它算成能横着滚的宽度。
  overflow: 'hidden auto',
  overscrollBehavior: 'contain',
  borderRadius: 'var(--圆角-大) var(--圆角-大) 0 0',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  // 升起时会冲过头一点，下面垫一块同色的，不露出缝。
  boxShadow: '0 40px 0 var(--实色卡片背景)',
} satisfies 样式;
/**
 * Spread after 底部面板外观 for a dangerous form, so these keys win: all four corners are round, the
 * safe area padding goes, and a real shadow replaces the strip below.
 */
const 居中面板外观 = {
  borderRadius: 'var(--圆角-大)',
  paddingBottom: 'var(--间距-5)',
  boxShadow: 'var(--深阴影)',
} satisfies 样式;
const 标题外观 = { margin: '0', fontSize: 'var(--字号-标题)', lineHeight: 'var(--行高-紧凑)' } satisfies 样式;
const 说明外观 = { margin: '0', color: 'var(--次要文字颜色)', overflowWrap: 'anywhere' } satisfies 样式;

/**
 * Shared by the whole module, so each form opened gets its own note id for aria-describedby, such
 * as form-note-1 and then form-note-2.
 */
let 序号 = 0;

/** 表单还开着就说原因；已经关上，就在人所在的地方说是哪一件。 */
export function 说没成(标题: string, 错误: unknown, 后备: string, 关上了: boolean): void {
  // Something aborted is not a failure to tell the user about, so leave before the haptics, the
  // sound and the text.
  if (是中止错误(错误)) return;
  失败反馈();
  播放音效('错误');
  const 原因 = 取错误文字(错误, 后备);
  if (关上了) 提示离开后没成(标题, 原因);
  else 显示短提示(原因);
}

/**
 * 从底部升起的表单；`提交` 失败了留在原处，答“没有可存的”就不声不响地关上。
 * 提交着也随时关得上：事情接着做完，没成就在人所在的地方说。交回的信号在关上时触发。
 */
export function 打开表单底部弹层(
  根: HTMLElement | ShadowRoot,
  标题: string,
  说明: string,
  主体元素: HTMLElement,
  提交: () => Promise<unknown>,
  主按钮文字 = 翻译固定文案('保存'),
  危险 = false,
): AbortSignal {
  const 关上了 = new AbortController();
  const 主按钮 = 创建按钮(主按钮文字, { 种类: 危险 ? '危险' : '主要' });
  const 取消按钮 = 创建按钮(翻译固定文案('取消'), { 种类: '次要', onclick: 轻触再(() => 关闭()) });
  序号 += 1;
  const 说明id = `form-note-${序号}`;
  const 面板 = 创建元素('section', {
    style: { ...底部面板外观, ...(危险 ? 居中面板外观 : {}) },
    children: [
      创建元素('h2', { style: 标题外观, children: 标题 }),
      说明 && 创建元素('p', { id: 说明id, style: 说明外观, children: 说明 }),
      主体元素,
      创建元素('div', { style: { display: 'grid', gap: 'var(--间距-2)' }, children: [主按钮, 取消按钮] }),
      补上控件样式(根),
    ],
  });
  const 遮罩 = 创建元素('div', {
    role: 'dialog',
    ariaLabel: 标题,
    'aria-describedby': 说明 ? 说明id : null,
    style: { ...底部遮罩外观, ...(危险 ? { alignItems: 'center', padding: '24px' } : {}) },
    children: 面板,
  });
  const 关闭 = () => 关闭交互层(遮罩, false, () => 关上了.abort());
  const 没成 = (错误: unknown) => 说没成(标题, 错误, 翻译固定文案('操作失败，请稍后重试。'), 关上了.signal.aborted);
  遮罩.onclick = (事件) => {
    // Clicks inside the panel bubble up to here with another target; without this check a tap on a
    // field would close the form.
    if (事件.target === 遮罩) 关闭();
  };
  主按钮.onclick = async () => {
    if (危险) 警示反馈();
    let 存了 = true;
    const 做 = async () => {
      // Having nothing to save still counts as done, so it is remembered here and only the success
      // feedback is left out.
      存了 = (await 提交()) !== '没有可存的';
    };
    const 成了 = await 以忙碌状态执行(主按钮, 翻译固定文案('正在处理…'), 做, 没成, 取消按钮, [主体元素]);
    if (!成了) return 主按钮.focus();
    // The form was closed while the submit ran: no success sound for someone who has moved on, and
    // no second close.
    if (关上了.signal.aborted) return;
    if (!危险 && 存了) {
      成功反馈();
      播放音效('成功');
    }
    关闭();
  };
  打开交互层(根, 遮罩, 面板, 危险 ? 'confirm' : 'sheet', 关闭);
  if (危险) 播放音效('危险确认');
  return 关上了.signal;
}
