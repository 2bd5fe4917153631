/*
 * Keeps the page usable while the soft keyboard is up. On iOS keyboard events write the height
 * into CSS variables; elsewhere the page itself shrinks and a resize listener brings the focused
 * field back into view. The caller receives handles and must remove them all.
 */
import type { PluginListenerHandle } from '@capacitor/core';
import { 获得当前焦点 } from '../../../toolkit/overlay/focus';
import { 在手机上, 获得平台 } from './plugins';

/** 高度也写在文档上：挂在页面外的对话框继承不到应用里的值。 */
function 写键盘高度(宿主: HTMLElement, 高度: number): void {
  const 根 = document.documentElement.style;
  for (const 样式 of [宿主.style, 根]) 样式.setProperty('--软键盘高度', `${高度}px`);
  // 屏幕底下的横条也给键盘盖住了：不必再让它。
  if (高度 > 0) 根.setProperty('--安全区底部', '0px');
  else 根.removeProperty('--安全区底部');
}

/** 键盘是在得到焦点之后才把页面挤矮的：那时再把正在写的输入框挪回眼前。 */
function 露出正在写的(): void {
  const 焦点 = 获得当前焦点();
  if (焦点?.matches('input, textarea')) 焦点.scrollIntoView({ block: 'center' });
}

/**
 * 苹果的手机上跟着软键盘改 `--软键盘高度`，别的手机自己把网页挤矮；浏览器里没有什么可听。
 * 不听 keyboardDidHide：从一个输入框换到另一个，它会在键盘又升起以后才来。
 */
export async function 监听软键盘(宿主: HTMLElement): Promise<PluginListenerHandle[]> {
  if (!在手机上()) return [];
  const { Keyboard, KeyboardResize } = await import('@capacitor/keyboard');
  const 句柄们: PluginListenerHandle[] = [];
  try {
    if (获得平台() === 'ios') {
      // 插件原本自己把网页挤矮，那样键盘的高度会减两次。
      await Keyboard.setResizeMode({ mode: KeyboardResize.None });
      句柄们.push(
        await Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => 写键盘高度(宿主, keyboardHeight)),
      );
      句柄们.push(await Keyboard.addListener('keyboardWillHide', () => 写键盘高度(宿主, 0)));
    }
    句柄们.push(await Keyboard.addListener('keyboardDidShow', 露出正在写的));
  } catch (错误) {
    // If a later registration fails, the earlier listeners are released, since the caller never
    // gets their handles.
    for (const 句柄 of 句柄们) await 句柄.remove();
    throw 错误;
  }
  // 安卓的网页有时比键盘晚一步才变矮。键盘收起、变高时不动：人也许正读着别处。
  let 高 = innerHeight;
  const 变矮就露出 = () => {
    // Going from 700 to 400 reveals the field; going back to 700 only updates the remembered
    // height.
    if (innerHeight < 高) 露出正在写的();
    高 = innerHeight;
  };
  window.addEventListener('resize', 变矮就露出);
  // Shaped like a plugin handle, so the caller can release everything in one loop.
  const remove = async () => {
    window.removeEventListener('resize', 变矮就露出);
    for (const 名 of ['--软键盘高度', '--安全区底部']) document.documentElement.style.removeProperty(名);
  };
  return [...句柄们, { remove }];
}
