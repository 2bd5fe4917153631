/*
 * Builds the settings for the welcome, name and gender, birth year, and height and weight pages.
 * The question pages share one mutable draft: the caller makes it from a profile, the inputs and
 * wheels write into it in place, and the caller saves it. Later pages read what earlier ones
 * wrote, so height and weight defaults follow the gender in the draft when their page is built.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 最大年龄, 身体范围 } from '../../../toolkit/contracts/stored/profile';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 用户档案 } from '../../shell/data/profiles';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建滚轮组, 创建滚轮选择器 } from '../../shell/kit/wheel-picker';
import { 读取Apple姓名 } from '../../shell/login/apple-sign-in';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 块, 插图 } from '../skin/controls';
import { 创建单选, 创建填空, 创建标题块 } from './parts';
import { 翻译固定文案 } from './texts';

export type 基础资料草稿 = { nickname: string; gender: string; birthday: string } & Pick<用户档案, 'height' | 'weight'>;

const 今年 = () => Number(取用户业务日期().slice(0, 4));

/**
 * An unknown gender becomes an empty string, which counts as unanswered. A missing or empty
 * birthday becomes 1 January, 25 years back. Height and weight stay undefined on purpose, so that
 * 定身材 can still choose them by gender later.
 */
export const 起草 = (档案: 用户档案 | null): 基础资料草稿 => ({
  nickname: 档案?.nickname ?? '',
  gender: 档案?.gender === 'female' || 档案?.gender === 'male' ? 档案.gender : '',
  birthday: 档案?.birthday?.slice(0, 10) || `${今年() - 25}-01-01`,
  height: 档案?.height,
  weight: 档案?.weight,
});

/** 还没选过的，从同性别常见的身材开始：性别也许在前一页才改。 */
export const 定身材 = ({ gender, height, weight }: 基础资料草稿) => ({
  height: height ?? (gender === 'male' ? 173 : 163),
  weight: weight ?? (gender === 'male' ? 68 : 55),
});

/** 用 Apple 登录的人可以不留名字。 */
export const 定称呼 = (昵称: string | null | undefined): string =>
  昵称?.trim() || (读取Apple姓名().来自Apple ? 双语('朋友', 'friend') : '');

export const 创建欢迎页 = (嵌入流程: boolean) => ({
  标题: 双语('欢迎', 'Welcome'),
  大Mirvo: true,
  姿势: 吉祥物姿势图.招手,
  气泡: 双语('你好呀！', 'Hi there!'),
  按钮: 翻译固定文案('你好 Mirvo！'),
  卡内容: [
    创建标题块(
      翻译固定文案('你好，我是 Mirvo'),
      翻译固定文案('你的专属 AI 护肤伙伴。欢迎来到我的世界，让我们一起悄悄变美吧！'),
    ),
    嵌入流程 &&
      块(
        'meet-tip',
        插图(素材地址('计划类别', '护肤')),
        双语(
          '开始前，把你正在用的护肤品放在手边，等会儿要拍照添加哦。',
          "Before we start, keep the skincare products you're using nearby — you'll snap photos of them later.",
        ),
      ),
  ],
});

export function 创建称呼性别页(草稿: 基础资料草稿, 嵌入流程: boolean) {
  const { 来自Apple, 名字 } = 读取Apple姓名();
  // A name from Apple overwrites the draft while the page is being built, even if the profile held
  // another one.
  if (名字) 草稿.nickname = 名字;
  const { 行, 输入 } = 创建填空(
    翻译固定文案('昵称'),
    草稿.nickname,
    12,
    (nickname) => Object.assign(草稿, { nickname }),
    翻译固定文案('我叫'),
  );
  输入.placeholder = 来自Apple
    ? 双语('可不填，默认叫你朋友', 'Optional, defaults to friend')
    : 翻译固定文案('输入昵称');
  // The name is settled, so the field can't be edited and Tab passes over it.
  if (名字) Object.assign(输入, { readOnly: true, tabIndex: -1 });
  return {
    标题: 双语('称呼和性别', 'Name and gender'),
    姿势: 吉祥物姿势图.思考,
    气泡: 双语('先认识一下你吧。', 'Let me get to know you first.'),
    // 定称呼 supplies a fallback for people who signed in with Apple, so a blank name is enough for
    // them; for others a name of only spaces keeps the button off. Gender is required either way.
    答好了: () => Boolean(草稿.gender && 定称呼(草稿.nickname)),
    卡内容: [
      创建标题块(双语('怎么称呼你？', 'What should I call you?'), 翻译固定文案('以后 Mirvo 就这样称呼你。'), 22),
      行,
      创建标题块(
        翻译固定文案('你是男生还是女生？'),
        嵌入流程
          ? 双语('后面要不要问生理期，要看这一项。', 'This decides whether I ask about your period later.')
          : 翻译固定文案('让 Mirvo 更了解你一点。'),
        22,
      ),
      块(
        'meet-grid',
        创建单选(
          [
            ['female', 翻译固定文案('女生')],
            ['male', 翻译固定文案('男生')],
          ],
          草稿.gender,
          (gender: string) => Object.assign(草稿, { gender }),
        ),
      ),
    ],
  };
}

