/*
 * Draws the character, its shadow and an empty bowl on a transparent canvas over the room picture.
 * 应用 picks or reuses the actor, while 设置场景, 设置睡觉, 设置讲解脸 and 设置庆祝 change the state it acts out.
 * Those settings are kept in fields, so an actor that arrives later picks them up. Changes end in
 * 定格, which asks the frame loop for a settled picture; while the loop runs, it updates the actor
 * and draws. 销毁 is final, and 开始 does nothing after it.
 */
import {
  CanvasTexture,
  Group,
  Mesh,
  MeshBasicMaterial,
  OrthographicCamera,
  PlaneGeometry,
  Scene,
  SRGBColorSpace,
  type Texture,
  TextureLoader,
  WebGLRenderer,
} from 'three';
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { 绒豆模型配置 } from '../../../toolkit/contracts/collectibles';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 加灯光 } from '../mascot/felt';
import { 帧循环, 最长一帧 } from '../mascot/frame-loop';
import { 小窝主角模型 } from '../mascot/mascot';
import type { 表情名 } from '../mascot/pictures';
import type { 动作名 } from '../mascot/poses';
import type { 小窝场景 } from '../mascot/scenes';
import { 房间宽, 房间高 } from '../room-layout';
import { 主角站位, 取场景表情动作 } from './placement';

/**
 * With 自己模型 null, 绒豆 appears and wears 自己装扮; with an address, the figure at that address appears
 * as itself.
 */
export type 舞台造型 = { 自己模型: string | null; 自己装扮: 绒豆模型配置 | null };

/** 绒豆和自己上场的玩偶都会的，和只有绒豆会的。 */
type 演员 = Pick<小窝主角模型, '根' | '更新' | '设置基础' | '设置灰度' | '开心跳' | '吃' | '嫌弃' | '释放'> &
  Partial<Pick<小窝主角模型, '设置体型' | '设置场景' | '接触x' | '应用表情' | '设置装扮' | '帽高'>>;

const 刚醒毫秒 = 1300;
const 等装扮毫秒 = 2000;
/** 最长的反应也在这之内演完。 */
const 反应秒数 = 2.4;

const 阴影色标 = {
  站着: [
    [0, 'rgba(96,70,84,0.72)'],
    [0.42, 'rgba(96,70,84,0.5)'],
    [0.74, 'rgba(104,80,92,0.18)'],
    [1, 'rgba(104,80,92,0)'],
  ],
  躺倒: [
    [0, 'rgba(58,38,56,0.98)'],
    [0.55, 'rgba(58,38,56,0.95)'],
    [0.8, 'rgba(104,80,92,0.35)'],
    [1, 'rgba(104,80,92,0)'],
  ],
} as const;

/**
 * The gradient ends at radius 62 in a square of 128, and its last stop is fully transparent, so
 * the corners stay clear.
 */
function 创建阴影纹理(躺倒: boolean): Texture {
  const 画布 = 创建元素('canvas', { width: 128, height: 128 });
  const 笔 = 画布.getContext('2d');
  if (!笔) throw new Error('无法创建阴影画布');
  const 渐变 = 笔.createRadialGradient(64, 64, 4, 64, 64, 62);
  for (const [位置, 颜色] of 躺倒 ? 阴影色标.躺倒 : 阴影色标.站着) 渐变.addColorStop(位置, 颜色);
  笔.fillStyle = 渐变;
  笔.fillRect(0, 0, 128, 128);
  return Object.assign(new CanvasTexture(画布), { colorSpace: SRGBColorSpace });
}

/**
 * Patches start out invisible until 摆放主角 has given them a place. They don't write depth, so their
 * transparent edges can't hide what is drawn behind them.
 */
const 创建贴片 = (map: Texture, opacity = 1) =>
  Object.assign(
    new Mesh(new PlaneGeometry(), new MeshBasicMaterial({ map, opacity, transparent: true, depthWrite: false })),
    { visible: false },
  );

