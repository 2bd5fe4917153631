/*
 * Walks the picture comparison from the first answer to the saved result, through a failed save
 * and a request that never gets a reply.
 */
import { expect, test } from 'vitest';
import { 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 三个回答, 四张图, 存好了, 打开测肤 } from './steps.ts';

const 旅程 = 准备旅程();

test('对比图：退一步改答案；没存上的，问过才丢；起点没有回音也不拦人；重新打开还在', async () => {
  const 页 = await 打开测肤(旅程);
  await 依次按(页, /^图片对比测试/, /^干燥/, '上一题');
  await 页.getByRole('button', { name: /^干燥/, pressed: true }).waitFor();
  await 旅程.站点.控制('rules', { path: 'database', fault: 'fail' });
  await 依次按(页, ...四张图, ...三个回答);
  await 按钮(页, '重试保存肤质档案').waitFor();
  await 旅程.站点.控制('rules', {}, 'DELETE');
  await 依次按(页, '关闭肤质测试', '留下');
  // The handler neither answers nor aborts, so the request stays open.
  await 页.route('**/skin/baseline-save*', () => undefined);
  const 没有回音的 = 页.waitForRequest('**/skin/baseline-save*');
  await 按(页, '重试保存肤质档案');
  const 起点 = await 没有回音的;
  await 存好了(页, 'OSPT');
  // failure() is null while a request hasn't failed, so an aborted one would be caught here.
  expect(起点.failure(), '等到页面不再等它，才说存好了').toBeNull();
  await 页.reload();
  await 说了(页, /当前档案：OSPT/);
});
