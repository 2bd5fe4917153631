/*
 * Opens a browser file input in place of a photo library and returns the chosen files as object
 * URLs, unless the stored state calls for a cancel or an error.
 */
import { 出错, 在苹果上, 请求许可 } from './permissions';
import { 读取手机 } from './state';

/** 两种外壳说“取消”的办法不一样。 */
const 取消了 = () =>
  在苹果上() ? 出错('User cancelled photos app') : 出错('The user cancelled choosing media.', 'OS-PLUG-CAMR-0020');

/** 电脑上的文件就是这台手机的相册。 */
async function 挑照片(multiple: boolean): Promise<{ webPath: string }[]> {
  const { 相册 } = 读取手机();
  if (相册 === 'cancel') throw 取消了();
  if (相册 === 'fail') throw new Error('相册打不开');
  const 输入 = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', multiple });
  // The change event resolves the promise and the cancel event rejects it, so 输入.files is read
  // only after a choice.
  await new Promise((选好, 放弃) => {
    输入.onchange = 选好;
    输入.oncancel = () => 放弃(取消了());
    输入.click();
  });
  return [...(输入.files ?? [])].map((文件) => ({ webPath: URL.createObjectURL(文件) }));
}

export const 相册插件 = {
  // 它读得到整个照片图库，所以先要许可；下面那一个用系统自己的挑选页，不用。
  pickImages: async (选项?: Record<string, unknown>) => {
    if (请求许可('照片') !== 'granted') throw 出错('User denied access to photos');
    // Any limit other than 1, including none, allows several files.
    return { photos: await 挑照片(选项?.limit !== 1) };
  },
  chooseFromGallery: async (选项?: Record<string, unknown>) => ({
    results: await 挑照片(选项?.allowMultipleSelection === true),
  }),
};
