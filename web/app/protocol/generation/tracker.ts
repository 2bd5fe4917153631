/*
 * Follows guide writing, adoption and plan rescheduling for the plan page and chooses the one card
 * to show. 初始化 listens for state changes and asks the service; each change runs 同步内存, which picks
 * up new tasks, and 更新 notifies the page when the card name or busy state differs, after which
 * 创建内容 supplies the card. Answers that arrive after a 清理 are dropped by comparing 代次. Opening a
 * draft or loading a new plan waits until the page is active and online.
 */
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { 按id读取护肤计划 } from '../../shell/data/plans';
import { 获得最上层交互层 } from '../../shell/layers/layer-records';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 草稿标识, type 说明书草稿 } from '../guide/lookups';
import { 清除选定计划 } from '../page/handover';
import { 有停着的 } from '../plan/paused';
import { 等待毫秒 } from '../preview/motion';
import { 后台采纳说明书, 说明书过期错误, 读取采纳中报告id } from './adoption';
import { 说明书生成, type 说明书生成任务 } from './guide-task';
import { 有事在跑 } from './launch';
import { 协议重排进行中, 确保协议生成订阅, 确认协议重排, 读取协议重排观察 } from './plan-stream';
import { 读取生成预检 } from './precheck';
import { 生成现场, 监听生成状态变化 } from './state';
import { 创建后台面板, type 面板名 } from './tracker-panels';

export type 跟踪参数 = {
  宿主: ShadowRoot;
  活动(): boolean;
  可联网(): boolean;
  可用离线协议(): boolean;
  已有协议(): boolean;
  更新(): void;
  刷新协议(): Promise<void>;
};
/** `哪一次`：服务会一直记着的，收起了也得记住，换一次才再说。 */
type 面板 = [名: 面板名, 动作?: () => Promise<void>, 哪一次?: string | null];

const 最多等重排 = 2000;
const 收起键 = () => 用户键(每用户存储键.收起的说明书, 获得当前用户id() ?? '');

const 后台忙碌 = (): boolean => 有事在跑() || 协议重排进行中();

/** 生成按钮的去处；原因会交给写说明书的服务。 */
export async function 确认重新生成(宿主: ShadowRoot, 重新生成: boolean, 已到期: boolean): Promise<void> {
  if (后台忙碌()) return;
  const 问重排 = 确保协议生成订阅().catch(记下失败('订阅协议生成状态失败'));
  // The subscription gets at most two seconds, and its failure is only logged, so a slow service
  // cannot hold up the button. Busy state is checked again afterwards because this wait may reveal
  // a running reschedule.
  const [{ 开始生成流程 }] = await Promise.all([import('./run'), Promise.race([问重排, 等待毫秒(最多等重排)])]);
  if (后台忙碌()) return;
  // Later assignments win: a manual regeneration keeps its own reason even when the period has
  // also ended.
  let 原因 = 双语('用户在护肤计划页生成护肤计划', 'User generated a plan on the plan page');
  if (已到期) 原因 = 双语('上一期护肤计划结束，生成下一期', 'The previous period ended; generating the next one');
  if (重新生成) 原因 = 双语('用户在护肤计划页手动重新生成', 'User manually regenerated the plan on the plan page');
  // 手滑说了“是”的人，要回得到那几个问题。
  await 开始生成流程(宿主, { 原因, ...(重新生成 && 有停着的() && { 起点: '安全确认' }) });
}

/** 替计划页看着服务那边的三件事：写说明书、采纳、重排。 */
export class 协议后台跟踪器 {
  private readonly 参数: 跟踪参数;
  private 清理监听: (() => void) | null = null;
  private 生成任务: 说明书生成任务 | null = null;
  private 采纳任务: string | null = null;
  private 采纳失败: string | null = null;
  /** 旧了的不再提起，按过它的人才看得到。 */
  private 草稿: (说明书草稿 & { 过期?: 说明书过期错误 | undefined }) | null = null;
  private 待刷新协议 = false;
  private 待自动打开 = false;
  private 查看中 = false;
  private 已初始化 = false;
  private 旧协议刷新中 = false;
  private 旧协议读取失败 = false;
  /** 每次初始化和清理都加一：早先那一代等来的回答不再作数。 */
  private 代次 = 0;
  /**
   * Equals the state with no card and nothing running, so a quiet start does not notify the page.
   */
  private 已告知 = '|false';
  private readonly 已收起 = new Set<面板名>();

