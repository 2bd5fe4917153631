/*
 * Builds the shelf's visual pieces: product image, today's-use button, product card,
 * pending-recognition card and the collapsible used-up section. The functions take records and
 * callbacks, return elements and store nothing themselves. Saving, opening and deleting are left
 * to the callbacks. The image and the use button are shared with the detail page.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 双语, 英文单复数 } from '../../../toolkit/texts';
import { 类别配图 } from '../../protocol/guide/pictures';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import type { 搭配提醒 } from './pairing';
import { 用了几天, 缺成分表 } from './rules';
import { 功效文案, 翻译固定文案, 补剂文案 } from './texts';

/**
 * Picks between a real photo and a captioned placeholder. Without imageUrl it uses a category
 * picture, chosen by role for skincare and fixed for other types; with one, the last callback
 * supplies a placeholder for a photo that fails to load.
 */
export function 创建装备图片({ imageUrl, name, type, role }: 装备, 详情 = false): HTMLElement {
  const 空框 = (图: Element, 文字: string) =>
    创建元素('span', {
      className: `gear-image gear-image-empty${详情 ? ' gear-detail-photo' : ''}`,
      children: [图, 创建元素('small', { children: 文字 })],
    });
  if (!imageUrl) {
    const src = type === 'skincare' ? 类别配图(role, 素材地址('计划类别', '护肤')) : 素材地址('计划类别', '补剂');
    // The alt text is empty because the caption beside the picture already says there is no photo.
    return 空框(创建元素('img', { src, alt: '' }), 翻译固定文案('暂无产品照片'));
  }
  const 图 = 创建元素('img', { className: 详情 ? 'gear-detail-photo' : 'gear-image', alt: name });
  设置API图片地址(图, imageUrl, '', () => 空框(创建线条图标('image', 32), 翻译固定文案('图片加载失败')));
  return 图;
}

/** 自己不变样子：存好以后整张卡会重画。 */
export function 创建今日使用按钮(
  { usedToday, name }: 装备,
  切换: (用了: boolean) => Promise<void>,
  样子: '文字' | '勾选' = '文字',
): HTMLButtonElement {
  // The label names the action a tap will perform, while ariaPressed reports the present state. In
  // the 勾选 style the check icon is there in both states; in the 文字 style it appears only once
  // used.
  const 按钮 = 创建元素('button', {
    className: 样子 === '勾选' ? 'kit-icon-button gear-check' : 'kit-button kit-primary kit-large gear-use',
    ariaLabel: `${翻译固定文案(usedToday ? '撤销今天已使用' : '标记今天已使用')} ${name}`,
    ariaPressed: String(usedToday),
    children: [
      (样子 === '勾选' || usedToday) && 创建线条图标('check', 16, 3),
      样子 === '文字' && 翻译固定文案(usedToday ? '今日已用' : '标记已用'),
    ],
    // 不用 disabled：那会把键盘的焦点弄丢。
    async onclick() {
      // The busy mark doubles as the lock: a second tap while 切换 is pending returns here, so one
      // tap sends one change.
      if (按钮.ariaBusy) return;
      按钮.ariaBusy = 按钮.ariaDisabled = 'true';
      // finally unlocks the button whether the change succeeded, failed or was declined in a
      // dialog.
      await 切换(!usedToday).finally(() => {
        按钮.ariaBusy = 按钮.ariaDisabled = null;
      });
    },
  });
  return 按钮;
}

/** 孕期不能用的。 */
export const 停用文案 = () => 双语('先停用', 'Paused');

/**
 * Shows one product with its open button, today's check and, when needed, a reminder button. 停用
 * overrides the pairing reminders in both colour level and text.
 */
export function 创建装备卡片(
  一件: 装备,
  提醒们: readonly 搭配提醒[],
  使用: (用了: boolean) => Promise<void>,
  打开: () => void,
  停用 = false,
): HTMLElement {
  const { name, type, role } = 一件;
  const 没写的 = type === 'supplement' ? 补剂文案() : 翻译固定文案('功效待补充');
  // A missing ingredient list wins over the role text; after that an empty role falls back to the
  // wording for its type.
  const 功效 = 缺成分表(一件) ? 翻译固定文案('这周先不排') : 功效文案(role) || 没写的;
  // One reminder at warning level is enough to raise the whole button: three reminders with one
  // warning give 'warning' and the count 3. Without a warning the level is 'caution', unless the
  // product is paused. It opens the same page as the card.
  const 提醒按钮 = () =>
    创建元素('button', {
      className: 'gear-warning',
      'data-level': 停用 || 提醒们.some(({ level }) => level === 'warning') ? 'warning' : 'caution',
      onclick: 轻触再(打开),
      children: 停用 ? 停用文案() : 双语(`搭配提醒 · ${提醒们.length} 项`, `Pairing reminders · ${提醒们.length}`),
    });
  return 创建元素('article', {
    className: 'kit-card gear-card',
    ariaLabel: 双语(`护肤品 ${name}`, `Gear ${name}`),
    children: [
      创建元素('button', {
        className: 'gear-card-open',
        ariaLabel: 双语(`查看护肤品 ${name}`, `View product ${name}`),
        onclick: 轻触再(打开),
        children: [
          创建装备图片(一件),
          创建元素('span', { className: 'gear-card-title', children: name }),
          创建元素('span', { className: 'gear-card-role', children: 功效 }),
        ],
      }),
      缺成分表(一件) &&
        创建元素('span', {
          className: 'gear-card-dot',
          role: 'img',
          ariaLabel: 双语('还没拍到成分表', 'No ingredient list yet'),
        }),
      创建今日使用按钮(一件, 使用, '勾选'),
      (停用 || 提醒们.length > 0) && 块('gear-card-actions', 提醒按钮()),
    ],
  });
}

