/*
 * Morphs the guide card into the plan preview while the plan is still loading. 签署过渡动画 puts an
 * empty preview over the container, publishes a pending promise in 待签计划预览 and starts the opening
 * animations; 采用完成 later loads the data and schedules the second act on the same timeline. The
 * promise answers with the page once signed, or with null through 取消. Until the last animation
 * ends, the preview is inert.
 */
import { 应用样式 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 段 } from '../guide/blocks';
import { 待签计划预览, 标记计划预览完成 } from './mark';
import { 偏好减少动效, 动画时钟, 变形缓动, 弹出缓动, 淡变缓动, 相对矩形 } from './motion';
import { 创建早晚两栏, 创建计划预览页, 加载计划预览数据, 看完再签 } from './preview-page';

/** 盖住正中间的那张最大的卡。 */
function 找说明书卡(视图: HTMLElement): HTMLElement | undefined {
  const 框 = 视图.getBoundingClientRect();
  const [x, y] = [框.left + 框.width / 2, 框.top + 框.height / 2];
  // Only sections of at least 250 by 300 that contain the centre point qualify; undefined means
  // there is no card to grow from.
  return [...视图.querySelectorAll('section')]
    .map((卡) => ({ 卡, 框: 卡.getBoundingClientRect() }))
    .filter(
      ({ 框 }) => 框.width >= 250 && 框.height >= 300 && 框.left <= x && x <= 框.right && 框.top <= y && y <= 框.bottom,
    )
    .sort((甲, 乙) => 乙.框.width * 乙.框.height - 甲.框.width * 甲.框.height)[0]?.卡;
}

/** 所有动画对着同一个起点排时间；错过了自己那一刻的，马上开始。 */
function 创建时间线(减弱: boolean) {
  const 起点 = 动画时钟();
  const 动画们: Animation[] = [];
  const 已过 = () => 动画时钟() - 起点;
  const 排 = (元素: Element, 帧: PropertyIndexedKeyframes | Keyframe[], 何时: number, 多久: number, easing: string) => {
    // Reduced motion shortens each animation to 150 ms and starts it at once instead of at its
    // planned time.
    const 动画 = 元素.animate(帧, {
      duration: 减弱 ? 150 : 多久,
      delay: Math.max(减弱 ? 0 : 何时, 已过()),
      easing,
      fill: 'both',
    });
    // With a shared start time, delay counts from 起点, not from this call. Something planned for
    // 580 but scheduled at 700 gets a delay of 700 and begins immediately.
    动画.startTime = 起点;
    动画们.push(动画);
  };
  return {
    已过,
    排,
    淡: (元素: Element, 到: 0 | 1, 何时: number, 多久: number) =>
      排(元素, { opacity: [1 - 到, 到] }, 何时, 多久, 淡变缓动),
    弹: (元素: Element, 何时: number, 多久: number) =>
      排(元素, { opacity: [0, 1], ...(!减弱 && { transform: ['translateY(9px)', 'none'] }) }, 何时, 多久, 弹出缓动),
    播完: () => Promise.allSettled(动画们.map(({ finished }) => finished)),
    撤掉() {
      // splice empties the list as well, so animations added later start from a clean list.
      for (const 动画 of 动画们.splice(0)) 动画.cancel();
    },
  };
}

const 像素 = (框: Record<string, number>) => Object.fromEntries(Object.entries(框).map(([名, 值]) => [名, `${值}px`]));

