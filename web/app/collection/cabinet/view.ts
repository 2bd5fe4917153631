/*
 * Builds the flat, DOM part of one cabinet and keeps it in step with what the caller tells it. The
 * constructor stacks room picture, stand-up cards, glass, card slots, dark layers, cloth and
 * canvas holder inside a frame drawn in design units; setters then change collected items, cloth,
 * layout scale and placement. Cloth state and darkness are shared: either one changing reruns the
 * same darkening step. Taps on the room picture are turned back into design units to find an
 * uncollected silhouette and pass its hint to a callback.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 系列目录 } from '../../../toolkit/contracts/collectibles';
import { 双语 } from '../../../toolkit/texts';
import { 翻译固定文案 } from '../boxes/texts';
import { 取剪影提示, 取系列素材 } from '../catalogue';
import { 取卡位们, 暗层图, 盖布图, 盖布框 } from './pictures';
import { 柜宽, 柜高, 橱窗, type 视窗 } from './stage/frame';
import { 取展柜布局 } from './stage/layouts';
import { 吊条风摆 } from './sway';
import { 写亮度, 写位置, 写样式, 写透明度 } from './write-style';

const 布条数 = 12;
const 算是动了 = 8;

const 占住 = ({ x, y, 宽, 高 }: 视窗) => ({ left: `${x}px`, top: `${y}px`, width: `${宽}px`, height: `${高}px` });
const 图 = (类名: string, src: string, 框?: 视窗) =>
  创建元素('img', { className: 类名, src, alt: '', draggable: false, decoding: 'async', style: 框 && 占住(框) });
/** 收集到了才给它图。 */
const 卡图 = (className: string, alt: string, 框: 视窗) =>
  创建元素('img', { className, alt, draggable: false, hidden: true, style: 占住(框) });

/** 没有三维时，卡片立在玩偶该站的地方，和玩偶差不多大。 */
function 取立牌框(系列id: string, 绒豆id: string): 视窗 {
  const { 绒豆模型配置表, 落脚点列表 } = 取展柜布局(系列id);
  const 起点 = 绒豆模型配置表.find(({ id }) => id === 绒豆id)?.起始落脚点;
  const { x, y } = 落脚点列表.find(({ id }) => id === 起点) ?? { x: 柜宽 / 2, y: 橱窗.y + 橱窗.高 };
  const [宽, 高] = [88, 132];
  return { x: x - 宽 / 2, y: y - 高, 宽, 高 };
}

function 创建格子们(系列: 系列目录) {
  const 素材 = 取系列素材(系列.id);
  // Picture addresses are looked up by id, but the alt text pairs slot and series entry by index,
  // so both lists must keep the same order.
  return 取卡位们(系列.id).map(({ 绒豆id: id, 剪影, 小卡 }, 序) => ({
    id,
    框: 剪影,
    剪影: 图('剪影', 素材.剪影[id] ?? '', 剪影),
    小卡: 卡图('小卡', 双语(系列.绒豆[序]?.中文名 ?? '', 系列.绒豆[序]?.英文名 ?? ''), 小卡),
    立牌: 卡图('立牌', '', 取立牌框(系列.id, id)),
    小卡地址: 双语(素材.小卡[id] ?? '', 素材.英文小卡[id] ?? ''),
  }));
}

/** 每条比自己的那一份宽出两个半条，摆起来才不露缝。 */
function 创建布条(序: number) {
  const 间隔 = 盖布框.宽 / 布条数;
  // Inner strips span two intervals with the tip at 50%. The first is cut off at 0 and spans 1.5,
  // so its tip sits at 33.3%; the last mirrors that at 66.7%.
  const 左 = Math.max(0, 间隔 * (序 - 0.5));
  const 宽 = Math.min(盖布框.宽, 间隔 * (序 + 1.5)) - 左;
  // Hem heights cycle through 96, 97 and 98 percent, so neighbouring strips never end level.
  const 下摆 = 96 + ((7 * 序) % 3);
  const [尖, 半] = [(((序 + 0.5) * 间隔 - 左) / 宽) * 100, (间隔 / 2 / 宽) * 100];
  const 暗 = 创建元素('div', { className: '布条暗' });
  const 元素 = 创建元素('div', {
    className: '布条',
    style: {
      left: `${左}px`,
      width: `${宽}px`,
      '--布': `url("${盖布图}") ${-左}px 0 / ${盖布框.宽}px 100% no-repeat`,
      clipPath: `polygon(0 0, 100% 0, 100% ${下摆}%, ${尖 + 半}% ${下摆}%, ${尖}% 100%, ${尖 - 半}% ${下摆}%, 0 ${下摆}%)`,
    },
    children: 暗,
  });
  return { 元素, 暗 };
}

