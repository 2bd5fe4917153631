/*
 * Walks a new account through four short pages and hands the nickname and gender to 完成回调 at the
 * end. 当加载时 reads the profile, merges in unsaved answers and works out where to resume; 问下去 then
 * shows one page, saves it and calls itself for the next. Going back is the same call with a lower
 * page number, and a page number past the end means done. A login transition can wait for the
 * first page through 准备进门接入, so every way out of loading has to report to it.
 */
import { 组件基类 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 读取用户档案 } from '../../shell/data/profiles';
import { 保存错误文字 } from '../../shell/kit/error-text';
import { 创建加载失败视图 } from '../../shell/kit/failure/load-error-view';
import { 创建流程出口 } from '../../shell/kit/flow-page';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建加载中视图 } from '../../shell/kit/loading-view';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 先接返回 } from '../../shell/layers/back-first';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 带上没存的, 记下回答 } from '../skin/answer-box';
import { 块 } from '../skin/controls';
import { 创建欢迎页, 创建称呼性别页, 创建身高体重页, type 基础资料草稿, 定称呼, 定身材, 起草 } from './meet-pages';
import { 需要来源问卷 } from './next-step';
import { 创建标题块, 问一页 } from './parts';
import { 来源问卷页 } from './source-page';
import { 翻译固定文案 } from './texts';

export type 基础档案 = { nickname: string; gender: string };

/**
 * Maps the saved step to the page to ask next. Saved 1 gives page 2, saved 4 gives page 3, and
 * saved 6 gives page 4, matching the 步 values in 页们.
 */
export const 步骤转页码 = (步: number): number => (步 <= 0 ? 1 : 步 <= 3 ? 2 : 步 <= 5 ? 3 : 4);

/** 每一页：统计里的名字，确认后存下的步数，内容，和要存的字段。 */
const 页们 = [
  { step: 'welcome', 步: 1, 内容: () => 创建欢迎页(false), 字段: () => ({}) },
  {
    step: 'name_gender',
    步: 4,
    内容: (草稿: 基础资料草稿) => 创建称呼性别页(草稿, false),
    字段: ({ nickname, gender }: 基础资料草稿) => ({ nickname: 定称呼(nickname), gender }),
  },
  {
    step: 'body',
    步: 6,
    内容: (草稿: 基础资料草稿) => 创建身高体重页(草稿, true),
    字段: (草稿: 基础资料草稿) => ({ birthday: 草稿.birthday, ...定身材(草稿) }),
  },
  {
    step: 'done',
    步: 6,
    内容: ({ nickname }: 基础资料草稿) => ({
      大Mirvo: true,
      姿势: 吉祥物姿势图.比耶,
      气泡: 双语('认识你真好！', 'Lovely to meet you!'),
      按钮: 双语('出发吧', 'Let’s go'),
      卡内容: 创建标题块(
        双语(`都记下啦，${定称呼(nickname)}`, `All set, ${定称呼(nickname)}`),
        双语('接下来看看你的皮肤，一起定一份计划。', 'Next, we’ll look at your skin and make a plan together.'),
      ),
    }),
    字段: () => ({}),
  },
];

