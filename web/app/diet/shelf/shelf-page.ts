/*
 * Shows the shelf as one component that switches between a list per category and a detail view.
 * Reads fill 全部, saves apply a rule to the stored list and take back the result, and 渲染 rebuilds
 * the screen from the fields while reusing blocks whose inputs did not change. 读取序号 ties reads and
 * saves together: a read that was overtaken is dropped. Detail views are navigation nodes, so
 * opening one and going back both end in 显示详情, and the camera stores its product through the same
 * 保存.
 */
import { 创建元素, type 子内容, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import type { 装备, 装备类型 } from '../../../toolkit/contracts/api/products';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 成功提示, 警告提示 } from '../../../toolkit/overlay/toast';
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts';
import { 最后说的 } from '../../protocol/generation/safety-rule';
import { 取走选定装备 } from '../../protocol/page/handover';
import { 保存装备使用阶段, 修改装备们, 读取装备文档 } from '../../shell/data/products';
import { type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 选一张照片 } from '../../shell/data/uploads';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 变了才画, 就地更新, 忘记原样 } from '../../shell/kit/patch';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 在手机上 } from '../../shell/native/plugins';
import type { 内部节点句柄, 页面上下文 } from '../../shell/navigation/page-context';
import { 通知别处改动 } from '../../shell/session/signals';
import type { 食物相机 } from '../camera/food-camera';
import { 停用文案, 创建已用完区域, 创建待确认装备卡, 创建装备卡片 } from './cards';
import * as 事 from './deeds';
import { 创建详情在用, 创建详情底栏, 创建详情正文, 创建详情顶栏, type 详情操作 } from './detail';
import { 提示装备保存失败, 是换了人 } from './failure';
import { type 后续, 后续箱, 改装备们 } from './look-again';
import { 孕期停用原因, 查找搭配提醒 } from './pairing';
import { 创建协议按钮 } from './plan-button';
import { 已用完的, type 改动, 样子, 清理中断识别, 缺成分表, 识别中断了, 还没确认 } from './rules';
import { 装备滚动记忆 } from './scroll-keeper';
import { 装备页样式 } from './style';
import { 翻译项目数量, 翻译项目词条 } from './texts';
import { 创建加载错误, 创建缺成分表提示, 创建装备分类页签, 创建装备底栏, 创建装备空状态, 创建装备页头 } from './views';

/** 页面上的一块：`依据` 没变就留着屏幕上的那个。 */
type 画块 = (名: string, 依据: unknown, 画: () => HTMLElement) => HTMLElement;

/** 手上的护肤品和补剂。屏幕上的列表只用来看；每次改动都另读一份再写。 */
export class 装备库页 extends 组件基类 implements 事.装备现场 {
  readonly 导航: 页面上下文;
  readonly 用户id: string;
  readonly 问 = 认定用户().安静取得;
  private readonly 在流程中: boolean;
  /** 一次也没读到时是 null。 */
  private 全部: 装备[] | null = null;
  private 加载错误: unknown = null;
  private 档案: 用户档案 | null = null;
  /** 怀孕、备孕或哺乳。 */
  private 在孕期 = false;
  private 读取序号 = 0;
  private 当前类型: 装备类型 = 'skincare';
  private 已用完分组展开 = false;
  /**
   * Null means the list. An id whose item is missing or deleted also draws the list, because 渲染
   * goes by 看着的.
   */
  private 详情装备id: string | null = null;
  private 详情节点: 内部节点句柄 | null = null;
  private 相机: 食物相机 | null = null;
  /**
   * True while the camera code is loading, so a second tap does not create a second camera.
   */
  private 正在开相机 = false;
  private 主体: HTMLElement = 创建元素('main');
  private readonly 滚动记忆 = new 装备滚动记忆();
  private readonly 焦点 = new 焦点保管(this.shadow);

  static {
    组件基类.注册组件('vorbel-assets-page', 装备库页);
  }

  constructor(导航?: 页面上下文, 用户id?: string, 在流程中 = false) {
    super();
    this.导航 = 要求组件构造参数(导航, '装备库页');
    this.用户id = 要求组件构造参数(用户id, '装备库页');
    this.在流程中 = 在流程中;
  }

  get 宿主(): ShadowRoot {
    return this.shadow;
  }

