/*
 * Checks that what people say about their body is what gets sent and what the guide is written
 * from. 记下送出的 collects the page's request bodies, while 最新的说明书 reads the stored guide straight
 * from the site, and the tests compare both with the answers given. The later tests make answers
 * old by moving clocks or backdating the confirmation, or change an answer halfway, and expect the
 * safety questions to come back before a plan is made from outdated facts.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 写完说明书, 拿走一件 } from '../home/set-up.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();
const 两天 = 2 * 86_400_000;
/**
 * Moves the site's clock only. A page that is already open keeps its own time, so such tests
 * install a browser clock as well.
 */
const 过两天 = () => 旅程.站点.控制('clock', { offset: 两天 });

/** 关于身体的每件事，在请求里叫什么；`content` 是记忆书里的话。 */
const 事实们 = {
  身高: 'height',
  过敏: 'allergies',
  记忆: 'content',
  怀孕: 'pregnancy',
  用药: 'acneMedication',
  医美: 'recentProcedure',
  破损: 'severeLesion',
};

/** 带着它的每一个请求，各说了些什么；没送过的不写。 */
function 记下送出的(页: Page) {
  const 体们: string[] = [];
  页.on('request', (请求) => void 体们.push(请求.postData() ?? ''));
  return () => {
    // Emptying the list makes each call report only what was sent since the call before.
    const 全文 = 体们.splice(0).join('\n');
    const 说法们 = Object.entries(事实们).map(([名, 成员]) => {
      // Captures a quoted string or a bare value up to the next comma or brace. From "height":163,
      // it takes 163, which JSON.parse turns into a number; "pregnancy":false gives the boolean.
      // Repeats collapse in the Set, so two different values for one fact stay visible as two
      // entries.
      const 各处 = 全文.matchAll(new RegExp(`"${成员}":("[^"]*"|[^,}]+)`, 'g'));
      return [名, [...new Set([...各处].map(([, 值 = '']) => JSON.parse(值)))]] as const;
    });
    return Object.fromEntries(说法们.filter(([, 各种]) => 各种.length > 0));
  };
}

type 安全 = { confirmedAt: number };
type 说明书 = {
  status: string;
  createdAt: number;
  generatorRaw: { 依据: { 过敏: string; 安全: Record<string, boolean> } };
};
async function 最新的说明书(令牌: string) {
  const 周报 = { operation: 'get', collection: 'user_weekly_reports', limit: 9 };
  const { data } = await 旅程.站点.请求<{ data: { prescription: 说明书 }[] }>('database', 周报, 令牌);
  // Newest first by creation time. Without any guide the result is undefined, hence the optional
  // access in the callers.
  const [最新] = data.data.map(({ prescription }) => prescription).sort((甲, 乙) => 乙.createdAt - 甲.createdAt);
  return 最新;
}

/** 安全回答像是早几个小时确认的。 */
async function 早答几小时(令牌: string, 几小时: number): Promise<void> {
  const 问 = { operation: 'get', collection: 'user_profiles', limit: 1 };
  const { data } = await 旅程.站点.请求<{ data: { _id: string; onboardingStages: { safetyScreen: 安全 } }[] }>(
    'database',
    问,
    令牌,
  );
  const [档案] = data.data;
  if (!档案) throw new Error('没有档案');
  // The stages are written back as a whole, so the others are carried along and only confirmedAt
  // moves. For 23 hours that is 82,800,000 ms earlier.
  const { safetyScreen, ...其余 } = 档案.onboardingStages;
  const onboardingStages = {
    ...其余,
    safetyScreen: { ...safetyScreen, confirmedAt: safetyScreen.confirmedAt - 几小时 * 3_600_000 },
  };
  const 改 = { operation: 'update', collection: 'user_profiles', documentId: 档案._id, data: { onboardingStages } };
  await 旅程.站点.请求('database', 改, 令牌);
}

/**
 * An answer's position picks the row, and the first button in a row means yes. A shorter list
 * leaves the remaining rows untouched: ['是'] answers only the first question.
 */
const 逐题答 = async (页: Page, 答案们: ('是' | '否')[]) => {
  await 页.locator('.safety-row').first().waitFor();
  for (const [序, 答案] of 答案们.entries())
    await 页
      .locator('.safety-row')
      .nth(序)
      .locator('button')
      .nth(答案 === '是' ? 0 : 1)
      .click();
};

