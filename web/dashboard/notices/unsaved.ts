/*
 * Keeps one half-written announcement in tab storage and checks it against a schema when it is
 * read back.
 */
import * as z from 'zod';
import { 公告保存请求模式, 公告候选用户模式, 公告状态模式 } from '../../toolkit/contracts/announcement';
import { 标签页存储 } from '../../toolkit/contracts/device-storage';
import { 项目标识 } from '../../toolkit/contracts/identity';
import { 后台的人 } from '../token';

/**
 * The key includes 后台的人, so people sharing a tab do not get each other's text.
 */
const 存储键 = `${项目标识}-dashboard-unsaved-notice-${后台的人}`;

const 没存下的公告模式 = 公告保存请求模式.pick({ id: true, copy: true, audience: true }).extend({
  status: 公告状态模式,
  users: z.array(公告候选用户模式),
  没回音的: 公告保存请求模式.shape.copy.optional(),
});
export type 没存下的公告 = z.infer<typeof 没存下的公告模式>;

/** 登录过期、重新载入时写到一半的公告：留在这个标签页里，写它的人回来接着写。 */
export const 留下公告 = (公告: 没存下的公告): void => 标签页存储.写(存储键, JSON.stringify(公告));
export const 不留公告 = (): void => 标签页存储.写(存储键, null);
export const 有没存下的公告 = (): boolean => 标签页存储.读(存储键) !== null;

export function 取回公告(): 没存下的公告 | undefined {
  // Broken JSON or data that no longer fits the schema throws; the stored copy is then cleared, so
  // it cannot fail again next time.
  try {
    return 没存下的公告模式.parse(JSON.parse(标签页存储.读(存储键) ?? ''));
  } catch {
    不留公告();
    return undefined;
  }
}
