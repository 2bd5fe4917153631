/*
 * Remembers per user that the plan preview is done, and holds the single pending preview that
 * other modules can wait on.
 */
import { 项目标识 } from '../../../toolkit/contracts/identity';
import { 写入存储, 用户键, 读取存储 } from '../../shell/storage-keys';

/** 不以 vorbel_ 开头：退出再登录，也不用再看一遍。 */
const 键 = (用户id: string) => 用户键(`${项目标识}:plan-preview-done`, 用户id);

export const 计划预览待展示 = (用户id: string): boolean => 读取存储(键(用户id)) === null;

export function 标记计划预览完成(用户id: string): void {
  写入存储(键(用户id), '1');
}

/** 说明书正在变成预览页时才有；人点了答那一页，取消了答 null。 */
export const 待签计划预览: { 值: { 点击: Promise<HTMLElement | null> } | null } = { 值: null };
