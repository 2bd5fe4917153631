/*
 * Registers ordinary, non-administrator accounts. The registration switch, the name and password
 * rules and the attempt limit are passed in that order before 创建账号 runs, so badly formed input
 * uses up no attempt.
 */
import { 注册契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Left } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import { 创建账号, 注册开着 } from '../../../interface-logic/user/account';
import { 猜测限制 } from '../../../interface-logic/user/guess-limit';
import { 来处插件 } from '../../../interface-logic/user/sign-in';
import { 验证密码, 验证用户名 } from '../../../model/user/user-validation';

const 参数 = new JSON参数解析插件(注册契约.正文);
/** 一个名字只注册一次，所以只有地址这一项管用。 */
const 注册限制 = new 猜测限制({ 名字: 30, 地址: 30, 最长停顿: 60_000 });

const 注册 = 接口逻辑.构造([参数, 来处插件, 数据库插件], async ({ json: { userName, userPassword }, 来处, 数据库 }) => {
  if (!(await 注册开着(数据库))) return new Left('注册未启用');
  const 问题 = 验证用户名(userName) ?? 验证密码(userPassword);
  if (问题) return new Left(问题);
  // The returned callback is never called, so successful registrations stay counted too: the 30th
  // within a day from one place sets the first pause, one second long.
  if (来处 !== undefined && !注册限制.开始(userName, 来处)) return new Left('尝试次数太多，请稍后再试');
  return 创建账号(数据库, { name: userName, 密码: userPassword, 是管理员: false, 来处 });
});

export default 实现契约(注册契约, 注册);
