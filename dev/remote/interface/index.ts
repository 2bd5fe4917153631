import type { 接口 } from '../../../service/framework/interface';
import { 主题们 } from '../subjects';
import 调用服务函数 from './call-function';
import 桌面提示框 from './demo/electron/dialog';
import 桌面焦点 from './demo/electron/set-focus';
import 示例上传 from './demo/file/upload-file';
import 接口类型 from './demo/interface-types';
import 示例进度 from './demo/ws/progress';
import 示例推送 from './demo/ws/ws-test';
import 协议文档们 from './legal';
import 合并离线打卡 from './protocol/merge-checkins';

/** 只有远端服务才回答的接口。 */
export const 远端接口列表: readonly 接口[] = [
  调用服务函数,
  桌面提示框,
  桌面焦点,
  示例上传,
  接口类型,
  示例推送,
  示例进度,
  ...协议文档们,
  合并离线打卡,
  ...主题们.flatMap(({ 接口们 = [] }) => 接口们),
];
