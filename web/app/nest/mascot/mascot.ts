/*
 * Animates the mascot from a base face and action, short reactions that override them, and a scene
 * that changes its lean and face. 更新(dt) advances the face first, then turns the body, runs the
 * pose through springs into the soft body, and places hands, costume and props. Grounding follows,
 * since it needs the finished shape and rotation, and the floating symbols come last. The hands'
 * shadow positions reach the body material through the shared 软影 vectors, which are changed in
 * place. Scene, tint and outfit setters work between frames.
 */
import {
  type BufferGeometry,
  Color,
  Group,
  Matrix4,
  Mesh,
  type MeshLambertMaterial,
  type Sprite,
  Vector3,
  Vector4,
} from 'three';
import type { 绒豆模型配置 } from '../../../toolkit/contracts/collectibles';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 五官比例, 手前移, type 点, 趋近, 身体底色, 身体高 } from '../../shell/three/outline';
import { 装扮 } from './costume';
import type { 脸装饰 } from './face-painter';
import { 脸贴图们 } from './face-textures';
import { 创建绒面材质 } from './felt';
import { 创建动作线, 创建手几何, 创建精灵, 释放动作线 } from './parts';
import { 加载绒豆图片, type 绒豆图片, type 表情名 } from './pictures';
import { type 动作名, type 动作姿态, 取动作姿态 } from './poses';
import type { 小窝场景 } from './scenes';
import { 创建身体几何, type 身体变形, 软体, 静止变形 } from './soft-body';

type 手名 = '左' | '右';
type 弹簧名 = '压扁' | '剪切x' | '剪切z' | '摊开';

const 怒气图 = { 宽: 74, 高: 71 };
const 躺倒角 = -0.45;
const 躺倒下沉 = 0.05;
const 手影半径 = 0.075;
const 弹簧名们 = ['压扁', '剪切x', '剪切z', '摊开'] as const;
const 变形项们 = [...弹簧名们, '抬', '鼓肚', '圆顶'] as const;
const 灰调 = new Color().setRGB(0.8, 0.85, 0.95);
/** 屋里最冷的时候，奶油色压暗以后发黄；补成冻着的淡紫。 */
const 冷调 = new Color().setRGB(0.9, 0.81, 1.1);

/** 从正中随机看向一侧，从一侧总是先回到正中。 */
const 换边 = (现在: number, 幅度: number) => (现在 === 0 ? ([0, -幅度, 幅度][Math.floor(Math.random() * 3)] ?? 0) : 0);

/** 小窝的主角：软的身体、画上去的脸、两只浮着的手。 */
export class 小窝主角模型 {
  readonly 根 = new Group();
  readonly 摆动组 = new Group();
  readonly 身体: Mesh<BufferGeometry, MeshLambertMaterial>;
  readonly 左手: Mesh<BufferGeometry, MeshLambertMaterial>;
  readonly 右手: Mesh<BufferGeometry, MeshLambertMaterial>;
  readonly 软体: 软体;
  private readonly 动作线 = [创建动作线(-1), 创建动作线(1)] as const;
  private readonly 睡眠精灵: Sprite;
  private readonly 怒气精灵: Sprite;
  private readonly 干裂精灵: Sprite;
  private readonly 嗝气精灵: Sprite;
  private readonly 身体材质: MeshLambertMaterial;
  private readonly 手材质: MeshLambertMaterial;
  private readonly 脸们: 脸贴图们;
  /** 两只手的影子，和抱在身前的东西的影子（没有就是 0）。 */
  private readonly 软影 = [
    new Vector4(0, 0, 0, 手影半径),
    new Vector4(0, 0, 0, 手影半径),
    new Vector4(0, 0, 0, 0),
  ] as const;

