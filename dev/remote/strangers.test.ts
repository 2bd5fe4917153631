/*
 * Tests what strangers and former sign-ins can still do: guess passwords and codes, register in
 * bulk, use old tokens, keep a log open, fill up storage. Requests go over real HTTP, and the
 * X-Forwarded-For header plays the part of different places. The answers are compared as plain
 * data, where a refusal is a string and a success an object. After each test the mocks and the
 * clock are reset, since the server is shared.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { afterEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { 远端句柄 } from './model/schema';
import { 准备替身 } from './test-remote';

/**
 * 40,004 bytes each. Two make 80,008 and fit under the limit of 100,000; a third would make
 * 120,012.
 */
const 一张图 = Buffer.concat([Buffer.from('ffd8ffe0', 'hex'), Buffer.alloc(40_000)]);
const { 来源 } = 准备替身({ 每人最多字节: 100_000 });
afterEach(async () => {
  vi.restoreAllMocks();
  await 问('dev/clock', { offset: 0 });
});

type 选项 = { 令牌?: string; 来处?: string; 推送?: string };

// biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由断言来查。
async function 问(路径: string, 正文: object, { 令牌, 来处, 推送 }: 选项 = {}): Promise<any> {
  // For a form the content type is left out, because fetch has to set it itself together with the
  // boundary.
  const headers = {
    ...(!(正文 instanceof FormData) && { 'Content-Type': 'application/json' }),
    ...(令牌 && { authorization: `Bearer ${令牌}` }),
    ...(来处 && { 'X-Forwarded-For': 来处 }),
    ...(推送 && { 'ws-client-id': 推送 }),
  };
  const body = 正文 instanceof FormData ? 正文 : JSON.stringify(正文);
  const 回应 = await fetch(`${来源()}/api/${路径}`, { method: 'POST', headers, body });
  return ((await 回应.json()) as { data: unknown }).data;
}
const 应用 = (路径: string, 正文: object, 选项?: 选项) => 问(`project/vorbel/${路径}`, 正文, 选项);
const 种下 = async (seed: string): Promise<{ userId: string; token: string }> => 问('dev/seeds', { seed });
/**
 * Sets the clock 5 seconds ahead and doesn't add to it, so a second call in the same test would
 * move nothing. It puts a gap between tokens signed before and after.
 */
const 过一会儿 = () => 问('dev/clock', { offset: 5000 });

const 家里 = '198.51.100.7';
const 外人 = '203.0.113.9';
const 太多次 = '尝试次数太多，请稍后再试';
/** 忙着的机器慢，停顿会在测试中间过去。 */
const 停住停顿 = () => vi.spyOn(performance, 'now').mockReturnValue(performance.now());

test('一起送来六十个密码，只试得了五个；主人在别处照样登录', async () => {
  停住停顿();
  const 登录 = (userPassword: string, 来处: string) =>
    问('project/login', { userName: 'admin', userPassword }, { 来处 });
  await 登录('mirvo-admin', 家里);
  // Sent together, so a limit that counted only finished attempts would let more than five
  // through. Of the sixty answers, five say the password is wrong and fifty-five say too many
  // tries.
  const 回答们 = await Promise.all(Array.from({ length: 60 }, (_, 第几) => 登录(`guess-${第几}`, 外人)));
  expect(回答们.filter((回答) => 回答 !== 太多次)).toEqual(Array(5).fill('用户不存在或密码错误'));
  // Even the right password is refused from here now, while the same account still opens from the
  // other two places.
  expect(await 登录('mirvo-admin', 外人)).toBe(太多次);
  expect(await 登录('mirvo-admin', '203.0.113.10')).toHaveProperty('token');
  expect(await 登录('mirvo-admin', 家里)).toHaveProperty('token');
});

test('一处一起来注册六十个，只收三十个，别人也不用等它们', async () => {
  停住停顿();
  const 先后: string[] = [];
  const 注册 = async (第几: number) => {
    const 账号 = { userName: `crowd-${第几}`, userPassword: 'some-password' };
    const 回答 = await 问('project/register', 账号, { 来处: 外人 });
    // Refused registrations are left out, so the list holds thirty accepted ones and the one other
    // request: 31.
    if (回答 !== 太多次) 先后.push('注册');
  };
  const 都注册完 = Promise.all(Array.from({ length: 60 }, (_, 第几) => 注册(第几)));
  await 问('project/is-login', {}, { 来处: 家里 });
  先后.push('别人');
  await 都注册完;
  expect(先后).toHaveLength(31);
  // The other person's answer must come within the first fifteen entries, before half of the
  // accepted registrations are through.
  expect(先后.indexOf('别人')).toBeLessThan(15);
});

test('外人猜错的验证码不算在主人头上；要多少次来猜，也猜不了多久', async () => {
  停住停顿();
  const phone = '13900000021';
  const 要 = () => 应用('auth/phone', { phone });
  const 核对 = (verificationId: string, code: string, 来处: string) =>
    应用('auth/sms/verify', { phone, code, verificationId, timeZone: 'Asia/Shanghai' }, { 来处 });
  // Five wrong codes use up one verification, so the sixth try fails although its code is right.
  const 猜五次 = async () => {
    const { verificationId, testCode } = await 要();
    // Picks a code that is sure to differ from the real one.
    const 错的 = testCode === '000000' ? '000001' : '000000';
    for (let 次 = 0; 次 < 5; 次 += 1) await 核对(verificationId, 错的, 外人);
    return 核对(verificationId, testCode, 外人);
  };
  // Requested before the guessing starts. The guesses go against another verification id and must
  // not use this one up.
  const 主人的 = await 要();
  expect(await 猜五次()).toBe('验证码错误次数太多，请重新获取');
  expect(await 核对(主人的.verificationId, 主人的.testCode, 家里)).toHaveProperty('token');

  // With the round above that makes ten rounds, or fifty wrong codes from one place. After that a
  // fresh, correct code is refused there but still works from home.
  for (let 次 = 0; 次 < 9; 次 += 1) await 猜五次();
  const { verificationId, testCode } = await 要();
  expect(await 核对(verificationId, testCode, 外人)).toBe(太多次);
  expect(await 核对(verificationId, testCode, 家里)).toHaveProperty('token');
});

