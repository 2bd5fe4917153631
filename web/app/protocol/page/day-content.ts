/*
 * Draws one day of the plan from the current plan state and wires its cards to ticking, not-done
 * marks, records and usage cards. 画当天 gathers the day's data, and 创建画卡 reads the shared state once
 * and returns a function that draws each task. Given the element already on screen, 变了才画 compares
 * each card's inputs with the old card, so the result serves to patch that screen. 整组完成 instead
 * ticks a group in sequence and rereads the state before each task.
 */
import { type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 读取如实记录标记 } from '../../shell/data/honest-marks';
import { 变了才画 } from '../../shell/kit/patch';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 任务日期, 数完成, 看标了没做 } from '../check-in/day-complete';
import type { 打卡场所 } from '../check-in/feedback';
import { 切换没做 } from '../check-in/not-done';
import { 切换任务 } from '../check-in/toggle';
import { 列出日子 } from '../day/day-switch';
import { type 分组配置, 渲染协议日 } from '../day/day-view';
import { 每周约定 } from '../day/groups';
import { 创建任务卡 } from '../day/task-card';
import { 打开用法卡 } from '../day/usage-card';
import type { 说明书概要 } from '../guide-records';
import { 孕期提醒, 看停用 } from '../plan/paused';
import { 先记在手机上, 取计划状态, 在途键, 更新计划状态 } from '../plan/state';
import { 等待毫秒 } from '../preview/motion';
import { 数过的三餐 } from '../records/diet-check';
import { 打开记录面板 } from '../records/log-panel';
import { 创建产品建议 } from '../records/product-chip';
import { 取记录类型 } from '../records/record-kind';
import { 创建记录任务行, type 记录环境 } from '../records/record-task-row';
import { 找肤质记录任务, type 第七天肤质记录 } from '../week/skin-log/day-seven';
import { 打开说明书 } from './guide-link';
import { 选定装备, 选定饮食日 } from './handover';

/**
 * Milliseconds a group tick waits for the marks before going on with null.
 */
const 最多等标记 = 4000;

/** 画在哪一页上。 */
export type 画布 = 打卡场所 & {
  readonly 导航: 页面上下文;
  readonly 肤质: 第七天肤质记录;
  切换日期(日序号: number): void;
};

/** 照计划现在的样子画出一天。给了 `屏幕上的`，画出来的只能拿去补它：没变的卡片是空壳。 */
export function 画当天(画布: 画布, 协议: 协议文档, 日序号: number, 屏幕上的?: Element): HTMLElement {
  const { 说明书, 没做标记, 用户id } = 取计划状态();
  const 今天 = 取用户业务日期();
  const 日期 = 任务日期(协议, 日序号);
  // A plan without a weekly schedule, or without this day, draws as an empty day.
  const 任务组 = 协议.weeklyProtocol?.days[日序号] ?? [];
  return 渲染协议日({
    协议id: 协议._id,
    日序号,
    日子们: 列出日子(任务日期(协议, 0), 今天, (哪天) => 数完成({ 协议, 日序号: 哪天 })),
    任务组,
    分组: 创建分组配置(说明书, 任务组),
    是否完成: ({ id }) => 读取任务完成(协议, 日序号, id),
    标了没做: 看标了没做({ 协议, 日序号, 标记: 没做标记 }),
    创建任务卡: 创建画卡(画布, 协议, 日序号, 屏幕上的),
    礼盒: {
      用户id: 用户id ?? '',
      导航: 画布.导航,
      宿主: 画布.宿主,
      重新渲染: () => 更新计划状态({}),
    },
    未来: 日期 > 今天,
    切换日期: (去哪天) => 画布.切换日期(去哪天),
    整组完成: (任务们) => void 整组完成(画布, 任务们, 日序号),
  });
}

/** 别处也许刚说了哪一项没做：勾先画着，问到了再送。迟迟问不到，就照眼前的。 */
const 问标记 = () =>
  先记在手机上() ? undefined : Promise.race([读取如实记录标记(), 等待毫秒(最多等标记).then(() => null)]);

/** 一项接一项，屏幕上也一项接一项地打勾；有一项没成就停下。说了没做的、先停用的、正在路上的不动。 */
export async function 整组完成(场所: 打卡场所, 任务们: readonly 协议任务项[], 日序号: number): Promise<void> {
  // Asked once and shared by the whole group, so the wait is not repeated for each task.
  const 让着标记 = 问标记();
  const 说了没做 = (协议: 协议文档, 任务: 协议任务项) =>
    看标了没做({ 协议, 日序号, 标记: 取计划状态().没做标记 })(任务);
  for (const 任务 of 任务们) {
    // Read again on each pass, since the awaited toggle before it may have changed the plan or
    // what is in flight.
    const { 协议, 在途 } = 取计划状态();
    if (!协议 || 在途.has(在途键(日序号, 任务)) || 读取任务完成(协议, 日序号, 任务.id)) continue;
    if (说了没做(协议, 任务)) continue;
    // A toggle that did not go through ends the run, unless the task has meanwhile been marked as
    // not done; then the loop moves on.
    if (!(await 切换任务(场所, { 任务, 日序号, 完成: true, 让着标记 })) && !说了没做(协议, 任务)) return;
  }
}