/**
 * Both bounds are included: 30 to 200 gives 171 options. A value of 250 starts at 200 and is
 * reported through 当选 straight away, while 55.4 shows 55 and the draft keeps 55.4 until the wheel
 * moves.
 */
function 数字列(标题: string, [最小, 最大]: [number, number], 值: number, 当选: (值: number) => void) {
  const 选项 = Array.from({ length: 最大 - 最小 + 1 }, (_, 序) => String(最小 + 序));
  const 起始 = Math.min(最大, Math.max(最小, Math.round(值)));
  // 存下的要和看到的一样；只差小数的，人没动就不改。
  if (起始 !== Math.round(值)) 当选(起始);
  return {
    标题,
    滚轮: 创建滚轮选择器({ 名称: 标题, 选项, 值: String(起始), 行高: 48, 当选择: (文字) => 当选(Number(文字)) }),
  };
}

/**
 * parseInt stops at the first dash, so "1999-05-20" starts the wheel at 1999. Picking a year
 * resets the date to 1 January; if the wheel is left alone, the stored month and day survive.
 */
const 年份列 = (草稿: 基础资料草稿) =>
  数字列(双语('年', 'Year'), [今年() - 最大年龄, 今年() - 1], Number.parseInt(草稿.birthday, 10), (年) =>
    Object.assign(草稿, { birthday: `${年}-01-01` }),
  );
/**
 * A default within range is shown here but not written to the draft by 数字列. Whoever saves must
 * therefore pass the draft through 定身材 again, or an untouched wheel would save nothing.
 */
const 身材列 = (草稿: 基础资料草稿, 字段: keyof typeof 身体范围, 标题: string) => {
  const { 最小, 最大 } = 身体范围[字段];
  return 数字列(标题, [最小, 最大], 定身材(草稿)[字段], (值) => Object.assign(草稿, { [字段]: 值 }));
};
const 身材列们 = (草稿: 基础资料草稿) => [
  身材列(草稿, 'height', 双语('身高（厘米）', 'Height (cm)')),
  身材列(草稿, 'weight', 双语('体重（公斤）', 'Weight (kg)')),
];

export const 创建出生年份页 = (草稿: 基础资料草稿) => ({
  标题: 翻译固定文案('出生年份'),
  姿势: 吉祥物姿势图.合十,
  气泡: 双语('先告诉我你哪年出生。', 'First, what year were you born?'),
  卡内容: [
    创建标题块(
      双语('你哪年出生？', 'What year were you born?'),
      双语('用来算年龄，给你更合适的建议。', 'Used to work out your age, so the advice fits you better.'),
      22,
    ),
    创建滚轮组([年份列(草稿)], 48),
  ],
});

/**
 * With 连年份 the birth year wheel comes first and the heading changes to match; the two body wheels
 * keep their order after it.
 */
export const 创建身高体重页 = (草稿: 基础资料草稿, 连年份 = false) => ({
  标题: 双语('身高体重', 'Height and weight'),
  姿势: 吉祥物姿势图.歪头,
  气泡: 双语('大概的数就可以。', 'A rough number is fine.'),
  卡内容: [
    创建标题块(
      连年份
        ? 双语('出生年份、身高和体重', 'Birth year, height and weight')
        : 双语('你的身高和体重？', 'Your height and weight?'),
      双语(
        '用来估算每天吃多少合适，以后随时能改。',
        'Used to estimate how much to eat each day. You can change it any time.',
      ),
      22,
    ),
    创建滚轮组([...(连年份 ? [年份列(草稿)] : []), ...身材列们(草稿)], 48),
  ],
});
