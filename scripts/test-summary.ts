/*
 * Notes, as each test finishes, those that passed despite recorded errors, then prints them
 * together with the final counts when the run ends.
 */
import type { Reporter, TestCase, TestModule } from 'vitest/node';

/** 最后一行给机器看：通过、失败和跳过的个数。前面先说清哪些靠第二次机会才通过，头一次错在哪里。 */
export default class 测试小结 implements Reporter {
  private readonly 重试过的: string[] = [];

  onTestCaseResult(测试: TestCase): void {
    const { state, errors = [] } = 测试.result();
    // Errors on a passed test come from an earlier attempt that failed; clean passes and final
    // failures both stop here.
    if (state !== 'passed' || errors.length === 0) return;
    const 哪里 = errors[0]?.stacks?.[0];
    const 位置 = 哪里 && `${哪里.file}:${哪里.line}`;
    this.重试过的.push(`${测试.module.relativeModuleId} > ${测试.fullName}\n  ${位置}\n  ${errors[0]?.message}`);
  }

  onTestRunEnd(模块们: readonly TestModule[]): void {
    const 计数 = { passed: 0, failed: 0, skipped: 0, pending: 0 };
    // Tests that had no result when the run ended stay pending, and the last line adds them to the
    // skipped ones.
    for (const 模块 of 模块们) for (const 测试 of 模块.children.allTests()) 计数[测试.result().state] += 1;
    if (this.重试过的.length > 0) console.log(`\nPassed only when run again:\n${this.重试过的.join('\n')}`);
    console.log(`\n${计数.passed} passed, ${计数.failed} failed, ${计数.skipped + 计数.pending} skipped`);
  }
}
