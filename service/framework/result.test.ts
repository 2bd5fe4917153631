/*
 * The tests fix how Either, Maybe, Task and the lazy values behave: which side a function runs on,
 * what a wrong assertion throws, how lists combine and when work starts. Several cases depend on
 * order, such as which failure wins.
 */
import { expect, test, vi } from 'vitest';
import {
  Either,
  Just,
  LazyDeferValue,
  LazyForceValue,
  Left,
  Maybe,
  Nothing,
  Right,
  seqArrayEitherCollectRight,
  seqArrayEitherFirstLeft,
  seqArrayMaybeCollectJust,
  seqArrayMaybeFirstNothing,
  seqArrayTask,
  seqEitherArray,
  seqEitherTask,
  seqMaybeArray,
  seqMaybeTask,
  Task,
} from './result';

/**
 * Typed as Either because Left.map and Right.mapLeft take no argument, so the narrower types would
 * reject the calls below.
 */
const 失败: Either<string, number> = new Left('未登录');
const 成功: Either<string, number> = new Right(1);
const 加一 = (数: number) => 数 + 1;

test('每一边只调用自己那边的函数', () => {
  const 不该调用 = vi.fn();
  expect(失败.map(不该调用)).toEqual(new Left('未登录'));
  expect(失败.bind(不该调用)).toEqual(new Left('未登录'));
  expect(成功.mapLeft(不该调用)).toEqual(new Right(1));
  expect(Maybe.nothing().map(不该调用)).toEqual(new Nothing());
  expect(不该调用).not.toHaveBeenCalled();
  expect(成功.map(加一).bind((数) => (数 > 1 ? new Left('太大') : new Right(数)))).toEqual(new Left('太大'));
  expect(失败.match((值) => `左${值}`, 加一)).toBe('左未登录');
  expect(Maybe.just(5).match(() => 0, 加一)).toBe(6);
  // The rest parameter counts what the function receives: for Nothing it is called with no
  // argument at all.
  expect(Maybe.nothing().match((...参数) => 参数.length, 加一)).toBe(0);
});

test('读错了边就报错；try 抛出失败值本身', () => {
  expect(() => 成功.assertLeft()).toThrow('断言失败');
  expect(() => 失败.assertRight()).toThrow('断言失败');
  expect(() => new Just(1).assertNothing()).toThrow('断言失败');
  expect(() => 失败.tryAndWrap()).toThrow(new Error('未登录'));
  expect(成功.tryAndWrap()).toBe(1);
  // try throws the bare string and not an Error, so it is caught by hand and compared as a value.
  let 抛出: unknown;
  try {
    失败.try();
  } catch (错误) {
    抛出 = 错误;
  }
  expect(抛出).toBe('未登录');
});

test('组合：最前面的失败说了算，次序不变', () => {
  const 首个 = Either.left('a');
  // toBe asks for the very same Left object, not an equal copy, and shows that the later 'b' is
  // ignored.
  expect(Either.lift([Either.right(1), 首个, Either.left('b')], () => 0)).toBe(首个);
  expect(Either.lift([Either.right(1), Either.right(2)], ([甲, 乙]) => 甲 + 乙)).toEqual(new Right(3));
  // An empty list holds no failure, so it counts as a success with an empty list.
  expect(seqArrayEitherFirstLeft([])).toEqual(new Right([]));
  expect(seqArrayEitherCollectRight([失败, 成功, 失败])).toEqual(new Right([1]));
  expect(seqArrayMaybeFirstNothing([])).toEqual(new Just([]));
  expect(seqArrayMaybeFirstNothing([new Just(1), new Nothing()])).toEqual(new Nothing());
  expect(seqArrayMaybeCollectJust([new Just(1), new Nothing()])).toEqual(new Just([1]));
  // A success with an empty list leaves nothing behind, while a failure still gives one element.
  expect(seqEitherArray(new Right([]))).toEqual([]);
  expect(seqEitherArray(new Left('x'))).toEqual([new Left('x')]);
  expect(seqMaybeArray(new Just([1, 2]))).toEqual([new Just(1), new Just(2)]);
});

test('任务：造好时不开始，同时跑，按原来的次序交出', async () => {
  const 完成次序: number[] = [];
  /** 各等别人先完成几个：一个一个地跑，就永远等不到。 */
  const 任务们 = [2, 1, 0].map(
    (几个) =>
      new Task(async () => {
        // Task 0 can finish at once, which lets task 1 finish and then task 2. setImmediate gives
        // the other tasks a chance to run between checks.
        while (完成次序.length < 几个) await new Promise(setImmediate);
        完成次序.push(几个);
        return 几个;
      }),
  );
  const 全部 = seqArrayTask(任务们).map((值们) => 值们.join());
  // Neither combining the tasks nor map has started any work; only run does.
  expect(完成次序).toEqual([]);
  expect(await 全部.run()).toBe('2,1,0');
  expect(完成次序).toEqual([0, 1, 2]);
  expect(await seqEitherTask(new Right(Task.pure(1))).run()).toEqual(new Right(1));
  expect(await seqMaybeTask(new Nothing()).run()).toEqual(new Nothing());
  // The function throws before it returns a promise; because run is async, the caller still sees a
  // rejection.
  const 同步抛错 = new Task<number>(() => {
    throw new Error('坏了');
  });
  await expect(同步抛错.map(加一).run()).rejects.toThrow('坏了');
});

test('懒值只算一次，0 也算算过了', () => {
  const 计算 = vi.fn(() => 0);
  const 懒值 = new LazyDeferValue(计算);
  const 更懒 = 懒值.map(加一);
  expect(计算).not.toHaveBeenCalled();
  // 更懒 reads through 懒值 and so shares its stored 0: four reads cost one calculation.
  expect([懒值.run(), 懒值.run(), 更懒.run(), 更懒.run()]).toEqual([0, 0, 1, 1]);
  expect(计算).toHaveBeenCalledTimes(1);
  expect(new LazyForceValue(1).map(加一).run()).toBe(2);
});
