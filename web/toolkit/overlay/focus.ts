/** 真正有焦点的元素在最里层的影子根里；焦点落在 body 上等于没有。 */
export function 获得当前焦点(): HTMLElement | null {
  let 元素 = document.activeElement;
  while (元素?.shadowRoot?.activeElement) 元素 = 元素.shadowRoot.activeElement;
  return 元素 instanceof HTMLElement && 元素 !== document.body ? 元素 : null;
}

/** 影子树里的元素也算在宿主之内。 */
export function 包含元素(祖先: Node, 元素: Node | null): boolean {
  for (let 节点 = 元素; 节点; 节点 = 节点 instanceof ShadowRoot ? 节点.host : 节点.parentNode) {
    if (节点 === 祖先) return true;
  }
  return false;
}

function 看得见(元素: HTMLElement): boolean {
  if (元素.hidden || 元素.getAttribute('aria-hidden') === 'true') return false;
  const { display, visibility } = getComputedStyle(元素);
  return display !== 'none' && visibility !== 'hidden' && 元素.getClientRects().length > 0;
}

/** 一组单选框只占一个 Tab 停靠点：已选中的那个。 */
function 让位给已选单选框(元素: HTMLElement): boolean {
  if (!(元素 instanceof HTMLInputElement) || 元素.type !== 'radio' || 元素.checked || !元素.name) return false;
  const 根 = 元素.getRootNode() as Document | ShadowRoot;
  return 根.querySelector(`input[type="radio"][name="${CSS.escape(元素.name)}"]:checked`) !== null;
}

function 可聚焦(元素: HTMLElement): boolean {
  return (
    元素.tabIndex >= 0 &&
    !元素.matches(':disabled, a:not([href], [tabindex])') &&
    !让位给已选单选框(元素) &&
    看得见(元素)
  );
}

/** Tab 能到的元素，按元素自己、它的影子树、它的子元素的顺序。 */
export function 获得可聚焦元素(根: ParentNode): HTMLElement[] {
  return [...根.children].flatMap((子) => {
    if (!(子 instanceof HTMLElement) || 子.inert) return [];
    return [
      ...(可聚焦(子) ? [子] : []),
      ...(子.shadowRoot ? 获得可聚焦元素(子.shadowRoot) : []),
      ...获得可聚焦元素(子),
    ];
  });
}

/** 目标里面第一个可聚焦的元素，没有就是目标自己。 */
export function 获得首个焦点(目标: HTMLElement): HTMLElement | undefined {
  return 获得可聚焦元素(目标)[0] ?? (可聚焦(目标) ? 目标 : undefined);
}
