/*
 * Works out one yes or no from the pet state and today's diet records, and calls back only when
 * the answer changes, starting from false. Pet changes go straight to 发出; diet changes, the timer
 * and a return to the foreground go through 重算, which may start a read and answers at once from
 * what is already held. When the read succeeds, 请求读取 fills 缓存 and answers again.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取饮食记录 } from '../../shell/data/diet-records';
import { 读取用户档案 } from '../../shell/data/profiles';
import { 计算每日热量目标 } from '../../shell/profile/calorie-target';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 订阅饮食变更 } from '../../shell/session/signals';
import { 重读宠物状态 } from './chain';
import { 带餐次, 热量目标 } from './feeding';
import { 今日摄入, 喂过的, 是睡觉时间, 饭点没喂判断, 饱腹百分比 } from './rules';
import { 免饿渴提示, 取今日宠物状态, 喝水摘要, 订阅宠物状态, 设置喝水目标 } from './state';

const 轮询间隔 = 60_000;
/**
 * Longer than one polling step: a poll 60 s after a read skips it, and the one at 120 s reads
 * again.
 */
const 缓存期 = 90_000;

function 今天的键(): string | null {
  const 用户id = 获得当前用户id();
  return 用户id && `${用户id}:${取用户业务日期()}`;
}

/** 小窝那一格上的红点：绒豆饿了、渴了，或者有东西在等。 */
export class 宠物关注计算器 {
  private readonly 回调: (要关注: boolean) => void;
  private 上次答案 = false;
  private 缓存: { 键: string; 记录: ReturnType<typeof 带餐次>; 目标: number } | null = null;
  /** 读不成也算读过：不然宠物状态每变一次，就又去读一次。 */
  private 上次读: { 键: string; 时间: number } | null = null;
  private 正在读 = false;
  private 读完再读 = false;
  private 清理们: (() => void)[] = [];

  constructor(回调: (要关注: boolean) => void) {
    this.回调 = 回调;
  }

  开始(): void {
    const 看得见时 = (强制: boolean) => () => {
      if (!document.hidden) this.重算(强制);
    };
    const 回到前台 = 看得见时(true);
    const 轮询 = setInterval(看得见时(false), 轮询间隔);
    document.addEventListener('visibilitychange', 回到前台);
    this.清理们 = [
      订阅宠物状态(() => this.发出()),
      订阅饮食变更(({ 刷新饮食记录 }) => this.重算(刷新饮食记录)),
      () => document.removeEventListener('visibilitychange', 回到前台),
      () => clearInterval(轮询),
    ];
    this.重算(false);
  }

  停止(): void {
    // The list is emptied before the cleanups run, so a second call does nothing, and the empty
    // list also keeps a late read from starting another.
    for (const 清理 of this.清理们.splice(0)) 清理();
  }

  重算(强制: boolean): void {
    const 键 = 今天的键();
    if (!键) this.缓存 = this.上次读 = null;
    else if (强制 || this.上次读?.键 !== 键 || Date.now() - this.上次读.时间 > 缓存期) void this.请求读取(键, 强制);
    this.发出();
  }

  private 发出(): void {
    const 答案 = this.计算();
    if (答案 !== this.上次答案) this.回调(答案);
    this.上次答案 = 答案;
  }

  /**
   * The order sets the priority: waiting coins, a stale day or a missing visit show even at
   * bedtime, while thirst and hunger are silenced then. Thirst needs no diet records; hunger stays
   * false until 缓存 matches the current user and day.
   */
  private 计算(): boolean {
    const 状态 = 取今日宠物状态();
    if (!状态.已载入) return false;
    const 今天 = 取用户业务日期();
    if (状态.待收团币.length > 0 || 状态.业务日 !== 今天 || !状态.来看过今天) return true;
    const 现在 = new Date();
    if (是睡觉时间(现在) || 免饿渴提示()) return false;
    if (喝水摘要(状态.今日喝水记录).缺水) return true;
    if (this.缓存?.键 !== 今天的键()) return false;
    const 饱腹 = 饱腹百分比(今日摄入(状态.处理名单, 今天, this.缓存.记录), this.缓存.目标);
    return 饭点没喂判断(现在.getHours(), 现在.getMinutes(), this.缓存.记录, 喂过的(状态.处理名单), 饱腹);
  }

  private async 请求读取(键: string, 强制: boolean): Promise<void> {
    if (this.正在读) {
      // Only forced requests are remembered during a read, and several of them lead to one further
      // read.
      this.读完再读 ||= 强制;
      return;
    }
    this.正在读 = true;
    this.上次读 = { 键, 时间: Date.now() };
    try {
      // Only a failed diet read reaches the catch below; a failed profile becomes null and a
      // failed pet read is logged.
      const [记录们, 档案] = await Promise.all([
        读取饮食记录(取用户业务日期()),
        读取用户档案().catch(() => null),
        重读宠物状态().catch((错误: unknown) => 获得网页日志().warn('底部导航读取宠物状态失败', 错误)),
      ]);
      // The user or the business day may have changed during the wait, and the answer is then
      // dropped.
      if (键 === 今天的键()) {
        if (档案) 设置喝水目标(档案.weight);
        this.缓存 = { 键, 记录: 带餐次(记录们), 目标: 计算每日热量目标(档案) ?? 热量目标() };
        this.发出();
      }
    } catch (错误) {
      void 获得网页日志().warn('底部导航读取今天的饮食记录失败，红点保持上一次的结果', 错误);
    }
    this.正在读 = false;
    if (!this.读完再读 || this.清理们.length === 0) return;
    this.读完再读 = false;
    this.重算(true);
  }
}
