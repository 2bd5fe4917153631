import { v4 as 新编号 } from 'uuid';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 准备替身 } from '../../../../dev/remote/test-remote';
import { 世界, 重来 } from '../../../../tests/fake-service';
import type { 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { AI同意版本 } from '../../../toolkit/contracts/identity';
import { 保存通话记录 } from '../../companion/call/transcript';
import { 请求聊天回复 } from '../../companion/chat/retrieval';
import { 补整理通话记忆, 要整理 } from '../../companion/draw-memories';
import { 获得当前用户id } from '../session/current-user';
import { 同步账号偏好, 更新账号偏好 } from '../session/preferences';
import { 每用户存储键, 用户键 } from '../storage-keys';
import { AI同意被拒错误, 已有AI同意 } from './ai-consent';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
/**
 * Hoisted because vi.mock factories are moved above ordinary constants. It replaces the confirm
 * dialog, so its call count is the number of times the person was asked.
 */
const 问人 = vi.hoisted(() => vi.fn<() => Promise<boolean>>());
vi.mock('../kit/sheets/confirm-dialog', () => ({ 显示应用确认框: 问人 }));
vi.mock('../navigation/router', () => ({ 获得路由影子: () => null }));
vi.mock('../../../toolkit/overlay/toast', () => ({}));

const { 发, 来源 } = 准备替身();
/** 服务每个回答都晚这么久。 */
let 晚 = 0;
/**
 * When set, requests to the preferences path wait for this promise before being forwarded, which
 * lets a chat message overtake them.
 */
let 偏好停住: Promise<unknown> | undefined;
const 停 = (毫秒: number) => new Promise((到了) => setTimeout(到了, 毫秒));

afterEach(() => vi.useRealTimers());
beforeEach(async () => {
  // Only Date is faked; setTimeout stays real, so the delays made by 停 really pass. The 789
  // milliseconds matter to 听账号说: rounded to whole seconds, 12:00:00.789 becomes 12:00:01.000,
  // which no longer equals the local stamp.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 4, 12, 0, 0, 789) });
  重来();
  问人.mockReset().mockResolvedValue(true);
  [晚, 偏好停住] = [0, undefined];
  世界.token = (await 发('dev/seeds', { seed: 'new' })).token;
  世界.其余路径 = async (体, _用户id, { 路径, token }) => {
    if (路径.includes('/me/preferences')) await 偏好停住;
    const headers = { 'Content-Type': 'application/json', authorization: `Bearer ${token}` };
    const 回应 = await fetch(来源() + 路径, { method: 'POST', headers, body: JSON.stringify(体) });
    await 停(晚);
    return (await 回应.json()) as 标准接口响应;
  };
});

/**
 * Each call gets a fresh requestId, so two sentences are not taken for one request repeated.
 */
const 说一句 = async () => {
  const 其余 = { conversationId: '', 语言: 'zh-CN', 语气: '温柔', 发送时间: 0 } as const;
  return (await 请求聊天回复({ 内容: '你好', requestId: 新编号(), ...其余 }, new AbortController().signal)).status;
};
/**
 * Date stands still unless moved, so the clock jumps a minute to give the new consent a later time
 * than the first.
 */
const 又同意了 = () => {
  vi.setSystemTime(Date.now() + 60_000);
  return 说一句();
};
const 在另一台上收回 = () => 发('project/vorbel/me/preferences', { aiConsent: null }, 世界.token ?? '');
/**
 * Stamped a minute ahead of the local clock, so it can be told apart from the consent given
 * earlier on this device.
 */
const 在另一台上同意 = () => {
  const aiConsent = { version: AI同意版本, agreedAt: new Date(Date.now() + 60_000).toISOString() };
  return 发('project/vorbel/me/preferences', { aiConsent }, 世界.token ?? '');
};
const 整理一遍 = () => 补整理通话记忆(获得当前用户id() ?? '');
/**
 * Counts requests as sent, whether or not the service accepted them.
 */
const 送到 = (函数名: string) => 世界.收到的.filter(({ 体 }) => 体.name === 函数名).length;

test.each([
  ['好日子', 0],
  ['每个回答都慢', 300],
])('聊到一半，同意在另一台设备上收回了：%s', async (_名, 多慢) => {
  晚 = 多慢;
  await 说一句();
  await 说一句();
  expect([问人.mock.calls.length, 送到('chat')]).toEqual([1, 2]);

  await 在另一台上收回();
  await expect(说一句()).resolves.toBe('success');
  await 说一句();
  // Three more deliveries for two more sentences: the first one after the withdrawal is sent
  // twice, with one new question in between. The next goes through at once.
  expect([问人.mock.calls.length, 送到('chat')]).toEqual([2, 5]);

  await 在另一台上收回();
  问人.mockResolvedValue(false);
  // This time the person refuses, so the sentence fails with the refusal error and the local
  // consent is gone too.
  await expect(说一句()).rejects.toThrow(AI同意被拒错误);
  expect([问人.mock.calls.length, 已有AI同意()]).toEqual([3, false]);
});

test('收回以后又同意了，话比同意先到：不再问第二遍', async () => {
  await 在另一台上收回();
  // Holds the preferences request back for half a second, so the repeated chat message can reach
  // the service before the new consent does.
  偏好停住 = 停(500);
  await expect(说一句()).resolves.toBe('success');
  // One question but two deliveries: the message is sent again without asking the person a second
  // time.
  expect([问人.mock.calls.length, 送到('chat')]).toEqual([1, 2]);
});

test('通话时在另一台上收回：记录照样存好，话不再拿去整理，以后又同意了也不', async () => {
  await 说一句();
  await 在另一台上收回();
  const 用户id = 获得当前用户id() ?? '';
  const [文档id, 消息组] = [新编号(), [{ role: 'user' as const, content: '我喜欢下班后散步', timestamp: 1 }]];
  要整理(用户id, 文档id, 1);
  await 保存通话记录(用户id, { 文档id, 开始时间: 0, 消息组 }, () => undefined, 世界.token);
  await 又同意了();
  await 补整理通话记忆(用户id);
  // Asked twice, once before the withdrawal and once after. The single extraction request is the
  // total for the whole test, so consenting again did not cause another.
  expect([问人.mock.calls.length, 送到('extractChatMemories')]).toEqual([2, 1]);
});

const 在这台上收回 = () => 更新账号偏好(获得当前用户id() ?? '', { aiConsent: null });
const 听账号说 = async () => {
  // Reads the account from the service and feeds its preferences into the local sync, as the way
  // this device hears of changes made elsewhere.
  const { preferences } = await 发('project/vorbel/me', {}, 世界.token ?? '');
  const { aiConsent } = preferences;
  // 有的服务只记到秒，四舍五入。
  if (aiConsent) aiConsent.agreedAt = new Date(Math.round(Date.parse(aiConsent.agreedAt) / 1000) * 1000).toISOString();
  await 同步账号偏好(获得当前用户id() ?? '', 世界.token, preferences);
};
/**
 * Writes the pending mark as a bare 0 for the conversation, replacing whatever is stored under
 * that key.
 */
const 上一版记的 = () =>
  localStorage.setItem(用户键(每用户存储键.待整理通话, 获得当前用户id() ?? ''), JSON.stringify({ 一段: 0 }));

// The steps run in order between marking the conversation and extracting from it. The expected
// count is 1 where consent held throughout and 0 where it was withdrawn at some point, even if it
// was given again later.
test.each<[名: string, 这中间: (() => unknown)[], 整理几次: number]>([
  ['一直同意着', [听账号说, 说一句], 1],
  ['上一版记下的，一直同意着', [上一版记的, 听账号说], 1],
  ['收回了，几周以后又同意', [在这台上收回, 又同意了], 0],
  ['在另一台上收回，这台从账号听说；又同意了', [在另一台上收回, 听账号说, 又同意了], 0],
  ['在另一台上收回又同意了，这台才联网', [在另一台上收回, 在另一台上同意, 听账号说], 0],
  ['上一版记下的，收回以后来过聊天，才又同意', [上一版记的, 在这台上收回, 整理一遍, 又同意了], 0],
])('聊天里说的，还没整理成记忆：%s', async (_名, 这中间, 整理几次) => {
  await 说一句();
  const messages = [{ role: 'user', content: '我对青霉素过敏', timestamp: 5 }];
  const 一份 = {
    operation: 'add',
    collection: 'user_chat_conversations',
    data: { _id: '一段', createdAt: 1, messages },
  };
  await 发('project/vorbel/database', 一份, 世界.token ?? '');
  要整理(获得当前用户id() ?? '', '一段', 5);
  // Awaited one at a time, since the order of withdrawing, syncing and consenting again is what
  // each case is about.
  for (const 做 of 这中间) await 做();
  await 整理一遍();
  expect(送到('extractChatMemories')).toBe(整理几次);
});
