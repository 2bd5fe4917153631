/*
 * Builds samples of the phone app's controls in a shadow root and returns the host element, ready
 * to be placed on the demo page. Most of the working controls answer a press with the same short
 * toast. Two show a state of their own: the slow button stays busy for a while, and the selectable
 * pill switches on and off.
 */
import { 以忙碌状态执行 } from '../../app/shell/kit/busy-button';
import { 创建列表行, 创建卡片, 创建图标按钮, 创建按钮, 创建胶囊, 创建顶栏 } from '../../app/shell/kit/controls';
import { 创建线条图标 } from '../../app/shell/kit/line-icons';
import { 创建页面通用样式 } from '../../app/shell/kit/page-style';
import { 显示短提示 } from '../../app/shell/kit/toasts/short-toast';
import { 创建元素 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建横排, 创建竖排 } from './layout';

/** 手机应用的套件；放在自己的影子根里，它的页面样式才不会漏到展示页上。 */
export function 创建应用套件一览(): HTMLElement {
  const 宿主 = 创建元素('div');
  const 根 = 宿主.attachShadow({ mode: 'open' });
  const 按了 = () => 显示短提示(双语('按到了', 'Pressed'));
  const 等一会 = () => new Promise((完成) => setTimeout(完成, 1500));
  // The handler may name 慢按钮 because it runs on a press, long after the constant is set; the
  // written type is needed since the value refers to itself. 等一会 is passed as a function, so each
  // press starts its own wait of 1.5 seconds.
  const 慢按钮: HTMLButtonElement = 创建按钮(双语('慢一点', 'Slow one'), {
    onclick: () => 以忙碌状态执行(慢按钮, 双语('正在处理…', 'Working…'), 等一会, 按了),
  });
  const 可选: HTMLElement = 创建胶囊(双语('可以选', 'Selectable'), {
    选中: true,
    // The attribute itself holds the state: 'true' becomes 'false', and anything else becomes
    // 'true'.
    onclick: () => 可选.setAttribute('aria-pressed', String(可选.ariaPressed !== 'true')),
  });
  根.append(
    创建页面通用样式(),
    创建竖排([
      创建顶栏({
        标题: 双语('顶栏', 'Top bar'),
        返回: 按了,
        右侧: 创建图标按钮('edit', 双语('编辑', 'Edit'), { 有底: true, onclick: 按了 }),
      }),
      创建横排([
        创建按钮(双语('主要', 'Primary'), { 大小: '大', onclick: 按了 }),
        创建按钮(双语('次要', 'Secondary'), { 种类: '次要', onclick: 按了 }),
        创建按钮(双语('危险', 'Danger'), { 种类: '危险', 大小: '小', onclick: 按了 }),
        创建按钮(双语('安静', 'Quiet'), { 种类: '安静', onclick: 按了 }),
        创建按钮(双语('不能按', 'Disabled'), { disabled: true }),
        慢按钮,
      ]),
      创建横排([创建胶囊(双语('标签', 'Label')), 可选]),
      创建卡片([
        创建列表行({ 开头: 创建线条图标('moon'), 标题: 双语('睡眠', 'Sleep'), 结尾: '23:00', 点击: 按了 }),
        创建列表行({ 开头: 创建线条图标('drop'), 标题: 双语('喝水', 'Water'), 说明: '1500 ml' }),
      ]),
    ]),
  );
  return 宿主;
}
