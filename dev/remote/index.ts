/*
 * Starts the server and closes it before exiting on SIGINT or SIGTERM.
 */
import { 启动替身 } from './start';

const 替身 = await 启动替身();

const 停止 = () => void 替身.关闭().finally(() => process.exit(0));
process.once('SIGINT', 停止);
process.once('SIGTERM', 停止);
