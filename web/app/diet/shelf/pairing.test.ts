/*
 * Checks the ingredient matcher, the pairing reminders and the pregnancy advice with label texts
 * in several languages. The first table covers recognition alone; the shelf tests then run the
 * same recognition through the product type and the pairing rules, where the order of the results
 * matters too. The last test ties the rule sentences to the translation table.
 */
import { expect, test } from 'vitest';
import { 搭配规则词条 } from '../../../toolkit/texts/tables/pairing';
import { 孕期停用原因, 搭配规则表, 查找搭配提醒, 识别成分分类 } from './pairing';

// biome-ignore format: 一份成分表一行
test.each([
  ['Aqua/Squalane/Retinol/BHT', 'retinoid vitamin_a'],
  ['Hydroxypinacolone Retinoate/Dimethyl Isosorbide', 'retinoid'],
  ['水/视黄醇棕榈酸酯/维生素 E', 'retinoid vitamin_a'],
  ['醋酸视黄酯/叶酸', 'retinoid vitamin_a'],
  ['レチノール酢酸エステル', 'retinoid vitamin_a'],
  ['13-顺式视黄酸', 'retinoid oral_retinoid'],
  ['Adapalene 0.1%/Benzoyl Peroxide 2.5%', 'retinoid benzoyl'],
  ['Cetyl Alcohol/Cetearyl Alcohol/Bakuchiol/鲸蜡醇/补骨脂酚（植物A醇）', ''],
  ['Isotretinoin/异维A酸', 'retinoid oral_retinoid'],
  ['維他命A棕櫚酸酯', 'retinoid vitamin_a'],
  ['Retin-A 0.025%', 'retinoid'],
  ['Granactive Retinoid 2%', 'retinoid'],
  ['視網醇/左旋維他命Ｃ', 'retinoid vitamin_c'],
  ['Glycolic Acid/Salicylic  Acid', 'aha bha'],
  ['乳酸/乳酸钠', 'aha'],
  ['复合果酸(AHA)10%', 'aha'],
  ['Citric Acid/Ursolic Acid/Polylactic Acid/Diisostearyl Malate/Lactobacillus Ferment/Sodium Lactate', ''],
  ['柠檬酸/熊果酸/聚乳酸/二异硬脂醇苹果酸酯/乳酸杆菌发酵产物/乳酸钠', ''],
  ['Butylene Glycol/Polyvinyl Alcohol/Prunus Armeniaca (Apricot) Kernel Oil/杏（PRUNUS ARMENIACA）仁油/聚乙烯醇', ''],
  ['Sahara Clay/Sodium Starch Glycolate/PVC', ''],
  ['甜菜碱水杨酸盐', 'bha'],
  ['柳酸 2%', 'bha'],
  ['水杨酸苯酯/柳酸甲酯', ''],
  ['Capryloyl Salicylic Acid', 'bha'],
  ['Ethylhexyl Salicylate/Benzyl Salicylate/Homosalate/BHA', ''],
  ['水杨酸乙基己酯/水杨酸苄酯/丁基辛醇水杨酸酯', ''],
  ['水杨酸-2-乙基己酯/三乙醇胺水杨酸盐/Poly(Lactic Acid)', ''],
  ['Butyl Methoxydibenzoylmethane/Diethylamino Hydroxybenzoyl Hexyl Benzoate/二乙氨羟苯甲酰基苯甲酸己酯', ''],
  ['维生素 C', 'vitamin_c'],
  ['3-O-Ethyl Ascorbic Acid', 'vitamin_c'],
  ['20%VC', 'vitamin_c'],
  ['Vitamin Complex/Vitamin Absorbent/异抗坏血酸钠', ''],
  ['Juglans Regia (Walnut) Shell Powder', 'scrub'],
  ['杏（PRUNUS ARMENIACA）籽粉', 'scrub'],
  ['Sucrose/Glycerin/Butyrospermum Parkii Butter', 'scrub'],
  ['海鹽/荷荷芭籽油', 'scrub'],
  ['Aqua/Hydrated Silica/Xanthan Gum', 'scrub'],
  ['水/纤维素/卡波姆', 'scrub'],
  ['Aqua/Sodium Chloride/Sucrose Stearate/Silica/Cellulose Gum/Hydroxyethylcellulose/Microcrystalline Cellulose', ''],
  ['水/氯化钠/蔗糖/硅石/羟乙基纤维素/羟丙基甲基纤维素/微晶纤维素', ''],
  ['乳酸钙/乳酸亚铁/乳酸锌', 'calcium iron zinc'],
  ['Calcium Ascorbate/Ferrous Fumarate/Zinc Picolinate', 'vitamin_c calcium iron zinc'],
  ['Iron Oxides/Spironolactone/铁皮石斛/氧化铁红/乳铁蛋白', ''],
  ['Calcium L-Methylfolate/Calcium L-5-Methyltetrahydrofolate/甲基四氢叶酸钙', ''],
  ['Calcium Pantothenate/泛酸钙/胆钙化醇/Zinc Stearate/硬脂酸锌', ''],
])('%s → %s', (成分, 分类) => {
  // The categories come out in the order of the category table, not of the label: Calcium
  // Ascorbate, Ferrous Fumarate and Zinc Picolinate give vitamin_c first, because that entry
  // stands before calcium, iron and zinc. Moving an entry in the table therefore changes these
  // expected strings.
  expect([...识别成分分类({ ingredients: 成分.split('/') }).分类集].join(' ')).toBe(分类);
});

