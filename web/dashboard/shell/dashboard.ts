/*
 * Runs the admin dashboard as one custom element: it checks the session, mounts the shell and
 * swaps pages inside one shared result area. The group, the remembered tabs and the open user are
 * the navigation state; 应用导航 resolves them to a page key, refreshes the header and starts a load.
 * Ordinary pages are long-lived views built once and reopened, while most profile pages are
 * functions run afresh on each load.
 */
import { 创建元素, 创建共用样式, 组件基类 } from '../../toolkit/base';
import { 后台会话契约, type 用户行 } from '../../toolkit/contracts/api/dashboard';
import { 环境变量 } from '../../toolkit/contracts/settings';
import { 获得当前语言, 设置当前语言 } from '../../toolkit/language';
import { 监听重试失败请求 } from '../../toolkit/request/api-manager';
import { 获得接口错误提示 } from '../../toolkit/request/failure-texts';
import { 双语 } from '../../toolkit/texts/pair';
import { 全部会话视图 } from '../ai/all-sessions';
import { AI对话详情视图, type 页头 } from '../ai/detail';
import { AI对话总览视图 } from '../ai/overview';
import { AI质量页 } from '../ai/quality';
import { AI样式 } from '../ai/styles';
import { 记忆向量页 } from '../ai/vectors';
import { 新手漏斗页, 漏斗样式 } from '../growth/funnel';
import { 用户来源页 } from '../growth/sources';
import { 创建状态标签 } from '../kit/blocks';
import { 创建按钮, 块, 换内容, 状态行 } from '../kit/controls';
import { 后台日期栏 } from '../kit/date-bar';
import { 错误文案 } from '../kit/formats';
import { 套件样式 } from '../kit/styles';
import { 再读没读出来的, type 后台嵌入视图, 最新加载, 记下没读出来 } from '../kit/view';
import { 公告管理视图 } from '../notices/notices';
import { 公告样式 } from '../notices/styles';
import { 有没存下的公告 } from '../notices/unsaved';
import { 创建总览页, 总览样式 } from '../overview';
import { 埋点事件查询页 } from '../system/events';
import { 创建上报情况页 } from '../system/health';
import { 查看记录页 } from '../system/view-log';
import { 取文字, 后台文案, 翻译固定文案 } from '../texts';
import { 令牌不管用, 去登录页, 后台安静调用, 换了人就重开, 退出后台登录 } from '../token';
import { 创建使用视图组 } from '../usage/pages';
import { 用户每日状态页 } from '../users/daily-state';
import { 用户列表页 } from '../users/list';
import { type 档案页上下文, 用户公告页, 用户时长页, 用户概况页 } from '../users/profile';
import { 用户行为时间线页 } from '../users/timeline';
import { 后台外壳, 外壳样式 } from './frame';
import { 后台导航表, 后台页面表, type 后台页面键, type 导航标签, 档案标签们, type 组键 } from './navigation';

const 全部样式 = 创建共用样式([套件样式, 外壳样式, 总览样式, 漏斗样式, AI样式, 公告样式].join('\n'));

/**
 * Profile pages that draw straight into the result area. `profile-ai` has no entry because 嵌入视图
 * builds a view for it, and `users` here means one person's summary, not the list.
 */
const 档案页们: Partial<Record<后台页面键, (上下文: 档案页上下文) => Promise<void>>> = {
  users: 用户概况页,
  'profile-duration': 用户时长页,
  'profile-timeline': 用户行为时间线页,
  'profile-state': 用户每日状态页,
  'profile-notice': 用户公告页,
};
const 没有工具栏的: 后台页面键[] = ['vector', 'funnel', 'notice'];
const 不选日期的: 后台页面键[] = ['profile-notice', 'profile-state'];

export class 运营后台组件 extends 组件基类 {
  private 组: 组键 = 'overview';
  private 页面: 后台页面键 = 'overview';
  private 当前用户: 用户行 | undefined;
  private 档案标签 = 'summary';
  /**
   * Keyed by group, so coming back to a group reopens its last tab. Profile tabs live in 档案标签
   * instead.
   */
  private readonly 标签记忆 = new Map<组键, string>();

  private readonly 加载 = new 最新加载();
  private readonly 日期栏 = new 后台日期栏(() => this.加载数据());
  private readonly 状态 = new 状态行();
  private readonly 结果区域 = 块('ds-stack results');
  private readonly 返回按钮 = 创建按钮(双语('‹ 返回用户列表', '‹ Back to users'), () => this.选择分组('users'));

