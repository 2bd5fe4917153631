/*
 * Keeps one flag per user and closing step in storage; only its presence counts, and the value is
 * merely the time.
 */
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../storage-keys';

/** 收尾的每一段只走一次；退出登录也不忘。存不下，那一段下次再来。 */
const 创建标记 = (键: string) => ({
  已写: (用户id: string): boolean => 读取存储(用户键(键, 用户id)) !== null,
  写入(用户id: string): void {
    写入存储(用户键(键, 用户id), String(Date.now()));
  },
});

export const 承诺标记 = 创建标记(每用户存储键.承诺已签);
export const 通知引导标记 = 创建标记(每用户存储键.通知引导已看);
export const 组件引导标记 = 创建标记(每用户存储键.组件引导已看);
