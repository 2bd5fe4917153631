/*
 * Builds the AI conversation overview: metrics and trend, a sortable and searchable user table,
 * and the memory lock panel. The main class also swaps in two sub-views, the conversation detail
 * and the log of who viewed which text, and returns from them through one shared callback. A query
 * reloads the three blocks side by side, each with its own loader, and is skipped while a sub-view
 * is open. The page header and the header button have to be updated whenever the visible view
 * changes.
 */
import type { 子内容 } from '../../toolkit/base';
import type { 回答 } from '../../toolkit/contracts/api/contract';
import {
  AI排序字段,
  AI查看记录契约,
  AI每日契约,
  type AI每日汇总,
  AI用户契约,
  type AI用户行,
} from '../../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建可点击表格,
  创建待定提示,
  创建指标卡,
  创建数据表,
  创建数据面板,
  创建横向滚动表,
  创建面板,
  用户格,
  靠右,
} from '../kit/blocks';
import { 创建按天柱图 } from '../kit/chart';
import { 创建按钮, 创建搜索框, 创建条数分页条, 创建用户分页条, 创建选择框, 块, 每页条数 } from '../kit/controls';
import {
  北京日期,
  区间文案,
  完整时间,
  type 日期范围,
  比率文案,
  毫秒文案,
  计数文案,
  请求区间,
  金额文案,
} from '../kit/formats';
import { type 后台嵌入视图, 最新加载, type 读取日期 } from '../kit/view';
import { 对象格 } from '../system/view-log';
import { 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { AI对话详情视图, type AI详情目标, type 页头 } from './detail';
import { 记忆锁遥测面板 } from './lock-telemetry';
import { 子视图切换 } from './sub-view';
import { AI用户分组视图 } from './user-rows';

type 查看记录 = 回答<typeof AI查看记录契约>['items'][number];
type 依赖 = { 读取日期: 读取日期; 设置头部: (头: 页头) => void };

/**
 * Each sort field offered by the contract needs an entry here, because the sort selector looks up
 * its label by field name.
 */
const 排序字段词条 = {
  turns: '聊天轮数',
  inputTokens: '输入 token',
  outputTokens: '输出 token',
  cacheHitRate: '缓存命中率',
  estimatedCostCny: '估算费用',
  turnTimeouts: '整轮超时',
  outputBlocked: '输出被拦截',
  compressAttempts: '压缩次数',
} as const;

const 创建AI指标卡 = (标签键: Parameters<typeof 翻译固定文案>[0], 值: string, ...说明: string[]) =>
  创建指标卡({ 标题: 翻译固定文案(标签键), 值, 说明 });

/**
 * The range is passed in beside the figures because the chart caption must name the days that were
 * requested. With no days in the answer, a notice takes the place of the chart, while the metric
 * cards are still drawn.
 */
function 渲染指标和趋势(汇总: AI每日汇总, 范围: 日期范围): 子内容 {
  const { total: 总 } = 汇总;
  return [
    块(
      'ai-metrics',
      创建AI指标卡('聊天轮数', 计数文案(总.turns), `${翻译固定文案('聊天用户')} ${计数文案(总.activeUsers)}`),
      创建AI指标卡('估算费用', 金额文案(总.estimatedCostCny)),
      创建AI指标卡('缓存命中率', 比率文案(总.cacheHitRate)),
      创建AI指标卡(
        '平均响应',
        毫秒文案(总.avgRequestMs),
        `${翻译固定文案('压缩次数')} ${计数文案(总.compressAttempts)}`,
      ),
      创建AI指标卡(
        '整轮超时',
        计数文案(总.turnTimeouts),
        `${翻译固定文案('输出被拦截')} ${计数文案(总.outputBlocked)}`,
      ),
    ),
    创建数据面板(
      { 标题: 翻译固定文案('平均响应'), 来源: ['biz'], 口径: 区间文案(范围) },
      汇总.days.length > 0
        ? 创建按天柱图(汇总, ({ avgRequestMs }) => avgRequestMs, 毫秒文案)
        : 创建待定提示(翻译固定文案('所选区间没有数据')),
    ),
  ];
}

class AI查看记录视图 implements 后台嵌入视图 {
  private readonly 加载 = new 最新加载();
  private readonly 列表 = 创建面板();
  private readonly 打开记录: (记录: 查看记录) => unknown;
  readonly 根元素: HTMLElement;

  constructor(返回: () => void, 打开记录: (记录: 查看记录) => unknown) {
    this.打开记录 = 打开记录;
    this.根元素 = 块('ds-stack', 块('', 创建按钮(翻译固定文案('返回'), 返回)), this.列表);
  }

  /**
   * The pager calls this method with the chosen page, so opening and paging share one request
   * path; without an argument it starts at page one.
   */
  打开(page = 1): Promise<void> {
    return this.加载.填入(
      this.列表,
      (信号) => 后台调用(AI查看记录契约, { page, size: 每页条数 }, 信号),
      ({ items, total }) => [
        items.length === 0
          ? 创建待定提示(翻译固定文案('还没有查看记录'))
          : 创建可点击表格(
              (['时间', '管理员', '被看用户', '对象'] as const).map((键) => 翻译固定文案(键)),
              items.map((条) => ({
                单元格: [完整时间(条.viewedAt), 条.adminName, 用户格(条.targetNickname, 条.targetUserId), 对象格(条)],
                点击: () => this.打开记录(条),
              })),
            ),
        创建条数分页条({ 总数: total, 行们: items, 页码: page }, (页码) => this.打开(页码)),
      ],
    );
  }

  销毁(): void {
    this.加载.取消();
  }
}

export class AI对话总览视图 {
  /**
   * Remembers whether this page is the active one, so visibility can be worked out again after a
   * sub-view change without the caller repeating it.
   */
  private 激活 = false;
  private 降序 = true;
  private readonly 依赖: 依赖;
  private readonly 总览加载 = new 最新加载();
  /**
   * Kept apart from the overview loader, so sorting, searching or paging users does not involve
   * the metrics request.
   */
  private readonly 用户加载 = new 最新加载();
  private readonly 用户表: AI用户分组视图;
  private readonly 记忆锁视图: 记忆锁遥测面板;
  private readonly 指标区 = 块('ds-stack');
  private readonly 用户区 = 块('ds-stack');
  private readonly 排序选择 = 创建选择框(
    翻译固定文案('排序方式'),
    AI排序字段.options.map((值) => ({ 值, 名称: 翻译固定文案(排序字段词条[值]) })),
    () => this.加载用户(),
  );
  /**
   * The direction is flipped first, since both the label and the request built by the reload read
   * it. The reload passes no page and therefore returns to page one.
   */
  private readonly 方向按钮: HTMLButtonElement = 创建按钮(翻译固定文案('降序'), () => {
    this.降序 = !this.降序;
    this.方向按钮.textContent = 翻译固定文案(this.降序 ? '降序' : '升序');
    return this.加载用户();
  });
  private readonly 搜索输入 = 创建搜索框(翻译固定文案('昵称、用户 ID、手机号'), 翻译固定文案('搜索用户'), () =>
    this.加载用户(),
  );
  private readonly 切换: 子视图切换;
  readonly 头部按钮 = 创建按钮(翻译固定文案('查看记录'), () => this.打开查看记录());
  readonly 根元素: HTMLElement;

  constructor(依赖: 依赖) {
    this.依赖 = 依赖;
    this.记忆锁视图 = new 记忆锁遥测面板(依赖);
    this.用户表 = new AI用户分组视图({
      读取日期: 依赖.读取日期,
      // The date range is read at the moment of the click and copied into the target, so the
      // detail view keeps that range.
      打开详情: (用户, 选中轮次) => this.打开详情目标({ 用户, 选中轮次, ...依赖.读取日期() }),
    });
    const 操作 = [
      this.排序选择,
      this.方向按钮,
      this.搜索输入,
      创建按钮(翻译固定文案('查询'), () => this.加载用户(), { 样式: '主要' }),
    ];
    const 谁聊了 = 创建数据面板({ 标题: 翻译固定文案('谁聊了'), 操作 }, this.用户区);
    this.切换 = new 子视图切换(块('ds-stack', this.指标区, 谁聊了, this.记忆锁视图.根元素));
    this.根元素 = this.切换.根元素;
  }

  /**
   * Called without an argument it keeps the current flag and only recalculates the button, which
   * shows when the page is active and no sub-view covers it.
   */
  设置激活(激活 = this.激活): void {
    this.激活 = 激活;
    this.头部按钮.hidden = !激活 || !this.切换.在主体;
  }

  async 查询(): Promise<void> {
    if (!this.切换.在主体) return;
    this.用户表.重置();
    // Read once, so the request and the chart caption describe the same range.
    const 范围 = this.依赖.读取日期();
    await Promise.all([
      this.总览加载.填入(
        this.指标区,
        (信号) => 后台调用(AI每日契约, 请求区间(范围), 信号),
        (汇总) => 渲染指标和趋势(汇总, 范围),
      ),
      this.加载用户(),
      this.记忆锁视图.加载(),
    ]);
  }

  /**
   * An arrow property rather than a method, because it is handed to the sub-views as a bare
   * callback and must keep its instance.
   */
  readonly 回到总览 = (): void => {
    this.切换.回来();
    this.设置激活();
    this.设置头部('AI 对话观测', '观察 AI 对话的使用情况，了解用户关注的问题与模型表现。');
  };

  取消请求(): void {
    this.总览加载.取消();
    this.用户加载.取消();
    this.记忆锁视图.销毁();
    this.切换.关上();
  }

  /**
   * The date toolbar is hidden for the view log, whose request sends only page and size and takes
   * no range.
   */
  private 设置头部(标题: 'AI 对话观测' | '查看记录', 副标题: Parameters<typeof 翻译固定文案>[0]): void {
    const 面包屑 = `${翻译固定文案('绒豆协议')} / AI`;
    this.依赖.设置头部({
      面包屑,
      标题: 翻译固定文案(标题),
      副标题: 翻译固定文案(副标题),
      显示工具栏: 标题 !== '查看记录',
    });
  }

  private 加载用户(page = 1): Promise<void> {
    const search = this.搜索输入.value.trim();
    const 排序 = {
      sortBy: AI排序字段.catch('turns').parse(this.排序选择.value),
      sortOrder: this.降序 ? 'desc' : 'asc',
    } as const;
    // A blank search is left out of the request entirely: spreading an empty string adds no
    // property.
    const 正文 = { ...请求区间(this.依赖.读取日期()), ...排序, page, size: 每页条数, ...(search && { search }) };
    return this.用户加载.填入(
      this.用户区,
      (信号) => 后台调用(AI用户契约, 正文, 信号),
      ({ items, total }) => [
        items.length === 0 ? 创建待定提示(翻译固定文案('所选区间没有聊天记录')) : this.创建用户表(items),
        创建用户分页条({ 总数: total, 行们: items, 页码: page }, (页码) => this.加载用户(页码)),
      ],
    );
  }

  private 创建用户表(行们: AI用户行[]): HTMLElement {
    const 数字列们 = (['轮数', 'token', '命中率', '费用（元）'] as const).map((键) => 靠右(翻译固定文案(键)));
    const 表 = 创建数据表(['', 双语('用户', 'User'), ...数字列们, 双语('异常', 'Issues'), 翻译固定文案('开关')], []);
    // The table is created with no rows, then its body is swapped for one group per user, so each
    // user's rows stay together.
    表.tBodies[0]?.replaceWith(...行们.map((行) => this.用户表.创建用户分组(行)));
    return 创建横向滚动表(表);
  }

  private 进入子视图(视图: 后台嵌入视图): Promise<void> {
    // The sub-view must be entered first, because the button update reads whether the main body is
    // still showing. The promise is kept and returned so callers can wait for the load.
    const 打开 = this.切换.进入(视图);
    this.设置激活();
    return 打开;
  }

  private 打开详情目标(目标: AI详情目标): Promise<void> {
    return this.进入子视图(new AI对话详情视图(目标, { 返回: this.回到总览, 设置头部: this.依赖.设置头部 }));
  }

  private 打开查看记录(): Promise<void> {
    const 打开 = this.进入子视图(new AI查看记录视图(this.回到总览, (记录) => this.从记录跳转(记录)));
    // The log view never sets a header, so it is done here; the detail view receives the header
    // callback and does it itself.
    this.设置头部('查看记录', '管理员打开过哪个用户的哪一轮或哪个会话的原文，每次打开都会留一条。');
    return 打开;
  }

  /**
   * A record carries no date range, so a window from offset -89 up to today is used, which is 90
   * days counting both ends. Only the key matching the record's kind is added, and that in turn
   * decides which tab the detail view opens on.
   */
  private 从记录跳转({ targetUserId, targetNickname, targetKind, targetId }: 查看记录): Promise<void> {
    return this.打开详情目标({
      用户: { userId: targetUserId, nickname: targetNickname },
      开始: 北京日期(-89),
      结束: 北京日期(),
      ...(targetKind === 'session' && { 选中会话: targetId }),
      ...(targetKind === 'turn' && { 选中轮次: targetId }),
    });
  }
}
