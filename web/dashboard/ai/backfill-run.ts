/*
 * Runs a vector backfill as a loop of batch requests, feeding the cursor from each answer into the
 * next request until no next user is reported, a batch signals trouble, or the caller stops it.
 * One instance allows one run at a time. The cursor, run id and missing flag live on the instance,
 * so a later run continues from the stored cursor, while the statistics start again from zero.
 * Progress goes out after each successful answer, and the end callback gets the reason with final
 * totals.
 */
import type { 补算一批结果 } from '../../toolkit/contracts/api/dashboard-ai';

export type 结束原因 =
  | { 类型: '已停止' | '未配置向量模型' | '方舟可能不可用' | '没有进展' }
  | { 类型: '完成'; 仍有缺失: boolean }
  | { 类型: '已有任务在运行' | '请求失败'; 说明: string };
export type 运行统计 = { 已处理用户数: number; 已补算数: number; 失败数: number; 批数: number };
export type 一批的回答 = { 成功: true; 数据: 补算一批结果 } | { 成功: false; 原因: 结束原因 };
type 请求一批 = (起始用户id: string | null, 运行id: string) => Promise<一批的回答>;

const 批间隔 = 1000;

const 歇一下 = (信号: AbortSignal) =>
  new Promise<void>((完成) => {
    // An abort that has already happened fires no further event, so it must be checked before
    // listening.
    if (信号.aborted) return 完成();
    const 醒来 = () => {
      clearTimeout(计时);
      信号.removeEventListener('abort', 醒来);
      完成();
    };
    const 计时 = setTimeout(醒来, 批间隔);
    信号.addEventListener('abort', 醒来);
  });

/** 一批接一批地补；停下只打断批与批之间的等待，送出去的那一批总会做完。 */
export class 向量全补运行 {
  private readonly 运行id = `run-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`;
  private readonly 请求一批: 请求一批;
  private 控制器: AbortController | undefined;
  private 断点游标: string | null = null;
  /** 第一批就失败时没有游标，但一样是没走完。 */
  private 中断了 = false;
  /** 跟着一整轮走：续跑之前漏下的，走完时也要说。 */
  private 仍有缺失 = false;

  constructor(请求一批: 请求一批) {
    this.请求一批 = 请求一批;
  }

  运行中 = (): boolean => this.控制器 !== undefined;
  可续跑 = (): boolean => this.中断了;
  停止 = (): void => this.控制器?.abort();

  async 运行(回调: {
    进度: (统计: 运行统计) => void;
    结束: (原因: 结束原因, 统计: 运行统计) => unknown;
  }): Promise<void> {
    if (this.控制器) return;
    this.控制器 = new AbortController();
    const 统计 = { 已处理用户数: 0, 已补算数: 0, 失败数: 0, 批数: 0 };
    const 原因 = await this.逐批(this.控制器.signal, 统计, 回调.进度).catch(
      (错误: unknown): 结束原因 => ({ 类型: '请求失败', 说明: 错误 instanceof Error ? 错误.message : String(错误) }),
    );
    // Cleared before the end callback, so that callback already sees the instance as idle and may
    // start another run.
    this.控制器 = undefined;
    this.中断了 = 原因.类型 !== '完成';
    await 回调.结束(原因, { ...统计 });
  }

  private async 逐批(停了: AbortSignal, 统计: 运行统计, 进度: (统计: 运行统计) => void): Promise<结束原因> {
    while (!停了.aborted) {
      const 游标 = this.断点游标;
      const 回答 = await this.请求一批(游标, this.运行id);
      // The cursor is untouched on failure, so resuming asks for the same batch again.
      if (!回答.成功) return 回答.原因;
      const 这批 = 回答.数据;
      this.断点游标 = 这批.下一个起始用户id;
      统计.批数 += 1;
      统计.已处理用户数 += 这批.已处理用户数;
      统计.已补算数 += 这批.已补算向量数;
      统计.失败数 += 这批.失败数;
      // 从头来过，之前漏下的都会再遇到。
      this.仍有缺失 = (游标 !== null && this.仍有缺失) || 这批.仍有缺失的用户数 > 0;
      进度({ ...统计 });
      if (!这批.向量是否已配置) return { 类型: '未配置向量模型' };
      if (这批.已补算向量数 === 0 && 这批.失败数 > 0) return { 类型: '方舟可能不可用' };
      if (this.断点游标 === null) return { 类型: '完成', 仍有缺失: this.仍有缺失 };
      // An unchanged cursor with nothing processed would only send the same request again.
      if (this.断点游标 === 游标 && 这批.已补算向量数 === 0 && 这批.已处理用户数 === 0) return { 类型: '没有进展' };
      await 歇一下(停了);
    }
    return { 类型: '已停止' };
  }
}
