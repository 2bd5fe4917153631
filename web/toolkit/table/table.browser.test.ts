/*
 * Runs the table in a real browser and checks loading, paging, sorting, focus, selection and
 * copying through the elements a user would touch. 建表 mounts a table whose loader leaves each
 * request open and stores it in 待答们; the test then answers or fails it in whatever order it needs.
 * The usual path is to act, wait a round for the new request to appear, answer the latest one and
 * look at the shadow DOM. Cleanup after each test empties the body and restores the spies.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 获得当前焦点 } from '../overlay/focus';
import { 显示网络不稳提示 } from '../request/failure-toasts';
import { type 表格加载请求, 表格组件, type 表格配置 } from '.';

type 行 = { id: number | string; 名: string | null; 量: number };
type 待答 = {
  请求: 表格加载请求;
  答: (数据: 行[], 总数?: number) => Promise<void>;
  败: (错误: Error) => Promise<void>;
};

/**
 * The second row has a null name, and 量 counts up from 0; 造行(1, 3) gives ids 1, 2 and 3.
 */
const 造行 = (起: number, 数: number): 行[] =>
  Array.from({ length: 数 }, (_, 序) => ({ id: 起 + 序, 名: 序 === 1 ? null : `名${起 + 序}`, 量: 序 }));
const 等一轮 = () => new Promise<void>((完成) => setTimeout(完成, 20));

/** 加载由测试来答，谁先谁后都由它定。 */
function 建表(配置: Partial<表格配置<行>> = {}) {
  const 待答们: 待答[] = [];
  const 表 = new 表格组件<行>({
    行键: ({ id }) => id,
    列配置: [
      { 字段名: '名', 显示名: '名字', 可排序: true, 可筛选: true },
      { 字段名: '量', 显示名: '数量', 可排序: true },
    ],
    加载数据: (请求) =>
      new Promise((完成, 失败) => {
        待答们.push({
          请求,
          答: (数据, 总数 = 数据.length) => {
            完成({ 数据, 总数 });
            return 等一轮();
          },
          败: (错误) => {
            失败(错误);
            return 等一轮();
          },
        });
      }),
    ...配置,
  });
  document.body.append(表);
  const 最新 = () => 待答们.at(-1) as 待答;
  // Button texts live in the shadow roots of the button components, so each element in the range
  // is looked into. A string must match exactly, so 名字 no longer fits once a sort mark is added; a
  // pattern still does.
  const 按钮 = (文字: string | RegExp, 范围: ParentNode = 表.shadow) =>
    [...范围.querySelectorAll<HTMLElement>('*')]
      .flatMap((元素) => [...(元素.shadowRoot?.querySelectorAll('button') ?? [])])
      .find((项) => (typeof 文字 === 'string' ? 项.textContent === 文字 : 文字.test(项.textContent))) as HTMLElement;
  const 翻页 = (文字: string) => 按钮(文字, 表.shadow.querySelector('tovk-pagination')?.shadowRoot as ShadowRoot);
  const 行们 = () => [...表.shadow.querySelectorAll<HTMLElement>('tbody tr')];
  const 格 = (行: number, 列: number) => 行们()[行]?.children[列] as HTMLElement;
  return { 表, 待答们, 最新, 按钮, 翻页, 行们, 格 };
}

const 焦点文字 = () => 获得当前焦点()?.textContent;

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

test('换页后马上排序：旧请求中止，它晚到的答复不显示', async () => {
  const { 最新, 按钮, 翻页, 格, 待答们 } = 建表();
  await 等一轮();
  await 最新().答(造行(1, 10), 50);
  翻页('下一页').click();
  await 等一轮();
  按钮('名字').click();
  await 等一轮();
  // The three requests in order: first load, page 2, sort. Sorting stays on page 2.
  const [, 换页, 排序] = 待答们 as [待答, 待答, 待答];
  expect([换页.请求.信号.aborted, 排序.请求.页码]).toEqual([true, 2]);
  expect(排序.请求.排序列表).toEqual([{ field: '名', direction: 'asc' }]);
  await 排序.答(造行(100, 10), 50);
  await 换页.答(造行(200, 10), 70);
  expect(格(0, 0).textContent).toBe('名100');
});

