/*
 * Shows the looks one at a time on a 3D stage or as a flat picture, and lets the user put one on.
 * 后台刷新 reads owned figures and pet state, rebuilds 列表 and picks 序号; 摆上列表 then hands both to the
 * stage and 刷新信息 redraws the texts and buttons. Arrow buttons, arrow keys and swipes all end in
 * 切换, which moves 序号 by one. The stage may not exist yet, so calls to it are optional, and the
 * keeper's ready callback supplies the size and list it missed.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块, 组件基类 } from '../../../toolkit/base';
import { 绒豆键 } from '../../../toolkit/contracts/collectibles';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import type { 造型项 } from '../../../toolkit/contracts/looks';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语, 填入文案, 格式化数字 } from '../../../toolkit/texts/pair';
import { 读取展柜已拥有 } from '../../collection/boxes/status';
import { 取绒豆卡信息 } from '../../collection/catalogue';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建卡片, 创建图标按钮, 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 重读宠物状态 } from '../pet/chain';
import { 取宠物状态, 订阅宠物状态 } from '../pet/state';
import { 换造型 } from '../pet/writes';
import { 舞台看守 } from '../stage/stage-keeper';
import { 翻译固定文案 } from '../texts';
import type { 试衣间舞台 } from './fitting-room';
import { 按揭晓排序造型 } from './looks';
import { 衣柜样式 } from './style';

const 滑动门槛 = 36;
const 方向键: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };

/** 一件一件地看开出来的造型，挑一件穿回小窝。画不了三维时看玩偶的卡片，一样能换。 */
export class 衣柜页 extends 组件基类 {
  private readonly 导航: 页面上下文;
  private 激活中 = true;
  private readonly 台下 = 创建元素('div', { className: '台下' });
  private 列表: 造型项[] = [];
  private 展柜已拥有 = new Set<string | undefined>();
  private 序号 = 0;
  private 滑动起点: number | null = null;
  /**
   * Raised by each refresh; a refresh that finds a higher number after its await drops its result.
   */
  private 读取序号 = 0;
  /**
   * Set by the first successful step. From then on a refresh stays on the look being viewed
   * instead of jumping to the one being worn.
   */
  private 翻过了 = false;

  private readonly 金币数字 = 创建元素('span', { className: '金币数字' });
  private readonly 金币 = 创建元素('span', {
    className: '金币',
    hidden: true,
    children: [创建元素('img', { src: 素材地址('小窝', '团币'), alt: 翻译固定文案('团币') }), this.金币数字],
  });
  private readonly 替身 = 创建元素('img', { className: '替身', alt: '', draggable: false, loading: 'lazy' });
  private readonly 重试钮: HTMLButtonElement = 创建按钮(翻译固定文案('重试'), {
    种类: '次要',
    大小: '小',
    onclick: () =>
      以忙碌状态执行(
        this.重试钮,
        双语('读取中', 'Loading'),
        () => this.后台刷新(),
        (错误) => void 获得网页日志().error('衣柜重试出错', 错误),
      ),
  });
  private readonly 没读到的话 = 创建元素('span');
  private readonly 没读到 = 创建卡片([this.没读到的话, this.重试钮], {
    className: '没读到',
    role: 'alert',
    hidden: true,
  });
  private readonly 舞台区 = 块('舞台区', [
    创建元素('div', { className: '镜子' }),
    创建元素('div', { className: '地毯' }),
    this.没读到,
  ]);
  /**
   * The stage module is loaded only through this dynamic import, because the import at the top is
   * type-only and leaves nothing at run time. Once a stage is ready, it is given its size first
   * and then the current list.
   */
  private readonly 看守 = new 舞台看守<试衣间舞台>(
    this.舞台区,
    this.替身,
    async () => {
      const { 试衣间舞台 } = await import('./fitting-room');
      return () => 试衣间舞台.创建(this.舞台区);
    },
    () => {
      this.量尺寸();
      this.摆上列表();
    },
  );
  private readonly 上一件 = 创建图标按钮('chevron-left', 双语('上一件', 'Previous look'), {
    有底: true,
    hidden: true,
    onclick: () => this.切换(-1),
  });
  private readonly 下一件 = 创建图标按钮('chevron-right', 双语('下一件', 'Next look'), {
    有底: true,
    hidden: true,
    onclick: () => this.切换(1),
  });
  private readonly 造型名 = 创建元素('h2', { className: '造型名' });
  private readonly 来自 = 创建元素('p', {
    className: '来自',
    children: 双语('正在打开衣柜…', 'Opening the wardrobe…'),
  });
  private readonly 第几件 = 创建元素('p', { className: '第几件' });
  private readonly 主按钮 = 创建按钮('', {
    大小: '大',
    通栏: true,
    className: '主按钮',
    hidden: true,
    // Reads the list at click time; an empty list gives undefined, which 换上 ignores.
    onclick: () => this.换上(this.列表[this.序号]),
  });

