/*
 * Checks that waiting fails with the signal's own reason, and that cancellation is recognised by
 * identity or error type.
 */
import { expect, test } from 'vitest';
import { 是中止错误, 等待可取消任务 } from './abort';

test.each(['之前', '之后'])('开始等待%s中止：以信号的原因失败，任务迟到的失败不会无人处理', async (何时) => {
  const 控制器 = new AbortController();
  const 原因 = new Error('换页了');
  const 任务 = new Promise((_, 失败) => setTimeout(失败, 0, new Error('迟到')));
  if (何时 === '之前') 控制器.abort(原因);
  const 等待 = 等待可取消任务(任务, 控制器.signal);
  控制器.abort(原因);
  await expect(等待).rejects.toBe(原因);
  // Lets the earlier timer fire within the test, so an unhandled late rejection would show up
  // here.
  await new Promise((完成) => setTimeout(完成));
});

test('认取消看的是信号和错误的种类，不看文字', () => {
  const 原因 = new Error('换页了');
  const 信号 = AbortSignal.abort(原因);
  const 错误们 = [原因, new DOMException('随便', 'AbortError'), new Error('操作已取消')];
  expect(错误们.map((错误) => 是中止错误(错误, 信号))).toEqual([true, true, false]);
  expect(是中止错误(原因)).toBe(false);
});
