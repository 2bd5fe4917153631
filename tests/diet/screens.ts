/*
 * Builds the table of diet page states: a shared seed, address and time, the steps that lead to
 * the state, and the selector that shows it was reached. The last argument of `饮食里` is spread over
 * the defaults, so `empty` can swap the seed and `offline` can ask for a phone. States that need a
 * photo share `选照片`, which makes one on the spot.
 */
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';

/** 饮食页，计划第 4 天的下午：早餐和午餐记过了。 */
const 饮食里 = (等到: string, 步骤?: (场: 现场) => Promise<unknown>, 其余: Partial<画面状态> = {}): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#diet',
  时刻: '2026-12-26T15:00:00+08:00',
  ...(步骤 && { 步骤 }),
  等到,
  // 读出来的是“保存 某某 修改”，中间夹着食物的名字。
  免检: { 'label-content-name-mismatch': '.meal-record-edit > button' },
  ...其余,
});

const 打开 = ({ 页 }: 现场, 餐次: string) => 页.locator(`[data-focus="${餐次}"] .meal-open`).click();
const 开相机 = ({ 页 }: 现场) => 页.locator('[data-focus="dinner"] .meal-camera').click();

/** 从相册选一张：示例早餐截一张图，就是现成的照片。 */
async function 选照片(场: 现场): Promise<void> {
  // Drawn on a page of its own, so the diet page keeps its size and content.
  const 另一页 = await 场.页.context().newPage();
  await 另一页.setViewportSize({ width: 600, height: 600 });
  await 另一页.setContent(
    `<body style="margin:0"><img width="600" src="${场.站点.地址}/images/samples/breakfast.svg">`,
  );
  // `setContent` waits for the load event, so the picture has arrived before it is captured.
  const buffer = await 另一页.screenshot();
  await 另一页.close();
  await 开相机(场);
  await 场.页
    .locator('vorbel-food-camera input[type=file]')
    .setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  await 场.按('同意并继续', 'Agree and continue');
}

export const 画面们 = {
  today: 饮食里('.meal-card'),
  empty: 饮食里('.diet-hint', ({ 按 }) => 按('同意并继续', 'Agree and continue'), { 种子: 'new' }),
  meal: 饮食里('.meal-record-edit', async (场) => {
    await 打开(场, 'breakfast');
    await 场.页.locator('.meal-record button').first().click();
  }),
  words: 饮食里('.diet-share-menu', async (场) => {
    await 打开(场, 'dinner');
    await 场.页.locator('.meal-text input').fill(场.说('两个鸡蛋和半碗米饭', 'two eggs and half a bowl of rice'));
    await 场.页.keyboard.press('Enter');
    await 场.按('同意并继续', 'Agree and continue');
    await 场.按('不分食', 'Not shared');
  }),
  offline: 饮食里(
    '.meal-manual',
    async (场) => {
      // The cards must be up before the network goes. Stepping back a day afterwards asks for
      // something that has not been loaded yet.
      await 场.页.locator('.meal-card').first().waitFor();
      await 场.页.evaluate(() => window.模拟手机.修改({ 联网: false }));
      await 场.按('前一天', 'Previous day');
      await 打开(场, 'snack');
      await 场.按('手动录入', 'By hand');
    },
    { 手机: {}, 预期错误: /请求错误/ },
  ),
  camera: 饮食里('[data-preview-ready]', 开相机, { 摄像头: true }),
  'no-camera': 饮食里('.camera-reopen', 开相机),
  unrecognised: 饮食里('[data-retry]', 选照片, {
    准备: ({ 站点 }) => 站点.控制('scenarios', { scenario: 'food-unrecognised' }),
  }),
  result: 饮食里('[data-state="result"]', 选照片),
  cover: 饮食里('.meal-card[data-skipped]', async (场) => {
    // 记在昨天：不会有一闪而过的喂食提示。
    await 场.按('前一天', 'Previous day');
    await 选照片(场);
    await 场.按('确认记录晚餐', 'Save Dinner');
    // The camera has to be gone before the panel button is pressed.
    await 场.页.locator('vorbel-food-camera').waitFor({ state: 'detached' });
    await 场.按('关闭面板', 'Close panel');
    // The right click marks the snack as skipped, which is what the awaited `data-skipped` looks
    // for.
    await 场.页.locator('[data-focus="snack"] .meal-camera').click({ button: 'right' });
  }),
} satisfies 画面表;
