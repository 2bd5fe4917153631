/*
 * Puts the profile and journey pages into awkward moments: late or lost answers, double taps, no
 * network, account deletion and two pages editing the same entry. Some tests hold requests back in
 * the browser, others set fault rules on the test site. Most then compare what the page shows with
 * what the service has stored. The order of holding, acting and releasing is what creates each
 * situation.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 删除账号契约 } from '../../web/toolkit/contracts/api/account.ts';
import { 依次按, 回到前台, 扣住回答, 拦在路上, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 丢一次回答, 存好, 宽图, 打开, 选文件 } from './steps.ts';

const 旅程 = 准备旅程();
test('改名之前问的档案晚到了，还是新名字', async () => {
  const { 页 } = await 打开(旅程);
  await 说了(页, '小满');
  let 放行 = () => {};
  const 放行了 = new Promise<void>((完成) => (放行 = 完成));
  let 扣着 = false;
  // Resolves once the old profile has been fetched but not yet delivered. The rename can then
  // finish first, and the stale answer arrives after it.
  const 问到旧的 = new Promise<void>((完成) => {
    void 页.route('**/database*', async (路) => {
      if (扣着 || 路.request().postDataJSON().collection !== 'user_profiles') return 路.continue();
      // Set before the first await, so another query arriving in the meantime passes straight
      // through instead of being held too.
      扣着 = true;
      const response = await 路.fetch();
      完成();
      await 放行了;
      await 路.fulfill({ response });
    });
  });
  await 回到前台(页);
  await 问到旧的;
  await 页.getByTitle('修改昵称').click();
  await 页.getByLabel('输入昵称').fill('小豆');
  await 存好(页);
  // The wait is set up before the release, or the answer could arrive unnoticed.
  const 答了 = 页.waitForResponse('**/database*');
  放行();
  await 答了;
  // Gives the page time to apply the stale answer; checking at once could pass before any harm
  // showed.
  await 页.waitForTimeout(300);
  expect(await 页.getByTitle('修改昵称').textContent()).toBe('小豆');
});

test('连点“查看肤质”和“检查更新”，都只开一个', async () => {
  const { 页 } = await 打开(旅程, '/#profile', true);
  await 按钮(页, '查看肤质').dblclick();
  const 报告 = 页.locator('.profile-report');
  await 报告.getByRole('heading').first().waitFor();
  expect(await 报告.count()).toBe(1);
  await 页.evaluate(() => window.模拟手机.按返回键());

  const 渠道 = { version: '2.4.0', forceUpdate: false, downloadUrl: 'https://download.invalid/app' };
  const data = { android: { ...渠道, storeName: '应用商店' }, ios: 渠道, harmony: 渠道, electron: 渠道 };
  await 旅程.站点.控制('rules', { path: 'app-update/get', fault: 'answer', data });
  const 问过: string[] = [];
  // Registered before the double click, so a second request would be counted as well.
  页.on('request', (请求) => 请求.url().endsWith('app-update/get') && 问过.push(请求.url()));
  for (const 名 of ['账户与设置', '关于绒豆协议']) await 按(页, 名);
  await 按钮(页, '检查更新').dblclick();
  await 按(页, '稍后更新');
  expect(问过).toHaveLength(1);
});

test('头像：存下 640 的方图，旧的删掉；没存成就不留文件', async () => {
  const { 页, 文件 } = await 打开(旅程);
  const 换一次 = async (): Promise<string> => {
    await 选文件(页, '更换头像', 宽图);
    // The wait starts together with the tap, so a quick upload answer is not missed. The returned
    // address is later used to ask whether the file still exists.
    const [回答] = await Promise.all([页.waitForResponse('**/file/upload*'), 按(页, '使用头像')]);
    return (await 回答.json()).data.url;
  };
  const 第一张 = await 换一次();
  // An image that has not loaded reports a natural size of 0, hence the polling.
  await expect
    .poll(() =>
      页.locator('.profile-avatar img').evaluate((图: HTMLImageElement) => [图.naturalWidth, 图.naturalHeight]),
    )
    .toEqual([640, 640]);
  const 第二张 = await 换一次();
  await expect.poll(async () => (await 文件(第一张)).headers.get('content-type')).not.toMatch(/image/);
  // From here the upload itself still works but saving the avatar fails. The third file must
  // therefore disappear while the second, still in use, remains.
  await 旅程.站点.控制('rules', { path: 'profile/avatar', fault: 'maintenance' });
  const 第三张 = await 换一次();
  await expect.poll(async () => (await 文件(第三张)).headers.get('content-type')).not.toMatch(/image/);
  expect((await 文件(第二张)).headers.get('content-type')).toBe('image/jpeg');
});

