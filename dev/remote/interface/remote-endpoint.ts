/*
 * Turns a contract and a plain function into an endpoint, for requests without a login, with a
 * push channel, or with uploaded files. Plugins parse the request, the function gets the parsed
 * parts, and 实现契约 wraps the outcome. The push and form kinds bind their step behind 检查身份, which
 * supplies the userId.
 */
import type { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { Form参数解析插件, JSON参数解析插件, WebSocket插件 } from '../../../service/framework/plugins';
import type { 上传文件 } from '../../../service/framework/request';
import {
  地址里的编号,
  type 契约结局,
  type 契约通道,
  实现契约,
  并入编号,
  type 收到的正文,
  检查身份,
} from '../../../service/interface-logic/project/app-interface';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';

/** 只有远端才有的几种接口；普通的用 `造应用接口`。 */

type 登录者 = { userId: string };

/** 不用登录。 */
export function 造公开接口<约 extends 契约 & { 身份: '公开' }>(
  约: 约,
  执行: NoInfer<(正文: 收到的正文<约>) => 契约结局<约>>,
): 接口 {
  return 实现契约(约, 接口逻辑.构造([new JSON参数解析插件<约['正文']>(约.正文)], ({ json }) => 执行(json)) as never);
}

/** 页面没开推送连接时，通道为空。 */
export function 造推送接口<约 extends 契约 & { 身份?: never; 推送: unknown }>(
  约: 约,
  执行: NoInfer<(userId: string, 正文: 收到的正文<约>, 通道: 契约通道<约> | undefined) => 契约结局<约>>,
): 接口 {
  const 插件们 = [new JSON参数解析插件<约['正文']>(约.正文), new WebSocket插件()] as const;
  const 步骤 = 接口逻辑.构造(插件们, ({ json, 推送通道 }, { userId }: 登录者) =>
    执行(userId, json, 推送通道 as 契约通道<约> | undefined),
  );
  // The cast to never switches off type checking for this argument, so plugins that do not suit
  // the contract are not caught when compiling.
  return 实现契约(约, 检查身份(约).绑定(步骤) as never);
}

/** 页面把照片压到 1 MB 以内才送。多给一个文件，好答得出“请选择一张图片”。 */
const 照片限度 = { limits: { fileSize: 10 * 1024 * 1024, files: 2, fields: 10, fieldSize: 10_000 } };

/** 契约没提的文件字段不交给 `执行`。 */
export function 造表单接口<约 extends 契约 & { 身份?: never; 文件: readonly string[] }>(
  约: 约,
  执行: NoInfer<(userId: string, 正文: 收到的正文<约>, 文件们: 上传文件[]) => 契约结局<约>>,
): 接口 {
  // The size limit is 10 × 1024 × 1024 = 10,485,760 bytes for each file.
  const 表单 = new Form参数解析插件<约['正文']>(约.正文, 照片限度);
  const 步骤 = 接口逻辑.构造([表单, 地址里的编号] as const, ({ form, query }, { userId }: 登录者) =>
    执行(
      userId,
      并入编号(约, form.data, query),
      form.files.filter(({ fieldname }) => 约.文件.includes(fieldname)),
    ),
  );
  return 实现契约(约, 检查身份(约).绑定(步骤) as never);
}
