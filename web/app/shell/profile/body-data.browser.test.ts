import { afterEach, expect, test, vi } from 'vitest';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { type 当前用户, 设置当前用户 } from '../session/current-user';
import { 打开身体数据编辑 } from './body-data';

const 面板 = vi.hoisted(() => vi.fn());
vi.mock('../kit/sheets/drag-sheet', () => ({ 打开拖动面板: 面板 }));

afterEach(() => {
  vi.restoreAllMocks();
  API管理器.清除token();
});

test.each([
  [1, ['update']],
  [0, ['update', 'set']],
])('本机没读到档案，服务答 updated: %i：发出 %j，中途换了人也用原来的令牌', async (updated, 应发) => {
  设置当前用户({ id: '甲' } as 当前用户);
  API管理器.设置token('甲的');
  const 请求 = vi.spyOn(API管理器, '请求postJson').mockImplementation(async () => {
    API管理器.设置token('乙的');
    return { status: 'success', data: { data: [], updated } };
  });
  打开身体数据编辑(document.body, null, () => undefined);
  await 面板.mock.lastCall?.findLast((参数) => typeof 参数 === 'function')();
  expect(请求.mock.calls.map(([, 体, 选项]) => [体, 选项])).toMatchObject(
    应发.map((operation) => [{ operation, documentId: '甲' }, { 授权token: '甲的' }]),
  );
});