test('关掉分析，断网记一餐，清缓存：还登录着，选择还在；联网后那一餐送到，一条事件也不发', async () => {
  const { 页, 读 } = await 打开(旅程, '/#profile', true);
  const 联网 = (联网: boolean) => 页.evaluate((值) => window.模拟手机.修改({ 联网: 值 }), 联网);
  await 按(页, '账户与设置');
  await 页.getByLabel('毒舌模式').click();
  await 按(页, '打开');
  await 页.getByLabel('使用分析').click();
  await 按(页, '返回');
  // Listening starts after analytics has been switched off, so events sent before that do not
  // count.
  const 事件们: string[] = [];
  页.on('request', (请求) => 请求.url().includes('analytics/track') && 事件们.push(请求.postData() ?? ''));
  await 按(页, '饮食');
  await 页.locator('[data-focus="dinner"] .meal-open').click();
  await 按(页, '手动录入');
  await 页.getByLabel('食物名称').fill('断网的饼');
  await 页.getByRole('textbox', { name: '热量', exact: true }).fill('20');
  await 按(页, '添加');
  await 联网(false);
  await 按(页, '保存所选食物');
  // The network is already off, so the entry has to appear without an answer from the service.
  await 按钮(页, '编辑 断网的饼').waitFor();
  await 按(页, '关闭面板');
  await 按(页, '我的');
  await 按(页, '账户与设置');
  await 按(页, '清除本机缓存');
  await 按(页, '清除');
  await 提示了(页, '本机数据已清除。');
  expect([await 页.getByLabel('使用分析').isChecked(), await 页.getByLabel('毒舌模式').isChecked()]).toEqual([
    false,
    true,
  ]);
  await 联网(true);
  // Read from the service rather than the page, and polled because sending begins only after the
  // network returns.
  await expect.poll(async () => JSON.stringify(await 读('diet_records'))).toContain('断网的饼');
  await 页.reload();
  await 按钮(页, '账户与设置').waitFor();
  expect(事件们).toEqual([]);
});

test.each([
  ['认得重复的服务', false],
  ['只照约定的服务', true],
])('删账号等服务确认；回答丢了也知道删了，不用人再按：%s', async (_名, on) => {
  const { 页, token, userId } = await 打开(旅程, '/#profile', true);
  await 旅程.站点.控制('plain', { on });
  const 他的键 = () => 页.evaluate((id) => Object.keys(localStorage).filter((键) => 键.includes(id)), userId);
  await 按(页, '账户与设置');
  // Plants a key under this user's id, so there is something to find: it must remain after the
  // failed deletion and be gone after the real one.
  await 页.evaluate((id) => localStorage.setItem(`vorbel_diet_pending:${id}`, '[]'), userId);

  // The first attempt gets an answer that says it failed. The account has to stay usable, and the
  // rules are cleared before the second attempt.
  await 旅程.站点.控制('rules', { path: 'call-function', fault: 'answer', data: { result: { success: false } } });
  await 按(页, '删除账号');
  await 按(页, '永久删除');
  await 提示了(页, '账号删除失败');
  expect(await 他的键()).not.toEqual([]);
  await 旅程.站点.控制('rules', {}, 'DELETE');

  const 丢掉回答 = await 扣住回答(页, 删除账号契约.函数名);
  // 页面碰巧在读别的，就先知道账号没有了。
  const 放行 = await 拦在路上(页, '**/vorbel/{database,memory/count,pet/state,analytics/track}*');
  await 按(页, '删除账号');
  await 按(页, '永久删除');
  // 这时账号还在不在，谁也不知道：返回键也走不开。
  await 页.waitForTimeout(2000);
  await 页.evaluate(() => window.模拟手机.按返回键());
  expect(await 页.getByText('正在处理…').isVisible()).toBe(true);
  const 登录页 = 页.locator('vorbel-login, vorbel-privacy-consent');
  // 锁了屏再回来，应用先问到账号没有了：也不是失败。
  if (on) await 回到前台(页).then(() => 登录页.waitFor());
  // Only now is the held answer dropped. With `on` set the login page has already appeared;
  // otherwise the page has to get there after losing the answer.
  丢掉回答();
  await 登录页.waitFor();
  // Leaves time for a late failure notice to show up before the list of notices is expected to be
  // empty.
  await 页.waitForTimeout(1000);
  expect(await 页.locator('[data-notice]').allTextContents()).toEqual([]);
  expect([(await 旅程.站点.请求('me', {}, token)).data, await 他的键()]).toEqual(['未登录', []]);
  放行();
  // The site is shared by the tests in this file, so the setting must not carry over.
  await 旅程.站点.控制('plain', { on: false });
});

