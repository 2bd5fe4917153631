import { 文, type 文本 } from '../seeds/content/bilingual';

const 晨屿 = 文('晨屿', 'Morning Isle');
const 苔石 = 文('苔石', 'Mossbank');
const 日常 = 文('日常小铺', 'Everyday Pantry');
const 每晚 = 文('晚上用，从每周两次开始。', 'In the evening. Start with twice a week.');
const 每早 = 文('早上洁面后用。', 'In the morning, after cleansing.');
/**
 * Default for supplements. A product that must not be taken this way has to pass its own
 * instructions, as the isotretinoin capsules do with 遵医嘱.
 */
const 随餐 = 文('每天一粒，随餐。', 'One a day, with a meal.');
const 遵医嘱 = 文('按医生的处方使用。', 'Use as prescribed by your doctor.');

/** `成分` 是包装上的那一段，中文用顿号隔开，英文用逗号。 */
const 护肤品 = (name: 文本, brand: 文本, role: string, instructions: 文本, 成分: 文本) =>
  ({ type: 'skincare', name, brand, role, instructions, 成分 }) as const;
/**
 * Brand and role are the same for each supplement, so callers give only name and ingredients. The
 * literal type kept by the const assertion lets code that checks for 'supplement' narrow the
 * entry.
 */
const 补剂 = (name: 文本, 成分: 文本, instructions = 随餐) =>
  ({ type: 'supplement', name, brand: 日常, role: '补剂', instructions, 成分 }) as const;

/** 替身不看照片，按这个顺序答；凑齐了，每条搭配规则都会出现。 */
// biome-ignore format: 一件两行
export const 示例产品们 = [
  护肤品(文('0.3% A 醇精华', '0.3% Retinol Serum'), 苔石, '功效', 每晚,
    文('水、甘油、角鲨烷、视黄醇、1,2-己二醇、生育酚、泛醇、黄原胶', 'Water, Glycerin, Squalane, Retinol, 1,2-Hexanediol, Tocopherol, Panthenol, Xanthan Gum')),
  护肤品(文('10% 维 C 精华', '10% Vitamin C Serum'), 晨屿, '精华', 每早,
    文('水、抗坏血酸、丙二醇、阿魏酸', 'Water, Ascorbic Acid, Propanediol, Ferulic Acid')),
  护肤品(文('7% 果酸焕肤水', '7% Glycolic Toner'), 苔石, '水', 每晚,
    文('水、羟基乙酸、甘油、尿囊素', 'Water, Glycolic Acid, Glycerin, Allantoin')),
  护肤品(文('水杨酸净肤棉片', 'Salicylic Clearing Pads'), 晨屿, '功效', 每晚,
    文('水、丁二醇、水杨酸、积雪草提取物', 'Water, Butylene Glycol, Salicylic Acid, Centella Asiatica Extract')),
  护肤品(文('祛痘点涂凝胶', 'Spot Gel'), 苔石, '功效', 遵医嘱,
    文('过氧化苯甲酰、水、卡波姆', 'Benzoyl Peroxide, Water, Carbomer')),
  护肤品(文('核桃磨砂膏', 'Walnut Face Polish'), 晨屿, '洁面', 文('每周一次，轻轻打圈。', 'Once a week, in gentle circles.'),
    文('水、甘油、胡桃（JUGLANS REGIA）壳粉、鲸蜡醇', 'Water, Glycerin, Juglans Regia (Walnut) Shell Powder, Cetyl Alcohol')),
  护肤品(文('积雪草修护霜', 'Centella Repair Cream'), 晨屿, '乳霜', 文('早晚护肤的最后一步。', 'The last step, morning and evening.'),
    文('水、甘油、鲸蜡硬脂醇、积雪草苷、泛醇、柠檬酸', 'Water, Glycerin, Cetearyl Alcohol, Asiaticoside, Panthenol, Citric Acid')),
  护肤品(文('物理防晒霜 SPF30', 'Mineral Sunscreen SPF30'), 苔石, '防晒', 每早,
    文('氧化锌、二氧化钛、丁基辛醇水杨酸酯、氧化铁类', 'Zinc Oxide, Titanium Dioxide, Butyloctyl Salicylate, Iron Oxides')),
  补剂(文('钙片', 'Calcium Tablets'), 文('碳酸钙、胆钙化醇', 'Calcium Carbonate, Cholecalciferol')),
  补剂(文('铁剂', 'Gentle Iron'), 文('甘氨酸亚铁、叶酸', 'Ferrous Bisglycinate, Folic Acid')),
  补剂(文('锌片', 'Zinc Tablets'), 文('葡萄糖酸锌、微晶纤维素', 'Zinc Gluconate, Microcrystalline Cellulose')),
  补剂(文('异维A酸软胶囊', 'Isotretinoin Capsules'), 文('异维A酸、大豆油', 'Isotretinoin, Soybean Oil'), 遵医嘱),
];

/** 给架子上已有、却没有成分表的产品。 */
export const 普通的成分 = 文(
  '水、甘油、丁二醇、透明质酸钠、甜菜碱',
  'Water, Glycerin, Butylene Glycol, Sodium Hyaluronate, Betaine',
);

/** 示例账号的计划用不到的三件：和水杨酸凝胶不合的（有照片）、没有成分表的、用完了的。 */
export const 架上另有的 = {
  不合的: {
    ...{ name: 文('杏仁酸精华', 'Mandelic Acid Serum'), brand: 晨屿, role: '功效', instructions: 每晚 },
    ingredients: [文('水', 'Water'), 文('扁桃酸', 'Mandelic Acid'), 文('甘油', 'Glycerin')],
  },
  缺成分的: { name: 文('玫瑰保湿喷雾', 'Rose Face Mist'), brand: 苔石, role: '水', instructions: '', ingredients: [] },
  用完的: {
    ...{ name: 文('洋甘菊爽肤水', 'Chamomile Toner'), brand: 晨屿, role: '水', instructions: 每早 },
    ingredients: [文('水', 'Water'), 文('母菊花提取物', 'Chamomile Flower Extract')],
  },
};
