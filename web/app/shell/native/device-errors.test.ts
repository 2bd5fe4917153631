/*
 * Feeds errors as browsers, plugins and the call client word them through the microphone message
 * lookup, in both languages.
 */
import { afterEach, expect, test } from 'vitest';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 麦克风用不了的话 } from './device-errors';

// The language is shared module state, so each test puts it back.
afterEach(() => 记住当前语言('zh-CN'));

/**
 * The error's own name is just "Error"; the useful name sits in the message, which forces the
 * lookup to read that too.
 */
const 客户端说 = (名: string) => new Error(`throw error from getUserMedia. [${名}]: Could not start audio source.`);

test.each([
  [客户端说('NotReadableError'), /^麦克风打不开/, /^The microphone won’t open/],
  [客户端说('AbortError'), /^麦克风打不开/, /^The microphone won’t open/],
  [客户端说('NotFoundError'), /^没有找到麦克风/, /^No microphone/],
  [new DOMException('', 'OverconstrainedError'), /^没有找到麦克风/, /^No microphone/],
  [new DOMException('', 'NotAllowedError'), /^没有麦克风权限/, /^The microphone is off/],
  ['Missing microphone permission', /^没有麦克风权限/, /^The microphone is off/],
  // 不是麦克风的事：房间的许可，和取消了的请求。
  ['RTC 错误：TOKEN_NO_PUBLISH_PERMISSION', undefined, undefined],
  [new DOMException('操作已取消', 'AbortError'), undefined, undefined],
])('%s', (错误, 中文, 英文) => {
  for (const [语言, 说法] of [
    ['zh-CN', 中文],
    ['en-US', 英文],
  ] as const) {
    记住当前语言(语言);
    const 话 = 麦克风用不了的话(错误);
    if (说法) expect(话).toMatch(说法);
    else expect(话).toBeUndefined();
  }
});
