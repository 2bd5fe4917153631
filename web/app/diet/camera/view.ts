/*
 * Builds the whole camera screen once, from the configuration, and hands back its parts by name.
 * Pieces that other code must reach are made first in 零件, then placed in one tree under 根 that
 * already holds the capture, outcome, result and polaroid sections. Product use changes the labels
 * and the back retake button, while teaching changes what is placed in the frame and the result
 * area.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 业务日期Schema } from '../../../toolkit/contracts/business-date';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语, 格式化日期 } from '../../../toolkit/texts';
import { 创建图标按钮, 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 示例照片地址 } from './capture';
import type { 食物相机配置 } from './options';
import { 翻译固定文案 } from './texts';

const 侧按钮 = (图标: 线条图标名, 文字: string) =>
  创建元素('button', {
    className: 'camera-side',
    children: [创建元素('span', { children: 创建线条图标(图标, 22) }), 文字],
  });

/** 相片上不写“今天”：它是留给以后看的。 */
const 写日期 = (日期: string) =>
  业务日期Schema.safeParse(日期).success
    ? 格式化日期(new Date(`${日期}T00:00:00Z`), { month: 'short', day: 'numeric', timeZone: 'UTC' })
    : 日期;

function 示例取景({ 用途 }: 食物相机配置): HTMLElement {
  const alt =
    用途 === '装备'
      ? 双语('教学示例保湿乳，正面标签清晰可见', 'Sample moisturizer with its front label in view')
      : 双语('教学示例早餐', 'Sample breakfast');
  return 创建元素('img', { src: 示例照片地址(用途), alt });
}

/** 屏幕的各个部分；谁显示由根上的 data 属性决定，按了做什么由相机接上。 */
export function 创建相机视图(配置: 食物相机配置) {
  const 是装备 = 配置.用途 === '装备';
  const 小按钮 = (文字: string) => 创建按钮(文字, { 种类: '次要', 大小: '小' });
  // 快门 starts disabled because no stream exists yet when the view is built. 视频 is muted and inline
  // so that mobile browsers let it start by itself inside the frame.
  const 零件 = {
    背景: 创建元素('canvas', { className: 'camera-background', width: 3, height: 4 }),
    关闭: 创建图标按钮('close', 双语('关闭相机', 'Close camera'), { className: 'camera-close' }),
    日期小字: 创建元素('p', { children: 写日期(配置.日期) }),
    视频: 创建元素('video', { muted: true, playsInline: true, autoplay: true, ariaHidden: 'true' }),
    中央提示文字: 创建元素('span'),
    相机提示: 创建元素('p', { className: 'camera-hint', role: 'status' }),
    重开: 创建按钮(翻译固定文案('重新打开相机'), { 种类: '次要', className: 'camera-reopen', hidden: true }),
    相册: 侧按钮('image', 翻译固定文案('相册')),
    快门: 创建元素('button', {
      className: 'camera-shutter',
      ariaLabel: 翻译固定文案('拍照'),
      disabled: true,
    }),
    手动: 侧按钮('edit', 翻译固定文案('手动录入')),
    跳过成分: 侧按钮('arrow-right', 双语('跳过成分', 'Skip')),
    缩略图照片: 创建元素('img', { alt: '' }),
    缩略图勾: 创建元素('span', { children: 创建线条图标('check', 12, 3.4) }),
    照片: 创建元素('img', { alt: 双语('刚拍的照片', 'Your photo') }),
    背面照片: 创建元素('img', { alt: '' }),
    识别说明: 创建元素('p', { role: 'status' }),
    再识别: 创建按钮(双语('再识别一次', 'Try again'), { 通栏: true }),
    失败后重拍: 创建按钮(翻译固定文案('重新拍'), { 种类: '次要' }),
    失败后手动: 创建按钮(翻译固定文案('手动录入'), { 种类: '次要' }),
    重拍: 小按钮(是装备 ? 翻译固定文案('重拍正面') : 双语('重拍', 'Retake')),
    重拍背面: 小按钮(双语('重拍背面', 'Retake back')),
    照片区: 块('camera-result-photo'),
    结果内容: 块('camera-result-content'),
    操作栏: 提示停在上面(块('camera-result-action')),
  };
  // The CSS shows camera-skip only while data-step is 2 and hides camera-manual then, so the two
  // take turns in the place right of the shutter.
  零件.跳过成分.classList.add('camera-skip');
  零件.手动.classList.add('camera-manual');
  零件.重拍背面.hidden = !是装备;
  零件.相册.hidden = 零件.手动.hidden = !!配置.教学;

  const 中央提示 = 块('camera-centre-hint', 零件.中央提示文字);
  // The button needs its own label because its content has no text: the photo's alt is empty and
  // the tick is just an icon.
  const 缩略图 = 创建元素('button', {
    className: 'camera-thumb',
    ariaLabel: 翻译固定文案('重拍正面'),
    children: [零件.缩略图照片, 零件.缩略图勾],
  });
  // 写日期 both reads and formats in UTC, so 2024-03-05 stays the 5th in every time zone.
  const 相片 = 块(
    'camera-polaroid',
    块('camera-photo-window camera-photo-back', 零件.背面照片),
    块('camera-photo-window', 零件.照片),
    块(
      'camera-photo-caption',
      创建元素('span', { children: `${配置.餐次名称} · ${写日期(配置.日期)}` }),
      创建元素('span', { className: 'camera-brand', children: 翻译固定文案('绒豆协议') }),
    ),
  );
  // When teaching, the retake row is not built: 重拍 and 重拍背面 are still returned but have no parent
  // in the tree.
  const 结果区 = 块(
    'camera-results',
    零件.照片区,
    !配置.教学 && 块('camera-retakes', 零件.重拍, 零件.重拍背面),
    零件.结果内容,
  );
  // 视频 is likewise returned but left unplaced when teaching. The sample image gets the same square
  // crop, as the frame's CSS covers both img and video.
  const 根 = 块(
    'food-camera',
    零件.背景,
    块('camera-veil'),
    块('camera-header', 零件.关闭, 块('', 创建元素('h2', { children: 配置.餐次名称 }), 零件.日期小字)),
    块(
      'camera-stage',
      块('camera-frame', 配置.教学 ? 示例取景(配置) : 零件.视频, 中央提示, 零件.重开, 缩略图),
      零件.相机提示,
    ),
    提示停在上面(块('camera-controls', 零件.相册, 零件.快门, 零件.手动, 零件.跳过成分)),
    块(
      'camera-outcome',
      创建元素('span', { className: 'kit-spinner' }),
      零件.识别说明,
      块('camera-retry', 零件.再识别, 零件.失败后重拍, 零件.失败后手动),
    ),
    结果区,
    零件.操作栏,
    相片,
  );
  // Needed from the start: the CSS hides the stage and controls whenever data-state is not
  // capture, which includes having no value.
  根.dataset.state = 'capture';
  return { ...零件, 根, 中央提示, 缩略图, 相片, 结果区 };
}

/**
 * Derived from the return value, so a part added there reaches the transitions and 连拍控制器 with its
 * exact type and no second list to keep in step.
 */
export type 相机视图 = ReturnType<typeof 创建相机视图>;
