/*
 * Decides when background music plays by comparing what is wanted with what the backend was last
 * told to do. Page wishes, foreground changes and the sound switch each queue an evaluation, which
 * reads the latest values when its turn comes. One controller serves the whole page, with its
 * backend chosen once at load.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 在手机上 } from '../native/plugins';
import { 监听声音开关 } from '../session/signals';
import { 读取开关 } from './effects';
import { 创建原生后端, 创建网页后端, type 背景音乐后端 } from './music-backends';

const 音量 = 0.25;
const 淡入秒 = 1.5;
const 淡出秒 = 0.6;

type 选项 = { 后端: 背景音乐后端; 读取开关: () => boolean; 日志: (消息: string, 数据?: unknown) => void };

/** 有页面想放、人在眼前、声音开着、没有别的在放时才有音乐；离开就停，回来接着放。 */
export class 背景音乐控制器 {
  private readonly 选项: 选项;
  private 想放 = false;
  private 在前台 = false;
  private 状态: '没准备' | '停着' | '放着' | '暂停' = '没准备';
  private 队尾: Promise<void> = Promise.resolve();

  constructor(选项: 选项) {
    this.选项 = 选项;
  }

  设置想放(想放: boolean): void {
    if (想放 === this.想放) return;
    this.想放 = 想放;
    this.重新评估();
  }

  设置前台(是否前台: boolean): void {
    this.在前台 = 是否前台;
    this.重新评估();
  }

  /** 一步做完再做下一步；做的时候又变了，就按最后的样子来。 */
  重新评估(): void {
    // The catch keeps the chain resolved, so one failure does not block the evaluations queued
    // after it.
    this.队尾 = this.队尾.then(() => this.对齐()).catch((错误: unknown) => this.选项.日志('放不了', 错误));
  }

  private async 对齐(): Promise<void> {
    const { 后端, 读取开关 } = this.选项;
    if (!this.想放 || !读取开关()) {
      if (this.状态 === '放着' || this.状态 === '暂停') await 后端.淡出并停止(淡出秒);
      if (this.状态 !== '没准备') this.状态 = '停着';
    } else if (!this.在前台) {
      // In the background nothing is downloaded or started; only music that is playing gets
      // paused.
      if (this.状态 !== '放着') return;
      await 后端.暂停();
      this.状态 = '暂停';
    } else if (this.状态 !== '放着' && !(await 后端.其他音频播放中())) {
      if (this.状态 === '没准备') {
        await 后端.准备();
        this.状态 = '停着';
        // 下载的工夫，人可能已经走了。
        return this.对齐();
      }
      await (this.状态 === '暂停' ? 后端.继续(音量, 淡入秒) : 后端.开始(音量, 淡入秒));
      // Written after the backend call succeeds, so a failed start leaves the old state and a
      // later evaluation can try again.
      this.状态 = '放着';
    }
  }
}

const 控制器 = new 背景音乐控制器({
  后端: 在手机上() ? 创建原生后端() : 创建网页后端(),
  读取开关,
  日志: (消息, 数据) => void 获得网页日志().info(`[背景音乐] ${消息}`, 数据),
});
let 已启动 = false;

/** 音乐只陪着开场的导览；每天打开的页面是安静的。 */
export const 想放背景音乐 = (想放: boolean): void => 控制器.设置想放(想放);

export function 启动背景音乐前后台监听(): void {
  if (已启动) return;
  已启动 = true;
  监听声音开关(() => 控制器.重新评估());
  const 报告 = () => 控制器.设置前台(!document.hidden);
  // The listeners report changes only, so the present state has to be given once here.
  报告();
  if (在手机上()) {
    import('@capacitor/app')
      .then(({ App }) => App.addListener('appStateChange', ({ isActive }) => 控制器.设置前台(isActive)))
      .catch((错误: unknown) => 获得网页日志().warn('背景音乐监听 App 前后台失败', 错误));
    return;
  }
  document.addEventListener('visibilitychange', 报告);
}
