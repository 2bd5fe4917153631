/*
 * Creates one shared signal and exports its notify and subscribe ends.
 */
import { 创建信号 } from '../shell/session/signals';

export const [通知记忆变化, 订阅记忆变化] = 创建信号();
