import type { 接口 } from '../../../service/framework/interface';
import 上报使用记录 from './analytics/report';
import 上报事件 from './analytics/track';
import 应用更新 from './app-update/get';
import 苹果登录 from './auth/apple';
import 手机登录 from './auth/phone';
import 重发验证码 from './auth/sms/send';
import 核对验证码 from './auth/sms/verify';
import 调用服务函数 from './call-function';
import 如实标记 from './collection/mark';
import 盲盒状态 from './collection/status';
import 示例上传 from './demo/file/upload-file';
import 示例推送 from './demo/ws/ws-test';
import 读取文件 from './file/read';
import 上传文件 from './file/upload';
import 协议文档们 from './legal';
import 添加记忆 from './memory/add';
import 数记忆 from './memory/count';
import 列出记忆 from './memory/list';
import 宠物状态 from './pet/state';
import 合并离线打卡 from './protocol/merge-checkins';

/** 只有远端服务才回答的接口。 */
export const 远端接口列表: readonly 接口[] = [
  上报使用记录,
  上报事件,
  应用更新,
  苹果登录,
  手机登录,
  重发验证码,
  核对验证码,
  调用服务函数,
  如实标记,
  盲盒状态,
  示例上传,
  示例推送,
  读取文件,
  上传文件,
  ...协议文档们,
  添加记忆,
  数记忆,
  列出记忆,
  宠物状态,
  合并离线打卡,
];
