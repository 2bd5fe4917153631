/*
 * Runs the diet lesson as a state machine fed by the page, the meal panel and the camera. They
 * register elements and report events; the stage decides which card appears and what its button
 * leads to. Every card goes through 展示, which waits for the old card to leave, scrolls, pauses and
 * then mounts. Since those waits can be overtaken, 切换序号 marks which request is still current. When
 * a target disappears, 返回餐次 picks the step that fits what is still on screen.
 */
import { 减弱动效中 } from '../../shell/layers/motion';
import { 教学卡片 } from '../../shell/practice/card';
import { 教学交互锁 } from '../../shell/practice/lock';
import { type 卡片操作, 滚到眼前, type 练习指引画面 } from '../../shell/practice/scene';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import type { 饮食教学钩子 } from '../practice';
import { type 台词, 台词们 } from './lines';

/** 面板滑稳了，卡片再出来。 */
const 展示延迟 = 550;
/**
 * The order is meaningful: 保存进度 marks everything up to the step reached.
 */
const 各进度 = ['invited', 'started', 'done'] as const;

type 阶段 = '没开始' | '文字' | '拍照' | '记好了' | '等长按' | '按过了' | '完成';

/** 在真的饮食页上带人记一餐：先打字，再拍照，最后长按记“没吃”。页面、面板和相机走到哪儿，就来告诉它。 */
export class 饮食教学控制器 implements 饮食教学钩子 {
  private readonly 用户id: string;
  private readonly 退出练习: () => void;
  /**
   * Takes a function rather than a card, because the card is replaced at every step.
   */
  private readonly 交互锁 = new 教学交互锁(() => this.提示);
  private 提示: 教学卡片 | null = null;
  private 阶段: 阶段 = '没开始';
  private 步数 = 0;
  private 页面激活 = false;
  private 入口: HTMLElement | null = null;
  private 餐次目标: HTMLElement | null = null;
  private 拍照入口: HTMLElement | null = null;
  private 保存结果: HTMLElement | null = null;
  /**
   * Kept as a function so that the element is looked up anew each time the step is shown.
   */
  private 没吃目标: (() => HTMLElement | null) | null = null;
  private 关闭餐次面板: (() => void) | null = null;
  private 展示计时: ReturnType<typeof setTimeout> | undefined;
  /** 每要一张卡片、每收起一次都加一；发现它变了的，就是被赶上了。 */
  private 切换序号 = 0;
  private 正在退场 = false;

  constructor(用户id: string | undefined, 退出练习: () => void) {
    this.用户id = 用户id ?? 'diet-practice';
    this.退出练习 = 退出练习;
  }

  /**
   * The page may register its entry before it is activated; that registration is replayed here.
   */
  激活(): void {
    this.页面激活 = true;
    this.交互锁.激活();
    if (this.入口) this.注册首页(this.入口);
  }

  /**
   * Resets the stage but keeps the registered elements, so a later activation can begin again with
   * the invitation.
   */
  停用(): void {
    this.页面激活 = false;
    this.阶段 = '没开始';
    this.交互锁.停用();
    this.收起();
  }

  允许教学动效(): boolean {
    return !减弱动效中();
  }

  注册首页(入口: HTMLElement): void {
    this.入口 = 入口;
    // While the meal panel's target is still on the page, the home entry must not take the card
    // away from it.
    if (!this.页面激活 || this.餐次目标?.isConnected) return;
    if (this.启用) {
      // 面板半路关了：重新打开的面板又会从打字示范起。
      this.阶段 = '文字';
      this.步数 = 0;
      // The invitation is shown once at a time: neither a mounted card nor one waiting on its
      // timer is started over when the page registers again.
      this.展示(入口, 台词们.点早餐());
    } else if (this.阶段 === '没开始' && !this.提示 && this.展示计时 === undefined) {
      this.步数 = 0;
      this.展示(入口, 台词们.邀请(), () => this.开始());
    }
  }

  /**
   * If the long-press step began before its target was available, registering it now brings up the
   * card.
   */
  注册没吃入口(取目标: () => HTMLElement | null): void {
    this.没吃目标 = 取目标;
    if (this.没吃步骤中) this.显示没吃步骤();
  }

  注册保存结果(元素: HTMLElement): void {
    this.保存结果 = 元素;
  }

