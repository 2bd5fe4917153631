/** 框架用到的连接操作；浏览器和服务器的 WebSocket 都有。 */
export interface 客户端连接 {
  readonly readyState: number;
  /** 交给了它、还没送出去的。 */
  readonly bufferedAmount: number;
  send(文本: string, 完成?: (错误?: Error | null) => void): void;
  close(代码?: number, 原因?: string): void;
  addEventListener(事件: 'close', 回调: () => void): void;
  addEventListener(事件: 'message', 回调: (事件: { data: unknown }) => void): void;
}

/** 客户端 id → 它打开的推送连接。 */
export class WebSocket管理器 {
  private readonly 连接们 = new Map<string, 客户端连接>();
  /**
   * The mark belongs to the connection object and not to the id, so a new connection under the
   * same id can be claimed again. Being weak, the set does not keep removed connections in memory.
   */
  private readonly 有主的 = new WeakSet<客户端连接>();

  查询连接存在(id: string): boolean {
    return this.连接们.has(id);
  }

  获得连接(id: string): 客户端连接 | undefined {
    return this.连接们.get(id);
  }

  /** 页面为每个请求开一条：头一个带着它的 id 来的请求是主人，之后谁再说这个 id 都没有用。 */
  认领连接(id: string): 客户端连接 | undefined {
    const 连接 = this.获得连接(id);
    // An unknown id and a connection already claimed look the same to the caller.
    if (!连接 || this.有主的.has(连接)) return undefined;
    this.有主的.add(连接);
    return 连接;
  }

  增加连接(id: string, 连接: 客户端连接): void {
    this.连接们.set(id, 连接);
  }

  删除连接(id: string): void {
    this.连接们.delete(id);
  }

  async 关闭所有连接(): Promise<void> {
    // The list is copied and the map emptied before closing, so close handlers that change the map
    // cannot disturb the loop.
    const 连接们 = [...this.连接们.values()];
    this.连接们.clear();
    for (const 连接 of 连接们) 连接.close();
  }
}

export const 全局WebSocket管理器单例 = new WebSocket管理器();
