/*
 * Builds the page elements around the unboxing scene and gives the caller small methods that
 * switch classes, text, styles and focus. The elements are created by field initialisers, the
 * constructor adds what depends on the remaining count, and 组装 places them under 根 in stacking
 * order. Waiting, busy and short messages share one status bar and one timer through 写状态, so a
 * newer message cancels whatever the previous one had scheduled. Focus for the next step goes
 * through 轮到, while the error layer takes focus directly.
 */
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 填入文案 } from '../../../toolkit/texts/pair';
import { 从标题读起 } from '../../shell/layers/heading';
import { 翻译固定文案 } from '../boxes/texts';
import type { 绒豆卡信息 } from '../catalogue';
import type { 平面点 } from '../scene/types';
import { 关闭图标, 星形图标 } from './drawings';

const 短提示毫秒 = 2600;
/** 一下子就好的，不必说在忙什么。 */
const 久了 = 1000;
const 晃动毫秒 = 420;

const 按钮 = (类名: string, children: 子内容) => 创建元素('button', { className: 类名, children });

/** 场景周围的平面界面：只管样子，不知道盒子拆到了哪一步。 */
export class 拆盒视图 {
  readonly 根 = 块(获得当前语言() === 'en-US' ? '根 英文' : '根');
  readonly 星空 = 创建元素('canvas', { className: '星空' });
  readonly 光束 = 块('光束', [创建元素('i', { className: '光束左' }), 创建元素('i', { className: '光束右' })]);
  readonly 光晕 = 块('光晕 common', 创建元素('i'));
  readonly 画布 = 创建元素('canvas');
  /**
   * Field initialisers run from top to bottom, so 画布 has to stay declared above this field, just
   * as 名字 and the buttons have to stay above 界面区.
   */
  readonly 舞台层 = 创建元素('div', {
    className: '舞台',
    tabIndex: 0,
    role: 'button',
    ariaLabel: 翻译固定文案('拆盒拉开封条'),
    children: this.画布,
  });
  readonly 撕封条提示 = 块('提示', 翻译固定文案('拆盒拉开封条'));
  readonly 撕环 = 块('撕环');
  readonly 翻面按钮 = 按钮('翻面提示', [星形图标(), 翻译固定文案('拆盒点一下翻开'), 星形图标()]);
  readonly 特效画布 = 创建元素('canvas', { className: '特效' });
  readonly 拖动提示 = 创建元素('p', { className: '拖动提示', children: 翻译固定文案('拆盒拖动提示') });
  readonly 继续按钮 = 按钮('收藏 继续', '');
  readonly 收藏按钮 = 按钮('收藏', 翻译固定文案('拆盒收进展柜'));
  readonly 关闭按钮 = 按钮('关闭', 关闭图标());
  private readonly 名字 = 创建元素('h1', { className: '名字' });
  private readonly 档位标签 = 块('档位');
  readonly 界面区 = 块('界面', [
    块('名字行', [星形图标('星'), this.名字, 星形图标('星')]),
    this.档位标签,
    this.拖动提示,
    this.继续按钮,
    this.收藏按钮,
  ]);
  private readonly 状态条 = 创建元素('div', { className: '状态条', role: 'status', hidden: true });
  private readonly 错误文字 = 创建元素('p', { role: 'alert' });
  private readonly 错误按钮组 = 创建元素('div');
  private readonly 错误层 = 块('错误层', 块('错误卡', [this.错误文字, this.错误按钮组]));
  private 状态计时: ReturnType<typeof setTimeout> | undefined;
  private 晃动计时: ReturnType<typeof setTimeout> | undefined;

  constructor(还能拆几个: number) {
    this.关闭按钮.ariaLabel = 翻译固定文案('拆盒关闭');
    this.错误层.hidden = true;
    // With 2 boxes left the continue button shows and the collect button becomes 次要. With 0 left
    // the continue button is hidden and the collect button stays the main choice.
    this.继续按钮.hidden = 还能拆几个 <= 0;
    this.继续按钮.textContent = 填入文案(翻译固定文案('拆盒继续拆'), { count: 还能拆几个 });
    this.界面区.classList.toggle('还能拆', 还能拆几个 > 0);
    this.收藏按钮.classList.toggle('次要', 还能拆几个 > 0);
  }

  /** 后放的盖在先放的上面。 */
  组装(穿搭: { 底: Element; 元素: Element }, 层界面: { 状态条: Element; 台词: { 元素: Element } }): void {
    this.根.replaceChildren(
      块('背景'),
      穿搭.底,
      this.星空,
      this.光束,
      this.光晕,
      this.舞台层,
      this.撕封条提示,
      this.撕环,
      this.翻面按钮,
      this.特效画布,
      this.界面区,
      穿搭.元素,
      this.状态条,
      层界面.状态条,
      层界面.台词.元素,
      this.关闭按钮,
      this.错误层,
    );
  }

  设置角色界面({ 名称, 档位, 档位名 }: 绒豆卡信息): void {
    this.名字.textContent = 名称;
    this.档位标签.textContent = 档位名;
    this.档位标签.className = `档位 ${档位}`;
    this.光晕.className = `光晕 ${档位}`;
    this.根.dataset.档位 = 档位;
  }

