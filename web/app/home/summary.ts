/*
 * Builds the home page summary from several document collections plus a memory count, and keeps a
 * dated copy on the device. A full read sends its requests in parallel and fails if a required one
 * fails; only the memory count may fall back to an older value. The cached entry point wraps that
 * read, takes over a result asked for at startup if it is from the same business day, and recounts
 * today's meals when the copy is old or meals are still queued. Module state holds the early
 * summary and the plan met while counting, and data changes or a session reset clear both.
 */
import * as z from 'zod';
import { 文档契约 } from '../../toolkit/contracts/api/documents';
import { 记忆数契约 } from '../../toolkit/contracts/api/memory';
import { 获得网页日志 } from '../../toolkit/contracts/log';
import { type 协议文档, 协议文档模式 } from '../../toolkit/contracts/plan-document';
import { 读给人看 } from '../../toolkit/contracts/reading';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 认定用户 } from '../../toolkit/request/call';
import { 手动离线码, 网络请求错误 } from '../../toolkit/request/failure-texts';
import { 读取饮食队列 } from '../shell/data/diet-queue';
import { 读取饮食记录 } from '../shell/data/diet-records';
import { 查询请求体, type 集合名 } from '../shell/data/document-store';
import { 离线用户id, 离线读缓存读取, 读取缓存值 } from '../shell/data/read-cache';
import { type 首页摘要, 首页摘要模式 } from '../shell/frame/home-summary';
import { 先问的 } from '../shell/session/ask-ahead';
import { 取用户业务日期 } from '../shell/session/business-day';
import { 监听会话重置, 监听别处改动, 监听数据已变 } from '../shell/session/signals';

/**
 * Shared by the cached read, the stored-only read and the memory count fallback; they must use the
 * same name to find the same copy.
 */
const 缓存名 = 'vorbel-summary';
/**
 * An asset with no status becomes the string 'undefined', which is not listed here, so it counts
 * as on the shelf.
 */
const 不在架上 = ['recognizing', 'pending', 'failed', 'used_up', 'deleted'];
const 最多标签 = 4;

type 文档 = Record<string, unknown>;
const 文档模式 = z.record(z.string(), z.unknown());

const 是文档 = (值: unknown): 值 is 文档 => typeof 值 === 'object' && 值 !== null && !Array.isArray(值);
const 取文档 = (值: unknown): 文档 => (是文档(值) ? 值 : {});
const 取列表 = (值: unknown): unknown[] => (Array.isArray(值) ? 值 : []);
/**
 * Drops non-strings and blank strings but keeps the others untrimmed. The photo-only list relies
 * on this to remove the false left by meals without photos.
 */
const 只要文本 = (值们: unknown[]): string[] =>
  值们.filter((值): 值 is string => typeof 值 === 'string' && 值.trim() !== '');

/**
 * The date is optional, so a copy without one still loads and is simply treated as not being from
 * today.
 */
const 缓存模式 = 首页摘要模式.extend({ 日期: z.string().optional() });

/**
 * Meals are counted by distinct name, so two breakfasts and a lunch give 2. Calories are rounded
 * per record before adding, and a missing value adds 0.
 */
const 数饮食 = (记录们: { meal?: unknown; calories?: unknown }[], 拍了的餐: string[]) => ({
  饮食记录数: 记录们.length,
  今日餐次数: new Set(只要文本(记录们.map(({ meal }) => meal))).size,
  今日只拍了的餐: 拍了的餐.filter((餐) => !记录们.some(({ meal }) => meal === 餐)),
  今日热量: 记录们.reduce((总和, { calories }) => 总和 + (typeof calories === 'number' ? Math.round(calories) : 0), 0),
});

type 读到的计划 = 协议文档 | null | undefined;

/** 数计划时读到的那一份，留给马上要画的首页：不必再问一遍。读不懂的是 undefined。 */
let 留下的: { 日期: string; 计划: Promise<读到的计划> } | null = null;
const 先问的摘要 = new 先问的<首页摘要>();
let 先问的是哪天 = '';
const 都旧了 = () => {
  留下的 = null;
  先问的摘要.放下();
};
for (const 监听 of [监听数据已变, 监听别处改动, 监听会话重置]) 监听(都旧了);

