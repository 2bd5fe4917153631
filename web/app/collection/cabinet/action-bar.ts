/*
 * Draws the button under the cabinet that tells how far the current box is and leads to opening or
 * retrying. 取栏内容 turns page state and layer view into plain content, where an absent part stays
 * hidden; 更新 writes that content into elements made once, and records the action for the next
 * click. The constructor already calls 更新 with the loading state, so the bar is complete before
 * data arrives.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { 拆层状态 } from '../../../toolkit/contracts/box-layers';
import { 双语, 填入文案, 英文单复数 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 层视图 } from '../boxes/reconcile';
import { 取可拆送盒数 } from '../boxes/status';
import { 翻译固定文案 } from '../boxes/texts';
import type { 页面盲盒状态 } from './state';

type 动作 = '重试' | '去拆盒';
/** 没有写的部分不显示。 */
type 栏内容 = { 标签?: string; 标题?: string; 说明?: string; 封条?: true; 底行?: string; 可拆?: boolean; 动作?: 动作 };

function 取栏内容(页面状态: 页面盲盒状态, 视图: 层视图 | null): 栏内容 {
  if (页面状态.类型 === '读取中') return { 封条: true };
  if (页面状态.类型 === '读取失败') return { 说明: 翻译固定文案('展柜盲盒读取失败'), 动作: '重试' };
  if (页面状态.类型 === '没有服务')
    return {
      说明: 双语(
        '盲盒在这个版本里还用不了，先逛逛柜子吧',
        'Blind boxes aren’t available in this version. Have a look around.',
      ),
    };
  const { boxNumber, giftBoxState, allCollected, displayProgress } = 页面状态.状态;
  const 标题 = 填入文案(翻译固定文案('展柜盲盒标题'), { no: boxNumber });
  // Comes before the gift and collected cases: the offline copy is known to be behind, so the rest
  // of it is not shown.
  if (视图?.开过了)
    return {
      标题,
      说明: 双语('这个拆过了，联网后看下一个', 'Already open. Go online to see the next one.'),
      动作: '重试',
    };
  if (giftBoxState) {
    const 可拆 = giftBoxState === '可拆';
    const 说明 = 翻译固定文案(可拆 ? '展柜赠送盒可拆' : '展柜赠送盒等待');
    // An empty 底行 keeps the row with its link; undefined would hide the whole row.
    return { 标签: 翻译固定文案('展柜赠送盒标签'), 标题, 说明, 底行: '', 可拆, 动作: '去拆盒' };
  }
  if (allCollected) return { 标题, 说明: 翻译固定文案('展柜集齐') };
  // 对账拆层进度 gives null for a finished collection, and that case has returned above.
  if (!视图) throw new Error('盲盒进度缺少层状态');
  const { 已拆层数, 可拆层数, 总层数 } = 视图.状态;
  // Total 5 and progress 3.2 leave 1.8, shown as 2 days; the result is at least 1.
  const days = Math.max(1, Math.ceil(总层数 - displayProgress));
  const 底行 =
    可拆层数 > 0
      ? 填入文案(翻译固定文案('展柜可拆几层'), { count: 可拆层数, unit: 英文单复数(可拆层数, 'layer', 'layers') })
      : 填入文案(翻译固定文案('展柜再坚持'), { days, unit: 英文单复数(days, 'day', 'days') });
  const 标签 = 填入文案(翻译固定文案('展柜层进度'), { done: 已拆层数, total: 总层数 });
  return { 标签, 标题, 封条: true, 底行, 可拆: 可拆层数 > 0, 动作: '去拆盒' };
}

const 一段 = (类名: string) => 创建元素('span', { className: 类名 });

