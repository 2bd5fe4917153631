/*
 * Tells one person's eight days with the app as an ordered table of chapters, driven through a
 * real page with Playwright. The chapters share one page and one server, and they pick up from the
 * screen and the data left by those before them, so the order of the table is the order of the
 * story. Jumps to another day go through one helper that sets the server's clock and the simulated
 * phone to the same moment. What she types is kept in constants, so that the last chapter can look
 * for those words in the server's files and the browser's storage, before and after the account is
 * deleted.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { 管理员密码 } from '../../dev/remote/settings.ts';
import { 业务日期偏移 } from '../../web/toolkit/contracts/business-date.ts';
import { 项目标识 } from '../../web/toolkit/contracts/identity.ts';
import { 场景, 点首页的盒子 } from '../boxes/scene.ts';
import { 在通话里说, 星球 } from '../call/steps.ts';
import { 发 } from '../chat/steps.ts';
import { 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 点家具, 点屋里, 等小窝, 问宠物 } from '../nest/room.ts';
import { 照做一步, 练习层 } from '../practice/follow.ts';
import { 给一张 } from '../shelf/steps.ts';
import type { 站点 } from '../site.ts';

/**
 * What the runner hands to a chapter. 起初的文件 is the listing of the data directory taken before the
 * first chapter; files found later that are not in it count as hers.
 */
export type 一生 = {
  页: Page;
  站: 站点;
  起初的文件: string[];
  另开一页(地址: string): Promise<Page>;
  飞到(时区: string): Promise<unknown>;
};

/**
 * Used to register, to find her in the dashboard, and at the end as one of the five strings
 * searched for on disk.
 */
const 号码 = '13900001234';
/** 她亲手写下的话：删号以后哪里都不该还有。 */
const 写下的 = { 昵称: '小禾苗', 绒豆: '团团圆', 爱好: '我喜欢沿着河边散步', 心情: '明明很累，却舍不得睡。' };
/** 跨着年。 */
const 哪天 = (第几天: number) => 业务日期偏移('2026-12-26', 第几天);
/**
 * The hour goes in without padding, so it needs two digits: 9 would give T9:00:00, which is not an
 * ISO time. An offset of -08:00 makes the same hour on the clock fall sixteen hours later than the
 * default does.
 */
export const 时刻 = (第几天: number, 几点 = 15, 时差 = '+08:00'): string => `${哪天(第几天)}T${几点}:00:00${时差}`;

/**
 * Returns full paths, so the result can be read directly and compared with an earlier listing.
 */
export const 列出文件 = ({ 数据目录 }: 站点): string[] =>
  readdirSync(数据目录, { recursive: true, withFileTypes: true })
    .filter((项) => 项.isFile())
    .map((项) => join(项.parentPath, 项.name));

async function 每组选(页: Page, 选择器: string, 第几个: number): Promise<void> {
  // all() does not wait, so without this line a page still rendering would give no groups and
  // nothing would be chosen. 第几个 counts from 0 inside a group.
  await 页.locator(选择器).first().waitFor();
  for (const 组 of await 页.locator(选择器).all()) await 组.locator('button').nth(第几个).click();
  await 按(页, '下一步');
}

const 主栏 = (页: Page, 名: string) => 按(页.getByRole('navigation', { name: '主导航' }).last(), new RegExp(`^${名}`));
const 返回 = (页: Page) => 页.evaluate(() => window.模拟手机.按返回键());
/**
 * Matches the button directly under the element that carries data-task-id, which is why a caller
 * climbs one level to read the id.
 */
const 任务们 = (页: Page) => 页.locator('vorbel-protocol-page [data-task-id] > button:first-of-type');

/** 放下手机，到那一天再拿起来。 */
async function 到了({ 页, 站 }: 一生, 第几天: number, 几点 = 15, 联网 = true, 时差?: string): Promise<void> {
  const at = 时刻(第几天, 几点, 时差);
  // The server moves first, so whatever the page asks on returning to the foreground is answered
  // for the new day. The phone is changed while in the background, as if it had been lying on a
  // table.
  await 站.控制('clock', { at });
  // The phone takes an offset, not a time: the target minus the real present. A target exactly one
  // day ahead gives 86,400,000.
  await 页.evaluate(
    (改动) => {
      window.模拟手机.切换前台(false);
      window.模拟手机.修改(改动);
      window.模拟手机.切换前台(true);
    },
    { 时钟偏移: Date.parse(at) - Date.now(), 联网 },
  );
}

