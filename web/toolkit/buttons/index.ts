export { 按钮基类, type 按钮配置 } from './base';
export { 危险按钮 } from './danger';
export { 普通按钮 } from './default';
export { 链接按钮 } from './link';
export { 主要按钮 } from './primary';
export { 成功按钮 } from './success';
export { 文本按钮 } from './text';
export { 警告按钮 } from './warning';