  private 时间 = 0;
  private 符号时间 = 0;
  private 基础表情: 表情名 = 'default';
  private 基础动作: 动作名 = 'idle';
  private 动作: 动作名 = 'idle';
  private 当前表情: 表情名 = 'default';
  private 临时剩余 = 0;
  private 临时总长 = 0;
  private 眨眼倒计时 = 2;
  private 眨眼剩余 = 0;
  private 看向倒计时 = 3;
  private 看向目标 = 0;
  private 躺倒目标 = 0;
  private 晃倒计时 = 2;
  private 晃目标 = 0;
  private 晃当前 = 0;
  private 呼吸相位 = 0;
  private readonly 呼吸种子 = Math.random() * 10;
  private 体型Y = 1;
  private 灰度开 = false;
  private 冷着 = false;
  private 脸装饰: 脸装饰 = { 痘痘数: 0, 干裂: false };
  private readonly 弹簧: Record<弹簧名, { 值: number; 速: number }> = {
    压扁: { 值: 1, 速: 0 },
    剪切x: { 值: 0, 速: 0 },
    剪切z: { 值: 0, 速: 0 },
    摊开: { 值: 0, 速: 0 },
  };
  private 上次变形: 身体变形 | undefined;
  private readonly 手变形: 身体变形 = { ...静止变形 };
  private readonly 当前手: Record<手名, 点> = { 左: { x: 0, y: 0, z: 0 }, 右: { x: 0, y: 0, z: 0 } };
  /**
   * While this is false, springs and hands jump straight to their targets instead of easing from
   * zero.
   */
  private 已有手位 = false;
  private 接触横 = 0;
  private 装扮: 装扮 | undefined;
  private 穿好了 = Promise.resolve(true);

  static async 创建(): Promise<小窝主角模型> {
    return new 小窝主角模型(await 加载绒豆图片());
  }

  private constructor(图片: 绒豆图片) {
    this.脸们 = new 脸贴图们(图片.五官);
    this.身体材质 = 创建绒面材质({ 遮蔽球: this.软影, 贴地暗: 0.5, 绒毛: true });
    this.手材质 = 创建绒面材质({ 绒毛: true });
    this.身体 = new Mesh(创建身体几何(), this.身体材质);
    this.软体 = new 软体(this.身体.geometry);
    // 形变后包围球会过时；主角总在画面里，不必剔除。
    this.身体.frustumCulled = false;
    this.左手 = new Mesh(创建手几何(), this.手材质);
    this.右手 = new Mesh(创建手几何(), this.手材质);
    // 手的毛边要叠在身体上，所以后画。
    this.左手.renderOrder = 1;
    this.右手.renderOrder = 1;
    const { 符号 } = 图片;
    this.睡眠精灵 = 创建精灵(符号.睡眠, 0.17);
    this.怒气精灵 = 创建精灵(符号.怒气, 0.2);
    this.干裂精灵 = 创建精灵(符号.干裂, 0.15);
    this.嗝气精灵 = 创建精灵(符号.嗝气, 0.36);
    this.摆动组.add(this.身体, this.左手, this.右手, ...this.动作线);
    this.根.add(this.摆动组, this.睡眠精灵, this.怒气精灵, this.干裂精灵, this.嗝气精灵);
    this.设置身体色();
    this.应用表情('default');
  }

  更新(dt: number): void {
    this.时间 += dt;
    this.更新表情(dt);
    this.看向倒计时 -= dt;
    if (this.看向倒计时 <= 0) {
      this.看向倒计时 = 4 + 4 * Math.random();
      this.看向目标 = 换边(this.看向目标, 0.18);
    }
    const 转 = this.摆动组.rotation;
    // Looking around stops while lying down or eating, and the head eases back to the centre.
    const 不张望 = this.躺倒目标 !== 0 || this.动作 === 'holdEat';
    转.y = 趋近(转.y, 不张望 ? 0 : this.看向目标, 3 * dt);
    转.x = 趋近(转.x, this.躺倒目标, 3.5 * dt);
    转.z = 趋近(转.z, 0, 3.5 * dt);
    this.更新姿态(dt);
    this.落地();
    this.更新符号(dt);
  }

  /** 平时的样子；短暂的反应结束后回到这里。 */
  设置基础(表情: 表情名, 动作: 动作名): void {
    this.基础表情 = 表情;
    this.基础动作 = 动作;
    // A running reaction keeps its face and action; the new base is stored and 更新表情 applies it
    // when the time is up.
    if (this.临时剩余 > 0) return;
    this.应用表情(表情);
    this.动作 = 动作;
  }

  开心跳(): void {
    this.临时('superhappy', 'bounce', 1.4);
  }

  吃(): void {
    this.临时('yummy', 'holdEat', 2.2);
  }

  嫌弃(): void {
    this.临时('angry', 'sulkPose', 1.6);
  }

  设置场景(场景: 小窝场景, 痘痘数: number): void {
    const 撑 = 场景 === '撑';
    this.躺倒目标 = 撑 ? 躺倒角 : 0;
    this.脸装饰 = { 痘痘数, 干裂: 场景 === '干', 脸下移: 撑 ? -0.09 : 0, 打嗝: 撑, 脸竖压: 撑 ? 0.78 : 1 };
    this.干裂精灵.visible = 场景 === '干';
    this.嗝气精灵.visible = 撑;
    this.冷着 = 场景 === '断签3';
    this.设置灰度(this.灰度开);
    // The expression is applied again even if unchanged, because the texture also depends on the
    // 脸装饰 set above.
    this.应用表情(this.临时剩余 > 0 ? this.当前表情 : this.基础表情);
  }