/** 一个柜子的平面部分。里面都按设计单位摆，整个再缩到屏幕上。 */
export class 展柜舞台视图 {
  readonly 根: HTMLElement;
  readonly 画布容器 = 创建元素('div', { className: '舞台层 画布容器' });
  /**
   * Field initialisers run in order: the sway object and the cloth below both read these strips,
   * so this must stay ahead of them.
   */
  private readonly 布条们 = Array.from({ length: 布条数 }, (_, 序) => 创建布条(序));
  readonly 盖布摆动 = new 吊条风摆(this.布条们.map(({ 元素 }) => 元素));
  private readonly 画框: HTMLElement;
  private readonly 柜图: HTMLImageElement;
  readonly 玻璃 = 创建元素('div', { className: '玻璃反光', style: 占住(橱窗) });
  private readonly 暗层 = {
    敞开: 图('舞台层 暗层', 暗层图.敞开),
    盖着: 图('舞台层 暗层', 暗层图.盖着),
    共用: 图('舞台层 暗层', 暗层图.共用),
  };
  private readonly 盖布 = 创建元素('div', {
    className: '舞台层 盖布',
    role: 'img',
    ariaLabel: 翻译固定文案('展柜盖布说明'),
    hidden: true,
    style: 占住(盖布框),
    children: [
      this.布条们.map(({ 元素 }) => 元素),
      创建元素('span', { className: '盖布字', children: 翻译固定文案('展柜待揭晓') }),
    ],
  });
  private readonly 格子们: ReturnType<typeof 创建格子们>;
  private 排版缩放 = 1;
  private 暗度 = 0;
  private 按压: { x: number; y: number; 动过: boolean } | undefined;
  private 剪影点击回调: ((文字: string) => void) | undefined;

  constructor(系列: 系列目录) {
    this.柜图 = 图('舞台层 柜图', 取系列素材(系列.id).图层.房间);
    this.格子们 = 创建格子们(系列);
    const { 敞开, 盖着, 共用 } = this.暗层;
    const 卡架 = this.格子们.map(({ 剪影, 小卡 }) => [剪影, 小卡]);
    // 站得近的挡着远的。
    const 立牌们 = this.格子们
      .map(({ 立牌 }) => 立牌)
      .sort((甲, 乙) => parseFloat(甲.style.top) - parseFloat(乙.style.top));
    // Later children paint over earlier ones. One dark layer lies under the cloth and the other
    // above the canvas holder, which is why the darkness is split between them.
    this.画框 = 块('画框', [this.柜图, 立牌们, this.玻璃, 卡架, 共用, 盖着, this.盖布, this.画布容器, 敞开]);
    this.根 = 创建元素('div', {
      className: '展柜视图',
      role: 'group',
      ariaLabel: 双语(系列.中文名, 系列.英文名),
      'data-series': 系列.id,
      children: this.画框,
    });
    this.听剪影();
    this.应用暗度();
  }

  设置已收集(ids: readonly string[]): void {
    for (const { id, 剪影, 小卡, 立牌, 小卡地址 } of this.格子们) {
      const 有了 = ids.includes(id);
      // The address is set once, on first collection, so uncollected pictures are not requested.
      // Losing an item later only hides them.
      if (有了 && !小卡.src) 小卡.src = 立牌.src = 小卡地址;
      小卡.hidden = 立牌.hidden = !有了;
      剪影.hidden = 有了;
    }
  }

