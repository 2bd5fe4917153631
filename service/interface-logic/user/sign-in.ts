import { compare } from 'bcryptjs';
import { 登录状态契约 } from '../../../web/toolkit/contracts/api/session';
import { 密码登录契约 } from '../../../web/toolkit/contracts/api/users';
import { 环境变量 } from '../../../web/toolkit/contracts/settings';
import { 接口逻辑 } from '../../framework/logic';
import { JSON参数解析插件 } from '../../framework/plugins';
import { Left, Right } from '../../framework/result';
import { jwt插件, 数据库插件 } from '../../global/plugin';
import { 密码会被截断 } from '../../model/user/user-validation';

const 没有参数 = new JSON参数解析插件(登录状态契约.正文);
const 名字和密码 = new JSON参数解析插件(密码登录契约.正文);

/** 没有哪个密码对得上它，比起来却和真的一样费时。 */
const 谁也不是 = `$2b$${环境变量.BCRYPT_ROUNDS}$${'.'.repeat(53)}`;

/** 名字不存在和密码不对说同一句话，也花一样久，免得有人用它试出谁有账号。 */
export const 密码登录 = 接口逻辑.构造([名字和密码, jwt插件.签名器, 数据库插件], async ({ json, signJwt, 数据库 }) => {
  const 用户 = await 数据库
    .获得句柄()
    .selectFrom('user')
    .select(['id', 'pwd'])
    .where('name', '=', json.userName)
    .executeTakeFirst();
  const 对得上 = await compare(json.userPassword, 用户?.pwd ?? 谁也不是);
  if (!用户?.pwd || !对得上 || 密码会被截断(json.userPassword)) return new Left('用户不存在或密码错误');
  return new Right({ token: await signJwt({ userId: 用户.id }) });
});

export const 查询登录状态 = 接口逻辑.构造([没有参数, jwt插件.解析器, 数据库插件], async ({ userId, 数据库 }) => {
  if (userId === undefined) return new Right({ isLogin: false });
  const 用户 = await 数据库.获得句柄().selectFrom('user').select('id').where('id', '=', userId).executeTakeFirst();
  return new Right({ isLogin: 用户 !== undefined });
});

/** 只在本地模式里有：不用密码，以默认的管理员登录。 */
export const 本地登录 = 接口逻辑.构造([没有参数, jwt插件.签名器, 数据库插件], async ({ signJwt, 数据库 }) => {
  if (!环境变量.LOCAL_MODE) return new Left('未开启本地模式');
  const 用户 = await 数据库
    .获得句柄()
    .selectFrom('user')
    .select('id')
    .where('name', '=', 环境变量.DEFAULT_SYSTEM_USER)
    .executeTakeFirst();
  if (!用户) return new Left('默认系统用户不存在');
  return new Right({ token: await signJwt({ userId: 用户.id }) });
});
