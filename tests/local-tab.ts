/*
 * Opens tabs that can call the in-browser backend directly, without the app's own pages. The
 * request module is bundled separately as a script that sets three globals, and it is injected
 * into a tab on the built site's origin. From such a tab a test can query as the administrator, or
 * prepare a finished profile for other pages in the same browser context.
 */
import type { BrowserContext, Page } from 'playwright';
import { build, type Plugin, type Rolldown } from 'vite';
import type { JSON对象, 标准接口响应 } from '../web/toolkit/contracts/envelope.ts';
import { 项目标识 } from '../web/toolkit/contracts/identity.ts';
import type * as 本地路模块 from '../web/toolkit/request/local-road.ts';

declare global {
  interface Window {
    /** 由 `打开标签页` 打开的页面里才有。 */
    本地路: typeof 本地路模块;
    /** 带着这个标签页的令牌问本地的服务；不以斜线开头的路径在 /api/project/vorbel/ 下面。 */
    问: (路径: string, 正文?: object) => Promise<标准接口响应>;
    /** 同上，不成功就抛出。 */
    要: (路径: string, 正文?: object) => Promise<JSON对象>;
  }
}

/**
 * Holds the promise, not the text, so tabs opened at the same time share one build.
 */
let 脚本: Promise<string> | undefined;

/** 和真的页面一样：内容策略不准它把模式编译成代码。 */
const 不编译模式: Plugin = {
  name: 'interpret-schemas',
  // The import goes at the very top so that it is evaluated before the module's other imports.
  transform: (代码, 文件) =>
    文件.endsWith('/local-road.ts') ? `import '../contracts/interpret-schemas';\n${代码}` : null,
};

/** 构建好的页面不把本地路交给外面，所以另打一份；它启动的仍是构建出来的那两个线程。 */
async function 打包本地路(): Promise<string> {
  const lib = { entry: 'web/toolkit/request/local-road.ts', name: 'localRoad', formats: ['iife' as const] };
  const 结果 = await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    plugins: [不编译模式],
    build: { lib, write: false },
  });
  // The iife format puts the module in a variable called localRoad, which the lines after it hand
  // to window.
  return `${(结果 as Rolldown.RolldownOutput[])[0]?.output[0].code}
    window.本地路 = localRoad;
    window.问 = (路径, 正文 = {}) => localRoad.请求纯前端接口(
      路径.startsWith('/') ? 路径 : '/api/project/vorbel/' + 路径,
      { authorization: 'Bearer ' + sessionStorage.getItem('token') },
      'POST',
      JSON.stringify(正文),
    );
    window.要 = async (路径, 正文) => {
      const 回答 = await 问(路径, 正文);
      if (回答.status !== 'success') throw new Error(路径 + ': ' + JSON.stringify(回答));
      return 回答.data;
    };`;
}

/** 本地构建的来源里一个空的标签页，以默认的管理员登录着；重新载入后也是。 */
export async function 打开标签页(人: BrowserContext): Promise<Page> {
  脚本 ??= 打包本地路();
  const 页 = await 人.newPage();
  // Has to come before goto. An init script runs again on reload, and sessionStorage survives one,
  // so both the functions and the login are still there.
  await 页.addInitScript(await 脚本);
  // 哪个文件都行，只要它自己不做事。
  await 页.goto('/worker-assets/local-sqlite-worker.js');
  await 页.evaluate(async () => sessionStorage.setItem('token', String((await window.要('auth/local-login')).token)));
  return 页;
}

/** 让这个人在本地构建里登录着、建过档，也同意过隐私政策。 */
export async function 在本地建好档(人: BrowserContext): Promise<void> {
  const 后台 = await 打开标签页(人);
  // sessionStorage belongs to this one tab and goes with it. The token is copied to localStorage,
  // which the context's other pages on this origin share.
  await 后台.evaluate(async (令牌键) => {
    await window.要('onboarding/complete');
    localStorage.setItem(令牌键, sessionStorage.getItem('token') ?? '');
    localStorage.setItem('vorbel_privacy_consent', 'true');
  }, `${项目标识}-api-token`);
  await 后台.close();
}
