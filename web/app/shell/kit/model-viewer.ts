/**
 * Imports the model-viewer custom element on first demand and hands callers one shared promise, so
 * the setup runs once.
 */
let 加载任务: Promise<void> | undefined;

async function 加载(): Promise<void> {
  if (customElements.get('model-viewer')) return;
  // 不设的话，它去别的网站取解码器。我们的模型只用 meshopt 压缩，它自己带着，但要有个能载入的地址才肯用。
  const 自己的 = {
    dracoDecoderLocation: './',
    ktx2TranscoderLocation: './',
    meshoptDecoderLocation: new URL('./empty-script.js?no-inline', import.meta.url).href,
  };
  // Must be in place before the import, because the library takes its decoder locations from this
  // global object.
  Object.assign(globalThis, { ModelViewerElement: 自己的 });
  try {
    await import('@google/model-viewer');
  } catch (错误) {
    throw new Error('模型组件初始化失败', { cause: 错误 });
  }
  if (!customElements.get('model-viewer')) throw new Error('模型组件未注册');
}

/** 看 3D 模型的元素很大，用到时才下载；它与别的 3D 页面共用同一个绘图库。 */
export function 加载模型组件(): Promise<void> {
  加载任务 ??= 加载();
  return 加载任务;
}
