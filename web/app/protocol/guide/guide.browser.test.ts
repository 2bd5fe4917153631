/*
 * Runs the guide in a real browser, because swiping, scrolling, focus and animation depend on
 * actual layout. 打开 mounts a viewer in a box of fixed size, and the hook after each test closes
 * open layers and empties the page. The later tests cover the signing transition, the hold-to-sign
 * button and the text helpers used around the guide.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import { 创建元素 } from '../../../toolkit/base';
import { 说明书读取模式 } from '../../../toolkit/contracts/guide-document';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import { 周计划模式 } from '../../../toolkit/contracts/plan-document';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 结束全部交互层 } from '../../shell/layers/interaction-layer';
import { 整理预览数据 } from '../preview/days';
import { 创建按住签署 } from '../preview/hold-to-sign';
import { 待签计划预览 } from '../preview/mark';
import { 等待毫秒 } from '../preview/motion';
import { 签署过渡动画 } from '../preview/sign-transition';
import { 创建术语切分器 } from './glossary';
import { 原因标题说明, 改写日期 } from './labels';
import { 创建说明书视图, type 说明书文档选项 } from './viewer';

/**
 * The one agreement is added so that the deletion test has something to remove.
 */
const 说明书 = 说明书读取模式.parse({ ...老样子的说明书, agreements: [{ id: '手', text: '不挤痘' }] });

function 打开(选项: Partial<说明书文档选项> = {}, 原文 = 说明书) {
  const 根 = 创建说明书视图(null, 原文, { 只读: false, ...选项 });
  const 容器 = 创建元素('div', { style: { position: 'relative', width: '360px', height: '640px' }, children: 根 });
  document.body.append(创建页面通用样式(), 容器);
  return { 根, 容器, 哪一张: () => 根.querySelector('[aria-current="true"]')?.ariaLabel };
}

beforeEach(() => 保存已选语言('zh-CN'));
afterEach(() => {
  结束全部交互层();
  document.body.replaceChildren();
});

// Each row gives pointer offsets from the start, the closing event and the card expected
// afterwards. A 40 pixel pull passes the threshold, which is at most 20. The pull to the right on
// the first card asks for page −1 and is held at 0.
test.each<[string, number[][], string, string]>([
  ['慢慢挪一点，弹回去', [[-10, 0]], 'pointerup', '情况'],
  [
    '拉过门槛',
    [
      [-10, 0],
      [-40, 9],
    ],
    'pointerup',
    '原因',
  ],
  [
    '先竖着动的，后来横着也不算',
    [
      [-2, 8],
      [-90, 9],
    ],
    'pointerup',
    '情况',
  ],
  ['第一张往回拉', [[80, 0]], 'pointerup', '情况'],
  ['被系统打断', [[-90, 0]], 'pointercancel', '情况'],
])('翻页：%s', async (_名, 各点, 结束, 该在) => {
  const { 根, 哪一张 } = 打开();
  // 卡片的宽度要排过一次版才量得到。
  for (let 帧 = 0; 帧 < 3; 帧 += 1) await new Promise(requestAnimationFrame);
  // No pointerId is given, so all events share the default 0 and the deck treats them as one
  // gesture.
  const 发 = (种类: string, [dx = 0, dy = 0]: number[] = []) =>
    根.querySelector('.deck-track')?.dispatchEvent(new PointerEvent(种类, { clientX: 200 + dx, clientY: 300 + dy }));
  发('pointerdown');
  for (const 点 of 各点) 发('pointermove', 点);
  // Longer than the 200 ms after which the release speed counts as 0, so distance alone decides
  // the page.
  await 等待毫秒(220);
  发(结束, 各点.at(-1));
  expect(哪一张()).toBe(该在);
  // deck-live returns only when the spring has settled. The card must then sit exactly at the 20
  // pixel side padding of the track.
  await expect
    .poll(() => 根.querySelector('.deck-live')?.getBoundingClientRect().left)
    .toBe(根.getBoundingClientRect().left + 20);
});

