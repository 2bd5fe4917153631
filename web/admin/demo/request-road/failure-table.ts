/*
 * Builds a grid of buttons that each provoke one kind of request failure and show what the calling
 * code receives. There are two lists: one relies on temporary rules at the development service,
 * the other on calls that fail without them. A press runs the provoking call, and its outcome,
 * success or error, is turned into a line of text under the button.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 普通按钮 } from '../../../toolkit/buttons';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 应用前缀 } from '../../../toolkit/contracts/api/contract';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器, type 请求选项 } from '../../../toolkit/request/api-manager';
import { 接口请求错误, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建等宽网格 } from '../layout';
import { 捣乱期间 } from './requests';

type 失败 = [中文: string, 英文: string, 引起: () => Promise<unknown>];

/** 没有接口在这里，回答全由规则决定。 */
const 路径 = `${应用前缀}demo/trouble`;

/**
 * The path comes after the spread, so a rule cannot redirect itself elsewhere and always matches
 * the request sent here.
 */
const 捣乱 = (规则: JSON对象, 选项?: 请求选项) =>
  捣乱期间({ ...规则, path: 路径 }, () => API管理器.请求postJson并处理错误(路径, {}, 选项));
const 查看登录 = () => API管理器.请求postJson并处理错误('/api/project/is-login', {});

/**
 * The 800 ms start when this is called, so it must run at the press, not while the table is built.
 * Against a delay of 5000 ms the abort comes first.
 */
function 过一会儿取消(): 请求选项 {
  const 控制器 = new AbortController();
  setTimeout(() => 控制器.abort(), 800);
  return { 信号: 控制器.signal };
}

async function 没有锁时请求(): Promise<unknown> {
  // An own property hides the getter on the prototype. It must be configurable, or the delete
  // below could not bring the real locks back.
  Object.defineProperty(navigator, 'locks', { value: undefined, configurable: true });
  return 查看登录().finally(() => Reflect.deleteProperty(navigator, 'locks'));
}

async function 请求时离开页面(): Promise<unknown> {
  const 离开 = () => window.dispatchEvent(new Event('pagehide'));
  // 先让线程停下，请求就得等它重新启动，来得及被打断。
  离开();
  // Repeats the event until the request settles, so one of them falls while it is waiting; the
  // cleanup stops it after success and failure alike.
  const 定时 = setInterval(离开);
  return 查看登录().finally(() => clearInterval(定时));
}

const 写错的调用: 失败 = [
  '服务函数的请求写错了',
  'A malformed function call',
  () => API管理器.请求postJson并处理错误(`${应用前缀}call-function`, { name: 'chat' }),
];

export const 远程的失败们: 失败[] = [
  ['服务拒绝', 'The service refuses', () => 捣乱({ fault: 'fail', text: '未登录' })],
  ['请求无效', 'An invalid request', () => 捣乱({ fault: 'fail', text: '请求无效' })],
  ['服务出了意外', 'Unexpected trouble', () => 捣乱({ fault: 'unexpected' })],
  ['维护中', 'Maintenance', () => 捣乱({ fault: 'maintenance', minutes: 15 })],
  ['网关的错误页', 'A gateway error page', () => 捣乱({ fault: 'gateway' })],
  ['内容过大', 'Too large', () => 捣乱({ fault: 'too-large' })],
  ['读不懂的回答', 'An unreadable answer', () => 捣乱({ fault: 'answer', data: [] })],
  ['连接断了', 'The connection drops', () => 捣乱({ fault: 'refuse' })],
  ['等不及，取消', 'Cancelled while waiting', () => 捣乱({ fault: 'delay', delay: 5000 }, 过一会儿取消())],
  写错的调用,
];

export const 本地的失败们: 失败[] = [
  ['服务拒绝', 'The service refuses', () => API管理器.请求postJson并处理错误(`${应用前缀}me`, {}, { 授权token: null })],
  ['上传文件', 'An upload', () => API管理器.请求form并处理错误(`${应用前缀}file/upload`, new FormData())],
  ['浏览器没有锁', 'No locks in this browser', 没有锁时请求],
  ['等着时离开页面', 'The page is left meanwhile', 请求时离开页面],
  写错的调用,
];

const 一格: 样式 = { display: 'grid', gap: 'var(--间距-1)' };
const 结果样式: 样式 = { color: 'var(--次要文字颜色)', overflowWrap: 'anywhere' };

/** 调用方接到了什么；用户看到的是吐司。 */
function 写成结果(错误: unknown): string {
  // The two known request errors keep their name and message. Cancelling is told apart next, and
  // whatever remains gets the last text.
  if (错误 instanceof 接口请求错误 || 错误 instanceof 网络请求错误) return `${错误.name} · ${错误.message}`;
  if (是中止错误(错误)) return 双语('已取消，不算失败', 'Cancelled, which is no failure');
  return 双语('请求没有发出', 'Nothing was sent');
}

export function 创建失败表(失败们: 失败[]): HTMLElement {
  return 创建等宽网格(
    '240px',
    失败们.map(([中文, 英文, 引起]) => {
      const 名称 = 双语(中文, 英文);
      const 结果 = 创建元素('output', { style: 结果样式, 'aria-label': 名称 });
      const 点击处理函数 = async () => {
        // Clears the old result first, so a repeated failure with the same text is still seen to
        // arrive.
        结果.textContent = '';
        // 写成结果 is the rejection handler, so a provoked failure becomes text and the button's
        // handler still resolves.
        结果.textContent = await 引起().then(() => 双语('没有失败', 'Nothing went wrong'), 写成结果);
      };
      const 按钮 = new 普通按钮({ 文本: 名称, 点击处理函数, 元素样式: { width: '100%' } });
      return 创建元素('div', { style: 一格, children: [按钮, 结果] });
    }),
    'var(--间距-2)',
  );
}
