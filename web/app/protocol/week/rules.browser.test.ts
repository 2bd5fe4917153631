/*
 * Checks the rules behind the week screens: self-check texts, the streak grid, the celebration
 * cards and their animation, the review form, skin comparisons and past periods. Pure functions
 * are called with fixed dates and small made-up records, while the interactive parts are put into
 * a real document and clicked. Expected wording is mostly English, so these checks also depend on
 * the language the tests run in.
 */
import { expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 今日庆祝三卡 } from './celebration/cards';
import { 创建今天屏 } from './celebration/day-screen';
import { 打开庆祝层 } from './celebration/layer';
import { 排出周格 } from './celebration/streak';
import { 创建火花屏 } from './celebration/streak-screen';
import { 减弱关键帧, 创建时间线, 庆祝动画, 跳过时间线 } from './celebration/timeline';
import { 复盘自查标准表, 自查标准键 } from './criteria';
import { type 往期, 往期日期范围, 往期状态, 新的在前, 计算约定守住天数 } from './history/periods';
import { 复盘问卷 } from './review/form';
import { 创建肤质对比 } from './review/skin-records';

test('自查标准：每组困扰和耐受都有自己的一句，两种语言一样多', () => {
  const 各组的话 = { acne: '不超过 2 颗', dry: '起皮', oil: 'T 区' };
  expect(Object.keys(复盘自查标准表)).toHaveLength(128);
  for (const [键, { 中, 英 }] of Object.entries(复盘自查标准表)) {
    // The Set makes a repeated Chinese sentence fail as well as a missing one; the English side is
    // checked by count alone.
    expect([new Set(中).size, 英.length], 键).toEqual([3, 3]);
    expect(中.join(), 键).toContain('刺痛');
    // Works both ways: the sentence must be there when the key names the group, and must be absent
    // when it doesn't.
    for (const [组, 话] of Object.entries(各组的话)) expect(中.join().includes(话), 键).toBe(键.includes(组));
  }
  expect(自查标准键('OSPT', ['黑头', '闭口粉刺'])).toBe('OSPT__acne_oil');
  expect(自查标准键('OSPT', ['痘印', '敏感泛红'])).toBe('OSPT__none');
});

// The place of today follows from the new day count: day 4 is index 3, day 7 is the last cell at
// index 6, and day 8 starts a new row at index 0.
test.each([
  [3, false, '完成', { 新天数: 4, 今天在: 3, 首日: false }],
  [7, true, '完成', { 新天数: 7, 今天在: 6, 首日: false }],
  [8, true, '完成', { 新天数: 8, 今天在: 0, 重新开始: false }],
  [0, true, '未完成', { 新天数: 1, 今天在: 0, 重新开始: true, 首日: false }],
  [1, true, '没计划', { 新天数: 1, 今天在: 0, 重新开始: true, 首日: true }],
])('周格：连着 %i 天，今天打了卡 %s，昨天%s', (streakDays, todayChecked, status, 应是) => {
  // Yesterday's status varies while today's stays the same, and the two dates fall on either side
  // of a new year.
  const recent7 = [
    { date: '2026-12-31', status },
    { date: '2027-01-01', status: '完成' },
  ];
  const 结果 = 排出周格('2027-01-01', { streakDays, todayChecked, recent7 });
  expect({ ...结果, 今天在: 结果.周格.findIndex(({ 是今天 }) => 是今天) }).toMatchObject(应是);
  expect(结果.周格.filter(({ 是未来 }) => 是未来)).toHaveLength(6 - 应是.今天在);
  // 头几天没做完的新人，也不是回来的人。
  expect(创建火花屏(结果, () => undefined).根.textContent).not.toMatch(/又|回来/);
});