  /**
   * Passing false removes the class and stops there, so the stage label and the focus stay where
   * they are.
   */
  显示翻面提示(显示: boolean): void {
    this.翻面按钮.classList.toggle('显示', 显示);
    if (!显示) return;
    this.舞台层.ariaLabel = this.翻面按钮.textContent;
    this.轮到(this.翻面按钮);
  }

  /** 得到了谁，从名字听起；舞台这时只是一幅看的画。 */
  念出结果(结果: HTMLElement): void {
    this.舞台层.ariaLabel = 从标题读起(结果);
    this.舞台层.setAttribute('role', 'img');
    this.舞台层.tabIndex = -1;
  }

  /**
   * A null point hides the ring but keeps its last left and top.
   */
  放置撕环提示(点: 平面点 | null): void {
    this.撕环.classList.toggle('显示', 点 !== null);
    if (点) Object.assign(this.撕环.style, { left: `${点.x}px`, top: `${点.y}px` });
  }

  设置光晕(x: number, y: number, 不透明度: number): void {
    Object.assign(this.光晕.style, { transform: `translate(${x}px, ${y}px)`, opacity: String(不透明度) });
  }

  设置提示文字(文字: string): void {
    // Unchanged text leaves the page alone, including a stage label that another method may have
    // set since.
    if (this.撕封条提示.textContent === 文字) return;
    this.撕封条提示.textContent = 文字;
    this.舞台层.ariaLabel = 文字;
  }

  提示晃动(): void {
    const { classList } = this.撕封条提示;
    classList.remove('晃动');
    // Reading offsetWidth forces a layout between removing and adding the class. Without it the
    // browser could merge both changes, and a second shake would not restart a CSS animation.
    void this.撕封条提示.offsetWidth;
    classList.add('晃动');
    // The earlier timer would cut a repeated shake short: a second call at 300 ms would lose its
    // class at 420 ms instead of 720 ms.
    clearTimeout(this.晃动计时);
    this.晃动计时 = setTimeout(() => classList.remove('晃动'), 晃动毫秒);
  }

  设置等待(等待: boolean): void {
    this.写状态(等待 ? 翻译固定文案('拆盒正在打开') : null);
  }

  显示短提示(文字: string): void {
    this.写状态(文字);
    // 写状态 has just cleared the old timer, so this handle belongs to the new message alone.
    this.状态计时 = setTimeout(() => this.写状态(null), 短提示毫秒);
  }

  设置忙(忙: boolean): void {
    for (const 一个 of [this.收藏按钮, this.继续按钮]) 一个.disabled = 忙;
    if (忙) this.久了再说('拆盒正在收好');
    else this.写状态(null);
  }

  久了再说(键: '拆盒正在收好' | '拆盒正在打开'): void {
    this.写状态(null);
    // The text appears after 1000 ms. If 设置忙(false) arrives at 600 ms, 写状态 cancels this timer and
    // nothing is shown.
    this.状态计时 = setTimeout(() => this.写状态(翻译固定文案(键)), 久了);
  }

  显示错误(文字: string, 离开: () => void, 重试?: () => void): void {
    this.写状态(null);
    const 离开钮 = 按钮(重试 ? '次要' : '', 翻译固定文案('拆盒返回展柜'));
    离开钮.onclick = 离开;
    const 重试钮 = 重试 && 按钮('', 翻译固定文案('拆盒重试'));
    重试钮?.addEventListener('click', () => {
      // The layer closes before the retry runs, so an error raised at once by the retry is not
      // hidden again.
      this.收起错误();
      重试?.();
    });
    // Without a retry callback the leave button stands alone, loses the 次要 style and receives the
    // focus below.
    this.错误按钮组.replaceChildren(...(重试钮 ? [重试钮] : []), 离开钮);
    this.错误层.hidden = false;
    // inert keeps clicks and focus off the stage while the error is up; 收起错误 has to undo it.
    this.舞台层.inert = true;
    this.错误文字.textContent = 文字;
    (重试钮 ?? 离开钮).focus({ preventScroll: true });
  }

  收起错误(): void {
    this.错误层.hidden = true;
    this.舞台层.inert = false;
  }

  /** 三维场景留下的东西都收走。 */
  换成平面(平面: Element): void {
    for (const 一个 of [this.舞台层, this.特效画布, this.撕封条提示, this.拖动提示, this.光晕]) 一个.hidden = true;
    for (const 一个 of [this.撕环, this.翻面按钮, this.界面区]) 一个.classList.remove('显示');
    this.光束.classList.remove('关');
    this.界面区.style.zIndex = '5';
    this.根.append(平面);
    // The query may find no button; 轮到 accepts null and then leaves the focus alone.
    this.轮到(平面.querySelector('button:not([hidden])'));
  }

  /** 到了下一步，焦点跟过去，读屏才说得出有什么可做；正要走的人不拉回来。 */
  private 轮到(按钮: HTMLElement | null): void {
    if (!this.关闭按钮.matches(':focus')) 按钮?.focus({ preventScroll: true });
  }

  private 写状态(文字: string | null): void {
    clearTimeout(this.状态计时);
    this.状态条.textContent = 文字;
    this.状态条.hidden = 文字 === null;
  }
}
