// 一个主题一行。
export { 管理中心 } from './admin';
export { 对话观测 } from './ai-turns';
export { 聊天 } from './chat';
export { 收藏 } from './collection';
export { 运营后台 } from './dashboard';
export { 文件 } from './files';
export { 食物 } from './food';
export { 说明书 } from './guide';
export { 记忆 } from './memory';
export { 公告 } from './notices';
export { 小窝 } from './pet';
export { 个人 } from './profile';
export { 架子 } from './shelf';
export { 肤质 } from './skin';
export { 肤质记录 } from './skin-log';
export { 通话 } from './voice-call';
export { 天气 } from './weather';
