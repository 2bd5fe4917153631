/*
 * Silences the service, clicks the exposed exit buttons and reports whether the screen disappears.
 * A screen that stays until the wait times out gives false instead of throwing.
 */
import type { Page } from 'playwright';
import { 露着 } from '../notices.ts';
import type { 站点 } from '../site.ts';

const 出路 =
  /^(返回|关闭|退出|先退出|先不用|稍后|以后|不等了|Not now|Back|Close|Leave|Exit|Continue later|Fill in later|Stop waiting)/;

/** 服务忽然一声不吭：眼前还有一个按钮能带人离开这个画面。被盖住的那些不算。 */
export async function 走得出去(页: Page, 画面: string, 站: 站点): Promise<boolean> {
  await 站.控制('rules', { path: '*', fault: 'silent' });
  // 请求的时限也不会到：等着回答的就一直等着，与机器快慢无关。
  await 页.evaluate(() => {
    const 原来的 = window.setTimeout;
    // Timers of 5000 ms or more are dropped and return 0, so 4999 still fires.
    window.setTimeout = ((做: TimerHandler, 毫秒 = 0, ...其余: unknown[]) =>
      毫秒 < 5000 ? 原来的(做, 毫秒, ...其余) : 0) as typeof setTimeout;
  });
  const 出口们 = await 页.getByRole('button', { name: 出路 }).filter({ visible: true }).elementHandles();
  // 练习里按不动的那些，不妨碍卡片上自己的出口：能按的都按一下。
  for (const 出口 of 出口们.reverse()) {
    // Checked again just before the click, as an earlier click may have covered or removed this
    // button.
    if (await 出口.evaluate(露着 as (元素: Node) => boolean)) await 出口.click().catch(() => undefined);
  }
  const 离开 = 页.locator(画面).filter({ visible: true }).first().waitFor({ state: 'hidden' });
  return 离开.then(
    () => true,
    () => false,
  );
}
