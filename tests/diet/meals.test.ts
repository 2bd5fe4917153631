/*
 * Takes meals through camera, album, hand entry, lost network and skipping, in a browser and on a
 * simulated phone. Each test starts with a new account at the same server time, acts through the
 * page and then asks the server what it holds. Failures are staged in the page's routes, in the
 * simulated phone or by a server scenario.
 */
import type { Page, Route } from 'playwright';
import { beforeEach, expect, test } from 'vitest';
import type { 页面选项 } from '../browser.ts';
import { 下午, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 按住到 } from '../practice/follow.ts';
import { 数文件 } from '../shelf/steps.ts';
import { 开面板, 打开饮食页, 格, 读一餐 } from './steps.ts';

const 旅程 = 准备旅程('web', { 完整: true });
let 令牌: string;
let 用户id: string;

beforeEach(async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  ({ token: 令牌, userId: 用户id } = await 旅程.站点.账号('mid-plan'));
});

const 打开 = (选项?: 页面选项) => 打开饮食页(旅程, 令牌, 选项);
const 服务里的 = (collection: string, meal: string, date?: string) => 读一餐(旅程.站点, 令牌, collection, meal, date);

const 取照片 = (地址 = '') => fetch(旅程.站点.地址 + 地址, { headers: { authorization: `Bearer ${令牌}` } });
/**
 * Judges by content type, so any answer that is not a JPEG counts as gone.
 */
const 照片还在 = async (地址?: string) => (await 取照片(地址)).headers.get('content-type') === 'image/jpeg';

test('相机：不同意就什么也不送；同意后一张照片成为封面，丢了回答也只存一份；用着的文件删不掉，拿掉以后才删', async () => {
  const 页 = await 打开({ 摄像头: true });
  const 上传们: string[] = [];
  // Collects only addresses that have to do with analysis, so the empty list after refusing means
  // that no picture was sent there.
  页.on('request', (请求) => /analyze|call-function/.test(请求.url()) && 上传们.push(请求.url()));
  const 快门 = 页.locator('[data-preview-ready] .camera-shutter');
  await 按(页, '拍晚餐');
  await 快门.click();
  await 按(页, '先不用');
  await 页.locator('vorbel-food-camera').waitFor({ state: 'detached' });
  expect(上传们).toEqual([]);

  await 按(页, '拍照');
  await 快门.waitFor();
  // The handle is taken while the video element exists, because `active` is checked after the
  // camera has left the page.
  const 流 = await 页.locator('video').evaluateHandle((视频: HTMLVideoElement) => 视频.srcObject as MediaStream);
  const 丢掉回答 = async (路由: Route) => {
    await 路由.fetch();
    await 路由.abort();
  };
  // The first analysis reaches the server but its answer is dropped; `times: 1` lets the next
  // attempt through.
  await 页.route('**/diet/analyze*', 丢掉回答, { times: 1 });
  const 原有的 = await 数文件(旅程.站点, 用户id);
  // Both clicks happen in one turn of the page's script, with no redraw between them. Together
  // with the lost answer this gives two chances for a duplicate, yet the file count may rise by
  // just one.
  await 快门.evaluate((按钮: HTMLElement) => [按钮.click(), 按钮.click()]);
  await 按(页, '同意并继续');
  await 按(页, '确认记录晚餐');
  await 页.locator('vorbel-food-camera').waitFor({ state: 'detached' });
  await expect
    .poll(async () => [await 数文件(旅程.站点, 用户id), await 流.evaluate(({ active }) => active)])
    .toEqual([原有的 + 1, false]);
  const 封面 = 格(页, 'dinner').locator('.meal-cover img');
  // An image that has not loaded reports 0 by 0, so the poll waits for real pixels.
  await expect
    .poll(() => 封面.evaluate((图: HTMLImageElement) => [图.naturalWidth, 图.naturalHeight]))
    .toEqual([1024, 1024]);

  const 地址 = (await 服务里的('meal_photos', 'dinner'))[0]?.photos[0];
  // The id is the file name without `.jpg`. The meal still uses the photo here, so this request
  // must leave it in place.
  await 旅程.站点.请求('file/delete', { id: 地址?.match(/([\w-]+)\.jpg/)?.[1] }, 令牌);
  expect(await 照片还在(地址)).toBe(true);
  await 按(页, '餐照 1');
  await 按(页, '删除');
  await 封面.waitFor({ state: 'detached' });
  await expect.poll(() => 照片还在(地址)).toBe(false);
});