  设置体型(竖向: number): void {
    this.体型Y = 竖向;
  }

  /** 穿戴比头顶高出多少。 */
  帽高(): number {
    return Math.max(0, (this.装扮?.顶高 ?? 0) - 身体高) * this.体型Y;
  }

  /** 空的就是脱掉。同一身再给一次什么也不做；没穿成（false）的下次再试。 */
  设置装扮(配置: 绒豆模型配置 | null): Promise<boolean> {
    // The comparison is by object identity, so an equal but newly built configuration counts as
    // another outfit. A failed outfit has been removed by 等穿上, so it no longer matches and loads
    // again.
    if (配置 && 配置 === this.装扮?.配置) return this.穿好了;
    this.脱下装扮();
    const 这一身 = 配置 ? new 装扮(配置, this.软影) : undefined;
    this.装扮 = 这一身;
    this.设置身体色(配置?.身体色, 配置?.手颜色);
    this.穿好了 = 这一身 ? this.等穿上(这一身) : Promise.resolve(true);
    return this.穿好了;
  }

  /** 脸图已经带着底色，所以身体只乘上和底色的差别。 */
  设置身体色(身体色?: string, 手颜色?: string): void {
    const 底 = new Color(身体底色);
    const 身 = new Color(身体色 ?? 身体底色);
    // The map multiplies with this colour. If a channel of the base were 0.8 and 0.4 is wanted,
    // the factor is 0.5, and 0.8 × 0.5 gives 0.4 again.
    this.身体材质.userData.基础色 = [身.r / 底.r, 身.g / 底.g, 身.b / 底.b];
    this.手材质.userData.基础色 = new Color(手颜色 ?? 身体色 ?? 身体底色).toArray();
    this.设置灰度(this.灰度开);
  }

  设置灰度(开: boolean): void {
    this.灰度开 = 开;
    // Each material here must carry userData.基础色. Starting from it makes the call repeatable, and
    // grey and cold can both apply: red then becomes 0.8 × 0.9 = 0.72 of its base.
    for (const 材质 of [this.身体材质, this.手材质, ...(this.装扮?.材质们 ?? [])]) {
      材质.color.fromArray(材质.userData.基础色);
      if (开) 材质.color.multiply(灰调);
      if (this.冷着) 材质.color.multiply(冷调);
    }
  }

  应用表情(表情: 表情名): void {
    this.身体材质.map = this.脸们.取(表情, this.脸装饰);
    this.当前表情 = 表情;
    this.睡眠精灵.visible = 表情 === 'sleep';
    this.怒气精灵.visible = 表情 === 'angry';
  }

  /** 一动不动地摆好，给静态图片用；怀里是抱着的东西的中心和半径。 */
  定格(表情: 表情名, 姿态: 动作姿态, 怀里?: 点 & { 半径: number }): void {
    this.应用表情(表情);
    this.软体.变形(姿态);
    this.装扮?.跟身体(姿态);
    // 圆顶 may be absent from a pose, so it is reset first; otherwise the value of an earlier pose
    // would remain.
    Object.assign(this.手变形, { 圆顶: 0 }, 姿态);
    // Forces the hands to their targets at once, since no later frames will ease them there.
    this.已有手位 = false;
    this.更新手('左', this.左手, 姿态.左手, this.动作线[0], 0);
    this.更新手('右', this.右手, 姿态.右手, this.动作线[1], 0);
    if (怀里) this.软影[2].set(怀里.x, 怀里.y, 怀里.z, 怀里.半径);
  }

  /** 躺着时身体贴地处的中点，影子跟着它。 */
  接触x(): number {
    return this.接触横;
  }

  释放(): void {
    // The costume goes first, while the body and the shared shadows it was attached to still
    // exist.
    this.脱下装扮();
    for (const 网格 of [this.身体, this.左手, this.右手]) 网格.geometry.dispose();
    for (const 线组 of this.动作线) 释放动作线(线组);
    for (const 精灵 of [this.睡眠精灵, this.怒气精灵, this.干裂精灵, this.嗝气精灵]) 精灵.material.dispose();
    this.脸们.释放();
    this.身体材质.dispose();
    this.手材质.dispose();
    this.根.removeFromParent();
  }

