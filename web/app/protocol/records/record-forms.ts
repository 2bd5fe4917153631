/*
 * Defines, for sleep and exercise, the title, the one-line summary and the form of a record. 取记法
 * picks the entry for a type; its 填写 returns elements together with a 取值 function that reads the
 * current choices, or answers null while a required one is missing. Each form keeps its choices in
 * local variables, so two open forms do not share them.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { type 各种记录, 最近入睡时间, type 记录值 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取用户档案 } from '../../shell/data/profiles';
import { 创建滚轮组, 创建滚轮选择器 } from '../../shell/kit/wheel-picker';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import type { 新记录 } from '../check-in/request';
import { 创建图片单选格, 创建图片多选条 } from './log-controls';

type 文案 = readonly [中文: string, 英文: string];
/** `取值` 答 null 是还缺必填的。`记过的` 是这份计划里所有的记录。 */
type 记法<值> = {
  标题: 文案;
  摘要: (值: 值) => string;
  填写: (
    原值: 值 | null,
    当变化: () => void,
    记过的: readonly 记录值[],
  ) => { 内容: HTMLElement[]; 取值: () => 新记录 | null };
};

const 质量表: Record<各种记录['sleep']['quality'], 文案> = {
  good: ['睡得香', 'Slept well'],
  ok: ['还行', 'So-so'],
  poor: ['没睡好', 'Slept badly'],
};
const 强度表: Record<各种记录['exercise']['level'], 文案> = {
  none: ['没动', 'No exercise'],
  walk: ['散步', 'A walk'],
  under30: ['30 分钟以内', 'Under 30 min'],
  over30: ['30 分钟以上', '30+ min'],
};
const 项目表: Record<各种记录['exercise']['activities'][number], 文案> = {
  run: ['跑步', 'Running'],
  yoga: ['瑜伽', 'Yoga'],
  strength: ['力量训练', 'Strength'],
  bike: ['骑车', 'Cycling'],
  stretch: ['拉伸', 'Stretching'],
};

/**
 * Object.keys follows the order in which a table is written, so reordering an entry in 质量表, 强度表 or
 * 项目表 moves its picture on the page.
 */
const 图片选项们 = <族 extends '睡眠质量' | '运动强度' | '运动项目'>(族: 族, 表: Record<素材名<族>, 文案>) =>
  (Object.keys(表) as 素材名<族>[]).map((值) => ({ 值, 图: 素材地址(族, 值), 文字: 双语(...(表[值] as 文案)) }));

/** 新的一期里还没有记录：从上一期最后记的开始。 */
export const 上次入睡键 = (): string => 用户键(每用户存储键.上次入睡, 获得当前用户id() ?? '');
const 默认就寝 = '23:00';
const 分钟间隔 = 5;
const 行高 = 32;
const 两位 = (值: number) => String(值).padStart(2, '0');
/** 晚上接着凌晨，滚起来不绕远。 */
const 小时们 = Array.from({ length: 24 }, (_, 位置) => 两位((位置 + 12) % 24));

const 分节 = (标题: string, 控件: HTMLElement): HTMLElement =>
  创建元素('section', { children: [创建元素('h3', { className: 'log-subtitle', children: 标题 }), 控件] });

