/*
 * Shows the journey as a sequence of stages: record a starting point, wait at an invitation, fill
 * in a check-in, confirm it, then share it or keep it private. 阶段 and 节点 decide what 画 builds;
 * 进入阶段 adds a navigation step, whose activation comes back through 恢复阶段. Edits go through 改 into
 * 草稿 and the draft box, and 保存 validates them before 存放 sends them. Lists from the first load or a
 * background refresh arrive through 采用. Buttons run one action at a time, and a redraw cancels the
 * follow-up of a running one.
 */
import * as z from 'zod';
import { 创建元素, 块, type 子内容, 组件基类 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import {
  存着的内容模式,
  感受最多字数,
  type 旅程内容,
  旅程内容模式,
  type 旅程列表,
  type 旅程节点,
  旅程节点们,
  type 旅程记录,
  标题最多字数,
} from '../../../toolkit/contracts/api/journey';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import { 第几天文案 } from '../../protocol/preview/texts';
import { 创建卡片, 创建按钮, 创建顶栏, type 按钮选项 } from '../../shell/kit/controls';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 焦点保管 } from '../../shell/kit/focus-keeper';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 创建分段 } from '../../shell/kit/segments';
import { 提示离开后没成 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 成功反馈, 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import type { 内部节点种类 } from '../../shell/navigation/page-kinds';
import { 获得路由影子 } from '../../shell/navigation/router';
import { 草稿箱 } from '../../shell/session/drafts';
import { 翻译固定文案 } from '../texts';
import { 创建勾选, 创建引用与精力条, 创建感受输入框, 创建旅程图标, 创建结尾卡, 创建阶段头, 小标题 } from './blocks';
import { 取候选句, type 方向, 方向们, 节点文案, 说 } from './copy';
import { 旅程错误文字 } from './errors';
import { 旅程照片字段 } from './photo-field';
import { 取记录, 计算到期旅程节点, 起点以来天数, 默认旅程内容 } from './rules';
import { 旅程存放, 读列表 } from './saving';
import { 旅程分享卡 } from './share-card';
import { 旅程样式 } from './style';
import { 挑一版 } from './version-choice';

const 阶段节点 = {
  起点: '回访起点',
  邀请: '回访邀请',
  今天: '回访填写',
  确认: '回访确认',
  分享: '回访分享',
  私留: '回访私留',
} as const satisfies Record<string, 内部节点种类>;
type 旅程阶段 = keyof typeof 阶段节点;
/** 一步的正文，和底下的按钮。 */
type 画面 = [正文: 子内容, 按钮们?: 子内容];
/** 动作可以答下一步；人先去了别处，动作照样做完，下一步就不走了。 */
type 动作 = () => Promise<(() => void) | undefined> | (() => void);

/** 写到一半的，感受可以还空着。 */
const 没存的模式 = z.object({ 节点: z.literal(旅程节点们), 内容: 存着的内容模式 });

const 页名 = () => 翻译固定文案('我的小小变化');

/** 记下一个起点，第 7、14、21 天回来看看。 */
export class 旅程页 extends 组件基类 {
  private readonly 导航: 页面上下文;
  private readonly 内容 = 块('journey-content', null);
  private readonly 状态 = 创建元素('p', { role: 'status', className: 'error' });
  private 节点: 旅程节点 = 0;
  private 阶段: 旅程阶段 = '起点';
  private 草稿 = 默认旅程内容();
  /**
   * Holds the action itself, not a flag, so a button can tell whether its own run is still the
   * current one.
   */
  private 正在做: 动作 | null = null;
  /** 改过、还没存上的那一站：退出来再打开，写的和照片都还在。 */
  private 写着的: { 节点: 旅程节点 } | null = null;
  private 读过 = false;
  private readonly 焦点 = new 焦点保管(this.shadow);
  private 已确认 = false;
  /**
   * A photo change touches no field of the draft, but the empty change still marks the milestone
   * as being written.
   */
  private readonly 照片 = new 旅程照片字段(() => this.改({}));
  /**
   * A save can outlive the page, so the choice moves to the router's shadow root once this page is
   * disconnected; the last argument tells the sheet whether the page, and with it the draft on
   * screen, is still there.
   */
  private readonly 存放 = new 旅程存放(this.照片, (别处的, 我的) =>
    挑一版(this.isConnected ? this.shadow : 获得路由影子(), 别处的, 我的, () => this.isConnected),
  );
  private 分享: 旅程分享卡 | null = null;

  static {
    组件基类.注册组件('vorbel-journey', 旅程页);
  }

  constructor(导航: 页面上下文) {
    super();
    this.导航 = 导航;
  }

  protected override async 当加载时(): Promise<void> {
    this.shadow.append(
      创建页面通用样式(),
      创建元素('style', { textContent: 旅程样式 }),
      创建元素('main', {
        className: 'journey',
        children: [创建顶栏({ 标题: 页名(), 返回: () => this.导航.返回() }), this.内容, this.状态],
      }),
    );
    if (!有远端服务) return this.没有服务();
    this.注册清理(this.导航.恢复内容(() => this.读过 && this.回到开头()));
    void this.加载();
  }

  /** 正在写的不动：存的时候，版本会说出别处改过没有。 */
  async 后台刷新(): Promise<void> {
    if (!有远端服务 || this.正在做 || (this.读过 && !this.没在写())) return;
    const 列表 = await 读列表();
    // Checked again because the person may have begun writing or pressed a button during the
    // request.
    if (!this.isConnected || this.正在做 || (this.读过 && !this.没在写())) return;
    this.采用(列表);
  }

  protected override 当卸载时(): void {
    this.照片.清理();
    this.分享?.关闭();
    this.存放.收尾();
  }

  private 没有服务(): void {
    const 话 = 双语('这个版本里还用不了小小变化', 'My little shift is not available in this version');
    const 回去 = 创建按钮(翻译固定文案('返回'), { 通栏: true, onclick: () => this.导航.返回() });
    this.内容.replaceChildren(创建结尾卡('思考', [创建元素('p', { children: 话 }), 回去]));
  }

  private async 加载(): Promise<void> {
    this.状态.textContent = '';
    const 等待 = 创建加载中视图(双语('正在打开你的小章节', 'Opening your little chapter'), undefined, true);
    this.内容.replaceChildren(等待);
    try {
      const 列表 = await 读列表();
      // A background refresh may have filled the page first, in which case this answer is dropped.
      if (this.isConnected && !this.读过) this.采用(列表);
    } catch (错误) {
      if (!this.读过) this.内容.replaceChildren(创建加载失败视图(错误, () => this.加载(), true));
    }
  }

  private get 列表(): 旅程列表 {
    return this.存放.列表;
  }

  /**
   * Stages other than the invitation and an empty starting form count as writing, which keeps a
   * background refresh from replacing them.
   */
  private 没在写(): boolean {
    return this.阶段 === '邀请' || (this.阶段 === '起点' && !this.草稿.words && !this.照片.有照片());
  }

  private 采用(列表: 旅程列表): void {
    // Entries and the day count decide whether to redraw; the server time is left out because it
    // may differ between reads without changing the screen.
    const 写成 = (一份: 旅程列表) => JSON.stringify([一份.entries, 起点以来天数(一份)]);
    const 一样 = this.读过 && 写成(列表) === 写成(this.列表);
    const 刚有起点 = !取记录(this.列表, 0) && 取记录(列表, 0);
    this.存放.列表 = 列表;
    if (一样) return;
    // Cleared so that 去写 lays out the record and photo again rather than keeping a draft based on
    // the old list.
    this.写着的 = null;
    const 头一次 = !this.读过;
    this.读过 = true;
    if (头一次) return this.接着写();
    if (刚有起点) return this.回到开头();
    this.画();
    this.焦点.还给();
  }

  /** 照着这些记录、在这一天写的：哪样变了，写了一半的就不再拿出来。 */
  private get 没存的(): 草稿箱<z.infer<typeof 没存的模式>> {
    // On day 3 with entries at versions 2 and 1 this is [3, 2, 1]; a new day or a further save
    // changes it.
    const 写在 = [起点以来天数(this.列表), ...this.列表.entries.map(({ version }) => version)];
    return new 草稿箱('journey', 没存的模式, 写在);
  }

  /** 写到一半离开了，或者拍照的工夫页面被收走了：回到写着的那一步。照片只能再拍。 */
  private 接着写(): void {
    const 写着的 = this.没存的.读();
    this.回到开头();
    if (!写着的) return;
    const 进去 = this.去写(写着的.节点);
    // With a starting point on record the form is entered as a navigation step on top of the
    // invitation. Without one the page is already at the starting form and needs just a redraw to
    // show the draft.
    if (取记录(this.列表, 0)) 进去();
    else this.渲染();
  }

  private 回到开头(): void {
    const 有起点 = 取记录(this.列表, 0) !== undefined;
    // When nothing is due the page points to day 7.
    this.节点 = 有起点 ? (计算到期旅程节点(this.列表) ?? 7) : 0;
    this.恢复阶段(有起点 ? '邀请' : '起点');
  }

  private 恢复阶段(阶段: 旅程阶段): void {
    this.阶段 = 阶段;
    this.渲染();
  }

  private 进入阶段(阶段: 旅程阶段): void {
    if (!this.导航.有效()) return;
    this.导航
      .状态节点(阶段节点[阶段], this.节点, {
        激活: (节点) => {
          // 节点 may have changed by the time a step becomes active again, so it is put back before
          // drawing.
          this.节点 = 节点;
          this.恢复阶段(阶段);
        },
        结束: () => undefined,
      })
      .进入();
  }

  private 放下正在做的(): void {
    this.正在做 = null;
    this.内容.inert = false;
  }

  private 渲染(): void {
    this.画();
    this.scrollTop = 0;
    this.内容.querySelector('h2')?.focus({ preventScroll: true });
  }

  private 画(): void {
    // Dropping the current action here means its button later finds 还在() false and skips its
    // follow-up.
    this.放下正在做的();
    this.状态.textContent = '';
    this.分享?.关闭();
    this.分享 = null;
    const 各阶段: Record<旅程阶段, () => 画面> = {
      起点: () => this.表单(true),
      邀请: () => this.邀请(),
      今天: () => this.表单(false),
      确认: () => this.确认(),
      分享: () => this.分享页(),
      私留: () => this.私留(),
    };
    const [正文, 按钮们] = 各阶段[this.阶段]();
    this.内容.replaceChildren(块('journey-main', [this.节点导航(), 正文]), 块('journey-foot', 按钮们));
  }

  private 按钮(内容: 子内容, 动作: 动作, 选项: 按钮选项 = { 大小: '大' }): HTMLButtonElement {
    const 按钮 = 创建按钮(内容, 选项);
    按钮.dataset.focus = 按钮.textContent ?? '';
    按钮.onclick = async () => {
      if (this.正在做) return;
      this.正在做 = 动作;
      // The identity test fails after a redraw or a newer action too, not just after leaving.
      const 还在 = () => this.isConnected && this.正在做 === 动作;
      this.内容.inert = true;
      this.状态.textContent = '';
      按钮.ariaBusy = 'true';
      let 然后: (() => void) | undefined;
      try {
        然后 = await 动作();
      } catch (错误) {
        const 话 = 是中止错误(错误) ? '' : 旅程错误文字(错误);
        if (话) 失败反馈();
        // With the page gone or redrawn, the status line is no place for the message, so it goes
        // out as a toast.
        if (话 && !还在()) return 提示离开后没成(按钮.textContent ?? '', 话);
        this.状态.textContent = 话;
        if (话) this.状态.scrollIntoView({ block: 'nearest' });
      }
      if (!还在()) return;
      this.正在做 = null;
      this.内容.inert = false;
      按钮.ariaBusy = null;
      // The running state is cleared first so the next step starts with a usable page; with no
      // next step, focus returns to the button because inert took it away.
      if (然后) 然后();
      else 按钮.focus({ preventScroll: true });
    };
    return 按钮;
  }

  private 链接(文字: string, 动作: 动作): HTMLButtonElement {
    return this.按钮(文字, 动作, { 种类: '安静' });
  }

  private 记录(节点: 旅程节点): 旅程记录 {
    const 记录 = 取记录(this.列表, 节点);
    if (!记录) throw new Error(节点 === 0 ? 'Missing baseline' : 'Missing saved check-in');
    return 记录;
  }

  private 节点导航(): HTMLElement {
    const 各站 = 旅程节点们.map((节点) => {
      const 是当前 = 节点 === this.节点;
      const 记过 = !是当前 && 取记录(this.列表, 节点) !== undefined;
      const 字 = 记过 ? 双语('已记录', 'Saved') : 节点 === 0 ? 双语('记下现在', 'Note it now') : 第几天文案(节点);
      const 罐 = 创建元素('b', {
        className: 'journey-jar',
        'aria-hidden': 'true',
        'data-done': 记过 ? '' : undefined,
        children: 记过 ? 创建线条图标('sparkle', 18) : 节点 || 双语('起', 'Now'),
      });
      const 共同 = { className: 'journey-node', children: [罐, 字] };
      // Stations can be switched at the invitation alone, since switching elsewhere would swap the
      // milestone under an open form.
      if (this.阶段 !== '邀请' || 节点 === 0 || 是当前)
        return 创建元素('div', { ...共同, ariaCurrent: 是当前 ? 'step' : null });
      const onclick = () => {
        轻触反馈();
        this.节点 = 节点;
        this.渲染();
      };
      return 创建元素('button', {
        ...共同,
        ariaLabel: 第几天文案(节点),
        'data-focus': 第几天文案(节点),
        onclick,
      });
    });
    return 创建元素('nav', { className: 'journey-nav', ariaLabel: 页名(), children: 各站 });
  }

  private 摆上(记录: 旅程记录 | undefined): void {
    // A new check-in starts with the direction chosen at the starting point.
    this.草稿 = { ...默认旅程内容(), direction: 取记录(this.列表, 0)?.content.direction ?? 'skin' };
    // The copy matters because 改 edits the draft in place and must not touch the saved list.
    if (记录) this.草稿 = structuredClone(记录.content);
    this.写着的 = null;
    this.照片.设置(记录?.photoId ?? null, 记录?.photoUrl ?? null);
    this.已确认 = false;
  }

  /** 打开一站来写：写到一半去看过别的站，或者有记录，都接着改。 */
  private 去写(节点: 旅程节点): () => void {
    this.节点 = 节点;
    // If this milestone is already being written, draft and photo stay as they are. Otherwise the
    // record is laid out first and any stored unsaved text goes over it.
    if (this.写着的?.节点 !== 节点) {
      this.摆上(this.存放.打开(节点));
      const 没存的 = this.没存的.读();
      if (没存的?.节点 === 节点) this.改(没存的.内容);
    }
    return () => this.进入阶段(节点 === 0 ? '起点' : '今天');
  }

  private 邀请(): 画面 {
    const { content } = this.记录(0);
    const 天 = this.节点 || 7;
    // Five days after the start, day 7 gives 2 and stays locked; at 0 or below it is open.
    const 还差 = 天 - 起点以来天数(this.列表);
    const 开了 = 还差 <= 0;
    const 邀请卡 = 创建卡片([
      小标题(
        双语(
          `第 ${天} 天的小邀请 · ${开了 ? '可以开始' : '待开启'}`,
          `Your day ${天} invitation · ${开了 ? 'ready' : 'not yet open'}`,
        ),
      ),
      创建元素('h3', { children: 说(节点文案[天].问题) }),
      创建元素('p', {
        className: 'journey-note',
        children: 双语(
          '回顾后可生成分享卡，也可以只留给自己。',
          'Make a share card afterwards, or keep it just for you.',
        ),
      }),
      创建引用与精力条(双语('当时你说：', 'You wrote:'), `“${content.words}”`, {
        标签: 双语('起点 · 最近的精力', 'Start · Recent energy'),
        值: content.energy,
      }),
    ]);
    const 再等等 = 双语(
      `还有 ${还差} 天。等你愿意，回来看看就好。`,
      `${还差} ${英文单复数(还差, 'day', 'days')} to go. Come back when you are ready.`,
    );
    const 按钮字 = 取记录(this.列表, 天)
      ? 双语('查看这次回顾', 'Open this check-in')
      : 双语('回来看看', 'Check in with myself');
    return [
      [
        创建阶段头('breakfast', 双语(`下一站，第 ${天} 天`, `Next stop: day ${天}`), 说(节点文案[天].文案)),
        邀请卡,
        !开了 && 创建元素('p', { className: 'journey-note', children: 再等等 }),
      ],
      [
        this.按钮([!开了 && 创建旅程图标('lock', 20), 按钮字], () => this.去写(天), { 大小: '大', disabled: !开了 }),
        this.链接(双语('查看起点', 'View my starting point'), () => this.去写(0)),
        this.链接(翻译固定文案('稍后再说'), () => () => this.导航.退出()),
      ],
    ];
  }

  private 改(改动: Partial<旅程内容>): void {
    // Changed in place, because the form's callbacks hold this same object and read its current
    // direction.
    Object.assign(this.草稿, 改动);
    this.写着的 = { 节点: this.节点 };
    this.没存的.写({ 节点: this.节点, 内容: this.草稿 });
    this.已确认 = false;
  }

  private 表单(是起点: boolean): 画面 {
    const { 草稿 } = this;
    const 一题 = <值>(题目: string, 各项: [值, string][], 当前: 值, 选了: (值: 值) => void) =>
      创建元素('div', { children: [小标题(题目), 创建分段(题目, 各项, 当前, 选了)] });
    const 正文 = [
      是起点
        ? 创建阶段头(
            'then',
            双语('先记下现在的你', 'Note where you are today'),
            双语(
              '一句真话就够了。7 天后，我们一起回来看。',
              'One true line is enough. We’ll look back together in 7 days.',
            ),
          )
        : 创建阶段头(
            'now',
            双语('今天的你，感觉怎么样？', 'How do you feel today?'),
            说(节点文案[this.节点 || 7].问题),
          ),
      一题(
        双语('最想照顾的是', 'What I want to care for'),
        (Object.keys(方向们) as 方向[]).map((值) => [值, 说(方向们[值])]),
        草稿.direction,
        (direction) => this.改({ direction }),
      ),
      创建感受输入框(
        双语('真实的感受', 'How it really feels'),
        草稿.words,
        感受最多字数,
        () => 取候选句(是起点 ? 'before' : 'after', 草稿.direction),
        (words) => this.改({ words }),
      ),
      一题(
        双语('最近的精力（1 很累，5 很足）', 'Recent energy (1 drained, 5 full)'),
        [1, 2, 3, 4, 5].map((值) => [值, String(值)]),
        草稿.energy,
        (energy) => this.改({ energy }),
      ),
      this.照片.元素,
    ];
    if (是起点) {
      // Asked before saving, since the save itself creates the record. A first start leads to the
      // invitation, a later edit goes back.
      const 是第一次 = 取记录(this.列表, 0) === undefined;
      const 存起点 = async () => {
        await this.保存(草稿);
        成功反馈();
        return () => (是第一次 ? this.回到开头() : this.导航.返回());
      };
      return [正文, this.按钮(双语('保存起点', 'Save my starting point'), 存起点)];
    }
    const 去确认 = () => {
      // Words that fail the schema throw here, and the button shows the error without any change
      // of stage.
      旅程内容模式.shape.words.parse(草稿.words);
      // Words too long for a title leave it empty, and the confirm stage then keeps its main
      // button disabled.
      if (!草稿.title && 草稿.words.length <= 标题最多字数) 草稿.title = 草稿.words;
      return () => this.进入阶段('确认');
    };
    return [正文, this.按钮(翻译固定文案('下一步'), 去确认)];
  }

  private 确认(): 画面 {
    const 存了再去 = (阶段: 旅程阶段) => async () => {
      await this.保存(this.草稿);
      if (阶段 === '私留') 成功反馈();
      return () => this.进入阶段(阶段);
    };
    const 主按钮 = this.按钮(双语('看看我的分享卡', 'See my share card'), 存了再去('分享'));
    const 确认了 = (是: boolean) => {
      this.已确认 = 勾选.方框.checked = 是;
      // The share path needs the tick and a title that is more than spaces; keeping it private is
      // not tied to the tick.
      主按钮.disabled = !是 || !this.草稿.title.trim();
    };
    const 勾选 = 创建勾选(双语('这些文字准确表达了我的感受', 'These words feel true to me'), false, 确认了);
    确认了(this.已确认);
    const 改标题 = (title: string) => {
      this.改({ title });
      确认了(false);
    };
    return [
      [
        创建阶段头(
          'rest',
          双语('这段故事，像你吗？', 'Does this feel like you?'),
          双语('确认文字准确，再决定要不要分享。', 'Check the words feel true, then decide whether to share.'),
        ),
        创建引用与精力条(翻译固定文案('当时'), this.记录(0).content.words),
        创建引用与精力条(翻译固定文案('现在'), this.草稿.words),
        创建感受输入框(
          双语('想分享的那一句', 'The line you want to share'),
          this.草稿.title,
          标题最多字数,
          () => 取候选句('after', this.草稿.direction),
          改标题,
        ),
        勾选.元素,
      ],
      [主按钮, this.链接(翻译固定文案('只留给自己'), 存了再去('私留'))],
    ];
  }

  /** 合格的草稿才采用：一份存不了的不该挡住前面几步。答留下的是不是它。 */
  private async 保存(草稿: 旅程内容): Promise<boolean> {
    // Throws before anything is assigned or sent.
    const content = 旅程内容模式.parse(草稿);
    this.草稿 = 草稿;
    const { 节点 } = this;
    // A fresh object marks this save. An edit made while it runs puts another object in 写着的, so
    // the comparison after the wait fails and the newer unsaved text is kept.
    const 这一份 = { 节点 };
    this.写着的 = 这一份;
    const 别处的 = await this.存放.保存(节点, content);
    if (this.写着的 === 这一份) {
      this.写着的 = null;
      this.没存的.写(null);
    }
    // If the other version was kept but the person has moved to another milestone, the screen is
    // left alone and the answer is still false.
    if (!别处的 || this.节点 !== 节点) return !别处的;
    this.摆上(别处的);
    // 卡上画的还是没留下的那一份。
    if (this.阶段 === '分享') this.渲染();
    return false;
  }

  private 分享页(): 画面 {
    // The card saves through the page, so its edits meet the same validation and version choice.
    this.分享 = new 旅程分享卡(
      this.记录(0),
      this.记录(this.节点),
      this.列表.timeZone,
      (内容) => this.保存(内容),
      () => this.进入阶段('私留'),
    );
    const 标题 = 创建元素('h2', {
      tabIndex: -1,
      children: 双语('让小变化，有自己的样子。', 'Make this little shift yours.'),
    });
    return [[创建元素('header', { children: 标题 }), this.分享.元素]];
  }

  private 私留(): 画面 {
    const 回去 = this.按钮(双语('回到我的小章节', 'Back to my chapters'), () => () => this.导航.完成(), {
      大小: '大',
      通栏: true,
    });
    return [
      [
        创建阶段头(
          'rest',
          双语('不分享，也很有意义。', 'Some chapters are just for you.'),
          双语('这次回顾已保存在你的私人记录中。', 'This check-in is saved in your private records.'),
        ),
        创建结尾卡('合十', 回去),
      ],
    ];
  }
}
