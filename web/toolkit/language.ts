/*
 * Settles the interface language at start-up and switches it on request. Both routes end in 应用语言,
 * which records the language and sets the page's lang attribute.
 */
import { 保存已选语言, 解析语言, 记住当前语言, type 语言, 读取已选语言, 读取浏览器语言 } from './contracts/language';

export * from './contracts/language';

function 应用语言(语言: 语言): void {
  记住当前语言(语言);
  document.documentElement.lang = 语言;
}

async function 读取设备语言(): Promise<语言> {
  try {
    const { Device } = await import('@capacitor/device');
    return 解析语言((await Device.getLanguageTag()).value);
  } catch (错误) {
    console.warn('读取设备语言失败，使用简体中文启动', 错误);
    return 'zh-CN';
  }
}

/** 主应用启动的第一步：已选语言，其次设备语言，最后浏览器语言。 */
export async function 初始化语言(): Promise<void> {
  const 已选 = 读取已选语言();
  // A stored choice ends the search here, before any plugin is imported.
  if (已选) return 应用语言(已选);
  // 手机里的代码都在本机；网页上没下载成，不该连启动页都没有。
  const 在手机上 = await import('@capacitor/core').then(
    ({ Capacitor }) => Capacitor.isNativePlatform(),
    () => false,
  );
  应用语言(在手机上 ? await 读取设备语言() : 读取浏览器语言());
}

/** 文案在界面建好时就已选定，所以换语言要重新加载页面。 */
export function 设置当前语言(语言: 语言): void {
  // Saved before the reload, so that the next start finds it as the stored choice.
  保存已选语言(语言);
  应用语言(语言);
  location.reload();
}
