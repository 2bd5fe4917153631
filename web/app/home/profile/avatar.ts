/*
 * Lets the user pick a photo, crop it on a square canvas and upload the result as the avatar.
 * Dragging, arrow keys and the zoom slider all end in one redraw function that shares the current
 * offset, and 裁剪头像 gives its answer when the dialog layer has closed. 选择头像 wraps that with a
 * preview on the page, the upload and the messages.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 选一张照片 } from '../../shell/data/uploads';
import { 创建按钮 } from '../../shell/kit/controls';
import { 保存错误文字 } from '../../shell/kit/error-text';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 失败反馈, 轻触再 } from '../../shell/native/haptics';
import { type 个人页面, 小字 } from './kit';
import { 保存头像 } from './requests';
import { 头像边长, 计算裁剪 } from './rules';
import { 翻译固定文案 } from './texts';

/** 取消了答 null。 */
export async function 裁剪头像(根: ShadowRoot, 文件: File): Promise<File | null> {
  const 图 = await createImageBitmap(await 压缩照片(文件, 'avatar-source.jpg'));
  const 画布 = 创建元素('canvas', {
    width: 头像边长,
    height: 头像边长,
    tabIndex: 0,
    role: 'img',
    ariaLabel: 翻译固定文案('拖动头像调整裁剪位置'),
  });
  const 滑块 = 创建元素('input', {
    type: 'range',
    min: '1',
    max: '3',
    step: '0.01',
    value: '1',
    ariaLabel: 翻译固定文案('头像缩放'),
  });
  let 位置 = { dx: 0, dy: 0 };
  const 挪 = (x: number, y: number) => {
    // 计算裁剪 gets the wanted offset, and the one it returns is kept, so later moves start from what
    // was drawn. With w equal to 头像边长 and dx 0 the image starts at x 0.
    const { w, h, dx, dy } = 计算裁剪(图, Number(滑块.value), 位置.dx + x, 位置.dy + y);
    位置 = { dx, dy };
    画布.getContext('2d')?.drawImage(图, (头像边长 - w) / 2 + dx, (头像边长 - h) / 2 + dy, w, h);
  };
  let 上一点: PointerEvent | null = null;
  画布.onpointerdown = (事件) => {
    画布.setPointerCapture(事件.pointerId);
    上一点 = 事件;
  };
  画布.onpointermove = (事件) => {
    if (上一点?.pointerId !== 事件.pointerId) return;
    // Pointer distances are in CSS pixels, drawing is in canvas pixels. A canvas shown at half its
    // width turns a 10 pixel drag into 20; the max avoids dividing by zero.
    const 倍数 = 头像边长 / Math.max(1, 画布.clientWidth);
    挪((事件.clientX - 上一点.clientX) * 倍数, (事件.clientY - 上一点.clientY) * 倍数);
    上一点 = 事件;
  };
  画布.onlostpointercapture = () => {
    上一点 = null;
  };
  画布.onkeydown = (事件) => {
    const 步 = { ArrowLeft: [-20, 0], ArrowRight: [20, 0], ArrowUp: [0, -20], ArrowDown: [0, 20] }[事件.key];
    if (!步) return;
    事件.preventDefault();
    挪(步[0] ?? 0, 步[1] ?? 0);
  };
  // Zero movement still recomputes the crop, which a new zoom needs.
  滑块.oninput = () => 挪(0, 0);
  挪(0, 0);

  return new Promise((完成) => {
    const 答 = (结果: Blob | null) =>
      关闭交互层(层, false, () => {
        // Frees the decoded bitmap on both the cancel and the use path.
        图.close();
        完成(结果 && new File([结果], 'avatar.jpg', { type: 'image/jpeg' }));
      });
    const 使用: HTMLButtonElement = 创建按钮(翻译固定文案('使用头像'), {
      onclick: () => {
        // toBlob answers later, so a second click must not start another export.
        使用.disabled = true;
        画布.toBlob(答, 'image/jpeg', 0.9);
      },
    });
    const 取消 = 创建按钮(翻译固定文案('取消'), {
      种类: '次要',
      onclick: 轻触再(() => 答(null)),
    });
    const 卡 = 块('profile-dialog-card', [
      创建元素('h2', { children: 翻译固定文案('调整头像') }),
      小字(翻译固定文案('拖动照片调整位置，滑动调整大小。')),
      画布,
      滑块,
      块('profile-pair', [取消, 使用]),
    ]);
    const 层 = 创建元素('div', {
      className: 'profile-dialog',
      role: 'dialog',
      ariaLabel: 翻译固定文案('裁剪头像'),
      children: 卡,
    });
    打开交互层(根, 层, 卡, 'confirm', () => 答(null));
  });
}

export async function 选择头像(页: 个人页面): Promise<void> {
  const 文件 = await 选一张照片();
  if (!文件) return;
  let 地址 = '';
  try {
    const 裁好的 = await 裁剪头像(页.根, 文件);
    if (!裁好的) return;
    地址 = URL.createObjectURL(裁好的);
    页.换着头像(地址);
    页.改用户({ avatarUrl: await 保存头像(裁好的, 页.用户.avatarUrl) });
    显示短提示(翻译固定文案('头像已更新。'));
  } catch (错误) {
    失败反馈();
    const 说法 =
      错误 instanceof 网络请求错误 ? 保存错误文字(错误) : 翻译固定文案('头像上传失败，请检查图片格式和大小。');
    显示短提示(说法);
  } finally {
    // Runs after success and failure alike, and takes the preview off the page before its URL is
    // revoked.
    if (地址) 页.换着头像(null);
    URL.revokeObjectURL(地址);
  }
}
