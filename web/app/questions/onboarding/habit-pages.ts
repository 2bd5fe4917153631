/*
 * Holds the habit steps of the first run: periods, daily habits, the location prompt, and a
 * summary of what was noted. Each page starts from the stored profile, collects changes in local
 * variables and saves when the person goes on. The summary speaks from the profile it is given and
 * may add today's UV. It also listens for a rejected save, and closes itself so that the habits
 * can be answered again.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 上次生理期, 生理期记录 } from '../../shell/data/periods';
import { 紫外线等级文案, 读取今日天气 } from '../../shell/data/weather';
import { 取经期规律选项 } from '../../shell/kit/checklist';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 申请位置权限, 读取位置权限状态 } from '../../shell/native/location';
import { 问清上次生理期 } from '../../shell/profile/last-period';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 播放音效 } from '../../shell/sound/effects';
import { 监听档案变化, 要重答的, 读取答过的经期 } from '../skin/answer-box';
import { 保存新手档案回答, 保存生理期选择, 睡眠回答, 过敏前缀, 过敏最多字数, 运动回答 } from '../skin/answers';
import { 块, 小字, 小标题 } from '../skin/controls';
import { 写入首轮记号, 读取首轮记号 } from '../skin/marks';
import { 解析过敏摘要 } from './allergy-summary';
import { 创建一问, 创建单选, 创建图文行, 创建填空, 创建标题块, type 步骤页, 问一页 } from './parts';
import { 翻译固定文案, 翻译已登记原文 } from './texts';

export const 显示生理期页: 步骤页 = (容器, { 档案, 可返回 }) => {
  const 答过 = 档案?.onboardTasks?.menstrual ? 档案.menstrual : null;
  let 使用 = 答过?.enabled ?? undefined;
  // Empty or null values become undefined as well, because 答好了 below tests for exactly that.
  let 规律 = (使用 && 答过?.cycleRegularity) || undefined;
  const 日期名 = 双语('上次开始的日子（可不填）', 'When your last one began (optional)');
  const 日期 = 创建元素('input', { type: 'date', max: 取用户业务日期(), ariaLabel: 日期名 });
  let 动过 = false;
  日期.addEventListener('input', () => {
    动过 = true;
  });
  // The entries the date field was filled from. They go to 问清上次生理期 on saving, so it stays empty if
  // the person typed a date before they arrived.
  let 看到的: 生理期记录[] = [];
  // 他已经填了，就没看到过读来的：那几次不该跟着改。
  读取答过的经期().then(
    (记录们) => {
      if (动过) return;
      看到的 = 记录们;
      日期.value = 记录们[0]?.startDate ?? '';
    },
    () => undefined,
  );
  const 细问 = 块(
    'skin-stack',
    创建一问(
      双语('平时规律吗？', 'Is it usually regular?'),
      创建单选(
        取经期规律选项().map(({ 值, 文字 }): [string, string] => [值, 文字]),
        规律,
        (值) => {
          规律 = 值;
        },
      ),
    ),
    块('skin-stack', 小标题(日期名), 块('meet-field', 日期)),
  );
  细问.hidden = !使用;
  return 问一页(容器, 可返回, {
    步骤: 2,
    标题: 双语('生理期', 'Your period'),
    姿势: 吉祥物姿势图.合十,
    气泡: 双语('不想说也完全没关系。', 'It’s fine to keep this to yourself.'),
    卡内容: [
      创建标题块(
        双语('要把生理期考虑进去吗？', 'Should I plan around your period?'),
        双语(
          '皮肤会跟着周期变，排计划时我会参考。',
          'Skin changes with your cycle, so I’ll keep it in mind when I plan.',
        ),
        22,
      ),
      块(
        'meet-grid',
        创建单选(
          [
            [true, 双语('好的', 'Yes')],
            [false, 双语('不用了', 'No, thanks')],
          ],
          使用,
          (值: boolean) => {
            使用 = 值;
            细问.hidden = !值;
          },
        ),
      ),
      细问,
    ],
    // No is a full answer by itself, and yes needs the regularity too. The date is optional and
    // never holds the button back.
    答好了: () => 使用 === false || 规律 !== undefined,
    async 保存() {
      // The mark remembers the entry this page added on an earlier visit, with its date, so a
      // later visit can change or withdraw that entry instead of adding another.
      const { 记的经期 } = 读取首轮记号();
      const 自己记的 = 记的经期 && { _id: 记的经期._id, 原来: 记的经期.startDate };
      let 经期: 上次生理期 | null = null;
      // With a date, 原来 null means a new entry; if this page added one before, that one is moved
      // instead. Adding last year's date and then correcting it to today keeps the same _id, with
      // 原来 set to last year.
      if (使用 && 日期.value) {
        经期 = await 问清上次生理期(容器, 日期.value, 看到的);
        // 年份填错了又改对，差得再远，说的也是同一次。
        if (经期?.原来 === null && 自己记的) 经期 = { ...自己记的, startDate: 经期.startDate };
      } else if (自己记的 && (!使用 || 动过)) 经期 = { ...自己记的, startDate: null };
      await 保存生理期选择(档案, { 使用: 使用 === true, 规律, 经期 });
      if (!经期) return;
      const { _id, startDate, 原来 } = 经期;
      // Notes the date only for an entry that is new or already the page's own; changing an older
      // one leaves the mark alone. A withdrawn entry clears the mark.
      if (原来 === null || _id === 记的经期?._id) 写入首轮记号({ 记的经期: startDate ? { _id, startDate } : null });
    },
  });
};

/** 单独一个“几乎不运动”不成一句话。 */
const 说出来 = ([中, 英]: [string, string], 回答: string) =>
  双语(`${中}：${回答}`, `${英}: ${翻译已登记原文(回答).replace(/^\w/, (首) => 首.toLowerCase())}`);