test('三卡：有说明按分组，没有说明按类别；饮食数的是餐', () => {
  // The fifth task has an English category with a leading space and no entry in 元数据. It must still
  // count as skincare, which together with t0 makes 2.
  const 任务们 = ['护肤', '护肤', '饮食', '饮食', ' Skincare', '睡眠'].map((category, 序) => ({
    id: `t${序}`,
    category,
    content: '',
  }));
  const 在 = (group: '早' | '约定' | '记录') => ({ group, step: 1, role: '', goalIds: [] });
  const 元数据 = { t0: 在('早'), t1: 在('约定'), t2: 在('记录'), t3: 在('约定') };
  expect(今日庆祝三卡(任务们, 元数据, 4)).toEqual({ 护肤: 2, 饮食: 3, 约定: 3 });
  expect(今日庆祝三卡(任务们.slice(2, 4), null, 0)).toEqual({ 护肤: null, 饮食: null, 约定: null });
});

test('减弱动效只留三成缩放；跳过让有限的到头，不停的不再开始', () => {
  // Scaling keeps 30% of its distance from 1: 0.85 becomes 1 - 0.15 × 0.3 = 0.955, and 1.12
  // becomes 1.036. Movement and rotation are dropped, while the offset stays.
  expect(减弱关键帧({ transform: 'translateY(14vw) scale(0.85, 1.12)', rotate: '3deg', offset: 0.2 })).toEqual({
    transform: 'scale(0.955, 1.036)',
    offset: 0.2,
  });
  expect(减弱关键帧({ transform: 'rotate(3deg)', opacity: 1 })).toEqual({ opacity: 1 });
  const 线 = 创建时间线();
  const 播 = (iterations: number, 减弱 = false) =>
    庆祝动画(线, 创建元素('i'), [{}], { duration: 9000, iterations }, 减弱);
  // Nine seconds is far longer than the test takes, so a finished state can only come from
  // skipping. The first three start before the skip and the last two after it.
  const 之前的 = [播(1), 播(Infinity), 播(Infinity, true)];
  跳过时间线(线);
  expect([...之前的, 播(1), 播(Infinity)].map(({ playState }) => playState).join()).toBe(
    'finished,running,idle,finished,idle',
  );
});

// The heading and the confetti follow different rules. An unfinished item changes only the
// heading, while a missed meal takes away the confetti too.
test.each([
  [0, [true, true], 'You did it all today', true],
  [0, [true, false], 'Today is wrapped up', true],
  [1, [true, true], 'Today is wrapped up', false],
])('%d 顿没吃，各项 %j：说“%s”，撒纸屑 %s', (没吃, 各项做没做, 标题, 撒了) => {
  const 没有卡 = { 护肤: null, 饮食: null, 约定: null };
  const 屏 = 创建今天屏({ 全部: 没有卡, 做了的: 没有卡, 没吃, 各项做没做 }, () => undefined);
  document.body.append(屏.根);
  屏.播放(创建时间线());
  expect([屏.根.querySelector('h1')?.textContent, 屏.根.querySelector('.cheer-bit') !== null]).toEqual([标题, 撒了]);
  屏.根.remove();
});

test('点一下跳到最后的数；头 400 毫秒和按钮上的点击不算', () => {
  // The clock and animation frames are faked together, so the 400 millisecond limit and the
  // counting numbers move only when the test advances time.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout', 'requestAnimationFrame'] });
  const 宿主 = document.body.appendChild(创建元素('div')).attachShadow({ mode: 'open' });
  const 继续 = vi.fn();
  const 数 = {
    全部: { 护肤: 60, 饮食: null, 约定: 4 },
    做了的: { 护肤: 60, 饮食: null, 约定: null },
    没吃: 0,
    各项做没做: [false],
  };
  const 层 = 打开庆祝层(宿主, () => undefined);
  层?.垫上(创建今天屏(数, 继续))();
  const 点 = (哪里: string) => 宿主.querySelector<HTMLElement>(哪里)?.click();
  const 卡上 = () => [...宿主.querySelectorAll('.cheer-card')].map(({ textContent }) => textContent);
  try {
    // This first click comes at time zero and must be ignored. After 450 milliseconds the clicks
    // in the footer must neither skip the count nor continue.
    点('h1');
    vi.advanceTimersByTime(450);
    点('.cheer-foot');
    点('.cheer-foot button');
    expect([卡上()[0] === 'Skincare60/60 steps', 继续.mock.calls.length]).toEqual([false, 0]);
    点('h1');
    点('.cheer-foot button');
    // The first heading click after the limit jumps to the final numbers, and only then does the
    // button continue. Diet is null, so it has no card.
    expect([卡上(), 继续.mock.calls.length]).toEqual([['Skincare60/60 steps', 'The rest0/4 done'], 1]);
  } finally {
    vi.useRealTimers();
    层?.关闭();
    宿主.host.remove();
  }
});

