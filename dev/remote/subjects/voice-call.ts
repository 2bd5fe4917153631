import { 停止通话, 开始通话, 签发通话令牌 } from '../functions/voice-call';
import 模拟通话事件 from '../interface/voice-test/events';
import 模拟通话回传 from '../interface/voice-test/reply';
import type { 主题 } from './subject';

export const 通话: 主题 = { 接口们: [模拟通话事件, 模拟通话回传], 函数们: [签发通话令牌, 开始通话, 停止通话] };
