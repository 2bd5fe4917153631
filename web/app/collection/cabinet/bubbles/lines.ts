/*
 * Picks what a cabinet figure says in its bubble and estimates how many lines a text takes.
 * Memories are screened for private topics when set; each pick then tries a memory put into a
 * template, next a stock line, and ends with an empty string. The caller decides by callback what
 * fits, and both sources share a list of the last eight lines spoken, so that repeats are avoided.
 * Line counting is a separate function that needs a width measure from outside.
 */
import { 展柜绒豆台词 } from '../../../../toolkit/contracts/cabinet-lines';
import { 全部系列 } from '../../../../toolkit/contracts/collectibles';
import { 去除档案标签前缀 } from '../../../shell/data/profile-labels';

export type 语言 = 'zh' | 'en';
export type 气泡记忆 = { 内容: string; 分类: string };
export type 量宽 = (文字: string) => number;

export const 语言常数 = {
  zh: { 最大宽度占柜宽: 0.52, 最多行数: 2 },
  en: { 最大宽度占柜宽: 0.64, 最多行数: 2 },
} satisfies Record<语言, object>;

const 模板 = {
  喜好: {
    zh: ['我记得：{内容}', '你说过，{内容}', '{内容}，对吧？'],
    en: ['I remember: {内容}', 'You told me: {内容}', '{内容}, right?'],
  },
  习惯: {
    zh: ['{内容}，我记着呢', '老规矩：{内容}'],
    en: ['Noted: {内容}', 'As always: {内容}'],
  },
} satisfies Record<string, Record<语言, string[]>>;

/** 展柜是会拿给别人看的：困扰、近况和不认得的分类都没有模板。 */
const 记忆分类 = new Map<string, keyof typeof 模板>([
  ['偏好', '喜好'],
  ['爱好', '喜好'],
  ['preference', '喜好'],
  ['习惯', '习惯'],
  ['habit', '习惯'],
]);
/** 分类是随手选的，“每晚吃药”也会记成习惯。 */
const 私事 =
  /敏|药|服用|激素|维\s*A\s*酸|孕|哺乳|产后|经期|月经|例假|生理期|姨妈|痛经|排卵|病|症|医|allerg|intoleran|medic|\bmeds?\b|pill|tablet|drug|dose|prescri|antibiotic|steroid|tretinoin|contracep|birth control|pregnan|breastfe|nursing|postpartum|period|menstr|ovulat|\bpms\b|doctor|therap|diagnos/i;

const 通用气泡台词: Record<语言, string[]> = {
  zh: ['这里好暖和呀', '喝口水再走吧', '今天过得怎么样？', '嘘，有人在打盹', '见到你真开心'],
  en: ['It’s so cozy in here', 'Have some water', 'How was your day?', 'Shh, someone’s napping', 'So glad to see you'],
};

/** 卡片上说给刚开出它的人听的话，天天在柜子里说就不对时辰了。 */
const 排除台词 = /^(?:早安|晚安|Morning|Good (?:morning|night))/;
const 汉字 = /[\u3000-\u30ff\u3400-\u9fff\uff00-\uffef]/;
/**
 * One Chinese character is enough to fail the English test, so a mixed sentence is spoken in the
 * zh setting only.
 */
const 适合语言 = (文字: string, 语言: 语言) => 文字 !== '' && 汉字.test(文字) === (语言 === 'zh');
const 空格宽 = 6.36;

export const 收拢空白 = (文字: string): string => 文字.replace(/\s+/g, ' ').trim();

export function 估算行数(文字: string, 限宽: number, 文字宽度: 量宽): number {
  const 整句 = 收拢空白(文字);
  if (!整句) return 0;
  // The floor of 1 keeps the subtraction loop below finite when 限宽 is 2 or less.
  const 可用 = Math.max(1, 限宽 - 2);
  let [行数, 已用] = [1, 0];
  for (const 词 of 整句.split(' ')) {
    // A word with Chinese characters may break between any two of them, while other words stay
    // whole; the space counts only before a word's first piece.
    for (const [序, 片] of (汉字.test(词) ? [...词] : [词]).entries()) {
      const 宽 = 文字宽度(片);
      const 接上后 = 已用 + (序 === 0 && 已用 > 0 ? 空格宽 : 0) + 宽;
      if (接上后 <= 可用) 已用 = 接上后;
      else {
        行数 += 1;
        for (已用 = 宽; 已用 > 可用; 已用 -= 可用) 行数 += 1;
      }
    }
  }
  return 行数;
}

/** 玩偶们说什么：有时是它记得的关于你的事，多半是自己的话。 */
export class 气泡台词 {
  private 记忆组: 气泡记忆[] = [];
  private 最近使用: string[] = [];
  private readonly 语言: 语言;
  private readonly 默认文字: readonly string[];
  private readonly 随机: () => number;

  constructor(语言: 语言, 默认文字: readonly string[], 随机: () => number) {
    this.语言 = 语言;
    this.默认文字 = 默认文字;
    this.随机 = 随机;
  }

  设置记忆(记忆们: readonly 气泡记忆[]): void {
    // Checked on the raw text, label included, so 过敏信息：花粉 is dropped before its prefix could be
    // stripped.
    this.记忆组 = 记忆们.filter(({ 内容 }) => 内容.trim() && !私事.test(内容));
  }

  /** 没有放得下的话就是空的。 */
  选文字(绒豆id: string, 放得下: (文字: string) => boolean): string {
    const 文字 = this.选记忆(放得下) ?? this.选台词(绒豆id, 放得下) ?? '';
    if (文字) this.最近使用 = [...this.最近使用, 文字].slice(-8);
    return 文字;
  }

  private 挑(各个: readonly string[]): string | undefined {
    return 各个[Math.floor(this.随机() * 各个.length)];
  }

  private 新鲜的(各句: readonly string[]): string[] {
    return 各句.filter((句) => !this.最近使用.includes(句));
  }

  private 选记忆(放得下: (文字: string) => boolean): string | undefined {
    const 能用的 = this.记忆组.flatMap(({ 内容, 分类 }) => {
      const 组 = 记忆分类.get(分类);
      const 正文 = 去除档案标签前缀(内容, 分类).replace(/[。.！!]+$/, '');
      return 组 && 适合语言(正文, this.语言) ? { 模板们: 模板[组][this.语言], 正文 } : [];
    });
    if (能用的.length === 0 || this.随机() >= 0.4) return undefined;
    // The replacement is a function so that “$&” in a memory stays literal.
    const 各句 = 能用的.map(({ 模板们, 正文 }) => this.挑(模板们)?.replace('{内容}', () => 正文) ?? '');
    return this.挑(this.新鲜的(各句).filter(放得下));
  }

  private 选台词(绒豆id: string, 放得下: (文字: string) => boolean): string | undefined {
    const 文 = this.语言 === 'zh' ? '中文' : '英文';
    const 卡上的 = 全部系列.flatMap(({ 绒豆 }) => 绒豆).find(({ id }) => id === 绒豆id)?.[`${文}台词`] ?? '';
    const 全部 = new Set([
      ...(展柜绒豆台词[绒豆id]?.[文] ?? []),
      排除台词.test(卡上的) ? '' : 卡上的,
      ...this.默认文字,
      ...通用气泡台词[this.语言],
    ]);
    const 能说的 = [...全部].filter((句) => 句.trim() && 放得下(句));
    // When everything that fits was said lately, a repeat is better than silence; nothing fitting
    // gives undefined.
    return this.挑(this.新鲜的(能说的)) ?? this.挑(能说的);
  }
}
