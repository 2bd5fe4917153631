import type { 接口 } from '../framework/interface';
import 示例登录状态 from './demo/auth/is-login';
import 示例登录 from './demo/auth/login';
import 示例加法 from './demo/base/add';
import 示例新建账号 from './demo/crud/user/create';
import 示例删除账号 from './demo/crud/user/delete';
import 示例列出账号 from './demo/crud/user/read';
import 示例账号改名 from './demo/crud/user/update';
import 登录状态 from './project/is-login';
import 本地登录 from './project/local-login';
import 登录 from './project/login';
import 注册 from './project/register';
import 应用本地登录 from './project/vorbel/auth/local-login';
import 建档完成 from './project/vorbel/onboarding/complete';
import 查询注册开关 from './system/get-enable-registration';
import 读取系统配置 from './system/get-system-config';
import 修改系统配置 from './system/update-system-config';
import 读取用户配置 from './user/get-user-config';
import 读取用户信息 from './user/get-user-info';
import 修改用户配置 from './user/update-user-config';
import 重设密码 from './user-admin/update-password';

/** 页面里的工作线程和 Node 里的服务都回答的接口。 */
export const 本地接口列表: readonly 接口[] = [
  示例登录状态,
  示例登录,
  示例加法,
  示例新建账号,
  示例删除账号,
  示例列出账号,
  示例账号改名,
  登录状态,
  本地登录,
  登录,
  注册,
  查询注册开关,
  读取系统配置,
  修改系统配置,
  重设密码,
  读取用户配置,
  读取用户信息,
  修改用户配置,
  应用本地登录,
  建档完成,
];
