import { afterEach, expect, test, vi } from 'vitest';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import type { 用户档案 } from '../data/profiles';
import { type 当前用户, 设置当前用户 } from '../session/current-user';
import { 打开身体数据编辑 } from './body-data';

const 面板 = vi.hoisted(() => vi.fn());
vi.mock('../kit/sheets/drag-sheet', () => ({ 打开拖动面板: 面板 }));

afterEach(() => {
  vi.restoreAllMocks();
  API管理器.清除token();
});

const 存着的 = { gender: 'male', birthday: '1990-05-06', height: 180, weight: 75, activityLevel: 'light' };
const 旧副本 = { ...存着的, weight: 70 };
const 空的 = { gender: undefined, birthday: undefined, height: undefined, weight: undefined };

test.each<[string, Partial<用户档案> | null, JSON对象[], object]>([
  ['打开时没读到档案', null, [{ _id: '甲', ...存着的 }], { ...空的, activityLevel: 'active' }],
  ['开着的时候别处改了体重', 旧副本, [{ _id: '甲', ...存着的 }], { ...空的, activityLevel: 'active' }],
  ['真的还没有档案', null, [], { _id: '甲', gender: 'female', height: null, weight: null, activityLevel: 'active' }],
])('%s：只改了活动量，就只写它和空着的', async (_情形, 打开时的, 服务上的, 写下的) => {
  设置当前用户({ id: '甲' } as 当前用户);
  const 请求 = vi.spyOn(API管理器, '请求postJson').mockImplementation(async (...[, 体]) => {
    const data: JSON对象 = (体 as JSON对象).operation === 'get' ? { data: 服务上的 } : { data: [], updated: 1 };
    return { status: 'success', data };
  });
  打开身体数据编辑(document.body, 打开时的 as 用户档案 | null, () => undefined);
  const 参数们 = 面板.mock.lastCall ?? [];
  const 选择们 = 参数们.flatMap((参数) => (参数 instanceof HTMLElement ? [...参数.querySelectorAll('select')] : []));
  const 活动量 = 选择们.at(-1);
  if (活动量) 活动量.value = 'active';
  await 参数们.findLast((参数) => typeof 参数 === 'function')();
  expect(请求.mock.lastCall?.[1]).toMatchObject({ data: 写下的 });
});
