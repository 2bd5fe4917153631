/*
 * Decides which safety answers count as the person's last word and whether they still allow a
 * guide or plan. 最后说的 merges this device's record with the account's copy; 作数的安全 accepts the
 * result only if it is recent and complete; 摆出安全题 writes the record as questions are tapped and
 * confirmed; 排计划之前 combines them before a plan is made. 见到说明书 must have run before answers change,
 * because its latest time is stored with them and later tells whether a guide is outdated.
 */
import * as z from 'zod';
import {
  保存生成设置契约,
  type 安全回答,
  安全回答有效毫秒,
  安全回答模式,
  安全确认模式,
} from '../../../toolkit/contracts/api/guide';
import { type 计划类别, 计划类别模式 } from '../../../toolkit/contracts/guide-document';
import { 尽量读出 } from '../../../toolkit/contracts/reading';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 读取集合 } from '../../shell/data/document-store';
import { type 用户档案, 用户档案模式 } from '../../shell/data/profiles';
import { 补上日期 } from '../../shell/session/business-day';
import { 监听会话重置 } from '../../shell/session/signals';
import { 创建用户队列 } from '../../shell/session/user-tasks';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';

/** 要照它写计划，就得是服务此刻的：手机上读不到时，`读取用户档案` 答的是从前的。 */
export const 读取此刻的档案 = async (): Promise<用户档案 | null> =>
  (await 读取集合('user_profiles', 用户档案模式, {}, 安静取得))[0] ?? null;

export const 选过的类别 = (档案: 用户档案 | null): 计划类别[] =>
  计划类别模式.options.filter((类别) => 档案?.onboardingStages?.protocolPreferences?.categories.includes(类别));

/** 人真的答过的题。 */
const 答过的模式 = 安全回答模式.partial();
export type 答过的安全 = z.infer<typeof 答过的模式>;

const 说过的模式 = z.object({
  答案: 答过的模式,
  /** 这样说是从哪一刻起的。 */
  说于: z.number().optional(),
  /** 没有：点了，还没按下一步。 */
  确认于: z.number().optional(),
  /** 说的时候，账号上的是哪一刻的：还是那一刻的，就是还没存上。 */
  账号于: z.number().optional(),
  /** 改的时候，最新的说明书写于何时，照服务的钟：它和更早的都不知道这些。上一版应用没有记，只好看 `说于`。 */
  最晚写于: z.number().optional(),
});
type 说过的安全 = z.infer<typeof 说过的模式>;

/** 走进流程总要先读。晚到的旧回答不算。 */
let 最晚写于: number | undefined;
export const 见到说明书 = (...写于: number[]): number => (最晚写于 = Math.max(最晚写于 ?? 0, ...写于));
监听会话重置(() => (最晚写于 = undefined));

const 各题 = 安全回答模式.keyof().options;
/** 男性不问怀孕：替他填的“否”、按错性别时答的，都不算他说的。 */
export const 该问的题 = (档案: 用户档案 | null) => 各题.filter((题) => 题 !== 'pregnancy' || 档案?.gender !== 'male');

const 记录键 = (用户id: string) => 用户键(每用户存储键.安全回答, 用户id);

/** 该问的都答了，才有一份送得出去的。 */
const 补全安全 = (答案: 答过的安全, 档案: 用户档案 | null): 安全回答 | null =>
  安全回答模式.safeParse({ ...答案, ...(档案?.gender === 'male' && { pregnancy: false }) }).data ?? null;

const 账号上的 = (档案: 用户档案 | null) =>
  尽量读出(安全确认模式.partial(), 档案?.onboardingStages?.safetyScreen).值 ?? {};

type 哪份 = { mode?: unknown; createdAt?: number | undefined } | null;
/**
 * 人最后说的。这台设备从点第一下就记着，账号上的没有变过，就听它的。
 * 别处后来又答过，就分不清哪句在后：说过的“是”都留着，请人再看一遍。
 * 给了 `说明书`：平常的一份比“是”晚，就是改口以后写的。只比服务的钟：这里说的看那时最新的一份，别处说的看何时存上。
 */
