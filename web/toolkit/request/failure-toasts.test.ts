/*
 * Checks which failure messages remain on screen after a series of failures. The toast layer is
 * replaced by a list of texts, so merging shows up as entries closed and added. Merging depends on
 * elapsed time and module state, so each test gets a fresh module and a clock that moves only when
 * told to.
 */
import { beforeEach, expect, test, vi } from 'vitest';

/** 屏幕上此刻有哪些提示；按“重试”用 `按重试`。 */
let 屏幕: string[] = [];
let 按重试: () => void;
let 断网 = false;

vi.mock('../overlay/toast', () => {
  const 显示吐司 = (文字: string, 选项?: { 操作?: { 点击: () => void } }) => {
    屏幕.push(文字);
    if (选项?.操作) 按重试 = 选项.操作.点击;
    // Closing twice must do nothing: indexOf would give -1, and splice would then remove the last,
    // unrelated text.
    let 还在 = true;
    return {
      关闭: () => {
        if (还在) 屏幕.splice(屏幕.indexOf(文字), 1);
        还在 = false;
      },
    };
  };
  return { 显示吐司, 错误提示: (文字: string) => 显示吐司(文字) };
});

vi.mock('./offline-bar', () => ({ 离线提示看得见: () => 断网 }));
// A bare event target is enough for the retry event to be sent and heard.
vi.stubGlobal('window', new EventTarget());

const 合并文字 = '网络不太好，部分内容没加载出来';
let 模块: typeof import('./failure-toasts');

beforeEach(async () => {
  vi.useFakeTimers({ now: 1_000_000, toFake: ['performance'] });
  vi.resetModules();
  屏幕 = [];
  模块 = await import('./failure-toasts');
  return () => vi.useRealTimers();
});

type 失败 = [时刻: number, 文字: string, 是服务状态?: boolean];
/**
 * Times count from the start of the case. The edges are exact: a gap of 1499 ms merges and 1500
 * does not; a merged message from 10 is over at 8010, because 8000 ms have passed.
 */
const 情形们: [名称: string, 失败们: 失败[], 屏幕: string[]][] = [
  ['只失败一次', [[0, '甲']], ['甲']],
  [
    '隔得够久，各说各的',
    [
      [0, '甲'],
      [1500, '乙'],
    ],
    ['甲', '乙'],
  ],
  [
    '接连两次合并成一条',
    [
      [0, '甲'],
      [1499, '乙'],
    ],
    [合并文字],
  ],
  [
    '一阵失败始终只有一条',
    [
      [0, '甲'],
      [10, '乙'],
      [20, '丙'],
      [5000, '丁'],
    ],
    [合并文字],
  ],
  [
    '合并的一条过去后，重新单说',
    [
      [0, '甲'],
      [10, '乙'],
      [8010, '丙'],
    ],
    [合并文字, '丙'],
  ],
  [
    '维护的提示不重复',
    [
      [0, '维护', true],
      [10, '维护', true],
      [9000, '维护', true],
    ],
    ['维护'],
  ],
  [
    '再说一遍的维护提示，不被别的失败盖成“网络不太好”',
    [
      [0, '维护', true],
      [5000, '维护', true],
      [5010, '甲'],
    ],
    ['维护', '甲'],
  ],
  [
    '维护换成不可用',
    [
      [0, '维护', true],
      [5000, '不可用', true],
    ],
    ['不可用'],
  ],
  [
    '合并时仍说出服务状态',
    [
      [0, '甲'],
      [10, '维护', true],
    ],
    ['维护'],
  ],
];

test.each(情形们)('%s', (_名称, 失败们, 结果) => {
  let 过了 = 0;
  for (const [时刻, 文字, 是服务状态] of 失败们) {
    // Turns the absolute time into the step still to go.
    vi.advanceTimersByTime(时刻 - 过了);
    过了 = 时刻;
    模块.提示接口失败(文字, 是服务状态);
  }
  expect(屏幕).toEqual(结果);
});

test('人做的每一件没成，都说它自己的原因，一样的话也说', () => {
  // The gaps fall inside the merge window and beyond the 8 s silence, and neither may swallow a
  // message about the person's own action.
  for (const 隔 of [0, 800, 10_000]) {
    vi.advanceTimersByTime(隔);
    模块.提示接口失败('密码不对', false, true);
  }
  expect(屏幕).toEqual(['密码不对', '密码不对', '密码不对']);
});

test('按了重试，通知各处重新加载，下一次失败重新单说', () => {
  const 重试 = vi.fn();
  const 停止 = 模块.监听重试失败请求(重试);
  模块.提示接口失败('甲');
  模块.提示接口失败('乙');
  按重试();
  停止();
  // The second press comes after listening stopped, so the count stays at one.
  按重试();
  expect(重试).toHaveBeenCalledTimes(1);
  模块.提示接口失败('丙');
  expect(屏幕).toContain('丙');
});

test('暂停期间和断网时都不提示', () => {
  模块.暂停接口失败提示(5000);
  vi.advanceTimersByTime(4999);
  模块.提示接口失败('甲');
  // The pause ends at exactly 5000 ms, so from here it is the offline state that keeps 乙 quiet.
  vi.advanceTimersByTime(1);
  断网 = true;
  模块.提示接口失败('乙');
  expect(屏幕).toEqual([]);
  断网 = false;
  模块.提示接口失败('丙');
  expect(屏幕).toEqual(['丙']);
});
