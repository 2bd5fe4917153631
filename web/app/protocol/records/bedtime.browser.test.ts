/*
 * Checks in a real browser which bedtime a new sleep form starts from: the user's last saved one,
 * else the profile's, else 23:00. The toggle and the profile read are mocked, so a test decides
 * whether a save succeeds and when the profile arrives. The remembered time lives in storage
 * between steps, so the order of logins, saves and clears matters.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 清掉存储 } from '../../shell/storage-keys';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import { 取记法 } from './record-forms';
import { 记好了 } from './save-record';

const 存下了 = vi.fn(async () => true);
vi.mock('../check-in/toggle', () => ({ 切换任务: () => 存下了() }));
const 读档案 = vi.fn(async () => ({ bedtime: '00:30' }));
vi.mock('../../shell/data/profiles', () => ({ 读取用户档案: () => 读档案() }));

/**
 * Only the middle part carries data, base64 JSON with the userId; the other two parts are filler.
 */
const 登录 = (userId: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId }))}.签名`);
const 记 = (bedtime: string) => 记好了({} as 打卡场所, {} as 计划的一项, { kind: 'sleep', bedtime, quality: 'ok' });

/** 新的一期，什么也没有记过；只选了睡得怎么样就存。 */
async function 新一期记下的(先做 = () => Promise.resolve()): Promise<unknown> {
  const { 内容, 取值 } = 取记法('sleep').填写(null, () => undefined, []);
  document.body.replaceChildren(...内容);
  document.querySelector<HTMLElement>('section button')?.click();
  await 先做();
  return 取值();
}

test('换了一期、登录过期，睡觉的时间还从他上次记的开始；没存下的、别人的、退出以后的不算，从建档时说的开始', async () => {
  登录('u1');
  await 记('01:00');
  // The save answers false, so 04:00 must not replace 01:00 as the remembered time.
  存下了.mockResolvedValueOnce(false);
  await 记('04:00');
  清掉存储('过期');
  expect(await 新一期记下的()).toMatchObject({ bedtime: '01:00' });
  登录('u2');
  expect(await 新一期记下的()).toMatchObject({ bedtime: '00:30' });
  登录('u1');
  清掉存储('退出');
  expect(await 新一期记下的()).toMatchObject({ bedtime: '00:30' });
});

test('档案晚到了，不动他已经拨好的；没读到就从平常的时间开始', async () => {
  登录('u3');
  const 档案 = 创建待定<{ bedtime: string }>();
  // The first form waits on this pending profile; the second form's read rejects and leaves it at
  // 23:00.
  读档案.mockReturnValueOnce(档案.结果).mockRejectedValueOnce(new Error('断了'));
  const 拨过的 = await 新一期记下的(async () => {
    const 小时 = page.getByRole('spinbutton', { name: 'Bedtime, hour' });
    const 滚轮 = 小时.element();
    // 刚显示出来就算拨好了，档案可能正好这时到。
    const 拨好了 = new Promise<void>((好) => {
      new MutationObserver(() => 滚轮.ariaValueText === '00' && 好()).observe(滚轮, { attributes: true });
    });
    // The observer is already attached, so the change cannot be missed. One step up from 23 is 00,
    // and the wheels no longer show the default when 23:30 arrives.
    滚轮.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp' }));
    await 拨好了;
    档案.完成({ bedtime: '23:30' });
    await 档案.结果;
  });
  expect([拨过的, await 新一期记下的()]).toMatchObject([{ bedtime: '00:00' }, { bedtime: '23:00' }]);
});
