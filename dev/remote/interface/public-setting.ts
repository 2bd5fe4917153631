/*
 * Builds a POST endpoint that answers one application setting without a login. The key given at
 * construction picks both the value that is read and the schema of the reply, so the two stay
 * paired.
 */
import * as z from 'zod';
import { Vorbel跨域头 } from '../../../service/app/cross-origin';
import { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../service/framework/plugins';
import { Right } from '../../../service/framework/result';
import { 常用接口返回器 } from '../../../service/framework/returner';
import { 应用设置们, 读取应用设置 } from '../model/app-settings';

/** 没有登录也能读的设置。 */
export function 造公开设置接口(路径: string, 键: keyof typeof 应用设置们): 接口 {
  const 读取 = 接口逻辑.构造([new JSON参数解析插件(z.object({}))], async () => new Right(await 读取应用设置(键)));
  // z.never() leaves no failure value to declare, because the logic above only ever returns a
  // Right.
  return new 接口(路径, 'post', 读取, new 常用接口返回器(z.never(), 应用设置们[键].模式, Vorbel跨域头));
}
