/*
 * Shows a bottom sheet with a main, a secondary and a link action, and makes sure one outcome runs
 * after it closes. A press goes through a guard that ignores it while the sheet is busy or already
 * closing. The chosen follow-up is stored first and run from the sheet's close callback; closing
 * without a choice runs 放弃 instead.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 创建按钮 } from '../../shell/kit/controls';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from './texts';

type 弹层控制 = { 设置错误(文字: string): void; 设置忙(忙: boolean): void; 关闭(): void };
export type 识别确认配置 = {
  标题: string;
  说明: string;
  缩略图?: HTMLElement;
  主按钮: string;
  次按钮: string;
  链接: string;
  /** 不自己关的话，弹层就留着。 */
  主操作(控制: 弹层控制): Promise<void>;
  次操作(): void;
  链接操作(): void;
  放弃(): void;
};

const 有图的页头 = {
  display: 'grid',
  gridTemplateColumns: '80px 1fr',
  alignItems: 'center',
  gap: '14px',
} satisfies 样式;
const 说明外观 = { margin: '6px 0 0', color: 'var(--次要文字颜色)', fontSize: 'var(--字号-正文)' } satisfies 样式;
const 错误外观 = {
  margin: '0',
  color: 'var(--错误前景)',
  fontSize: 'var(--字号-说明)',
  textAlign: 'center',
} satisfies 样式;

export function 打开识别确认弹层(宿主: HTMLElement | ShadowRoot, 配置: 识别确认配置): void {
  const { 标题, 说明, 缩略图 } = 配置;
  let 忙 = false;
  /** 还没关时是 null；关了以后是接下来要做的。 */
  let 之后: (() => void) | null = null;
  // The first choice wins. It has to be stored before 关闭 is called, because the close callback
  // reads it to tell a choice from a dismissal.
  const 关上再 = (做: () => void) => {
    if (之后) return;
    之后 = 做;
    关闭();
  };
  const 按下 = (做: () => unknown) => () => {
    if (之后 || 忙) return;
    轻触反馈();
    return 做();
  };
  const 错误行 = 创建元素('p', { role: 'alert', style: 错误外观 });
  const 控制: 弹层控制 = {
    设置错误: (文字) => 错误行.replaceChildren(文字),
    设置忙(是) {
      忙 = 是;
      // 按钮们 and 主按钮 are declared further down, so this may run only after the sheet's setup, as it
      // does from a press.
      for (const 按钮 of 按钮们) 按钮.disabled = 是;
      主按钮.ariaBusy = String(是);
      主按钮.textContent = 是 ? 翻译固定文案('正在识别…') : 配置.主按钮;
    },
    // Stores a follow-up that does nothing, so closing from within 主操作 does not also trigger 放弃.
    关闭: () => 关上再(() => undefined),
  };
  const 主按钮 = 创建按钮(配置.主按钮, {
    大小: '大',
    onclick: 按下(() => {
      // Clears the message of the previous attempt before trying again.
      控制.设置错误('');
      return 配置.主操作(控制);
    }),
  });
  const 按钮们 = [
    主按钮,
    创建按钮(配置.次按钮, { 种类: '次要', 大小: '大', onclick: 按下(() => 关上再(配置.次操作)) }),
    创建按钮(配置.链接, { 种类: '安静', onclick: 按下(() => 关上再(配置.链接操作)) }),
  ];
  const 文字 = 创建元素('div', {
    children: [
      创建元素('h2', { style: { margin: '0', fontSize: `var(--字号-${缩略图 ? '强调' : '页题'})` }, children: 标题 }),
      创建元素('p', { style: 说明外观, children: 说明 }),
    ],
  });
  const 关闭 = 升起面板(宿主, {
    标题,
    页头: 创建元素('div', { style: 缩略图 ? 有图的页头 : { textAlign: 'center' }, children: [缩略图, 文字] }),
    内容: 创建元素('div', { style: { display: 'grid', gap: 'var(--间距-2)' }, children: [错误行, 按钮们] }),
    // Read through a function so that it follows the current value of 忙.
    可以关: () => !忙,
    关闭后: () => (之后 ?? 配置.放弃)(),
  });
}
