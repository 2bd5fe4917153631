import {
  保存生成设置契约,
  type 安全回答,
  安全回答有效毫秒,
  安全确认模式,
  type 安全确认记录,
} from '../../../toolkit/contracts/api/guide';
import type { 计划类别 } from '../../../toolkit/contracts/guide-document';
import { 安静取得 } from '../../../toolkit/request/call';
import type { 用户档案 } from '../../shell/data/profiles';
import { 服务此刻 } from './precheck';

/** 人真的答过的题。男性不问怀孕，替他填的“否”不在里面：后来改了性别，这一题要真的问。 */
export type 答过的安全 = { [题 in keyof 安全回答]?: boolean | undefined };
export type 确认过的安全 = 答过的安全 & { confirmedAt: number };

const 是男性 = (档案: 用户档案 | null) => 档案?.gender === 'male';

/** 该问的都答了，才有一份送得出去的。 */
export const 补全安全 = (安全: 答过的安全 | undefined, 档案: 用户档案 | null): 安全确认记录 | null =>
  安全确认模式.safeParse({ confirmedAt: 0, ...安全, ...(是男性(档案) && { pregnancy: false }) }).data ?? null;

export const 此刻确认 = (安全: 答过的安全): 确认过的安全 => ({ ...安全, confirmedAt: 服务此刻() });

/**
 * 写说明书、排计划之前都过这一关：只认这一天里由人确认过、该问的都问了的回答。
 * 答 null 就得先去问，不论人是从哪里来的。
 */
export function 作数的安全(安全: 确认过的安全 | undefined, 档案: 用户档案 | null): 安全确认记录 | null {
  const 全的 = 补全安全(安全, 档案);
  return 全的 && 服务此刻() - 全的.confirmedAt < 安全回答有效毫秒 ? 全的 : null;
}

/** 账号上存着的那一次。 */
export function 上次的安全(档案: 用户档案 | null): 确认过的安全 | undefined {
  const { data } = 安全确认模式.safeParse(档案?.onboardingStages?.safetyScreen);
  return data && 是男性(档案) ? { ...data, pregnancy: undefined } : data;
}

type 记着的 = { 安全草稿?: 答过的安全 | undefined; 安全?: 确认过的安全 | undefined };

/** 改了、还没按下一步的：照从前的回答写的说明书，不能就这样排成计划。 */
export const 没确认的安全 = ({ 安全草稿, 安全 }: 记着的 = {}) => (安全 ? undefined : 安全草稿);

/** 这台设备记着的和账号上的，后确认的算数，早先的草稿也不再拿出来。改了却没有确认的，请人再看一眼。 */
export function 接上安全({ 安全草稿, 安全 }: 记着的, 档案: 用户档案 | null): 记着的 {
  const 上次 = 上次的安全(档案);
  const 照账号的 = !没确认的安全({ 安全草稿, 安全 }) && 上次 && 上次.confirmedAt > (安全?.confirmedAt ?? 0);
  return 照账号的 ? { 安全草稿: undefined, 安全: 上次 } : { 安全草稿, 安全 };
}

export async function 存生成设置(categories: 计划类别[], safetyScreen: 安全确认记录): Promise<void> {
  const 回答 = await 安静取得(保存生成设置契约, { categories, safetyScreen });
  if ('error' in 回答 || !回答.success) throw new Error('保存生成设置失败');
}
