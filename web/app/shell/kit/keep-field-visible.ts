/** 键盘是在得到焦点之后才把滚动区挤矮的：那时再把正在写的输入框挪回眼前。答停止的操作。 */
export function 让输入框留在眼前(滚动区: HTMLElement): () => void {
  let 上次高度 = 0;
  const 观察器 = new ResizeObserver(() => {
    // Only shrinking counts: going from 700 to 400 centers the focused field, while the first
    // callback, compared with 0, just records the height.
    if (滚动区.clientHeight < 上次高度)
      滚动区.querySelector('input:focus, textarea:focus')?.scrollIntoView({ block: 'center' });
    上次高度 = 滚动区.clientHeight;
  });
  观察器.observe(滚动区);
  return () => 观察器.disconnect();
}
