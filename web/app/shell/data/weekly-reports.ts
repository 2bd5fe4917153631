import * as z from 'zod';
import { 读取集合 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 周报模式 = z.looseObject({ _id: z.string(), weekStart: z.string() });
export type 周报 = z.infer<typeof 周报模式>;

const 最多缓存 = 10;

/** 最近的一周在前。 */
export function 读取周报(): Promise<周报[]> {
  const 校验 = z.array(周报模式);
  return 离线读缓存读取({
    接口: 'user_weekly_reports',
    校验,
    加载: async () =>
      校验.parse(
        await 读取集合('user_weekly_reports', { orderBy: { field: 'weekStart', direction: 'desc' }, limit: 100 }),
      ),
    缓存裁剪: (周报们) => 周报们.slice(0, 最多缓存),
  });
}
