/*
 * Gets photos from the phone's album in two steps. Picking gives web addresses, through one plugin
 * method on iOS and another elsewhere; reading then fetches those addresses into named `File`
 * objects. An error from picking can be passed to the two predicates, which compare its code and
 * message with known values.
 */
import { Capacitor } from '@capacitor/core';
import { 获得平台 } from './plugins';

/** 两个办法说得不一样：`chooseFromGallery` 给编号，iOS 的 `pickImages` 只有一句话。 */
const 取消了 = ['OS-PLUG-CAMR-0020', 'User cancelled photos app'];
const 不允许 = ['OS-PLUG-CAMR-0005', 'User denied access to photos'];

function 说的是(错误: unknown, 几种: readonly unknown[]): boolean {
  // Destructuring null or undefined would throw, so both fall back to an empty object and match
  // nothing.
  const { code, message } = (错误 ?? {}) as { code?: unknown; message?: unknown };
  return 几种.includes(code) || 几种.includes(message);
}

/** 手机自己的相册，答各张照片的地址；浏览器里请用文件输入框。 */
export async function 选择相册照片(多选: boolean): Promise<string[]> {
  const { Camera, MediaTypeSelection } = await import('@capacitor/camera');
  if (获得平台() === 'ios') {
    // The plugin takes a `limit` of 0 as no limit; a single pick gets 1.
    const 选项 = { quality: 90, width: 2048, height: 2048, correctOrientation: true, limit: 多选 ? 0 : 1 };
    return (await Camera.pickImages(选项)).photos.map(({ webPath }) => webPath);
  }
  const { results } = await Camera.chooseFromGallery({
    mediaType: MediaTypeSelection.Photo,
    allowMultipleSelection: 多选,
  });
  return results.map(({ webPath, uri }) => {
    const 地址 = webPath || (uri && Capacitor.convertFileSrc(uri));
    if (!地址) throw new Error('没有取得照片地址，请重新选择。');
    return 地址;
  });
}

/** 人什么也没选就退出了：不算出错。 */
export const 是相册取消 = (错误: unknown): boolean => 说的是(错误, 取消了);
/** 要人去系统设置里打开，再选多少次也没有用。 */
export const 是相册不允许 = (错误: unknown): boolean => 说的是(错误, 不允许);

/** 文件名是前缀、时刻和第几张。 */
export function 读取相册照片(地址们: readonly string[], 前缀: string): Promise<File[]> {
  return Promise.all(
    地址们.map(async (地址, 序) => {
      // A rejected fetch becomes null, so it ends in the same message as a bad status.
      const 回答 = await fetch(地址).catch(() => null);
      if (!回答?.ok) throw new Error('读取照片失败，请重新选择。');
      const 内容 = await 回答.blob();
      if (!内容.type.startsWith('image/')) throw new Error('所选文件不是可用的照片，请重新选择。');
      // `序` keeps names apart within one millisecond: prefix `a`, time 1000 and a second photo of
      // type `image/png` give `a-1000-1.png`.
      return new File([内容], `${前缀}-${Date.now()}-${序}.${内容.type.slice('image/'.length)}`, { type: 内容.type });
    }),
  );
}