  constructor(参数: 跟踪参数) {
    this.参数 = 参数;
  }

  get 忙碌(): boolean {
    return 后台忙碌();
  }

  /** 问不到服务也照常跟着本机知道的，然后才抛出。 */
  async 初始化(离线: boolean): Promise<void> {
    this.清理();
    // Has to be read after 清理, which raises the number; read earlier, this initialisation would
    // discard its own answers.
    const 代次 = this.代次;
    this.清理监听 = 监听生成状态变化(() => this.同步内存());
    try {
      if (!离线) await this.问服务(() => 代次 === this.代次);
    } finally {
      if (代次 === this.代次) {
        this.已初始化 = true;
        this.同步内存();
      }
    }
  }

  private async 问服务(作数: () => boolean): Promise<void> {
    this.旧协议读取失败 = false;
    // 有了话自己会说，没跟上也自己会再问：不等它。
    确保协议生成订阅().catch(记下失败('没跟上后台的进度'));
    const { accepting, draft, 草稿 } = await 读取生成预检();
    if (!作数()) return;
    // Joins an adoption known to the service unless this page is already following one.
    if (accepting && !读取采纳中报告id()) void this.接上采纳(accepting);
    const 过期 = draft?.stale ? new 说明书过期错误({ error: '', ...draft }) : undefined;
    this.草稿 = 有事在跑() ? null : 草稿 && { ...草稿, 过期 };
    // 说是没成的那一次，其实写好了。
    const 原有草稿 = 说明书生成.最近生成失败?.原有草稿;
    // A current draft that differs from the one recorded before the failed attempt shows that the
    // attempt did produce a guide. Without a recorded earlier draft nothing is concluded.
    if (草稿 && !过期 && 原有草稿 !== undefined && 原有草稿 !== 草稿标识(草稿)) 说明书生成.最近生成失败 = null;
  }

  /** 草稿也许在别的设备上采纳了。屏幕上的提醒留着，问到了再换。 */
  async 再问(): Promise<void> {
    const { 代次 } = this;
    await this.问服务(() => 代次 === this.代次);
    this.同步内存();
  }

  /** 刚才没问到的，照手上的打开。 */
  private async 看看还在不在(确认过的?: string): Promise<void> {
    await Promise.race([this.再问().catch(记下失败('没问到草稿还在不在')), 等待毫秒(最多等重排)]);
    // 别处又写了一份的，要先给人看。
    if (this.草稿) await this.查看草稿(this.草稿.报告id === 确认过的);
    else await this.参数.刷新协议();
  }

  激活(): void {
    this.同步内存();
    if (!this.用得上()) return;
    // A pending plan reload goes before opening a draft automatically.
    if (this.待刷新协议) this.刷新采纳后的协议();
    else if (this.待自动打开) this.查看草稿().catch(记下失败('打开说明书草稿失败'));
  }

  清理(): void {
    this.代次 += 1;
    this.清理监听?.();
    // The draft, the failed adoption and the pending flags survive, so a later activation can
    // still act on them.
    Object.assign(this, { 已初始化: false, 清理监听: null, 生成任务: null, 采纳任务: null });
  }

  private 用得上(): boolean {
    return this.已初始化 && this.参数.活动() && this.参数.可联网();
  }

  private 同步内存(): void {
    const { 状态, 已确认 } = 读取协议重排观察();
    if (状态?.状态 === 'running') Object.assign(this, { 草稿: null, 旧协议读取失败: false });
    // The failure check stops each new state signal from repeating a read that has just failed;
    // the card's button starts the next try.
    if (状态?.状态 === 'done' && 状态.结局?.success && !已确认 && !this.旧协议读取失败) {
      void this.刷新旧协议(状态.任务id ?? null, 状态.结局.documentId);
    }
    const [任务, 采纳中] = [说明书生成.当前任务, 读取采纳中报告id()];
    // Comparing with the task already followed keeps frequent signals from attaching a second
    // waiter.
    if (任务 && 任务 !== this.生成任务) void this.跟着生成(任务);
    if (采纳中 && 采纳中 !== this.采纳任务) void this.接上采纳(采纳中);
    this.更新();
  }

