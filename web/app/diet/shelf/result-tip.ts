/*
 * Shows a first-use bubble at the recognition result, asking the user to check it and choose a
 * stage.
 */
import { 显示用到才教气泡 } from '../../shell/practice/tips';
import { 翻译固定文案 } from './teaching-texts';

/** 头一回看到识别结果时讲一句。 */
export function 提示核对结果(根: ShadowRoot, 目标: HTMLElement): void {
  const 标题 = 翻译固定文案('识别好了，先核对。');
  const 说明 = 翻译固定文案('选“刚开始用”还是“一直在用”，Mirvo 会按这个来安排。');
  显示用到才教气泡(根, [{ 功能: 'gear-result', 目标, 标题, 说明 }], { 排队: false });
}
