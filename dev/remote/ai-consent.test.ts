/*
 * Checks that withdrawing AI consent takes effect during a running call and at the contracts
 * marked 交给AI. Each test seeds a new user, changes consent through the preferences call and
 * watches what later calls answer.
 */
import { expect, test } from 'vitest';
import { 读出契约们 } from '../../tests/all-contracts';
import { 造正文 } from '../../tests/made-bodies';
import { type 契约, 没同意AI } from '../../web/toolkit/contracts/api/contract';
import { 开始通话契约, 模拟通话事件契约 } from '../../web/toolkit/contracts/api/voice-call';
import { 准备替身 } from './test-remote';

const { 发, 来源 } = 准备替身();

/**
 * Without files the body stays an object, wrapped as name and data when the contract has a 函数名.
 * With files it becomes a form, where values turn into strings and each file name gets a tiny
 * blob.
 */
function 写成请求({ 路径, 正文, 文件, 函数名 }: 契约): [string, object] {
  const 体 = 造正文(正文, {}) as object;
  if (!文件) return [路径, 函数名 ? { name: 函数名, data: 体 } : 体];
  const 表单 = new FormData();
  for (const [名, 值] of Object.entries(体)) 表单.set(名, String(值));
  for (const 名 of 文件) 表单.set(名, new Blob(['x']), 'x.jpg');
  return [路径, 表单];
}

test('通话中在别处收回了同意：智能体当场离开', async () => {
  const { token } = await 发('dev/seeds', { seed: 'new' });
  const 听 = async () => {
    const headers = { authorization: `Bearer ${token}` };
    return (await (await fetch(`${来源()}${模拟通话事件契约.路径}?after=0`, { headers })).json()).data;
  };
  const data = { roomId: '一', tone: '温柔', locale: 'zh-CN' };
  await 发('project/vorbel/call-function', { name: 开始通话契约.函数名, data }, token);
  expect(await 听()).toHaveProperty('events');
  await 发('project/vorbel/me/preferences', { aiConsent: null }, token);
  expect(await 听()).toBe('通话尚未开始');
});

test('收回了同意，哪里来的都不交给 AI；没有记录的照办，旧设备记着的同意带不回来，刚给的算数', async () => {
  const { token } = await 发('dev/seeds', { seed: 'new' });
  const 改同意 = (改动: object) => 发('project/vorbel/me/preferences', 改动, token);
  // 慢了一刻钟的手机。
  const aiConsent = { version: '1', agreedAt: new Date(Date.now() - 900_000).toISOString() };
  const 要AI的 = (await 读出契约们()).filter(([, { 交给AI }]) => 交给AI);
  const 不肯的 = async () => {
    // A refusing contract yields its name and the others an empty list, so flat leaves the
    // refusers. Promise.all keeps the order, which lets the result be compared with 全部 directly.
    const 回答们 = await Promise.all(
      要AI的.map(async ([名, 约]) => {
        const [路径, 体] = 写成请求(约);
        return (await 发(路径.replace('/api/', ''), 体, token)) === 没同意AI ? [名] : [];
      }),
    );
    return 回答们.flat();
  };
  const 全部 = 要AI的.map(([名]) => 名);
  // With an empty list the comparisons below would pass without testing anything.
  expect(全部.length).toBeGreaterThan(10);
  expect(await 不肯的()).toEqual([]);
  await 改同意({ aiConsent: null });
  expect(await 不肯的()).toEqual(全部);
  // The same consent is sent twice; with fillOnly it must not replace the withdrawal.
  expect((await 改同意({ aiConsent, fillOnly: true })).preferences.aiConsent).toBeNull();
  expect(await 不肯的()).toEqual(全部);
  await 改同意({ aiConsent });
  expect(await 不肯的()).toEqual([]);
});
