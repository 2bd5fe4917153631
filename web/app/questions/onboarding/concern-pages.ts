/*
 * Holds three steps of the first run: picking what bothers you, judging a few familiar sentences,
 * and a reply built from both. The first saves to the profile and the second to the first-run
 * marks; the third only reads them, so it has to come after the others. Each page keeps its
 * answers in local variables that its buttons change, and 问一页 calls 答好了 and 保存 to look at them.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 失败反馈 } from '../../shell/native/haptics';
import { 保存困扰答案 } from '../skin/answers';
import { 切换困扰选择, 困扰文案, 困扰表, type 困扰选择, type 困扰键, 整理困扰选择 } from '../skin/concerns';
import { 创建勾选项按钮, 块, 小字, 小标题 } from '../skin/controls';
import { 写入首轮记号, 读取首轮记号 } from '../skin/marks';
import { 创建连线图 } from './line-chart';
import { 创建一问, 创建单选, 创建填空, type 步骤页, 问一页 } from './parts';
import { 翻译固定文案 } from './texts';

const 更多困扰: 困扰键[] = ['色斑晒斑', '肤色不均', '松弛', '黑眼圈', '眼纹'];
/**
 * Everything in 困扰表 not listed above, so a concern added to the table appears in the main grid by
 * itself.
 */
const 主要困扰 = (Object.keys(困扰表) as 困扰键[]).filter((键) => !更多困扰.includes(键));

export const 显示困扰页: 步骤页 = (容器, { 档案, 可返回 }) => {
  // 空的列表是还没答过，不是“暂时没大问题”。
  const 答案: 困扰选择 = 档案?.skinConcerns?.length ? 整理困扰选择(档案.skinConcerns) : { 选中: [], 其他文字: '' };
  const 按钮们 = new Map<困扰键, HTMLElement>();
  const 点了 = (键: 困扰键) => {
    const 选中 = 切换困扰选择(答案.选中, 键);
    // No list back means the limit was reached; the old selection stays as it was.
    if (!选中) {
      失败反馈();
      return void 警告提示(翻译固定文案('最多选 3 个'));
    }
    答案.选中 = 选中;
    跟上();
    // Focus comes after 跟上, because until then the text field's row is still hidden and can't take
    // focus.
    if (键 === '其他' && 选中.includes(键)) 其他.输入.focus();
  };
  const 格子 = (键们: 困扰键[]) =>
    块(
      'meet-grid',
      键们.map((键) => {
        const 按钮 = 创建勾选项按钮(困扰文案(键) ?? 键, false, () => 点了(键));
        按钮们.set(键, 按钮);
        return 按钮;
      }),
    );
  const [主要, 更多] = [格子(主要困扰), 格子(更多困扰)];
  // Typed text is written into 答案 itself, the object that 答好了 and 保存 read.
  const 其他 = 创建填空(双语('请填写你的困扰', 'Tell me what bothers you'), 答案.其他文字, 30, (其他文字) =>
    Object.assign(答案, { 其他文字 }),
  );
  const 开合 = 创建按钮('', {
    种类: '安静',
    onclick: () => {
      更多.hidden = !更多.hidden;
      跟上();
    },
  });
  // The one place that brings the buttons, the text field and the toggle in line with 答案 and
  // 更多.hidden. Change those first, then call it.
  const 跟上 = () => {
    for (const [键, 按钮] of 按钮们) 按钮.ariaPressed = String(答案.选中.includes(键));
    其他.行.hidden = !答案.选中.includes('其他');
    开合.textContent = 更多.hidden ? 双语('更多', 'More') : 双语('收起', 'Less');
    开合.ariaExpanded = String(!更多.hidden);
  };
  // Starts folded unless an earlier pick sits in the second group; a saved 黑眼圈, for example, would
  // otherwise be selected but out of sight.
  更多.hidden = !答案.选中.some((键) => 更多困扰.includes(键));
  跟上();
  return 问一页(容器, 可返回, {
    步骤: 1,
    标题: 双语('你现在最困扰的是什么？', 'What bothers you most?'),
    姿势: 吉祥物姿势图.歪头,
    气泡: 双语('最多选 3 个，挑你最在意的', 'Up to 3. Pick the ones that matter most'),
    卡内容: 块('skin-stack', 主要, 更多, 其他.行, 开合),
    // Picking 其他 needs some text as well: 其他 with only spaces isn't an answer, while 松弛 alone is
    // enough.
    答好了: () => 答案.选中.length > 0 && (!答案.选中.includes('其他') || 答案.其他文字.trim() !== ''),
    保存: () => 保存困扰答案(档案, 答案),
  });
};

