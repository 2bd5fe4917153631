/*
 * Checks which stored safety answers still count for generating, and what is left of them after
 * the profile's gender changes. Small builders make a profile whose answers were confirmed some
 * hours ago; the first cases pass it straight to 作数的安全, while the last one keeps the profile in a
 * fake database and rewrites it through 改写用户档案. The fake service is shared state, so it is reset
 * and 甲 logged in before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 改写用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期, 登记业务日期锚点 } from '../../shell/session/business-day';
import { 作数的安全, 最后说的 } from './safety-rule';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 小时 = 3_600_000;
const 四题 = { acneMedication: false, activeCondition: false, recentProcedure: false, severeLesion: false };
const 五题 = { pregnancy: false, ...四题 };
const 人 = (gender: string, safetyScreen?: object) =>
  ({ _id: '甲', gender, onboardingStages: { featureGuide: true, safetyScreen } }) as unknown as 用户档案;
const 几小时前 = (时: number, 答案: object = 五题) => ({ ...答案, confirmedAt: Date.now() - 时 * 小时 });

beforeEach(() => {
  重来();
  登录('甲');
});

test.each<[string, string, object | undefined, boolean]>([
  ['刚答过', 'female', 几小时前(0.1), true],
  ['昨天答的，还没满一天', 'female', 几小时前(23), true],
  ['时刻写成了文字', 'female', { ...五题, confirmedAt: new Date().toISOString() }, true],
  ['隔了一天', 'female', 几小时前(25), false],
  ['从没答过', 'female', undefined, false],
  ['男性不问怀孕', 'male', 几小时前(1, 四题), true],
  ['答的时候是男性，怀孕没有问过', 'female', 几小时前(1, 四题), false],
])('%s（%s）：能不能照它生成', (_, 性别, 安全, 能) => {
  expect(作数的安全('甲', 人(性别, 安全)) !== null).toBe(能);
});

test('设备的钟慢了三天：照服务的日期算', () => {
  const 服务 = Date.now() + 72 * 小时;
  // The anchor tells the app the service's date. The second answer below lies 71 hours ahead of
  // the device clock, so it counts only once the three lost days are added back.
  登记业务日期锚点(取用户业务日期(服务));
  expect(作数的安全('甲', 人('female', { ...五题, confirmedAt: 服务 - 25 * 小时 }))).toBeNull();
  expect(作数的安全('甲', 人('female', { ...五题, confirmedAt: 服务 - 小时 }))).not.toBeNull();
});

test('性别改对以后，替他填的“没有怀孕”不留着；别的回答和记号都在', async () => {
  let 档案: JSON对象 = JSON.parse(JSON.stringify(人('male', 几小时前(1))));
  // The update merges only top-level fields: a write carrying onboardingStages replaces that whole
  // object, so the writer has to send featureGuide along with it.
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 成功({ data: [档案] });
    档案 = { ...档案, ...(data as JSON对象) };
    return 成功({ updated: 1 });
  });
  const 上次的 = () => 最后说的('甲', 档案 as never).答案;
  expect(上次的()).toEqual(四题);
  await 改写用户档案('甲', () => ({ gender: 'female' }));
  expect(档案).toMatchObject({ gender: 'female', onboardingStages: { featureGuide: true } });
  expect(上次的()).toEqual(四题);
  // 怀着孩子的人把性别按错了又改回来：她自己答的“是”还在。
  档案 = JSON.parse(JSON.stringify(人('female', 几小时前(1, { ...五题, pregnancy: true }))));
  for (const gender of ['male', 'female']) await 改写用户档案('甲', () => ({ gender }));
  expect(上次的()).toMatchObject({ pregnancy: true });
});
