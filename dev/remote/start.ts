import { mkdirSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { 读取签名密钥 } from '../../scripts/signing-key';
import { 准备数据库 } from '../../service/app/database';
import { 服务器 } from '../../service/framework/host/server';
import { globalLog, syncLogCallBack, 全局数据库管理器, 定时任务管理器 } from '../../service/global/global';
import { 设置宿主 } from '../../service/global/host';
import { 本地接口列表 } from '../../service/interface';
import { 迁移到最新 } from '../../service/model/database/migrate';
import { 拦截请求 } from './control/intercept';
import { 控制接口列表 } from './control/interface';
import { 停止断网, 准备断网, 断开全部连接 } from './control/offline';
import { 可捣乱的WebSocket管理器 } from './control/push';
import { 创建文件数据库适配器 } from './database';
import { 远端接口列表 } from './interface';
import { 远端文档存取 } from './interface/database';
import { 创建定时任务们 } from './jobs/scheduled';
import { 放掉没人用的, 清掉已删的文件, 看住文件 } from './model/files';
import { 远端迁移列表 } from './model/migrations';
import { 认得远端表 } from './model/schema';
import { 第一次启动时放种子 } from './seeds';
import { 数据库文件, 文件目录, 设置 } from './settings';
import { 主题们 } from './subjects';

const 关闭宽限毫秒 = 1000;

export type 替身 = { 来源: string; 关闭: () => Promise<void> };

/** 一个进程只能有一个：数据库和日志都是全进程共用的。 */
export async function 启动替身(选项: Partial<typeof 设置> = {}): Promise<替身> {
  // Written into the shared settings before the host, paths and port are read from them.
  Object.assign(设置, 选项);
  设置宿主({
    签名密钥: 读取签名密钥('服务'),
    创建数据库适配器: () => 创建文件数据库适配器(数据库文件()),
    页面来源们: 设置.页面来源们,
  });
  mkdirSync(文件目录(), { recursive: true });

  const 推送 = new 可捣乱的WebSocket管理器();
  const 主机 = new 服务器({
    接口们: [
      ...本地接口列表.filter((接口) => 接口.获得路径() !== 远端文档存取.获得路径()),
      ...[远端文档存取, ...远端接口列表, ...控制接口列表],
    ],
    端口: 设置.端口,
    // 控制页会发管理员的令牌：只回答这台机器。
    主机名: '127.0.0.1',
    WebSocket管理器: 推送,
    日志回调: syncLogCallBack,
  });
  // 先占住端口，再碰数据库文件：同一个文件只给一个进程。在那之前来的请求等着。
  const { server } = await 主机.run();
  // Not awaited yet: the promise has to reach 拦截请求 first, so that it can hold requests back.
  const 就绪 = 准备内容();
  拦截请求(server, 推送, 就绪);
  准备断网(server);
  // 账号不止一条路会被删掉，所以每答完一个请求都看一眼。
  let 清理 = Promise.resolve();
  server.on('request', (_请求, 响应) =>
    响应.once('finish', () => {
      // Chained, so cleanings run one at a time. The catch keeps the chain going: after a
      // rejection, later steps would be skipped.
      清理 = 清理.then(清掉已删的文件).catch((错误) => globalLog.error(错误));
    }),
  );
  const 来源 = `http://localhost:${(server.address() as AddressInfo).port}`;
  await 就绪;

  return {
    来源,
    async 关闭() {
      停止断网();
      定时任务管理器.取消所有任务();
      // 被规则扣着的请求永远答不完，不能一直等它们。
      const 不再等 = setTimeout(断开全部连接, 关闭宽限毫秒);
      await 主机.close().finally(() => clearTimeout(不再等));
      // A cleaning may still be using the database, so it ends before the handle closes.
      await 清理;
      await 全局数据库管理器.关闭();
    },
  };
}

async function 准备内容(): Promise<void> {
  await 准备数据库();
  await 迁移到最新(全局数据库管理器.获得句柄(), [...远端迁移列表, ...主题们.flatMap(({ 迁移们 = [] }) => 迁移们)]);
  await 看住文件();
  // Reads the setting at each commit, inside the transaction being committed.
  全局数据库管理器.提交前 = async (事务) => {
    if (!设置.只照约定) await 放掉没人用的(认得远端表(事务));
  };
  await 第一次启动时放种子();
  // Last, because jobs may run against tables and rows that the steps above create.
  await 定时任务管理器.执行(创建定时任务们());
}
