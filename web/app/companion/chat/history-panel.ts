/*
 * Shows the stored conversations as a panel laid over the chat, where one can be reopened or
 * deleted. 打开 registers an inner navigation node, whose callbacks put the panel on screen and take
 * it down again, and then starts loading the list. Loading, storage and what happens on closing
 * are handed in through 历史环境. Two fields guard the async work: 序号 makes late load results void,
 * and 忙 lets one open or delete run at a time.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 获得网页日志, 记下失败 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts';
import { 创建列表行, 创建卡片, 创建图标按钮, 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 失败反馈 } from '../../shell/native/haptics';
import type { 内部节点句柄, 页面上下文 } from '../../shell/navigation/page-context';
import { 淡入 } from '../actions/pieces';
import { 日期时间文字 } from './messages';
import type { 聊天会话 } from './store';
import { 翻译固定文案, 翻译项目词条 } from './texts';
import { 去掉半个字 } from './typing';
import { 等待三点 } from './wait-dots';

const 历史样式 = css`
  .chat-history {
    position: absolute;
    z-index: var(--层级-吸顶);
    inset: 0;
    display: flex;
    flex-direction: column;
    background: var(--聊天页面背景);
  }
  .chat-history-body {
    display: grid;
    align-content: start;
    justify-items: center;
    gap: var(--间距-4);
    width: 100%;
    max-width: 480px;
    margin: 0 auto;
    padding: var(--间距-2) var(--间距-4) calc(var(--间距-5) + var(--安全区底部));
    overflow-y: auto;
    overscroll-behavior: contain;
  }
  .chat-history-body > p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    text-align: center;
  }
  .chat-history-body > p[data-failed] {
    color: var(--错误颜色);
  }
  .chat-history-body > img {
    width: 140px;
    margin-top: 12vh;
  }
  .chat-history .kit-card {
    width: 100%;
    padding: var(--间距-1) var(--间距-4);
  }
  .chat-history-row {
    display: flex;
    align-items: center;
  }
  .chat-history-row + .chat-history-row {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .chat-history-row .kit-row {
    min-height: 64px;
    font-size: var(--字号-舒展);
  }
  .chat-history-row .kit-row-end svg {
    display: none;
  }
  .chat-history-row .kit-icon-button {
    margin-right: -10px;
    color: var(--次要文字颜色);
  }
`;

/** 存着的标题只有十五个字，英文里段段都像同一句。 */
function 叫什么({ messages, title }: 聊天会话): string {
  // Takes the first user message as the name and falls back to the stored title if there is none.
  // A text of 40 units stays whole; 41 become the first 40 and an ellipsis. The cut counts UTF-16
  // units, so it can land inside an emoji, which is why the end is tidied before the ellipsis goes
  // on.
  const 头一问 = messages.find(({ role }) => role === 'user')?.content ?? title;
  return 头一问.length > 40 ? `${去掉半个字(头一问.slice(0, 40)).trimEnd()}…` : 头一问;
}

type 历史环境 = {
  导航: 页面上下文;
  根: ShadowRoot;
  /** 面板显示时盖住的那一块。 */
  底下: HTMLElement;
  加载(): Promise<聊天会话[]>;
  开着的id(): string | undefined;
  打开(会话: 聊天会话): Promise<void>;
  删除(会话: 聊天会话): Promise<void>;
  关闭后(): void;
};

/** 聊天页的一个内页：最近的三十段对话，可以接着聊，也可以删。 */
export class 聊天历史面板 {
  private readonly 环境: 历史环境;
  private readonly 说明 = 创建元素('p', { role: 'status' });
  private readonly 主体 = 创建元素('div', { className: 'chat-history-body' });
  private readonly 元素: HTMLElement;
  private 节点: 内部节点句柄 | undefined;
  /**
   * Raised by each load and by closing; a load that comes back to a different number throws its
   * result away.
   */
  private 序号 = 0;
  private 忙 = false;

  constructor(环境: 历史环境) {
    this.环境 = 环境;
    const 顶栏 = 创建顶栏({ 标题: 翻译固定文案('历史对话'), 返回: () => this.节点?.返回() });
    this.元素 = 创建元素('section', {
      className: 'chat-history',
      tabIndex: -1,
      children: [
        创建元素('style', { textContent: 历史样式 }),
        创建元素('div', { className: 'chat-header', children: 顶栏 }),
        this.主体,
      ],
    });
  }

  打开(): void {
    // The node doubles as the mark that the panel is open, so a second call while it is open does
    // nothing.
    if (this.节点) return;
    // 回到对话不是离开聊天，不必先保存。
    this.节点 = this.环境.导航.内部节点('聊天历史', {
      激活: () => this.显示(),
      结束: () => this.收起(),
      允许离开: () => true,
    });
    this.节点.进入();
    void this.加载();
  }

  关闭(): void {
    // 收起 also runs here directly; if finishing the node has already run it, the missing node turns
    // this second call into a no-op.
    this.节点?.完成();
    this.收起();
  }

