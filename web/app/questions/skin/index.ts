/*
 * Binds 庆祝 first, leaving a page builder that needs just 上下文.
 */
import type { 建页面 } from '../../shell/frame/page-element';
import { 肤质测试页 } from './skin-test-page';

export const 创建肤质测试页 =
  (庆祝: (根: ShadowRoot) => Promise<unknown>): 建页面 =>
  (上下文) =>
    new 肤质测试页(上下文, 庆祝);
