/*
 * Checks that an edit whose answer got lost is confirmed by reading the draft, not by sending the
 * edit again. The fake service applies each change to a draft held in the test, and the database
 * route returns that same draft.
 */
import { expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 创建草稿修改 } from './edits';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

type 修改 = ReturnType<typeof 创建草稿修改>;

// 改判决的头一次断了，请求客户端自己会再问一次。
test.each<[string, (改: 修改) => Promise<unknown>, number]>([
  ['删约定', (改) => 改.删约定('手'), 1],
  ['改判决', (改) => 改.改判决('霜', '暂停'), 2],
])('%s：服务改好了，回答都丢了：草稿里看得到就算成了，不再改一遍', async (_名, 做, 丢几次) => {
  重来();
  登录('甲');
  const 条目 = { assetId: '霜', name: '霜', role: '乳霜', verdict: '主力' };
  let 草稿 = { ...老样子的说明书, agreements: [{ id: '手', text: '不挤痘' }], assetVerdicts: [条目] } as JSON对象;
  let 改了几次 = 0;
  世界.路径表.set('call-function', ({ data }) => {
    改了几次 += 1;
    const { verdict } = data as JSON对象;
    // Only a verdict change carries verdict, so its absence means the agreement is being deleted.
    草稿 = verdict ? { ...草稿, assetVerdicts: [{ ...条目, userOverride: { verdict } }] } : { ...草稿, agreements: [] };
    return 成功({ result: { success: true, prescription: 草稿 } });
  });
  世界.路径表.set('database', () => 成功({ data: [{ _id: '报告', prescription: 草稿 }] }));
  // The number of lost answers equals the number of calls expected below. One extra edit would
  // make the counter exceed it.
  世界.丢回答 = 丢几次;
  expect(await 做(创建草稿修改('报告'))).toMatchObject(草稿);
  expect(改了几次).toBe(丢几次);
});
