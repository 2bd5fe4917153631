/*
 * Holds the latest known state of a plan regeneration in one module-level record that readers
 * copy. Pushes and answers pass through one function, which also keeps a per-user storage entry
 * while a run is under way, so a lost run can be noticed later. A session reset stops the follower
 * before emptying the record.
 */
import { type 协议生成推送, 协议生成推送模式, 跟随协议契约 } from '../../../toolkit/contracts/api/guide';
import { 跟随 } from '../../../toolkit/request/following';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储JSON } from '../../shell/storage-keys';
import { 通知生成状态变化 } from './state';

const 空观察 = () => ({
  状态: null as 协议生成推送 | null,
  读取失败: false,
  /** 这台设备记得有一次重排在跑，服务却说空闲。 */
  任务中断: false,
  已确认任务: null as string | null,
});
let 观察 = 空观察();

const 运行中键 = () => 用户键(每用户存储键.协议重排中, 获得当前用户id() ?? '');
const 在跑 = () => 观察.状态?.状态 === 'running';

export const 读取协议重排观察 = () => ({
  ...观察,
  已确认: 观察.已确认任务 !== null && 观察.已确认任务 === 观察.状态?.任务id,
});
/** 问不到服务以后，最后听到的“还在跑”不再作数：否则谁也生成不了。 */
export const 协议重排进行中 = (): boolean => 在跑() && !观察.读取失败;

const 跟着 = new 跟随({
  契约: 跟随协议契约,
  收到({ 协议 }, 是回答) {
    // An answer is taken as it is; a push needs the same service id and a higher revision, so 4
    // arriving after 5 is dropped.
    const 上一个 = 是回答 ? null : 观察.状态;
    if (上一个 && 上一个.服务id !== 协议.服务id) throw new Error('一次订阅里出现了第二个服务');
    if (!上一个 || 协议.revision > 上一个.revision) 记下状态(协议);
  },
  没问到() {
    观察.读取失败 = true;
    通知生成状态变化();
  },
  在等: 在跑,
});

export function 重置协议生成订阅(): void {
  跟着.停下();
  观察 = 空观察();
}
监听会话重置(重置协议生成订阅);

export function 确认协议重排(任务id: string | null): void {
  Object.assign(观察, { 已确认任务: 任务id, 任务中断: false });
  写入存储(运行中键(), null);
  通知生成状态变化();
}

function 记下状态(状态: 协议生成推送): void {
  const 键 = 运行中键();
  Object.assign(观察, { 状态, 任务中断: false });
  if (状态.状态 === 'running') 观察.已确认任务 = null;
  // An idle state leaves a readable marker in place, so 任务中断 is set again after a reload until
  // 确认协议重排 clears it.
  if (状态.状态 !== 'idle') 写入存储(键, 状态.状态 === 'running' ? JSON.stringify(状态) : null);
  else if (读取存储JSON(键, 协议生成推送模式)) 观察.任务中断 = true;
  else if (读取存储(键) !== null) {
    写入存储(键, null);
    throw new Error('本机记下的重排状态读不懂');
  }
  观察.读取失败 = false;
  通知生成状态变化();
}

/** 每次都问一遍服务此刻的状态；正在问的，就等那一次。 */
export const 确保协议生成订阅 = (): Promise<void> => 跟着.问();
