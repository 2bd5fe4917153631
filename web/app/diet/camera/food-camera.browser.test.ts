/*
 * Drives the food camera in a real browser, with a canvas stream in place of the device camera and
 * a stub in place of the confirmation form. Each test opens a camera through 打开, presses the
 * view's own buttons and then polls for the outcome. Streams, received files, events and the
 * form's state are collected in shared variables that are replaced before each test, so the checks
 * can look at what the camera did as well as at what it shows.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { AI同意被拒错误 } from '../../shell/consent/ai-consent';
import { 结束全部交互层 } from '../../shell/layers/interaction-layer';
import { 计算取景 } from './capture';
import { 食物相机 } from './food-camera';
import type { 食物相机配置 } from './options';

const 等到 = (看: () => unknown) => expect.poll(看, { interval: 20 });

let 流们: MediaStream[];
let 收到的: File[][];
let 事件们: string[];
/**
 * State of the stub form: whether it is saving, whether the camera holds it now, and the callback
 * to run once saving is done.
 */
let 表单: { 保存中: boolean; 借着: boolean; 存好了?: () => void };

/** 1920 × 1080，只有正中的正方形是绿的。 */
function 假镜头(): MediaStream {
  const 画布 = 创建元素('canvas', { width: 1920, height: 1080 });
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  const 流 = 画布.captureStream();
  // Keeps repainting because a canvas stream gets new frames when the canvas changes. The loop
  // ends by itself once the camera has stopped the stream.
  const 画 = () => {
    笔.fillStyle = '#f00';
    笔.fillRect(0, 0, 1920, 1080);
    笔.fillStyle = '#0f0';
    笔.fillRect(420, 0, 1080, 1080);
    if (流.active) setTimeout(画, 60);
  };
  画();
  流们.push(流);
  return 流;
}

beforeEach(() => {
  记住当前语言('zh-CN');
  [流们, 收到的, 事件们, 表单] = [[], [], [], { 保存中: false, 借着: false }];
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => 假镜头());
});

afterEach(() => {
  结束全部交互层();
  vi.restoreAllMocks();
});

function 打开(配置: Partial<食物相机配置> = {}): 食物相机 {
  const 相机 = new 食物相机({
    ...{ 日期: '2026-03-04', 餐次名称: '午餐', 初始文件组: [] },
    async 识别命令(文件组) {
      收到的.push(文件组);
      return { 成功: true, 说明: '' };
    },
    借用确认界面() {
      表单.借着 = true;
      return {
        ...{ 元素: 创建元素('div'), 保存区域: 创建元素('div'), 正在保存: () => 表单.保存中, 提示核对() {} },
        设置保存完成处理: (存好了) => Object.assign(表单, { 存好了 }),
        归还: () => Object.assign(表单, { 借着: false }),
      };
    },
    ...配置,
  });
  // Holds on to this test's array. The shared variable is replaced before the next test, so a late
  // event from this camera cannot end up in that test's list.
  const 记到 = 事件们;
  for (const 名 of ['已保存', '已关闭', '手动录入']) 相机.addEventListener(名, () => 记到.push(名));
  相机.打开(document.body);
  return 相机;
}

async function 按快门({ 视图 }: 食物相机): Promise<void> {
  // The shutter stays disabled until the preview is ready, and clicking a disabled button does
  // nothing.
  await 等到(() => 视图.快门.disabled).toBe(false);
  视图.快门.click();
}
const 出结果 = ({ 视图 }: 食物相机) => 等到(() => 视图.根.dataset.state).toBe('result');
const 开着的镜头 = () => 流们.filter(({ active }) => active).length;

test('连按两下只拍一张正中的方图；保存时不重拍，存好了自己收起', async () => {
  const 相机 = 打开();
  await 按快门(相机);
  expect(相机.视图.视频.paused).toBe(true);
  // The second press comes while the first is still being taken, so it must return early and leave
  // one file.
  void 相机.拍摄();
  await 出结果(相机);
  expect([收到的.flat().length, 开着的镜头()]).toEqual([1, 0]);
  const 图 = await createImageBitmap(收到的[0]?.[0] as File);
  const 笔 = new OffscreenCanvas(1080, 1).getContext('2d') as OffscreenCanvasRenderingContext2D;
  笔.drawImage(图, 0, 0);
  // Samples close to both edges of the 1080px picture. A crop that was off centre would let the
  // red in there. The threshold leaves room for JPEG rounding.
  const 是绿的 = (x: number) => (笔.getImageData(x, 0, 1, 1).data[1] ?? 0) > 200;
  expect([图.width, 图.height, 是绿的(3), 是绿的(1076)]).toEqual([1080, 1080, true, true]);
  expect(计算取景(4000, 3000)).toEqual({ 左: 500, 上: 0, 边: 3000, 输出: 1600 });

  表单.保存中 = true;
  // While the form is saving, a retake is refused, so the form must still be on loan afterwards.
  相机.重新取景();
  expect(表单.借着).toBe(true);
  表单.保存中 = false;
  表单.存好了?.();
  await 等到(() => 事件们).toEqual(['已保存', '已关闭']);
  expect(表单.借着).toBe(false);
});

