import { type 生成入参, type 生成状态, 生成说明书契约, 跟随说明书契约 } from '../../../toolkit/contracts/api/guide';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 信息提示, 警告提示 } from '../../../toolkit/overlay/toast';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 安静调用 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts/pair';
import { 限时 } from '../../shell/data/time-limit';
import { 监听会话重置 } from '../../shell/session/signals';
import { type 说明书草稿, 读取最新说明书草稿 } from '../guide/lookups';
import { 创建待定, 换了人错误, 是中止, 生成现场, 通知生成状态变化 } from './state';

export type 复盘提交 = { 目标自评: NonNullable<生成入参['review']>['goalSelfCheck']; 有刺激: boolean };
/** 一次生成是带着什么开始的；重试时原样再来。 */
export type 生成缘由 = { 原因?: string | undefined; 复盘?: 复盘提交 | undefined };
export type 说明书生成结果 = ({ 成功: true } & 说明书草稿) | { 成功: false; 错误码: string; 待确认数量: number };
export type 说明书生成任务 = 生成缘由 & {
  任务: Promise<说明书生成结果>;
  任务id: string | null;
  开始时间: number;
  完成(结果: 说明书生成结果): void;
  失败(错误: unknown): void;
};

export const 说明书生成 = {
  当前任务: null as 说明书生成任务 | null,
  最近推送: null as 生成状态 | null,
  最近生成失败: null as 生成缘由 | null,
};

const 已结算 = new Set<string>();
const 最长重连间隔 = 15_000;
let 订阅: { 控制器: AbortController; token: string; 就绪: Promise<void> } | null = null;
let 重连: { 次数: number; 计时?: ReturnType<typeof setTimeout> } = { 次数: 0 };

export function 创建说明书生成任务(
  任务id: string | null,
  开始时间: number,
  { 原因, 复盘 }: 生成缘由 = {},
): 说明书生成任务 {
  const 待定 = 创建待定<说明书生成结果>();
  const 结束 = (成功: boolean, 提示?: () => void) => {
    if (说明书生成.当前任务 !== 记录) return;
    说明书生成.当前任务 = null;
    if (!成功) 说明书生成.最近生成失败 = { 原因, 复盘 };
    if (生成现场.前台观看数 === 0 && !生成现场.暂不提示生成结果) 提示?.();
    生成现场.暂不提示生成结果 = false;
    通知生成状态变化();
  };
  const 做好了 = () =>
    信息提示(
      双语(
        '你的皮肤说明书做好了，从原来的入口进来就能接着看。',
        'Your skin guide is ready. Come back the same way to pick up where you left off.',
      ),
    );
  const 没做成 = (错误: unknown) => {
    void 获得网页日志().warn('后台生成说明书失败', 错误);
    警告提示(
      双语(
        '刚才的皮肤说明书没有生成成功，请重新进入再试一次。',
        'Your skin guide could not be built. Please start again.',
      ),
    );
  };
  const 记录: 说明书生成任务 = {
    任务: 待定.结果,
    任务id,
    开始时间,
    原因,
    复盘,
    完成(结果) {
      待定.完成(结果);
      结束(结果.成功, 结果.成功 ? 做好了 : undefined);
    },
    失败(错误) {
      待定.失败(错误);
      结束(false, () => 没做成(错误));
    },
  };
  说明书生成.当前任务 = 记录;
  setTimeout(通知生成状态变化);
  return 记录;
}

export async function 开始生成说明书({ 原因, 复盘 }: 生成缘由) {
  const 回答 = await 安静取得(
    生成说明书契约,
    {
      ...(原因 ? { reason: 原因 } : {}),
      ...(复盘 && { review: { goalSelfCheck: { ...复盘.目标自评 }, irritation: 复盘.有刺激 } }),
    },
    限时,
  );
  return 'error' in 回答
    ? ({ 成功: false, 错误码: 回答.error, 待确认数量: 回答.pendingCount ?? 0 } as const)
    : ({ 成功: true, 任务id: 回答.taskId } as const);
}

export async function 运行说明书生成(任务: 说明书生成任务): Promise<void> {
  try {
    const 回答 = await 开始生成说明书(任务);
    if (!回答.成功) return 任务.完成(回答);
    任务.任务id = 回答.任务id;
  } catch (错误) {
    return 任务.失败(错误);
  }
  if (说明书生成.当前任务 !== 任务) return;
  // 结果可能比回答先到，那时还认不出是这一次的。
  const 先到的 = 说明书生成.最近推送;
  if (先到的 && 先到的.状态 !== 'idle' && 先到的.任务id === 任务.任务id) 处理说明书生成推送(先到的);
  // 任务开始之前就发出的订阅，第一个回答可能还是“空闲”。
  if (订阅 && 说明书生成.最近推送 === null) 结束订阅();
  await 确保说明书生成订阅();
}