  注册拍照入口(按钮: HTMLElement): void {
    this.拍照入口 = 按钮;
  }

  注册关闭餐次面板(关闭: () => void): void {
    this.关闭餐次面板 = 关闭;
  }

  指引(目标: HTMLElement, 标题 = '', 说明 = ''): void {
    if (this.启用) this.展示(目标, { 形式: '指引', 标题, 说明 });
  }

  /**
   * The target is remembered even before the lesson starts, so 开始 can continue in a panel that is
   * already open.
   */
  餐次就绪(目标: HTMLElement): void {
    this.餐次目标 = 目标;
    if (!this.启用) return;
    this.步数 = 1;
    this.展示(目标, 台词们.写在这里());
  }

  文字输入就绪(发送按钮: HTMLElement): void {
    if (this.阶段 === '文字') this.展示(发送按钮, 台词们.识别());
  }

  /**
   * Shows two cards in turn: the first explains the result, and its button moves on to the confirm
   * button. The stage chooses the text or photo wording.
   */
  核对(目标: HTMLElement, 确认目标: HTMLElement): void {
    if (!this.启用) return;
    this.步数 = 2;
    const [核对, 保存] = this.阶段 === '拍照' ? [台词们.核对照片, 台词们.保存照片] : [台词们.核对文字, 台词们.保存文字];
    this.展示(目标, 核对(), () => this.展示(确认目标, 保存()));
  }

  /**
   * Called after either save. The text round goes on to the photo round if the camera entry is
   * still on the page; otherwise, as after a photo, the lesson moves towards the long press.
   */
  保存成功(): void {
    if (!this.启用) return;
    this.步数 = 3;
    const { 拍照入口, 保存结果 } = this;
    if (this.阶段 === '文字' && 拍照入口?.isConnected) {
      return this.展示(保存结果 ?? 拍照入口, 台词们.记下了(), () => {
        // The step count goes back for the photo round, while the stage stays 文字 until 进入拍照 is
        // called.
        this.步数 = 1;
        this.展示(拍照入口, 台词们.开相机());
      });
    }
    // Completion is stored before the long-press part, so leaving during that part still counts as
    // done.
    this.保存进度('done');
    this.阶段 = '记好了';
    const 目标 = 保存结果 ?? this.餐次目标 ?? this.入口;
    if (目标) this.展示(目标, 台词们.记好了(), () => this.显示没吃步骤());
  }

  进入拍照(): void {
    if (!this.启用) return;
    this.阶段 = '拍照';
    this.步数 = 1;
  }

  /** 卡片的目标没了，或者相机关了：看屏幕上还有什么，从那里接着来。 */
  返回餐次(): void {
    // The order of the branches matters: finished and long-press stages come before the panel
    // checks, or an open panel could pull the lesson back to an earlier step.
    const 面板还在 = this.餐次目标?.isConnected;
    if (this.阶段 === '完成') this.显示完成();
    else if (this.没吃步骤中 || (this.阶段 === '记好了' && !面板还在)) this.显示没吃步骤();
    // 存好以后相机自己关上，该说的话已经在路上了。
    else if (this.阶段 === '记好了') return;
    else if (this.阶段 === '拍照' && this.拍照入口?.isConnected) {
      this.步数 = 1;
      this.展示(this.拍照入口, 台词们.再拍());
    } else if (this.餐次目标 && 面板还在) this.餐次就绪(this.餐次目标);
    else if (this.入口?.isConnected) this.注册首页(this.入口);
    else this.收起();
  }

  /** 不在等长按时答 false。 */
  处理没吃长按(记下: () => void): boolean {
    if (this.阶段 !== '等长按') return false;
    // The stage changes before 记下 runs, so a second press is refused and any registration made
    // while recording already shows the 按对了 card.
    this.阶段 = '按过了';
    this.收起();
    记下();
    this.显示没吃步骤();
    return true;
  }

  /** 答 false 时那个动作不该做：它是连点的第二下，或者教学已经走到了别处。 */
  async 操作前退场(): Promise<boolean> {
    if (this.正在退场) return false;
    // Remembered before waiting, so that a card requested or put away during the exit makes the
    // answer false.
    const 序号 = this.切换序号;
    this.正在退场 = true;
    await this.提示?.退场();
    this.正在退场 = false;
    if (序号 !== this.切换序号) return false;
    this.收起();
    return true;
  }

