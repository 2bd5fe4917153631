/*
 * Lets an administrator write and run SQL in several tabs. The tab list and the active index are
 * the state; 更新UI rebuilds the header buttons from them and puts the active tab's elements into
 * the one shared panel. Contents and last good results are kept in maps under the tab's id,
 * because indexes shift when a tab is closed. A query started in one tab therefore finds its own
 * place even after the user has moved on.
 */
import { css, 创建元素, 应用样式, 组件基类 } from '../../toolkit/base';
import { 文本按钮 } from '../../toolkit/buttons';
import { 创建图标 } from '../../toolkit/icons';
import { 安静地执行, type 查询结果 } from './database';
import { 创建选项卡内容, 显示查询结果, 显示结果, type 选项卡内容 } from './query-tab';

type 选项卡 = { id: string; 标题: string };

const 控制台样式 = css`
  .头部 {
    display: flex;
    align-items: center;
    gap: var(--间距-2);
    flex: none;
    overflow-x: auto;
    border-bottom: 1px solid var(--边框颜色);
  }
  .选项卡行 {
    display: flex;
  }
  .选项卡 {
    display: flex;
    align-items: center;
    flex: none;
    border-bottom: 2px solid transparent;
  }
  .选项卡.当前 {
    border-color: var(--tab-指示条);
  }
  [role="tab"] {
    min-height: 40px;
    padding: 0 var(--间距-1) 0 var(--间距-3);
    border: 0;
    border-radius: var(--圆角-小);
    background: transparent;
    color: var(--tab-未激活文字);
    font: inherit;
    font-weight: 600;
    white-space: nowrap;
    cursor: pointer;
  }
  .当前 [role="tab"] {
    color: var(--主色调);
  }
  [role="tabpanel"] {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    align-content: start;
    justify-items: start;
    gap: var(--间距-3);
    flex: 1;
    min-height: 0;
    padding: var(--间距-3) 4px;
    overflow-y: auto;
  }
  [role="tabpanel"] > div {
    width: 100%;
  }
  textarea:focus-visible {
    border-color: var(--主色调) !important;
    box-shadow: var(--聚焦环);
  }
`;

/** 运行管理员自己写的语句；每个选项卡有自己的语句和结果。 */
export class 查询控制台组件 extends 组件基类 {
  private readonly 选项卡列表: 选项卡[] = [];
  /**
   * Index into 选项卡列表; 删除选项卡 clamps it after a removal, and the list never becomes empty.
   */
  private 当前选项卡索引 = 0;
  private readonly 选项卡内容映射 = new Map<string, 选项卡内容>();
  /** 各选项卡最近一次的成功结果；之后又失败了，就不再有。 */
  private readonly 选项卡结果映射 = new Map<string, 查询结果>();
  /**
   * Rebuilt with the header, in the order of 选项卡列表, so an index fits both; don't hold on to a
   * button across a redraw.
   */
  private 选项卡按钮们: HTMLButtonElement[] = [];
  private readonly 选项卡行 = 创建元素('div', { className: '选项卡行' });
  /** 标签页列表里只许有标签页，而每个旁边还有关闭按钮，所以由它来认领。 */
  private readonly 选项卡归属 = 创建元素('div', { role: 'tablist', ariaLabel: 'SQL 查询选项卡' });
  private readonly 内容区 = 创建元素('div', { role: 'tabpanel' });
  private readonly 添加按钮 = new 文本按钮({
    图标: 创建图标('plus'),
    标题: '添加查询选项卡',
    ariaLabel: '添加查询选项卡',
    自动加载: false,
    点击处理函数: () => this.添加选项卡(),
  });

  static {
    组件基类.注册组件('tovk-admin-sqlite-execute-query', 查询控制台组件);
  }