async function 结算成功(任务: 说明书生成任务, 报告id: string): Promise<void> {
  try {
    const 草稿 = await 读取最新说明书草稿();
    if (草稿?.报告id !== 报告id) throw new Error('说明书已生成，但没有找到对应的草稿');
    任务.完成({ 成功: true, ...草稿 });
  } catch (错误) {
    任务.失败(错误);
  }
}

export function 处理说明书生成推送(推送: 生成状态): void {
  说明书生成.最近推送 = 推送;
  const 任务 = 说明书生成.当前任务;
  if (推送.状态 === 'idle') {
    if (任务?.任务id && !已结算.has(任务.任务id)) 任务.失败(new Error('后端丢失了说明书生成任务'));
    return;
  }
  if (已结算.has(推送.任务id) || (任务 && 任务.任务id !== 推送.任务id)) return;
  if (推送.状态 === 'running') {
    if (任务) 任务.开始时间 = 推送.开始时间;
    else 创建说明书生成任务(推送.任务id, 推送.开始时间);
    return;
  }
  const { 结局, 入参 } = 推送;
  if (结局.success && !任务) return;
  已结算.add(推送.任务id);
  if (结局.success) return void (任务 && 结算成功(任务, 结局.reportId));
  if (任务) return 任务.完成({ 成功: false, 错误码: 结局.error, 待确认数量: 0 });
  const 复盘 = 入参.review && { 目标自评: 入参.review.goalSelfCheck, 有刺激: 入参.review.irritation };
  说明书生成.最近生成失败 = { 原因: 入参.reason, 复盘 };
  通知生成状态变化();
}

function 结束订阅(): void {
  const 旧的 = 订阅;
  订阅 = null;
  说明书生成.最近推送 = null;
  clearTimeout(重连.计时);
  旧的?.控制器.abort();
}

/** 手机每次退到后台连接都会断；只要还跟着一次生成，就接回去。 */
function 接回去(): void {
  if (说明书生成.当前任务?.任务id) 确保说明书生成订阅().catch(() => undefined);
}

async function 订阅说明书生成状态(控制器: AbortController): Promise<void> {
  const { signal } = 控制器;
  let 缓冲: 生成状态[] | null = [];
  const 断了 = () => {
    if (signal.aborted) return;
    结束订阅();
    重连.计时 = setTimeout(接回去, Math.min(最长重连间隔, 1000 * 2 ** 重连.次数++));
  };
  try {
    const 响应 = await 安静调用(
      跟随说明书契约,
      {},
      {
        ...限时,
        信号: signal,
        当推送: ({ 生成 }) => {
          if (signal.aborted) return;
          重连.次数 = 0;
          if (缓冲) 缓冲.push(生成);
          else 处理说明书生成推送(生成);
        },
        当断开: async () => 断了(),
      },
    );
    if (signal.aborted) return;
    if (响应.status !== 'success') throw new Error('订阅说明书生成状态失败');
    for (const 推送 of [响应.data.生成, ...缓冲]) 处理说明书生成推送(推送);
    缓冲 = null;
  } catch (错误) {
    if (signal.aborted && 是中止(错误)) return;
    断了();
    throw 错误;
  }
}

/** 答复时 `最近推送` 已经是服务此刻的样子。 */
export function 确保说明书生成订阅(): Promise<void> {
  const token = API管理器.获得token();
  if (订阅 && 订阅.token !== token) 结束订阅();
  if (!有远端服务 || !token) return Promise.resolve();
  if (订阅) return 订阅.就绪;
  const 控制器 = new AbortController();
  const 就绪 = Promise.resolve().then(() => 订阅说明书生成状态(控制器));
  订阅 = { 控制器, token, 就绪 };
  return 就绪;
}

window.addEventListener('online', 接回去);
document.addEventListener('visibilitychange', () => document.hidden || 接回去());

监听会话重置(() => {
  const 任务 = 说明书生成.当前任务;
  结束订阅();
  重连 = { 次数: 0 };
  已结算.clear();
  Object.assign(说明书生成, { 当前任务: null, 最近生成失败: null });
  任务?.失败(换了人错误());
});
