/*
 * Holds the timing rules and the wording for chat actions, without touching the page or the
 * network. Actions get a 到期 when their reply arrives, and both the undo filter and the countdown
 * later check it through 来得及. Outcomes are first reduced to a small set of cases and then looked
 * up as Chinese and English pairs, so the language is chosen at the last step.
 */
import { 可撤销毫秒, type 已执行动作, type 待确认动作, 待确认毫秒 } from '../../../toolkit/contracts/api/chat-actions';
import type { 语言 } from '../../../toolkit/contracts/language';
import { 双语, type 文案对, 英文单复数 } from '../../../toolkit/texts/pair';

export type 确认结果项 = { description: string; ok: boolean; message: string };
/** “没听到”：也许办好了。 */
export type 动作失败 = '已过期' | '失败' | '没听到';
type 办完了 = { 类型: '完成'; 项组: 确认结果项[] };
export type 确认结果 = 办完了 | { 类型: 动作失败 };
export type 取消结果 = 办完了 | { 类型: '已取消' | '没听到' };
export type 动作结果提示 = { 成功: boolean; 文案: string };
export type 撤销结局 = '全部成功' | '部分成功' | '全部失败';
export type 倒计时读数 = { 剩余秒数: number; 剩余比例: number; 已结束: boolean };
export type 动作确认文案 = {
  图标: 'refresh' | 'list';
  标题: string;
  行组: string[];
  确认文字: string;
  取消文字: string;
  等待文案: string;
  等待提示?: string;
};

/** 过了 `到期`，服务就可能说来不及了：不再给人按。 */
export type 限时<动作> = 动作 & { 到期: number };
type 带来的 = { actions: 已执行动作[]; pendingActions: 待确认动作[] };
/**
 * Swaps the two action lists for versions with a 到期 and keeps the other fields of the reply type
 * as they are.
 */
export type 限时结果<结果 extends 带来的 = 带来的> = Omit<结果, keyof 带来的> & {
  actions: 限时<已执行动作>[];
  pendingActions: 限时<待确认动作>[];
};

/** 倒计时还要走完，请求也还在路上。 */
const 余地毫秒 = 10_000;
/** 事情办好以后，回答还要写这么久。 */
const 写回答毫秒 = 30_000;

/** 不知道哪一刻做的，就算是最早的那一刻。 */
export function 写上到期<结果 extends 带来的>(结果: 结果, 最早: number): 限时结果<结果> {
  // The deadline is the earliest possible moment plus the allowed window, less 10 s. An action
  // from moment 0 with a 60 s window would be offered until 50 s.
  const 限 = <动作>(动作们: 动作[], 毫秒: number) => 动作们.map((动作) => ({ ...动作, 到期: 最早 + 毫秒 - 余地毫秒 }));
  return {
    ...结果,
    actions: 限(结果.actions, 可撤销毫秒),
    pendingActions: 限(结果.pendingActions, 待确认毫秒),
  };
}
/**
 * The action cannot be older than the question, and is taken to be at most 30 s older than the
 * reply. Asked at 0 and answered at 50 s, it counts from 20 s; answered at 12 s, it counts from 0.
 */
export const 刚答的 = <结果 extends 带来的>(结果: 结果, 问的时刻: number): 限时结果<结果> =>
  写上到期(结果, Math.max(问的时刻, Date.now() - 写回答毫秒));
/**
 * The exact millisecond of 到期 still counts as in time.
 */
export const 来得及 = ({ 到期 }: { 到期: number }): boolean => Date.now() <= 到期;

/** 会话的语言可以和界面的不一样。 */
export const 按语言 = (语言: 语言, [中文, 英文]: 文案对): string => (语言 === 'en-US' ? 英文 : 中文);

export const 可以撤销 = ({ undoable, operationId }: 已执行动作): boolean => undoable && operationId !== '';
const 是重排 = ({ kind }: 待确认动作) => kind === 'protocol_regenerate';

export function 构造动作确认文案(动作: 待确认动作, 语言: 语言): 动作确认文案 {
  const 共同 = {
    标题: 动作.title,
    行组: 动作.lines,
    确认文字: 动作.confirmLabel,
    取消文字: 按语言(语言, ['再想想', 'Not now']),
  };
  // Only the re-planning kind gets 等待提示; for other kinds the field is absent.
  if (!是重排(动作)) return { ...共同, 图标: 'list', 等待文案: 按语言(语言, ['正在处理…', 'Working on it…']) };
  return {
    ...共同,
    图标: 'refresh',
    等待文案: 按语言(语言, ['正在重新安排…', 'Re-planning…']),
    等待提示: 按语言(语言, [
      '重新安排可能要一两分钟，请先别离开',
      'This can take a minute or two, please stay on this page',
    ]),
  };
}