  constructor() {
    super();
    this.添加默认选项卡();
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'flex', flexDirection: 'column', width: '100%', height: '100%' });
    this.shadow.append(
      创建元素('style', { textContent: 控制台样式 }),
      this.选项卡归属,
      创建元素('div', { className: '头部', children: [this.选项卡行, this.添加按钮] }),
      this.内容区,
    );
    this.更新UI();
  }

  /**
   * Only extends the list; callers redraw. The constructor needs it that way, since nothing is
   * drawn before loading.
   */
  添加默认选项卡(): void {
    this.选项卡列表.push({ id: this.生成选项卡Id(), 标题: `查询${this.选项卡列表.length + 1}` });
  }

  生成选项卡Id(): string {
    return `tab-${Date.now()}-${Math.random().toString(36).slice(2, 11)}`;
  }

  更新UI(): void {
    this.更新选项卡头部();
    this.更新选项卡内容();
  }

  更新选项卡头部(): void {
    this.选项卡按钮们 = this.选项卡列表.map((选项卡, 索引) => this.创建选项卡按钮(选项卡, 索引));
    this.选项卡归属.setAttribute('aria-owns', this.选项卡按钮们.map(({ id }) => id).join(' '));
    this.选项卡行.replaceChildren(
      ...this.选项卡按钮们.map((按钮, 索引) =>
        创建元素('div', {
          className: 索引 === this.当前选项卡索引 ? '选项卡 当前' : '选项卡',
          children: [按钮, this.创建关闭按钮(索引)],
        }),
      ),
    );
  }

  更新选项卡内容(): void {
    const 当前 = this.选项卡列表[this.当前选项卡索引];
    if (!当前) return;
    const 内容 = this.获取或创建选项卡内容(当前.id);
    this.内容区.id = `${当前.id}-panel`;
    this.内容区.setAttribute('aria-labelledby', `${当前.id}-tab`);
    this.内容区.replaceChildren(内容.sql输入, 内容.执行按钮, 内容.结果容器);
    const 结果 = this.选项卡结果映射.get(当前.id);
    // The table is built anew from the stored result; a message from a failed or empty query needs
    // no such step, as it still sits in the kept 结果容器.
    if (结果) 显示查询结果(内容, 结果);
  }

  /**
   * The closure holds the id and not the index, so the button keeps running the right tab after
   * others are closed.
   */
  获取或创建选项卡内容(id: string): 选项卡内容 {
    const 内容 = this.选项卡内容映射.get(id) ?? 创建选项卡内容(() => this.查询(id));
    this.选项卡内容映射.set(id, 内容);
    return 内容;
  }

  切换选项卡(索引: number): void {
    if (!this.选项卡列表[索引]) return;
    this.当前选项卡索引 = 索引;
    this.更新UI();
  }

  /**
   * The arrows wrap around: with three tabs, left from 0 gives (0 - 1 + 3) % 3 = 2 and right from
   * 2 gives 0. Other keys find no target and keep their usual effect.
   */
  处理选项卡键盘(事件: KeyboardEvent, 索引: number): void {
    const 数量 = this.选项卡列表.length;
    const 目标 = {
      Home: 0,
      End: 数量 - 1,
      ArrowLeft: (索引 - 1 + 数量) % 数量,
      ArrowRight: (索引 + 1) % 数量,
    }[事件.key];
    if (目标 === undefined) return;
    事件.preventDefault();
    this.切换并聚焦(目标);
  }

  添加选项卡(): void {
    this.添加默认选项卡();
    this.切换选项卡(this.选项卡列表.length - 1);
    this.选项卡按钮们[this.当前选项卡索引]?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }

  删除选项卡(索引: number): void {
    const 选项卡 = this.选项卡列表[索引];
    if (!选项卡 || this.选项卡列表.length === 1) return;
    this.选项卡列表.splice(索引, 1);
    this.选项卡内容映射.delete(选项卡.id);
    this.选项卡结果映射.delete(选项卡.id);
    // Closing the rightmost of three tabs while it is active gives min(2, 1) = 1.
    this.当前选项卡索引 = Math.min(this.当前选项卡索引, this.选项卡列表.length - 1);
    this.更新UI();
    this.选项卡按钮们[this.当前选项卡索引]?.focus();
  }

  /** 结果回到运行它的那个选项卡，不管那时显示着哪一个。 */
  async 查询(id: string): Promise<void> {
    const 内容 = this.选项卡内容映射.get(id);
    if (!内容) return;
    const sql = 内容.sql输入.value.trim();
    if (!sql) {
      // Dropping the old result keeps a later tab switch from drawing it over this message.
      this.选项卡结果映射.delete(id);
      return 显示结果(内容, '请输入SQL语句');
    }
    try {
      const 结果 = await 安静地执行({ sql, parameters: [] });
      // The tab may have been closed meanwhile; without the check its result would stay in the map
      // for good.
      if (this.选项卡内容映射.has(id)) this.选项卡结果映射.set(id, 结果);
      显示查询结果(内容, 结果);
    } catch (错误) {
      console.error('查询失败:', 错误);
      this.选项卡结果映射.delete(id);
      显示结果(内容, '查询失败', 错误 instanceof Error ? 错误.message : undefined);
    }
  }

  /** 切换会重建整行按钮，原来有焦点的那个不在了。 */
  private 切换并聚焦(索引: number): void {
    this.切换选项卡(索引);
    this.选项卡按钮们[索引]?.focus();
  }

  /**
   * Only the active tab can be reached with the Tab key; the arrow keys lead to the others.
   */
  private 创建选项卡按钮({ id, 标题 }: 选项卡, 索引: number): HTMLButtonElement {
    const 当前 = 索引 === this.当前选项卡索引;
    return 创建元素('button', {
      id: `${id}-tab`,
      role: 'tab',
      tabIndex: 当前 ? 0 : -1,
      'aria-selected': String(当前),
      'aria-controls': `${id}-panel`,
      onclick: () => this.切换并聚焦(索引),
      onkeydown: (事件: KeyboardEvent) => this.处理选项卡键盘(事件, 索引),
      children: 标题,
    });
  }

  private 创建关闭按钮(索引: number): 文本按钮 {
    const 名称 = `关闭${this.选项卡列表[索引]?.标题}`;
    return new 文本按钮({
      图标: 创建图标('close', 14),
      标题: 名称,
      ariaLabel: 名称,
      尺寸: '紧凑',
      自动加载: false,
      点击处理函数: () => this.删除选项卡(索引),
    });
  }
}
