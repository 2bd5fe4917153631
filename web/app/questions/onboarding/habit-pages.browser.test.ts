/*
 * Runs the period page in a real browser and checks two things: which period entry each visit
 * saves, and whether the date field scrolls into view on a small screen. Saving and reading
 * earlier periods are replaced, but the first-run marks stay real, because they carry the page's
 * own entry from one visit to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { type 当前用户, 设置当前用户 } from '../../shell/session/current-user';
import { 保存生理期选择 } from '../skin/answers';
import { 显示生理期页 } from './habit-pages';

vi.mock('../skin/answers', async (原来的) => ({ ...(await 原来的<object>()), 保存生理期选择: vi.fn() }));
vi.mock('../skin/answer-box', async (原来的) => ({ ...(await 原来的<object>()), 读取答过的经期: async () => [] }));

beforeEach(() => {
  API管理器.设置token(`头.${btoa(JSON.stringify({ userId: 'u1' }))}.签名`);
  设置当前用户({ id: 'u1' } as 当前用户);
  // The returned function runs after each test as its clean-up.
  return () => API管理器.清除token();
});

/** 打开这一页，答完按下一步；答存下的经期。 */
async function 答一遍(日期: string | null, 用不用 = 'Yes') {
  const 容器 = document.body.appendChild(document.createElement('div'));
  const 走了 = 显示生理期页(容器, { 档案: null, 可返回: true });
  await page.getByText(用不用, { exact: true }).click();
  if (用不用 === 'Yes') await page.getByText(/Fairly regular/).click();
  // Null leaves the field alone, while an empty string clears it; the page treats these
  // differently.
  if (日期 !== null) await page.getByLabelText(/your last one began/).fill(日期);
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await 走了;
  容器.remove();
  return vi.mocked(保存生理期选择).mock.lastCall?.[1].经期;
}

test('上次的日子是这一页自己加的：年份填错了，改的还是它；清掉了、说不用了，就收回它', async () => {
  const 今天 = 取用户业务日期();
  const 去年 = 业务日期偏移(今天, -365);
  // Two ways to withdraw the entry: clearing the date, or answering no.
  for (const 改主意 of [() => 答一遍(''), () => 答一遍(null, 'No, thanks')]) {
    const 加的 = await 答一遍(去年);
    expect(加的).toMatchObject({ startDate: 去年, 原来: null });
    // The second visit keeps the id and moves the date from last year to today; 原来 holds the date
    // being replaced.
    expect(await 答一遍(今天)).toEqual({ _id: 加的?._id, startDate: 今天, 原来: 去年 });
    expect(await 答一遍(null)).toBeNull();
    expect(await 改主意()).toEqual({ _id: 加的?._id, startDate: null, 原来: 今天 });
    // Once withdrawn, a further no has nothing left to take back.
    expect(await 答一遍(null, 'No, thanks')).toBeNull();
  }
});

test('小屏幕上，答着答着，上次的日子就露出来，不藏在按钮底下', async () => {
  await page.viewport(360, 640);
  const 容器 = document.body.appendChild(document.createElement('div'));
  // Gives the page the height of the screen, so that its content has to scroll.
  容器.style.height = '100dvh';
  void 显示生理期页(容器, { 档案: null, 可返回: true });
  await page.getByText('Yes', { exact: true }).click();
  const 规律 = page.getByText(/Fairly regular/);
  await expect.element(规律).toBeInViewport({ ratio: 1 });
  await 规律.click();
  const 日期 = page.getByLabelText(/your last one began/);
  await expect.element(日期).toBeInViewport({ ratio: 1 });
  容器.remove();
});
