/*
 * Passes on the shared log tools and creates the service's root log.
 */
import { Log, 写成日志文本, 设置日志格式 } from '../../web/toolkit/contracts/log';

export { Log, 写成日志文本, 设置日志格式 };

/** 服务的根日志；每个请求从它延伸出自己的一支。 */
export const 全局日志单例 = new Log('@tovk:net-core');
