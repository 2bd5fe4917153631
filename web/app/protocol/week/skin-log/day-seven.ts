/*
 * Builds the plan page's row for the day-seven skin record and opens the sheet for making one. 载入
 * fetches the saved record once the task is ticked, 创建行 draws whatever 状态 holds at that moment,
 * and a tap on the row runs 打开选择. 应用完成 belongs after a save: it ticks the task in the plan in view
 * and reads the record afresh.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import {
  type 协议任务项,
  type 协议文档,
  肤质记录类别,
  读取任务完成,
} from '../../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../../toolkit/contracts/settings';
import { 警告提示 } from '../../../../toolkit/overlay/toast';
import { 当前网络不可用 } from '../../../../toolkit/request/network-state';
import { 填入文案 } from '../../../../toolkit/texts/pair';
import { 轻触反馈 } from '../../../shell/native/haptics';
import { 在手机上 } from '../../../shell/native/plugins';
import { 跟上打卡 } from '../../check-in/deeds';
import { 取计划状态 } from '../../plan/state';
import { 创建记录行 } from '../../records/record-row';
import type { 记录任务状态 } from '../../records/record-task-row';
import { 翻译固定文案 } from '../texts';
import { type 肤质记录项, 读取第七天肤质记录 } from './records';

/**
 * Counts from zero, so 6 picks the seventh entry of days.
 */
const 日序号 = 6;

/** 没有服务或没有报告，记录就没处存：那一项只是平常的打勾。 */
export const 找肤质记录任务 = (协议: 协议文档 | null): 协议任务项 | undefined =>
  有远端服务 && 协议?.reportId
    ? 协议.weeklyProtocol?.days[日序号]?.find(({ category }) => category === 肤质记录类别)
    : undefined;

function 写摘要(记录: 肤质记录项 | null): string {
  if (!记录) return 翻译固定文案('肤质记录任务说明');
  if (记录.方式 === '照片') return 翻译固定文案('肤质记录照片已留好');
  return 填入文案(翻译固定文案('肤质记录对比已做'), { count: 记录.选择组.length });
}

/** 计划页上第 7 天的那一项：记了没有，和去记的入口。 */
export class 第七天肤质记录 {
  readonly 日序号 = 日序号;
  状态: { 记录: 肤质记录项 | null } = { 记录: null };
  报告id: string | null = null;
  /** 这份报告的记录已经在读或读到了；换掉它，还在路上的回答就作废。 */
  private 这次读取: object | null = null;
  private 正在打开 = false;
  private readonly 已变化: () => void;
  private readonly 读到了: () => void;

  constructor(已变化: () => void, 读到了: () => void) {
    this.已变化 = 已变化;
    this.读到了 = 读到了;
  }

  /** 一份报告只读一次；没读到，下次再读。 */
  async 载入(协议: 协议文档 | null): Promise<void> {
    const 报告id = 协议?.reportId ?? null;
    const 任务 = 找肤质记录任务(协议);
    const 勾着 = 协议 && 任务 && 读取任务完成(协议, 日序号, 任务.id);
    // Another report, or a tick that is gone, drops the old record first. That also clears 这次读取,
    // so the check below lets a new report start its own read.
    if (报告id !== this.报告id || !勾着) this.忘记();
    this.报告id = 报告id;
    if (!报告id || !勾着 || this.这次读取 || (在手机上() && 当前网络不可用())) return;
    const 这次 = {};
    this.这次读取 = 这次;
    try {
      const 状态 = await 读取第七天肤质记录(报告id);
      // The plan may have changed during the wait, and then this answer belongs to a report no
      // longer shown.
      if (this.这次读取 !== 这次) return;
      this.状态 = 状态;
      this.读到了();
    } catch (错误) {
      // Clears only its own marker: a newer read may have replaced it meanwhile and must keep
      // running. With the marker gone, the next 载入 tries again.
      if (this.这次读取 === 这次) this.这次读取 = null;
      void 获得网页日志().warn('肤质记录读取失败', 错误);
    }
  }

  /** 服务存记录时已经打了勾，这里只让眼前的计划和离线副本跟上。计划已经不在眼前就答 false。 */
  应用完成(): boolean {
    const { 用户id, 协议 } = 取计划状态();
    const 任务 = 找肤质记录任务(协议);
    if (用户id === null || !协议 || !任务) return false;
    跟上打卡(用户id, 协议._id, { 任务, 日序号, 完成: true });
    this.忘记();
    // Takes the plan from the state again because 协议 above was read before the tick, and 载入 goes
    // on only when the task counts as done.
    void this.载入(取计划状态().协议);
    return true;
  }

  创建行(宿主: ShadowRoot, { 任务, 切换没做, ...状态 }: Omit<记录任务状态, '类型' | '环境'>): HTMLElement {
    const { 记录 } = this.状态;
    // Null once the task is done or already marked as not done today, which removes the small skip
    // link here and the skip button in the sheet.
    const 可说没做 = 状态.已完成 || 状态.今天没做 ? null : 切换没做;
    const 去记录 = () => void this.打开选择(宿主, 状态.已完成, 可说没做);
    const { 元素 } = 创建记录行({
      ...状态,
      内容: 翻译固定文案('肤质记录标题'),
      类型: null,
      摘要: 写摘要(记录),
      缩略图: 记录?.方式 === '照片' ? 记录.照片地址 : null,
      插图: 素材地址('肤质记录', 记录 ? 'day7-clipboard' : 'day7-camera'),
      点击: 去记录,
      长按: 切换没做 && !状态.已完成 ? { 记录做了: 去记录, 今天没做: 切换没做 } : null,
      次要操作: 可说没做 && { 文字: 翻译固定文案('肤质记录跳过小字'), 动作: 可说没做 },
    });
    元素.dataset.taskId = 任务.id;
    return 元素;
  }

  private 忘记(): void {
    this.状态 = { 记录: null };
    this.这次读取 = null;
  }

  private async 打开选择(宿主: ShadowRoot, 记过: boolean, 没做: (() => void) | null): Promise<void> {
    // 先画出来的是手机上留着的计划：它也点得开。
    const 报告id = 取计划状态().协议?.reportId;
    if (!报告id || this.正在打开) return;
    轻触反馈();
    // Set before the import, so a second tap while the sheet is loading opens nothing; the finally
    // block frees it even after a failure.
    this.正在打开 = true;
    try {
      const { 打开记录方式抽屉 } = await import('./drawer');
      await 打开记录方式抽屉(宿主, { 记过, 没做, 报告id, 记好了: this.已变化 });
    } catch (错误) {
      void 获得网页日志().warn('肤质记录没能打开', 错误);
      警告提示(翻译固定文案('没能打开，请检查网络后重试。'));
    } finally {
      this.正在打开 = false;
    }
  }
}
