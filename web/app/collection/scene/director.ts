/*
 * Runs one unboxing from wrapped box to displayed figure, passing pointer input and frame time to
 * the parts that do the detailed work. In the box phase layers come off and the strip is torn;
 * finishing that switches to the reveal, where lid, card and figure controllers take over. Tearing
 * asks for a draw early, and the strip then waits short of its end until 准备角色 has loaded the
 * result. 帧 moves all of this forward and draws it, and 销毁 ends it for good.
 */
import { 震动反馈 } from '../../shell/native/haptics';
import { 夹, 平滑缓动, 插值 } from './math';
import { 卡片登场 } from './reveal/card-show';
import { 手办登场 } from './reveal/figure-show';
import { 开盖 } from './reveal/lid-show';
import { 场景, 设置淡入 } from './scene-state';
import type { 拆盒音效 } from './sounds';
import { 封条尺寸 } from './strip';
import { 加载卡面贴图 } from './textures';
import { 档位配置表 } from './tiers';
import type { 场景角色, 导演接口, 导演状态, 导演选项, 平面点 } from './types';
import { 拉环范围, 盒子层组, 相距 } from './wrappers/layers';

const { 起点 } = 封条尺寸;
/** 封条撕到这里就去抽；撕到那里就自己撕完，角色没到则停在它前面。 */
const [请求处, 自动处, 等候处] = [0.45, 0.65, 0.649];
const 自动撕时长 = 0.25;
const 卷轴角 = -0.5;
/** 从翘起的那一截之后算起的比例。 */
const 撕了 = (进度: number) => (进度 - 起点) / (1 - 起点);

/**
 * The card needs the figure and the lid needs the card, hence this order. A reset builds a new
 * set, so no progress of an earlier reveal survives.
 */
function 新的揭晓(场: 场景) {
  const 手办态 = new 手办登场(场);
  const 卡状态 = new 卡片登场(场, 手办态);
  return { 手办态, 卡状态, 盖: new 开盖(场, 卡状态) };
}

/** 整场拆盒：先是人一层层地拆（box），封条撕开以后是揭晓（seq）。 */
export class 拆盒导演 extends 场景 implements 导演接口 {
  readonly 拆层: 盒子层组;
  private 揭晓 = 新的揭晓(this);
  private 撕开进度: number = 起点;
  private 上次撕开进度: number = 起点;
  private 撕环刻度 = 0;
  /**
   * Means that the strip finishes by itself once the role is ready. It can be true while the
   * interface shows no waiting sign, as after 允许重新请求.
   */
  private 等待角色 = false;
  private 已请求开盒 = false;
  private 已销毁 = false;
  private 解绑指针: () => void;

  constructor(选项: 导演选项) {
    super(选项);
    try {
      // Runs before 拆层 exists, so 重置 must not touch the layers.
      this.重置();
      this.拆层 = new 盒子层组(this, 选项.层);
      if (选项.补播) this.不要盒子();
      this.预热();
    } catch (错误) {
      // A failed constructor gives the caller no object to destroy, so the stage has to be
      // released here.
      this.舞台.释放();
      throw 错误;
    }
    this.解绑指针 = this.绑定指针();
  }

  获得音效(): 拆盒音效 {
    return this.音效;
  }

  调整尺寸(宽: number, 高: number): void {
    this.舞台.调整尺寸(宽, 高);
    this.特效.调整尺寸(宽, 高, this.选项.像素比);
    this.放置相机();
  }

  设置像素比(像素比: number): void {
    // Stored because a later 调整尺寸 reads the ratio from the options.
    this.选项.像素比 = 像素比;
    this.舞台.设置像素比(像素比);
    this.特效.调整尺寸(this.舞台.宽, this.舞台.高, 像素比);
  }

  async 加载卡背(地址: string): Promise<void> {
    const 贴图 = await 加载卡面贴图(地址);
    if (!this.已销毁) this.卡.设置卡背(贴图);
  }

  async 准备角色(角色: 场景角色): Promise<void> {
    this.角色 = 角色;
    this.档位名 = 角色.档位;
    this.档位 = 档位配置表[角色.档位];
    const [卡面] = await Promise.all([
      加载卡面贴图(角色.卡片地址),
      this.加载卡背(角色.卡背地址),
      this.手办.加载(角色.缓存键, 角色.模型地址, this.档位),
    ]);
    // Destruction may have happened during loading, and the released scene must not be touched.
    if (this.已销毁) return;
    this.卡.设置卡面(卡面);
    this.手办.选择(角色.缓存键);
    this.应用档位();
    this.预热();
    // Set last: the next frame may start the final tear on this flag, so textures, model and
    // shaders have to be in place.
    this.角色就绪 = true;
  }

