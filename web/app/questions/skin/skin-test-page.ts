/*
 * Runs a skin test from photo or picture comparison through questions to a saved result, as one
 * component that redraws its screen for each step. 步骤 says where the user is and 答 holds the
 * answers. An answer handler updates 答 and calls 前进, which opens a navigation node whose 激活
 * callback runs 展示, and that draws the page through 渲染. A photo is analysed while the user answers
 * questions, so 完成或继续问答 decides whether to ask more, wait, hand the analysis over or compute the
 * result. Async work takes a check from 捕获当前步骤 first, so a late reply does not redraw a step the
 * user has left.
 */
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 保存错误文字 } from '../../shell/kit/error-text';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 创建四段进度条 } from '../../shell/kit/progress';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 成功反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import type { 子任务场合 } from '../../shell/navigation/router';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 分析状态样式 } from './analysis-status';
import { 保存肤质档案, 记下肤质档案 } from './answers';
import { 丢弃肤质后台分析, 移交肤质分析 } from './background';
import { 相机弹层, 相机样式 } from './camera';
import { 创建整理中页, 创建测肤流程头, 创建肤质流程样式, 块 } from './controls';
import { 入口样式, 创建选择方式页 } from './entry-page';
import { 写入测肤存档, 写入首轮记号, 读取测肤存档 } from './marks';
import { 照片分析, 说失败了 } from './photo-analysis';
import { 创建问题页, 渲染图片对比题, 题页样式 } from './question-pages';
import { 基础问卷题组, 肤质图片题组, 补充问卷题组 } from './questions';
import { type 保存状态, 创建肤质档案页, 肤质档案样式 } from './result-page';
import { 翻译固定文案 } from './texts';
import { type 维度, type 肤质结果, 补齐分数, 计算肤质类型 } from './types';

const 测肤页样式 = css`
  /* 记号 .skin-question-status-slot */
  .skin-screen {
    height: 100dvh;
    color: var(--文字颜色);
    background: var(--引导页面背景);
  }
`;

type 阶段 = '选择' | '相机' | '分析' | '图片对比' | '基础问卷' | '补充问卷' | '结果';
/**
 * 题号 and 图片组 count from zero. 题号 indexes the question list of the current 阶段, and at 分析 it equals
 * the length of 补充问卷题组, one past the last question.
 */
type 步骤 = { 阶段: 阶段; 题号: number; 图片组: number };
/**
 * Compared by identity in 上一步, so pass this object itself; an equal copy would not count as the
 * entry.
 */
const 入口: 步骤 = { 阶段: '选择', 题号: 0, 图片组: 0 };

/**
 * Milliseconds that 可以离开 waits for a running save before it asks the user.
 */
const 等保存 = 2500;

/** 一次测试里攒下的东西；重新测试就是换一份新的。 */
const 新作答 = () => ({
  AI模式: false,
  图片对比模式: false,
  图片回答: new Map<number, number>(),
  补充回答: new Map<number, number>(),
  基础分数: 补齐分数(),
  补充分数: { sr: 5, pn: 5, wt: 5 },
  结果: null as 肤质结果 | null,
  保存: { 状态: '未开始' } as 保存状态,
  保存任务: null as Promise<boolean> | null,
  自动保存失败: false,
  报告中: false,
});

