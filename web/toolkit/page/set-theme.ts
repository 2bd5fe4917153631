/*
 * Starts the theme manager when the element loads; only the attribute value `false` skips the
 * service, and a missing attribute counts as true.
 */
import { 组件基类 } from '../base';
import { 主题管理器 } from './theme-manager';

const 特性 = '从数据库加载';

/** 页面一打开就换上主题；登录前的页面只看本机设置。 */
export class 设置主题组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-set-theme', 设置主题组件);
  }

  constructor(配置: { 从数据库加载?: boolean } = {}) {
    super();
    if (配置.从数据库加载 !== undefined) this.setAttribute(特性, String(配置.从数据库加载));
  }

  protected override 当加载时(): Promise<void> {
    return 主题管理器.初始化(this.getAttribute(特性) !== 'false');
  }
}