async function 记一餐(页: Page, 餐次: string, 吃了: string): Promise<void> {
  await 页.locator(`.meal-card[data-focus="${餐次}"] .meal-open`).click();
  await 页.getByLabel('吃了什么').fill(吃了);
  await 页.locator('.meal-text button').click();
  await 按(页, '保存所选食物');
  // Waits until an entry is listed before the panel closes. Chapters that read the database right
  // after this call do so without polling, so they lean on this wait.
  await 按钮(页, /^编辑 /)
    .first()
    .waitFor();
  await 按(页, '关闭面板');
}

async function 注册并回答(页: Page): Promise<void> {
  await 按(页, '同意并继续');
  await 页.getByRole('checkbox').check();
  await 按(页, '手机号登录');
  await 页.getByRole('textbox', { name: '手机号' }).fill(号码);
  await 按(页, '发送验证码');
  const 码 = await 页.getByText(/^本地测试验证码/).textContent();
  // The code is the last six characters of the message. No login button follows, because typing
  // the sixth digit submits by itself.
  await 页.getByRole('textbox', { name: '短信验证码' }).pressSequentially(码?.slice(-6) ?? '');
  await 按(页, '你好 Mirvo！');
  await 说了(页, '我能做什么');
  await 依次按(页, '下一步', '痘痘', '下一步');
  await 每组选(页, '.meet-judge', 0);
  await 按(页, '先看看我的肤质');
  await 页.locator('.skin-entry').last().click();
  // Matching enabled buttons means that a card whose buttons are disabled is waited out rather
  // than clicked.
  for (let 题 = 0; 题 < 7; 题 += 1)
    await 页.locator('vorbel-skin-test-page .guided-card button:enabled').first().click();
  await 按(页, '继续');
  await 页.getByRole('textbox', { name: '昵称' }).fill(写下的.昵称);
  await 依次按(页, '女生', '下一步');
  await 说了(页, '你哪年出生？');
  await 按(页, '下一步');
  await 说了(页, '身高体重');
  await 依次按(页, '下一步', '不用了', '下一步', '几乎不运动', '11 点前', '没有过敏', '下一步', '继续');
  await 说了(页, '我记下了');
  await 按(页, '下一步');
  await 每组选(页, '.safety-row', 1);
  await 按(页, '跳过');
  await 说了(页, '计划里放些什么');
  await 按(页, '下一步');
}

/**
 * The runner goes through the entries in the order written, and a key doubles as the text of the
 * error when its chapter fails. A key that looked like a whole number would jump to the front.
 */
