/*
 * Syncs the tutorial marks and hidden items of this device with the service in both directions. An
 * account loading event fills 状态 with what the service already knows and writes it locally; 同步教程标记
 * then uploads the difference in batches until none is left. 设置教程标记 records a new mark and starts
 * the same upload. 状态 is replaced when an account loads and cleared on a session reset, so running
 * work compares itself against it.
 */
import * as z from 'zod';
import { 已看契约 } from '../../../toolkit/contracts/api/account';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 监听会话重置, 监听账号已载入 } from './signals';
import { 保存已看记录, 写下教程标记, type 教程标记, 教程标记们, 教程标记已设置, 读取已看记录 } from './tutorial-marks';

const 上传时限 = 10_000;
const 每次最多 = 50;
const 最长编号 = 120;

const 标记模式 = z.enum(教程标记们 as [教程标记, ...教程标记[]]);
const 服务端模式 = z.object({
  seenMarks: z.array(标记模式),
  seenSets: z.looseObject({ journeyHidden: z.array(z.string()).default([]) }),
});

/** 服务答过账号才有。 */
type 教程同步状态 = {
  用户id: string;
  授权token: string | null;
  服务端已展示: Set<教程标记>;
  服务端已看集合: Set<string>;
  同步中: boolean;
};
let 状态: 教程同步状态 | null = null;

/** 在别的设备上看过的提示，这里不再出现；在这里看过的，随后告诉服务。 */
export function 启动教程标记同步(): void {
  监听会话重置(() => {
    状态 = null;
  });
  监听账号已载入(({ 用户id, token, 服务端 }) => {
    if (token !== API管理器.获得token()) return;
    // Cleared before the answer is checked, so a missing or malformed one leaves no state and
    // nothing is uploaded.
    状态 = null;
    if (!服务端) return;
    const 回答 = 服务端模式.safeParse({ seenMarks: 服务端.已展示, seenSets: 服务端.已看集合 });
    if (!回答.success) {
      void 获得网页日志().warn('服务端教程标记格式错误', 回答.error);
      return;
    }
    状态 = { 用户id, 授权token: token, 服务端已展示: new Set(), 服务端已看集合: new Set(), 同步中: false };
    采用服务端标记(状态, 回答.data);
    void 同步教程标记();
  });
}

function 采用服务端标记(目标: 教程同步状态, { seenMarks, seenSets }: z.infer<typeof 服务端模式>): void {
  for (const 标记 of seenMarks) {
    目标.服务端已展示.add(标记);
    写下教程标记(目标.用户id, 标记);
  }
  for (const 项目 of seenSets.journeyHidden) {
    目标.服务端已看集合.add(项目);
    保存已看记录(目标.用户id, 'journeyHidden', 项目);
  }
}

function 找出未上传({ 用户id, 服务端已展示, 服务端已看集合 }: 教程同步状态) {
  return {
    seen: 教程标记们.filter((标记) => !服务端已展示.has(标记) && 教程标记已设置(用户id, 标记)),
    journeyHidden: [...读取已看记录(用户id, 'journeyHidden')]
      .filter((项目) => 项目.length > 0 && 项目.length <= 最长编号 && !服务端已看集合.has(项目))
      .slice(0, 每次最多),
  };
}

/** 从不抛出；没送到的，下次进入应用再送。 */
export async function 同步教程标记(): Promise<void> {
  const 本次 = 状态;
  // A call during a running sync can return at once, since the loop looks for unsent marks again
  // after each answer.
  if (!本次 || 本次.同步中) return;
  本次.同步中 = true;
  try {
    for (;;) {
      const { seen, journeyHidden } = 找出未上传(本次);
      if (seen.length + journeyHidden.length === 0) return;
      const 响应 = await 安静调用(
        宽读(已看契约, 服务端模式),
        { seen, seenSets: { journeyHidden } },
        { 授权token: 本次.授权token, 时限: 上传时限 },
      );
      // Compares the object itself: a reset or a new load during the request makes this answer
      // belong to an old session.
      if (状态 !== 本次 || API管理器.获得token() !== 本次.授权token) return;
      if (响应.status !== 'success') throw new Error(`同步教程已展示标记失败：${响应.status}`);
      采用服务端标记(本次, 响应.data);
      const 没确认 =
        seen.some((标记) => !本次.服务端已展示.has(标记)) ||
        journeyHidden.some((项目) => !本次.服务端已看集合.has(项目));
      // An unconfirmed mark would be found unsent again in the next round and be sent without end.
      if (没确认) throw new Error('服务端未确认已上传的教程标记');
    }
  } catch (错误) {
    void 获得网页日志().warn('同步教程已展示标记失败，之后进入应用时重试', 错误);
  } finally {
    本次.同步中 = false;
  }
}

/** 记下看过一个提示，随即告诉服务。 */
export function 设置教程标记(用户id: string, 标记: 教程标记): void {
  写下教程标记(用户id, 标记);
  void 同步教程标记();
}
