/*
 * Runs one guide generation at a time and ties the server's pushes to the promise that pages wait
 * on. Starting a run yields a task id; pushes with that id then update, finish or fail the task. A
 * successful push only names the report, so the draft is read before the task completes. When an
 * answer is lost, the latest push and a comparison with the earlier draft decide whether the run
 * exists, which avoids writing a second guide over the first.
 */
import {
  type 生成入参,
  生成说明书契约,
  type 说明书生成推送,
  跟随说明书契约,
} from '../../../toolkit/contracts/api/guide';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 信息提示, 警告提示 } from '../../../toolkit/overlay/toast';
import { 安静取得 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 跟随 } from '../../../toolkit/request/following';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 双语 } from '../../../toolkit/texts/pair';
import { 监听会话重置 } from '../../shell/session/signals';
import { 草稿标识, type 说明书草稿, 读取最新说明书草稿 } from '../guide/lookups';
import { 换了人错误, 生成现场, 通知生成状态变化 } from './state';

export type 复盘提交 = { 目标自评: NonNullable<生成入参['review']>['goalSelfCheck']; 有刺激: boolean };
/** 一次生成是带着什么开始的；重试时原样再来。 */
export type 生成缘由 = {
  原因?: string | undefined;
  复盘?: 复盘提交 | undefined;
  /** 开始之前就有的草稿的标识。没听到结局时，多出来的那份就是这一次写的。 */
  原有草稿?: string | undefined;
};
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
  最近推送: null as 说明书生成推送 | null,
  /** 首页重读以前，先照它画：卡片和提示一起变。 */
  刚写好: null as 说明书草稿 | null,
  最近生成失败: null as (生成缘由 & Partial<Pick<说明书生成任务, '任务id' | '开始时间'>>) | null,
};

/**
 * Ids whose outcome has been taken in, so that a repeated push is not handled twice.
 */
const 已结算 = new Set<string>();
const 跟着 = new 跟随({
  契约: 跟随说明书契约,
  收到: ({ 生成 }) => 处理说明书生成推送(生成),
  没问到() {
    说明书生成.最近推送 = null;
  },
  在等() {
    return 说明书生成.当前任务 !== null && 说明书生成.当前任务.任务id !== null;
  },
});

/** 答复时 `最近推送` 已经是服务此刻的样子；没问到就是 null，过一会儿会再问。 */
export const 确保说明书生成订阅 = (): Promise<void> => 跟着.跟上();