  重置(): void {
    const { 舞台, 选项 } = this;
    this.阶段 = 'box';
    this.时间 = this.撕环刻度 = 0;
    this.撕开进度 = this.上次撕开进度 = 起点;
    this.拖撕 = this.自动撕 = null;
    this.揭晓 = 新的揭晓(this);
    this.特效.清空粒子();
    this.音效.停嘶声();
    this.盒.合上();
    设置淡入(this.淡入盒, 1);
    设置淡入(this.淡入台, 1);
    选项.界面.显示收藏界面(false);
    选项.界面.显示翻面提示(false);
    选项.界面.设置光晕(舞台.宽 / 2, 舞台.高 / 2, 0);
    选项.界面.显示撕封条提示(true);
    this.应用档位();
    舞台.台面显示(true);
    舞台.设置台面模式('box');
    舞台.设置灯光('box', this.档位名);
    舞台.镜头模式 = 'box';
    舞台.镜头 = { 仰角: 0.8, 方位: 0.62, 目标高: 0.5 };
    this.放置相机();
  }

  /** 抽到了却还没看过的手办：没有盒子，卡片从下面升上来。 */
  补播(): void {
    this.不要盒子();
    this.揭晓.卡状态.开始卡片飞行({ x: 0, y: -0.55 }, 1.1 * this.舞台.相机距离);
  }

  翻面(): void {
    if (this.已销毁) return;
    // 补播时，翻面按钮可能是这一场的第一次按下。
    this.音效.启用();
    this.揭晓.卡状态.翻面();
  }

  代为操作(): void {
    if (this.已销毁) return;
    if (!this.是盒阶段()) return this.翻面();
    this.音效.启用();
    if (this.自动撕 || this.拆层.代为揭走()) return;
    this.选项.界面.开始拆层();
    // Jumps straight to 65%, which asks for the draw if needed and then either waits or starts the
    // automatic tear.
    this.撕到(自动处);
  }

  手办是否稳定展示(): boolean {
    return this.揭晓.手办态.模式 === 'idle';
  }

  获得状态(): 导演状态 {
    return {
      阶段: this.阶段,
      卡模式: this.揭晓.卡状态.模式,
      手办模式: this.揭晓.手办态.模式,
      撕开进度: this.撕开进度,
      角色就绪: this.角色就绪,
      卡正面是卡背: this.卡.正面是否卡背(),
      转角: this.手办.转轴.rotation.y,
      手办位置: this.手办.根.position.toArray(),
    };
  }

  已请求(): boolean {
    return this.已请求开盒;
  }

  请求开盒一次(): void {
    if (this.已请求开盒) return;
    this.已请求开盒 = true;
    this.选项.界面.请求开盒();
  }

  停止等待(): void {
    // 手指还按着也要放下，不然它再动一下就又去请求了。
    this.拖撕 = null;
    this.设置等待(false);
    this.拆层.取消等待();
  }

  允许重新请求(): void {
    this.已请求开盒 = false;
    // This clears 等待角色, so the new value has to be assigned afterwards.
    this.停止等待();
    // 重试成了，封条从撕到的地方接着撕完，不用再拉一次。
    this.等待角色 = this.是盒阶段() && 撕了(this.撕开进度) >= 请求处;
  }

  开始自动撕(): void {
    if (!this.是盒阶段() || this.自动撕) return;
    this.拖撕 = null;
    this.自动撕 = { from: this.撕开进度, t: 0 };
  }

  完成最后一片(): void {
    this.完成撕封条(false);
  }

