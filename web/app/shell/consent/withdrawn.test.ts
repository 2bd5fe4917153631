import { v4 as 新编号 } from 'uuid';
import { beforeEach, expect, test, vi } from 'vitest';
import { 准备替身 } from '../../../../dev/remote/test-remote';
import { 世界, 重来 } from '../../../../tests/fake-service';
import type { 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 保存通话记录, 补整理通话记忆 } from '../../companion/call/transcript';
import { 请求聊天回复 } from '../../companion/chat/retrieval';
import { 获得当前用户id } from '../session/current-user';
import { AI同意被拒错误, 已有AI同意 } from './ai-consent';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
const 问人 = vi.hoisted(() => vi.fn<() => Promise<boolean>>());
vi.mock('../kit/sheets/confirm-dialog', () => ({ 显示应用确认框: 问人 }));
vi.mock('../navigation/router', () => ({ 获得路由影子: () => null }));
vi.mock('../../../toolkit/overlay/toast', () => ({}));

const { 发, 来源 } = 准备替身();
/** 服务每个回答都晚这么久。 */
let 晚 = 0;
let 偏好停住: Promise<unknown> | undefined;
const 停 = (毫秒: number) => new Promise((到了) => setTimeout(到了, 毫秒));

beforeEach(async () => {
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

const 说一句 = async () => {
  const 其余 = { conversationId: '', 语言: 'zh-CN', 语气: '温柔', 发送时间: 0 } as const;
  return (await 请求聊天回复({ 内容: '你好', requestId: 新编号(), ...其余 }, new AbortController().signal)).status;
};
const 在另一台上收回 = () => 发('project/vorbel/me/preferences', { aiConsent: null }, 世界.token ?? '');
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
  expect([问人.mock.calls.length, 送到('chat')]).toEqual([2, 5]);

  await 在另一台上收回();
  问人.mockResolvedValue(false);
  await expect(说一句()).rejects.toThrow(AI同意被拒错误);
  expect([问人.mock.calls.length, 已有AI同意()]).toEqual([3, false]);
});

test('收回以后又同意了，话比同意先到：不再问第二遍', async () => {
  await 在另一台上收回();
  偏好停住 = 停(500);
  await expect(说一句()).resolves.toBe('success');
  expect([问人.mock.calls.length, 送到('chat')]).toEqual([1, 2]);
});

test('通话时在另一台上收回：记录照样存好，话不再拿去整理，以后又同意了也不', async () => {
  await 说一句();
  await 在另一台上收回();
  const 用户id = 获得当前用户id() ?? '';
  const 消息组 = [{ role: 'user' as const, content: '我喜欢下班后散步', timestamp: 1 }];
  await 保存通话记录(用户id, { 文档id: 新编号(), 开始时间: 0, 消息组 }, () => undefined, 世界.token);
  await 说一句();
  await 补整理通话记忆(用户id);
  expect([问人.mock.calls.length, 送到('extractChatMemories')]).toEqual([2, 1]);
});
