/*
 * Opens a WebSocket for push messages and gives back the id that ties it to an HTTP request. The
 * id goes into the address, and the caller waits until the socket opens or fails and the matching
 * callback has finished. Abort and the handshake limit both close the socket, which ends a pending
 * wait through the error event.
 */
import { v1 as 生成时间编号 } from 'uuid';
import { Log } from '../contracts/log';

export type 推送选项 = {
  /** 有它才开推送连接。 */
  ws信息回调?: ((事件: MessageEvent) => void | Promise<void>) | undefined;
  ws连接回调?: ((连接: WebSocket) => void | Promise<void>) | undefined;
  ws关闭回调?: ((事件: CloseEvent) => void | Promise<void>) | undefined;
  ws错误回调?: ((事件: Event) => void | Promise<void>) | undefined;
};

type 连接地址 = {
  协议: 'ws:' | 'wss:';
  主机: string;
  路径: string;
  查询参数?: Record<string, string> | undefined;
  id参数键: string;
  id: string;
};

/** 有的网络不挡推送，只是让握手一直悬着。 */
const 握手时限 = 8000;
const 日志 = new Log('@tovk:ts-http-extend');

export function 构建WebSocket地址({ 协议, 主机, 路径, 查询参数 = {}, id参数键, id }: 连接地址): string {
  const 根 = new URL(`${协议}//${主机}`);
  const 地址 = new URL(路径, 根);
  // A path may itself be a full address, so the resolved origin is compared with the given host.
  if (地址.origin !== 根.origin) throw new Error('WebSocket 路径不能指向其他主机');
  // The id is spread last, so a query parameter of the same name can't replace it.
  for (const [键, 值] of Object.entries({ ...查询参数, [id参数键]: id })) 地址.searchParams.set(键, 值);
  return 地址.href;
}

/** 推送的内容可能是私人的，日志里只留种类和长短。 */
function 推送摘要(数据: unknown): string {
  return typeof 数据 === 'string' ? `文本，${数据.length} 个字符` : Object.prototype.toString.call(数据);
}

/**
 * 打开推送连接，等它连上或失败后给出连接编号。
 * 推送只是锦上添花：连不上、或回调出错，请求都照常发出。
 */
export async function 打开推送连接(地址: Omit<连接地址, 'id'>, 选项: 推送选项, 信号?: AbortSignal): Promise<string> {
  const id = 生成时间编号();
  const 连接 = new WebSocket(构建WebSocket地址({ ...地址, id }));
  // 还在握手时关掉它会报一次错，下面等着的就放行了。
  const 不等了 = () => 连接.close();
  // This listener outlives the handshake: a later abort closes the open connection too.
  信号?.addEventListener('abort', 不等了, { once: true });
  const 计时 = setTimeout(不等了, 握手时限);
  连接.addEventListener('message', async (事件) => {
    void 日志.debug(`收到 WebSocket 消息: ${推送摘要(事件.data)}`);
    await 选项.ws信息回调?.(事件);
  });
  连接.addEventListener('close', async (事件) => {
    void 日志.info(`WebSocket 连接关闭: ${id}, code: ${事件.code}, reason: ${事件.reason}`);
    await 选项.ws关闭回调?.(事件);
  });
  await new Promise<void>((继续) => {
    const 回调后继续 = async (回调: () => void | Promise<void>) => {
      try {
        await 回调();
      } catch (错误) {
        void 日志.error('WebSocket 回调出错: %O', 错误);
      }
      // Reached after a throwing callback as well; further calls do nothing once the promise is
      // settled.
      继续();
    };

    连接.addEventListener('open', () => {
      clearTimeout(计时);
      void 日志.info(`WebSocket 连接已打开: ${id}`);
      void 回调后继续(() => 选项.ws连接回调?.(连接));
    });
    连接.addEventListener('error', (事件) => {
      void 日志.warn(`WebSocket 连接失败: ${id}`, 事件);
      void 回调后继续(() => 选项.ws错误回调?.(事件));
    });
  });
  return id;
}
