/*
 * Opens and stops the camera stream, words the message for a camera that fails, and paints a
 * coarse moving backdrop from the video. A stream from 请求相机 runs until it is given to 关掉流, and the
 * backdrop timer runs until the function returned by 开始镜像 is called.
 */
import { 双语 } from '../../../toolkit/texts';
import { 是不许用 } from '../../shell/native/device-errors';
import { 翻译固定文案 } from './texts';

const 镜像间隔 = 400;

/** 要后面的镜头，但只有前面的也行。 */
export async function 请求相机(): Promise<MediaStream> {
  if (!navigator.mediaDevices?.getUserMedia) throw new DOMException('没有相机', 'NotFoundError');
  return navigator.mediaDevices.getUserMedia({
    audio: false,
    video: { facingMode: { ideal: 'environment' }, width: { ideal: 1920 }, height: { ideal: 1080 } },
  });
}

export function 关掉流(流: MediaStream | null): void {
  for (const 轨道 of 流?.getTracks() ?? []) 轨道.stop();
}

export const 相机打不开的原因 = (错误: unknown): string =>
  是不许用(错误)
    ? 翻译固定文案('相机权限被拒绝，请在系统设置中允许相机权限，或改用相册。')
    : 双语('相机暂时用不了，可以从相册选一张。', 'The camera is not available. You can choose from your album.');

/** 取景框外面是画面自己的颜色：几个像素拉满一屏就是柔光，不用滤镜。答停止的操作。 */
export function 开始镜像(视频: HTMLVideoElement, 画布: HTMLCanvasElement): () => void {
  const 画笔 = 画布.getContext('2d');
  const 画 = () => {
    if (!画笔) return;
    // Half opacity blends each frame into the last: after a sudden change the old picture keeps
    // 50%, then 25%, then 12.5%, so the colours drift instead of jumping.
    画笔.globalAlpha = 0.5;
    画笔.drawImage(视频, 0, 0, 画布.width, 画布.height);
  };
  画();
  const 计时 = setInterval(画, 镜像间隔);
  return () => clearInterval(计时);
}
