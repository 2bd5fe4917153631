/*
 * Checks in a browser how startup and loading errors are summarised, detailed, classified and
 * shown. A shared maintenance error and a helper for interface errors supply most of the inputs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 接口请求错误, 网络请求错误, 读不懂码 } from '../../../toolkit/request/failure-texts';
import { 生成错误详情文本 } from '../kit/failure/error-details';
import { 没读全事件 } from '../kit/failure/incomplete';
import { 创建加载失败视图, 概括错误 } from '../kit/failure/load-error-view';
import { 判断网络错误 } from '../session/service-status';

const 维护中 = new 网络请求错误('升级', { 错误码: '服务维护中', 预计恢复分钟: 5 });

/**
 * The path's last segment, me, becomes the prefix of the summary. With a null code the summary
 * shows the message, otherwise the code.
 */
function 接口错误(错误码: string | null): 接口请求错误 {
  const 错误 = new 接口请求错误('没有成功', 错误码);
  错误.接口路径 = '/api/project/vorbel/me';
  return 错误;
}

afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

test.each<[unknown, string]>([
  [接口错误(null), 'me：没有成功'],
  [接口错误('请求无效'), 'me：请求无效'],
  [new RangeError('太大'), 'RangeError：太大'],
  ['一句话', '一句话'],
])('%s 概括成“%s”', (错误, 文本) => expect(概括错误(错误)).toBe(文本));

test('报错详情：不是错误对象的有五行，接口错误多出路径和服务端的话', () => {
  expect(生成错误详情文本('一句话').split('\n')).toHaveLength(5);
  // Lines six and seven are the two extras; join() puts a comma between them, which the pattern
  // expects.
  expect(生成错误详情文本(接口错误('请求无效')).split('\n').slice(5, 7).join()).toMatch(
    /: \/api\/project\/vorbel\/me,.*: 请求无效$/,
  );
});

// The second value is whether the device is offline. A plain error counts as a network error just
// when offline, while a failed module download counts even when online.
test.each<[unknown, boolean, boolean]>([
  [new Error('断了'), true, true],
  [new Error('别的'), false, false],
  [接口错误('未登录'), true, false],
  [维护中, true, false],
  [new TypeError('Failed to fetch dynamically imported module: x'), false, true],
])('%s（断网：%s）算网络错误：%s', (错误, 断网, 是) => expect(判断网络错误(错误, 断网)).toBe(是));

test('读不懂的回答也有详情可以复制，说得出是哪个接口', () => {
  const 错误 = Object.assign(new 网络请求错误('没能读懂', 读不懂码), { 接口路径: '/api/project/vorbel/journey' });
  const 画面 = 创建加载失败视图(错误, async () => undefined);
  expect(画面.querySelector('pre')?.textContent).toContain('/api/project/vorbel/journey');
});

// The listener sits on the body, so the event must bubble up from the view. Polling allows it to
// arrive after the append.
test('失败的画面告诉外壳有东西没读到', async () => {
  const 听到 = vi.fn();
  document.body.addEventListener(没读全事件, 听到, { once: true });
  document.body.append(创建加载失败视图(维护中, async () => undefined));
  await expect.poll(() => 听到.mock.calls.length).toBe(1);
});