export const 完成件数文案 = (件数: number, 语言: 语言): string =>
  按语言(语言, [`已完成 ${件数} 件事`, `${件数} ${英文单复数(件数, 'thing', 'things')} done`]);

/**
 * Reports success only when no item failed. With one item the failure text stands alone; with
 * three items and one failure it reads 2 件完成，1 件没成功, followed by that item's reason. An item's own
 * message is used first, and its description only when the message is empty.
 */
export function 汇总动作结果(动作: 待确认动作, 项组: readonly 确认结果项[], 语言: 语言): 动作结果提示 {
  const 没成的 = 项组
    .filter(({ ok }) => !ok)
    .map(({ message, description: 什么 }) => message || 按语言(语言, [`没办成：${什么}`, `Not done: ${什么}`]));
  if (没成的.length === 0) {
    const 文案 = 是重排(动作)
      ? 按语言(语言, ['护肤计划已重新安排', 'Plan re-planned'])
      : 完成件数文案(项组.length, 语言);
    return { 成功: true, 文案 };
  }
  if (项组.length === 1) return { 成功: false, 文案: 没成的.join('') };
  const 成了 = 项组.length - 没成的.length;
  return {
    成功: false,
    文案: 按语言(语言, [
      `${成了} 件完成，${没成的.length} 件没成功：${没成的.join('；')}`,
      `${成了} done, ${没成的.length} failed: ${没成的.join('; ')}`,
    ]),
  };
}

/**
 * The Record type demands a text pair for each kind of failure, so adding a kind to 动作失败 will not
 * compile until it has wording here.
 */
const 失败文案表: Record<动作失败, 文案对> = {
  已过期: ['这件事已经过期了，请重新告诉 Mirvo', 'This has expired, please tell Mirvo again'],
  失败: ['没能完成，请检查网络后再试一次', 'That did not go through. Check your connection and try again'],
  没听到: [
    '没听到结果，不知道办好了没有，看一眼记录就知道',
    'No result came back, so this may or may not be done. Check your records',
  ],
};
export const 动作失败文案 = (失败: 动作失败, 语言: 语言): string => 按语言(语言, 失败文案表[失败]);

export const 没有执行 = () => 双语('没有执行', 'Nothing was done');

/**
 * Seconds round up, so the display reaches 0 only at the very end. For 1,200 ms of 5 s it gives 4
 * seconds and a ratio of 0.76; at 4,999 ms it still shows 1 and is not finished, at 5,000 ms it
 * is. Negative elapsed time counts as 0.
 */
export function 计算撤销倒计时(已过毫秒: number, 窗口秒数 = 5): 倒计时读数 {
  const 窗口 = 窗口秒数 * 1000;
  const 剩余 = Math.max(0, 窗口 - Math.max(0, 已过毫秒));
  return { 剩余秒数: Math.ceil(剩余 / 1000), 剩余比例: 剩余 / 窗口, 已结束: 剩余 === 0 };
}

/**
 * An empty list has no true in it and therefore gives 全部失败.
 */
export function 判定撤销结局(各次: readonly boolean[]): 撤销结局 {
  if (!各次.includes(true)) return '全部失败';
  return 各次.includes(false) ? '部分成功' : '全部成功';
}

const 撤销文案表: Record<撤销结局, 文案对> = {
  全部成功: ['已撤销', 'Undone'],
  部分成功: ['部分已撤销，其余来不及了', 'Partly undone, the rest is too late'],
  全部失败: ['已经来不及撤销了', 'Too late to undo'],
};
/** 说清是哪一件：人也许已经在看别的了。 */
export function 没撤销成文案(动作们: readonly 已执行动作[], 语言: 语言, 来不及了 = false): string {
  // 来不及了 picks the wording for a definite refusal; the default wording only says the undo did not
  // work, which suits requests that can be tried again.
  const 怎么了 = 来不及了 ? 撤销文案表.全部失败 : (['没能撤销', 'Couldn’t undo'] as const);
  const 各件 = 动作们.map(({ description }) => description);
  return 按语言(语言, [`${怎么了[0]}：${各件.join('；')}`, `${怎么了[1]}: ${各件.join('; ')}`]);
}
export const 撤销结局文案 = (结局: 撤销结局, 语言: 语言): string => 按语言(语言, 撤销文案表[结局]);

/** 括号里的注不折行。 */
export const 拆分不换行片段 = (文本: string): { 文字: string; 不换行: boolean }[] =>
  文本
    .split(/(（[^（）]*）|\([^()]*\))/)
    .map((文字, 序) => ({ 文字, 不换行: 序 % 2 === 1 }))
    .filter(({ 文字 }) => 文字 !== '');
