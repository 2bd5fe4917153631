/*
 * The first test sets up a host with an in-memory database and checks availability before and
 * after the tables are prepared. The second calls the log callback directly and reads back what
 * the store keeps.
 */
import { expect, test } from 'vitest';
import { 创建文件数据库适配器 } from '../../dev/remote/database';
import { 准备数据库 } from '../app/database';
import { syncLogCallBack, 日志模型实例, 检查数据库是否可用 } from './global';
import { 设置宿主 } from './host';

test('缺密钥的宿主说明原因；没有表的数据库说明怎么办', async () => {
  const 创建数据库适配器 = () => 创建文件数据库适配器(':memory:');
  expect(() => 设置宿主({ 签名密钥: '', 创建数据库适配器 })).toThrow('缺少登录令牌的签名密钥');
  设置宿主({ 签名密钥: '只在测试里用的签名密钥，够长', 创建数据库适配器 });
  await expect(检查数据库是否可用()).rejects.toThrow(/^数据库未就绪.+\n.+\n.+\n底层错误详情: .*no such table/);
  await 准备数据库();
  await expect(检查数据库是否可用()).resolves.toBeUndefined();
});

test('日志只留最近 1000 条，会没完没了的那种不记', async () => {
  await syncLogCallBack('trace', 'a', '测试里的细节');
  await syncLogCallBack('error', 'a', '出错：WebSocket 未打开，无法发送消息');
  expect(日志模型实例.获得日志列表()).toEqual([]);
  // Counting from 0 to 1000 writes 1001 entries, one over the limit, so entry 0 drops out and the
  // list begins with 1.
  for (let 序号 = 0; 序号 <= 1000; 序号++) await syncLogCallBack('warn', 'a:b', String(序号));
  const 列表 = 日志模型实例.获得日志列表();
  expect(列表).toHaveLength(1000);
  expect(列表[0]?.消息).toBe('[warn] [a:b] 1');
});
