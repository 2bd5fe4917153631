/*
 * Checks the pre-generation report against a fake database, mainly when a written guide counts as
 * stale. The shared variables for profile, shelf and guides are refilled before each test, so a
 * test changes them and simply asks again. The first read of a guide sets the baseline that later
 * reads compare with, which makes the order of reads and changes part of what is tested.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { type 当前用户, 设置当前用户 } from '../../shell/session/current-user';
import { 读取生成预检 } from './precheck';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/overlay/toast', () => ({ 成功提示: () => undefined, 警告提示: () => undefined }));
vi.mock('./guide-task', () => ({ 说明书生成: { 当前任务: null }, 确保说明书生成订阅: async () => undefined }));

const 一件 = (id: string, 其余: object = {}) => ({ id, name: id, type: 'skincare', ingredients: ['水'], ...其余 });
let 档案: JSON对象;
let 架上: object[];
let 说明书们: object[];

beforeEach(() => {
  重来();
  登录('甲');
  设置当前用户({ id: '甲' } as 当前用户);
  档案 = {
    ...{ _id: '甲', nickname: '豆', gender: 'male', birthday: '1999-01-01', baumannType: 'OSNT' },
    ...{ onboardTasks: { info: true }, skinConcerns: ['痘痘', '泛红'], ...安全(false, 1) },
  };
  架上 = [一件('凝胶'), 一件('鱼油', { type: 'supplement' })];
  写好({});
  // The collections are built inside the handler, so a variable that a test reassigns, as 架上 is
  // below, is seen by the next read.
  世界.路径表.set('database', ({ collection }) => {
    const 文档们 = { user_profiles: [档案], user_assets: [{ _id: '架', assets: 架上 }], user_weekly_reports: 说明书们 };
    return 成功({ data: 文档们[collection as keyof typeof 文档们] as JSON对象[] });
  });
});

test.each<[string, () => unknown, object]>([
  ['什么也没变', () => undefined, { stale: false }],
  ['只改了昵称，又确认了一遍安全', () => Object.assign(档案, { nickname: '乙' }, 安全(false, 9)), { stale: false }],
  [
    '服务换了先后，空着的写法也换了',
    () => {
      // Empty values are dropped and the rest sorted before the number is taken, so neither the
      // blank allergies nor the swapped concerns may change it.
      Object.assign(档案, { allergies: '', skinConcerns: ['泛红', '痘痘'] });
      Object.assign(档案, {
        onboardingStages: { safetyScreen: { confirmedAt: 9, severeLesion: false, acneMedication: false } },
      });
      架上.reverse();
    },
    { stale: false },
  ],
  ['又测了一次肤质', () => Object.assign(档案, { baumannType: 'DRNT' }), { stale: true, staleReason: 'other' }],
  ['说了有破溃', () => Object.assign(档案, 安全(true, 9)), { stale: true, staleReason: 'other' }],
  [
    '换了成分表',
    () => Object.assign(架上, [一件('凝胶', { ingredients: ['视黄醇'] })]),
    { staleReason: 'other', stale: true },
  ],
  [
    '加了一件',
    () => 架上.push(一件('面霜')),
    { stale: true, staleReason: 'gear', addedGear: ['面霜'], removedGear: [] },
  ],
  ['加的没有成分表', () => 架上.push(一件('面霜', { ingredients: [] })), { stale: false }],
  [
    '用完了一件',
    () => Object.assign(架上, [一件('凝胶', { status: 'used_up' })]),
    { stale: true, removedGear: ['凝胶'] },
  ],
])('写好了说明书，%s：草稿旧没旧', async (_, 变, 该是) => {
  // This read stores the number for the guide; without it the read after 变 would be the first
  // sight, and a changed skin type would go unnoticed.
  expect((await 读取生成预检()).draft).toMatchObject({ reportId: '周', stale: false });
  变();
  expect((await 读取生成预检()).draft).toMatchObject(该是);
  // 重写的一份从头比起，也许还在同一份报告里。
  架上 = [一件('凝胶')];
  // 10 is later than the confirmedAt of 9 in the rows above, so a yes about broken skin no longer
  // ages this guide.
  写好({ createdAt: 10 });
  expect((await 读取生成预检()).draft).toMatchObject({ stale: false });
});

test.each([
  ['平常的一份，写好以后才说的', { createdAt: 8 }, true],
  ['基础的一份，知道', { createdAt: 8, mode: 'basic' }, false],
  ['平常的一份，后来写的：已经改了口', { createdAt: 10 }, false],
])('别处说了有破溃，这台才头一回见到说明书，%s：旧没旧', async (_, 哪份, stale) => {
  写好(哪份);
  // The answer is in place before the first read, so the stored number cannot reveal it; the
  // result rests on 最后说的 and the guide's mode.
  Object.assign(档案, 安全(true, 9));
  expect((await 读取生成预检()).draft).toMatchObject({ stale });
});

test('刚来的人：缺资料，什么也没有', async () => {
  [档案, 架上, 说明书们] = [{ _id: '甲' }, [一件('认着的', { status: 'recognizing' })], []];
  expect(await 读取生成预检()).toMatchObject({
    ...{ needsOnboarding: true, firstGenerationDone: false, draft: null, activeSkincare: 0, pendingAssets: 1 },
  });
});

function 写好(哪份: object) {
  // 鱼油 gets no verdict, yet it is not reported as added because that check looks at skincare
  // alone.
  const assetVerdicts = [{ assetId: '凝胶', name: '凝胶', role: '功效', verdict: '减频' }];
  说明书们 = [{ _id: '周', prescription: { ...老样子的说明书, assetVerdicts, ...哪份 } }];
}

function 安全(severeLesion: boolean, confirmedAt: number) {
  return { onboardingStages: { safetyScreen: { pregnancy: null, severeLesion, confirmedAt } } };
}
