import type { Reporter, TestModule } from 'vitest/node';

/** 最后一行给机器看：通过、失败和跳过的个数。 */
export default class 测试小结 implements Reporter {
  onTestRunEnd(模块们: readonly TestModule[]): void {
    const 计数 = { passed: 0, failed: 0, skipped: 0, pending: 0 };
    for (const 模块 of 模块们) for (const 测试 of 模块.children.allTests()) 计数[测试.result().state] += 1;
    console.log(`\n${计数.passed} passed, ${计数.failed} failed, ${计数.skipped + 计数.pending} skipped`);
  }
}
