/*
 * Checks in a real browser how loud the page is and how its layout makes room for an on-screen
 * keyboard and a floating bottom bar. Before each test the site supplies the token and user id
 * that page opening and the preference update use. Loudness comes from a meter patched into Web
 * Audio ahead of the page's scripts. Positions come from element boxes, polled until the layout
 * has settled.
 */
import type { Page } from 'playwright';
import { beforeEach, expect, test } from 'vitest';
import type { 页面选项 } from '../browser.ts';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import type {} from '../probe.ts';

declare global {
  /** 到扬声器的声音里最响的一下，先听半秒；读一次就清零。 */
  var 量音量: () => Promise<number>;
}

const 旅程 = 准备旅程('probe');
let 令牌: string;
let 用户id: string;
beforeEach(async () => {
  ({ token: 令牌, userId: 用户id } = await 旅程.站点.账号('mid-plan'));
});

const 打开 = (页面: string, 选项: 页面选项 = {}) => 旅程.打开(`/?trial#${页面}`, { 令牌, ...选项 });
const 底边 = async (页: Page, 名: string) => {
  const 框 = await 页.getByRole('textbox', { name: 名 }).boundingBox();
  return 框 ? 框.y + 框.height : Number.NaN;
};

/** 接到扬声器上的，同时也接到电平表上。 */
function 装上电平表(): void {
  let 最响 = 0;
  const 接 = AudioNode.prototype.connect as (this: AudioNode, 去处: AudioNode) => AudioNode;
  Object.assign(AudioNode.prototype, {
    connect(this: AudioNode, 去处: AudioNode) {
      // A node that reaches the destination gets a meter of its own, and the meters share one
      // peak. Links between other nodes pass straight through.
      if (去处 === this.context.destination) {
        const 表 = this.context.createScriptProcessor(4096);
        表.onaudioprocess = ({ inputBuffer }) => {
          最响 = Math.max(最响, ...inputBuffer.getChannelData(0));
        };
        // The script processor must itself lead to the destination to keep its callback running;
        // its output stays unwritten, so it adds silence. The saved connect is needed because the
        // patched one would see the destination again and build meters without end.
        接.call(接.call(this, 表), 去处);
      }
      return 接.call(this, 去处);
    },
  });
  globalThis.量音量 = async () => {
    await new Promise((完成) => setTimeout(完成, 500));
    // The peak also holds whatever sounded since the previous reading, so the first reading after
    // a click can still be loud. Silence is therefore polled for.
    const 读数 = 最响;
    最响 = 0;
    return 读数;
  };
}

test('点了就响，关掉开关就不响；音乐只在导览里，离开就停', async () => {
  const 人 = await 旅程.新的人({ 令牌 });
  await 人.addInitScript(装上电平表);
  const 页 = await 人.newPage();
  await 页.goto('/?trial#cabinet');
  const 音量 = () => 页.evaluate(() => 量音量());
  const 点了的音量 = (名: string) => () => 按(页, 名).then(音量);
  for (const 名 of ['打卡勾选', '成功']) await expect.poll(点了的音量(名)).toBeGreaterThan(0.01);
  await expect.poll(音量).toBe(0);
  await 页.goto('/?trial#guide');
  await expect.poll(音量).toBeGreaterThan(0.01);
  await 页.goBack();
  await expect.poll(音量).toBe(0);
  await 页.evaluate((id) => 探针.更新账号偏好(id, { soundEnabled: false }), 用户id);
  expect(await 点了的音量('打卡勾选')()).toBe(0);
});

/** 屏幕高 844，键盘高 300：苹果的盖在页面上，安卓的把页面挤矮；底下的横条都在键盘后面。 */
test.each([
  ['ios', 34],
  ['android', 16],
] as const)('%s 的键盘：面板和整页里的输入框都在它上面，收起后回原处', async (平台, 横条) => {
  const 页 = await 打开('journey', { 手机: { 平台, 键盘高度: 300 } });
  await 按(页, '看详情');
  await 按(页, '改名字');
  const 原处 = await 底边(页, '名字');
  await 页.getByRole('textbox', { name: '名字' }).tap();
  // On ios the field rises by 300 - 34 = 266, on android by 300 - 16 = 284: the bottom bar's share
  // is already behind the keyboard.
  await expect.poll(() => 底边(页, '名字')).toBe(原处 - 300 + 横条);
  await 页.getByRole('heading', { name: '改名字' }).tap();
  await expect.poll(() => 底边(页, '名字')).toBe(原处);
  await 页.goto('/?trial#gear');
  await 页.getByRole('textbox', { name: '草稿' }).tap();
  // 844 - 300 leaves 544 above the keyboard; a gap of 16 puts the field's lower edge at 528 on
  // both platforms.
  await expect.poll(() => 底边(页, '草稿')).toBe(844 - 300 - 16);
});

test('小窝里底栏浮在内容上面，内容的末尾给它让出地方；别的主栏不浮', async () => {
  const 页 = await 打开('memory');
  const 量 = () =>
    页.locator('vorbel-app-layout').evaluate(({ shadowRoot }) => {
      const 滚动区 = shadowRoot?.querySelector('tovk-scroll-container') as HTMLElement;
      return [滚动区.offsetHeight, Number.parseFloat(getComputedStyle(滚动区.children[0] as Element).paddingBottom)];
    });
  const 底栏高 = (await 页.locator('vorbel-bottom-bar:has([aria-current])').boundingBox())?.height ?? 0;
  // Floating means the scroll area keeps the full 844 and its first child pads by the bar's
  // height. After the switch below, the area itself is shorter and the padding is 0.
  await expect.poll(量).toEqual([844, 底栏高]);
  await 按(页, '我的');
  await expect.poll(量).toEqual([844 - 底栏高, 0]);
});