/**
 * 只给一次，也许还在路上。答 undefined 时，读摘要以后有人写过数据，或者过了一天：摘要也旧了。
 */
export function 取走留下的计划(): Promise<读到的计划> | undefined {
  // The plan is handed out only on the business day it was read. The slot is emptied before
  // returning, so a second caller gets undefined.
  const 计划 = 留下的?.日期 === 取用户业务日期() ? 留下的.计划 : undefined;
  留下的 = null;
  return 计划;
}

/** 启动时和账号一起问；`读取首页摘要缓存` 取的时候才存下、才算数。 */
export function 先问首页摘要(): void {
  先问的是哪天 = 取用户业务日期();
  // No plan count is passed on, so this read fetches the plan itself and leaves it for the home
  // page.
  先问的摘要.先问(() => 读取首页摘要());
}

/**
 * 手机上没网时答上次的，从来没有过就失败。昨天吃的不能算成今天的，还没送到的几餐要算上。
 * 知道有几份计划的，或者正在读的，告诉它就不必再数。离线进去的人不等服务，只要存着的。
 */
export async function 读取首页摘要缓存(协议数?: number | Promise<number>, 只要存着的 = false): Promise<首页摘要> {
  const [今天, 用户id] = [取用户业务日期(), 离线用户id()];
  // Makes only the first load attempt fail as if offline, which leads to the stored copy; if the
  // load is called again, it does ask the service.
  let 先不问 = 只要存着的;
  const 加载 = async () => {
    if (先不问) {
      先不问 = false;
      throw new 网络请求错误(手动离线码, 手动离线码);
    }
    // 先问的时候还不知道账号的时区：那时的“今天”对不上，就重新问。
    const 先问过 = 先问的是哪天 === 今天 ? 先问的摘要.取() : undefined;
    return { ...(await (先问过 ?? 读取首页摘要(协议数))), 日期: 今天 };
  };
  const { 日期, ...摘要 } = await 离线读缓存读取({ 接口: 缓存名, 校验: 缓存模式, 加载 });
  // The result stands as it is when nobody is signed in, or when it is from today and no meal is
  // waiting in the queue.
  if (用户id === null || (日期 === 今天 && 读取饮食队列(用户id).length === 0)) return 摘要;
  const 照片 = 日期 === 今天 ? 摘要 : { 今日只拍了的餐: [], 今日饮食照片: [] };
  // The recount is spread last so it overrides the stored numbers. Photo-only meals shrink with
  // it: lunch and dinner become dinner alone once a lunch record is queued.
  return { ...摘要, ...照片, ...数饮食(await 读取饮食记录(今天), 照片.今日只拍了的餐) };
}

/** 手机上存着的，不问服务：首页先照它画。今天吃了什么说不准时，`吃的` 是 null。 */
export function 取存着的摘要(): { 摘要: 首页摘要; 吃的: 首页摘要 | null } | null {
  const 用户id = 离线用户id();
  const 存着的 = 用户id === null ? null : 读取缓存值(用户id, 缓存名, 缓存模式);
  if (用户id === null || !存着的) return null;
  const { 日期, ...摘要 } = 存着的;
  return { 摘要, 吃的: 日期 === 取用户业务日期() && 读取饮食队列(用户id).length === 0 ? 摘要 : null };
}

