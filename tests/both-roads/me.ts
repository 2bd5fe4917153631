/*
 * Sends series of requests as named test users and compares the answers. The account check takes
 * one user from having no profile to a complete `me` answer, so later rows expect what earlier
 * ones stored. The check-in check ticks items in one plan document, then tries the same endpoint
 * as another user and with no token.
 */
import { expect } from 'vitest';
import { 每个开关 } from '../../web/toolkit/contracts/account';
import { 业务日期偏移, 计算用户业务日期 } from '../../web/toolkit/contracts/business-date';
import { 失败, type 客户端, 成功, 拒绝 } from './client';
import { 新用户 } from './new-user';

const 时间文本 = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d(\.\d+)?$/);

/**
 * Rows run one at a time because a row may depend on what the previous one stored; the message
 * given to `expect` names the failing path and body.
 */
async function 逐条核对(
  客户端: 客户端,
  token: string,
  用例们: [路径: string, 正文: object, 回答: object][],
): Promise<void> {
  for (const [路径, 正文, 回答] of 用例们) {
    const 全路径 = `/api/project/vorbel/${路径}`;
    await expect(客户端.请求(全路径, 正文, token), `${路径} ${JSON.stringify(正文)}`).resolves.toEqual(回答);
  }
}

export async function 核对账号接口(客户端: 客户端): Promise<void> {
  const { token, userId, 请求 } = await 新用户(客户端, 'account-1');
  const 同意 = { version: '1', agreedAt: '2026-01-05T08:00:00.123Z' };
  const 偏好 = (其余: object = {}) =>
    成功({
      preferences: { ...每个开关(() => null), aiConsent: null, ...其余 },
    });
  // There is no profile yet, so marking a tutorial fails, while preferences can already be saved.
  // With `fillOnly`, values already set stay: sound remains true and the consent survives a null,
  // but the unset haptics becomes false. Without it, a null clears the consent.
  await 逐条核对(客户端, token, [
    ['me/tutorials', { seen: ['home'] }, 失败('档案不存在')],
    ['me/preferences', {}, 偏好()],
    ['me/preferences', { soundEnabled: true, aiConsent: 同意 }, 偏好({ soundEnabled: true, aiConsent: 同意 })],
    [
      'me/preferences',
      { soundEnabled: false, hapticsEnabled: false, aiConsent: null, fillOnly: true },
      偏好({ soundEnabled: true, hapticsEnabled: false, aiConsent: 同意 }),
    ],
    ['me/preferences', { aiConsent: null }, 偏好({ soundEnabled: true, hapticsEnabled: false })],
    ['me/preferences', { aiConsent: { ...同意, agreedAt: '2026-01-05T08:00:00+08:00' } }, 拒绝],
    ['me/preferences', { 别的: 1 }, 拒绝],
    ['me/experience-improvement', { enabled: true }, 成功({ enabled: true, updatedAt: expect.stringMatching(/Z$/) })],
    ['me/privacy-policy', { version: '2020-01-01' }, 失败('版本不是当前版本')],
    ['me/signup-source', { option: 'friend', language: 'zh-CN', storeCountry: ' chn ' }, 成功({ answered: true })],
    ['me/signup-source', { option: 'other', otherText: '  ', language: 'zh-CN' }, 成功({ answered: true })],
    ['me/signup-source', { option: 'friend', language: 'zh-CN', storeCountry: 'CN' }, 拒绝],
    ['me/time-zone', { timeZone: 'Mars/Base' }, 拒绝],
  ]);
  // Agreeing again must return the first answer unchanged, including its `agreedAt`.
  const 同意政策 = () => 客户端.请求('/api/project/vorbel/me/privacy-policy', { version: '2026-11-24' }, token);
  const 第一次 = await 同意政策();
  expect(第一次).toEqual(成功({ version: '2026-11-24', agreedAt: 时间文本 }));
  await expect(同意政策()).resolves.toEqual(第一次);

  // 档案怎样保存，看过的标记都不会少。
  await 请求({ operation: 'add', collection: 'user_profiles', data: { nickname: '豆' } });
  // `seen` leaves out `first-guide` while `seenMarks` keeps it. The expected order is not the
  // order of sending: `first-guide` is sent first yet listed last.
  const 标记 = (seenMarks: string[], journeyHidden: string[]) =>
    成功({ seen: seenMarks.filter((标识) => 标识 !== 'first-guide'), seenMarks, seenSets: { journeyHidden } });
  await 逐条核对(客户端, token, [
    ['me/tutorials', { seen: ['first-guide', 'protocol'] }, 标记(['protocol', 'first-guide'], [])],
    ['me/tutorials', { seenSets: { journeyHidden: ['甲:1'] } }, 标记(['protocol', 'first-guide'], ['甲:1'])],
  ]);
  // Writes a profile that carries none of the marks saved above; the next rows expect them to be
  // still there, with `home` added.
  await 请求({
    operation: 'set',
    collection: 'user_profiles',
    documentId: userId,
    data: { nickname: '豆', onboardingStages: { firstGenerationDone: true, tutorialsSeen: { diet: true } } },
  });
  await 逐条核对(客户端, token, [
    ['me/tutorials', { seen: ['home'] }, 标记(['home', 'protocol', 'first-guide'], ['甲:1'])],
    ['me/tutorials', { seen: ['没有这个'] }, 拒绝],
    ['me/tutorials', { seenSets: { journeyHidden: [''] } }, 拒绝],
  ]);

  const timeZone = 'Pacific/Honolulu';
  const businessDate = 计算用户业务日期(Date.now(), timeZone);
  const 日历 = { businessDate, weekStartDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) };
  // Order matters: `me` comes last and gathers what was stored above, such as the time zone, the
  // finished onboarding and the cleared consent.
  await 逐条核对(客户端, token, [
    ['me/time-zone', { timeZone }, 成功({ timeZone, ...日历 })],
    ['onboarding/complete', {}, 成功()],
    [
      'me',
      {},
      成功({
        id: userId,
        nickname: '豆',
        avatarUrl: null,
        phone: null,
        hasOnboarded: true,
        timeZone,
        experienceImprovementEnabled: true,
        privacyPolicyVersion: '2026-11-24',
        tutorialSeen: ['home', 'protocol'],
        seenMarks: ['home', 'protocol', 'first-guide'],
        seenSets: { journeyHidden: ['甲:1'] },
        preferences: { ...每个开关(() => null), soundEnabled: true, hapticsEnabled: false, aiConsent: null },
        signupSourceAnswered: true,
        calendar: 日历,
        safeRepeats: true,
      }),
    ],
  ]);
}

