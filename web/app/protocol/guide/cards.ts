/*
 * Draws the five chapters of a skin guide as cards. 各章 lists them in order with an icon, a name
 * and a drawing function; each function takes the same 卡片环境 and returns content without mounting
 * it. The environment carries the guide, the term marker and shared state: folding, expanded steps
 * and a map of functions that bring a step into view. Parts with nothing to show are mostly left
 * out by putting false where the element would be.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 排表格名们, 星期们, type 流程步骤, type 说明书 } from '../../../toolkit/contracts/guide-document';
import { 加说明, 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 读出任务说明 } from '../guide-records';
import { 翻译固定文案 } from '../texts';
import { 产品图片, 图片, 块, 段, 粗 } from './blocks';
import { 创建小标签 } from './effects';
import { 原因标题说明, 常用词文案, 并列, 护肤品类别文案, 排表日类别, 说明书主线文案, 说的是复盘 } from './labels';
import { 去掉日前缀 } from './lookups';
import { 类别配图, 选择分区配图, 选择卡片插画 } from './pictures';
import {
  创建可展开条目,
  创建折叠区,
  创建提示条,
  创建注意条目卡,
  创建章节头,
  创建药丸按钮,
  创建配图方块,
  type 折叠状态,
  type 术语标注器,
} from './pieces';

/**
 * The week grid makes one column per day, and minmax(0, 1fr) lets the columns shrink below the
 * width of their text so they stay equal on a narrow screen. Mascot pictures disappear on screens
 * up to 700px high, leaving the room to the text.
 */
export const 卡片样式 = css`
  .guide-headline {
    font-size: var(--字号-页题);
    font-weight: 800;
    line-height: var(--行高-紧凑);
    color: var(--主色调);
  }
  .guide-lead {
    font-size: var(--字号-强调);
  }
  .guide-mascot {
    display: flex;
    justify-content: center;
    margin-top: auto;
  }
  @media (max-height: 700px) {
    .guide-mascot img {
      display: none;
    }
  }
  .guide-cause {
    position: relative;
  }
  .guide-badge {
    position: absolute;
    top: -6px;
    left: -4px;
  }
  .guide-routine {
    display: grid;
    gap: 10px;
  }
  .guide-routine > :first-child {
    gap: 6px;
    color: var(--主色调);
  }
  .guide-chips {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: 6px;
  }
  .guide-chip {
    padding: 4px 10px;
    border-radius: 12px;
    background: var(--强调背景颜色);
    font-size: var(--字号-小);
  }
  .guide-chip:nth-of-type(even) {
    background: var(--协议待办背景);
  }
  .guide-week {
    display: grid;
    grid-auto-columns: minmax(0, 1fr);
    grid-auto-flow: column;
    gap: 3px;
    font-size: var(--字号-微);
    line-height: 1.2;
    text-align: center;
    overflow-wrap: anywhere;
    hyphens: auto;
  }
  .guide-week > div {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 4px;
    padding: 8px 1px;
    border-radius: 12px;
    background: var(--柔和卡片背景);
  }
  .guide-day-empty {
    width: 22px;
    height: 22px;
    margin: 3px;
    border: 1.5px dashed var(--术语下划线);
    border-radius: 50%;
    opacity: 0.6;
  }
`;

/** 画一遍卡片要的全部。 */
export type 卡片环境 = {
  说明书: 说明书;
  术语: 术语标注器;
  折叠: 折叠状态;
  /**
   * Ids of the steps that are open now. 创建流程 both updates it and reads it, so a step that was open
   * is drawn open again.
   */
  已展开步骤: Set<string>;
  /**
   * Filled as 创建流程 draws. Drawing again replaces the entry for an id, so the function acts on the
   * newest element.
   */
  步骤定位表: Map<string, () => void>;
  用法建议: 子内容;
  /** 不能删时没有。 */
  删约定: { 进行中: boolean; 删(id: string): void } | null;
};

/**
 * Turns a position counted from zero into the printed number: 0 gives 01 and 9 gives 10.
 */
const 两位 = (位置: number) => String(位置 + 1).padStart(2, '0');
const 小标题 = (文字: string) => 创建元素('h3', { children: 文字 });
const 章节头 = (序号: number, 说明书: 说明书, 标题: string, 副标题?: string) =>
  创建章节头({ 序号: 两位(序号), 标题, 副标题, 插画: 选择卡片插画(序号, 说明书) });

/**
 * prerequisites is shown here only in basic mode; 目标卡 shows it in the other case, so it never
 * appears on both cards.
 */