  /**
   * Field order matters: the views below take 日期栏.读取日期 while they are constructed, and 外壳 needs
   * the date bar, status line and AI button to exist already.
   */
  private readonly 用户列表 = new 用户列表页(this.日期栏.读取日期, (用户) => this.打开用户(用户));
  private readonly AI视图 = new AI对话总览视图({ 读取日期: this.日期栏.读取日期, 设置头部: (头) => this.设置头部(头) });
  private readonly 向量视图 = new 记忆向量页();
  private 档案AI视图: AI对话详情视图 | undefined;
  /**
   * Leaving a page calls 销毁 and the next visit calls 打开 on the same instance, so a view placed
   * here has to be reopenable.
   */
  private readonly 视图们: Partial<Record<后台页面键, 后台嵌入视图>> = {
    overview: 创建总览页(this.日期栏.读取日期, (组, 标签) => this.跳转到(组, 标签)),
    users: this.用户列表,
    funnel: new 新手漏斗页(),
    source: new 用户来源页(this.日期栏.读取日期),
    ...创建使用视图组(this.日期栏.读取日期, (组, 标签) => this.跳转到(组, 标签)),
    ai: { 根元素: this.AI视图.根元素, 打开: () => this.AI视图.查询(), 销毁: () => this.AI视图.取消请求() },
    'track-quality': new AI质量页(this.日期栏.读取日期),
    'track-sessions': new 全部会话视图(this.日期栏.读取日期),
    vector: this.向量视图,
    notice: new 公告管理视图(),
    'track-events': new 埋点事件查询页(this.日期栏.读取日期),
    'track-health': 创建上报情况页(this.日期栏.读取日期),
    'track-viewlog': new 查看记录页(this.日期栏.读取日期),
  };

  private readonly 外壳 = new 后台外壳({
    选择分组: (键) => this.选择分组(键),
    选择标签: (键) => this.选择标签(键),
    头部操作: this.创建头部操作(),
    主体: [this.日期栏.根元素, this.状态.根元素, this.结果区域],
  });

  static {
    组件基类.注册组件('vorbel-dashboard', 运营后台组件);
  }

  constructor() {
    super();
    this.采用样式(全部样式);
    this.日期栏.插槽.append(this.用户列表.筛选区, this.返回按钮);
  }

  protected override async 当加载时(): Promise<void> {
    const 信号 = this.渲染信号;
    window.addEventListener('storage', 换了人就重开, { signal: 信号 });
    const 会话 = await 后台安静调用(后台会话契约, {});
    // The element may have been removed during the await; mounting the shell and starting requests
    // would then be work for a page that is gone.
    if (信号.aborted || 令牌不管用(会话)) return;
    if (会话.status !== 'success') {
      const children = [
        双语('后台会话检查失败：', 'Admin session check failed: ') + 获得接口错误提示(会话),
        创建按钮(翻译固定文案('重新加载'), () => location.reload()),
      ];
      return this.shadow.append(创建元素('div', { className: 'session-failed', role: 'alert', children }));
    }
    this.shadow.append(this.外壳.根元素);
    this.注册清理(监听重试失败请求(再读没读出来的));
    // 开着过了一夜，亮着的“今天”就是昨天了。
    const 钟 = setInterval(() => this.日期栏.更新高亮(), 60_000);
    this.注册清理(() => clearInterval(钟));
    // 不等它：卸载排在这个函数后面，而取消请求的正是卸载。
    if (有没存下的公告()) return void this.跳转到('ops', 'notice');
    this.更新标题();
    void this.加载数据();
  }

  protected override 当卸载时(): void {
    this.加载.取消();
    this.销毁档案AI视图();
    for (const 视图 of Object.values(this.视图们)) 视图.销毁();
  }

  选择分组(键: 组键): Promise<void> {
    return this.跳转到(键, '');
  }

  选择标签(键: string): Promise<void> {
    if (this.组 === 'users') this.档案标签 = 键;
    else this.标签记忆.set(this.组, 键);
    return this.应用导航();
  }

  /**
   * Drops the open user, which is how the Users group leads back from a profile to the list. An
   * empty 标签键 keeps the remembered tab: ('growth', '') after a visit to `source` opens `source`
   * again.
   */
  跳转到(组: 组键, 标签键: string): Promise<void> {
    this.组 = 组;
    this.当前用户 = undefined;
    if (标签键) this.标签记忆.set(组, 标签键);
    return this.应用导航();
  }

  /**
   * Expects 组 to be `users` already; in another group 选择标签 would store `summary` in 标签记忆 and leave
   * 档案标签 unchanged.
   */
  private 打开用户(用户: 用户行): Promise<void> {
    this.当前用户 = 用户;
    return this.选择标签('summary');
  }

  private 当前分组() {
    return 后台导航表.find(({ 键 }) => 键 === this.组) ?? 后台导航表[0];
  }

  private 当前标签组(): readonly 导航标签[] {
    return this.当前用户 ? 档案标签们 : this.当前分组().标签;
  }

  /**
   * An unknown or unset key falls back to the first tab; groups without tabs give undefined.
   */
  private 当前标签(): 导航标签 | undefined {
    const 记着的 = this.组 === 'users' ? this.档案标签 : this.标签记忆.get(this.组);
    return this.当前标签组().find(({ 键 }) => 键 === 记着的) ?? this.当前标签组()[0];
  }

  /**
   * For example, `growth` with nothing remembered gives `funnel`, an open user on `state` gives
   * `profile-state`, and `users` with nobody open has no tab and gives `users`.
   */
  private 解析页面(): 后台页面键 {
    return this.当前标签()?.页面 ?? (this.组 === 'users' ? 'users' : 'overview');
  }