/** 计划还在排的时候，说明书的卡片长成预览页；排好了再把内容填进去。 */
export function 签署过渡动画(
  容器: HTMLElement,
  说明书根: HTMLElement,
  用户id: string,
): { 采用完成(): Promise<void>; 取消(): void } | null {
  const 原卡 = 找说明书卡(说明书根);
  // Only one preview may be pending at a time; null tells the caller that no transition began.
  if (!原卡 || 待签计划预览.值) return null;
  let 结束了 = false;
  let 回答: (页根: HTMLElement | null) => void;
  const 结束 = (页根: HTMLElement | null) => {
    结束了 = true;
    // Clears the shared slot only if it still holds this transition's promise.
    if (待签计划预览.值?.点击 === 点击) 待签计划预览.值 = null;
    回答(页根);
  };
  const 点击 = new Promise<HTMLElement | null>((答) => {
    回答 = 答;
  });
  待签计划预览.值 = { 点击 };
  const 页 = 创建计划预览页({
    数据: null,
    透明底: true,
    气泡文字: 双语('正在把说明书排进每一天', 'Fitting your guide into each day'),
    点击签下() {
      标记计划预览完成(用户id);
      结束(页.页根);
    },
  });
  const { 页根, 卡, 两栏, 两栏槽, 气泡, 底部区 } = 页;
  // Both locks stay on until 采用完成 has finished, because the page has no plan to sign yet.
  页.允许点击.值 = false;
  页根.inert = true;
  // Elements that were already inert are left out, so 取消 frees only those locked here.
  const 盖住的 = [...容器.querySelectorAll<HTMLElement>(':scope > :not([inert])')];
  for (const 元素 of 盖住的) 元素.inert = true;
  容器.append(页根);

  const 减弱 = 偏好减少动效();
  const { 已过, 排, 淡, 弹, 播完, 撤掉 } = 创建时间线(减弱);
  const 替身 = 原卡.cloneNode(true) as HTMLElement;
  for (const 块 of 说明书根.children) 淡(块, 0, 0, 260);
  // 说明书外面的页头和按钮也要让开。
  排(页根, { backgroundColor: ['transparent', 'var(--背景颜色)'] }, 0, 260, 淡变缓动);
  if (减弱) 淡(页根, 1, 0, 150);
  else {
    const 基准 = 页.卡包.getBoundingClientRect();
    // Both boxes are measured before the card becomes absolute, which would change its layout.
    // They are relative to 卡包, the card's positioned parent.
    const [从, 到] = [相对矩形(原卡.getBoundingClientRect(), 基准), 相对矩形(卡.getBoundingClientRect(), 基准)];
    应用样式(卡, { position: 'absolute', zIndex: 2 });
    替身.classList.add('guide');
    应用样式(替身, {
      ...像素({ ...从, left: 0, top: 0 }),
      position: 'absolute',
      zIndex: 1,
      border: 0,
      boxShadow: 'none',
      background: 'none',
    });
    卡.append(替身);
    // A clone does not inherit the scroll position, and it can scroll only once it is in the page.
    替身.firstElementChild?.scrollTo(0, 原卡.firstElementChild?.scrollTop ?? 0);
    排(卡, [像素({ ...从, borderRadius: 24 }), 像素({ ...到, borderRadius: 28 })], 150, 900, 变形缓动);
    淡(替身, 0, 150, 450);
  }
  淡(页.页头, 1, 420, 400);
  弹(页.Mirvo头, 520, 420);
  弹(气泡, 580, 420);
  弹(页.今天块, 450, 350);
  for (const [序号, 栏] of [...两栏.children].entries()) 弹(栏, 500 + 60 * 序号, 380);
  for (const 块 of [页.分隔线, 页.一周块]) 弹(块, 640, 300);
  底部区.style.opacity = '0';
  const 前一句 = 气泡.firstElementChild as HTMLElement;
  // Both sentences share one grid cell, so they can cross-fade in place later.
  const 后一句 = 气泡.appendChild(段(看完再签()));
  后一句.style.opacity = '0';

  const 取消 = () => {
    // Makes a second cancel harmless, and a cancel after signing leaves the page alone.
    if (结束了) return;
    撤掉();
    页根.remove();
    for (const 元素 of 盖住的) 元素.inert = false;
    结束(null);
  };
  // 页面跟着它的层没了（返回、退出登录）也要有个答复，不然下一次收尾会一直等它。
  new ResizeObserver(() => 页根.isConnected || 取消()).observe(页根);

  async function 采用完成(): Promise<void> {
    const 数据 = await 加载计划预览数据(用户id);
    // The load may outlast the page, so both conditions are checked again before anything is
    // drawn.
    if (结束了 || !页根.isConnected) return 取消();
    if (!数据) {
      // With nothing to show, the preview counts as done and the guide is restored through 取消.
      标记计划预览完成(用户id);
      return 取消();
    }
    // The second act starts no earlier than 850 ms: data ready at 400 waits until 850, data ready
    // at 2000 starts then. From 850, the last day cell begins at 850 + 300 + 80 × 6 = 1630, and
    // the button at 1780.
    const 此刻 = Math.max(850, 已过());
    // The state must be filled before 画日子, which reads dates, labels and selection from it.
    Object.assign(页.状态, { 数据, 选中序号: 数据.今天日序号 });
    页.画日子();
    const 新两栏 = 两栏槽.appendChild(创建早晚两栏(数据));
    两栏槽.style.overflow = 'hidden';
    排(两栏槽, { height: [`${两栏.offsetHeight}px`, `${新两栏.offsetHeight}px`] }, 此刻, 380, 变形缓动);
    for (const [序号, 栏] of [...新两栏.children].entries()) 弹(栏, 此刻 + 60 * 序号, 380);
    淡(两栏, 0, 此刻, 300);
    for (const [序号, 格] of 页.日格组.entries()) {
      排(
        格,
        { opacity: [0.35, 1], ...(!减弱 && { transform: ['scale(0.94)', 'none'] }) },
        此刻 + 300 + 80 * 序号,
        320,
        弹出缓动,
      );
    }
    排(页.选中圈, { opacity: [0.35, 1] }, 此刻 + 300 + 80 * 数据.今天日序号, 320, 弹出缓动);
    淡(前一句, 0, 此刻 + 650, 240);
    淡(后一句, 1, 此刻 + 710, 260);
    弹(底部区, 此刻 + 930, 320);
    await 播完();
    // A cancel during the wait also settles the animations, so execution arrives here with the
    // page already removed.
    if (结束了) return;
    // Set before the animations are dropped; otherwise their held end state would vanish and the
    // guide would reappear.
    for (const 块 of 说明书根.children) (块 as HTMLElement).style.opacity = '0';
    撤掉();
    for (const 用完的 of [替身, 两栏, 前一句]) 用完的.remove();
    // Clears the temporary positions, overflow, transparency and zero opacities, so the stylesheet
    // alone governs the finished page.
    for (const 元素 of [页根, 卡, 两栏槽, 底部区, 后一句]) 元素.removeAttribute('style');
    页根.inert = false;
    页.允许点击.值 = true;
  }

  return { 采用完成, 取消 };
}
