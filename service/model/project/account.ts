/*
 * Reduces tutorial marks to the older set, in that set's order whatever the input order, and tests
 * policy versions for renewed consent.
 */
import * as z from 'zod';
import { type 教程标识, 旧教程标识Schema } from '../../../web/toolkit/contracts/api/account';
import { 当前政策版本 } from '../../../web/toolkit/contracts/identity';

/** 旧版本的应用遇到不认识的标识会出错。 */
export const 只留旧教程标识 = (标识们: readonly 教程标识[]) =>
  旧教程标识Schema.options.filter((标识) => 标识们.includes(标识));

export const 已看集合名Schema = z.enum(['journeyHidden']);

export const 政策版本需要重新同意 = (版本: string | null): boolean => 版本 !== 当前政策版本;