  设置盖布(盖上: boolean): void {
    // Repeating the current state must not reset a sway that is under way.
    if (盖上 === this.盖布显示中()) return;
    this.盖布.hidden = !盖上;
    this.盖布摆动.复位();
    this.应用暗度();
  }

  盖布显示中(): boolean {
    return !this.盖布.hidden;
  }

  设置剪影点击回调(回调: (文字: string) => void): void {
    this.剪影点击回调 = 回调;
  }

  设置排版缩放(缩放: number): void {
    this.排版缩放 = 缩放;
    写样式(this.根, 'width', `${柜宽 * 缩放}px`);
    写样式(this.根, 'height', `${柜高 * 缩放}px`);
    写样式(this.画框, 'transform', `scale(${缩放})`);
  }

  摆放(x: number, y: number, 缩放: number, 亮度: number, 透明度: number, z: number): void {
    写样式(this.根, 'z-index', String(z));
    写透明度(this.根, 透明度);
    // The root is already laid out at the layout scale, so only the remaining ratio goes into its
    // transform: target 0.6 on layout 0.5 writes 1.2. The layout scale must not be zero.
    写位置(this.根, x, y, 缩放 / this.排版缩放);
    const 暗度 = 亮度 >= 0.999 ? 0 : Math.round((1 - 亮度) * 1000) / 1000;
    if (暗度 === this.暗度) return;
    this.暗度 = 暗度;
    this.应用暗度();
  }

  小卡跳动(错开: number, 高: number): void {
    // The delay counts visible cards only, so hidden slots leave no pause in the wave.
    const 小卡们 = this.格子们.map(({ 小卡 }) => 小卡).filter(({ hidden }) => !hidden);
    const 帧们 = { transform: ['none', `translateY(${-高}px)`, 'none'], offset: [0, 0.4, 1] };
    for (const [序, 小卡] of 小卡们.entries())
      小卡.animate(帧们, { duration: 340, delay: 序 * 错开, easing: 'ease-out' });
  }

  private 应用暗度(): void {
    const { 暗度, 暗层 } = this;
    // With the cloth on, all the darkness goes to the layer beneath it and to the strips, and the
    // open layer gets 0; with it off, the split is reversed.
    const 盖着的暗度 = this.盖布显示中() ? 暗度 : 0;
    写透明度(暗层.敞开, 暗度 - 盖着的暗度);
    写透明度(暗层.盖着, 盖着的暗度);
    写透明度(暗层.共用, 暗度);
    写亮度(this.柜图, 1 - 暗度);
    写透明度(this.玻璃, 1 - 暗度);
    for (const { 暗 } of this.布条们) 写透明度(暗, 盖着的暗度);
  }

  private 听剪影(): void {
    const { 柜图 } = this;
    柜图.addEventListener('pointerdown', ({ clientX: x, clientY: y }) => {
      this.按压 = { x, y, 动过: false };
    });
    柜图.addEventListener('pointermove', ({ clientX, clientY }) => {
      const { 按压 } = this;
      // Once past 8 screen pixels the press stays marked as a drag, even if the pointer comes
      // back.
      if (按压 && Math.hypot(clientX - 按压.x, clientY - 按压.y) > 算是动了) 按压.动过 = true;
    });
    柜图.addEventListener('pointerleave', () => {
      this.按压 = undefined;
    });
    柜图.addEventListener('pointerup', ({ clientX, clientY }) => {
      const 点了一下 = this.按压?.动过 === false;
      this.按压 = undefined;
      if (!点了一下 || this.盖布显示中()) return;
      const { left, top, width } = 柜图.getBoundingClientRect();
      // Both axes divide by the on-screen width because scaling is uniform. If the picture shows
      // at half the design width, an offset of 100 pixels becomes 200 units.
      const [x, y] = [((clientX - left) * 柜宽) / width, ((clientY - top) * 柜宽) / width];
      const 点到的 = this.格子们.find(
        ({ 框, 剪影 }) => !剪影.hidden && x >= 框.x && x <= 框.x + 框.宽 && y >= 框.y && y <= 框.y + 框.高,
      );
      const 提示 = 点到的 && 取剪影提示(点到的.id);
      if (提示) this.剪影点击回调?.(提示);
    });
  }
}