export function 最后说的(用户id: string, 档案: 用户档案 | null, 说明书: 哪份 = null): 说过的安全 {
  const [问的, 账号的] = [该问的题(档案), 账号上的(档案)];
  const 说过 = 读取存储JSON(记录键(用户id), 说过的模式) ?? { 答案: 账号的, 确认于: 账号的.confirmedAt };
  const 别处说了 = Object.values(账号的).includes(true);
  const { confirmedAt: 存于 = Number.POSITIVE_INFINITY } = 账号的;
  // Without confirmedAt, 存于 is infinite, so no guide can count as later than a “yes” of unknown
  // time.
  const 说是时 = Math.max(说过.最晚写于 ?? 说过.说于 ?? 存于, 别处说了 ? 存于 : 0);
  if (说明书?.mode !== 'basic' && (说明书?.createdAt ?? 0) > 说是时) return { 答案: {} };
  // The device record wins while the account still has the stamp seen when it was made, or when
  // the two agree on the asked questions.
  const 听它的 = 说过.账号于 === 账号的.confirmedAt || 问的.every((题) => 说过.答案[题] === 账号的[题]);
  // In a conflict a “yes” from either side stays: device false and account true give true, and so
  // do device true and account false. A question unanswered here with an account “no” stays
  // undefined.
  const 答案 = Object.fromEntries(问的.map((题) => [题, (!听它的 && 账号的[题]) || 说过.答案[题]]));
  // The merged result has no 确认于, so 作数的安全 reads it as 0 and the person is asked again.
  return 听它的 ? { ...说过, 答案 } : { 答案, 说于: 别处说了 ? 账号的.confirmedAt : 说过.说于 };
}

/** 写说明书、重写、排计划之前都过这一关：最后说的，一天里确认过，该问的都答了。答 null 就得先去问。 */
export function 作数的安全(用户id: string, 档案: 用户档案 | null): 安全回答 | null {
  const { 答案, 确认于 = 0 } = 最后说的(用户id, 档案);
  // The absolute difference also turns down a confirmation lying too far in the future.
  return Math.abs(补上日期() - 确认于) < 安全回答有效毫秒 ? 补全安全(答案, 档案) : null;
}

/** 摆在眼前的那几题：点一下就记着，按了下一步才算确认。 */
export function 摆出安全题(用户id: string, 档案: 用户档案 | null) {
  const 说的 = 最后说的(用户id, 档案);
  const 答案 = { ...说的.答案 };
  const 答全了 = () => 补全安全(答案, 档案) !== null;
  const { confirmedAt: 账号于 } = 账号上的(档案);
  const 记下 = (新的: 说过的安全) => 写入存储(记录键(用户id), JSON.stringify({ 说于: 补上日期(), ...新的, 账号于 }));
  /** 最后说的已经按过下一步、也都答了，就可以一下沿用。 */
  const 可沿用 = 说的.确认于 !== undefined && 答全了();
  return {
    答案,
    答全了,
    可沿用,
    点了: () => 记下({ 答案, 最晚写于 }),
    确认() {
      const 没变 = 可沿用 && 该问的题(档案).every((题) => 答案[题] === 说的.答案[题]);
      // Unchanged answers keep their old 说于 and 最晚写于, so confirming again does not make a newer
      // guide look outdated.
      记下({ ...(没变 ? { 说于: 说的.确认于, ...说的 } : { 答案, 最晚写于 }), 确认于: 补上日期() });
    },
  };
}

const 排队 = 创建用户队列();
/** 一次接一次：刚答完就存的那次到得晚，也盖不掉后来选的类别。 */
export function 存生成设置(categories: 计划类别[], safetyScreen: 安全回答): Promise<void> {
  const 我 = 认定用户();
  return 排队('', async () => {
    const 回答 = await 我.安静取得(保存生成设置契约, { categories, safetyScreen });
    if ('error' in 回答 || !回答.success) throw new Error('保存生成设置失败');
  });
}

/**
 * 计划照着说明书排，说明书照着那时的身体写：最后说的不作数了，先 `问` 人有没有变化。
 * 答 back 是人还想再看看；说明书不知道的，就要重写。
 */
export async function 排计划之前(
  用户id: string,
  写于: number,
  问: (档案: 用户档案 | null) => Promise<boolean>,
): Promise<'照排' | 'regenerate' | 'back'> {
  const 档案 = await 读取此刻的档案();
  if (!作数的安全(用户id, 档案) && !(await 问(档案))) return 'back';
  // Asking may have changed the device record, so both are read again with the same 档案.
  const [安全, { 账号于, 最晚写于 = 0 }] = [作数的安全(用户id, 档案), 最后说的(用户id, 档案)];
  if (!安全) return 'back';
  if (账号于 === 账号上的(档案).confirmedAt) await 存生成设置(选过的类别(档案), 安全);
  // With 最晚写于 at 1000, a guide from 1000 is rewritten and one from 1001 is used.
  return 写于 <= 最晚写于 ? 'regenerate' : '照排';
}