test.each(['好日子', '服务没收下过敏'])('%s：说过的每件事，送出的是它，写说明书用的也是它', async (哪天) => {
  const { token, userId } = await 旅程.站点.账号('no-plan');
  // Height and allergies are emptied and the info task reopened, while the skin test and menstrual
  // tasks count as done, so the home page leads to the missing answers.
  const 没答过 = { height: null, allergies: null, onboardTasks: { info: false, skinTest: true, menstrual: true } };
  const 改 = { operation: 'update', collection: 'user_profiles', documentId: userId, data: 没答过 };
  await 旅程.站点.请求('database', 改, token);
  const 页 = await 旅程.打开('/', { 令牌: token });
  const 看送出的 = 记下送出的(页);
  if (哪天 !== '好日子') {
    // Only the first save of the allergy is refused; the flag lets the second attempt through to
    // the site.
    let 拒绝过 = false;
    await 页.route('**/database*', (路) => {
      if (拒绝过 || !路.request().postData()?.includes('"allergies":"积雪草"')) return 路.fallback();
      拒绝过 = true;
      return 路.fulfill({ json: { status: 'fail', data: '写不下' } });
    });
  }
  await 页.locator('.home-onboarding-clickable').click();
  await 说了(页, '身高体重');
  await 依次按(页, '下一步', '下一步', '几乎不运动', '11 点前', '有过敏');
  await 页.getByRole('textbox', { name: '对什么过敏？' }).fill('积雪草');
  await 按(页, '下一步');
  if (哪天 !== '好日子') {
    await 说了(页, /^有一个回答没能存下/);
    // The refused answer has to be back in the field as typed, so pressing on is enough to send it
    // again.
    await expect.poll(() => 页.getByRole('textbox', { name: '对什么过敏？' }).inputValue()).toBe('积雪草');
    await 按(页, '下一步');
  }
  await 说了(页, /^避开积雪草/);
  await 按(页, '下一步');
  await 逐题答(页, ['否', '是', '否', '否', '否']);
  await 依次按(页, '下一步', '下一步', '开始生成', '同意并继续');
  await expect.poll(async () => (await 最新的说明书(token))?.status).toBe('draft');
  // Exact equality: every fact must have been sent with one value only. Had an old false for 用药
  // gone out before the true, the list would be [false, true] and fail. The second answer above is
  // the yes that makes it true.
  expect(看送出的()).toEqual({
    ...{ 身高: [163], 过敏: ['积雪草'], 记忆: ['痘痘', '出油', '对积雪草过敏'] },
    ...{ 怀孕: [false], 用药: [true], 医美: [false], 破损: [false] },
  });
  expect((await 最新的说明书(token))?.generatorRaw.依据).toMatchObject({
    过敏: '积雪草',
    安全: { pregnancy: false, acneMedication: true },
  });
});

type 一条路 = [哪里: string, 种子: 'mid-plan' | 'no-plan', 场景: string, 地址: string, 按什么: string[]];
test.each<一条路>([
  ['首页上过期的草稿', 'mid-plan', 'guide-quick', '/', ['重新生成']],
  ['首页上没写成的', 'no-plan', 'guide-fails', '/', ['重试']],
  ['计划页上没写成的', 'mid-plan', 'guide-fails', '/#protocol', ['重试']],
  ['放着的草稿', 'no-plan', 'guide-quick', '/', ['查看说明书', '确认，排成护肤计划', '同意并继续']],
])('两天以后，从%s接着走：先问身体有没有变化，照新的回答写', async (哪里, 种子, 场景, 地址, 按什么) => {
  const { token } = await 旅程.站点.账号(种子);
  await 写完说明书(旅程.站点, token, 场景);
  if (哪里 === '首页上过期的草稿') await 拿走一件(旅程.站点, token);
  await 旅程.站点.控制('rules', {}, 'DELETE');
  await 过两天();
  const 页 = await 旅程.打开(地址, { 令牌: token });
  const 看送出的 = 记下送出的(页);
  await 依次按(页, ...按什么);
  await 说了(页, /怀孕、备孕或哺乳中：否/);
  // Nothing about the body may go out before the person confirms. The call also empties the
  // record, so the last check covers only what follows.
  expect(看送出的()).toEqual({});
  await 页.locator('.safety-more').click();
  await 逐题答(页, ['是']);
  await 按(页, '下一步');
  const 同意 = 按钮(页, '同意并继续');
  // The kept draft has already been through consent before the questions appear, so this button
  // isn't expected a second time there.
  if (!按什么.includes('同意并继续')) await 同意.click();
  await expect.poll(async () => (await 最新的说明书(token))?.generatorRaw.依据.安全.pregnancy).toBe(true);
  expect(看送出的()).toEqual({ 怀孕: [true], 用药: [false], 医美: [false], 破损: [false] });
});

