/*
 * Keeps a user's unfinished skin test and first-round flags in storage, under keys that include
 * the user id. 读 and 写 look up the current user on each call; with nobody signed in, reads give
 * null and writes do nothing.
 */
import * as z from 'zod';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 草稿箱 } from '../../shell/session/drafts';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';

const 回答们 = z.array(z.tuple([z.int(), z.number()]));
const 三维 = z.object({ sr: z.number(), pn: z.number(), wt: z.number() });
/**
 * The refinement ties the index to the stage: 当前题号 3 is valid in 基础问卷, which has four questions,
 * but rejected in 补充问卷, which has three.
 */
const 测肤存档模式 = z
  .object({
    /** “选择”是拍过照的人：照片留不住，答过的题留着。 */
    阶段: z.enum(['选择', '图片对比', '基础问卷', '补充问卷']),
    图片对比模式: z.boolean(),
    当前题号: z.int().min(0).max(3),
    当前图片组: z.int().min(0).max(4),
    图片回答: 回答们,
    补充回答: 回答们,
    基础分数: 三维.extend({ od: z.number() }),
    补充分数: 三维,
  })
  .refine(({ 阶段, 当前题号, 当前图片组 }) =>
    阶段 === '图片对比' ? 当前图片组 < 4 : 阶段 !== '补充问卷' || 当前题号 < 3,
  );
export type 测肤存档 = z.infer<typeof 测肤存档模式>;

const 首轮记号模式 = z.object({
  已打招呼: z.boolean().default(false),
  共鸣: z.array(z.boolean()).default([]),
  报告未看: z.boolean().default(false),
  已问定位: z.boolean().default(false),
  /** 生理期那一页自己加的一次：人改了主意，就收回它。 */
  记的经期: z.object({ _id: z.string(), startDate: z.string() }).nullable().default(null),
});
type 首轮记号 = z.infer<typeof 首轮记号模式>;

function 读<T>(键: string, 模式: z.ZodType<T>): T | null {
  const 用户id = 获得当前用户id();
  return 用户id ? 读取存储JSON(用户键(键, 用户id), 模式) : null;
}

function 写(键: string, 值: object | null): void {
  const 用户id = 获得当前用户id();
  // A null value is passed on as null, not as the string "null".
  if (用户id) 写入存储(用户键(键, 用户id), 值 && JSON.stringify(值));
}

export const 读取测肤存档 = (): 测肤存档 | null => 读(每用户存储键.测肤存档, 测肤存档模式);
export const 写入测肤存档 = (存档: 测肤存档 | null): void => 写(每用户存储键.测肤存档, 存档);

/** 档案里没有位置、重新打开时又不该再问的事。 */
export const 读取首轮记号 = (): 首轮记号 => 读(每用户存储键.首轮记号, 首轮记号模式) ?? 首轮记号模式.parse({});
/**
 * Merging is shallow: passing 共鸣 replaces the whole array, while flags left out keep their stored
 * or default values.
 */
export const 写入首轮记号 = (改动: Partial<首轮记号>): void =>
  写(每用户存储键.首轮记号, { ...读取首轮记号(), ...改动 });

/** 测肤改了肤质：“我的”里说一次。 */
export const 肤质变了 = () => new 草稿箱('skin-changed', z.literal(true));
