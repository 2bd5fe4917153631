import { WebGLRenderer } from 'three';
import { 装扮模型 } from '../../app/nest/mascot/figure';
import { 小窝主角模型, type 小窝场景 } from '../../app/nest/mascot/mascot';
import type { 表情名 } from '../../app/nest/mascot/pictures';
import { 布景 } from '../../app/nest/mascot/portrait-view';
import { 动作们, type 动作名 } from '../../app/nest/mascot/poses';
import { 列出素材, 素材地址 } from '../../toolkit/assets';
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 创建小节, 创建横排, 创建竖排 } from './layout';

const 舞台: 样式 = {
  display: 'block',
  width: '100%',
  maxWidth: '420px',
  aspectRatio: '1',
  margin: '0 auto',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--次要背景颜色)',
};
const 取景 = { 中x: 0, 中y: 0.44, 宽: 1.3, 高: 1.3 };
const 场景们: readonly 小窝场景[] = ['正常', '饿', '干', '撑', '断签1', '断签3'];
const 统计帧数 = 60;

/** 绒豆住在这里：每个表情、动作和场景按一下就演，旁边是每帧脚本用的时间。 */
export class 绒豆舞台 extends 组件基类 {
  private 主角: 小窝主角模型 | undefined;
  private 表情: 表情名 = 'happy';
  private 动作: 动作名 = 'idle';

  static {
    组件基类.注册组件('vorbel-mascot-stage', 绒豆舞台);
  }

  protected override async 当加载时(): Promise<void> {
    const { 渲染信号 } = this;
    const 画布 = 创建元素('canvas', { style: 舞台, role: 'img', ariaLabel: '绒豆' });
    const 用时 = 创建元素('p', { style: { textAlign: 'center', color: 'var(--次要文字颜色)' } });
    this.shadow.append(创建竖排([画布, 用时]));
    const [主角, 玩偶] = await Promise.all([小窝主角模型.创建(), 装扮模型.创建(素材地址('四季花草模型', 'rose'))]);
    if (渲染信号.aborted) return;
    this.主角 = 主角;
    const 渲染器 = new WebGLRenderer({ canvas: 画布, alpha: true, antialias: true });
    渲染器.setPixelRatio(Math.min(devicePixelRatio, 2));
    渲染器.setSize(420, 420, false);
    const { 场景, 相机, 放置 } = 布景(取景);
    放置.add(主角.根);
    主角.设置基础(this.表情, this.动作);

    let 动画帧 = 0;
    let 上一帧 = performance.now();
    let [累计, 帧数] = [0, 0];
    const 演 = (现在: number) => {
      动画帧 = requestAnimationFrame(演);
      const dt = Math.min(0.1, Math.max(0, 现在 - 上一帧) / 1000);
      上一帧 = 现在;
      const 开始 = performance.now();
      (玩偶.根.parent ? 玩偶 : 主角).更新(dt);
      累计 += performance.now() - 开始;
      帧数 += 1;
      渲染器.render(场景, 相机);
      if (帧数 < 统计帧数) return;
      用时.textContent = `每帧脚本 ${(累计 / 帧数).toFixed(2)} 毫秒`;
      [累计, 帧数] = [0, 0];
    };
    动画帧 = requestAnimationFrame(演);
    this.注册清理(() => {
      cancelAnimationFrame(动画帧);
      主角.释放();
      玩偶.释放();
      渲染器.dispose();
    });

    const 换角 = () => {
      const 换成玩偶 = !玩偶.根.parent;
      主角.根.removeFromParent();
      玩偶.根.removeFromParent();
      放置.add(换成玩偶 ? 玩偶.根 : 主角.根);
    };
    const 反应们: [string, () => void][] = [
      ['开心跳', () => (玩偶.根.parent ? 玩偶 : 主角).开心跳()],
      ['吃', () => 主角.吃()],
      ['嫌弃', () => 主角.嫌弃()],
      ['换成玩偶', 换角],
    ];
    this.shadow.append(
      创建竖排([
        创建小节('反应', null, 创建横排(反应们.map(([名, 做]) => 创建按钮(名, 做)))),
        创建小节('表情', null, 创建横排(列出素材('五官').map((名) => 创建按钮(名, () => this.换(名, this.动作))))),
        创建小节('动作', null, 创建横排(动作们.map((名) => 创建按钮(名, () => this.换(this.表情, 名))))),
        创建小节(
          '场景',
          null,
          创建横排(场景们.map((名) => 创建按钮(名, () => 主角.设置场景(名, 名 === '正常' ? 0 : 3)))),
        ),
      ]),
    );
  }

  private 换(表情: 表情名, 动作: 动作名): void {
    this.表情 = 表情;
    this.动作 = 动作;
    this.主角?.设置基础(表情, 动作);
  }
}

const 创建按钮 = (文本: string, 点击处理函数: () => void) => new 普通按钮({ 文本, 尺寸: '紧凑', 点击处理函数 });