  static {
    组件基类.注册组件('vorbel-wardrobe', 衣柜页);
  }

  constructor(导航: 页面上下文) {
    super();
    this.导航 = 导航;
  }

  当页面激活(): void {
    this.激活中 = true;
    this.看守.开始();
  }

  当页面停用(): void {
    this.激活中 = false;
    this.看守.暂停();
  }

  /**
   * Runs on load and again from the retry button. The stage is started only while the page is
   * active, but the data is read either way.
   */
  async 后台刷新(): Promise<void> {
    if (this.激活中) this.看守.开始();
    const 信号 = this.渲染信号;
    const 本次 = ++this.读取序号;
    // 刚从小窝过来，宠物不用再读一遍。
    const 有了 = this.列表.length === 0 && 取宠物状态().已载入;
    // Both reads run side by side. Without a remote service nothing is fetched: ownership is empty
    // and the pet counts as read, so no failure is shown.
    const [拥有的, 有宠物] = 有远端服务 ? await Promise.all([读取展柜已拥有(), 有了 || 重读宠物状态()]) : [[], true];
    if (信号.aborted || 本次 !== this.读取序号) return;
    // Remember the look by id before the list is replaced, since a new sort may give it another
    // index.
    const 看着的 = this.翻过了 ? this.列表[this.序号]?.id : 取宠物状态().当前造型;
    // A failed ownership read is null and leaves the earlier list and unlocks in place. An empty
    // array is truthy, so a successful read with nothing owned does replace them. With no list
    // yet, one is built from no ownership at all.
    if (拥有的 || this.列表.length === 0) {
      this.展柜已拥有 = new Set(拥有的?.map(({ seriesId, figureId }) => 绒豆键(seriesId, figureId)));
      this.列表 = 按揭晓排序造型(拥有的 ?? []);
    }
    // findIndex gives -1 when the id is gone or unknown; that becomes 0, the first look.
    this.序号 = Math.max(
      0,
      this.列表.findIndex(({ id }) => id === 看着的),
    );
    this.说读到了没有(拥有的 !== null, 有宠物);
    this.摆上列表();
    this.刷新信息();
  }