test('复盘问卷：答全了才能交，圆环跟着变，焦点不丢', async () => {
  // The container has to be in the document, because focus does nothing on a detached element.
  const 容器 = document.body.appendChild(创建元素('div'));
  const goals = ['a', 'b', 'c'].map((id) => ({ id, text: id, measure: '' }));
  const 约定守住 = [{ id: 'x', text: '换枕套', keptDays: 1, totalDays: 1 }];
  const 提交 = 复盘问卷(容器, { 说明书: { goals, periodNumber: 1 }, 约定守住, 肤质记录: null, 档案: null });
  const 现在 = () => [
    容器.querySelector('.review-ring b')?.textContent,
    容器.querySelector<HTMLButtonElement>('footer button')?.disabled,
  ];
  // Rows 0 to 2 are the goals and row 3 is the irritation question. Columns follow the order of
  // 自评表, or yes then no in the last row.
  const 选 = (排: number, 个: number) => {
    const 按钮 = 容器.querySelectorAll('.review-choices')[排]?.children[个] as HTMLElement;
    按钮.focus();
    按钮.click();
    // Exactly one button in the row may be pressed, and it must be the same element that has
    // focus. A redraw would replace it and fail here.
    expect([document.activeElement, ...(按钮.parentElement?.querySelectorAll('[aria-pressed="true"]') ?? [])]).toEqual([
      按钮,
      按钮,
    ]);
    return 现在();
  };
  // The array is evaluated from left to right, so each entry shows the form after one more tap.
  // Goal a changes from missed to met (0% to 33%), b brings 67%, c as worse leaves it there, and
  // the irritation answer finally enables the button.
  expect([现在(), 选(0, 1), 选(0, 0), 选(1, 0), 选(2, 2), 选(3, 1)]).toEqual([
    ['—', true],
    ['0%', true],
    ['33%', true],
    ['67%', true],
    ['67%', true],
    ['67%', false],
  ]);
  expect(容器.querySelector('.review-kept')?.textContent).toBe('Did it');
  容器.querySelector<HTMLElement>('footer button')?.click();
  expect(await 提交).toEqual({ 目标自评: { a: '做到', b: '做到', c: '变差' }, 有刺激: false });
  容器.remove();
});

const 照片 = { 方式: '照片' as const, 照片地址: 'data:,' };
const 对比 = (分数: number) => ({ 方式: '图片对比' as const, 选择组: [{ 维度: 'od' as const, 分数 }] });
// The rows cover two comparisons, mixed methods, two photos and a missing first day. The last
// pattern ends right after the label, so no note may follow when only one day exists.
test.each([
  [对比(9), 对比(6.5), /Very\soily.*little\soilyOilinessChanged$/],
  [对比(9), 照片, /compared directly$/],
  [照片, 照片, /side by side$/],
  [null, 对比(2), /Day 1Nothing logged.*Dry$/],
])('两天的肤质记录 %#', (第1天, 第7天, 应有) => {
  expect(创建肤质对比({ 第1天, 第7天 })?.textContent).toMatch(应有);
});

/**
 * The cast lets a test give only the fields its rule reads. Unless overridden, the plan is
 * accepted and was created at 1.
 */