/**
 * Looks the table up backwards, from stored value to answer text. A value the table doesn't know
 * gives undefined.
 */
const 存着的回答 = (表: Record<string, string>, 值: string | null | undefined) =>
  Object.keys(表).find((回答) => 表[回答] === 值);

export const 显示基本信息页: 步骤页 = (容器, { 档案, 可返回 }) => {
  // 下一步问不问位置要看它：趁人答着先下载好。
  void 读取位置权限状态();
  // 三样是一起写的：过敏还空着，另外两样就只是默认值。
  const 答过 = 档案?.allergies ? 档案 : null;
  // 过敏 has three states: undefined is not answered, false is none, true needs a name. A stored “无”
  // gives false and an empty text field.
  const 答 = {
    exercise: 存着的回答(运动回答, 答过?.activityLevel) ?? '',
    sleep: 存着的回答(睡眠回答, 答过?.bedtime) ?? '',
    过敏: 答过 ? 答过.allergies !== '无' : undefined,
    过敏原: 答过?.allergies === '无' ? '' : (答过?.allergies ?? ''),
  };
  const 一问 = (问题: string, 表: object, 键: 'exercise' | 'sleep') => {
    const 选项们 = Object.keys(表).map((回答): [string, string] => [回答, 翻译已登记原文(回答)]);
    return 创建一问(
      问题,
      创建单选(选项们, 答[键], (值) => Object.assign(答, { [键]: 值 })),
    );
  };
  const 过敏原 = 创建填空(双语('对什么过敏？', 'What are you allergic to?'), 答.过敏原, 过敏最多字数, (过敏原) =>
    Object.assign(答, { 过敏原 }),
  );
  过敏原.行.hidden = !答.过敏;
  return 问一页(容器, 可返回, {
    步骤: 2,
    标题: 双语('生活习惯', 'Daily habits'),
    姿势: 吉祥物姿势图.竖食指,
    气泡: 双语('三个小问题，照实说就好。', 'Three quick questions. Just be honest.'),
    卡内容: [
      一问(双语('平时运动吗？', 'How often do you exercise?'), 运动回答, 'exercise'),
      一问(翻译固定文案('一般几点睡？'), 睡眠回答, 'sleep'),
      创建一问(双语('对成分或食物过敏吗？', 'Any ingredient or food allergies?'), [
        块(
          'meet-grid',
          创建单选(
            [
              [false, 翻译固定文案('没有过敏')],
              [true, 双语('有过敏', 'Yes')],
            ],
            答.过敏,
            (过敏: boolean) => {
              答.过敏 = 过敏;
              过敏原.行.hidden = !过敏;
              if (过敏) 过敏原.输入.focus();
            },
          ),
        ),
        过敏原.行,
      ]),
    ],
    // Blank text doesn't pass here, but “不知道” does. On saving, 解析过敏摘要 finds no allergen in it, so
    // it is stored as 没有过敏.
    答好了: () => Boolean(答.exercise && 答.sleep && (答.过敏 === false || (答.过敏 && 答.过敏原.trim()))),
    保存: () =>
      保存新手档案回答(
        档案,
        {
          exercise: 答.exercise,
          sleep: 答.sleep,
          allergy: 答.过敏 && 解析过敏摘要(答.过敏原) ? 过敏前缀 + 答.过敏原 : '没有过敏',
        },
        true,
      ),
  });
};

