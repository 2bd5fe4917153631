/*
 * Runs one unboxing from the first tap to the final event, in a 3D scene or, where that cannot
 * run, on a flat card. 启动 picks the mode, and 启动降级 can replace the director at a later point. Both
 * modes share 发起开盒, 准备角色 and 显示收藏界面, which read 降级 when they act, so an answer that arrives after
 * a switch lands in the mode now showing. 记录 holds the drawn figure and stops a second draw; 揭晓
 * must succeed before 完成 is sent. Frames run only while a director exists and the page is visible.
 */
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import type { 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import { 鸿蒙外壳 } from '../../shell/native/plugins';
import { 音效仲裁 } from '../../shell/sound/effects';
import type { 拆盒参数 } from '../boxes/parameters';
import { 请求开盒接口, 请求拆送的盒子接口, 请求揭晓接口 } from '../boxes/requests';
import { 翻译固定文案 } from '../boxes/texts';
import { 取卡背地址, 取绒豆卡信息 } from '../catalogue';
import type { 导演接口, 导演选项, 层配置, 拆盒界面回调 } from '../scene/types';
import { 画星空 } from './drawings';
import { 降级卡面, 降级样式 } from './fallback-card';
import { 创建帧率探针, 初始低配 } from './frame-probe';
import { 层状态界面 } from './layer-status';
import { 穿搭样式, 穿搭面板 } from './outfit-panel';
import { 绒豆台词样式 } from './speech-bubble';
import { 拆盒样式 } from './style';
import { 拆盒视图 } from './view';

/**
 * Stands in when there is no layer data: a lone lid that can be opened at once.
 */
const 只有盒盖: 层配置 = { 序列: ['盒盖'], 已拆层数: 0, 可拆层数: 1 };
const 原因词条 = { 盒子没攒满: '拆盒盒子没攒满', 已集齐: '拆盒已集齐', 其他: '拆盒失败重试' } as const;
const 最长一帧 = 0.05;

export type 加载导演 = () => Promise<{ 创建拆盒导演(选项: 导演选项): 导演接口 }>;

/** 连着拆时，上一个场景收拾得比下一个开场晚：最后一个走了才恢复音效。 */
const 开着的 = new Set<拆盒组件>();

/** 拆一个盒子，得一只玩偶。只用事件 `完成` 和 `关闭` 回话，关掉这一层是打开它的人的事。 */
export class 拆盒组件 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-collection-unbox', 拆盒组件);
  }

  private readonly 参数: 拆盒参数;
  private readonly 加载导演: 加载导演;
  private readonly 视图: 拆盒视图;
  private readonly 层界面: 层状态界面;
  private readonly 穿搭: 穿搭面板;
  private readonly 减少动态 = 减弱动效中();
  private readonly 太慢了 = 创建帧率探针();
  private 导演: 导演接口 | null = null;
  private 降级: 降级卡面 | null = null;
  private 记录: 绒豆记录 | null;
  private 动画帧: number | null = null;
  private 上一帧 = 0;
  private 收进中 = false;
  private 结果已展示 = false;
  private 已请求: boolean;
  private 请求中 = false;

  constructor(参数?: 拆盒参数, 加载: 加载导演 = () => import('../scene/director')) {
    super();
    this.参数 = 要求组件构造参数(参数, '拆盒组件');
    this.加载导演 = 加载;
    const { 用户id, 层, 补播绒豆, 送的盒子, 继续拆 } = this.参数;
    this.记录 = 补播绒豆;
    this.已请求 = 补播绒豆 !== null;
    this.视图 = new 拆盒视图(继续拆?.剩余 ?? 0);
    this.层界面 = new 层状态界面(用户id, 层, 补播绒豆 !== null, 送的盒子);
    const 先收好 = this.按下('收进展柜失败', () => this.收进(false));
    this.穿搭 = new 穿搭面板(this.视图.根, {
      穿上: this.按下('收进展柜并穿上失败', () => this.收进(false, true)),
      先放进展柜: 先收好,
    });

    const { 关闭按钮, 翻面按钮, 收藏按钮, 继续按钮, 舞台层 } = this.视图;
    关闭按钮.onclick = 轻触再(() => this.请求关闭());
    翻面按钮.onclick = () => (this.降级 ? this.降级.翻开() : this.导演?.翻面());
    收藏按钮.onclick = 先收好;
    继续按钮.onclick = this.按下('收进展柜并继续拆失败', () => this.收进(true));
    舞台层.onkeydown = (事件) => {
      if (事件.key !== 'Enter' && 事件.key !== ' ') return;
      事件.preventDefault();
      this.导演?.代为操作();
    };
    // 读屏软件的点按没有指针，也就没有点击次数。
    舞台层.onclick = ({ detail }) => {
      if (detail === 0) this.导演?.代为操作();
    };
  }

  protected override 当加载时(): void {
    const { 根, 画布 } = this.视图;
    const signal = this.渲染信号;
    开着的.add(this);
    音效仲裁.设置暂停('开盒', true);
    this.注册清理(() => this.销毁());
    this.视图.组装(this.穿搭, this.层界面);
    // A flat card outlives removal, so mounting the element again has to put it back.
    if (this.降级) 根.append(this.降级.元素);
    this.shadow.append(创建元素('style', { textContent: 拆盒样式 + 降级样式 + 穿搭样式 + 绒豆台词样式 }), 根);

    const 观察器 = new ResizeObserver(() => this.调整尺寸());
    观察器.observe(根);
    this.注册观察器(观察器);
    document.addEventListener('visibilitychange', () => this.同步循环(), { signal });
    画布.addEventListener('webglcontextlost', (事件) => this.上下文丢失(事件), { signal });
    this.层界面.更新状态条();
    // 补播没有盒子可看：素材在路上时，总得有句话。
    if (this.参数.补播绒豆) this.视图.设置等待(true);
    // 不等它：三维库还在下载时，也要能马上收拾走人。
    void this.启动(signal);
  }

  /** 等着什么都走得了：看到了就算收下，揭晓在背后接着送；没送到的那只，展柜会再演一遍。 */
  readonly 请求关闭 = (): void => {
    // A collection already in progress is sending the reveal, so a second request is skipped.
    if (this.结果已展示 && !this.收进中) void this.揭晓();
    this.派发事件('关闭', { 已拆: this.已请求 });
  };

  获得调试状态() {
    return { ...this.导演?.获得状态(), 降级: this.降级 !== null, 记录: this.记录?.figureId ?? null };
  }

  /**
   * Button handlers return nothing, so rejections are caught and logged here rather than left
   * unhandled.
   */
  private 按下(失败说明: string, 动作: () => Promise<void>): () => void {
    return () => void 动作().catch((错误: unknown) => this.log.warn(失败说明, 错误));
  }

  private async 启动(信号: AbortSignal): Promise<void> {
    if (鸿蒙外壳() || this.降级) return this.启动降级();
    const { 根, 画布, 特效画布, 舞台层 } = this.视图;
    try {
      const { 创建拆盒导演 } = await this.加载导演();
      // The element may have been removed during the download; creating a director then would
      // leave it with nobody to destroy it.
      if (信号.aborted) return;
      const 低配 = 初始低配();
      根.classList.toggle('低配', 低配);
      this.导演 = 创建拆盒导演({
        舞台画布: 画布,
        特效画布,
        交互层: 舞台层,
        减少动态: this.减少动态,
        像素比: Math.min(devicePixelRatio, 低配 ? 1 : 2),
        低配,
        补播: this.参数.补播绒豆 !== null,
        层: this.层界面.获得配置() ?? 只有盒盖,
        界面: this.界面回调(),
      });
      this.调整尺寸();
      await this.导演.加载卡背(取卡背地址('skincare-1'));
    } catch (错误) {
      if (信号.aborted) return;
      void this.log.warn('拆盒三维场景启动失败，改用降级展示', 错误);
      return this.启动降级();
    }
    // A lost context or a removal during the card-back load clears the director, and there is
    // nothing left to start.
    if (!this.导演) return;
    this.同步循环();
    this.层界面.播断签台词(this.减少动态 ? 0 : 450);
    if (this.参数.补播绒豆) await this.准备角色();
  }

  private 界面回调(): 拆盒界面回调 {
    const { 视图, 层界面 } = this;
    return {
      显示撕封条提示: (显示) => 视图.撕封条提示.classList.toggle('显示', 显示),
      放置撕环提示: (点) => 视图.放置撕环提示(点),
      显示翻面提示: (显示) => 视图.显示翻面提示(显示),
      显示收藏界面: (显示) => this.显示收藏界面(显示),
      设置光晕: (x, y, 不透明度) => 视图.设置光晕(x, y, 不透明度),
      请求开盒: this.按下('开盒失败', () => this.发起开盒()),
      设置等待: (等待) => 视图.设置等待(等待),
      撕开完成: () => 视图.光束.classList.add('关'),
      拆掉一层: (报告) => 层界面.应用拆掉一层(报告),
      开始拆层: () => 层界面.台词.收起(),
      设置提示文字: (文字) => 视图.设置提示文字(文字),
      提示晃动: () => 视图.提示晃动(),
    };
  }

  private 显示收藏界面(显示: boolean): void {
    // Stays true once set, so hiding the panel later does not make closing forget the reveal.
    this.结果已展示 ||= 显示;
    const 在穿搭 = this.穿搭.进出(显示, this.降级 !== null);
    this.视图.界面区.classList.toggle('显示', 显示 && !在穿搭);
    if (显示) this.视图.念出结果(在穿搭 ? this.穿搭.元素 : this.视图.界面区);
  }

  /** 三维和平面走同一条路：回答到的时候是哪一种，就交给哪一种。 */
  private async 发起开盒(): Promise<void> {
    if (this.请求中) return;
    const { 用户id, 盒号, 送的盒子 } = this.参数;
    // With a figure in hand nothing is requested again; the flat card just shows it.
    if (this.记录) return this.降级 ? this.准备角色() : undefined;
    this.请求中 = true;
    this.已请求 = true;
    if (this.降级) {
      this.降级.设置拆开中(true);
      this.视图.久了再说('拆盒正在打开');
    }
    const 结果 = await (送的盒子 ? 请求拆送的盒子接口 : 请求开盒接口)(用户id, 盒号);
    this.请求中 = false;
    if (结果.类型 === '成功') {
      this.记录 = 结果.绒豆;
      return this.准备角色();
    }
    if (结果.类型 === '业务失败') {
      // A business failure is final, so waiting ends and no retry is offered; other failures let
      // the director ask again.
      this.导演?.停止等待();
      return this.显示错误(翻译固定文案(原因词条[结果.原因]));
    }
    this.导演?.允许重新请求();
    this.显示错误(翻译固定文案('拆盒失败重试'), () => this.发起开盒());
  }

  private async 准备角色(): Promise<void> {
    // 降级 is captured here so the catch can tell whether the mode changed during the await.
    const { 记录, 导演, 降级 } = this;
    if (!记录) return;
    try {
      const 角色 = 取绒豆卡信息(记录.seriesId, 记录.figureId);
      this.视图.设置角色界面(角色);
      if (降级) {
        this.视图.收起错误();
        this.视图.设置等待(false);
        this.层界面.状态条.hidden = true;
        this.层界面.台词.收起();
        降级.显示卡背(角色);
        this.视图.显示翻面提示(true);
        return;
      }
      this.穿搭.准备(记录.seriesId, 记录.figureId, (this.参数.继续拆?.剩余 ?? 0) > 0);
      await 导演?.准备角色(角色);
      if (!this.参数.补播绒豆) return;
      this.视图.设置等待(false);
      // Read afresh, since the captured director may have been dropped while its material loaded.
      this.导演?.补播();
    } catch (错误) {
      // 等素材的时候换成了平面：卡片已经摆出来了。
      if (this.降级 !== 降级) return;
      void this.log.warn('拆盒素材准备失败', 错误);
      // Retrying repeats the preparation alone, because the draw has already succeeded.
      this.显示错误(翻译固定文案('拆盒失败重试'), () => this.准备角色());
    }
  }

  private 显示错误(文字: string, 重试?: () => Promise<void>): void {
    this.降级?.设置拆开中(false);
    const 再来 = async () => {
      this.视图.设置等待(true);
      await 重试?.();
      this.视图.设置等待(false);
    };
    this.视图.显示错误(文字, this.请求关闭, 重试 && this.按下('拆盒重试失败', 再来));
  }

  private async 收进(继续: boolean, 穿上 = false): Promise<void> {
    if (!this.记录 || this.收进中) return;
    this.导演?.获得音效().点击();
    轻触反馈();
    if (!(await this.揭晓())) return this.视图.显示短提示(翻译固定文案('拆盒收进失败'));
    if (!穿上) return this.派发事件('完成', { 继续 });
    // The figure is already collected by now, so a failed change of outfit still completes, with
    // 穿上 false.
    const 穿上了 = await this.穿搭.穿上().catch((错误: unknown) => {
      void this.log.warn('收进展柜并穿上失败', 错误);
      return false;
    });
    this.派发事件('完成', { 继续, 穿上: 穿上了 });
  }

  private async 揭晓(): Promise<boolean> {
    const { 用户id, 盒号 } = this.参数;
    this.设置收进中(true);
    const 成了 = this.记录 !== null && (await 请求揭晓接口(用户id, 盒号, this.记录.id));
    // On success 收进中 stays true, so the buttons stay disabled and further presses are ignored.
    if (!成了) this.设置收进中(false);
    return 成了;
  }

  private 设置收进中(收进中: boolean): void {
    this.收进中 = 收进中;
    this.穿搭.设置忙(收进中);
    this.视图.设置忙(收进中);
  }

  private 上下文丢失(事件: Event): void {
    事件.preventDefault();
    if (!this.导演) return;
    void this.log.warn('拆盒 WebGL 上下文丢失，改用卡面降级展示');
    this.启动降级();
  }

  private 启动降级(): void {
    this.放下导演();
    if (this.降级) return;
    const 层 = this.层界面.获得配置() ?? 只有盒盖;
    this.层界面.播断签台词(0);
    const 翻开后 = () => this.显示收藏界面(true);
    this.降级 = new 降级卡面(this.减少动态, 翻开后, {
      点击拆开: () => this.点击拆开(),
      开始翻: () => this.视图.显示翻面提示(false),
      层,
    });
    // A request begun in 3D may still be pending, and the new card must show that.
    this.降级.设置拆开中(this.请求中);
    this.穿搭.进出(false, true);
    this.视图.换成平面(this.降级.元素);
    // 已经抽到了，就从它的卡片开始。
    void this.准备角色();
  }

  private 点击拆开(): void {
    // Once a figure is drawn, taps no longer count layers.
    const 结果 = this.记录 ? '开盒' : this.层界面.降级点击();
    轻触反馈();
    if (结果 === 'done') return void this.降级?.盒子.拆掉一层();
    this.层界面.台词.收起();
    if (结果 === '提示') this.视图.显示短提示(翻译固定文案('拆层提示没机会'));
    else this.按下('降级拆盒失败', () => this.发起开盒())();
  }

  private 同步循环(): void {
    const 该转 = this.导演 !== null && !document.hidden;
    if (该转 && this.动画帧 === null) {
      // Restarting the clock keeps time spent hidden from counting as one long frame.
      this.上一帧 = performance.now();
      this.动画帧 = requestAnimationFrame(this.逐帧);
    } else if (!该转 && this.动画帧 !== null) {
      cancelAnimationFrame(this.动画帧);
      this.动画帧 = null;
    }
  }

  private readonly 逐帧 = (时刻: number): void => {
    const { 导演 } = this;
    // The next frame is booked before drawing, so if drawing throws, 启动降级 can cancel it through
    // 放下导演 and 同步循环.
    this.动画帧 = 导演 && requestAnimationFrame(this.逐帧);
    if (!导演) return;
    // A 200 ms stall becomes 0.05 s, and a timestamp earlier than 上一帧 becomes 0. The probe gets
    // the same capped value, so the rate it measures cannot fall below 20.
    const dt = Math.min(Math.max(0, 时刻 - this.上一帧) / 1000, 最长一帧);
    this.上一帧 = 时刻;
    try {
      导演.帧(dt);
    } catch (错误) {
      void this.log.warn('拆盒三维场景出错，改用降级展示', 错误);
      this.启动降级();
      return;
    }
    this.穿搭.每帧(导演);
    // The probe answers true at most once, so quality drops a single time and is not raised again.
    if (!this.太慢了(dt)) return;
    导演.设置像素比(1);
    导演.舞台.设置低配(true);
    导演.卡.光环.visible = false;
    this.视图.根.classList.add('低配');
  };

  private 调整尺寸(): void {
    const { clientWidth: 宽, clientHeight: 高 } = this.视图.根;
    // A root without layout measures zero; skipping it keeps the last usable size.
    if (宽 === 0 || 高 === 0) return;
    this.导演?.调整尺寸(宽, 高);
    画星空(this.视图.星空, 宽, 高);
  }

  private 放下导演(): void {
    const { 导演 } = this;
    // Cleared before 同步循环, which stops the loop when it sees null, and before 销毁, so the director
    // is destroyed once.
    this.导演 = null;
    this.同步循环();
    导演?.销毁();
  }

  private 销毁(): void {
    开着的.delete(this);
    if (开着的.size === 0) 音效仲裁.设置暂停('开盒', false);
    this.层界面.清理();
    this.放下导演();
  }
}