/** 穿着衣服上场，不当着人的面换；衣服来晚了就先光着。 */
async function 创建演员({ 自己模型, 自己装扮 }: 舞台造型): Promise<演员> {
  if (自己模型 !== null) return (await import('../mascot/figure')).装扮模型.创建(自己模型);
  const 主角 = await 小窝主角模型.创建();
  // Losing the race doesn't cancel the outfit. 应用 asks for it again and deals with the outcome.
  await Promise.race([主角.设置装扮(自己装扮), new Promise((好) => setTimeout(好, 等装扮毫秒))]);
  return 主角;
}

/** 盖在房间图上的一张透明画布。世界里的一个单位就是房间的一个设计单位，y 反向。 */
export class 小窝舞台 {
  readonly 画布 = 创建元素('canvas', { className: '舞台画布' });
  private readonly 渲染器 = new WebGLRenderer({
    canvas: this.画布,
    alpha: true,
    antialias: true,
    powerPreference: 'default',
  });
  private readonly 宿主: HTMLElement;
  private readonly 场景 = new Scene();
  /**
   * Top is 0 and bottom is minus the room height, so a design point at y 100 lies at world y -100.
   */
  private readonly 相机 = new OrthographicCamera(0, 房间宽, 0, -房间高, -3000, 3000);
  private readonly 阴影纹理 = 创建阴影纹理(false);
  private readonly 躺倒阴影纹理 = 创建阴影纹理(true);
  private readonly 碗纹理 = new TextureLoader().load(素材地址('小窝', '空碗'), () => this.定格());
  private readonly 空碗 = { 影: 创建贴片(this.阴影纹理, 0.55), 图: 创建贴片(this.碗纹理) };
  private readonly 放置 = { 组: new Group(), 阴影: 创建贴片(this.阴影纹理) };
  private 主角项: { 主角: 演员; 模型地址: string | null } | null = null;
  private 阴影基准 = { x: 0, 密度: 1 };
  private readonly 循环 = new 帧循环(
    (秒) => {
      this.主角项?.主角.更新(秒);
      this.画();
    },
    () => this.画停稳的(),
  );
  private 反应计时: ReturnType<typeof setTimeout> | undefined;
  private 刚醒计时: ReturnType<typeof setTimeout> | undefined;
  private 已销毁 = false;
  /**
   * Goes up with each 应用; a load that finds a higher number than its own is out of date.
   */
  private 应用序号 = 0;
  private 基础: readonly [表情名, 动作名] = ['happy', 'idle'];
  private 痘痘数 = 0;
  private 庆祝中 = false;
  private readonly 处境 = { 场景: '正常' as 小窝场景, 睡着: false, 刚醒中: false, 讲解中: false };

  /** 要不到 WebGL 就抛出。 */
  constructor(宿主: HTMLElement) {
    this.宿主 = 宿主;
    this.渲染器.setClearColor(0x000000, 0);
    this.相机.position.z = 1000;
    this.碗纹理.colorSpace = SRGBColorSpace;
    this.放置.组.rotation.x = 0.2;
    加灯光(this.场景);
    this.场景.add(this.空碗.影, this.空碗.图, this.放置.组, this.放置.阴影);
    宿主.append(this.画布);
  }

  /**
   * Height follows from the width through the room's proportions. Only the drawing buffer changes,
   * as the size on the page comes from the stylesheet. A width of zero, as for a hidden host, is
   * ignored.
   */
  设置尺寸(宽: number): void {
    if (宽 <= 0) return;
    this.渲染器.setDrawingBufferSize(宽, (房间高 * 宽) / 房间宽, Math.min(devicePixelRatio, 2));
    this.定格();
  }

  开始(): void {
    if (!this.已销毁) this.循环.开始();
  }

  暂停(): void {
    this.循环.暂停();
  }