  /** 没做成的，生成服务自己记在 `最近生成失败` 里。 */
  private async 跟着生成(任务: 说明书生成任务): Promise<void> {
    const 代次 = this.代次;
    this.已收起.clear();
    Object.assign(this, { 生成任务: 任务, 草稿: null, 采纳失败: null });
    const 结果 = await 任务.任务.catch(() => null);
    // A newer task or a cleanup may have taken over during the wait, and this result must not
    // overwrite its state.
    if (代次 !== this.代次 || this.生成任务 !== 任务) return;
    this.生成任务 = null;
    this.草稿 = 结果?.成功 ? 结果 : null;
    this.待自动打开 = this.草稿 !== null && !生成现场.流程运行中;
    // 人正开着面板写东西，就不抢屏幕。
    if (this.待自动打开 && !获得最上层交互层()) this.查看草稿().catch(记下失败('打开说明书草稿失败'));
    this.更新();
  }

  private async 接上采纳(报告id: string): Promise<void> {
    const 代次 = this.代次;
    this.已收起.clear();
    Object.assign(this, { 采纳任务: 报告id, 采纳失败: null });
    // Success becomes null and failure an object, so both outcomes pass through the same staleness
    // check and cleanup below.
    const 失败 = await 后台采纳说明书(报告id).then(
      () => null,
      (错误: unknown) => ({ 错误 }),
    );
    if (代次 !== this.代次 || this.采纳任务 !== 报告id) return;
    this.采纳任务 = null;
    this.待刷新协议 = 失败 === null;
    // 过期的草稿再试多少次也不会成。
    if (失败 && !(失败.错误 instanceof 说明书过期错误)) this.采纳失败 = 报告id;
    else this.草稿 = null;
    // If the page is hidden or offline, the flag stays set and 激活 does the reload later.
    if (this.待刷新协议 && this.用得上()) this.刷新采纳后的协议();
    this.更新();
  }

  private 刷新采纳后的协议(): void {
    this.待刷新协议 = false;
    this.参数.刷新协议().catch(记下失败('刷新采纳后的协议失败'));
  }

  private async 刷新旧协议(任务id: string | null, 计划id?: string): Promise<void> {
    if (this.旧协议刷新中 || !this.用得上()) return;
    Object.assign(this, { 旧协议刷新中: true, 旧协议读取失败: false });
    this.更新();
    try {
      // The plan is read before the old selection is cleared and the task confirmed, so a failed
      // read leaves the result unconfirmed and the retry card on offer.
      if (计划id && !(await 按id读取护肤计划(计划id))?.weeklyProtocol) throw new Error('已完成的专属协议暂时无法读取');
      if (!this.用得上()) return;
      清除选定计划();
      确认协议重排(任务id);
      await this.参数.刷新协议();
    } catch (错误) {
      this.旧协议读取失败 = true;
      记下失败('读取后台重排后的专属协议失败')(错误);
    } finally {
      this.旧协议刷新中 = false;
      this.更新();
    }
  }

  /** 页面也许从昨天开到现在：采纳以前的那几关，重试也要过。 */
  private async 再采纳(确认过的: string): Promise<void> {
    if (!(await 征求AI同意('protocol'))) return;
    this.采纳失败 = null;
    await this.看看还在不在(确认过的);
  }

  private async 查看草稿(接着采纳 = false): Promise<void> {
    const { 草稿 } = this;
    if (!草稿 || this.查看中 || !this.用得上() || 有事在跑()) return;
    Object.assign(this, { 查看中: true, 待自动打开: false });
    try {
      const { 打开说明书草稿 } = await import('./open-guide');
      await 打开说明书草稿(this.参数.宿主, 草稿.报告id, 草稿.说明书, { 接着采纳, 过期: 草稿.过期 });
      // 人可能改过判决：再打开时要的是改过的那一份。
      if (this.草稿 === 草稿) await this.再问();
    } finally {
      this.查看中 = false;
      this.更新();
    }
  }

