/*
 * Walks through the demo pages, largely by keyboard: signing in, filling a form, a drawer, a large
 * table and the cards that talk to the service. One helper presses keys in order, another tabs
 * until a control has focus and fails if it can't be reached. Results are read from what the page
 * shows, from the clipboard or from the service's answers.
 */
import type { Locator, Page } from 'playwright';
import { beforeAll, expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();
const 有焦点 = (元素: Locator) => 元素.evaluate((节点) => 节点.matches(':focus'));
let 令牌 = '';

beforeAll(async () => {
  令牌 = (await 旅程.站点.账号('administrator')).token;
});

const 打开 = (标签: string) => 旅程.打开(`/demo/index.html?tab=${标签}`, { 令牌, 宽: 1280, 高: 800 });

async function 按键(页: Page, ...各键: string[]): Promise<void> {
  for (const 键 of 各键) await 页.keyboard.press(键);
}

/** 只用 Tab 走到它那里。 */
async function 走到(目标: Locator): Promise<void> {
  await 目标.waitFor();
  // Sixty steps bound the walk, so a control that Tab can't reach fails below instead of looping
  // forever.
  for (let 步数 = 0; 步数 < 60 && !(await 有焦点(目标)); 步数 += 1) await 目标.page().keyboard.press('Tab');
  expect(await 有焦点(目标), `Tab 到不了 ${目标}`).toBe(true);
}

test('没有令牌就去登录；密码不对留在原地；登录后重新载入还是那一页，后退就离开', async () => {
  const 页 = await 旅程.打开('/demo/index.html?tab=form');
  await 页.waitForURL('**/demo/login.html');
  await 页.getByPlaceholder('输入演示账号').fill('admin');
  await 页.getByPlaceholder('输入密码').fill('wrong-1');
  await 按键(页, 'Enter');
  const 面板 = 页.locator('tovk-demo-login');
  await 面板.getByText('用户不存在或密码错误').waitFor();
  // Going offline must give a message of its own, not the one for a wrong password.
  await 页.context().setOffline(true);
  await 按键(页, 'Enter');
  await 面板.getByText('网络断开了，连上后再试一次。').waitFor();
  await 页.context().setOffline(false);
  await 页.getByPlaceholder('输入密码').fill('mirvo-admin');
  await 按键(页, 'Enter');
  await 页.waitForURL('**/demo/index.html');

  await 走到(页.getByRole('tab', { name: '基础组件' }));
  // End goes to the last tab and two steps left lead to 浮层反馈, which the reload has to bring back.
  await 按键(页, 'End', 'ArrowLeft', 'ArrowLeft');
  await 页.reload();
  await expect.poll(() => 页.getByRole('tab', { selected: true }).textContent()).toBe('浮层反馈');
  await 页.goBack();
  // A single step back reaches the login page, so neither the tab changes nor the reload left an
  // entry in between.
  expect(页.url()).toContain('/demo/login.html');
});

test('只用键盘填完十三种控件并提交', async () => {
  const 页 = await 打开('extended');
  const 表单 = 页.locator('tovk-full-form-demo');
  const 填 = async (控件: Locator, ...各键: string[]) => {
    await 走到(控件.first());
    await 按键(页, ...各键);
  };
  const 叫 = (名称: string) => 表单.locator(`[aria-label="${名称}"]`);
  // Spreading the string presses M, i and a as separate keys.
  await 填(叫('称呼'), ...'Mia');
  await 填(叫('年龄'), ...'30');
  await 填(表单.getByRole('radio'), 'ArrowRight');
  await 填(叫('城市'));
  await 表单.getByRole('option', { name: '上海' }).waitFor();
  await 按键(页, 'ArrowDown', 'ArrowDown', 'Enter');
  await 填(叫('哪几天有空开始'), 'ArrowUp');
  await 填(叫('几点'), 'ArrowUp');
  await 填(叫('肤质'), 'ArrowDown');
  await 填(叫('在用的产品'), 'Enter', 'End', 'Space', 'ArrowDown', 'Space', 'ArrowDown', 'Enter', 'Escape');
  await 填(表单.getByRole('checkbox', { name: '泛红' }), 'Space');
  await 填(叫('查询密码'), ...'secret');
  // Enter must break the line here rather than submit the form; the result below expects "a\nb".
  await 填(叫('想问什么'), 'a', 'Enter', 'b');
  await 填(表单.getByRole('switch'), 'Space');
  await 填(表单.getByRole('checkbox', { name: /同意/ }), 'Space');
  await 填(按钮(页, '预约'), 'Enter');
  // The dialog prints the submitted values as JSON, so types count too: the age is the number 30,
  // not text.
  expect(JSON.parse(await 页.getByRole('dialog').locator('pre').innerText())).toEqual({
    name: 'Mia',
    age: 30,
    way: 'visit',
    city: 'shanghai',
    days: ['', ''],
    time: '21:00',
    skin: 'dry',
    products: ['cleanser', 'toner'],
    concerns: ['泛红'],
    code: 'secret',
    note: 'a\nb',
    remind: true,
    agree: true,
  });
});

test('抽屉：Tab 在里面打转，Escape 关闭并还回焦点，然后能再打开', async () => {
  const 页 = await 打开('extended');
  const 抽屉 = 页.getByRole('dialog', { name: '右边' });
  // The second round shows that closing leaves the drawer fit to be opened again.
  for (let 次 = 0; 次 < 2; 次 += 1) {
    await 按钮(页, '右边').press('Enter');
    await expect.poll(() => 抽屉.evaluate((面板) => 面板.matches(':focus-within'))).toBe(true);
    const 停稳后 = await 抽屉.evaluate(async (面板) => {
      // Measured only once the animations are over; halfway, opacity and position would still be
      // in motion.
      await Promise.all(面板.getAnimations().map((动画) => 动画.finished));
      return [getComputedStyle(面板).opacity, Math.round(面板.getBoundingClientRect().right) <= innerWidth];
    });
    expect(停稳后).toEqual(['1', true]);
    await 走到(按钮(页, '再打开一个对话框'));
    // From the last control in the drawer, Tab has to wrap round to the close button.
    await 按键(页, 'Tab');
    await expect.poll(() => 有焦点(按钮(页, '关闭抽屉'))).toBe(true);
    await 按键(页, 'Escape');
    await 抽屉.waitFor({ state: 'hidden' });
    await expect.poll(() => 有焦点(按钮(页, '右边'))).toBe(true);
  }
});

test('一万行的表格只用键盘：排序、筛选、翻页，选两行复制出来', async () => {
  // The data is seeded before the page opens, so its first read already sees the full table.
  await 旅程.站点.控制('seeds', { seed: 'crowd' });
  const 页 = await 打开('business');
  await 页.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  const 行们 = 页.locator('tbody tr');
  const 首格是 = (文字: string) => expect.poll(() => 行们.first().locator('td').first().textContent()).toBe(文字);
  await 页.getByText('(总共 10001 条)').waitFor();
  await 走到(按钮(页, '用户名'));
  await 按键(页, 'Enter');
  // Sorting changes the button's name, and the focus must survive that for the next Enter to
  // reverse the order.
  await expect.poll(() => 有焦点(按钮(页, '用户名 ▲1'))).toBe(true);
  await 按键(页, 'Enter');
  // The numbers are padded to five digits, so text order agrees with numeric order and 用户10000
  // comes first when descending.
  await 首格是('用户10000');

  await 走到(按钮(页, '筛选').first());
  await 按键(页, 'Enter');
  await 页.getByRole('textbox', { name: '输入筛选条件' }).pressSequentially('0012');
  await 按键(页, 'Enter');
  // "0012" occurs in 00012 and in 00120 to 00129, which makes 11.
  await 页.getByText('(总共 11 条)').waitFor();

  await 走到(行们.first());
  // The order is still descending, so the two selected rows are 00129 and 00128. They are copied
  // with tabs between cells and a line break between rows.
  await 按键(页, 'Enter', 'ArrowDown', 'Shift+Enter', 'Control+c');
  await 页.getByText('已复制到剪贴板').waitFor();
  expect(await 页.evaluate(() => navigator.clipboard.readText())).toBe(
    '用户00129\tcrowd-00129\n用户00128\tcrowd-00128',
  );
  await 走到(按钮(页, '下一页'));
  await 按键(页, 'Enter');
  // 00129 down to 00120 fill the first page, leaving 00012 for the second.
  await 首格是('用户00012');
});

test('和服务说话的卡片：加法、推送、类型、上传、桌面外壳', async () => {
  const 页 = await 打开('data');
  const 错误们 = 收集错误(页);
  const 去 = (name: string) => 页.getByRole('tab', { name }).click();
  await 页.getByPlaceholder('输入第一个数字').fill('40');
  // 40 gives 42 with the second number left as it was.
  await 页.locator('tovk-add-demo').getByText('42').waitFor();
  await 按钮(页, '获取接口类型').click();
  await 页.getByText('request: { a: number; b: number };').waitFor();
  await 按钮(页, '开始测试').click();
  await 页.getByText('正在处理：3/3').waitFor();
  await 按钮(页, '发送消息').click();
  await 页.getByText(/服务收到.*来自前端的消息/).waitFor();

  const 文件 = (name: string, 字节: number) => ({ name, mimeType: 'image/png', buffer: Buffer.alloc(字节) });
  await 去('业务示例');
  await 页.locator('tovk-file-upload-demo input[type=file]').setInputFiles([文件('脸.png', 2048), 文件('b.png', 5)]);
  await 按钮(页, '开始上传 (2 个文件)').click();
  // 2048 bytes are shown as 2 KB, while 5 bytes stay in bytes.
  await 页.getByText('• 脸.png (2 KB) • b.png (5 B)').waitFor();

  await 去('扩展组件');
  await 页.getByLabel('选择待上传文件').setInputFiles([文件('a.png', 1), 文件('b.png', 3)]);
  await 旅程.站点.控制('rules', { path: '/api/demo/file/upload-file', fault: 'silent', times: 1 });
  const 送出了 = 页.waitForRequest('**/upload-file');
  await 按钮(页, '开始上传').click();
  // Cancelling before the request has left would not test the interruption of a running upload.
  await 送出了;
  await 按钮(页, '取消上传').click();
  await 页.getByText('文件上传已取消').waitFor();
  // The same selection is sent again, so cancelling must not have cleared it.
  await 按钮(页, '开始上传').click();
  await 页.getByText('文件上传完成').waitFor();

  await 去('跨端能力');
  for (const 名称 of ['提示框测试', '不允许焦点']) {
    // The wait for the response is set up before the click, so a quick answer isn't missed.
    const [回答] = await Promise.all([页.waitForResponse('**/api/demo/electron/*'), 按钮(页, 名称).click()]);
    expect(await 回答.json()).toEqual({ status: 'success', data: {} });
  }
  // Covers the whole walk, so the cancelled upload must not leave a page error behind either.
  expect(错误们).toEqual([]);
});
