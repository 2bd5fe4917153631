/*
 * Keeps the opened layers of the current box in per-user storage and sends them to the service
 * through an outbox. Two counters shared by the module order everything: a caller takes a number
 * before asking for status, and local changes raise 最近改动, so an answer asked for earlier is
 * refused when it arrives. Opening a box waits for 补交拆层进度, which first finishes a direct send and
 * then tries the queue.
 */
import * as z from 'zod';
import { 拆层契约 } from '../../../toolkit/contracts/api/collection';
import type { 层配置 } from '../../../toolkit/contracts/box-layers';
import { 留着再来 } from '../../shell/data/document-store';
import { 发件箱 } from '../../shell/data/outbox';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';

const 待交模式 = z.object({ 盒号: z.int(), 已拆层数: z.int().min(0) });
const 拆层进度模式 = 待交模式.extend({ 上次进度: z.int().min(0) });
const 断签提示模式 = z.object({ 盒号: z.int(), 类型: z.enum(['少机会', '包回']), 起始层号: z.int(), 层数: z.int() });

type 待交进度 = z.infer<typeof 待交模式>;
export type 拆层进度 = z.infer<typeof 拆层进度模式>;
export type 断签提示 = z.infer<typeof 断签提示模式>;
export type 层参数 = { 配置: 层配置; 进度: 拆层进度 | null };

/** 送的盒子不用攒：一条丝带，一个盒盖。 */
export const 送盒层参数 = (): 层参数 => ({ 配置: { 序列: ['丝带', '盒盖'], 已拆层数: 0, 可拆层数: 2 }, 进度: null });

const 进度键 = (用户id: string) => 用户键(每用户存储键.拆层进度, 用户id);
export const 断签提示键 = (用户id: string): string => 用户键(每用户存储键.断签提示, 用户id);

export const 读取拆层进度 = (用户id: string): 拆层进度 | null => 读取存储JSON(进度键(用户id), 拆层进度模式);
export const 保存拆层进度 = (用户id: string, 进度: 拆层进度): void => 写入存储(进度键(用户id), JSON.stringify(进度));
export const 保存断签提示 = (用户id: string, 提示: 断签提示): void =>
  写入存储(断签提示键(用户id), JSON.stringify(提示));

/** 只说一次：读到就删，不管说的是哪个盒子。 */
export function 取走断签提示(用户id: string): 断签提示 | null {
  const 提示 = 读取存储JSON(断签提示键(用户id), 断签提示模式);
  写入存储(断签提示键(用户id), null);
  return 提示;
}

let 号 = 0;
let 最近改动 = 0;

/** 去问状态之前取一个号：回答到的时候，凭它知道这中间本机有没有更新的消息。 */
export const 取号 = (): number => ++号;

/** 这个号问到的状态还是最新的吗？是的话，比它早问的从此都不算了。 */
export function 认下最新(问时的号: number): boolean {
  // Asked with 5, then a layer opened locally takes 6: 5 < 6, so that answer is stale. An equal
  // number still passes.
  if (问时的号 < 最近改动) return false;
  最近改动 = 问时的号;
  return true;
}

/** 盒子开了，就没有层了：之后断了网，旧的副本里它还满着。 */
export function 记下开了(用户id: string, 盒号: number): void {
  const 记着的 = 读取拆层进度(用户id);
  最近改动 = 取号();
  if (记着的?.盒号 === 盒号) 保存拆层进度(用户id, { ...记着的, 已拆层数: 记着的.上次进度 });
  // Box 0 is a gift, so the current box's queue must survive it.
  if (盒号 > 0) 拆层发件箱.划掉(用户id, 拆层发件箱.排着的(用户id));
}

/** 只要最后拆到的那一层：前面的都在它里面。 */
export const 拆层发件箱 = new 发件箱<待交进度>({
  键: 每用户存储键.待交拆层进度,
  模式: 待交模式,
  哪一队: ({ 盒号, 已拆层数 }) => `${盒号} ${已拆层数}`,
  合入: (_, 新的) => [新的],
  async 送出({ 盒号, 已拆层数 }, { 用户id, 问 }) {
    const 现在的 = 读取拆层进度(用户id);
    // 盒子换了，或者断了签、攒下的不到这一层：再不收就算了，别顶掉以后攒的。
    const 不作数了 = 现在的 && (现在的.盒号 !== 盒号 || 现在的.上次进度 < 已拆层数);
    await 问(拆层契约, { boxNumber: 盒号, openedLayers: 已拆层数 }).catch(不作数了 ? null : 留着再来);
    // The service's state changed with this submission; a status asked for before it landed must
    // lose.
    最近改动 = 取号();
  },
});

/** 存储满了，没能先记下就送出的一层：开盒也要等它。 */
let 直接送的: Promise<unknown> | undefined;

/** 先记下再送：送到一半关了页面，这一层也不会长回来。 */
export function 排队提交拆层进度({ 盒号, 已拆层数 }: 拆层进度): void {
  const 用户id = 获得当前用户id();
  if (!用户id) return;
  最近改动 = 取号();
  const 这一层 = { 盒号, 已拆层数 };
  if (拆层发件箱.试着记下(用户id, 这一层)) void 补交拆层进度();
  else 直接送的 = 拆层发件箱.做(用户id, 这一层).catch(() => undefined);
}

/** 把没送到的送一次，一时没收的再送一次：也许马上就要开盒。从不抛出。 */
export async function 补交拆层进度(): Promise<void> {
  const 用户id = 获得当前用户id();
  await 直接送的;
  // A second try only if the service answered the first; with no answer it would just meet the
  // same silence.
  if (用户id && !(await 拆层发件箱.送出排着的(用户id)).没人答) await 拆层发件箱.送出排着的(用户id);
}
