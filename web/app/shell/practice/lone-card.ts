/*
 * Shows one card over a real page and resolves a promise with how it ended. A module variable
 * holds the current card, which the shared lock reads at each event. The various ways of ending
 * meet in one function that clears the variable, removes the card and releases the lock.
 */
import { 获得当前焦点 } from '../../../toolkit/overlay/focus';
import { 教学卡片 } from './card';
import { 教学交互锁 } from './lock';
import { 包含, type 卡片操作, 有布局, type 练习指引画面 } from './scene';

export type 卡片结局 = '知道了' | '关闭';

/** 切走以后，新的一页马上就要按得动。 */
const 巡看间隔 = 100;
let 当前: { 卡片: 教学卡片; 结束(结局: 卡片结局): void } | null = null;

export const 提示锁 = new 教学交互锁(() => 当前?.卡片 ?? null);

/** 真页面上单独的一张卡片；整个应用同时只有一张，新的换掉旧的。 */
export function 展示单张卡片(
  画面: 练习指引画面,
  挂载点: HTMLElement | ShadowRoot,
  作罢?: AbortSignal,
): Promise<卡片结局> {
  当前?.结束('关闭');
  return new Promise((完成) => {
    const 卡片 = new 教学卡片(画面);
    const 结束 = (结局: 卡片结局) => {
      // Endings can overlap, for instance an abort during the exit animation; only the first finds
      // its card still current.
      if (当前?.卡片 !== 卡片) return;
      当前 = null;
      clearInterval(巡看);
      // Read before the removal, which would drop any focus inside the card.
      const 现在的焦点 = 获得当前焦点();
      // 按了底栏的人，焦点已经在底栏上。
      const 没去别处 = !现在的焦点 || 包含(卡片, 现在的焦点);
      卡片.remove();
      提示锁.停用();
      if (没去别处 && 原焦点?.isConnected) 原焦点.focus({ preventScroll: true });
      完成(结局);
    };
    // 切走的主栏页面还在文档里，只是藏着。
    const 巡看 = setInterval(() => (卡片.isConnected && 有布局(画面.目标)) || 结束('关闭'), 巡看间隔);
    const 原焦点 = 获得当前焦点();
    卡片.监听发出事件<卡片操作>('操作', async ({ detail }) => {
      await 卡片.退场();
      结束(detail === '暂停' ? '关闭' : '知道了');
    });
    卡片.监听发出事件('目标离开', () => 结束('关闭'));
    作罢?.addEventListener('abort', () => 结束('关闭'), { once: true });
    当前 = { 卡片, 结束 };
    提示锁.激活();
    挂载点.append(卡片);
  });
}
