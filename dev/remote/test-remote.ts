/*
 * Gives a test file its own server and temporary data folder through Vitest hooks, plus a helper
 * that posts to it and unwraps data.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll } from 'vitest';
import { 启动替身, type 替身 } from './start';

/** 给这个测试文件起一个自己的替身，测完连数据一起撤掉。 */
export function 准备替身(选项: Parameters<typeof 启动替身>[0] = {}) {
  const 数据目录 = mkdtempSync(join(tmpdir(), 'mirvo-remote-'));
  let 服务: 替身;
  beforeAll(async () => {
    // Port 0 lets the system choose a free port; coming after the options, it overrides theirs.
    服务 = await 启动替身({ ...选项, 数据目录, 端口: 0 });
  }, 120_000);
  afterAll(async () => {
    await 服务.关闭();
    rmSync(数据目录, { recursive: true });
  });

  // biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由断言来查。
  async function 发(路径: string, 正文: object, 令牌 = ''): Promise<any> {
    const 是表单 = 正文 instanceof FormData;
    // For a form, fetch must set the content type itself, because it includes the boundary.
    const headers = { ...(!是表单 && { 'Content-Type': 'application/json' }), authorization: `Bearer ${令牌}` };
    const body = 是表单 ? 正文 : JSON.stringify(正文);
    const 回应 = await fetch(`${服务.来源}/api/${路径}`, { method: 'POST', headers, body });
    return ((await 回应.json()) as { data: unknown }).data;
  }
  // 来源 is a function because the server exists only once beforeAll has run.
  return { 发, 来源: () => 服务.来源 };
}
