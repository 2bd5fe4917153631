/*
 * Checks that adding a memory copes with lost answers and refusals. The fake service keeps
 * contents in `存着`, and `丢回答` drops answers after the work is done, so an entry can be stored
 * although the caller hears nothing.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 删除记忆条目, 手动添加记忆 } from './memories';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 记 = () => 手动添加记忆('爱喝茶', '偏好', []);
let 存着: string[];

beforeEach(() => {
  重来();
  登录('甲');
  存着 = [];
  // There is room for two, so a third add is refused.
  世界.路径表.set('memory/add', ({ content }) =>
    存着.length < 2 ? 成功({ 条数: 存着.push(String(content)) }) : 拒绝('满了'),
  );
  // 服务只答应给编号和内容；时刻也可以是毫秒。
  const 写下 = (content: string, 序: number) => ({ _id: String(序), content, createdAt: 序 });
  世界.路径表.set('memory/list', () => 成功({ memories: 存着.map(写下) }));
  世界.路径表.set('memory/delete', () => 成功({ 删了: 存着.pop() ?? null }));
});

test('没听到回答：看得到就是成了；也看不到，再按一次还是那一条；删掉以后再记，是新的一条', async () => {
  世界.丢回答 = 1;
  await 记();
  expect(存着).toEqual(['爱喝茶']);
  // Three lost answers defeat the look as well: the call fails though the entry is stored, and the
  // repeat must find it.
  世界.丢回答 = 3;
  await expect(手动添加记忆('怕晒', '困扰', [])).rejects.toThrow();
  await 手动添加记忆('怕晒', '困扰', []);
  expect(存着).toEqual(['爱喝茶', '怕晒']);
  世界.丢回答 = 3;
  存着.pop();
  await expect(手动添加记忆('怕晒', '困扰', [])).rejects.toThrow();
  // With the entry deleted, the next look finds nothing and it is added anew.
  await 删除记忆条目('怕晒');
  await 手动添加记忆('怕晒', '困扰', []);
  expect(存着).toEqual(['爱喝茶', '怕晒']);
});

test('服务不收的，腾出地方以后再记就收', async () => {
  存着 = ['一', '二'];
  await expect(记()).rejects.toThrow('满了');
  存着.pop();
  await 记();
  expect(存着).toEqual(['一', '爱喝茶']);
});
