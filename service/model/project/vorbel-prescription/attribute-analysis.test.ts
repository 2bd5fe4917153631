/*
 * Exercises the attribute rules, the name matching and the fingerprint without any real AI call.
 * The table sends each product through 缺分析属性 and compares compact strings, while the later tests
 * feed in malformed AI output and single names. Node's own SHA-1 serves as the reference for the
 * hand-written one.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { 属性分析转分析视图, 装备内容指纹 } from './asset-analysis';
import { 名单覆盖, 缺分析属性, 规整AI输出 } from './attribute-analysis-rule';
import { 名单识别, 拆浓度, 是精油成分, 被名单覆盖, 规范名 } from './ingredient-list';
import { sha1 } from './sha1';

/** 产品 → 名单认出的活性（冲突组、孕期）、是什么、有什么风险。 */
const 产品表: [名称: string, 步骤: string, 成分: string, 活性: string, 护肤品?: string, 风险?: string][] = [
  ['净肤精华', '精华', '水,水杨酸 2%,丁二醇', '水杨酸 去角质 不确定'],
  ['晚安精华', '精华', '水,视黄醇（0.3%）,角鲨烷', '视黄醇 维A 避开'],
  ['缓释精华', '精华', '水,包裹型视黄醇', '包裹型视黄醇 维A 避开'],
  ['Night Oil', '精华', 'Squalane,Hydroxypinacolone Retinoate', 'Hydroxypinacolone Retinoate 维A 避开'],
  ['亮肤水', '水', '水,烟酰胺 Niacinamide 5%,甘油', '烟酰胺 Niacinamide 美白 可以'],
  ['C 精华', '精华', '水,乙醇,抗坏血酸 15%,生育酚,阿魏酸', '抗坏血酸 维C 可以;阿魏酸 无 不确定', '是', '高位酒精'],
  ['温和 C', '精华', 'Water,3-O-Ethyl Ascorbic Acid,Glycerin', '3-O-Ethyl Ascorbic Acid 维C 可以'],
  ['新型 C', '精华', '水,抗坏血酸多肽磷酸酯', '抗坏血酸多肽磷酸酯 维C 可以'],
  ['杜鹃花酸乳', '乳霜', '水,壬二酸 10%', '壬二酸 壬二酸 可以'],
  ['果酸焕肤', '功效', '水,Glycolic Acid 10%,Lactic Acid 5%', 'Glycolic Acid 去角质 可以;Lactic Acid 去角质 可以'],
  // 标签上的括号、脚注记号和浓度的单位。
  [
    '括号',
    '精华',
    'Salicylic Acid (BHA),烟酰胺(维生素B3)',
    'Salicylic Acid (BHA) 去角质 不确定;烟酰胺(维生素B3) 美白 可以',
  ],
  ['括号里的', '精华', 'BHA (Salicylic Acid),Citric Acid (AHA)', 'BHA (Salicylic Acid) 去角质 不确定'],
  ['括号加浓度', '精华', '水杨酸（BHA）2%', '水杨酸 BHA 去角质 不确定'],
  ['记号', '精华', 'Alcohol*,Glycolic Acid.', 'Glycolic Acid 去角质 可以', '是', '高位酒精'],
  ['单位', '精华', 'Salicylic Acid 2% w/w', 'Salicylic Acid 去角质 不确定'],
  ['写明浓度的 BHA', '精华', 'Water,BHA 2%', 'BHA 去角质 不确定'],
  // 调酸碱用的少量酸、名字相近的防晒剂和菌类，都不是活性成分。
  ['保湿霜', '乳霜', '水,甘油,柠檬酸,乳酸,乳酸杆菌发酵产物,神经酰胺 NP', ''],
  ['日常防晒', '防晒', '水,水杨酸乙基己酯,氧化锌,Ethylhexyl Salicylate', ''],
  ['护色唇膏', '其他', '蓖麻籽油,叔丁基氢醌,BHT,BHA', ''],
  ['脱毛后乳', '乳霜', 'Water,Thioglycolic Acid,Hydroxyethyl Urea', ''],
  ['祛痘凝胶', '功效', '水,过氧化苯甲酰 2.5%', '过氧化苯甲酰 过氧化苯甲酰 不确定', '外用药'],
  ['阿达帕林凝胶 0.1%', '其他', '', '阿达帕林 维A 避开', '外用药'],
  ['皮炎软膏', '其他', '丁酸氢化可的松', '丁酸氢化可的松 无 不确定', '外用药'],
  ['双重软膏', '其他', '维A酸,克林霉素磷酸酯', '维A酸 维A 避开;克林霉素磷酸酯 无 不确定', '外用药'],
  ['泡沫洁面', '洁面', '水,水杨酸 0.5%,香精', '水杨酸 去角质 不确定', '是', '香精'],
  ['核桃洁面', '洁面', '水,核桃壳粉', '', '是', '物理磨砂'],
  ['Body Scrub', '洁面', 'Water,Sucrose', '', '否'],
  ['茶树精油', '其他', '互叶白千层叶油', '互叶白千层叶油 无 不确定', '是', '精油'],
  ['玫瑰果油', '封闭', '玫瑰果油', ''],
  ['消毒喷雾', '其他', '乙醇 75%', '', '不确定', '高位酒精'],
  ['淡斑霜', '功效', '水,氢醌 4%', '氢醌 美白 避开', '外用药'],
  ['乳酸 10% 焕肤精华', '精华', '水,乳酸,柠檬酸', '乳酸 去角质 可以'],
  [
    'Spot Oil',
    '功效',
    'Melaleuca Alternifolia (Tea Tree) Leaf Oil',
    'Melaleuca Alternifolia (Tea Tree) Leaf Oil 无 不确定',
    '是',
    '精油',
  ],
  ['铜肽精华', '精华', '水,三肽-1 铜,丁二醇', '三肽-1 铜 无 不确定'],
  ['377 精华', '精华', '水,苯乙基间苯二酚', '苯乙基间苯二酚 美白 不确定'],
  ['熊果苷精华', '精华', '水,α-熊果苷/Alpha-Arbutin', 'α-熊果苷/Alpha-Arbutin 美白 不确定'],
];

