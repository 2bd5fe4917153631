/*
 * Runs a request during which the service pushes messages, shows the latest one and lets the page
 * send one back. 开始测试 stops any earlier run, then waits for the call while its callbacks fill in
 * 连接 and 发送. 停止测试 empties those fields, disables the send button and ends the connection; a
 * restart, a disconnect and unloading all go through it.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 示例推送契约 } from '../../toolkit/contracts/api/demo';
import type { JSON值 } from '../../toolkit/contracts/envelope';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建横排, 创建竖排 } from './layout';

/** 请求进行时服务推送进度，页面也能往回说话。每次测试各有自己的控制器，旧的回调改不了新的。 */
export class 推送演示 extends 组件基类 {
  private 控制器: AbortController | undefined;
  private 连接: WebSocket | undefined;
  private 发送: ((值: JSON值) => void) | undefined;
  private readonly 结果 = 创建元素('output', { style: { minHeight: '24px', overflowWrap: 'anywhere' } });
  private readonly 发送按钮 = new 主要按钮({
    文本: 双语('发送消息', 'Send a message'),
    禁用: true,
    自动加载: false,
    点击处理函数: () => this.发送?.({ message: '来自前端的消息' }),
  });

  static {
    组件基类.注册组件('tovk-ws-demo', 推送演示);
  }

  async 开始测试(): Promise<void> {
    this.停止测试();
    // The callbacks below close over this local controller and its signal, not the field, which a
    // later run replaces.
    const 控制器 = new AbortController();
    const 信号 = 控制器.signal;
    this.控制器 = 控制器;
    try {
      await 调用(
        示例推送契约,
        {},
        {
          信号,
          当推送: ({ data }) => {
            if (!信号.aborted) this.结果.textContent = data;
          },
          当连上: (发送, 连接) => {
            // The connection can come up after the run was stopped. 停止测试 had no socket to close
            // then, so it is closed here.
            if (信号.aborted) return 连接.close();
            this.连接 = 连接;
            this.发送 = 发送;
            this.发送按钮.设置禁用(false);
          },
          当断开: () => {
            // A late disconnect from an older run must not stop the one that replaced it.
            if (this.控制器 === 控制器) this.停止测试();
          },
        },
      );
    } catch (错误) {
      // Aborting is how a run is stopped, so it isn't an error; anything else goes on to 安全执行.
      if (!是中止错误(错误, 信号)) throw 错误;
    }
  }

  停止测试(): void {
    // The fields are emptied before the abort and the close, so a disconnect callback they set off
    // finds another controller and doesn't stop things twice.
    const { 连接, 控制器 } = this;
    this.连接 = undefined;
    this.发送 = undefined;
    this.控制器 = undefined;
    this.发送按钮.设置禁用(true);
    控制器?.abort();
    // Below CLOSING are CONNECTING and OPEN, the two states in which there is still something to
    // close.
    if (连接 && 连接.readyState < WebSocket.CLOSING) 连接.close();
  }

  protected override 当加载时(): void {
    const 开始按钮 = new 主要按钮({
      文本: 双语('开始测试', 'Start'),
      自动加载: false,
      // 不等它：测试进行时再按一次，就重新开始。
      点击处理函数: () => void this.安全执行(() => this.开始测试()),
    });
    this.shadow.append(创建竖排([创建横排([开始按钮, this.发送按钮]), this.结果]));
  }

  protected override 当卸载时(): void {
    this.停止测试();
  }
}
