/*
 * Plans the pet's own reminders as plain data, without touching the system. 列出宠物提醒 chooses which
 * reminders are due from the day's state, and 生成宠物提醒 fills in time and wording for each. The
 * current time is passed in, so the same input gives the same plan.
 */
import { 业务日期偏移, 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import type { 语言 } from '../../../toolkit/contracts/language';
import type { 对话语气 } from '../../shell/session/tone';

type 提醒种类 = '护肤' | '喂食';
export type 宠物提醒状态 = { 业务日期: string; 今天没喂: boolean; 今天护肤没做完: boolean };
export type 排期输入 = { 现在: Date; 今天: 宠物提醒状态; 语气: 对话语气; 语言: 语言; 名字: string };
export type 宠物提醒 = {
  id: number;
  种类: 提醒种类;
  日期: string;
  触发时间: Date;
  句序: number;
  title: string;
  body: string;
};

/** 和 21:00 的断签提醒、22:00 的护肤提醒错开。 */
export const 宠物提醒时刻: Record<提醒种类, { 时: number; 分: number }> = {
  喂食: { 时: 19, 分: 0 },
  护肤: { 时: 20, 分: 0 },
};

/** 明天的那条今天就排好了，那时计划也许已经过完：这里不提计划。 */
export const 宠物提醒文案表: Record<提醒种类, Record<对话语气, Record<语言, readonly string[]>>> = {
  护肤: {
    温柔: {
      'zh-CN': [
        '{名字}洗好脸在等你啦，一起护肤吧',
        '只要几分钟，{名字}陪你一起护肤',
        '忙了一天辛苦了，{名字}想和你一起香香地睡',
      ],
      'en-US': [
        '{名字} is all washed up and waiting. Skincare together?',
        'Just a few minutes. {名字} will keep you company',
        'Long day? {名字} would love to wind down with you',
      ],
    },
    毒舌: {
      'zh-CN': [
        '护肤品不会自己上脸，{名字}试过了',
        '{名字}看着呢，脸洗了吗就想躺下？',
        '手机刷得挺勤，脸呢？{名字}替它问的',
      ],
      'en-US': [
        'Skincare doesn’t apply itself. {名字} checked',
        '{名字} is watching. Washed your face before lying down?',
        'Plenty of time for your phone. And your face? {名字} is asking',
      ],
    },
  },
  喂食: {
    温柔: {
      'zh-CN': ['{名字}的肚子咕咕叫了，今天吃了什么呀', '分{名字}一口好不好', '{名字}把碗摆好了，就等你啦'],
      'en-US': [
        '{名字}’s tummy is rumbling. What did you eat today?',
        'Could {名字} have a bite?',
        '{名字} has set out the bowl for you',
      ],
    },
    毒舌: {
      'zh-CN': ['开饭了没？{名字}筷子都摆好了', '{名字}的碗干净得能照镜子了', '再不来，{名字}就要啃桌子了'],
      'en-US': [
        'Dinner yet? {名字} has the chopsticks out',
        '{名字}’s bowl is so clean it’s a mirror',
        'Any longer and {名字} starts on the table',
      ],
    },
  },
};

export function 生成宠物提醒({
  id,
  种类,
  日期,
  输入,
}: Pick<宠物提醒, 'id' | '种类' | '日期'> & { 输入: 排期输入 }): 宠物提醒 {
  const 句子们 = 宠物提醒文案表[种类][输入.语气][输入.语言];
  // The wording rotates by day. JavaScript's remainder keeps the sign, so 2025-12-31 gives -1;
  // adding the length 3 and taking the remainder again makes it 2.
  const 句序 = ((计算日期字符串差('2026-01-01', 日期) % 句子们.length) + 句子们.length) % 句子们.length;
  const 句子 = 句子们[句序];
  if (!句子) throw new Error('宠物提醒文案缺失');
  // A date string with a time but no zone is read as local time, so the reminder follows the
  // device's clock.
  const 触发时间 = new Date(`${日期}T00:00`);
  触发时间.setHours(宠物提醒时刻[种类].时, 宠物提醒时刻[种类].分);
  // Split and join keep a name such as $& literal, which a string replace would not.
  return { id, 种类, 日期, 触发时间, 句序, title: 'Mirvo', body: 句子.split('{名字}').join(输入.名字.trim()) };
}

/** 今天最多一条，护肤在喂食之前；明天总有一条。 */
export function 列出宠物提醒(输入: 排期输入): 宠物提醒[] {
  const { 业务日期: 日期, 今天没喂, 今天护肤没做完 } = 输入.今天;
  // Feeding gets its turn only when skincare is done: with both open at 12:00, only 22002 is made.
  const 今天的 = 今天护肤没做完
    ? [生成宠物提醒({ id: 22002, 种类: '护肤', 日期, 输入 })]
    : 今天没喂
      ? [生成宠物提醒({ id: 22001, 种类: '喂食', 日期, 输入 })]
      : [];
  const 明天的 = 生成宠物提醒({ id: 22004, 种类: '护肤', 日期: 业务日期偏移(日期, 1), 输入 });
  // Today's reminder is dropped once its time is reached, at exactly 20:00 too.
  return [...今天的.filter(({ 触发时间 }) => 触发时间 > 输入.现在), 明天的];
}
