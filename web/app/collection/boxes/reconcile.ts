/*
 * Matches the service's box status with the layers recorded on this device and yields what to draw
 * plus what a missed day cost. 认下最新 decides the path: a fresh answer is stored and compared with
 * the old record, while an offline copy or overtaken answer only feeds the view. Hints about lost
 * days are saved here for a later 取走断签提示.
 */
import type { 盲盒状态 } from '../../../toolkit/contracts/api/collection';
import { 层序列, type 拆层状态, 计算拆层状态 } from '../../../toolkit/contracts/box-layers';
import { 取用户业务日期 } from '../../shell/session/business-day';
import {
  保存拆层进度,
  保存断签提示,
  取走断签提示,
  type 层参数,
  拆层发件箱,
  type 拆层进度,
  认下最新,
  读取拆层进度,
} from './layer-progress';

export type 断签事件 =
  | { 类型: '无' }
  | { 类型: '少了机会'; 次数: number }
  | { 类型: '重新包回去'; 层数: number; 少了机会: number; 起始层号: number };
/** `开过了`：这份离线的副本说的盒子，在这台设备上已经开过。下一个要联了网才知道。 */
export type 层视图 = { 状态: 拆层状态; 进度: 拆层进度; 事件: 断签事件; 开过了?: boolean };

const 无事: 断签事件 = { 类型: '无' };

/**
 * 断签先扣还没用的机会，不够再把拆掉的层包回去。包回去几层，看服务还认几层：
 * 断了几天又做回来几天，进度补上了，层不会自己再开。
 */
function 比较进度(上次: 拆层进度, 现在: 拆层进度, 总层数: number): 断签事件 {
  const 原有 = Math.min(上次.上次进度, 总层数);
  const 已拆 = Math.min(上次.已拆层数, 原有);
  const 起始层号 = Math.min(已拆, 现在.已拆层数, 现在.上次进度);
  const 层数 = 已拆 - 起始层号;
  // Four earned and two opened, now one earned and one opened: 起始层号 is 1, one layer is wrapped
  // again, and 4 - 1 - 1 leaves two lost chances.
  const 少了机会 = Math.max(0, 原有 - 现在.上次进度 - 层数);
  if (层数 > 0) return { 类型: '重新包回去', 层数, 少了机会, 起始层号 };
  return 少了机会 > 0 ? { 类型: '少了机会', 次数: 少了机会 } : 无事;
}

/** 上一次对账时已经做完的那一天。 */
let 做完的一天: string | null = null;

/**
 * 把服务的状态和本机记的层对上。`问时的号` 是去问之前 `取号` 得到的；离线的副本没有号。
 * 副本和被抢了先的回答都可能比本机旧，不拿来改本机的记录。
 */
export function 对账拆层进度(用户id: string, 状态: 盲盒状态, 问时的号: number | null): 层视图 | null {
  if (状态.allCollected) return null;
  const { boxNumber: 盒号, requiredDays, displayProgress, openedLayers, openedToday } = 状态;
  const 总层数 = 层序列(requiredDays).length;
  const 视图 = (进度: 拆层进度, 事件: 断签事件): 层视图 => ({
    状态: 计算拆层状态(requiredDays, 进度.上次进度, 进度.已拆层数),
    进度,
    事件,
  });

  const 记着的 = 读取拆层进度(用户id);
  const 同一盒 = 记着的?.盒号 === 盒号 ? 记着的 : null;
  // An offline copy has no number, so the short circuit keeps it from moving 最近改动.
  const 最新 = 问时的号 !== null && 认下最新(问时的号);
  if (!最新 && 同一盒) {
    return { ...视图(同一盒, 无事), 开过了: 问时的号 === null && 同一盒.已拆层数 >= 总层数 };
  }

  // 今天拆掉的层，不因为又取消了一个勾就包回去。
  const 攒下的 = openedToday ? Math.max(displayProgress, openedLayers) : displayProgress;
  const 上次进度 = Math.min(Math.max(0, Math.floor(攒下的)), 总层数);
  const [待交] = 拆层发件箱.排着的(用户id);
  // A layer still queued counts as opened, but not beyond the days earned.
  const 没送到的 = 待交?.盒号 === 盒号 ? Math.min(待交.已拆层数, 上次进度) : 0;
  const 进度 = { 盒号, 已拆层数: Math.min(Math.max(openedLayers, 没送到的), 总层数), 上次进度 };
  if (!最新) return 视图(进度, 无事);

  保存拆层进度(用户id, 进度);
  const 今天 = `${用户id}:${取用户业务日期()}`;
  // 自己刚取消了今天的一个勾，不是断签。
  const 刚取消 = 做完的一天 === 今天 && 状态.today !== '完成';
  做完的一天 = 状态.today === '完成' ? 今天 : null;
  const 事件 = 同一盒 && !刚取消 ? 比较进度(同一盒, 进度, 总层数) : 无事;
  // 一天只进一格：一下回来两格，或者又满了，就是漏掉的那天补上了，别再说断了。
  const 多了 = 进度.上次进度 - (同一盒 ?? 进度).上次进度;
  if (多了 > 1 || (多了 === 1 && 进度.上次进度 === 总层数)) 取走断签提示(用户id);
  if (事件.类型 === '少了机会') 保存断签提示(用户id, { 盒号, 类型: '少机会', 起始层号: 0, 层数: 0 });
  if (事件.类型 === '重新包回去')
    保存断签提示(用户id, { 盒号, 类型: '包回', 起始层号: 事件.起始层号, 层数: 事件.层数 });
  return 视图(进度, 事件);
}

/** 交给拆盒场景的层。视图是画页面时算的；那之后别处又对过账或拆过，以本机最新的记录为准。 */
export function 当前盒层参数(用户id: string, { 状态, 进度: 当时的 }: Pick<层视图, '状态' | '进度'>): 层参数 {
  const 记着的 = 读取拆层进度(用户id);
  const 进度 = 记着的?.盒号 === 当时的.盒号 ? 记着的 : 当时的;
  const { 序列, 已拆层数, 可拆层数 } = 计算拆层状态(状态.总层数, 进度.上次进度, 进度.已拆层数);
  return { 配置: { 序列, 已拆层数, 可拆层数 }, 进度 };
}
