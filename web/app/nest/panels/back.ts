import { 交互层接口 } from '../../shell/layers/layer-records';
import { 减弱动效中 } from '../../shell/layers/motion';

let 上次打开 = -Infinity;
/** 连点的第二下会落在刚铺开的遮罩上：那不是要关。 */
export const 刚打开 = (): boolean => !减弱动效中() && performance.now() - 上次打开 < 300;

/**
 * 屋里打开了一样东西：返回先收起它，而不是离开小窝；收起以后焦点回到打开它的地方。
 * 答收起时要调用的那一个，多调用几次也没关系。
 */
export function 返回时先收起(元素: HTMLElement, 收起: () => void): () => void {
  const 原来的焦点 = (元素.getRootNode() as Partial<ShadowRoot>).activeElement;
  let 开着 = true;
  上次打开 = performance.now();
  const 句柄 = 交互层接口.导航登记?.(元素, {
    // 收起的时候上面压着别的页面，这一格历史没能退掉；现在人回来了。
    激活: () => void (开着 || 句柄?.关闭(true)),
    暂停() {},
    结束() {
      if (开着) 收起();
    },
    允许离开: () => true,
  });
  return () => {
    if (!开着) return;
    开着 = false;
    if (元素.matches(':focus-within') && 原来的焦点 instanceof HTMLElement) 原来的焦点.focus({ preventScroll: true });
    句柄?.关闭(true);
  };
}
