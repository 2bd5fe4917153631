/** 接口线程和嵌套的数据库线程之间的消息。 */
export type 请求内容 =
  | { 操作: '打开'; 文件名: string; 引擎地址?: string }
  | { 操作: '执行'; sql: string; 参数: readonly unknown[] }
  | { 操作: '自定义'; 类型: string; 数据: unknown }
  | { 操作: '关闭' };
/**
 * The sender picks the id and the reply repeats it, so answers are matched by id.
 */
export type 数据库请求 = 请求内容 & { id: number };
export type 数据库回复 = { id: number; 成功: true; 值: unknown } | { id: number; 成功: false; 消息: string };
