/*
 * Finds a Chromium for the tests, or installs one, and lists the flags to start it with. 准备浏览器
 * yields a full browser, while 准备省事的浏览器 prefers the windowless one and falls back to the full one.
 * If nothing works, the process ends with a message, so callers always get a path.
 */
import { execFileSync, spawnSync } from 'node:child_process';

const 候选 = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** 同一个浏览器，只是没有窗口，开一页省三分之一的处理器；但它不认摄像头和麦克风的许可。 */
const 没有窗口的 = 'chromium-headless-shell';
const 软件包 = ['chromium', 没有窗口的, 'fonts-noto-cjk', 'fonts-noto-color-emoji'];

/**
 * The order of the names is the order of preference: the first one that which can find wins, and
 * undefined means none was found.
 */
function 在路径上找(名们 = 候选): string | undefined {
  for (const 名 of 名们) {
    const { status, stdout } = spawnSync('which', [名], { encoding: 'utf8' });
    if (status === 0) return stdout.trim();
  }
  return undefined;
}

/** 测试用的浏览器：设置 CHROMIUM，其次 PATH，最后由 root 从 Debian 软件包安装。 */
export function 准备浏览器(): string {
  const 已有 = process.env.CHROMIUM ?? 在路径上找();
  if (已有) return 已有;
  // Installing needs root and apt-get. On platforms without getuid the comparison is simply false.
  const 能安装 = process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0;
  if (能安装) {
    console.log('Installing the browser and fonts for the tests…');
    const 环境 = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    // The package index is refreshed first, since the install may otherwise not find the packages.
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env: 环境 });
    // Normal output is dropped, but errors still reach the terminal.
    execFileSync('apt-get', ['install', '-y', '-qq', ...软件包], { stdio: ['ignore', 'ignore', 'inherit'], env: 环境 });
    // Searching again yields the real path under whichever candidate name the package installed.
    const 装好 = 在路径上找();
    if (装好) return 装好;
  }
  console.error(
    'The tests need Chromium: install it (Debian: apt-get install chromium fonts-noto-cjk) or point CHROMIUM at it.',
  );
  process.exit(1);
}

/** 只看画面时用的：有没有窗口的就用它。 */
export const 准备省事的浏览器 = (): string => 在路径上找([没有窗口的]) ?? 准备浏览器();

/** 每开一个窗口，浏览器都为地址栏另起一个渲染进程，比要测的页面还费。这个参数会盖掉 Playwright 的那一份，所以也带上它要关的。 */
const 关掉的功能 = [
  ...['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'WebUIOmniboxFullPopup', 'AimEnabled', 'LensOverlay', 'MediaRouter'],
  ...['AvoidUnnecessaryBeforeUnloadCheckSync', 'AvoidCorsURLLoaderRestartOnRedirect', 'DestroyProfileOnBrowserClose'],
  ...['HttpsUpgrades', 'HttpsFirstBalancedModeAutoEnable', 'PaintHolding', 'ThirdPartyStoragePartitioning'],
  ...['OptimizationHints', 'NetworkTimeServiceQuerying', 'PreconnectToSearch'],
];

/** 不让浏览器自己去连外面；其余保持默认。 */
export const 启动参数 = [
  `--disable-features=${关掉的功能.join()}`,
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
];
