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
import 取消聊天动作 from './project/vorbel/chat-action/cancel';
import 确认聊天动作 from './project/vorbel/chat-action/confirm';
import 撤销聊天动作 from './project/vorbel/chat-action/undo';
import 文档存取 from './project/vorbel/database';
import 账号摘要 from './project/vorbel/me';
import 体验改进开关 from './project/vorbel/me/experience-improvement';
import 账号偏好 from './project/vorbel/me/preferences';
import 隐私政策 from './project/vorbel/me/privacy-policy';
import 来源问卷 from './project/vorbel/me/signup-source';
import 账号时区 from './project/vorbel/me/time-zone';
import 教程标记 from './project/vorbel/me/tutorials';
import 建档完成 from './project/vorbel/onboarding/complete';
import 协议打卡 from './project/vorbel/protocol/toggle';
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
  取消聊天动作,
  确认聊天动作,
  撤销聊天动作,
  文档存取,
  体验改进开关,
  账号摘要,
  账号偏好,
  隐私政策,
  来源问卷,
  账号时区,
  教程标记,
  协议打卡,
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
