/*
 * Checks whether showing a chat reply gets slower when the conversation is already long. A fresh
 * account and page are prepared for every run, the reply is held back at the network, and timing
 * covers the stretch from its release until the list stops being busy. Runs with 2 and 100 earlier
 * messages alternate, and the ratio of their medians is reported.
 */
import type { Browser } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 发, 同意AI, 放一段对话, 输入框 } from '../../tests/chat/steps.ts';
import type { 站点 } from '../../tests/site.ts';
import type { 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量用时 } from '../yardstick.ts';

/** 回答和保存都在这里扣着，量到的只有打字：脚本、样式、布局和绘制。 */
async function 打一条回复(浏览器: Browser, 站: 站点, 条数: number, 几句: number): Promise<number> {
  const { token } = await 站.账号('mid-plan');
  await 同意AI(站, token);
  await 放一段对话(站, token, '从前说过的话', 条数);
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token })).newPage();
  await 页.goto('/#chat', { waitUntil: 'networkidle' });
  await 输入框(页).waitFor();
  // Resolves when the page's request arrives, with a function that sends the prepared answer. That
  // splits receiving the request from answering it, so sending the question stays outside the
  // timing.
  const 放行 = new Promise<() => Promise<void>>((给) => {
    const result = { status: 'success', conversationId: 'c', attemptId: 'a', actions: [], pendingActions: [] };
    const json = {
      status: 'success',
      data: { result: { ...result, messages: ['今晚先温和洁面，再薄薄涂一层保湿霜，早点睡。'.repeat(几句)] } },
    };
    void 页.route('**/call-function', (路) => 给(() => 路.fulfill({ json })));
  });
  // A handler that does nothing leaves the request pending. It has to be in place before the
  // message is sent.
  await 页.route('**/database', () => undefined);
  await 发(页, '今晚做什么');
  const 回答 = await 放行;
  const 列表 = await 页.locator('.chat-list').elementHandle();
  const { 全部 } = await 量用时(页, async () => {
    // The observer is started before the answer is released and awaited alongside it; installed
    // later, it could miss the moment aria-busy turns false.
    const 打完 = 列表?.evaluate(
      (元素) =>
        new Promise((完成) => {
          new MutationObserver((记录们) => {
            if (记录们.some(({ target }) => (target as Element).ariaBusy === 'false')) 完成(null);
          }).observe(元素, { subtree: true, attributeFilter: ['aria-busy'] });
        }),
    );
    await Promise.all([打完, 回答()]);
  });
  await 页.context().close();
  return 全部;
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const [少, 多]: [number[], number[]] = [[], []];
  // Taking both lengths in each round spreads any drift of the machine over the two medians.
  for (let 回 = 0; 回 < 多少(3); 回 += 1) {
    少.push(await 打一条回复(浏览器, 站, 2, 多少(12)));
    多.push(await 打一条回复(浏览器, 站, 100, 多少(12)));
  }
  const 名称 = `chat: typing a reply under 100 messages / under 2 (${中位数(多).toFixed(0)} / ${中位数(少).toFixed(0)} ms)`;
  return [{ 名称, 数值: 中位数(多) / 中位数(少), 单位: 'times', 上限: 1.2 }];
};

export default 测量;
