import { v4 as 新编号 } from 'uuid';
import type { 契约通道 } from '../../../service/interface-logic/project/app-interface';
import type { 聊天进度状态, 跟随聊天进度契约, 轮次状态 } from '../../../web/toolkit/contracts/api/chat';
import { 每用户内存 } from '../model/per-user';

type 推送通道 = 契约通道<typeof 跟随聊天进度契约>;
type 不带版本<状态> = 状态 extends unknown ? Omit<状态, '服务id' | 'revision'> : never;

/** 每次启动换一个：页面靠它知道序号从头数了。 */
const 服务id = 新编号();

/** 一个人最近的一轮做到哪儿了，和正看着的页面。 */
class 聊天进度 {
  private 现状: 聊天进度状态 = { 状态: 'idle', 服务id, revision: 0 };
  private readonly 通道们 = new Set<推送通道>();

  跟随(通道: 推送通道 | undefined): 聊天进度状态 {
    if (通道) {
      this.通道们.add(通道);
      通道.当关闭(() => this.通道们.delete(通道));
    }
    return this.现状;
  }

  async 更新(状态: 不带版本<轮次状态>): Promise<void> {
    const 进度 = { ...structuredClone(状态), 服务id, revision: this.现状.revision + 1 };
    this.现状 = 进度;
    await Promise.all([...this.通道们].map((通道) => 通道.推送({ 进度 })));
  }
}

const 各人的进度 = 每用户内存<聊天进度>();

export function 获得聊天进度(用户id: string): 聊天进度 {
  const 进度 = 各人的进度.get(用户id) ?? new 聊天进度();
  各人的进度.set(用户id, 进度);
  return 进度;
}
