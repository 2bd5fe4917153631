/*
 * Feeds the log page numbered lines at a fixed pace from a WebSocket server of its own, while the
 * page notes the time of each animation frame. Once the last number shows, it reports the gaps
 * between frames and the rows still held.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { setTimeout as 等 } from 'node:timers/promises';
import { WebSocketServer } from 'ws';
import { 新的人 } from '../../tests/browser.ts';
import type { 页面测量 } from '../measure.ts';
import { 排在 } from '../run-in-page.ts';

const 每行毫秒 = 5;

/** 日志页面从推送通道收到一万行，每秒两百行，长短不一。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 总行数 = 多少(10_000);
  const 站 = await 站点();
  const 令牌 = (await 站.账号('administrator')).token;
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 宽: 1280, 高: 800 })).newPage();
  // 真的连接，只是另一头换成按这个速度说话的。
  const 推送端 = new WebSocketServer({ host: '127.0.0.1', port: 0 });
  await once(推送端, 'listening');
  const 推送地址 = `ws://127.0.0.1:${(推送端.address() as AddressInfo).port}`;
  // The subclass ignores the address the page asks for. It has to be in place before the page is
  // opened.
  await 页.addInitScript(`WebSocket = class extends WebSocket { constructor() { super('${推送地址}'); } }`);
  // 那是另一个来源，页面的内容策略不准连。
  await (await 页.context().newCDPSession(页)).send('Page.setBypassCSP', { enabled: true });
  await 页.goto('/admin-log.html');
  const 行们 = 页.locator('[data-log-row]');
  await 行们.first().waitFor();
  await 页.evaluate(`
    window.各帧 = [];
    requestAnimationFrame(function 记下(现在) { 各帧.push(现在); requestAnimationFrame(记下); });`);

  const 开始 = performance.now();
  for (let 序 = 1; 序 <= 总行数; 序 += 1) {
    const 还早 = 开始 + 序 * 每行毫秒 - performance.now();
    if (还早 > 0) await 等(还早);
    const 消息 = `[debug] ${'请求完成, 耗时: 3 ms '.repeat(1 + (序 % 12))}第 ${序} 行`;
    for (const 通道 of 推送端.clients) 通道.send(JSON.stringify({ 新日志: { 时间: Date.now(), 消息 } }));
  }
  await 行们.last().getByText(`第 ${总行数} 行`).waitFor();
  推送端.close();

  // 量得很少时，也许一帧都还没画完。
  await 页.waitForFunction('各帧.length > 2');
  const 各帧 = await 页.evaluate<number[]>('各帧');
  // 序 counts from the slice, so it points at the frame before.
  const 间隔们 = 各帧.slice(1).map((时刻, 序) => 时刻 - (各帧[序] ?? 0));
  return [
    { 名称: '10,000 log lines at 200/s: 99th percentile frame', 数值: 排在(0.99, 间隔们), 单位: 'ms', 上限: 50 },
    { 名称: 'kept in the page after 10,000 log lines', 数值: await 行们.count(), 单位: 'lines', 上限: 1000 },
  ];
};

export default 测量;
