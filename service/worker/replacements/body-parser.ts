/** 线程收到消息时已经解析过正文，这里只补上没有正文的情况。 */
export const json =
  (_选项?: unknown) =>
  (请求: { body?: unknown }, _响应: unknown, 继续: () => void): void => {
    // Later handlers can read body fields without an undefined check.
    if (请求.body === undefined) 请求.body = {};
    继续();
  };

export default { json };
