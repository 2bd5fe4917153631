/// <reference types="vite/client" />
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 组件基类 } from '../../toolkit/base';
import type { JSON值, JSON对象 } from '../../toolkit/contracts/envelope';
import { 记住当前语言 } from '../../toolkit/contracts/language';
import { API管理器, type 请求选项 } from '../../toolkit/request/api-manager';
import { 加法演示 } from './add-demo';
import { 演示应用 } from './demo-app';
import { 上传演示 } from './file-upload-demo';
import { 推送演示 } from './ws-demo';

/**
 * One captured request; a test calls its third member to answer whenever it likes, even out of
 * order.
 */
type 待答 = { 体: JSON值; 选项: 请求选项; 回答: (数据: JSON对象) => void };
let 待答们: 待答[] = [];

beforeEach(() => {
  记住当前语言('zh-CN');
  待答们 = [];
  // No request settles by itself. The options are the first object among the remaining arguments,
  // which may also hold callbacks.
  vi.spyOn(API管理器, '请求postJson').mockImplementation((_路径, 体, ...其余) => {
    const 选项 = (其余.find((项) => typeof 项 === 'object') ?? {}) as 请求选项;
    return new Promise((完成) => 待答们.push({ 体, 选项, 回答: (data) => 完成({ status: 'success', data }) }));
  });
});
afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

/**
 * Resolves only once the shadow root holds more than one child, so tests never query a half-built
 * element.
 */
async function 放进页面<元素 extends 组件基类>(元素: 元素): Promise<元素> {
  document.body.append(元素);
  await vi.waitFor(() => expect(元素.shadow.children.length).toBeGreaterThan(1), 30_000);
  return 元素;
}

test('加法：打字很快时只显示最后一次的回答，清空就取消', async () => {
  const 演示 = await 放进页面(new 加法演示({ a: 1, b: 2 }));
  const 结果 = () => 演示.shadow.querySelector('output')?.textContent;
  const 输入框 = 演示.shadow.querySelector('tovk-form-number') as 组件基类;
  await 输入框.等待初始化();
  const 字段 = 输入框.shadow.querySelector('input') as HTMLInputElement;
  const 打字 = (文字: string) => {
    字段.value = 文字;
    字段.dispatchEvent(new Event('input'));
  };
  // The first request, 1 + 2, comes from loading the element; typing 5 sends the second and must
  // abort the first.
  打字('5');
  await vi.waitFor(() => expect(待答们).toHaveLength(2), 30_000);
  expect(待答们.map(({ 体, 选项 }) => [体, 选项.信号?.aborted])).toEqual([
    [{ a: 1, b: 2 }, true],
    [{ a: 5, b: 2 }, false],
  ]);
  待答们[1]?.回答({ res: 7 });
  await vi.waitFor(() => expect(结果()).toBe('7'), 30_000);
  // The aborted request answers late with 3. The zero timeout lets pending promise callbacks run,
  // so a wrong overwrite of 7 would show.
  待答们[0]?.回答({ res: 3 });
  await new Promise((完成) => setTimeout(完成));
  expect(结果()).toBe('7');

  // Typing 6 sends request index 2; clearing the field aborts it and sends no fourth, so the count
  // stays at 3.
  打字('6');
  打字('');
  expect([结果(), 待答们[2]?.选项.信号?.aborted, 待答们.length]).toEqual(['请输入两个数字', true, 3]);
});

