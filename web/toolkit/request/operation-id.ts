/*
 * Makes operation numbers that grow from the last one kept in device storage.
 */
import { v4 as 新编号 } from 'uuid';
import { 本机存储 } from '../contracts/device-storage';
import { 项目标识 } from '../contracts/identity';

const 存储键 = `${项目标识}-last-operation`;

/**
 * `<设备>.<数字>`：同一台设备上，数字大的是后做的，刷新以后、别的标签页里也是。
 * 末尾的零头让同时取号的两个标签页也不相同：相同了，后一件就会被当作办过的。
 */
export function 新操作编号(): string {
  const [, 设备 = 新编号(), 号 = 0] = /^([^.]+)\.(\d+)$/.exec(本机存储.读(存储键) ?? '') ?? [];
  // If the clock was set back, the stored number plus one wins.
  const 编号 = `${设备}.${Math.max(Number(号) + 1, Date.now() * 1000) + Math.floor(Math.random() * 1000)}`;
  本机存储.写(存储键, 编号);
  return 编号;
}
