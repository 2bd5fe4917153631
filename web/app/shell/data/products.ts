/*
 * Reads the stored product list and changes it by replacing the whole list. A change goes through
 * 改写文档: the raw document is checked loosely, each entry is parsed into a 装备, the caller's function
 * maps the parsed list, and the result is merged back onto the raw entries. Entries that fail to
 * parse are hidden from the caller but still carried into what is written.
 */
import * as z from 'zod';
import {
  type 使用阶段,
  type 装备,
  type 装备文档,
  装备文档模式,
  装备模式,
} from '../../../toolkit/contracts/api/products';
import { 读给人看 } from '../../../toolkit/contracts/reading';
import { 调用 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../session/current-user';
import { 改写文档, 读取集合, type 问法 } from './document-store';

export type { 问法 } from './document-store';

const 原样的文档 = z.looseObject({ assets: z.array(z.looseObject({ id: z.string() })).default([]) });
type 原样的 = z.infer<typeof 原样的文档>['assets'][number];

/** 照着读出来的改，写回去的还是原来那几件：不认得的值、不认得的产品都留着。 */
function 打开原样的(原来的: readonly 原样的[]) {
  const 各件 = new Map(
    原来的.flatMap((原文) => {
      const 一件 = 读给人看('user_assets', 装备模式, 原文);
      return 一件 ? [[原文.id, { 原文, 一件 }] as const] : [];
    }),
  );
  const 写回 = (新的: 装备) => {
    const { 原文, 一件 } = 各件.get(新的.id) ?? {};
    const 要写的: Record<string, unknown> = { ...原文 };
    for (const 键 of Object.keys({ ...一件, ...新的 }) as (keyof 装备)[]) {
      // Compares parsed value with new value, not with the raw one, so whatever the caller left
      // alone keeps its stored form even where parsing changed it.
      if (JSON.stringify(一件?.[键]) !== JSON.stringify(新的[键])) 要写的[键] = 新的[键];
    }
    // 没有值的成员不写成空；时间和分析由服务自己记。
    const 不写 = ([键, 值]: [string, unknown]) => (值 ?? null) === null || 键 === 'createdAt' || 键 === 'analysis';
    // A member the caller sets to null or undefined is left out here, which is how it gets
    // cleared: the list is replaced whole.
    return Object.fromEntries(Object.entries(要写的).filter((成员) => !不写(成员))) as 装备;
  };
  return {
    现有: [...各件.values()].map(({ 一件 }) => 一件),
    // Unparsed entries are appended last, so their position in the list can change.
    写成: (新的: readonly 装备[]) => [
      ...新的.map(写回),
      ...(原来的.filter(({ id }) => !各件.has(id)) as unknown as 装备[]),
    ],
  };
}

/** null 是“还没有文档”；没读到会抛出。 */
export async function 读取装备文档(含已用完 = false, 问: 问法 = 调用): Promise<装备文档 | null> {
  const [文档 = null] = await 读取集合('user_assets', 装备文档模式, 含已用完 ? { includeUsedUp: true } : {}, 问);
  return 文档;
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
    校验: 原样的文档,
    问,
    改: (文档) => {
      const { 现有, 写成 } = 打开原样的(文档?.assets ?? []);
      const 新的 = 改(现有);
      结果 = 新的 ?? 现有;
      const updatedAt = Date.now();
      return 新的 && { ...(!文档 && { createdAt: updatedAt }), assets: 写成(新的), updatedAt };
    },
  });
  return 结果;
}

/** 换掉架上的一件；它已经在别处用完或删掉了，就不能说存好了。 */
export function 换一件(装备们: readonly 装备[], id: string, 改: (一件: 装备) => 装备): 装备[] {
  // The entry must still be active in the list just read; an id that is present but used up throws
  // as well.
  if (!装备们.some((一件) => 一件.id === id && 一件.status === 'active')) throw new Error('没有找到装备');
  return 装备们.map((一件) => (一件.id === id ? 改(一件) : 一件));
}

export async function 保存装备使用阶段(id: string, usage: 使用阶段, 问?: 问法): Promise<void> {
  if (!获得当前用户id()) throw new Error('请登录后再保存');
  await 修改装备们((现有) => 换一件(现有, id, (一件) => ({ ...一件, usage })), 问);
}
