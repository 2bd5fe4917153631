import type { 已执行动作 } from '../../../toolkit/contracts/api/chat-actions';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 显示顶部行动提示 } from '../../shell/kit/toasts/action-toast';
import { 提示没留住, 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 撤销聊天动作 } from './requests';
import { 撤销结局文案, 没撤销成文案 } from './rules';

type 撤销各件结果<动作 = 已执行动作> = { 用户id: string | null; 成了: 动作[]; 来不及: 动作[]; 没听到: 动作[] };

export async function 撤销各件<动作 extends 已执行动作>(动作们: readonly 动作[]): Promise<撤销各件结果<动作>> {
  const 结果: 撤销各件结果<动作> = { 用户id: 获得当前用户id(), 成了: [], 来不及: [], 没听到: [] };
  for (const 动作 of 动作们) {
    const 成了 = await 撤销聊天动作(动作.operationId).catch(() => undefined);
    结果[成了 === undefined ? '没听到' : 成了 ? '成了' : '来不及'].push(动作);
  }
  return 结果;
}

/** 按了撤销就走开的人，没撤销成也要听到是哪一件；不知道成没成的，还能再来。 */
export function 离开后没撤销成({ 用户id, 来不及, 没听到 }: Omit<撤销各件结果, '成了'>): void {
  const 换了人 = () => 获得当前用户id() !== 用户id;
  if (换了人()) return;
  const 语言 = 获得当前语言();
  if (来不及.length > 0) 提示没留住(没撤销成文案(来不及, 语言, true));
  if (没听到.length === 0) return;
  显示顶部行动提示({
    文字: 没撤销成文案(没听到, 语言),
    动作文字: 翻译固定文案('撤销'),
    停留毫秒: 8000,
    点击: async () => {
      if (换了人()) return;
      const 结果 = await 撤销各件(没听到);
      离开后没撤销成(结果);
      if (结果.成了.length > 0 && !换了人()) 显示短提示(撤销结局文案('全部成功', 语言));
    },
  });
}
