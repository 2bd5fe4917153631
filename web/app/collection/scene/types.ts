/*
 * Declares the shapes shared between the 3D scene and the interface around it. Options and
 * callbacks go into the director; state and layer reports come out. Everything here is a type, so
 * importing it adds no runtime code.
 */
import type { 层种类 } from '../../../toolkit/contracts/box-layers';

/**
 * These strings also index 档位配置表 and 灯光表, so a new tier needs entries there. 拆盒音效.叮 treats
 * anything but common and rare as hidden.
 */
export type 档位名 = 'common' | 'rare' | 'hidden';
export type { 层种类 };
export type 平面点 = { x: number; y: number };

export type 层配置 = {
  /** 最外面的一层排在最前。 */
  序列: readonly 层种类[];
  已拆层数: number;
  可拆层数: number;
  /** 断签后重新包上的几层：开场时演给人看。 */
  包回?: { 起始层号: number; 层数: number } | undefined;
};

export type 拆层报告 = { 序号: number; 层: 层种类; 是最后一层: boolean; 已拆: number; 总层数: number; 可拆: number };

/** 场景借它指挥周围的平面界面。坐标都是从舞台左上角量起的 CSS 像素。 */
export type 拆盒界面回调 = {
  显示撕封条提示(显示: boolean): void;
  /**
   * Null means there is no ring to point at; the test stage's 拉 throws in that state.
   */
  放置撕环提示(点: 平面点 | null): void;
  显示翻面提示(显示: boolean): void;
  显示收藏界面(显示: boolean): void;
  设置光晕(x: number, y: number, 不透明度: number): void;
  请求开盒(): void;
  设置等待(等待: boolean): void;
  撕开完成(): void;
  拆掉一层(报告: 拆层报告): void;
  开始拆层(): void;
  设置提示文字(文字: string): void;
  提示晃动(): void;
};

export type 导演选项 = {
  舞台画布: HTMLCanvasElement;
  特效画布: HTMLCanvasElement;
  交互层: HTMLElement;
  减少动态: boolean;
  像素比: number;
  低配: boolean;
  /** 来补播的：从头就没有盒子，等 `补播` 来开演。 */
  补播: boolean;
  层: 层配置;
  界面: 拆盒界面回调;
};

/** 卡片信息里场景用得到的几项。 */
export type 场景角色 = { 档位: 档位名; 模型地址: string; 卡片地址: string; 卡背地址: string; 缓存键: string };

export type 导演状态 = {
  阶段: 'box' | 'seq';
  卡模式: 'none' | 'fly' | 'wait' | 'flip';
  手办模式: 'off' | 'burst' | 'idle';
  撕开进度: number;
  角色就绪: boolean;
  卡正面是卡背: boolean;
  转角: number;
  手办位置: [number, number, number];
};

/** 拆盒组件眼里的导演。这个文件不带三维库。 */
export interface 导演接口 {
  /**
   * Lists only the members a caller may touch, with bare visible flags in place of three.js
   * objects, which keeps that library out of the component's types.
   */
  readonly 舞台: { 设置低配(低配: boolean): void; 展示台: { visible: boolean }; 地光: { visible: boolean } };
  readonly 卡: { 光环: { visible: boolean } };
  调整尺寸(宽: number, 高: number): void;
  设置像素比(像素比: number): void;
  加载卡背(地址: string): Promise<void>;
  准备角色(角色: 场景角色): Promise<void>;
  帧(dt: number): void;
  补播(): void;
  翻面(): void;
  /** 不用手指也能拆：替人拆掉下一层，轮到卡片时翻面。 */
  代为操作(): void;
  /** 抽取失败了：不再等角色，手里的封条和包装都放下。 */
  停止等待(): void;
  /** 同上，而且可以再请求一次。 */
  允许重新请求(): void;
  获得音效(): { 点击(): void };
  获得状态(): 导演状态;
  /** 可以重复调用，上下文丢了也可以。 */
  销毁(): void;
}