test('推送：再按一次先关掉旧的连接，旧的回调改不了新的', async () => {
  const 演示 = await 放进页面(new 推送演示());
  const 请求 = vi.mocked(API管理器.请求postJson);
  const 发送按钮 = 演示.shadow.querySelectorAll('button, tovk-button-primary')[1] as unknown as {
    获得禁用(): boolean;
  };
  // Takes the callbacks of the given call and reports an open fake socket through them, as a real
  // connection would.
  const 连上 = (第几次: number) => {
    const [, , 信息, 连接, 关闭] = 请求.mock.calls[第几次] as unknown as [
      string,
      JSON值,
      (消息: JSON对象) => void,
      (发送: () => void, 连接: WebSocket) => void,
      () => void,
    ];
    const 假连接 = { readyState: WebSocket.OPEN, close: vi.fn() };
    连接(vi.fn(), 假连接 as unknown as WebSocket);
    return { 信息, 关闭, 假连接 };
  };
  void 演示.开始测试();
  const 旧 = 连上(0);
  expect(发送按钮.获得禁用()).toBe(false);

  void 演示.开始测试();
  expect([旧.假连接.close.mock.calls.length, 发送按钮.获得禁用()]).toEqual([1, true]);
  const 新 = 连上(1);
  // Callbacks of the replaced connection fire late; they must neither disable the button nor reach
  // the output.
  旧.关闭();
  旧.信息({ data: '旧的' });
  新.信息({ data: '新的' });
  expect([发送按钮.获得禁用(), 演示.shadow.querySelector('output')?.textContent]).toEqual([false, '新的']);
  演示.remove();
  await vi.waitFor(() => expect(新.假连接.close).toHaveBeenCalledOnce(), 30_000);
});

test('上传：同名同大小只列一次，空说明不发送，失败后文件还在', async () => {
  const 上传 = vi.spyOn(API管理器, '通用请求').mockRejectedValue(new Error('放不下'));
  const 演示 = await 放进页面(new 上传演示());
  const 列出 = () => [...演示.shadow.querySelectorAll('[title$=".txt"]')].map((行) => 行.textContent);
  // The first two files share a name and a size of 3 bytes, so one is dropped; the third has 9
  // bytes and stays.
  演示.追加文件([new File(['一'], 'a.txt'), new File(['二'], 'a.txt'), new File(['长一些'], 'a.txt')]);
  expect(列出()).toEqual(['a.txt', 'a.txt']);
  // Index 9 does not exist and changes nothing; index 0 then leaves one file.
  演示.移除文件(9);
  演示.移除文件(0);
  await 演示.执行上传操作();
  const 表单 = 上传.mock.calls[0]?.[3] as FormData;
  expect([表单.getAll('files').length, 表单.has('description')]).toEqual([1, false]);
  expect(演示.shadow.querySelector('[role=alert]')?.textContent).toBe('上传失败放不下');
  expect(列出()).toEqual(['a.txt']);
});

/** 页面自己的设置不摆出来；动态表单就是表单。其余每个组件都要能在陈列室里试到。 */
const 不陈列 = new Set([
  'tovk-set-theme',
  'tovk-set-debug',
  'tovk-set-html-full',
  'tovk-login-check',
  'tovk-dynamic-form',
]);

/**
 * Recurses because `querySelectorAll` does not look inside shadow roots.
 */
function 收集标签(根: ParentNode): string[] {
  return [...根.querySelectorAll('*')].flatMap((元素) => [
    元素.localName,
    ...(元素.shadowRoot ? 收集标签(元素.shadowRoot) : []),
  ]);
}

test('工具包的每个组件都在陈列室里', async () => {
  const 源码们 = import.meta.glob<string>(['../../toolkit/**/*.ts', '!**/*.test.ts'], {
    query: '?raw',
    import: 'default',
    eager: true,
  });
  const 全部 = Object.values(源码们).flatMap((源码) =>
    [...源码.matchAll(/注册组件\('(tovk-[\w-]+)'/g)].map(([, 标签 = '']) => 标签),
  );
  // Guards against a pattern that matches nothing, which would let the check below pass empty.
  expect(全部.length).toBeGreaterThan(30);
  await 放进页面(new 演示应用());
  const 漏了的 = () => {
    const 有的 = new Set(收集标签(document));
    return 全部.filter((标签) => !有的.has(标签) && !不陈列.has(标签));
  };
  await expect.poll(漏了的).toEqual([]);
});
