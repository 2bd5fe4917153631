/*
 * Teaches the daily plan on a sample that lives in memory: checking a task off, noting one as not
 * done, reading progress and switching to tomorrow. The script changes the sample's data after a
 * step and then redraws the whole day view, so the screen follows the data and not the other way
 * round. Lookups of cards and buttons have to come after the redraw, because the earlier nodes
 * have been replaced. Starting from the plan page skips the home part.
 */
import { 创建元素 } from '../../../toolkit/base';
import { type 协议任务项, 协议任务项模式, type 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 数完成 } from '../../protocol/check-in/day-complete';
import { 列出日子 } from '../../protocol/day/day-switch';
import { 渲染协议日 } from '../../protocol/day/day-view';
import { 创建任务卡 } from '../../protocol/day/task-card';
import { 创建协议页头 } from '../../protocol/page/header';
import { 协议页样式 } from '../../protocol/page/page-style';
import { 翻译固定文案 as 翻译计划文案 } from '../../protocol/texts';
import { 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 空首页摘要 } from '../../shell/frame/home-summary';
import { 显示长按菜单 } from '../../shell/kit/long-press/bubble-menu';
import type { 练习会话 } from '../../shell/practice/session';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户 } from '../../shell/session/current-user';
import { 播放音效 } from '../../shell/sound/effects';
import { 创建首页练习画面 } from './home-replica';
import { 翻译固定文案 } from './texts';

const 示例任务 = [
  ['cleanse', '早', '温和洁面', 'Cleanse gently'],
  ['sunscreen', '早', '涂好防晒', 'Apply sunscreen'],
  ['moisturise', '晚', '薄涂保湿乳', 'A thin layer of moisturizer'],
] as const;
/**
 * Keyed by task id, with the array position as the step: sunscreen gets step 1 in the 早 slot.
 */
const 元数据 = Object.fromEntries(示例任务.map(([id, slot], step) => [id, { slot, step, role: '', goalIds: [] }]));
const 不做事 = () => undefined;

/** 一份只在内存里的计划，从今天开始。 */
class 示例计划 {
  readonly 今天 = 取用户业务日期();
  /**
   * Array.from runs the builder once per day, so the seven days hold separate task objects and
   * checking off today's 洁面 leaves the other days alone.
   */
  readonly 各天 = Array.from({ length: 7 }, () =>
    示例任务.map(([id, slot, 中文, 英文]) =>
      协议任务项模式.parse({ id, slot, category: '护肤', content: 双语(中文, 英文) }),
    ),
  );
  readonly 协议: 协议文档 = {
    ...{ _id: 'practice', userId: 'practice', generatedAt: 0 },
    weeklyProtocol: { startDate: this.今天, generatedAt: 0, days: this.各天 },
  };
  /**
   * Matches by object identity, so the entry has to be the very object held in 各天, not one with an
   * equal id.
   */
  readonly 没做的 = new Set<协议任务项>();

  画一天(日序号: number): HTMLElement {
    const { 协议, 没做的 } = this;
    const 任务组 = this.各天[日序号] ?? [];
    const 未来 = 日序号 > 0;
    return 渲染协议日({
      ...{ 协议id: 协议._id, 日序号, 任务组, 未来 },
      日子们: 列出日子(this.今天, this.今天, (哪天) => 数完成({ 协议, 日序号: 哪天 })),
      分组: { 元数据, 每周约定: [] },
      礼盒: null,
      是否完成: ({ completed }) => completed,
      标了没做: (任务) => 没做的.has(任务),
      创建任务卡: (任务) =>
        创建任务卡({
          ...{ 任务, 已完成: 任务.completed, 今天没做: 没做的.has(任务), 未来, 正在保存: false, 待同步: false },
          ...{ 产品建议: null, 打卡: 不做事, 切换没做: null, 打开用法: null },
        }),
      切换日期: 不做事,
      整组完成: 不做事,
    });
  }
}

