/*
 * Builds the separate pieces of the shelf page: header, category tabs, footer, empty state and two
 * notices. Each function returns a fresh element and reports taps through the callbacks it was
 * given, so the caller keeps the state and decides when to rebuild. Whether a remote service
 * exists changes the add wording, the icons and which choices are offered.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 装备, 装备类型 } from '../../../toolkit/contracts/api/products';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语, 英文单复数 } from '../../../toolkit/texts';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮, 创建返回按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建品牌字标 } from '../../shell/kit/wordmark';
import { 轻触再 } from '../../shell/native/haptics';
import { 缺成分表 } from './rules';
import { 翻译固定文案, 翻译项目词条 } from './texts';

/** 没有服务就认不了照片，只能手动填。 */
const 添加文案 = () => (有远端服务 ? 翻译项目词条('拍照添加装备') : 双语('手动添加', 'Add by hand'));

export function 创建装备页头(返回: () => void): HTMLElement {
  // The order matters: the stylesheet enlarges the third picture to 68px, which is the 绒豆 one. The
  // pictures have empty alt text because their container carries one label for the whole group.
  const 图们 = [
    素材地址('说明书', '洁面'),
    素材地址('清单', '面霜'),
    素材地址('绒豆', '坐着'),
    素材地址('计划类别', '护肤'),
  ];
  return 块(
    'gear-header',
    创建返回按钮(返回),
    创建元素('div', {
      children: [创建品牌字标('90px', '页面'), 创建元素('h1', { children: 翻译固定文案('装备库') })],
    }),
    创建元素('div', {
      className: 'gear-shelf-art',
      role: 'img',
      ariaLabel: 翻译项目词条('装备角色说明'),
      children: 图们.map((src) => 创建元素('img', { src, alt: '' })),
    }),
  );
}

/**
 * The pressed state is fixed when the tabs are built, so a switch shows only after the caller
 * builds them again with the new type. Tapping the current tab still calls 选了.
 */
export function 创建装备分类页签(当前: 装备类型, 选了: (类型: 装备类型) => void): HTMLElement {
  const 页签 = (类型: 装备类型, children: string) =>
    创建元素('button', {
      'data-focus': 类型,
      ariaPressed: String(类型 === 当前),
      onclick: () => 选了(类型),
      children,
    });
  return 创建元素('div', {
    className: 'gear-tabs',
    role: 'group',
    ariaLabel: 翻译项目词条('装备分类'),
    children: [页签('skincare', 翻译项目词条('护肤品')), 页签('supplement', 翻译项目词条('营养补充剂'))],
  });
}

/** 在做计划的半路上，“继续”排在添加的旁边。 */
export function 创建装备底栏(添加: () => void, 继续: HTMLElement | null): HTMLElement {
  const 按钮 = 创建按钮([创建线条图标(有远端服务 ? 'image' : 'plus', 21), 添加文案()], {
    className: 'gear-primary',
    大小: '大',
    onclick: 轻触再(添加),
  });
  // Becomes false without a service. The footer has one place below the add button, and 继续 takes
  // it ahead of this explanation.
  const 说明 = 有远端服务 && 创建元素('small', { children: 翻译项目词条('装备添加说明') });
  return 提示停在上面(块('gear-footer', 按钮, 继续 ?? 说明));
}

/**
 * With a service there are two tiles, album first. Without one only the second remains, and it
 * calls 相机 even though its label then speaks of adding by hand. Being the last child, it gets the
 * filled look in either case.
 */
export function 创建装备空状态(类型: 装备类型, 相册: () => void, 相机: () => void): HTMLElement {
  const 方块 = (图标: Element, 文字: string, 做: () => void) =>
    创建元素('button', { onclick: 轻触再(做), children: [图标, 文字] });
  return 创建元素('section', {
    className: 'gear-empty',
    children: [
      块(
        'gear-empty-illustration',
        有远端服务 && 方块(创建线条图标('image', 30), 双语('从相册选图', 'Choose from album'), 相册),
        方块(创建线条图标('plus', 26), 添加文案(), 相机),
      ),
      创建元素('h2', { children: 翻译项目词条(类型 === 'skincare' ? '首件护肤品' : '首件补充剂') }),
      有远端服务 && 创建元素('p', { children: 翻译项目词条('装备空状态说明') }),
    ],
  });
}

/**
 * Returns null when there is nothing to report, so the caller must handle having no notice.
 */
export function 创建缺成分表提示(
  类型: 装备类型,
  装备们: readonly 装备[],
  去补: (一件: 装备) => void,
): HTMLElement | null {
  // Supplements are never checked here; their list is empty and the notice disappears.
  const 缺的 = 类型 === 'skincare' ? 装备们.filter(缺成分表) : [];
  // The text counts all of them, but the button opens just the first. With three skincare products
  // of which the second and third lack a list, it says 2 and passes the second to 去补.
  const [头一件] = 缺的;
  if (!头一件) return null;
  const 文字 = 双语(
    `${缺的.length} 件还没拍到成分表，这周先不排进计划`,
    `${缺的.length} ${英文单复数(缺的.length, 'product has', 'products have')} no ingredient list yet, left out of this week's plan`,
  );
  return 创建元素('div', {
    className: 'gear-notice gear-notice-amber',
    role: 'status',
    children: [
      创建元素('span', { children: 文字 }),
      创建按钮(翻译固定文案('去补'), { 种类: '安静', 大小: '小', onclick: 轻触再(() => 去补(头一件)) }),
    ],
  });
}

export function 创建加载错误(文字: string, 重试: () => Promise<void>): HTMLElement {
  // The click handler needs the button itself to show it as busy. It can refer to the constant
  // because it runs only after the assignment.
  const 按钮: HTMLButtonElement = 创建按钮(翻译固定文案('重新加载'), {
    种类: '安静',
    大小: '小',
    onclick: () => 以忙碌状态执行(按钮, '', 重试, () => undefined),
  });
  return 创建元素('div', {
    className: 'gear-notice gear-notice-red',
    role: 'alert',
    children: [创建元素('span', { children: 文字 }), 按钮],
  });
}