function 创建分组配置(说明书: 说明书概要 | null, 任务组: readonly 协议任务项[]): 分组配置 | null {
  const 元数据 = 说明书?.taskMeta;
  // Without task metadata there is nothing to group by, so the day gets null.
  if (!说明书 || !元数据 || Object.keys(元数据).length === 0) return null;
  return {
    元数据,
    每周约定: 每周约定(
      说明书,
      元数据,
      任务组.map(({ id }) => id),
    ),
  };
}

function 创建画卡(画布: 画布, 协议: 协议文档, 日序号: number, 屏幕上的?: Element): (任务: 协议任务项) => HTMLElement {
  const { 用户id, 没做标记, 说明书, 装备文档, 在途 } = 取计划状态();
  const { 导航, 宿主, 肤质 } = 画布;
  const 日期 = 任务日期(协议, 日序号);
  const 今天 = 取用户业务日期();
  const 未来 = 日期 > 今天;
  const 标了没做 = 看标了没做({ 协议, 日序号, 标记: 没做标记 });
  const 停用原因 = 看停用(日期);
  const 排着队的 = new Set(读取计划的离线打卡(用户id ?? '', 协议._id).map(({ itemId }) => itemId));
  // Cards on screen by task id, for comparison with the new ones; empty on a first draw.
  const 旧卡们 = new Map(
    [...(屏幕上的?.querySelectorAll<HTMLElement>('[data-task-id]') ?? [])].map((卡) => [卡.dataset.taskId, 卡]),
  );
  const 环境: 记录环境 = {
    是今天: 日期 === 今天,
    // Goes to the live state instead of the captured 协议, so a value saved after this draw is seen.
    读取记录: (任务id) => 取计划状态().协议?.weeklyProtocol?.days[日序号]?.find(({ id }) => id === 任务id)?.value,
    读取饮食进度: () => 数过的三餐(日期),
    打开面板: (任务, 类型) => 打开记录面板(画布, { 任务, 日序号 }, 类型),
    去饮食拍照: () => {
      // The target is stored before navigating, so the diet page can pick it up when it opens.
      选定饮食日(日期);
      导航.切换主栏('diet');
    },
  };
  const 看产品 = (产品id: string) => {
    选定装备(产品id);
    导航.打开('gear');
  };
  const 肤质任务 = 日序号 === 肤质.日序号 ? 找肤质记录任务(协议) : undefined;
  return (任务) => {
    const 键 = 在途键(日序号, 任务);
    const 今天没做 = 标了没做(任务);
    const 停用 = 停用原因(任务);
    // A tick in flight beats the stored one. With ?? an in-flight false counts too: a task being
    // unticked already shows as open.
    const 已完成 = 在途.get(键) ?? 读取任务完成(协议, 日序号, 任务.id);
    // A finished task hides its paused state. The not-done toggle is absent for future days or
    // while the marks are not loaded; otherwise it sets the mark on a done or unmarked task and
    // clears it on a marked one.
    const 共有 = {
      任务,
      已完成,
      今天没做,
      停用: 已完成 ? null : 停用,
      未来,
      正在保存: 在途.has(键),
      待同步: 排着队的.has(任务.id),
      切换没做: 没做标记 && !未来 ? () => void 切换没做(画布, { 任务, 日序号 }, 已完成 || !今天没做) : null,
    };
    // The skin record task has its own row, and only on the day 肤质 names.
    if (任务.id === 肤质任务?.id)
      return 变了才画(旧卡们.get(任务.id), [共有, 没做标记 !== null, 肤质.状态], () => 肤质.创建行(宿主, 共有));
    const 类型 = 取记录类型(任务, 说明书?.taskMeta);
    const 说明 = 说明书?.taskMeta?.[任务.id];
    // An empty object means the gear list is loaded but has no linked item, which differs from no
    // list yet, so the card redraws once the list arrives.
    const 产品 = 装备文档 && (装备文档.assets.find(({ id }) => id === 任务.linkedAssetId) ?? {});
    // Everything that changes how the card looks must be listed here, or the old card stays on
    // screen. Meal progress is read only for diet tasks.
    const 依据 = [共有, 没做标记 !== null, 类型, 说明, 产品, 类型 === 'diet' && 环境.读取饮食进度()];
    return 变了才画(旧卡们.get(任务.id), 依据, () => {
      if (类型) return 创建记录任务行({ ...共有, 类型, 环境 }).元素;
      return 创建任务卡({
        ...共有,
        产品建议: 装备文档 && 创建产品建议(任务, 装备文档, 看产品, 停用 !== null),
        打卡: () => void 切换任务(画布, { 任务, 日序号, 完成: !已完成 }),
        打开用法: 说明?.usage
          ? () => 打开用法卡(宿主, 任务, 说明, (位置) => void 打开说明书(画布, 位置), 孕期提醒(任务))
          : null,
      });
    });
  };
}
