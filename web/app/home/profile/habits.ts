/*
 * Builds the card of skin-care habits and the editors behind its rows. Tapping a row opens a sheet
 * through 编辑档案 for one profile field: exercise and sleep share a single-choice editor, skin
 * concerns allow several, and allergies pair a yes/no choice with free text. Saving an allergy
 * also hands the old profile and the new text to 过敏改了以后 once the sheet has closed.
 */
import { 块 } from '../../../toolkit/base';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 睡眠回答, 过敏最多字数, 运动回答 } from '../../questions/skin/answers';
import {
  切换困扰选择,
  合成困扰列表,
  困扰文案,
  type 困扰选择,
  困扰选项列表,
  整理困扰选择,
} from '../../questions/skin/concerns';
import type { 用户档案 } from '../../shell/data/profiles';
import { 创建列表行, 创建卡片 } from '../../shell/kit/controls';
import { 轻触再 } from '../../shell/native/haptics';
import { 创建习惯选项按钮, 创建单选, 编辑档案 } from './editors';
import { type 个人页面, 创建输入框 } from './kit';
import { 过敏改了以后 } from './new-allergy';
import { 翻译固定文案, 翻译已登记原文 } from './texts';

/**
 * 回答 runs from display key to stored value, and 字段 names the profile field that holds it.
 */
const 习惯问题 = {
  exercise: { 题目: '平时运动多吗？', 字段: 'activityLevel', 回答: 运动回答 },
  sleep: { 题目: '一般几点睡？', 字段: 'bedtime', 回答: 睡眠回答 },
  allergy: {
    题目: '有没有对什么过敏？',
    字段: 'allergies',
    回答: { 没有过敏: '无', '有过敏：': '有' },
  },
} as const;
type 问题id = keyof typeof 习惯问题;

const 习惯说明 = () =>
  双语(
    '点一项就能修改，Mirvo 会按这些给你排护肤计划。',
    'Tap an item to change it. Mirvo builds your skincare plan around these.',
  );
const 题目 = (id: 问题id) => 翻译固定文案(习惯问题[id].题目);
/**
 * Turns each entry round to value first, as 创建单选 wants: the key 没有过敏 with value 无 becomes 无 with
 * its translated label.
 */
const 选项们 = (id: 问题id) =>
  Object.entries<string>(习惯问题[id].回答).map(([键, 值]) => [值, 翻译已登记原文(键)] as const);
/**
 * Gives an empty result both for 无 and for no answer; the card tells them apart by looking at
 * allergies itself.
 */
const 过敏物 = ({ allergies }: 用户档案) => (allergies?.trim() === '无' ? '' : (allergies?.trim() ?? ''));
/** 空的列表是还没答过，不是“没问题”。 */
const 读困扰 = ({ skinConcerns }: 用户档案): 困扰选择 =>
  skinConcerns?.length ? 整理困扰选择(skinConcerns) : { 选中: [], 其他文字: '' };

function 编辑单选习惯(页: 个人页面, 档案: 用户档案, id: 'exercise' | 'sleep'): void {
  const { 字段 } = 习惯问题[id];
  const 单选 = 创建单选(选项们(id), 档案[字段]);
  编辑档案(页, 档案, 题目(id), 习惯说明(), 单选.元素, () => ({ [字段]: 单选.取值() }));
}