export function 创建说明书生成任务(任务id: string | null, 开始时间: number, 缘由: 生成缘由 = {}): 说明书生成任务 {
  const 待定 = 创建待定<说明书生成结果>();
  const 结束 = (成功: boolean, 提示?: () => void) => {
    // A task that is no longer current, for example after a session reset, changes no shared state
    // and shows no toast.
    if (说明书生成.当前任务 !== 记录) return;
    说明书生成.当前任务 = null;
    // The failed record keeps its reason and self-check, so a retry can start with the same input.
    说明书生成.最近生成失败 = 成功 ? null : 记录;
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
    ...缘由,
    完成(结果) {
      待定.完成(结果);
      // Set before the shared ending, whose notification makes listeners read this state.
      说明书生成.刚写好 = 结果.成功 ? 结果 : null;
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
  const 回答 = await 安静取得(生成说明书契约, {
    ...(原因 ? { reason: 原因 } : {}),
    ...(复盘 && { review: { goalSelfCheck: { ...复盘.目标自评 }, irritation: 复盘.有刺激 } }),
  });
  // A refusal comes back as a value and completes the task without success. A thrown error goes to
  // the runner, which may still find the run.
  return 'error' in 回答
    ? ({ 成功: false, 错误码: 回答.error, 待确认数量: 回答.pendingCount ?? 0 } as const)
    : ({ 成功: true, 任务id: 回答.taskId } as const);
}

/** 多出来的草稿就是它写的。 */
async function 已经写好(任务: 说明书生成任务): Promise<boolean> {
  // Without a recorded earlier draft there is nothing to compare with, so an existing draft is not
  // claimed as the result.
  const 草稿 = 任务.原有草稿 === undefined ? null : await 读取最新说明书草稿(安静取得);
  if (!草稿 || 草稿标识(草稿) === 任务.原有草稿) return false;
  任务.完成({ 成功: true, ...草稿 });
  return true;
}

/** 没听到结局的那一次：还在写就跟上去。答 false 是没有它的下落。 */
async function 找到下落(任务: 说明书生成任务): Promise<boolean> {
  await 跟着.重新问();
  const 推送 = 说明书生成.最近推送;
  // Anything but a running push leaves the draft comparison as the only evidence.
  if (推送?.状态 !== 'running') return 已经写好(任务);
  任务.任务id = 推送.任务id;
  return true;
}

/** `先找找`：上一次没听到结局，也许早就写了；再写一份会顶掉它。 */
export async function 运行说明书生成(任务: 说明书生成任务, 先找找 = false): Promise<void> {
  try {
    // A run that was found is followed and no new request is sent.
    if (!先找找 || !(await 找到下落(任务))) {
      const 回答 = await 开始生成说明书(任务);
      if (!回答.成功) return 任务.完成(回答);
      任务.任务id = 回答.任务id;
    }
  } catch (错误) {
    // Only a network error leaves the outcome open; other errors fail the task at once.
    const 找到了 = 错误 instanceof 网络请求错误 && (await 找到下落(任务).catch(() => false));
    if (!找到了) return 任务.失败(错误);
  }
  if (说明书生成.当前任务 !== 任务) return;
  // 结果可能比回答先到，那时还认不出是这一次的。
  const 先到的 = 说明书生成.最近推送;
  // Example: a push for task 7 arrives while the id here is still null. It is stored but ignored
  // as foreign, and is replayed now that the answer has brought id 7.
  if (先到的 && 先到的.状态 !== 'idle' && 先到的.任务id === 任务.任务id) 处理说明书生成推送(先到的);
  if (任务.任务id === null) return;
  // 任务开始之前就问出去的，答的可能还是“空闲”。
  await 跟着.重新问();
}

/** 写好的草稿还在服务那里：这会儿读不到，就过一会儿再读。 */
function 结算成功(任务: 说明书生成任务, 报告id: string): void {
  const 节奏 = new 重试节奏(() => void 读());
  async function 读(): Promise<void> {
    if (说明书生成.当前任务 !== 任务) return;
    try {
      const 草稿 = await 读取最新说明书草稿(安静取得);
      // A draft of another report fails the task, whereas a failed read only schedules another
      // attempt.
      if (草稿?.报告id === 报告id) 任务.完成({ 成功: true, ...草稿 });
      else 任务.失败(new Error('说明书已生成，但没有找到对应的草稿'));
    } catch (错误) {
      void 获得网页日志().warn('说明书写好了，还没读到', 错误);
      节奏.没成();
    }
  }
  void 读();
}

async function 服务丢了它(任务: 说明书生成任务): Promise<void> {
  // 没读到的等下一次：隔一会儿还会再问。
  const 找到了 = await 已经写好(任务).catch(() => true);
  if (!找到了) 任务.失败(new Error('后端丢失了说明书生成任务'));
}

const 读出缘由 = ({ reason, review }: 生成入参): 生成缘由 => ({
  原因: reason,
  复盘: review && { 目标自评: review.goalSelfCheck, 有刺激: review.irritation },
});

export function 处理说明书生成推送(推送: 说明书生成推送): void {
  说明书生成.最近推送 = 推送;
  const 任务 = 说明书生成.当前任务;
  if (推送.状态 === 'idle') {
    // Idle means a lost run only if the task has an id and its outcome was not yet taken in;
    // before the id arrives, idle is normal.
    if (任务?.任务id && !已结算.has(任务.任务id)) void 服务丢了它(任务);
    return;
  }
  if (已结算.has(推送.任务id)) return;
  if (任务 && 任务.任务id !== 推送.任务id) return;
  if (推送.状态 === 'running') {
    // With no local task, as after a reload, a running push creates one, so pages can wait on it.
    if (任务) 任务.开始时间 = 推送.开始时间;
    else 创建说明书生成任务(推送.任务id, 推送.开始时间);
    return;
  }
  const { 任务id, 结局, 入参 } = 推送;
  if (结局.success && !任务) return;
  // Marked before the draft is read, so that an idle push arriving meanwhile is not taken for a
  // lost run.
  已结算.add(任务id);
  if (结局.success) return void (任务 && 结算成功(任务, 结局.reportId));
  // 重新打开过页面的人，复盘的回答只剩服务手里这一份。
  if (任务) return Object.assign(任务, 读出缘由(入参)).完成({ 成功: false, 错误码: 结局.error, 待确认数量: 0 });
  // With no task to complete, the failure is only remembered for a later retry, and no toast
  // appears.
  说明书生成.最近生成失败 = { ...读出缘由(入参), 任务id };
  通知生成状态变化();
}

监听会话重置(() => {
  const 任务 = 说明书生成.当前任务;
  跟着.停下();
  已结算.clear();
  Object.assign(说明书生成, { 当前任务: null, 最近推送: null, 刚写好: null, 最近生成失败: null });
  // Comes after the state is cleared, so waiters are rejected while the ending does nothing else.
  任务?.失败(换了人错误());
});
