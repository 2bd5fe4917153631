/*
 * Pins down how tasks are sorted into groups, which agreements count as weekly, and when a weekly
 * agreement gets a placeholder.
 */
import { expect, test } from 'vitest';
import type { 任务说明, 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 排成组, 是每周约定, 每周约定 } from './groups';

const 说明 = (改动: Partial<任务说明>): 任务说明 => ({ step: 0, role: '', goalIds: [], ...改动 });
const 任务 = (id: string) => ({ id, content: id }) as 协议任务项;

test('五个组从早到晚；组内按步骤，同一步照计划的先后；空组不出现', () => {
  // 喝水 has a space after its role and lands in 记录, so the role must match exactly. 洁面 has only a
  // slot and still reaches 早.
  const 元数据 = {
    霜: 说明({ group: '早', step: 2 }),
    洁面: 说明({ slot: '早', step: 1 }),
    精华: 说明({ group: '早', step: 2 }),
    鱼油: 说明({ slot: '全天', role: '补剂' }),
    喝水: 说明({ slot: '全天', role: '补剂 ' }),
  };
  // 霜 stands before 精华 here and both are step 2, so that order must survive, while 洁面 moves ahead
  // with step 1.
  const 组们 = 排成组(['鱼油', '霜', '精华', '没有资料', '洁面', '喝水'].map(任务), 元数据, ['每周换枕巾']);
  expect(组们.map(({ 组, 任务们, 占位们 }) => [组, 任务们.map(({ id }) => id).join(' '), ...占位们])).toEqual([
    ['早', '洁面 霜 精华'],
    ['约定', '', '每周换枕巾'],
    ['记录', '没有资料 喝水'],
    ['补剂', '鱼油'],
  ]);
});

// Explicit wording beats the unit, but a mere weekday such as 周日 yields to it.
test.each<[文字: string, 单位: '每周' | '每天' | undefined, 结果: boolean]>([
  ['每周换一次枕巾', '每天', true],
  ['Change the pillowcase twice a week', undefined, true],
  ['周日敷面膜', undefined, true],
  ['周日敷面膜', '每天', false],
  ['手不碰脸', '每周', true],
  ['手不碰脸', undefined, false],
])('%s（单位 %s）是不是每周的：%s', (text, unit, 结果) => {
  expect(是每周约定({ text, unit })).toBe(结果);
});

test('每周的约定平时占位，到了有任务的那天就不占；任务对不上约定时不猜', () => {
  const 说明书 = {
    agreements: [
      { id: 'a', text: '手不碰脸', unit: '每天' as const },
      { id: 'b', text: '换枕巾', unit: '每周' as const },
    ],
    taskMeta: undefined,
  };
  const 元数据 = {
    手: 说明({ group: '约定', agreementId: 'a' }),
    枕巾: 说明({ group: '约定', agreementId: 'b' }),
    不明: 说明({ group: '约定' }),
  };
  expect(每周约定(说明书, 元数据, ['手'])).toEqual(['换枕巾']);
  expect(每周约定(说明书, 元数据, ['手', '枕巾'])).toEqual([]);
  // 不明 names no agreement, so even 换枕巾 is held back.
  expect(每周约定(说明书, 元数据, ['手', '不明'])).toEqual([]);
  expect(每周约定(说明书, undefined, ['手'])).toEqual([]);
});