test('没有注意卡时落在改善；改判决失败，弹层留着，再试就成了', async () => {
  // The first call fails and later ones succeed, so the same button can be pressed twice with
  // different outcomes.
  const 改判决 = vi.fn().mockRejectedValueOnce(new Error('断网'));
  改判决.mockResolvedValue({
    ...说明书,
    assetVerdicts: [{ ...说明书.assetVerdicts[0], userOverride: { verdict: '暂停' } }],
  });
  const { 根, 哪一张 } = 打开({ 滚动到: '注意', 改判决 });
  await expect.poll(哪一张).toBe('改善');
  await page.getByRole('button', { name: '凝胶：减频，调整' }).click();
  const 暂停 = page.getByRole('button', { name: /^暂停/ });
  await 暂停.click();
  await expect.poll(() => 根.querySelector('.guide-error')?.textContent).toBe('修改没成功，请稍后再试。');
  await 暂停.click();
  await expect.element(page.getByRole('button', { name: '凝胶：暂停，调整' })).toBeVisible();
  await expect.poll(() => 根.querySelector('dialog')).toBeNull();
  // Focus must come back to the button that opened the dialog, which by now carries the new
  // verdict in its label.
  await expect.poll(() => document.activeElement?.ariaLabel).toBe('凝胶：暂停，调整');
});

test('展开的箭头只在有东西可看时出现', async () => {
  const 一句 = '刺痛超过一分钟，或者第二天还在发红，就先停下来，让皮肤歇几天再说。';
  // The same sentence is used once and then nine times over: the short text has nothing to unfold,
  // the long one does. An empty visibility style means the arrow shows.
  const 原文 = { ...说明书, cautions: { stop: [一句], emergency: [], hospital: [一句.repeat(9)] } };
  const { 根 } = 打开({ 滚动到: '注意' }, 原文);
  const 箭头们 = () => [...根.querySelectorAll<HTMLElement>('.deck-live .guide-chevron')];
  await expect.poll(() => 箭头们().map(({ style }) => style.visibility)).toEqual(['hidden', '']);
});

test('删约定还在路上，不能确认也不能改别的；没删成，那一条还在', async () => {
  // Keeps the promise's reject function, so the test decides when the deletion fails and can look
  // at the page while it is pending.
  let 没删成 = (_错误: Error) => {};
  const 删约定 = () => new Promise<never>((_, 拒绝) => (没删成 = 拒绝));
  const { 根 } = 打开({ 滚动到: '约定', 确认: vi.fn(), 改判决: vi.fn(), 删约定 });
  const [删, 确认] = [/^不要这条约定/, /^确认/].map((name) => page.getByRole('button', { name }));
  await 删?.click();
  await page.getByRole('button', { name: '凝胶：减频，调整' }).click();
  // The null shows that pressing the verdict button opened no dialog while the deletion was
  // pending.
  expect([确认?.element().matches(':disabled'), 根.querySelector('dialog')]).toEqual([true, null]);
  没删成(new Error('断网'));
  await expect.poll(() => [删, 确认].map((按钮) => 按钮?.element().matches(':disabled'))).toEqual([false, false]);
});

test('变成预览页的半路取消：什么也不留下，说明书回来', async () => {
  const { 根, 容器 } = 打开();
  const 过渡 = 签署过渡动画(容器, 根, '甲');
  const 点击 = 待签计划预览.值?.点击;
  // During the transition the container holds two children, and asking for a second transition
  // answers null.
  expect([容器.children.length, 签署过渡动画(容器, 根, '甲')]).toEqual([2, null]);
  await 等待毫秒(300);
  过渡?.取消();
  // Cancelling has to settle the waiting click with null, remove the added page and leave no
  // animation behind.
  expect([await 点击, 容器.children.length, 容器.getAnimations({ subtree: true })]).toEqual([null, 1, []]);
  expect(根.inert).toBe(false);
});

test('预览页没签就跟着层没了：下一次收尾不会一直等它', async () => {
  const { 根, 容器 } = 打开();
  签署过渡动画(容器, 根, '甲');
  const 点击 = 待签计划预览.值?.点击;
  await 等待毫秒(100);
  // Removes the page without calling 取消. The pending click must still settle and the shared
  // preview value must be cleared, or a later wait would hang on it.
  容器.remove();
  expect([await 点击, 待签计划预览.值]).toEqual([null, null]);
});

