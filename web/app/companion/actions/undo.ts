/*
 * Undoes a set of actions in sequence and records each result in the row itself, so callers read
 * the outcome from the rows they passed in. The returned function is for callers whose card has
 * gone: it reports what was not undone through toasts, and offers another try for rows that went
 * unheard.
 */
import type { 已执行动作 } from '../../../toolkit/contracts/api/chat-actions';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 加说明 } from '../../../toolkit/texts/pair';
import { 显示顶部行动提示 } from '../../shell/kit/toasts/action-toast';
import { 提示没留住, 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 撤销聊天动作 } from './requests';
import { 判定撤销结局, 动作失败文案, 撤销结局文案, 没撤销成文案, type 限时 } from './rules';

export type 撤销行 = { 项: 限时<已执行动作>; 状态: '待撤销' | '撤销中' | '已撤销' | '来不及' | '说不清' };

export const 列成行 = (动作们: readonly 限时<已执行动作>[]): 撤销行[] => 动作们.map((项) => ({ 项, 状态: '待撤销' }));
export const 挑出 = (行们: readonly 撤销行[], 状态: 撤销行['状态']): 限时<已执行动作>[] =>
  行们.filter((行) => 行.状态 === 状态).map(({ 项 }) => 项);

/**
 * 一件接一件。没听到回答的还是“待撤销”：再按一次，服务会照实说；不认得重复的服务说不出，就不请人再按。
 * 答一个函数，给按了撤销就走开的人：在他现在的地方说没撤销成的是哪一件。
 */
export async function 撤销各行(行们: readonly 撤销行[], 变了 = () => {}): Promise<() => void> {
  // Kept to make sure a late report is shown only if the same user is still signed in.
  const 用户id = 获得当前用户id();
  // Marked before the first await, so a filter for 待撤销 finds none of these rows while requests are
  // running.
  for (const 行 of 行们) 行.状态 = '撤销中';
  变了();
  for (const 行 of 行们) {
    // A throw becomes undefined, which stays distinct from false: unheard is not the same as too
    // late.
    const 成了 = await 撤销聊天动作(行.项.operationId).catch(() => undefined);
    const 没听到 = 服务认得重复() ? '待撤销' : '说不清';
    行.状态 = 成了 === undefined ? 没听到 : 成了 ? '已撤销' : '来不及';
    变了();
  }
  return () => 离开后没撤销成(行们, () => 获得当前用户id() === 用户id);
}

/** 几行一起怎么样了。 */
export function 说撤销结局(行们: readonly 撤销行[]): { 成功: boolean; 文案: string } {
  if (挑出(行们, '说不清').length > 0) return { 成功: false, 文案: 动作失败文案('没听到', 获得当前语言()) };
  const 结局 = 判定撤销结局(行们.map(({ 状态 }) => 状态 === '已撤销'));
  return { 成功: 结局 !== '全部失败', 文案: 撤销结局文案(结局, 获得当前语言()) };
}

function 离开后没撤销成(行们: readonly 撤销行[], 还是他: () => boolean): void {
  if (!还是他()) return;
  const 语言 = 获得当前语言();
  const [来不及, 没听到] = [挑出(行们, '来不及'), 挑出(行们, '待撤销')];
  if (来不及.length > 0) 提示没留住(没撤销成文案(来不及, 语言, true));
  for (const { description } of 挑出(行们, '说不清')) 提示没留住(加说明(description, 动作失败文案('没听到', 语言)));
  if (没听到.length === 0) return;
  显示顶部行动提示({
    文字: 没撤销成文案(没听到, 语言),
    动作文字: 翻译固定文案('撤销'),
    停留毫秒: 8000,
    点击: async () => {
      if (!还是他()) return;
      // Fresh rows hold just the unheard actions, so those already undone or refused are not sent
      // or reported again.
      const 再来的 = 列成行(没听到);
      const 说没撤销成 = await 撤销各行(再来的);
      说没撤销成();
      if (挑出(再来的, '已撤销').length > 0 && 还是他()) 显示短提示(撤销结局文案('全部成功', 语言));
    },
  });
}