  private get 装备组(): 装备[] {
    return this.全部?.filter(({ status }) => status === 'active') ?? [];
  }

  /**
   * A used-up item can still be open in detail; a deleted one counts as gone.
   */
  private get 看着的(): 装备 | undefined {
    return this.全部?.find(({ id, status }) => id === this.详情装备id && status !== 'deleted');
  }

  protected override async 当加载时(): Promise<void> {
    this.注册清理(this.导航.恢复内容(() => this.显示详情(null)));
    this.主体 = 创建加载中视图(翻译项目词条('正在打开装备库'));
    this.shadow.append(创建页面通用样式(), 创建元素('style', { textContent: 装备页样式 }), this.主体);
    // 表单关上时，打开它的按钮可能已经重画过了。
    const 观察器 = new MutationObserver(() => this.焦点.还给());
    // Watches direct children of the shadow root, where layers come and go, and not changes deeper
    // inside the main element.
    观察器.observe(this.shadow, { childList: true });
    this.注册观察器(观察器);
    await this.刷新数据();
  }

  protected override 当卸载时(): void {
    this.相机?.关闭();
  }

  当页面停用(): void {
    this.相机?.关闭();
  }

  /** 没读到时，屏幕上有什么还是什么。 */
  async 后台刷新(): Promise<void> {
    const 序号 = ++this.读取序号;
    // Fixed before the first await. A failed first read has nothing to leave on screen and must
    // show the error itself.
    const 头一回 = this.全部 === null;
    try {
      // 没读到档案，架子照样能用；以前读到的还算数。
      const 读档案 = 读取用户档案().catch(() => {
        说没读全(this);
        return this.档案;
      });
      const [文档, 档案] = await Promise.all([读取装备文档(true, this.问), 读档案]);
      let 全部 = 文档?.assets ?? [];
      const 中断数 = 全部.filter(识别中断了).length;
      if (中断数 > 0) {
        // Interrupted records are removed from storage, not just hidden, and the list returned by
        // that write replaces the one just read.
        全部 = await 修改装备们(清理中断识别, this.问);
        警告提示(翻译项目数量('识别任务中断', 中断数));
      }
      // If refresh 2 starts while 1 is on its way, the answer to 1 finds the number at 2 and is
      // discarded, even when it arrives last.
      if (序号 !== this.读取序号) return;
      // The getter looks at the old list here and at the new one after the assignment; comparing
      // both shows whether the open item vanished.
      const 看着的 = this.看着的;
      [this.全部, this.档案, this.加载错误] = [全部, 档案, null];
      this.在孕期 = 最后说的(this.用户id, 档案).答案.pregnancy === true;
      // 在别处删掉了：它的详情和正在改的表单都要关，得说一声。
      if (看着的 && !this.看着的) {
        const { name } = 看着的;
        警告提示(双语(`“${name}”已经不在架上了`, `“${name}” is no longer on your shelf`), 5000);
      }
    } catch (错误) {
      // An overtaken read or a change of user ends quietly. Other errors are logged and rethrown,
      // so 刷新数据 can put them on screen.
      if (序号 !== this.读取序号 || 是换了人(错误)) return;
      void this.log.warn('读取装备失败', 错误);
      if (头一回) this.说没读到(错误);
      throw 错误;
    }
    if (头一回) this.初次显示();
    else this.渲染();
  }

  /** 等着看结果的人，没读到也要听到。 */
  private 刷新数据(): Promise<void> {
    return this.后台刷新().catch((错误: unknown) => this.说没读到(错误));
  }

  private 说没读到(错误: unknown): void {
    this.加载错误 = 错误;
    this.渲染();
  }

  async 保存(改: 改动, 后续?: 后续): Promise<void> {
    try {
      // The list comes from the write itself, so products added elsewhere since the last read
      // appear too.
      this.全部 = await 改装备们(改, 后续, this.用户id, this.问);
      // 还在路上的那次读取比这份旧。
      this.读取序号 += 1;
      this.渲染();
    } catch (错误) {
      // 也许存下了：眼前的去看一眼。
      通知别处改动();
      throw 错误;
    }
    void this.接着做(后续);
  }