  private 重排面板(): 面板 | null {
    const { 状态, 读取失败, 任务中断, 已确认 } = 读取协议重排观察();
    const 做完的 = 状态?.状态 === 'done' ? (状态.任务id ?? null) : null;
    // With a plan on screen, losing sight of the progress is not worth a card.
    if (读取失败) return this.参数.已有协议() ? null : ['重排状态失败', 确保协议生成订阅];
    if (状态?.状态 === 'running') return ['重排'];
    if (this.旧协议刷新中) return ['载入协议'];
    if (this.旧协议读取失败) return ['重排读取失败', () => this.刷新旧协议(做完的, 状态?.结局?.documentId)];
    if (任务中断) return ['重排中断', () => this.刷新旧协议(null)];
    if (状态?.状态 !== 'done' || 已确认) return null;
    // Success that is not yet confirmed still shows as loading, because the page has not switched
    // to the new plan.
    return 状态.结局?.success ? ['载入协议'] : ['重排失败', () => this.刷新旧协议(做完的), 做完的];
  }

  /** 要紧的在前；正在做的挡住后面的提醒。 */
  private *各面板(): Generator<面板> {
    if (!this.已初始化 || this.参数.可用离线协议()) return;
    const { 采纳失败, 草稿 } = this;
    const 重排 = this.重排面板();
    const 失败 = 说明书生成.最近生成失败;
    if (重排) yield 重排;
    // Returning here ends the sequence, so drafts and older failures are not offered while
    // adoption is under way; the generation line below does the same.
    if (读取采纳中报告id() || this.采纳任务) return yield ['采纳'];
    if (说明书生成.当前任务 || this.生成任务) return yield ['生成'];
    if (采纳失败) yield ['采纳失败', () => this.再采纳(采纳失败)];
    if (失败) {
      const 重试 = async () => (await import('./run')).开始生成流程(this.参数.宿主, { ...失败, 直接生成: true });
      yield ['生成失败', 重试, 失败.任务id ?? String(失败.开始时间)];
    }
    if (草稿 && !草稿.过期) yield ['草稿就绪', () => this.看看还在不在(), String(草稿.说明书.createdAt)];
  }

  private 收起过([名, , 哪一次]: 面板): boolean {
    // Cards with an identifier are remembered per user in storage; the others only for the life of
    // this tracker.
    return 哪一次 ? (读取存储(收起键()) ?? '').split(' ').includes(哪一次) : this.已收起.has(名);
  }

  private 该显示的(): 面板 | null {
    const 收得起 = this.参数.已有协议();
    // Only cards with an action can stay hidden, and only while a plan exists to show instead.
    // Otherwise the next visible card in order is taken.
    return [...this.各面板()].find((面板) => !(面板[1] && 收得起 && this.收起过(面板))) ?? null;
  }

  /**
   * The newest identifier goes in front, so the cut at 200 characters drops the oldest ones.
   */
  private 收起([名, , 哪一次]: 面板): void {
    // 最近的几次就够了。
    if (哪一次) 写入存储(收起键(), `${哪一次} ${读取存储(收起键()) ?? ''}`.slice(0, 200));
    else this.已收起.add(名);
    // An interruption has no identifier to store, so dismissing it is also confirmed in the shared
    // reschedule state.
    if (名 === '重排中断') 确认协议重排(null);
    this.更新();
  }

  /** 推送来得很勤；屏幕上要变了，才告诉页面。 */
  private 更新(): void {
    // For example, 草稿就绪|false becomes 采纳|true when adoption starts, while repeated pushes during
    // adoption give the same string and stop here.
    const 标识 = `${this.该显示的()?.[0] ?? ''}|${this.忙碌}`;
    if (!this.已初始化 || 标识 === this.已告知) return;
    this.已告知 = 标识;
    this.参数.更新();
  }

  /** 有计划时它是计划上方的一条，提醒可以收起；没有时它就是这一页。 */
  创建内容(): HTMLElement | null {
    const 面板 = this.该显示的();
    if (!面板) return null;
    const [名, 动作] = 面板;
    return 创建后台面板(名, 动作, this.参数.已有协议() ? () => this.收起(面板) : undefined);
  }
}