export class 肤质测试页 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-skin-test-page', 肤质测试页);
  }

  /**
   * Taken once at construction. 保存结果 compares it with the current id later, so a save that ends
   * after an account switch leaves the other account's marks alone.
   */
  private readonly 用户id = 获得当前用户id();
  private 档案: 用户档案 | null = null;
  private 答 = 新作答();
  private 步骤 = 入口;
  /**
   * The step shown when navigation restores the page's own content. A resumed save moves it
   * forward, and 上一步 walks it back.
   */
  private 起点 = 入口;
  /**
   * Grows by one on each 展示, which makes checks handed out earlier by 捕获当前步骤 turn false.
   */
  private 展示代次 = 0;
  /** 生成流程打开的，是它的一步。 */
  private readonly 场合: 子任务场合 | null;
  /**
   * True when the test runs inside a flow that neither returns as soon as it is done nor forbids
   * leaving; the report is then shown here before going back.
   */
  private readonly 测肤结束显示报告: boolean;
  private 没读到 = false;
  private readonly 屏 = 块('skin-screen');
  private readonly 图片输入 = 创建元素('input', {
    type: 'file',
    accept: 'image/jpeg,image/png,image/webp',
    hidden: true,
  });
  private readonly 相机 = new 相机弹层(
    (照片) => this.开始分析(照片),
    () => this.图片输入.click(),
    () => this.进入图片对比(),
  );
  /** 照片和对比图的分数分开放：退回去换一条路，谁也盖不掉谁。 */
  private readonly 分析 = new 照片分析({
    有效: () => this.导航.有效(),
    // 分析 is reached once the supplementary questions are used up, so at that step just the photo
    // result is outstanding.
    答完了: () => this.步骤.阶段 === '分析',
    分析: (照片) => this.开始分析(照片),
    重新拍照: () => this.打开相机(),
    重选照片: () => this.图片输入.click(),
    改用对比图: () => this.进入图片对比(),
  });
  private readonly 导航: 页面上下文;
  private readonly 庆祝: (根: ShadowRoot) => Promise<unknown>;

  constructor(导航: 页面上下文, 庆祝: (根: ShadowRoot) => Promise<unknown>) {
    super();
    this.导航 = 导航;
    this.庆祝 = 庆祝;
    this.场合 = 导航.子任务场合();
    this.测肤结束显示报告 = this.场合 !== null && !this.场合.做完就回来 && !this.场合.不能退出;
    this.图片输入.addEventListener('change', () => {
      const [照片] = this.图片输入.files ?? [];
      // Clearing the value lets the same file be picked twice in a row, since the browser fires no
      // change event for an unchanged value. The file is taken out first because clearing also
      // empties the list.
      this.图片输入.value = '';
      if (照片) void this.开始分析(照片);
    });
    // Closing the file picker without a choice reopens the camera if the camera step is still
    // showing.
    this.图片输入.addEventListener('cancel', () => this.当页面激活());
  }

  protected override async 当加载时(): Promise<void> {
    this.style.display = 'block';
    // The callback reads 起点 when it is called, so it follows later changes by 载入, 上一步 and 重新测试.
    this.注册清理(this.导航.恢复内容(() => this.展示(this.起点)));
    this.注册清理(this.导航.离开许可(() => this.可以离开()));
    丢弃肤质后台分析();
    this.shadow.append(
      创建页面通用样式(),
      创建肤质流程样式(入口样式, 题页样式, 分析状态样式, 相机样式, 肤质档案样式, 测肤页样式),
      this.屏,
      this.图片输入,
    );
    // 答完接着就是报告：趁人答着先下载好。
    if (this.场合) import('./report').catch(() => undefined);
    // 不等它读完：页头和里面的出口现在就在了。
    void this.载入();
  }

  protected override 当卸载时(): void {
    this.分析.作废();
    this.相机.关闭();
  }

  当页面激活(): void {
    if (this.步骤.阶段 === '相机') void this.相机.打开();
  }

  /** 被别的页面盖住，这一次分析就不作数了。 */
  当页面停用(): void {
    this.相机.关闭();
    this.分析.停下();
  }

  /** 网络回来了：没读到的再读，答着的不动。 */
  async 后台刷新(): Promise<void> {
    if (this.没读到) await this.载入();
  }

  private async 载入(): Promise<void> {
    // 流程刚读过档案，这里也用不着它。
    if (!this.场合) {
      // The header is drawn around both the loading and the failure view, so the exit works before
      // the profile has arrived.
      const 画 = (内容: HTMLElement) => this.屏.replaceChildren(块('skin-flow-page', this.页头(), 内容));
      画(创建加载中视图(翻译固定文案('正在准备肤质测试'), undefined, true));
      // Reset before the read, so a 后台刷新 during a running load does not start a second one.
      this.没读到 = false;
      try {
        this.档案 = await 读取用户档案();
      } catch (错误) {
        this.没读到 = true;
        return 画(创建加载失败视图(错误, () => this.载入(), true));
      }
      // The page may have lost its place in navigation during the wait; drawing the first step
      // then would be wrong.
      if (!this.导航.有效()) return;
    }
    const 存档 = this.场合?.不能退出 ? 读取测肤存档() : null;
    if (存档) {
      const { 阶段, 当前题号, 当前图片组, 图片回答, 补充回答, ...其余 } = 存档;
      // The save holds both maps as entry lists, so [[0, 4], [1, 2]] becomes a Map with answers
      // for questions 0 and 1. 新作答 comes first to fill the fields that are not saved, such as 保存
      // and 结果.
      this.答 = { ...新作答(), ...其余, 图片回答: new Map(图片回答), 补充回答: new Map(补充回答) };
      // 照片没有了，当作没分析成：重新拍一张，答过的还在。
      if (阶段 === '选择') this.分析.没成();
      else this.起点 = { 阶段, 题号: 当前题号, 图片组: 当前图片组 };
    }
    this.展示(this.起点);
  }

  private readonly 页头 = (): HTMLElement =>
    创建测肤流程头(翻译固定文案('肤质测试'), 翻译固定文案('鲍曼四维肤质档案'), () => this.返回来源页面());

  private 展示(步骤: 步骤): void {
    // Raised before anything else, so pending callbacks of the previous step are already outdated
    // when the new one is drawn.
    this.展示代次 += 1;
    this.步骤 = 步骤;
    // The report flag survives just while the step is 结果; going back to a question clears it, and
    // 渲染 draws normal pages again.
    this.答.报告中 &&= 步骤.阶段 === '结果';
    this.相机.关闭();
    // 退到别处的工夫照片分析好了：没有什么可等的了。
    if (步骤.阶段 === '分析' && !this.在等照片())
      this.步骤 = { ...步骤, 阶段: '补充问卷', 题号: 补充问卷题组.length - 1 };
    this.渲染();
    // The camera was closed above for every step, and this opens it again if the new step is 相机.
    this.当页面激活();
  }

  /** 每一步是一个内部节点，返回键因此倒着走过每一步。 */
  private 前进(阶段: Exclude<阶段, '选择'>, 改动: Partial<步骤> = {}, 替换 = false): void {
    if (!this.导航.有效()) return;
    // With 替换 the new step takes the place of the current node, so the back key skips the replaced
    // one. 步骤 is not set here; that happens in 展示 when the node's 激活 runs.
    const 开节点 = 替换 ? this.导航.替换状态节点 : this.导航.状态节点;
    开节点(
      `测肤${阶段}`,
      { ...this.步骤, ...改动, 阶段 },
      {
        激活: (步骤) => this.展示(步骤),
        结束: () => undefined,
        允许离开: () => 阶段 !== '结果' || this.可以离开(),
      },
    ).进入();
  }

  /** 续上的存档没有历史可退，就退到前一题，最后退回入口。 */
  private readonly 上一步 = (): void => {
    // While the shown step is 起点 itself, there are no nodes of this test behind it. Any other
    // step, or the entry, goes through normal navigation history.
    if (this.步骤 !== this.起点 || this.起点 === 入口) return this.导航.返回();
    const { 阶段, 题号, 图片组 } = this.起点;
    // Resumed at 题号 1 with 图片组 3, repeated calls give question 0, then picture groups 2, 1 and 0,
    // then the entry.
    if (阶段 !== '图片对比' && 题号 > 0) this.起点 = { 阶段, 题号: 题号 - 1, 图片组 };
    else this.起点 = 图片组 > 0 ? { 阶段: '图片对比', 题号, 图片组: 图片组 - 1 } : 入口;
    this.展示(this.起点);
  };

  private 捕获当前步骤(): () => boolean {
    const 代次 = this.展示代次;
    return () => this.导航.有效() && 代次 === this.展示代次;
  }

  private 渲染(): void {
    // Saved before drawing, so each shown step of a flow that cannot be left is already stored if
    // the app closes.
    if (this.场合?.不能退出) this.更新存档();
    if (this.答.报告中) return void this.渲染重测报告();
    const 页 = this.当前页();
    // 当前页 gives null when 结果 is shown without a computed result; the screen then keeps what it
    // had.
    if (!页) return;
    if (this.场合?.不能退出 && 页.matches('.skin-flow-page')) 页.prepend(创建四段进度条(1));
    this.屏.replaceChildren(页);
    // Moves focus to the new question so that screen readers announce it, without making the page
    // jump.
    页.querySelector<HTMLElement>('#skin-current-question')?.focus({ preventScroll: true });
  }

  private 更新存档(): void {
    const { 阶段, 题号, 图片组 } = this.步骤;
    const { AI模式, 图片对比模式, 图片回答, 补充回答, 基础分数, 补充分数 } = this.答;
    // 结果存上以后才删：存失败了再打开，答过的还在。
    if (阶段 === '结果') return;
    // With no supplementary answer yet there is nothing worth resuming, so an older save is
    // removed.
    if ((阶段 === '选择' || 阶段 === '相机') && 补充回答.size === 0) return 写入测肤存档(null);
    // The photo is not part of the save, so photo mode is stored as 选择 whatever question is
    // showing. 载入 then starts at the entry with the answers kept.
    写入测肤存档({
      阶段: AI模式 || 阶段 === '相机' || 阶段 === '分析' ? '选择' : 阶段,
      图片对比模式,
      当前题号: 题号,
      当前图片组: 图片组,
      图片回答: [...图片回答],
      补充回答: [...补充回答],
      基础分数,
      补充分数,
    });
  }

  private 当前页(): HTMLElement | null {
    const 关闭 = () => this.返回来源页面();
    const { 阶段, 图片组 } = this.步骤;
    switch (阶段) {
      case '选择':
        return 创建选择方式页({
          场合: this.场合,
          现有类型: this.档案?.baumannType,
          答过了: this.答.补充回答.size > 0,
          拍照: () => this.打开相机(),
          对比: () => this.进入图片对比(),
          关闭,
        });
      case '相机':
        return 块(
          'skin-flow-page',
          创建测肤流程头(
            翻译固定文案('拍照测肤'),
            翻译固定文案('让 Mirvo 看看今天的你'),
            关闭,
            this.场合 ? this.上一步 : undefined,
          ),
          this.相机.获得内容(),
        );
      case '图片对比': {
        // Outside a flow the first picture group gets no back button; later groups do, and in a
        // flow the first one does too.
        const 返回 = 图片组 > 0 || this.场合 ? this.上一步 : null;
        return 渲染图片对比题(
          图片组,
          (维度, 分数) => this.回答图片对比(维度, 分数),
          关闭,
          返回,
          this.答.图片回答.get(图片组),
          undefined,
          this.场合 !== null,
        );
      }
      case '结果':
        return this.渲染结果();
      default:
        return this.渲染问题(关闭);
    }
  }

  private 渲染问题(关闭: () => void): HTMLElement {
    const { 阶段, 题号 } = this.步骤;
    const 是基础 = 阶段 === '基础问卷';
    const 题组 = 是基础 ? 基础问卷题组 : 补充问卷题组;
    // Null means the waiting page with no question, while undefined means the index is outside the
    // list and throws below.
    const 题目 = 阶段 === '分析' ? null : 题组[题号];
    if (题目 === undefined) throw new Error('肤质问题编号越界');
    this.分析.重画();
    return 创建问题页({
      在流程中: this.场合 !== null,
      题目,
      说明: this.答.AI模式 ? 翻译固定文案('AI 结果校准') : 翻译固定文案('补充判断'),
      进度: {
        对比总数: this.答.图片对比模式 ? 肤质图片题组.length : 0,
        补充总数: 题组.length,
        当前: { 组: '补充', 序号: 题号 },
      },
      已选分数: 是基础 ? undefined : this.答.补充回答.get(题号),
      状态区: this.分析.状态区,
      没分析成: this.分析.状态 === '失败',
      关闭,
      返回: this.上一步,
      回答: (分数) => 题目 && this.回答问题(题目.维度, 分数),
    });
  }

  private async 打开相机(): Promise<void> {
    if (!(await 征求AI同意('skin')))
      return void 警告提示(
        双语(
          '你已取消 AI 肤质分析；可以改用图片对比测试。',
          'AI skin analysis was cancelled. You can use the image comparison test instead.',
        ),
      );
    // Asking again from the camera step must not stack a second camera node.
    if (this.步骤.阶段 !== '相机') this.前进('相机');
  }

  private async 开始分析(文件: File): Promise<void> {
    const { 答 } = this;
    // Read before 分析.开始 begins a new run. After a failed photo the answers stay, so with three
    // given the questions go on at index 3; otherwise they are cleared and start at 0.
    const 保留回答 = this.分析.状态 === '失败';
    this.相机.关闭();
    Object.assign(答, { AI模式: true, 图片对比模式: false });
    if (!保留回答) 答.补充回答.clear();
    const 有结果了 = this.分析.开始(文件);
    // Not held back by the analysis: the user answers questions while it runs. Coming from the
    // camera adds a node, any other step is replaced.
    this.完成或继续问答(答.补充回答.size, this.步骤.阶段 !== '相机');
    if (!(await 有结果了)) return;
    // The user may have moved on meanwhile. While questions are showing just the status area is
    // redrawn; at 分析 the test goes straight on to its end once the photo is done.
    if (this.步骤.阶段 !== '分析') this.分析.重画();
    else if (this.在等照片()) this.渲染();
    else this.完成或继续问答(补充问卷题组.length, true);
  }

  private 在等照片(): boolean {
    // Also true after a failed analysis, not just during a running one, so callers that care must
    // look at 状态 as well.
    return this.答.AI模式 && this.分析.状态 !== '完成';
  }

  private 进入图片对比(): void {
    this.改用图片();
    // 题号 carries the number of supplementary answers through the picture steps, so after the last
    // group the questions resume there instead of at 0.
    this.前进('图片对比', { 图片组: 0, 题号: this.答.补充回答.size });
  }

  private 改用图片(): void {
    this.分析.放弃();
    Object.assign(this.答, { AI模式: false, 图片对比模式: true });
  }

  private 回答图片对比(维度: 维度, 分数: number): void {
    const { 图片组, 题号 } = this.步骤;
    // Going back can lead to a picture question after a photo was taken; answering it switches the
    // test to picture mode again.
    this.改用图片();
    this.答.图片回答.set(图片组, 分数);
    this.答.基础分数[维度] = 分数;
    if (图片组 + 1 < 肤质图片题组.length) return this.前进('图片对比', { 图片组: 图片组 + 1 });
    // The group index moves past the end without a redraw, so the next node records that the
    // pictures are finished and stepping back from a resumed save lands on the last group.
    this.步骤 = { ...this.步骤, 图片组: 图片组 + 1 };
    this.完成或继续问答(题号);
  }

  private 回答问题(维度: 维度, 分数: number): void {
    const { 阶段, 题号 } = this.步骤;
    if (阶段 === '基础问卷') {
      this.答.基础分数[维度] = 分数;
      return 题号 + 1 < 基础问卷题组.length ? this.前进('基础问卷', { 题号: 题号 + 1 }) : this.完成或继续问答(0);
    }
    // The od dimension has no entry in 补充分数, but its answer still goes into 补充回答, because the size
    // of that map measures progress.
    if (维度 !== 'od') this.答.补充分数[维度] = 分数;
    this.答.补充回答.set(题号, 分数);
    this.完成或继续问答(题号 + 1);
  }

  private 完成或继续问答(题号: number, 替换 = false): void {
    const { 答 } = this;
    if (题号 < 补充问卷题组.length) return this.前进('补充问卷', { 题号 }, 替换);
    if (this.在等照片()) {
      // Outside a flow, or when the analysis is not running, the user waits at 分析. Inside a flow a
      // running analysis is handed over and the user can move on.
      if (!this.场合 || this.分析.状态 !== '分析中') return this.前进('分析', { 题号 }, 替换);
      // Must come before leaving, since 离开 calls 作废 on this page's 分析.
      移交肤质分析(答.补充分数);
      if (this.场合?.不能退出) {
        this.更新存档();
        写入首轮记号({ 报告未看: true });
      }
      if (!this.测肤结束显示报告) return this.返回来源页面(true);
      答.报告中 = true;
      return this.前进('结果', { 题号 }, 替换);
    }
    // 历史里还留着照片那条路的问题；从那里答完的人，对比图还没选全。
    if (!答.AI模式 && 答.图片对比模式 && 答.图片回答.size < 肤质图片题组.length) return this.进入图片对比();
    // The photo scores are read here, before 作废 is called below. In picture or questionnaire mode
    // 基础分数 takes their place.
    答.结果 = 计算肤质类型(答.AI模式 ? this.分析.分数 : 答.基础分数, 答.补充分数, 答.AI模式);
    答.保存 = { 状态: '未开始' };
    答.保存任务 = null;
    if (!this.场合) this.庆祝(this.shadow).catch((错误: unknown) => this.log.warn('伙伴庆祝失败', 错误));
    this.分析.作废();
    this.前进('结果', { 题号 }, 替换);
  }

  /** 生成流程里自动保存，接着就是报告；存不上才给人看结果页。 */
  private 渲染结果(): HTMLElement | null {
    const { 答 } = this;
    if (!答.结果) return null;
    // Drawing the result starts the save. 保存结果 sets 保存中 at once, so a second drawing does not save
    // twice.
    if (答.保存.状态 === '未开始') this.保存结果(答.结果);
    // 自动保存失败 stays set during a retry, so the user keeps seeing the result page and its save state
    // instead of the waiting page.
    if (this.场合 && !答.自动保存失败) return 创建整理中页(() => this.返回来源页面());
    const 来源 = 答.AI模式 ? 'ai' : 答.图片对比模式 ? 'comparison' : 'questionnaire';
    return 创建肤质档案页(答.结果, 来源, {
      返回: () => this.返回来源页面(),
      重测: () => this.重新测试(),
      保存状态: 答.保存,
    });
  }

  private 保存结果(结果: 肤质结果): void {
    // Held locally because 重新测试 replaces this.答; a save that ends late then changes the old set,
    // not the new test.
    const { 答 } = this;
    const 还在 = this.捕获当前步骤();
    const 在流程中 = this.场合 !== null;
    答.保存 = { 状态: '保存中' };
    const 存上了 = () => {
      答.保存 = { 状态: '已保存' };
      if (this.档案) this.档案 = { ...this.档案, baumannType: 结果.代码 };
      if (获得当前用户id() === this.用户id) {
        写入测肤存档(null);
        if (this.场合?.不能退出) 写入首轮记号({ 报告未看: true });
      }
      // The save counts as done even if the user has moved on; just the feedback and redraw are
      // skipped.
      if (!还在()) return true;
      成功反馈();
      答.报告中 = 在流程中 && this.测肤结束显示报告;
      if (在流程中 && !答.报告中) this.返回来源页面(true);
      else this.渲染();
      return true;
    };
    const 没存上 = (错误: unknown) => {
      const 重试 = () => {
        this.保存结果(结果);
        this.渲染();
      };
      答.保存 = {
        状态: '失败',
        错误: 保存错误文字(错误),
        重试,
      };
      答.自动保存失败 = true;
      if (还在()) {
        说失败了();
        this.渲染();
      }
      // Resolves to false instead of rejecting, so 可以离开 can tell a failed save from a finished one
      // without catching.
      return false;
    };
    const 图片回答 = 答.图片对比模式 ? new Map(答.图片回答) : null;
    const 存 = 在流程中 ? 记下肤质档案(结果, 图片回答) : 保存肤质档案(this.用户id, 结果, 图片回答);
    答.保存任务 = 存.then(存上了, 没存上);
  }

  /** 没存上的结果不能悄悄丢了，也不能把人关在这里：等一会儿，还没好就问他。 */
  private async 可以离开(): Promise<boolean> {
    const { 保存任务 } = this.答;
    if (!保存任务 || this.场合?.不能退出) return true;
    const 等够了 = new Promise<false>((到了) => setTimeout(到了, 等保存, false));
    // A save done after 800 ms lets the user go without a question. One still running at 2500 ms,
    // or one that has failed, leads to the dialog.
    if (await Promise.race([保存任务, 等够了])) return true;
    return 显示应用确认框(
      this.shadow,
      翻译固定文案('不保存就离开？'),
      双语('这次的肤质结果还没有存下来。', 'This skin result has not been saved yet.'),
      翻译固定文案('仍然离开'),
      翻译固定文案('留下'),
    );
  }

  private async 渲染重测报告(): Promise<void> {
    const 还在 = this.捕获当前步骤();
    const 容器 = 块('skin-fill');
    try {
      const { 展示肤质报告, 肤质后台分析画面 } = await import('./report');
      // Checked again after each wait, because the user may have gone back while the module, the
      // analysis or the profile was loading.
      if (!还在()) return;
      this.屏.replaceChildren(容器);
      const 等到 = await 肤质后台分析画面(容器, true);
      if (等到 === '重拍') return 还在() ? this.重新测试() : undefined;
      if (等到 === 'close') return 还在() ? this.返回来源页面(true) : undefined;
      const 档案 = await 读取用户档案();
      if (档案 && 还在()) await 展示肤质报告(容器, 档案);
    } catch (错误) {
      void this.log.error('显示重测报告失败', 错误);
    }
    // Reached when the report is finished, when there is no profile and after an error, so the
    // user is not left on an empty container.
    if (还在()) this.返回来源页面(true);
  }

  private 返回来源页面(强制 = false): void {
    const 在结果 = this.步骤.阶段 === '结果';
    // Forced calls and saved results end as completed, and steps before the result end as a plain
    // exit. An unsaved result has to pass 可以离开 first and also ends as an exit.
    if (强制 || !在结果 || this.答.保存.状态 === '已保存') return this.离开(强制 || 在结果);
    void this.可以离开().then((行) => 行 && this.离开(false));
  }

  private 离开(测完了: boolean): void {
    this.分析.作废();
    this.相机.关闭();
    if (测完了) this.导航.完成();
    else this.导航.退出();
  }

  private 重新测试(): void {
    this.分析.放弃();
    this.答 = 新作答();
    // Reset before navigation restarts, because the restore callback shows 起点 and would otherwise
    // bring back a resumed step.
    this.起点 = 入口;
    this.导航.重新开始();
    this.展示(入口);
  }
}
