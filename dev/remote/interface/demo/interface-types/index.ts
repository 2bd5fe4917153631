import * as z from 'zod';
import type { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 本地接口列表 } from '../../../../../service/interface';
import { 实现契约 } from '../../../../../service/interface-logic/project/app-interface';
import { 接口类型契约 } from '../../../../../web/toolkit/contracts/api/demo';

type 模式 = z.core.JSONSchema.BaseSchema;

/** 指回自己的模式（任意 JSON）和写不出来的，都是 unknown。 */
function 写成类型(模式: 模式 | boolean | undefined): string {
  if (typeof 模式 !== 'object') return 'unknown';
  const { type, items, properties, required = [], additionalProperties } = 模式;
  const 取值们 = 'const' in 模式 ? [模式.const] : 模式.enum;
  const 几种 = 取值们?.map((值) => JSON.stringify(值)) ?? (模式.anyOf ?? 模式.oneOf)?.map(写成类型);
  if (几种) return 几种.join(' | ');
  if (模式.not) return 'never';
  if (type === 'array') return `Array<${写成类型(items as 模式)}>`;
  if (type !== 'object') return [type ?? 'unknown'].flat().join(' | ').replace('integer', 'number');
  if (!properties) return `Record<string, ${写成类型(additionalProperties)}>`;
  const 成员们 = Object.entries(properties).map(
    ([名, 值]) => `${名}${required.includes(名) ? '' : '?'}: ${写成类型(值)}`,
  );
  return 成员们.length === 0 ? '{}' : `{ ${成员们.join('; ')} }`;
}

/** 插件和返回器的模式都把内容包在一个成员里。 */
function 写出成员(外层: z.ZodType | undefined, 成员: 'json' | 'data'): string {
  return 写成类型(外层 && z.toJSONSchema(外层, { io: 'input', unrepresentable: 'any' }).properties?.[成员]);
}

function 写出接口(项: 接口): string {
  const 插件们 = 项.获得接口逻辑().获得插件们();
  const 参数 = 插件们.find((插件) => 插件 instanceof JSON参数解析插件)?.获得正确类型描述();
  const 返回器 = 项.获得接口返回器();
  return `  '${项.获得路径()}': {
    request: ${写出成员(参数, 'json')};
    success: ${写出成员(返回器.获得接口正确形式(), 'data')};
    fail: ${写出成员(返回器.获得接口错误形式(), 'data')};
  };`;
}

/** 两条路都回答的那些接口；类型由它们校验用的模式写出，不会与实际的不同。 */
const 导出类型 = 接口逻辑.构造(
  [new JSON参数解析插件(接口类型契约.正文)],
  async () => new Right({ types: `export type Interfaces = {\n${本地接口列表.map(写出接口).join('\n')}\n};` }),
);

export default 实现契约(接口类型契约, 导出类型);
