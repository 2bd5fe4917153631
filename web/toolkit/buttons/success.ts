/*
 * Button filled with the success colours; its tag is registered when the class is evaluated.
 */
import { 组件基类 } from '../base';
import { 按钮基类, type 按钮颜色 } from './base';

export class 成功按钮 extends 按钮基类 {
  static {
    组件基类.注册组件('tovk-button-success', 成功按钮);
  }

  protected override 获得颜色(): 按钮颜色 {
    return { 背景: 'var(--成功颜色)', 文字: 'var(--成功文字)', 边框: 'var(--成功颜色)' };
  }
}
