/*
 * Supplies the default and named exports that bundled worker code imports from server-only
 * modules, all made by the same factory.
 */
import 纯前端模块替身, { 创建模块替身 } from '../../web/toolkit/contracts/server-only';

/* 打包线程的脚本时，只有服务器才有的模块都换成这一个，见 scripts/vite/fixed-scripts.ts。 */

export default 纯前端模块替身;

/**
 * Export names must match what the importing code asks for, or those imports will not resolve.
 */
export const Buffer = 创建模块替身('Buffer');
export const WebSocket = 创建模块替身('WebSocket');
export const WebSocketServer = 创建模块替身('WebSocketServer');
export const Readable = 创建模块替身('Readable');
export const Writable = 创建模块替身('Writable');
export const Duplex = 创建模块替身('Duplex');
export const Transform = 创建模块替身('Transform');
export const pipeline = 创建模块替身('pipeline');
export const networkInterfaces = 创建模块替身('networkInterfaces');
export const EventEmitter = 创建模块替身('EventEmitter');
