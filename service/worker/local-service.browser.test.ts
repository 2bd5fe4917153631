import { beforeAll, expect, test } from 'vitest';
import { type 客户端, 核对注册和登录, 核对管理 } from '../../tests/both-roads/accounts';
import { type 建文件, 核对别人碰不到, 核对十个集合, 核对改写规则 } from '../../tests/both-roads/documents';
import { 核对打卡和聊天动作, 核对账号接口 } from '../../tests/both-roads/me';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import * as 第一页 from '../../web/toolkit/request/local-road';
import { 数据库管理器 } from '../model/database/manager';
import { 创建浏览器sqlite数据库适配器, 数据库文件名 } from './sqlite-adapter';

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

/** 页面里没有上传，照片的行从另一个连接放进同一个文件。 */
const 放入文件: 建文件 = (user_id, 编号们) =>
  第一页.使用纯前端数据库锁(async () => {
    const 线程地址 = new URL('/worker-assets/local-sqlite-worker.js', document.baseURI);
    const 管理器 = new 数据库管理器(() => 创建浏览器sqlite数据库适配器(数据库文件名(环境变量.DB_PATH), 线程地址));
    const 行们 = 编号们.map((id) => ({ id, user_id, extension: 'jpg' }));
    await 管理器.获得句柄().insertInto('vorbel_file').values(行们).execute();
    await 管理器.关闭();
  });

test('十个集合照页面写的样子写进去，读出来一样', () => 核对十个集合(第一人, 放入文件));

test('别人的文档读不到、改不了、删不掉', () => 核对别人碰不到(第一人));

test('重发、缺项、半途失败都不丢东西', () => 核对改写规则(第一人, 放入文件));

test('账号接口', () => 核对账号接口(第一人));

test('打卡和聊天动作', () => 核对打卡和聊天动作(第一人));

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