const 情况卡 = ({ 说明书, 术语 }: 卡片环境): 子内容 => [
  章节头(0, 说明书, 双语('你现在的情况', 'Where you are')),
  说明书.headline && 段(说明书.headline, 'guide-headline'),
  段(术语('situation')(说明书.situation), 'guide-lead'),
  说明书.situationExtra.length > 0 &&
    创建元素('ul', {
      children: 说明书.situationExtra.map((行) => 创建元素('li', { children: 术语('situation')(行) })),
    }),
  创建提示条('sparkle', 加说明(双语('这一期的主线', 'This cycle'), 说明书主线文案(说明书)), '紫'),
  说明书.mode === 'basic' && 说明书.prerequisites && 创建提示条('shield', 说明书.prerequisites),
  说明书.sources.length > 0 &&
    段(加说明(翻译固定文案('依据'), 并列(说明书.sources.map(({ label }) => label))), 'guide-muted'),
  块('guide-mascot', 图片(素材地址('绒豆', '记笔记'), 168)),
];

/**
 * The heading gets term marks only when the cause has no title of its own, and a title of nothing
 * but spaces counts as none. The basis goes into the details, not the visible text.
 */
function 创建原因条目(原因: 说明书['causes'][number], 位置: number, { 术语, 折叠 }: 卡片环境): HTMLElement {
  return 块(
    'guide-tile guide-cause',
    块('guide-badge', 创建小标签(两位(位置))),
    创建可展开条目({
      ...原因标题说明(原因),
      标题术语: 原因.title?.trim() ? undefined : 术语('causes'),
      术语: 术语('causes'),
      行数: 9,
      详情: 原因.basis ? [加说明(翻译固定文案('依据'), 原因.basis)] : [],
      左: 创建配图方块(选择分区配图('原因', 原因.text, 原因), 68, true),
      展开时: 折叠.变化,
      收起时: 折叠.变化,
    }),
  );
}

const 原因卡 = (环境: 卡片环境): 子内容 => [
  章节头(1, 环境.说明书, 双语('为什么会这样', 'Why it happens')),
  环境.说明书.causesSummary && 段(环境.说明书.causesSummary, 'guide-muted'),
  环境.说明书.causes.map((原因, 位置) => 创建原因条目(原因, 位置, 环境)),
];

const 目标卡 = ({ 说明书 }: 卡片环境): 子内容 => [
  章节头(2, 说明书, 双语('这七天的目标', 'Goals this week')),
  说明书.goals.map((目标) =>
    块(
      'guide-tile guide-row',
      创建配图方块(选择分区配图('复盘', 目标.text, 目标), 56, true),
      块(
        'guide-grow',
        小标题(目标.text),
        目标.target && 段(目标.target),
        目标.measure && 段(目标.measure, 'guide-muted'),
      ),
    ),
  ),
  说明书.mode !== 'basic' && 说明书.prerequisites && 创建提示条('shield', 说明书.prerequisites),
  块('guide-mascot', 图片(素材地址('绒豆', '捧星'), 168)),
];

const 哪几天 = ({ onlyOnDays = [] }: 流程步骤) => 并列(onlyOnDays.map(常用词文案));

/**
 * Each step is put together from three other parts of the guide: usage is matched by step id, the
 * verdict by product and the gap by role. A part that finds no match just adds no line to the
 * details.
 */
