/*
 * Combines diet records with the list of dishes already handled to work out what is on the pet's
 * table, how full it is and whether a meal was missed. 读取今日饮食 loads two days of records and the
 * profile into module variables, then 刷新喂食视图 derives the fields and writes them to the pet state.
 * The cache belongs to one user and one business day, and a session reset empties it.
 */
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取饮食记录 } from '../../shell/data/diet-records';
import type { 饮食记录 } from '../../shell/data/diet-shape';
import { type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 要多吃些, 计算每日热量目标 } from '../../shell/profile/calorie-target';
import { 监听会话重置 } from '../../shell/session/signals';
import { 匹配食物图标, 按id取食物图标 } from '../food-icons';
import { 今日摄入, 喂过的, 限到百分, 饭点没喂判断, 饱腹百分比 } from './rules';
import { type 今日菜项, 免饿渴提示, 取宠物状态, 宠物业务日, 更新宠物状态, 设置喝水目标 } from './state';

/** 一口茶、一粒糖，不值得端上桌。 */
const 最少热量 = 30;

/** 没读到的那一天是 undefined，不是空的。 */
let 已读: { 用户id: string; 日: string; 今天?: 饮食记录[]; 昨天?: 饮食记录[] } | null = null;
let 档案: 用户档案 | null = null;
export const 热量目标 = (): number => 计算每日热量目标(档案) ?? 1800;

监听会话重置(() => {
  已读 = null;
  档案 = null;
});

function 列出菜(记录们: readonly 饮食记录[], 处理过: ReadonlySet<string>): 今日菜项[] {
  // A record without calories passes this filter and is later shown as 300; one with 25 is dropped
  // as too small.
  return 记录们
    .filter(({ _id, calories = 100 }) => !处理过.has(_id) && calories >= 最少热量)
    .map(({ _id, foodName, calories = 300 }) => ({
      id: _id,
      菜名中文: foodName,
      菜名英文: foodName,
      图标: 匹配食物图标(foodName),
      热量: Math.round(calories),
    }));
}

export function 刷新喂食视图(): void {
  const { 已载入, 处理名单, 今日已拍的菜 } = 取宠物状态();
  const 日 = 宠物业务日();
  // A cache from another business day counts as not read, so both lists become undefined.
  const { 今天, 昨天 } = 已读?.日 === 日 ? 已读 : {};
  const 摄入 = 今日摄入(处理名单, 日, 今天 && 带餐次(今天));
  const 饱腹 = 饱腹百分比(摄入, 热量目标());
  const 今天喂的 = 喂过的(处理名单.filter(({ 业务日 }) => 业务日 === 日));
  const 吃下的 = (今天 ?? []).flatMap(({ _id, foodName }) =>
    今天喂的.has(_id) ? (按id取食物图标(匹配食物图标(foodName)) ?? []) : [],
  );
  const 处理过 = new Set(处理名单.map(({ 饮食记录id }) => 饮食记录id));
  // While yesterday is unread, spoiled dishes already on the table stay, except those handled
  // since.
  const 变质的 = 昨天
    ? 列出菜(昨天, 处理过).map((菜): 今日菜项 => ({ ...菜, 变质: true }))
    : 今日已拍的菜.filter(({ id, 变质 }) => 变质 && !处理过.has(id));
  const 现在 = new Date();
  更新宠物状态({
    今日摄入热量: 摄入,
    // 该多吃些的人，绒豆陪着吃：总还有一口的地方，不撑也不推。
    饱腹: Math.min(限到百分(饱腹), 要多吃些(档案) ? 99 : 100),
    今日已撑: !要多吃些(档案) && 摄入 > 热量目标(),
    今日甜: 吃下的.filter(({ 甜 }) => 甜).length,
    今日油辣: 吃下的.filter(({ 油辣 }) => 油辣).length,
    今日已科普分组: [...new Set(吃下的.map(({ 分组 }) => 分组))],
    // 还不知道喂过哪些，就不端菜，也不喊饿。
    ...(已载入 &&
      今天 && {
        饭点没喂:
          !免饿渴提示() && 饭点没喂判断(现在.getHours(), 现在.getMinutes(), 带餐次(今天), 喂过的(处理名单), 饱腹),
        今日已拍的菜: [...列出菜(今天, 处理过), ...变质的],
      }),
  });
}

/** 桌上没有菜的时候：网慢或没读成，不等于今天没吃。 */
export function 为什么没有菜(): '没读到' | '没记过' | '吃光了' {
  if (!取宠物状态().已载入 || !已读?.今天) return '没读到';
  return 已读.今天.length > 0 ? '吃光了' : '没记过';
}

export const 带餐次 = (记录们: readonly 饮食记录[]) =>
  记录们.map(({ _id, meal, calories = 300 }) => ({ id: _id, 餐次: meal, 热量: Math.round(calories) }));

export async function 读取今日饮食(用户id: string): Promise<void> {
  const 日 = 宠物业务日();
  if (已读?.用户id !== 用户id || 已读.日 !== 日) {
    已读 = { 用户id, 日 };
    更新宠物状态({ 今日已拍的菜: [], 饭点没喂: false });
  }
  // Keeps the cache object this call started with. A change of user or day, or a reset, replaces
  // it, and the identity check after the await then drops the late answers.
  const 这一次 = 已读;
  // A failed read is logged and gives undefined, so earlier records are kept.
  const 读 = (日期: string, 说法: string) =>
    读取饮食记录(日期).catch((错误: unknown) => void 获得网页日志().warn(说法, 错误));
  const [今天, 昨天, 新的] = await Promise.all([
    读(日, '宠物页读取今天的饮食记录失败'),
    读(业务日期偏移(日, -1), '宠物页读取昨天的饮食记录失败'),
    读取用户档案().catch(() => null),
  ]);
  if (这一次 !== 已读) return;
  档案 = 新的 ?? 档案;
  if (档案) 设置喝水目标(档案.weight);
  if (昨天) 这一次.昨天 = 昨天;
  if (今天) 这一次.今天 = 今天;
  刷新喂食视图();
}

/** 服务已经到了新的一天，桌上的菜还是按前一天摆的。 */
export async function 跟上业务日(): Promise<void> {
  if (已读 && 已读.日 !== 宠物业务日()) await 读取今日饮食(已读.用户id);
}
