/*
 * Counts how many of a day's three main meals are accounted for and derives from that whether diet
 * tasks should be ticked or unticked. Records and photos come from the service, queued edits on
 * the device are applied, and honest marks cover skipped meals. 计算饮食打卡动作 only decides; 执行饮食打卡同步
 * acts through the caller's toggle and keeps the count for display. Counts and running syncs are
 * module state, emptied on a session reset.
 */
import * as z from 'zod';
import { 文档契约 } from '../../../toolkit/contracts/api/documents';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 安静调用 } from '../../../toolkit/request/call';
import { 应用饮食队列, 读取饮食队列 } from '../../shell/data/diet-queue';
import { 存着的饮食记录模式 } from '../../shell/data/diet-shape';
import { 查询请求体, 读出文档们 } from '../../shell/data/document-store';
import { 三餐, type 如实标记集, 没吃的餐, 读取如实记录标记 } from '../../shell/data/honest-marks';
import { 离线用户id } from '../../shell/data/read-cache';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import type { 任务说明表 } from '../day/groups';
import { 取记录类型 } from './record-kind';

/** 吃了的和如实说没吃的都算 `已记`。 */
export type 三餐进度 = { 已记: number; 没吃: number; 总数: 3; 完成: boolean };
export type 饮食打卡动作 = { 项目: 协议任务项; 动作: 'check' | 'uncheck' };

const 餐照们模式 = z.array(z.looseObject({ meal: z.string(), photos: z.array(z.unknown()) }));

/** 每半分钟就问一次，所以失败不提示；也不用缓存：旧的、空的都会把勾弄错。 */
async function 问当天(集合: 'diet_records' | 'meal_photos', date: string): Promise<JSON对象[]> {
  const 响应 = await 安静调用(文档契约, 查询请求体(集合, { filters: { date }, limit: 100 }));
  // An empty list here would read as "no meals" and could untick today's task, so a failure has to
  // throw.
  if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
  return 响应.data.data;
}

/** 记了食物或拍了照的餐；手机上还没送到的修改也算。 */
export async function 读取记过的餐(日期: string): Promise<Set<string | undefined>> {
  const [记录们, 餐照们] = await Promise.all([问当天('diet_records', 日期), 问当天('meal_photos', 日期)]);
  const 用户id = 离线用户id();
  const 吃的 = 应用饮食队列(
    读出文档们('diet_records', 存着的饮食记录模式, 记录们),
    用户id ? 读取饮食队列(用户id) : [],
    日期,
  );
  const 拍的 = 餐照们模式.parse(餐照们).filter(({ photos }) => photos.length > 0);
  // An entry without a meal puts undefined in the set, which matches none of the three meals when
  // they are counted.
  return new Set([...吃的, ...拍的].map(({ meal }) => meal));
}

/** 加餐不算。 */
export async function 读取三餐进度(日期: string, 标记: 如实标记集 | null): Promise<三餐进度> {
  const 记过 = await 读取记过的餐(日期);
  // 记过 is passed in so that a meal both marked and recorded counts once. Three marks with
  // breakfast and lunch recorded give 2 + 1 = 3, not 5.
  const 没吃 = 没吃的餐(标记, 日期, 记过).length;
  const 已记 = 三餐.filter((餐) => 记过.has(餐)).length + 没吃;
  return { 已记, 没吃, 总数: 3, 完成: 已记 === 3 };
}

/**
 * 三餐都有着落，饮食任务就该打勾；今天的又变得不齐了，就该取消。
 * 过去的日子从不自动取消；标记没有刚刚问到也不取消：不知道不等于没记。
 */
