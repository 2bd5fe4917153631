/*
 * Runs 收走没用的照片 with an old and a new photo link and checks which ids get deleted, depending on how
 * the write ended and what the record now shows. A null and a foreign address are passed along to
 * show that they are ignored.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 接口请求错误, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 收走没用的照片 } from './uploads';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 链接 = (id: string) => `/api/project/vorbel/file/${id}.jpg`;
const 读不到 = new 网络请求错误('断了');

beforeEach(() => {
  重来();
  登录('我');
});

test.each<[string, unknown, unknown, string[]]>([
  ['换好了，收走换下的', undefined, { photo: 链接('new') }, ['old']],
  ['服务不收，收走新的', new 接口请求错误('不行'), { photo: 链接('old') }, ['new']],
  ['没等到回答，它也许还在路上', 读不到, { photo: 链接('old') }, []],
  ['看不到记录', undefined, 读不到, []],
])('%s', async (_说明, 没成, 记录, 删掉) => {
  const 删了: unknown[] = [];
  世界.路径表.set('file/delete', ({ id }) => {
    删了.push(id);
    return 成功({});
  });
  const 看 = async () => {
    if (记录 instanceof Error) throw 记录;
    return 记录;
  };
  // An undefined 没成 means the write succeeded; an error makes it reject with exactly that error.
  const 写 = 没成 ? Promise.reject(没成) : Promise.resolve();
  await 收走没用的照片([链接('old'), null, 'https://别处/图.jpg', 链接('new')], 看, 写);
  expect(删了).toEqual(删掉);
});
