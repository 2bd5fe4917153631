/*
 * Runs the journey page, its saving and its photo field in a browser against a small in-memory
 * server. beforeEach replaces fetch: 列表 is the server's state, a save must name the current
 * version, and uploads hang until 放行 is called, which lets a test act while a photo is in flight.
 * The cases cover leaving or switching person during a save, conflicting versions, unreadable
 * photos and choosing between two versions.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 旅程列表 } from '../../../toolkit/contracts/api/journey';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 旅程页 } from './journey-page';
import { 旅程照片字段 } from './photo-field';
import { 默认旅程内容 } from './rules';
import { 旅程存放 } from './saving';
import { 挑一版 } from './version-choice';

// With this flag false the page shows its unavailable view instead of the form.
vi.mock('../../../toolkit/contracts/settings', async (原样) => ({ ...(await 原样<object>()), 有远端服务: true }));

const 登录 = (谁: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId: 谁 }))}.签名`);
let 列表: 旅程列表;
let 页: 旅程页;
/** 照片传到一半，直到放行。 */
let 放行: () => void;
const 在传 = vi.fn();
const 传起来了 = () => expect.poll(() => 在传.mock.calls.length).toBe(1);

beforeEach(() => {
  记住当前语言('zh-CN');
  登录('u1');
  在传.mockClear();
  列表 = { entries: [], serverTime: 1, timeZone: 'UTC' };
  const 传完 = new Promise<void>((完成) => {
    放行 = 完成;
  });
  const 原来的 = window.fetch.bind(window);
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项: RequestInit = {}) => {
    const 路径 = String(地址).split('/api/project/vorbel/')[1]?.replace(/\?.*/, '');
    // Requests outside the project API go to the real fetch, which was bound before stubbing.
    if (路径 === undefined) return 原来的(地址, 选项);
    const 答 = (data: object) => Response.json({ status: 'success', data });
    if (路径 === 'file/upload') {
      在传();
      await 传完;
      // A request aborted during the wait fails here, as it would on a real connection.
      选项.signal?.throwIfAborted();
      return 答({ id: '照片', url: '/照片' });
    }
    const { request } = 路径 === 'journey' ? JSON.parse(String(选项.body)) : {};
    if (request?.operation === 'save') {
      const { milestone, expectedVersion, content, photoId } = request;
      const 别的 = 列表.entries.filter((记录) => 记录.milestone !== milestone);
      // 别的 leaves out the milestone being saved, so the search finds its present entry, and no
      // entry counts as version 0. With version 2 stored and 1 expected the save is refused.
      if ((列表.entries.find((记录) => !别的.includes(记录))?.version ?? 0) !== expectedVersion)
        return Response.json({ status: 'fail', data: '版本旧了' });
      if (photoId === '没了的') return Response.json({ status: 'fail', data: '照片不存在' });
      const 记录 = { milestone, version: expectedVersion + 1, content, photoId, photoUrl: null, createdAt: 1 };
      列表.entries = [...别的, 记录];
    }
    return 答(路径 === 'journey' ? 列表 : {});
  });
});
afterEach(() => {
  页?.remove();
  vi.unstubAllGlobals();
});

const 找 = <元素 extends HTMLElement>(选择器: string) => 页.shadow.querySelector<元素>(选择器) as 元素;

async function 写好再按保存(): Promise<void> {
  const 放开 = () => () => undefined;
  const 导航 = { 有效: () => 页.isConnected, 离开许可: 放开, 恢复内容: 放开, 返回: vi.fn() };
  页 = document.body.appendChild(new 旅程页(导航 as unknown as 页面上下文));
  await expect.poll(() => 找('textarea')).not.toBeNull();
  const 输入 = 找<HTMLTextAreaElement>('textarea');
  输入.value = '有点累';
  输入.dispatchEvent(new Event('input'));
  await 选照片(页.shadow);
  await expect.poll(() => 找('.has-photo')).not.toBeNull();
  找<HTMLButtonElement>('.journey-foot button').click();
  await 传起来了();
}

/**
 * Puts a file into the picker the way a person would. With no 内容 it encodes a real 40×40 JPEG; an
 * empty string is kept by ?? and makes an empty file.
 */
async function 选照片(根: ParentNode, 内容?: string): Promise<void> {
  const 画布 = Object.assign(document.createElement('canvas'), { width: 40, height: 40 });
  画布.getContext('2d')?.fillRect(0, 0, 40, 40);
  const 图 = await new Promise<Blob | null>((完成) => 画布.toBlob(完成, 'image/jpeg'));
  const 袋子 = new DataTransfer();
  袋子.items.add(new File([内容 ?? (图 as Blob)], 'a.jpg', { type: 'image/jpeg' }));
  [...根.querySelectorAll<HTMLElement>('.journey-photo-sources button')].at(-1)?.click();
  const 选图 = document.querySelector('input[type="file"]') as HTMLInputElement;
  选图.files = 袋子.files;
  选图.dispatchEvent(new Event('change'));
}

