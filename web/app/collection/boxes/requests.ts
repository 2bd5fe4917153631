/*
 * Sends the open, gift-open and reveal requests and turns each answer into a small result. Both
 * kinds of opening share 请求, differing only in contract, preparation and table of known refusals.
 * The operation id is normally kept from the first request until the reveal succeeds or the
 * service gives a known refusal, so a lost answer can be asked for again. 看过的绒豆 holds figures
 * already seen, until the session is reset or their reveal fails.
 */
import { 开盒契约, 拆送的盒子契约, 揭晓契约, type 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { 全部系列, 支持的系列ids } from '../../../toolkit/contracts/collectibles';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静调用, 认定用户 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import { 补交拆层进度, 记下开了 } from './layer-progress';
import { 丢掉操作编号, 取操作编号, 留着的编号 } from './operation-id';

export type 拆盒失败原因 = '盒子没攒满' | '已集齐' | '其他';
export type 拆盒结果 =
  { 类型: '成功'; 绒豆: 绒豆记录 } | { 类型: '业务失败'; 原因: 拆盒失败原因 } | { 类型: '网络失败' };

/** 人已经看过的：揭晓还在路上，离线的副本也不知道，都不必再演。没送到的不算。 */
export const 看过的绒豆 = new Set<string>();
监听会话重置(() => 看过的绒豆.clear());

/** 送的盒子开了，没看到是谁就关上：编号留着，再拆得的还是这一只。服务直接发的，不是拆出来的。 */
export const 还能再拆 = ({ id, seriesId, revealedAt, boxNumber }: 绒豆记录): boolean =>
  !(revealedAt || boxNumber || 看过的绒豆.has(id) || 留着的编号(获得当前用户id() ?? '', 0) === undefined) &&
  全部系列.some((系列) => 系列.id === seriesId && !系列.只能指定发放);

type 拆法 = {
  契约: typeof 开盒契约 | typeof 拆送的盒子契约;
  名: string;
  先做?: () => Promise<void>;
  原因表: Record<string, 拆盒失败原因>;
};

async function 请求({ 契约, 名, 先做, 原因表 }: 拆法, 用户id: string, 盒号: number): Promise<拆盒结果> {
  if (获得当前用户id() !== 用户id) return { 类型: '网络失败' };
  const 我 = 认定用户();
  const 问 = (operationId: string) => 我.安静调用(契约, { operationId, supportedSeriesIds: 支持的系列ids() });
  try {
    // Layers go first, because the service can refuse the box while its wrapping is not fully
    // opened.
    await 先做?.();
    const 编号 = 取操作编号(用户id, 盒号);
    let 响应 = await 问(编号);
    // 这个编号开出的那只已经揭晓了，或者揭晓还在路上：它不属于眼前的盒子。
    if (响应.status === 'success' && (响应.data.figure.revealedAt || 看过的绒豆.has(响应.data.figure.id))) {
      丢掉操作编号(用户id, 盒号, 编号);
      响应 = await 问(取操作编号(用户id, 盒号));
    }
    if (响应.status === 'success') {
      记下开了(用户id, 盒号);
      return { 类型: '成功', 绒豆: 响应.data.figure };
    }
    // Only texts in the table count as refusals; any other failure falls through to 网络失败 and keeps
    // its id.
    const 原因 = 响应.status === 'fail' && Object.entries(原因表).find(([文字]) => 文字 === 响应.data)?.[1];
    if (原因) {
      丢掉操作编号(用户id, 盒号, 编号);
      return { 类型: '业务失败', 原因 };
    }
    void 获得网页日志().warn(`${名}请求失败`, 响应.status, 响应.data);
  } catch (错误) {
    void 获得网页日志().warn(`${名}请求异常`, 错误);
  }
  return { 类型: '网络失败' };
}

const 当前的盒子: 拆法 = {
  契约: 开盒契约,
  名: '拆盒',
  先做: 补交拆层进度,
  原因表: {
    盲盒还没攒满: '盒子没攒满',
    盒子还没攒满: '盒子没攒满',
    已集齐: '已集齐',
    功能未开启: '其他',
    包装还没拆完: '其他',
  },
};

const 送的盒子: 拆法 = {
  契约: 拆送的盒子契约,
  名: '拆送的盒子',
  原因表: { 已集齐: '已集齐', 没有可拆的盲盒: '其他', 没有可拆的盒子: '其他', 功能未开启: '其他' },
};

export const 请求开盒接口 = (用户id: string, 盒号: number): Promise<拆盒结果> => 请求(当前的盒子, 用户id, 盒号);
export const 请求拆送的盒子接口 = (用户id: string, 盒号: number): Promise<拆盒结果> => 请求(送的盒子, 用户id, 盒号);

export async function 请求揭晓接口(用户id: string, 盒号: number, 记录id: string): Promise<boolean> {
  // 退出登录时场景被收走，也会走到这里。
  if (获得当前用户id() !== 用户id) return false;
  // Marked before asking, so a status read meanwhile does not offer it again; a failure takes the
  // mark back.
  看过的绒豆.add(记录id);
  // Read before the wait, so an id made for a later opening is not dropped by mistake.
  const 编号 = 留着的编号(用户id, 盒号);
  try {
    const 响应 = await 安静调用(揭晓契约, { figureRecordId: 记录id });
    if (响应.status === 'success') {
      丢掉操作编号(用户id, 盒号, 编号);
      return true;
    }
    void 获得网页日志().warn('揭晓请求失败', 响应.status, 响应.data);
  } catch (错误) {
    void 获得网页日志().warn('揭晓请求异常', 错误);
  }
  看过的绒豆.delete(记录id);
  return false;
}
