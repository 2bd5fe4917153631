/*
 * Installs the style patches as soon as it is loaded, if the probes find something missing. Where
 * colour mixing is missing, it also recomputes mixes when the theme attribute, the system colour
 * scheme or a linked stylesheet changes.
 */
import { 清空颜色缓存 } from './color';
import { 改写属性值, 需要检测 } from './features';
import { 安装属性处理, 安装样式代理, 重算内联颜色混合 } from './inline-styles';
import { 安装动画关键帧处理 } from './keyframes';
import { 需要兼容, 需要变换, 需要混色 } from './probes';
import { 写入根变量覆盖, 收集根变量颜色混合 } from './root-tokens';
import { 安装样式元素处理, 重写有混色的样式元素 } from './style-elements';

/**
 * 旧网页视图缺少的样式功能在这里补上；一样不缺的，什么也不动。
 * 页面的入口引入它：要赶在第一个元素渲染之前。
 */
if (需要兼容) {
  安装样式元素处理();
  安装属性处理();
  安装样式代理();
  安装动画关键帧处理({ 需要检测, 改写属性值, 需要变换 });
  if (需要混色) 跟随主题();
}

function 跟随主题(): void {
  const 重算 = () => {
    清空颜色缓存();
    写入根变量覆盖();
    // Colours cached during the previous step may rest on the old root values.
    清空颜色缓存();
    重写有混色的样式元素();
    重算内联颜色混合();
  };
  收集根变量颜色混合();
  // `load` doesn't bubble, so the listener has to capture.
  document.addEventListener(
    'load',
    ({ target }) => {
      if (!(target instanceof HTMLLinkElement)) return;
      收集根变量颜色混合();
      重算();
    },
    true,
  );
  new MutationObserver(重算).observe(document.documentElement, { attributeFilter: ['data-theme'] });
  matchMedia('(prefers-color-scheme: dark)').addEventListener('change', 重算);
}
