import * as z from 'zod';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得 } from '../../../toolkit/request/call';
import { 接口请求错误, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用, 记录网络请求失败 } from '../../../toolkit/request/network-state';
import { 选择语言文案 } from '../../../toolkit/texts';
import { 英文单复数 } from '../../../toolkit/texts/pair';
import { 标记饮食数据已更新 } from '../session/signals';
import {
  上传离线饮食队列,
  应用饮食队列,
  排入饮食队列,
  有待传修改,
  记进饮食缓存,
  读取饮食队列,
  送出饮食修改,
  type 饮食队列项,
} from './diet-queue';
import { 创建饮食记录, 计算份量修改, type 饮食记录, 饮食记录模式, type 饮食输入 } from './diet-shape';
import { 提示失败, 用令牌问, 读取集合 } from './document-store';
import { 丢了就去看 } from './lost-answer';
import { 列出缓存条件, 离线用户id, 离线读缓存读取 } from './read-cache';

const 接口 = 'diet_records';

/** 引导练习用的记录：只在内存里，不送也不存。 */
export type 练习饮食记录 = { 记录: 饮食记录[] };

/** 不给日期就是全部日期。不提示：饮食页自己说得清。 */
export async function 读取饮食记录(日期: string | null = null, 练习?: 练习饮食记录 | null): Promise<饮食记录[]> {
  if (练习) return structuredClone(练习.记录.filter(({ date }) => 日期 === null || date === 日期));
  const 校验 = z.array(饮食记录模式);
  const 记录们 = await 离线读缓存读取({
    接口,
    条件: 日期,
    校验,
    加载: async () =>
      校验.parse(
        await 读取集合(
          接口,
          {
            filters: 日期 === null ? {} : { date: 日期 },
            orderBy: { field: 'createdAt', direction: 'desc' },
            limit: 100,
          },
          安静取得,
        ),
      ),
    无缓存兜底: () => [],
  });
  const 用户id = 离线用户id();
  return 用户id === null ? 记录们 : 应用饮食队列(记录们, 读取饮食队列(用户id), 日期);
}

/** 补传之后，让离线时看的那几天也是新的。 */
export async function 刷新饮食记录缓存(日期们: readonly string[]): Promise<void> {
  const 用户id = 离线用户id();
  const 缓存过的 = 用户id === null ? [] : 列出缓存条件(用户id, 接口);
  try {
    for (const 条件 of new Set([...日期们, ...缓存过的])) {
      if (条件 === null || 业务日期Schema.safeParse(条件).success) await 读取饮食记录(条件 as string | null);
    }
  } catch (错误) {
    void 获得网页日志().warn('刷新饮食记录缓存失败', 错误);
  }
}

export async function 添加饮食记录(输入: 饮食输入, 练习?: 练习饮食记录 | null): Promise<void> {
  const 记录 = 创建饮食记录(输入);
  if (练习) {
    if (!练习.记录.some(({ operationId }) => operationId === 记录.operationId)) 练习.记录.push(记录);
    return;
  }
  await 离线兜底写入(记录._id, { 类型: 'add', 操作编号: 记录.operationId, 记录 });
}

export async function 修改饮食记录份量(
  记录: 饮食记录,
  克数: number,
  热量: number,
  练习?: 练习饮食记录 | null,
): Promise<void> {
  const 字段 = 计算份量修改(记录, 克数, 热量);
  if (练习) {
    练习.记录 = 练习.记录.map((旧的) => (旧的._id === 记录._id ? { ...旧的, ...字段 } : 旧的));
    return;
  }
  await 离线兜底写入(记录._id, { 类型: 'update', 记录id: 记录._id, 字段 });
}

export async function 删除饮食记录(记录id: string, 练习?: 练习饮食记录 | null): Promise<void> {
  if (练习) {
    练习.记录 = 练习.记录.filter(({ _id }) => _id !== 记录id);
    return;
  }
  await 离线兜底写入(记录id, { 类型: 'remove', 记录id });
}

/** 手机上没网时排进队列，对调用方就算成了；浏览器里再送一次，还不成才算失败。服务的拒绝总是抛出。 */
async function 离线兜底写入(记录id: string, 修改: 饮食队列项): Promise<void> {
  const 用户id = 离线用户id();
  const 问 = 用令牌问(API管理器.获得token());
  let 可能已送到 = false;
  try {
    // 一餐有好几样：头一样等满了时限，后面的不再各等一遍。
    if (用户id !== null && 当前网络不可用()) throw new 网络请求错误('网络不可用');
    if (用户id !== null && 有待传修改(用户id, 记录id)) await 先送前面的修改(用户id, 记录id);
    可能已送到 = navigator.onLine;
    const 送出 = () => 送出饮食修改(修改, 问).then(() => true);
    await (用户id === null ? 丢了就去看(送出(), 送出) : 送出());
    if (用户id !== null) 记进饮食缓存(用户id, 修改);
  } catch (错误) {
    if (用户id === null || !(错误 instanceof 网络请求错误)) {
      await 提示失败(错误);
      throw 错误;
    }
    排入饮食队列(用户id, 修改.类型 === 'add' && 可能已送到 ? { ...修改, 送出过: true } : 修改);
    // 连着网却没等到回答的，也要有“网络回来了”来补传：下一个成功的请求就是。
    if (可能已送到) 记录网络请求失败();
  }
  标记饮食数据已更新();
}

/** 离线时加的还在队列里，服务还不认识它：直接改会落空。 */
async function 先送前面的修改(用户id: string, 记录id: string): Promise<void> {
  const { 被拒绝 } = await 上传离线饮食队列(用户id);
  if (被拒绝.length > 0) throw new 接口请求错误(离线饮食被拒说明(被拒绝.length));
  if (有待传修改(用户id, 记录id)) throw new 网络请求错误('前面的修改还没有送到');
}

export const 离线饮食被拒说明 = (条数: number): string =>
  选择语言文案(
    () => `有 ${条数} 条离线记录的饮食没能保存，已被服务器拒绝。`,
    () =>
      `${条数} offline meal ${英文单复数(条数, 'record was', 'records were')} rejected by the server and could not be saved.`,
  );
