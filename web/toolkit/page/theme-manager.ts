/*
 * Keeps the page's current theme and writes it as `dark` or `light` on the root element. Choices
 * go through `选用`, which applies the theme, raises a counter and announces the change. Slow calls
 * remember the counter and compare it afterwards, so an old answer or failure cannot undo a newer
 * choice.
 */
import * as z from 'zod';
import { 宽读 } from '../contracts/api/contract';
import { 修改用户配置契约, 用户配置契约 } from '../contracts/api/session';
import { 本机存储 } from '../contracts/device-storage';
import { 安静调用, 调用 } from '../request/call';

const 主题模式 = z.enum(['亮色', '暗色', '系统']);
export type 主题 = z.infer<typeof 主题模式>;

const 本机主题键 = 'tovk-theme-local';
const 系统偏好暗色 = matchMedia('(prefers-color-scheme: dark)');

/** 本机选过的主题优先；没有才问服务里的用户设置。事件：变化。 */
class 主题管理器类 extends EventTarget {
  当前主题: 主题 = '系统';
  /** 每次选择都加一：迟到的回答不能盖住后来的选择。 */
  private 次序 = 0;

  async 初始化(从数据库加载 = true): Promise<void> {
    // 先跟上系统：没有网时打开，问不到用户的主题。
    系统偏好暗色.onchange = () => {
      if (this.当前主题 === '系统') this.应用主题();
    };
    // A missing or unknown stored value fails the parse and is treated as no choice.
    const 本机 = 主题模式.safeParse(本机存储.读(本机主题键));
    if (本机.success) this.选用(本机.data);
    else if (从数据库加载) await this.加载用户主题();
    else this.选用('系统');
  }

  应用主题(): void {
    const 暗 = this.当前主题 === '暗色' || (this.当前主题 === '系统' && 系统偏好暗色.matches);
    document.documentElement.dataset.theme = 暗 ? 'dark' : 'light';
  }

  设置本机主题(主题: 主题): void {
    本机存储.写(本机主题键, 主题);
    this.选用(主题);
  }

  /** 先换上再保存；没存成就换回来。 */
  async 设置主题(主题: 主题): Promise<void> {
    const 原主题 = this.当前主题;
    const 本次 = this.选用(主题);
    try {
      await 调用(修改用户配置契约, { theme: 主题 });
    } catch (错误) {
      // If this choice was number 5 and a later one made it 6, the old theme is not restored.
      if (this.次序 === 本次) this.选用(原主题);
      throw 错误;
    }
  }

  private 选用(主题: 主题): number {
    this.当前主题 = 主题;
    this.应用主题();
    this.次序 += 1;
    this.dispatchEvent(new Event('变化'));
    return this.次序;
  }

  private async 加载用户主题(): Promise<void> {
    const 本次 = this.次序;
    const { status, data } = await 安静调用(宽读(用户配置契约, z.object({ theme: z.unknown() })), {});
    if (status === 'unexpected') {
      // 换主题的按钮要知道现在是哪一种。
      this.应用主题();
      throw new Error(`加载主题失败：${typeof data === 'string' ? data : JSON.stringify(data)}`);
    }
    // A theme was chosen while the request was under way, and that choice stands.
    if (this.次序 !== 本次) return;
    // 没有登录的系统用户时服务会拒绝；不认识的主题按亮色显示。
    this.选用(status === 'fail' ? '系统' : 主题模式.catch('亮色').parse(data.theme));
  }
}

export const 主题管理器 = new 主题管理器类();
