/*
 * Holds the latest state of a long job for each user and pushes changes to the pages watching it.
 * A page joins through 跟随 and gets the state as the answer; 更新 replaces the state before sending
 * it to the open channels.
 */
import type { 契约通道 } from '../../../service/interface-logic/project/app-interface';
import type { 契约, 推送消息 } from '../../../web/toolkit/contracts/api/contract';
import { 每用户内存 } from './per-user';

/** 替一个人做的一件长事到哪儿了，和正在看着的页面。 */
class 进度<约 extends 契约> {
  现状: 推送消息<约>;
  /** 下一个页面来看时，在回答它之前做的事。 */
  有人来看时: (() => Promise<void>) | undefined;
  private readonly 通道们 = new Set<契约通道<约>>();

  constructor(起初: 推送消息<约>) {
    this.现状 = 起初;
  }

  get 有人在看(): boolean {
    return this.通道们.size > 0;
  }

  async 跟随(通道: 契约通道<约> | undefined): Promise<推送消息<约>> {
    // Both are read before the await, so the answer is the state at arrival and later changes come
    // through the channel. Clearing the hook first keeps a second page from running it again.
    const { 现状, 有人来看时 } = this;
    this.有人来看时 = undefined;
    if (通道) {
      this.通道们.add(通道);
      通道.当关闭(() => this.通道们.delete(通道));
    }
    await 有人来看时?.();
    return 现状;
  }

  async 更新(现状: 推送消息<约>): Promise<void> {
    this.现状 = 现状;
    await Promise.all([...this.通道们].map((通道) => 通道.推送(现状)));
  }
}

/** 只在内存里：服务重启，页面会看到任务丢了。 */
export function 每人的进度<约 extends 契约>(起初: () => 推送消息<约>): (用户id: string) => 进度<约> {
  const 各人的 = 每用户内存<进度<约>>();
  return (用户id) => {
    const 他的 = 各人的.get(用户id) ?? new 进度<约>(起初());
    各人的.set(用户id, 他的);
    return 他的;
  };
}
