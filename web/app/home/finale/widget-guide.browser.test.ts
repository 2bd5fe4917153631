/*
 * Walks through the widget guide on each platform with simulated switches between foreground and
 * background. It checks that the follow-up question appears only after the home-screen button was
 * tapped and the app was then really left, and that the guide ends with the right result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 运行组件引导步骤页 } from './widget-guide';

/**
 * Hoisted so the mock factory can reach it; the guide's own listener replaces the empty function
 * on registration.
 */
const 手机 = vi.hoisted(() => ({ 切换: (_: { isActive: boolean }) => {} }));
vi.mock('@capacitor/app', () => ({
  App: {
    async addListener(_事件: string, 切换: typeof 手机.切换) {
      手机.切换 = 切换;
      return { remove: () => undefined };
    },
  },
}));
// The widget is never found, which sends iOS and Android to the not-found step.
vi.mock('../../shell/native/device', () => ({ 查询护肤组件已添加: async () => false }));

let 宿主: HTMLElement;
const 按 = (name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * Polls, because the text changes only after a fade.
 */
const 气泡 = () => expect.poll(() => 宿主.querySelector('.finale-bubble')?.textContent);
const 出去再回来 = () => [false, true].map((isActive) => 手机.切换({ isActive }));

beforeEach(() => {
  记住当前语言('zh-CN');
  宿主 = document.body.appendChild(document.createElement('div'));
  宿主.append(创建页面通用样式());
});
afterEach(() => 宿主.remove());

test.each([
  ['ios', '教学小窗没打开'],
  ['android', '现在回到桌面'],
  ['harmony', '现在回到桌面'],
] as const)('%s：点了“去桌面”又真的离开过，才问放好了没有', async (系统, 提示) => {
  const 结果 = 运行组件引导步骤页(宿主, 系统);
  await 按('下一步');
  await 按('下一步');
  // Leaving before the button is tapped must not bring up the question.
  出去再回来();
  // 浏览器里没有插件，就像不会替人去桌面的旧外壳。
  await 按('去桌面');
  // A return without a departure must not count either.
  手机.切换({ isActive: true });
  await expect.poll(() => 宿主.querySelector('.finale-hint')?.textContent).toContain(提示);
  await expect.element(page.getByRole('button', { name: '去桌面' })).toBeVisible();
  出去再回来();
  await 气泡().toBe('放好了吗？');
  await 按('放好了');
  // Harmony takes the user's word and finishes without the lookup.
  if (系统 !== 'harmony') {
    await 气泡().toContain('好像还没放上去');
    await 按('先这样');
  }
  expect(await 结果).toBe(系统 === 'harmony' ? '完成' : '先这样');
});
