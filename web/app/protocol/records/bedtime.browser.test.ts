import { expect, test, vi } from 'vitest';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 清掉存储 } from '../../shell/storage-keys';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import { 取记法 } from './record-forms';
import { 记好了 } from './save-record';

const 存下了 = vi.fn(async () => true);
vi.mock('../check-in/toggle', () => ({ 切换任务: () => 存下了() }));

const 登录 = (userId: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId }))}.签名`);
const 记 = (bedtime: string) => 记好了({} as 打卡场所, {} as 计划的一项, { kind: 'sleep', bedtime, quality: 'ok' });

/** 新的一期，什么也没有记过；只选了睡得怎么样就存。 */
function 新一期记下的(): unknown {
  const { 内容, 取值 } = 取记法('sleep').填写(null, () => undefined, []);
  document.body.replaceChildren(...内容);
  document.querySelector<HTMLElement>('section button')?.click();
  return 取值();
}

test('换了一期、登录过期，睡觉的时间还从他上次记的开始；没存下的、别人的、退出以后的不算', async () => {
  登录('u1');
  await 记('01:00');
  存下了.mockResolvedValueOnce(false);
  await 记('04:00');
  清掉存储('过期');
  expect(新一期记下的()).toMatchObject({ bedtime: '01:00' });
  登录('u2');
  expect(新一期记下的()).toMatchObject({ bedtime: '23:00' });
  登录('u1');
  清掉存储('退出');
  expect(新一期记下的()).toMatchObject({ bedtime: '23:00' });
});
