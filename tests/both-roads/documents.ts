/*
 * Checks the document store through any 客户端: what is written must come back, belong to its owner
 * and survive stale or repeated writes. 文档表 holds one sample for each collection, and the first
 * three checks walk through it to write, to try as a stranger and to delete. Those three must run
 * in that order, because they share the users documents-1 and documents-2; 核对挑选 uses documents-2
 * again. The remaining checks each have a user of their own. Expected values are mostly compared
 * in full, so a field added by the service shows up as a failure.
 */
import { expect } from 'vitest';
import { 业务日期偏移, 计算用户业务日期 } from '../../web/toolkit/contracts/business-date';
import type { JSON对象 } from '../../web/toolkit/contracts/envelope';
import type { 客户端 } from './client';
import { 新用户, 文档路径 as 路径 } from './new-user';

type 文档 = JSON对象;

const 今天 = 计算用户业务日期(Date.now(), 'Asia/Shanghai');
const 明天 = 业务日期偏移(今天, 1);
const 时刻 = Date.parse('2026-01-05T08:00:00.123Z');
/**
 * Each has the shape of a UUID, such as aaaaaaaa-0000-4000-8000-aaaaaaaaaaaa. Other checks swap
 * the first character for 0, 1 or 2 to get photo ids for their own user.
 */
export const 照片 = ['a', 'b', 'c'].map((字) => `${字.repeat(8)}-0000-4000-8000-${字.repeat(12)}`) as [
  string,
  string,
  string,
];
const 链接 = (编号: string) => `/api/project/vorbel/file/${编号}.jpg`;

/**
 * Writes out every field because the same object serves as input and as expected result, and
 * toEqual would report a default that the service filled in. 其余 comes last and so wins.
 */
const 任务 = (id: string, 其余: 文档 = {}): 文档 => ({
  id,
  category: '护肤',
  content: `做 ${id} ✨`,
  optional: false,
  isNew: false,
  completed: false,
  assetDataChanged: false,
  ...其余,
});

const 睡眠 = { kind: 'sleep', bedtime: '23:30', quality: 'good', savedAt: 时刻 };

