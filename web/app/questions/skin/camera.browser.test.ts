/*
 * Puts the camera overlay through a real browser, with getUserMedia replaced by a painted canvas
 * so that frames, tracks and the JPEG are genuine. 开相机 builds the overlay, opens it and presses
 * the shutter before returning, so with the face guide on a test starts inside the countdown. The
 * tests then close it, hide the page, take the track away or open it again, and check the photos
 * delivered, the streams still live and the events recorded.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 相机弹层 } from './camera';

vi.mock('../../shell/analytics/funnel', () => ({ 记录漏斗事件: vi.fn() }));

afterEach(() => {
  vi.restoreAllMocks();
  document.body.replaceChildren();
});

/** 1440 × 1080 的镜头，左红右蓝，放在 360 × 640 的预览里。 */
async function 开相机(人脸引导: boolean) {
  const 画布 = Object.assign(document.createElement('canvas'), { width: 1440, height: 1080 });
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  // One opening may ask for the camera twice, so every stream handed out is kept and 都停了 checks
  // them all.
  const 流们: MediaStream[] = [];
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    const 流 = 画布.captureStream();
    流们.push(流);
    for (const [色, x] of [
      ['#f00', 0],
      ['#00f', 720],
    ] as const) {
      笔.fillStyle = 色;
      笔.fillRect(x, 0, 720, 1080);
    }
    return 流;
  });
  const 拍到 = vi.fn<(照片: File) => void>();
  const 相机 = new 相机弹层(拍到, vi.fn(), vi.fn(), { 人脸引导 });
  const 根 = document.body.appendChild(相机.获得内容());
  根.querySelector('video')?.style.setProperty('width', '360px');
  根.querySelector('video')?.style.setProperty('height', '640px');
  await 相机.打开();
  根.querySelector<HTMLElement>('.skin-camera-shutter')?.click();
  return { 相机, 拍到, 流们, 都停了: () => 流们.every((流) => !流.active) };
}

test('照片就是预览里看到的：裁过，镜像', async () => {
  const { 拍到, 都停了 } = await 开相机(false);
  const 图 = await createImageBitmap(await vi.waitUntil(() => 拍到.mock.calls[0]?.[0], 30_000));
  // The 360 × 640 box cuts a 607.5 × 1080 strip from the middle, and 1280 / 1080 enlarges it to
  // 720 × 1280.
  expect([图.width, 图.height, 都停了()]).toEqual([720, 1280, true]);
  const 笔 = new OffscreenCanvas(1, 1).getContext('2d');
  笔?.drawImage(图, 0, 0);
  // The strip is red on its left half, so a blue top left pixel proves the mirroring.
  expect(笔?.getImageData(0, 0, 1, 1).data[2]).toBeGreaterThan(200);
});

test('倒数时关掉：不交照片，镜头也停了', async () => {
  const { 相机, 拍到, 都停了 } = await 开相机(true);
  相机.关闭();
  // The countdown takes 3 × 1000 ms; the extra 400 leaves room for a late photo to show up.
  await new Promise((到了) => setTimeout(到了, 3400));
  expect([拍到.mock.calls.length, 都停了()]).toEqual([0, true]);
});

test('倒数时切到后台：不拍，镜头也放开；回来接着能拍', async () => {
  const 切到 = (看不见: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(看不见);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const { 相机, 拍到, 都停了 } = await 开相机(true);
  切到(true);
  expect(都停了()).toBe(true);
  切到(false);
  await vi.waitUntil(() => document.querySelector('.skin-camera-shutter:enabled'), 30_000);
  // The false here means the stream opened on return is live.
  expect([拍到.mock.calls.length, 都停了()]).toEqual([0, false]);
  相机.关闭();
});

test.each(['mute', 'ended'])('倒数时镜头被拿走（%s）：不拍黑的，自己再去要；要不到就说', async (事) => {
  const { 相机, 拍到, 流们 } = await 开相机(true);
  const 拿走 = () => 流们.at(-1)?.getVideoTracks()[0]?.dispatchEvent(new Event(事));
  const 能拍 = () => document.querySelector<HTMLElement>('.skin-camera-shutter:enabled');
  拿走();
  (await vi.waitUntil(能拍, 30_000)).click();
  vi.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValue(new DOMException('', 'NotReadableError'));
  拿走();
  await vi.waitUntil(() => document.querySelector('.skin-camera-error'), 30_000);
  await new Promise((到了) => setTimeout(到了, 3400));
  expect([拍到.mock.calls.length, 能拍()]).toEqual([0, null]);
  相机.关闭();
});

test('许不许用相机记一次；换镜头不算，改口了再记', async () => {
  // The mocked function is shared by the whole file, so calls from earlier tests would be counted
  // too.
  vi.mocked(记录漏斗事件).mockClear();
  const { 相机 } = await 开相机(false);
  await 相机.打开();
  const 问相机 = vi.mocked(navigator.mediaDevices.getUserMedia);
  问相机.mockRejectedValue(new DOMException('', 'NotAllowedError'));
  await 相机.打开();
  问相机.mockRejectedValue(new DOMException('', 'NotReadableError'));
  await 相机.打开();
  // The first argument, the user id, is dropped before comparing.
  expect(vi.mocked(记录漏斗事件).mock.calls.map(([, ...记的]) => 记的)).toEqual([
    ['camera_permission', { granted: true }],
    ['camera_permission', { granted: false }],
  ]);
  相机.关闭();
});