function 创建流程({ 说明书, 已展开步骤, 步骤定位表, 折叠 }: 卡片环境): 子内容 {
  const 元数据 = Object.entries(读出任务说明(说明书.taskMeta));
  const 一步 = (步骤: 流程步骤, id: string) => {
    // Task ids can carry a day prefix that step ids lack, so it is stripped before comparing. The
    // first match wins, so one day's usage stands for the step on every day.
    const 用法 = 元数据.find(([任务id]) => 去掉日前缀(任务id) === id)?.[1].usage;
    const 判决 = 说明书.assetVerdicts.find(({ assetId }) => assetId === 步骤.assetId);
    const 缺口 = 说明书.missingSlots.find(({ role }) => role === 步骤.role);
    // Lines are in reading order, from days to cautions, and empty ones are dropped below. The
    // verdict's reason is withheld when the user has overridden it.
    const 详情 = [
      哪几天(步骤),
      判决?.userOverride ? '' : 判决?.reason,
      缺口?.fallback,
      用法?.technique,
      ...(用法?.cautions ?? []),
    ];
    const 条目 = 创建可展开条目({
      标题: 护肤品类别文案(步骤.role),
      说明: 步骤.assetName ?? 双语('还没有合适的产品', 'No product yet'),
      详情: 详情.flatMap((行) => 行 || []),
      左: 产品图片(判决?.imageUrl, 类别配图(步骤.role), 40),
      开着: 已展开步骤.has(id),
      // The set changes before 折叠.变化 is called, so whatever reacts to that call already sees the
      // new state. 收起时 keeps the same order.
      展开时: () => {
        已展开步骤.add(id);
        折叠.变化();
      },
      收起时: () => {
        已展开步骤.delete(id);
        折叠.变化();
      },
    });
    条目.dataset.step = id;
    步骤定位表.set(id, () => {
      // Clicking goes through the entry's own toggle, which keeps 已展开步骤 in step. An open entry is
      // left alone, since a click would close it.
      if (!已展开步骤.has(id)) 条目.click();
      滚到卡片中间(条目);
    });
    return 条目;
  };
  // A step without an id is keyed by time of day and position, so the third evening step becomes
  // evening-2. Such a key shifts when steps are added or removed before it. A time of day without
  // steps draws nothing.
  const 一组 = (时段: 'morning' | 'evening', 图标: 线条图标名, 名称: string) =>
    说明书.routine[时段].length > 0 &&
    块(
      'guide-tile guide-routine',
      块('guide-row', 创建线条图标(图标, 18), 小标题(名称)),
      说明书.routine[时段].map((步骤, 位置) => 一步(步骤, 步骤.id ?? `${时段}-${位置}`)),
    );
  return [一组('morning', 'sun', 翻译固定文案('分组早上')), 一组('evening', 'moon', 翻译固定文案('分组晚上'))];
}

/** 只滚卡片自己：scrollIntoView 会连横着的轨道一起推动。 */
export function 滚到卡片中间(元素: HTMLElement | undefined): void {
  // Outside a .deck-body there is nothing to scroll, and the call does nothing.
  const 体 = 元素?.closest('.deck-body');
  if (!元素 || !体) return;
  const [它, 框] = [元素.getBoundingClientRect(), 体.getBoundingClientRect()];
  // Centres the element but keeps at least 12px above it, so a tall one shows its beginning. In a
  // 600px body, a 200px element lands 200px from the top, and a 590px one lands at 12 instead of
  // 5.
  const top = 它.top - 框.top - Math.max(12, (框.height - 它.height) / 2);
  体.scrollBy({ top, behavior: 减弱动效中() ? 'instant' : 'smooth' });
}

function 创建频率({ routine }: 说明书): 子内容 {
  const 步骤们 = [...routine.morning, ...routine.evening];
  // 早上天天用、晚上隔天用的，也是天天用。
  const 天天用的 = new Set(步骤们.flatMap(({ onlyOnDays, assetName }) => (onlyOnDays?.length ? [] : assetName)));
  // Keeps only steps limited to certain days, minus products that another step uses without a
  // limit. A step without a product cannot be matched that way and stays, named by its category.
  const 各条 = 步骤们
    .filter(({ onlyOnDays, assetName }) => onlyOnDays?.length && !(assetName && 天天用的.has(assetName)))
    .map((步骤) => 加说明(步骤.assetName ?? 护肤品类别文案(步骤.role), 哪几天(步骤)));
  // The same product on the same days in the morning and evening gives the same text twice, and
  // the set merges the two into one chip.
  return (
    各条.length > 0 &&
    块(
      'guide-chips',
      粗(双语('使用频率', 'How often')),
      [...new Set(各条)].map((条) => 段(条, 'guide-chip')),
    )
  );
}

