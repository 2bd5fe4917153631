/*
 * Leads a person from the consent page through the login page to the first screen behind a
 * curtain. Consent and login both end in the same entry routine, which loads the session, prepares
 * the home page and then lets the curtain join it. An error there may lead to the profile
 * questions instead; otherwise it is reported through the configuration's callbacks. One abort
 * signal silences the outcome, and a separate controller ends a wait that takes too long.
 */
import { 等待可取消任务 } from '../../../toolkit/contracts/abort';
import { 有远端服务, 环境变量 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 网络请求错误, 超时码 } from '../../../toolkit/request/failure-texts';
import { 已同意隐私条款, 隐私同意页 } from '../consent/consent-page';
import { type 入场目标, 登录过渡幕布 } from '../curtain/curtain';
import { 等待首页入场 } from '../curtain/home-entry';
import { 登录页面 } from '../login/login-page';
import type { 当前用户 } from '../session/current-user';
import { 加载登录会话, type 登录会话 } from '../session/session';

/** 服务一直不答，幕布最多盖这么久。 */
const 幕布时限 = 30_000;
const 等首屏 = 3000;

/** 本地的路发不了短信：退出以后，再同意一次就是登录。 */
const 只有本地账号 = 环境变量.LOCAL_MODE && !有远端服务;

export type 建档页 = { 准备进门接入(): Promise<HTMLElement | null>; 显示首屏气泡(): void };

type 登录配置 = {
  影子: ShadowRoot;
  /** 触发后这次登录不再改变屏幕。 */
  信号: AbortSignal;
  显示(页面: HTMLElement): void;
  已同意(): void;
  /** 令牌刚到手，还没问账号。 */
  登录了(): void;
  /** 答一个画出首页的函数。 */
  准备首页(用户: 当前用户, 来源: 登录会话['来源']): Promise<() => void>;
  /** 这个错误是说要先问基础档案的话，答一个显示它的函数。 */
  改问档案(错误: unknown): (() => Promise<建档页 | null>) | null;
  已进入(用户: 当前用户): void;
  失败(错误: unknown): void;
};

/** 没有登录的人先同意隐私条款，再登录。 */
export function 带人登录(配置: 登录配置): void {
  if (已同意隐私条款() && !只有本地账号) {
    配置.已同意();
    return 配置.显示(new 登录页面(() => 带进首页(配置)));
  }
  const 同意页 = new 隐私同意页();
  同意页.addEventListener('完成', () => (只有本地账号 ? void 带进首页(配置) : 带人登录(配置)), { once: true });
  配置.显示(同意页);
}

/** 档案迟迟读不来，就先拉开幕布，让人看着它加载。 */
async function 等待建档入场(页: 建档页 | null): Promise<入场目标> {
  // A missing page gives null at once; a slow one is waited for at most 3000 ms.
  const 角色 = await 最多等(页?.准备进门接入() ?? null, 等首屏);
  return { 角色, 区块: [], 到位: () => 页?.显示首屏气泡() };
}

/** 幕布最后总会拉开，后面是首页、基础档案或者错误页。从不抛出：人已经登录了，登录页不该再说失败。 */
async function 带进首页({ 影子, 信号, 登录了, 准备首页, 改问档案, 已进入, 失败 }: 登录配置): Promise<void> {
  const 太久 = new AbortController();
  const 不等了 = () => 太久.abort(new 网络请求错误('暂时无法连接服务，请检查网络后重试。', 超时码));
  const 幕布 = new 登录过渡幕布(影子, 不等了);
  const 准备 = async () => {
    const { 用户, 来源 } = await 加载登录会话();
    // The session may arrive after cancellation; throwing here skips preparing the home page, and
    // the catch below then reports nothing.
    信号.throwIfAborted();
    if (!用户) throw new Error('登录已失效');
    幕布.设置文案(!用户.hasOnboarded, 用户.nickname);
    return { 用户, 画首页: await 准备首页(用户, 来源) };
  };
  const 计时 = setTimeout(不等了, 幕布时限);
  信号.addEventListener('abort', () => 幕布.取消(), { once: true });
  幕布.开始();
  登录了();
  try {
    const { 用户, 画首页 } = await 等待可取消任务(准备(), 太久.signal);
    await 幕布.接入(() => 等待首页入场(画首页));
    if (!信号.aborted) 已进入(用户);
  } catch (错误) {
    // After an abort the error is not even examined, so neither the profile questions nor the
    // failure callback can change the screen.
    const 显示档案 = 信号.aborted ? null : 改问档案(错误);
    if (显示档案) return await 幕布.接入(async () => 等待建档入场(await 显示档案()));
    幕布.取消();
    if (!信号.aborted) 失败(错误);
  } finally {
    clearTimeout(计时);
  }
}
