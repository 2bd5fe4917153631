/*
 * Checks that photos reach the right meal of the right account exactly once when the network fails
 * between storing and adding them. Both tests replace the request layer with a fake service, break
 * the connection with 断网, then drain the queue by hand and inspect the records.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 加入餐照, 改餐照, 餐照箱 } from './photo-list';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

let 各人的餐照: Record<string, JSON对象[]>;
const 刷新 = vi.fn(async () => undefined);
const 这一餐 = { 日期: '2026-03-04', 餐次: 'lunch', 还是这个人: () => true, 刷新 } as const;

beforeEach(() => {
  重来();
  登录('甲');
  各人的餐照 = { 甲: [], 乙: [] };
  // Each account has at most one record here, and any operation but a read merges its data into
  // that record, so a photo list sent later replaces the earlier one.
  世界.路径表.set('database', ({ operation, data }, 谁) => {
    const 这个人的 = 各人的餐照[谁 ?? ''] ?? [];
    if (operation !== 'get') 这个人的[0] = { _id: 'm', ...这个人的[0], ...(data as JSON对象) };
    return 成功({ data: 这个人的, updated: 1 });
  });
});

test('照片存下了，写进这一餐时断了网：重新打开以后写进去，只写一遍，也不写给后来登录的人', async () => {
  世界.断网 = true;
  await 加入餐照(这一餐, '甲', ['/a.jpg']);
  世界.断网 = false;
  登录('乙');
  await 餐照箱.送出排着的('乙');
  // With 还是这个人 false the photo is only queued for 甲, although 乙 is logged in.
  await 加入餐照({ ...这一餐, 还是这个人: () => false }, '甲', ['/b.jpg']);
  expect(各人的餐照).toEqual({ 甲: [], 乙: [] });
  登录('甲');
  // The second pass would expose an entry that stayed queued after delivery.
  for (let 次 = 1; 次 <= 2; 次 += 1) await 餐照箱.送出排着的('甲');
  expect(各人的餐照).toMatchObject({ 甲: [{ photos: ['/a.jpg', '/b.jpg'] }], 乙: [] });
});

test.each(['这里', '别处'])('没听到回答的那张其实加上了，人又在%s删掉它：不会再回来', async (哪里) => {
  const [甲, 乙] = ['photo1', 'photo2'].map((id) => `/api/project/vorbel/file/${id}.jpg`) as [string, string];
  const 删掉的: string[] = [];
  世界.路径表.set('file/delete', ({ id }) => {
    删掉的.push(`${id}`);
    return 成功({});
  });
  // A deleted file answers 404 and the others 200, which is how the resend learns which photos are
  // gone.
  vi.stubGlobal(
    'fetch',
    async (地址: string) => new Response('', { status: 删掉的.some((id) => 地址.includes(`/${id}.`)) ? 404 : 200 }),
  );
  世界.断网 = true;
  await 加入餐照(这一餐, '甲', [甲, 乙]);
  世界.断网 = false;
  各人的餐照.甲 = [{ _id: 'm', date: 这一餐.日期, meal: 'lunch', photos: 哪里 === '这里' ? [甲, 乙] : [乙] }];
  if (哪里 === '这里') await 改餐照(这一餐, (照片们) => 照片们.filter((地址) => 地址 !== 甲));
  else 删掉的.push('photo1');
  // Polled because the file deletion is not awaited by the call above.
  await expect.poll(() => 删掉的).toEqual(['photo1']);
  await 餐照箱.送出排着的('甲');
  expect(各人的餐照.甲).toMatchObject([{ photos: [乙] }]);
  vi.unstubAllGlobals();
});
