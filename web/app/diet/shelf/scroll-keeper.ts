/**
 * Keeps the list's scroll offset while a detail view is open. The container is found by climbing
 * the parents, crossing from a shadow root to its host. 重绘前 must run while the old content still
 * stands, 重绘后 once the new is in place.
 */
function 找滚动容器(节点: Node | null): Element | null {
  if (!节点) return null;
  if (节点 instanceof Element && /auto|scroll/.test(getComputedStyle(节点).overflowY)) return 节点;
  return 找滚动容器(节点 instanceof ShadowRoot ? 节点.host : 节点.parentNode);
}

/** 详情从头看起；回到列表，还在原来的地方。 */
export class 装备滚动记忆 {
  private 正在显示详情 = false;
  private 列表滚动位置 = 0;

  重绘前(宿主: Element, 是详情: boolean): void {
    if (是详情 && !this.正在显示详情) this.列表滚动位置 = 找滚动容器(宿主)?.scrollTop ?? 0;
  }

  重绘后(宿主: Element, 是详情: boolean): void {
    if (是详情 === this.正在显示详情) return;
    this.正在显示详情 = 是详情;
    找滚动容器(宿主)?.scrollTo({ top: 是详情 ? 0 : this.列表滚动位置, behavior: 'instant' });
  }
}
