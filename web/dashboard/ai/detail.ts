/*
 * Shows one user's AI conversations in two tabs, turns or sessions, each with a list beside the
 * content of the chosen entry. Opening builds the tab's panels, loads the list, and then loads the
 * entry selected earlier, if there is one. List and entry requests go through separate loaders,
 * and both are cancelled when the view is reopened or destroyed. The server's visibility flag
 * decides in each answer whether text or a placeholder is drawn, and it also updates the switch
 * tag in the user card.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import {
  AI会话列表契约,
  AI会话契约,
  AI单轮契约,
  AI轮次列表契约,
  type AI轮次摘要,
} from '../../toolkit/contracts/api/dashboard-ai';
import { 创建图标 } from '../../toolkit/icons';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建加载占位, 创建待定提示, 创建数据面板, 创建状态标签, 创建说明行, 创建读取失败块 } from '../kit/blocks';
import { 创建分段选择, 创建按钮, 创建搜索框, type 动作, 块, 字, 换内容, 粗体 } from '../kit/controls';
import { 完整时间, type 日期范围, 短时间, 缩短编号, 请求区间 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载 } from '../kit/view';
import { 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { 创建头像, 新的在前, 显示名, 结束方式标签, 轮次用量文案 } from './parts';
import { 会话关系文案, 创建上下文, 创建会话消息, 创建单轮原文, 创建时间线 } from './transcript';

export type 页头 = { 面包屑: string; 标题: string; 副标题: string; 显示工具栏: boolean };

export type AI详情目标 = 日期范围 & {
  用户: { userId: string; nickname: string; phone?: string; experienceImprovementEnabled?: boolean };
  选中轮次?: string | undefined;
  选中会话?: string | undefined;
};
type 依赖 = { 返回: 动作; 设置头部?: (头: 页头) => void };
type 页签 = 'turns' | 'sessions';

const 不给看 = () => 创建待定提示(翻译固定文案('该用户已关闭「数据用于优化体验」，仅显示过程与用量'));
/**
 * Empty text has two readings: a dash means the entry really has no text, while the closed notice
 * means the user's setting hides it.
 */
const 一行原文 = (文字: string, 可看: boolean) =>
  字('ds-line', 文字 || (可看 ? '—' : 翻译固定文案('已关闭，不显示内容')));
/**
 * The id is stored in the data-key attribute because the highlight is later moved by comparing
 * that attribute, without redrawing the list.
 */
const 列表项 = (编号: string, 选中: boolean, 点击: 动作, ...children: 子内容[]) =>
  创建元素('button', {
    className: 'ai-item',
    'data-key': 编号,
    'aria-current': 选中,
    children,
    onclick: () => void 点击(),
  });

/**
 * Touches only the attribute on existing buttons, so the list is not rebuilt when the selection
 * changes. An id that is not in the list simply leaves every button unmarked.
 */
function 标出选中的(列表: HTMLElement, 编号: string): void {
  for (const 项 of 列表.querySelectorAll('button')) 项.setAttribute('aria-current', String(项.dataset.key === 编号));
}

export class AI对话详情视图 implements 后台嵌入视图 {
  private 页签: 页签;
  private 选中轮次: string | undefined;
  private 选中会话: string | undefined;
  private 轮次筛选 = '';
  private readonly 目标: AI详情目标;
  private readonly 依赖: 依赖;
  private readonly 列表加载 = new 最新加载();
  private readonly 选中加载 = new 最新加载();
  private readonly 页签区 = 块('');
  private readonly 开关区 = 块('');
  private readonly 内容区 = 块('');
  private readonly 已记录 = 创建状态标签([创建图标('check', 16), 翻译固定文案('查看原文已记录')], 'info');
  readonly 根元素: HTMLElement;

  constructor(目标: AI详情目标, 依赖: 依赖) {
    this.目标 = 目标;
    this.依赖 = 依赖;
    this.选中轮次 = 目标.选中轮次;
    this.选中会话 = 目标.选中会话;
    // A target naming a session opens on the sessions tab; every other target, including one with
    // a turn or with no selection, opens on turns.
    this.页签 = 目标.选中会话 === undefined ? 'turns' : 'sessions';
    this.已记录.role = 'status';
    this.已记录.hidden = true;
    this.显示开关(目标.用户.experienceImprovementEnabled);
    const 名字 = 显示名(目标.用户);
    const 用户卡 = 块(
      'ds-row ds-end',
      创建头像(名字, true),
      块('', 粗体(名字), 字('ds-sub', 目标.用户.phone)),
      块('ai-divider'),
      this.开关区,
    );
    this.根元素 = 块(
      'ds-stack',
      块('ds-row', 创建按钮(翻译固定文案('返回'), 依赖.返回), this.页签区, this.已记录, 用户卡),
      this.内容区,
    );
  }

