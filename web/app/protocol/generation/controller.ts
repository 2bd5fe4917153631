/*
 * Keeps the generation flow's own path of steps in line with the navigation history. Moving
 * forward, replacing or coming back edits the path, then ends the wait of the step that was left
 * and saves the position. Work of a step goes through 等, which rejects on a step change or a
 * cancelled layer, so late results do not draw over another step.
 */
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 就绪后执行 } from '../../shell/navigation/router';
import { 开始步骤流程 } from '../../shell/navigation/step-flow';
import { 监听会话重置 } from '../../shell/session/signals';
import { 有事在跑 } from './launch';
import type { 生成流程层 } from './layer';
import { 不留历史的步骤, 在等服务的步骤, 是生成步骤, type 生成步骤 } from './step-names';

/** 人去了别的步骤。 */
export class 步骤已取消错误 extends Error {}
export class 流程已取消错误 extends Error {}

export type 步骤位置 = { 当前: 生成步骤; 历史: 生成步骤[] };
export type 生成步骤控制 = ReturnType<typeof 创建生成步骤控制>;

/** 退回来、或者退出以后接着走的人，看到的还是离开时的那几行。 */
const 滚动位置表 = new Map<生成步骤, number>();
监听会话重置(() => 滚动位置表.clear());

/** 让步骤和导航的历史一致：页面上的返回和手机的返回键走同一条路。 */
export function 创建生成步骤控制(层: 生成流程层, 起点: 步骤位置, 记下: (位置: 步骤位置) => void) {
  // Only the history is filtered; the current step is kept in any case, so the path is never empty
  // at the start.
  const 路 = [...起点.历史.filter((步) => !不留历史的步骤.has(步)), 起点.当前];
  const 当前 = () => 路.at(-1) as 生成步骤;
  let 本步 = 创建待定<never>();
  let 结局: '完成' | '退出' | null = null;
  /** 刚关掉一个弹层时历史还在往回走，它报上来的是我们已经离开的那一步。 */
  let 历史没跟上 = false;

  /** 页面是步骤自己画的，可能要等下载：哪一页属于哪一步，等它画出来才知道。 */
  const 页面属于 = new WeakMap<EventTarget, 生成步骤>();
  function 恢复滚动(): void {
    const 滚动区 = 层.容器.querySelector('main');
    // Each page is restored once, so later waits on the same page do not undo the person's own
    // scrolling.
    if (!滚动区 || 页面属于.has(滚动区)) return;
    页面属于.set(滚动区, 当前());
    滚动区.scrollTop = 滚动位置表.get(当前()) ?? 0;
  }
  function 记下滚动({ target }: Event): void {
    const 步骤 = target && 页面属于.get(target);
    if (步骤 && !结局) 滚动位置表.set(步骤, (target as Element).scrollTop);
  }
  层.容器.addEventListener('scroll', 记下滚动, { capture: true, passive: true });

  function 等历史跟上(): void {
    历史没跟上 = true;
    就绪后执行(() => {
      历史没跟上 = false;
    });
  }
  const 保存 = () => {
    if (!结局 && 层.还在()) 记下({ 当前: 当前(), 历史: 路.slice(0, -1) });
  };
  function 换了步骤(): void {
    本步.失败(new 步骤已取消错误());
    本步 = 创建待定();
    保存();
  }
  function 恢复步骤(步骤: string): void {
    if (历史没跟上 || 步骤 === 当前() || !是生成步骤(步骤)) return;
    // 事情正做着，退回去的那一页却能再按一次“开始生成”，顶掉正在做的：这时返回就是先离开。
    if (在等服务的步骤.has(当前()) && 有事在跑()) return 层.取消();
    // On a path a, b, c, a return to a shortens the length to 1. A step not on the path is added
    // instead.
    const 位置 = 路.lastIndexOf(步骤);
    if (位置 >= 0) 路.length = 位置 + 1;
    else 路.push(步骤);
    换了步骤();
  }

  const 流程 = 开始步骤流程({ 容器: 层.根, 初始步骤: 路[0] as 生成步骤, 恢复步骤, 退出: 层.取消 });
  for (const 步骤 of 路.slice(1)) 流程.前进(步骤);
  保存();

  const 流程取消了 = 层.取消了.then((): never => {
    throw new 流程已取消错误();
  });
  // The cancellation may arrive while nothing is waiting, and this keeps it from being reported as
  // unhandled.
  流程取消了.catch(() => undefined);
  /** 人走开了就抛出，所以写在它后面的代码不会画到别的步骤上。 */
  function 等<T>(事情: Promise<T>): Promise<T> {
    requestAnimationFrame(恢复滚动);
    return Promise.race([本步.结果, 流程取消了, 事情]);
  }

  function 替换(步骤: 生成步骤): void {
    路.splice(-1, 1, 步骤);
    流程.替换步骤(步骤);
    等历史跟上();
    换了步骤();
  }
  function 退出(): void {
    if (!结局) 流程.退出();
    // Leaving after completion keeps the outcome as completed.
    结局 ??= '退出';
  }

  return {
    当前,
    保存,
    等,
    替换,
    退出,
    已结束: () => 结局 !== null,
    已完成: () => 结局 === '完成',
    可返回: () => 路.length > 1,
    /** 答这一步是不是还在屏幕上。 */
    本步还在(): () => boolean {
      // The wait object serves as the identity of the visit: returning later to a step of the same
      // name still answers false.
      const 那一步 = 本步;
      return () => 本步 === 那一步 && 层.还在();
    },
    前进(步骤: 生成步骤): void {
      if (不留历史的步骤.has(当前())) return 替换(步骤);
      路.push(步骤);
      流程.前进(步骤);
      等历史跟上();
      换了步骤();
    },
    /** 历史正在移动时的返回会被丢掉：过一会儿还在原处，就把这一步重画给人。 */
    async 返回(): Promise<void> {
      if (路.length === 1) throw new 流程已取消错误();
      const 到了 = 等(new Promise((答) => setTimeout(答, 1000)));
      流程.返回();
      await 到了;
    },
    /** 导航回到首页，层留着盖在上面。 */
    完成(): void {
      结局 = '完成';
      滚动位置表.clear();
      流程.完成(层.根);
    },
  };
}
