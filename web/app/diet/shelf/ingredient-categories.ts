// biome-ignore format: 一行放得下几种
export type 成分分类 =
  | 'retinoid' | 'aha' | 'bha' | 'vitamin_c' | 'benzoyl' | 'scrub' | 'calcium' | 'iron' | 'zinc' | 'oral_retinoid'
  | 'hydroquinone' | 'vitamin_a';

/**
 * 包装上的写法，拉丁字母小写，括号已经换成空格；繁体和日文汉字会折成简体，不另写。
 * `excludes` 是长得像却不是的，先按顺序从成分表里抹掉。
 * 一条错的提醒比少一条更伤信任：多半只用来调酸碱、防腐的（柠檬酸、葡糖酸内酯）不算。
 * “排头”的要排在第一位才算：糖和盐那时是磨砂的颗粒，在后面只是保湿、增稠。
 */
// biome-ignore format: 一类的写法排在一起
export const 成分分类表: readonly { id: 成分分类; keywords: readonly string[]; excludes?: readonly string[] }[] = [
  {
    id: 'retinoid',
    keywords: [
      'retinol', 'retinal', 'retinoid', 'retinyl', 'retinoate', 'retinoic', 'retinoyl', 'tretinoin', 'hpr', 'vitamin a',
      'retin-a', 'acitretin', 'etretinate', 'adapalene', 'tazarotene', 'trifarotene', 'viaminate',
      '视黄', '视网醇', '维a酸', '维 a 酸', '维甲酸', 'a酸', 'a醇', 'a 醇', 'a醛', 'a 醛', '异维a', '阿维a', '阿维 a',
      '维生素a', '维生素 a', '维他命a', '维他命 a', '阿达帕林', '他扎罗汀', '曲法罗汀', '维胺酯',
      'レチノール', 'レチナール', 'レチノイン', 'レチノイル', 'ビタミンa', 'アダパレン',
    ],
    excludes: [
      'phyto-retinol', 'bio-retinol', 'retinol alternative', 'retinoid alternative', '植物a醇', '植物 a 醇',
      'retinol-free', 'retinoid-free', '不含a醇', '无a醇',
    ],
  },
  {
    id: 'aha',
    keywords: [
      'glycolic', 'ammonium glycolate', 'sodium glycolate', 'lactic acid', 'ammonium lactate', 'mandelic',
      'malic acid', 'tartaric acid', 'aha', 'alpha hydroxy', 'alpha-hydroxy',
      '果酸', '羟基乙酸', '甘醇酸', '乙醇酸', '乳酸', '扁桃酸', '杏仁酸', '酒石酸', 'α-羟基酸',
      'グリコール酸', 'マンデル酸', 'リンゴ酸',
    ],
    excludes: [
      'lactic acid/glycolic acid copolymer', 'polylactic', 'poly-l-lactic', 'polyglycolic', 'thioglycolic',
      'poly lactic', 'poly-lactic', 'lactic acid bacteria',
      '乳酸/羟基乙酸共聚物', '聚乳酸', '聚左旋乳酸', '聚乙醇酸', '巯基乙醇酸', '羟基乙酸淀粉钠', '熊果酸',
      '乳酸杆菌', '乳酸菌', '乳酸球菌', '乳酸乳球菌', '乳酸片球菌', '乳酸链球菌', '乳酸发酵',
      '乳酸钠', '乳酸钾', '乳酸钙', '乳酸镁', '乳酸锌', '乳酸铜', '乳酸铝', '乳酸亚铁', '乳酸铁',
      '乳酸酯', '乳酸薄荷酯', '乳酸乙酯', '乳酸月桂酯', '乳酸鲸蜡酯',
      '乳酸na', '乳酸k', '乳酸カルシウム', '乳酸アルミニウム', '乳酸メンチル', '乳酸ラウリル', '乳酸ミリスチル', '乳酸セチル',
      'ポリ乳酸', 'ポリグリコール酸', 'チオグリコール酸', '乳酸/グリコール酸 コポリマー', 'リンゴ酸ジ', 'リンゴ酸na', '酒石酸na',
      '苹果酸酯', '苹果酸二', '苹果酸钠', '苹果酸钙', '苹果酸镁', '酒石酸酯', '酒石酸钠', '酒石酸钾', '酒石酸氢', '重酒石酸',
    ],
  },
  {
    // 成分表里的 “BHA” 是一种抗氧化剂，不是水杨酸。
    id: 'bha',
    keywords: [
      'salicylic acid', 'betaine salicylate', 'sodium salicylate', 'lha', 'beta hydroxy acid', 'beta-hydroxy acid',
      '水杨酸', '柳酸', 'β-羟基酸', 'サリチル酸',
    ],
    excludes: [
      'acetylsalicylic', '乙酰水杨酸', '甲氧基水杨酸钾', '水杨酸酯', 'tea-水杨酸盐', '水杨酸三乙醇胺', '三乙醇胺水杨酸盐',
      '水杨酸乙基己酯', '水杨酸异辛酯', '水杨酸辛酯', '水杨酸丁基辛酯', '水杨酸三甲环己酯', '水杨酸高孟酯',
      '水杨酸苄酯', '水杨酸己酯', '水杨酸戊酯', '水杨酸异戊酯', '水杨酸甲酯', '水杨酸苯酯', '水杨酸-2-乙基己酯', '水杨酸2-乙基己酯',
      '乙酰柳酸', '柳酸酯', '柳酸甲酯', '柳酸苯酯', '柳酸辛酯',
      'アセチルサリチル酸', 'サリチル酸エチルヘキシル', 'サリチル酸ブチルオクチル', 'サリチル酸オクチル', 'サリチル酸ホモメンチル',
      'サリチル酸ベンジル', 'サリチル酸ヘキシル', 'サリチル酸アミル', 'サリチル酸メチル', 'サリチル酸tea',
    ],
  },
  {
    id: 'vitamin_c',
    keywords: [
      'ascorb', 'vitamin c', 'vc', '抗坏血酸', '维生素c', '维生素 c', '维他命c', '维他命 c', '维c', '维 c', '左旋c',
      'アスコルビ', 'ビタミンc',
    ],
    excludes: ['isoascorb', '异抗坏血酸', '异vc', 'イソアスコルビ'],
  },
  {
    id: 'benzoyl',
    keywords: ['benzoyl peroxide', 'bpo', '过氧化苯', '过氧苯甲酰', '过氧化二苯甲酰', '過酸化ベンゾイル'],
  },
  {
    id: 'scrub',
    keywords: [
      'scrub', 'pumice', 'microbead', 'polyethylene beads', 'jojoba beads', 'walnut shell powder',
      'regia shell powder', 'coconut shell powder', 'apricot seed powder', 'apricot kernel powder',
      'armeniaca seed powder', 'olive seed powder', 'hydrated silica', 'cellulose',
      '排头 sucrose', '排头 sugar', '排头 sodium chloride', '排头 sea salt', '排头 maris sal',
      '磨砂', '浮石', '去角质颗粒', '聚乙烯颗粒', '聚乙烯微珠', '荷荷巴颗粒', '霍霍巴颗粒',
      '胡桃壳粉', '核桃壳粉', 'regia 壳粉', '椰壳粉', '杏籽粉', '杏核粉', 'armeniaca 籽粉',
      '水合硅石', '水合二氧化硅', '纤维素', '排头 蔗糖', '排头 糖', '排头 氯化钠', '排头 海盐',
      'スクラブ', '軽石', 'クルミ殻粒', 'アンズ核粒',
      '含水シリカ', 'セルロース', '排头 スクロース', '排头 塩化na',
    ],
    // 增稠、成膜的纤维素不是颗粒。
    excludes: [
      'cellulose gum', 'crystalline cellulose', 'nitrocellulose', 'ylcellulose', 'yl cellulose', 'cellulose acetate butyrate',
      '纤维素胶', '微晶纤维素', '硝化纤维素', '基纤维素', '甲纤维素', '乙纤维素', '丙纤维素', '纤维素钠',
      'セルロースガム', '結晶セルロース', 'ニトロセルロース', 'チルセルロース', 'ピルセルロース',
    ],
  },
  {
    id: 'calcium',
    keywords: ['calcium', '钙', 'カルシウム', '炭酸ca'],
    excludes: [
      'calcium pantothenate', 'calcium d-pantothenate', 'calcium stearate', 'calcium silicate', 'calcium disodium',
      'calcium folinate', 'calcium methylfolate', 'calcium l-methylfolate', 'calcium levomefolate', 'levomefolate calcium',
      'methylfolate calcium', 'calcium l-5-methyl', 'calcium 5-methyl', 'methyltetrahydrofolate calcium',
      '泛酸钙', '硬脂酸钙', '硅酸钙', '叶酸钙', '钙化醇',
      'パントテン酸カルシウム', 'ステアリン酸カルシウム', 'ケイ酸カルシウム',
    ],
  },
  {
    id: 'iron',
    keywords: ['iron', 'ferrous', 'ferric', '铁'],
    excludes: [
      'iron oxide', 'ferric oxide', 'ferrous oxide', 'ferrosoferric', 'ferric ferrocyanide', 'ferric ammonium ferrocyanide',
      'spironolactone', 'environ', 'ironwort', 'ironwood',
      '亚铁氰化铁', '亚铁氰化', '氧化铁', '酸化鉄', '三氧化二铁', '四氧化三铁', '乳铁蛋白', '铁皮石斛', '铁皮枫斗', '铁观音', '铁线莲',
    ],
  },
  { id: 'zinc', keywords: ['zinc', '锌', '亜鉛'], excludes: ['zinc stearate', '硬脂酸锌', 'ステアリン酸亜鉛'] },
  {
    // 有口服药的那几种。是吃的还是涂的，成分表上看不出，要看产品的类型。
    id: 'oral_retinoid',
    keywords: [
      'tretinoin', 'retinoic acid', 'acitretin', 'etretinate', 'viaminate',
      '维a酸', '维 a 酸', '维甲酸', '异维a', '阿维a', '阿维 a', '维胺酯', '视黄酸', 'レチノイン',
    ],
  },
  {
    id: 'vitamin_a',
    keywords: ['vitamin a', 'vitamins a', 'vit a', 'ad', 'retinol', 'retinyl', 'liver oil', '维生素a', '维生素 a', '维他命a', '维他命 a', '维a', '视黄醇', '视黄酯', '肝油', 'レチノール', 'ビタミンa'],
    excludes: ['维a酸', '异维a', '阿维a', 'no vitamin a', 'without vitamin a', 'vitamin a free', 'vitamin a-free', '不含维', '无维'],
  },
  {
    id: 'hydroquinone',
    keywords: ['hydroquinone', '氢醌', '对苯二酚', 'ハイドロキノン', 'ヒドロキノン'],
    // 带丁基的防止油脂变质，量很少。
    excludes: [
      'butylhydroquinone', 'butyl hydroquinone', '丁基氢醌', '丁基对苯二酚', 'ブチルヒドロキノン',
      'hydroquinone-free', '不含氢醌', '无氢醌',
    ],
  },
];
