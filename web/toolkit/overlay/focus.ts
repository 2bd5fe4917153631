/** 真正有焦点的元素在最里层的影子根里；焦点落在 body 上等于没有。 */
export function 获得当前焦点(): HTMLElement | null {
  let 元素 = document.activeElement;
  while (元素?.shadowRoot?.activeElement) 元素 = 元素.shadowRoot.activeElement;
  return 元素 instanceof HTMLElement && 元素 !== document.body ? 元素 : null;
}

/**
 * Insertion order matters: 获得来处焦点 takes the last entry, the one stored most recently. Only the
 * function returned by 寄存焦点 removes an entry, so callers have to run it.
 */
const 寄存的焦点 = new Set<HTMLElement>();

/**
 * 禁用会让浏览器拿走焦点，所以禁用之前把 `范围` 里的焦点寄存起来。
 * 恢复之后调用返回的函数：没有别人接手就还回去，键盘用户不必从头再来。
 */
export function 寄存焦点(范围: HTMLElement): () => void {
  const 焦点 = 获得当前焦点();
  if (!焦点 || !包含元素(范围, 焦点)) return () => undefined;
  寄存的焦点.add(焦点);
  return () => {
    寄存的焦点.delete(焦点);
    if (!获得当前焦点()) 焦点.focus({ preventScroll: true });
  };
}

/** 浮层关闭后该回到哪里；正在转圈的按钮打开的层，回到那个按钮。 */
export function 获得来处焦点(): HTMLElement | null {
  return 获得当前焦点() ?? [...寄存的焦点].pop() ?? null;
}

/** 照画面上的样子算：影子树在宿主之内，插槽里的元素在插槽之内。 */
export function 包含元素(祖先: Node, 元素: Node | null): boolean {
  let 节点 = 元素;
  while (节点 && 节点 !== 祖先) {
    // A button slotted into a panel climbs button, slot, panel, shadow root, host. parentNode
    // alone would go from the button straight to the host and miss the panel.
    节点 = 节点 instanceof ShadowRoot ? 节点.host : ((节点 as Element).assignedSlot ?? 节点.parentNode);
  }
  return 节点 !== null;
}

function 看得见(元素: HTMLElement): boolean {
  if (元素.hidden || 元素.getAttribute('aria-hidden') === 'true') return false;
  const { display, visibility } = getComputedStyle(元素);
  // The element's own display says nothing about a hidden ancestor; having no client rects does.
  return display !== 'none' && visibility !== 'hidden' && 元素.getClientRects().length > 0;
}

/** 一组单选框只占一个 Tab 停靠点：已选中的那个。 */
function 让位给已选单选框(元素: HTMLElement): boolean {
  if (!(元素 instanceof HTMLInputElement) || 元素.type !== 'radio' || 元素.checked || !元素.name) return false;
  // Only the same document or shadow root is searched, since a radio with that name in another
  // tree belongs to another group.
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

function 画面上的子元素(父: ParentNode): Element[] {
  // A slot shows its assigned elements, or its own children as fallback. A host shows its shadow
  // tree, so its light children turn up only where they are slotted.
  const 插进来的 = 父 instanceof HTMLSlotElement ? 父.assignedElements() : [];
  return 插进来的.length > 0 ? 插进来的 : [...((父 as Element).shadowRoot ?? 父).children];
}

/** `根` 里面 Tab 能到的元素，穿过影子树和插槽，顺序和浏览器的一样。 */
export const 获得可聚焦元素 = (根: ParentNode): HTMLElement[] => 画面上的子元素(根).flatMap(可聚焦的);

/** 上下键、Home 和 End 在这几个之间换焦点，两头相接；答换了没有。 */
export function 按键换焦点({ key }: KeyboardEvent, 元素们: readonly HTMLElement[]): boolean {
  // This is -1 when none of them has focus: Down then goes to 0 and Up to the last. With three
  // elements, Up from 0 gives (0 - 1 + 3) % 3 = 2. Other keys and an empty list find no target and
  // return false.
  const 当前 = 元素们.indexOf(获得当前焦点() as HTMLElement);
  const 数量 = 元素们.length;
  const 去向: Record<string, number> = {
    ArrowDown: (当前 + 1) % 数量,
    ArrowUp: (Math.max(当前, 0) - 1 + 数量) % 数量,
    Home: 0,
    End: 数量 - 1,
  };
  const 目标 = 元素们[去向[key] ?? -1];
  目标?.focus();
  return 目标 !== undefined;
}

/** 它自己也算。 */
export function 可聚焦的(元素: Element): HTMLElement[] {
  // inert drops the whole subtree, while an element that merely cannot take focus is skipped but
  // still searched.
  if (!(元素 instanceof HTMLElement) || 元素.inert) return [];
  return [...(可聚焦(元素) ? [元素] : []), ...获得可聚焦元素(元素)];
}

/** 目标里面第一个可聚焦的元素，没有就是目标自己。 */
export function 获得首个焦点(目标: HTMLElement): HTMLElement | undefined {
  return 获得可聚焦元素(目标)[0] ?? (可聚焦(目标) ? 目标 : undefined);
}
