/*
 * Remembers what last had focus inside a shadow root and, once a redraw has removed it, focuses
 * its counterpart. The focusin listener records the element, the name of the area around it and
 * its index there; 还给 is meant to run after a redraw and finds the area again by that name.
 */
import { 停在标题 } from '../layers/heading';

/** 重画以后还认得出来的地方：标题，卡片，和带 data-focus 的按钮。 */
const 有名字的 = 'h1, [data-card-id], [data-task-id], [data-focus]';
const 名字 = ({ dataset }: HTMLElement) => dataset.cardId ?? dataset.taskId ?? dataset.focus;
const 按钮们 = (处: HTMLElement): HTMLElement[] => [处, ...处.querySelectorAll('button')];

/** 记着焦点最后在哪儿；那个按钮被重画掉了，就把焦点交给顶替它的。去了面板和菜单里不算离开。 */
export class 焦点保管 {
  private readonly 根: ShadowRoot;
  private 记着: { 元素: HTMLElement; 名: string | undefined; 第几个: number } | null = null;

  constructor(根: ShadowRoot) {
    this.根 = 根;
    根.addEventListener('focusin', ({ target: 元素 }) => {
      if (!(元素 instanceof HTMLElement)) return;
      const 处 = 元素.closest<HTMLElement>(有名字的);
      // Index 0 is the area itself and 1 its first button. Another kind of element gives -1, for
      // which nothing is focused later.
      if (处) this.记着 = { 元素, 名: 名字(处), 第几个: 按钮们(处).indexOf(元素) };
    });
  }

  /** 顶替的按钮暂时按不了也没关系：下次重画再给。 */
  还给(): void {
    if (!this.记着 || this.记着.元素.isConnected || this.根.activeElement) return;
    const { 名, 第几个 } = this.记着;
    // An h1 without data attributes has the name undefined, which still matches its unnamed
    // replacement.
    const 处 = [...this.根.querySelectorAll<HTMLElement>(有名字的)].find((元素) => 名字(元素) === 名);
    if (处?.localName === 'h1') 停在标题(处);
    else if (处) 按钮们(处)[第几个]?.focus({ preventScroll: true });
  }
}
