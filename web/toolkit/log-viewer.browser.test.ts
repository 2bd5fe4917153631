/*
 * Exercises the log component in a real browser, where layout, scrolling and focus really happen.
 * 建日志 mounts one at a fixed height, waits until it is ready and returns helpers that read its rows
 * and imitate clicks. The tests add lines, let a frame pass where scrolling matters, and compare
 * what is shown.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 日志组件 } from './log-viewer';

/**
 * The timeout starts inside the frame callback, so scrolling the component had already scheduled
 * for that frame is done when the test goes on.
 */
const 下一帧 = () => new Promise<void>((完成) => requestAnimationFrame(() => setTimeout(完成)));
const 造行 = (起: number, 数: number) => Array.from({ length: 数 }, (_, 序) => `第${起 + 序}行`);

async function 建日志() {
  const 日志 = new 日志组件();
  日志.style.height = '300px';
  document.body.append(日志);
  await 日志.等待初始化();
  const 容器 = 日志.shadow.querySelector<HTMLElement>('[role="log"]') as HTMLElement;
  const 行们 = () => [...容器.querySelectorAll<HTMLElement>('[data-log-row]')];
  const 选中的 = () => 行们().flatMap((行, 序) => (行.hasAttribute('data-selected') ? 序 : []));
  const 点 = (序: number, 修饰: MouseEventInit = {}) => {
    // The press comes first because it clears the component's drag flag. A synthetic event has an
    // empty pointerType, so no drag selection starts.
    行们()[序]?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, ...修饰 }));
    行们()[序]?.dispatchEvent(new MouseEvent('click', { bubbles: true, ...修饰 }));
  };
  const 离底部 = () => 容器.scrollHeight - 容器.scrollTop - 容器.clientHeight;
  return { 日志, 容器, 行们, 选中的, 点, 离底部 };
}

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test('满一千行后：旧行离开，选中跟着移动，留下的行不重建', async () => {
  const { 日志, 行们, 选中的, 点 } = await 建日志();
  日志.添加多条日志(造行(0, 1000));
  点(9);
  点(2, { ctrlKey: true });
  const 原来的 = 行们()[9];
  日志.添加多条日志(造行(1000, 5));
  // 1005 lines push out 5: selected row 9 becomes 4, and row 2 is gone along with its selection.
  expect([行们().length, 行们()[0]?.textContent, 选中的()]).toEqual([1000, '第5行', [4]]);
  expect(行们()[4]).toBe(原来的);
});

test('加载时收到的行，加载完才出现；清空后又跟随末尾', async () => {
  const { 日志, 容器, 行们, 离底部 } = await 建日志();
  expect(容器.textContent).toBe('暂无日志');
  日志.设置加载状态(true);
  日志.添加多条日志(造行(0, 200));
  expect(容器.textContent).toBe('正在加载日志...');
  日志.设置加载状态(false);
  await 下一帧();
  expect([行们().length, 离底部() < 1]).toEqual([200, true]);

  容器.scrollTop = 50;
  // The scroll event has to arrive before the next line, or the component would still be following
  // the end.
  await 下一帧();
  日志.添加日志('新的');
  await 下一帧();
  expect(容器.scrollTop).toBeLessThan(100);
  日志.清空日志();
  日志.添加多条日志([...造行(0, 200), '长'.repeat(5000)]);
  await 下一帧();
  // Equal widths show that the unbroken 5000-character line wraps instead of overflowing.
  expect([离底部() < 1, 容器.scrollWidth]).toEqual([true, 容器.clientWidth]);
});

test('快速涌入时一直跟着末尾；用户往上翻就停下，按钮带回末尾', async () => {
  const { 日志, 容器, 离底部 } = await 建日志();
  日志.添加多条日志(造行(0, 1000));
  // The log is already full, so each batch of 7 pushes out 7; waiting only every third time lets
  // several batches share a frame.
  for (let 次 = 0; 次 < 30; 次 += 1) {
    // 长短不一，去掉的和新来的高度不同。
    日志.添加多条日志(造行(次, 7).map((行, 序) => 行.repeat(1 + ((次 * 7 + 序) % 40))));
    if (次 % 3 === 0) await 下一帧();
  }
  await 下一帧();
  expect(离底部()).toBeLessThan(1);
  // 200 pixels is well beyond the 20 that still count as being at the end.
  容器.scrollTop -= 200;
  await 下一帧();
  const 按钮 = 日志.shadow.querySelector('tovk-button-default');
  expect(getComputedStyle(按钮 as Element).visibility).toBe('visible');
  按钮?.shadowRoot?.querySelector('button')?.click();
  await 下一帧();
  expect([离底部() < 1, getComputedStyle(按钮 as Element).visibility]).toEqual([true, 'hidden']);
});

test('拖动和 Shift 选一段，按行的先后复制，焦点不丢', async () => {
  const { 日志, 容器, 行们, 选中的, 点 } = await 建日志();
  日志.添加多条日志(造行(0, 8));
  await 下一帧();
  const [, , , 第三, , 第五] = 行们();
  await userEvent.dragAndDrop(第五 as HTMLElement, 第三 as HTMLElement);
  expect(选中的()).toEqual([3, 4, 5]);
  // A plain click reduces the selection to row 3. Rows 1 and 2 are then added, so the order of
  // choosing differs from the expected order of copying.
  点(3);
  点(1, { ctrlKey: true });
  点(2, { ctrlKey: true });
  const 复制了: string[] = [];
  vi.spyOn(document, 'execCommand').mockImplementation(() => {
    // At this moment the focused element is the component's temporary textarea. Returning true
    // keeps the asynchronous clipboard out of the test.
    复制了.push((document.activeElement as HTMLTextAreaElement).value);
    return true;
  });
  容器.focus();
  await userEvent.keyboard('{Control>}c{/Control}');
  expect(复制了).toEqual(['第1行\n第2行\n第3行']);
  expect(日志.shadow.activeElement).toBe(容器);
});