function 创建排表区({ 说明书, 术语 }: 卡片环境): 子内容 {
  const 空着 = ({ slot }: { slot: string }) => slot.trim() === '';
  const 一天 = (安排: 说明书['weekSchedule'][number]) => {
    // Only known day and slot names are used to build a translation key. Anything else is shown as
    // it is stored.
    const [星期, 格名] = [星期们.find((名) => 名 === 安排.day), 排表格名们.find((名) => 名 === 安排.slot)];
    const 哪天 = 星期 ? 翻译固定文案(`排表星期${星期}`) : 安排.day;
    const 做什么 = 格名 ? 翻译固定文案(`排表格名${格名}`) : 安排.slot;
    // As one labelled image, the cell is announced as a single phrase and not as separate bits.
    // The trim removes the space left behind by an empty slot.
    return 创建元素('div', {
      role: 'img',
      ariaLabel: `${哪天} ${做什么}`.trim(),
      children: [
        段(哪天),
        空着(安排) ? 块('guide-day-empty') : [图片(类别配图(排表日类别(说明书, 安排)), 28), 粗(做什么)],
      ],
    });
  };
  // The note about having no fixed days needs every slot to be blank. That would also hold for an
  // empty schedule, but 改善卡 skips this section when there are no days.
  return [
    块('guide-week', 说明书.weekSchedule.map(一天)),
    说明书.weekSchedule.every(空着) &&
      段(
        双语(
          '这一期没有需要隔天或指定日子的安排，早晚流程每天照做。',
          'Nothing is scheduled for specific days this cycle. Follow the routine daily.',
        ),
        'guide-muted',
      ),
    说明书.alternation && 段(术语('alternation')(说明书.alternation)),
  ];
}

function 创建成分区({ 说明书, 术语 }: 卡片环境): 子内容 {
  return 说明书.ingredientNotes.map(({ name, note, relatedAssetIds }) => {
    // Related ids are looked up among both verdicts and supplements. Ids found in neither are
    // passed over, and the line is dropped when no name remains.
    const 名字们 = [...说明书.assetVerdicts, ...说明书.supplements]
      .filter(({ assetId }) => relatedAssetIds.includes(assetId))
      .map((产品) => 产品.name);
    const 相关 = 名字们.length > 0 && 段(加说明(双语('和你的这些产品有关', 'Related to'), 并列(名字们)), 'guide-muted');
    return 块('guide-tile', 粗(name), 段(术语('ingredientNotes')(note)), 相关);
  });
}

const 创建补缺区 = ({ 说明书, 术语 }: 卡片环境): 子内容 => [
  说明书.needs.map(({ role, what }) => {
    const 类别 = 护肤品类别文案(role);
    // The Chinese sentence adds its own 的, so one at the end of what is removed first: 温和的 becomes
    // 温和 and does not end up doubled. The English one puts what after the colon unchanged.
    return 段(
      术语('needs')(双语(`需要一支${what.replace(/的$/, '')}的${类别}`, `You need one ${类别.toLowerCase()}: ${what}`)),
    );
  }),
  说明书.missingSlots.map(({ role, fallback }) => 段(加说明(护肤品类别文案(role), fallback), 'guide-muted')),
];

/**
 * Categories come in the order in which they first occur, because a set keeps insertion order, and
 * items keep their order within each category.
 */
const 创建生活区 = ({ 说明书: { lifestyle }, 术语 }: 卡片环境): 子内容 =>
  [...new Set(lifestyle.map(({ category }) => category))].map((类别) => [
    段(粗(常用词文案(类别)), 'guide-muted'),
    lifestyle
      .filter(({ category }) => category === 类别)
      .map(({ text, basis }) =>
        块(
          'guide-row',
          创建配图方块(选择分区配图('生活', text), 48),
          块('guide-grow', 段(术语('lifestyle')(text)), basis && 段(basis, 'guide-muted')),
        ),
      ),
  ]);

const 创建补剂区 = ({ 说明书 }: 卡片环境): 子内容 =>
  创建元素('ul', {
    children: 说明书.supplements.map(({ name, timing, note }) =>
      创建元素('li', { children: 双语(`${name}（${timing}）${note}`, `${name} (${常用词文案(timing)}) ${note}`) }),
    ),
  });

/**
 * With 删约定 null there is no remove button. While a removal is under way the buttons are drawn
 * disabled, so a second one cannot be started from them. Each label includes the agreement's text,
 * because the visible words are the same on every button.
 */
const 创建约定条目 = ({ 说明书, 术语, 删约定 }: 卡片环境): 子内容 => [
  段(
    双语(
      '不是任务，是这一期想和你一起守住的小事。',
      'Not chores. Small things we will try to keep together this cycle.',
    ),
    'guide-muted',
  ),
  说明书.agreements.map(({ id, text, basis }) =>
    块(
      'guide-tile guide-row',
      块('guide-grow', 粗(术语('agreements')(text)), basis && 段(basis, 'guide-muted')),
      删约定 &&
        Object.assign(
          创建药丸按钮(双语('不要这条', 'Remove'), () => 删约定.删(id)),
          { disabled: 删约定.进行中, ariaLabel: 加说明(双语('不要这条约定', 'Remove this agreement'), text) },
        ),
    ),
  ),
];

