/*
 * Provides the base for a settings card whose rows come from a subclass. 当加载时 builds the card once
 * and calls 加载, which asks 读取各行 for the rows and draws them with 创建行. A row's button leads to 编辑,
 * and a successful save calls 加载 again. The element 内容 holds the indicator, the list or the
 * failure message in turn.
 */
import { 警告提示组件 } from '../../toolkit/alert';
import { css, 创建元素, 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 卡片组件 } from '../../toolkit/card';
import { 表单, type 表单数据, type 表单项配置 } from '../../toolkit/form/form';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 加载指示器 } from '../../toolkit/loading';
import { 关闭模态框 } from '../../toolkit/overlay/panel';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 监听重试失败请求 } from '../../toolkit/request/failure-toasts';
import { 显示编辑面板 } from './edit-panel';

/** 卡片里的一行，连同怎样改它。 */
export type 设置行<填写> = {
  /**
   * Also finds the row again after a save, so it must be unique within a card.
   */
  名称: string;
  概要: string;
  徽标?: HTMLElement | undefined;
  地址: string | null;
  初始数据: 填写;
  /**
   * A function, because each opening of the panel needs new input elements.
   */
  创建表单项们: () => 表单项配置[];
  保存: (填写: 填写) => Promise<unknown>;
};

const 列表样式 = css`
  ul {
    margin: 0;
    padding: 0;
    list-style: none;
  }
  li {
    display: grid;
    grid-template-columns: 3em minmax(0, 1fr) auto;
    align-items: center;
    gap: var(--间距-3);
    padding: var(--间距-2) 0;
    border-top: 1px solid var(--边框颜色);
  }
  li:last-child {
    padding-bottom: 0;
  }
  .概要 {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    column-gap: var(--间距-2);
    overflow-wrap: anywhere;
  }
  .地址 {
    overflow: hidden;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    text-overflow: ellipsis;
    white-space: nowrap;
  }
  .失败 {
    display: grid;
    justify-items: start;
    gap: var(--间距-3);
  }
`;

function 是地址(文字: string): boolean {
  try {
    // The URL constructor throws on text it can't parse; otherwise it gives an object, which is
    // truthy.
    return Boolean(new URL(文字));
  } catch {
    return false;
  }
}

/** 空的可以：表示还没有地址。 */
export function 创建地址项(键: string, 标签: string): 表单项配置 {
  const 合格 = (文字: string) => 文字 === '' || (/^https:\/\/\S+$/.test(文字) && 是地址(文字));
  return {
    键,
    标签,
    宽度: 2,
    校验器们: [async (值) => (合格(String(值).trim()) ? null : '要以 https:// 开头的完整地址')],
    组件: new 普通输入框({ 类型: 'url', 占位符: 'https://' }),
  };
}

/** 管理中心的一张设置卡：几行设置，各有一个“编辑”。 */
export abstract class 设置卡<填写 extends 表单数据> extends 组件基类 {
  /**
   * Subclasses set these as field initialisers, which run after this class's constructor, so they
   * can't be read before 当加载时.
   */
  protected abstract readonly 标题: string;
  protected abstract readonly 描述: string;
  private readonly 内容 = 创建元素('div');
  private 加载失败 = false;

  protected abstract 读取各行(信号: AbortSignal): Promise<设置行<填写>[]>;

  protected override async 当加载时(): Promise<void> {
    const 卡片 = new 卡片组件({ 标题: this.标题, 描述: this.描述 });
    this.内容.replaceChildren(new 加载指示器());
    卡片.append(this.内容);
    this.shadow.append(创建元素('style', { textContent: 列表样式 }), 卡片);
    // A general retry reloads this card only if its own last load failed. The listener is
    // registered for cleanup, so it doesn't outlive the component.
    this.注册清理(监听重试失败请求(() => this.加载失败 && void this.安全执行(() => this.加载())));
    await this.加载();
  }

  /** 刚改过的那一行重画后，焦点回到它的按钮上。 */
  private async 加载(刚改过的?: string): Promise<void> {
    // Read before the wait, so the check after a failure is about the render that started this
    // load.
    const 信号 = this.渲染信号;
    // Cleared at the start, so a retry signal during this load doesn't begin a second one.
    this.加载失败 = false;
    try {
      const 各行 = await this.读取各行(信号);
      // The old content stays visible until the new rows have arrived.
      this.内容.replaceChildren(创建元素('ul', { children: 各行.map((行) => this.创建行(行, 行.名称 === 刚改过的)) }));
    } catch (错误) {
      // The render is over, so there is nowhere to show the failure.
      if (信号.aborted) return;
      this.加载失败 = true;
      const 原因 = 错误 instanceof Error ? 错误.message : String(错误);
      const 重试 = new 普通按钮({ 文本: '重试', 尺寸: '紧凑', 点击处理函数: () => this.加载() });
      const 说明 = new 警告提示组件({ 类型: '错误', 内容: `加载失败：${原因}` });
      this.内容.replaceChildren(创建元素('div', { className: '失败', children: [说明, 重试] }));
    }
  }

  private 创建行(行: 设置行<填写>, 聚焦: boolean): HTMLElement {
    const { 名称, 概要, 徽标, 地址 } = 行;
    const 按钮 = new 普通按钮({
      文本: '编辑',
      ariaLabel: `编辑${名称}`,
      尺寸: '紧凑',
      点击处理函数: () => this.编辑(行),
    });
    // Focus has to wait for the button to initialise. That runs on the side, because the row must
    // first be returned and attached.
    if (聚焦) void this.安全执行(() => 按钮.等待初始化().then(() => 按钮.按钮聚焦()));
    return 创建元素('li', {
      children: [
        创建元素('strong', { children: 名称 }),
        创建元素('div', {
          children: [
            创建元素('div', { className: '概要', children: [概要, 徽标] }),
            创建元素('div', { className: '地址', title: 地址 ?? '', children: 地址 ?? '地址未配置' }),
          ],
        }),
        按钮,
      ],
    });
  }

  private 编辑({ 名称, 初始数据, 创建表单项们, 保存 }: 设置行<填写>): void {
    const 内容 = new 表单<填写>({ 项列表: 创建表单项们(), 初始数据, 元素样式: { rowGap: '0' } });
    显示编辑面板(`${this.标题}：${名称}`, 内容, {
      文本: '保存',
      点击: async () => {
        // 提交 runs the row's 保存; when it doesn't succeed, the panel stays open for another try.
        if (!(await 内容.提交(保存))) return;
        // 等回答时人可能已经关掉它，又打开了另一个。
        if (内容.isConnected) await 关闭模态框();
        成功提示('已保存');
        // Reads all the rows afresh, so the card shows what the service stored rather than what
        // was typed.
        await this.加载(名称);
      },
    });
  }
}