test('旅程：起点，第 7 天回来，四种版式都存得成图；别处改过的不被盖掉', async () => {
  const 出发 = Date.now() - 6.99 * 86_400_000;
  // The clock goes back 6.99 + 1 = 7.99 days, so the starting entry is more than seven days old
  // once the offset returns to 0.
  await 旅程.站点.控制('clock', { at: new Date(出发 - 86_400_000).toISOString() });
  const 起初 = await 打开(旅程, '/#journey');
  const 写 = async (页: Page, 话: string) => {
    await 页.getByLabel('真实的感受', { exact: true }).fill(话);
    await 选文件(页, '从相册选', 'public/images/nest/room.webp');
    await 页.locator('.has-photo').waitFor();
  };
  await 按(起初.页, '保存起点');
  await 说了(起初.页, /^请填写真实感受/);
  await 写(起初.页, '明明很累，却舍不得睡。');
  await 按(起初.页, '保存起点');
  await 说了(起初.页, /^还有 7 天/);

  await 旅程.站点.控制('clock', { offset: 0 });
  // The token used so far was issued while the clock was set back, so a new login is made at the
  // present time.
  const { data: 码 } = await 旅程.站点.请求<{ testCode: string; verificationId: string }>('auth/phone', {
    phone: '13800000002',
  });
  const {
    data: { token: 令牌 },
  } = await 旅程.站点.请求<{ token: string }>('auth/sms/verify', {
    phone: '13800000002',
    code: 码.testCode,
    verificationId: 码.verificationId,
    timeZone: 'Asia/Shanghai',
  });
  // Both pages load before either writes, so the second one to save works from an outdated state.
  const [页, 另一页] = [await 旅程.打开('/#journey', { 令牌 }), await 旅程.打开('/#journey', { 令牌 })];
  await 按(另一页, '回来看看');
  await 按(页, '回来看看');
  await 写(页, '把夜晚还给自己');
  await 按(页, '下一步');
  // The phrase has 7 characters; eight copies make 56, cut here to 52.
  await 页.getByLabel('想分享的那一句', { exact: true }).fill('早点关灯以后，'.repeat(8).slice(0, 52));
  await 页.getByLabel('这些文字准确表达了我的感受').check();
  // The save reaches the service but its answer is lost once, and the share card still has to
  // open.
  await 丢一次回答(旅程.站点, 'journey');
  await 按(页, '看看我的分享卡');
  for (const [名, 版式] of [
    ['照片', 'photo'],
    ['心情', 'mood'],
    ['清单', 'list'],
    ['故事', 'story'],
  ] as const) {
    await 页.getByRole('radio', { name: 名 }).check();
    // An empty list cannot be confirmed, so one line on each side is filled in before the common
    // steps below.
    if (版式 === 'list') {
      await 说了(页, '清单里先写上一项，就能保存。');
      expect(await 页.getByLabel('我确认这张卡中的文字和公开内容').isDisabled()).toBe(true);
      for (const 哪张 of [/^少一点.*换一句$/, /^多一点.*换一句$/]) await 按(页, 哪张);
    }
    expect(await 按钮(页, '保存 Story 图片').isDisabled()).toBe(true);
    await 页.getByLabel('我确认这张卡中的文字和公开内容').check();
    const [下载] = await Promise.all([页.waitForEvent('download'), 按(页, '保存 Story 图片')]);
    // A PNG stores its width at byte 16 and its height at byte 20 as big-endian numbers, so the
    // size can be read without decoding the image.
    const 图 = readFileSync(await 下载.path());
    expect([下载.suggestedFilename(), 图.readUInt32BE(16), 图.readUInt32BE(20)]).toEqual([
      `mirvo-day-7-${版式}.png`,
      1080,
      1920,
    ]);
  }
  // 存不了的四行只留在这张卡上，不挡着前面的步骤。
  await 页.getByRole('radio', { name: '清单' }).check();
  await 页
    .getByLabel(/^少一点/)
    .first()
    .fill('一\n二\n三\n四');
  await 页.getByLabel('我确认这张卡中的文字和公开内容').check();
  await 按(页, '保存 Story 图片');
  await 说了(页, /^请填写真实感受/);
  await 按(页, '返回');
  await 按(页, '只留给自己');
  await 按(页, '回到我的小章节');
  await 页.locator('vorbel-journey').waitFor({ state: 'detached' });

  // This page still holds the state from before the other one saved. Its own save must bring up
  // the stored words instead of replacing them.
  await 另一页.getByLabel('真实的感受', { exact: true }).fill('另一句');
  await 按(另一页, '下一步');
  await 按(另一页, '只留给自己');
  await 说了(另一页, '把夜晚还给自己');
  // 先不挑：退出去再打开，写的还在，也还会问。
  await 按(另一页, '关闭面板');
  await 依次按(另一页, '返回', '返回', '回来看看');
  expect(await 另一页.getByLabel('真实的感受', { exact: true }).inputValue()).toBe('另一句');
  await 依次按(另一页, '下一步', '只留给自己', '留下我刚写的', '回到我的小章节');
  const { data: 存着的 } = await 旅程.站点.请求('journey', { request: { operation: 'list' } }, 令牌);
  expect(存着的).toMatchObject({ entries: [{ milestone: 0 }, { milestone: 7, content: { words: '另一句' } }] });
});

