/*
 * Keeps the simulated phone's state in localStorage as a set of changes laid over built-in
 * defaults. Reading merges the two into a full state; writing merges a partial change into the
 * stored set and returns the result. Nothing is cached between calls, so a read also sees what
 * another window of the same origin has written.
 */
import { version } from '../../web/toolkit/contracts/identity';
import type { 语言 } from '../../web/toolkit/contracts/language';

/** 模拟手机的样子和它记着的东西；放在存储里，重新载入和面板都看得到。 */
export type 平台 = 'ios' | 'android' | 'harmony' | 'desktop' | 'none';
/** 安卓上拒绝过一次的，还能再问一次，那时答 `prompt-with-rationale`。 */
export type 许可 = 'granted' | 'denied' | 'prompt' | 'prompt-with-rationale';
export type 计划通知 = {
  id: number;
  title: string;
  body: string;
  schedule?: { at?: string };
  extra?: unknown;
  isExactNotification?: boolean;
};

export type 手机状态 = {
  平台: 平台;
  联网: boolean;
  语言: 语言;
  /** 相对真实时间的毫秒。 */
  时钟偏移: number;
  键盘高度: number;
  /** 有刘海和底部横条。 */
  安全区: boolean;
  别的声音在放: boolean;
  许可们: Record<'通知' | '定位' | '麦克风' | '健康' | '跟踪' | '照片', 许可>;
  /** 安卓的“闹钟和提醒”；新装的应用都关着。 */
  准时闹钟: boolean;
  /** 人没要去，却被应用带去了系统的设置。 */
  被带去设置: number;
  /** 打开相册以后：让人挑文件，当作取消，或者出错。 */
  相册: 'choose' | 'cancel' | 'fail';
  通知们: 计划通知[];
  桌面组件们: string[];
  /** 应用是被哪个链接从头打开的；点图标打开时为空。 */
  启动链接: string;
  版本: string;
};

/** 没写到的许可不动。 */
export type 手机改动 = Partial<Omit<手机状态, '许可们'> & { 许可们: Partial<手机状态['许可们']> }>;

const 键 = 'dev-phone';

const 出厂状态: 手机状态 = {
  平台: 'ios',
  联网: true,
  语言: 'zh-CN',
  时钟偏移: 0,
  键盘高度: 291,
  安全区: true,
  别的声音在放: false,
  许可们: { 通知: 'prompt', 定位: 'prompt', 麦克风: 'prompt', 健康: 'prompt', 跟踪: 'prompt', 照片: 'prompt' },
  准时闹钟: false,
  被带去设置: 0,
  相册: 'choose',
  通知们: [],
  桌面组件们: [],
  启动链接: '',
  版本: version,
};

const 读取改动 = (): 手机改动 => JSON.parse(localStorage.getItem(键) ?? '{}');

export function 读取手机(): 手机状态 {
  const 改动 = 读取改动();
  // 许可们 is merged on its own, because a plain spread would drop the defaults of permissions not
  // yet stored.
  return { ...出厂状态, ...改动, 许可们: { ...出厂状态.许可们, ...改动.许可们 } };
}

export function 修改手机(改动: 手机改动): 手机状态 {
  // 只存改过的：应用升级后，出厂的版本也跟着走。
  const 旧 = 读取改动();
  const 许可们 = { ...旧.许可们, ...改动.许可们 };
  // Other fields, lists included, are replaced whole, so a caller changing 通知们 must pass the
  // complete list.
  localStorage.setItem(键, JSON.stringify({ ...旧, ...改动, 许可们 }));
  return 读取手机();
}
