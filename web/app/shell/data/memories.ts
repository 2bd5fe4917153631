import * as z from 'zod';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 删除记忆契约, 添加记忆契约, 记忆列表契约, 重点记住契约 } from '../../../toolkit/contracts/api/memory';
import { 安静取得, 认定用户, 调用 } from '../../../toolkit/request/call';
import { 离线读缓存读取 } from './read-cache';
import { 限时 } from './time-limit';

const 时间 = z.union([z.number(), z.string()]).nullish();
const 长期记忆模式 = z.looseObject({
  _id: z.string(),
  content: z.string(),
  category: z.string().nullish(),
  weight: z.number().nullish(),
  updatedAt: 时间,
  createdAt: 时间,
});
export type 长期记忆 = z.infer<typeof 长期记忆模式>;

const 最多缓存 = 300;

const 取毫秒 = ({ updatedAt, createdAt }: 长期记忆): number => {
  const 值 = updatedAt ?? createdAt ?? 0;
  return typeof 值 === 'number' ? 值 : Date.parse(值) || 0;
};

/** 重要的在前，其次新的在前；同一条重复出现时以后面的内容为准。 */
export function 整理记忆(记忆们: readonly 长期记忆[]): 长期记忆[] {
  return [...new Map(记忆们.map((记忆) => [记忆._id, 记忆])).values()].sort(
    (甲, 乙) => (乙.weight ?? 1) - (甲.weight ?? 1) || 取毫秒(乙) - 取毫秒(甲) || 甲._id.localeCompare(乙._id),
  );
}

export function 读取记忆列表(): Promise<长期记忆[]> {
  const 校验 = z.array(长期记忆模式);
  return 离线读缓存读取({
    接口: 'memory/list',
    校验,
    加载: async () => {
      const { memories } = await 调用(宽读(记忆列表契约, z.object({ memories: 校验 })), {}, 限时);
      return 整理记忆(memories);
    },
    缓存裁剪: (记忆们) => 记忆们.slice(0, 最多缓存),
  });
}

export async function 手动添加记忆(内容: string, category: string): Promise<void> {
  const 我 = 认定用户();
  const content = 内容.trim();
  if ((await 读取记忆列表()).some((记忆) => 记忆.content.trim() === content)) {
    throw new Error('这条记忆已经存在，请编辑原记忆的分类。');
  }
  await 我.调用(添加记忆契约, { content, category, source: 'manual' }, 限时);
}

export async function 重点记住记忆(id: string): Promise<void> {
  await 安静取得(重点记住契约, { id }, 限时);
}

export async function 删除记忆条目(id: string): Promise<void> {
  await 安静取得(删除记忆契约, { id }, 限时);
}