  private 脱下装扮(): void {
    this.装扮?.脱下();
    this.装扮 = undefined;
  }

  private async 等穿上(这一身: 装扮): Promise<boolean> {
    this.摆动组.add(这一身.组);
    try {
      await 这一身.就绪;
    } catch (错误) {
      void 获得网页日志().warn(`装扮加载失败：${这一身.配置.中文名}`, 错误);
      // Another outfit may have been chosen during loading; a late failure must not take that one
      // off.
      if (this.装扮 === 这一身) void this.设置装扮(null);
    }
    // Also covers the failure above: the outfit was taken off there, so the result is false.
    if (this.装扮 !== 这一身) return false;
    // 衣服一露面，手和道具就已经在该在的地方。
    if (this.已有手位) this.更新(0);
    return true;
  }

  /**
   * A new reaction replaces a running one and restarts the clock. Clearing 眨眼剩余 keeps a
   * half-finished blink from putting the base face back in the middle of it.
   */
  private 临时(表情: 表情名, 动作: 动作名, 秒: number): void {
    this.临时剩余 = 秒;
    this.临时总长 = 秒;
    this.眨眼剩余 = 0;
    this.应用表情(表情);
    this.动作 = 动作;
  }

  private 更新表情(dt: number): void {
    if (this.临时剩余 > 0) {
      this.临时剩余 = Math.max(0, this.临时剩余 - dt);
      // The clamp above lands on exactly 0, so this branch runs once at the end of a reaction.
      if (this.临时剩余 === 0) {
        this.应用表情(this.基础表情);
        this.动作 = this.基础动作;
      } else if (this.动作 === 'holdEat') {
        // The mouth switches every 0.2 s: at 时间 1.1 the floor of 5.5 is odd and gives yummyb, at
        // 1.3 it is 6 and gives yummy.
        this.应用表情(Math.floor(5 * this.时间) % 2 === 0 ? 'yummy' : 'yummyb');
      }
      return;
    }
    if (this.基础表情 !== 'default' && this.基础表情 !== 'happy') return;
    if (this.眨眼剩余 > 0) {
      this.眨眼剩余 -= dt;
      if (this.眨眼剩余 <= 0) this.应用表情(this.基础表情);
      return;
    }
    this.眨眼倒计时 -= dt;
    if (this.眨眼倒计时 > 0) return;
    this.眨眼倒计时 = 2.5 + 3 * Math.random();
    this.眨眼剩余 = 0.14;
    this.应用表情('blink');
  }

  private 更新姿态(dt: number): void {
    // Runs from 0 towards 1: with 0.35 s left of 1.4 s it is 0.75.
    const 进度 = this.临时剩余 > 0 ? 1 - this.临时剩余 / this.临时总长 : 0;
    const 姿态 = 取动作姿态(this.动作, this.时间, 进度);
    const 首次 = !this.已有手位;
    const { 呼吸种子: 种子, 时间 } = this;
    // The phase is accumulated because its speed varies; computing it from time and the current
    // speed would make the breath jump. One breath takes about 2 s.
    if (姿态.呼吸 > 0) this.呼吸相位 += dt * Math.PI * (1 + 0.18 * Math.sin(0.31 * 时间 + 种子));
    const 深浅 = 1 + 0.35 * Math.sin(0.23 * 时间 + 2.1 * 种子);
    const 压扁 = (姿态.压扁 + 0.016 * 姿态.呼吸 * Math.sin(this.呼吸相位) * 深浅) * this.体型Y;
    this.晃倒计时 -= dt;
    if (this.晃倒计时 <= 0) {
      this.晃倒计时 = 3 + 5 * Math.random();
      this.晃目标 = 换边(this.晃目标, 0.022);
    }
    this.晃当前 = 趋近(this.晃当前, this.晃目标, 1.2 * dt);
    const 变形: 身体变形 = {
      压扁: this.走弹簧('压扁', 压扁, dt, 首次),
      剪切x: this.走弹簧('剪切x', 姿态.剪切x + 姿态.晃 * this.晃当前, dt, 首次),
      剪切z: this.走弹簧('剪切z', 姿态.剪切z, dt, 首次),
      摊开: this.走弹簧('摊开', 姿态.摊开, dt, 首次),
      抬: 姿态.抬,
      鼓肚: 姿态.鼓肚,
      圆顶: 姿态.圆顶 ?? 0,
    };
    const 上次 = this.上次变形;
    // The comparison is with the last shape applied, not with the last frame, so slow drift adds
    // up and still gets through while tiny changes skip the costly vertex work.
    if (!上次 || 变形项们.some((项) => Math.abs((变形[项] ?? 0) - (上次[项] ?? 0)) > 0.0001)) {
      this.软体.变形(变形);
      this.上次变形 = 变形;
    }
    this.装扮?.跟身体(this.上次变形 ?? 变形);
    const 手变形 = this.手变形;
    // The hands follow a delayed copy of the body's shape, so they trail slightly behind it.
    for (const 项 of 弹簧名们) 手变形[项] = 首次 ? 变形[项] : 趋近(手变形[项], 变形[项], 18 * dt);
    手变形.抬 = 变形.抬;
    手变形.鼓肚 = 变形.鼓肚;
    手变形.圆顶 = 变形.圆顶 ?? 0;
    this.更新手('左', this.左手, 姿态.左手, this.动作线[0], dt);
    this.更新手('右', this.右手, 姿态.右手, this.动作线[1], dt);
    this.已有手位 = true;
  }

