/*
 * Checks the step order, the allergy summary parser and the defaults on the height and weight
 * page. The last test mounts real pages in the browser and clicks through them with one shared
 * draft, as the defaults depend on what an earlier page wrote.
 */
import { expect, test } from 'vitest';
import { 解析过敏摘要 } from './allergy-summary';
import { 创建称呼性别页, 创建身高体重页, 起草 } from './meet-pages';
import { 决定下一步骤 } from './next-step';

// Each row gives the current step, the gender and the expected next step; null means the flow
// ends. Men skip the period question, and an unknown step ends the flow.
test.each([
  ['打招呼', 'female', '困扰'],
  ['困扰', 'female', '困扰回应'],
  ['身高体重', 'female', '生理期'],
  ['身高体重', 'male', '基本信息'],
  ['基本信息', 'male', '基本信息回报'],
  ['不认识的', 'male', null],
])('%s（%s）之后是 %s', async (当前, gender, 下一页) => {
  expect(await 决定下一步骤(当前, { gender })).toEqual(下一页 ? { 动作: '前进', 下一页 } : { 动作: '结束' });
});

test('测过了就接着看报告，不从头再测', async () => {
  for (const [baumannType, 下一页] of [
    [null, '肤质测试'],
    ['OSPT', '肤质报告'],
  ] as const)
    expect(await 决定下一步骤('困扰回应', { gender: null, baumannType })).toEqual({ 动作: '前进', 下一页 });
});

// At most two phrases are listed in these cases; a third only turns 更多 on. Answers that say none
// or not sure give null.
test.each([
  ['有过敏：花生、酒精和芒果', { 词组: ['花生', '酒精'], 更多: true }],
  ['tea tree oil', { 词组: ['tea tree oil'], 更多: false }],
  ['花生 tea tree oil', { 词组: ['花生', 'tea tree oil'], 更多: false }],
  ['有过敏: N/A', null],
  ['没有过敏', null],
  ['不清楚', null],
  ['Not sure', null],
  ['我也不清楚', null],
  ['有过敏：过敏', { 词组: ['过敏'], 更多: false }],
  ['我对酒精过敏', { 词组: ['酒精'], 更多: false }],
  ['花粉过敏，对羟基苯甲酸酯', { 词组: ['花粉', '对羟基苯甲酸酯'], 更多: false }],
  ['I’m allergic to nuts', { 词组: ['nuts'], 更多: false }],
  ['花生、不知道', { 词组: ['花生'], 更多: false }],
])('过敏摘要 %s', (回答, 摘要) => {
  expect(解析过敏摘要(回答)).toEqual(摘要);
});

test('给了原来的回答，只说后来添的；删掉一样不算添', () => {
  expect(解析过敏摘要('花生、烟酰胺', '花生')).toEqual({ 词组: ['烟酰胺'], 更多: false });
  expect(解析过敏摘要('花生', '花生、牛奶')).toBeNull();
});

test('前一页说了是男生，身高体重从男生常见的开始；改了口，跟着改', async () => {
  const 草稿 = 起草(null);
  // Card content may be a single node or nested arrays, so it is flattened before mounting.
  const 画 = (卡内容: unknown) => document.body.replaceChildren(...([卡内容].flat(9) as Node[]));
  for (const [第几个, 身材] of [
    [0, ['163', '55']],
    [1, ['173', '68']],
  ] as const) {
    画(创建称呼性别页(草稿, false).卡内容);
    document.querySelectorAll<HTMLElement>('.meet-grid button')[第几个]?.click();
    画(创建身高体重页(草稿, true).卡内容);
    // The first wheel is the birth year, so it is skipped.
    const [, ...身高体重] = document.querySelectorAll('[role="spinbutton"]');
    await expect.poll(() => 身高体重.map(({ ariaValueText }) => ariaValueText)).toEqual(身材);
  }
});