/** 柜子下面的那一条：当前的盒子拆到了哪里，点它去拆。 */
export class 展柜操作栏 {
  readonly 元素: HTMLElement;
  private readonly 栏: HTMLButtonElement;
  private readonly 标签 = 一段('栏标签');
  private readonly 礼物 = 一段('礼物角标');
  private readonly 标题 = 一段('栏标题');
  private readonly 说明 = 一段('栏说明');
  private readonly 封条 = 一段('封条');
  private readonly 底行文字 = 创建元素('span');
  private readonly 链接 = 创建元素('span', { className: '栏链接', children: `${翻译固定文案('展柜去拆盒')} ›` });
  /**
   * Must stay below 底行文字 and 链接, since field initialisers run in order.
   */
  private readonly 底行 = 创建元素('span', { className: '底行', children: [this.底行文字, this.链接] });
  private 动作: 动作 | undefined;

  constructor(动作们: Record<动作, () => void>) {
    const 头行 = 创建元素('span', { className: '栏头', children: [this.标题, this.标签] });
    this.栏 = 创建元素('button', {
      className: '盲盒栏',
      'aria-describedby': '盲盒栏文字',
      onclick: () => {
        // aria-disabled does not stop clicks, so a bar without an action has to ignore them here.
        if (!this.动作) return;
        轻触反馈();
        动作们[this.动作]();
      },
      children: [
        创建元素('img', { src: 素材地址('绒豆', '抱盒'), alt: '', draggable: false }),
        创建元素('span', { id: '盲盒栏文字', className: '栏文字', children: [头行, this.说明, this.封条, this.底行] }),
        this.礼物,
      ],
    });
    this.元素 = 创建元素('div', { className: '操作栏', children: this.栏 });
    this.更新({ 类型: '读取中' }, null);
  }

  更新(页面状态: 页面盲盒状态, 视图: 层视图 | null): void {
    const 内容 = 取栏内容(页面状态, 视图);
    const count = 页面状态.类型 === '正常' ? 取可拆送盒数(页面状态.状态) : 0;
    const 礼物 = count > 0 ? 填入文案(翻译固定文案('展柜礼物盒个数'), { count }) : undefined;
    for (const [元素, 文字] of [
      [this.礼物, 礼物],
      [this.标签, 内容.标签],
      [this.标题, 内容.标题],
      [this.说明, 内容.说明],
      [this.底行文字, 内容.底行],
    ] as const) {
      元素.textContent = 文字 ?? '';
      元素.hidden = !文字;
    }
    this.封条.hidden = !内容.封条;
    this.底行.hidden = 内容.底行 === undefined;
    // While loading the strip is wanted but the view may be null; then no dots are drawn.
    this.画层点(内容.封条 && 视图?.状态);
    this.动作 = 内容.动作;
    const 名称 = 翻译固定文案('展柜盲盒进度说明');
    this.栏.ariaLabel = 内容.标题 ? `${名称}: ${内容.标题}` : (内容.说明 ?? 名称);
    this.栏.ariaDisabled = String(!内容.动作);
    this.栏.ariaBusy = String(页面状态.类型 === '读取中');
    this.栏.classList.toggle('可拆', 内容.可拆 === true);
  }

  设置隐藏盲盒(隐藏: boolean): void {
    this.栏.hidden = 隐藏;
  }

  private 画层点(层: 拆层状态 | undefined): void {
    const { 总层数 = 0, 已拆层数 = 0, 可拆层数 = 0 } = 层 ?? {};
    // Dots are rebuilt only when their number changes; otherwise the same elements just change
    // class.
    if (this.封条.children.length !== 总层数)
      this.封条.replaceChildren(...Array.from({ length: 总层数 }, () => 一段('层点')));
    for (const [序, 点] of [...this.封条.children].entries()) {
      点.classList.toggle('已拆', 序 < 已拆层数);
      // With 5 layers, 2 opened and 1 available, dots 0 and 1 are 已拆, dot 2 is 可拆 and the last two
      // are plain.
      点.classList.toggle('可拆', 序 >= 已拆层数 && 序 < 已拆层数 + 可拆层数);
    }
  }
}
