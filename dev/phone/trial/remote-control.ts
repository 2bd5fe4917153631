/*
 * Lets a test watch and drive the app: it waits until navigation and layers have settled, reports
 * what is on screen next to what the history holds, and can take a repeatable random walk. The
 * walk builds on the other two, calling 停稳 after each burst of actions and then checking 画面.
 */
import { 交互层列表 } from '../../../web/app/shell/layers/layer-records';
import { 是主栏页面 } from '../../../web/app/shell/navigation/page-ids';
import { 获得当前记录, 获得界面桥 } from '../../../web/app/shell/navigation/router';
import { 获得最上层模态对话框 } from '../../../web/toolkit/overlay/modal-registry';

/** 影子根里的也算，按文档的先后。 */
function 所有元素(根: Element | ShadowRoot): Element[] {
  return [...根.querySelectorAll('*')].flatMap((项) => [项, ...(项.shadowRoot ? 所有元素(项.shadowRoot) : [])]);
}

const 眼前的元素 = () =>
  所有元素(获得最上层模态对话框() ?? document.body).filter((项) => 项.getClientRects().length > 0);
const 等一下 = () => new Promise((完成) => setTimeout(完成, 5));

// biome-ignore lint/complexity/useLiteralKeys: 私有成员，只有试验才看。
const 历史 = () => 获得界面桥()['历史'];
const 能按的 = () => 眼前的元素().filter((项) => 项 instanceof HTMLButtonElement);

/** 历史不动了，页面下载好了，该走的层也走了。 */
async function 停稳(): Promise<void> {
  const 还在动 = () =>
    !历史().可操作() ||
    交互层列表.some(({ 正在关闭, 挂起, 对话框 }) => 正在关闭 || (挂起 && 对话框.open)) ||
    获得最上层模态对话框()?.style.pointerEvents === 'none' ||
    // 层一开就画好了，拆盒和练习也没有标题；页面要等它下载完。
    !(交互层列表.some(({ 对话框 }) => 对话框.open) || 眼前的元素().some((项) => 项.matches('h1, h2')));
  // Up to 4000 waits of at least 5 ms, so 20 seconds or more pass before it gives up.
  for (let 次数 = 0; 次数 < 4000; 次数 += 1) {
    await 等一下();
    if (!还在动()) return;
  }
  throw new Error(`停不下来：${JSON.stringify(画面())}`);
}

function 画面() {
  const 记录 = 获得当前记录();
  const 只有主栏 = 是主栏页面(记录.页面) && 记录.节点标识 === 记录.页面标识;
  return {
    页面: 记录.页面,
    标题: 眼前的元素().find((项) => 项.matches('h1, h2'))?.textContent,
    层数: 交互层列表.filter(({ 对话框 }) => 对话框.open).length,
    历史长度: history.length,
    // 记录有效，浏览器停在它上面，地址说的是它，主栏页面上没有剩下盖着的东西。
    对得上:
      历史().获得节点所属记录() === 记录 &&
      history.state?.index === 记录.序号 &&
      location.hash.split('?')[0] === `#${记录.页面}` &&
      只有主栏 === (获得最上层模态对话框() === null),
  };
}

/** 同一个种子走同一条路；走坏了就答最后几步。 */
async function 乱走(步数: number, 种子: number) {
  let 随机 = 种子;
  const 挑 = <T>(项们: T[]) => {
    // Seed 1 gives 48271 first, which picks index 4 from nine items. Seed 0 would stay 0 and keep
    // picking the first item.
    随机 = (随机 * 48271) % 2147483647;
    return 项们[随机 % 项们.length];
  };
  // 首页和小窝的 3D 画得慢；长列表留一行就够；“我的”里能退出登录、删账号，那就没有页面可走了。
  const 按 = () => {
    // The lookahead spares the first row: '第 1 行' stays, '第 10 行' is filtered out.
    const 按钮 = 挑(能按的().filter(({ textContent }) => !/^第 (?!1 )\d+ 行|^首页|^小窝|^我的/.test(textContent)));
    按钮?.click();
    return 按钮?.ariaLabel ?? 按钮?.textContent;
  };
  const 写字 = () => {
    for (const 项 of 眼前的元素()) if (项 instanceof HTMLInputElement) 项.value = 挑(['', '字']) ?? '';
    return '写字';
  };
  const 输地址 = () => {
    location.hash = 挑(['diet', 'journey', 'gear', '/gear']) ?? '';
    return location.hash;
  };
  const 移动 = (几条: number) => () => {
    history.go(几条);
    return `go(${几条})`;
  };
  const 连按的 = [按, 按, 按, 按, 按, 移动(-1), 移动(-1), 移动(-3), 移动(1)];
  const 走过: unknown[] = [];
  while (走过.length < 步数) {
    // Away from these three pages, about half the turns jump back by address.
    const 迷路了 = !['diet', 'journey', 'gear'].includes(获得当前记录().页面) && 挑([true, false]);
    走过.push((迷路了 ? 输地址 : 挑([...连按的, 写字, 输地址]))?.());
    // These follow with no settling in between, each with a chance of one in three. They count as
    // steps too, so a walk can overshoot 步数.
    while (挑([true, false, false])) 走过.push(`紧接着 ${挑(连按的)?.()}`);
    // 浏览器什么时候理会刚才的移动，没有办法知道：看到不对，多看一会儿才算数。
    let 耐心 = 1000;
    do await 停稳();
    while (!(画面().对得上 && 能按的().length > 0) && --耐心 > 0);
    // 耐心 reaches 0 only after 1000 failed checks in a row; a passing check ends the loop sooner.
    if (耐心 === 0) return { ...画面(), 走过: 走过.slice(-15) };
  }
  return null;
}

/** 旅程从这里看：人眼前是什么，导航自己以为在哪里。 */
const 试验 = { 停稳, 画面, 乱走 };

declare global {
  var 试验页面: typeof 试验;
}

globalThis.试验页面 = 试验;
