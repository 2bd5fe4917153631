/*
 * Checks that a memory announced as removed is deleted exactly once, whatever happens in the five
 * seconds when undo is possible. The cases leave the page, sign out, lose the network, restart the
 * app, hold the clock and have the service refuse. A fake clock steps the time, and 送到的 lists who
 * sent which id, so a duplicate or missing request shows up directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 放行, 登录, 重来 } from '../../../../tests/fake-service';
import { 提示没留住 } from '../../shell/kit/toasts/short-toast';
import { 退出登录清理 } from '../../shell/session/session';
import { 记忆删除, 记忆箱 } from './deletions';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../shell/kit/toasts/short-toast', () => ({ 提示没留住: vi.fn() }));
vi.mock('../../shell/native/haptics', () => ({ 失败反馈: () => undefined }));

const 记忆组 = [{ _id: '甲一' }, { _id: '甲二' }];
const 剩下 = (删除: 记忆删除) => 删除.看得见的(记忆组).map(({ _id }) => _id);
const 送到的 = () => 世界.收到的.map(({ 体, 用户id }) => `${用户id} ${体.id}`);
const 再打开 = () => 记忆箱.送出排着的('甲');

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', { body: null });
  vi.mocked(提示没留住).mockClear();
  重来();
  登录('甲');
  世界.路径表.set('memory/delete', () => 成功());
});
afterEach(() => vi.useRealTimers());

// Each row interrupts the wait in its own way, and the shared body then expects one request, an
// empty queue and no failure notice.
test.each<[string, (删除: 记忆删除) => unknown]>([
  ['离开这一页', (删除) => 删除.全部提交()],
  [
    '退出登录',
    (删除) => {
      退出登录清理();
      删除.全部提交();
    },
  ],
  [
    '断了网，后来又连上',
    async (删除) => {
      世界.断网 = true;
      await vi.advanceTimersByTimeAsync(90_000);
      // The second, new instance knows nothing of the first, so it can hide 甲一 only by reading the
      // queue on the device.
      expect([剩下(删除), 剩下(new 记忆删除('甲', () => true))]).toEqual([['甲二'], ['甲二']]);
      世界.断网 = false;
      await 再打开();
    },
  ],
  [
    '关了应用，下次再打开',
    async () => {
      // Dropping the timers kills the old page's clock, and resetting modules gives the import
      // below fresh memory over the same storage, as after a restart.
      vi.clearAllTimers();
      vi.setSystemTime(Date.now() + 90_000);
      vi.resetModules();
      await (await import('./deletions')).记忆箱.送出排着的('甲');
    },
  ],
])('说了“已移除”，五秒内%s：真的删掉', async (_名, 走开) => {
  const 删除 = new 记忆删除('甲', () => true);
  删除.准备删除('甲一');
  expect([剩下(删除), 删除.还在的(记忆组).length, 送到的()]).toEqual([['甲二'], 2, []]);
  await 走开(删除);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([送到的(), 记忆箱.排着的('甲'), 剩下(删除)]).toEqual([['甲 甲一'], [], ['甲二']]);
  expect(提示没留住).not.toHaveBeenCalled();
});

test('撤销只追得回还没送出的；还能撤销的，别的标签页也不送', async () => {
  const 删除 = new 记忆删除('甲', () => true);
  删除.准备删除('甲一');
  await vi.advanceTimersByTimeAsync(4000);
  // The two waits are staggered: at 5 s 甲一 is sent while 甲二 has used just 1 s, so undo brings back
  // 甲二 alone.
  删除.准备删除('甲二');
  vi.resetModules();
  await (await import('./deletions')).记忆箱.送出排着的('甲');
  expect(送到的()).toEqual([]);
  世界.停在 = '回';
  await vi.advanceTimersByTimeAsync(1000);
  删除.撤销();
  expect([删除.提示, 删除.能撤销, 剩下(删除)]).toEqual(['正在删除…', false, ['甲二']]);
  放行();
  await vi.advanceTimersByTimeAsync(10_000);
  expect([送到的(), 记忆箱.排着的('甲')]).toEqual([['甲 甲一'], []]);
});

test('有人停在“撤销”上，五秒就不往下走，别的标签页也等着', async () => {
  let 停着 = true;
  const 删除 = new 记忆删除(
    '甲',
    () => true,
    () => 停着,
  );
  删除.准备删除('甲一');
  await vi.advanceTimersByTimeAsync(30_000);
  vi.resetModules();
  await (await import('./deletions')).记忆箱.送出排着的('甲');
  // Thirty seconds pass while held, yet nothing is sent and undo remains; 5 s after release the
  // request goes out.
  expect([送到的(), 删除.能撤销]).toEqual([[], true]);
  停着 = false;
  await vi.advanceTimersByTimeAsync(5000);
  expect(送到的()).toEqual(['甲 甲一']);
});

test('等着删的在详情里先删了：不再删第二遍', async () => {
  const 删除 = new 记忆删除('甲', () => true);
  删除.准备删除('甲一');
  // Deleting at once also stops the pending clock, so the 6 s that follow send nothing more.
  await 删除.立即删除('甲一');
  await vi.advanceTimersByTimeAsync(6000);
  expect([送到的(), 删除.提示, 记忆箱.排着的('甲'), 剩下(删除)]).toEqual([['甲 甲一'], '', [], ['甲二']]);
});

test('刚移除又记下同样的话：旧的先删掉，新的不会跟着没了', async () => {
  const 删除 = new 记忆删除('甲', () => true);
  const 茶 = { _id: '甲一', content: '爱喝茶' };
  删除.准备删除('甲一');
  // Different words match nothing, so the pending removal is left waiting.
  await 删除.删完同一句('怕晒', [茶]);
  expect(送到的()).toEqual([]);
  await 删除.删完同一句('爱喝茶', [茶]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([送到的(), 删除.看得见的([{ ...茶, _id: '新的' }]).length]).toEqual([['甲 甲一'], 1]);
});

test('服务不肯删：它回来了，人走开了也听得到', async () => {
  世界.路径表.set('memory/delete', () => 拒绝('请求无效'));
  // 变了 answers false, meaning nobody sees the notice in the page, so the failure must go through
  // the toast.
  const 删除 = new 记忆删除('甲', () => false);
  删除.准备删除('甲一');
  await vi.advanceTimersByTimeAsync(5000);
  expect(vi.mocked(提示没留住).mock.calls.flat()).toEqual(['删除失败，记忆已恢复：请求无效']);
  expect([记忆箱.排着的('甲'), 剩下(删除)]).toEqual([[], ['甲一', '甲二']]);
});