  /**
   * Also serves as the redraw after a tab change. Running requests are cancelled first, so an
   * answer for the old tab is no longer awaited while the content area is replaced. The selected
   * turn and session stay in their fields and are restored by the tab that uses them.
   */
  打开(): Promise<void> {
    this.销毁();
    this.已记录.hidden = true;
    const 页签们 = [
      { 值: 'turns', 名称: 翻译固定文案('对话轮次') },
      { 值: 'sessions', 名称: 翻译固定文案('全部会话') },
    ] as const;
    换内容(
      this.页签区,
      创建分段选择(页签们, this.页签, (页签) => this.切换页签(页签)),
    );
    this.设置头部();
    return this.页签 === 'turns' ? this.打开轮次() : this.打开会话();
  }

  销毁(): void {
    this.列表加载.取消();
    this.选中加载.取消();
  }

  切换页签(页签: 页签): void {
    // Choosing the current tab again must not reload it, since each load cancels the running
    // requests and redraws the panels.
    if (页签 === this.页签) return;
    this.页签 = 页签;
    void this.打开();
  }

  private 设置头部(轮?: AI轮次摘要): void {
    // The turn part is added to the breadcrumb only when a summary is at hand; without one the
    // path ends at the user's name.
    const 哪一轮 = 轮 ? [`${完整时间(轮.startedAt).slice(0, 16)} · ${缩短编号(轮.eventGroupId)}`] : [];
    this.依赖.设置头部?.({
      面包屑: [翻译固定文案('绒豆协议'), 'AI', 显示名(this.目标.用户), ...哪一轮].join(' / '),
      标题: 翻译固定文案(this.页签 === 'turns' ? '单轮详情' : '全部会话'),
      副标题: '',
      显示工具栏: false,
    });
  }

  private 显示开关(开着: boolean | undefined): void {
    const 文字 = 双语(
      `数据用于优化体验：${开着 ? '开启' : '已关闭'}`,
      `Data for improving experience: ${开着 ? 'On' : 'Off'}`,
    );
    // An undefined setting is unknown rather than off, so no tag is drawn until an answer brings
    // the flag.
    换内容(this.开关区, 开着 !== undefined && 创建状态标签(文字, 开着 ? 'ok' : 'mute'));
  }

  private 打开轮次(): Promise<void> {
    const { userId } = this.目标.用户;
    const [列表, 原文, 时间线, 上下文, 模型] = [
      块('ai-list', 创建加载占位()),
      块('ds-stack'),
      块(''),
      块('ds-stack'),
      块(''),
    ];
    // The callback does nothing because filtering works on turns already loaded; the real input
    // handler is attached once the list has arrived.
    const 搜索 = 创建搜索框(翻译固定文案('按 requestId 搜索'), 翻译固定文案('按 requestId 搜索'), () => undefined);
    // The filter outlives the panels, so switching tabs and coming back keeps what was typed.
    搜索.value = this.轮次筛选;
    原文.append(创建待定提示(翻译固定文案('从左侧选择一轮对话')));
    换内容(
      this.内容区,
      块(
        'ai-columns',
        创建数据面板({ 标题: 翻译固定文案('对话轮次') }, [搜索, 列表]),
        创建数据面板({ 标题: 翻译固定文案('本轮对话原文') }, 原文),
        块(
          'ds-stack',
          创建数据面板({ 标题: 翻译固定文案('过程时间线') }, 时间线),
          创建数据面板({ 标题: 翻译固定文案('模型看到的上下文'), 操作: 模型 }, 上下文),
        ),
      ),
    );

    // Loads one turn into the middle panel and fills the timeline, context and model areas from
    // the same answer. The returned value becomes the content of the middle panel. The summary is
    // optional because a turn can be opened by id alone.
    const 选择轮次 = (eventGroupId: string, 摘要?: AI轮次摘要): Promise<void> => {
      this.选中轮次 = eventGroupId;
      标出选中的(列表, eventGroupId);
      this.设置头部(摘要);
      this.已记录.hidden = true;
      // The side areas are emptied before the request, otherwise they would still describe the
      // previous turn while the new one loads, or when it is not found.
      for (const 区 of [时间线, 上下文, 模型]) 换内容(区);
      return this.选中加载.填入(
        原文,
        (信号) => 后台调用(AI单轮契约, { userId, eventGroupId }, 信号),
        ({ found, contentVisible, turn }) => {
          if (!found || !turn) return 创建待定提示(翻译固定文案('没有找到这一轮的记录'));
          // The notice that a view was recorded appears only when the text was actually shown.
          this.已记录.hidden = !contentVisible;
          this.显示开关(contentVisible);
          换内容(模型, turn.model && 创建状态标签(turn.model));
          换内容(时间线, 创建时间线(turn));
          换内容(上下文, contentVisible ? 创建上下文(turn) : 不给看());
          return contentVisible ? 创建单轮原文(turn, 显示名(this.目标.用户)) : 不给看();
        },
      );
    };

    return this.列表加载.运行(
      (信号) => 后台调用(AI轮次列表契约, { userId, ...请求区间(this.目标) }, 信号),
      async ({ contentVisible, truncated, turns }) => {
        const 轮次们 = 新的在前(turns);
        const 一项 = (轮: AI轮次摘要) =>
          列表项(
            轮.eventGroupId,
            轮.eventGroupId === this.选中轮次,
            () => 选择轮次(轮.eventGroupId, 轮),
            字('ds-between', 短时间(轮.startedAt), 结束方式标签(轮.endKind)),
            一行原文(轮.userMessagePreview, contentVisible),
            字('ds-sub', 轮次用量文案(轮, 双语('次', 'req')), 轮.hasCompression && ` · ${翻译固定文案('有压缩')}`),
          );
        const 画列表 = () => {
          this.轮次筛选 = 搜索.value.trim();
          // Matching ignores case and accepts any part of the id: typing "AB1" finds "xxab1yy". An
          // empty filter matches every turn.
          const 合的 = 轮次们.filter(({ eventGroupId }) =>
            eventGroupId.toLowerCase().includes(this.轮次筛选.toLowerCase()),
          );
          if (合的.length === 0) return 换内容(列表, 创建待定提示(翻译固定文案('所选区间没有聊天记录')));
          换内容(列表, 合的.map(一项), truncated && 创建说明行(翻译固定文案('只显示最新的一批')));
        };
        搜索.oninput = 画列表;
        画列表();
        this.显示开关(contentVisible);
        // A turn selected earlier wins over the newest one. It may lie outside the loaded list;
        // then the lookup below finds no summary, but the turn is still requested by its id. With
        // no turns and no selection, nothing is requested.
        const 先看的 = this.选中轮次 ?? 轮次们[0]?.eventGroupId;
        if (先看的 !== undefined)
          await 选择轮次(
            先看的,
            轮次们.find(({ eventGroupId }) => eventGroupId === 先看的),
          );
      },
      (错误) =>
        换内容(
          列表,
          创建读取失败块(错误, () => this.打开轮次()),
        ),
    );
  }

