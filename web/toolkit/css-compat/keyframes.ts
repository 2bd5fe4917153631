/*
 * Wraps `Element.prototype.animate` so that keyframes are rewritten before the native call. Both
 * keyframe forms are first viewed as separate frames to find individual transforms. Without any,
 * the original form is kept and only values change; otherwise each frame's `translate`, `rotate`
 * and `scale` are merged into its `transform`.
 */
import { 合成变换值 } from './transform';

type 帧 = Record<string, unknown>;
/** 决定哪些值要改写、怎样改写的模块。 */
type 功能模块 = { 需要检测: (值: string) => boolean; 改写属性值: (值: string) => string; 需要变换: boolean };

/**
 * Neutral values for a part that some other frame uses, so that all frames carry the same parts.
 */
const 部分默认值 = { translate: '0px 0px', rotate: '0deg', scale: '1' };
const 部分名们 = Object.keys(部分默认值) as (keyof typeof 部分默认值)[];

export function 安装动画关键帧处理(功能: 功能模块): void {
  const 原始动画 = Element.prototype.animate;
  Element.prototype.animate = function (关键帧, 选项) {
    return 原始动画.call(this, 转换关键帧(this, 关键帧, 功能), 选项);
  };
}

function 转换关键帧(元素: Element, 关键帧: unknown, 功能: 功能模块): Keyframe[] | PropertyIndexedKeyframes | null {
  // Null and non-objects go on unchanged, leaving the native method to deal with them.
  if (typeof 关键帧 !== 'object' || 关键帧 === null) return 关键帧 as null;
  const 改写 = (值: unknown) => (typeof 值 === 'string' && 功能.需要检测(值) ? 功能.改写属性值(值) : 值);
  const 是列表 = Symbol.iterator in 关键帧;
  const 帧们 = 是列表 ? [...(关键帧 as Iterable<unknown>)].map(复制帧) : 展开成帧(关键帧 as 帧);
  const 用到的 = 功能.需要变换 ? 部分名们.filter((名) => 帧们.some((帧) => 名 in 帧)) : [];
  if (用到的.length === 0 && !是列表) {
    // 保持按属性写的形状：各属性的帧数可以不同。
    return Object.fromEntries(
      Object.entries(关键帧).map(([键, 值]) => [键, Array.isArray(值) ? 值.map(改写) : 改写(值)]),
    ) as PropertyIndexedKeyframes;
  }
  for (const 帧 of 帧们) for (const [键, 值] of Object.entries(帧)) 帧[键] = 改写(值);
  if (用到的.length === 0) return 帧们 as Keyframe[];

  let 元素变换: string | undefined;
  const 读元素变换 = () => {
    // The style is computed at most once per call, and only if some frame has no `transform` of
    // its own.
    元素变换 ??= 元素.isConnected ? getComputedStyle(元素).transform : '';
    return 元素变换;
  };
  return 帧们.map(({ translate, rotate, scale, transform, ...其余 }) => {
    const 取 = (名: keyof typeof 部分默认值, 值: unknown) => String(值 ?? (用到的.includes(名) ? 部分默认值[名] : ''));
    const 原变换 = String(transform ?? 读元素变换());
    const 合成 = 合成变换值(取('translate', translate), 取('rotate', rotate), 取('scale', scale), 原变换);
    return { ...其余, transform: 合成 || 'none' };
  }) as Keyframe[];
}

function 复制帧(帧: unknown): 帧 {
  return typeof 帧 === 'object' && 帧 !== null ? { ...帧 } : {};
}

/** 按属性写的关键帧：第 i 帧取各列表的第 i 个值，单个值是最后一帧的。 */
function 展开成帧(关键帧: 帧): 帧[] {
  const 项们 = Object.entries(关键帧);
  // `{ translate: ['0 0', '0 9px', '0 0'], opacity: 1 }` makes three frames, with the opacity only
  // in the third. An empty object still makes one frame.
  const 帧数 = Math.max(1, ...项们.map(([, 值]) => (Array.isArray(值) ? 值.length : 1)));
  return Array.from({ length: 帧数 }, (_, 序号) =>
    Object.fromEntries(
      项们.flatMap(([键, 值]) => {
        if (Array.isArray(值)) return 序号 < 值.length ? [[键, 值[序号]]] : [];
        // A single `easing` or `composite` applies to every frame, so it is repeated in each.
        return 键 === 'easing' || 键 === 'composite' || 序号 === 帧数 - 1 ? [[键, 值]] : [];
      }),
    ),
  );
}
