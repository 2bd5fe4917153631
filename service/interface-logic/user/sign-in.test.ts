import { expect, test, vi } from 'vitest';

const 比较 = vi.hoisted(() => vi.fn());
vi.mock('bcryptjs', async (原来的) => {
  const 库 = await 原来的<typeof import('bcryptjs')>();
  return { ...库, compare: 比较.mockImplementation(库.compare) };
});

import { 创建文件数据库适配器 } from '../../../dev/remote/database';
import { 准备数据库 } from '../../app/database';
import { 默认请求附加参数 } from '../../framework/request';
import { 全局数据库管理器 } from '../../global/global';
import { 设置宿主 } from '../../global/host';
import { 创建账号, 生成密码哈希 } from './account';
import { 密码登录 } from './sign-in';

test('名字有没有、密码长短，都一样比一次，一样费时', async () => {
  const 创建数据库适配器 = () => 创建文件数据库适配器(':memory:');
  设置宿主({ 签名密钥: '只在测试里用的签名密钥，够长', 创建数据库适配器 });
  await 准备数据库();
  await 创建账号(全局数据库管理器, { name: 'somebody', 密码: 'right-password', 是管理员: false });
  const 登录 = async (userName: string, userPassword: string) => {
    比较.mockClear();
    const 参数 = { json: { userName, userPassword }, signJwt: async () => '令牌', 数据库: 全局数据库管理器 };
    const 结果 = await 密码登录.调用(参数, {} as never, 默认请求附加参数);
    return [结果.getValue(), 比较.mock.calls.map(([, 哈希]) => 哈希.slice(0, 7))];
  };
  const 费时 = [(await 生成密码哈希('x')).slice(0, 7)];
  const 不行 = '用户不存在或密码错误';
  expect(await 登录('somebody', 'right-password')).toEqual([{ token: '令牌' }, 费时]);
  expect(await 登录('somebody', 'wrong-password')).toEqual([不行, 费时]);
  expect(await 登录('nobody', 'right-password')).toEqual([不行, 费时]);
  expect(await 登录('somebody', '长'.repeat(30))).toEqual([不行, 费时]);
});
