/*
 * Plays the chapters in order within one long test, once for each of two server behaviours, with
 * server and phone both starting on day 1. A chapter that fails is reported under its name with
 * the original error as cause, and page errors gathered along the way are checked at the end.
 */
import { describe, expect, test } from 'vitest';
import { 收集错误, 随身时区 } from '../browser.ts';
import { 关掉WebGL } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 列出文件, 各章, 时刻 } from './chapters.ts';

/** 在最难的设备上过：没有 WebGL，减弱动效。从外面只拨钟、断网，和在通话里替她开口。 */
describe.each([
  ['认得重复的服务', { on: false }],
  ['只照约定、多一个成员都不收的服务', { on: true, unknown: 'refuse' }],
])('一个人的八天：%s', (_哪种, 照约定) => {
  const 旅程 = 准备旅程('web', { 完整: true }, true);

  test('从注册到删号', { timeout: 600_000 }, async () => {
    const { 站点: 站 } = 旅程;
    await 站.控制('plain', 照约定);
    await 站.控制('clock', { at: 时刻(1) });
    const 人 = await 旅程.新的人({
      摄像头: true,
      会飞: true,
      手机: { 平台: 'ios', 时钟偏移: Date.parse(时刻(1)) - Date.now() },
    });
    await 关掉WebGL(人);
    const 页 = await 人.newPage();
    const 错误们 = 收集错误(页);
    const 飞到 = await 随身时区(页);
    await 页.goto('/');
    const 另开一页 = async (地址: string) => {
      const 桌 = await (await 旅程.新的人({ 宽: 1280, 高: 800 })).newPage();
      // The dashboard has a browser context of its own, so its clock is set separately, to the day
      // on which its chapter takes place.
      await 桌.clock.setSystemTime(时刻(8));
      await 桌.goto(地址);
      return 桌;
    };
    const 生 = { 页, 站, 飞到, 起初的文件: 列出文件(站), 另开一页 };
    for (const [名, 过] of Object.entries(各章)) {
      await 过(生).catch((cause: unknown) => Promise.reject(new Error(`没过去：${名}`, { cause })));
    }
    // 没有网的那一天，请求本来就发不出去。
    expect(
      错误们.filter((错误) => !/WebGL|^请求错误.*类型: TypeError|WebSocket.*\/offline'|'ws:.*\/offline'/s.test(错误)),
    ).toEqual([]);
  });
});
