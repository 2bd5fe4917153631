/**
 * Clamps a number to 0–1, eases it, and drives per-frame drawing that ends when the callback
 * declines or its element leaves the document.
 */
export const 夹 = (x: number): number => Math.min(1, Math.max(0, x));
export const 缓入缓出 = (x: number): number => (x < 0.5 ? 4 * x ** 3 : 1 - (2 - 2 * x) ** 3 / 2);
export const 缓出 = (x: number): number => 1 - (1 - x) ** 3;

/** 每一帧把过去的毫秒数交给 `画`，直到它答 false，或者元素不在文档里了。元素要在这一帧之内挂上。 */
export function 逐帧(元素: Element, 画: (毫秒: number) => boolean): Promise<void> {
  return new Promise((完了) => {
    let 起点: number | undefined;
    const 一帧 = (现在: number) => {
      // The first frame's own timestamp becomes zero, so 画 starts at 0 ms.
      起点 ??= 现在;
      if (元素.isConnected && 画(现在 - 起点)) requestAnimationFrame(一帧);
      else 完了();
    };
    requestAnimationFrame(一帧);
  });
}
