import { 已同意隐私条款, 隐私同意页 } from '../consent-page/consent-page';
import { 登录过渡幕布 } from '../curtain/curtain';
import { 等待首页入场 } from '../curtain/home-entry';
import { 登录页面 } from '../login/login-page';
import type { 当前用户 } from '../session/current-user';
import { 加载登录会话 } from '../session/session';

type 登录配置 = {
  影子: ShadowRoot;
  显示: (页面: HTMLElement) => void;
  /** 答 false 表示这个人又退出了登录。 */
  准备账号: (用户: 当前用户) => Promise<boolean>;
  进入首页: (用户: 当前用户) => void;
  失败: (错误: unknown) => void;
};

/** 没有登录的人先同意隐私条款，再登录；登录后盖着幕布，直到首页画好。 */
export function 带人登录({ 影子, 显示, 准备账号, 进入首页, 失败 }: 登录配置): void {
  const 登录后 = async () => {
    const 幕布 = new 登录过渡幕布(影子);
    幕布.开始();
    try {
      const { 用户 } = await 加载登录会话();
      if (!用户) return 幕布.取消();
      幕布.设置文案(!用户.hasOnboarded, 用户.nickname);
      if (!(await 准备账号(用户))) return 幕布.取消();
      await 幕布.接入(() => 等待首页入场(() => 进入首页(用户)));
    } catch (错误) {
      幕布.取消();
      失败(错误);
    }
  };
  const 去登录 = () => 显示(new 登录页面(登录后));
  if (已同意隐私条款()) return 去登录();
  const 同意页 = new 隐私同意页();
  同意页.addEventListener('完成', 去登录, { once: true });
  显示(同意页);
}
