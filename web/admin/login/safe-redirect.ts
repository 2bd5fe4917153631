/**
 * Reduces a requested redirect to a path on the given origin, falling back to the home page when
 * it cannot.
 */
const 主页 = '/index.html';

/** 登录后去哪里。地址栏谁都能写，所以只认自己来源里的路径。 */
export function 计算安全重定向(重定向: string | null, 来源: string): string {
  // Only null means no value: '' resolves to the origin itself and gives '/'.
  if (重定向 === null) return 主页;
  try {
    const 地址 = new URL(重定向, 来源);
    // 同源还不够：blob: 的来源也是我们，它的“路径”却是另一个完整地址。
    if (地址.origin !== 来源 || !地址.href.startsWith(`${来源}/`)) return 主页;
    // 以两条斜杠开头的路径会被浏览器当成别的主机。
    return 地址.pathname.replace(/^[/\\]+/, '/') + 地址.search + 地址.hash;
  } catch {
    return 主页;
  }
}