/** 各集合照页面写的样子；读回来只多出编号和主人。 */
export const 文档表: { collection: string; documentId?: string; data: 文档; 服务加上?: 文档 }[] = [
  {
    collection: 'diet_records',
    data: {
      _id: 'diet-1',
      foodName: '燕麦粥',
      calories: 180.5,
      amount: 250,
      portion: 1,
      fullCalories: 180.5,
      caloriesPer100g: 72.2,
      nutritionKnown: true,
      carbs: 30,
      protein: 6.5,
      fat: 0,
      carbsPer100g: 12,
      proteinPer100g: 2.6,
      fatPer100g: 0,
      source: 'ai_photo',
      sourceId: 's-1',
      operationId: 'op-1',
      date: 今天,
      meal: 'breakfast',
      createdAt: 时刻,
      updatedAt: 时刻,
    },
  },
  {
    collection: 'events',
    documentId: 'analytics:甲:plan_card_shown:1',
    data: {
      eventName: 'plan_card_shown',
      step: 2,
      嵌套: { a: [1, null, '二'] },
      anonymousRetention: true,
      date: 今天,
      timeZone: 'Asia/Shanghai',
      createdAt: 时刻,
      updatedAt: '2026-01-05T08:00:00.123Z',
    },
    服务加上: { type: 'plan_card_shown', operationId: null },
  },
  {
    collection: 'meal_photos',
    data: { date: 今天, meal: 'lunch', photos: [链接(照片[1]), 链接(照片[0])] },
  },
  {
    collection: 'user_chat_conversations',
    data: {
      type: 'text',
      workflowStatus: 'active',
      conversationId: 'ai-1',
      locale: 'en-US',
      title: 'My skin is dry',
      businessDate: 今天,
      messageCount: 2,
      messages: [
        {
          role: 'user',
          content: 'My skin is dry',
          timestamp: 时刻,
          status: 'read',
          requestId: 'r-1',
          attemptId: '',
          retryContent: '',
          completedActions: [],
          imageId: 照片[0],
          imageUrl: 链接(照片[0]),
        },
        {
          role: 'assistant',
          content: '先停三天酸。',
          timestamp: 时刻 + 1,
          status: 'complete',
          requestId: 'r-1',
          attemptId: 'a-1',
          retryContent: '',
          completedActions: ['skin-sos:1'],
          guideCard: 'gear',
          retryImageId: 照片[1],
        },
      ],
      createdAt: 时刻,
      updatedAt: 时刻 + 2,
    },
    服务加上: { conversationKind: 'normal' },
  },
  {
    collection: 'user_feedback',
    data: { _id: 'feedback-1', content: '字太小', images: [链接(照片[2]), 链接(照片[0])], createdAt: 时刻 },
    服务加上: { status: 'pending', updatedAt: expect.any(Number) },
  },
  {
    collection: 'user_menstrual_cycles',
    data: {
      _id: 'cycle-1',
      startDate: '2026-01-02',
      endDate: '2026-01-06',
      source: 'manual',
      recordedAt: 时刻,
      updatedAt: 时刻,
    },
  },
  {
    collection: 'user_weekly_reports',
    documentId: 'report-1',
    data: {
      weekStart: '2026-01-05',
      reportNumber: 3,
      generationSource: 'ai',
      protocolDecision: 'accepted',
      prescription: { schemaVersion: 2, status: 'draft', agreements: [{ id: 'a', text: '少熬夜', unit: '每周' }] },
      review: { completedRatio: 0.8, irritation: false },
      createdAt: 时刻,
      updatedAt: 时刻,
    },
  },
  {
    collection: 'user_protocols',
    documentId: 'plan-1',
    data: {
      version: 4,
      reportId: 'report-1',
      source: 'prescription',
      generationSource: 'prescription',
      generatedAt: 时刻,
      createdAt: 时刻,
      updatedAt: 时刻,
      weeklyProtocol: {
        startDate: 今天,
        generatedAt: 时刻,
        days: [
          [
            任务('d0-b', { slot: '晚', linkedAssetId: 'p-1', linkedAssetAction: '今日禁用', optional: true }),
            任务('d0-a', { slot: '早', completed: true, isNew: true }),
            任务('d0-sleep', { category: '睡眠', completed: true, value: 睡眠 }),
          ],
          [任务('d1-a', { assetDataChanged: true })],
          [],
          [],
          [],
          [],
          [任务('d6-a')],
        ],
        completedMap: Object.fromEntries(
          [0, 1, 2, 3, 4, 5, 6].map((天) => [
            业务日期偏移(今天, 天),
            天 === 0 ? { 'd0-b': false, 'd0-a': true, 'd0-sleep': true } : {},
          ]),
        ),
      },
    },
  },
  {
    collection: 'user_assets',
    data: {
      assets: [
        {
          id: 'p-2',
          type: 'supplement',
          name: '维生素 D',
          brand: '',
          role: '',
          instructions: '',
          ingredients: [],
          usedToday: true,
          prohibitedToday: false,
          status: 'active',
          version: 1,
          createdAt: 时刻,
          usedUpAt: 时刻 - 1,
          updatedAt: 时刻,
        },
        {
          id: 'p-1',
          type: 'skincare',
          name: '水杨酸精华',
          brand: '小牌子',
          role: '功效',
          instructions: '晚上用',
          usage: 'new',
          ingredients: ['水', '水杨酸 2%'],
          imageUrl: 链接(照片[0]),
          usedToday: false,
          prohibitedToday: true,
          status: 'active',
          version: 7,
          createdAt: 时刻,
          updatedAt: 时刻 + 5,
        },
      ],
    },
  },
  {
    collection: 'user_profiles',
    data: {
      nickname: '小豆',
      avatarUrl: 链接(照片[0]),
      gender: 'female',
      birthday: '1998-02-03',
      height: 163.5,
      weight: 52,
      activityLevel: 'light',
      bedtime: '23:00',
      wakeTime: '07:00',
      allergies: '酒精',
      baumannType: 'DSPW',
      baumannLabel: '干敏色紧',
      baumannScores: { od: 1.5, sr: 3, pn: 2, wt: 0 },
      baumannDescription: '偏干',
      baumannAdvice: ['多保湿'],
      baumannResultVersion: '3',
      skinConcerns: ['泛红'],
      healthConcerns: [],
      profileVersion: 5,
      onboardTasks: { info: true, skinTest: true, menstrual: false, gear: true },
      onboardingDecisions: { gear: 'add', protocol: 'generate' },
      onboardingStages: { protocolPreferences: { categories: ['护肤', '睡眠'], updatedAt: 时刻 } },
      vorbelName: '豆豆',
      menstrual: {
        enabled: true,
        cycleRegularity: 'regular',
        averageCycleLength: 28,
        averagePeriodDuration: null,
        dysmenorrheaLevel: 'mild',
        moodFluctuationLevel: null,
        periodAcneLevel: null,
        helpPreferences: ['提醒'],
      },
      createdAt: 时刻,
    },
    服务加上: { updatedAt: expect.any(Number) },
  },
];

/** 页面不写分析；名单认出了水杨酸，服务就带上它。 */
const 带上分析 = (产品: 文档): 文档 =>
  产品.id === 'p-1'
    ? {
        ...产品,
        analysis: expect.objectContaining({
          actives: [{ type: '酸类', ingredient: '水杨酸', concentration: '2%' }],
        }),
      }
    : 产品;

