/*
 * Draws one day of the plan: the date strip, a summary with progress and gift box, then the tasks,
 * grouped when the guide has task details. Everything is built from 协议日参数, and changes leave
 * through its callbacks. The exception is folding a group, which alters the existing elements in
 * place and is remembered in 收起的组 until the session resets.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 任务组, 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 加说明, 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触反馈, 选中反馈 } from '../../shell/native/haptics';
import { 监听会话重置 } from '../../shell/session/signals';
import { type 交代, 数交代 } from '../check-in/day-complete';
import { 第几天文案 } from '../preview/texts';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import { 创建日期条, 创建翻页, type 日子 } from './day-switch';
import { 创建礼盒, type 礼盒参数 } from './gift-box';
import { 组图标, 组标题, 组计数, 组颜色 } from './group-texts';
import { type 一组任务, type 任务说明表, 排成组 } from './groups';
import { 创建约定占位卡 } from './task-card';

export type 分组配置 = {
  元数据: 任务说明表;
  每周约定: readonly string[];
};

/**
 * 是否完成 and 标了没做 are separate answers: a task marked as not done is accounted for without counting
 * as done.
 */
export type 协议日参数 = {
  协议id: string;
  日序号: number;
  日子们: readonly 日子[];
  任务组: readonly 协议任务项[];
  /** 说明书里没有任务资料时为 null：那时不分组。 */
  分组: 分组配置 | null;
  是否完成: (任务: 协议任务项) => boolean;
  标了没做: (任务: 协议任务项) => boolean;
  创建任务卡: (任务: 协议任务项) => HTMLElement;
  /** 练习里是 null：不去读真的盒子。 */
  礼盒: Pick<礼盒参数, '用户id' | '导航' | '宿主' | '重新渲染'> | null;
  未来: boolean;
  切换日期: (日序号: number) => void;
  整组完成: (任务们: readonly 协议任务项[]) => void;
};

/** 收起来的组；换页面实例也记得。 */
const 收起的组 = new Set<string>();
监听会话重置(() => 收起的组.clear());

export function 渲染协议日(参数: 协议日参数): HTMLElement {
  const { 日序号, 日子们, 任务组, 分组, 创建任务卡, 切换日期 } = 参数;
  // 当天 is declared further down, so it is passed as a function and read only when a day is
  // pressed.
  const 翻页 = 创建翻页(() => 当天, 日序号, 切换日期);
  const 内容 = 分组
    ? 块(
        'protocol-groups',
        排成组(任务组, 分组.元数据, 分组.每周约定).map((一组) => 创建组(参数, 一组)),
      )
    : 创建元素('div', { className: 'protocol-tasks', children: 任务组.map(创建任务卡) });
  const 当天 = 块('protocol-day-sheet', [创建小结(参数), 任务组.length > 0 ? 内容 : 创建空日()]);
  return 创建元素('section', {
    className: 'protocol-day',
    'data-day': String(日序号),
    children: [创建日期条(日子们, 日序号, (去哪天) => void 翻页(去哪天)), 当天],
  });
}

function 创建小结(参数: 协议日参数): HTMLElement {
  const { 日序号, 日子们, 礼盒, 未来 } = 参数;
  // The whole 参数 is handed over because it carries the functions that judge a single task.
  const 交代 = 数交代(参数.任务组, 参数);
  const { 完成, 总数 } = 交代;
  // True once no task is left open, even if some were marked as not done. An empty day does not
  // qualify.
  const 如实标完 = 总数 > 0 && 交代.待交代 === 0;
  const 是今天 = 日子们[日序号]?.是今天 ?? false;
  const 第几天 = 第几天文案(日序号 + 1);
  const 进度 = 创建元素('span', { className: 'protocol-progress' });
  // Marks of not done do not fill the bar: 3 done and 2 marked out of 5 stays at 60%.
  进度.style.setProperty('--今日完成进度', `${总数 === 0 ? 0 : Math.round((完成 / 总数) * 100)}%`);
  return 创建元素('header', {
    className: 'protocol-summary',
    children: [
      创建元素('div', {
        children: [
          创建元素('h2', { children: 是今天 ? `${翻译项目词条('今天')} · ${第几天}` : 第几天 }),
          创建元素('p', { children: 写鼓励(交代, 未来, 是今天) }),
          进度,
        ],
      }),
      礼盒 && 创建礼盒({ ...礼盒, 完成数: 完成, 总数, 如实标完, 未来, 是今天 }),
    ],
  });
}

/**
 * The order of the checks matters. An empty day comes first, since its 待交代 would otherwise pass
 * for everything accounted for. A future day comes before the counts, and the two last lines can
 * speak of today because other days have already returned.
 */
