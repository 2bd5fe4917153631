/*
 * Starts browsers for the tests and makes a separate context for each person in them. 新的人 turns
 * the options into context settings, then adds scripts that fill the storage and, for a phone,
 * load the simulated shell before the page's own code. 随身时区 and 收集错误 work on a page that is
 * already open.
 */
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright';
import { build, type Rolldown } from 'vite';
import type { 模拟手机 } from '../dev/phone/shell.ts';
import type { 手机改动 } from '../dev/phone/state.ts';
import { 准备浏览器, 准备省事的浏览器, 启动参数 } from '../scripts/browser.ts';
import { 项目标识 } from '../web/toolkit/contracts/identity.ts';
import { 盯着提示 } from './notices.ts';

declare global {
  interface Window {
    /** 带着 `手机` 打开的页面里才有。 */
    模拟手机: 模拟手机;
  }
}

export type 页面选项 = {
  地址?: string;
  宽?: number;
  高?: number;
  英文?: boolean;
  深色?: boolean;
  少动?: boolean;
  /** 一开始就登录着，也同意过隐私条款。 */
  令牌?: string;
  /** 在模拟手机里打开；写的是和出厂状态不同的地方。 */
  手机?: 手机改动;
  /** 时区由测试自己拨：见 `随身时区`。 */
  会飞?: boolean;
  /** 许可用浏览器的假摄像头和假麦克风；浏览器要 `完整` 的。 */
  摄像头?: boolean;
  /** 应用答应过的最老的浏览器，没有后来才有的东西。 */
  最老的?: boolean;
};

/**
 * 平时用省事的浏览器，里面没有摄像头和麦克风；要它们的，和要量速度的，用 `完整` 的。
 * 假摄像头放的 .y4m 或 .mjpeg，假麦克风放的 .wav；不给就是浏览器自带的图案和嘀声。
 */
export type 哪种浏览器 = { 完整?: boolean; 视频?: string; 声音?: string };

/**
 * Other host names fail to resolve, so a test reaches nothing but this machine.
 */
export const 打开浏览器 = ({ 完整 = false, 视频, 声音 }: 哪种浏览器 = {}): Promise<Browser> =>
  chromium.launch({
    executablePath: 完整 ? 准备浏览器() : 准备省事的浏览器(),
    args: [
      ...启动参数,
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
      '--use-fake-device-for-media-stream',
      ...(视频 ? [`--use-file-for-fake-video-capture=${视频}`] : []),
      ...(声音 ? [`--use-file-for-fake-audio-capture=${声音}`] : []),
    ],
  });

/**
 * Keeps the promise and not the text, so people made at the same time share one build.
 */
let 手机脚本: Promise<string> | undefined;

/** 模拟手机不在构建出来的页面里：单独打成一个脚本，抢在页面之前运行。 */
async function 打包手机(): Promise<string> {
  const lib = { entry: 'dev/phone/shell.ts', name: 'phone', formats: ['iife' as const] };
  const 结果 = await build({ configFile: false, logLevel: 'error', publicDir: false, build: { lib, write: false } });
  return (结果 as Rolldown.RolldownOutput[])[0]?.output[0].code ?? '';
}

/** 一个全新的人：自己的存储，从不连到外面去。 */
export async function 新的人(
  浏览器: Browser,
  {
    地址,
    宽 = 390,
    高 = 844,
    英文 = false,
    深色 = false,
    少动 = false,
    令牌,
    手机,
    会飞,
    摄像头,
    最老的,
  }: 页面选项 = {},
): Promise<BrowserContext> {
  const 语言 = 英文 ? 'en-US' : 'zh-CN';
  // An option that is left out spreads nothing, so the browser's own setting stays.
  const 人 = await 浏览器.newContext({
    ...(地址 && { baseURL: 地址 }),
    viewport: { width: 宽, height: 高 },
    locale: 语言,
    ...(!会飞 && { timezoneId: 'Asia/Shanghai' }),
    colorScheme: 深色 ? 'dark' : 'light',
    reducedMotion: 少动 ? 'reduce' : 'no-preference',
    hasTouch: 手机 !== undefined,
    ...(摄像头 && { permissions: ['camera', 'microphone'] }),
  });
  // 忙着的机器慢上几倍，不算错。
  人.setDefaultTimeout(90_000);
  // 那张表很大，要用的才去读。
  if (最老的) await (await import('./oldest-browser.ts')).只留老的(人);
  const 开头的存储 = {
    ...(令牌 && { [`${项目标识}-api-token`]: 令牌, vorbel_privacy_consent: 'true' }),
    ...(手机 && { 'dev-phone': JSON.stringify({ 语言, ...手机 }) }),
  };
  // 只写一次：退出登录后再载入，不该又登录着。
  await 人.addInitScript((存储) => {
    // On pages such as about:blank, touching localStorage throws.
    if (!location.protocol.startsWith('http') || localStorage.getItem('test-prepared')) return;
    for (const [键, 值] of Object.entries({ ...存储, 'test-prepared': '1' })) localStorage.setItem(键, 值);
  }, 开头的存储);
  await 盯着提示(人);
  if (手机) {
    手机脚本 ??= 打包手机();
    // The shell can ask for a lower page: with 高 at 844, a height of 300 leaves 544.
    await 人.exposeBinding('挤矮页面', ({ page }, 高度: number) =>
      page.setViewportSize({ width: 宽, height: 高 - 高度 }),
    );
    // Frames inside the page get no shell of their own.
    await 人.addInitScript(
      `if (window === top && location.protocol.startsWith('http')) {
        window.name = '模拟手机';
        ${await 手机脚本}
        window.模拟手机.监听('挤矮页面', (高度) => window.挤矮页面(高度));
      }`,
    );
  }
  return 人;
}

/** 开着的页面也能换时区，像人带着手机下了飞机。浏览器要用 `会飞` 打开。 */
export async function 随身时区(页面: Page, 起初 = 'Asia/Shanghai'): Promise<(时区: string) => Promise<unknown>> {
  // A context with a fixed timezoneId already holds an override, which is why 会飞 leaves it out.
  const 会话 = await 页面.context().newCDPSession(页面);
  const 飞到 = (timezoneId: string) => 会话.send('Emulation.setTimezoneOverride', { timezoneId });
  await 飞到(起初);
  return 飞到;
}

/** 页面自己报的错；断开的网络请求由各个测试自己看。 */
export function 收集错误(页面: Page): string[] {
  const 错误们: string[] = [];
  页面.on('pageerror', (错误) => 错误们.push(String(错误)));
  页面.on('console', (消息) => {
    if (消息.type() === 'error' && !消息.text().startsWith('Failed to load resource')) 错误们.push(消息.text());
  });
  return 错误们;
}
