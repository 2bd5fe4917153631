/*
 * Plays a pixel character on a canvas, cutting its frames from one image sheet. 取伙伴配置 supplies the
 * sizes, the sheet and the drawing function, and the component runs the clock that picks the
 * frame. The loop goes on under reduced motion too, showing frame 0, so a change of that setting
 * takes effect on the next tick. 停止 ends the loop for good, and called before mounting it keeps
 * the loop from starting.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { type 伙伴动作, 伙伴图集 } from '../../../toolkit/assets/companion-frames';
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 减弱动效中 } from '../layers/motion';

export type 伙伴配置 = {
  画布宽: number;
  画布高: number;
  显示宽: number;
  显示高: number;
  无障碍名称: string;
  图集地址: string;
  绘制(笔: CanvasRenderingContext2D, 图集: HTMLImageElement, 动作: 伙伴动作, 帧: number): void;
};

const 每帧毫秒 = 180;
const 一步最多 = 80;
/** 手机会悄悄丢掉画布的内容，所以隔一阵总要重画一次。 */
const 重画间隔 = 1000;
const [画布宽, 画布高, 脚底] = [275, 350, 338];
/**
 * Columns of the sheet in playing order, 180 ms each; a number repeated in a row holds the pose.
 */
const 帧表: Record<伙伴动作, readonly number[]> = {
  招手: [0, 1, 0, 1, 0, 2, 2, 3, 2, 2],
  指引: [0, 1, 2, 1, 0, 1, 2, 1, 0, 3],
  庆祝: [0, 1, 2, 3],
};

const 绘制: 伙伴配置['绘制'] = (笔, 图集, 动作, 帧) => {
  const { 顶, 高, 脚, 右移 } = 伙伴图集.行[动作];
  const 中线 = 伙伴图集.列中线[帧];
  if (中线 === undefined) throw new Error('缺少教学角色裁切区域');
  笔.clearRect(0, 0, 画布宽, 画布高);
  笔.imageSmoothingQuality = 'high';
  // Cuts 275 px around the column's midline and sets the feet at y = 338: with 顶 400 and 脚 700 the
  // picture starts at 38.
  笔.drawImage(图集, 中线 - 137 + 右移, 顶, 画布宽, 高, 0, 脚底 - (脚 - 顶), 画布宽, 高);
};

/** 给了名字就是这个人自己的白绒豆。 */
export const 取伙伴配置 = (白绒豆名字?: string): 伙伴配置 => ({
  画布宽,
  画布高,
  显示宽: 77,
  显示高: 98,
  无障碍名称: 白绒豆名字 || 双语('像素 Mirvo', 'Pixel Mirvo'),
  图集地址: 素材地址('像素', 白绒豆名字 ? '白绒豆伙伴' : '教学伙伴'),
  绘制,
});

const 伙伴样式 = css`
  :host {
    display: block;
    flex: none;
    width: var(--显示宽);
    height: var(--显示高);
    pointer-events: none;
  }
  canvas {
    display: block;
    width: 100%;
    height: 100%;
  }
`;

/** 教学卡片旁边的像素绒豆。 */
export class 饮食像素伙伴 extends 组件基类 {
  private readonly 动作: 伙伴动作;
  private readonly 配置: 伙伴配置;
  private 预览动效: boolean;
  private 帧请求 = 0;
  private 暂停 = false;

  static {
    组件基类.注册组件('vorbel-diet-pixel-companion', 饮食像素伙伴);
  }

  constructor(动作: 伙伴动作 = '招手', 预览动效 = false, 配置 = 取伙伴配置()) {
    super();
    this.动作 = 动作;
    this.预览动效 = 预览动效;
    this.配置 = 配置;
  }

  设置动效预览(开: boolean): void {
    this.预览动效 = 开;
  }

  会动(): boolean {
    return this.预览动效 || !减弱动效中();
  }

  停止(): void {
    this.暂停 = true;
    cancelAnimationFrame(this.帧请求);
  }

  protected override 当加载时(): void {
    const { 配置, 动作 } = this;
    const 画布 = 创建元素('canvas', {
      width: 配置.画布宽,
      height: 配置.画布高,
      role: 'img',
      ariaLabel: 配置.无障碍名称,
    });
    this.style.setProperty('--显示宽', `${配置.显示宽}px`);
    this.style.setProperty('--显示高', `${配置.显示高}px`);
    this.shadow.append(创建元素('style', { textContent: 伙伴样式 }), 画布);
    const 笔 = 画布.getContext('2d');
    if (!笔) throw new Error('无法创建饮食教学角色画布');
    const 图集 = 创建元素('img', { src: 配置.图集地址 });
    let [时间, 上一帧, 上次重画, 上次] = [0, -1, 0, performance.now()];

    const 回到眼前 = () => {
      if (document.hidden) return;
      上一帧 = -1;
      // Complete with no width means loading failed. The fresh fragment makes a new address while
      // the resource requested stays the same.
      if (图集.complete && 图集.naturalWidth === 0) 图集.src = `${配置.图集地址.split('#')[0]}#${Date.now()}`;
    };
    const 走一帧 = (现在: number) => {
      const 会动 = this.会动();
      // A long pause between frames adds at most 80 ms, so the motion resumes instead of jumping.
      // A timestamp earlier than the last adds nothing.
      if (会动 && !document.hidden) 时间 += Math.max(0, Math.min(现在 - 上次, 一步最多));
      上次 = 现在;
      // At 1000 ms the step is 5, which for '招手' is column 2; the remainder makes the sequence
      // loop.
      const 帧 = 会动 ? (帧表[动作][Math.floor(时间 / 每帧毫秒) % 帧表[动作].length] ?? 0) : 0;
      // -1 equals no frame, so the check below is bound to draw.
      if (现在 - 上次重画 > 重画间隔) [上一帧, 上次重画] = [-1, 现在];
      if (图集.complete && 图集.naturalWidth > 0 && 帧 !== 上一帧) {
        配置.绘制(笔, 图集, 动作, 帧);
        上一帧 = 帧;
      }
      this.帧请求 = requestAnimationFrame(走一帧);
    };
    document.addEventListener('visibilitychange', 回到眼前, { signal: this.渲染信号 });
    if (!this.暂停) this.帧请求 = requestAnimationFrame(走一帧);
    this.注册清理(() => cancelAnimationFrame(this.帧请求));
  }
}
