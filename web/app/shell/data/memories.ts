import * as z from 'zod';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 删除记忆契约, 添加记忆契约, 记忆列表契约, 重点记住契约 } from '../../../toolkit/contracts/api/memory';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 监听会话重置 } from '../session/signals';
import { 丢了就去看 } from './lost-answer';
import { 离线读缓存读取 } from './read-cache';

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

/** 不提示：没有人专门来读它，页面自己说得清。 */
export function 读取记忆列表(): Promise<长期记忆[]> {
  const 校验 = z.array(长期记忆模式);
  return 离线读缓存读取({
    接口: 'memory/list',
    校验,
    加载: async () => {
      const { memories } = await 安静取得(宽读(记忆列表契约, z.object({ memories: 校验 })), {});
      return 整理记忆(memories);
    },
    缓存裁剪: (记忆们) => 记忆们.slice(0, 最多缓存),
  });
}

/** 送出过、没听到回答的：已经在了就是那一次存下的，不是重复。 */
const 没听到回答 = new Set<string>();
监听会话重置(() => 没听到回答.clear());

export async function 手动添加记忆(内容: string, category: string): Promise<void> {
  const 我 = 认定用户();
  const content = 内容.trim();
  const 有了 = async () =>
    (await 我.安静取得(记忆列表契约, {})).memories.some((记忆) => 记忆.content.trim() === content);
  if (await 有了()) {
    if (没听到回答.delete(content)) return;
    throw new Error('这条记忆已经存在，请编辑原记忆的分类。');
  }
  没听到回答.add(content);
  const 添加 = 我.安静取得(添加记忆契约, { content, category, source: 'manual' });
  await 丢了就去看(添加, async () => ((await 有了()) ? {} : null));
  没听到回答.delete(content);
}

/** 每次加一分：回答丢了先看分量变了没有，不能再加一次。 */
export async function 重点记住记忆({ _id, weight }: 长期记忆): Promise<void> {
  const 我 = 认定用户();
  await 丢了就去看(我.安静取得(重点记住契约, { id: _id }), async () => {
    const { memories } = await 我.安静取得(记忆列表契约, {});
    const 现在的 = memories.find((记忆) => 记忆._id === _id);
    return 现在的 && 现在的.weight > (weight ?? 1) ? {} : null;
  });
}

export async function 删除记忆条目(id: string): Promise<void> {
  const 我 = 认定用户();
  const 删 = () => 我.安静取得(删除记忆契约, { id });
  await 丢了就去看(删(), 删);
}
