/*
 * Builds the round 44-pixel button used in the chat by handing a line icon, a label, a click
 * handler and fixed styles to 文本按钮, which does the rest. The pressed look comes from a shared
 * style sheet, because inline styles cannot express :active.
 */
import { css, 创建元素, 创建共用样式, 组件基类 } from '../../../toolkit/base';
import { 文本按钮 } from '../../../toolkit/buttons/text';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';

const 按下样式 = 创建共用样式(css`
  button:enabled:active {
    transform: scale(0.96);
  }
`);

/** 聊天页的圆按钮；处理函数运行时图标换成转圈。 */
export class 聊天图标按钮 extends 文本按钮 {
  static {
    组件基类.注册组件('vorbel-chat-icon-button', 聊天图标按钮);
  }

  /**
   * With no arguments this gives a plus button with an empty label and a handler that does
   * nothing.
   */
  constructor(图标: 线条图标名 = 'plus', 名称 = '', 按下: () => void | Promise<void> = () => {}, 通话配色 = false) {
    super({
      图标: 创建元素('span', { style: { display: 'flex' }, children: 创建线条图标(图标, 20) }),
      ariaLabel: 名称,
      点击处理函数: 按下,
      宿主样式: { display: 'block', flex: 'none' },
      元素样式: {
        ...{ display: 'flex', width: '44px', height: '44px', minHeight: '0', padding: '0', borderRadius: '50%' },
        background: 通话配色 ? 'var(--首页通话背景)' : 'var(--首页气泡)',
        color: 通话配色 ? 'var(--首页通话文字)' : 'var(--首页标题)',
      },
    });
    this.采用样式(按下样式);
  }
}
