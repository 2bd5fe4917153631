/*
 * Checks when attribution credentials are handed out and how the stored record follows consent,
 * sign-in and account deletion. Storage and the phone flag come from the fake service, and fake
 * timers drive the wait for the tracking answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 重来 } from '../../../../tests/fake-service';
import { 写入存储, 存储键, 读取存储 } from '../storage-keys';
import {
  保存归因安装记录,
  广告归因控制器,
  type 归因安装记录,
  清理归因凭据,
  获得归因安装记录,
  读取归因凭据,
} from './attribution';

/**
 * Hoisted because the mock factories are lifted above ordinary constants in the module.
 */
const 跟踪 = vi.hoisted(() => ({ status: 'authorized', 要多久: 0 }));
vi.mock('./plugins', async () => {
  const { 世界 } = await import('../../../../tests/fake-service');
  return { 在手机上: () => 世界.在手机上 };
});
vi.mock('./device', () => ({
  // The third setTimeout argument becomes the resolved value, so the promise yields the shared
  // object after the chosen delay.
  读取跟踪授权状态: () => new Promise((完成) => setTimeout(完成, 跟踪.要多久, 跟踪)),
}));

beforeEach(() => {
  重来();
  vi.useFakeTimers();
  vi.stubGlobal('window', new EventTarget());
  Object.assign(跟踪, { status: 'authorized', 要多久: 0 });
  写入存储(存储键.隐私同意, 'true');
});
afterEach(() => void vi.useRealTimers());

const 改记录 = (改动: Partial<归因安装记录>) => 保存归因安装记录({ ...获得归因安装记录(), ...改动 });

test.each<[string, () => unknown, boolean]>([
  ['都答应过', () => undefined, true],
  ['在浏览器里', () => Object.assign(世界, { 在手机上: false }), false],
  ['没同意隐私条款', () => 写入存储(存储键.隐私同意, null), false],
  ['不允许统计', () => 广告归因控制器.记下广告效果回答(false), false],
  ['系统不许跟踪', () => Object.assign(跟踪, { status: 'denied' }), false],
  ['系统答得太慢', () => Object.assign(跟踪, { 要多久: 1501 }), false],
  ['记录坏了', () => 写入存储(存储键.归因安装记录, '{'), false],
])('%s', async (_情形, 布置, 带上) => {
  // A new record starts inactive, which would make every case false. This must run before the
  // case's setup, as reading a broken record throws.
  改记录({ activated: true });
  布置();
  const 凭据 = 读取归因凭据();
  // 2000 ms passes both the 1500 ms limit and the slow answer at 1501 ms, so the promise has
  // settled either way.
  await vi.advanceTimersByTimeAsync(2000);
  expect((await 凭据) !== undefined).toBe(带上);
});

test('同意之前不留记录；之后跟着登录、删号走，从不激活', () => {
  const 控制器 = new 广告归因控制器();
  写入存储(存储键.隐私同意, null);
  控制器.设置用户('甲');
  expect(读取存储(存储键.归因安装记录)).toBeNull();
  写入存储(存储键.隐私同意, 'true');
  控制器.启动();
  控制器.设置用户('甲');
  expect(获得归因安装记录()).toMatchObject({ boundUser: '甲', activated: false });
  // 启动 registered the listener, so the pending mark set here is cleared synchronously during the
  // event dispatch.
  清理归因凭据();
  expect(获得归因安装记录()).toMatchObject({ boundUser: null, revokePending: false, activated: false });
});
