/*
 * Builds the visual pieces the dashboard pages are made of: tags, hints, metric cards, panels,
 * bars and tables. The builders are layered, with small ones returning elements that larger ones
 * wrap, for example a metric card inside a card row or a data table inside a horizontal scroller.
 * They keep no state; a page draws again by calling them with new data. The looks come from class
 * names that 套件样式 defines, so a class renamed here must be renamed there too.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import { 滚动容器 } from '../../toolkit/scroll-container';
import { 双语 } from '../../toolkit/texts/pair';
import { 后台文案, 翻译固定文案 } from '../texts';
import { 创建按钮, 创建链接按钮, type 动作, 块, 字 } from './controls';
import { 占比文案, 计数文案, 错误文案 } from './formats';

/**
 * The keys double as CSS classes: 套件样式 colours .ds-src.event, .ds-src.biz and .ds-src.snap
 * differently.
 */
type 来源种类 = 'event' | 'biz' | 'snap';
const 来源名称 = { event: ['事件', 'Events'], biz: ['业务表', 'Business table'], snap: ['快照', 'Snapshot'] } as const;
export const 创建来源标签 = (种类: 来源种类) => 字(`ds-src ${种类}`, 双语(来源名称[种类][0], 来源名称[种类][1]));

/**
 * These are class names as well. 'on' and 'ok' share one colour, while 'mute' has no rule of its
 * own in 套件样式 and keeps the grey base look.
 */
export type 色调 = 'warn' | 'on' | 'ok' | 'err' | 'block' | 'mute' | 'info';
export const 创建状态标签 = (文字: 子内容, 色调: 色调 = 'mute') => 字(`ds-tag ${色调}`, 文字);

export const 创建待定提示 = (文字: string) => 创建元素('p', { className: 'ds-pending', children: 文字 });
export const 创建说明行 = (文字: string) => 创建元素('p', { className: 'ds-hint', children: 文字 });
export const 创建加载占位 = () => 创建元素('p', { className: 'ds-pending loading', children: 后台文案('正在读取') });
/**
 * role="alert" makes screen readers announce the error as soon as it is inserted.
 */
export const 创建错误行 = (错误: unknown) =>
  创建元素('p', { className: 'status error', role: 'alert', children: 错误文案(错误) });

/**
 * Shows the message of an Error when it has one, otherwise the general retry text, next to a
 * button that runs 重试.
 */
export function 创建读取失败块(错误: unknown, 重试: 动作): HTMLElement {
  const 文字 = 错误文案(错误, 双语('数据读取失败，请重试。', 'Could not load the data. Please try again.'));
  const children = [创建元素('p', { children: 文字 }), 创建按钮(翻译固定文案('重试'), 重试)];
  return 创建元素('div', { className: 'ds-failed', role: 'alert', children });
}

export type 指标卡 = { 标题: string; 值: 子内容; 说明?: string | string[] };
/**
 * 说明 may be one string or several. Wrapping it in an array and flattening once turns 'a' into
 * ['a'] and leaves ['a', 'b'] as two lines; without it there are no note lines.
 */
export const 创建指标卡 = ({ 标题, 值, 说明 = [] }: 指标卡) =>
  块(
    'ds-card',
    块('ds-card-label', 标题),
    块('ds-card-value', 值),
    [说明].flat().map((行) => 块('ds-card-note', 行)),
  );

/**
 * One column per card unless told otherwise. minmax(0, 1fr) lets a column shrink below the width
 * of its content. On screens up to 900px the stylesheet overrides this inline value with two
 * columns.
 */
export const 创建卡片行 = (卡片们: HTMLElement[], 列数 = 卡片们.length) =>
  创建元素('div', {
    className: 'ds-cards',
    style: { gridTemplateColumns: `repeat(${列数}, minmax(0, 1fr))` },
    children: 卡片们,
  });
export const 创建指标卡组 = (卡片们: 指标卡[], 列数 = 卡片们.length) => 创建卡片行(卡片们.map(创建指标卡), 列数);

