/*
 * Stores the tone switch per user: without a user, reading gives '温柔' and setting does nothing;
 * the event follows the write, so listeners read the new value.
 */
import { 写入存储, 每用户存储键, 用户键, 读取存储开关 } from '../storage-keys';
import { 获得当前用户id } from './current-user';

/** 发给服务的也是这两个词。 */
export type 对话语气 = '温柔' | '毒舌';

/** 设置里的“毒舌模式”；只记在这台设备上。 */
export function 当前对话语气(): 对话语气 {
  const 用户id = 获得当前用户id();
  return 用户id !== null && 读取存储开关(用户键(每用户存储键.毒舌模式, 用户id)) ? '毒舌' : '温柔';
}

export const 语气变化事件 = 'vorbel-tone-change';

export function 设置毒舌模式(开: boolean): void {
  const 用户id = 获得当前用户id();
  if (用户id === null) return;
  写入存储(用户键(每用户存储键.毒舌模式, 用户id), String(开));
  window.dispatchEvent(new Event(语气变化事件));
}
