import * as z from 'zod';
import { 文档写入契约, 文档契约 } from '../../../toolkit/contracts/api/documents';
import { type 使用阶段, type 装备, type 装备文档, 装备文档模式 } from '../../../toolkit/contracts/api/products';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 认定用户, 调用 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../session/current-user';
import { 创建用户队列 } from '../session/user-tasks';
import { 写入请求体, 查询请求体 } from './document-store';
import { 限时 } from './time-limit';

/** 请求怎样送出：`调用` 失败时会提示；自己说明失败的页面给 `安静取得`。 */
export type 问法 = typeof 调用;

// biome-ignore format: 一行一个太长
const 要存的字段 = [
  'id', 'type', 'name', 'brand', 'role', 'instructions', 'ingredients', 'usedToday', 'status', 'version',
  'imageUrl', 'updatedAt', 'prohibitedToday', 'usage', 'usedUpAt',
] as const;

export const 规整装备列表 = (装备们: readonly 装备[]): JSON对象[] =>
  装备们.map((一件) =>
    Object.fromEntries(要存的字段.flatMap((名) => (一件[名] === undefined ? [] : [[名, 一件[名]]]))),
  );

/** null 是“还没有文档”；没读到会抛出。 */
export async function 读取装备文档(含已用完 = false, 问: 问法 = 调用): Promise<装备文档 | null> {
  const { data } = await 问(文档契约, { ...查询请求体('user_assets'), ...(含已用完 && { includeUsedUp: true }) }, 限时);
  return z.array(装备文档模式).parse(data)[0] ?? null;
}

/** 整份换掉：列表里没有的产品就没有了。所以只从 `修改装备们` 进来。 */
async function 保存装备文档(文档: 装备文档 | null, 装备们: readonly 装备[], 问: 问法): Promise<void> {
  const data = { assets: 规整装备列表(装备们), updatedAt: Date.now() };
  const 请求体 = 文档
    ? { ...写入请求体('user_assets', { operation: 'update', documentId: 文档._id, data }), includeUsedUp: true }
    : 写入请求体('user_assets', { operation: 'add', data: { ...data, createdAt: data.updatedAt } });
  const { updated } = await 问(文档写入契约, 请求体, 限时);
  if (文档 && updated === 0) throw new Error('没有找到装备');
}

const 排队 = 创建用户队列();

/** 一次接一次，每次都先读再改，谁也盖不掉谁。`改` 答 null 就不写。答改过以后的整份列表。 */
export function 修改装备们(改: (现有: 装备[]) => 装备[] | null, 问: 问法 = 认定用户().调用): Promise<装备[]> {
  return 排队(获得当前用户id() ?? '', async () => {
    const 文档 = await 读取装备文档(true, 问);
    const 现有 = 文档?.assets ?? [];
    const 新的 = 改(现有);
    if (新的) await 保存装备文档(文档, 新的, 问);
    return 新的 ?? 现有;
  });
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

export async function 读取装备使用阶段表(): Promise<Record<string, 使用阶段>> {
  const 文档 = 获得当前用户id() ? await 读取装备文档() : null;
  return Object.fromEntries(文档?.assets.flatMap(({ id, usage }) => (usage ? [[id, usage]] : [])) ?? []);
}
