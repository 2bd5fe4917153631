/*
 * Runs the shared document and account checks over HTTP against a server with an in-memory
 * database. Requests go through 网络客户端, while 放入文件 writes file rows straight into the database that
 * the server uses.
 */
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { 创建文件数据库适配器 } from '../../dev/remote/database';
import type { 客户端 } from '../../tests/both-roads/accounts';
import { type 建文件, 核对别人碰不到, 核对十个集合, 核对改写规则 } from '../../tests/both-roads/documents';
import { 核对打卡和聊天动作, 核对账号接口 } from '../../tests/both-roads/me';
import { 新用户 } from '../../tests/both-roads/new-user';
import { 准备数据库 } from '../app/database';
import { 服务器 } from '../framework/host/server';
import { 全局数据库管理器 } from '../global/global';
import { 设置宿主 } from '../global/host';
import { 本地接口列表 } from '.';

const 主机 = new 服务器({ 接口们: 本地接口列表, 端口: 0 });
let 来源 = '';

beforeAll(async () => {
  // The host settings come first because they supply the function that creates the database
  // adapter.
  设置宿主({ 签名密钥: '只在测试里用的签名密钥，够长', 创建数据库适配器: () => 创建文件数据库适配器(':memory:') });
  await 准备数据库();
  const { server } = await 主机.run();
  来源 = `http://localhost:${(server.address() as AddressInfo).port}`;
});

afterAll(async () => {
  await 主机.close();
  await 全局数据库管理器.关闭();
});

const 网络客户端: 客户端 = {
  async 请求(路径, 正文, 令牌) {
    const 响应 = await fetch(来源 + 路径, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(令牌 ? { authorization: `Bearer ${令牌}` } : {}) },
      body: JSON.stringify(正文),
    });
    const 文本 = await 响应.text();
    // Only a successful answer is parsed; an error body stays plain text and can't make the client
    // throw.
    return { 状态: 响应.status, 正文: 响应.ok ? JSON.parse(文本) : 文本 };
  },
  // Does nothing here; it is present to satisfy the 客户端 type.
  重设管理员密码: async () => {},
};

const 放入文件: 建文件 = async (user_id, 编号们) => {
  const 行们 = 编号们.map((id) => ({ id, user_id, extension: 'jpg' }));
  // Inserts rows only, with no picture behind them; that is enough for documents that refer to a
  // file id.
  await 全局数据库管理器.获得句柄().insertInto('vorbel_file').values(行们).execute();
};

test('十个集合照页面写的样子写进去，读出来一样', () => 核对十个集合(网络客户端, 放入文件));

test('别人的文档读不到、改不了、删不掉', () => 核对别人碰不到(网络客户端));

test('重发、缺项、半途失败都不丢东西', () => 核对改写规则(网络客户端, 放入文件));

test('账号接口', () => 核对账号接口(网络客户端));

test('打卡和聊天动作', () => 核对打卡和聊天动作(网络客户端));

test('对话里的照片后来删掉了，对话还能接着存', async () => {
  const 我 = await 新用户(网络客户端, 'removed-photo');
  const imageId = crypto.randomUUID();
  await 放入文件(我.userId, [imageId]);
  // Both saves use set with the same documentId, so the second rewrites the first conversation.
  const 对话 = { operation: 'set', collection: 'user_chat_conversations', documentId: 'c' };
  await 我.请求({ ...对话, data: { messages: [{ content: '看', imageId }] } });
  // Deleted directly in the database, so the saved conversation still mentions imageId.
  await 全局数据库管理器.获得句柄().deleteFrom('vorbel_file').where('id', '=', imageId).execute();
  // The lost imageId is sent again beside a new message; the save must go through and count both,
  // hence messageCount 2.
  await 我.请求({ ...对话, data: { messages: [{ content: '看', imageId }, { content: '好了吗' }] } });
  await expect(我.读('user_chat_conversations')).resolves.toMatchObject([{ messageCount: 2 }]);
});
