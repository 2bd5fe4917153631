/*
 * Holds the building blocks the onboarding pages share, and the runner that shows one question
 * page. The runner keeps the main button off until the page says it is answered, saves on press,
 * and resolves with next only after the save succeeds, or with close when the person goes back. A
 * failed save doesn't reject the promise: the page stays as it was and can be submitted again.
 */
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 翻译固定文案 } from '../../../toolkit/texts';
import type { 用户档案 } from '../../shell/data/profiles';
import { 保存错误文字 } from '../../shell/kit/error-text';
import { 创建引导页框, type 引导页配置 } from '../../shell/kit/guided-page';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 失败反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { 创建勾选项按钮, 块, 宽按钮, 小标题, 插图 } from '../skin/controls';
import { 创建认识你样式 } from './style';

export type 步骤环境 = { 档案: 用户档案 | null; 可返回: boolean };
export type 步骤结局 = 'next' | 'close';
export type 步骤页 = (容器: HTMLElement, 环境: 步骤环境) => Promise<步骤结局>;

export const 创建标题块 = (标题: string, 说明: string, 大小 = 26): HTMLElement =>
  块(
    'meet-title',
    创建元素('h2', { style: { fontSize: `${大小}px` }, children: 标题 }),
    说明 && 创建元素('p', { children: 说明 }),
  );

export const 创建图文行 = (图: string, 文字: string, 说明 = '', 结尾 = ''): HTMLElement =>
  块(
    'meet-row',
    插图(图),
    创建元素('span', { children: [文字, 说明 && 创建元素('small', { children: 说明 })] }),
    结尾 && 创建元素('small', { children: 结尾 }),
  );

/** 回车只收起键盘：这一页还有别的要答。 */
export function 创建填空(名称: string, 值: string, 最长: number, 当输入: (文字: string) => void, 前缀 = '') {
  const 输入 = 创建元素('input', {
    type: 'text',
    ariaLabel: 名称,
    placeholder: 名称,
    maxLength: 最长,
    value: 值,
    enterKeyHint: 'done',
  });
  输入.addEventListener('input', () => 当输入(输入.value));
  // Enter also confirms a candidate in an input method; isComposing keeps that press from closing
  // the keyboard.
  输入.addEventListener('keydown', (事件) => 事件.key === 'Enter' && !事件.isComposing && 输入.blur());
  return { 输入, 行: 创建元素('label', { className: 'meet-field', children: [前缀, 输入] }) };
}

/** 几个里选一个；按下去的样子自己管。 */
export function 创建单选<值>(
  选项们: readonly (readonly [值, string])[],
  已选: NoInfer<值> | undefined,
  当选: (值: 值) => void,
): HTMLButtonElement[] {
  // The click handlers read this array, which is complete by the time anyone can press a button.
  const 按钮们: HTMLButtonElement[] = 选项们.map(([值, 文字], 序) =>
    创建勾选项按钮(
      文字,
      值 === 已选,
      () => {
        for (const [位, 按钮] of 按钮们.entries()) 按钮.ariaPressed = String(位 === 序);
        // Runs before the scroll, because the callback may reveal the very row that is scrolled
        // to, as the source page does with its text field.
        当选(值);
        // 接着要答的多半还在屏幕外面。
        const 接着的 = 按钮们[0]?.parentElement?.nextElementSibling;
        接着的?.scrollIntoView({ block: 'nearest', behavior: 减弱动效中() ? 'instant' : 'smooth' });
      },
      序,
    ),
  );
  return 按钮们;
}

/** 一页有几问时，按 Tab 只经过答案：说一声这是哪一问的。 */
export const 创建一问 = (问题: string, 答案: 子内容, 题目 = 小标题(问题)): HTMLElement =>
  创建元素('div', { className: 'skin-stack', role: 'group', ariaLabel: 问题, children: [题目, 答案] });

type 问答配置 = Omit<引导页配置, '主按钮' | '次按钮' | '返回'> & {
  按钮?: string;
  答好了?(): boolean;
  保存?(): unknown;
};

/** 一页问答：答好了按钮才亮；记下了就往下走，记不下就留在原地说原因，填过的都在。 */
export function 问一页(
  容器: HTMLElement,
  可返回: boolean,
  { 按钮: 文字, 答好了, 保存, ...配置 }: 问答配置,
): Promise<步骤结局> {
  return new Promise((答复) => {
    const 错误位 = 创建元素('p', { className: 'skin-save-error', role: 'alert' });
    const 提交 = async () => {
      // The inert flag doubles as the busy flag, so a second press can't start a second save. It
      // is lifted only on failure; after success the page stays locked until it is replaced.
      if (页.inert) return;
      页.inert = true;
      按钮.ariaBusy = 'true';
      错误位.textContent = '';
      try {
        await 保存?.();
        播放音效('下一步');
        // 下一页画出来之前，按钮一直忙着。
        答复('next');
      } catch (错误) {
        页.inert = false;
        按钮.ariaBusy = null;
        // 人要再看看。
        if (是中止错误(错误)) return;
        void 获得网页日志().warn('保存答案失败', 错误);
        失败反馈();
        错误位.textContent = 保存错误文字(错误);
      }
    };
    const 按钮 = 宽按钮(文字 ?? 翻译固定文案('下一步'), 提交);
    const 页 = 创建引导页框({ ...配置, 主按钮: 按钮, 次按钮: 错误位, 返回: 可返回 ? () => 答复('close') : null });
    const 核对 = () => {
      // Compared with false on purpose: a page without 答好了 yields undefined, and its button stays
      // enabled.
      按钮.disabled = 答好了?.() === false;
    };
    // Events bubble, so the controls' own handlers have already updated the answer when the page
    // checks it.
    for (const 事件 of ['click', 'input']) 页.addEventListener(事件, 核对);
    // Stored answers may already be enough, so the first check can't wait for an event.
    核对();
    容器.replaceChildren(创建认识你样式(), 页);
  });
}
