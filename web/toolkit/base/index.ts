export { 组件基类, 要求组件构造参数 } from './component';
export { css } from './css';
export { type 元素选项, 创建元素, 块, type 子内容, 应用宿主样式, 应用样式, type 样式, type 样式值 } from './element';
export { 获得滚动条样式 } from './scrollbar';
export { 创建共用样式 } from './shared-style';
