/*
 * Gives a check its own logged-in user, with helpers that send document requests under that user's
 * token and differ in the answer they insist on.
 */
import { expect } from 'vitest';
import type { JSON对象 } from '../../web/toolkit/contracts/envelope';
import type { 客户端 } from './client';

export const 文档路径 = '/api/project/vorbel/database';

type 结果 = { data: JSON对象[]; id?: string; updated?: number; deleted?: number };

/** 注册并登录；已有的账号直接登录。 */
export async function 新用户(客户端: 客户端, userName: string) {
  const 账号 = { userName, userPassword: 'six-or-more' };
  // This answer is not checked, so a name that is already registered simply goes on to the login.
  await 客户端.请求('/api/project/register', 账号);
  const { 正文 } = await 客户端.请求('/api/project/login', 账号);
  const { token } = (正文 as { data: { token: string } }).data;
  // The user id is read from the token's middle part, decoded as base64 JSON.
  const { userId } = JSON.parse(atob(token.split('.')[1] ?? '')) as { userId: string };
  const 请求 = async (正文: object): Promise<结果> => {
    const 回答 = await 客户端.请求(文档路径, 正文, token);
    expect(回答, JSON.stringify(正文)).toMatchObject({ 状态: 200, 正文: { status: 'success' } });
    return (回答.正文 as { data: 结果 }).data;
  };
  return {
    userId,
    token,
    请求,
    读: async (collection: string, 其余: object = {}) =>
      (await 请求({ operation: 'get', collection, filters: {}, limit: 100, skip: 0, ...其余 })).data,
    // A refusal still arrives with status 200; the `fail` in the body tells it apart.
    被拒: async (正文: object) =>
      expect(await 客户端.请求(文档路径, 正文, token), JSON.stringify(正文)).toEqual({
        状态: 200,
        正文: { status: 'fail', data: '请求无效' },
      }),
  };
}
