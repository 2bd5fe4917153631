/*
 * Signs a user in at start, keeps the account fresh and signs out. 加载登录会话 asks the service through
 * 读取当前账号, and on a native platform can fall back to the cached user. An accepted answer goes
 * through 采用账号, which saves the user, announces the account and starts the preference and time
 * zone sync. A sign-in can change during a request, so the token is read before asking and
 * compared again before the answer is used.
 */
import { Capacitor } from '@capacitor/core';
import { 应用本地登录契约, 时区契约, 账号契约 } from '../../../toolkit/contracts/api/account';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import type { JSON值 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志, 记下失败 } from '../../../toolkit/contracts/log';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { API管理器, 暂停接口失败提示 } from '../../../toolkit/request/api-manager';
import { 安静调用, type 调用结果 } from '../../../toolkit/request/call';
import {
  网络请求错误,
  获得接口错误提示,
  解析服务不可用标记,
  解析服务升级标记,
} from '../../../toolkit/request/failure-texts';
import { 令牌的用户id } from '../../../toolkit/request/token-user';
import { 写入存储, 刚送过删除, 删除用户的本机数据, 删除过时存储, 存储键, 清掉存储, 读取存储 } from '../storage-keys';
import { 先问的 } from './ask-ahead';
import { 登记业务日期锚点, 设备时区, 跟上设备时区 } from './business-day';
import { 保存当前用户, type 当前用户, 当前用户模式, 获得当前用户, 设置当前用户, 读取缓存用户 } from './current-user';
import { 同步教程标记 } from './mark-sync';
import { 写下设置, 同步账号偏好 } from './preferences';
import { 取服务状态 } from './service-status';
import { 通知别处改动, 通知数据已变, 通知账号已载入, 重置会话数据 } from './signals';
import { 补传来源问卷答案 } from './signup-source';

export type 登录会话 = { 用户: 当前用户 | null; 来源: 'remote' | 'cache' };

const 读账号 = 宽读(账号契约, 当前用户模式);
/** 等它的工夫里改了设置，或者改过的送到了，答的就是以前的：收回的同意不能又回来。 */
async function 问账号(token: string | null): Promise<调用结果<typeof 读账号>> {
  // Taken before the request and compared afterwards: a different value means settings were
  // written meanwhile, so the question is asked again. A failed answer or a changed token ends the
  // repeat, because the callers deal with both.
  const 问时的 = 写下设置();
  const 响应 = await 安静调用(读账号, {}, { 授权token: token, 离线也问: true });
  return 响应.status !== 'success' || 令牌换了(token) || 写下设置() === 问时的 ? 响应 : 问账号(token);
}
/**
 * Holds the question asked early, so that 读取当前账号 can take its answer instead of sending a second
 * request.
 */
const 先问的账号 = new 先问的<Awaited<ReturnType<typeof 问账号>>>();
/** 启动时还有别的要等：先问着，`加载登录会话` 再采用。 */
export const 先问账号 = (): void => 先问的账号.先问(() => 问账号(API管理器.获得token()));
const 连不上 = (原因: JSON值) => new 网络请求错误('暂时无法连接服务，请检查网络后重试。', 原因);

/** 服务自己说它在升级或出了问题，用哪种状态说的都不作数成拒绝。 */
const 服务不在 = (数据: JSON值) => 解析服务升级标记(数据) !== null || 解析服务不可用标记(数据);
const 令牌换了 = (token: string | null) => API管理器.获得token() !== token;

/** 没有人登录时用户为 null。手机上够不着服务，就用上次留下的用户；`信号` 触发了就不动他。 */
export async function 加载登录会话(信号?: AbortSignal): Promise<登录会话> {
  删除过时存储();
  try {
    // A null account leads to the local sign-in only in LOCAL_MODE; elsewhere it simply means
    // nobody is signed in.
    const 用户 = (await 读取当前账号()) ?? (环境变量.LOCAL_MODE ? await 本地登录() : null);
    return { 用户, 来源: 'remote' };
  } catch (错误) {
    // An aborted caller gets its abort reason here, before 载入缓存用户 replaces the current user.
    信号?.throwIfAborted();
    if (取服务状态(错误) || !Capacitor.isNativePlatform() || !读取缓存用户()) throw 错误;
    return 载入缓存用户();
  }
}

async function 本地登录(): Promise<当前用户 | null> {
  const 响应 = await 安静调用(应用本地登录契约, {});
  // Throwing lets 加载登录会话 consider the cached user, while a plain refusal below gives null and
  // counts as an answer.
  if (响应.status === 'unexpected') throw 连不上(响应.data);
  if (响应.status === 'fail') return null;
  const 过期的人 = 读取存储(存储键.登录过期了);
  // 自己注册的人要再登录：换成内置的账号，她的东西会像是都没了。
  if (过期的人 && 过期的人 !== 令牌的用户id(响应.data.token)) {
    location.replace('/login.html');
    // This promise never settles, so the callers do not carry on without a user while the page is
    // being replaced.
    return new Promise(() => undefined);
  }
  // The token has to be set first, because 读取当前账号 reads it from API管理器.
  API管理器.设置token(响应.data.token);
  return 读取当前账号();
}

