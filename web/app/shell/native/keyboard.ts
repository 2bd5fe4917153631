import type { PluginListenerHandle } from '@capacitor/core';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 在手机上, 获得平台 } from './plugins';

/** 高度也写在文档上：挂在页面外的对话框继承不到应用里的值。 */
function 写键盘高度(宿主: HTMLElement, 高度: number): void {
  for (const 元素 of [宿主, document.documentElement]) 元素.style.setProperty('--软键盘高度', `${高度}px`);
}

/** 手机上跟着软键盘改 `--软键盘高度`；浏览器里没有什么可听。 */
export async function 监听软键盘(宿主: HTMLElement): Promise<PluginListenerHandle[]> {
  if (!在手机上()) return [];
  const { Keyboard } = await import('@capacitor/keyboard');
  const 句柄们: PluginListenerHandle[] = [];
  try {
    句柄们.push(await Keyboard.addListener('keyboardDidHide', () => 写键盘高度(宿主, 0)));
    if (获得平台() === 'ios') {
      句柄们.push(
        await Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => 写键盘高度(宿主, keyboardHeight)),
      );
      句柄们.push(await Keyboard.addListener('keyboardWillHide', () => 写键盘高度(宿主, 0)));
    }
  } catch (错误) {
    for (const 句柄 of 句柄们) await 句柄.remove();
    throw 错误;
  }
  return [...句柄们, { remove: async () => void document.documentElement.style.removeProperty('--软键盘高度') }];
}

/** 输入框在滚动列里时，键盘出来后把列尾露出来。元素离开文档后自己收拾干净。 */
export function 安装键盘内边距({ 元素 }: { 元素: HTMLElement }): void {
  const 监听 = new AbortController();
  const { signal } = 监听;
  const 句柄们: PluginListenerHandle[] = [];
  const 露出末尾 = () => {
    const 滚动列 = 元素.firstElementChild;
    const 焦点 = (元素.getRootNode() as Document | ShadowRoot).activeElement;
    if (!滚动列?.contains(焦点)) return;
    滚动列.scrollTo({ top: 滚动列.scrollHeight, behavior: 'smooth' });
  };
  const 稍后露出 = (毫秒: number) => setTimeout(露出末尾, 毫秒);
  const 设置 = (高度: number) => {
    元素.style.paddingBottom = `${Math.max(0, 高度)}px`;
    if (高度 > 0) 稍后露出(280);
  };
  const 清理 = () => {
    监听.abort();
    for (const 句柄 of 句柄们.splice(0)) 句柄.remove().catch(() => undefined);
  };
  const 收下 = (句柄: PluginListenerHandle) => {
    句柄们.push(句柄);
    if (signal.aborted) 清理();
  };
  元素.style.transition = 'padding-bottom .25s ease';
  if (获得平台() === 'ios') {
    import('@capacitor/keyboard')
      .then(async ({ Keyboard }) => {
        收下(await Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => 设置(keyboardHeight)));
        收下(await Keyboard.addListener('keyboardWillHide', () => 设置(0)));
      })
      .catch((错误: unknown) => 获得网页日志().error('监听键盘失败', 错误));
  } else {
    const 视口 = window.visualViewport;
    // 整个窗口跟着键盘变矮的手机上，内边距是 0，但列尾照样要露出来。
    const 跟上 = () => {
      if (视口) 设置(Math.round(window.innerHeight - 视口.height - 视口.offsetTop));
      稍后露出(280);
    };
    视口?.addEventListener('resize', 跟上, { signal });
  }
  // 在元素上听：焦点在同一个影子根里移动时，事件到不了文档。
  元素.addEventListener('focusin', () => 稍后露出(320), { signal });
  const 父 = 元素.parentNode;
  if (!父) return;
  const 观察 = new MutationObserver(() => {
    if (元素.isConnected) return;
    观察.disconnect();
    清理();
  });
  观察.observe(父, { childList: true });
}
