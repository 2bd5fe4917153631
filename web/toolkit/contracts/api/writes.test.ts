/*
 * Checks that project and user contracts which cannot simply be asked again are either exercised
 * by a bad-days test or excused with a reason. It reads those tests as plain text, collects the
 * quoted names, and compares what is left over with the excuse list. The match is exact, so an
 * excuse that is no longer needed fails too.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { 读出契约们 } from '../../../../tests/all-contracts';

/** 不能照样再问一次，却没有在坏日子里走过：为什么可以。 */
const 不必走的: Record<string, string> = {
  使用记录契约: '同一通电话只留一条',
  埋点契约: '同一个事件只留一条',
  上传图片契约: '多存的那份没有记录在用',
  餐照识别契约: '多存的那份没有记录在用',
  装备识别契约: '多存的那份没有记录在用',
  食物服务契约: '什么也不存',
  提取聊天记忆契约: '没听到就留到下次打开聊天时再整理',
  执行通话动作契约: '没听到就说也许做了，不再做一遍：companion/call/call.browser.test.ts',
  肤质分析契约: '什么也不存',
  生成说明书契约: '没听到就看它在不在写：protocol/generation/service.test.ts',
  采纳说明书契约: '没听到就等着看计划：protocol/generation/service.test.ts',
  生成协议契约: '没听到就等着看计划：protocol/generation/service.test.ts',
  改判决契约: '没听到就看说明书：protocol/generation/service.test.ts',
  删约定契约: '没听到就看说明书：protocol/generation/service.test.ts',
  开始通话契约: '没听到就按房间停掉：tests/call/call.test.ts',
  通知智能体契约: '只是告诉它一声',
  模拟通话回传契约: '只有替身里的通话用它',
  模拟通话事件契约: '只是读',
};

test('做两遍和做一遍不一样的，丢了回答、迟到、别处先写、换人，都走过一遍', async () => {
  const 行们 = readdirSync('web/app', { recursive: true, encoding: 'utf8' })
    .filter((名) => 名.endsWith('bad-days.test.ts'))
    .map((名) => readFileSync(`web/app/${名}`, 'utf8'));
  // `问('…')` 是直接问替身，不是那一行要走的；没写名字的走的是文档库。
  const 写明的 = 行们.flatMap((文) => [...文.matchAll(/(?<!问\()'([\w/-]+)'/g)].map(([, 名]) => 名));
  const 走过的 = new Set([...写明的, 'database']);
  // Without a 函数名, any tail of the path counts as its name: /api/user/a/b is covered by
  // 'user/a/b', 'a/b' or just 'b'.
  const 没走的 = (await 读出契约们()).flatMap(([名, { 路径, 函数名, 身份, 推送, 可重问, 办一次 }]) => {
    if (身份 || 推送 || (可重问 === true && !办一次) || !/^\/api\/(project|user)\//.test(路径)) return [];
    const 叫法们 = 函数名 ? [函数名] : 路径.split('/').map((_段, 序, 段们) => 段们.slice(序).join('/'));
    return 叫法们.some((叫法) => 走过的.has(叫法)) ? [] : 名;
  });
  expect(没走的.toSorted()).toEqual(Object.keys(不必走的).toSorted());
});