export const 创建小指标 = (标签: string, 值: 子内容, 单位?: string) =>
  块('', 块('ds-kv-l', 标签), 块('ds-kv-n', 值, 单位 && 创建元素('small', { children: 单位 })));

export type 面板头 = { 标题: 子内容; 来源?: 来源种类[]; 口径?: string; 操作?: 子内容 };
/**
 * 口径 and 操作 are compared with undefined rather than tested for truth, so an empty 口径 string still
 * gets its span.
 */
const 创建面板头 = ({ 标题, 来源 = [], 口径, 操作 }: 面板头) =>
  块(
    'ds-panel-head',
    创建元素('h2', { children: [标题, 来源.map(创建来源标签)] }),
    口径 !== undefined && 字('ds-panel-scope', 口径),
    操作 !== undefined && 块('ds-row ds-end', 操作),
  );

export const 创建面板 = (...children: 子内容[]) => 创建元素('section', { className: 'ds-panel', children });
export const 创建数据面板 = (头: 面板头, 内容: 子内容) => 创建面板(创建面板头(头), 内容);
/**
 * The message is wrapped in an Error because 错误文案 reads text from Error instances only; a bare
 * string would be replaced by the general failure text.
 */
export const 创建失败面板 = (标题: string, 消息: string) => 创建数据面板({ 标题 }, 创建错误行(new Error(消息)));
/**
 * '' gives two equal columns and 'g12' gives a 2:1 split; both fall back to a single column on
 * narrow screens.
 */
export const 创建面板网格 = (变体: '' | 'g12', 内容: 子内容) => 块(`ds-grid ${变体}`, 内容);

export function 创建数字面板(
  { 详情, ...头 }: 面板头 & { 详情?: { 文字: string; 打开: 动作 } },
  数字们: { 标签: string; 值: 子内容; 单位?: string }[],
  提示?: string,
  附加?: 子内容,
): HTMLElement {
  // 操作 is written after the spread, so the link built from 详情 takes the place of any 操作 in the
  // head. Without 详情 it is undefined and the head leaves that block out.
  return 创建数据面板({ ...头, 操作: 详情 && 创建链接按钮(详情.文字, 详情.打开) }, [
    块(
      'ds-kv',
      数字们.map(({ 标签, 值, 单位 }) => 创建小指标(标签, 值, 单位)),
    ),
    附加,
    提示 !== undefined && 创建说明行(提示),
  ]);
}

export type 跳转 = (组键: 'growth' | 'usage' | 'ai', 标签键: string) => unknown;
/**
 * The whole card is a button, and its texts are spans because a button may not contain block
 * elements such as div. The group is fixed to 'usage'; the caller picks the tab.
 */
export const 创建使用入口卡 = (标签: string, 说明: string, 标签键: string, 跳转: 跳转) =>
  创建元素('button', {
    className: 'ds-card',
    children: [字('ds-card-label', 标签), 字('ds-card-note', 说明)],
    onclick: () => void 跳转('usage', 标签键),
  });

/**
 * Clamps to 0–100% and avoids dividing by zero: 30 of 120 gives 25%, 150 of 100 gives 100%, -5 of
 * 100 gives 0%, and a maximum of 0 gives 0%.
 */
const 宽度 = (值: number, 最大: number) => `${最大 > 0 ? Math.min(100, Math.max(0, (值 / 最大) * 100)) : 0}%`;
export const 创建横条轨道 = (值: number, 最大: number) =>
  块('ds-hbar-track', 创建元素('div', { className: 'ds-hbar-fill', style: { width: 宽度(值, 最大) } }));

/**
 * The row itself is display: contents, so its three children become cells of the three-column grid
 * that 创建横条列表 provides. Adding or removing a child would shift the cells of the rows that follow.
 */
export const 创建横条 = (标签: string, 值: number, 最大: number, 值文字: string, 附注?: string) =>
  块(
    'ds-hbar',
    字('', 标签),
    创建横条轨道(值, 最大),
    字('ds-hbar-value', 值文字, 附注 && 创建元素('em', { children: 附注 })),
  );
