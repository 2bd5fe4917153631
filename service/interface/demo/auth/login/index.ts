/*
 * Exposes the shared password login logic 密码登录 through the demo contract 示例登录契约.
 */
import { 示例登录契约 } from '../../../../../web/toolkit/contracts/api/demo';
import { 实现契约 } from '../../../../interface-logic/project/app-interface';
import { 密码登录 } from '../../../../interface-logic/user/sign-in';

export default 实现契约(示例登录契约, 密码登录);