/** 少一样也不凑合：首页不能把没读到的说成没有。没读到时不提示，由页面决定怎么说。 */
export async function 读取首页摘要(已知协议数?: number | Promise<number>): Promise<首页摘要> {
  const 今天 = 取用户业务日期();
  const 我 = 认定用户();
  // An answer that is not a list of records throws here and fails the whole summary.
  const 读 = async (集合: 集合名, 条件?: Parameters<typeof 查询请求体>[1]) =>
    z.array(文档模式).parse((await 我.安静取得(文档契约, 查询请求体(集合, 条件))).data);
  const 数计划 = async () => {
    // 带着顺序，数据库才只取一份，而不是全部读出来再丢掉。
    const 计划们 = 读('user_protocols', { orderBy: { field: 'generatedAt', direction: 'desc' } });
    const 计划 = 计划们.then(([最新 = null]) => 读给人看('user_protocols', 协议文档模式.nullable(), 最新));
    // Perhaps nobody takes the plan; this handler keeps a failed read from surfacing as an
    // unhandled rejection, while the count below still reports it.
    计划.catch(() => undefined);
    留下的 = { 日期: 今天, 计划 };
    return (await 计划们).length;
  };
  const 都要的 = Promise.all([
    已知协议数 ?? 数计划(),
    读('diet_records', { filters: { date: 今天 }, limit: 1000 }),
    读('meal_photos', { filters: { date: 今天 }, limit: 100 }),
    读('user_assets'),
    读('user_profiles'),
  ]);
  // Started before waiting on the others so it runs alongside them. It catches its own failures,
  // so it cannot reject unobserved.
  const 记忆数 = 读取记忆数量(我);
  const [协议数, 今日饮食, 餐照们, [装备文档 = {}], [档案 = {}]] = await 都要的;
  const 装备们 = 取列表(装备文档.assets)
    .filter(是文档)
    .filter(({ status }) => !不在架上.includes(String(status)));
  const 性别 = 档案.gender === 'male' || 档案.gender === 'female' ? 档案.gender : null;
  const 任务 = 取文档(档案.onboardTasks);
  // Once the required reads are in, the memory count gets one more timer turn; if it has not
  // arrived, the last stored number is used, or 0.
  return {
    协议数,
    ...数饮食(今日饮食, 只要文本(餐照们.map(({ meal, photos }) => 取列表(photos).length > 0 && meal))),
    // 没有哪一屏显示它，所以谁也不等它。
    记忆数: await Promise.race([记忆数, 转一圈().then(上次的记忆数)]),
    装备数: 装备们.length,
    基本资料完成: 任务.info === true,
    肤质完成: typeof 档案.baumannType === 'string' && 档案.baumannType.length === 4,
    生理期完成: 性别 === 'male' || 任务.menstrual === true || 是文档(档案.menstrual),
    性别,
    功能引导完成: 取文档(档案.onboardingStages).featureGuide === true,
    装备选择完成: 任务.gear === true,
    今日饮食照片: 只要文本(餐照们.flatMap(({ photos }) => 取列表(photos))),
    装备照片: 只要文本(装备们.map(({ imageUrl }) => imageUrl)),
    首页标签: 列出标签(性别, 档案),
  };
}

function 列出标签(性别: 首页摘要['性别'], { skinConcerns, healthConcerns }: 文档): string[] {
  const 称呼 = 性别 === null ? [] : [性别 === 'male' ? '男生' : '女生'];
  // Duplicates go before the cut, so a repeated concern does not use up one of the four places.
  return [...new Set([...称呼, ...只要文本([...取列表(skinConcerns), ...取列表(healthConcerns)])])].slice(0, 最多标签);
}

/**
 * A timer callback runs after pending promise callbacks, so a memory count that has already
 * arrived wins the race.
 */
const 转一圈 = () => new Promise<void>((好) => setTimeout(好));

function 上次的记忆数(): number {
  const 用户id = 离线用户id();
  return (用户id === null ? null : 读取缓存值(用户id, 缓存名, 首页摘要模式)?.记忆数) ?? 0;
}

/** 数不到就用上次的，从不失败：首页不为一个数字停下。 */
export async function 读取记忆数量(我 = 认定用户()): Promise<number> {
  // 只有远程服务记着记忆。
  if (!有远端服务) return 0;
  try {
    return (await 我.安静取得(记忆数契约, {})).count;
  } catch (错误) {
    void 获得网页日志().warn('读取记忆数量失败，改用本机缓存的旧值', 错误);
    return 上次的记忆数();
  }
}