test('手机：相册取消、出错、选中；别人的文件删不掉', async () => {
  const 页 = await 打开({ 手机: { 平台: 'android', 相册: 'cancel' } });
  const buffer = await 页.screenshot({ type: 'jpeg' });
  await 按(页, '拍加餐');
  await 按钮(页, '重新打开相机').waitFor();
  await 按(页, '相册');
  await 说了(页, /相机权限被拒绝|相机暂时用不了/);
  await 页.evaluate(() => window.模拟手机.修改({ 相册: 'fail' }));
  await 按(页, '相册');
  await 说了(页, '打开或读取相册失败，请重新选择照片。');
  await 页.evaluate(() => window.模拟手机.修改({ 相册: 'choose' }));
  await 旅程.站点.控制('scenarios', { scenario: 'food-unrecognised' });
  // Listening starts along with the press; a chooser opened before anyone listened would be
  // missed.
  const [相册] = await Promise.all([页.waitForEvent('filechooser'), 按(页, '相册')]);
  await 相册.setFiles({ name: 'a.jpg', mimeType: 'image/jpeg', buffer });
  await 按(页, '同意并继续');
  await 按(页, '再识别一次');
  await 按钮(页, '确认记录加餐').waitFor();
  // The same picture was recognised twice and the meal is not yet confirmed, but exactly one photo
  // must be kept.
  expect((await 服务里的('meal_photos', 'snack'))[0]?.photos).toHaveLength(1);

  const body = new FormData();
  body.set('locale', 'zh-CN');
  body.set('files', new File([new Uint8Array(buffer)], 'food.jpg'));
  const 选项 = { method: 'POST', body, headers: { authorization: `Bearer ${令牌}` } };
  const 回答 = await fetch(`${旅程.站点.地址}/api/project/vorbel/diet/analyze`, 选项);
  const { id, url } = ((await 回答.json()) as { data: { 图片: { id: string; url: string } } }).data.图片;
  // Asks with another account's token, so the owner's file has to survive.
  await 旅程.站点.请求('file/delete', { id }, (await 旅程.站点.账号('new')).token);
  expect(await 照片还在(url)).toBe(true);
});

async function 手填(页: Page, 餐次: string, 名称: string): Promise<void> {
  await 开面板(页, 餐次);
  await 按(页, '手动录入');
  await 页.getByLabel('食物名称').fill(名称);
  await 页.getByRole('textbox', { name: '热量', exact: true }).fill('20');
  await 按(页, '添加');
  await 按(页, '保存所选食物');
  // Waits for the saved entry to show, and leaves its editor open for a test that goes on to
  // change it.
  await 按(页, `编辑 ${名称}`);
}

test('手机没网：没看过的一天不说是零；手填、修改，联网后只有一条；过了三点记到新的一天', async () => {
  const 页 = await 打开({ 手机: {} });
  await 页.evaluate(() => window.模拟手机.修改({ 联网: false }));
  await 按(页, '前一天');
  await 格(页, 'lunch').getByText('还没读到').waitFor();
  await 按(页, '后一天');
  await 手填(页, 'snack', '饼');
  await 页.getByLabel('编辑 饼 克数').fill('150');
  await 按(页, '保存 饼 修改');
  await 说了(页, '150g · 30 kcal');
  await 页.evaluate(() => window.模拟手机.修改({ 联网: true }));
  // The entry and its later change were both made offline and must arrive as one record.
  // `toMatchObject` also compares the length of an array, so a duplicate would fail.
  await expect.poll(() => 服务里的('diet_records', 'snack')).toMatchObject([{ foodName: '饼', amount: 150 }]);
  await 按(页, '关闭面板');

  const 次日 = '2026-12-27T03:05:00+08:00';
  await 旅程.站点.控制('clock', { at: 次日 });
  // The simulated phone takes an offset from real time, hence the subtraction. Server and phone
  // have to move together, or they would disagree about which day the breakfast belongs to.
  await 页.evaluate((时钟偏移) => window.模拟手机.修改({ 时钟偏移 }), Date.parse(次日) - Date.now());
  await 手填(页, 'breakfast', '粥');
  await expect.poll(() => 服务里的('diet_records', 'breakfast', '2026-12-27')).toMatchObject([{ foodName: '粥' }]);
});

test('记了两餐，长按第三餐：计划里的三餐自己打勾；后来又吃了，就不再是没吃', async () => {
  const 页 = await 打开();
  await 按住到(页, 按钮(页, '拍晚餐'), () => 说了(页, '这顿没吃'));
  // An open panel would mean that the long press had also been taken as a click.
  expect(await 页.locator('.meal-panel').count()).toBe(0);
  await 页.goto('/#protocol');
  await 页.locator('[data-task-id="d4-meals"]').getByText('已记录 ›').waitFor();
  type 状态 = { marks: { targetId: string }[] };
  const 没吃的 = async () =>
    (await 旅程.站点.请求<状态>('collection/status', { supportedSeriesIds: [] }, 令牌)).data.marks.map(
      ({ targetId }) => targetId,
    );
  expect(await 没吃的()).toEqual(['dinner']);
  await 页.goto('/#diet');
  await 手填(页, 'dinner', '饼');
  await expect.poll(没吃的).toEqual([]);
});

test('手机连着网，服务却有一次没答上：不用重开应用也会补传', async () => {
  const 页 = await 打开({ 手机: {} });
  let 答不上 = 1;
  // The counter is touched only when the body holds `"add"`, so reads do not use up the failure.
  // The first add takes it from 1 to 0 and gets the 502; later ones pass.
  await 页.route('**/database*', (路由) =>
    路由.request().postData()?.includes('"add"') && 答不上-- > 0
      ? 路由.fulfill({ status: 502, contentType: 'text/html', body: '<h1>502</h1>' })
      : 路由.fallback(),
  );
  await 手填(页, 'dinner', '饼');
  await expect.poll(() => 服务里的('diet_records', 'dinner')).toMatchObject([{ foodName: '饼' }]);
});
