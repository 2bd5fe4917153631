/*
 * Answers one page message, either a command or an interface request, after making sure the
 * database is ready. Requests pass through the same dispatcher and route table as framework
 * requests, with 消息响应 collecting the result.
 */
import type { 标准接口响应 } from '../../web/toolkit/contracts/envelope';
import type {
  纯前端命令,
  纯前端命令消息,
  纯前端响应消息,
  纯前端请求消息,
} from '../../web/toolkit/contracts/worker-messages';
import { 准备数据库, 清空数据库 } from '../app/database';
import { 派发请求, 路由表 } from '../framework/dispatch';
import { globalLog, 全局数据库管理器 } from '../global/global';
import { 本地接口列表 } from '../interface';
import { 重置管理员密码 } from '../interface-logic/user/account';
import { 创建请求, 消息响应 } from './request';

const 路由 = new 路由表(本地接口列表);

const 成功: 标准接口响应 = { status: 'success', data: {} };

async function 执行命令(命令: 纯前端命令): Promise<标准接口响应> {
  switch (命令.command) {
    case 'reset-admin-password':
      return (await 重置管理员密码(全局数据库管理器, 命令.password)).match<标准接口响应, 标准接口响应>(
        (原因) => ({ status: 'fail', data: 原因 }),
        () => 成功,
      );
    case 'reset-database':
      await 清空数据库();
      return 成功;
    default:
      // 回答命令 catches this and returns it as a fail answer.
      throw new Error('不支持的命令');
  }
}

async function 回答命令(命令: 纯前端命令): Promise<标准接口响应> {
  try {
    return await 执行命令(命令);
  } catch (错误) {
    await globalLog.error('命令执行失败:', 错误);
    return { status: 'fail', data: 错误 instanceof Error ? 错误.message : String(错误) };
  }
}

/**
 * Undefined means the next message must prepare the database; otherwise messages share the stored
 * promise.
 */
let 就绪: Promise<void> | undefined;

/** 表结构没能更新时，请求照样处理：用不到新表的仍能回答；下一条消息再试一次。 */
async function 等数据库就绪(): Promise<void> {
  就绪 ??= 准备数据库();
  try {
    await 就绪;
  } catch (错误) {
    // Cleared so that the failed promise is not awaited again.
    就绪 = undefined;
    await globalLog.error('数据库准备失败:', 错误);
  }
}

/** 每条消息恰好一个回答：页面拿着所有标签页共用的锁在等。 */
export async function 处理纯前端消息(消息: 纯前端请求消息 | 纯前端命令消息): Promise<纯前端响应消息> {
  await 等数据库就绪();
  if ('command' in 消息) {
    // Commands answer 200 even when they fail; the outcome is in the body's status field.
    return { id: 消息.id, status: 200, body: JSON.stringify(await 回答命令(消息)) };
  }
  const 响应 = new 消息响应();
  await 派发请求(路由, 创建请求(消息), 响应);
  // 浏览器的存储可能在页面开着时被清除：出过意外，下一条消息先看表还在不在。
  if (响应.状态码 === 500) 就绪 = undefined;
  return { id: 消息.id, status: 响应.状态码, body: 响应.正文 };
}
