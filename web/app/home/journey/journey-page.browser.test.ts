import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 旅程列表 } from '../../../toolkit/contracts/api/journey';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 旅程页 } from './journey-page';

vi.mock('../../../toolkit/contracts/settings', async (原样) => ({ ...(await 原样<object>()), 有远端服务: true }));

const 登录 = (谁: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId: 谁 }))}.签名`);
let 列表: 旅程列表;
let 页: 旅程页;
/** 照片传到一半，直到放行。 */
let 放行: () => void;

beforeEach(() => {
  记住当前语言('zh-CN');
  登录('u1');
  列表 = { entries: [], serverTime: 1, timeZone: 'UTC' };
  const 传完 = new Promise<void>((完成) => {
    放行 = 完成;
  });
  const 原来的 = window.fetch.bind(window);
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项: RequestInit = {}) => {
    const 路径 = String(地址).split('/api/project/vorbel/')[1];
    if (路径 === undefined) return 原来的(地址, 选项);
    const 答 = (data: object) => Response.json({ status: 'success', data });
    if (路径 === 'file/upload') {
      await 传完;
      选项.signal?.throwIfAborted();
      return 答({ id: '照片', url: '/照片' });
    }
    const { request } = 路径 === 'journey' ? JSON.parse(String(选项.body)) : {};
    if (request?.operation === 'save') {
      const { milestone, content, photoId } = request;
      列表.entries = [{ milestone, version: 1, content, photoId, photoUrl: null, createdAt: 1 }];
    }
    return 答(路径 === 'journey' ? 列表 : {});
  });
});
afterEach(() => {
  页.remove();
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
  const 画布 = Object.assign(document.createElement('canvas'), { width: 40, height: 40 });
  画布.getContext('2d')?.fillRect(0, 0, 40, 40);
  const 图 = await new Promise<Blob | null>((完成) => 画布.toBlob(完成, 'image/jpeg'));
  const 袋子 = new DataTransfer();
  袋子.items.add(new File([图 as Blob], 'a.jpg', { type: 'image/jpeg' }));
  const 选图 = 找<HTMLInputElement>('input[type="file"]:not([capture])');
  选图.files = 袋子.files;
  选图.dispatchEvent(new Event('change'));
  await expect.poll(() => 找('.has-photo')).not.toBeNull();
  找<HTMLButtonElement>('.journey-foot button').click();
  await new Promise((完成) => setTimeout(完成, 100));
}

test.each([
  ['照样存完', 'u1', '有点累'],
  ['换了人就不存', 'u2', undefined],
])('照片传得慢，按了保存的人先走了：%s', async (_名, 后来是谁, 存下的) => {
  await 写好再按保存();
  页.remove();
  登录(后来是谁);
  放行();
  await new Promise((完成) => setTimeout(完成, 200));
  expect(列表.entries[0]?.content.words).toBe(存下的);
});
