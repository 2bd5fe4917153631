/*
 * Holds the texts and pictures of the unfinished pages and turns an entry into a page builder. A
 * builder receives the page context, looks up its entry, expands any linked page names into full
 * destinations and creates the placeholder page.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 是主栏页面, type 页面名 } from '../navigation/page-ids';
import { 即将开放页, type 去处 } from './coming-soon-page';
import type { 建页面 } from './page-table';

type 文案 = readonly [中文: string, 英文: string];
type 预告 = {
  标题: 文案;
  说明: 文案;
  图: string;
  物件?: string;
  /** 别的页面指向它时的一句话。 */
  简介?: 文案;
  去处?: readonly 未做页面[];
};
/**
 * A name added to 页面名 lands here unless it is excluded, and the Record below then fails to compile
 * until it has an entry.
 */
export type 未做页面 = Exclude<
  页面名,
  'skin-test' | 'profile' | 'journey' | 'home' | 'memory' | 'chat' | 'diet' | 'protocol'
>;

/** 还没有做好的页面；做好一页，就从这里去掉一页。 */
const 预告们: Record<未做页面, 预告> = {
  gear: {
    标题: ['装备库', 'My products'],
    说明: ['拍下手上的护肤品，Mirvo 帮你排好怎么用。', 'Snap what you own and Mirvo plans how to use it.'],
    图: 素材地址('绒豆', '坐着'),
    物件: 素材地址('清单', '面霜'),
    简介: ['手上的护肤品和补剂', 'The skincare and supplements you own'],
  },
  wardrobe: {
    标题: ['衣柜', 'Wardrobe'],
    说明: ['开出来的造型会挂在这里，随时给绒豆换上。', 'The looks you unbox hang here, ready for your bean.'],
    图: 素材地址('绒豆', '头像'),
    简介: ['给绒豆换一身造型', 'Pick a new look for your bean'],
  },
  cabinet: {
    标题: ['展柜', 'Cabinet'],
    说明: [
      '守住约定的日子攒成盲盒，开出的伙伴住在这里。',
      'Kept promises fill blind boxes. Everyone you unbox lives here.',
    ],
    图: 素材地址('绒豆', '抱盒'),
    简介: ['开出的伙伴都住在这里', 'Home of every figure you unbox'],
  },
  'memory-book': {
    标题: ['记忆宇宙', 'Memory universe'],
    说明: [
      'Mirvo 记得的事会变成星星，你可以随时改正或删除。',
      'What Mirvo remembers becomes a star you can always edit or delete.',
    ],
    图: 素材地址('绒豆', '捧星'),
    简介: ['Mirvo 记得的关于你的事', 'What Mirvo remembers about you'],
  },
  guide: {
    标题: ['认识绒豆协议', 'Meet Mirvo'],
    说明: ['一步步看看每天怎么用，随时可以离开。', 'A short tour of daily life here. Leave whenever you like.'],
    图: 素材地址('绒豆', '跳起'),
    简介: ['一步步看看能做什么', 'A short tour of what it can do'],
  },
};

/**
 * Links borrow from the target's own entry: gear is shown with its 简介 and the cream picture, while
 * wardrobe, having no 物件, falls back to its 图. A missing 简介 falls back to 说明 in the same way.
 */
const 列出去处 = (页面们: readonly 未做页面[]): 去处[] =>
  页面们.map((页面) => {
    const { 标题, 说明, 简介 = 说明, 图, 物件 = 图 } = 预告们[页面];
    return { 页面, 名称: 标题, 说明: 简介, 图: 物件 };
  });

export const 预告页面 =
  (页面: 未做页面): 建页面 =>
  (上下文) => {
    // 去处 is taken out of the rest because it holds bare names, which 列出去处 must expand first.
    const { 标题, 去处 = [], ...预告 } = 预告们[页面];
    return new 即将开放页({ 上下文, 是主栏: 是主栏页面(页面), 标题, 预告, 去处: 列出去处(去处) });
  };