  /** 产品已经存下了，不让人等计划。 */
  private async 接着做(后续?: 后续): Promise<void> {
    try {
      if (后续) await 后续箱.做(this.用户id, 后续);
    } catch (错误) {
      if (是换了人(错误)) return;
      void this.log.warn('产品存下以后的事没做完', 错误);
      警告提示(双语('装备已保存，但这周的计划没能跟着更新', 'Saved, but this week’s plan could not be updated.'));
    }
    // 眼前的也许是架子，也许是人已经回到了的计划页。
    通知别处改动();
  }

  切到类别(类型: 装备类型): void {
    this.当前类型 = 类型;
    this.渲染();
  }

  离开详情(id: string): void {
    // Someone may have opened another product while this one was being saved; that view must stay
    // open.
    if (this.详情装备id === id) this.详情节点?.完成();
  }

  打开装备详情({ id }: 装备): void {
    // One detail node at a time: a second tap while one is valid does nothing.
    if (this.详情节点?.有效() || !this.导航.有效()) return;
    const 节点: 内部节点句柄 = this.导航.状态节点(
      '装备详情',
      { 装备id: id },
      {
        激活: ({ 装备id }) => this.显示详情(装备id),
        结束: () => {
          // The end of an earlier node must not clear the reference to a newer one.
          if (this.详情节点 !== 节点) return;
          this.详情节点 = null;
          if (this.导航.有效()) this.显示详情(null);
        },
      },
    );
    this.详情节点 = 节点;
    节点.进入();
  }

  async 打开相机(来源: '相册' | '相机' = '相机'): Promise<void> {
    // Recognition needs the remote service; without it the manual form opens instead.
    if (!有远端服务) return 事.显示手动新增(this, this.当前类型);
    // 浏览器只在点击的当下肯打开选文件的窗口，所以先选，再下载相机。
    const 先选 = 来源 === '相册' && !在手机上();
    const 照片 = 先选 ? await 选一张照片() : null;
    // Covers a cancelled picker, a camera still loading and one already on screen. The check comes
    // after the picker because things may have changed while it was open.
    if ((先选 && !照片) || this.正在开相机 || this.相机?.isConnected) return;
    this.正在开相机 = true;
    // `finally` clears the flag after a failed download as well, so the user can try again.
    const { 装备拍照会话 } = await import('./photo-flow').finally(() => {
      this.正在开相机 = false;
    });
    // The page may have been left while the module was loading.
    if (!this.导航.有效()) return;
    const { 相机 } = new 装备拍照会话({
      用户id: this.用户id,
      初始文件组: 照片 ? [照片] : [],
      保存: async (改, { name, type }) => {
        await 事.说着存(name, this.保存(改));
        // With the camera still up, the shelf behind it moves to the saved product's category. If
        // the user already closed it, the category they are looking at is left alone.
        if (相机.isConnected) this.切到类别(type);
      },
      手动录入: () => this.做(() => 事.显示手动新增(this, this.当前类型)),
      结束: (消息) => {
        if (this.相机 === 相机) this.相机 = null;
        if (消息) 成功提示(消息);
      },
    });
    this.相机 = 相机;
    相机.打开(this.shadow);
    // This path is for phones: the album is opened by the camera, which must be initialised first.
    if (来源 === '相册' && !先选) await 相机.等待初始化().then(() => 相机.选择相册());
  }

  private 做(事情: () => Promise<unknown>): void {
    事情().catch((错误: unknown) => 提示装备保存失败(错误));
  }

  private 显示详情(id: string | null): void {
    const 刚看的 = this.详情装备id;
    // Going back can arrive here twice, through the node and through navigation; the second call
    // would otherwise redraw and move focus again.
    if (id === 刚看的) return;
    this.详情装备id = id;
    this.渲染();
    const 找 = (选择器: string) => this.主体.querySelector<HTMLElement>(选择器);
    // Back in the list, focus goes to the card just left. On entering a detail, or when that card
    // no longer exists, it goes to the back button.
    const 那张卡 = id ? null : 找(`[data-card-id="${CSS.escape(刚看的 ?? '')}"] button`);
    (那张卡 ?? 找('[data-focus="back"]'))?.focus({ preventScroll: true });
  }

