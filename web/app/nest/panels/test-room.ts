/*
 * Builds a bare page for tests: it resets the pet state, replaces the whole body with a new host
 * and open shadow root, and returns the layers with lookup helpers scoped to that root.
 * Transitions are off inside it, so style changes take effect at once.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 共用样式 } from '../page/style';
import { 初始宠物状态, 更新宠物状态 } from '../pet/state';

const 空房间样式 = css`
  .页面 {
    position: fixed;
    inset: 0;
    overflow: clip;
    --底部导航占位: 80px;
  }
  .舞台 {
    position: absolute;
    width: 100%;
    aspect-ratio: 1206 / 2622;
  }
  * {
    transition: none !important;
  }
`;

/** 给测试用的空房间：只有页面和舞台层，东西一步到位。 */
export function 摆空房间(...样式们: string[]) {
  更新宠物状态(初始宠物状态());
  const 舞台层 = 创建元素('div', { className: '舞台' });
  const 页面 = 创建元素('div', { className: '页面', children: 舞台层 });
  const 宿主 = 创建元素('div');
  const 根 = 宿主.attachShadow({ mode: 'open' });
  // Caller styles are joined last, so they win over the shared rules at equal specificity.
  根.append(创建页面通用样式(), 创建元素('style', { textContent: 共用样式 + 空房间样式 + 样式们.join('') }), 页面);
  document.body.replaceChildren(宿主);
  const 全部 = (选择器: string) => [...根.querySelectorAll<HTMLElement>(选择器)];
  return { 根, 页面, 舞台层, 全部, 找: (选择器: string) => 全部(选择器)[0] as HTMLElement };
}
