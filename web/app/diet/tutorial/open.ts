/*
 * Mounts a second food-log page, fed by practice data, inside its own app frame, and opens it as
 * an interaction layer over the given root. Both the page's '退出练习' event and the layer receive the
 * same exit callback, which deactivates the page before closing the layer.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 应用布局 } from '../../shell/frame/app-layout';
import { 底部导航栏 } from '../../shell/frame/bottom-bar';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 构造页面 } from '../../shell/navigation/page-context';
import { 饮食页 } from '../day/diet-page';
import { 饮食教学控制器 } from './controller';
import { 创建练习饮食数据 } from './sample';

/** 又一张饮食页，盖在应用上，只读写内存里的示例。 */
export function 打开饮食教学练习(根: HTMLElement | ShadowRoot, 用户id?: string): void {
  const 页面 = 构造页面({
    种类: 'diet',
    创建内容: (导航) => new 饮食页(导航, 用户id, 创建练习饮食数据(), (退出) => new 饮食教学控制器(用户id, 退出)),
  });
  const 框架 = new 应用布局();
  框架.内容区域.append(页面);
  框架.显示底部导航(new 底部导航栏(), 'diet');
  // Inert keeps the bottom bar visible but out of reach of taps and focus.
  框架.导航区域.inert = true;
  const 层 = 创建元素('section', {
    ariaLabel: 双语('饮食教学练习', 'Food log practice'),
    style: { height: '100dvh', background: 'var(--背景颜色)', color: 'var(--文字颜色)' },
    children: 框架,
  });
  const 退出 = () => {
    页面.当页面停用();
    // 作为完成：上面还开着的面板和相机一起收掉。
    关闭交互层(层, false, undefined, true);
  };
  页面.监听发出事件('退出练习', 退出);
  打开交互层(根, 层, 层, 'fade', 退出);
}