test('重设密码以后，那个人以前的令牌作废；别人的、新签的和管理员自己手上的都有效', async () => {
  const { userId: 管理员id, token: 管理员 } = await 种下('administrator');
  const 注册 = async (userName: string, userPassword: string) => {
    await 问('project/register', { userName, userPassword });
    return (await 问('project/login', { userName, userPassword })).token as string;
  };
  const [甲, 乙] = [await 注册('user-a', 'password-a'), await 注册('user-b', 'password-b')];
  // A refusal has no name, so undefined in the checks below means the token is no longer accepted.
  const 是谁 = async (令牌: string) => (await 问('user/get-user-info', {}, { 令牌 })).name;
  const 甲的id = (await 问('user/get-user-info', {}, { 令牌: 甲 })).id;
  const 重设 = (userId: string, newPassword: string) =>
    问('user-admin/update-password', { userId, newPassword }, { 令牌: 管理员 });

  await 重设(甲的id, 'password-c');
  const 新的 = (await 问('project/login', { userName: 'user-a', userPassword: 'password-c' })).token;
  expect([await 是谁(甲), await 是谁(乙), await 是谁(新的)]).toEqual([undefined, 'user-b', 'user-a']);
  expect(await 问('project/is-login', {}, { 令牌: 甲 })).toEqual({ isLogin: false });

  await 过一会儿();
  const 另一处 = (await 种下('administrator')).token;
  // The password stays the same, yet resetting it still ends the other session. The token that
  // made the request goes on working.
  await 重设(管理员id, 'mirvo-admin');
  expect([await 是谁(管理员), await 是谁(另一处)]).toEqual(['admin', undefined]);
});

test('换了手机号，这台设备还登录着，别的设备要重新登录', async () => {
  const { token: 旧设备 } = await 种下('new');
  // Makes the old device's token clearly older than the one signed next.
  await 过一会儿();
  const 登录 = async (phone: string) => {
    const { verificationId, testCode: code } = await 应用('auth/phone', { phone });
    return (await 应用('auth/sms/verify', { phone, code, verificationId, timeZone: 'Asia/Shanghai' })).token;
  };
  const 这台 = await 登录('13800000001');
  const phone = '13900000022';
  const { verificationId, testCode: code } = await 应用('auth/phone', { phone });
  await 应用('me/phone/confirm', { phone, code, verificationId }, { 令牌: 这台 });
  expect(await 应用('me', {}, { 令牌: 这台 })).toMatchObject({ phone });
  expect(await 应用('me', {}, { 令牌: 旧设备 })).toBe('未登录');
  expect(await 应用('me', {}, { 令牌: await 登录(phone) })).toMatchObject({ phone });
});

test('不再是管理员的人，开着的日志也停了', async () => {
  const { userId, token: 令牌 } = await 种下('administrator');
  // The same id goes into the socket address and the request header, which ties the log request to
  // this connection.
  const 推送 = randomUUID();
  const 连接 = new WebSocket(`${来源().replace('http', 'ws')}/ws?id=${推送}`);
  await once(连接, 'open');
  const 收到的: string[] = [];
  连接.on('message', (内容) => 收到的.push(String(内容)));
  await 问('admin-log/get-logs', {}, { 令牌, 推送 });
  // Waits until lines really arrive; otherwise a log that never started would look like one that
  // stopped.
  await expect.poll(() => 收到的.length).toBeGreaterThan(0);

  // Listens before the role is taken away, since once only catches events that come later.
  const 关了 = once(连接, 'close');
  await 远端句柄().updateTable('user').set({ is_admin: 0 }).where('id', '=', userId).execute();
  const 到此为止 = 收到的.length;
  // This request would leave a line in a log still being followed. The check below looks for that
  // line among messages received after the role was removed.
  await 应用('me', {});
  await 关了;
  expect(收到的.slice(到此为止).filter((行) => 行.includes('vorbel/me'))).toEqual([]);
  // Giving the role back must not bring the old token back to life.
  await 远端句柄().updateTable('user').set({ is_admin: 1 }).where('id', '=', userId).execute();
  expect(await 问('admin-log/get-logs', {}, { 令牌 })).toBe('未登录');
});

test('一个人的照片有总量，删掉一些又能传', async () => {
  const { token: 令牌 } = await 种下('new');
  const 传 = (): Promise<{ id: string }> => {
    const 表单 = new FormData();
    表单.append('kind', 'chat');
    表单.append('files', new File([一张图], 'a.jpg'));
    return 应用('file/upload', 表单, { 令牌 });
  };
  const { id } = await 传();
  expect(await 传()).toHaveProperty('id');
  expect(await 传()).toBe('存的照片太多了，先删掉一些再传');
  await 应用('file/delete', { id }, { 令牌 });
  expect(await 传()).toHaveProperty('id');
});