export const 显示定位引导页: 步骤页 = (容器, { 可返回 }) =>
  问一页(容器, 可返回, {
    步骤: 2,
    标题: 双语('当地天气', 'Local weather'),
    大Mirvo: true,
    姿势: 吉祥物姿势图.竖食指,
    气泡: 双语('今天晒不晒，我帮你看着。', 'I’ll keep an eye on the sun for you.'),
    卡内容: 创建标题块(
      双语('让我知道你那里的天气', 'Let me check your weather'),
      双语(
        '接下来系统会询问定位。大致位置就够，用来查紫外线；不允许也能照常使用。',
        'Your phone will ask about location next. An approximate location is enough to check the UV, and everything else works without it.',
      ),
      22,
    ),
    按钮: 翻译固定文案('继续'),
    async 保存() {
      // Marked before the system prompt, so leaving while it is open still counts as having been
      // asked. The answer itself isn't looked at: the step goes on either way.
      写入首轮记号({ 已问定位: true });
      await 申请位置权限();
    },
  });

/** 刚才没有允许定位的人，不再问第二次。 */
async function 补上紫外线(各行: HTMLElement): Promise<void> {
  // Runs beside the page and adds its row when the weather arrives. Without a user, permission or
  // weather it stops quietly and the other rows stand alone.
  const 用户id = 获得当前用户id();
  if (!用户id || (await 读取位置权限状态()) !== '已允许') return;
  const { 天气 } = await 读取今日天气(用户id, 取用户业务日期());
  if (!天气) return;
  const 等级 = 紫外线等级文案(天气.uvLevel);
  const 说明 =
    天气.uvLevel === 'low'
      ? 双语('日常防晒就够了', 'Everyday sunscreen is enough')
      : 双语('出门前记得涂防晒', 'Put on sunscreen before heading out');
  各行.append(创建图文行(素材地址('说明书', '太阳'), 双语(`今天紫外线${等级}`, `UV is ${等级} today`), 说明));
}

export const 显示基本信息回报页: 步骤页 = (容器, { 档案, 可返回 }) => {
  const 过敏 = 解析过敏摘要(档案?.allergies);
  // An answer that can't be matched gives undefined, and its row is left out.
  const [运动, 睡眠] = [存着的回答(运动回答, 档案?.activityLevel), 存着的回答(睡眠回答, 档案?.bedtime)];
  const 各行 = 创建元素('div', {
    children: [
      运动 &&
        创建图文行(
          素材地址('清单', '运动'),
          说出来(['运动', 'Exercise'], 运动),
          档案?.activityLevel === 'sedentary'
            ? 双语('从轻松的散步开始就好', 'An easy walk is a fine start')
            : 双语('出汗以后记得温和清洁', 'Cleanse gently after you sweat'),
        ),
      睡眠 &&
        创建图文行(
          素材地址('清单', '睡眠'),
          说出来(['睡觉', 'Bedtime'], 睡眠),
          档案?.bedtime === '23:00'
            ? 双语('很好的作息，我们保持住', 'A good rhythm. Let’s keep it')
            : 双语('先试着早睡一刻钟', 'Try fifteen minutes earlier to begin with'),
        ),
      创建图文行(
        素材地址('等待步骤', 'allergy'),
        过敏
          ? 双语(
              `避开${过敏.词组.join('、')}${过敏.更多 ? '等' : ''}`,
              `Avoid ${过敏.词组.join(', ')}${过敏.更多 ? ' and more' : ''}`,
            )
          : 双语('没有已知的过敏', 'No known allergies'),
        过敏
          ? 双语('用之前，也请自己看一眼成分表', 'Please still check labels yourself')
          : 双语('新产品还是先小范围试用', 'Still patch test anything new'),
      ),
    ],
  });
  void 补上紫外线(各行);
  播放音效('档案完成');
  // 上面的话照刚才的回答说：服务没收下，就回去重答，不留着一句做不到的。
  let 不听了 = () => {};
  // Settles only if the habits have to be answered again; otherwise it stays pending and the
  // person's own choice decides the race below.
  const 没存下 = new Promise<'close'>((答) => {
    const 看 = () => 要重答的(获得当前用户id() ?? '') === '基本信息' && 答('close');
    不听了 = 监听档案变化(看);
    // Checked once straight away as well, because the save may have failed before the listener was
    // in place.
    看();
  });
  const 看完 = 问一页(容器, 可返回, {
    步骤: 2,
    标题: 双语('我记下了', 'All noted'),
    姿势: 吉祥物姿势图.比耶,
    气泡: 档案?.nickname
      ? 双语(`${档案.nickname}，我更懂你一点了。`, `I know you a little better now, ${档案.nickname}.`)
      : 双语('我更懂你一点了。', 'I know you a little better now.'),
    卡内容: [
      小标题(双语('做计划时，我会想着这些', 'What your plan will keep in mind')),
      各行,
      小字(双语('这些以后都能在“我的”里修改。', 'You can change any of this later in your profile.')),
    ],
  });
  // Whichever comes first, the listener is removed. 不听了 is already the real function here, since a
  // promise runs its setup at once.
  return Promise.race([看完, 没存下]).finally(不听了);
};