function 编辑困扰(页: 个人页面, 档案: 用户档案): void {
  let { 选中, 其他文字 } = 读困扰(档案);
  const 输入 = 创建输入框(翻译固定文案('其他皮肤困扰'), {
    placeholder: 翻译固定文案('请填写其他困扰'),
    value: 其他文字,
    hidden: !选中.includes('其他'),
  });
  const 按钮们: HTMLButtonElement[] = 困扰选项列表.map((键) =>
    创建习惯选项按钮(困扰文案(键) ?? 键, 选中.includes(键), () => {
      const 新的 = 切换困扰选择(选中, 键);
      // Nothing has been changed at this point, so the earlier selection stands.
      if (!新的) return void 警告提示(翻译固定文案('最多选 3 个'));
      选中 = 新的;
      for (const [序, 项] of 困扰选项列表.entries())
        按钮们[序]?.setAttribute('aria-pressed', String(选中.includes(项)));
      // Hiding keeps the typed text, so choosing 其他 again brings it back.
      输入.hidden = !选中.includes('其他');
      if (键 === '其他') 输入.focus();
    }),
  );
  编辑档案(
    页,
    档案,
    双语('皮肤有什么困扰吗？', 'Any skin concerns?'),
    翻译固定文案('可以多选'),
    块('profile-form', [块('profile-wrap', 按钮们), 输入]),
    () => {
      if (选中.length === 0) throw new Error(翻译固定文案('请先选一项'));
      // Text is demanded only while its box is shown.
      if (!输入.hidden && !输入.value.trim()) throw new Error(翻译固定文案('请填写其他困扰'));
      return { skinConcerns: 合成困扰列表(选中, 输入.value) };
    },
  );
}

function 编辑过敏(页: 个人页面, 档案: 用户档案): void {
  const 原来 = 过敏物(档案);
  const 输入 = 创建输入框(翻译固定文案('具体过敏物'), {
    placeholder: 翻译固定文案('例如：花生、青霉素'),
    value: 原来,
    maxLength: 过敏最多字数,
    hidden: !原来,
  });
  // An unanswered profile also starts on 无, since 原来 is empty then.
  const 单选 = 创建单选(选项们('allergy'), 原来 ? '有' : '无', (值) => {
    输入.hidden = 值 === '无';
    输入.focus();
  });
  const 主体 = 块('profile-form', [单选.元素, 输入]);
  const 取改动 = () => {
    // 无 wins over text still left in the hidden box; 有 with blank text is refused below.
    const allergies = 单选.取值() === '无' ? '无' : 输入.value.trim();
    if (!allergies) throw new Error(翻译固定文案('请填写具体过敏物'));
    return { allergies };
  };
  const 存好了 = ({ allergies }: { allergies: string }) => 过敏改了以后(页, 档案, allergies);
  编辑档案(页, 档案, 题目('allergy'), 习惯说明(), 主体, 取改动, 存好了);
}

function 创建习惯行(标题: string, 值: string | null | undefined, 打开: () => void): HTMLElement {
  const 行 = 创建列表行({
    标题,
    结尾: 值 || 翻译固定文案('未设置'),
    点击: 轻触再(打开),
  });
  行.dataset.focus = 标题;
  return 行;
}

export function 创建习惯卡(页: 个人页面, 档案: 用户档案): HTMLElement {
  // A stored value outside the options gives undefined, which the rows replace with their own
  // fallback.
  const 回答 = (id: 'exercise' | 'sleep') => 选项们(id).find(([值]) => 值 === 档案[习惯问题[id].字段])?.[1];
  const { 选中, 其他文字 } = 读困扰(档案);
  return 创建卡片(
    [
      // 身体数据那张表单还会存“轻度”，这里的三个选项里没有它。
      创建习惯行(
        双语('运动', 'Exercise'),
        档案.activityLevel === 'light' ? 翻译固定文案('轻度活动') : 回答('exercise'),
        () => 编辑单选习惯(页, 档案, 'exercise'),
      ),
      创建习惯行(双语('睡觉', 'Sleep'), 回答('sleep') ?? 档案.bedtime, () => 编辑单选习惯(页, 档案, 'sleep')),
      创建习惯行(
        双语('皮肤困扰', 'Skin concerns'),
        选中.map((键) => (键 === '其他' ? 其他文字 : 困扰文案(键))).join(双语('、', ' · ')),
        () => 编辑困扰(页, 档案),
      ),
      创建习惯行(双语('过敏', 'Allergies'), 过敏物(档案) || (档案.allergies && 翻译固定文案('没有过敏')), () =>
        编辑过敏(页, 档案),
      ),
    ],
    { className: 'profile-rows' },
  );
}