function 改善卡(环境: 卡片环境): 子内容 {
  const { 说明书, 折叠 } = 环境;
  // 数量 decides whether a section appears at all, since zero leaves it out. 补缺 takes the larger of
  // its two counts and not the sum, so 2 needs and 3 missing slots show as 3.
  const 各区: [键: string, 标题: string, 图标: 线条图标名, 数量: number, 画: (环境: 卡片环境) => 子内容][] = [
    ['排表', 双语('一周排表', 'Your week'), 'calendar', 说明书.weekSchedule.length, 创建排表区],
    [
      '补缺',
      双语('还缺什么', 'Still missing'),
      'plus',
      Math.max(说明书.needs.length, 说明书.missingSlots.length),
      创建补缺区,
    ],
    ['成分', 双语('成分小抄', 'Ingredients'), 'drop', 说明书.ingredientNotes.length, 创建成分区],
    ['生活', 双语('生活里', 'Lifestyle'), 'leaf', 说明书.lifestyle.length, 创建生活区],
    ['补剂', 翻译固定文案('分组补剂'), 'sparkle', 说明书.supplements.length, 创建补剂区],
    ['约定', 翻译固定文案('分组约定'), 'hand', 说明书.agreements.length, 创建约定条目],
  ];
  // Each section hands over a function that draws its content, not the content itself. 排表 is the
  // one section that passes no count to its heading.
  return [
    章节头(3, 说明书, 双语('怎么改善', 'What to do')),
    创建流程(环境),
    创建频率(说明书),
    环境.用法建议,
    块(
      '',
      各区.map(
        ([键, 标题, 图标, 数量, 画]) =>
          数量 > 0 && 创建折叠区({ 键, 标题, 图标, 状态: 折叠, 内容: () => 画(环境), ...(键 !== '排表' && { 数量 }) }),
      ),
    ),
  ];
}

function 创建注意卡内容({ 说明书, 术语, 折叠 }: 卡片环境): 子内容 {
  const {
    cautions: { stop, emergency, hospital },
    expectations,
  } = 说明书;
  // Emergency signs are listed before the other reasons to see a doctor. 说的是复盘 splits expectations
  // between the last two cards, so each line lands on exactly one of them.
  const 各条: [标题: string, 图标: 线条图标名, 图标色: string, 条目: string[], 分区: string][] = [
    [双语('什么情况停用', 'Stop using if'), 'warning', '#E8456F', stop, 'cautions'],
    [双语('什么情况就医', 'See a doctor if'), 'medkit', '#EC4B5A', [...emergency, ...hospital], 'cautions'],
    [
      双语('多久能看见变化', 'What to expect'),
      'clock',
      '#8B52D9',
      expectations.filter((行) => !说的是复盘(行)),
      'expectations',
    ],
    [双语('第 8 天复盘', 'Review on day 8'), 'calendar', '#F5882B', expectations.filter(说的是复盘), 'expectations'],
  ];
  // Calls 创建章节头 directly because the local 章节头 has no way to pass 探头. The number 05 and the index
  // 4 are therefore written by hand and have to agree with each other.
  return [
    创建章节头({
      序号: '05',
      标题: 双语('注意事项和预期', 'Keep in mind'),
      副标题: 双语('不舒服先停，明显加重及时就医', 'Stop if it feels wrong; see a doctor if it gets worse'),
      插画: 选择卡片插画(4, 说明书),
      探头: 素材地址('绒豆', '探头'),
    }),
    各条.map(([标题, 图标, 图标色, 条目, 分区]) =>
      创建注意条目卡({ 标题, 图标, 图标色, 条目, 术语: 术语(分区), 展开时: 折叠.变化 }),
    ),
  ];
}

/**
 * The order has to match the positions 0 to 4 written inside the drawing functions. Moving an
 * entry here alone would leave its printed number and illustration as they were. 名称 holds the
 * Chinese name first, then the English one.
 */
export const 各章: { 图标: 线条图标名; 名称: [string, string]; 画: (环境: 卡片环境) => 子内容 }[] = [
  { 图标: 'document', 名称: ['情况', 'Status'], 画: 情况卡 },
  { 图标: 'search', 名称: ['原因', 'Why'], 画: 原因卡 },
  { 图标: 'target', 名称: ['目标', 'Goals'], 画: 目标卡 },
  { 图标: 'bars', 名称: ['改善', 'Plan'], 画: 改善卡 },
  { 图标: 'alert', 名称: ['注意', 'Keep in mind'], 画: 创建注意卡内容 },
];
