import * as z from 'zod';
import type { 没有多余, 要存的成员 } from '../../../toolkit/contracts/stored/documents';
import { type 用户档案, 用户档案模式 } from '../../../toolkit/contracts/stored/profile';
import { 改写文档, type 改写结果, 用令牌问, 读取集合, type 问法 } from './document-store';
import { 同步绒豆名字 } from './mascot-name';
import { 改缓存, 离线读缓存读取 } from './read-cache';

export { type 用户档案, 用户档案模式 } from '../../../toolkit/contracts/stored/profile';

export function 读取用户档案(): Promise<用户档案 | null> {
  return 离线读缓存读取({
    接口: 'user_profiles',
    校验: 用户档案模式.nullable(),
    加载: async (问) => {
      const [档案 = null] = z.array(用户档案模式).parse(await 读取集合('user_profiles', {}, 问));
      if (档案) 同步绒豆名字(档案._id, 档案.vorbelName);
      return 档案;
    },
    无缓存兜底: () => null,
  });
}

export type 档案字段 = 要存的成员<'user_profiles'>;

/**
 * 要看着现在的档案才能改的，从这里进：`改` 拿到的是刚读的，不是离线留下的。
 * 只答改了的成员；还没有档案时它拿到 null，答出来的就是新档案。读不到就不写，并且抛出。
 */
export async function 改写用户档案<新的 extends 档案字段>(
  用户id: string,
  改: (现在的: 用户档案 | null) => 没有多余<新的, 档案字段> | null,
  { 问, 提示 = !问 }: { 问?: 问法 | undefined; 提示?: boolean } = {},
): Promise<改写结果> {
  let 写下的: object = {};
  const 结果 = await 改写文档({
    集合: 'user_profiles',
    校验: 用户档案模式,
    问,
    提示,
    用户id,
    改: (现在的) => {
      const 字段: 档案字段 | null = 改(现在的);
      if (!字段 || (现在的 && Object.values(字段).every((值) => 值 === undefined))) return null;
      // 版本号送去的是增量，只有服务加得准。
      写下的 = { ...现在的, ...字段, _id: 用户id, profileVersion: 现在的?.profileVersion };
      return { ...(!现在的 && { _id: 用户id }), ...字段, updatedAt: Date.now() };
    },
  });
  const 新档案 = 用户档案模式.safeParse(写下的);
  if (结果.写了 && 新档案.success) 改缓存(用户id, 'user_profiles', 用户档案模式.nullable(), () => 新档案.data);
  return 结果;
}

/** 只给改了的成员。档案的编号就是用户的编号。 */
export async function 更新用户档案(用户id: string, 字段: 档案字段, token?: string | null): Promise<void> {
  await 改写用户档案(用户id, () => 字段, { 问: token === undefined ? undefined : 用令牌问(token), 提示: true });
}