test.each([
  ['照样存完', 'u1', '有点累'],
  ['换了人就不存', 'u2', undefined],
])('照片传得慢，按了保存的人先走了：%s', async (_名, 后来是谁, 存下的) => {
  await 写好再按保存();
  页.remove();
  登录(后来是谁);
  放行();
  // Expecting undefined would pass at once, so the pause gives an unwanted save time to show up.
  await new Promise((完成) => setTimeout(完成, 200));
  await expect.poll(() => 列表.entries[0]?.content.words).toBe(存下的);
});

test('照片还在传，人已经去写另一站：各存各的照片和版本', async () => {
  const 记录 = { content: { ...默认旅程内容(), words: '以前' }, photoId: null, photoUrl: null, createdAt: 1 };
  列表.entries = [{ ...记录, milestone: 0, version: 3 }];
  const 照片 = new 旅程照片字段(() => undefined);
  const 挑 = vi.fn(async () => null);
  const 存放 = new 旅程存放(照片, 挑);
  // A copy keeps the store's list apart from the server's, so the store has to learn of changes
  // through responses.
  存放.列表 = structuredClone(列表);
  存放.打开(0);
  await 选照片(照片.元素);
  await expect.poll(() => 照片.元素.querySelector('.has-photo')).not.toBeNull();
  const 起点 = 存放.保存(0, { ...记录.content, words: '起点' });
  await 传起来了();
  // The upload for the starting point is still pending when the other milestone opens and the
  // shared photo field is cleared; the first save must keep its own photo.
  存放.打开(7);
  照片.设置(null, null);
  放行();
  await 起点;
  await 存放.保存(7, { ...记录.content, words: '第七天' });
  expect(挑).not.toHaveBeenCalled();
  expect(列表.entries.map(({ milestone, version, photoId }) => [milestone, version, photoId])).toEqual([
    [0, 4, '照片'],
    [7, 1, null],
  ]);
});

test.each([
  ['别处改过：让人挑，挑了自己的就存得上', 2, null, 1, 3],
  ['别处没改过：说出真的原因', 1, '没了的', 0, 1],
])('服务不收，用什么话说都先去看；%s', async (_, version, photoId, 挑几次, 存成) => {
  const 记录 = { milestone: 0, content: { ...默认旅程内容(), words: '以前' }, photoUrl: null, createdAt: 1 } as const;
  列表.entries = [{ ...记录, photoId, version: 1 }];
  const 照片 = new 旅程照片字段(() => undefined);
  const 挑 = vi.fn(async () => '我的' as const);
  const 存放 = new 旅程存放(照片, 挑);
  存放.列表 = structuredClone(列表);
  存放.打开(0);
  照片.设置(photoId, null);
  // In the first case the server moves to version 2 while the store holds 1, so the save is
  // refused, the choice is asked for, and the retry stores 3. In the second the versions agree, so
  // the photo's own error comes out and version 1 stays.
  列表.entries = [{ ...记录, photoId, version, content: { ...记录.content, words: '别处的' } }];
  const 结果 = await 存放.保存(0, { ...记录.content, words: '我的' }).catch(({ 错误码 }) => 错误码);
  expect([结果, 挑.mock.calls.length, 列表.entries[0]?.version]).toEqual([photoId && '照片不存在', 挑几次, 存成]);
});

test.each([
  ['', '照片为空，请重新选择'],
  ['不是照片', '无法读取照片，请选择 JPG、PNG 或可预览的照片'],
])('用不了的照片（%j）说出原因', async (内容, 原因) => {
  const 照片 = new 旅程照片字段(vi.fn());
  await 选照片(照片.元素, 内容);
  await expect.poll(() => 照片.元素.querySelector('[role="status"]')?.textContent).toBe(原因);
  expect(照片.有照片()).toBe(false);
});

test.each([true, false])('两台设备写了同一站，写的还在（%s）才可以先不挑', async (写的还在) => {
  const 宿主 = document.body.appendChild(document.createElement('div'));
  const 根 = 宿主.attachShadow({ mode: 'open' });
  const 一版 = (words: string) => ({ content: { ...默认旅程内容(), words }, photoId: null });
  const 答了 = 挑一版(根, 一版('那边'), 一版('这边'), () => 写的还在);
  // Tapping the handle tries to dismiss the sheet: that answers null while the writing still
  // exists, otherwise an explicit choice is needed.
  根.querySelector<HTMLElement>('[data-sheet-handle]')?.click();
  if (!写的还在) 根.querySelector<HTMLElement>('.kit-primary')?.click();
  expect(await 答了).toBe(写的还在 ? null : '我的');
  宿主.remove();
});
