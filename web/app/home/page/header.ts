/*
 * Keeps the home page header current: greeting, date, theme button and an optional bell with its
 * unread badge. Assigning 未读 stores the number and redraws the bell, so the caller has no separate
 * refresh to call. Visible text is compared with what is on screen before it is written, which
 * leaves unchanged nodes alone.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 主题管理器 } from '../../../toolkit/page/theme-manager';
import { 双语, 填入文案, 格式化数字 } from '../../../toolkit/texts';
import { 写日期 } from '../../protocol/preview/texts';
import { 创建图标按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建品牌字标 } from '../../shell/kit/wordmark';
import { 轻触再 } from '../../shell/native/haptics';
import { 新手任务开启 } from '../starter-tasks';
import { 翻译固定文案, 翻译项目词条 } from '../texts';

export type 头部配置 = {
  用户id: string;
  打开教学: () => void;
  /** 不给就没有铃铛：公告只在远程服务那里。 */
  打开公告?: (() => void) | undefined;
};

const 是深色 = () => document.documentElement.dataset.theme === 'dark';

/** 建一次，以后只改里面的字：按钮不换，从各层回来的焦点就有处可落。 */
export class 首页头部 {
  readonly 元素: HTMLElement;
  readonly 铃铛: HTMLButtonElement | null;
  private readonly 用户id: string;
  private readonly 问候 = 创建元素('h1');
  private readonly 日期 = 创建元素('time');
  private readonly 角标 = 创建元素('span', { className: 'home-badge', 'aria-hidden': 'true' });
  private readonly 主题按钮 = 创建图标按钮('moon', '', {
    onclick: 轻触再(() => {
      主题管理器.设置本机主题(是深色() ? '亮色' : '暗色');
      this.刷新主题按钮();
    }),
  });
  private 未读数 = 0;

  constructor({ 用户id, 打开教学, 打开公告 }: 头部配置) {
    this.用户id = 用户id;
    this.铃铛 = 打开公告 ? 创建图标按钮('bell', '', { 'data-notice-bell': 'true', onclick: 轻触再(打开公告) }) : null;
    const 教学 = 创建图标按钮('help', 翻译固定文案('教学清单'), { onclick: 轻触再(打开教学) });
    this.元素 = 创建元素('header', {
      className: 'home-header',
      children: [
        创建品牌字标(),
        创建元素('div', { className: 'home-tools', children: [教学, this.主题按钮, this.铃铛] }),
        创建元素('div', { className: 'home-greeting', children: [this.问候, this.日期] }),
      ],
    });
    this.铃铛?.append(this.角标);
    // Goes through the setter to give the bell its first label and badge state, so 铃铛 has to be
    // assigned already.
    this.未读 = 0;
    this.刷新主题按钮();
  }

  问好(昵称: string | null | undefined, 业务日期: string): void {
    // A name of blanks trims to an empty string and falls back too, hence || and not ??.
    const 称呼 = 昵称?.trim() || 翻译固定文案('新朋友');
    const 问候 = 双语(`你好，${称呼}`, `Hi, ${称呼}`);
    if (this.问候.textContent !== 问候) this.问候.textContent = 问候;
    if (this.日期.dateTime === 业务日期) return;
    this.日期.dateTime = 业务日期;
    this.日期.textContent = 写日期(业务日期, { month: 'short', day: 'numeric', weekday: 'short' });
  }

  get 未读(): number {
    return this.未读数;
  }

  set 未读(数: number) {
    this.未读数 = 数;
    if (!this.铃铛) return;
    this.铃铛.ariaLabel = 填入文案(翻译项目词条(数 > 0 ? '公告入口有未读' : '公告入口无未读'), { n: 数 });
    // 99 shows as it is, 100 becomes 99+, and 0 leaves the badge empty.
    const 文字 = 数 > 99 ? '99+' : 数 > 0 ? 格式化数字(数) : '';
    if (this.角标.textContent !== 文字) this.角标.textContent = 文字;
    // While 新手任务开启 holds, the empty badge stays visible even at 0.
    this.角标.hidden = 数 === 0 && !新手任务开启(this.用户id);
  }

  刷新主题按钮(): void {
    const 名称 = 翻译项目词条(是深色() ? '切换到浅色模式' : '切换到深色模式');
    // The title doubles as the memory of the drawn state; a match means the icon is right already.
    if (this.主题按钮.title === 名称) return;
    Object.assign(this.主题按钮, { ariaLabel: 名称, title: 名称 });
    this.主题按钮.replaceChildren(创建线条图标(是深色() ? 'sun' : 'moon', 22));
  }
}
