/*
 * Provides the product form in two settings: a sheet for editing, adding and confirming, and a
 * card embedded in the camera result. Both build on 创建资料字段, which owns the inputs, the error line,
 * reading the values and the save routine with its lock and retry. 取值 returns the full data along
 * with just the touched fields, so an edit can write less than a first save. The sheet adds draft
 * keeping and page tracking; the camera card adds the required usage choice and a completion
 * callback.
 */
import { css, 创建元素, 块 } from '../../../toolkit/base';
import type { 使用阶段, 装备资料 } from '../../../toolkit/contracts/api/products';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 双语 } from '../../../toolkit/texts';
import { 埋点页面栈 } from '../../shell/analytics/page-stack';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮 } from '../../shell/kit/controls';
import { 选择框样式 } from '../../shell/kit/controls-style';
import { 输入框样式 } from '../../shell/kit/field-style';
import { 创建面板按钮, 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 教学进行中 } from '../../shell/layers/teaching';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 内部节点表 } from '../../shell/navigation/page-kinds';
import type { 确认界面 } from '../camera/options';
import { 留住写到一半的 } from '../half-typed';
import { 要再存一次, 还在眼前 } from '../left-behind';
import { 保存失败文字, 是换了人 } from './failure';
import { 拆开成分 } from './rules';
import { 功效原文, 功效文案, 翻译固定文案, 翻译项目词条 } from './texts';
import { 创建在用选择 } from './usage-switch';

/** 表单也会借给相机，所以自己带着样式。 */
const 表单样式 = css`
  .gear-form {
    display: grid;
    gap: var(--间距-4);
  }
  .gear-field {
    display: grid;
    align-content: start;
    gap: 8px;
    min-width: 0;
    font-weight: 700;
  }
  .gear-field small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 400;
    line-height: 1.6;
  }
  ${输入框样式('.gear-field :is(input, select, textarea)')}
  ${选择框样式('.gear-field select')}
  .gear-field [aria-invalid="true"] {
    border-color: var(--错误颜色);
  }
  .gear-field-pair,
  .gear-form-buttons {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: var(--间距-3);
  }
  .gear-form-buttons {
    grid-template-columns: minmax(max-content, 1fr) 2fr;
  }
  .gear-form-error {
    margin: 0 0 var(--间距-2);
    color: var(--错误前景);
    font-size: var(--字号-说明);
    text-align: center;
  }
  .gear-form-error:empty {
    display: none;
  }
`;

export const 创建标签字段 = (名目: string, 控件: HTMLElement, 提示 = ''): HTMLLabelElement =>
  创建元素('label', {
    className: 'gear-field',
    children: [名目, 控件, 提示 && 创建元素('small', { children: 提示 })],
  });

/**
 * Creates the inputs with the functions that read and save them. The role input always exists but
 * is shown only for an initial skincare type, so a supplement's role is carried through unchanged.
 */
