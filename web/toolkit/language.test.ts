/*
 * Checks which language is chosen from the stored choice, the browser's list, the page path and
 * the device. 载入 replaces the browser globals and imports the module afresh, so no case sees
 * another's state. The first table reads the language straight after import; the other tests run
 * 初始化语言 first and also compare the page's lang attribute.
 */
import { afterEach, expect, test, vi } from 'vitest';

/**
 * vi.mock is moved above ordinary constants, so the function its factory uses has to be created in
 * vi.hoisted.
 */
const 设备语言 = vi.hoisted(() => vi.fn());
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true } }));
vi.mock('@capacitor/device', () => ({ Device: { getLanguageTag: 设备语言 } }));

type 情形 = { 存着?: string; 浏览器: string[]; 路径?: string };

/** 语言每次载入只定一次，所以每个情形都重新载入。 */
async function 载入({ 存着, 浏览器, 路径 = '/' }: 情形) {
  const 存储: { 值?: string | undefined } = { 值: 存着 };
  vi.resetModules();
  vi.stubGlobal('localStorage', { getItem: () => 存储.值 ?? null, removeItem: () => delete 存储.值 });
  vi.stubGlobal('navigator', { languages: 浏览器, language: 'en' });
  vi.stubGlobal('location', { pathname: 路径 });
  vi.stubGlobal('document', { documentElement: {} });
  return { 存储, ...(await import('./language')) };
}

afterEach(() => vi.unstubAllGlobals());

// The third column is what must remain in storage. The stored 'en-us' is expected to be deleted,
// after which the browser's zh-CN decides.
test.each<[情形, 语言: string, 还存着?: string]>([
  [{ 浏览器: ['en-GB', 'zh-CN'] }, 'en-US'],
  [{ 浏览器: ['zh-TW'] }, 'zh-CN'],
  [{ 浏览器: ['fr-FR', 'en'] }, 'zh-CN'],
  [{ 浏览器: [] }, 'en-US'],
  [{ 存着: 'en-US', 浏览器: ['zh-CN'] }, 'en-US', 'en-US'],
  [{ 存着: 'en-us', 浏览器: ['zh-CN'] }, 'zh-CN'],
  [{ 浏览器: ['en-US'], 路径: '/admin-log.html' }, 'zh-CN'],
  [{ 存着: 'en-US', 浏览器: ['zh-CN'], 路径: '/admin' }, 'en-US', 'en-US'],
])('%j → %s', async (情形, 语言, 还存着 = undefined) => {
  const { 获得当前语言, 存储 } = await 载入(情形);
  expect([获得当前语言(), 存储.值]).toEqual([语言, 还存着]);
});

test.each([
  { 名称: '设备的语言先于浏览器的', 设备: async () => ({ value: 'en_AU' }), 浏览器: ['zh-CN'], 语言: 'en-US' },
  { 名称: '选过的先于设备的', 存着: 'zh-CN', 设备: async () => ({ value: 'en' }), 浏览器: ['en'], 语言: 'zh-CN' },
  { 名称: '问不到设备时用中文', 设备: () => Promise.reject(new Error('没有插件')), 浏览器: ['en'], 语言: 'zh-CN' },
])('手机里：$名称', async ({ 设备, 语言, ...情形 }) => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  设备语言.mockImplementation(设备);
  const { 初始化语言, 获得当前语言 } = await 载入(情形);
  await 初始化语言();
  expect([获得当前语言(), document.documentElement.lang]).toEqual([语言, 语言]);
});

test('没下载成的代码不拦着应用启动：照浏览器的语言', async () => {
  const { 初始化语言, 获得当前语言 } = await 载入({ 浏览器: ['en-GB'] });
  // This takes effect although the module is already loaded, because 初始化语言 imports the package
  // only when it is called.
  vi.doMock('@capacitor/core', () => Promise.reject(new TypeError('Failed to fetch dynamically imported module')));
  await 初始化语言();
  expect([获得当前语言(), document.documentElement.lang]).toEqual(['en-US', 'en-US']);
});