  private 更新手(名: 手名, 网格: Mesh, 目标: 点, 线组: Group, dt: number): void {
    const 手 = this.当前手[名];
    // At 60 frames a second the ratio is 0.2 per frame; the first placement uses 1 and arrives at
    // once.
    const 比例 = this.已有手位 ? 12 * dt : 1;
    手.x = 趋近(手.x, 目标.x, 比例);
    手.y = 趋近(手.y, 目标.y, 比例);
    手.z = 趋近(手.z, 目标.z, 比例);
    const 缓动dt = this.已有手位 ? dt : 0;
    // 当前手 is in the coordinates of the undeformed body. Making way for the costume therefore
    // happens before 变换点 carries the hand along with the shape.
    const 让开的 = this.装扮?.让手(名, 手, 缓动dt) ?? 手;
    const { x, y, z } = this.软体.变换点(让开的.x, 让开的.y, 让开的.z, this.手变形);
    网格.position.set(x, y, z);
    for (const 道具 of this.装扮?.手持道具 ?? []) if (道具.手 === 名) 道具.跟手(网格.position, 缓动dt);
    const 影 = this.软影[名 === '左' ? 0 : 1];
    // The shadow sphere sits 手前移 further along z than the mesh position; its radius in w is kept.
    影.set(x, y, z + 手前移, 影.w);
    线组.position.set(x, y, z);
    线组.visible = this.动作 === 'cheer';
  }

  /** 切成不长于 1/90 秒的小步，卡顿之后也不会弹飞。 */
  private 走弹簧(名: 弹簧名, 目标: number, dt: number, 立即: boolean): number {
    const 弹簧 = this.弹簧[名];
    if (立即) {
      弹簧.值 = 目标;
      弹簧.速 = 0;
      return 目标;
    }
    // A frame of 0.1 s becomes 9 steps. At least one step remains, so dt = 0 changes nothing and
    // does not divide by zero.
    const 步数 = Math.max(1, Math.ceil(dt * 90));
    const h = dt / 步数;
    for (let 步 = 0; 步 < 步数; 步 += 1) {
      // Speed is updated before the value, which keeps this integration stable at small steps.
      // Damping of 11 is far below the critical value of about 30, so the body overshoots and
      // wobbles before it settles.
      弹簧.速 += (230 * (目标 - 弹簧.值) - 11 * 弹簧.速) * h;
      弹簧.值 += 弹簧.速 * h;
    }
    return 弹簧.值;
  }

  /** 躺着的身体和手里的道具都不能沉到地面以下。 */
  private 落地(): void {
    const 倾斜 = this.根.parent?.rotation.x ?? 0;
    // The parent's tilt is applied after the body's own turn. Only its x rotation is read, so
    // other parent rotations are not accounted for.
    const 转 = new Matrix4().makeRotationX(倾斜).multiply(new Matrix4().makeRotationFromEuler(this.摆动组.rotation));
    const 竖直 = Math.max(0.5, Math.cos(倾斜));
    const 躺着 = this.摆动组.rotation.x < -0.001;
    this.接触横 = 0;
    const 抬高 = 躺着 ? this.取贴地抬高(转) : 0;
    // 抬高 is measured vertically, but position.y runs along the tilted axis. At a tilt of 0.2 the
    // cosine is 0.98, so a lift of 0.1 needs about 0.102.
    this.摆动组.position.y = 抬高 / 竖直;
    for (const 道具 of this.装扮?.手持道具 ?? []) {
      // 最低点 does not include the body's lift, so it is subtracted here. Lying with a lowest point
      // of -0.2 and a lift of 0.1 gives -0.05 + 0.2 - 0.1 = 0.05 still to raise.
      const 陷进 = (躺着 ? -躺倒下沉 : 0) - 道具.最低点(转) - 抬高;
      if (陷进 > 0) 道具.组.position.y += 陷进 / 竖直;
    }
  }