function 创建资料字段(初值: 装备资料, 成分提示 = '') {
  const 名称 = 创建元素('input', { name: 'name', value: 初值.name, maxLength: 100, ariaRequired: 'true' });
  const 品牌 = 创建元素('input', { name: 'brand', value: 初值.brand, maxLength: 100 });
  const 功效 = 创建元素('input', {
    name: 'role',
    value: 功效文案(初值.role),
    maxLength: 100,
    placeholder: 双语('如：洁面、乳霜、防晒、功效护理', 'e.g. Cleanser, Sunscreen, Treatment'),
  });
  const 用法 = 创建元素('textarea', { name: 'instructions', value: 初值.instructions, rows: 2, maxLength: 1000 });
  const 成分 = 创建元素('textarea', {
    name: 'ingredients',
    value: 初值.ingredients.join(双语('、', ', ')),
    rows: 4,
  });
  const 类型 = 创建元素('select', {
    name: 'type',
    children: [
      创建元素('option', { value: 'skincare', children: 翻译项目词条('护肤品') }),
      创建元素('option', { value: 'supplement', children: 翻译项目词条('营养补充剂') }),
    ],
  });
  // Set after the options exist, because a select cannot take a value that none of its options
  // has.
  类型.value = 初值.type;
  const 控件 = { type: 类型, name: 名称, brand: 品牌, role: 功效, instructions: 用法, ingredients: 成分 };
  // Takes the starting values back from the controls, not from 初值. The role is displayed
  // translated and ingredients are joined into text, so comparing with the raw record would report
  // changes nobody made.
  const 填好时 = new Map<string, string>(Object.entries(控件).map(([名, { value }]) => [名, value]));
  // Compares text, not events: typing something and then restoring the original counts as
  // untouched.
  const 动过 = (名: keyof typeof 控件) => 控件[名].value !== 填好时.get(名);
  const 错误行 = 创建元素('p', { className: 'gear-form-error', role: 'alert' });
  名称.oninput = () => {
    // Clears the message only if the name caused it, so a save error stays readable while the name
    // is being edited.
    if (名称.ariaInvalid) 名称.ariaInvalid = 错误行.textContent = null;
  };
  const 元素 = 块(
    'gear-form',
    创建元素('style', { textContent: 表单样式 }),
    创建标签字段(双语('名称', 'Name'), 名称),
    块('gear-field-pair', 创建标签字段(双语('品牌', 'Brand'), 品牌), 创建标签字段(双语('类别', 'Type'), 类型)),
    初值.type === 'skincare' && 创建标签字段(双语('用在哪一步', 'Role in your routine'), 功效),
    创建标签字段(翻译固定文案('用法'), 用法),
    创建标签字段(
      翻译固定文案('成分'),
      成分,
      成分提示 || 双语('照包装上的顺序，用逗号或换行隔开。', 'In label order, separated by commas or line breaks.'),
    ),
  );

  /** 没写名称时指出来，答 null。`改过的` 只有人动过的几样：存它，别处刚改的就不会被盖回去。 */
  function 取值(): { 资料: 装备资料; 改过的: Partial<装备资料> } | null {
    if (!名称.value.trim()) {
      失败反馈();
      错误行.textContent = 双语('请填写产品名称', 'Please enter the product name');
      名称.ariaInvalid = 'true';
      名称.focus();
      return null;
    }
    const 资料: 装备资料 = {
      type: 类型.value === 'supplement' ? 'supplement' : 'skincare',
      name: 名称.value.trim(),
      brand: 品牌.value.trim(),
      role: 功效原文(功效.value.trim()),
      instructions: 用法.value.trim(),
      // 没动过就不重新拆：认出来的名字里可能本来就有逗号。
      ingredients: 动过('ingredients') ? 拆开成分(成分.value) : 初值.ingredients,
    };
    // Uses the touched test by key, which works because 资料 and 控件 share the same keys. If only the
    // brand was altered, 改过的 holds brand alone, already trimmed.
    const 动过的 = Object.entries(资料).filter(([名]) => 动过(名 as keyof 装备资料));
    return { 资料, 改过的: Object.fromEntries(动过的) };
  }

  /** 存的时候不能再改，可以离开；失败了，写好的都还在，在哪里都能再存一次。 */
  async function 存(按钮: HTMLButtonElement, 做: () => Promise<unknown>, 取消?: HTMLButtonElement): Promise<boolean> {
    // A disabled button means a save is in progress, so a second press is turned away.
    if (按钮.disabled) return false;
    // 没成 sees the error but the result of 以忙碌状态执行 does not carry it, so the account-switch finding
    // is kept here for the retry decision.
    let 换了人 = false;
    错误行.textContent = '';
    // Covers only the fields. The buttons and the error line are placed outside this element, so
    // cancelling remains possible.
    元素.inert = true;
    const 没成 = (错误: unknown) => {
      换了人 = 是换了人(错误);
      错误行.textContent = 保存失败文字(错误, 翻译固定文案('保存失败，请重试'));
    };
    const 成了 = await 以忙碌状态执行(按钮, 翻译固定文案('保存中…'), 做, 没成, 取消);
    元素.inert = false;
    if (!成了 && !还在眼前(按钮)) {
      const 名 = 名称.value.trim();
      // Someone who has left the form is asked whether to try again; a yes repeats the same 做 with
      // the values captured at the first press. After an account switch the answer is false
      // without asking.
      return !换了人 && (await 要再存一次(双语(`“${名}”没存上`, `“${名}” was not saved`))) && 存(按钮, 做);
    }
    // Reached on success, or on a failure still in view. In the second case focus returns to the
    // button so it can be pressed again.
    (成了 ? 成功反馈 : 失败反馈)();
    if (!成了) 按钮.focus();
    return 成了;
  }
  return { 元素, 名称, 用法, 成分, 错误行, 取值, 存 };
}