/**
 * Takes each sample through an empty read, a write, a read and an update without data. The photos
 * are put in first because several samples link to them.
 */
export async function 核对十个集合(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-1');
  await 客户端.放入文件(我.userId, 照片);
  const 单份 = ['user_assets', 'user_profiles'];
  for (const { collection, documentId, data, 服务加上 } of 文档表) {
    await expect(我.读(collection), collection).resolves.toEqual([]);
    // A sample with a documentId is saved with set under that id; the others use add and take the
    // id from the answer.
    const { id } = await 我.请求({ operation: documentId ? 'set' : 'add', collection, documentId, data });
    // Assets and profile exist once per user, so the user's id is the document's id. A sample with
    // its own _id must keep it.
    if (单份.includes(collection)) expect(id).toBe(我.userId);
    else if (data._id) expect(id).toBe(data._id);
    // The id and owner come after the sample so that they win. The revision is chosen by the
    // service, so only its type is checked.
    const 期望: 文档 = { ...data, ...服务加上, _id: id ?? '', userId: 我.userId, revision: expect.any(String) };
    if (collection === 'user_chat_conversations') 期望.accountKey = 我.userId;
    if (collection === 'user_assets') 期望.assets = (data.assets as 文档[]).map(带上分析);
    await expect(我.读(collection, { documentId: id }), collection).resolves.toEqual([期望]);

    // 原样存回去，什么也不变。
    await expect(我.请求({ operation: 'update', collection, documentId: id, data: {} })).resolves.toMatchObject({
      updated: 1,
    });
    await expect(我.读(collection, { documentId: id }), collection).resolves.toEqual([期望]);
  }
}

/** 接着上一项：documents-1 的文档都在。别人既读不到，也改不了、删不掉。 */
export async function 核对别人碰不到(客户端: 客户端): Promise<void> {
  const 主人 = await 新用户(客户端, 'documents-1');
  const 别人 = await 新用户(客户端, 'documents-2');
  const 全部 = async () => Promise.all(文档表.map(({ collection }) => 主人.读(collection)));
  const 之前 = await 全部();
  // 之前 was read in the order of 文档表, so the position finds the matching document.
  for (const [位置, { collection, data }] of 文档表.entries()) {
    const documentId = String(之前[位置]?.[0]?._id);
    await expect(别人.读(collection, { documentId })).resolves.toEqual([]);
    // For someone else's document, update and remove succeed but report 0, the same as for a
    // document that is not there.
    const 碰 = (operation: string) => 别人.请求({ operation, collection, documentId, data });
    await expect(碰('update')).resolves.toMatchObject({ updated: 0 });
    await expect(碰('remove')).resolves.toMatchObject({ deleted: 0 });
    // 照片是别人的，产品和计划的编号也是别人的：整份拒绝。
    if (collection === 'user_profiles') continue;
    await 别人.被拒({ operation: 'set', collection, documentId, data });
    await expect(别人.读(collection)).resolves.toEqual([]);
  }
  // p-2 is an asset of documents-1, so another user must not be able to take over its id in a list
  // of their own.
  const 别人的产品 = { id: 'p-2', type: 'supplement', name: '换掉' };
  await 别人.被拒({ operation: 'add', collection: 'user_assets', data: { assets: [别人的产品] } });
  // The revision is part of this comparison, so a rewrite with a new revision would be noticed
  // even if the content stayed the same.
  await expect(全部()).resolves.toEqual(之前);
  await expect(客户端.请求(路径, { operation: 'get', collection: 'events' })).resolves.toMatchObject({
    正文: { status: 'fail', data: '未登录' },
  });
}

/** 接着上一项。 */
export async function 核对删除(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-1');
  for (const { collection } of 文档表) {
    const [文档] = await 我.读(collection);
    // Called twice on purpose: the first answer is 1 and the second 0, so a repeated delete is
    // harmless.
    const 删除 = () => 我.请求({ operation: 'remove', collection, documentId: 文档?._id });
    await expect(删除(), collection).resolves.toMatchObject({ deleted: 1 });
    await expect(删除(), collection).resolves.toMatchObject({ deleted: 0 });
    await expect(我.读(collection), collection).resolves.toEqual([]);
  }
  // 头一次保存迟到了：删的时候它到过没有，都不再回来。
  for (const [collection, data] of [
    ['diet_records', { foodName: '粥', date: 今天 }],
    ['user_chat_conversations', { messages: [{ content: '在吗' }] }],
  ] as const) {
    const 一份 = { collection, documentId: '迟到', data: { _id: '迟到', ...data } };
    await expect(我.请求({ operation: 'remove', ...一份 })).resolves.toMatchObject({ deleted: 0 });
    // Both writes are answered with the id as if they had worked, yet reading still finds nothing:
    // the delete outlasts a save that arrives after it.
    for (const operation of ['add', 'set']) {
      await expect(我.请求({ operation, ...一份 })).resolves.toMatchObject({ id: '迟到' });
      await expect(我.读(collection), `${operation} ${collection}`).resolves.toEqual([]);
    }
  }
}

