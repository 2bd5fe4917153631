/*
 * Binds 本地登录契约 to 本地登录, which refuses unless LOCAL_MODE is on.
 */
import { 本地登录契约 } from '../../../../web/toolkit/contracts/api/session';
import { 实现契约 } from '../../../interface-logic/project/app-interface';
import { 本地登录 } from '../../../interface-logic/user/sign-in';

export default 实现契约(本地登录契约, 本地登录);
