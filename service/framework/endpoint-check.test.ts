/*
 * Runs the endpoint checker with scripted replies and no server. A failure reply passes when
 * failure is expected and is refused when success is.
 */
import { expect, test, vi } from 'vitest';
import * as z from 'zod';
import { 接口测试 } from './endpoint-check';
import { 接口 } from './interface';
import { 接口逻辑 } from './logic';
import { Right } from './result';
import { 常用接口返回器 } from './returner';

test('回答要合乎预期的形式，后置过程拿到校验过的回答', async () => {
  // Silences the line the checker prints on each run.
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const 逻辑 = 接口逻辑.构造([], async () => new Right({ 数: 1 }));
  const 目标 = new 接口('/a', 'post', 逻辑, new 常用接口返回器(z.enum(['未登录']), z.object({ 数: z.number() })));
  const 无事 = async () => {};
  const 失败回答 = { status: 'fail', data: '未登录' };
  const 后置 = vi.fn(无事);
  await new 接口测试(目标, '失败', 无事, async () => 失败回答, 后置).运行();
  // The schema changes nothing here, so checked and raw replies are equal.
  expect(后置).toHaveBeenCalledWith(失败回答, 失败回答);
  const 不符 = new 接口测试(目标, '成功', 无事, async () => 失败回答, 后置);
  await expect(不符.运行()).rejects.toThrow('无法通过成功结果验证');
});
