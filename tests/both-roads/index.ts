/*
 * Runs one ordered list of checks against whatever client it is given, wrapping that client's
 * request function to record the paths that answered 200. The last test compares that record with
 * the interface list, so it depends on the earlier tests having run.
 */
import { expect, test } from 'vitest';
import { 本地接口列表 } from '../../service/interface';
import { 核对注册和登录, 核对管理 } from './accounts';
import type { 客户端 } from './client';
import { 核对删除, 核对别人碰不到, 核对十个集合, 核对挑选, 核对改写规则, 核对旧副本 } from './documents';
import { 核对打卡和聊天动作, 核对账号接口 } from './me';

/** 按次序跑：后面的用到前面留下的账号和文档。 */
const 各段: [名称: string, 核对: (客户端: 客户端) => Promise<void>][] = [
  ['注册、登录和登录检查', 核对注册和登录],
  ['系统和账号的管理', 核对管理],
  ['十个集合照页面写的样子写进去，读出来一样', 核对十个集合],
  ['别人的文档读不到、改不了、删不掉', 核对别人碰不到],
  ['删掉一份，别的集合不动', 核对删除],
  ['筛选、排序和分页', 核对挑选],
  ['重发、缺项、半途失败都不丢东西', 核对改写规则],
  ['从旧副本再存一次，不丢后来的记录', 核对旧副本],
  ['账号接口', 核对账号接口],
  ['打卡和聊天动作', 核对打卡和聊天动作],
];

/** 同一串请求，在两条路上都要得到同样的回答。 */
export function 走一遍所有接口(路: 客户端): void {
  const 答过的 = new Set<string>();
  const 请求: 客户端['请求'] = async (路径, ...其余) => {
    const 回答 = await 路.请求(路径, ...其余);
    // An interface that no check gets a 200 from makes the last test fail.
    if (回答.状态 === 200) 答过的.add(路径);
    return 回答;
  };
  for (const [名称, 核对] of 各段) test(名称, () => 核对({ ...路, 请求 }), 60_000);

  test('列表里的接口都答过了；没有的路径答 404', async () => {
    expect(答过的).toEqual(new Set(本地接口列表.map((接口) => 接口.获得路径())));
    await expect(请求('/api/project/is-login/', {})).resolves.toEqual({ 状态: 404, 正文: '' });
  });
}