  protected override 当加载时(): void {
    const 信息 = 创建元素('div', {
      className: '信息',
      'aria-live': 'polite',
      children: [this.造型名, this.来自, this.第几件],
    });
    const 底部 = 创建元素('div', { className: '底部', children: this.主按钮 });
    this.台下.replaceChildren(this.上一件, 信息, this.下一件, 底部);
    const 页面 = 创建元素('main', {
      className: '页面',
      children: [
        创建顶栏({ 标题: 双语('衣柜', 'Wardrobe'), 返回: () => this.导航.返回(), 右侧: this.金币 }),
        创建元素('div', { className: '屋子', children: this.舞台区 }),
        this.台下,
      ],
      // Other keys give step 0, which 切换 ignores.
      onkeydown: (事件: KeyboardEvent) => this.切换(方向键[事件.key] ?? 0),
    });
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 衣柜样式 }), 页面);
    this.绑定滑动();

    const 尺寸观察器 = new ResizeObserver(() => this.量尺寸());
    尺寸观察器.observe(this.舞台区);
    this.注册观察器(尺寸观察器);
    const 主题观察器 = new MutationObserver(() => this.看守.舞台?.定格());
    主题观察器.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    this.注册观察器(主题观察器);
    // 显存多半是在后台被收走的。
    const 回到前台 = () => !document.hidden && this.激活中 && this.看守.开始();
    // The render signal removes this listener, so it needs no cleanup entry of its own.
    document.addEventListener('visibilitychange', 回到前台, { signal: this.渲染信号 });
    this.注册清理(订阅宠物状态(() => this.刷新信息()));
    this.注册清理(() => this.看守.销毁());
    提示停在上面(this.台下);

    void this.后台刷新();
  }

  private 说读到了没有(有造型: boolean, 有宠物: boolean): void {
    // A failed pet read does not show the card if an earlier read already filled the state, but
    // 说没读全 is still called below.
    this.没读到.hidden = 有造型 && (有宠物 || 取宠物状态().已载入);
    this.没读到的话.textContent = 有造型
      ? 双语('小窝没连上，暂时换不了造型', 'The nest can’t be reached, so looks can’t be changed yet')
      : 双语('衣柜里的造型没读出来', 'Your looks couldn’t be loaded');
    if (!有造型 || !有宠物) 说没读全(this);
  }

  private 量尺寸(): void {
    const { clientWidth: 宽, clientHeight: 高 } = this.舞台区;
    // The stage height goes to the styles as a custom property, even when there is no 3D stage to
    // resize.
    this.舞台区.style.setProperty('--台高', `${高}px`);
    this.看守.舞台?.设置尺寸(宽, 高);
  }

  private 摆上列表(): void {
    // The lock test is a closure over this page, so each call checks the current ownership set.
    this.看守.舞台?.设置列表(this.列表, this.序号, (造型) => !this.已解锁(造型));
  }

  private 绑定滑动(): void {
    const 选项 = { signal: this.渲染信号 };
    const 按下 = (事件: PointerEvent) => {
      this.滑动起点 = 事件.clientX;
    };
    const 松开 = (事件: PointerEvent) => {
      // A release without a press on the stage has no start point, so the distance is 0 and
      // nothing moves.
      const 移了 = 事件.clientX - (this.滑动起点 ?? 事件.clientX);
      this.滑动起点 = null;
      // A swipe from x 200 to 150 gives -50, which passes the threshold of 36 and becomes step +1,
      // the next look. A swipe of exactly 36 does nothing, and pointercancel only clears the start
      // point.
      if (事件.type === 'pointerup' && Math.abs(移了) > 滑动门槛) this.切换(-Math.sign(移了));
    };
    this.舞台区.addEventListener('pointerdown', 按下, 选项);
    // 鼠标可以在舞台外面松开。
    window.addEventListener('pointerup', 松开, 选项);
    window.addEventListener('pointercancel', 松开, 选项);
  }

  private 已解锁(造型: 造型项): boolean {
    // A look without a key needs no figure and is always unlocked.
    return !造型.绒豆键 || this.展柜已拥有.has(造型.绒豆键);
  }

  private 切换(步: number): void {
    // Stepping past either end reads undefined and stops here, so the list does not wrap and 序号
    // stays valid.
    if (步 === 0 || !this.列表[this.序号 + 步]) return;
    轻触反馈();
    this.翻过了 = true;
    this.序号 += 步;
    this.看守.舞台?.切换到(this.序号);
    this.刷新信息();
  }

  private 刷新信息(): void {
    const { 已载入, 代币, 当前造型 } = 取宠物状态();
    this.金币.hidden = !已载入;
    this.金币数字.textContent = 格式化数字(代币);
    const 造型 = this.列表[this.序号];
    // The coins above are updated even before the first list arrives; everything below needs a
    // look.
    if (!造型) return;
    this.看守.舞台?.刷新锁定();

    const { 系列id, 绒豆键: 键 } = 造型;
    const name = 键 ? 双语(造型.中文名, 造型.英文名) : 翻译固定文案('小窝原味');
    const 系列名 = 双语(造型.系列中文名, 造型.系列英文名);
    this.造型名.textContent = name;
    this.来自.textContent = 键
      ? 填入文案(翻译固定文案('小窝来自系列'), { name: 系列名 })
      : 翻译固定文案('小窝原味来源');
    const 只有一件 = this.列表.length === 1;
    const 没有别的 = 有远端服务
      ? ''
      : 双语('别的造型在这个版本里还用不了', 'Other looks aren’t available in this version');
    this.第几件.textContent = 只有一件 ? 没有别的 : `${this.序号 + 1} / ${this.列表.length}`;
    this.上一件.hidden = 只有一件;
    this.下一件.hidden = 只有一件;
    this.上一件.disabled = this.序号 === 0;
    this.下一件.disabled = this.序号 === this.列表.length - 1;

    const 穿着 = 造型.id === 当前造型;
    const 锁着 = !this.已解锁(造型);
    // 还不知道穿着什么的时候，既不能说“正在穿”，也不让换。
    this.主按钮.hidden = 有远端服务 && !已载入;
    // A look that is worn or locked can't be chosen. If both hold, the label says it is worn,
    // because that case is tested first.
    this.主按钮.disabled = 穿着 || 锁着;
    this.主按钮.textContent = 填入文案(翻译固定文案(穿着 ? '小窝穿着中' : 锁着 ? '小窝开出解锁' : '小窝换上'), {
      name,
    });

    this.替身.toggleAttribute('data-原味', !键);
    // The card lookup wants the figure's part of the key, so the series id and one separator are
    // cut off: with a 5-character series id the slice starts at 6. A look without a key gets the
    // plain sitting picture.
    this.替身.src =
      系列id && 键 ? 取绒豆卡信息(系列id, 键.slice(系列id.length + 1)).卡片地址 : 素材地址('绒豆', '坐着');
  }

  private 换上(造型: 造型项 | undefined): void {
    if (!造型) return;
    轻触反馈();
    // The write is not awaited; the page goes back at once.
    void 换造型(造型.id);
    this.导航.返回();
  }
}
