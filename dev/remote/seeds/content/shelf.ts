/*
 * Holds the example user's products in both languages and lists them in one. The keys of 产品们 act
 * as product names across the seed content: steps and guide refer to a product by key, and a
 * caller-supplied function turns the key into an id. 列出产品 joins the translated details with that
 * id and the fields that are equal for every product.
 */
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 文, 译出 } from './bilingual';

/**
 * Brands and common ingredients are single shared values, so a wording change reaches every
 * product that uses them.
 */
const 晨屿 = 文('晨屿', 'Morning Isle');
const 苔石 = 文('苔石', 'Mossbank');
const 日常 = 文('日常小铺', 'Everyday Pantry');
const 甘油 = 文('甘油', 'Glycerin');
const 泛醇 = 文('泛醇', 'Panthenol');

/** 示例用户的架子：够做完整的早晚流程，也有不能天天用的。 */
const 产品们 = {
  洁面: {
    type: 'skincare',
    name: 文('氨基酸洁面乳', 'Amino Acid Cleanser'),
    brand: 晨屿,
    role: '洁面',
    instructions: 文(
      '取一粒黄豆大小，揉出泡沫，半分钟后冲净。',
      'Lather a pea-sized amount for half a minute, then rinse.',
    ),
    ingredients: [文('椰油酰甘氨酸钾', 'Potassium Cocoyl Glycinate'), 甘油, 泛醇],
  },
  精华: {
    type: 'skincare',
    name: 文('5% 烟酰胺精华', '5% Niacinamide Serum'),
    brand: 苔石,
    role: '精华',
    instructions: 文('早晚各两滴，避开眼周。', 'Two drops, morning and evening, away from the eyes.'),
    ingredients: [文('烟酰胺', 'Niacinamide'), 泛醇, 文('透明质酸钠', 'Sodium Hyaluronate')],
  },
  酸: {
    type: 'skincare',
    name: 文('2% 水杨酸凝胶', '2% Salicylic Acid Gel'),
    brand: 苔石,
    role: '功效',
    instructions: 文('每周两晚，薄薄一层，只涂出油的地方。', 'Two evenings a week, a thin layer on oily areas only.'),
    ingredients: [文('水杨酸', 'Salicylic Acid'), 甘油, 文('尿囊素', 'Allantoin')],
  },
  面膜: {
    type: 'skincare',
    name: 文('燕麦舒缓面膜', 'Oat Soothing Mask'),
    brand: 晨屿,
    role: '面膜',
    instructions: 文('每周一次，十五分钟后揭下。', 'Once a week. Take it off after fifteen minutes.'),
    ingredients: [文('燕麦仁提取物', 'Avena Sativa Kernel Extract'), 甘油, 文('甜菜碱', 'Betaine')],
  },
  乳霜: {
    type: 'skincare',
    name: 文('神经酰胺保湿霜', 'Ceramide Cream'),
    brand: 晨屿,
    role: '乳霜',
    instructions: 文('护肤的最后一步，干的地方多按一层。', 'The last step. Press a second layer onto dry spots.'),
    ingredients: [文('神经酰胺 NP', 'Ceramide NP'), 文('角鲨烷', 'Squalane'), 甘油],
  },
  防晒: {
    type: 'skincare',
    name: 文('轻薄防晒乳 SPF50', 'Light Sunscreen SPF50'),
    brand: 苔石,
    role: '防晒',
    instructions: 文('出门前一刻钟涂，两指长的量。', 'Two finger lengths, a quarter of an hour before going out.'),
    ingredients: [
      文('二乙氨羟苯甲酰基苯甲酸己酯', 'Diethylamino Hydroxybenzoyl Hexyl Benzoate'),
      文('氧化锌', 'Zinc Oxide'),
    ],
  },
  维生素: {
    type: 'supplement',
    name: 文('维生素 D3', 'Vitamin D3'),
    brand: 日常,
    role: '补剂',
    instructions: 文('每天一粒。', 'One softgel a day.'),
    ingredients: [文('维生素 D3', 'Vitamin D3')],
  },
  鱼油: {
    type: 'supplement',
    name: 文('鱼油', 'Fish Oil'),
    brand: 日常,
    role: '补剂',
    instructions: 文('每天一粒，随餐。', 'One softgel a day, with a meal.'),
    ingredients: ['EPA', 'DHA'],
  },
} as const;

/**
 * Derived from the keys, so adding a product extends the type by itself, and removing or renaming
 * one makes the steps that still use the old key fail type checking.
 */
export type 产品名 = keyof typeof 产品们;

/**
 * Products come out in the order they are written, 洁面 first and 鱼油 last. The function given for
 * ids should be the one used for the plan or guide, otherwise their references won't match this
 * list.
 */
export const 列出产品 = (语言: 语言, 编号: (名: 产品名) => string) =>
  (Object.keys(产品们) as 产品名[]).map((名) => ({
    ...译出(产品们[名], 语言),
    ...{ id: 编号(名), usage: 'ongoing', status: 'active' },
  }));
