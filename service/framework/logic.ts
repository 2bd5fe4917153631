/*
 * Builds interface logic from steps that can be chained. A step lists plugins, whose merged
 * contributions become its 参数, and turns the upstream value into a Left (error) or Right (result).
 * 绑定 joins two pieces into a chain that is itself a 接口逻辑, so chains nest freely. The caller first
 * runs 计算插件结果 and then hands its Right value to 调用, which does not run plugins itself.
 */
import type { 拒绝, 插件, 插件结果, 插件项 } from './plugins/plugin';
import type { 响应, 请求, 请求附加参数 } from './request';
import { type Either, Right, Task, type 右值, type 左值 } from './result';

/**
 * 接口的一步，或接起来的几步。
 * 参数：插件们的贡献；上游：前一步的结果；错误和结果：这一步给出的两种可能。
 */
export abstract class 接口逻辑<参数 = never, 上游 = never, 错误 = unknown, 结果 = unknown> {
  /** 只给类型检查用：方法的参数查得松，有了它，接错上游的两步通不过编译。 */
  declare protected readonly 需要: (参数: 参数, 上游: 上游) => void;

  abstract 获得插件们(): readonly 插件项[];

  abstract 实现(参数: 参数, 上游: 上游, 附加参数: 请求附加参数): Promise<Either<错误, 结果>>;

  /** 链条的起点：上游的值原样往下传。 */
  static 空逻辑<上游 = object>(): 接口逻辑<unknown, 上游, never, 上游> {
    return 接口逻辑.构造([], async (_参数, 上游: 上游) => new Right(上游));
  }

  static 构造<const 插件们 extends readonly 插件项[], 上游, 返回 extends Either<unknown, unknown>>(
    插件们: 插件们,
    实现: (参数: 插件结果<插件们>, 上游: 上游, 附加参数: 请求附加参数) => Promise<返回>,
  ): 接口逻辑<插件结果<插件们>, 上游, 左值<返回>, 右值<返回>> {
    // The cast only splits the returned Either type into its error and result halves; the function
    // is passed on unchanged.
    return new 单步逻辑(插件们, 实现 as 步骤实现<插件结果<插件们>, 上游, 左值<返回>, 右值<返回>>);
  }

  绑定<参数2, 错误2, 结果2>(
    下一步: 接口逻辑<参数2, 结果, 错误2, 结果2>,
  ): 接口逻辑<参数 & 参数2, 上游, 错误 | 错误2, 结果2> {
    // Makes a new chain and changes neither part, so one step can be used in several chains.
    return new 逻辑链(this, 下一步);
  }

  /** 所有步骤的插件都先运行完；同一个插件列了几次也只运行一次。 */
  async 计算插件结果(请求: 请求, 响应: 响应, 附加参数: 请求附加参数): Promise<Either<拒绝, object>> {
    // Compares plugins by object identity, so two instances of the same class both run. The set
    // lasts for one call and covers only the logic it is called on.
    const 运行过 = new Set<插件<unknown>>();
    const 全部贡献 = {};
    for (const 项 of this.获得插件们()) {
      // A Task entry yields its plugin only when run, so the duplicate check has to come after
      // this.
      const 插件 = 项 instanceof Task ? await 项.run() : 项;
      if (运行过.has(插件)) continue;
      运行过.add(插件);
      const 贡献 = await 插件.运行(请求, 响应, 附加参数);
      // The first refusal ends the work: later plugins do not run, and contributions gathered so
      // far are dropped.
      if (贡献.isLeft()) return 贡献.assertLeft();
      // On equal keys the later plugin wins: { a: 1 } followed by { a: 2 } leaves a as 2.
      Object.assign(全部贡献, 贡献.assertRight().getRight());
    }
    return new Right(全部贡献);
  }

  调用(参数: 参数, 上游: 上游, 附加参数: 请求附加参数): Promise<Either<错误, 结果>> {
    return this.实现(参数, 上游, 附加参数);
  }

  /** 最后接上的那一步，好把它单独交给别的代码。 */
  获得最后接口(): 接口逻辑<never, never, 错误, 结果> {
    return this;
  }

  /** 接起来的每一步，好一步一步地走。 */
  获得各步(): readonly 接口逻辑Base[] {
    return [this as unknown as 接口逻辑Base];
  }
}

/** 任何一步，不问它要什么、给什么。 */
export type 接口逻辑Base = 接口逻辑;

type 步骤实现<参数, 上游, 错误, 结果> = (参数: 参数, 上游: 上游, 附加参数: 请求附加参数) => Promise<Either<错误, 结果>>;

class 单步逻辑<参数, 上游, 错误, 结果> extends 接口逻辑<参数, 上游, 错误, 结果> {
  private readonly 插件们: readonly 插件项[];
  private readonly 步骤: 步骤实现<参数, 上游, 错误, 结果>;

  constructor(插件们: readonly 插件项[], 步骤: 步骤实现<参数, 上游, 错误, 结果>) {
    super();
    this.插件们 = 插件们;
    this.步骤 = 步骤;
  }

  override 获得插件们(): readonly 插件项[] {
    return this.插件们;
  }

  override 实现(参数: 参数, 上游: 上游, 附加参数: 请求附加参数): Promise<Either<错误, 结果>> {
    return this.步骤(参数, 上游, 附加参数);
  }
}

/**
 * A chain of two parts, each of which may be a chain. Both receive the same merged parameters, and
 * only the upstream value changes between them.
 */
class 逻辑链<参数1, 参数2, 上游, 中间, 错误1, 错误2, 结果> extends 接口逻辑<参数1 & 参数2, 上游, 错误1 | 错误2, 结果> {
  private readonly 前面: 接口逻辑<参数1, 上游, 错误1, 中间>;
  private readonly 后面: 接口逻辑<参数2, 中间, 错误2, 结果>;

  constructor(前面: 接口逻辑<参数1, 上游, 错误1, 中间>, 后面: 接口逻辑<参数2, 中间, 错误2, 结果>) {
    super();
    this.前面 = 前面;
    this.后面 = 后面;
  }

  override 获得插件们(): readonly 插件项[] {
    // Front before back, so plugins run in the order in which the steps were bound.
    return [...this.前面.获得插件们(), ...this.后面.获得插件们()];
  }

  override async 实现(参数: 参数1 & 参数2, 上游: 上游, 附加参数: 请求附加参数): Promise<Either<错误1 | 错误2, 结果>> {
    const 中间 = await this.前面.调用(参数, 上游, 附加参数);
    // A Left skips the rest of the chain and becomes its outcome, so the later step never sees an
    // error as input.
    if (中间.isLeft()) return 中间.assertLeft();
    return this.后面.调用(参数, 中间.assertRight().getRight(), 附加参数);
  }

  override 获得最后接口(): 接口逻辑<never, never, 错误1 | 错误2, 结果> {
    return this.后面.获得最后接口();
  }

  override 获得各步(): readonly 接口逻辑Base[] {
    // Flattens nested chains: (A then B) then C gives [A, B, C], whichever way they were bound.
    return [...this.前面.获得各步(), ...this.后面.获得各步()];
  }
}