test('筛选后页数变少：退到最后一页再要一次', async () => {
  const { 表, 最新, 翻页, 待答们 } = 建表();
  await 等一轮();
  await 最新().答(造行(1, 10), 50);
  // 50 rows at 10 per page make 5 pages; four clicks go to the last one.
  for (let 次 = 0; 次 < 4; 次 += 1) {
    翻页('下一页').click();
    await 等一轮();
    await 最新().答(造行(1, 10), 50);
  }
  // Not awaited, because it ends only after the test has answered.
  void 表.刷新数据();
  // A total of 12 leaves 2 pages, so the request for page 5 is followed by one for page 2.
  await 最新().答([], 12);
  expect(待答们.slice(-2).map(({ 请求 }) => 请求.页码)).toEqual([5, 2]);
  await 最新().答(造行(11, 2), 12);
  expect(翻页('下一页')).toHaveProperty('disabled', true);
});

test('键盘排序：三次回到不排序，多列编号，焦点留在同一列，列宽不丢', async () => {
  const { 表, 最新, 按钮 } = 建表();
  await 等一轮();
  await 最新().答(造行(1, 3));
  const 手柄 = 表.shadow.querySelector<HTMLElement>('th [role="separator"]');
  for (let 次 = 0; 次 < 40; 次 += 1) 手柄?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }));
  按钮('名字').focus();
  const 看到的: (string | null | undefined)[] = [];
  for (let 次 = 0; 次 < 3; 次 += 1) {
    await userEvent.keyboard('{Enter}');
    await 等一轮();
    await 最新().答(造行(1, 3));
    看到的.push(焦点文字());
    if (次 > 0) continue;
    按钮('数量').click();
    await 等一轮();
    await 最新().答(造行(1, 3));
    看到的.push(按钮(/数量/).textContent);
    按钮(/名字/).focus();
  }
  // 名 goes up, down and off; once it is gone, 量 moves from second to first place.
  expect(看到的).toEqual(['名字 ▲1', '数量 ▲2', '名字 ▼1', '名字']);
  expect(按钮(/数量/).textContent).toBe('数量 ▲1');
  expect(表.shadow.querySelector('th')?.offsetWidth).toBe(50);
});

test('加载途中再按同一列也算数；主人刷新时，行里的焦点留在原处', async () => {
  const { 表, 最新, 按钮, 行们 } = 建表({ 操作列表: [{ 名称: '编辑', 回调: () => undefined }] });
  await 等一轮();
  await 最新().答(造行(1, 3));
  // The header is redrawn only when a load ends, so the button still reads 名字 on the second click.
  for (let 次 = 0; 次 < 2; 次 += 1) {
    按钮('名字').click();
    await 等一轮();
  }
  expect(最新().请求.排序列表).toEqual([{ field: '名', direction: 'desc' }]);
  按钮('编辑', 行们()[2]).focus();
  // Row 3 now comes first; the focus follows its key, not its position.
  await 最新().答(造行(1, 3).reverse());
  expect([焦点文字(), 表.shadow.activeElement?.closest('tr')?.dataset.rowKey]).toEqual(['编辑', '3']);
});

test('加载失败和重复的行键：说明原因，原来的行还在；重试成功就消失', async () => {
  const { 表, 最新, 按钮, 行们 } = 建表();
  const 提示 = () => {
    const 框 = 表.shadow.querySelector<HTMLElement>('[role="alert"]');
    return 框?.offsetParent === null ? null : 框?.querySelector('span')?.textContent;
  };
  await 等一轮();
  await 最新().答(造行(1, 3));
  void 表.刷新数据();
  // Both rows have key 5, so the page is refused and the 3 old rows stay.
  await 最新().答([...造行(5, 1), ...造行(5, 1)]);
  expect([提示(), 行们().length]).toEqual(['加载失败：表格行键重复: 5', 3]);
  按钮('重试').click();
  await 等一轮();
  await 最新().败(new Error('网络不通'));
  expect([提示(), 行们().length]).toEqual(['加载失败：网络不通', 3]);
  按钮('重试').click();
  await 等一轮();
  await 最新().败(new Error('网络不通'));
  显示网络不稳提示();
  // The button in the notice makes the table load again, because it is showing an error.
  document.querySelector<HTMLElement>('[data-notice] button')?.click();
  await 等一轮();
  await 最新().答([]);
  expect([提示(), 行们()[0]?.textContent, 表.shadow.querySelector('td')?.colSpan]).toEqual([null, '暂无数据', 2]);
});

