/*
 * Handles repairing yesterday's missed day, with coins or through the plan. 显示补签弹窗 shows the
 * choices and closes before running the chosen one; 补签 checks the current state again, submits and
 * reports with a short message.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语, 填入文案 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 显示小窝提示 } from '../pet/messages';
import { 可以补签, 能补的昨天, 补签花费 } from '../pet/rules';
import { 取宠物状态 } from '../pet/state';
import { 提交补签 } from '../pet/writes';
import { 翻译固定文案 } from '../texts';

export const 补昨天的话 = {
  说明: () =>
    双语(
      '昨天还有没交代的事，去计划里补上就算数，不花团币。',
      'Yesterday still has things to account for. Fill them in and the day counts, no coins needed.',
    ),
  按钮: () => 双语('看看昨天的计划', 'Open yesterday’s plan'),
};

/** 弹窗开着的时候情况可能变了，按下去时再看一遍。 */
export async function 补签(): Promise<void> {
  const 状态 = 取宠物状态();
  // Eligibility comes before the price, so someone who can't repair at all isn't told about
  // missing coins. A submit that returns false adds no message here.
  if (!可以补签(状态)) 显示小窝提示(状态.打卡?.madeupThisWeek ? '小窝补签本周已用' : '小窝补签昨天不用');
  else if (状态.代币 < 补签花费(状态)) 显示小窝提示('小窝补签代币不够');
  else if (await 提交补签()) 显示小窝提示('小窝补签成功');
}

export function 显示补签弹窗(根: ShadowRoot, 去补昨天: () => void): HTMLElement {
  const 状态 = 取宠物状态();
  const 花费 = { n: 补签花费(状态) };
  // When yesterday can still be filled in from the plan, that free way leads and the paid button
  // becomes secondary.
  const 不用花钱 = 能补的昨天(状态) !== null;
  const 标题 = 翻译固定文案('小窝补签标题');
  // Shared by the buttons and the dismissal, so a double tap can't pay twice or run two answers.
  let 答过 = false;
  // Returns a handler; called without an argument it just closes. 遮罩 is defined further down,
  // which works because handlers run later.
  const 回答 = (然后?: () => unknown) => () => {
    if (答过) return;
    答过 = true;
    关闭交互层(遮罩, false, () => void 然后?.());
  };
  const 卡 = 创建元素('div', {
    className: '补签卡',
    children: [
      创建元素('span', { className: '补签图标', children: 创建线条图标('drop', 28) }),
      创建元素('h2', { children: 标题 }),
      创建元素('p', {
        children: 不用花钱
          ? 补昨天的话.说明()
          : [填入文案(翻译固定文案('小窝补签说明一'), 花费), 创建元素('br'), 翻译固定文案('小窝补签说明二')],
      }),
      不用花钱 && 创建按钮(补昨天的话.按钮(), { 通栏: true, onclick: 回答(去补昨天) }),
      创建按钮(填入文案(翻译固定文案('小窝补签按钮'), 花费), {
        ...(不用花钱 && { 种类: '次要' }),
        通栏: true,
        onclick: 回答(补签),
      }),
      创建按钮(翻译固定文案('小窝补签算了'), { 种类: '安静', 通栏: true, onclick: 回答() }),
    ],
  });
  const 遮罩 = 创建元素('div', { className: '补签遮罩', role: 'dialog', ariaLabel: 标题, children: 卡 });
  // Dismissing the layer goes through the same guarded answer as the decline button.
  打开交互层(根, 遮罩, 卡, 'confirm', 回答());
  return 遮罩;
}
