/*
 * Holds the account actions that need consent: withdrawing AI consent, clearing local data,
 * signing out, deleting the account and resetting the app. 问了再做 wraps each one, so the
 * confirmation and the error message work alike. The deletions that go to the service run under
 * 盖着等, which covers the page until the answer arrives. Local data is removed after that answer, so
 * a refused deletion leaves it in place.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 清理本机业务数据, 清除本机数据 } from '../../shell/data/local-data';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 创建等候绒豆 } from '../../shell/kit/waiting-mascot';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 清理归因凭据 } from '../../shell/native/attribution';
import { 退出应用 } from '../../shell/native/device';
import { 取消全部本地通知 } from '../../shell/reminders/notifications';
import { 更新账号偏好, 读取本机偏好 } from '../../shell/session/preferences';
import { 删除存储, 删除用户的本机数据 } from '../../shell/storage-keys';
import type { 个人页面 } from './kit';
import { 删除云端账号 } from './requests';
import { 翻译固定文案 } from './texts';

export type 账号页面 = Pick<个人页面, '根' | '用户' | '删除操作id' | '退出登录'>;
/**
 * Taken from the translator's own parameter, so a title or message missing from its keys fails
 * type checking.
 */
type 词条 = Parameters<typeof 翻译固定文案>[0];

const 说 = (键: 词条) => 显示短提示(翻译固定文案(键));

/** 先问；答应了才做，没做成就说为什么。给了`动词`的回不了头。 */
const 问了再做 =
  (标题: 词条, 消息: 词条, 做: (页: 账号页面) => Promise<void> | void, 动词?: 词条) =>
  async (页: 账号页面): Promise<void> => {
    // Passing 动词 does two things: it labels the confirm button and turns on the dialog's last
    // flag. Leaving it out keeps both at their defaults.
    if (
      !(await 显示应用确认框(
        页.根,
        翻译固定文案(标题),
        翻译固定文案(消息),
        动词 && 翻译固定文案(动词),
        undefined,
        动词 !== undefined,
      ))
    )
      return;
    try {
      // Awaiting also accepts actions that return nothing, and puts their thrown errors and
      // rejected promises through the same catch.
      await 做(页);
    } catch (错误) {
      // 账号没有了，别处先知道：人已经在登录页，删除并没有失败。
      if (API管理器.已设置token()) 显示短提示(取错误文字(错误, 翻译固定文案('操作失败，请稍后重试。')));
    }
  };

/** 服务答了才走开：账号还在不在，这时谁也不知道，不能让人接着用。 */
async function 盖着等<结果>(根: ShadowRoot, 做: () => Promise<结果>): Promise<结果> {
  const 文字 = 翻译固定文案('正在处理…');
  const 层 = 创建元素('div', {
    className: 'profile-detail',
    role: 'dialog',
    ariaLabel: 文字,
    children: 创建等候绒豆(文字, true),
  });
  // The callback given to 打开交互层 reads this variable anew at each call, so it answers false during
  // the wait and true afterwards.
  let 等着 = true;
  打开交互层(根, 层, 层, 'fade', undefined, () => !等着);
  try {
    return await 做();
  } finally {
    // Cleared before the layer is closed, so the callback no longer says no. The finally block
    // runs on failure too, and the original error still reaches the caller after the layer is
    // gone.
    等着 = false;
    await new Promise<void>((关上了) => 关闭交互层(层, true, 关上了));
  }
}

const 问了再撤回 = 问了再做(
  '撤回第三方 AI 数据处理同意？',
  '撤回后不会再向第三方 AI 发送新的文字、照片或档案数据；手动记录、档案查看等功能不受影响。',
  (页) => {
    更新账号偏好(页.用户.id, { aiConsent: null });
    说('已撤回。下次使用 AI 功能前会重新征求同意。');
  },
);

/** 以前版本的同意也还记在账号上，一样收得回。 */
export const 撤回AI同意 = async (页: 账号页面): Promise<void> =>
  读取本机偏好(页.用户.id).aiConsent ? 问了再撤回(页) : 说('下次使用 AI 功能时会再次向你说明并征求同意。');

export const 清除缓存 = 问了再做(
  '确认清除本机缓存？',
  '将清除本机草稿、历史、待同步协议打卡、分析设置和缓存；不会退出账号或删除云端数据。',
  async () => {
    清理本机业务数据();
    await 清除本机数据(true);
    说('本机数据已清除。');
  },
  '清除',
);

export const 退出账号 = 问了再做('确认退出账号？', '退出不会删除数据，重新登录后仍可恢复。', (页) => 页.退出登录());

export const 删除账号 = 问了再做(
  '确认删除账号',
  '此操作会永久删除档案、协议、装备、记忆、聊天、饮食、照片、报告、健康、周期资料、成就和反馈，无法恢复；退出账号或清除本机缓存不会执行这些删除。',
  async (页) => {
    // The id is taken before signing out, because the local clean-up still needs it after the
    // service has deleted the account.
    const { id } = 页.用户;
    // If this throws, the lines below are skipped: the local data stays and the user remains
    // signed in. Signing out comes last, once the user's local data is gone.
    await 盖着等(页.根, () => 删除云端账号(id, 页.删除操作id));
    清理归因凭据();
    删除用户的本机数据(id);
    await 页.退出登录();
  },
  '永久删除',
);

/**
 * Loads the page again without its query or hash, for when the app can't close itself.
 */
const 无法退出时回退 = () => location.replace(location.pathname);

export const 重置为全新安装 = 问了再做(
  '确认重置为全新安装状态？',
  '将永久删除云端账号及档案、协议、记忆、聊天、饮食、照片和报告等全部业务数据，同时清除手机上的登录信息、本地数据库、草稿、历史、离线缓存和本地通知，然后退出应用。此操作无法恢复。',
  async (页) => {
    // Without a remote service the data lives in the front-end database, so that is reset instead
    // of an account being deleted.
    if (有远端服务) await 盖着等(页.根, () => 删除云端账号(页.用户.id, 页.删除操作id));
    else await API管理器.重置纯前端数据库();
    await 取消全部本地通知();
    // 页面关掉的那一刻还有人要写存储。
    window.addEventListener('pagehide', () => 删除存储(() => true));
    // The pagehide listener is registered before this and before the exit, so it is in place
    // however the page goes away. If the exit is rejected, the fallback navigation leaves the page
    // and triggers it as well.
    await 清除本机数据(false);
    await 退出应用().catch(无法退出时回退);
  },
  '永久删除',
);
