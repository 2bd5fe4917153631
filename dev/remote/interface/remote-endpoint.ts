import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';

/** 和两边都有的接口一个写法；只是页面里的工作线程不回答它。 */
export const 造远端接口: typeof 造应用接口 = (路径, 形式, 执行) => 造应用接口(路径, 形式, 执行, {});