export async function 核对挑选(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-2');
  // The numbers are out of order on purpose, so that the order of insertion cannot pass for a
  // sorted result.
  const 各份 = { 乙: 2, 丁: 4, 甲: 1, 丙: 3 };
  for (const [名, 序] of Object.entries(各份)) {
    // Odd numbers get today and even ones yesterday: 甲 and 丙 are today's, 乙 and 丁 yesterday's.
    const [date, createdAt] = [业务日期偏移(今天, 序 % 2 ? 0 : -1), 时刻 + 序];
    const 存 = (collection: string, data: 文档) => 我.请求({ operation: 'set', collection, documentId: 名, data });
    await 存('diet_records', { foodName: 名, date, calories: 序 * 5, createdAt });
    await 存('user_protocols', { generatedAt: createdAt, weeklyProtocol: { startDate: date, days: [[任务(名)]] } });
  }
  const 按 = (field: string, direction: string) => ({ orderBy: { field, direction } });
  const 之一 = (...values: string[]) => ({ operator: 'in', values });
  // By descending createdAt the order is 丁丙乙甲, so skipping 1 and taking 2 gives 丙乙. Calories are
  // 5, 10, 15 and 20 and must sort as numbers, since as text 5 would come last. The filter applies
  // before the limit, or 甲 with limit 1 would be missed. An empty list of values matches nothing,
  // an unknown id is ignored, and a documentId does not override a filter.
  const 用例们: [集合: string, 条件: object, 得到: string][] = [
    ['diet_records', { ...按('createdAt', 'desc'), skip: 1, limit: 2 }, '丙乙'],
    ['diet_records', { ...按('calories', 'asc'), limit: 3 }, '甲乙丙'],
    ['diet_records', { ...按('createdAt', 'desc'), filters: { foodName: '甲' }, limit: 1 }, '甲'],
    ['diet_records', { ...按('createdAt', 'asc'), filters: { date: 今天 } }, '甲丙'],
    ['diet_records', { ...按('createdAt', 'asc'), filters: { _id: 之一('丁', '甲', '戊') } }, '甲丁'],
    ['diet_records', { filters: { _id: 之一() } }, ''],
    ['diet_records', { documentId: '乙', filters: { date: 今天 } }, ''],
    ['user_protocols', { ...按('generatedAt', 'asc'), skip: 1, limit: 2 }, '乙丙'],
  ];
  for (const [集合, 条件, 得到] of 用例们) {
    expect((await 我.读(集合, 条件)).map(({ _id }) => _id).join(''), JSON.stringify(条件)).toBe(得到);
  }
  // 丁 has the highest number and so the newest plan. It was saved with a single day, and the
  // service fills the week up to seven.
  const [最新] = await 我.读('user_protocols', { ...按('generatedAt', 'desc'), limit: 1 });
  expect(最新?.weeklyProtocol).toMatchObject({ days: [[任务('丁')], [], [], [], [], [], []] });
}

