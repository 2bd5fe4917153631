/*
 * Patches the three event methods on `EventTarget.prototype` once per page and logs listening,
 * dispatching and firing while at least one installer is active. Listeners are swapped for
 * wrappers held in a shared table, so that removal can find the same function again. Stopping only
 * lowers counters; the patch and its wrappers keep working silently.
 */
import { type Log, 获得网页日志 } from '../contracts/log';

type 监听 = EventListenerOrEventListenerObject;
type 监听选项 = boolean | AddEventListenerOptions | undefined;

let 生效数 = 0;
let 已改写 = false;
const 排除次数 = new Map<string, number>();
const 日志们 = new Map<string, Log>();
/** 同一目标、监听和键总是同一个包装，平台才能照旧去重和移除。 */
const 包装表 = new WeakMap<EventTarget, WeakMap<监听, Map<string, EventListener>>>();

function 记录(目标: EventTarget, 说明: string, 类型: string): void {
  if (生效数 === 0 || 排除次数.has(类型)) return;
  const 类名 = 目标.constructor.name;
  const 日志 = 日志们.get(类名) ?? 获得网页日志().extend(类名);
  日志们.set(类名, 日志);
  void 日志.debug(`${说明}: ${类型}`);
}

function 取包装们(目标: EventTarget, 监听: 监听): Map<string, EventListener> {
  const 按监听 = 包装表.get(目标) ?? new WeakMap<监听, Map<string, EventListener>>();
  const 按键 = 按监听.get(监听) ?? new Map<string, EventListener>();
  包装表.set(目标, 按监听.set(监听, 按键));
  return 按键;
}

/**
 * The platform tells listeners apart by type, callback and capture alone, so `once` and `passive`
 * stay out of the key: `true` and `{ capture: true }` both give `hello:capture`.
 */
function 写成键(类型: string, 选项: 监听选项): string {
  const 捕获 = typeof 选项 === 'object' ? 选项?.capture : 选项;
  return `${类型}:${捕获 ? 'capture' : 'bubble'}`;
}

function 创建包装(监听: 监听): EventListener {
  return function (this: EventTarget, 事件) {
    记录(this, '事件触发', 事件.type);
    return typeof 监听 === 'function' ? 监听.call(this, 事件) : 监听.handleEvent(事件);
  };
}

/** 改写整页的事件方法；装上后不再拆，不用时只是不出声。 */
function 改写事件方法(): void {
  const 原型 = EventTarget.prototype;
  const { addEventListener: 添加, removeEventListener: 移除, dispatchEvent: 派发 } = 原型;

  原型.addEventListener = function (this: EventTarget | undefined, 类型: string, 监听: 监听 | null, 选项?: 监听选项) {
    // A bare `addEventListener(...)` call has no `this` and means the window.
    const 目标 = this ?? window;
    if (!监听) return 添加.call(目标, 类型, 监听, 选项);
    记录(目标, '监听事件', 类型);
    const 包装们 = 取包装们(目标, 监听);
    const 键 = 写成键(类型, 选项);
    const 包装 = 包装们.get(键) ?? 创建包装(监听);
    包装们.set(键, 包装);
    添加.call(目标, 类型, 包装, 选项);
  };

  原型.removeEventListener = function (
    this: EventTarget | undefined,
    类型: string,
    监听: 监听 | null,
    选项?: 监听选项,
  ) {
    const 目标 = this ?? window;
    const 键 = 写成键(类型, 选项);
    const 包装们 = 监听 ? 包装表.get(目标)?.get(监听) : undefined;
    // A listener added before the patch has no wrapper, so the original function is passed on.
    移除.call(目标, 类型, 包装们?.get(键) ?? 监听, 选项);
    包装们?.delete(键);
  };

  原型.dispatchEvent = function (this: EventTarget | undefined, 事件: Event) {
    const 目标 = this ?? window;
    记录(目标, 事件 instanceof CustomEvent ? '派发自定义事件' : '派发事件', 事件.type);
    return 派发.call(目标, 事件);
  };
}

/** 开始记录整页的监听、派发和触发；返回只生效一次的停止函数。 */
export function 安装事件日志(排除们: string[]): () => void {
  const 计数 = (差: 1 | -1) => {
    生效数 += 差;
    for (const 类型 of 排除们) {
      // Counted per type: two installers excluding `scroll` make 2, and it stays excluded until
      // both have stopped.
      const 次数 = (排除次数.get(类型) ?? 0) + 差;
      if (次数 > 0) 排除次数.set(类型, 次数);
      else 排除次数.delete(类型);
    }
  };
  计数(1);
  if (!已改写) 改写事件方法();
  已改写 = true;
  let 已停止 = false;
  return () => {
    if (!已停止) 计数(-1);
    已停止 = true;
  };
}
