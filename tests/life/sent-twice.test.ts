import { expect, test } from 'vitest';
import { 准备替身 } from '../../dev/remote/test-remote';
import { 打开浏览器 } from '../browser.ts';

const 替身 = 准备替身();

test('一个字节也没答就断了，浏览器自己把请求再送一遍：水只记一杯，装饰只买一件，说的也是成了', async () => {
  const 页 = await (await 打开浏览器()).newPage();
  // 和服务同一个来源，中间没有别的服务器替它重连。
  await 页.goto(`${替身.来源()}/api/dev/`);
  const { token } = await 替身.发('dev/seeds', { seed: 'mid-plan' });
  const 问 = (路径: string, 正文: object = {}) => 替身.发(`project/vorbel/${路径}`, 正文, token);
  const 在浏览器里问 = (路径: string, 正文: object) =>
    页.evaluate(
      ([路径, body, 令牌]) =>
        fetch(`/api/project/vorbel/${路径}`, {
          method: 'POST',
          headers: { 'Content-Type': 'application/json', authorization: `Bearer ${令牌}` },
          body,
        }).then((回答) => 回答.json()),
      [路径, JSON.stringify(正文), token] as const,
    );
  // Price and balance before the purchase, for the sum at the end.
  const { shop, coins } = await 问('pet/state');
  for (const [路径, 正文] of [
    ['pet/water/add', { amountMl: 250, operationId: '这台.1' }],
    ['pet/shop/buy', { itemId: shop[0].id, operationId: '这台.2' }],
  ] as const) {
    // 先问一句，后面那次用的就是开着的连接。
    await 在浏览器里问('pet/state', {});
    // Both sendings carry the same operationId, which lets the server recognise the second as a
    // repeat.
    await 替身.发('dev/rules', { path: 路径, fault: 'sent-twice', times: 1 });
    expect(await 在浏览器里问(路径, 正文)).toMatchObject({ status: 'success' });
  }
  const 现在 = await 问('pet/state');
  // Charged twice, the balance would be lower by two prices; counted twice, the water list would
  // hold 2.
  expect([现在.water.length, 现在.coins.balance]).toEqual([1, coins.balance - shop[0].price]);
});