export async function 核对旧副本(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-4');
  const 计划 = { collection: 'user_protocols', documentId: 'stale-plan' };
  const 读周计划 = async () => (await 我.读('user_protocols'))[0]?.weeklyProtocol as 文档;
  const 存周计划 = (weeklyProtocol: 文档) => 我.请求({ ...计划, operation: 'update', data: { weeklyProtocol } });
  // 睡 starts open and 洗 starts done, so one copy can be stale in both directions.
  const days = [[任务('睡'), 任务('洗', { completed: true })]];
  await 我.请求({ ...计划, operation: 'set', data: { weeklyProtocol: { startDate: 今天, days } } });
  // Read before the tick below, so this copy still believes that 睡 is open.
  const 旧副本 = await 读周计划();
  const 打卡 = { documentId: 计划.documentId, itemId: '睡', completed: true, value: 睡眠 };
  await 客户端.请求('/api/project/vorbel/protocol/toggle', 打卡, 我.token);
  // 页面取消打卡时只改打卡表，任务自己的标记还是旧的。
  await 存周计划({ ...旧副本, completedMap: { [今天]: { 洗: false } } });
  const 第一天 = async () => ((await 读周计划()).days as 文档[][])[0];
  // The map says nothing about 睡, so the tick made after the copy was read is kept, along with its
  // value. 洗 is listed as false, and that beats the task's own completed flag.
  await expect(第一天()).resolves.toEqual([任务('睡', { completed: true, value: 睡眠 }), 任务('洗')]);

  // 副本里是改之前的记录，或者还没有记录；带不带打卡表都一样。
  await 客户端.请求('/api/project/vorbel/protocol/toggle', { ...打卡, itemId: '洗', value: undefined }, 我.token);
  // Here 睡 carries the first sleep record and 洗 is done without one, which gives both kinds of
  // outdated copy at once.
  const 记过的副本 = await 读周计划();
  const 晚睡 = { ...睡眠, bedtime: '01:30', savedAt: 时刻 + 1 };
  for (const itemId of ['睡', '洗']) {
    await 客户端.请求('/api/project/vorbel/protocol/toggle', { ...打卡, itemId, value: 晚睡 }, 我.token);
  }
  const 都记着 = (value: 文档) => ['睡', '洗'].map((id) => 任务(id, { completed: true, value }));
  for (const 副本 of [记过的副本, { startDate: 今天, days: 记过的副本.days ?? [] }]) {
    await 存周计划(副本);
    // The stored record has savedAt 时刻 + 1. The copy's record has 时刻 or is absent, so the stored
    // one stays.
    await expect(第一天()).resolves.toEqual(都记着(晚睡));
  }
  // Now the copy is the newer side, 时刻 + 2 against 时刻 + 1, and its records replace the stored
  // ones.
  const 更新的 = 都记着({ ...睡眠, savedAt: 时刻 + 2 });
  await 存周计划({ ...记过的副本, days: [更新的] });
  await expect(第一天()).resolves.toEqual(更新的);
  await 存周计划({ startDate: 今天, days: [[任务('睡'), 任务('洗')]], completedMap: { [今天]: { 洗: false } } });
  // Both tasks arrive open, but the map names only 洗. So 洗 is cleared together with its record,
  // and 睡 stays done with its own.
  await expect(第一天()).resolves.toEqual([更新的[0], 任务('洗')]);
  // With no map at all, the tasks' own flags decide: 睡 comes back open although it was done, and 洗
  // comes back done.
  await 存周计划({ startDate: 今天, days });
  await expect(第一天()).resolves.toEqual(days[0]);

  // 货架保存时不带分析和创建时间。
  const 精华 = { id: 'stale-serum', type: 'skincare', name: '精华', ingredients: ['视黄醇'] };
  // Saves a list holding just this product and returns it as read back, with whatever the service
  // added.
  const 存产品 = async (产品: 文档) => {
    await 我.请求({ operation: 'add', collection: 'user_assets', data: { assets: [产品] } });
    return ((await 我.读('user_assets'))[0]?.assets as 文档[] | undefined)?.[0];
  };
  const analysis = (await 存产品({ ...精华, createdAt: 时刻 }))?.analysis;
  // With the ingredients unchanged, the missing creation time and analysis are taken from the
  // stored product.
  await expect(存产品({ ...精华, usedToday: true })).resolves.toMatchObject({ createdAt: 时刻, analysis });
  // New ingredients call for a new analysis. usedToday was true before and is not sent here;
  // unlike createdAt it is not carried over but falls back to false.
  await expect(存产品({ ...精华, ingredients: ['壬二酸'] })).resolves.toMatchObject({
    usedToday: false,
    analysis: { actives: [{ type: '壬二酸' }] },
  });
  // 洗掉的酒精不算风险；换了步骤，名单要重新看一遍。
  const 含酒精 = { ...精华, ingredients: ['水', '乙醇'] };
  await expect(存产品({ ...含酒精, role: '洁面' })).resolves.toMatchObject({ analysis: { flags: [] } });
  await expect(存产品({ ...含酒精, role: '精华' })).resolves.toMatchObject({
    analysis: { stepRole: '精华', flags: ['高位酒精'] },
  });

  // 从最东边飞到最西边：已有的餐照成了“将来”的，改它仍是那一天的。
  const [图一 = '', 图二 = ''] = 照片.map((编号) => `1${编号.slice(1)}`);
  await 客户端.放入文件(我.userId, [图一, 图二]);
  const 飞到 = (timeZone: string) => 客户端.请求('/api/project/vorbel/me/time-zone', { timeZone }, 我.token);
  await 飞到('Pacific/Kiritimati');
  // Kiritimati is at UTC+14, and Etc/GMT+12 means UTC-12 in spite of its sign. They lie 26 hours
  // apart, so this date is in the future after the second flight, at any hour the test runs.
  const 餐照 = { date: 计算用户业务日期(Date.now(), 'Pacific/Kiritimati'), meal: 'lunch', photos: [链接(图一)] };
  const { id } = await 我.请求({ operation: 'add', collection: 'meal_photos', data: 餐照 });
  await 飞到('Etc/GMT+12');
  const photos = [图一, 图二].map(链接);
  // Only the photos are sent; the date has to come from the stored document and must not be moved
  // to the new today.
  await 我.请求({ operation: 'update', collection: 'meal_photos', documentId: id, data: { photos } });
  await expect(我.读('meal_photos')).resolves.toMatchObject([{ ...餐照, photos }]);
}

