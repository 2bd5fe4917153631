/*
 * Builds the list row of a recorded food, with a hidden form for changing grams and calories and a
 * delete button. Saving and deleting both go through 写, which locks the buttons, runs the action,
 * refreshes the panel and offers a retry on failure. The handlers refer to elements declared
 * further down, which works because they run only after the row is complete.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语, 格式化数字 } from '../../../toolkit/texts';
import { 修改饮食记录份量, 删除饮食记录 } from '../../shell/data/diet-records';
import type { 饮食记录 } from '../../shell/data/diet-shape';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建数字框 } from '../../shell/kit/number-input';
import { 重触反馈 } from '../../shell/native/haptics';
import { 要再存一次 } from '../left-behind';
import { 翻译固定文案 } from '../texts';
import { 两位小数 } from '../totals';
import { 克数可用, 最多 } from './candidates';
import type { 面板环境 } from './context';
import { 创建食物数值栏 } from './fields';

/**
 * Gives the first problem as text, or null if both numbers are fine. The comparisons are negated
 * so that NaN fails too. Zero calories are allowed, zero grams are not.
 */
function 修改的毛病(克数: number, 热量: number): string | null {
  if (!(克数 >= 1 && 克数 <= 最多.克数)) return 双语('克数请填 1 到 5000 之间的数字', 'Enter grams between 1 and 5000');
  if (!(热量 >= 0 && 热量 <= 最多.热量))
    return 双语('热量请填 0 到 20000 之间的数字', 'Enter calories between 0 and 20000');
  return null;
}

export function 已记食物行(
  记录: 饮食记录,
  { 刷新, 练习, 还是这个人 }: Pick<面板环境, '刷新' | '练习' | '还是这个人'>,
): HTMLElement {
  // A record without an amount is treated as 100 g, one without calories as 0 kcal.
  const { foodName: 名, amount = 100, calories = 0 } = 记录;
  const 克数 = 创建数字框('g', 两位小数(amount), { ariaLabel: 双语(`编辑 ${名} 克数`, `Edit grams for ${名}`) });
  const 热量 = 创建数字框('kcal', Math.round(calories), {
    ariaLabel: 双语(`编辑 ${名} 热量`, `Edit calories for ${名}`),
  });
  克数.输入.oninput = () => {
    const 新的 = 克数.取值();
    // Scales from the recorded values, not from what the field shows, so rounding does not build
    // up while typing. With 200 g and 90 kcal, entering 150 gives 67.5, shown as 68. A zero amount
    // is skipped to avoid dividing by it. Changing grams overwrites calories typed by hand.
    if (克数可用(新的) && amount > 0) 热量.输入.value = String(Math.round((calories * 新的) / amount));
  };

  /** 填的数留着，可以再试。也许只是回答丢了，所以不论成败都看一眼现在的样子。 */
  const 写 = async (动作: () => Promise<void>, 没成: string, 再来: string): Promise<void> => {
    // Both buttons are locked together, so a save and a delete of the same row cannot overlap.
    保存.disabled = 删除.disabled = true;
    const 记下 = 记下失败('修改饮食记录失败');
    // A rejection goes to the log handler instead of escaping, and only success yields true.
    const 成了 = await 动作().then(() => true, 记下);
    // A failed refresh is logged but does not turn a successful write into a failure.
    await 刷新().catch(记下);
    保存.disabled = 删除.disabled = false;
    // The retry repeats the same action with the numbers captured when it was submitted, not with
    // later edits. Nobody is asked once the user has changed.
    if (!成了 && 还是这个人() && (await 要再存一次(没成, undefined, 再来))) await 写(动作, 没成, 再来);
  };
  const 展开 = (开: boolean) => {
    // Visibility and the expanded state are set together, so assistive technology hears what the
    // screen shows.
    编辑行.hidden = !开;
    编辑.ariaExpanded = String(开);
    if (开) 编辑行.scrollIntoView({ block: 'nearest' });
  };
  const 编辑 = 创建按钮(翻译固定文案('编辑'), {
    种类: '安静',
    大小: '小',
    ariaLabel: 双语(`编辑 ${名}`, `Edit ${名}`),
    ariaExpanded: 'false',
    onclick: () => 展开(!!编辑行.hidden),
  });
  const 删除 = 创建按钮(翻译固定文案('删除'), {
    种类: '安静',
    大小: '小',
    ariaLabel: 双语(`删除 ${名}`, `Delete ${名}`),
    onclick: ({ detail }: MouseEvent) => {
      // 旁边一行刚删掉，连点的第二下会落在挪过来的这一行。
      if (detail > 1) return;
      重触反馈();
      void 写(
        () => 删除饮食记录(记录._id, 练习),
        双语(`“${名}”可能没有删掉`, `“${名}” may not have been deleted`),
        双语('再删一次', 'Delete again'),
      );
    },
  });
  const 保存 = 创建按钮(翻译固定文案('保存修改'), {
    type: 'submit',
    大小: '小',
    ariaLabel: 双语(`保存 ${名} 修改`, `Save changes to ${名}`),
  });
  const 编辑行 = 创建元素('form', {
    className: 'meal-record-edit',
    hidden: true,
    noValidate: true,
    onsubmit: (事件: Event) => {
      // Without this the browser would submit the form itself and load a page.
      事件.preventDefault();
      // An empty or unreadable field becomes NaN, which 修改的毛病 rejects, so no write starts.
      const [新克数, 新热量] = [克数.取值() ?? Number.NaN, 热量.取值() ?? Number.NaN];
      const 毛病 = 修改的毛病(新克数, 新热量);
      if (毛病) 警告提示(毛病);
      else
        void 写(
          () => 修改饮食记录份量(记录, 新克数, 新热量, 练习),
          双语(`“${名}”可能没有改好`, `The change to “${名}” may not have been saved`),
          双语('再改一次', 'Change again'),
        );
    },
    children: [
      创建食物数值栏(翻译固定文案('份量'), 'g', 克数),
      创建食物数值栏(翻译固定文案('热量'), 'kcal', 热量),
      保存,
    ],
  });
  // Shows the record's own values; typing in the form leaves this line unchanged.
  const 数字 = 创建元素('small', { children: `${两位小数(amount)}g · ${格式化数字(Math.round(calories))} kcal` });
  return 创建元素('li', {
    className: 'meal-record',
    children: [创建元素('div', { children: [创建元素('b', { children: 名 }), 数字] }), 编辑, 删除, 编辑行],
  });
}