/** 长按，再在菜单里选“今天没做”；哪一步跳过了都算练过。 */
async function 练没做(练习: 练习会话, 按钮: HTMLElement, 记号: HTMLElement): Promise<void> {
  const 按了 = await 练习.等长按(
    按钮,
    记号,
    双语('没做的，长按它。', 'Skipped one? Press and hold it.'),
    双语('按住不放，等一圈转满。', 'Keep holding until the ring is full.'),
    1,
  );
  if (!按了) return;
  // The menu is built before 等点选 hands over its callback, so the menu item calls through this
  // variable and picks up the real one at click time.
  let 选了: () => void = 不做事;
  const 没做 = 翻译计划文案('今天没做');
  显示长按菜单(记号, [
    { 标签: 翻译计划文案('做好了'), 图标: 'check', 已选: false, 选择: 不做事 },
    { 标签: 没做, 图标: 'minus', 已选: false, 选择: () => 选了() },
  ]);
  // 今天没做 is the second entry, hence the last button; the menu has to be on screen before this
  // query.
  const 那一项 = 练习.宿主.querySelector<HTMLElement>('[role="menu"] button:last-child');
  if (!那一项) return;
  const 说明 = 双语('如实记下就好，这也算有了交代。', 'An honest note counts too.');
  await 练习.等点选(那一项, 双语(`选“${没做}”。`, `Choose “${没做}”.`), 说明, 1, (做到了) => {
    选了 = 做到了;
  });
  那一项.closest('[role="menu"]')?.parentElement?.remove();
}

/** 人已经在计划页上时，从“护肤计划”那一段开始。 */
export async function 首页与护肤计划练习(练习: 练习会话, 起点: '首页' | '护肤计划' = '首页'): Promise<void> {
  const 用户 = 获得当前用户();
  const 计划 = new 示例计划();
  const [洁面, 防晒] = 计划.各天[0] ?? [];
  if (!洁面 || !防晒) return;
  练习.设置白绒豆讲解(读取绒豆名字(用户?.id ?? ''));
  if (起点 === '首页') {
    const nickname = 用户?.nickname || 翻译固定文案('练习同学');
    const { 任务 } = 创建首页练习画面(练习, { 用户: { nickname }, 摘要: 空首页摘要, 协议: 计划.协议, 日序号: 0 });
    await 练习.等操作(
      任务,
      双语('每天从这里进。', 'Start here every day.'),
      双语('点这张卡片，看看今天要做什么。', 'Tap this card to see what’s on today.'),
    );
  }

  let 当天 = 计划.画一天(0);
  const 样式 = 创建元素('style', { textContent: 协议页样式 });
  练习.正式页面('protocol-page', null, 样式, ...创建协议页头(计划.协议, { 返回: 不做事 }), 当天);
  const 重画 = (日序号 = 0) => {
    const 新的 = 计划.画一天(日序号);
    当天.replaceWith(新的);
    当天 = 新的;
  };
  const 找 = (选择器: string) => {
    // Searches the current 当天, so after a redraw it finds the new nodes; a missing one stops the
    // practice with an error.
    const 元素 = 当天.querySelector<HTMLElement>(选择器);
    if (!元素) throw new Error(翻译固定文案('请重新进入'));
    return 元素;
  };
  const 卡 = ({ id }: 协议任务项, 里面 = '') => 找(`[data-task-id="${id}"] ${里面}`);

  await 练习.等操作(
    卡(洁面, 'button'),
    双语('做完一项，点一下。', 'Done one? Tap it.'),
    双语('这是示例计划，不会记到你的账号里。', 'This is a sample plan. Nothing is saved to your account.'),
  );
  洁面.completed = true;
  播放音效('成功');
  重画();
  await 练没做(练习, 卡(防晒, 'button'), 卡(防晒, '.protocol-task-mark'));
  // Marked whether or not the long press was carried out, so the progress step finds both 早 tasks
  // dealt with.
  计划.没做的.add(防晒);
  重画();
  await 练习.讲解(
    找('.protocol-summary'),
    双语('进度在这里。', 'Your progress is here.'),
    双语(
      '每一项都有了交代，再记好三餐，盲盒就攒一层。',
      'Account for every task and log your three meals, and your box earns one layer.',
    ),
    双语('看看别的日子', 'See other days'),
    '指引',
    2,
  );
  const 明天 = 找('[data-focus="day-1"]');
  await 练习.等操作(
    明天,
    双语('想看明天？', 'Curious about tomorrow?'),
    双语('点日期就能切换。', 'Tap a date to switch.'),
    2,
  );
  重画(1);
  await 练习.完成(
    找('.protocol-days'),
    双语('就是这样。', 'That’s all there is to it.'),
    双语(
      '后面的日子可以先看，前面忘了勾的可以补上。',
      'Look ahead any time, and go back to check off what you forgot.',
    ),
  );
}
