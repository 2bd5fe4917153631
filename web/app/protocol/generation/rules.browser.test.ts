/*
 * Browser tests for the generation flow's rules: the step it starts from, what a saved position
 * restores, how far progress may run on time alone, and how pages handle focus, double taps and
 * waiting. The later tests mount real elements, because hit testing, focus and scrolling need a
 * laid-out page, and they poll for effects that arrive late. The waiting tests pass a cancel
 * promise that does not settle, so the task or the removal of the page has to end the wait.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import type { 用户档案 } from '../../shell/data/profiles';
import { 层样式, 焦点跟着页走, 防连点 } from './layer';
import { 预估百分比 } from './progress-bar';
import { 保存生成流程续接, 读取生成流程续接 } from './resume';
import { 决定生成起始步骤, type 本机进展 } from './start-step';
import { 生成现场 } from './state';
import { 流程样式 } from './style';
import { 显示生成等待页, 等待进度 } from './waiting';
import { 计划等待配置, 说明书等待配置, 首次说明书等待配置 } from './waiting-configs';

// vi.setSystemTime in the storage test would otherwise leave its shifted clock to the tests after
// it.
afterEach(() => void vi.useRealTimers());

const 没动过: 本机进展 = { 打过招呼: false, 答完共鸣: false, 测到一半: false, 报告未看: false };
const 测过 = { skinConcerns: ['痘痘'], baumannType: 'OSPT' };
const 量过 = { ...测过, birthday: '1998-01-01', height: 165, weight: 55 };

// Earlier gaps win over later marks: in the second row 报告未看 is set, but no concerns are known, so
// the flow starts at 困扰. The last two rows differ in gender alone; the female profile still lacks
// its cycle data, which turns the repeat into the checklist.
test.each<[object | null, Partial<本机进展>, boolean, string]>([
  [null, {}, false, '打招呼'],
  [null, { 打过招呼: true, 报告未看: true }, false, '困扰'],
  [{ skinConcerns: ['痘痘'] }, { 答完共鸣: true }, false, '困扰回应'],
  [{ skinConcerns: ['痘痘'] }, { 测到一半: true }, false, '肤质测试'],
  [测过, { 报告未看: true }, false, '肤质报告'],
  [{ ...量过, gender: 'female' }, {}, false, '生理期'],
  [{ ...量过, gender: 'male' }, {}, false, '基本信息'],
  [{ ...量过, gender: 'male', onboardTasks: { info: true } }, {}, false, '安全确认'],
  [{ ...量过, gender: 'male', onboardTasks: { info: true } }, {}, true, '再次生成起始'],
  [{ ...量过, gender: 'female', onboardTasks: { info: true } }, {}, true, '准备清单'],
])('档案 %j，本机 %j，再次生成 %s：从“%s”开始', (档案, 本机, 再次, 步) => {
  expect(决定生成起始步骤(档案 as 用户档案, 再次, {}, { ...没动过, ...本机 }).当前).toBe(步);
});

test('生成时留下的记录退回类别那一步，回答还在；隔了一天就不再用', () => {
  保存生成流程续接('甲', { 当前: '生成', 历史: ['安全确认', '类别多选', '推荐加护肤品'] }, { 类别组: ['睡眠'] });
  expect(读取生成流程续接('甲')).toMatchObject({
    当前: '类别多选',
    历史: ['安全确认'],
    状态补充: { 类别组: ['睡眠'] },
  });
  // 25 hours, just past the 24-hour limit.
  vi.setSystemTime(Date.now() + 25 * 3_600_000);
  expect(读取生成流程续接('甲')).toBeNull();
});

test('光凭时间，进度到不了头', () => {
  // For 22 seconds, 5 + 85 * (1 - 1/e) floors to 58; 99.9 seconds still gives 89, and from 100 on
  // the value is fixed at 90.
  expect([0, 22, 99.9, 100, 900].map(预估百分比)).toEqual([5, 58, 89, 90, 90]);
  expect([10, 15, 30, 900].map((秒) => 等待进度(首次说明书等待配置(), 秒 * 1000))).toEqual([
    { 露出: 1, 完成: 0 },
    { 露出: 2, 完成: 1 },
    { 露出: 3, 完成: 1 },
    { 露出: 3, 完成: 1 },
  ]);
});

function 宿主() {
  记住当前语言('zh-CN');
  return {
    容器: document.body.appendChild(document.createElement('div')),
    取消了: new Promise<'cancel'>(() => undefined),
  };
}

test('连点两下：第二下不会落在刚换上来的那一页', async () => {
  const 容器 = document.body.appendChild(创建元素('div', { className: 'flow-stage', style: { height: '200px' } }));
  const 样式 = document.body.appendChild(创建元素('style', { textContent: 层样式 }));
  const 按钮 = 创建元素('button', { style: { width: '100%', height: '100%' } });
  const { left, top } = 容器.getBoundingClientRect();
  // elementFromPoint returns what a tap there would hit, so it shows whether the new button can be
  // reached.
  const 点得到 = () => document.elementFromPoint(left + 50, top + 50) === 按钮;
  防连点(容器);
  容器.replaceChildren(按钮);
  await Promise.resolve();
  expect(点得到()).toBe(false);
  await expect.poll(点得到).toBe(true);
  for (const 元素 of [容器, 样式]) 元素.remove();
});

test('每换一页，焦点到它的题目上；存的时候整页不让碰，没存上就回到原来的按钮；面板不算一页', async () => {
  const 容器 = document.body.appendChild(创建元素('div'));
  const 监听 = new AbortController();
  const 页 = (题: string, ...其余: HTMLElement[]) =>
    创建元素('section', { children: [创建元素('h1', { children: 题 }), ...其余] });
  const 焦点 = () => expect.poll(() => document.activeElement?.textContent);
  焦点跟着页走(容器, 监听.signal);
  容器.replaceChildren(页('你哪年出生？'));
  await 焦点().toBe('你哪年出生？');
  const 按钮 = 创建元素('button', { children: '下一步' });
  const 第二页 = 页('身高体重', 按钮);
  // A hidden element cannot take focus, so the heading must still get it although the page was
  // hidden when it was inserted.
  第二页.style.visibility = 'hidden';
  容器.replaceChildren(第二页);
  第二页.style.visibility = '';
  await 焦点().toBe('身高体重');
  按钮.focus();
  // inert takes focus away from the button, leaving body active; lifting it must bring focus back
  // to that button, not to the heading.
  第二页.inert = true;
  await expect.poll(() => document.activeElement).toBe(document.body);
  第二页.inert = false;
  await 焦点().toBe('下一步');
  容器.append(创建元素('dialog', { children: 页('还没有护肤品') }));
  await Promise.resolve();
  await 焦点().toBe('下一步');
  监听.abort();
  容器.remove();
});

test('两百秒前开始的生成：接着同一个钟；它失败了，不说写好了', async () => {
  const 处 = 宿主();
  const 等待 = 显示生成等待页(
    处,
    Promise.reject(new Error('没成')),
    { ...说明书等待配置(), 开始时间: Date.now() - 200_000 },
    9000,
  );
  await expect(等待).rejects.toThrow('没成');
  // 200 000 ms is 3 minutes 20 seconds: the clock runs from 开始时间, not from when the page opened.
  expect(处.容器.textContent).toMatch(/已等待 3 分 20 秒.*比平时慢/);
  expect(处.容器.querySelector('[aria-current]')?.textContent).toContain('最后按你选的类别');
  expect(处.容器.textContent).not.toContain('写好了');
});

test('等的是计划，说的就是计划排好了', async () => {
  const 处 = 宿主();
  expect(await 显示生成等待页(处, Promise.resolve(), 计划等待配置(), 9000)).toEqual({ 状态: 'done' });
  expect(处.容器.querySelector('[role="status"]')?.textContent).toBe('你的护肤计划已经排好了。');
});

test('头一回的等待页：进度条滚出去就浮起来；写好以后等人点，页面没了也不一直占着前台', async () => {
  const 容器 = document.body.appendChild(创建元素('div', { style: { position: 'relative', height: '300px' } }));
  const 样式 = document.body.appendChild(创建元素('style', { textContent: 流程样式 }));
  const 任务 = 创建待定();
  const 配置 = { ...首次说明书等待配置(), 开始时间: Date.now() - 40_000 };
  const 结果 = 显示生成等待页({ 容器, 取消了: new Promise(() => undefined) }, 任务.结果, 配置, 60_000);
  const 浮着 = () => 容器.querySelector<HTMLElement>('.wait-float')?.hidden === false;
  容器.querySelector('.wait-scroll')?.scrollTo(0, 0);
  await expect.poll(浮着).toBe(true);
  容器.style.height = '900px';
  await expect.poll(浮着).toBe(false);

  任务.完成();
  await expect.poll(() => 容器.querySelector('.wait-continue')).not.toBeNull();
  // The work is done but nobody has tapped, so the page still counts as being watched.
  expect(生成现场.前台观看数).toBe(1);
  // Removing the nodes plays a page that vanishes without a tap; 结果 must settle and release the
  // count.
  for (const 元素 of [容器, 样式]) 元素.remove();
  await 结果;
  expect(生成现场.前台观看数).toBe(0);
});
