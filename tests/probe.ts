/*
 * Merges the exports of many app modules into one object and puts it on `globalThis`, where code
 * evaluated in the page can call them. The declared type is taken from that object, so adding a
 * module here also types it for callers.
 */
import '../dev/phone/trial';
import * as 返回入口 from '../web/app/companion/call/return-button';
import * as 通话用量 from '../web/app/shell/analytics/voice-usage';
import * as 饮食 from '../web/app/shell/data/diet-records';
import * as 计划 from '../web/app/shell/data/plans';
import * as 上传 from '../web/app/shell/data/uploads';
import * as 行动提示 from '../web/app/shell/kit/toasts/action-toast';
import * as 短提示 from '../web/app/shell/kit/toasts/short-toast';
import * as 日期 from '../web/app/shell/session/business-day';
import * as 标记同步 from '../web/app/shell/session/mark-sync';
import * as 偏好 from '../web/app/shell/session/preferences';
import * as 会话 from '../web/app/shell/session/session';
import * as 标记 from '../web/app/shell/session/tutorial-marks';
import * as 语音帧 from '../web/app/shell/voice/rtc-frame';
import * as 通话 from '../web/app/shell/voice/voice-call';
import * as 吐司 from '../web/toolkit/overlay/toast';
import { API管理器 } from '../web/toolkit/request/api-manager';
import * as 网络 from '../web/toolkit/request/network-state';

/**
 * All names share one level: if two modules export the same name, the later spread replaces the
 * earlier one.
 */
const 模块们 = {
  ...通话用量,
  ...饮食,
  ...计划,
  ...上传,
  ...标记同步,
  ...标记,
  ...语音帧,
  ...通话,
  // A function, so the package loads only when it is called.
  载入RTC: () => import('@volcengine/rtc'),
  ...日期,
  ...偏好,
  ...会话,
  ...返回入口,
  ...行动提示,
  ...短提示,
  ...吐司,
  ...网络,
  API管理器,
};

declare global {
  /** 只在 probe 构建里：还没有页面调用的模块，旅程从这里调用。 */
  var 探针: typeof 模块们;
}

globalThis.探针 = 模块们;
