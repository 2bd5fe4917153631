// 一个主题一行。
export { 对话观测 } from './ai-turns';
export { 记忆 } from './memory';
export { 通话 } from './voice-call';