export async function 核对改写规则(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-3');
  // The ids in 照片 belong to documents-1, so this user needs different ones.
  const 我的照片 = 照片.map((编号) => `0${编号.slice(1)}`);
  await 客户端.放入文件(我.userId, 我的照片);
  const [图一 = '', 图二 = '', 图三 = ''] = 我的照片.map(链接);

  // 手机重发同一次添加：不建第二条，也不盖掉之后的修改。
  const 记录 = { ...文档表[0]?.data, _id: 'food-1', operationId: 'op-9' };
  const 添加 = (data: 文档) => 我.请求({ operation: 'add', collection: 'diet_records', data });
  await 添加(记录);
  // Changes the amount but sends no updatedAt, so the time stays at 时刻. The repeated add carries
  // that same time and must not bring back the old amount.
  await 我.请求({ operation: 'update', collection: 'diet_records', documentId: 'food-1', data: { amount: 50 } });
  await 添加(记录);
  await expect(我.读('diet_records')).resolves.toMatchObject([{ amount: 50, updatedAt: 时刻 }]);
  await 我.请求({
    operation: 'update',
    collection: 'diet_records',
    documentId: 'food-1',
    data: { amount: 100, updatedAt: 时刻 + 9 },
  });
  await expect(添加(记录)).resolves.toMatchObject({ id: 'food-1' });
  // A different _id with the same operationId is still the same addition, so the answer names
  // food-1.
  await expect(添加({ ...记录, _id: 'food-2' })).resolves.toMatchObject({ id: 'food-1' });
  await expect(我.读('diet_records')).resolves.toMatchObject([{ _id: 'food-1', amount: 100, calories: 180.5 }]);
  // An add does overwrite when it is newer: 时刻 + 10 beats the 时刻 + 9 of the last update.
  await expect(添加({ ...记录, calories: 99, updatedAt: 时刻 + 10 })).resolves.toMatchObject({ id: 'food-1' });
  await expect(我.读('diet_records', { filters: { date: 今天 } })).resolves.toMatchObject([{ calories: 99 }]);
  await expect(我.读('diet_records', { filters: { date: 明天 } })).resolves.toEqual([]);

  // 用完的产品不在页面的列表里，也不会丢；别的没列出的就是不要了。
  const 产品 = (id: string, status: string): 文档 => ({ id, type: 'skincare', name: id, status, version: 1 });
  const 存产品 = (assets: 文档[]) =>
    我.请求({
      operation: 'update',
      collection: 'user_assets',
      documentId: 我.userId,
      includeUsedUp: true,
      data: { assets },
    });
  const 产品们 = async (其余: object = {}) =>
    ((await 我.读('user_assets', 其余))[0]?.assets as 文档[] | undefined)?.map(({ id }) => id);
  await 我.请求({
    operation: 'add',
    collection: 'user_assets',
    data: { assets: [产品('a', 'active'), 产品('b', 'used_up')] },
  });
  // b is used up, so it is left out unless includeUsedUp is sent with the read.
  await expect(产品们()).resolves.toEqual(['a']);
  await 存产品([产品('c', 'active')]);
  await expect(产品们({ includeUsedUp: true })).resolves.toEqual(expect.arrayContaining(['b', 'c']));
  await 我.请求({ operation: 'add', collection: 'user_assets', data: { assets: [] } });
  // After an empty list is saved, an ordinary read gives no assets at all, so the result is
  // undefined and not an empty array.
  await expect(产品们()).resolves.toBeUndefined();
  await expect(存产品([])).resolves.toMatchObject({ updated: 1 });

  // 往西飞过以后，“明天”的新照片加进今天，不顶掉今天的。
  const 存餐照 = (date: string, photos: string[]) =>
    我.请求({ operation: 'add', collection: 'meal_photos', data: { date, meal: 'dinner', photos } });
  await 存餐照(今天, [图一]);
  // The photos for tomorrow are answered with today's id, which is built from user, date and meal.
  // 图一 was already there and is not added twice.
  await expect(存餐照(明天, [图一, 图二])).resolves.toMatchObject({ id: `${我.userId}:${今天}:dinner` });
  await expect(我.读('meal_photos')).resolves.toMatchObject([{ date: 今天, photos: [图一, 图二] }]);

  // 写到一半失败，原来的一点不少。
  const 存反馈 = { operation: 'set', collection: 'user_feedback', documentId: 'f' };
  await 我.请求({ ...存反馈, data: { content: '好', images: [图一, 图三] } });
  // 图二 is this user's own and valid, while the second photo belongs to documents-1. The refusal
  // must therefore undo or prevent the change of text and first image too.
  await 我.被拒({ ...存反馈, data: { content: '改', images: [图二, 链接(照片[0])] } });
  await expect(我.读('user_feedback')).resolves.toMatchObject([{ content: '好', images: [图一, 图三] }]);
  // Saving a meal with no photos removes its document.
  await 存餐照(今天, []);
  await expect(我.读('meal_photos')).resolves.toEqual([]);

  await 我.请求({
    operation: 'add',
    collection: 'user_profiles',
    data: { nickname: '阿豆', vorbelName: `  ${'😀'.repeat(20)}` },
  });
  const 改档案 = (data: 文档) => ({ operation: 'update', collection: 'user_profiles', documentId: 我.userId, data });
  // The nickname is fine and only the nested value is bad, so the unchanged nickname below shows
  // that an update is taken whole or not at all.
  await 我.被拒(改档案({ nickname: '改了', menstrual: { enabled: null } }));
  // 1.68 is refused as a height, while the sample profile passes with 163.5.
  await 我.被拒(改档案({ nickname: '改了', height: 1.68 }));
  // The leading spaces are trimmed and the name is cut to 12 characters. An emoji takes two UTF-16
  // units, so cutting by units would leave only 6 of them.
  await expect(我.读('user_profiles')).resolves.toMatchObject([{ nickname: '阿豆', vorbelName: '😀'.repeat(12) }]);

  // 很长的对话，和夹着空字符、半个表情的话，都一个字不少。
  const messages = Array.from({ length: 2500 }, (_, 序) => ({ content: `前\0😀\ud83d后${序}` }));
  const 对话 = { operation: 'set', collection: 'user_chat_conversations', documentId: 'long' };
  await 我.请求({ ...对话, data: { messages } });
  const 读回的 = (await 我.读(对话.collection))[0]?.messages as 文档[];
  // The null character and the lone half of an emoji each turn into one U+FFFD, and the complete
  // emoji between them survives. The running number at the end proves that all 2500 messages are
  // there, in order.
  expect(读回的.map(({ content }) => content)).toEqual(messages.map((_, 序) => `前\uFFFD😀\uFFFD后${序}`));
  // With no text to make a title from, the default for en-US is used. The card 'home' is dropped,
  // although the sample conversation keeps its 'gear'.
  await 我.请求({ ...对话, data: { locale: 'en-US', messages: [{ guideCard: 'home' }] } });
  await expect(我.读(对话.collection)).resolves.toMatchObject([
    { title: 'Chat with Mirvo', messages: [expect.not.objectContaining({ guideCard: 'home' })] },
  ]);

  // Covers missing fields, wrong types, values outside a fixed set, a photo this user does not
  // own, a date that does not exist (30 February) and a task id used twice, on one day or across
  // days. Where a valid item stands beside the bad one, it must not be saved either. The last
  // group refuses ids holding a byte order mark, a null character or half an emoji.
  const 坏请求们: [string, 文档][] = [
    ['diet_records', { foodName: '没有日期' }],
    ['diet_records', { ...记录, _id: 'food-3', operationId: 'op-10', calories: '很多' }],
    ['events', { eventName: 5 }],
    ['meal_photos', { date: 今天, photos: [图一] }],
    ['meal_photos', { date: 今天, meal: 'lunch', photos: ['https://别处/a.jpg'] }],
    ['user_assets', { assets: [产品('x', '新')] }],
    ['user_assets', { assets: [产品('x', 'active'), { ...产品('y', 'active'), usage: '偶尔' }] }],
    ['user_chat_conversations', { locale: 'fr-FR' }],
    ['user_chat_conversations', { messages: [{ imageId: 照片[0] }] }],
    ['user_protocols', { weeklyProtocol: { startDate: '2026-02-30', days: [] } }],
    ['user_protocols', { weeklyProtocol: { startDate: 今天, days: [[任务('a'), 任务('b', { slot: '中午' })]] } }],
    ['user_protocols', { weeklyProtocol: { startDate: 今天, days: [[任务('a')], [任务('a')]] } }],
    ['user_weekly_reports', {}],
    ...['\uFEFFa', 'a\0b', 'a\ud83d'].flatMap((编号): [string, 文档][] => [
      ['user_feedback', { _id: 编号, content: '存了就找不到' }],
      ['user_assets', { assets: [产品(编号, 'active')] }],
      ['user_protocols', { weeklyProtocol: { startDate: 今天, days: [[任务(编号)]] } }],
    ]),
  ];
  // Used-up products are read as well, so a loss among them could not hide.
  const 全部 = async () => Promise.all(文档表.map(({ collection }) => 我.读(collection, { includeUsedUp: true })));
  const 之前 = await 全部();
  for (const [collection, data] of 坏请求们) await 我.被拒({ operation: 'add', collection, data });
  await expect(全部()).resolves.toEqual(之前);
  // A malformed query gets 400, not a 'fail' answer. The limits 0 and 1001 are both out of range,
  // and a filter value may not be a free-form object.
  for (const 正文 of [
    { operation: 'drop' },
    { limit: 0 },
    { limit: 1001 },
    { skip: -1 },
    { filters: { a: { b: 1 } } },
  ]) {
    const 回答 = await 客户端.请求(路径, { operation: 'get', collection: 'events', ...正文 }, 我.token);
    expect(回答.状态).toBe(400);
  }
}

