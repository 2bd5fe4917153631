/*
 * Checks the design variables as a real browser resolves them: it emulates the system colour
 * scheme over CDP, sets data-theme on the root, and reads the colour computed for a throwaway
 * element.
 */
import { afterEach, expect, it } from 'vitest';
import { cdp } from 'vitest/browser';

const 根 = document.documentElement;

/** 这几种要看浏览器算出来的结果：跟随系统、明确指定，以及由主色调混出来的颜色。 */
function 读取颜色(变量: string): string {
  // Reading a custom property directly gives its text; using it as color makes the browser work
  // out var() and colour mixing.
  const 样品 = document.createElement('i');
  样品.style.color = `var(${变量})`;
  document.body.append(样品);
  const { color } = getComputedStyle(样品);
  样品.remove();
  return color;
}

const 系统改为 = (值: string) =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value: 值 }] });

afterEach(async () => {
  delete 根.dataset.theme;
  await 系统改为('light');
});

it.each([
  { 系统: 'light', 指定: undefined, 暗: false },
  { 系统: 'dark', 指定: undefined, 暗: true },
  { 系统: 'dark', 指定: 'light', 暗: false },
  { 系统: 'light', 指定: 'dark', 暗: true },
])('系统 $系统、指定 $指定', async ({ 系统, 指定, 暗 }) => {
  await 系统改为(系统);
  if (指定) 根.dataset.theme = 指定;
  expect([读取颜色('--主色调'), 读取颜色('--主色调-极淡')]).toEqual(
    暗
      ? ['rgb(231, 164, 192)', 'color(srgb 0.905882 0.643137 0.752941 / 0.1)']
      : ['rgb(155, 81, 111)', 'color(srgb 0.607843 0.317647 0.435294 / 0.1)'],
  );
});
