/**
 * Reports video frames and waits until a camera picture has settled. The waiter runs on top of the
 * frame listener and restarts its count whenever the size changes or a frame is unusable.
 * Stability, cancellation and the time limit all end in the same cleanup and resolve the promise.
 */
const 最少帧数 = 5;
const 最短稳定毫秒 = 300;
const 够清楚的短边 = 720;

/** 宽高是视频元素说的；帧宽、帧高是解出来的那一帧，不是每个网页视图都报。 */
export type 视频帧 = { 宽: number; 高: number; 帧宽?: number | undefined; 帧高?: number | undefined };

/** 答停止的操作。 */
export function 监听视频帧(视频: HTMLVideoElement, 回调: (帧: 视频帧, 时刻: number) => void): () => void {
  const 逐帧报 = typeof 视频.requestVideoFrameCallback === 'function';
  let 已停 = false;
  const 等下一帧 = () => (逐帧报 ? 视频.requestVideoFrameCallback(来了一帧) : requestAnimationFrame(来了一帧));
  function 来了一帧(时刻: number, 解出的?: VideoFrameCallbackMetadata): void {
    回调({ 宽: 视频.videoWidth, 高: 视频.videoHeight, 帧宽: 解出的?.width, 帧高: 解出的?.height }, 时刻);
    // Checked after the callback, which may itself have stopped the listener; otherwise a new
    // request would outlive the cancel.
    if (!已停) 编号 = 等下一帧();
  }
  let 编号 = 等下一帧();
  return () => {
    已停 = true;
    if (逐帧报) 视频.cancelVideoFrameCallback(编号);
    else cancelAnimationFrame(编号);
  };
}

function 可用({ 宽, 高, 帧宽 = 宽, 帧高 = 高 }: 视频帧, 最小短边: number): boolean {
  // Swapped sides count as equal, so a 1280×720 frame fits a 720×1280 element. Missing frame sizes
  // default to the element's own.
  const 一样大 = (帧宽 === 宽 && 帧高 === 高) || (帧宽 === 高 && 帧高 === 宽);
  return 宽 > 0 && 高 > 0 && 一样大 && Math.min(宽, 高) >= 最小短边;
}

/** 相机刚开时会换几次分辨率：等它连着几帧不再变。到了时限也放行，从不失败。 */
export function 等待稳定画面(
  视频: HTMLVideoElement,
  轨道: MediaStreamTrack | undefined,
  已取消: () => boolean = () => false,
  { 最长毫秒 = 2500 }: { 最长毫秒?: number } = {},
): Promise<void> {
  const { width, height } = 轨道?.getCapabilities?.() ?? {};
  // A camera with a 640×480 maximum only has to reach 480. Without reported capabilities the limit
  // is 0 and any positive size passes.
  const 最小短边 = Math.min(够清楚的短边, width?.max ?? 0, height?.max ?? 0);
  return new Promise((完成) => {
    let 这一段: { 大小: string; 起: number; 帧数: number } | null = null;
    const 重来 = () => {
      这一段 = null;
    };
    const 结束 = () => {
      clearTimeout(计时);
      视频.removeEventListener('resize', 重来);
      停止();
      完成();
    };
    const 计时 = setTimeout(结束, 最长毫秒);
    视频.addEventListener('resize', 重来);
    const 停止 = 监听视频帧(视频, (帧, 时刻) => {
      if (已取消()) return 结束();
      if (!可用(帧, 最小短边)) return 重来();
      const 大小 = [帧.宽, 帧.高, 帧.帧宽, 帧.帧高].join();
      if (这一段?.大小 !== 大小) 这一段 = { 大小, 起: 时刻, 帧数: 0 };
      这一段.帧数 += 1;
      // Both conditions must hold. At 30 frames a second five frames span about 133 ms, so time
      // decides; at 10 a second 300 ms brings only four frames, so the count decides.
      if (这一段.帧数 >= 最少帧数 && 时刻 - 这一段.起 >= 最短稳定毫秒) 结束();
    });
  });
}