export async function 计算饮食打卡动作(
  协议: 协议文档,
  日序号: number,
  元数据组: 任务说明表 | null | undefined,
  标记: 如实标记集 | null,
): Promise<{ 进度: 三餐进度 | null; 动作组: 饮食打卡动作[] }> {
  const 周 = 协议.weeklyProtocol;
  const 今天 = 取用户业务日期();
  const 日期 = 周 ? 业务日期偏移(周.startDate, 日序号) : '';
  const 任务们 = (周?.days[日序号] ?? []).filter((任务) => 取记录类型(任务, 元数据组) === 'diet');
  // Dates are YYYY-MM-DD strings, so comparing them as text follows the calendar. Leaving here
  // also spares the requests.
  if (任务们.length === 0 || 日期 > 今天) return { 进度: null, 动作组: [] };

  const 完成了 = ({ id }: 协议任务项) => 读取任务完成(协议, 日序号, id);
  let 进度 = await 读取三餐进度(日期, 标记);
  let 可取消 = false;
  // The marks passed in may be old, so before an untick they are read again and the meals
  // recounted. If that read gives null, the first count stands and nothing is unticked.
  if (!进度.完成 && 日期 === 今天 && 任务们.some(完成了)) {
    const 新标记 = await 读取如实记录标记();
    可取消 = 新标记 !== null;
    if (新标记) 进度 = await 读取三餐进度(日期, 新标记);
  }
  const 动作组 = 任务们.flatMap((项目): 饮食打卡动作[] => {
    if (进度.完成) return 完成了(项目) ? [] : [{ 项目, 动作: 'check' }];
    return 可取消 && 完成了(项目) ? [{ 项目, 动作: 'uncheck' }] : [];
  });
  return { 进度, 动作组 };
}

/** 每天上次数到的，给饮食那一行显示。 */
const 数过的 = new Map<string, 三餐进度 | null>();
const 进行中 = new Map<string, Promise<void>>();
监听会话重置(() => {
  数过的.clear();
  进行中.clear();
});

export const 数过的三餐 = (日期: string): 三餐进度 | null => 数过的.get(日期) ?? null;

export type 饮食打卡同步参数 = {
  协议: 协议文档;
  日序号: number;
  元数据组: 任务说明表 | null | undefined;
  没吃标记: 如实标记集 | null;
};
/** 打勾或取消一项；`自动` 的修改不出声，失败也不打扰人。 */
export type 切换打卡 = (项目: 协议任务项, 当前已完成: boolean, 自动: true) => Promise<unknown>;

/** 让饮食任务跟着饮食记录走；从不抛出。同一天同时只跑一次，后来的等它。 */
export function 执行饮食打卡同步(
  参数: 饮食打卡同步参数,
  切换: 切换打卡,
  仍有效: () => boolean = () => true,
): Promise<void> {
  // While a run for this plan and day is going, a second caller gets its promise, and that
  // caller's own 切换 and 仍有效 are not used.
  const 键 = `${参数.协议._id}:${参数.日序号}`;
  const 本次 =
    进行中.get(键) ??
    同步一次(参数, 切换, 仍有效).finally(() => {
      // A session reset may have cleared the map and a newer run taken the key; the old run must
      // not remove that entry.
      if (进行中.get(键) === 本次) 进行中.delete(键);
    });
  进行中.set(键, 本次);
  return 本次;
}

async function 同步一次(
  { 协议, 日序号, 元数据组, 没吃标记 }: 饮食打卡同步参数,
  切换: 切换打卡,
  仍有效: () => boolean,
): Promise<void> {
  // Taken before the first wait, to compare with the user signed in once the answers arrive.
  const 用户id = 获得当前用户id();
  try {
    const { 进度, 动作组 } = await 计算饮食打卡动作(协议, 日序号, 元数据组, 没吃标记);
    // 等回答时换了人：这些数字和打勾都不是他的。
    if (获得当前用户id() !== 用户id) return;
    if (协议.weeklyProtocol) 数过的.set(业务日期偏移(协议.weeklyProtocol.startDate, 日序号), 进度);
    // 仍有效 is asked before each item, so a run can stop halfway; items toggled by then stay
    // toggled.
    for (const { 项目, 动作 } of 动作组) if (仍有效()) await 切换(项目, 动作 === 'uncheck', true);
  } catch (错误) {
    void 获得网页日志().error('同步饮食记录打卡失败', 错误);
  }
}
