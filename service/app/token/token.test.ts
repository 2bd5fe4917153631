/*
 * Checks both token managers against each other and against tokens signed by hand with jose. Fake
 * clocks probe the exact moment of expiry, and the timer hook restores real time after each test,
 * even a failed one.
 */
import { SignJWT } from 'jose';
import { afterEach, expect, test, vi } from 'vitest';
import { JWT管理器 } from './manager';
import { 同步JWT管理器 } from './sync';

const 密钥 = '只在测试里用的签名密钥，够长';
const 管理器 = new JWT管理器<{ userId: string }>(密钥, '7d');
/**
 * Varies the algorithm or the key while keeping a valid expiry, so a refusal can come from that
 * one difference.
 */
const 另签 = (头: { alg: string }, 密钥文本 = 密钥) =>
  new SignJWT({ userId: '1' }).setProtectedHeader(头).setExpirationTime('1h').sign(new TextEncoder().encode(密钥文本));

afterEach(() => void vi.useRealTimers());

test('有效七天，到点就不认', async () => {
  // The extra 999 ms must be cut off: iat becomes 1,000,000 and not 1,000,001.
  vi.useFakeTimers({ now: 1_000_000_999 });
  const 令牌 = await 管理器.异步签名({ userId: '1' });
  const 声明 = { userId: '1', iat: 1_000_000, exp: 1_000_000 + 604_800 };
  // Lower-case prefix and several spaces are accepted.
  await expect(管理器.异步解析(`bearer   ${令牌}`)).resolves.toEqual(声明);
  // One millisecond before exp the current second is still exp − 1.
  vi.setSystemTime(声明.exp * 1000 - 1);
  await expect(管理器.异步解析(令牌)).resolves.toEqual(声明);
  vi.setSystemTime(声明.exp * 1000);
  await expect(管理器.异步解析(令牌)).resolves.toBeUndefined();
});

test('别的密钥、别的算法、没有期限的都不认', async () => {
  // The unaltered case comes first, to show that the helper's tokens are otherwise acceptable.
  await expect(管理器.异步解析(await 另签({ alg: 'HS256' }))).resolves.toMatchObject({ userId: '1' });
  const 无期限 = new SignJWT({ userId: '1' }).setProtectedHeader({ alg: 'HS256' }).sign(new TextEncoder().encode(密钥));
  const 坏的 = [
    另签({ alg: 'HS256' }, `${密钥}!`),

    另签({ alg: 'HS384' }),
    无期限,
  ];
  for (const 令牌 of 坏的) await expect(管理器.异步解析(await 令牌)).resolves.toBeUndefined();
});

test('同步的管理器和异步的互相认，坏令牌一样不认', async () => {
  const 同步 = new 同步JWT管理器<{ userId: string }>(密钥, '7d');
  const 令牌 = 同步.签名({ userId: '1' });
  await expect(管理器.异步解析(令牌)).resolves.toMatchObject({ userId: '1' });
  expect(同步.解析(`Bearer ${await 管理器.异步签名({ userId: '2' })}`)).toMatchObject({ userId: '2' });
  const 坏的 = [undefined, '', `${令牌}.`, await 另签({ alg: 'HS256' }, `${密钥}!`), await 另签({ alg: 'HS384' })];
  for (const 文本 of 坏的) expect(同步.解析(文本)).toBeUndefined();
  // Moves the clock on by the full seven days, in milliseconds.
  vi.useFakeTimers({ now: Date.now() + 604_800_000 });
  expect(同步.解析(令牌)).toBeUndefined();
});
