/*
 * Exercises the file picker through synthetic drops, without the system dialog. The helper mounts
 * a picker, turns its events into a flat log of short strings and returns ways to drop files and
 * read the names held. The tests then compare that log and the list, which checks the order of
 * events as well as their content.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { 记住当前语言 } from '../contracts/language';
import { 文件选择器, type 文件选择器配置 } from './file-picker';

const 等 = (毫秒 = 0) => new Promise((完成) => setTimeout(完成, 毫秒));
const 文件 = (名: string, 大小 = 1, type = '') => new File([new Uint8Array(大小)], 名, { type });

beforeEach(() => 记住当前语言('zh-CN'));
afterEach(() => document.body.replaceChildren());

async function 打开(配置: 文件选择器配置) {
  const 选择器 = new 文件选择器(配置);
  const 经过: string[] = [];
  for (const 事件 of ['变化', '校验失败', '上传开始', '上传进度', '上传完成', '上传取消', '上传失败']) {
    选择器.addEventListener(事件, (项) => {
      const { 消息, 百分比 } = (项 as CustomEvent).detail;
      // Logs the message if there is one, otherwise the percentage, otherwise the event's own
      // name.
      经过.push(消息 ?? (百分比 === undefined ? 事件 : `${百分比}%`));
    });
  }
  document.body.append(选择器);
  await 选择器.等待初始化();
  const 放下 = (...文件们: File[]) => {
    const dataTransfer = new DataTransfer();
    for (const 项 of 文件们) dataTransfer.items.add(项);
    // Must be cancelable, or defaultPrevented would stay false whatever the picker does.
    const 事件 = new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true, composed: true });
    // Sent to the button's parent, since that wrapper is what listens for drops.
    选择器.shadow.querySelector('button')?.parentElement?.dispatchEvent(事件);
    return 事件.defaultPrevented;
  };
  const 名字们 = () => 选择器.获得文件列表().map(({ name }) => name);
  return { 选择器, 经过, 放下, 名字们 };
}

test('逐个检查类型、大小和数量；同名同大小的不重复', async () => {
  const { 经过, 放下, 名字们 } = await 打开({
    允许多选: true,
    接受类型: 'image/*, .pdf',
    单文件最大字节: 1024,
    最大文件数: 2,
  });
  放下(文件('A.PDF', 1024), 文件('a.txt', 1, 'text/plain'), 文件('b.png', 1025, 'image/png'));
  // A.PDF is already listed and is skipped without a message, c.png fills the second place, and
  // d.png meets the limit of two.
  放下(文件('A.PDF', 1024), 文件('c.png', 3, 'image/png'), 文件('d.png', 3, 'image/png'));
  expect(名字们()).toEqual(['A.PDF', 'c.png']);
  expect(经过).toEqual(['文件 a.txt 类型不符合要求', '文件 b.png 超过 1 KB', '变化', '最多选择 2 个文件', '变化']);
});

test('只选一个时取第一个合格的，下一次选择替换它', async () => {
  const { 放下, 名字们 } = await 打开({ 接受类型: '.png' });
  放下(文件('a.txt'), 文件('b.png'), 文件('c.png'));
  expect(名字们()).toEqual(['b.png']);
  // A new selection replaces the old one even if nothing in it passes, so the list ends up empty.
  放下(文件('a.txt'));
  expect(名字们()).toEqual([]);
});

test('取消上传：马上能重来，迟到的进度不动，期间不收文件', async () => {
  let 报告: (百分比: number) => void = () => undefined;
  const { 选择器, 经过, 放下, 名字们 } = await 打开({
    上传命令: (_, { 信号, 报告进度 }) => {
      // Kept outside the command so the test can report progress after cancelling, as a slow
      // transfer might.
      报告 = 报告进度;
      return new Promise((_完成, 失败) => 信号.addEventListener('abort', () => 失败(信号.reason)));
    },
  });
  放下(文件('a.png'));
  const 上传 = 选择器.上传();
  报告(140);
  expect(放下(文件('b.png'))).toBe(true); // 仍要拦住浏览器去打开它
  选择器.清空();
  expect(名字们()).toEqual(['a.png']);
  选择器.取消上传();
  报告(50);
  await 上传;
  // 0% comes before 上传开始 because the bar is reset first; 140 is clamped to 100, and the 50
  // reported after cancelling leaves no trace.
  expect(经过).toEqual(['变化', '0%', '上传开始', '100%', '上传取消']);
  await 等();
  expect(选择器.shadow.querySelector('tovk-alert')?.shadowRoot?.textContent).toContain('文件上传已取消');
});
