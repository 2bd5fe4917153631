/*
 * Offers to feed the pet after a meal has been saved, at most once per meal and three times a day.
 * 领取喂食提示 decides and records the offer in per-user storage; 提示喂食 shows it after a short delay.
 */
import * as z from 'zod';
import { 双语 } from '../../../toolkit/texts';
import { 填绒豆名字 } from '../../shell/data/mascot-name';
import { 显示顶部行动提示 } from '../../shell/kit/toasts/action-toast';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { 取走回宠物页预约, type 哪一餐, 预约喂食面板 } from '../hand-over';

const 最少热量 = 30;
const 每天最多几次 = 3;
const 稍等毫秒 = 600;
const 已提示模式 = z.object({ 日期: z.string(), 餐次: z.array(z.string()) });

type 刚存的 = 哪一餐 & { 最大单条热量: number };

/** 答是就算提示过了。本来就是从小窝来拍的那一餐不用说。 */
export function 领取喂食提示(用户id: string, { 日期, 餐次, 最大单条热量 }: 刚存的): boolean {
  const 小窝要的 = 取走回宠物页预约();
  if (小窝要的?.日期 === 日期 && 小窝要的.餐次 === 餐次) return false;
  if (日期 !== 取用户业务日期() || 最大单条热量 < 最少热量) return false;
  const 键 = 用户键(每用户存储键.已提示喂食, 用户id);
  const 记录 = 读取存储JSON(键, 已提示模式);
  // An entry from another date counts as empty, so one stored key is enough and the limit starts
  // over each day.
  const 提示过的 = 记录?.日期 === 日期 ? 记录.餐次 : [];
  if (提示过的.length >= 每天最多几次 || 提示过的.includes(餐次)) return false;
  写入存储(键, JSON.stringify({ 日期, 餐次: [...提示过的, 餐次] }));
  return true;
}

export function 提示喂食(这一餐: 刚存的, 宿主: ShadowRoot, 去小窝: () => void): void {
  const 用户id = 获得当前用户id();
  if (用户id === null || !领取喂食提示(用户id, 这一餐)) return;
  setTimeout(() => {
    // The page may have been removed during the delay.
    if (!宿主.isConnected) return;
    显示顶部行动提示({
      文字: 填绒豆名字(双语('这顿饭可以喂给{pet}了', 'You can feed this meal to your pet')),
      动作文字: 双语('去喂它', 'Feed now'),
      停留毫秒: 4000,
      点击() {
        预约喂食面板();
        去小窝();
      },
    });
  }, 稍等毫秒);
}
