/**
 * Keeps one pending callback in module state; registering replaces it, and the first avatar
 * reported uses it up.
 */
type 头像回调 = (头像: HTMLButtonElement) => void;
let 首页头像就绪回调: 头像回调 | null = null;

/** 登录后的幕布等首页的头像建好，好把 Mirvo 交到它手上；只用一次。 */
export function 等待首页头像(回调: 头像回调 | null): void {
  首页头像就绪回调 = 回调;
}

export function 首页头像就绪(头像: HTMLButtonElement): void {
  const 回调 = 首页头像就绪回调;
  // Cleared before the call, so a callback that registers again is not wiped out.
  首页头像就绪回调 = null;
  回调?.(头像);
}