function 写鼓励({ 完成, 总数, 待交代 }: 交代, 未来: boolean, 是今天: boolean): string {
  if (总数 === 0) return 翻译项目词条('今天未安排');
  if (未来) return 双语('到那天再来，不着急', 'No rush, this is for later');
  if (待交代 === 0) return 双语('都有交代了，放心休息', 'All accounted for. Rest easy');
  if (!是今天) return 双语(`做到了 ${完成} 件，忘了勾的可以补上`, `${完成} done. Check off any you forgot`);
  if (待交代 === 总数) return 双语('从第一件小事开始', 'Start with one small thing');
  return 双语(`还有 ${待交代} 件，慢慢来`, `${待交代} to go, take your time`);
}

const 创建空日 = (): HTMLElement =>
  创建元素('p', {
    className: 'protocol-note',
    children: 双语('这一天没有安排，好好休息。', 'Nothing planned. Enjoy the rest.'),
  });

function 创建组(参数: 协议日参数, { 组, 任务们, 占位们 }: 一组任务): HTMLElement {
  const { 协议id, 日序号, 创建任务卡, 未来, 整组完成 } = 参数;
  // Plan and day are part of the key, so folding the morning group on day 2 leaves day 3 open.
  const 键 = `${协议id}:${日序号}:${组}`;
  const 交代 = 数交代(任务们, 参数);
  const 正文 = 块('protocol-group-body protocol-tasks', [...任务们.map(创建任务卡), ...占位们.map(创建约定占位卡)]);
  const 头 = 创建元素('button', {
    className: 'protocol-group-head',
    'data-focus': `group-${组}`,
    onclick: () => {
      选中反馈();
      // delete returns true if the group was folded, which unfolds it; otherwise it is added.
      if (!收起的组.delete(键)) 收起的组.add(键);
      更新开合();
    },
    children: [
      创建元素('span', { className: 'protocol-group-icon', children: 创建线条图标(组图标(组), 20) }),
      创建元素('span', {
        className: 'protocol-group-title',
        children: [
          创建元素('b', { children: 组标题(组) }),
          任务们.length > 0 && 创建元素('small', { children: 组计数(组, 交代.完成, 交代.总数) }),
        ],
      }),
      创建元素('span', { className: 'protocol-group-arrow', children: 创建线条图标('chevron-right', 18) }),
    ],
  });
  // Runs once at build time and again after each press. The counts come from when the group was
  // drawn, so a changed tick needs a redraw to show here.
  const 更新开合 = () => {
    const 开着 = !收起的组.has(键);
    正文.hidden = !开着;
    头.ariaExpanded = String(开着);
    const 名 = 任务们.length > 0 ? 加说明(组标题(组), 组计数(组, 交代.完成, 交代.总数)) : 组标题(组);
    头.ariaLabel = 加说明(名, 翻译固定文案(开着 ? '收起这一组' : '展开这一组'));
  };
  更新开合();
  const 整组按钮 = 创建整组按钮(组, 交代, 未来, () => 整组完成(任务们));
  // The class follows the button's visibility, so the head is styled for a neighbour only when one
  // is shown.
  头.classList.toggle('with-all', !整组按钮.hidden);
  const 外框 = 创建元素('section', { className: 'protocol-group', children: [头, 整组按钮, 正文] });
  const { 色, 底 } = 组颜色(组);
  外框.style.setProperty('--组色', 色);
  外框.style.setProperty('--组底', 底);
  return 外框;
}

/** 记录要一条条写，不能整组打勾；如实说了没做的，也不替人改成做了。 */
function 创建整组按钮(组: 任务组, 交代: 交代, 未来: boolean, 整组完成: () => void): HTMLElement {
  // A group with fewer than two tasks has no use for the button, and future days cannot be ticked.
  return 创建元素('button', {
    className: 'protocol-group-all',
    'data-focus': `all-${组}`,
    hidden: 组 === '记录' || 未来 || 交代.总数 < 2,
    // 不用 disabled：刚按过它的人，焦点还在这里。
    'aria-disabled': String(交代.待交代 === 0),
    onclick: ({ currentTarget }: Event) => {
      // aria-disabled does not stop clicks by itself, so the handler has to.
      if ((currentTarget as Element).ariaDisabled === 'true') return;
      轻触反馈();
      整组完成();
    },
    ariaLabel: 加说明(写整组(组, 交代), 组标题(组)),
    children: 写整组(组, 交代),
  });
}

function 写整组(组: 任务组, { 完成, 待交代, 总数 }: 交代): string {
  // With 5 tasks, 3 done and 2 marked as not done, nothing is open but 3 < 5, so the text says all
  // are accounted for rather than all done.
  if (待交代 > 0) return 翻译固定文案('整组完成');
  if (完成 < 总数) return 翻译项目词条('都有交代了');
  return 翻译固定文案(组 === '约定' ? '约定整组守住' : '整组已全部完成');
}
