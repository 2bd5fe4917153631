/*
 * Creates the objects shared by the whole process when the module is first imported: the database
 * manager, the log, the log model and two job managers. Later importers get the same instances
 * through the exported constants. The database adapter comes from the host through a callback, so
 * the host is looked up when the manager calls it. Log lines reach the log model through
 * syncLogCallBack.
 */
import type { 日志级别 } from '../../web/toolkit/contracts/log';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import { type Log, 全局日志单例 } from '../framework/logger';
import { 数据库管理器 } from '../model/database/manager';
import { 即时任务管理器类 } from '../model/job/instant-jobs';
import { 定时任务管理器类 } from '../model/job/scheduled-jobs';
import { 日志模型 } from '../model/log/log-model';
import { 获得宿主 } from './host';

export { 系统配置ID } from './const';

/** 整个进程共用的东西，各有一份。 */
class 全局资源集 {
  private readonly 数据库 = new 数据库管理器(() => 获得宿主().创建数据库适配器());
  private readonly 日志 = 全局日志单例.extend('global');
  private readonly 日志模型 = new 日志模型();
  private readonly 定时任务管理器 = new 定时任务管理器类();
  /**
   * Reads this.日志, so the 日志 field has to stay above this one: fields are initialised from top to
   * bottom.
   */
  private readonly 即时任务管理器 = new 即时任务管理器类({ 最大并发数: 4, 历史记录保留天数: 7, 日志: this.日志 });

  获得数据库(): 数据库管理器 {
    return this.数据库;
  }

  获得日志(): Log {
    return this.日志;
  }

  获得日志模型(): 日志模型 {
    return this.日志模型;
  }

  获得定时任务管理器(): 定时任务管理器类 {
    return this.定时任务管理器;
  }

  获得即时任务管理器(): 即时任务管理器类 {
    return this.即时任务管理器;
  }
}

export const 全局资源 = new 全局资源集();
export const 全局数据库管理器 = 全局资源.获得数据库();
export const globalLog = 全局资源.获得日志();
export const 日志模型实例 = 全局资源.获得日志模型();
export const 定时任务管理器 = 全局资源.获得定时任务管理器();
export const 即时任务管理器 = 全局资源.获得即时任务管理器();

/** 接在日志上，把每一行送进日志模型。 */
export async function syncLogCallBack(级别: 日志级别, 命名空间: string, 消息: string): Promise<void> {
  // 看日志的连接自己断了，也会写日志；再送回去就没完没了。
  if (消息.includes('WebSocket 未打开，无法发送消息')) return;
  if (级别 === 'trace' && 环境变量.NODE_ENV === 'test' && 环境变量.BUILD_TARGET === 'web') return;
  await 日志模型实例.记录日志(`[${级别}] [${命名空间}] ${消息}`);
}

export async function 检查数据库是否可用(): Promise<void> {
  try {
    // Only a thrown error counts as unavailable; an empty system_config table passes.
    await 全局数据库管理器.获得句柄().selectFrom('system_config').select('id').limit(1).execute();
  } catch (错误) {
    throw new Error(
      [
        '数据库未就绪或未完成初始化！',
        '通常是因为还没有同步过表结构（例如运行 npm start，服务启动时会同步）。',
        '请先执行相应的推送命令来新建数据库和表结构。',
        `底层错误详情: ${错误 instanceof Error ? 错误.message : String(错误)}`,
      ].join('\n'),
      { cause: 错误 },
    );
  }
}
