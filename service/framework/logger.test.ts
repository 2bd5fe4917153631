/*
 * Pins down how log branches inherit callbacks and what redirecting does to them.
 */
import { expect, test, vi } from 'vitest';
import { Log } from './logger';

test('后来加的回调只到后来延伸的日志；失败的回调不连累别的', async () => {
  const 根 = new Log('@tovk:net-core');
  const 早 = 根.extend('请求1');
  const 行们: string[] = [];
  根
    .pipe(() => Promise.reject(new Error('坏了')))
    .pipe((级别, 空间, 文本) => void 行们.push(`${级别} ${空间} ${文本}`));
  await 早.info('早');
  await 根.extend('请求2').extend('某插件').info('晚', { a: 1 });
  // 早 branched off before the callbacks were attached, so its line is absent. The rejecting
  // callback neither breaks the awaited call nor keeps the second one from running.
  expect(行们).toEqual(['info @tovk:net-core:请求2:某插件 晚 {"a":1}']);
});

test('改道之后，旁听的和原来的输出都收不到', async () => {
  const 旁听 = vi.fn();
  const 改道 = vi.fn();
  await new Log('x').pipe(旁听).redirect(改道).error('坏了', new Error('原因'));
  expect(旁听).not.toHaveBeenCalled();
  expect(改道).toHaveBeenCalledWith('error', 'x', expect.stringContaining('原因'));
});
