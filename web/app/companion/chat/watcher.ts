import * as z from 'zod';
import { type 聊天进度状态, 跟随聊天进度契约 } from '../../../toolkit/contracts/api/chat';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 获得当前用户id } from '../../shell/session/current-user';

const 补连间隔毫秒 = 10_000;
/** 有的网络让请求过去，却马上掐断推送：连上了这么久才算连上。 */
const 算是连上毫秒 = 60_000;

/** 不合契约的推送不能悄悄丢掉，要断开重连，所以在这里自己查。 */
const 原样推送契约 = { ...跟随聊天进度契约, 推送: z.unknown() };

type 连接 = {
  控制: AbortController;
  用户id: string;
  token: string;
  开始于: number;
  已回答: boolean;
  上一个?: 聊天进度状态;
};

/** 跟着服务推来的进度。它只是让人看得见：连不上，回答照样会到。 */
export class 聊天进度观察器 {
  private readonly 监听器们 = new Set<(状态: 聊天进度状态) => void>();
  private 当前连接: 连接 | undefined;
  private 最近状态: 聊天进度状态 | undefined;
  private 已停止 = true;
  private 上次尝试时间 = 0;
  private readonly 节奏 = new 重试节奏(() => {
    if (!this.当前连接) void this.连接并同步();
  });

  订阅(监听: (状态: 聊天进度状态) => void): () => void {
    this.监听器们.add(监听);
    return () => void this.监听器们.delete(监听);
  }

  读取状态(): 聊天进度状态 | undefined {
    return this.最近状态;
  }

  是否已连接(): boolean {
    return this.当前连接?.已回答 === true;
  }

  /** 已经连着的也重连一次：手机睡过一觉，连接可能早就断了，没有人告诉它。 */
  async 启动(): Promise<void> {
    if (!有远端服务) return;
    this.已停止 = false;
    await this.连接并同步();
  }

  尝试补连(): void {
    if (!this.当前连接 && Date.now() - this.上次尝试时间 >= 补连间隔毫秒) void this.连接并同步();
  }

  停止(): void {
    this.已停止 = true;
    this.节奏.成了();
    this.关闭连接();
    this.监听器们.clear();
    this.最近状态 = undefined;
  }

  private async 连接并同步(): Promise<void> {
    if (this.已停止 || this.当前连接?.已回答 === false) return;
    this.关闭连接();
    this.上次尝试时间 = Date.now();
    const [用户id, token] = [获得当前用户id(), API管理器.获得token()];
    if (!用户id || !token) return;
    const 连接: 连接 = { 控制: new AbortController(), 用户id, token, 开始于: performance.now(), 已回答: false };
    this.当前连接 = 连接;
    try {
      await this.打开(连接);
    } catch (错误) {
      if (连接.控制.signal.aborted) return;
      this.断开(连接);
      void 获得网页日志().warn('聊天进度观察失败，退回三个点', 错误);
    }
  }

  private async 打开(连接: 连接): Promise<void> {
    const 先到的: 聊天进度状态[] = [];
    const 当推送 = (消息: unknown) => {
      if (!this.有效(连接)) return;
      try {
        const { 进度 } = 跟随聊天进度契约.推送.parse(消息);
        if (连接.已回答) this.接受(连接, 进度);
        else 先到的.push(进度);
      } catch {
        void 获得网页日志().warn('聊天进度推送不符合契约');
        this.断开(连接);
      }
    };
    const 回答 = await 安静调用(
      原样推送契约,
      {},
      {
        ...{ 信号: 连接.控制.signal, 授权token: 连接.token, 当推送 },
        当连上: async () => void this.有效(连接),
        当断开: async () => this.断开(连接),
      },
    );
    if (!this.有效(连接)) return;
    if (回答.status !== 'success') throw new Error('聊天进度接口不可用');
    连接.已回答 = true;
    for (const 状态 of [回答.data.进度, ...先到的]) this.接受(连接, 状态);
  }

  private 接受(连接: 连接, 状态: 聊天进度状态): void {
    const { 上一个 } = 连接;
    if (上一个 && 上一个.服务id !== 状态.服务id) throw new Error('聊天进度服务已变化');
    if (上一个 && 状态.revision <= 上一个.revision) return;
    连接.上一个 = 状态;
    this.最近状态 = 状态;
    for (const 监听 of [...this.监听器们]) 监听(状态);
  }

  /** 换了人的连接顺手关掉，不算失败。 */
  private 有效(连接: 连接): boolean {
    if (连接 !== this.当前连接) return false;
    if (获得当前用户id() === 连接.用户id && API管理器.获得token() === 连接.token) return true;
    this.关闭连接();
    return false;
  }

  private 断开(连接: 连接): void {
    if (!this.有效(连接)) return;
    this.关闭连接();
    if (performance.now() - 连接.开始于 > 算是连上毫秒) this.节奏.成了();
    this.节奏.没成();
  }

  private 关闭连接(): void {
    const 连接 = this.当前连接;
    this.当前连接 = undefined;
    连接?.控制.abort();
  }
}
