/*
 * Pairs two components with hand-written DOM showing the same content, for the side-by-side
 * comparison to time in turns. Each function builds its view from shared data, appends it to the
 * body and finishes once the view has reached the state to be compared. None of them cleans up,
 * because 计时 empties the body before every run.
 */
import { 日志组件 } from '../web/toolkit/log-viewer';
import { 表格组件 } from '../web/toolkit/table';
import type { 对比 } from './run-in-page';

const 数据 = Array.from({ length: 100 }, (_, id) => ({
  id,
  名字: `用户${id}`,
  城市: '上海',
  邮箱: `u${id}@a.b`,
  时间: '2026-01-01',
}));
const 字段们 = ['id', '名字', '城市', '邮箱', '时间'] as const;

const 用表格组件 = () => {
  const 表 = new 表格组件<(typeof 数据)[number]>({
    行键: ({ id }) => id,
    每页数量: 100,
    列配置: 字段们.map((字段名) => ({ 字段名, 显示名: 字段名 })),
    // The rows are at hand, so no network time enters the comparison.
    加载数据: async () => ({ 数据, 总数: 100 }),
  });
  document.body.append(表);
  return new Promise<void>((完成) => {
    表.监听发出事件<{ 加载中: boolean }>('加载状态变化', ({ detail }) => {
      if (!detail.加载中) 完成();
    });
  });
};

/** 同样的行和格：能聚焦、有行键、悬停看全文。 */
const 手写表格 = () => {
  const 外 = document.createElement('div');
  const 样式 = document.createElement('style');
  样式.textContent = `
    table { width: 100%; table-layout: fixed; border-collapse: separate; border-spacing: 0; }
    td { height: 44px; padding: 4px 12px; overflow: clip; text-overflow: ellipsis; white-space: nowrap; border-top: 1px solid #ddd; }`;
  const 表 = document.createElement('table');
  const 表头 = 表.createTHead().insertRow();
  for (const 字段 of 字段们) 表头.append(Object.assign(document.createElement('th'), { textContent: 字段 }));
  const 表体 = 表.createTBody();
  for (const 行 of 数据) {
    const 行元素 = document.createElement('tr');
    行元素.tabIndex = 0;
    行元素.dataset.rowKey = String(行.id);
    行元素.ariaSelected = 'false';
    for (const 字段 of 字段们) {
      const 格 = document.createElement('td');
      格.textContent = String(行[字段]);
      格.title = 格.textContent;
      行元素.append(格);
    }
    表体.append(行元素);
  }
  // The shadow root keeps the table and td rules away from the rest of the page.
  外.attachShadow({ mode: 'open' }).append(样式, 表);
  document.body.append(外);
};

const 千行 = Array.from({ length: 1000 }, (_, 序) => `06:00:00 [info] 第 ${序} 条`);
const 帧 = () => new Promise(requestAnimationFrame);

/** 已经满了一千行，再一行行来五百行。 */
const 用日志组件 = async () => {
  const 日志 = new 日志组件();
  日志.style.height = '600px';
  document.body.append(日志);
  日志.添加多条日志(千行);
  // The full log gets a frame of its own before single lines arrive.
  await 帧();
  // The second half of the same lines serves as the 500 new ones.
  for (const 行 of 千行.slice(500)) 日志.添加日志(行);
  await 帧();
};

const 手写日志 = async () => {
  const 框 = document.createElement('div');
  框.style.cssText = 'height: 600px; overflow: hidden auto;';
  const 加 = (文本: string) => {
    const 行 = document.createElement('div');
    行.textContent = 文本;
    框.append(行);
  };
  document.body.append(框);
  千行.forEach(加);
  // The browser cuts this down to the largest possible offset, which shows the last line.
  框.scrollTop = 框.scrollHeight;
  await 帧();
  for (const 行 of 千行.slice(500)) {
    // One line goes out for each that comes in, so the box stays at 1,000 lines.
    框.firstChild?.remove();
    加(行);
  }
  框.scrollTop = 框.scrollHeight;
  await 帧();
};

/**
 * The table runs 101 rounds; the log takes the default of 21.
 */
export const 对比们: 对比[] = [
  { 名称: 'a page of 100 rows: data table / hand-written DOM', 上限: 1.5, 轮数: 101, 我们: 用表格组件, 对照: 手写表格 },
  { 名称: '500 more log lines when full: log viewer / hand-written DOM', 上限: 1.5, 我们: 用日志组件, 对照: 手写日志 },
];