export const 创建横条列表 = (行们: HTMLElement[]) => 块('ds-bars', 行们);

/**
 * 占比文案 serves as both the label and the CSS width, so its result has to remain a valid percentage.
 * 1 of 3 gives the text "1 · 33.3%" and a width of 33.3%; a total of 0 gives 0%.
 */
export const 创建进度行 = (标签: string, 数: number, 总数: number) =>
  块(
    'progress-row',
    字('', 标签),
    块('progress', 创建元素('div', { className: 'progress-fill', style: { width: 占比文案(数, 总数) } })),
    字('ds-hbar-value', `${计数文案(数)} · ${占比文案(数, 总数)}`),
  );

export type 表列 = string | { 标题: 子内容; 靠右?: boolean };
export const 靠右 = (标题: string): 表列 => ({ 标题, 靠右: true });

/**
 * Alignment belongs to the column and is looked up by position for the header and the body cells.
 * A row with more cells than there are columns still renders, with the surplus cells left-aligned.
 */
export function 创建数据表(列们: 表列[], 行们: 子内容[][]): HTMLTableElement {
  const 各列 = 列们.map((列) => (typeof 列 === 'string' ? { 标题: 列, 靠右: false } : 列));
  const 对齐 = (序: number) => (各列[序]?.靠右 ? 'right' : '');
  const 表头 = 各列.map(({ 标题 }, 序) => 创建元素('th', { scope: 'col', className: 对齐(序), children: 标题 }));
  const 一行 = (格们: 子内容[]) =>
    创建元素('tr', { children: 格们.map((children, 序) => 创建元素('td', { className: 对齐(序), children })) });
  return 创建元素('table', {
    className: 'ds-table',
    children: [
      创建元素('thead', { children: 创建元素('tr', { children: 表头 }) }),
      创建元素('tbody', { children: 行们.map(一行) }),
    ],
  });
}

export const 表的各行 = (表: HTMLTableElement): HTMLTableRowElement[] => [...(表.tBodies[0]?.rows ?? [])];

export function 创建横向滚动表(内容: HTMLElement): 滚动容器 {
  const 容器 = new 滚动容器({ 方向: 'horizontal' });
  容器.className = 'ds-scroll';
  // Makes the scrolling element focusable, so that a wide table can be scrolled from the keyboard.
  容器.获得滚动元素().tabIndex = 0;
  容器.append(内容);
  return 容器;
}

export const 创建表格 = (列们: 表列[], 行们: 子内容[][]) => 创建横向滚动表(创建数据表(列们, 行们));

/**
 * The button in the first cell does nothing itself, because the click reaches the row and runs 点击
 * there; giving the button the action too would run it twice.
 */
export function 创建可点击表格(列们: 表列[], 行们: { 单元格: 子内容[]; 点击: 动作; 选中?: boolean }[]): HTMLElement {
  // 第一格是按钮，键盘也点得到；它的点击冒泡给整行。
  const 表 = 创建数据表(
    列们,
    行们.map(({ 单元格: [第一格, ...其余] }) => [创建链接按钮(第一格, () => undefined), ...其余]),
  );
  // Table rows and 行们 are paired by index, which holds because 创建数据表 makes one body row per entry
  // and keeps their order.
  for (const [序, 行] of 表的各行(表).entries()) {
    行.className = 行们[序]?.选中 ? 'click sel' : 'click';
    行.onclick = () => void 行们[序]?.点击();
  }
  return 创建横向滚动表(表);
}

/** 一行正文，下面一行小字。 */
export const 两行 = (正文: 子内容, 小字: 子内容): 子内容 => [正文, 字('ds-sub', 小字)];
/**
 * A nickname is shown with the ID below it. Without one the ID stands alone, and when both are
 * empty a dash fills the cell.
 */
export const 用户格 = (昵称: string, 编号: string): 子内容 => (昵称 ? 两行(昵称, `ID ${编号}`) : 编号 || '—');
