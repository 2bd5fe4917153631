/*
 * Adds a and b from the JSON body and returns the sum as res. No login check is bound in front,
 * and the same 逻辑 serves both the contract and 加法示例接口.
 */
import { 加法契约 } from '../../../../../web/toolkit/contracts/api/demo';
import { 接口逻辑 } from '../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../framework/plugins';
import { Right } from '../../../../framework/result';
import { 实现契约 } from '../../../../interface-logic/project/app-interface';

const 逻辑 = 接口逻辑.空逻辑().绑定(
  接口逻辑.构造([new JSON参数解析插件(加法契约.正文)], async ({ json: { a, b } }) => {
    return new Right({ res: a + b });
  }),
);

/** 只有加法这一步，不经过接口也能用。 */
export const 加法示例接口 = 逻辑.获得最后接口();

export default 实现契约(加法契约, 逻辑);
