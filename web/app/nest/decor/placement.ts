/*
 * Draws the decorations placed in the room and the buttons used to pick a spot while arranging.
 * Pictures and markers are both laid out from 装饰位, so they share the same anchors in design units.
 * 渲染摆放 takes a map from spot id to decoration id and redraws only when a spot differs from the
 * last drawing, while 进入 and 退出 just show or hide the marker layer and the done button. Taps leave
 * through 布置回调 and change nothing here by themselves.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 装饰位, type 装饰位项 } from '../../../toolkit/contracts/decorations';
import { 双语 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 按设计坐标放置, 按设计矩形放置 } from '../design-units';
import { 装饰图标, 装饰外形 } from '../pictures';
import { 翻译固定文案 } from '../texts';
import { 装饰名称 } from './names';

export type 布置回调 = { 完成(): void; 点位置(位: 装饰位项): void };

const 图边长 = 256;

/** 图里画着东西的那个框正好撑满盒子，盒子的底边中点落在装饰位上。 */
function 创建摆放项(位: 装饰位项, 装饰id: string): HTMLElement[] {
  const [src, 外形] = [装饰图标(装饰id), 装饰外形(装饰id)];
  if (!src || !外形) return [];
  const [x0, y0, x1, y1] = 外形.框;
  const [框宽, 框高] = [x1 - x0, y1 - y0];
  const 画高 = 外形.基准高 * 位.缩放;
  // The width comes from the height before squashing, so 竖向压扁 lowers the picture without narrowing
  // it.
  const 宽 = (画高 * 框宽) / 框高;
  const 高 = 画高 * (外形.竖向压扁 ?? 1);
  const 盒 = 创建元素('div', { className: '摆放项', 'data-位': 位.id });
  按设计矩形放置(盒, { x: 位.x - 宽 / 2, y: 位.y - 高, 宽, 高 });
  if (位.类别 !== '墙' && 位.类别 !== '地毯') {
    // This works out as 18% of the box's width: a box 100 wide and 200 high gets 9% of 200, which
    // is 18.
    盒.append(创建元素('div', { className: '摆放影', style: { height: `${(宽 / 高) * 18}%` } }));
  }
  // Enlarges and shifts the whole picture so that only its frame covers the box. With a frame of
  // [64, 32, 192, 224], width is 256 / 128 = 200% and left is -64 / 128 = -50%.
  const style = {
    width: `${(图边长 / 框宽) * 100}%`,
    height: `${(图边长 / 框高) * 100}%`,
    left: `${(-x0 / 框宽) * 100}%`,
    top: `${(-y0 / 框高) * 100}%`,
  } satisfies 样式;
  盒.append(创建元素('img', { src, alt: '', draggable: false, style }));
  return [盒];
}

/** 摆在房间里的装饰，和布置时每个位置上的标记。 */
export class 布置层 {
  readonly 摆放层 = 创建元素('div', { className: '摆放层' });
  readonly 标记层 = 创建元素('div', {
    className: '标记层',
    role: 'group',
    ariaLabel: 翻译固定文案('小窝布置选位置'),
    tabIndex: -1,
    hidden: true,
  });
  readonly 完成钮 = 创建元素('button', {
    className: '布置完成钮',
    hidden: true,
    children: 翻译固定文案('小窝布置完成'),
  });
  private readonly 标记们 = new Map<string, HTMLElement>();
  private 布置中 = false;
  private 画着的: Readonly<Record<string, string>> | null = null;

  constructor(回调: 布置回调) {
    this.完成钮.onclick = () => 回调.完成();
    for (const 位 of 装饰位) {
      const 标记 = 创建元素('button', {
        className: '装饰位标记',
        'data-位': 位.id,
        'data-选中': 'false',
        'data-有': 'false',
        children: 创建元素('span', { children: '+' }),
        onclick: (事件: Event) => {
          事件.stopPropagation();
          轻触反馈();
          回调.点位置(位);
        },
      });
      按设计坐标放置(标记, 位.x, 位.y - 45);
      this.标记们.set(位.id, 标记);
      this.标记层.append(标记);
    }
  }

  是否布置中(): boolean {
    return this.布置中;
  }

  进入(): void {
    this.切换(true);
  }

  退出(): void {
    this.切换(false);
    this.设置选中(null);
  }

  设置选中(位id: string | null): void {
    for (const [id, 标记] of this.标记们) 标记.dataset.选中 = String(id === 位id);
  }

  渲染摆放(已摆放: Readonly<Record<string, string>>): void {
    // 状态每变一次都会来；没挪动就不重画，图不会闪。
    const 原来 = this.画着的;
    if (原来 && 装饰位.every(({ id }) => 原来[id] === 已摆放[id])) return;
    // Kept as a copy, so a caller changing its own map later cannot make the comparison above see
    // no difference.
    this.画着的 = { ...已摆放 };
    this.摆放层.replaceChildren(...装饰位.flatMap((位) => 创建摆放项(位, 已摆放[位.id] ?? '')));
    for (const { id, 名 } of 装饰位) {
      const 标记 = this.标记们.get(id);
      const 摆着 = 已摆放[id];
      if (!标记) continue;
      标记.dataset.有 = String(摆着 !== undefined);
      标记.ariaLabel = 双语(...名) + (摆着 ? 双语('：', ': ') + 装饰名称(摆着) : '');
    }
  }

  private 切换(布置中: boolean): void {
    this.布置中 = 布置中;
    this.标记层.hidden = !布置中;
    this.完成钮.hidden = !布置中;
  }
}