  帧(dt: number): void {
    if (this.已销毁) return;
    this.时间 += dt;
    const { 盖, 卡状态, 手办态 } = this.揭晓;
    if (this.是盒阶段()) this.推进自动撕(dt);
    // The phase is tested again because the line above may have finished the strip. The lid then
    // gets its first step in the same frame.
    if (this.是盒阶段()) this.盒阶段帧(dt);
    else 盖.帧(dt);
    this.拆层.帧(dt);
    卡状态.帧(dt);
    手办态.帧(dt);
    this.特效.绘制({
      时间间隔: dt,
      时间: this.时间,
      配置: this.档位,
      是稀有: this.档位名 === 'rare',
      轨道强度: 卡状态.轨道,
      卡中心: () => this.卡片屏幕位置(),
      手办中心: () => this.手办中心屏幕(),
      手办静止显示中: 手办态.模式 === 'idle' && 手办态.界面 && !this.选项.减少动态,
      尾迹: 手办态.尾迹(),
      卷轴角,
    });
    this.舞台.渲染器.render(this.舞台.场景, this.舞台.相机);
  }

  销毁(): void {
    if (this.已销毁) return;
    this.已销毁 = true;
    this.解绑指针();
    this.音效.关闭();
    for (const 件 of [this.拆层, this.盒, this.卡, this.手办, this.舞台]) 件.释放();
  }

  /** 还藏着的东西也先把着色器编译好，轮到它出场时才不会卡住。 */
  private 预热(): void {
    this.舞台.渲染器.compile(this.舞台.场景, this.舞台.相机);
  }

  private 设置等待(等待: boolean): void {
    this.等待角色 = 等待;
    this.选项.界面.设置等待(等待);
  }

  private 推进自动撕(dt: number): void {
    if (this.自动撕) {
      this.自动撕.t += dt;
      this.撕开进度 = 插值(this.自动撕.from, 1, 平滑缓动(夹(this.自动撕.t / 自动撕时长)));
      // Ends by elapsed time, so a slow frame that overshoots the duration still finishes.
      if (this.自动撕.t >= 自动撕时长) this.完成撕封条(true);
    } else if (this.等待角色 && this.角色就绪) {
      this.设置等待(false);
      this.开始自动撕();
    }
  }

  private 盒阶段帧(dt: number): void {
    const { 时间, 撕开进度, 盒 } = this;
    const 减少 = this.选项.减少动态;
    const 在撕 = this.拖撕 ?? this.自动撕;
    // Loudness follows tearing speed up to 0.32: a change of 0.004 in 0.02 s is 0.2 per second and
    // gives 0.22.
    if (在撕) this.音效.设置嘶声(夹((1.1 * Math.abs(撕开进度 - this.上次撕开进度)) / Math.max(dt, 0.001), 0, 0.32));
    this.上次撕开进度 = 撕开进度;
    // 没人碰的封条每两秒自己抖一下。
    const m = 时间 % 2;
    const 该抖 = !在撕 && !减少 && 撕开进度 < 0.99 && 时间 > 1 && m < 0.45;
    if (this.拆层.最后是盒盖()) {
      // The shake has faded to about 4% by the end of its 0.45 s window, so cutting it off there
      // hardly shows.
      盒.更新封条(撕开进度, 该抖 ? Math.exp(-7 * m) * Math.sin(60 * m) : 0);
      盒.更新裂缝(减少 ? 0 : 时间, 撕开进度, this.档位);
    }
    const 落定 = 减少 ? 1 : 平滑缓动(夹(时间 / 0.7));
    // Sinks from 0.8 to 0.58 during the first 0.7 s, then on to 0.54 as the strip is torn.
    this.舞台.镜头.仰角 = 0.8 - 0.22 * 落定 - 0.04 * 撕了(撕开进度);
    this.舞台.镜头.方位 = 0.62 - 0.12 * 落定 - 0.1 * 撕了(撕开进度);
    this.放置相机();
    this.拆层.更新界面();
  }

  private 不要盒子(): void {
    this.重置();
    this.结束盒阶段();
    this.揭晓.盖.切到手办镜头();
  }

  private 结束盒阶段(): void {
    this.阶段 = 'seq';
    this.撕开进度 = 1;
    this.拖撕 = this.自动撕 = null;
    this.选项.界面.显示撕封条提示(false);
    this.选项.界面.放置撕环提示(null);
  }

  private 完成撕封条(封条飞走: boolean): void {
    // Completion can come from the strip or from the last wrapping layer; only the first one
    // counts.
    if (!this.是盒阶段()) return;
    this.结束盒阶段();
    this.设置等待(false);
    this.音效.停嘶声();
    this.音效.撕开();
    震动反馈(40);
    this.揭晓.盖.开始(封条飞走);
    // The lid is reported as opened only when its own strip was torn.
    if (封条飞走) this.拆层.盒盖拆开();
    this.选项.界面.撕开完成();
  }