// Rows that omit the last two columns expect ordinary skincare with no risks.
test.each(产品表)('%s', (name, role, 成分, 活性, 护肤品 = '是', 风险 = '') => {
  // Splitting an empty string would give one empty ingredient, so an empty column is mapped to an
  // empty list instead.
  const 卡 = 缺分析属性({ name, role, brand: null, ingredients: 成分 ? 成分.split(',') : [] });
  // Joining into strings also pins the order of actives and risks.
  expect({
    活性: 卡.活性.map((项) => `${项.成分} ${项.冲突组} ${项.孕期}`).join(';'),
    护肤品: 卡.护肤品,
    风险: 卡.风险.join(','),
  }).toEqual({ 活性, 护肤品, 风险 });
  // 没有 AI 看过，就不能说“没有活性成分”。
  expect(属性分析转分析视图(卡).hasActive).toBe('unknown');
});

test('AI 乱给的东西换成保守的默认值；名单认得的以名单为准', () => {
  const 产品 = { name: '精华', role: '精华', brand: null, ingredients: ['水', '视黄醇 0.1%'] };
  // The blank name and the bare 5 are dropped, so X becomes the first active; the unknown risk x
  // disappears while 香精 stays.
  const 原始 = {
    护肤品: 'maybe',
    活性: [{ 成分: '  ', 作用: '抗老' }, { 成分: 'X', 作用: 'unknown' }, { 成分: 'Retinol', 孕期: '可以' }, 5],
    风险: ['香精', 'x'],
  };
  const 卡 = 规整AI输出(原始, 产品);
  expect(卡).toMatchObject({ 护肤品: '不确定', 步骤: '精华', 洗掉型: false, 成分表可用: true, 风险: ['香精'] });
  expect(卡.活性[0]).toEqual({
    成分: 'X',
    浓度: '未标',
    作用: '其他',
    冲突组: '无',
    强度: '低',
    时段: '只晚',
    孕期: '不确定',
    来源: 'AI',
  });
  // The list knows Retinol as 视黄醇, so the AI's entry and its lenient 可以 are discarded and 避开
  // stands.
  const 结果 = 名单覆盖(卡, 产品);
  expect(结果.活性.map(({ 成分, 孕期, 来源 }) => [成分, 孕期, 来源])).toEqual([
    ['视黄醇', '避开', '名单'],
    ['X', '不确定', 'AI'],
  ]);
  expect(规整AI输出(null, 产品)).toMatchObject({ 护肤品: '不确定', 活性: [] });
  // Scrub without body in the name overturns the AI's 否.
  expect(名单覆盖({ ...卡, 护肤品: '否' }, { ...产品, name: 'Face Scrub' }).护肤品).toBe('是');
});

test('名字的写法', () => {
  expect(拆浓度('烟酰胺 5%')).toEqual({ 名: '烟酰胺', 数: 5, 文本: '5%' });
  expect(拆浓度('10.5 ％ 果酸')).toEqual({ 名: '果酸', 数: 10.5, 文本: '10.5%' });
  expect(拆浓度('积雪草')).toEqual({ 名: '积雪草', 数: null, 文本: '未标' });
  // No percent sign follows the digits, so the match must fail quickly at every start position; an
  // uncapped pattern would take quadratic time here.
  expect(拆浓度('1'.repeat(300_000)).数).toBeNull();
  // The percentage goes first, then brackets, hyphen and space, then case.
  expect(规范名('Vitamin-C (2%)')).toBe('vitaminc');
  // Containment in either direction counts as covered.
  expect(被名单覆盖('Niacinamide', ['niacinamide5'])).toBe(true);
  // An empty entry is contained in every name, so it must be skipped or it would cover everything.
  expect(被名单覆盖('Niacinamide', [''])).toBe(false);
  // 玫瑰果油 fits the plant pattern but is vetoed as a base oil by 果油.
  expect(['Lavender Oil', '玫瑰果油', 'Grape Seed Oil'].map(是精油成分)).toEqual([true, false, false]);
  // The only ingredient is itself an essential oil, so the product is pure and nothing is left in
  // doubt.
  expect(名单识别(['甜橙果皮油'], false, '甜橙精油')).toMatchObject({
    纯精油: true,
    精油拿不准: false,
    柑橘精油: true,
  });
  // With no ingredients, only the product name can speak: it suggests an oil but cannot prove
  // purity.
  expect(名单识别([], false, '柠檬精油')).toMatchObject({ 纯精油: false, 精油拿不准: true, 柑橘精油: true });
});

test('内容指纹', () => {
  // Pins the serialisation and the 16-digit cut; altering either changes every fingerprint.
  expect(装备内容指纹('abc', null, [])).toBe('17c183b253dd68da');
  // trim also removes the full-width space after 精华.
  expect(装备内容指纹(' 精华　', ' 牌 ', [' 水 '])).toBe(装备内容指纹('精华', '牌', ['水']));
  // The mix of one-byte and three-byte characters crosses the padding edge: length 52 gives 55
  // bytes, which fit one block, and length 50 gives 56, which need two.
  for (let 长度 = 0; 长度 < 130; 长度++) {
    const 文本 = '豆'.repeat(长度 % 3) + 'x'.repeat(长度);
    expect(sha1(文本)).toBe(createHash('sha1').update(文本).digest('hex'));
  }
});
