/*
 * Measures the service that runs in the browser's own workers: how soon it first answers, how long
 * two kinds of read take, and how much memory check-ins leave behind. One browser context is used
 * throughout, so the first start meets a new database and the later ones meet the data written in
 * between. The order of steps matters for that reason: start, fill, read, check in, close the
 * page, start again.
 */
import type { Browser, BrowserContext, Page } from 'playwright';
import { 打开标签页 } from '../../tests/local-tab.ts';
import type { 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';

/** 从开始打开主页面，到本地的服务第一次回答；每个回答都在控制台里留一条。 */
async function 第一个回答(人: BrowserContext): Promise<number> {
  const 页 = await 人.newPage();
  // The init script runs before the page's code. The ??= keeps the first time, counted from the
  // start of the navigation, and later answers leave it alone.
  await 页.addInitScript('console.groupCollapsed = () => { window.答于 ??= performance.now(); }');
  await 页.goto('/');
  const 毫秒 = await (await 页.waitForFunction(() => (window as { 答于?: number }).答于)).jsonValue();
  await 页.close();
  return Number(毫秒);
}

/** 三年的计划，每周七十项；一年的饮食，每天三样。 */
const 放入记录 = (周数: number, 餐数: number) => `(async () => {
  const 天前 = (天数) => Date.now() - 天数 * 86_400_000;
  const 日期 = (天数) => new Date(天前(天数)).toISOString().slice(0, 10);
  const 存 = (collection, documentId, data) => 要('database', { operation: 'set', collection, documentId, data });
  const days = [0, 1, 2, 3, 4, 5, 6].map((天) =>
    Array.from({ length: 10 }, (_, 序) => ({ id: 天 + '-' + 序, content: '温水洗脸', completed: 序 < 5 })));
  for (let 周 = 0; 周 < ${周数}; 周++) {
    await 存('user_protocols', '第' + 周, { generatedAt: 天前(周 * 7), weeklyProtocol: { startDate: 日期(周 * 7 + 2), days } });
  }
  for (let 序 = 0; 序 < ${餐数}; 序++) {
    await 存('diet_records', '第' + 序, { foodName: '燕麦粥', date: 日期(序 / 3), createdAt: 天前(序 / 3) });
  }
})()`;

async function 读一次的毫秒(页: Page, collection: string, field: string, limit: number, 几次: number): Promise<number> {
  const 正文 = { operation: 'get', collection, orderBy: { field, direction: 'desc' }, limit };
  const 毫秒们 = await 页.evaluate(
    async ([正文, 几次]) => {
      const 毫秒们: number[] = [];
      for (let 次 = 0; 次 < 几次; 次++) {
        const 开始 = performance.now();
        await window.要('database', 正文);
        毫秒们.push(performance.now() - 开始);
      }
      return 毫秒们;
    },
    [正文, 几次] as const,
  );
  return 中位数(毫秒们);
}

const 打卡 = (页: Page, 次数: number) =>
  页.evaluate(async (次数) => {
    // Twenty check-ins make a round: ten tick the items 0-0 to 0-9, the next ten untick them.
    // Whole rounds therefore end with the same ticks, however many are run.
    for (let 序 = 0; 序 < 次数; 序++) {
      await window.要('protocol/toggle', { documentId: '第0', itemId: `0-${序 % 10}`, completed: 序 % 20 < 10 });
    }
  }, 次数);

/** 两个线程收过垃圾之后还占着的字节。 */
async function 线程的内存(浏览器: Browser): Promise<number> {
  const 会话 = await 浏览器.newBrowserCDPSession();
  const 线程们 = (await 会话.send('Target.getTargets')).targetInfos.filter(({ type }) => type === 'worker');
  // With any other number, the sums before and after would not be comparable.
  if (线程们.length !== 2) throw new Error(`应该有两个线程，却有 ${线程们.length} 个`);
  let 字节 = 0;
  let 序号 = 0;
  for (const { targetId } of 线程们) {
    // Without flatten, commands to the worker travel as JSON strings inside Target messages, so
    // replies have to be matched by hand.
    const { sessionId } = await 会话.send('Target.attachToTarget', { targetId, flatten: false });
    const 问线程 = (method: string) =>
      new Promise<{ usedSize: number; backingStorageSize: number }>((完成, 失败) => {
        const id = ++序号;
        // Listeners are not taken off between commands, so each one answers to its own id alone.
        // The number runs on across both workers, so no id comes twice.
        会话.on('Target.receivedMessageFromTarget', ({ message }) => {
          const 回答 = JSON.parse(message);
          if (回答.id === id) 完成(回答.result);
        });
        会话.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method }) }).catch(失败);
      });
    await 问线程('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize } = await 问线程('Runtime.getHeapUsage');
    字节 += usedSize + backingStorageSize;
  }
  await 会话.detach();
  return 字节;
}

const 量本地路: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  // 不拦请求的人：一拦，浏览器就不用缓存了。
  const 人 = await 浏览器.newContext({ baseURL: (await 站点('local')).地址 });
  const 头一回 = await 第一个回答(人);

  const 页 = await 打开标签页(人);
  await 页.evaluate(放入记录(多少(156), 多少(1095)));
  const 最新计划 = await 读一次的毫秒(页, 'user_protocols', 'generatedAt', 1, 多少(21));
  const 最近饮食 = await 读一次的毫秒(页, 'diet_records', 'createdAt', 100, 多少(21));
  // A warm-up batch, so that things made once are already in the starting figure and not in the
  // gain.
  await 打卡(页, 多少(100));
  const 之前 = await 线程的内存(浏览器);
  await 打卡(页, 多少(1000));
  const 之后 = await 线程的内存(浏览器);
  await 页.close();

  const 再打开: number[] = [];
  for (let 次 = 0; 次 < 多少(5); 次++) 再打开.push(await 第一个回答(人));
  return [
    { 名称: 'local road: first start to first answer, new database', 数值: 头一回, 单位: 'ms' },
    { 名称: 'local road: start to first answer, three years of data', 数值: 中位数(再打开), 单位: 'ms' },
    { 名称: 'local road: newest of 156 plans', 数值: 最新计划, 单位: 'ms' },
    { 名称: 'local road: last 100 of 1,095 meals', 数值: 最近饮食, 单位: 'ms' },
    {
      名称: 'local road: memory gained by both workers over 1,000 check-ins',
      数值: (之后 - 之前) / 1024,
      单位: 'kB',
      上限: 500,
    },
  ];
};

export default 量本地路;
