import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { type 使用阶段, type 装备, type 装备文档, 装备文档模式 } from '../../../toolkit/contracts/api/products';
import { 调用 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../session/current-user';
import { 改写文档, 查询请求体, type 问法 } from './document-store';

export type { 问法 } from './document-store';

/** 服务记的时间不写回去，没有值的成员不写成空。 */
const 规整装备列表 = (装备们: readonly 装备[]): 装备[] =>
  装备们.map(
    ({ createdAt: _服务记的, ...一件 }) =>
      Object.fromEntries(Object.entries(一件).filter(([, 值]) => 值 !== undefined)) as 装备,
  );

/** null 是“还没有文档”；没读到会抛出。 */
export async function 读取装备文档(含已用完 = false, 问: 问法 = 调用): Promise<装备文档 | null> {
  const { data } = await 问(文档契约, 查询请求体('user_assets', 含已用完 ? { includeUsedUp: true } : {}));
  return z.array(装备文档模式).parse(data)[0] ?? null;
}

/**
 * 列表是整份换掉的，没有的产品就没有了，所以只从这里改。
 * `改` 答 null 就不写；别处刚改过时它在更新的列表上再跑一遍。答改过以后的整份列表。
 */
export async function 修改装备们(改: (现有: 装备[]) => 装备[] | null, 问?: 问法): Promise<装备[]> {
  let 结果: 装备[] = [];
  await 改写文档({
    集合: 'user_assets',
    查询: { includeUsedUp: true },
    校验: 装备文档模式,
    问,
    改: (文档) => {
      const 现有 = 文档?.assets ?? [];
      const 新的 = 改(现有);
      结果 = 新的 ?? 现有;
      const updatedAt = Date.now();
      return 新的 && { ...(!文档 && { createdAt: updatedAt }), assets: 规整装备列表(新的), updatedAt };
    },
  });
  return 结果;
}

/** 换掉架上的一件；它已经在别处用完或删掉了，就不能说存好了。 */
export function 换一件(装备们: readonly 装备[], id: string, 改: (一件: 装备) => 装备): 装备[] {
  if (!装备们.some((一件) => 一件.id === id && 一件.status === 'active')) throw new Error('没有找到装备');
  return 装备们.map((一件) => (一件.id === id ? 改(一件) : 一件));
}

export async function 保存装备使用阶段(id: string, usage: 使用阶段, 问?: 问法): Promise<void> {
  if (!获得当前用户id()) throw new Error('请登录后再保存');
  await 修改装备们((现有) => 换一件(现有, id, (一件) => ({ ...一件, usage })), 问);
}
