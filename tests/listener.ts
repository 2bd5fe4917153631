/*
 * Imitates a screen reader user who has only a keyboard. A script installed before the page loads
 * collects what live regions say, while the browser's accessibility tree, read over a CDP session,
 * tells what would be spoken at the focus. Both are turned into plain sentences that tests compare
 * word for word. Because the script patches attachShadow and showModal, it has to be in place
 * before the page's own code runs.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';

type 标识 = { value?: unknown } | undefined;

const 角色名: Record<string, string> = {
  alertdialog: '警告框',
  button: '按钮',
  checkbox: '勾选框',
  dialog: '对话框',
  group: '一组',
  heading: '标题',
  link: '链接',
  spinbutton: '数字框',
  textbox: '输入框',
};
const 会报名字的外层 = ['alertdialog', 'dialog', 'group'];

/** 记下每个播报区新说的话。模态对话框外面的，读屏听不见，这里也不算。 */
function 记播报(): void {
  const 说过: string[] = [];
  const 上次 = new WeakMap<Element, string>();
  const 模态们: HTMLDialogElement[] = [];
  // Climbs from the region towards the root, stepping out of shadow trees through their host. With
  // a modal open the climb must end at the topmost one; with none open it runs out at null, which
  // counts as heard.
  const 听得见 = (区: Element) => {
    const 最上面的 = 模态们.filter((层) => 层.open && 层.isConnected).at(-1);
    let 处: Node | null = 区;
    while (处 && 处 !== 最上面的) 处 = 处 instanceof ShadowRoot ? 处.host : 处.parentNode;
    return 处 === (最上面的 ?? null);
  };
  const 播报区 = '[role="status"], [role="alert"], [aria-live="polite"]';
  // An observer does not see into shadow trees, so the patched attachShadow below starts one for
  // every new root.
  const 听 = (根: Node) =>
    new MutationObserver((变化们) => {
      for (const { target, addedNodes } of 变化们) {
        const 外面的 = (target instanceof Element ? target : target.parentElement)?.closest(播报区);
        const 新来的 = [...addedNodes].filter((点) => 点 instanceof Element);
        // A change inside a region concerns that region. Otherwise the added elements and their
        // descendants are searched for regions that arrived with text already in them.
        const 区们 = 外面的 ? [外面的] : 新来的.flatMap((点) => [点, ...点.querySelectorAll('*')]);
        for (const 区 of 区们.filter((点) => 点.matches(播报区))) {
          const 话 = 区.textContent.trim();
          if (话 && 上次.get(区) !== 话 && 听得见(区)) 说过.push(话);
          // Remembered even when not heard, so words spoken behind a modal are not announced later
          // merely because it closed.
          上次.set(区, 话);
        }
      }
    }).observe(根, { childList: true, characterData: true, subtree: true });
  听(document);
  const { attachShadow } = Element.prototype;
  Element.prototype.attachShadow = function (选项) {
    const 影子 = attachShadow.call(this, 选项);
    听(影子);
    return 影子;
  };
  const { showModal } = HTMLDialogElement.prototype;
  HTMLDialogElement.prototype.showModal = function () {
    模态们.push(this);
    showModal.call(this);
  };
  // Taking empties the list, so the reader has to keep what it receives.
  Object.assign(window, { 取走播报: () => 说过.splice(0) });
}

/** 不看屏幕、只用键盘的人。要在页面打开以前开始听。 */
export async function 闭着眼(页: Page) {
  await 页.addInitScript(记播报);
  const 会话 = await 页.context().newCDPSession(页);
  await 会话.send('Accessibility.enable');
  let 在里面: string[] = [];
  let 播报: string[] = [];

  /** 读屏在焦点上念的：新走进的一组、角色、名字、说明、值和状态。 */
  async function 念焦点(): Promise<{ 话: string; 外层: string[] }> {
    // document.activeElement stops at a shadow host, so the expression goes down to the innermost
    // focused element.
    const { result } = await 会话.send('Runtime.evaluate', {
      expression:
        '(() => { let 处 = document.activeElement; while (处?.shadowRoot?.activeElement) 处 = 处.shadowRoot.activeElement; return 处; })()',
    });
    const 没有 = { 话: '', 外层: [] };
    if (!result.objectId) return 没有;
    // 刚念到它，那一页就换掉了。
    const { nodes } = await 会话
      .send('Accessibility.getAXNodeAndAncestors', { objectId: result.objectId })
      .catch(() => ({ nodes: [] }));
    const [它, ...祖先们] = nodes;
    if (!它 || 它.ignored) return 没有;
    const 念 = (点: { role?: 标识; name?: 标识 }) =>
      [角色名[String(点.role?.value)] ?? 点.role?.value, 点.name?.value].filter(Boolean).join(' ');
    const 状态 = Object.fromEntries((它.properties ?? []).map(({ name, value }) => [name, value.value]));
    const 外层 = 祖先们.filter((点) => 会报名字的外层.includes(点.role?.value) && 点.name?.value).map(念);
    const 细节 = [
      它.description?.value,
      它.value?.value,
      (状态.pressed ?? 状态.checked) === 'true' && '选中',
      状态.disabled && '不可用',
    ];
    // Ancestors come nearest first; reversing them reads the outer group before the inner one.
    // Groups the focus was already in are left out.
    const 新进的 = 外层.filter((名) => !在里面.includes(名)).reverse();
    return { 话: [...新进的, 念(它), ...细节].filter(Boolean).join('，').replace(/\s+/g, ' '), 外层 };
  }

  const 按下 = async (键: string) => {
    // Remembers the groups around the focus before the key, so that the next reading names just
    // those newly entered.
    在里面 = (await 念焦点()).外层;
    await 页.keyboard.press(键);
  };

  return {
    /** 什么也不按，焦点自己到了这里。 */
    async 听到(话: string): Promise<void> {
      await expect.poll(async () => (await 念焦点()).话).toBe(话);
    },
    /** 播报区说过这句；每次从上回听到的后面找起。 */
    async 听见播报(话: string): Promise<void> {
      await expect
        .poll(async () => {
          播报.push(...(await 页.evaluate<string[]>('取走播报()')));
          return 播报;
        })
        .toContain(话);
      // Drops the sentence and what came before it, so expecting the same words twice needs them
      // spoken twice.
      播报 = 播报.slice(播报.indexOf(话) + 1);
    },
    /** 用 Tab 一路找到它，再按键。路上每一停都要有名字。 */
    async 找到(话: string, 再按: string, 走法 = 'Tab'): Promise<void> {
      const 路上: string[] = [];
      // Gives up after 20 stops, so a focus trap ends in a failed check rather than an endless
      // loop.
      do {
        await 按下(走法);
        路上.push((await 念焦点()).话);
      } while (路上.at(-1) !== 话 && 路上.length < 20);
      expect(路上).toContain(话);
      // Role and name are joined by a space. A bare 按钮 has none, so a stop without a name fails
      // here.
      expect(路上.filter((念的) => !念的.includes(' '))).toEqual([]);
      await 按下(再按);
    },
  };
}
