/*
 * Runs the shared interface scenarios in a real browser against the worker-backed service, then
 * checks failures and resets. 本地路 adapts page messages to the client those scenarios expect, while
 * a second database connection prepares or inspects data behind the service's back. The database
 * is reset before anything runs.
 */
import { beforeAll, expect, test } from 'vitest';
import { 走一遍所有接口 } from '../../tests/both-roads';
import { 失败, type 客户端, 成功 } from '../../tests/both-roads/client';
import { 新用户 } from '../../tests/both-roads/new-user';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import type { 纯前端命令 } from '../../web/toolkit/contracts/worker-messages';
import { 使用纯前端数据库锁, 请求纯前端Worker响应, 请求纯前端命令 } from '../../web/toolkit/request/local-road';
import { 数据库管理器 } from '../model/database/manager';
import { 创建浏览器sqlite数据库适配器, 数据库文件名 } from './sqlite-adapter';

const 照办 = (命令: 纯前端命令) => expect(请求纯前端命令(命令)).resolves.toEqual({ status: 'success', data: {} });

const 线程地址 = new URL('/worker-assets/local-sqlite-worker.js', document.baseURI);
/** 一直开着同一个文件，像另一个标签页。 */
const 另一个连接 = new 数据库管理器(() => 创建浏览器sqlite数据库适配器(数据库文件名(环境变量.DB_PATH), 线程地址));

const 本地路: 客户端 = {
  // Requests run under the same lock the page uses, so they do not overlap with direct writes from
  // the other connection in 放入文件.
  请求: (path, 正文, 令牌) =>
    使用纯前端数据库锁(async () => {
      const { status, body } = await 请求纯前端Worker响应({
        path,
        method: 'POST',
        headers: 令牌 ? { authorization: `Bearer ${令牌}` } : {},
        body: typeof 正文 === 'string' ? 正文 : JSON.stringify(正文),
      });
      // Bodies of 404 and 500 answers are compared as raw text; the rest are parsed as JSON.
      return { 状态: status, 正文: status === 404 || status === 500 ? body : JSON.parse(body) };
    }),
  重设管理员密码: (password) => 照办({ command: 'reset-admin-password', password }),
  放入文件: (user_id, 编号们) =>
    使用纯前端数据库锁(async () => {
      const 行们 = 编号们.map((id) => ({ id, user_id, extension: 'jpg' }));
      await 另一个连接.获得句柄().insertInto('vorbel_file').values(行们).execute();
    }),
};

beforeAll(async () => {
  await 照办({ command: 'reset-database' });
  // Vitest runs the returned function as teardown, after the tests.
  return () => 另一个连接.关闭();
});

走一遍所有接口(本地路);

test('出了意外、不认识的命令也都有回答；别处开着文件时照样重置', async () => {
  const { token } = await 新用户(本地路, 'leaving');
  // Removing the configuration rows makes the next registration query fail inside the service.
  await 另一个连接.获得句柄().deleteFrom('system_config').execute();
  const 问注册开关 = () => 本地路.请求('/api/system/get-enable-registration', {});
  await expect(问注册开关()).resolves.toEqual({ 状态: 500, 正文: 'Internal Server Error' });
  const 坏命令们: [object, string][] = [
    [{ command: 'drop' }, '不支持的命令'],
    [{ command: 'reset-admin-password', password: '短' }, '密码过短'],
  ];
  for (const [命令, data] of 坏命令们) {
    // The cast lets an unknown command through the type check, so the worker's own refusal is
    // exercised.
    await expect(请求纯前端命令(命令 as 纯前端命令)).resolves.toEqual({ status: 'fail', data });
  }

  // The second connection is still open here, so the reset must work despite it.
  await 照办({ command: 'reset-database' });
  await expect(问注册开关()).resolves.toEqual(成功({ enable_register: true }));
  // The token was issued before the reset, so it must no longer log anyone in.
  await expect(本地路.请求('/api/project/vorbel/me', {}, token)).resolves.toEqual(失败('未登录'));
  // Only the default account exists again, with no password set, and the old connection can read
  // it.
  await expect(另一个连接.获得句柄().selectFrom('user').select(['name', 'pwd']).execute()).resolves.toEqual([
    { name: 'admin', pwd: null },
  ]);
});
