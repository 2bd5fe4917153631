/*
 * Extends the framework's socket registry with ways to close a client's connection, rewrite its
 * pushes or swap them in pairs. Rewriting and swapping replace send on the connection object
 * itself, so repeated calls stack. When no connection is found for the id, nothing happens.
 */
import { WebSocket管理器, type 客户端连接 } from '../../../service/framework/socket-registry';
import type { 推送控制 } from './faults';

const 最多压住毫秒 = 2000;

/** 和框架自己的一样，只是推送可以被动手脚。 */
export class 可捣乱的WebSocket管理器 extends WebSocket管理器 implements 推送控制 {
  断开(客户端id: string): void {
    this.获得连接(客户端id)?.close();
  }

  /** 一个请求一条连接，所以只改它的。 */
  改写(客户端id: string, 改: (文本: string) => string): void {
    const 连接 = this.获得连接(客户端id);
    if (!连接) return;
    const 送出: 客户端连接['send'] = 连接.send.bind(连接);
    连接.send = (文本, 完成) => 送出(改(文本), 完成);
  }

  /** 从现在起，这条连接上的推送两条一换；落单的压一会儿再送出。 */
  乱序(客户端id: string): void {
    const 连接 = this.获得连接(客户端id);
    if (!连接) return;
    const 送出: 客户端连接['send'] = 连接.send.bind(连接);
    let 压着的: string | undefined;
    let 定时: NodeJS.Timeout | undefined;
    const 放出 = () => {
      clearTimeout(定时);
      if (压着的 !== undefined && 连接.readyState === 1) 送出(压着的);
      压着的 = undefined;
    };
    连接.send = (文本, 完成) => {
      // Sending A then B delivers B, then A. A lone A leaves after 2000 ms if the socket is still
      // open, though its callback has already run.
      if (压着的 === undefined) {
        压着的 = 文本;
        定时 = setTimeout(放出, 最多压住毫秒);
        完成?.();
      } else {
        送出(文本, 完成);
        放出();
      }
    };
  }
}
