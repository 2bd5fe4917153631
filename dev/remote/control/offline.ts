/*
 * Imitates an outage by closing the listening port, destroying the tracked sockets and listening
 * again on the same port and address after the given number of seconds.
 */
import type { Server } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';

/** 先让这次请求自己的回答送到。 */
const 动手之前毫秒 = 100;

const 连接们 = new Set<Socket>();
let 关上端口: (秒数: number) => void = () => undefined;
let 定时: NodeJS.Timeout | undefined;

export function 准备断网(server: Server): void {
  const { port, address } = server.address() as AddressInfo;
  server.on('connection', (连接) => {
    连接们.add(连接);
    连接.once('close', () => 连接们.delete(连接));
  });
  关上端口 = (秒数) => {
    // Closing only stops new connections; established ones would live on, so they are destroyed
    // next.
    server.close();
    断开全部连接();
    定时 = setTimeout(() => server.listen(port, address), 秒数 * 1000);
  };
}

export function 断开全部连接(): void {
  for (const 连接 of 连接们) 连接.destroy();
}

/** 让端口真的关上一阵，像断了网。 */
export function 断网(秒数: number): void {
  停止断网();
  定时 = setTimeout(() => 关上端口(秒数), 动手之前毫秒);
}

export const 停止断网 = (): void => clearTimeout(定时);