/**
 * Ingredients are written with slashes between them, so a name that itself contains a slash cannot
 * be built with this helper.
 */
const 产品 = (id: string, 成分: string, type: 'skincare' | 'supplement' = 'skincare') => ({
  ...{ id, type, name: id },
  ingredients: 成分.split('/'),
});

test('提醒两边都有，先按产品再按规则排；不和自己比；吸收只在两件补剂之间算', () => {
  // 处方 is a supplement, so 异维A酸 counts as oral_retinoid and not as retinoid. 防晒 is skincare, so
  // its zinc oxide is no zinc supplement and pairs with nothing. 复合酸 holds both halves of aha-bha,
  // yet gets no such reminder because it is not compared with itself.
  const 架子 = [
    产品('A醇', '视黄醇'),
    产品('复合酸', '水杨酸/扁桃酸'),
    产品('处方', '异维A酸', 'supplement'),
    产品('防晒', '氧化锌'),
    产品('铁', '富马酸亚铁', 'supplement'),
    产品('锌', '葡萄糖酸锌', 'supplement'),
  ];
  // The inner lists follow the shelf order. For A醇 both rules against 复合酸 come first, in rule
  // order, and 处方 follows.
  expect(架子.map((一件) => 查找搭配提醒(一件, 架子).map(({ id }) => id))).toEqual([
    ['retinoid-aha:复合酸', 'retinoid-bha:复合酸', 'oral-retinoid-retinoid:处方'],
    ['retinoid-aha:A醇', 'retinoid-bha:A醇', 'oral-retinoid-aha:处方', 'oral-retinoid-bha:处方'],
    ['oral-retinoid-retinoid:A醇', 'oral-retinoid-aha:复合酸', 'oral-retinoid-bha:复合酸'],
    [],
    ['iron-zinc:锌'],
    ['iron-zinc:铁'],
  ]);
});