test('计划页一直开着：草稿才两小时，回答却过了一天，没排成的重试也先问；没变就照排', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  // 23 hours now plus the 2 added below make the answers 25 hours old, while the draft itself is
  // only 2 hours old. That separates the age of the answers from the age of the draft.
  await 早答几小时(token, 23);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  // The envelope says success and the error sits inside the result, so this exercises a failed
  // function rather than a failed request.
  await 页.route('**/call-function*', (路) =>
    路.request().postData()?.includes('"acceptPrescription"')
      ? 路.fulfill({ json: { status: 'success', data: { result: { error: '排不成' } } } })
      : 路.fallback(),
  );
  await 依次按(页, '查看说明书', '确认，排成护肤计划', '同意并继续');
  await 说了(页, '出了点问题');
  await 按(页, '先退出');
  await 说了(页, '护肤计划没有排成功');
  // With the route gone the retry reaches the site. The site's clock and the browser's are then
  // moved by the same two hours.
  await 页.unrouteAll();
  await 旅程.站点.控制('clock', { offset: 2 * 3_600_000 });
  await 页.clock.install({ time: Date.now() + 2 * 3_600_000 });
  await 依次按(页, '重试', '和上次一样，没变');
  await expect.poll(async () => (await 最新的说明书(token))?.status).toBe('accepted');
});

test('退回去说了怀孕、没按下一步就走开：照从前的回答写的说明书，不能就这样排成计划', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  const 流程关了 = () => 页.locator('.flow-layer').waitFor({ state: 'detached' });
  const 说的还在 = () =>
    expect.poll(() => 按钮(页, '你正在怀孕、备孕或哺乳吗？：是').getAttribute('aria-pressed')).toBe('true');
  await 按(页, '重新生成');
  await 按钮(页, '确认，排成护肤计划').waitFor();
  // The first step back leads from the guide to the plan contents, the second to the safety
  // questions.
  await 页.goBack();
  await 说了(页, '计划里放些什么');
  await 页.goBack();
  await 页.locator('.safety-more').click();
  await 逐题答(页, ['是']);
  // Leaves without 下一步, so the yes has been chosen but not submitted. It must still be selected on
  // both later ways in.
  await 按(页, '稍后继续');
  await 流程关了();
  await 按(页, '重新生成');
  await 说的还在();
  await 按(页, '稍后继续');
  await 流程关了();
  await 依次按(页, '查看说明书', '确认，排成护肤计划', '同意并继续');
  await 说的还在();
  await 按(页, '下一步');
  await expect.poll(async () => (await 最新的说明书(token))?.generatorRaw.依据.安全.pregnancy).toBe(true);
});

test('正在排计划，手机一睡两天：醒来不替人接着排，先问身体有没有变化', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  let 醒来: (() => void) | undefined;
  // The executor runs at once, so 醒来 is set before any request can be routed and doubles as the
  // sign that the phone is still asleep.
  const 睡着 = new Promise<void>((醒) => (醒来 = 醒));
  await 页.route('**/call-function*', (路) =>
    醒来 && 路.request().postData()?.includes('"acceptPrescription"') ? 睡着.then(() => 路.abort()) : 路.fallback(),
  );
  await 依次按(页, '查看说明书', '确认，排成护肤计划', '同意并继续');
  await 页.locator('.wait-step').first().waitFor();
  // Both clocks jump while the accept request hangs. Releasing it then aborts it, like a
  // connection lost during sleep, and clearing 醒来 lets later requests through.
  await 过两天();
  await 页.clock.install({ time: Date.now() + 48 * 3_600_000 });
  醒来?.();
  醒来 = undefined;
  await 说了(页, '资料有更新');
  // Still a draft, which shows that waking up didn't accept it unasked.
  expect((await 最新的说明书(token))?.status).toBe('draft');
  await 按(页.locator('.flow-layer'), '重新生成');
  await 按钮(页, '和上次一样，没变').waitFor();
});

test('排计划前说了怀孕，又退回说明书、存的时候被拒绝：再确认、再试，照的都是怀孕', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 写完说明书(旅程.站点, token);
  await 过两天();
  const 页 = await 旅程.打开('/#protocol', { 令牌: token });
  await 依次按(页, '查看说明书', '确认，排成护肤计划', '同意并继续');
  await 页.locator('.safety-more').click();
  await 逐题答(页, ['是']);
  // Goes back to the guide with the yes chosen but not submitted; confirming the guide again must
  // bring the questions up with that answer still pressed.
  await 页.locator('.flow-stage [data-focus="back"]').click();
  await 按(页, '确认，排成护肤计划');
  const 是 = 按钮(页, '你正在怀孕、备孕或哺乳吗？：是');
  await expect.poll(() => 是.getAttribute('aria-pressed')).toBe('true');
  let 拒绝过 = false;
  // Refuses the first save of the settings only, so 再试一次 has to send the pregnancy answer again by
  // itself.
  await 页.route('**/call-function*', (路) => {
    if (拒绝过 || !路.request().postData()?.includes('"saveGenerationSettings"')) return 路.fallback();
    拒绝过 = true;
    return 路.fulfill({ json: { status: 'fail', data: '写不下' } });
  });
  await 依次按(页, '下一步', '再试一次');
  await expect.poll(async () => (await 最新的说明书(token))?.generatorRaw.依据.安全.pregnancy).toBe(true);
  // The guide written from the new answer waits for approval; the earlier confirmation was for a
  // different one.
  expect((await 最新的说明书(token))?.status).toBe('draft');
});