test('上传迟迟没有回答：反馈关得上，随后照样交到；旅程走得开', async () => {
  const { 页, 读 } = await 打开(旅程, '/#profile');
  const 交到 = await 拦在路上(页, '**/file/upload*');
  await 按(页, '意见反馈');
  await 选文件(页, '选择图片', 宽图);
  const 写的 = 页.getByLabel('请描述遇到的问题或建议');
  await 写的.fill('关上以后才交到的');
  await 按(页, '提交');
  // 还没交到，页面先没了：写的话还在。
  await 页.reload();
  await 按(页, '意见反馈');
  await expect.poll(() => 写的.inputValue()).toBe('关上以后才交到的');
  await 选文件(页, '选择图片', 宽图);
  await 按(页, '提交');
  await 按(页, '关闭');
  await 写的.waitFor({ state: 'detached' });
  // The upload is still held after the sheet has closed, so no record may exist yet.
  expect(await 读('user_feedback')).toEqual([]);
  交到();
  // Exactly one record with one image also shows that the first submission, cut off by the reload,
  // left nothing behind.
  await expect.poll(() => 读('user_feedback')).toMatchObject([{ content: '关上以后才交到的', images: { length: 1 } }]);

  // These uploads are never released, so saving cannot finish and leaving must not depend on it.
  await 拦在路上(页, '**/file/upload*');
  await 按(页, /^我的小小变化/);
  await 页.getByLabel('真实的感受', { exact: true }).fill('有点累');
  await 选文件(页, '从相册选', 宽图);
  await 页.locator('.has-photo').waitFor();
  await 按(页, '保存起点');
  await 按(页, '返回');
  await 页.locator('vorbel-journey').waitFor({ state: 'detached' });
});
