/*
 * Keeps the last home page content in one module variable that drawing overwrites, readers fetch,
 * and a session reset empties so it doesn't outlive the session.
 */
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import type { 首页摘要 } from '../../shell/frame/home-summary';
import { 监听会话重置 } from '../../shell/session/signals';

export type 首页所见 = { 摘要: 首页摘要; 协议: 协议文档 | null };

let 画着的: 首页所见 | null = null;
监听会话重置(() => {
  画着的 = null;
});

/** 首页每次画完都记下：教学照着它搭一页，不必再问服务，没网也一样快。 */
export function 记下首页所见(所见: 首页所见 | null): void {
  画着的 = 所见;
}

export const 取首页所见 = (): 首页所见 | null => 画着的;
