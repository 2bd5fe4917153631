/*
 * Builds the product detail page in parts: top bar with a manage menu, body, usage choice and
 * footer. The parts draw from the record they are given and send actions out through 详情操作, which
 * reports its own failures, so the buttons here handle only locking and focus. A used_up status
 * changes several parts at once: no finish action, no ingredient prompts, and a restore button in
 * place of edit and use. Reminder blocks and the ingredient line come from one function whose
 * order the body relies on.
 */
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import type { 使用阶段, 装备 } from '../../../toolkit/contracts/api/products';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建卡片, 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 返回先收菜单 } from '../../shell/layers/back-first';
import { 轻触再 } from '../../shell/native/haptics';
import { 停用文案, 创建今日使用按钮, 创建装备图片, 已用完文案 } from './cards';
import type { 搭配提醒 } from './pairing';
import { 缺成分表 } from './rules';
import { 功效文案, 翻译固定文案, 翻译已登记原文 } from './texts';
import { 创建在用选择 } from './usage-switch';

/** 失败都由它们自己说明。 */
export type 详情操作 = {
  返回(): void;
  使用(用了: boolean): Promise<void>;
  改阶段(值: 使用阶段): Promise<void>;
  编辑(聚焦成分: boolean): void;
  补读(选好了: () => void): Promise<void>;
  用完(): Promise<void>;
  恢复(): Promise<void>;
  删除(): Promise<void>;
};

/**
 * Number of ingredients on the short line; a longer list also gets an expandable full one.
 */
const 先露出几样 = 6;

/**
 * Makes one collapsible reminder. The level decides only the wording of the summary and the
 * accessible name; the other product, the advice and the rule version are shown for both kinds.
 */
function 创建提醒块({ level, title, desc, advice, otherAssetName: 那件, ruleVersion }: 搭配提醒): HTMLElement {
  const [标题, 说明] = [翻译已登记原文(title), 翻译已登记原文(desc)];
  const [名称, 概要] =
    level === 'warning'
      ? [双语(`警告 ${标题} 与 ${那件}`, `Warning: ${标题} and ${那件}`), 双语(`注意：${标题}`, `Caution: ${标题}`)]
      : [
          双语(`搭配建议 ${标题} 与 ${那件}`, `Pairing advice: ${标题} and ${那件}`),
          双语(`建议：${标题}`, `Suggestion: ${标题}`),
        ];
  const 依据 = 双语(
    `依据：已确认成分 · 规则 ${ruleVersion} · 成分搭配规则`,
    `Basis: verified ingredients · Rule ${ruleVersion} · Ingredient pairing rules`,
  );
  return 创建元素('details', {
    className: 'gear-pairing',
    'data-level': level,
    ariaLabel: 名称,
    children: [
      创建元素('summary', { children: [概要, 创建线条图标('chevron-down', 18)] }),
      创建元素('p', { children: 双语(`涉及另一件护肤品：${那件}。${说明}`, `Also involves ${那件}. ${说明}`) }),
      创建元素('p', { children: 翻译已登记原文(advice) }),
      创建元素('small', { children: 依据 }),
    ],
  });
}

/**
 * Returns the ingredient line first, then the reminders, then a disclaimer if there are reminders.
 * With 不提资料不足 set and no ingredients the first entry is dropped, so a caller that sets it cannot
 * count on index 0 being the ingredient line.
 */
export function 创建成分与提醒说明(
  { ingredients }: 装备,
  提醒们: readonly 搭配提醒[],
  不提资料不足 = false,
): HTMLElement[] {
  const 成分行 =
    ingredients.length > 0
      ? 创建元素('p', { className: 'gear-ingredients', children: ingredients.slice(0, 先露出几样).join(' · ') })
      : !不提资料不足 &&
        创建元素('p', { children: 翻译固定文案('成分资料不足，暂时无法完整判断；未发现已知规则不代表一定安全。') });
  const 声明 = 翻译固定文案('安全提示不构成诊断。涉及处方药、怀孕备孕、严重不适或持续刺激时，请咨询医生或药师。');
  return [
    成分行,
    ...提醒们.map(创建提醒块),
    提醒们.length > 0 && 创建元素('p', { className: 'gear-disclaimer', children: 声明 }),
  ].filter((元素) => 元素 !== false);
}