  /** 从计划里的产品点过来的，要看到那一件。 */
  private 初次显示(): void {
    const 目标id = 取走选定装备();
    const 目标 = this.装备组.find(({ id }) => id === 目标id);
    // This also draws the list, so the card lookup below has to come after it.
    this.切到类别(目标?.type ?? this.当前类型);
    const 卡 = 目标 && this.主体.querySelector<HTMLElement>(`[data-card-id="${CSS.escape(目标.id)}"]`);
    if (!卡) return;
    卡.dataset.protocolTarget = 'true';
    setTimeout(() => 卡.scrollIntoView({ block: 'center', behavior: 减弱动效中() ? 'instant' : 'smooth' }));
  }

  private 渲染(): void {
    // Until there is data or an error the loading view stays, and a detached page is not drawn.
    if ((!this.全部 && this.加载错误 === null) || !this.isConnected) return;
    const 那件 = this.看着的;
    const 画 = (屏幕上的?: HTMLElement) => {
      // Indexes the blocks on screen by name, so 变了才画 can compare each with its new inputs and
      // hand back the existing element.
      const 旧块们 = new Map(
        [...(屏幕上的?.querySelectorAll<HTMLElement>('[data-card-id]') ?? [])].map((旧) => [旧.dataset.cardId, 旧]),
      );
      const 块: 画块 = (名, 依据, 画它) => {
        const 元素 = 变了才画(旧块们.get(名), 依据, 画它);
        元素.dataset.cardId = 名;
        return 元素;
      };
      return 创建元素('main', { className: 'gear-page', children: 那件 ? this.画详情(那件, 块) : this.画列表(块) });
    };
    // The main element's id names the layout: a product id in detail, a category in the list. The
    // same id allows patching in place; a different id, or a patch that reports failure, replaces
    // the whole element.
    const 版面 = 那件?.id ?? this.当前类型;
    this.滚动记忆.重绘前(this, 那件 !== undefined);
    const 补 = () => 就地更新(this.主体, Object.assign(画(this.主体), { id: 版面 }));
    if (this.主体.id !== 版面 || !补()) {
      const 新的 = Object.assign(画(), { id: 版面 });
      this.主体.replaceWith(新的);
      this.主体 = 新的;
    }
    this.滚动记忆.重绘后(this, 那件 !== undefined);
    this.焦点.还给();
    // 删掉了，不管是在这里还是在别处。
    if (this.详情装备id && !那件) this.离开详情(this.详情装备id);
  }

  private 停用原因(一件: 装备): string | null {
    return this.在孕期 ? 孕期停用原因(一件) : null;
  }

  /** 停用的那件，也不再教人拿它和别的搭配。 */
  private get 能搭配的(): 装备[] {
    return this.装备组.filter((一件) => !this.停用原因(一件));
  }

  private async 标记使用(一件: 装备, 用了: boolean): Promise<void> {
    // Only checking off asks for confirmation; removing the mark from a stopped product goes
    // straight through.
    const 原因 = 用了 && this.停用原因(一件);
    if (原因 && !(await 显示应用确认框(this.宿主, 停用文案(), 原因, 双语('已经用了', 'I already used it')))) return;
    await 事.保存使用状态(this, 一件, 用了);
  }

  private 画错误(块: 画块): 子内容 {
    return (
      this.加载错误 !== null && 块('错误', 0, () => 创建加载错误(翻译项目词条('读取装备失败'), () => this.刷新数据()))
    );
  }