const 共鸣的话 = [
  ['护肤品买了不少，却说不清哪个有用。', 'I own plenty of skincare but can’t tell what works.'],
  ['攻略越看越多，反而不知道该听谁的。', 'The more advice I read, the less sure I am.'],
  ['知道该怎么做，就是很难坚持。', 'I know what to do. Keeping it up is the hard part.'],
] as const;

export const 显示共鸣页: 步骤页 = (容器, { 可返回 }) => {
  // May be shorter than the list of sentences; a missing place means not answered yet.
  const 回答们: (boolean | undefined)[] = 读取首轮记号().共鸣;
  const 一句 = ([中, 英]: readonly [string, string], 序: number) => {
    const 按钮们 = 创建单选(
      [
        [true, 双语('是我', 'That’s me')],
        [false, 双语('不太像', 'Not really')],
      ],
      回答们[序],
      (答: boolean) => {
        回答们[序] = 答;
      },
    );
    // Swaps the last child of the second button, “Not really”, for a cross, so the order of the
    // two options above matters.
    按钮们[1]?.lastChild?.replaceWith(创建线条图标('close', 18, 2.6));
    const 话 = 双语(中, 英);
    return 创建一问(话, 块('meet-grid meet-judge', 按钮们), 创建元素('b', { children: 话 }));
  };
  return 问一页(容器, 可返回, {
    步骤: 1,
    标题: 双语('说的是你吗？', 'Sound familiar?'),
    姿势: 吉祥物姿势图.托腮,
    气泡: 双语('这几句话，像不像你？', 'Do any of these sound like you?'),
    卡内容: 共鸣的话.map(一句),
    // Goes through the sentences, not the answers, because an empty answer list would pass every
    // test. False counts as answered; only undefined doesn't.
    答好了: () => 共鸣的话.every((_, 序) => 回答们[序] !== undefined),
    保存: () => 写入首轮记号({ 共鸣: 回答们.map(Boolean) }),
  });
};

function 创建困扰行(键: 困扰键, 名称: string): HTMLElement {
  const [, 图标, 中, 英] = 困扰表[键];
  return 块(
    'meet-row',
    创建线条图标(图标, 18),
    创建元素('span', { children: 双语(`${名称}：${中}`, `${名称}: ${英}`) }),
  );
}

export const 显示困扰回应页: 步骤页 = (容器, { 档案, 可返回 }) => {
  // Reads the saved profile again, so the rows show what was stored. For 其他 the person's own words
  // become the name, next to the table's reply for it.
  const { 选中, 其他文字 } = 整理困扰选择(档案?.skinConcerns ?? []);
  return 问一页(容器, 可返回, {
    步骤: 1,
    标题: 双语('我们一起来', 'We’ll do this together'),
    姿势: 吉祥物姿势图.握拳,
    气泡: 读取首轮记号().共鸣.includes(true)
      ? 双语('很多人都这样，这次有我陪你。', 'You’re not alone. This time, I’m with you.')
      : 双语('都记下了，我们一样一样来。', 'Got it. One thing at a time.'),
    卡内容: [
      创建元素('div', { children: 选中.map((键) => 创建困扰行(键, 键 === '其他' ? 其他文字 : (困扰文案(键) ?? 键))) }),
      小标题(双语('每天一点点，比东试西试走得远', 'A little each day goes further')),
      创建连线图(),
      小字(双语('示意图，每个人的变化快慢不同。', 'An illustration. Everyone changes at their own pace.')),
    ],
    按钮: 双语('先看看我的肤质', 'Find my skin type'),
  });
};
