/*
 * Tells whether registration is open. The body is parsed by the contract and the database plugin
 * supplies the handle through which the flag is looked up.
 */
import { 注册开关契约 } from '../../../../web/toolkit/contracts/api/users';
import { 接口逻辑 } from '../../../framework/logic';
import { JSON参数解析插件 } from '../../../framework/plugins';
import { Right } from '../../../framework/result';
import { 数据库插件 } from '../../../global/plugin';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import { 注册开着 } from '../../../interface-logic/user/account';

/** 登录页在有人登录之前就问，所以不查登录。 */
const 查询注册开关 = 接口逻辑.构造([new JSON参数解析插件(注册开关契约.正文), 数据库插件], async ({ 数据库 }) => {
  return new Right({ enable_register: await 注册开着(数据库) });
});

export default 实现契约(注册开关契约, 查询注册开关);