  private 应用导航(): Promise<void> {
    // 全补在别的页面上也接着跑。
    if (this.页面 === 'vector') this.向量视图.离开页面();
    else this.视图们[this.页面]?.销毁();
    // Must follow the lines above, which still need the old page key.
    this.页面 = this.解析页面();
    if (this.页面 === 'ai') this.AI视图.回到总览();
    this.更新标题();
    const 加载 = this.加载数据();
    // 更新标题 has just replaced the tab buttons, so focus is put back now, without waiting for the
    // data.
    this.外壳.接住焦点();
    return 加载;
  }

  private 销毁档案AI视图(): void {
    this.档案AI视图?.销毁();
    this.档案AI视图 = undefined;
  }

  private 更新标题(): void {
    const { 页面, 当前用户: 用户 } = this;
    const 标签 = this.当前标签();
    this.AI视图.设置激活(页面 === 'ai');
    this.外壳.更新导航(this.组, this.当前标签组(), 标签?.键 ?? '', 用户?.timeZone);
    this.用户列表.筛选区.hidden = 页面 !== 'users' || 用户 !== undefined;
    this.返回按钮.hidden = !用户;
    // The AI view sends its own header through the 设置头部 callback.
    if (页面 === 'ai') return;
    const [, 副标题] = 后台页面表[页面];
    const 页名 = 标签 ? 取文字(标签.名称) : 后台文案(页面 === 'users' ? '用户页面标题' : '总览页面标题');
    this.设置头部({
      面包屑: `${翻译固定文案('绒豆协议')} / ${取文字(this.当前分组().名称)}`,
      标题: 用户 ? 用户.nickname || 用户.id : 页名,
      副标题: 用户 ? 后台文案('用户详情标题', 用户.id, 用户.phone || '—') : 副标题 ? 取文字(副标题) : '',
      显示工具栏: !没有工具栏的.includes(页面),
    });
    // Has to come after 设置头部, which turns the date choice back on.
    this.日期栏.设置日期隐藏(不选日期的.includes(页面));
  }

  private 设置头部({ 面包屑, 标题, 副标题, 显示工具栏 }: 页头): void {
    this.外壳.面包屑.textContent = 面包屑;
    this.外壳.标题.textContent = 标题;
    this.外壳.副标题.textContent = 副标题;
    this.日期栏.设置隐藏(!显示工具栏);
    this.日期栏.设置日期隐藏(false);
  }

  /**
   * The user test comes first because the key `users` would otherwise return the list while a
   * profile is open. Undefined with a user open means a function in 档案页们 draws the page.
   */
  private 嵌入视图(): 后台嵌入视图 | undefined {
    const 用户 = this.当前用户;
    if (!用户) return this.视图们[this.页面];
    if (this.页面 !== 'profile-ai') return undefined;
    // 页头留给这位用户，日期栏也还用得上。
    this.档案AI视图 = new AI对话详情视图(
      { 用户: { userId: 用户.id, nickname: 用户.nickname, phone: 用户.phone }, ...this.日期栏.读取日期() },
      { 返回: () => this.选择标签('summary') },
    );
    return this.档案AI视图;
  }

  private async 加载数据(): Promise<void> {
    const { 信号, 仍有效 } = this.加载.开始();
    const { 状态, 结果区域, 当前用户: 用户 } = this;
    this.销毁档案AI视图();
    const 视图 = this.嵌入视图();
    // Reloading the same view keeps its DOM in place. Function pages have no root, and firstChild
    // is a node or null, so for them the content is replaced each time.
    if (结果区域.firstChild !== 视图?.根元素) 换内容(结果区域, 视图?.根元素);
    状态.说(视图 ? '' : 后台文案('正在读取'));
    try {
      if (视图) await 视图.打开();
      else if (用户) await 档案页们[this.页面]?.({ 用户, 日期: this.日期栏.读取日期(), 信号, 仍有效, 状态, 结果区域 });
    } catch (错误) {
      // A late failure of a superseded load must not write over the status of the page now
      // showing.
      if (!仍有效()) return;
      记下没读出来(this.加载, () => this.加载数据());
      状态.说(错误文案(错误), true);
    }
  }

  private 创建头部操作(): HTMLElement[] {
    const 目标语言 = 获得当前语言() === 'zh-CN' ? 'en-US' : 'zh-CN';
    const 是生产 = 环境变量.NODE_ENV === 'production';
    const 语言名 = 创建元素('span', {
      lang: 目标语言,
      children: 目标语言 === 'en-US' ? 'English' : 后台文案('切换到中文'),
    });
    return [
      this.AI视图.头部按钮,
      创建状态标签(后台文案(是生产 ? '生产环境' : '开发环境'), 是生产 ? 'on' : 'warn'),
      创建按钮(语言名, () => 设置当前语言(目标语言), { 名称: 翻译固定文案('切换语言') }),
      创建按钮(翻译固定文案('退出登录'), () => 退出后台登录().then(去登录页)),
    ];
  }
}
