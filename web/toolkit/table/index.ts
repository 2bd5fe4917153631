export { 分页组件 } from './pagination';
export { 表格组件 } from './table';
export type { 分页配置, 表格列配置, 表格加载结果, 表格加载请求, 表格配置 } from './types';
