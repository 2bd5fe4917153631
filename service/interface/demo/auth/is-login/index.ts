/*
 * Serves the login-state logic 查询登录状态 under the demo contract 示例登录状态契约.
 */
import { 示例登录状态契约 } from '../../../../../web/toolkit/contracts/api/demo';
import { 实现契约 } from '../../../../interface-logic/project/app-interface';
import { 查询登录状态 } from '../../../../interface-logic/user/sign-in';

export default 实现契约(示例登录状态契约, 查询登录状态);