const 填写睡眠: 记法<各种记录['sleep']>['填写'] = (原值, 当变化, 记过的) => {
  // The first source with a time wins: this record, then the latest in the plan, then the one
  // remembered in storage.
  const 记过 = 原值?.bedtime ?? 最近入睡时间(记过的) ?? 读取存储(上次入睡键());
  // Twelve choices, 00 to 55 in steps of five.
  const 分钟们 = new Set(Array.from({ length: 60 / 分钟间隔 }, (_, 位置) => 两位(位置 * 分钟间隔)));
  const 滚轮 = (名称: string) => 创建滚轮选择器({ 名称, 选项: [], 值: '', 行高, 当选择: 当变化 });
  const 小时 = 滚轮(双语('就寝的小时', 'Bedtime, hour'));
  const 分钟 = 滚轮(双语('就寝的分钟', 'Bedtime, minute'));
  const 就寝 = () => `${小时.取值()}:${分钟.取值()}`;
  const 摆到 = (时间: string) => {
    const [时 = '', 分 = ''] = 时间.split(':');
    小时.设置选项(小时们, 时);
    // A minute off the grid is added so it can be shown: 23:07 puts 07 between 05 and 10.
    // Two-digit strings sort correctly as text.
    分钟.设置选项([...分钟们.add(分)].sort(), 分);
  };
  // Set at once so the wheels are never empty. The profile arrives later and replaces the time
  // only while they still read 23:00; a failed read changes nothing.
  摆到(记过 ?? 默认就寝);
  // 头一回记，从建档时说的开始；他已经在拨了，就不动。
  if (!记过)
    读取用户档案().then(
      (档案) => 档案?.bedtime && 就寝() === 默认就寝 && 摆到(档案.bedtime),
      () => undefined,
    );
  let 质量 = 原值?.quality ?? null;
  const 质量格 = 创建图片单选格({
    选项: 图片选项们('睡眠质量', 质量表),
    列数: 3,
    图高: 40,
    选中: 质量,
    当选择: (值) => {
      质量 = 值;
      当变化();
    },
  });
  return {
    内容: [
      创建滚轮组(
        [
          { 标题: 双语('几点睡的', 'In bed at'), 滚轮: 小时 },
          { 标题: 双语('分', 'Minute'), 滚轮: 分钟 },
        ],
        行高,
      ),
      分节(双语('醒来觉得', 'On waking'), 质量格),
    ],
    // The wheels always hold a time, so quality is the only thing that can be missing.
    取值: () => 质量 && { kind: 'sleep', bedtime: 就寝(), quality: 质量 },
  };
};

const 填写运动: 记法<各种记录['exercise']>['填写'] = (原值, 当变化) => {
  let 强度 = 原值?.level ?? null;
  let 项目们 = 原值?.activities ?? [];
  const 强度格 = 创建图片单选格({
    选项: 图片选项们('运动强度', 强度表),
    列数: 4,
    图高: 44,
    选中: 强度,
    当选择: (值) => {
      强度 = 值;
      // 做了什么 is declared below but exists by the time of a tap. Hiding it keeps 项目们, so going from
      // none back to walk brings the earlier picks back.
      做了什么.hidden = 值 === 'none';
      当变化();
    },
  });
  const 项目格 = 创建图片多选条({
    选项: 图片选项们('运动项目', 项目表),
    选中: 项目们,
    // 当变化 of the form is not called, since activities are optional and cannot change whether the
    // record may be saved.
    当变化: (值们) => {
      项目们 = 值们;
    },
  });
  const 做了什么 = 分节(双语('做了什么（可多选，也可不选）', 'What did you do? (optional)'), 项目格);
  做了什么.hidden = 强度 === 'none';
  // Activities picked before switching to none are left out of the value, although they remain in
  // 项目们.
  return {
    内容: [强度格, 做了什么],
    // 没动的那天没有项目。
    取值: () => 强度 && { kind: 'exercise', level: 强度, activities: 强度 === 'none' ? [] : 项目们 },
  };
};

/** 每种记录在页面上的样子；怎么认出它，在 `记录认法`。 */
const 记法表: { [类型 in keyof 各种记录]: 记法<各种记录[类型]> } = {
  sleep: {
    标题: ['睡得怎么样？', 'How did you sleep?'],
    摘要: ({ bedtime, quality }) => {
      const 质量 = 双语(...质量表[quality]);
      return 双语(`${bedtime} 睡 · ${质量}`, `Bed at ${bedtime} · ${质量}`);
    },
    填写: 填写睡眠,
  },
  exercise: {
    标题: ['动了多久？', 'How much did you move?'],
    // A walk with yoga reads "A walk · Yoga"; without activities only the level is shown.
    摘要: ({ level, activities }) =>
      [强度表[level], ...activities.map((项目) => 项目表[项目])].map((文) => 双语(...文)).join(' · '),
    填写: 填写运动,
  },
};
export const 取记法 = <类型 extends keyof 各种记录>(类型: 类型): 记法<各种记录[类型]> => 记法表[类型];
export const 记录摘要 = (值: 记录值): string => 取记法(值.kind).摘要(值);