// biome-ignore format: 一件产品一行，照包装上印的写
const 各地的标签: [名: string, 成分: string, type?: 'supplement'][] = [
  ['A醇精华油', 'Squalane, Caprylic/Capric Triglyceride, Simmondsia Chinensis Seed Oil, Retinol, Rosmarinus Officinalis Leaf Extract, BHT'],
  ['レチノールクリーム', '水、グリセリン、BG、スクワラン、ステアリン酸グリセリル、レチノール、ダイズ油、トコフェロール、フェノキシエタノール'],
  ['异维A酸凝胶', '异维A酸、卡波姆、乙醇、丙二醇、三乙醇胺'],
  ['異維A酸軟膠囊', '異維A酸、大豆油、氫化植物油、蜂蠟、明膠、甘油、氧化鐵', 'supplement'],
  ['水楊酸棉片', '水、丁二醇、水楊酸、金縷梅（HAMAMELIS VIRGINIANA）水、檸檬酸鈉、苯氧乙醇'],
  ['ふきとり化粧水', '水、エタノール、グリコール酸、サリチル酸、グリチルリチン酸2K、水酸化K'],
  ['過氧化苯凝膠', '過氧化苯甲醯 5%、卡波姆 940、丙二醇、聚山梨醇酯 80、純水'],
  ['ビタミンC美容液', '水、プロパンジオール、３－Ｏ－エチルアスコルビン酸、ペンチレングリコール、クエン酸Na'],
  ['Face polish', 'Aqua, Glycerin, Juglans Regia (Walnut) Shell Powder, Cetearyl Alcohol, Sodium Lactate, Parfum'],
  ['日焼け止め', 'シクロペンタシロキサン、酸化亜鉛、サリチル酸エチルヘキシル、リンゴ酸ジイソステアリル、ステアロイル乳酸Na、酸化鉄、乳酸桿菌培養液'],
  ['保濕防曬乳', '水、水楊酸乙基己酯、二異硬脂醇蘋果酸酯、乳酸鈉、檸檬酸、氧化鋅、氧化鐵、聚乳酸'],
  ['カルシウム', '炭酸カルシウム、デキストリン、ステアリン酸マグネシウム、ビタミンD3', 'supplement'],
  ['鐵錠', '富馬酸亞鐵、微晶纖維素、硬脂酸鎂、二氧化矽', 'supplement'],
  ['綜合維他命', '維他命A醋酸酯、維他命C、葡萄糖酸鋅、泛酸鈣、硬脂酸鎂', 'supplement'],
];
/**
 * Shared by the skincare products with a retinoid that stand at the top of the label list. ふきとり化粧水
 * appears twice because it holds both glycolic and salicylic acid. In scrub-retinoid the retinoid
 * is the second half of the pair, so this also covers matching in the reverse direction.
 */
const 涂A醇的都要留心 = [
  'oral-retinoid-retinoid:異維A酸軟膠囊',
  'retinoid-bha:水楊酸棉片',
  'retinoid-aha:ふきとり化粧水',
  'retinoid-bha:ふきとり化粧水',
  'retinoid-benzoyl:過氧化苯凝膠',
  'retinoid-vitamin-c:ビタミンC美容液',
  'scrub-retinoid:Face polish',
];

test('各地包装上的成分表：该提醒的一对不少，不该的一对不多', () => {
  // Splits on the ideographic comma or on a comma followed by a space. The slash is left alone
  // here, so Caprylic/Capric Triglyceride stays one ingredient as printed.
  const 架子 = 各地的标签.map(([名, 成分, type]) => ({ ...产品(名, '', type), ingredients: 成分.split(/、|, /) }));
  // Each product is compared with itself and those after it, so a pair is listed once, under the
  // earlier product; the product itself is skipped by its id.
  const 和后面的 = 架子.map((一件, 序) => [一件.id, 查找搭配提醒(一件, 架子.slice(序)).map(({ id }) => id)] as const);
  // Products without a later partner are filtered out, so an unexpected reminder for either
  // sunscreen would show up as an extra key. 綜合維他命 contains 泛酸鈣, which is excluded from calcium;
  // that is why 鐵錠 gets iron-zinc against it and no calcium-iron.
  expect(Object.fromEntries(和后面的.filter(([, 提醒们]) => 提醒们.length > 0))).toEqual({
    A醇精华油: 涂A醇的都要留心,
    レチノールクリーム: 涂A醇的都要留心,
    异维A酸凝胶: 涂A醇的都要留心,
    異維A酸軟膠囊: [
      'oral-retinoid-bha:水楊酸棉片',
      'oral-retinoid-aha:ふきとり化粧水',
      'oral-retinoid-bha:ふきとり化粧水',
      'oral-retinoid-vitamin-a:綜合維他命',
    ],
    水楊酸棉片: ['aha-bha:ふきとり化粧水'],
    カルシウム: ['calcium-iron:鐵錠', 'calcium-zinc:綜合維他命'],
    鐵錠: ['iron-zinc:綜合維他命'],
  });
});

