import type { Page } from 'playwright';
import type { 站点 } from '../site.ts';

const 出路 =
  /^(返回|关闭|退出|先退出|先不用|稍后|以后|不等了|Not now|Back|Close|Leave|Exit|Continue later|Fill in later|Stop waiting)/;
/** 不等服务的事，忙着的机器上也用不了这么久；等它的，一等就是二十秒。 */
const timeout = 5000;

/** 服务忽然一声不吭：眼前还有一个按钮能带人离开这个画面。被盖住的那些不算。 */
export async function 走得出去(页: Page, 画面: string, 站: 站点): Promise<boolean> {
  await 站.控制('rules', { path: '*', fault: 'silent' });
  const 出口们 = await 页.getByRole('button', { name: 出路 }).filter({ visible: true }).all();
  for (const 出口 of 出口们.reverse()) {
    const 按到了 = await 出口.click({ timeout: 1000 }).then(
      () => true,
      () => false,
    );
    if (!按到了) continue;
    const 离开 = 页.locator(画面).filter({ visible: true }).first().waitFor({ state: 'hidden', timeout });
    const 离开了 = await 离开.then(
      () => true,
      () => false,
    );
    // 练习里按不动的那些，不妨碍卡片上自己的出口。
    if (离开了) return true;
  }
  return false;
}
