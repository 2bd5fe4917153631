import { type 协议生成推送, 协议生成推送模式, 跟随协议契约 } from '../../../toolkit/contracts/api/guide';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得 } from '../../../toolkit/request/call';
import { 限时 } from '../../shell/data/time-limit';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储JSON } from '../../shell/storage-keys';
import { 通知生成状态变化 } from './state';

type 订阅记录 = { 控制器: AbortController; 用户id: string; token: string; 启动中: Promise<void> | null };

const 空观察 = () => ({
  状态: null as 协议生成推送 | null,
  读取失败: false,
  /** 这台设备记得有一次重排在跑，服务却说空闲。 */
  任务中断: false,
  已确认任务: null as string | null,
});
let 观察 = 空观察();
let 订阅: 订阅记录 | null = null;

const 运行中键 = (用户id: string) => 用户键(每用户存储键.协议重排中, 用户id);

export const 读取协议重排观察 = () => ({
  ...观察,
  已确认: 观察.已确认任务 !== null && 观察.已确认任务 === 观察.状态?.任务id,
});
/** 连接断了以后，最后听到的“还在跑”不再作数：否则谁也生成不了。 */
export const 协议重排进行中 = (): boolean => 观察.状态?.状态 === 'running' && !观察.读取失败;

export function 重置协议生成订阅(): void {
  订阅?.控制器.abort();
  订阅 = null;
  观察 = 空观察();
}
监听会话重置(重置协议生成订阅);

export function 确认协议重排(任务id: string | null): void {
  Object.assign(观察, { 已确认任务: 任务id, 任务中断: false });
  if (订阅) 写入存储(运行中键(订阅.用户id), null);
  通知生成状态变化();
}

function 记下状态(用户id: string, 状态: 协议生成推送): void {
  const 键 = 运行中键(用户id);
  Object.assign(观察, { 状态, 任务中断: false });
  if (状态.状态 === 'running') 观察.已确认任务 = null;
  if (状态.状态 !== 'idle') 写入存储(键, 状态.状态 === 'running' ? JSON.stringify(状态) : null);
  else if (读取存储JSON(键, 协议生成推送模式)) 观察.任务中断 = true;
  else if (读取存储(键) !== null) {
    写入存储(键, null);
    throw new Error('本机记下的重排状态读不懂');
  }
  观察.读取失败 = false;
  通知生成状态变化();
}

async function 订阅协议生成状态({ 控制器, 用户id, token }: 订阅记录): Promise<void> {
  const { signal } = 控制器;
  let 上一个: 协议生成推送 | null = null;
  let 缓冲: 协议生成推送[] | null = [];
  const 应用 = (状态: 协议生成推送) => {
    if (上一个 && 上一个.服务id !== 状态.服务id) throw new Error('一次订阅里出现了第二个服务');
    if (signal.aborted || (上一个 && 状态.revision <= 上一个.revision)) return;
    上一个 = 状态;
    记下状态(用户id, 状态);
  };
  const 断了 = () => {
    if (signal.aborted) return;
    控制器.abort();
    观察.读取失败 = true;
    通知生成状态变化();
  };
  const 当推送 = ({ 协议 }: { 协议: 协议生成推送 }) => {
    try {
      if (缓冲) 缓冲.push(协议);
      else 应用(协议);
    } catch (错误) {
      void 获得网页日志().error('专属协议任务推送不符合契约', 错误);
      断了();
    }
  };
  try {
    const { 协议 } = await 安静取得(
      跟随协议契约,
      {},
      { ...限时, 信号: signal, 授权token: token, 当推送, 当断开: async () => 断了() },
    );
    for (const 状态 of [协议, ...缓冲]) 应用(状态);
    缓冲 = null;
  } catch (错误) {
    if (signal.aborted) return;
    断了();
    throw 错误;
  }
}

/** 每次都问一遍服务此刻的状态；正在问的，就等那一次。 */
export function 确保协议生成订阅(): Promise<void> {
  const [用户id, token] = [获得当前用户id(), API管理器.获得token()];
  if (订阅 && (订阅.用户id !== 用户id || 订阅.token !== token)) 重置协议生成订阅();
  if (!有远端服务 || !用户id || !token) return Promise.resolve();
  if (订阅?.启动中) return 订阅.启动中;
  订阅?.控制器.abort();
  const 记录: 订阅记录 = { 控制器: new AbortController(), 用户id, token, 启动中: null };
  订阅 = 记录;
  记录.启动中 = 订阅协议生成状态(记录).finally(() => {
    记录.启动中 = null;
  });
  return 记录.启动中;
}