/** 账号没能直接记为建档完成时走的四页。每页确认就存，重新打开接着问下一页。 */
export class 基础档案引导 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-basic-profile-onboarding', 基础档案引导);
  }

  private readonly 容器 = 块('meet-page');
  private readonly 用户id: string;
  private readonly 完成回调: (档案: 基础档案) => void;
  private 首屏就绪: ((头像: HTMLElement | null) => void) | null = null;
  private 首屏已通知 = false;

  constructor(用户id: string, 完成回调: (档案: 基础档案) => void) {
    super();
    this.用户id = 用户id;
    this.完成回调 = 完成回调;
  }

  /** 登录的幕布要飞向第一页的 Mirvo，落定之前它先不说话。没有这样一页就答 null。 */
  准备进门接入(): Promise<HTMLElement | null> {
    // Once the first page has been announced, a new promise would never settle, so the answer is
    // null at once.
    if (this.首屏已通知) return Promise.resolve(null);
    this.容器.classList.add('meet-entering');
    return new Promise((就绪) => {
      this.首屏就绪 = 就绪;
    });
  }

  显示首屏气泡(): void {
    this.容器.classList.remove('meet-entering');
  }

  private 通知首屏就绪(头像: HTMLElement | null): void {
    this.首屏已通知 = true;
    this.首屏就绪?.(头像);
    // Dropped after use, so later pages that report again don't call it a second time.
    this.首屏就绪 = null;
  }

  protected override async 当加载时(): Promise<void> {
    this.style.display = 'block';
    this.注册清理(先接返回(() => this.按页头的返回()));
    this.容器.replaceChildren(创建加载中视图(双语('正在加载…', 'Loading…')));
    // 资料以后也能填：从哪一页都能先进应用。
    const 出口 = 创建流程出口(() => this.完成回调({ nickname: '', gender: '' }), 双语('以后再填', 'Fill in later'));
    this.shadow.append(创建页面通用样式(), this.容器, 出口);
    try {
      const 档案 = 带上没存的(this.用户id, await 读取用户档案());
      const { basicProfileStep, basicProfileComplete } = 档案?.onboardingStages ?? {};
      const 草稿 = 起草(档案);
      const 齐了 = Boolean(定称呼(草稿.nickname) && 草稿.gender);
      // A finished profile gets 5, one past the last page, which makes 问下去 call back without
      // showing anything.
      const 页码 = basicProfileComplete === true ? 页们.length + 1 : 步骤转页码(Number(basicProfileStep) || 0);
      // Later pages need both nickname and gender. Someone resuming at page 3 without a gender is
      // sent to page 2 with a message, and so is a finished profile that lacks one.
      const 缺了 = 页码 > 2 && !齐了;
      // Not awaited, so loading ends when the first page is up. Errors from later pages go to
      // 报告错误, not to the load-failure view below.
      this.问下去(草稿, 缺了 ? 2 : 页码, 缺了 ? 翻译固定文案('基础档案不完整，请返回补充。') : '').catch(
        (错误: unknown) => this.报告错误(错误),
      );
    } catch (错误) {
      this.通知首屏就绪(null);
      this.容器.replaceChildren(创建加载失败视图(错误, () => this.刷新()));
    }
  }

  /** 手机的返回键和页头的箭头是同一件事；正在存的时候两个都不理。 */
  private 按页头的返回(): boolean {
    const 箭头 = this.容器.querySelector<HTMLElement>('[data-flow-title] button');
    if (!箭头?.closest('[inert]')) 箭头?.click();
    // True whenever there is an arrow, even an inert one: during a save the back key is used up
    // without doing anything.
    return 箭头 !== null;
  }

  private 保存档案(字段: object, basicProfileStep: number, basicProfileComplete: boolean): Promise<void> {
    const 并入 = { onboardTasks: { info: false }, onboardingStages: { basicProfileStep, basicProfileComplete } };
    return 记下回答({ _id: this.用户id }, { 字段, 并入 });
  }

  private async 问下去(草稿: 基础资料草稿, 页码: number, 错误 = ''): Promise<void> {
    const 页 = 页们[页码 - 1];
    // Reports before either return below, or whoever waits for the first page would wait forever.
    if (!页 || !this.isConnected) this.通知首屏就绪(null);
    if (!this.isConnected) return;
    if (!页) return this.完成回调({ nickname: 定称呼(草稿.nickname), gender: 草稿.gender });
    const 是末页 = 页码 === 页们.length;
    // Asked only on the last page; earlier pages skip the request.
    const 要问来源 = 是末页 && (await 需要来源问卷(this.用户id));
    void 记录漏斗事件(this.用户id, 'signup_step_viewed', { step: 页.step });
    const 回答 = 问一页(this.容器, 页码 > 1, {
      ...页.内容(草稿),
      步骤: 页码,
      留空进度: true,
      标题: 双语(`认识你 · ${页码} / 4`, `Getting to know you · ${页码} / 4`),
      // When the source questionnaire is still to come, this answers true without saving, because
      // marking the profile complete now would skip the questionnaire if the app were closed in
      // between.
      保存: () => 要问来源 || this.保存档案(页.字段(草稿), 页.步, 是末页),
    });
    // The page has to be in the container by now, since its picture is looked up there.
    this.通知首屏就绪(this.容器.querySelector('main img'));
    if (错误) {
      this.容器.querySelector('.skin-save-error')?.append(错误);
      失败反馈();
    }
    if ((await 回答) === 'close') return this.问下去(草稿, 页码 - 1);
    void 记录漏斗事件(this.用户id, 'signup_step_submitted', { step: 页.step });
    if (要问来源) {
      await 来源问卷页(this.容器, this.用户id, false);
      try {
        // The fields were stored by earlier pages; only the step and the complete mark are written
        // here.
        await this.保存档案({}, 页.步, true);
      } catch (错误) {
        // Shows the last page again with the error. It asks 需要来源问卷 afresh, so an answered
        // questionnaire need not come up twice.
        return this.问下去(草稿, 页码, 保存错误文字(错误));
      }
    }
    if (是末页) 成功反馈();
    return this.问下去(草稿, 页码 + 1);
  }
}
