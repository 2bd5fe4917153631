/*
 * Runs the body data form with the drag sheet replaced by a mock, then takes the fields and the
 * save function out of the arguments the mock received. The cases check which fields a save
 * writes, how typed heights are read, and that a refusal by the service comes back as a rejected
 * save.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 说着的话 } from '../../../../tests/notices';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import type { 用户档案 } from '../data/profiles';
import { type 当前用户, 设置当前用户 } from '../session/current-user';
import { 打开身体数据编辑 } from './body-data';

/**
 * `vi.mock` is lifted above ordinary declarations, so the mock it uses has to be created in
 * `vi.hoisted`.
 */
const 面板 = vi.hoisted(() => vi.fn());
vi.mock('../kit/sheets/drag-sheet', () => ({ 打开拖动面板: 面板 }));

afterEach(() => {
  vi.restoreAllMocks();
  API管理器.清除token();
});

const 存着的 = { gender: 'male', birthday: '1990-05-06', height: 180, weight: 75, activityLevel: 'light' };
/**
 * Stands for a form opened with weight 70 while the service already holds 75.
 */
const 旧副本 = { ...存着的, weight: 70 };
const 空的 = { gender: undefined, birthday: undefined, height: undefined, weight: undefined };

/** 打开表单，改几栏，按保存；答写下的字段。 */
async function 改(
  打开时的: object | null,
  服务上的: JSON对象[],
  填: (栏们: { 输入们: HTMLInputElement[]; 活动量: HTMLSelectElement }) => void,
) {
  设置当前用户({ id: '甲' } as 当前用户);
  // Reads return the given rows and any other operation reports one update. The last call is later
  // taken to be the write.
  const 请求 = vi.spyOn(API管理器, '请求postJson').mockImplementation(async (...[, 体]) => {
    const data: JSON对象 = (体 as JSON对象).operation === 'get' ? { data: 服务上的 } : { data: [], updated: 1 };
    return { status: 'success', data };
  });
  打开身体数据编辑(document.body, 打开时的 as 用户档案 | null, () => undefined);
  const 参数们 = 面板.mock.lastCall ?? [];
  const 找 = <元素 extends Element>(选择器: string) =>
    参数们.flatMap((参数) => (参数 instanceof HTMLElement ? [...参数.querySelectorAll<元素>(选择器)] : []));
  // Activity is the last of the three selects, after gender and birth year.
  填({ 输入们: 找('input'), 活动量: 找<HTMLSelectElement>('select').at(-1) as HTMLSelectElement });
  // Save is the last function among the sheet's arguments.
  await 参数们.findLast((参数) => typeof 参数 === 'function')();
  const [, 体] = 请求.mock.lastCall ?? [];
  return (体 as JSON对象).data;
}

// In the second row the weight was not touched, so it must come out undefined and the service
// keeps 75. In the third there is no profile, so the preset gender is written and the empty height
// and weight become null.
test.each<[string, Partial<用户档案> | null, JSON对象[], object]>([
  ['打开时没读到档案', null, [{ _id: '甲', ...存着的 }], { ...空的, activityLevel: 'active' }],
  ['开着的时候别处改了体重', 旧副本, [{ _id: '甲', ...存着的 }], { ...空的, activityLevel: 'active' }],
  ['真的还没有档案', null, [], { _id: '甲', gender: 'female', height: null, weight: null, activityLevel: 'active' }],
])('%s：只改了活动量，就只写它和空着的', async (_情形, 打开时的, 服务上的, 写下的) => {
  const 写了 = await 改(打开时的, 服务上的, ({ 活动量 }) => {
    活动量.value = 'active';
  });
  expect(写了).toMatchObject(写下的);
});

test.each<[string, number | null | string]>([
  ['168', 168],
  ['168cm', 168],
  [' 168.26 厘米', 168.3],
  ['１６８', 168],
  ['168,5', 168.5],
  ['', null],
  ['1.68', '100 to 230'],
  ['1.68m', '100 to 230'],
  ['两百', '100 to 230'],
  ['168kg', '100 to 230'],
  ['5尺5', '100 to 230'],
])('身高写成“%s”：%s', async (文字, 结果) => {
  const 写了 = 改(存着的, [{ _id: '甲', ...存着的 }], ({ 输入们: [身高] }) => {
    if (身高) 身高.value = 文字;
  });
  if (typeof 结果 === 'string') await expect(写了).rejects.toThrow(结果);
  else await expect(写了).resolves.toMatchObject({ height: 结果 });
});

test('服务不收：由面板来说，这里不先说一遍', async () => {
  设置当前用户({ id: '甲' } as 当前用户);
  vi.spyOn(API管理器, '请求postJson').mockResolvedValue({ status: 'fail', data: '不行' });
  打开身体数据编辑(document.body, null, () => undefined);
  const 保存 = 面板.mock.lastCall?.findLast((参数) => typeof 参数 === 'function');
  await expect(保存()).rejects.toThrow('不行');
  expect(说着的话()).toBe('');
});