  收起(): void {
    this.作废在路上的();
    this.提示?.remove();
    this.提示 = null;
  }

  private get 启用(): boolean {
    return this.阶段 === '文字' || this.阶段 === '拍照';
  }

  private get 没吃步骤中(): boolean {
    return this.阶段 === '等长按' || this.阶段 === '按过了';
  }

  /**
   * Goes through 返回餐次 rather than straight to the home entry, because the meal panel may already
   * be open.
   */
  private 开始(): void {
    this.保存进度('started');
    this.阶段 = '文字';
    this.返回餐次();
  }

  private 显示没吃步骤(): void {
    // The stage is set even if the target isn't there yet; 注册没吃入口 then finishes the job. 按过了 is
    // left alone so that success isn't asked for twice.
    if (!this.没吃步骤中) this.阶段 = '等长按';
    const 目标 = this.没吃目标?.();
    if (!目标?.isConnected) return;
    // The card goes before the panel closes. Its number is then outdated, so losing its target
    // with the panel doesn't trigger 返回餐次.
    this.收起();
    const 关闭 = this.关闭餐次面板;
    // Cleared before the call, so each registered close function runs at most once.
    this.关闭餐次面板 = null;
    关闭?.();
    this.展示(目标, this.阶段 === '按过了' ? 台词们.按对了() : 台词们.长按(), () => this.显示完成());
  }

  private 显示完成(): void {
    this.阶段 = '完成';
    if (this.入口?.isConnected) this.展示(this.入口, 台词们.完成(), () => this.离开());
  }

  private 离开(): void {
    this.停用();
    this.退出练习();
  }

  /**
   * Reaching started sets invited and started; reaching done sets all three.
   */
  private 保存进度(到: (typeof 各进度)[number]): void {
    for (const 进度 of 各进度.slice(0, 各进度.indexOf(到) + 1)) 设置教程标记(this.用户id, `diet-teaching-${进度}`);
  }

  /**
   * Stops a waiting timer and outdates any pending exit. Clearing the handle also tells 注册首页 that
   * no card is on its way.
   */
  private 作废在路上的(): number {
    clearTimeout(this.展示计时);
    this.展示计时 = undefined;
    return ++this.切换序号;
  }

  /** `接着` 是卡片上的主按钮或“跳过”要做的事。 */
  private 展示(目标: HTMLElement, 台词: 台词, 接着?: () => void): void {
    const 序号 = this.作废在路上的();
    const 画面 = { 目标, 步数: this.步数, ...台词 };
    const 排上 = () => {
      // A newer card or 收起 came in while the old card was leaving, so this request gives up.
      if (序号 !== this.切换序号) return;
      this.收起();
      if (台词.形式 !== '邀请') 滚到眼前(目标);
      this.展示计时 = setTimeout(() => {
        this.展示计时 = undefined;
        // The target may have been removed during the delay; then the lesson looks for its place
        // again instead of mounting a card on nothing.
        if (目标.isConnected) this.挂载提示(画面, 接着);
        else this.返回餐次();
      }, 展示延迟);
    };
    if (this.提示) void this.提示.退场().then(排上);
    else 排上();
  }

  /** 挂进目标所在的对话框：挂在外面，就被模态的面板挡得点不到。 */
  private 挂载提示(画面: 练习指引画面, 接着?: () => void): void {
    const 根 = 画面.目标.getRootNode();
    if (!(根 instanceof ShadowRoot)) throw new Error('饮食教学目标必须位于组件内');
    const 卡片 = new 教学卡片(画面);
    // Taken at mounting, because 收起 has raised the number since 展示 read it. It ties the listeners
    // to this card: once another step begins, a late tap on the main button does nothing.
    const 序号 = this.切换序号;
    卡片.监听发出事件<卡片操作>('操作', ({ detail }) => {
      // Pausing skips the number check, so it can end the lesson even from a card that is already
      // on its way out.
      if (detail !== '暂停') return 序号 === this.切换序号 ? 接着?.() : undefined;
      this.保存进度('invited');
      this.离开();
    });
    卡片.监听发出事件('目标离开', () => {
      if (序号 !== this.切换序号) return;
      this.收起();
      this.返回餐次();
    });
    this.提示 = 卡片;
    (画面.目标.closest('dialog') ?? 根).append(卡片);
  }
}