  /** 后仰之后最低点不再是脚下：把身体抬到刚好陷进地面一点。 */
  private 取贴地抬高(转: Matrix4): number {
    const 位置 = this.身体.geometry.getAttribute('position');
    const 点 = new Vector3();
    const 取点 = (序: number) => 点.fromBufferAttribute(位置, 序).applyMatrix4(转);
    let 最低 = Number.POSITIVE_INFINITY;
    for (let 序 = 0; 序 < 位置.count; 序 += 2) 最低 = Math.min(最低, 取点(序).y);
    // Without vertices the minimum stays infinite. Past this line at least one vertex lies in the
    // contact band, so the average below has no zero divisor.
    if (!Number.isFinite(最低)) return 0;
    let [横和, 贴地数] = [0, 0];
    for (let 序 = 0; 序 < 位置.count; 序 += 2) {
      if (取点(序).y > 最低 + 0.05) continue;
      横和 += 点.x;
      贴地数 += 1;
    }
    this.接触横 = 横和 / 贴地数;
    // 盘子、贝壳这样的宽底座比身体先着地。
    const 后沿 = this.装扮?.后沿;
    // This lowers the ground line only; 接触横 has already been averaged from the body's own
    // vertices.
    if (后沿) 最低 = Math.min(最低, 点.copy(this.软体.变换点(后沿.x, 后沿.y, 后沿.z, this.手变形)).applyMatrix4(转).y);
    return -最低 - 躺倒下沉;
  }

  private 更新符号(dt: number): void {
    this.符号时间 += dt;
    const t = this.符号时间;
    if (this.干裂精灵.visible) {
      this.干裂精灵.position.set(0.223, 0.66 + 0.008 * Math.sin(1.5 * t), 0.3);
      this.干裂精灵.material.opacity = 0.95;
    }
    if (this.嗝气精灵.visible) this.更新嗝气(t);
    if (this.睡眠精灵.visible) {
      const e = (t % 2.8) / 2.8;
      this.睡眠精灵.position.set(0.243 + 0.05 * e, 0.6 + 0.22 * e, 0.3);
      // Fades in over the first sixth of the 2.8 s cycle and out from about 58 percent on, so it
      // is transparent when it jumps back down.
      this.睡眠精灵.material.opacity = Math.min(1, 6 * e) * Math.min(1, 2.4 * (1 - e));
    }
    if (this.怒气精灵.visible) {
      const 大小 = 五官比例 * 1.25 * (1 + 0.14 * Math.abs(Math.sin(5 * t)));
      this.怒气精灵.position.set(0.243, 0.64, 0.3);
      this.怒气精灵.scale.set(怒气图.宽 * 大小, 怒气图.高 * 大小, 1);
    }
  }

  private 更新嗝气(t: number): void {
    const 位置 = this.身体.geometry.getAttribute('position');
    const 点 = new Vector3();
    const 顶 = new Vector3(0, Number.NEGATIVE_INFINITY, 0);
    // 落地 has just moved the group, so its matrix must be rebuilt before the vertices are measured.
    this.摆动组.updateMatrix();
    // Every fourth vertex is enough to find the highest point, which the symbol follows when the
    // body leans back.
    for (let 序 = 0; 序 < 位置.count; 序 += 4) {
      点.fromBufferAttribute(位置, 序).applyMatrix4(this.摆动组.matrix);
      if (点.y > 顶.y) 顶.copy(点);
    }
    const a = (t % 3.6) / 3.6;
    const o = 0.36 * (0.92 + 0.1 * a);
    this.嗝气精灵.scale.set(o, o, 1);
    this.嗝气精灵.position.set(
      顶.x - (8 / 256) * o + 0.02 * a + 0.008 * Math.sin(2.2 * t),
      顶.y + (118 / 256) * o + 0.03 + 0.04 * a,
      0.5,
    );
    // Opacity is 0 at both ends of the 3.6 s cycle, which hides the jump back to the start.
    this.嗝气精灵.material.opacity = Math.min(1, 10 * a) * Math.min(1, 4 * (1 - a));
  }
}
