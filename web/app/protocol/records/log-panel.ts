/*
 * Opens a sheet in which one plan task's record is entered, changed or cleared. The form for the
 * record type supplies the fields and a 取值 function; the Done button stays disabled while that
 * answers null. Saving keeps the sheet open until the record is stored, whereas clearing closes it
 * first.
 */
import { 创建元素 } from '../../../toolkit/base';
import { type 各种记录, 记录认法, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 业务日期标签 } from '../../shell/session/date-label';
import { 任务日期 } from '../check-in/day-complete';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import { 计划类别图标 } from '../guide-records';
import { 取计划状态, 更新计划状态 } from '../plan/state';
import { 翻译项目词条 } from '../texts';
import { 创建清除记录按钮, 创建记好了按钮 } from './log-controls';
import { 取记法 } from './record-forms';
import { 清除了, 记好了 } from './save-record';

/** 记下一条，或改记过的；存好了才收起。 */
export function 打开记录面板(场所: 打卡场所, 项: 计划的一项, 类型: keyof 各种记录): void {
  const { 协议 } = 取计划状态();
  const { 任务, 日序号 } = 项;
  if (!协议) return;
  const 记过 = 读取任务完成(协议, 日序号, 任务.id);
  // A task that is unticked, or whose value is of another kind, starts as a new record.
  const 原值 = 记过 && 任务.value?.kind === 类型 ? 任务.value : null;
  // Uses 按钮 and 正在存, which are declared further down, so the form may call it only after they
  // exist, not while it is being built.
  const 更新按钮 = () => {
    if (正在存()) return;
    按钮.disabled = 取值() === null;
  };
  // Values from every day of the plan, so a new form can start from an earlier record.
  const 计划里的 = (协议.weeklyProtocol?.days.flat() ?? []).flatMap(({ value }) => value ?? []);
  const 记法 = 取记法(类型);
  const { 内容, 取值 } = 记法.填写(原值, 更新按钮, 计划里的);
  const 保存 = async () => {
    const 值 = 取值();
    if (!值) return;
    const 存 = async () => {
      // 记好了 reports failure as false; throwing turns that into a failed run, so 关闭 is not reached.
      if (!(await 记好了(场所, 项, 值))) throw new Error('记录没有存下');
    };
    // 没存下的原因已经说过了；面板和填好的内容都留着。
    if (await 以忙碌状态执行(按钮, 翻译项目词条('正在保存'), 存, () => undefined, undefined, 内容)) 关闭();
  };
  const 按钮 = 创建记好了按钮(() => void 保存());
  const 正在存 = () => 按钮.ariaBusy === 'true';
  更新按钮();
  const 清除 = () => {
    // Clearing during a save would send two opposing changes for the same item.
    if (正在存()) return;
    关闭();
    void 清除了(场所, 项);
  };
  const 标题 = 双语(...记法.标题);
  const 日期 = 任务日期(协议, 日序号);
  const 关闭 = 升起面板(场所.宿主, {
    标题,
    页头: 创建页头(
      标题,
      日期 === 取用户业务日期() ? 任务.content : 业务日期标签(日期),
      计划类别图标[记录认法[类型].类别],
    ),
    内容,
    底栏: [按钮, 记过 && 创建清除记录按钮(清除)],
    // 打开面板的那一行已经重画过了：焦点要交给新的。
    关闭后: () => 更新计划状态({}),
  });
}

const 创建页头 = (标题: string, 说明: string, 图: string): HTMLElement =>
  创建元素('header', {
    className: 'log-header',
    children: [
      创建元素('img', { src: 图, alt: '', draggable: false }),
      创建元素('div', {
        children: [创建元素('h2', { children: 标题 }), 创建元素('p', { title: 说明, children: 说明 })],
      }),
    ],
  });