/** 编辑、手动添加和确认共用。`提交` 抛出时面板留着。`取消` 只由“取消”按钮触发。练习没有 `哪一件`，写的不留。 */
export function 装备资料面板(
  根: ShadowRoot,
  标题: string,
  初值: 装备资料,
  提交: (资料: 装备资料, 改过的: Partial<装备资料>) => Promise<void>,
  { 哪一件, 取消 }: { 哪一件?: string; 取消?: () => void } = {},
): { 用法: HTMLTextAreaElement; 成分: HTMLTextAreaElement; 保存: HTMLButtonElement; 关上了: Promise<void> } {
  // Settled in 关闭后, which lets callers wait for the sheet to close whatever the outcome was.
  const 关上了 = 创建待定();
  const 字段 = 创建资料字段(初值);
  const 写着的 = 哪一件 === undefined ? undefined : 留住写到一半的(`product-${哪一件}`, 字段.元素);
  // Refers to 不要了 and 关闭 although both are declared further down; by the time of a press they
  // exist.
  const 保存 = 创建面板按钮('主要', 翻译固定文案('保存'), async () => {
    const 值 = 字段.取值();
    if (!值) return;
    // The save is started but not awaited yet, so the draft is forgotten while it is still
    // running.
    const 在存 = 字段.存(保存, () => 提交(值.资料, 值.改过的), 不要了);
    // 页面这时没了，也接着存完：不请人再添一次。
    写着的?.忘掉();
    const 成了 = await 在存;
    // The sheet was closed during the save, and there is nothing left to close or to keep a draft
    // for.
    if (!保存.isConnected) return;
    // The draft was dropped when the save began, so a failure has to record it again.
    if (成了) 关闭();
    else 写着的?.记下();
  });
  const 不要了 = 创建面板按钮('次要', 翻译固定文案('取消'), () => {
    关闭();
    // During a save this button only closes the sheet. Running 取消 then could discard the very
    // record that is being stored.
    if (!保存.disabled) 取消?.();
  });
  const 关闭 = 升起面板(根, {
    标题,
    内容: 字段.元素,
    底栏: [字段.错误行, 块('gear-form-buttons', 不要了, 保存)],
    // Draft and page-layer clean-up sits here, so that closing by save and by cancel share it.
    关闭后() {
      写着的?.忘掉();
      埋点页面栈.移除页面层('装备编辑');
      关上了.完成();
    },
  });
  // Registers the page layer only if the content really got attached and no tutorial is running.
  if (字段.元素.isConnected && !教学进行中()) 埋点页面栈.压入页面层('装备编辑', 内部节点表.装备编辑.埋点);
  return { 用法: 字段.用法, 成分: 字段.成分, 保存, 关上了: 关上了.结果 };
}

export type 装备确认界面 = 确认界面 & {
  保存: HTMLButtonElement;
  名称: HTMLInputElement;
  在用: HTMLElement;
  在用选定(值: 使用阶段): void;
  聚焦成分(): void;
  /** 按过的那次保存有了结果，连同离开以后再存的。 */
  存完(): Promise<void>;
  教学钩子: { 提示在用: (() => void) | null };
};

/** 摆在相机结果屏上的表单。`保存前` 答 false 就不存。 */
export function 装备确认表单(
  产品: 装备资料,
  保存操作: (资料: 装备资料 & { usage: 使用阶段 }) => Promise<void>,
  保存前?: () => Promise<boolean>,
): 装备确认界面 {
  const 没有成分 = 双语(
    '还没读到成分表。可以手动填写，也可以先入库、以后再补。',
    'No ingredient list yet. Type it in, or save now and add it later.',
  );
  // The special hint replaces the usual one about order and separators only when the product
  // arrives without ingredients.
  const 字段 = 创建资料字段(产品, 产品.ingredients.length > 0 ? '' : 没有成分);
  let 存好了 = false;
  // Starts resolved, so 存完 called before the first press returns at once.
  let 这次保存 = Promise.resolve();
  let 保存完成: (() => void) | undefined;
  // Choosing a usage also removes the message that asked for it. 表单 is declared later but is read
  // only when a choice is made.
  const 在用 = 创建在用选择(undefined, () => {
    字段.错误行.textContent = '';
    表单.教学钩子.提示在用?.();
  });
  字段.元素.prepend(在用.元素);
  const 保存 = 创建按钮(翻译固定文案('确认入库'), { 大小: '大', 通栏: true });
  保存.onclick = () => {
    // Keeps the promise of the latest press. 存 awaits its own retries, so this covers them as
    // well.
    这次保存 = 存一次();
  };
  const 存一次 = async () => {
    // Both values are read at the press, before 保存前 is awaited, so what is stored is what was on
    // screen then.
    const [值, usage] = [字段.取值(), 在用.取值()];
    // A missing name is dealt with before the usage question. Once stored, further presses do
    // nothing, which prevents the product from being added twice.
    if (!值 || 存好了) return;
    if (!usage) {
      失败反馈();
      字段.错误行.textContent = 双语(
        '先选一下：刚开始用，还是一直在用？',
        'First choose: new to you, or already in use?',
      );
      return 在用.元素.querySelector('button')?.focus();
    }
    // Only an explicit false stops the save; with no hook the result is undefined and saving goes
    // on.
    if ((await 保存前?.()) === false) return;
    if (!(await 字段.存(保存, () => 保存操作({ ...值.资料, usage })))) return;
    存好了 = true;
    // Called only after a successful save, and only if a handler is still set.
    保存完成?.();
  };
  const 表单: 装备确认界面 = {
    元素: 块('kit-card', 字段.元素),
    保存区域: 创建元素('div', { children: [字段.错误行, 保存] }),
    保存,
    名称: 字段.名称,
    在用: 在用.元素,
    在用选定: 在用.选定,
    聚焦成分: () => 字段.成分.focus(),
    存完: () => 这次保存,
    正在保存: () => 保存.disabled,
    提示核对: () => undefined,
    设置保存完成处理(处理) {
      保存完成 = 处理;
    },
    // Drops the completion handler, so a save that finishes after the form is given back no longer
    // calls it.
    归还() {
      保存完成 = undefined;
    },
    教学钩子: { 提示在用: null },
  };
  return 表单;
}
