import { 生成样式表 } from '../web/toolkit/look/style-sheet';

/** 组件离不开设计变量，所以每个测试页也带上页面样式表。 */
const 样式 = document.createElement('style');
样式.textContent = 生成样式表();
document.head.append(样式);