/**
 * Creates the manage button and draws its menu into 容器. The container's content is itself the open
 * state, so emptying it is what closes the menu.
 */
function 创建管理按钮(
  容器: HTMLElement,
  项们: readonly (readonly [文字: string, 做: () => Promise<void>, 类名?: string])[],
) {
  const 收起 = () => {
    容器.replaceChildren();
    按钮.ariaExpanded = 'false';
    // The focused menu item has just been removed, so focus goes back to the button that opened
    // it.
    按钮.focus();
  };
  const 展开 = () => {
    // Keeps the menu shut while an earlier action is still running.
    if (按钮.ariaBusy) return;
    const 按钮们 = 项们.map(([children, 做, 类名 = '']) =>
      创建元素('button', {
        role: 'menuitem',
        className: `kit-row ${类名}`,
        children,
        onclick: 轻触再(async () => {
          // Closes first so the menu is gone before the action opens a dialog or leaves the page.
          // The busy mark then stays until 做 resolves, which relies on the action handling its own
          // failures.
          收起();
          按钮.ariaBusy = 'true';
          await 做();
          按钮.ariaBusy = null;
        }),
      }),
    );
    const onkeydown = (事件: KeyboardEvent) => {
      if (事件.key === 'Escape') 收起();
      else if (/^Arrow(Up|Down)$/.test(事件.key)) 按钮们.find((项) => 项 !== 事件.target)?.focus();
      else return;
      // Reached only for Escape and the arrows; other keys return earlier and keep their normal
      // effect.
      事件.preventDefault();
    };
    const 菜单 = 创建元素('div', { className: 'gear-manage-menu', role: 'menu', onkeydown, children: 按钮们 });
    容器.append(
      创建元素('button', {
        className: 'gear-manage-scrim',
        ariaLabel: 翻译固定文案('返回'),
        onclick: 收起,
      }),
      菜单,
    );
    返回先收菜单(菜单, 收起);
    按钮.ariaExpanded = 'true';
    // Focus can move only once the menu has been appended, as a detached button cannot take it.
    按钮们[0]?.focus();
  };
  const 按钮 = 创建按钮(双语('管理', 'Manage'), {
    种类: '安静',
    大小: '小',
    ariaHasPopup: 'menu',
    ariaExpanded: 'false',
    // Opening goes through 轻触再, while closing calls 收起 directly.
    onclick: () => (容器.hasChildNodes() ? 收起() : 轻触再(展开)()),
  });
  return 按钮;
}

export function 创建详情顶栏(已用完: boolean, 操作: 详情操作): HTMLElement {
  const 容器 = 创建元素('div');
  // A finished product cannot be finished again, so only deletion remains in its menu.
  const 管理 = 创建管理按钮(容器, [
    ...(已用完 ? [] : [[双语('这瓶用完了', 'Finished this one'), 操作.用完] as const]),
    [翻译固定文案('删除装备'), 操作.删除, 'gear-manage-danger'],
  ]);
  const 顶栏 = 创建顶栏({ 标题: 翻译固定文案('装备详情'), 返回: 操作.返回, 右侧: 管理 });
  return 块('gear-detail-bar', 顶栏, 容器);
}

const 一节 = (标题: string, 内容: 子内容, 轻重?: 'warning') =>
  创建卡片([创建元素('h3', { children: 标题 }), 内容], { className: 'gear-section', 'data-level': 轻重 });

/**
 * Offers photographing the list, where a remote service exists, and typing it in, which opens the
 * editor with the ingredient field requested.
 */
function 创建补成分按钮(操作: 详情操作): HTMLElement {
  const 拍 = 创建按钮([创建线条图标('camera', 18), 双语('拍成分表', 'Snap the list')], { 大小: '小' });
  拍.onclick = 轻触再(async () => {
    if (拍.ariaBusy) return;
    // The button turns busy only when 补读 calls back, so backing out before that never shows it as
    // working. The mark is cleared once the whole reading ends.
    await 操作.补读(() => {
      拍.ariaBusy = 'true';
    });
    拍.ariaBusy = null;
  });
  const 填 = 创建按钮(翻译固定文案('手动填写'), { 种类: '次要', 大小: '小', onclick: 轻触再(() => 操作.编辑(true)) });
  return 块('gear-buttons', 有远端服务 && 拍, 填);
}