test('加载途中移走又放回：旧答复丢掉，重新加载', async () => {
  const { 表, 待答们, 最新, 格 } = 建表();
  await 等一轮();
  表.remove();
  await 等一轮();
  expect(待答们[0]?.请求.信号.aborted).toBe(true);
  document.body.append(表);
  await 等一轮();
  await 最新().答(造行(7, 2));
  // The answer to the first request comes after the second and changes nothing.
  await 待答们[0]?.答(造行(1, 3));
  expect([待答们.length, 格(0, 0).textContent]).toEqual([2, '名7']);
});

test('只用键盘：选一段、复制、编辑、翻页，焦点一直在', async () => {
  const 写入 = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const 编辑 = vi.fn(async () => ({ 需要刷新: true }));
  const { 表, 最新, 行们 } = 建表({ 操作列表: [{ 名称: '编辑', 回调: 编辑 }] });
  await 等一轮();
  await 最新().答(造行(1, 3), 30);
  行们()[0]?.focus();
  await userEvent.keyboard('{Enter}{ArrowDown}{ArrowDown}{Shift>}{Enter}{/Shift}{Control>}c{/Control}');
  // Three rows are selected, so whole rows are copied, with null written as NULL.
  expect(写入).toHaveBeenLastCalledWith('名1\t0\nNULL\t1\n名3\t2');
  expect(表.获得选中行键()).toEqual([1, 2, 3]);

  await userEvent.keyboard('{Tab}{Enter}');
  await 等一轮();
  await 最新().答(造行(1, 3), 30);
  expect(编辑).toHaveBeenCalledWith(造行(1, 3)[2]);
  expect(焦点文字()).toBe('编辑');

  // From the last row's button, Tab reaches the next-page button. 30 rows make 3 pages, so it is
  // enabled again once page 2 has loaded.
  await userEvent.keyboard('{Tab}{Enter}');
  await 等一轮();
  expect(最新().请求.页码).toBe(2);
  // 浏览器在下一帧才拿走禁用按钮的焦点。
  await new Promise((完成) => setTimeout(完成, 60));
  await 最新().答(造行(11, 3), 30);
  expect(焦点文字()).toBe('下一页');
});

test('点选：Shift 从起点重新算；右键不打散选好的几行；只选一行时复制点到的那格', async () => {
  const 写入 = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const { 表, 最新, 格, 行们 } = 建表();
  await 等一轮();
  // The text "1" and the number 1 on one page must count as two different keys.
  await 最新().答([{ id: '1', 名: '', 量: 0 }, ...造行(1, 5)]);
  const 点 = (行: number, 修饰: MouseEventInit = {}, 类型 = 'click') =>
    格(行, 0).dispatchEvent(new MouseEvent(类型, { bubbles: true, cancelable: true, ...修饰 }));
  const 按复制 = async () => {
    await 等一轮();
    [...document.querySelectorAll<HTMLElement>('[role="menuitem"]')].at(-1)?.click();
  };
  const 复制 = async () => {
    await 按复制();
    await vi.waitFor(() => expect(写入).toHaveBeenCalled(), 30_000);
    const 文字 = 写入.mock.calls[0]?.[0];
    // Cleared so that the next copy is again call 0.
    写入.mockClear();
    return 文字;
  };
  点(2);
  点(5, { shiftKey: true });
  expect(表.获得选中行键()).toEqual([2, 3, 4, 5]);
  点(1, { shiftKey: true });
  expect(表.获得选中行键()).toEqual([1, 2]);
  // The first Ctrl click adds row 4, the second takes it away again.
  点(4, { ctrlKey: true });
  点(4, { ctrlKey: true });
  expect(表.获得选中行键()).toEqual([1, 2]);
  点(2, {}, 'contextmenu');
  expect(await 复制()).toBe('名1\t0\nNULL\t1');
  点(0, {}, 'contextmenu');
  expect(表.获得选中行键()).toEqual(['1']);
  await 按复制();
  // 空的一格：剪贴板里原来的还在。
  await vi.waitFor(() => expect(document.body.textContent).toContain('没有选中的内容'), 30_000);
  expect(写入).not.toHaveBeenCalled();
  // 最后点的格子在刚取消选中的那一行：复制的是还选着的整行。
  点(3);
  点(4, { ctrlKey: true });
  点(4, { ctrlKey: true });
  // Sent to the row itself, so no cell is chosen and the last clicked cell stays in row 4.
  行们()[3]?.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
  expect(await 复制()).toBe('名3\t2');
  // 起点的行不在新的一页里：Shift 当作普通点击。
  void 表.刷新数据();
  await 最新().答(造行(20, 4));
  点(3, { shiftKey: true });
  expect(表.获得选中行键()).toEqual([23]);
});
