/*
 * Fetches today's weather for the rough location and turns a high UV level into reminder texts.
 * Each user has one cached answer, which holds for the same day, the same rounded position and the
 * same language. When one of these differs, the service is asked again and a successful answer
 * replaces the old one.
 */
import * as z from 'zod';
import { 今日天气契约, type 天气, 天气模式 } from '../../../toolkit/contracts/api/weather';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 安静调用 } from '../../../toolkit/request/call';
import { 填入文案, 带上项目词条, 格式化数字 } from '../../../toolkit/texts';
import { 天气词条 } from '../../../toolkit/texts/tables/weather';
import { 读取粗略位置 } from '../native/location';
import { 获得当前用户id } from '../session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';

const { 翻译项目词条 } = 带上项目词条(天气词条);
const 缓存模式 = z.object({ 日期: z.string(), 位置键: z.string(), 天气: 天气模式 });

/** `已完成` 是 false 时服务没答上来，过一会儿可以再问。 */
export async function 读取今日天气(用户id: string, 日期: string): Promise<{ 已完成: boolean; 天气: 天气 | null }> {
  const 位置 = 有远端服务 ? await 读取粗略位置() : null;
  // The user may have changed while the location was being read. This and a missing location count
  // as finished, so the caller has no reason to ask again.
  if (!位置 || 获得当前用户id() !== 用户id) return { 已完成: true, 天气: null };
  const [键, locale] = [用户键(每用户存储键.今日天气, 用户id), 获得当前语言()];
  // 天气只要知道在哪一带，一公里上下：更细的不送出去。
  const [latitude, longitude] = [位置.纬度, 位置.经度].map((度) => Number(度.toFixed(2))) as [number, number];
  // 30.271 and 120.151 give “30.27,120.15” plus the language, so switching languages also asks
  // again.
  const 位置键 = `${latitude},${longitude}|${locale}`;
  const 缓存 = 读取存储JSON(键, 缓存模式);
  if (缓存?.日期 === 日期 && 缓存.位置键 === 位置键) return { 已完成: true, 天气: 缓存.天气 };
  const 响应 = await 安静调用(今日天气契约, { latitude, longitude, locale });
  if (响应.status !== 'success') {
    void 获得网页日志().warn('读取今日天气失败', 响应.status);
    // Nothing is stored on this path, so the next call goes to the service again.
    return { 已完成: false, 天气: null };
  }
  写入存储(键, JSON.stringify({ 日期, 位置键, 天气: 响应.data }));
  return { 已完成: true, 天气: 响应.data };
}

const 等级词条 = {
  low: '紫外线等级低',
  moderate: '紫外线等级中',
  high: '紫外线等级高',
  'very-high': '紫外线等级很高',
  extreme: '紫外线等级极高',
} as const;

export const 紫外线等级文案 = (等级: 天气['uvLevel']): string => 翻译项目词条(等级词条[等级]);

export type 紫外线提醒 = { 名称: string; 标题: string; 正文: string };

/** 不到“高”就不打扰。 */
export function 写紫外线提醒(天气: 天气 | null): 紫外线提醒 | null {
  if (!天气 || 天气.uvLevel === 'low' || 天气.uvLevel === 'moderate') return null;
  const 填的 = { city: 天气.city, n: 格式化数字(天气.uvIndex), level: 紫外线等级文案(天气.uvLevel) };
  return {
    名称: 翻译项目词条('紫外线提醒无障碍'),
    标题: 翻译项目词条('紫外线提醒标题'),
    正文: 填入文案(翻译项目词条('紫外线提醒正文'), 填的),
  };
}