/** 答 null 表示没有登录，或者等回答时换了人；够不着服务则抛出。 */
export async function 读取当前账号(): Promise<当前用户 | null> {
  const token = API管理器.获得token();
  const 响应 = await (先问的账号.取() ?? 问账号(token));
  if (令牌换了(token)) return null;
  if (响应.status === 'success') {
    const 用户 = 响应.data;
    采用账号(用户, 用户, token);
    补传来源问卷答案(用户.id, 用户.signupSourceAnswered).catch(记下失败('补传来源问卷答案失败'));
    return 用户;
  }
  // This check comes before a 'fail' is taken as a refusal; otherwise an upgrade notice from the
  // service would sign the user out.
  if (服务不在(响应.data)) throw new 网络请求错误(获得接口错误提示(响应), 响应.data);
  if (响应.status === 'unexpected') throw 连不上(响应.data);
  // Only a real refusal gets this far, so the session is ended as expired.
  退出登录清理('过期');
  return null;
}

/** 用户可能只更新了几项；服务的回答给出跟着账号走的其余东西。 */
function 采用账号(用户: 当前用户, 回答: 当前用户, token: string | null): void {
  写入存储(存储键.登录过期了, null);
  保存当前用户(用户);
  // The marks come from 回答, because 回到前台刷新账号 copies only five fields into 用户 and seenMarks is not
  // among them.
  const 服务端 = { 已展示: 回答.seenMarks, 已看集合: 回答.seenSets };
  通知账号已载入({ 用户id: 用户.id, token, 服务端 });
  void 同步账号偏好(用户.id, token, 回答.preferences);
  登记业务日期锚点(回答.calendar.businessDate);
  void 对好时区(用户);
}

/** 就地改这份记录，答改了没有；没改成的，下次回到前台再来。 */
export async function 同步设备时区(用户: 当前用户): Promise<boolean> {
  const timeZone = 设备时区();
  if (!timeZone || timeZone === 用户.timeZone) return false;
  const 响应 = await 安静调用(时区契约, { timeZone });
  if (响应.status !== 'success') {
    void 获得网页日志().warn('同步设备时区失败', 响应.data);
    return false;
  }
  const 新的 = 响应.data;
  // The record is changed in place, so 对好时区 can still recognise the same object after its wait.
  用户.timeZone = 新的.timeZone;
  用户.calendar = { businessDate: 新的.businessDate, weekStartDate: 新的.weekStartDate };
  return true;
}

/** 人到了别处：眼前马上就是这里的日子；服务知道以后，它按日子答过的都旧了。 */
async function 对好时区(用户: 当前用户): Promise<void> {
  // Started but not awaited yet: its zone comparison runs at once, and the local day below does
  // not wait for the network.
  const 告诉服务 = 同步设备时区(用户);
  跟上设备时区(用户);
  // Compares the object, not the id, so a record that was replaced during the wait is not saved
  // over the newer one.
  if (!(await 告诉服务) || 获得当前用户() !== 用户) return;
  保存当前用户(用户);
  登记业务日期锚点(用户.calendar.businessDate);
  通知数据已变();
  通知别处改动();
}

export function 载入缓存用户(): { 用户: 当前用户; 来源: 'cache' } {
  const 用户 = 读取缓存用户();
  if (!用户) throw new Error('本机没有可离线使用的缓存用户');
  // The old user and the session data go first, so nothing in memory from the former user is shown
  // under the cached one.
  设置当前用户(null);
  重置会话数据();
  跟上设备时区(用户);
  设置当前用户(用户);
  通知账号已载入({ 用户id: 用户.id, token: API管理器.获得token() });
  return { 用户, 来源: 'cache' };
}

/** 只带回服务会在别处改的几项：名字和头像以这台设备上刚改过的为准。 */
export async function 回到前台刷新账号(问到后?: () => void): Promise<'正常' | '没人答' | '登录失效'> {
  const 回来的 = 获得当前用户();
  if (!回来的) return '正常';
  void 对好时区(回来的);
  const token = API管理器.获得token();
  const 响应 = await 问账号(token);
  if (令牌换了(token)) return '正常';
  // No usable answer leaves the account as it was; the tutorial marks are still synced.
  if (响应.status === 'unexpected') {
    void 同步教程标记();
    return '没人答';
  }
  // This only reports that the sign-in is no longer accepted; the caller has to act on '登录失效',
  // since nothing is cleared here.
  if (响应.status === 'fail') return 服务不在(响应.data) ? '没人答' : '登录失效';
  const 回答 = 响应.data;
  // Read again after the wait, since the record may have been replaced; an answer for another id
  // is dropped.
  const 用户 = 获得当前用户();
  if (用户?.id !== 回答.id) return '正常';
  const { timeZone, experienceImprovementEnabled, calendar, signupSourceAnswered, safeRepeats } = 回答;
  Object.assign(用户, { timeZone, experienceImprovementEnabled, calendar, signupSourceAnswered, safeRepeats });
  采用账号(用户, 回答, token);
  问到后?.();
  return '正常';
}

/** 没送到的留在设备上，等这个人再登录；服务不认登录了的，写到一半的话也留着。 */
export function 退出登录清理(因为: '过期' | '退出' = '退出'): void {
  暂停接口失败提示(5000);
  // The token must be read before it is cleared: the user id comes from it, and a null token later
  // shows that nobody was signed in.
  const token = API管理器.获得token();
  const 用户id = 令牌的用户id(token) ?? '';
  API管理器.清除token();
  清掉存储(因为);
  if (因为 === '过期' && 刚送过删除(用户id)) 删除用户的本机数据(用户id);
  // 没有登录页的本地账号，自己退出的也记着是谁。本来就没有登录的，不是过期。
  else if (token !== null && (因为 === '过期' || 环境变量.LOCAL_MODE)) 写入存储(存储键.登录过期了, 用户id);
  设置当前用户(null);
  登记业务日期锚点(null);
  重置会话数据();
}
