import * as z from 'zod';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 任务分组, type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 读取饮食队列 } from '../../shell/data/diet-queue';
import { 读取饮食记录 } from '../../shell/data/diet-records';
import { 文档路径, 查询请求体 } from '../../shell/data/document-store';
import { type 如实标记集, 标记键, 读取如实记录标记 } from '../../shell/data/honest-marks';
import { 读取餐照记录 } from '../../shell/data/meal-photos';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import type { 任务说明表 } from '../day/groups';
import { 判断记录类型 } from './record-kind';

const 三餐 = ['breakfast', 'lunch', 'dinner'] as const;

export type 三餐进度 = { 已记: number; 总数: 3; 完成: boolean };
export type 饮食打卡动作 = { 项目: 协议任务项; 动作: 'check' | 'uncheck' };

type 记过的餐 = { meal?: string | undefined; photos?: readonly unknown[] | undefined };

/** 记了食物、拍了照、或如实说没吃，都算；加餐不算。 */
export function 计算三餐进度(
  日期: string,
  记录们: readonly 记过的餐[],
  餐照们: readonly 记过的餐[],
  标记: 如实标记集 | null,
): 三餐进度 {
  const 记过 = new Set([...记录们, ...餐照们.filter(({ photos }) => photos?.length)].map(({ meal }) => meal));
  const 已记 = 三餐.filter((餐) => 记过.has(餐) || 标记?.has(标记键('餐次', 日期, 餐))).length;
  return { 已记, 总数: 3, 完成: 已记 === 3 };
}

export async function 读取三餐进度(日期: string, 标记: 如实标记集 | null): Promise<三餐进度> {
  const [记录们, 餐照们] = await Promise.all([读取饮食记录(日期), 读取餐照记录(日期)]);
  return 计算三餐进度(日期, 记录们, 餐照们, 标记);
}

const 餐们模式 = z.array(z.looseObject({ meal: z.string().optional(), photos: z.array(z.unknown()).optional() }));

async function 直接问(集合: 'diet_records' | 'meal_photos', date: string): Promise<记过的餐[]> {
  const 响应 = await API管理器.请求postJson(文档路径, 查询请求体(集合, { filters: { date }, limit: 100 }));
  if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
  return 餐们模式.parse(响应.data.data);
}

/** 不靠缓存，也不靠打开页面时读的标记。有一样问不到、或还有没送到的饮食，就答 null。 */
async function 核对三餐进度(日期: string): Promise<三餐进度 | null> {
  const 用户id = 获得当前用户id();
  if (用户id === null || 读取饮食队列(用户id).length > 0) return null;
  try {
    const [记录们, 餐照们, 标记] = await Promise.all([
      直接问('diet_records', 日期),
      直接问('meal_photos', 日期),
      读取如实记录标记(),
    ]);
    return 标记 && 计算三餐进度(日期, 记录们, 餐照们, 标记);
  } catch (错误) {
    void 获得网页日志().warn('核对三餐进度失败', 错误);
    return null;
  }
}

/**
 * 三餐都有着落，饮食任务就该打勾；今天的又变得不齐了，就该取消。
 * 过去的日子从不自动取消；没有核对过也不取消：不知道不等于没记。
 */
export async function 计算饮食打卡动作(
  协议: 协议文档,
  日序号: number,
  元数据组: 任务说明表 | null | undefined,
  标记: 如实标记集 | null,
): Promise<{ 进度: number | null; 动作组: 饮食打卡动作[] }> {
  const 周 = 协议.weeklyProtocol;
  const 今天 = 取用户业务日期();
  const 日期 = 周 ? 业务日期偏移(周.startDate, 日序号) : '';
  const 任务们 = (周?.days[日序号] ?? []).filter((任务) => {
    const 说明 = 元数据组?.[任务.id];
    return 说明 && 任务分组(说明) === '记录' && 判断记录类型(任务) === 'diet';
  });
  if (任务们.length === 0 || 日期 > 今天) return { 进度: null, 动作组: [] };

  const 完成了 = ({ id }: 协议任务项) => 读取任务完成(协议, 日序号, id);
  let 进度 = await 读取三餐进度(日期, 标记);
  let 可取消 = false;
  if (!进度.完成 && 日期 === 今天 && 任务们.some(完成了)) {
    const 核对过的 = await 核对三餐进度(日期);
    可取消 = 核对过的 !== null;
    进度 = 核对过的 ?? 进度;
  }
  const 动作组 = 任务们.flatMap((项目): 饮食打卡动作[] => {
    if (进度.完成) return 完成了(项目) ? [] : [{ 项目, 动作: 'check' }];
    return 可取消 && 完成了(项目) ? [{ 项目, 动作: 'uncheck' }] : [];
  });
  return { 进度: 进度.已记, 动作组 };
}

/** 每天上次数到几顿，给饮食那一行显示。 */
const 已记餐数 = new Map<string, number | null>();
const 进行中 = new Map<string, Promise<void>>();
监听会话重置(() => {
  已记餐数.clear();
  进行中.clear();
});

export const 读取已记餐数 = (日期: string): number | null => 已记餐数.get(日期) ?? null;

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
  const 键 = `${参数.协议._id}:${参数.日序号}`;
  const 本次 =
    进行中.get(键) ??
    同步一次(参数, 切换, 仍有效).finally(() => {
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
  const 用户id = 获得当前用户id();
  try {
    const { 进度, 动作组 } = await 计算饮食打卡动作(协议, 日序号, 元数据组, 没吃标记);
    // 等回答时换了人：这些数字和打勾都不是他的。
    if (获得当前用户id() !== 用户id) return;
    if (协议.weeklyProtocol) 已记餐数.set(业务日期偏移(协议.weeklyProtocol.startDate, 日序号), 进度);
    for (const { 项目, 动作 } of 动作组) if (仍有效()) await 切换(项目, 动作 === 'uncheck', true);
  } catch (错误) {
    void 获得网页日志().error('同步饮食记录打卡失败', 错误);
  }
}