  private 画列表(块: 画块): 子内容 {
    const { 全部, 装备组, 能搭配的, 当前类型: 类型 } = this;
    const 页头 = 块('页头', 0, () => 创建装备页头(() => this.导航.退出()));
    // 没读到不等于没有：不显示空架子，也不让添加。
    if (!全部)
      return [
        页头,
        块('失败', String(this.加载错误), () => 创建加载失败视图(this.加载错误, () => this.刷新数据(), true)),
      ];
    const 这一类 = 装备组.filter(({ type }) => type === 类型);
    const 用完的 = 已用完的(全部).filter(({ type }) => type === 类型);
    const 打开 = (一件: 装备) => this.打开装备详情(一件);
    const 添加 = (来源?: '相册') => () => this.做(() => this.打开相机(来源));
    const 缺成分提示 = 创建缺成分表提示(类型, 这一类, 打开);
    const 卡片 = (一件: 装备) => {
      const 停用 = !能搭配的.includes(一件);
      const 提醒们 = 停用 ? [] : 查找搭配提醒(一件, 能搭配的);
      // These inputs decide whether the card is redrawn. The version and timestamps are left out
      // by 样子, so a write that changes nothing visible keeps the element.
      return 块(一件.id, [样子(一件), 提醒们.map(({ id }) => id), 停用], () =>
        创建装备卡片(
          一件,
          提醒们,
          (用了) => this.标记使用(一件, 用了),
          () => 打开(一件),
          停用,
        ),
      );
    };
    // Unconfirmed records are not filtered by type, so they appear under whichever category is
    // chosen. Retaking opens the camera only if the cancel succeeded.
    const 待确认卡 = (记录: 装备) =>
      创建待确认装备卡(
        记录,
        () => this.做(() => 事.显示识别确认(this, 记录)),
        () => this.做(async () => (await 事.取消临时装备(this, 记录)) && this.打开相机()),
        () => this.做(() => 事.取消临时装备(this, 记录)),
      );
    // Stored without a redraw; the value is used when the block is next built.
    const 记下展开 = (展开: boolean) => {
      this.已用完分组展开 = 展开;
    };
    return [
      页头,
      块('页签', 类型, () => 创建装备分类页签(类型, (选的) => this.切到类别(选的))),
      this.画错误(块),
      缺成分提示 &&
        块(
          '缺成分',
          这一类.filter(缺成分表).map(({ id }) => id),
          () => 缺成分提示,
        ),
      全部.filter(还没确认).map((记录) => 块(`待确认:${记录.id}`, 样子(记录), () => 待确认卡(记录))),
      这一类.length > 0
        ? 创建元素('div', { className: 'gear-grid', children: 这一类.map(卡片) })
        : 块('空', 类型, () => 创建装备空状态(类型, 添加('相册'), 添加())),
      用完的.length > 0 && 块('已用完', 用完的, () => 创建已用完区域(用完的, this.已用完分组展开, 记下展开, 打开)),
      块('底栏', 0, () => 创建装备底栏(添加(), this.在流程中 ? 创建协议按钮(this.导航, this.shadow) : null)),
    ];
  }

  private 画详情(画时的: 装备, 块: 画块): 子内容 {
    const 已用完 = 画时的.status === 'used_up';
    const { 能搭配的 } = this;
    const 提醒们 = 能搭配的.includes(画时的) ? 查找搭配提醒(画时的, 能搭配的) : [];
    const 停用原因 = this.停用原因(画时的);
    // 没重画的块，按下时也要拿到最新的资料。
    const 它 = () => this.全部?.find(({ id }) => id === 画时的.id) ?? 画时的;
    const 操作: 详情操作 = {
      返回: () => this.导航.返回(),
      使用: (用了) => this.标记使用(它(), 用了),
      改阶段: async (值) => {
        // The error is caught here so the switch reset and the refresh below run after a failure
        // too.
        await 保存装备使用阶段(画时的.id, 值, this.问).catch((错误: unknown) => 提示装备保存失败(错误));
        // 没存上时，开关要回到原处。
        const 开关 = this.主体.querySelector('[data-card-id="在用"]');
        if (开关) 忘记原样(开关);
        await this.刷新数据();
      },
      编辑: (聚焦成分) => this.做(() => 事.显示编辑面板(this, 它(), 聚焦成分)),
      补读: (选好了) => 事.补读装备成分表(this, 它(), 选好了),
      用完: () => 事.标记装备用完(this, 它()),
      恢复: () => 事.恢复用完装备(this, 它()),
      删除: () => 事.确认删除装备(this, 它()),
    };
    // `usedToday` and `usage` are kept out of the body's inputs, so toggling them redraws their
    // own block and leaves the long text alone.
    const { usedToday, usage, ...资料 } = 样子(画时的);
    return [
      块('顶栏', 已用完, () => 创建详情顶栏(已用完, 操作)),
      this.画错误(块),
      块('正文', [资料, 提醒们, 停用原因], () => 创建详情正文(画时的, 提醒们, 操作, 停用原因)),
      !已用完 && 块('在用', [usage], () => 创建详情在用(画时的, 操作)),
      块('详情底栏', [已用完, usedToday, 资料.name], () => 创建详情底栏(画时的, 操作)),
    ];
  }
}