/**
 * Takes six documents through the same life: create, update and remove, each on condition that the
 * stored revision is still the one the page last saw. A write with an outdated revision must
 * change nothing and say so.
 */
export async function 核对修订(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'documents-5');
  const 照片编号 = `2${照片[0].slice(1)}`;
  await 客户端.放入文件(我.userId, [照片编号]);
  const weeklyProtocol = { startDate: 今天, days: [[任务('洗')]] };
  const 各份: [集合: string, 编号: string, 内容: 文档][] = [
    ['user_profiles', 我.userId, { nickname: '阿豆' }],
    ['user_assets', 我.userId, { assets: [{ id: 'r-1', type: 'skincare', name: '霜', status: 'used_up' }] }],
    ['meal_photos', `${我.userId}:${今天}:lunch`, { date: 今天, meal: 'lunch', photos: [链接(照片编号)] }],
    ['user_chat_conversations', 'r-chat', { messages: [{ content: '在吗' }] }],
    ['diet_records', 'r-food', { foodName: '粥', date: 今天 }],
    ['user_protocols', 'r-plan', { weeklyProtocol }],
  ];
  for (const [collection, documentId, 内容] of 各份) {
    // The sample asset is used up, so without includeUsedUp there would be no revision to read.
    const 现在的 = async () => (await 我.读(collection, { includeUsedUp: true }))[0]?.revision;
    // The expected revision goes into filters and the new one into data; a new one is sent only
    // when it is given.
    const 照着 = (revision: string | null, operation: string, 新修订?: string) =>
      我.请求({
        ...{ operation, collection, documentId, filters: { revision }, includeUsedUp: true },
        data: { ...内容, ...(新修订 && { revision: 新修订 }) },
      });
    // A missed condition is not an error: the answer has no id and counts 0, which tells the page
    // to read again.
    const 没写 = { data: [], updated: 0 };
    // 两台设备同时建头一份，只有一份算数。
    await expect(照着('有过', 'add', '甲'), collection).resolves.toEqual(没写);
    // A null revision means that the document must not exist yet. Of the two adds below, 甲 gets in
    // and 乙 finds a document already there.
    const 新建 = { operation: 'add', collection, filters: { revision: null } };
    const data = { _id: documentId, ...内容 };
    await expect(我.请求({ ...新建, data: { ...data, revision: '甲' } })).resolves.toMatchObject({ id: documentId });
    await expect(我.请求({ ...新建, data: { ...data, revision: '乙' } }), collection).resolves.toEqual(没写);
    await expect(现在的()).resolves.toBe('甲');
    // 新的修订由页面定，不给就由服务定。
    await expect(照着('甲', 'update', '丙')).resolves.toMatchObject({ updated: 1 });
    // The stored revision is 丙 by now, so an update that still expects 甲 comes too late and 丁 is
    // never stored.
    await expect(照着('甲', 'update', '丁')).resolves.toEqual(没写);
    await expect(现在的()).resolves.toBe('丙');
    await 照着('丙', 'update');
    // No revision was sent, so the service must have chosen a fresh one; keeping 丙 would hide this
    // update from other devices.
    expect(['甲', '丙', undefined]).not.toContain(await 现在的());
    // 丙 is outdated after the last update, so the remove deletes nothing, and the plan is still
    // there for the tick below.
    await expect(照着('丙', 'remove')).resolves.toEqual({ data: [], deleted: 0 });
  }
  // 打卡不经过文档库，也是改了计划。
  const 计划的修订 = async () => (await 我.读('user_protocols'))[0]?.revision;
  const 打卡前 = await 计划的修订();
  const 打卡 = { documentId: 'r-plan', itemId: '洗', completed: true };
  await 客户端.请求('/api/project/vorbel/protocol/toggle', 打卡, 我.token);
  // If ticking a task left the revision alone, a page holding the plan from before could overwrite
  // the tick without noticing.
  expect(await 计划的修订()).not.toBe(打卡前);
}
