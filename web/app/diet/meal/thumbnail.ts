/*
 * Turns meal photos into thumbnail buttons and handles what a tap on one opens. A file still
 * uploading is shown from a local object URL inside a disabled button; once it has an address,
 * that same button can be handed back to be enabled and given its label and click handler. The tap
 * raises a sheet whose actions rewrite the address list through 改餐照 and then refresh the panel.
 * The first address in the list counts as the cover.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 双语 } from '../../../toolkit/texts';
import { 创建按钮 } from '../../shell/kit/controls';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 轻触再, 重触反馈 } from '../../shell/native/haptics';
import { 是历史餐照 } from '../meal-data';
import { 翻译固定文案 } from '../texts';
import type { 面板环境 } from './context';
import { 改餐照 } from './photo-list';

/**
 * Upper limit on holding an object URL when the image fires neither load nor error.
 */
const 预览最长毫秒 = 30_000;

export type 上传预览 = { 按钮: HTMLButtonElement; 图片: HTMLImageElement };

const 创建格子 = (内容: Node | string) => 创建元素('button', { className: 'meal-thumb', children: 内容 });

export function 创建预览图(文件: File): HTMLImageElement {
  const 图片 = 创建元素('img', { src: URL.createObjectURL(文件), alt: 翻译固定文案('餐照') });
  // Reads 计时 before its declaration, which works because it runs only later, from the timer or an
  // image event. An image that has loaded stays visible after its URL is revoked.
  const 释放 = () => {
    clearTimeout(计时);
    URL.revokeObjectURL(图片.src);
  };
  const 计时 = setTimeout(释放, 预览最长毫秒);
  图片.onload = 图片.onerror = 释放;
  return 图片;
}

export function 上传中缩略图(文件: File): 上传预览 {
  const 图片 = 创建预览图(文件);
  const 按钮 = Object.assign(创建格子(图片), { disabled: true, ariaLabel: 翻译固定文案('餐照正在上传') });
  return { 按钮, 图片 };
}

function 存下的照片(地址: string): HTMLElement | string {
  if (是历史餐照(地址)) return 翻译固定文案('历史餐照');
  const 图片 = 创建元素('img', { alt: 翻译固定文案('餐照') });
  设置API图片地址(图片, 地址);
  return 图片;
}

/** 刚传完的照片接着用预览的那个按钮，不再下载一遍。 */
export function 餐照缩略图(环境: 面板环境, 序: number, 地址: string, 预览?: 上传预览): HTMLButtonElement {
  // With a preview the right side of ?? is not evaluated, so no second image is created. 序 0 is
  // labelled as photo 1 and treated as the cover.
  return Object.assign(预览?.按钮 ?? 创建格子(存下的照片(地址)), {
    disabled: false,
    ariaLabel: 双语(`餐照 ${序 + 1}`, `Meal photo ${序 + 1}`),
    onclick: 轻触再(() => 打开照片操作(环境, 地址, 序 === 0)),
  });
}

function 打开照片操作(环境: 面板环境, 地址: string, 是封面: boolean): void {
  // The address is the photo's identity, so duplicates of it are filtered out together.
  const 别的 = (照片们: string[]) => 照片们.filter((一张) => 一张 !== 地址);
  // Works on the list handed in at save time: [a, b, c] with b becomes [b, a, c]. If the address
  // has gone by then, the list is returned unchanged instead of bringing the photo back.
  const 设为封面 = () => 改餐照(环境, (照片们) => (照片们.includes(地址) ? [地址, ...别的(照片们)] : 照片们));
  const 删除 = async () => {
    重触反馈();
    await 改餐照(环境, 别的);
  };
  // Closes the sheet before the change starts; the refresh waits for success, and a failure of
  // either goes to the log.
  const 关上再 = (做: () => Promise<void>) => () => {
    关闭();
    做().then(环境.刷新).catch(记下失败('修改餐照失败'));
  };
  const 关闭 = 升起面板(环境.宿主, {
    标题: 翻译固定文案('餐照'),
    内容: [
      块('meal-photo-large', 存下的照片(地址)),
      创建按钮(翻译固定文案(是封面 ? '封面' : '设为封面'), { disabled: 是封面, onclick: 关上再(设为封面) }),
      创建按钮(翻译固定文案('删除'), { 种类: '次要', className: 'meal-photo-delete', onclick: 关上再(删除) }),
      创建按钮(翻译固定文案('取消'), {
        种类: '安静',
        onclick: 轻触再(() => 关闭()),
      }),
    ],
  });
}
