/*
 * Button filled with the error colours; its tag is registered when the class is evaluated.
 */
import { 组件基类 } from '../base';
import { 按钮基类, type 按钮颜色 } from './base';

export class 危险按钮 extends 按钮基类 {
  static {
    组件基类.注册组件('tovk-button-danger', 危险按钮);
  }

  protected override 获得颜色(): 按钮颜色 {
    return { 背景: 'var(--错误颜色)', 文字: 'var(--错误文字)', 边框: 'var(--错误颜色)' };
  }
}