const 一期 = (说明书: object, 复盘?: object) =>
  ({ 报告id: 'r', 开始日期: '2026-12-01', 说明书: { status: 'accepted', createdAt: 1, ...说明书 }, 复盘 }) as 往期;

test('守住的天数：先看复盘，再数打卡，都没有就不列', async () => {
  const agreements = [
    { id: 'a', text: '甲' },
    { id: 'b', text: '乙', unit: '每周' },
  ];
  const 这期 = 一期({ agreements }, { agreementNotes: [{ id: 'b', keptDays: 1 }] });
  const 天数 = async (读: () => Promise<协议文档>) =>
    (await 计算约定守住天数(这期, 读)).map(({ id, keptDays, totalDays }) => `${id} ${keptDays}/${totalDays}`);
  // With the read failing, only b remains, since the review has its day count. Its weekly unit
  // gives a total of 1.
  expect(await 天数(() => Promise.reject(new Error('断网')))).toEqual(['b 1/1']);
  const days = [1, 2, 3].map((天) =>
    agreements.map(({ id, text }) => ({ id: `d${天}-${id}`, category: '约定', content: text })),
  );
  const completedMap = { '2026-12-01': { 'd1-a': true }, '2026-12-03': { 'd3-a': true } };
  const 计划 = { weeklyProtocol: { startDate: '2026-12-01', days, completedMap } } as unknown as 协议文档;
  // Agreement a was ticked on two of three days. For b the review's 1 stands, but the total now
  // comes from the three counted days.
  expect(await 天数(async () => 计划)).toEqual(['a 2/3', 'b 1/3']);
});

test('同一天写过两份的，后写的在前', () => {
  // The start date comes first: the November plan sorts last although it has the highest
  // createdAt.
  const 各期 = [一期({ createdAt: 1 }), { ...一期({ createdAt: 9 }), 开始日期: '2026-11-20' }, 一期({ createdAt: 2 })];
  expect(各期.sort(新的在前).map(({ 说明书 }) => 说明书.createdAt)).toEqual([2, 1, 9]);
});

test('中途被换掉的一期，到换上下一期的那天为止；草稿换不掉它', () => {
  const 几期 = (...开始们: string[]) => 开始们.map((开始日期, 序) => ({ ...一期({ createdAt: 序 }), 开始日期 }));
  const 草稿 = { ...一期({ createdAt: 9, status: 'draft' }), 开始日期: '2026-12-11' };
  const 全部 = [...几期('2026-12-01', '2026-12-05', '2026-12-05', '2026-12-08'), 草稿];
  // The first plan stops at the earliest replacement, the second is replaced on its own day, and
  // the fourth runs its full seven days because a draft replaces nothing.
  expect(全部.map((期) => 往期日期范围(期, 全部, '2026-12-11'))).toEqual([
    'Dec 1—Dec 5',
    'Dec 5',
    'Dec 5—Dec 8',
    'Dec 8—Dec 14',
    'Dec 11—Dec 17',
  ]);
  // The later plan has the earlier date here, as when the local day moves back. The first shrinks
  // to one date instead of showing a backwards range.
  const 往西飞 = 几期('2026-12-05', '2026-12-04');
  expect(往西飞.map((期) => 往期日期范围(期, 往西飞, '2026-12-11'))).toEqual(['Dec 5', 'Dec 4—Dec 10']);
});

test('中途被换掉的一期不算执行中，草稿换不掉它', () => {
  const [旧的, 新的, 草稿] = [一期({}), 一期({ createdAt: 2 }), 一期({ createdAt: 3, status: 'draft' })];
  const 状态 = (今天: string) => [旧的, 新的, 草稿].map((期, _, 全部) => 往期状态(期, 全部, 今天));
  // Dec 7 is the seventh day of a plan from Dec 1, so the newest accepted one is still running and
  // ends a day later.
  expect(状态('2026-12-07')).toEqual(['已完成', '执行中', '草稿']);
  expect(状态('2026-12-08')).toEqual(['已完成', '已完成', '草稿']);
});
