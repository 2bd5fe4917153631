/*
 * Draws two 3D models, the mascot and a collectible figure, on one canvas and builds the buttons
 * that direct them. Both models load first; then the render loop starts and the buttons are added,
 * so no press can reach a model that has not arrived. The visibility of each model's root is the
 * shared state: a button leaves one model visible, and the loop updates the visible one. Cleaning
 * up the element releases the models and the renderer together.
 */
import { WebGLRenderer } from 'three';
import { 取绒豆模型地址 } from '../../app/collection/catalogue';
import { 装扮模型 } from '../../app/nest/mascot/figure';
import { 小窝主角模型 } from '../../app/nest/mascot/mascot';
import type { 表情名 } from '../../app/nest/mascot/pictures';
import { 布景 } from '../../app/nest/mascot/portrait-view';
import { 动作们, type 动作名 } from '../../app/nest/mascot/poses';
import { 场景表情动作, type 小窝场景 } from '../../app/nest/mascot/scenes';
import { 列出素材 } from '../../toolkit/assets';
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建小节, 创建横排, 创建竖排, 创建等宽网格 } from './layout';

/**
 * In CSS pixels: the widest the canvas is shown, and the base size of its drawing buffer.
 */
const 边长 = 360;
const 取景 = { 中x: 0, 中y: 0.48, 宽: 1.44, 高: 1.44 };
/** 窄屏上按钮在下面；绒豆停在对话框的标题底下，滚到哪里都看得见。 */
const 台框: 样式 = {
  position: 'sticky',
  top: '64px',
  zIndex: '1',
  display: 'grid',
  justifyItems: 'center',
  padding: 'var(--间距-2)',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--首页聊天提示背景)',
};
const 台面: 样式 = {
  width: `min(${边长}px, 100%, 36vh)`,
  background: 'radial-gradient(37% 6.5% at 50% 84%, rgb(40 10 40 / 0.16) 40%, transparent)',
};
const 用时样式: 样式 = { margin: '0', minHeight: '1lh', color: 'var(--次要文字颜色)' };
const 场景们: Record<小窝场景, { 英文: string; 痘痘数: number }> = {
  正常: { 英文: 'Normal', 痘痘数: 0 },
  饿: { 英文: 'Hungry', 痘痘数: 0 },
  干: { 英文: 'Thirsty', 痘痘数: 0 },
  撑: { 英文: 'Stuffed', 痘痘数: 0 },
  断签1: { 英文: 'Missed a day', 痘痘数: 2 },
  断签3: { 英文: 'Missed three', 痘痘数: 6 },
};
/**
 * Frame times are gathered in batches of this size, and the text changes once per batch.
 */
const 统计帧数 = 60;

