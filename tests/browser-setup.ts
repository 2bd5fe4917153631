import { 生成样式表 } from '../web/toolkit/look/style-sheet';

/** 组件离不开设计变量，所以每个测试页也带上页面样式表。 */
const 样式 = document.createElement('style');
样式.textContent = 生成样式表();
document.head.append(样式);

// 同一个浏览器里先跑的文件留下的东西（比如选过的语言），不能带给下一个。
localStorage.clear();
sessionStorage.clear();
