import { beforeAll, expect, test } from 'vitest';
import { type 客户端, 核对注册和登录, 核对管理 } from '../../tests/both-roads/accounts';
import * as 第一页 from '../../web/toolkit/request/local-road';

type 页面 = typeof 第一页;

const 创建客户端 = ({ 使用纯前端数据库锁, 请求纯前端Worker响应, 请求纯前端命令 }: 页面): 客户端 => ({
  请求: (path, 正文, 令牌) =>
    使用纯前端数据库锁(async () => {
      const { status, body } = await 请求纯前端Worker响应({
        path,
        method: 'POST',
        headers: 令牌 ? { authorization: `Bearer ${令牌}` } : {},
        body: typeof 正文 === 'string' ? 正文 : JSON.stringify(正文),
      });
      return { 状态: status, 正文: body === '' ? '' : JSON.parse(body) };
    }),
  async 重设管理员密码(password) {
    await expect(请求纯前端命令({ command: 'reset-admin-password', password })).resolves.toMatchObject({
      status: 'success',
    });
  },
});

const 第一人 = 创建客户端(第一页);

beforeAll(async () => {
  await expect(第一页.请求纯前端命令({ command: 'reset-database' })).resolves.toMatchObject({ status: 'success' });
});

test('注册、登录和登录检查', () => 核对注册和登录(第一人));

test('系统和账号的管理', () => 核对管理(第一人));

test('两个页面同时注册，线程重启后账号都在，令牌也还认', async () => {
  // 带上不同的查询，就是另一份模块，有自己的线程。
  const 地址 = new URL('../../web/toolkit/request/local-road.ts?second', import.meta.url).href;
  const 第二页: 页面 = await import(/* @vite-ignore */ 地址);
  expect(第二页.终止纯前端Worker).not.toBe(第一页.终止纯前端Worker);
  const 两页 = [第一人, 创建客户端(第二页)];
  const 注册 = (序号: number) => {
    const 账号 = { userName: `小豆${序号}号来了`, userPassword: 'six-or-more' };
    return 两页[序号 % 2]?.请求('/api/project/register', 账号);
  };
  const 回答们 = await Promise.all(Array.from({ length: 10 }, (_, 序号) => 注册(序号)));
  expect(回答们.map((回答) => 回答?.正文)).toEqual(Array(10).fill({ status: 'success', data: {} }));

  const 登录 = await 第一人.请求('/api/project/login', { userName: '小豆7号来了', userPassword: 'six-or-more' });
  const { token } = (登录.正文 as { data: { token: string } }).data;
  第一页.终止纯前端Worker();
  第二页.终止纯前端Worker();
  await expect(第一人.请求('/api/project/is-login', {}, token)).resolves.toEqual({
    状态: 200,
    正文: { status: 'success', data: { isLogin: true } },
  });
});

test('没有的路径答 404，之后照常', async () => {
  await expect(第一人.请求('/api/project/is-login/', {})).resolves.toEqual({ 状态: 404, 正文: '' });
});
