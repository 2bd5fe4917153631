/*
 * Lists, adds, emphasizes and deletes long-term memories, with a copy of the list on the device
 * for reading offline. Adding and emphasizing check the list after a lost answer before they
 * report failure. `没听到回答的` carries the content of an unsettled add over to the next try, and a
 * session reset clears it.
 */
import type * as z from 'zod';
import { 删除记忆契约, 添加记忆契约, 记忆列表契约, 重点记住契约 } from '../../../toolkit/contracts/api/memory';
import { 安静取得 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../session/current-user';
import { 监听会话重置 } from '../session/signals';
import type { 问法 } from './document-store';
import { 丢了就去看 } from './lost-answer';
import { 改缓存, 离线用户id, 离线读缓存读取, 读取缓存值 } from './read-cache';

const 列表模式 = 记忆列表契约.成功.shape.memories;
export type 长期记忆 = z.input<typeof 列表模式>[number];

const 最多缓存 = 300;

/**
 * Missing or unreadable dates count as 0 and sort last among equal weights.
 */
const 取毫秒 = ({ updatedAt, createdAt }: 长期记忆): number => Date.parse(updatedAt || createdAt || '') || 0;

/** 重要的在前，其次新的在前；同一条重复出现时以后面的内容为准。 */
export function 整理记忆(记忆们: readonly 长期记忆[]): 长期记忆[] {
  return [...new Map(记忆们.map((记忆) => [记忆._id, 记忆])).values()].sort(
    (甲, 乙) => (乙.weight ?? 1) - (甲.weight ?? 1) || 取毫秒(乙) - 取毫秒(甲) || 甲._id.localeCompare(乙._id),
  );
}

/** 不提示：没有人专门来读它，页面自己说得清。 */
export function 读取记忆列表(): Promise<长期记忆[]> {
  return 离线读缓存读取({
    接口: 'memory/list',
    校验: 列表模式,
    // Sorting comes before the trimming below, so the cut falls on the least weighty and oldest
    // entries.
    加载: async () => 整理记忆(await 问记忆们()),
    缓存裁剪: (记忆们) => 记忆们.slice(0, 最多缓存),
  });
}

/** 手机上留着的那一份，等回答的时候先给人看。 */
export function 读取上次的记忆(): 长期记忆[] | null {
  const 用户id = 离线用户id();
  return 用户id === null ? null : 读取缓存值(用户id, 'memory/list', 列表模式);
}

const 问记忆们 = async () => (await 安静取得(记忆列表契约, {})).memories;

/** 也许已经存下了：再按一次，先去看。 */
let 没听到回答的 = '';
监听会话重置(() => {
  没听到回答的 = '';
});

/** 重不重复，照页面手上的 `已有的` 看：不为这个先问一遍服务。 */
export async function 手动添加记忆(内容: string, category: string, 已有的: readonly 长期记忆[]): Promise<void> {
  const content = 内容.trim();
  const 是它 = (记忆: { content: string }) => 记忆.content.trim() === content;
  const 看到它 = async () => (await 问记忆们()).find(是它);
  const 再来的 = 没听到回答的 === content;
  // A repeat skips this check: the page may already show the very entry whose answer was lost, and
  // that is a success.
  if (!再来的 && 已有的.some(是它)) throw new Error('这条记忆已经存在，请编辑原记忆的分类。');
  if (!再来的 || !(await 看到它())) {
    // Set before sending and left in place if the call throws, so the next try with the same
    // content looks first.
    没听到回答的 = content;
    await 丢了就去看<object>(安静取得(添加记忆契约, { content, category, source: 'manual' }), 看到它);
  }
  没听到回答的 = '';
}

/** 加重了没有，看得出来：不说没成，也不加两次。 */
export async function 重点记住记忆({ _id, weight }: 长期记忆): Promise<void> {
  // Going from weight 1, a 2 in the list proves it worked, while another 1 leaves the original
  // error standing.
  await 丢了就去看<object>(安静取得(重点记住契约, { id: _id }), async () =>
    (await 问记忆们()).find((记忆) => 记忆._id === _id && 记忆.weight > (weight ?? 1)),
  );
}

/**
 * The default user is read when the call starts, so signing in as someone else during the request
 * doesn't redirect the cache edit.
 */
export async function 删除记忆条目(id: string, 用户id = 获得当前用户id(), 问: 问法 = 安静取得): Promise<void> {
  await 问(删除记忆契约, { id });
  // 手机上的离线副本里也不该再有它。
  if (用户id) 改缓存(用户id, 'memory/list', 列表模式, (记忆们) => 记忆们.filter(({ _id }) => _id !== id));
}
