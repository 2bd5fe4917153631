/** 结果当作值来传：Left 是失败，Right 是成功，谁都不必靠异常说话。 */
export abstract class Either<out L, out R> {
  static left<const L>(值: L): Either<L, never> {
    return new Left(值);
  }

  static right<R>(值: R): Either<never, R> {
    return new Right(值);
  }

  static pure<R>(值: R): Either<never, R> {
    return new Right(值);
  }

  /** 全部成功才调用函数；否则原样给出最前面的失败。 */
  static lift<const 列表 extends readonly Either<unknown, unknown>[], R>(
    列表: 列表,
    函数: (值们: 右值们<列表>) => R,
  ): Either<左值<列表[number]>, R> {
    const 全部 = seqArrayEitherFirstLeft(列表 as readonly Either<左值<列表[number]>, unknown>[]);
    return 全部.isLeft() ? 全部 : 全部.map((值们) => 函数(值们 as 右值们<列表>));
  }

  abstract map<T>(函数: (值: R) => T): Either<L, T>;
  abstract mapLeft<const T>(函数: (值: L) => T): Either<T, R>;
  abstract bind<L2, R2>(函数: (值: R) => Either<L2, R2>): Either<L | L2, R2>;
  abstract isLeft(): this is Left<L>;
  abstract isRight(): this is Right<R>;
  abstract getValue(): L | R;
  abstract getTag(): 'Left' | 'Right';
  abstract assertLeft(): Left<L>;
  abstract assertRight(): Right<R>;
  abstract match<A, B>(失败时: (值: L) => A, 成功时: (值: R) => B): A | B;
  abstract mplus<L2, R2>(另一个: Either<L2, R2>): Either<L2, R | R2>;
  abstract toMaybe(): Maybe<R>;
  /** 失败时抛出失败值本身。 */
  abstract try(): R;
  /** 失败时抛出以失败值为文字的错误。 */
  abstract tryAndWrap(): R;
}

export type 左值<E> = E extends Either<infer L, unknown> ? L : never;
export type 右值<E> = E extends Either<unknown, infer R> ? R : never;
type 右值们<列表 extends readonly unknown[]> = { -readonly [序号 in keyof 列表]: 右值<列表[序号]> };

const 断言失败 = (): never => {
  throw new Error('断言失败');
};

export class Left<const out L> extends Either<L, never> {
  readonly 值: L;

  constructor(值: L) {
    super();
    this.值 = 值;
  }

  override map(): Left<L> {
    return new Left(this.值);
  }

  override mapLeft<const T>(函数: (值: L) => T): Left<T> {
    return new Left(函数(this.值));
  }

  override bind(): Left<L> {
    return new Left(this.值);
  }

  override isLeft(): this is Left<L> {
    return true;
  }

  override isRight(): this is never {
    return false;
  }

  getLeft(): L {
    return this.值;
  }

  override getValue(): L {
    return this.值;
  }

  override getTag(): 'Left' {
    return 'Left';
  }

  override assertLeft(): this {
    return this;
  }

  override assertRight(): never {
    return 断言失败();
  }

  override match<A>(失败时: (值: L) => A): A {
    return 失败时(this.值);
  }

  override mplus<L2, R2>(另一个: Either<L2, R2>): Either<L2, R2> {
    return 另一个;
  }

  override toMaybe(): Maybe<never> {
    return new Nothing();
  }

  override try(): never {
    throw this.值;
  }

  override tryAndWrap(): never {
    throw new Error(String(this.值));
  }
}

export class Right<out R> extends Either<never, R> {
  readonly 值: R;

  constructor(值: R) {
    super();
    this.值 = 值;
  }

  override map<T>(函数: (值: R) => T): Right<T> {
    return new Right(函数(this.值));
  }

  override mapLeft(): Right<R> {
    return new Right(this.值);
  }

  override bind<L2, R2>(函数: (值: R) => Either<L2, R2>): Either<L2, R2> {
    return 函数(this.值);
  }

  override isLeft(): this is never {
    return false;
  }

  override isRight(): this is Right<R> {
    return true;
  }

  getRight(): R {
    return this.值;
  }

  override getValue(): R {
    return this.值;
  }

  override getTag(): 'Right' {
    return 'Right';
  }

  override assertLeft(): never {
    return 断言失败();
  }

  override assertRight(): this {
    return this;
  }

  override match<A, B>(_失败时: (值: never) => A, 成功时: (值: R) => B): B {
    return 成功时(this.值);
  }

  override mplus(): this {
    return this;
  }

  override toMaybe(): Maybe<R> {
    return new Just(this.值);
  }

  override try(): R {
    return this.值;
  }

  override tryAndWrap(): R {
    return this.值;
  }
}

export abstract class Maybe<out T> {
  static nothing(): Maybe<never> {
    return new Nothing();
  }

  static just<T>(值: T): Maybe<T> {
    return new Just(值);
  }

  static pure<T>(值: T): Maybe<T> {
    return new Just(值);
  }

  abstract map<U>(函数: (值: T) => U): Maybe<U>;
  abstract bind<U>(函数: (值: T) => Maybe<U>): Maybe<U>;
  abstract isJust(): this is Just<T>;
  abstract isNothing(): this is Nothing;
  abstract assertJust(): Just<T>;
  abstract assertNothing(): Nothing;
  abstract getJustOrNull(): T | null;
  abstract match<A, B>(没有时: () => A, 有时: (值: T) => B): A | B;
  abstract mplus<U>(另一个: Maybe<U>): Maybe<T | U>;
}

export class Just<out T> extends Maybe<T> {
  readonly 值: T;

