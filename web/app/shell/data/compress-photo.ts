/**
 * Turns a picked photo into a JPEG that fits the longest side and byte limit of its purpose. 压缩照片
 * answers from a cache or starts 压缩, which checks the file, loads it as an image, tries for a
 * decoded bitmap and hands one of the two to 逐步缩小. That last step lowers quality first and
 * dimensions second until the result fits or the rounds run out.
 */
const 兆 = 1024 * 1024;
const 最大文件 = 30 * 兆;
const 最多像素 = 50_000_000;
const 品质们 = [0.86, 0.74, 0.62];
const 缩小倍数 = 0.75;
const 最多轮数 = 5;

const 用途表 = {
  avatar: { 最长边: 640, 最大字节: 160 * 1024 },
  recognition: { 最长边: 1024, 最大字节: 280 * 1024 },
  photo: { 最长边: 1600, 最大字节: 700 * 1024 },
};
export type 照片用途 = keyof typeof 用途表;

/** 同一个文件、同一种用途只压一次；压好的再来压就是它自己。 */
const 照片压缩缓存 = new WeakMap<Blob, Map<照片用途, Promise<File>>>();

function 记入缓存(文件: Blob, 用途: 照片用途, 结果: Promise<File>): Promise<File> {
  const 各用途 = 照片压缩缓存.get(文件) ?? new Map<照片用途, Promise<File>>();
  照片压缩缓存.set(文件, 各用途.set(用途, 结果));
  return 结果;
}

/** 变成大小合适的 JPEG；失败的说明给用户看，英文在错误码的对照表里。 */
export function 压缩照片(文件: Blob, 文件名: string, 用途: 照片用途 = 'photo'): Promise<File> {
  // The promise is cached before it settles, so calls made at the same time share one run. The
  // file name is not part of the key.
  return 照片压缩缓存.get(文件)?.get(用途) ?? 记入缓存(文件, 用途, 压缩(文件, 文件名, 用途));
}

async function 压缩(文件: Blob, 文件名: string, 用途: 照片用途): Promise<File> {
  if (文件.size === 0) throw new Error('照片为空，请重新选择');
  if (文件.size > 最大文件) {
    throw new Error('照片过大，请选择 30MB 以内的照片');
  }
  const 地址 = URL.createObjectURL(文件);
  const 画布 = document.createElement('canvas');
  let 位图: ImageBitmap | null = null;
  try {
    // Loaded even when a bitmap will be drawn: its dimensions are checked before the bitmap is
    // made, and it is the fallback when 在后台解码 answers null.
    const 图片 = await 载入图片(地址);
    位图 = await 在后台解码(文件);
    const 结果 = await 逐步缩小(位图 ?? 图片, 画布, 用途);
    const 压好的 = new File([结果], 文件名, { type: 'image/jpeg' });
    void 记入缓存(压好的, 用途, Promise.resolve(压好的));
    return 压好的;
  } finally {
    URL.revokeObjectURL(地址);
    位图?.close();
    // Setting the size to zero lets go of the pixel memory without waiting for garbage collection.
    画布.width = 0;
    画布.height = 0;
  }
}

async function 载入图片(地址: string): Promise<HTMLImageElement> {
  const 图片 = new Image();
  await new Promise<void>((完成, 出错) => {
    图片.onload = () => 完成();
    图片.onerror = () => 出错(new Error('无法读取照片，请选择 JPG、PNG 或可预览的照片'));
    图片.src = 地址;
  });
  const { naturalWidth: 宽, naturalHeight: 高 } = 图片;
  if (宽 === 0 || 高 === 0) throw new Error('照片尺寸无效，请重新选择');
  if (宽 * 高 > 最多像素) {
    throw new Error('照片分辨率过高，请选择 5000 万像素以内的照片');
  }
  return 图片;
}

/** 直接画 img 会在主线程上解码，大照片能让动画停半秒。不会这样解码、或者不懂照片方向的浏览器，答 null。 */
async function 在后台解码(文件: Blob): Promise<ImageBitmap | null> {
  try {
    return await createImageBitmap(文件, { imageOrientation: 'from-image' });
  } catch {
    return null;
  }
}

async function 逐步缩小(图片: HTMLImageElement | ImageBitmap, 画布: HTMLCanvasElement, 用途: 照片用途): Promise<Blob> {
  const { 最长边, 最大字节 } = 用途表[用途];
  const { width: 宽, height: 高 } = 图片;
  // 画完就要读出来编码，不必先把整张照片送进显卡。
  const 画笔 = 画布.getContext('2d', { willReadFrequently: true });
  if (!画笔) throw new Error('无法处理照片，请重新选择');
  // The cap of 1 prevents enlarging. For a photo, 4000 by 3000 gives 0.4 and so 1600 by 1200; 500
  // by 400 stays as it is.
  let 比例 = Math.min(1, 最长边 / Math.max(宽, 高));
  for (let 轮 = 0; 轮 < 最多轮数; 轮 += 1) {
    // Assigning a size clears the canvas and resets its drawing state, so the fill colour has to
    // be set again in each round.
    画布.width = Math.max(1, Math.round(宽 * 比例));
    画布.height = Math.max(1, Math.round(高 * 比例));
    // JPEG 没有透明，不铺白底就会变黑。
    画笔.fillStyle = '#ffffff';
    画笔.fillRect(0, 0, 画布.width, 画布.height);
    画笔.drawImage(图片, 0, 0, 画布.width, 画布.height);
    for (const 品质 of 品质们) {
      const 结果 = await new Promise<Blob | null>((完成) => 画布.toBlob(完成, 'image/jpeg', 品质));
      if (!结果?.size) throw new Error('照片处理失败，请重新选择');
      if (结果.size <= 最大字节) return 结果;
    }
    // Three qualities per size and five sizes make at most 15 encodings. A longest side of 1600
    // ends near 506 in the last round.
    比例 *= 缩小倍数;
  }
  throw new Error('照片压缩后仍然过大，请选择较小的照片');
}