export async function 核对打卡和聊天动作(客户端: 客户端): Promise<void> {
  const 我 = await 新用户(客户端, 'checkin-1');
  const 别人 = await 新用户(客户端, 'checkin-2');
  const 今天 = 计算用户业务日期(Date.now(), 'Asia/Shanghai');
  // The plan begins yesterday, so index 0 is yesterday, 1 is today and 2 is tomorrow, which gives
  // a past, a current and a future item to tick.
  const startDate = 业务日期偏移(今天, -1);
  const days = ['昨天', '今天', '明天'].map((id) => [{ id, category: '睡眠', content: id }]);
  const 存计划 = (各天: unknown[]) =>
    我.请求({
      operation: 'set',
      collection: 'user_protocols',
      documentId: 'checkin-plan',
      data: { weeklyProtocol: { startDate, days: 各天 } },
    });
  await 存计划(days);

  const 睡眠 = { kind: 'sleep', bedtime: '23:05', quality: 'ok', savedAt: 1 };
  const 打卡 = (itemId: string, completed: boolean, 其余: object = {}) => ({
    documentId: 'checkin-plan',
    itemId,
    completed,
    ...其余,
  });
  // The extra `多余` field is dropped from the value, and ticking again without a value still
  // returns the one saved before.
  const 完成 = 成功({ completed: true, value: 睡眠 });
  await 逐条核对(客户端, 我.token, [
    ['protocol/toggle', 打卡('今天', true, { value: { ...睡眠, 多余: 1 } }), 完成],
    ['protocol/toggle', 打卡('今天', true), 完成],
    ['protocol/toggle', 打卡('昨天', true), 成功({ completed: true })],
    ['protocol/toggle', 打卡('明天', true), 失败('未来日期不可打卡')],
    ['protocol/toggle', 打卡('后天', true), 失败('协议项目不存在')],
    ['protocol/toggle', 打卡('今天', true, { value: { ...睡眠, bedtime: '24:00' } }), 拒绝],
  ]);
  const 读计划 = async () => (await 我.读('user_protocols'))[0]?.weeklyProtocol;
  // Three days were saved but seven come back, padded with empty ones, and a tick appears both on
  // its item and in `completedMap` under the day's date.
  await expect(读计划()).resolves.toMatchObject({
    days: [[{ completed: true }], [{ completed: true, value: 睡眠 }], [{ completed: false }], [], [], [], []],
    completedMap: { [startDate]: { 昨天: true }, [今天]: { 今天: true } },
  });
  await 逐条核对(客户端, 我.token, [['protocol/toggle', 打卡('今天', false), 成功({ completed: false })]]);
  await expect(读计划()).resolves.toMatchObject({ completedMap: { [今天]: { 今天: false } } });

  // 照样再来，答的是那一次；早先送的后到，不改后来的。
  const 编号 = (号: number) => ({ operationId: `手机.${号}` });
  // Number 2 ticks; number 1 arrives late and changes nothing, so the answer is still ticked.
  // Number 3 unticks, and repeating 2 then reports the unticked state instead of ticking again.
  await 逐条核对(客户端, 我.token, [
    ['protocol/toggle', 打卡('今天', true, { value: 睡眠, ...编号(2) }), 完成],
    ['protocol/toggle', 打卡('今天', false, 编号(1)), 完成],
    ['protocol/toggle', 打卡('今天', false, 编号(3)), 成功({ completed: false })],
    ['protocol/toggle', 打卡('今天', true, { value: 睡眠, ...编号(2) }), 成功({ completed: false })],
  ]);
  await expect(读计划()).resolves.toMatchObject({ completedMap: { [今天]: { 今天: false } } });

  // 换掉的任务作废了，就不能再打卡。
  await 存计划([[{ id: '新的', category: '护肤', content: '新的' }]]);
  const 没有 = 失败('操作不存在或已过期');
  // A `pendingId` of 100 characters is accepted and merely not found, while 101 characters or an
  // empty `operationId` is refused outright.
  await 逐条核对(客户端, 我.token, [
    ['protocol/toggle', 打卡('昨天', true), 失败('协议项目不存在')],
    ['chat-action/confirm', { pendingId: 'x'.repeat(100) }, 没有],
    ['chat-action/cancel', { pendingId: 'x' }, 没有],
    ['chat-action/undo', { operationId: 'x' }, 没有],
    ['chat-action/undo', { operationId: '' }, 拒绝],
    ['chat-action/confirm', { pendingId: 'x'.repeat(101) }, 拒绝],
  ]);
  // Another user is told that the plan is missing, not the item, so a plan is found only for its
  // owner.
  await 逐条核对(客户端, 别人.token, [['protocol/toggle', 打卡('新的', true), 失败('协议不存在')]]);
  await 逐条核对(客户端, '', [['protocol/toggle', 打卡('新的', true), 失败('未登录')]]);
}