/** 绒豆住在这里：每个表情、动作和场景按一下就演，下面是每帧脚本用时的中位数。 */
export class 绒豆舞台 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-mascot-stage', 绒豆舞台);
  }

  protected override async 当加载时(): Promise<void> {
    const { 渲染信号 } = this;
    const 用时 = 创建元素('p', { style: 用时样式 });
    const 画布 = 创建元素('canvas', { style: 台面, role: 'img', ariaLabel: 双语('绒豆', 'The mascot') });
    const 按钮区 = 创建竖排([]);
    // Isolation makes the host a stacking context, so the z-index of the sticky 台框 competes only
    // inside this element.
    Object.assign(this.style, { display: 'block', isolation: 'isolate' });
    this.shadow.append(创建等宽网格('320px', [创建元素('div', { style: 台框, children: [画布, 用时] }), 按钮区]));
    try {
      const [主角, 玩偶] = await Promise.all([小窝主角模型.创建(), 装扮模型.创建(取绒豆模型地址('flower-1', 'rose'))]);
      // The element may be gone before both models arrive; then no renderer or loop is started for
      // it.
      if (渲染信号.aborted) return;
      this.开演(画布, [主角, 玩偶], 用时);
      按钮区.append(...创建按钮们(主角, 玩偶));
    } catch (错误) {
      用时.textContent = 双语('绒豆没能上台，请关掉再试一次', 'The mascot could not be drawn. Close and try again.');
      throw 错误;
    }
  }

  private 开演(画布: HTMLCanvasElement, 演员们: (小窝主角模型 | 装扮模型)[], 用时: HTMLElement): void {
    const 渲染器 = new WebGLRenderer({ canvas: 画布, alpha: true, antialias: true });
    // This sets the buffer and leaves the CSS size to 台面. The ratio stops at 2, so a screen with
    // ratio 3 gets 720 by 720 pixels, not 1080 by 1080.
    渲染器.setDrawingBufferSize(边长, 边长, Math.min(devicePixelRatio, 2));
    const { 场景, 相机, 放置 } = 布景(取景);
    放置.add(...演员们.map(({ 根 }) => 根));
    let 上一帧 = performance.now();
    const 毫秒们: number[] = [];
    渲染器.setAnimationLoop((现在) => {
      const 开始 = performance.now();
      // The step is in seconds, held between 0 and 0.1. The first frame's timestamp can lie before
      // the starting 上一帧, which gives 0; after a five-second pause the model moves on by 0.1 s
      // instead of jumping.
      演员们.find(({ 根 }) => 根.visible)?.更新(Math.min(0.1, Math.max(0, 现在 - 上一帧) / 1000));
      渲染器.render(场景, 相机);
      上一帧 = 现在;
      if (毫秒们.push(performance.now() - 开始) < 统计帧数) return;
      // splice(0) empties the batch while handing over its 60 values. Sorted upwards, index 30 is
      // the upper of the two middle ones, so a single slow frame hardly shows.
      const 毫秒 = 毫秒们
        .splice(0)
        .sort((甲, 乙) => 甲 - 乙)
        [统计帧数 / 2]?.toFixed(1);
      用时.textContent = 双语(`每帧脚本 ${毫秒} 毫秒`, `${毫秒} ms of script a frame`);
    });
    // Losing the context on purpose frees it at once; browsers allow only a limited number of live
    // WebGL contexts, and each opening of the stage makes a new one.
    this.注册清理(() => {
      for (const 演员 of 演员们) 演员.释放();
      渲染器.dispose();
      渲染器.forceContextLoss();
    });
  }
}

function 创建按钮们(主角: 小窝主角模型, 玩偶: 装扮模型): HTMLElement[] {
  // The last lasting pair of expression and action. A new expression keeps the action from here,
  // and a new action keeps the expression.
  let 平时: readonly [表情名, 动作名] = 场景表情动作.正常;
  // Returns the same model with its own type, so a call that only 小窝主角模型 has can follow directly.
  const 上台 = <演员 extends 小窝主角模型 | 装扮模型>(演员: 演员) => {
    for (const 一位 of [主角, 玩偶]) 一位.根.visible = 一位 === 演员;
    return 演员;
  };
  const 换 = (表情: 表情名, 动作: 动作名) => {
    平时 = [表情, 动作];
    上台(主角).设置基础(表情, 动作);
  };
  const 进场景 = (名: 小窝场景) => {
    const [表情, 动作] = 场景表情动作[名];
    主角.设置场景(名, 场景们[名].痘痘数);
    换(表情, 动作);
  };
  // 这两个动作有头有尾，只能演一遍。
  const 演 = (名: 动作名) => {
    // These two bypass 换, so 平时 still holds the lasting pair from before them.
    if (名 === 'bounce') 上台(主角).开心跳();
    else if (名 === 'holdEat') 上台(主角).吃();
    else 换(平时[0], 名);
  };
  const 一排 = (标题: string, 项们: [文本: string, 做: () => void][]) =>
    创建小节(
      标题,
      null,
      创建横排(项们.map(([文本, 点击处理函数]) => new 普通按钮({ 文本, 尺寸: '紧凑', 点击处理函数 }))),
    );
  // Runs in the same turn as the start of the loop, so 玩偶 is already hidden when the first frame
  // is drawn.
  进场景('正常');
  return [
    一排(
      双语('场景', 'Scenes'),
      (Object.keys(场景们) as 小窝场景[]).map((名) => [双语(名, 场景们[名].英文), () => 进场景(名)]),
    ),
    一排(
      双语('动作', 'Actions'),
      动作们.map((名) => [名, () => 演(名)]),
    ),
    一排(
      双语('表情', 'Expressions'),
      列出素材('五官').map((名) => [名, () => 换(名, 平时[1])]),
    ),
    一排(双语('其他', 'Others'), [
      [双语('嫌弃', 'Refuse'), () => 上台(主角).嫌弃()],
      [双语('收藏玩偶', 'Collectible figure'), () => 上台(玩偶).开心跳()],
    ]),
  ];
}