  /** 前后脚来的两次，只有后一次的演员上场。 */
  async 应用(造型: 舞台造型): Promise<void> {
    const { 自己模型, 自己装扮 } = 造型;
    const 序号 = ++this.应用序号;
    // The same model address keeps the actor and changes only its outfit, without waiting.
    if (this.主角项?.模型地址 !== 自己模型) {
      const 新的 = await 创建演员(造型);
      if (序号 !== this.应用序号 || this.已销毁) return 新的.释放();
      // The old actor stays on stage until the new one is ready, so there is no gap during the
      // load.
      this.清空主角();
      this.主角项 = { 主角: 新的, 模型地址: 自己模型 };
      this.放置.组.add(新的.根);
    }
    const { 主角 } = this.主角项;
    主角.设置体型?.(0.965);
    主角.设置基础(...this.基础);
    主角.设置灰度(false);
    // The outfit can change the hat height, so the placement is worked out again once it is on. A
    // failure is reported only if no newer 应用 has come in.
    void 主角.设置装扮?.(自己装扮).then((穿上了) => {
      this.摆放主角();
      if (!穿上了 && 序号 === this.应用序号) 说没读全(this.宿主);
    });
    主角.设置场景?.(this.有效场景, this.痘痘数);
    this.摆放主角();
  }

  设置场景(场景: 小窝场景, 痘痘数: number): void {
    this.处境.场景 = 场景;
    this.痘痘数 = 痘痘数;
    this.主角项?.主角.设置场景?.(this.有效场景, 痘痘数);
    this.设置基础(取场景表情动作(this.处境));
    this.摆放主角();
  }

  设置睡觉(睡着: boolean, 叫醒时说话 = false): void {
    if (睡着 === this.处境.睡着) return;
    this.处境.睡着 = 睡着;
    // Only a waking with speech gets the short blinking phase; a silent one goes straight to the
    // scene's usual look.
    this.处境.刚醒中 = !睡着 && 叫醒时说话;
    // Falling asleep again within the 1300 ms must not let the old timer run.
    clearTimeout(this.刚醒计时);
    if (this.处境.刚醒中) {
      this.刚醒计时 = setTimeout(() => {
        this.处境.刚醒中 = false;
        this.设置基础表情('happy');
      }, 刚醒毫秒);
    }
    this.设置场景(this.处境.场景, this.痘痘数);
  }

  设置庆祝(开: boolean): void {
    this.庆祝中 = 开;
    this.摆放主角();
    if (开) this.设置基础(['superhappy', 'cheer']);
    else this.设置基础表情('happy');
  }

  设置讲解脸(开: boolean): void {
    if (开 === this.处境.讲解中) return;
    this.处境.讲解中 = 开;
    this.设置场景(this.处境.场景, this.痘痘数);
  }

  /** "happy" 是回到这个场景平时的样子。 */
  设置基础表情(表情: 表情名): void {
    // While asleep, face changes are dropped, so the sleeping pose holds.
    if (!this.处境.睡着) this.设置基础(表情 === 'happy' ? 取场景表情动作(this.处境) : [表情, 'idle']);
  }

  主角开心跳(): void {
    this.反应('开心跳');
  }

  主角吃(): void {
    this.反应('吃');
  }

  主角嫌弃(): void {
    this.反应('嫌弃');
  }

  销毁(): void {
    // Set first, so an 应用 still waiting for its actor releases it on arrival.
    this.已销毁 = true;
    this.暂停();
    clearTimeout(this.刚醒计时);
    clearTimeout(this.反应计时);
    this.清空主角();
    for (const { geometry, material } of [this.空碗.影, this.空碗.图, this.放置.阴影]) {
      geometry.dispose();
      material.dispose();
    }
    for (const 纹理 of [this.阴影纹理, this.躺倒阴影纹理, this.碗纹理]) 纹理.dispose();
    this.渲染器.dispose();
    // Gives the WebGL context back at once instead of leaving it to garbage collection; browsers
    // limit how many can be alive.
    if (!this.渲染器.getContext().isContextLost()) this.渲染器.forceContextLoss();
    this.画布.remove();
    this.宿主.style.removeProperty('--帽高');
  }

