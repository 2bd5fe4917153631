/*
 * Exercises the variant that answers API calls inside the browser from a SQLite worker. Its data
 * has to survive reloads, two tabs writing at once, killed workers, a crash, and full or cleared
 * storage. Tabs opened in one browser context share that storage, so a second tab can check what
 * the first one left behind. Writes and reads go through globals on the page, so the functions
 * passed to evaluate carry only serialisable arguments.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 准备旅程 } from '../journey.ts';
import { 打开标签页 } from '../local-tab.ts';

const 旅程 = 准备旅程('local');

const 记一条 = (页: Page, documentId: string, content = '好') =>
  页.evaluate(
    ([documentId, content]) =>
      window.问('database', { operation: 'set', collection: 'user_feedback', documentId, data: { content } }),
    [documentId, content],
  );

async function 读全部<文档 = { _id: string }>(页: Page, collection = 'user_feedback'): Promise<文档[]> {
  // A limit of 1000 leaves room for the 200 rows of the two-tab test, so its count is not cut
  // short.
  const 正文 = { operation: 'get', collection, limit: 1000 };
  return 页.evaluate(async (正文) => (await window.要('database', 正文)).data as never, 正文);
}

const 编号们 = async (页: Page) => (await 读全部(页)).map(({ _id }) => _id);

test('在登录页注册、登录，重新载入后还登录着；没有一个请求出了页面', async () => {
  const 页 = await 旅程.打开('/login.html?redirect=/worker-assets/local-sqlite-worker.js');
  const 出去的: string[] = [];
  // Listening on the context also catches requests from the tab opened later for the same person.
  // The list must still be empty at the end.
  页.context().on('request', (请求) => 请求.url().includes('/api/') && 出去的.push(请求.url()));
  await 页.getByRole('button', { name: '注册新账号' }).click();
  await 页.locator('input[autocomplete=username]').fill('小豆的账号');
  const 密码框们 = 页.locator('input[autocomplete=new-password]');
  for (const 序 of [0, 1]) await 密码框们.nth(序).fill('six-or-more');
  await 密码框们.last().press('Enter');
  await 页.waitForURL(({ pathname }) => pathname.startsWith('/worker-assets/'));
  const 存储 = await 页.evaluate(() => Object.entries(localStorage));
  const authorization = `Bearer ${存储.find(([键]) => 键.endsWith('-api-token'))?.[1]}`;
  await 页.close();

  const 再来 = await 打开标签页(页.context());
  // The reload drops what the tab held in memory, so the account in the answer below must come
  // from storage.
  await 再来.reload();
  const 回答 = await 再来.evaluate(
    (头们): Promise<unknown> => window.本地路.请求纯前端接口('/api/user/get-user-info', 头们, 'POST', '{}'),
    { authorization },
  );
  expect(回答).toMatchObject({ status: 'success', data: { name: '小豆的账号', is_admin: false } });
  expect(出去的).toEqual([]);
});

test('两个标签页同时第一次打开，各写 100 次：200 行，计数和标记也不互相盖掉', async () => {
  const 人 = await 旅程.新的人();
  const 两页 = await Promise.all([打开标签页(人), 打开标签页(人)]);
  // The profile row is made once, before the tabs start competing, so both increment the same
  // document.
  await 两页[0].evaluate(
    async () => void (await window.要('database', { operation: 'add', collection: 'user_profiles' })),
  );
  // This function is sent to the pages as text: it can use its argument and the page's globals,
  // but nothing from the test's scope.
  const 写 = async (标记: string) => {
    const 文档 = (正文: object) => window.要('database', 正文);
    for (let 序 = 0; 序 < 100; 序++) {
      await 文档({ operation: 'add', collection: 'user_feedback', data: { content: `${标记} ${序}` } });
      // Passes for 0, 5, … 95, so each tab adds 20 increments and the shared counter must end at
      // 40. A lost update would leave it lower.
      if (序 % 5) continue;
      const data = { profileVersion: { operator: 'increment', amount: 1 } };
      await 文档({ operation: 'update', collection: 'user_profiles', data });
      await window.要('me/tutorials', { seen: [标记] });
    }
    await window.要('me/signup-source', { option: 'friend', language: 'zh-CN' });
    await window.要('me/experience-improvement', { enabled: true });
    await window.要('me/time-zone', { timeZone: 'Europe/Paris' });
    // 两页给的不一样，先到的算数。
    const 偏好 = await window.要('me/preferences', { soundEnabled: 标记 === 'home', fillOnly: true });
    return JSON.stringify([偏好, await window.要('me/privacy-policy', { version: '2026-11-24' })]);
  };
  const [甲听到的, 乙听到的] = await Promise.all([两页[0].evaluate(写, 'home'), 两页[1].evaluate(写, 'diet')]);
  // Both tabs must be told the same result, including the soundEnabled value that only one of them
  // asked for.
  expect(甲听到的).toBe(乙听到的);
  for (const 页 of 两页) {
    expect(await 读全部(页)).toHaveLength(200);
    expect(await 读全部(页, 'user_profiles')).toMatchObject([
      { profileVersion: 40, onboardingStages: { tutorialsSeen: { home: true, diet: true } } },
    ]);
  }
});

test('写到一半线程被结束、标签页被关掉：答应过的都在，没有半份的，别的标签页照常', async () => {
  const 人 = await 旅程.新的人();
  const [写的, 看的] = await Promise.all([打开标签页(人), 打开标签页(人)]);
  const 已答应 = await 写的.evaluate(async () => {
    const 已答应: string[] = [];
    const data = { messages: Array.from({ length: 40 }, () => ({ content: '话'.repeat(200) })) };
    const 写一份 = async () => {
      const { id } = await window.要('database', { operation: 'add', collection: 'user_chat_conversations', data });
      // An id is noted only after its answer has arrived. A write cut off midway may or may not
      // have been stored, so the final check asks for at least these ids and tolerates extra rows.
      已答应.push(String(id));
    };
    const 不停地写 = async () => {
      for (;;) await 写一份();
    };
    for (let 轮 = 0; 轮 < 5; 轮++) {
      // One awaited write per round shows that work goes on after the previous kill, before the
      // next endless writer starts.
      await 写一份();
      const 写着 = 不停地写().catch(String);
      await new Promise((完成) => setTimeout(完成, Math.random() * 60));
      // 正好落在两次写入之间的不算，再来。
      let 结局: unknown;
      while (!结局) {
        window.本地路.终止纯前端Worker();
        // The timer resolves to undefined, which keeps the loop going and kills the worker again.
        // Only the writer's rejection, turned into text by catch, ends it.
        结局 = await Promise.race([写着, new Promise((完成) => setTimeout(完成, 5))]);
      }
      if (结局 !== 'Error: 纯前端 Worker 已终止，请重试当前操作') throw 结局;
    }
    await 写一份();
    // Left running on purpose: evaluate returns while writes are still under way, so closing the
    // tab interrupts them.
    void 不停地写().catch(String);
    return 已答应;
  });
  await 写的.close();
  const 会话们 = await 读全部<{ _id: string; messageCount: number }>(看的, 'user_chat_conversations');
  expect(会话们.map(({ _id }) => _id)).toEqual(expect.arrayContaining(已答应));
  // Each conversation was sent with 40 messages, so another count would mean that only part of it
  // was stored.
  expect(会话们.filter(({ messageCount }) => messageCount !== 40)).toEqual([]);
});

test('数据库线程在请求中途崩溃：这个请求失败，紧跟着的那个照常', async () => {
  const 页 = await 打开标签页(await 旅程.新的人());
  const 数据库线程 = 页.workers().find((线程) => 线程.url().endsWith('/local-sqlite-worker.js'));
  // Runs inside the worker. The latest request is kept as text; if it contains 崩溃, the reply is
  // replaced by a reported error, which the page sees as an error of its worker.
  await 数据库线程?.evaluate(() => {
    const 原来的 = self.postMessage;
    let 收到 = '';
    self.addEventListener('message', ({ data }) => {
      收到 = JSON.stringify(data);
    });
    // 那一行已经写进还没提交的事务，回答却再也不来。
    self.postMessage = (回复) => (收到.includes('崩溃') ? self.reportError(new Error('崩溃了')) : 原来的(回复));
  });
  expect(await Promise.all([记一条(页, '甲', '崩溃'), 记一条(页, '乙')])).toMatchObject([
    { status: 'fail', data: '请求无效' },
    { status: 'success' },
  ]);
  // Finding only 乙 shows two things: the uncommitted row was dropped with the worker, and the
  // neighbouring write was not lost along with it.
  expect(await 编号们(页)).toEqual(['乙']);
});

test('存储满了：存不下的明说失败，存过的还在；存储被清除后从头开始', async () => {
  const 人 = await 旅程.新的人();
  const 控制 = await 人.newCDPSession(await 人.newPage());
  const origin = 旅程.站点.地址;
  await 控制.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 2_000_000 });
  const 页 = await 打开标签页(人);
  await 记一条(页, '之前');
  // Each UUID has 122 random bits, about 15 bytes. 150,000 of them hold roughly 2.3 MB even if
  // compressed perfectly, which is over the quota of 2,000,000.
  const 压不小的 = Array.from({ length: 150_000 }, () => crypto.randomUUID()).join();
  expect(await 记一条(页, '太大', 压不小的)).toEqual({ status: 'fail', data: '请求无效' });
  // Without quotaSize the override is lifted, so the next write has room again.
  await 控制.send('Storage.overrideQuotaForOrigin', { origin });
  await 记一条(页, '之后');
  expect(await 编号们(页)).toEqual(['之前', '之后']);

  await 控制.send('Storage.clearDataForOrigin', { origin, storageTypes: 'indexeddb' });
  // The account was in the cleared storage too, so the expected end is "not logged in". catch
  // turns a rejected call into text, which lets the poll try again.
  await expect.poll(() => 记一条(页, '清除后').catch(String)).toEqual({ status: 'fail', data: '未登录' });
});
