/*
 * Reads and rewrites the user's profile and keeps the copies on the device in step. A write takes
 * the current document, lets the caller compute the changed members, adds the gender correction
 * and the time stamps, and sends only those members. After a successful write the merged profile
 * goes into the read cache; for edits that are not onboarding answers, queued answers then give
 * way and listeners are told.
 */
import * as z from 'zod';
import type { 没有多余, 要存的成员 } from '../../../toolkit/contracts/stored/documents';
import { type 用户档案, 用户档案模式 } from '../../../toolkit/contracts/stored/profile';
import { 通知数据已变 } from '../session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储列表 } from '../storage-keys';
import { 写着, 改写文档, type 改写结果, 读取集合, type 问法 } from './document-store';
import { 同步绒豆名字 } from './mascot-name';
import { 改缓存, 离线读缓存读取 } from './read-cache';

export { type 用户档案, 用户档案模式 } from '../../../toolkit/contracts/stored/profile';

export function 读取用户档案(): Promise<用户档案 | null> {
  return 离线读缓存读取({
    接口: 'user_profiles',
    校验: 用户档案模式.nullable(),
    加载: async (问) => {
      const [档案 = null] = await 读取集合('user_profiles', 用户档案模式, {}, 问);
      if (档案) 同步绒豆名字(档案._id, 档案.vorbelName);
      return 档案;
    },
    无缓存兜底: () => null,
  });
}

export type 档案字段 = 要存的成员<'user_profiles'>;

/**
 * 男性没有问过怀孕，存着的“否”是替他填的：不再是男性，这一题就当没答过，下次再问。
 * 存着“是”，就是按错性别以前她自己答的，留着。
 */
function 改了性别(现在的: 用户档案 | null, 字段: 档案字段): 档案字段 {
  if (现在的?.gender !== 'male' || !字段.gender || 字段.gender === 'male') return 字段;
  if (现在的.onboardingStages?.safetyScreen?.pregnancy) return 字段;
  // Merged with the new stages winning, so the group that is written still carries the stored
  // marks the caller did not mention.
  const 阶段 = { ...现在的.onboardingStages, ...字段.onboardingStages };
  const 安全 = 阶段.safetyScreen && { ...阶段.safetyScreen, pregnancy: undefined };
  return { ...字段, onboardingStages: { ...阶段, safetyScreen: 安全 } };
}

/** 说明书和计划照着它们写：记下什么时候改的，才看得出哪份旧了。名字、头像和记号不算。 */
const 资料们 = [
  ...(['gender', 'birthday', 'height', 'weight', 'activityLevel', 'bedtime', 'wakeTime'] as const),
  ...(['allergies', 'skinConcerns', 'healthConcerns', 'menstrual', 'baumannScores'] as const),
];

/** 首次引导的回答会送几遍：值变了才算改过。 */
function 记下时间(现在的: 用户档案 | null, 字段: 档案字段, 是回答: boolean): 档案字段 {
  const 此刻 = Date.now();
  // An ordinary edit counts every listed member it carries, even with the same value. An answer
  // counts only when the stored value differs: height 160 sent again over 160 stamps nothing but
  // updatedAt.
  const 改过的 = 资料们.filter((名) => 字段[名] !== undefined && !(是回答 && 写着(现在的?.[名], 字段[名])));
  const 各样 = { ...现在的?.fieldUpdatedAt, ...Object.fromEntries(改过的.map((名) => [名, 此刻])) };
  // A missing version counts as 0, so the first counted change writes 1.
  const 加一 = 是回答 ? 改过的.includes('baumannScores') : 改过的.length > 0;
  return {
    ...(!现在的 && { createdAt: 此刻 }),
    ...(改过的.length > 0 && { profileDataChangedAt: 此刻, ...(!是回答 && { fieldUpdatedAt: 各样 }) }),
    ...(加一 && { profileVersion: (现在的?.profileVersion ?? 0) + 1 }),
    updatedAt: 此刻,
  };
}

const 一组字段 = z.record(z.string(), z.unknown()).optional();
/** 首次引导里答过、还没存好的，晚到了也不能盖掉后来改的：这几样不再写，也不用重答。 */
export function 旧回答让路(用户id: string, 后来改的: 档案字段 | { 经期: true }): void {
  for (const 键 of [每用户存储键.待存回答, 每用户存储键.没收下的回答]) 让开(用户键(键, 用户id), 后来改的);
}

function 让开(键: string, 后来改的: 档案字段 | { 经期: true }): void {
  const 排着的 = 读取存储列表(键, z.looseObject({ 字段: 一组字段, 并入: 一组字段 }));
  if (排着的.length === 0) return;
  const 去掉 = (字段: object = {}, 让的 = Object.keys(后来改的)) =>
    Object.fromEntries(Object.entries(字段).filter(([名]) => !让的.includes(名)));
  // 别的几组是一个一个记号，并得进去。
  const 周期 = 'menstrual' in 后来改的 && 后来改的.menstrual ? ['menstrual'] : [];
  // Members are removed both from the top level of a queued entry and from its 字段, while 并入 loses
  // at most menstrual.
  const 剩下的 = 排着的.map(({ 字段, 并入, ...其余 }) => ({ ...去掉(其余), 字段: 去掉(字段), 并入: 去掉(并入, 周期) }));
  写入存储(键, JSON.stringify(剩下的));
}

/**
 * 要看着现在的档案才能改的，从这里进：`改` 拿到的是刚读的，不是离线留下的。
 * 只答改了的成员；还没有档案时它拿到 null，答出来的就是新档案。读不到就不写，并且抛出。
 */
export async function 改写用户档案<新的 extends 档案字段>(
  用户id: string,
  改: (现在的: 用户档案 | null) => 没有多余<新的, 档案字段> | null,
  { 问, 是回答 = false }: { 问?: 问法 | undefined; 是回答?: boolean } = {},
): Promise<改写结果> {
  let 写下的: object = {};
  let 动过的: 档案字段 = {};
  const 结果 = await 改写文档({
    集合: 'user_profiles',
    校验: 用户档案模式,
    问,
    用户id,
    改: (现在的) => {
      const 改的: 档案字段 | null = 改(现在的);
      // With a stored profile, an empty answer or one made only of undefined writes nothing.
      // Without one, even an empty object goes on and creates the document.
      if (!改的 || (现在的 && Object.values(改的).every((值) => 值 === undefined))) return null;
      动过的 = 改了性别(现在的, 改的);
      const 新的 = { ...动过的, ...记下时间(现在的, 动过的, 是回答) };
      // Assigned afresh on each run, because 改写文档 may call this again on a newer document; after
      // it returns, the values of the last run count.
      写下的 = { ...现在的, ...新的, _id: 用户id };
      return { ...(!现在的 && { _id: 用户id }), ...新的 };
    },
  });
  // If the merged profile does not fit the schema, only the cache update is skipped; the write
  // itself stands.
  const 新档案 = 用户档案模式.safeParse(写下的);
  if (结果.写了 && 新档案.success) 改缓存(用户id, 'user_profiles', 用户档案模式.nullable(), () => 新档案.data);
  if (结果.写了 && !是回答) {
    旧回答让路(用户id, 动过的);
    通知数据已变();
  }
  return 结果;
}

/** 只给改了的成员。档案的编号就是用户的编号。 */
export const 更新用户档案 = (用户id: string, 字段: 档案字段): Promise<改写结果> => 改写用户档案(用户id, () => 字段);