test('产品拍两面只认一次；重拍正面时背面留着；跳过就只有正面', async () => {
  const 正面们: File[] = [];
  const 相机 = 打开({ 用途: '装备', 正面已拍: async (文件) => 正面们.push(文件) });
  // Replaces each file with its position among the fronts reported through 正面已拍; -1 marks a back,
  // which is not reported there.
  const 哪几面 = () => 收到的.map((一组) => 一组.map((文件) => 正面们.indexOf(文件)));
  await 按快门(相机);
  await 等到(() => 相机.视图.缩略图.dataset.landed).toBe('true');
  expect(相机.视图.视频.paused).toBe(false);
  await 按快门(相机);
  await 出结果(相机);
  expect(哪几面()).toEqual([[0, -1]]);

  相机.视图.重拍.click();
  await 按快门(相机);
  await 出结果(相机);
  // The retaken front must be sent with the very same back file as before, not a new shot.
  expect(收到的[1]?.[1]).toBe(收到的[0]?.[1]);

  相机.视图.重拍背面.click();
  相机.视图.跳过成分.click();
  await 出结果(相机);
  // First the original pair, then the new front with the old back, then the new front alone after
  // skipping.
  expect(哪几面()).toEqual([[0, -1], [1, -1], [1]]);
  expect([开着的镜头(), 相机.shadow.querySelector('.camera-frozen')]).toEqual([0, null]);
});

test('退到后台放开镜头，回来再开；等许可时关掉，迟到的镜头也不留', async () => {
  const 切到 = (状态: DocumentVisibilityState) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(状态);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const 相机 = 打开();
  await 等到(开着的镜头).toBe(1);
  切到('hidden');
  expect(开着的镜头()).toBe(0);
  切到('visible');
  // Closes while the second camera request is still pending. Two streams were handed out in total,
  // and neither may remain active.
  相机.关闭();
  await 等到(() => [流们.length, 开着的镜头(), 事件们]).toEqual([2, 0, ['已关闭']]);
});

test('不让用相机也能从相册选；没认出来可以改成手动', async () => {
  vi.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValue(new DOMException('', 'NotAllowedError'));
  const 相机 = 打开({ 识别命令: () => Promise.reject(new Error('看不清')) });
  const { 相机提示, 快门, 相册, 识别说明, 失败后手动 } = 相机.视图;
  await 等到(() => 相机提示.textContent).toContain('相机权限被拒绝');
  // A refused camera blocks the shutter but must leave the album usable.
  expect([快门.disabled, 相册.disabled]).toEqual([true, false]);
  await 相机.收到照片([new File(['x'], 'a.jpg')], null, 'album');
  // The text of the rejected command reaches the user, and the form was not borrowed because there
  // was no result to confirm.
  expect([识别说明.textContent, 表单.借着]).toEqual(['看不清', false]);
  失败后手动.click();
  await 等到(() => [...事件们].sort()).toEqual(['已关闭', '手动录入']);
});

test('提早的识别遇上不同意，相机收起', async () => {
  打开({ 用途: '装备', 初始文件组: [new File(['x'], 'a.jpg')], 正面已拍: () => Promise.reject(new AI同意被拒错误()) });
  // No photo was being recognised as a pair yet; the refusal of the early front alone has to close
  // the camera.
  await 等到(() => [事件们, 开着的镜头()]).toEqual([['已关闭'], 0]);
});

test('教学不开真相机，拍到的是示例，也不连拍', async () => {
  const 教学 = { 允许教学动效: () => false, 操作前退场: async () => true, 指引: vi.fn(), 返回餐次() {}, 收起() {} };
  const 相机 = 打开({ 用途: '装备', 教学 });
  await 按快门(相机);
  await 出结果(相机);
  expect(教学.指引.mock.calls[0]?.[0]).toBe(相机.视图.快门);
  // An empty stream list shows that the device camera was not requested, and the single file shows
  // that no second side was asked for.
  expect([流们, 收到的.flat().map(({ name, type }) => [name, type])]).toEqual([
    [],
    [['sample-photo.png', 'image/png']],
  ]);
});
