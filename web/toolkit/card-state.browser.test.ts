/*
 * Checks the failure card's retry: a second click while the promise is pending is ignored, and
 * settling it enables the button again.
 */
import { expect, test } from 'vitest';
import { 创建卡片失败状态 } from './card-state';

test('重试期间再按没有作用，结束后又能按', async () => {
  let 次数 = 0;
  let 结束 = () => {};
  const 按钮 = 创建卡片失败状态('没有加载出来', () => {
    次数 += 1;
    return new Promise<void>((完成) => {
      结束 = 完成;
    });
  });
  document.body.append(按钮);
  按钮.click();
  按钮.click();
  expect(次数).toBe(1);
  结束();
  await expect.poll(() => 按钮.disabled).toBe(false);
  按钮.click();
  expect(次数).toBe(2);
  expect(按钮.getAttribute('aria-label')).toBe('没有加载出来');
});
