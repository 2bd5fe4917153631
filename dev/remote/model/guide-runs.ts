/*
 * Holds each user's guide progress in memory and passes every update to the pages following it.
 */
import type { 契约通道 } from '../../../service/interface-logic/project/app-interface';
import type { 说明书生成推送, 跟随说明书契约 } from '../../../web/toolkit/contracts/api/guide';
import { 每用户内存 } from './per-user';

type 推送通道 = 契约通道<typeof 跟随说明书契约>;

/** 一个人的说明书写到哪儿了，和正在看着的页面。只在内存里：服务重启，页面会看到任务丢了。 */
class 说明书进度 {
  现状: 说明书生成推送 = { 状态: 'idle' };
  /** 下一个页面来看时，在回答它之前做的事。 */
  有人来看时: (() => Promise<void>) | undefined;
  private readonly 通道们 = new Set<推送通道>();

  get 有人在看(): boolean {
    return this.通道们.size > 0;
  }

  async 跟随(通道: 推送通道 | undefined): Promise<说明书生成推送> {
    // The callback is cleared before it is awaited, so two pages arriving together run it once.
    // The answer is the state on arrival; later changes reach the page through its channel, which
    // is registered before the wait.
    const { 现状, 有人来看时 } = this;
    this.有人来看时 = undefined;
    if (通道) {
      this.通道们.add(通道);
      通道.当关闭(() => this.通道们.delete(通道));
    }
    await 有人来看时?.();
    return 现状;
  }

  async 更新(生成: 说明书生成推送): Promise<void> {
    this.现状 = 生成;
    await Promise.all([...this.通道们].map((通道) => 通道.推送({ 生成 })));
  }
}

const 各人的进度 = 每用户内存<说明书进度>();

export function 获得说明书进度(用户id: string): 说明书进度 {
  const 进度 = 各人的进度.get(用户id) ?? new 说明书进度();
  各人的进度.set(用户id, 进度);
  return 进度;
}