/**
 * Shows a record that is not on the shelf yet. While recognizing there are no buttons; pending
 * offers confirm and cancel, failed offers retake and cancel.
 */
export function 创建待确认装备卡(记录: 装备, 确认: () => void, 重拍: () => void, 取消: () => void): HTMLElement {
  const { status, name, imageUrl } = 记录;
  const 图 = 创建元素('img', { alt: 翻译固定文案('待确认装备照片'), src: 素材地址('清单', '相机') });
  // The camera picture is set first and its address is passed along as the third argument, so
  // something is visible before the product photo is applied.
  if (imageUrl) 设置API图片地址(图, imageUrl, 图.src);
  // A status other than recognizing or pending gets the failure wording.
  const 状态 =
    status === 'recognizing'
      ? 翻译固定文案('Mirvo 正在识别产品与关键成分…')
      : 翻译固定文案(status === 'pending' ? '识别完成，请确认后入库' : '识别失败，请重新拍摄');
  const 按钮们 = [
    status === 'pending' && 创建按钮(翻译固定文案('确认信息'), { 大小: '小', onclick: 轻触再(确认) }),
    status === 'failed' && 创建按钮(翻译固定文案('重新拍照'), { 大小: '小', 种类: '次要', onclick: 轻触再(重拍) }),
    创建按钮(翻译固定文案('取消'), { 大小: '小', 种类: '安静', onclick: 取消 }),
  ];
  return 创建元素('article', {
    className: 'gear-pending',
    ariaLabel: 双语(`识别中的护肤品 ${name}`, `Product being identified: ${name}`),
    children: [
      图,
      创建元素('div', {
        children: [
          name && 创建元素('b', { children: name }),
          创建元素('p', { children: 状态 }),
          status !== 'recognizing' && 块('gear-pending-actions', 按钮们),
        ],
      }),
    ],
  });
}

export function 已用完文案(一件: 装备): string {
  const 天 = 用了几天(一件);
  return 双语(`已用完 · 用了 ${天} 天`, `Used up · ${天} ${英文单复数(天, 'day', 'days')}`);
}

/**
 * Draws the toggle and the list of finished products. 展开 sets only the starting state; later
 * changes are reported through 展开变了, so the caller can pass the state back in when it draws again.
 */
export function 创建已用完区域(
  装备们: readonly 装备[],
  展开: boolean,
  展开变了: (展开: boolean) => void,
  打开: (一件: 装备) => void,
): HTMLElement {
  const 一行 = (一件: 装备) =>
    创建元素('button', {
      className: 'kit-row gear-used-row',
      ariaLabel: 双语(`查看已用完的护肤品 ${一件.name}`, `View used-up product ${一件.name}`),
      onclick: 轻触再(() => 打开(一件)),
      children: [
        创建元素('span', { className: 'gear-used-thumb', children: 创建装备图片(一件) }),
        创建元素('span', {
          className: 'kit-row-text gear-used-text',
          children: [一件.name, 创建元素('small', { children: 已用完文案(一件) })],
        }),
        创建线条图标('chevron-right', 18),
      ],
    });
  // The rows are built even when collapsed, so opening merely flips hidden.
  const 列表 = 创建元素('div', { className: 'kit-card gear-used-list', hidden: !展开, children: 装备们.map(一行) });
  const 开关 = 创建元素('button', {
    className: 'kit-row gear-used-toggle',
    ariaExpanded: String(展开),
    children: [双语(`已用完（${装备们.length}）`, `Used up (${装备们.length})`), 创建线条图标('chevron-down', 20)],
    onclick: 轻触再(() => {
      列表.hidden = !列表.hidden;
      开关.ariaExpanded = String(!列表.hidden);
      展开变了(!列表.hidden);
      // Scrolling has to follow the unhiding, because a hidden element has no position to scroll
      // to. An empty list has no first child and is skipped.
      if (!列表.hidden) 列表.firstElementChild?.scrollIntoView({ block: 'center' });
    }),
  });
  return 创建元素('section', { className: 'gear-used-group', children: [开关, 列表] });
}
