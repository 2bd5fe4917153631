/** 页面与本地接口工作线程之间的消息；每条都恰好有一个同 id 的回答。 */
export type 纯前端请求消息 = {
  id: number;
  /** 接口路径；GET 的查询写在 “?” 之后。 */
  path: string;
  headers: Record<string, string>;
  method: string;
  /** JSON 文本；GET 时为空。 */
  body: string;
};

export type 纯前端命令 = { command: 'reset-admin-password'; password: string } | { command: 'reset-database' };
export type 纯前端命令消息 = { id: number } & 纯前端命令;

export type 纯前端响应消息 = {
  id: number;
  /** 接口回答的 HTTP 状态。 */
  status: number;
  /** 回答的 JSON 文本。 */
  body: string;
};
