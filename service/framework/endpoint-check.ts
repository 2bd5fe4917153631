/*
 * Runs scripted steps around an endpoint call and checks the reply against the schema the endpoint
 * declares for the expected outcome. A step that throws ends the run, and the steps after it are
 * skipped.
 */
import type { 接口 } from './interface';
import { 隐藏敏感值 } from './redact';

type 过程 = () => Promise<void>;

/** 照剧本调用一个接口，看它的回答是否合乎自己声明的形式。 */
export class 接口测试 {
  private readonly 接口: 接口;
  private readonly 预期结果: '成功' | '失败';
  private readonly 前置过程: 过程;
  private readonly 中置过程: () => Promise<unknown>;
  private readonly 后置过程: (回答: unknown, 原始回答: unknown) => Promise<void>;

  constructor(
    接口: 接口,
    预期结果: '成功' | '失败',
    前置过程: 过程,
    中置过程: () => Promise<unknown>,
    后置过程: (回答: unknown, 原始回答: unknown) => Promise<void>,
  ) {
    this.接口 = 接口;
    this.预期结果 = 预期结果;
    this.前置过程 = 前置过程;
    this.中置过程 = 中置过程;
    this.后置过程 = 后置过程;
  }

  async 运行(): Promise<void> {
    await this.前置过程();
    const 回答 = await this.中置过程();
    // Printed before the check, so a reply that fails it can still be seen, with sensitive values
    // hidden.
    console.log('接口: %o, 实际结果: %o', this.接口.获得路径(), 隐藏敏感值(回答));
    const 返回器 = this.接口.获得接口返回器();
    const 形式 = this.预期结果 === '成功' ? 返回器.获得接口正确形式() : 返回器.获得接口错误形式();
    const 校验 = await 形式.safeParseAsync(回答);
    if (!校验.success) throw new Error(`无法通过${this.预期结果}结果验证`);
    // The checked value may differ from the raw one, for example when the schema drops unknown
    // keys, so both are passed.
    await this.后置过程(校验.data, 回答);
  }
}

export class 接口逻辑测试 {
  private readonly 前置过程: 过程;
  private readonly 后置过程: 过程;

  constructor(前置过程: 过程, 后置过程: 过程) {
    this.前置过程 = 前置过程;
    this.后置过程 = 后置过程;
  }

  async 运行(): Promise<void> {
    await this.前置过程();
    await this.后置过程();
  }
}
