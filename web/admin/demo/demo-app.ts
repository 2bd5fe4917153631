/*
 * Assembles the showroom of components: a header with the theme and language boxes, and below it
 * seven tabs. On load it creates the contents of every tab, most of them as titled cards around
 * sections built elsewhere, hands them to the tab component and then attaches the whole page. The
 * two boxes keep no setting of their own; they pass the choice to the theme manager and the
 * language functions, which the rest of the page shares.
 */
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';
import { 普通下拉框 } from '../../toolkit/form/select';
import { 获得当前语言, 解析语言, 设置当前语言 } from '../../toolkit/language';
import { type 主题, 主题管理器 } from '../../toolkit/page/theme-manager';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建常用按钮, 创建状态与加载 } from './base-section';
import { 能力演示组件 } from './capability-demo';
import { 扩展组件展示 } from './extended-showcase';
import { 创建强类型表单 } from './form-section';
import { 创建竖排 } from './layout';
import { 创建浮层演示 } from './overlay-section';
import { 用户管理演示 } from './user-admin-demo';

/**
 * Wide screens stop at 1180px, and narrower ones keep 16px free on each side: a 390px screen gives
 * a column of 358px. The safe-area variables are added to the padding so that content stays clear
 * of a phone's notch and home bar.
 */
const 主栏样式: 样式 = {
  boxSizing: 'border-box',
  width: 'min(1180px, calc(100% - 32px))',
  margin: '0 auto',
  padding: 'calc(var(--间距-5) + var(--安全区顶部)) 0 calc(var(--间距-6) + var(--安全区底部))',
};
/**
 * Wrapping lets the two boxes drop below the title when a narrow screen cannot hold both in one
 * row.
 */
const 页头样式: 样式 = {
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'flex-end',
  justifyContent: 'space-between',
  gap: 'var(--间距-4)',
  marginBottom: 'var(--间距-5)',
};
const 标题样式: 样式 = { margin: '0', fontSize: '26px', lineHeight: 'var(--行高-紧凑)' };

