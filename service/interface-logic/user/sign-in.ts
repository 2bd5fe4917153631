/*
 * Answers password login, login-state queries and password-free local login, all from the user
 * table. Password login goes through the attempt limit, the row, the hash comparison and then the
 * signature. Both logins sign the claims made by 写声明, which 查询登录状态 later checks with 令牌有效.
 */
import * as z from 'zod';
import { 登录状态契约 } from '../../../web/toolkit/contracts/api/session';
import { 密码登录契约 } from '../../../web/toolkit/contracts/api/users';
import { 环境变量 } from '../../../web/toolkit/contracts/settings';
import { 接口逻辑 } from '../../framework/logic';
import { JSON参数解析插件, 自定义插件 } from '../../framework/plugins';
import { Left, Right } from '../../framework/result';
import { jwt插件, 数据库插件 } from '../../global/plugin';
import { 密码会被截断 } from '../../model/user/user-validation';
import { 密码对得上 } from './account';
import { 猜测限制 } from './guess-limit';
import { 令牌有效, 写声明, 声明列 } from './login-claims';

const 没有参数 = new JSON参数解析插件(登录状态契约.正文);
const 名字和密码 = new JSON参数解析插件(密码登录契约.正文);

/** 贡献 `来处`，即对方的地址；页面里的服务没有外人，也就没有它。 */
export const 来处插件 = new 自定义插件<{ 来处?: string | undefined }, never>(
  z.never(),
  z.object({ 来处: z.string().optional() }),
  async ({ ip }) => new Right({ 来处: ip }),
);

const 猜密码 = new 猜测限制({ 名字: 5, 地址: 30, 最长停顿: 60_000 });

/** 没有哪个密码对得上它，比起来却和真的一样费时。 */
const 谁也不是 = `$2b$${环境变量.BCRYPT_ROUNDS}$${'.'.repeat(53)}`;

/** 名字不存在和密码不对说同一句话，也花一样久，免得有人用它试出谁有账号。 */
export const 密码登录 = 接口逻辑.构造([名字和密码, 来处插件, jwt插件.签名器, 数据库插件], async (参数) => {
  const { json, 来处, signJwt, 数据库 } = 参数;
  // Three outcomes: undefined when there is no address and so no limit, null when refused, and a
  // function when the attempt is already charged as wrong.
  const 猜对了 = 来处 === undefined ? undefined : 猜密码.开始(json.userName, 来处);
  if (猜对了 === null) return new Left('尝试次数太多，请稍后再试');
  const 用户 = await 数据库
    .获得句柄()
    .selectFrom('user')
    .select(['pwd', ...声明列])
    .where('name', '=', json.userName)
    .executeTakeFirst();
  const 对得上 = await 密码对得上(json.userPassword, 用户?.pwd ?? 谁也不是, 来处);
  // These tests wait until the comparison is done, so a missing name or an overlong password
  // returns no earlier. A password that 密码会被截断 reports is refused even if its hash matched.
  if (!用户?.pwd || !对得上 || 密码会被截断(json.userPassword)) return new Left('用户不存在或密码错误');
  // Failed logins have returned above and stay charged.
  猜对了?.();
  return new Right({ token: await signJwt(写声明(用户)) });
});

export const 查询登录状态 = 接口逻辑.构造([没有参数, jwt插件.解析器, 数据库插件], async ({ 数据库, ...声明 }) => {
  // Claims without a userId are answered as logged out, without a query.
  if (声明.userId === undefined) return new Right({ isLogin: false });
  const 用户 = await 数据库
    .获得句柄()
    .selectFrom('user')
    .select('id')
    .where('id', '=', 声明.userId)
    .where(令牌有效(声明))
    .executeTakeFirst();
  return new Right({ isLogin: 用户 !== undefined });
});

/** 只在本地模式里有：不用密码，以默认的管理员登录。 */
export const 本地登录 = 接口逻辑.构造([没有参数, jwt插件.签名器, 数据库插件], async ({ signJwt, 数据库 }) => {
  // The flag is read on each request, so switching it takes effect without rebuilding the logic.
  if (!环境变量.LOCAL_MODE) return new Left('未开启本地模式');
  const 用户 = await 数据库
    .获得句柄()
    .selectFrom('user')
    .select(声明列)
    .where('name', '=', 环境变量.DEFAULT_SYSTEM_USER)
    .executeTakeFirst();
  if (!用户) return new Left('默认系统用户不存在');
  return new Right({ token: await signJwt(写声明(用户)) });
});
