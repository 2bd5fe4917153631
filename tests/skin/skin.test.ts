import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import { 每用户存储键, 用户键 } from '../../web/app/shell/storage-keys.ts';
import { 依次按, 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 三个回答, 四张图, 存好了, 打开测肤 } from './steps.ts';

const 旅程 = 准备旅程();
const 照片 = 'public/images/skin-test/skin-tzone-dry.webp';

async function 交照片(页: Page): Promise<void> {
  // The wait for the file chooser starts before the press that opens it; afterwards the event
  // could already be gone.
  const 选文件 = 页.waitForEvent('filechooser');
  await 按(页, '相册');
  await (await 选文件).setFiles(照片);
}

test('不同意就不上传；照片被退回，重拍以后回答还在', async () => {
  const 页 = await 打开测肤(旅程);
  await 旅程.站点.控制('rules', { path: 'skin/analyze', fault: 'answer', data: { od: 2 } });
  // This later rule is met first and is used up after one request (times: 1), so the second photo
  // gets the od: 2 answer set above.
  await 旅程.站点.控制('rules', {
    path: 'skin/analyze',
    fault: 'fail',
    text: '照片质量不足',
    detail: '光线太暗。',
    times: 1,
  });
  await 依次按(页, /^拍照智能分析/, '先不用');
  await 说了(页, /你已取消 AI 肤质分析/);
  await 依次按(页, /^拍照智能分析/, '同意并继续');
  await 交照片(页);
  await 依次按(页, ...三个回答);
  await 说了(页, /就差照片这一步了/);
  await 说了(页, /照片不太适合分析：光线太暗。请正对镜头/);
  await 按(页, '重新拍照');
  await 交照片(页);
  await 存好了(页, 'DSPT');
});

test('分析还没回来就改用对比图：晚到的分数不算', async () => {
  const 页 = await 打开测肤(旅程);
  const 扣着的: Route[] = [];
  // Holds the analysis request back, so the test chooses when its reply arrives.
  await 页.route('**/skin/analyze*', (路) => void 扣着的.push(路));
  await 旅程.站点.控制('rules', { path: 'skin/analyze', fault: 'answer', data: { od: 0, sr: 0, pn: 0, wt: 10 } });
  await 依次按(页, /^拍照智能分析/, '同意并继续');
  await 交照片(页);
  await 依次按(页, '上一题', '暂不拍照，改用图片对比', ...四张图);
  const 回来了 = 页.waitForResponse('**/skin/analyze*');
  // Released only after the four pictures are chosen. The result must still be OSPT, the code
  // those pictures give, and not one built from the late scores.
  await 扣着的[0]?.continue();
  await 回来了;
  await 依次按(页, ...三个回答);
  await 存好了(页, 'OSPT');
});

test('带着走的流程里：照片还在分析就重新载入，回答都在；随时出得去，回来还在原处', async () => {
  const { token, userId } = await 旅程.站点.账号('new');
  const 在测肤 = JSON.stringify({ 当前: '肤质测试', 历史: ['困扰', '困扰回应'], 时间: Date.now() });
  const 人 = await 旅程.新的人({ 令牌: token, 手机: { 平台: 'ios' } });
  // An init script runs again on every reload. It writes only when the key is missing, so progress
  // saved by the page isn't replaced by this starting point.
  await 人.addInitScript(
    ([键 = '', 值 = '']) => localStorage.getItem(键) ?? localStorage.setItem(键, 值),
    [用户键(每用户存储键.流程续接, userId), 在测肤],
  );
  const 页 = await 人.newPage();
  await 页.goto('/');
  // The analysis gets no reply, so the reload below surely happens while it is still pending.
  await 旅程.站点.控制('rules', { path: 'skin/analyze', fault: 'silent' });
  await 依次按(页, '同意并继续', /^拍照智能分析/, '同意并继续');
  await 交照片(页);
  await 依次按(页, ...三个回答);
  await 说了(页, '还在分析你的照片');
  await 页.reload();
  await 说了(页, '你的回答我都留着，选一种方式接着来。');
  await 依次按(页, '返回', '稍后继续');
  await 页.locator('.flow-layer').waitFor({ state: 'detached' });
  await 页.locator('.home-onboarding-clickable').click();
  await 依次按(页, '先看看我的肤质', /^图片对比测试/, ...四张图);
  await 说了(页, 'OSPT');
  await 依次按(页, '返回', '先看看我的肤质');
  await 说了(页, 'OSPT');
});

test('登录后记不上建档完成：幕布拉开是四页基础档案，每次重新打开都接着问', async () => {
  // This rule is never lifted during the test, so completion can't be recorded and each reload has
  // to lead back to the questions.
  await 旅程.站点.控制('rules', { path: 'onboarding/complete', fault: 'fail' });
  await 旅程.站点.控制('scenarios', { scenario: 'fixed-code' });
  const 页 = await 旅程.打开('/', { 手机: { 平台: 'ios' } });
  // Checks the page number before and after a reload, so the place must have been stored and not
  // just held in memory.
  const 重新打开仍在 = async (页码: number) => {
    await 说了(页, `认识你 · ${页码} / 4`);
    await 页.reload();
    await 说了(页, `认识你 · ${页码} / 4`);
  };
  await 按(页, '同意并继续');
  await 页.getByRole('checkbox').check();
  await 按(页, '手机号登录');
  await 页.getByRole('textbox', { name: '手机号' }).fill('13900004321');
  await 按(页, '发送验证码');
  await 页.getByRole('textbox', { name: '短信验证码' }).pressSequentially('123456');
  await 说了(页, '你好呀！');
  // The text is already in the document while it fades in, so the test waits for full opacity.
  await expect.poll(() => 页.getByText('你好呀！').evaluate((气泡) => getComputedStyle(气泡).opacity)).toBe('1');
  await 按(页, '你好 Mirvo！');
  await 重新打开仍在(2);
  await 页.getByLabel('昵称').fill('小满');
  await 依次按(页, '女生', '下一步');
  await 重新打开仍在(3);
  await 页.evaluate(() => window.模拟手机.按返回键());
  await 说了(页, '认识你 · 2 / 4');
  // Nothing is filled in again after going back: the next step works only if the nickname and the
  // choice were kept.
  await 按(页, '下一步');
  await 说了(页, '认识你 · 3 / 4');
  await 按(页, '下一步');
  await 重新打开仍在(4);
  const 上传了 = 页.waitForRequest('**/me/signup-source');
  await 依次按(页, '出发吧', '朋友推荐', '下一步');
  // toMatchObject checks just these two fields and lets the request carry others.
  expect((await 上传了).postDataJSON()).toMatchObject({ option: 'friend', storeCountry: 'CHN' });
  await 页.locator('.flow-layer .guided-page').waitFor();
});
