/*
 * Checks the hub's delivery, its error reports and the lifetime of its listeners. The second test
 * needs real garbage collection, so it switches on V8's gc function and repeats collection and
 * broadcast until the unreferenced host's listener is gone.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { 集线器模型, 集线器监听器宿主 } from './hub';

test('一个监听器失败不影响别的，失败按位置报告', async () => {
  const 集线器 = new 集线器模型<string>();
  const 收到: string[] = [];
  const 处理 = vi.fn();
  集线器.设置错误处理器(处理);
  const 错误 = new Error('坏了');
  const 宿主们 = [0, 1, 2].map(() => new 集线器监听器宿主());
  宿主们.forEach((宿主, 序号) => {
    集线器.添加监听器((值) => {
      if (序号 === 1) throw 错误;
      收到.push(`${序号}${值}`);
    }, 宿主);
  });
  await 集线器.广播('豆');
  expect(收到).toEqual(['0豆', '2豆']);
  // The 1 is the position of the failing listener in this broadcast, not an identifier.
  expect(处理.mock.calls).toEqual([['豆', 1, 错误]]);

  expect(() => 集线器.添加监听器(() => {}, 宿主们[0] as 集线器监听器宿主)).toThrow('不可重复绑定');
  宿主们[0]?.解绑();
  await 集线器.广播('包');
  expect(收到).toEqual(['0豆', '2豆', '2包']);
  集线器.添加监听器((值) => void 收到.push(`新${值}`), 宿主们[0] as 集线器监听器宿主);
  await 集线器.广播('子');
  // Binding again puts the listener at the end of the set, so host 0 now comes after host 2.
  expect(收到.slice(3)).toEqual(['2子', '新子']);
});

test('宿主没人用了，监听也就没了，哪怕监听器里用到宿主；宿主还在就不会丢', async () => {
  setFlagsFromString('--expose-gc');
  const 回收: () => void = runInNewContext('gc');
  const 集线器 = new 集线器模型<string>();
  const 收到: unknown[] = [];
  const 留下的 = new 集线器监听器宿主();
  const 添加 = (宿主: 集线器监听器宿主, 名: string) => 集线器.添加监听器(() => void 收到.push([名, typeof 宿主]), 宿主);
  添加(留下的, '留下');
  添加(new 集线器监听器宿主(), '走了');
  await vi.waitFor(async () => {
    回收();
    await new Promise((完成) => setTimeout(完成, 5));
    // Each attempt starts empty, so results from earlier broadcasts cannot spoil the comparison.
    收到.length = 0;
    await 集线器.广播('');
    expect(收到).toEqual([['留下', 'object']]);
  });
  // Using the host after the wait keeps it reachable until then; otherwise it could be collected
  // too.
  留下的.解绑();
});