test('吃的维生素和果酸不刺激皮肤；口服维A酸和吃的维生素 A 不能一起，和涂的另有一句', () => {
  // For 软糖 only vitamin_a remains: its retinoid and vitamin_c matches are skin categories, which
  // do not count for a supplement. 鱼肝油 is recognised through 肝油, without the words vitamin A.
  const 架子 = [
    产品('软糖', '维生素A/维生素C/苹果酸', 'supplement'),
    产品('鱼肝油', '鳕鱼肝油/明胶', 'supplement'),
    产品('A醇', '视黄醇'),
    产品('处方', '异维A酸', 'supplement'),
  ];
  // Product order outranks rule order. In the last list the A醇 reminder comes at the end, although
  // its rule stands before the vitamin A rule in the table.
  expect(架子.map((一件) => 查找搭配提醒(一件, 架子).map(({ id }) => id))).toEqual([
    ['oral-retinoid-vitamin-a:处方'],
    ['oral-retinoid-vitamin-a:处方'],
    ['oral-retinoid-retinoid:处方'],
    ['oral-retinoid-vitamin-a:软糖', 'oral-retinoid-vitamin-a:鱼肝油', 'oral-retinoid-retinoid:A醇'],
  ]);
});

// The last column is a fragment of the expected advice, or null when there should be none. Night
// Cream has both a retinoid and hydroquinone, and the retinoid wording wins. 维生素C lists vitamin A
// among its ingredients but not in its name, so it passes, while Cod Liver Oil + Multivitamins is
// still stopped because liver oil cancels the multivitamin exemption.
test.each([
  ['A醇精华', '水/视黄醇', 'skincare', '维A'],
  ['Retinol Serum', '', 'skincare', '维A'],
  ['Night Cream', 'Aqua/Retinyl Palmitate/Hydroquinone', 'skincare', '维A'],
  ['淡斑霜', '水/氢醌', 'skincare', '氢醌'],
  ['胶囊', '异维A酸/大豆油', 'supplement', '今天就联系医生'],
  ['異維A膠囊', '', 'supplement', '今天就联系医生'],
  ['维生素A软胶囊', '', 'supplement', '吃多了'],
  ['维生素AD滴剂', '维生素A/维生素D', 'supplement', '吃多了'],
  ['Vitamin A & D 10,000 IU', '', 'supplement', '吃多了'],
  ['魚肝油', '', 'supplement', '吃多了'],
  ['Norwegian Cod Liver Oil', '', 'supplement', '吃多了'],
  ['Cod Liver Oil + Multivitamins', '', 'supplement', '吃多了'],
  ['AD滴剂', '', 'supplement', '吃多了'],
  ['孕妇维生素', '维生素A醋酸酯/叶酸/富马酸亚铁', 'supplement', null],
  ['Folic Acid, Vitamin A Free', '', 'supplement', null],
  ['叶酸（不含维A）', '', 'supplement', null],
  ['Prenatal with Vitamin A', 'Vitamin A/Folic Acid', 'supplement', null],
  ['綜合維他命 A-Z', '維他命A醋酸酯/β-胡蘿蔔素', 'supplement', null],
  ['维生素C', '维生素C/维生素A', 'supplement', null],
  ['13-顺式视黄酸胶囊', '', 'supplement', '今天就联系医生'],
  ['叶黄素护视黄斑片', '叶黄素', 'supplement', null],
  ['深海鱼油', '鱼油/维生素E', 'supplement', null],
  ['防晒', '氧化锌/水杨酸乙基己酯', 'skincare', null],
  ['洁面', '水/甘油/TBHQ/t-Butyl Hydroquinone', 'skincare', null],
  ['Retinol-Free Night Cream', 'Aqua/Bakuchiol', 'skincare', null],
  ['Hydroquinone-Free Brightening Serum', 'Aqua/Niacinamide', 'skincare', null],
  ['不含氢醌淡斑精华', '水/烟酰胺', 'skincare', null],
] as const)('怀孕时，%s（%s）该不该停', (名, 成分, type, 说的) => {
  const 原因 = 孕期停用原因(产品(名, 成分, type));
  // Matching a fragment leaves the rest of the sentence free to change, but the fragments still
  // have to tell the different warnings apart.
  if (说的) expect(原因).toContain(说的);
  else expect(原因).toBeNull();
});

test('规则里的每句话都有译文：缺一句，那件产品的详情就打不开', () => {
  const 句子们 = 搭配规则表.flatMap(({ title, desc, advice }) => [title, desc, advice]);
  // Comparing the list of missing sentences with an empty one makes a failure print the sentences
  // that need a translation.
  expect(句子们.filter((句) => !(句 in 搭配规则词条))).toEqual([]);
});