/** 组件库的陈列室：每个组件都是活的，用之前先在这里试一试。 */
export class 演示应用 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-demo-app', 演示应用);
  }

  /**
   * Takes any number of parts, so a tab with one card and a tab with several are spaced alike.
   */
  创建标签内容(...各部分: HTMLElement[]): HTMLElement {
    return 创建竖排(各部分, 'var(--间距-5)');
  }

  创建案例卡(标题: string, 内容: HTMLElement): 卡片组件 {
    return new 卡片组件({ 标题, 内容 });
  }

  创建按钮区(): HTMLElement {
    return this.创建案例卡(双语('按钮', 'Buttons'), 创建常用按钮());
  }

  创建状态区(): HTMLElement {
    return this.创建案例卡(双语('状态与加载', 'States and loading'), 创建状态与加载());
  }

  创建表单区(): HTMLElement {
    return this.创建案例卡(双语('强类型表单', 'A typed form'), 创建强类型表单());
  }

  创建浮层区(): HTMLElement {
    return this.创建案例卡(双语('浮层与反馈', 'Layers and feedback'), 创建浮层演示());
  }

  创建业务区(): HTMLElement {
    return this.创建案例卡(双语('用户管理业务示例', 'Managing users'), new 用户管理演示());
  }

  protected override 当加载时(): void {
    const 标签页们 = new 横向tab组件({ 路由键: 'tab' });
    // 发布的页面里没有它。
    const 请求之路 = customElements.get('tovk-request-road-demo');
    // The parameter type is taken from the constructor, so a misspelt group name is caught when
    // types are checked.
    const 能力 = (分组: ConstructorParameters<typeof 能力演示组件>[0]) => new 能力演示组件(分组);
    // The second entry stays the same in both languages while the label is translated, so it is
    // the one to identify a tab by. In the data tab, customElements.get gives undefined for an
    // element that is not registered, and an empty list is spread in its place.
    const 各页: [标签: string, 标识: string, 内容: HTMLElement[]][] = [
      [双语('基础组件', 'Basics'), 'base', [this.创建按钮区(), this.创建状态区()]],
      [双语('表单组件', 'Forms'), 'form', [this.创建表单区()]],
      [双语('扩展组件', 'More'), 'extended', [new 扩展组件展示()]],
      [双语('数据与通信', 'Data'), 'data', [能力({ 分组: '数据与通信' }), ...(请求之路 ? [new 请求之路()] : [])]],
      [双语('浮层反馈', 'Overlays'), 'overlay', [this.创建浮层区(), 能力({ 分组: '浮层反馈' })]],
      [双语('业务示例', 'Business'), 'business', [this.创建业务区(), 能力({ 分组: '业务扩展' })]],
      [双语('跨端能力', 'Devices'), 'cross-platform', [能力({ 分组: '跨端能力' })]],
    ];
    // By now the contents exist already, made while the table above was written out; this loop
    // only wraps each list in a column and adds it, in the order of the tabs.
    for (const [标签, 标识, 内容] of 各页) 标签页们.添加标签页({ 标签, 标识 }, this.创建标签内容(...内容));
    this.shadow.append(创建元素('main', { style: 主栏样式, children: [this.创建页头(), 标签页们] }));
  }

  /**
   * Passes 渲染信号 on to the theme box alone, because that one listens to an object outside this
   * page.
   */
  private 创建页头(): HTMLElement {
    return 创建元素('header', {
      style: 页头样式,
      children: [
        创建元素('div', {
          children: [
            创建元素('h1', { style: 标题样式, children: 双语('可运行的组件示例', 'Components you can try') }),
            创建元素('p', {
              style: { margin: 'var(--间距-1) 0 0', color: 'var(--次要文字颜色)' },
              children: 双语('每个交互案例都由自动化测试约束。', 'Automated tests hold every interaction to its word.'),
            }),
          ],
        }),
        创建元素('div', {
          style: { display: 'flex', gap: 'var(--间距-2)' },
          children: [创建主题选择(this.渲染信号), 创建语言选择()],
        }),
      ],
    });
  }
}

/**
 * Shared by both boxes so that they have the same height and width in the header.
 */
const 选择框外观 = { 元素样式: { height: 'var(--控件高度-紧凑)' }, 宿主样式: { width: '124px' } };

/**
 * Keeps the box and the theme manager in step both ways: a choice goes to the manager, and a
 * change there, from wherever it comes, is written back to the box. The manager outlives this
 * page, so its listener hangs on the signal; without it, each visit would leave one more listener
 * holding an old box.
 */
function 创建主题选择(signal: AbortSignal): HTMLElement {
  const 选择框 = new 普通下拉框({
    ...选择框外观,
    可访问名称: 双语('主题', 'Theme'),
    值: 主题管理器.当前主题,
    选项列表: [
      { 值: '系统', 文本: 双语('跟随系统', 'System') },
      { 值: '亮色', 文本: 双语('亮色', 'Light') },
      { 值: '暗色', 文本: 双语('暗色', 'Dark') },
    ],
  });
  // The cast holds because the three options above are the values the box offers.
  选择框.addEventListener('变化', () => 主题管理器.设置本机主题(选择框.获得值() as 主题));
  // 服务里存的主题可能比页面晚到。
  主题管理器.addEventListener('变化', () => 选择框.设置值(主题管理器.当前主题), { signal });
  return 选择框;
}

/**
 * The name and the options are not translated: each language is written in itself, so readers find
 * their own even when the page is in one they cannot read.
 */
function 创建语言选择(): HTMLElement {
  const 选择框 = new 普通下拉框({
    ...选择框外观,
    可访问名称: '语言 / Language',
    值: 获得当前语言(),
    选项列表: [
      { 值: 'zh-CN', 文本: '简体中文' },
      { 值: 'en-US', 文本: 'English' },
    ],
  });
  // The box gives back a plain string, which 解析语言 turns into a language before it is set.
  选择框.addEventListener('变化', () => 设置当前语言(解析语言(选择框.获得值())));
  return 选择框;
}