test('按住签署：手指点一下不算，松开会退回去；按住空格签一次；读屏的点按没有指针，点一下就签', async () => {
  const [签好, 进度] = [vi.fn(), vi.fn()];
  const 按钮 = document.body.appendChild(创建按住签署({ 名称: '签', 签好, 进度, 时长: 1200 }));
  // 一帧画得再慢，也只按了这么久。
  vi.useFakeTimers({ toFake: ['performance'] });
  按钮.dispatchEvent(new PointerEvent('pointerdown'));
  // Only performance is faked, so frames keep running on a frozen clock: 300 of 1200 ms is exactly
  // 0.25.
  vi.advanceTimersByTime(300);
  await expect.poll(() => 进度.mock.lastCall).toEqual([0.25]);
  按钮.dispatchEvent(new PointerEvent('pointerup'));
  vi.useRealTimers();
  await expect.poll(() => 进度.mock.lastCall).toEqual([0]);
  expect(签好).not.toHaveBeenCalled();
  按钮.focus();
  // The key is pressed and not released, so the signature must come from holding alone. Releasing
  // it and pressing Enter afterwards must not sign again.
  await userEvent.keyboard('{Space>}');
  await expect.poll(() => 签好.mock.calls.length).toBe(1);
  await userEvent.keyboard('{/Space}{Enter}');
  expect(签好).toHaveBeenCalledOnce();

  const 另签 = vi.fn();
  const 读屏的 = document.body.appendChild(创建按住签署({ 名称: '签', 签好: 另签 }));
  // detail 1 marks a click made with a pointer, which must not sign. The click() calls below carry
  // detail 0 and do sign, but only once.
  读屏的.dispatchEvent(new MouseEvent('click', { detail: 1 }));
  expect(另签).not.toHaveBeenCalled();
  读屏的.click();
  读屏的.click();
  expect(另签).toHaveBeenCalledOnce();
});

test('句子里的日期、小数点和术语', () => {
  // A date standing alone stays as it is. Inside a sentence the year is dropped when it matches
  // the given 2026, and a day that does not exist, such as 30 February, is left untouched.
  expect(['2026-01-05', '到2026-01-05', '到2025-01-06', '到2026-02-30'].map((句) => 改写日期(句, 2026))).toEqual([
    '2026-01-05',
    '到1月5日（周一）',
    '到2025年1月6日（周一）',
    '到2026-02-30',
  ]);
  // The point in 2.5% must not end the title; the split falls at the comma, and the rest gets a
  // capital letter.
  expect(原因标题说明({ text: 'A 2.5% gel is strong, so go slowly.' })).toEqual({
    标题: 'A 2.5% gel is strong',
    说明: 'So go slowly.',
  });
  const [短, 长] = ['屏障', '皮肤屏障'].map((term) => ({ term, explanation: '', sections: ['causes'] }));
  const 切 = 创建术语切分器([短, 长].flatMap((项) => 项 ?? []));
  // The short term is passed in first, yet the longer one must win. The first call uses another
  // section, so it marks nothing and does not use up the term. By the last call 屏障 has been marked
  // once and stays plain.
  expect([切('needs', '屏障'), 切('causes', '皮肤屏障是屏障'), 切('causes', '屏障')]).toEqual([
    ['屏障'],
    [长, '是', 短],
    ['屏障'],
  ]);
});

test('一周的标签：不是刷酸的酸不算，歇着的那晚不算一步', () => {
  // hyaluronic acid must not count as an exfoliating acid, and both spellings of vitamin C share
  // one label. The last entry names 水杨酸 but is disabled for the day, so its label is 休息.
  const 内容们 = ['水杨酸', 'hyaluronic acid', '抗坏血酸', 'ascorbic acid', '壬二酸和水杨酸', 'Retinol', '不用水杨酸'];
  const days = 内容们.map((说明, 天) => [
    {
      id: `d${天}`,
      category: '护肤',
      slot: '晚',
      content: `功效：${说明}`,
      linkedAssetAction: 天 === 6 ? '今日禁用' : null,
    },
  ]);
  const { 标签组, 晚 } = 整理预览数据(
    周计划模式.parse({ startDate: '2026-01-05', generatedAt: 0, days }),
    undefined,
    [],
    '2027-01-01',
  );
  expect([标签组.map(({ 文字 }) => 文字.中文), 晚]).toEqual([
    ['酸类', '功效', '维C', '维C', '壬二酸', '维A', '休息'],
    [],
  ]);
});