  /** 比例从翘起的那一截之后算起。 */
  private 撕到(比例: number): void {
    const 刻度 = Math.floor(10 * 比例);
    // One short buzz per new tenth: going from 0.29 to 0.31 crosses from 2 to 3. Sliding back
    // lowers the mark, so crossing again buzzes again.
    if (刻度 > this.撕环刻度) 震动反馈(6);
    this.撕环刻度 = 刻度;
    if (比例 >= 请求处 && !this.已请求开盒) {
      // 重新去抽，也就重新等、重新说。
      this.等待角色 = false;
      this.请求开盒一次();
    }
    const 得等 = 比例 >= 自动处 && !this.角色就绪;
    // At 0.7 without a role the strip shows 0.649, and with one it shows 0.7 and the automatic
    // tear begins. That takes the strip away from the finger.
    this.撕开进度 = 插值(起点, 1, 得等 ? 等候处 : 比例);
    if (得等 && !this.等待角色) this.设置等待(true);
    if (比例 >= 自动处 && !得等) this.开始自动撕();
  }

  private 按下({ x, y }: 平面点, 事件: PointerEvent): void {
    const { 界面, 交互层 } = this.选项;
    this.音效.启用();
    try {
      交互层.setPointerCapture(事件.pointerId);
    } catch {
      // 抓不住指针也能拖，只是出了边界就断。
    }
    if (!this.是盒阶段() || this.自动撕) {
      if (相距(this.卡片屏幕位置(), x, y) < 230) this.揭晓.卡状态.翻面();
      return this.揭晓.手办态.按下(事件);
    }
    // The layers get the press first, and the pull ring is tried only if they decline it.
    if (this.拆层.指针按下(x, y, 事件.pointerId)) return;
    if (!this.拆层.允许拉环() || 相距(this.拉环屏幕(), x, y) >= 拉环范围) return;
    // Keeps the gap between finger and tear point: pressing at 120 with the tear at 100 stores 20,
    // so the strip does not jump.
    this.拖撕 = { id: 事件.pointerId, 偏移: x - this.撕点屏幕(this.撕开进度).x };
    界面.开始拆层();
    界面.放置撕环提示(null);
    this.音效.开始嘶声();
  }

  private 移动({ x, y }: 平面点, 事件: PointerEvent): void {
    if (this.拆层.指针移动(x, y, 事件.pointerId)) return;
    if (this.拖撕?.id !== 事件.pointerId) return this.揭晓.手办态.移动(事件);
    // Both ends are projected anew for each move, because the camera shifts while the strip is
    // torn.
    const [左, 右] = [this.撕点屏幕(起点).x, this.撕点屏幕(1).x];
    this.撕到(夹((x - this.拖撕.偏移 - 左) / (右 - 左)));
  }

  private 抬起(_: 平面点, 事件: PointerEvent): void {
    this.拆层.指针抬起(事件.pointerId);
    this.揭晓.手办态.抬起(事件);
    if (this.拖撕?.id !== 事件.pointerId) return;
    // Progress is kept, so the strip stays open where the finger left it.
    this.拖撕 = null;
    this.音效.停嘶声();
  }

  private 绑定指针(): () => void {
    const { 交互层 } = this.选项;
    const 听 = (名: `pointer${'down' | 'move' | 'up' | 'cancel'}`, 做: (点: 平面点, 事件: PointerEvent) => void) => {
      const 处理 = (事件: PointerEvent) => {
        const { left, top } = 交互层.getBoundingClientRect();
        做.call(this, { x: 事件.clientX - left, y: 事件.clientY - top }, 事件);
      };
      交互层.addEventListener(名, 处理);
      return () => 交互层.removeEventListener(名, 处理);
    };
    const 解绑们 = [
      听('pointerdown', this.按下),
      听('pointermove', this.移动),
      听('pointerup', this.抬起),
      听('pointercancel', this.抬起),
    ];
    // Removing a listener needs the same function object that was added, so each closure keeps its
    // own handler.
    return () => {
      for (const 解绑 of 解绑们) 解绑();
    };
  }
}

export const 创建拆盒导演 = (选项: 导演选项): 导演接口 => new 拆盒导演(选项);
