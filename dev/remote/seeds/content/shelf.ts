import { 文 } from './bilingual';

const 晨屿 = 文('晨屿', 'Morning Isle');
const 苔石 = 文('苔石', 'Mossbank');
const 日常 = 文('日常小铺', 'Everyday Pantry');

/** 示例用户的架子：够做完整的早晚流程，也有不能天天用的。 */
export const 产品们 = {
  洁面: {
    type: 'skincare',
    name: 文('氨基酸洁面乳', 'Amino Acid Cleanser'),
    brand: 晨屿,
    role: '洁面',
    instructions: 文(
      '取一粒黄豆大小，揉出泡沫，半分钟后冲净。',
      'Lather a pea-sized amount for half a minute, then rinse.',
    ),
    ingredients: ['椰油酰甘氨酸钾', '甘油', '泛醇'],
  },
  精华: {
    type: 'skincare',
    name: 文('5% 烟酰胺精华', '5% Niacinamide Serum'),
    brand: 苔石,
    role: '精华',
    instructions: 文('早晚各两滴，避开眼周。', 'Two drops, morning and evening, away from the eyes.'),
    ingredients: ['烟酰胺', '泛醇', '透明质酸钠'],
  },
  酸: {
    type: 'skincare',
    name: 文('2% 水杨酸凝胶', '2% Salicylic Acid Gel'),
    brand: 苔石,
    role: '功效',
    instructions: 文('每周两晚，薄薄一层，只涂出油的地方。', 'Two evenings a week, a thin layer on oily areas only.'),
    ingredients: ['水杨酸', '甘油', '尿囊素'],
  },
  面膜: {
    type: 'skincare',
    name: 文('燕麦舒缓面膜', 'Oat Soothing Mask'),
    brand: 晨屿,
    role: '面膜',
    instructions: 文('每周一次，十五分钟后揭下。', 'Once a week. Take it off after fifteen minutes.'),
    ingredients: ['燕麦仁提取物', '甘油', '甜菜碱'],
  },
  乳霜: {
    type: 'skincare',
    name: 文('神经酰胺保湿霜', 'Ceramide Cream'),
    brand: 晨屿,
    role: '乳霜',
    instructions: 文('护肤的最后一步，干的地方多按一层。', 'The last step. Press a second layer onto dry spots.'),
    ingredients: ['神经酰胺 NP', '角鲨烷', '甘油'],
  },
  防晒: {
    type: 'skincare',
    name: 文('轻薄防晒乳 SPF50', 'Light Sunscreen SPF50'),
    brand: 苔石,
    role: '防晒',
    instructions: 文('出门前一刻钟涂，两指长的量。', 'Two finger lengths, a quarter of an hour before going out.'),
    ingredients: ['二乙氨羟苯甲酰基苯甲酸己酯', '氧化锌'],
  },
  维生素: {
    type: 'supplement',
    name: 文('维生素 D3', 'Vitamin D3'),
    brand: 日常,
    role: '补剂',
    instructions: 文('每天一粒。', 'One softgel a day.'),
    ingredients: ['维生素 D3'],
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

export type 产品名 = keyof typeof 产品们;
