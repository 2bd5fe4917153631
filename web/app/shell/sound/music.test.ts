/*
 * Tests the music controller against a fake backend that records the order of its calls. The
 * effects module is mocked so that importing the controller needs no real player.
 */
import { expect, test, vi } from 'vitest';

vi.mock('./effects', () => ({ 读取开关: () => true, 播放器: {}, 渐变音量: () => undefined }));

import { 背景音乐控制器 } from './music';
import type { 背景音乐后端 } from './music-backends';

function 造(别的在放 = false) {
  const 做过: string[] = [];
  const 记 = (名: string) => async () => void 做过.push(名);
  const 后端: 背景音乐后端 = {
    准备: 记('准备'),
    开始: 记('开始'),
    渐变到: 记('渐变'),
    暂停: 记('暂停'),
    继续: 记('继续'),
    淡出并停止: 记('停止'),
    其他音频播放中: async () => 别的在放,
  };
  const 开关 = { 开: true };
  const 控制器 = new 背景音乐控制器({ 后端, 读取开关: () => 开关.开, 日志: () => undefined });
  控制器.设置想放(true);
  // A timer fires after the pending promise callbacks, so the controller's queue has drained by
  // then.
  const 走完 = () => new Promise((完成) => setTimeout(完成));
  return { 控制器, 后端, 开关, 做过, 走完 };
}

test('离开就停，回来接着放，关了声音就收掉', async () => {
  const { 控制器, 开关, 做过, 走完 } = 造();
  // The repeated foreground report must add no call.
  for (const 前台 of [true, true, false, true]) {
    控制器.设置前台(前台);
    await 走完();
  }
  开关.开 = false;
  控制器.重新评估();
  await 走完();
  开关.开 = true;
  控制器.重新评估();
  await 走完();
  expect(做过).toEqual(['准备', '开始', '暂停', '继续', '停止', '开始']);
});

test('下载时人已经走了就不放；没下载成的，下次再试', async () => {
  const { 控制器, 后端, 做过, 走完 } = 造();
  vi.spyOn(后端, '准备')
    .mockRejectedValueOnce(new Error('没有网'))
    .mockImplementationOnce(async () => 控制器.设置想放(false));
  // The helper has already queued one evaluation, so two run here: the first meets the failed
  // download, the second loses the wish while downloading.
  控制器.设置前台(true);
  await 走完();
  expect(做过).toEqual([]);
  控制器.设置想放(true);
  await 走完();
  expect(做过).toEqual(['开始']);
});

test('别的声音在放时不抢', async () => {
  const { 控制器, 做过, 走完 } = 造(true);
  控制器.设置前台(true);
  await 走完();
  expect(做过).toEqual([]);
});
