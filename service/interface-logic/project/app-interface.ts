/*
 * Turns a contract plus a function into a post interface. 造应用接口 parses the body, merges in the
 * operation id from the address, checks the login and then runs the function with the userId.
 * 造事务接口 does the same but runs the function through 办在事务里, which also handles contracts marked
 * 办一次. The possible failures and the response headers are derived from the contract in 契约返回器.
 */
import type { Transaction } from 'kysely';
import * as z from 'zod';
import { type 失败文字, type 契约, type 推送消息, 没同意AI } from '../../../web/toolkit/contracts/api/contract';
import { 编号文本 } from '../../../web/toolkit/contracts/limited-text';
import { Vorbel跨域头, 应用会问 } from '../../app/cross-origin';
import { 接口 } from '../../framework/interface';
import { 接口逻辑 } from '../../framework/logic';
import { JSON参数解析插件, Query参数解析插件 } from '../../framework/plugins';
import type { 推送通道 } from '../../framework/plugins/web-socket';
import { type Either, Left, Right } from '../../framework/result';
import { type 带详情错误, 常用接口返回器 } from '../../framework/returner';
import { 全局数据库管理器 } from '../../global/global';
import type { 数据库表 } from '../../model/project/schema';
import { 检查系统用户登录 } from '../check/check-login-jwt';
import { 本地可用 } from '../payload';
import { 收回了AI同意 } from './account/preferences';
import { 只办一次 } from './once';

/**
 * Login failures by identity; a contract that names no identity counts as 用户.
 */
const 身份失败 = { 公开: [], 用户: ['未登录'], 管理员: ['未登录', '非管理员'] } as const;
type 身份失败<约> = (typeof 身份失败)[约 extends { 身份: infer 谁 extends '公开' | '管理员' } ? 谁 : '用户'][number];

export type 收到的正文<约 extends 契约> = z.output<约['正文']>;
export type 契约结局<约 extends 契约> = Promise<Either<带详情错误<失败文字<约>>, z.input<约['成功']>>>;
/** 只推得出契约里的消息。 */
export type 契约通道<约> = Omit<推送通道, '推送'> & { 推送: (消息: 推送消息<约>) => Promise<boolean> };

export function 契约返回器({ 路径, 成功, 失败 = [], 身份, 交给AI }: 契约) {
  // An AI contract for a normal user with its own failure X allows 未登录, X and 没同意AI.
  const 失败们 = [...身份失败[身份 ?? '用户'], ...失败, ...(交给AI ? [没同意AI] : [])];
  const 头 = 应用会问(路径) ? Vorbel跨域头 : {};
  return new 常用接口返回器<z.ZodType, z.ZodType>(失败们.length > 0 ? z.literal(失败们) : z.never(), 成功, 头);
}

/** 逻辑自己挑插件、查身份；路径、回答和失败照契约。 */
export function 实现契约<约 extends 契约>(
  约: 约,
  逻辑: NoInfer<接口逻辑<never, object, 带详情错误<失败文字<约> | 身份失败<约>>, z.input<约['成功']>>>,
): 接口 {
  return new 接口<unknown, unknown>(约.路径, 'post', 逻辑, 契约返回器(约), 约.仅远端 ? {} : 本地可用);
}

/**
 * Runs after the login check and hands the upstream value on unchanged, so the next step still
 * receives userId.
 */
const 检查AI同意 = 接口逻辑.构造([], async (_参数, 上游: { userId: string }) =>
  (await 收回了AI同意(全局数据库管理器.获得句柄(), 上游.userId)) ? new Left(没同意AI) : new Right(上游),
);
/** 登录了；会交给 AI 的，还要没有收回过同意。 */
export const 检查身份 = ({ 交给AI }: 契约): typeof 检查系统用户登录 =>
  (交给AI ? 检查系统用户登录.绑定(检查AI同意) : 检查系统用户登录) as typeof 检查系统用户登录;

const 带编号 = z.object({ operationId: 编号文本.min(1).optional() });
/** 编号写在地址里：并进正文，后面的人只看一处。 */
export const 地址里的编号 = new Query参数解析插件(带编号);
/**
 * The address is spread last, so its operationId wins over one in the body. If the address has
 * none, the body's value stays.
 */
export const 并入编号 = <体>({ 办一次 }: 契约, 正文: 体, 地址里的: object): 体 =>
  办一次 ? { ...正文, ...地址里的 } : 正文;
/** 装着上一版应用的手机，把编号写在正文里。 */
const 编号在内 = <约 extends 契约>({ 正文, 办一次 }: 约) =>
  (办一次 && !(正文 instanceof z.ZodObject && 正文.def.catchall) ? z.intersection(正文, 带编号) : 正文) as 约['正文'];

/** 应用自己的接口都是一个样子：先查登录，再做一件事。`办一次` 的要在 `办在事务里` 做。 */
export function 造应用接口<约 extends 契约 & { 身份?: never }>(
  约: 约,
  执行: NoInfer<(userId: string, 正文: 收到的正文<约>) => 契约结局<约>>,
): 接口 {
  const 插件们 = [new JSON参数解析插件<约['正文']>(编号在内(约)), 地址里的编号] as const;
  const 步骤 = 接口逻辑.构造(插件们, ({ json, query }, { userId }: { userId: string }) =>
    执行(userId, 并入编号(约, json, query)),
  );
  // Binding puts the identity check first: the step runs only after it succeeds and takes userId
  // from its result.
  return 实现契约(约, 检查身份(约).绑定(步骤) as never);
}

type 事务里做的<约 extends 契约> = (事务: Transaction<数据库表>, userId: string, 正文: 收到的正文<约>) => 契约结局<约>;

/** 契约说 `办一次` 的，编号和结局跟做的事一起提交。 */
export async function 办在事务里<约 extends 契约>(
  约: 约,
  用户id: string,
  正文: 收到的正文<约>,
  执行: NoInfer<事务里做的<约>>,
): 契约结局<约> {
  // Here a failure from the function goes straight to 执行事务Either as its result.
  if (!约.办一次) return 全局数据库管理器.执行事务Either((事务) => 执行(事务, 用户id, 正文));
  // The generic body type does not show operationId, so it is parsed out again; it may be
  // undefined.
  const { operationId: 编号 } = 带编号.parse(正文);
  // The outcome is wrapped in an extra Right, so the transaction call sees a Right even when the
  // function answered with a failure. The try() below takes the wrapper off and gives the caller
  // the inner outcome.
  const 办好 = await 全局数据库管理器.执行事务Either(
    async (事务) => new Right(await 只办一次(事务, { 约, 用户id, 编号, 正文 }, () => 执行(事务, 用户id, 正文))),
  );
  return 办好.try();
}

/** 在一个事务里做事：只等待这个事务的查询；答失败或抛出异常，什么也不留下。 */
export function 造事务接口<约 extends 契约 & { 身份?: never }>(约: 约, 执行: NoInfer<事务里做的<约>>): 接口 {
  return 造应用接口(约, (userId, 正文) => 办在事务里(约, userId, 正文, 执行));
}
