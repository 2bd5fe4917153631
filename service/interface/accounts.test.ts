/*
 * Runs the shared account checks over HTTP against a server whose database is a file in a
 * temporary directory. The setup fills 来源 once the server listens, and 网络客户端 puts it in front of
 * each path. The tests share one server and one database, so changes made by one are there for the
 * next.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { 创建文件数据库适配器 } from '../../dev/remote/database';
import { type 客户端, 核对注册和登录, 核对管理 } from '../../tests/both-roads/accounts';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import { 准备数据库 } from '../app/database';
import { 服务器 } from '../framework/host/server';
import { 全局数据库管理器 } from '../global/global';
import { 设置宿主 } from '../global/host';
import { 重置管理员密码 } from '../interface-logic/user/account';
import { 本地接口列表 } from '.';

const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-accounts-'));
/**
 * Port 0 lets the system pick a free port; the real one is read from server.address() after run().
 */
const 主机 = new 服务器({ 接口们: 本地接口列表, 端口: 0 });
let 来源 = '';

beforeAll(async () => {
  设置宿主({
    签名密钥: '只在测试里用的签名密钥，够长',
    创建数据库适配器: () => 创建文件数据库适配器(join(目录, 'accounts.db')),
  });
  await 准备数据库();
  const { server } = await 主机.run();
  来源 = `http://localhost:${(server.address() as AddressInfo).port}`;
});

afterAll(async () => {
  // The server closes before the database it uses, and the directory goes last because the
  // database file lies in it.
  await 主机.close();
  await 全局数据库管理器.关闭();
  rmSync(目录, { recursive: true });
});

const 网络客户端: 客户端 = {
  async 请求(路径, 正文, 令牌) {
    const 响应 = await fetch(来源 + 路径, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(令牌 ? { authorization: `Bearer ${令牌}` } : {}) },
      body: typeof 正文 === 'string' ? 正文 : JSON.stringify(正文),
    });
    const 文本 = await 响应.text();
    // The content type decides, not the status: a JSON error is parsed too, and other answers stay
    // raw text.
    return { 状态: 响应.status, 正文: 响应.headers.get('content-type')?.includes('json') ? JSON.parse(文本) : 文本 };
  },
  async 重设管理员密码(密码) {
    (await 重置管理员密码(全局数据库管理器, 密码)).tryAndWrap();
  },
};

test('注册、登录和登录检查', () => 核对注册和登录(网络客户端));

test('系统和账号的管理', () => 核对管理(网络客户端));

test('本地模式里不用密码，就是默认的管理员', async () => {
  // The flag stays on after this test, so tests that need it off must come earlier.
  环境变量.LOCAL_MODE = true;
  for (const 路径 of ['/api/project/local-login', '/api/project/vorbel/auth/local-login']) {
    const { 正文 } = await 网络客户端.请求(路径, {});
    const { token } = (正文 as { data: { token: string } }).data;
    await expect(网络客户端.请求('/api/user/get-user-info', {}, token)).resolves.toMatchObject({
      正文: { data: { name: 'admin', is_admin: true } },
    });
  }
});
