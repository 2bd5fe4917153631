/*
 * Draws a switch from a track and a thumb, with an invisible checkbox on top taking the input. The
 * two drawn parts are made once with the instance, while loading creates the checkbox and 同步视觉状态
 * colours and moves the drawn parts to match the value.
 */
import { css, 创建元素, type 样式, 组件基类 } from '../base';
import { 布尔控件, type 布尔配置 } from './boolean-field';
import { 获得点击光标 } from './click-row';

export type 开关配置 = 布尔配置 & { 开启颜色?: string | undefined };

const 轨道大小: 样式 = { width: '40px', height: '22px' };

const 轨道样式: 样式 = {
  ...轨道大小,
  position: 'relative',
  display: 'block',
  borderRadius: '11px',
  transition: 'background-color var(--动画-快), box-shadow var(--动画-快)',
};

const 滑块样式: 样式 = {
  position: 'absolute',
  top: '3px',
  width: '16px',
  height: '16px',
  borderRadius: '50%',
  background: '#fff',
  boxShadow: 'var(--浅阴影)',
  transition: 'left var(--动画-快)',
};

/**
 * The + selector needs the track directly after the input, so their order in 当加载时 matters. The
 * input's own focus outline cannot be seen at opacity 0.
 */
const 焦点样式 = css`
  input:focus-visible + .轨道 {
    box-shadow: var(--聚焦环);
  }
`;

/** 开关：透明的原生方框盖在画出来的轨道上，键盘和读屏用的都是它。 */
export class 开关组件 extends 布尔控件<开关配置> {
  private readonly 滑块 = 创建元素('span', { style: 滑块样式 });
  private readonly 轨道 = 创建元素('span', { className: '轨道', style: 轨道样式, children: this.滑块 });

  static {
    组件基类.注册组件('tovk-form-switch', 开关组件);
  }

  constructor(配置: 开关配置 = {}) {
    super(配置);
  }

  override 同步视觉状态(): void {
    const 开着 = this.获得值();
    this.轨道.style.backgroundColor = 开着 ? (this.配置.开启颜色 ?? 'var(--主色调)') : 'var(--边框颜色)';
    // On a 40px track a 16px thumb at 21px leaves 3px on the right, the same gap as on the left
    // when off.
    this.滑块.style.left = 开着 ? '21px' : '3px';
  }

  protected override 获得字段样式(): 样式 {
    return {
      ...轨道大小,
      position: 'absolute',
      inset: '0',
      zIndex: 1,
      margin: '0',
      opacity: 0,
      cursor: 获得点击光标(this.获得禁用()),
    };
  }

  protected override 当加载时(): void {
    const 字段 = this.装配字段(创建元素('input', { type: 'checkbox', role: 'switch' }));
    // Until this first call the track has no colour and the thumb no left position.
    this.同步视觉状态();
    this.shadow.append(创建元素('style', { textContent: 焦点样式 }));
    this.显示行([
      创建元素('span', { style: { position: 'relative', flex: 'none' }, children: [字段, this.轨道] }),
      this.配置.标签,
    ]);
  }
}