/** `停用原因` 说了先别用，就不再教人怎么用。 */
export function 创建详情正文(
  一件: 装备,
  提醒们: readonly 搭配提醒[],
  操作: 详情操作,
  停用原因: string | null = null,
): HTMLElement {
  const { name, brand, role, instructions, ingredients } = 一件;
  const 已用完 = 一件.status === 'used_up';
  // Taking the first entry as the ingredient line is valid because the third argument is left out:
  // even with no ingredients a notice fills that place, and the rest are reminders with their
  // disclaimer.
  const [成分行, ...提醒] = 创建成分与提醒说明(一件, 提醒们);
  // Six ingredients already fit on the short line and give no extra section; with nine, the line
  // shows six and this lists all nine.
  const 全部成分 =
    ingredients.length > 先露出几样 &&
    创建元素('details', {
      className: 'gear-all-ingredients',
      children: [
        创建元素('summary', {
          children: 双语(`全部 ${ingredients.length} 种成分`, `All ${ingredients.length} ingredients`),
        }),
        创建元素('p', { children: ingredients.join(双语('、', ', ')) }),
      ],
    });
  // Sections appear only when they have content. A pause reason comes before the reminders and
  // suppresses the usage text, and the buttons for adding ingredients need both a missing list and
  // a product still in use.
  return 块(
    'gear-detail',
    创建装备图片(一件, true),
    块(
      'gear-detail-name',
      创建元素('h2', { children: name }),
      创建元素('p', { children: [brand, 功效文案(role)].filter(Boolean).join(' · ') }),
      已用完 && 创建元素('span', { className: 'kit-chip', children: 已用完文案(一件) }),
    ),
    停用原因 && 一节(停用文案(), 创建元素('p', { children: 停用原因 }), 'warning'),
    提醒.length > 0 && 一节(双语('搭配提醒', 'Pairing reminders'), 提醒),
    一节(翻译固定文案('成分'), [成分行, 全部成分, 缺成分表(一件) && !已用完 && 创建补成分按钮(操作)]),
    instructions && !停用原因 && 一节(翻译固定文案('用法'), 创建元素('p', { children: instructions })),
  );
}

export function 创建详情在用(一件: 装备, 操作: 详情操作): HTMLElement {
  const 在用 = 创建在用选择(一件.usage, (值) => {
    if (值 === 一件.usage) return;
    // Locks the choice before handing the value on, so a second pick cannot overlap the first.
    // Picking the current value returns above and leaves it unlocked.
    在用.禁用(true);
    void 操作.改阶段(值);
  });
  return 创建卡片(在用.元素, { className: 'gear-section' });
}

export function 创建详情底栏(一件: 装备, 操作: 详情操作): HTMLElement {
  // The explicit type is needed because the button refers to itself inside its own initializer.
  // The last callback does nothing, since 操作.恢复 explains its own failure.
  const 恢复: HTMLButtonElement = 创建按钮(双语('放回护肤架', 'Put it back on the shelf'), {
    大小: '大',
    onclick: 轻触再(() => 以忙碌状态执行(恢复, 翻译固定文案('保存中…'), 操作.恢复, () => undefined)),
  });
  // Wrapped in a function so that these buttons are built only for a product that is not used up.
  const 在架上的 = () => [
    创建按钮(翻译固定文案('编辑'), {
      种类: '次要',
      大小: '大',
      className: 'gear-secondary',
      ariaLabel: 双语(`编辑护肤品 ${一件.name}`, `Edit product ${一件.name}`),
      onclick: 轻触再(() => 操作.编辑(false)),
    }),
    创建今日使用按钮(一件, 操作.使用),
  ];
  return 提示停在上面(块('gear-footer gear-buttons', 一件.status === 'used_up' ? 恢复 : 在架上的()));
}
