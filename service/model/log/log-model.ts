/*
 * Keeps up to 1000 recent log entries in memory and broadcasts each new one through a hub. Storing
 * and trimming come before the awaited broadcast, so an entry stays listed even when the broadcast
 * rejects.
 */
import { format } from '../../../web/toolkit/contracts/log';
import { 集线器模型, type 集线器监听器宿主 } from '../../framework/hub';

export type 日志条目 = { 时间: Date; 消息: string };

/** 留住最近的日志，并把新的一条告诉正在看的人。 */
export class 日志模型 {
  static readonly 最大日志数量 = 1000;

  private readonly 日志列表: 日志条目[] = [];
  private readonly 集线器 = new 集线器模型<日志条目>();

  获得日志列表(): 日志条目[] {
    return [...this.日志列表];
  }

  添加日志监听器(监听器: (条目: 日志条目) => Promise<void>, 宿主: 集线器监听器宿主): void {
    this.集线器.添加监听器(监听器, 宿主);
  }

  async 记录日志(...内容: unknown[]): Promise<void> {
    const 条目 = { 时间: new Date(), 消息: format(...内容) };
    this.日志列表.push(条目);
    while (this.日志列表.length > 日志模型.最大日志数量) this.日志列表.shift();
    await this.集线器.广播(条目);
  }
}
