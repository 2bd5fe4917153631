/**
 * Tests one sample declaration per CSS feature and joins the answers into a single flag for
 * whether anything needs rewriting.
 */
const 缺少 = (属性: string, 值: string) => !CSS.supports(属性, 值);

// 载入时各问一次；真表示网页视图没有这个功能，要改写。
export const 需要视口 = 缺少('height', '1dvh');
export const 需要蒙版 = 缺少('mask-image', 'none');
export const 需要混色 = 缺少('color', 'color-mix(in srgb, red 50%, blue)');
export const 需要容器 = 缺少('width', '1cqw');
export const 需要变换 = 缺少('translate', '1px');

export const 需要兼容 = 需要视口 || 需要蒙版 || 需要混色 || 需要容器 || 需要变换;