  private get 有效场景(): 小窝场景 {
    return this.处境.睡着 || this.处境.讲解中 ? '正常' : this.处境.场景;
  }

  private 设置基础(基础: readonly [表情名, 动作名]): void {
    this.基础 = 基础;
    this.主角项?.主角.设置基础(...基础);
    this.定格();
  }

  private 清空主角(): void {
    this.主角项?.主角.释放();
    this.放置.组.clear();
    this.主角项 = null;
  }

  private 摆放主角(): void {
    if (!this.主角项) return;
    // d is the size of one model unit in design units. With d at 100, the bowl is 38 wide and
    // stands 56 to the right of the character.
    const { x, 脚线, 密度: d, 躺倒 } = 主角站位(this.有效场景, this.庆祝中);
    // Standing lower in the room means closer to the viewer. With 脚线 at 500 the depth is 200, the
    // shadow lies at -200, the bowl's shadow at -199 and the bowl at 650, in front of the
    // character.
    const 深 = 0.4 * 脚线;
    const { 组, 阴影 } = this.放置;
    组.position.set(x, -脚线, 深);
    组.scale.setScalar(d);
    // 给头顶的气泡让位用，是房间宽的百分比。
    this.宿主.style.setProperty('--帽高', `${(100 * d * (this.主角项.主角.帽高?.() ?? 0)) / 房间宽}%`);
    this.阴影基准 = { x, 密度: d };
    阴影.visible = true;
    阴影.material.map = 躺倒 ? this.躺倒阴影纹理 : this.阴影纹理;
    阴影.position.set(x, -脚线 + d * (躺倒 ? -0.005 : 0.003), 深 - 400);
    阴影.scale.set(d * (躺倒 ? 1 : 0.88), d * (躺倒 ? 0.17 : 0.15), 1);

    const { 图, 影 } = this.空碗;
    const 碗 = { 大: 0.38 * d, x: x + 0.56 * d, y: 脚线 - 0.02 * d };
    图.visible = 躺倒;
    影.visible = 躺倒;
    图.scale.set(碗.大, 碗.大, 1);
    图.position.set(碗.x, -(碗.y - 0.38 * 碗.大), 深 + 450);
    影.scale.set(0.62 * 碗.大, 0.1 * 碗.大, 1);
    影.position.set(碗.x, -碗.y, 深 - 399);
    this.定格();
  }

  private 画(): void {
    // The shadow follows the point of contact frame by frame: base x 300, contact 0.1 and density
    // 200 put it at 320.
    this.放置.阴影.position.x = this.阴影基准.x + (this.主角项?.主角.接触x?.() ?? 0) * this.阴影基准.密度;
    this.渲染器.render(this.场景, this.相机);
  }

  /** 减弱动效时，反应只是换一会儿脸。 */
  private 反应(名: '开心跳' | '吃' | '嫌弃'): void {
    this.主角项?.主角[名]();
    if (!减弱动效中()) return;
    clearTimeout(this.反应计时);
    this.反应计时 = setTimeout(() => {
      // Must be cleared before 定格, because 画停稳的 skips the settling while this timer is set.
      this.反应计时 = undefined;
      this.定格();
    }, 1400);
    this.定格();
  }

  private 定格(): void {
    this.循环.定格();
  }

  private 画停稳的(): void {
    const 主角 = this.主角项?.主角;
    // Without a pending reaction, the actor is run forward 2.4 seconds in small steps, so a still
    // picture shows it at rest. During a reaction that is skipped, and the changed face stays
    // visible.
    if (this.反应计时 === undefined) {
      for (let 秒 = 0; 秒 < 反应秒数; 秒 += 最长一帧) 主角?.更新(最长一帧);
      // 别正好停在眨眼上。
      主角?.应用表情?.(this.基础[0]);
    }
    this.画();
  }
}