export const 各章: Record<string, (生: 一生) => Promise<void>> = {
  '注册，答完最初的几页和肤质测试': ({ 页 }) => 注册并回答(页),

  async 拍一件护肤品({ 页 }) {
    await 依次按(页, '添加护肤品', '拍照添加装备');
    await 给一张(页);
    await 按(页, '同意并继续');
    await 给一张(页);
    // 核对的提示可能先到，也可能后到：它一出来就看完；正要按时它自己走了，也好。
    const 知道了 = 按钮(页, '知道了');
    await 页.addLocatorHandler(知道了, () => 知道了.click({ timeout: 2000 }).catch(() => undefined));
    await 依次按(页, '这件你是：刚开始用', '确认入库', '加好了，继续', '开始生成');
    // Left in place, the handler would also press the 知道了 that the phone call chapter presses for
    // itself.
    await 页.removeLocatorHandler(知道了);
  },

  async '读说明书，签下承诺，收到盲盒，看完教学'({ 页 }) {
    await 按(页, '认识一下');
    await 页.getByRole('textbox', { name: '绒豆的名字' }).fill(写下的.绒豆);
    await 说了(页, '你的皮肤说明书写好了');
    await 依次按(页, '就叫这个', '就按这份说明书来，去生成计划', '签下这份计划');
    await 按钮(页, '按住签下').hover();
    // The button wants a long press, so the mouse stays down until the page says it is signed;
    // letting go earlier would cut the press short.
    await 页.mouse.down();
    await 说了(页, '已签下');
    await 页.mouse.up();
    await 依次按(页, '继续', '下次再说');
    await 说了(页, '添加到桌面');
    await 依次按(页, '下次再说', '有礼物？', '盲盒', '好的');
    // One call does one step of the tutorial, and the loop ends when a call reports that it was
    // the last.
    while (!(await 照做一步(页, '鼠标')));
    await 练习层(页).waitFor({ state: 'detached' });
  },

  async '写一句话、拍一张照片记下三餐'({ 页 }) {
    await 主栏(页, '饮食');
    await 按(页, '退出教学');
    await 记一餐(页, 'breakfast', '两个鸡蛋');
    await 记一餐(页, 'lunch', '一碗米饭');
    await 按(页, '拍晚餐');
    // The shutter is matched inside an element marked data-preview-ready, so the click waits for
    // that mark.
    await 页.locator('[data-preview-ready] .camera-shutter').click();
    await 按(页, '确认记录晚餐');
    await 页.locator('.meal-card[data-focus="dinner"] .meal-cover img').waitFor();
    await 按(页, '关闭面板');
  },

  async 喂绒豆({ 页 }) {
    await 主栏(页, '小窝');
    await 等小窝(页);
    for (const 页码 of ['1/3', '2/3', '3/3']) {
      await 说了(页, 页码);
      await 按(页, '下一句');
    }
    await 点屋里(页, '.主角钮');
    // Six intermediate moves let the page follow the drag, and force skips Playwright's own
    // checks, such as the one for an element standing still.
    await 页.locator('.转盘项[data-中]').dragTo(页.locator('.主角钮'), { steps: 6, force: true });
    await expect.poll(() => 页.locator('[data-指标="饱腹"] .状态值').textContent()).not.toBe('0%');
    await 返回(页);
    await 页.locator('.面板').waitFor({ state: 'detached' });
  },

  async '勾完一整天，庆祝'({ 页 }) {
    await 主栏(页, '首页');
    await 按(页, '查看今天的协议');
    while (!(await 照做一步(页, '鼠标')));
    await 练习层(页).waitFor({ state: 'detached' });
    for (const 任务 of await 任务们(页).all()) {
      const id = await 任务.locator('..').getAttribute('data-task-id');
      // Meals are not ticked by hand: the three recorded earlier have to complete that task, or
      // the message after the loop would not come. Sleep asks a question first, hence the two
      // extra presses.
      if (id?.includes('meals')) continue;
      await 任务.click();
      if (id?.includes('sleep')) await 依次按(页, '睡得香', '记好了');
    }
    await 说了(页, '今天全部做到啦');
    await 按(页, '继续');
    await 页.locator('.cheer-strip').waitFor();
    await 按(页, '继续');
    await 按(页, '稍后再说');
    await 返回(页);
  },

  async '聊一句再撤销；打个电话，找到那条记忆'({ 页, 站 }) {
    await 按(页, '和 Mirvo 对话');
    await 发(页, '我晚上吃了一碗米饭');
    await 按(页, '撤销');
    await 说了(页, '已撤销');
    await 返回(页);
    await 按(页, '和 Mirvo 语音通话');
    await 按(页, '知道了');
    // Her voice goes in through the server, not the page. The same sentence must then show up in
    // the call and later as a memory in the nest.
    await 在通话里说(站, 写下的.爱好);
    await 说了(页, 写下的.爱好);
    await 按(页, '挂断');
    await 主栏(页, '小窝');
    await 点家具(页, '记忆窗');
    await 按(页, '退出教学');
    await 星球(页, 写下的.爱好).waitFor();
    await 返回(页);
  },

  async '拆开盒子，在展柜里看到它，给绒豆穿上'({ 页 }) {
    await 主栏(页, '首页');
    await 点首页的盒子(页);
    await 依次按(页, '点一下拆开', '点一下翻开', '收进展柜');
    await 场景(页).waitFor({ state: 'detached' });
    await 页.waitForURL(/#cabinet/);
    await 返回(页);
    await 主栏(页, '小窝');
    await 点家具(页, '衣柜');
    await 依次按(页, '去换衣服', '下一件', '换上');
    await 页.waitForURL(/#memory/);
    // The purse goes from 0 to 1 to 2 as the drops are picked up. Two coins is also the price on
    // the make-up button on day 3.
    for (const 有几枚 of [1, 2]) {
      await 页.locator('.团币掉落').first().click();
      await 按钮(页, `团币 ${有几枚}`).waitFor();
    }
  },

  async 写下旅程的起点({ 页 }) {
    await 主栏(页, '我的');
    await 按(页, /^我的小小变化/);
    await 页.getByLabel('真实的感受', { exact: true }).fill(写下的.心情);
    await 按(页, '保存起点');
    await 说了(页, /^还有 7 天/);
    await 返回(页);
  },

  async '第二天没有网：勾照样打，联网以后送到'(生) {
    const { 页 } = 生;
    await 主栏(页, '首页');
    await 到了(生, 2, 15, false);
    await 说了(页, '计划第 2 天 ›');
    await 按(页, '查看今天的协议');
    const 一项 = 页.locator('[data-task-id="d2-am-cleanse"] button').first();
    await 一项.click();
    await expect.poll(() => 一项.getAttribute('aria-label')).toContain('待同步');
    // Same day, five hours later, with the network back by default. Nothing is pressed again: the
    // waiting tick has to send itself.
    await 到了(生, 2, 20);
    await expect.poll(() => 一项.getAttribute('aria-label')).toMatch(/已完成$/);
    await 返回(页);
  },

  async '那一天没做完，第三天补签'(生) {
    const { 页 } = 生;
    await 到了(生, 3);
    await 主栏(页, '小窝');
    // Day 1 was finished and day 2 got a single tick, so filling in yesterday joins them into a
    // run of 2.
    await 按(页, '用 2 团币只补昨天');
    await 说了(页, '连续打卡 2 天');
  },

  async '应用一直开着：清早起飞，落地又是前一天；第 6 天飞回来'(生) {
    const { 页, 站, 飞到 } = 生;
    const token = await 页.evaluate((键) => localStorage.getItem(键) ?? '', `${项目标识}-api-token`);
    // Joins date and food, so one check covers both the day an entry was filed under and the name
    // taken from her words: 一个苹果 is stored as 苹果.
    const 存下的 = async () => {
      const 查 = { operation: 'get', collection: 'diet_records', filters: {} };
      const { data } = await 站.请求<{ data: { date: string; foodName: string }[] }>('database', 查, token);
      return data.data.map(({ date, foodName }) => `${date} ${foodName}`);
    };
    // Day 4 at 10:00 in +08:00 is 02:00 UTC. Landing on day 3 at 22:00 in -08:00 is 06:00 UTC on
    // day 4, so four hours pass while the calendar goes back a day.
    await 到了(生, 4, 10);
    await 飞到('America/Los_Angeles');
    await 到了(生, 3, 22, true, '-08:00');
    await 主栏(页, '饮食');
    await 记一餐(页, 'dinner', '一个苹果');
    expect(await 存下的()).toContain(`${哪天(3)} 苹果`);
    await 主栏(页, '小窝');
    await 页.locator('[data-指标="水分"] .状态名').click();
    await 按(页, /^记 \d+ ml$/);
    await expect.poll(async () => (await 问宠物(站, token)).water.length).toBe(1);
    await 返回(页);
    await 主栏(页, '首页');
    await 按(页, '查看今天的协议');
    const 一项 = 页.locator('[data-task-id="d3-pm-cleanse"] button').first();
    await 一项.click();
    await expect.poll(() => 一项.getAttribute('aria-label')).toMatch(/已完成$/);
    await 返回(页);
    await 主栏(页, '饮食');
    // The diet page stays open through this jump and the flight home, so it must change its date
    // without being reopened. Noon in -08:00 is already day 6 in Shanghai, yet the entry belongs
    // to day 5.
    await 到了(生, 5, 12, true, '-08:00');
    await 记一餐(页, 'lunch', '一根香蕉');
    expect(await 存下的()).toContain(`${哪天(5)} 香蕉`);
    await 飞到('Asia/Shanghai');
    await 到了(生, 6, 20);
    await 记一餐(页, 'dinner', '一碗面条');
    expect(await 存下的()).toContain(`${哪天(6)} 面条`);
  },

  async '第 7 天记下肤质，第 8 天复盘，得到第二份计划'(生) {
    const { 页 } = 生;
    await 主栏(页, '首页');
    await 到了(生, 7);
    await 说了(页, '计划第 7 天 ›');
    await 按(页, '查看今天的协议');
    await 页.locator('[data-task-id="d7-skin-record"] button').first().click();
    await 依次按(页, /拍一张肤质照片/, '拍照');
    await 说了(页, '第 7 天照片已留好');
    await 到了(生, 8, 10);
    await 依次按(页, '生成下一组协议', '开始', '和上次一样，没变', '下一步', '开始生成');
    await 说了(页, '回头看看第 1 期');
    for (const 做到 of await 按钮(页, '做到了').all()) await 做到.click();
    await 依次按(页, '没有', '生成下一期', '确认，排成护肤计划');
    await 说了(页, '计划第 1 天 ›');
  },

  async '回到旅程，存下一张卡片'({ 页 }) {
    await 主栏(页, '我的');
    await 按(页, /^我的小小变化/);
    await 按(页, '回来看看');
    await 页.getByLabel('真实的感受', { exact: true }).fill(写下的.心情);
    await 按(页, '下一步');
    await 页.getByLabel('想分享的那一句', { exact: true }).fill(写下的.心情);
    await 页.getByLabel('这些文字准确表达了我的感受').check();
    await 按(页, '看看我的分享卡');
    await 页.getByLabel('我确认这张卡中的文字和公开内容').check();
    // Not awaited here on purpose: the listener has to be in place before the button is pressed,
    // or the share event could pass unheard.
    const 交给系统 = 页.evaluate(() => new Promise((好) => window.模拟手机.监听('分享', 好)));
    await 按(页, '保存 Story 图片');
    expect(await 交给系统).toMatch(/^mirvo-day-7-/);
    await 依次按(页, '只留给自己', '回到我的小章节');
  },

  async '运营找到她和她做过的事，发一条公告；她在铃铛下读到'({ 页, 另开一页 }) {
    const 桌 = await 另开一页('/dashboard.html');
    await 桌.getByPlaceholder('请输入管理员用户名').fill('admin');
    await 桌.getByPlaceholder('请输入密码').fill(管理员密码);
    await 依次按(桌, '登录后台', '近 30 天');
    await 按(桌.locator('.groups'), '用户');
    await 桌.getByLabel('搜索用户').fill(号码);
    await 桌.keyboard.press('Enter');
    await 说了(桌, '共 1 位用户 · 第 1 页');
    await 按(桌, 写下的.昵称);
    // The s flag lets the pattern run across lines. Food was recorded on days 1, 3, 5 and 6, and
    // day 1 alone has three meals, which agrees with 1 / 4.
    await expect
      .poll(() => 桌.locator('.results').innerText())
      .toMatch(/协议完成\s+12 \/.*三餐齐全\s+1 \/ 4.*聊天\s+1\s.*新增 \/ 持有装备\s+1 \/ 1/s);
    await 按(桌.locator('.groups'), '运营工具');
    await 按(桌, '新建公告');
    await 桌.getByLabel('中文标题').fill('新年好');
    await 桌.getByLabel('中文正文').fill('愿你睡得香。');
    await 依次按(桌, '发布', '确认发布');
    await 桌.getByRole('row', { name: /新年好.*已发布/ }).waitFor();
    await 主栏(页, '首页');
    await 依次按(页, '系统公告，1 条未读', '新年好, 未读');
    await 说了(页, '愿你睡得香。');
    await 依次按(页, '返回公告列表', '返回');
    await 按钮(页, '系统公告').waitFor();
  },

  async '删掉账号：服务和手机上都不再有她写的、她拍的'({ 页, 站, 起初的文件 }) {
    // Searches the raw bytes of the files, the database included, plus both browser storages. A
    // new file counts as a photo unless its path contains service.db, which also leaves out files
    // named after the database with a suffix. Finding five strings and three photos first proves
    // that the search works, so the empty result later means something.
    const 留着的 = async () => {
      const 文件们 = 列出文件(站);
      const 各处 = 文件们.map((路径) => readFileSync(路径));
      各处.push(Buffer.from(await 页.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]))));
      return {
        话: [号码, ...Object.values(写下的)].filter((话) => 各处.some((处) => 处.includes(话))),
        照片: 文件们.filter((路径) => !起初的文件.includes(路径) && !路径.includes('service.db')),
      };
    };
    // 护肤品、晚餐和第 7 天的脸。
    expect(await 留着的()).toMatchObject({ 话: { length: 5 }, 照片: { length: 3 } });
    await 主栏(页, '我的');
    await 依次按(页, '账户与设置', '删除账号', '永久删除');
    await 页.locator('vorbel-login, vorbel-privacy-consent').waitFor();
    // Polled, because files may still be going away when the login screen is already showing.
    await expect.poll(留着的).toEqual({ 话: [], 照片: [] });
    expect(await 页.evaluate(async () => [await caches.keys(), await indexedDB.databases()])).toEqual([[], []]);
  },
};