  private 打开会话(): Promise<void> {
    const { userId } = this.目标.用户;
    const [列表, 正文] = [
      块('ai-list', 创建加载占位()),
      块('ds-stack', 创建待定提示(翻译固定文案('从左侧选择一个会话'))),
    ];
    换内容(
      this.内容区,
      块(
        'ai-columns two',
        创建数据面板({ 标题: 翻译固定文案('全部会话') }, 列表),
        创建数据面板({ 标题: 翻译固定文案('会话内容') }, 正文),
      ),
    );

    // Unlike a turn, a session fills just one panel, and its hidden state replaces the whole
    // message list.
    const 选择会话 = (sessionId: string): Promise<void> => {
      this.选中会话 = sessionId;
      标出选中的(列表, sessionId);
      this.已记录.hidden = true;
      return this.选中加载.填入(
        正文,
        (信号) => 后台调用(AI会话契约, { userId, sessionId }, 信号),
        ({ found, contentVisible, session }) => {
          if (!found || !session) return 创建待定提示(翻译固定文案('没有找到这个会话'));
          if (!contentVisible) return 不给看();
          this.已记录.hidden = false;
          if (session.messages.length === 0) return 创建待定提示(翻译固定文案('这个会话没有消息'));
          return session.messages.map((消息) => 创建会话消息(消息, 显示名(this.目标.用户)));
        },
      );
    };

    return this.列表加载.运行(
      (信号) => 后台调用(AI会话列表契约, { userId }, 信号),
      async ({ contentVisible, truncated, sessions }) => {
        this.显示开关(contentVisible);
        // Items start unmarked because the selection step further down sets the highlight itself.
        const 各项 = sessions.map((会话) =>
          列表项(
            会话.id,
            false,
            () => 选择会话(会话.id),
            字('ds-between', 短时间(会话.updatedAt), 创建状态标签(`${会话.messageCount} ${双语('条', 'msgs')}`)),
            一行原文(会话.title, contentVisible),
            字('ds-sub', 会话关系文案(会话)),
          ),
        );
        换内容(
          列表,
          各项.length > 0 ? 各项 : 创建待定提示(翻译固定文案('这个用户还没有会话')),
          truncated && 创建说明行(翻译固定文案('只显示最近更新的一批')),
        );
        // Titles count as viewed text here: one non-empty title in the list is enough to show the
        // notice. Choosing a session hides it again until that session's content is visible.
        this.已记录.hidden = !sessions.some(({ title }) => title);
        // No session is opened by default, unlike the turns tab, which falls back to the newest
        // turn.
        if (this.选中会话 !== undefined) await 选择会话(this.选中会话);
      },
      (错误) =>
        换内容(
          列表,
          创建读取失败块(错误, () => this.打开会话()),
        ),
    );
  }
}