  private 显示(): void {
    if (this.元素.isConnected) return;
    this.环境.根.append(this.元素);
    // The covered part is made inert so that focus and taps cannot reach it behind the panel; 收起
    // has to undo this.
    this.环境.底下.inert = true;
    this.元素.querySelector('button')?.focus({ preventScroll: true });
    淡入(this.元素);
  }

  private 收起(): void {
    if (!this.节点) return;
    // Cleared first, so the rest runs once per opening, and 关闭后 with it.
    this.节点 = undefined;
    this.序号 += 1;
    this.元素.remove();
    this.环境.底下.inert = false;
    this.环境.关闭后();
  }

  private 说(文字: string, 是失败 = false): HTMLElement {
    this.说明.textContent = 文字;
    this.说明.toggleAttribute('data-failed', 是失败);
    return this.说明;
  }

  private async 加载(): Promise<void> {
    this.序号 += 1;
    const { 序号 } = this;
    this.主体.replaceChildren(this.说(翻译项目词条('正在加载历史')), 等待三点());
    const 会话们 = await this.环境.加载().catch(记下失败('加载历史对话失败'));
    // The panel was closed or a newer load began while this one was waiting, so the content now
    // belongs to someone else.
    if (序号 !== this.序号) return;
    // An empty array is truthy and goes to 列出, which has its own empty state. The retry button is
    // for a load that brought no list at all.
    if (会话们) this.列出(会话们);
    else {
      const 重试 = 创建按钮(翻译固定文案('重试'), { 种类: '次要', onclick: () => this.加载() });
      this.主体.replaceChildren(this.说(翻译项目词条('历史加载失败'), true), 重试);
    }
  }

  private 列出(会话们: readonly 聊天会话[]): void {
    if (会话们.length === 0) {
      const 图 = 创建元素('img', { src: 素材地址('绒豆', '记笔记'), alt: '' });
      this.主体.replaceChildren(图, this.说(双语('聊过的话会留在这里', 'Your chats will be kept here')));
      return;
    }
    const 行们 = 会话们.map((会话): 子内容 => {
      const 标题 = 叫什么(会话);
      const 删除名称 = 双语(`删除对话：${标题}`, `Delete chat: ${标题}`);
      return 创建元素('div', {
        className: 'chat-history-row',
        children: [
          创建列表行({
            标题,
            说明: 日期时间文字(会话.updatedAt),
            结尾: 会话._id === this.环境.开着的id() && 双语('正在聊', 'Current'),
            点击: () => this.打开会话(会话),
          }),
          创建图标按钮('trash', 删除名称, { onclick: () => this.删除会话(会话, 会话们) }),
        ],
      });
    });
    this.主体.replaceChildren(this.说(翻译项目词条('历史对话说明')), 创建卡片(行们));
  }

  private async 打开会话(会话: 聊天会话): Promise<void> {
    // The panel closes only after the conversation has really opened; on failure it stays, with
    // the message in the status line.
    if (await this.试着做(() => this.环境.打开(会话), 翻译项目词条('聊天保存失败'))) this.关闭();
  }

  private async 删除会话(会话: 聊天会话, 会话们: readonly 聊天会话[]): Promise<void> {
    if (this.忙) return;
    const 标题 = 双语('删除这段对话？', 'Delete this chat?');
    const 消息 = 双语(`「${叫什么(会话)}」删除后不能恢复。`, `“${叫什么(会话)}” cannot be restored.`);
    // The dialog is awaited before 忙 is set, so 试着做 checks the flag once more when the deletion
    // begins.
    if (!(await 显示应用确认框(this.环境.根, 标题, 消息, 翻译固定文案('删除'), undefined, true))) return;
    this.说(翻译固定文案('删除中…'));
    const 没删成 = 双语('没有删掉，请再试一次', 'It was not deleted. Please try again.');
    if (!(await this.试着做(() => this.环境.删除(会话), 没删成))) return;
    // Redraws from the list the row was built with, without loading again. The filter compares
    // objects, not ids, and the new rows carry the shortened list into the next deletion.
    this.列出(会话们.filter((别的) => 别的 !== 会话));
    // Redrawing removed the button that was pressed, so focus goes to the first button of the
    // panel instead of getting lost.
    this.元素.querySelector('button')?.focus({ preventScroll: true });
  }

  private async 试着做(做: () => Promise<void>, 失败文字: string): Promise<boolean> {
    // A call that comes while another runs is dropped, not queued, and reports false just like a
    // failure, but without a message.
    if (this.忙) return false;
    this.忙 = true;
    try {
      await 做();
      return true;
    } catch (错误) {
      void 获得网页日志().warn('历史对话操作失败', 错误);
      失败反馈();
      this.说(失败文字, true).scrollIntoView({ block: 'nearest' });
      return false;
    } finally {
      this.忙 = false;
    }
  }
}