  constructor(值: T) {
    super();
    this.值 = 值;
  }

  override map<U>(函数: (值: T) => U): Just<U> {
    return new Just(函数(this.值));
  }

  override bind<U>(函数: (值: T) => Maybe<U>): Maybe<U> {
    return 函数(this.值);
  }

  override isJust(): this is Just<T> {
    return true;
  }

  override isNothing(): this is never {
    return false;
  }

  override assertJust(): this {
    return this;
  }

  override assertNothing(): never {
    return 断言失败();
  }

  getJust(): T {
    return this.值;
  }

  override getJustOrNull(): T {
    return this.值;
  }

  override match<A, B>(_没有时: () => A, 有时: (值: T) => B): B {
    return 有时(this.值);
  }

  override mplus(): this {
    return this;
  }
}

export class Nothing extends Maybe<never> {
  override map(): Nothing {
    return new Nothing();
  }

  override bind(): Nothing {
    return new Nothing();
  }

  override isJust(): this is never {
    return false;
  }

  override isNothing(): this is Nothing {
    return true;
  }

  override assertJust(): never {
    return 断言失败();
  }

  override assertNothing(): this {
    return this;
  }

  override getJustOrNull(): null {
    return null;
  }

  override match<A>(没有时: () => A): A {
    return 没有时();
  }

  override mplus<U>(另一个: Maybe<U>): Maybe<U> {
    return 另一个;
  }
}

/** 还没开始的异步工作；每次 run 都重新做一遍。 */
export class Task<out T> {
  private readonly 工作: () => Promise<T>;

  constructor(工作: () => Promise<T>) {
    this.工作 = 工作;
  }

  static pure<T>(值: T): Task<T> {
    return new Task(async () => 值);
  }

  async run(): Promise<T> {
    return this.工作();
  }

  map<U>(函数: (值: T) => U): Task<U> {
    return new Task(async () => 函数(await this.run()));
  }
}

export const TaskDo = <T>(工作: () => Promise<T>): Task<T> => new Task(工作);

export abstract class Lazy<out T> {
  abstract run(): T;
  abstract map<U>(函数: (值: T) => U): Lazy<U>;
}

export class LazyDeferValue<out T> extends Lazy<T> {
  private readonly value: () => T;
  /** 装在盒子里，0、false 和空值也算算过了。 */
  private cache: { 值: T } | undefined;

  constructor(value: () => T) {
    super();
    this.value = value;
  }

  override run(): T {
    this.cache ??= { 值: this.value() };
    return this.cache.值;
  }

  override map<U>(函数: (值: T) => U): LazyDeferValue<U> {
    return new LazyDeferValue(() => 函数(this.run()));
  }
}

export class LazyForceValue<out T> extends Lazy<T> {
  private readonly value: T;

  constructor(value: T) {
    super();
    this.value = value;
  }

  override run(): T {
    return this.value;
  }

  override map<U>(函数: (值: T) => U): LazyForceValue<U> {
    return new LazyForceValue(函数(this.value));
  }
}

/** 同时开始，按原来的顺序交出结果；一个失败就整体失败，其余照常跑完。 */
export const seqArrayTask = <T>(任务们: readonly Task<T>[]): Task<T[]> =>
  new Task(() => Promise.all(任务们.map((任务) => 任务.run())));

export const seqEitherTask = <L, R>(结果: Either<L, Task<R>>): Task<Either<L, R>> =>
  结果.match(
    (值) => Task.pure<Either<L, R>>(new Left(值)),
    (任务) => 任务.map<Either<L, R>>((值) => new Right(值)),
  );

export const seqEitherArray = <L, R>(结果: Either<L, readonly R[]>): Either<L, R>[] =>
  结果.match<Either<L, R>[], Either<L, R>[]>(
    (值) => [new Left(值)],
    (列表) => 列表.map((值) => new Right(值)),
  );

export function seqArrayEitherFirstLeft<L, R>(结果们: readonly Either<L, R>[]): Either<L, R[]> {
  const 值们: R[] = [];
  for (const 结果 of 结果们) {
    if (结果.isLeft()) return 结果.assertLeft();
    值们.push(结果.assertRight().getRight());
  }
  return new Right(值们);
}

export const seqArrayEitherCollectRight = <L, R>(结果们: readonly Either<L, R>[]): Either<L, R[]> =>
  new Right(
    结果们.flatMap((结果) =>
      结果.match<R[], R[]>(
        () => [],
        (值) => [值],
      ),
    ),
  );

export const seqArrayMaybeFirstNothing = <T>(列表: readonly Maybe<T>[]): Maybe<T[]> =>
  列表.some((项) => 项.isNothing()) ? new Nothing() : seqArrayMaybeCollectJust(列表);

export const seqArrayMaybeCollectJust = <T>(列表: readonly Maybe<T>[]): Maybe<T[]> =>
  new Just(
    列表.flatMap((项) =>
      项.match<T[], T[]>(
        () => [],
        (值) => [值],
      ),
    ),
  );

export const seqMaybeArray = <T>(可能: Maybe<readonly T[]>): Maybe<T>[] =>
  可能.match<Maybe<T>[], Maybe<T>[]>(
    () => [new Nothing()],
    (列表) => 列表.map((值) => new Just(值)),
  );

export const seqMaybeTask = <T>(可能: Maybe<Task<T>>): Task<Maybe<T>> =>
  可能.match(
    () => Task.pure<Maybe<T>>(new Nothing()),
    (任务) => 任务.map<Maybe<T>>((值) => new Just(值)),
  );
