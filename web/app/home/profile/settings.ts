/*
 * Builds the account and settings page and the smaller pages and dialogs that open from it. Rows
 * are made from the state at hand and grouped into cards; a missing service, platform or record
 * leaves its row out. Switches that depend on an answer, from the service or from a confirmation,
 * are set afterwards to the state that really holds, not to the one tapped. Changes to the phone
 * number or the data-use switch refill two text slots, while clearing the cache rebuilds the whole
 * area.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 偏好开关 } from '../../../toolkit/contracts/account';
import { 有远端服务, 环境变量 } from '../../../toolkit/contracts/settings';
import type { 开关组件 } from '../../../toolkit/form/switch';
import type { 图标名 } from '../../../toolkit/icons';
import { 获得当前语言, 设置当前语言 } from '../../../toolkit/language';
import { 双语 } from '../../../toolkit/texts/pair';
import { 要统计广告效果 } from '../../shell/consent/ad-effect';
import { 创建列表行, 创建卡片, 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 打开协议文档 } from '../../shell/legal/viewer';
import { 翻译项目词条 } from '../../shell/login/texts';
import { 广告归因控制器, 获得归因安装记录 } from '../../shell/native/attribution';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 在手机上, 获得平台 } from '../../shell/native/plugins';
import { 更新账号偏好, 读取本机偏好 } from '../../shell/session/preferences';
import { 当前对话语气, 设置毒舌模式 } from '../../shell/session/tone';
import { 播放音效 } from '../../shell/sound/effects';
import { 存储键, 读取存储 } from '../../shell/storage-keys';
import { 创建联系卡, 打开关于页 } from './about';
import { 删除账号, 撤回AI同意, 清除缓存, type 账号页面, 退出账号, 重置为全新安装 } from './account-actions';
import { 创建习惯选项按钮 } from './editors';
import { type 个人页面, 创建开关行, 创建设置行, 打开资料详情页 } from './kit';
import { 当前手机号, 打开手机号绑定 } from './phone';
import { 切换体验优化 } from './requests';
import { 遮盖手机号 } from './rules';
import { 翻译固定文案 } from './texts';

const 语言们 = [
  ['zh-CN', '中文'],
  ['en-US', 'English'],
] as const;
const 开关字 = (开着: boolean) => (开着 ? 双语('已开启', 'On') : 双语('已关闭', 'Off'));

function 选择语言(根: ShadowRoot): void {
  // The layer is declared further down; this works because the function runs on a later tap, when
  // it exists.
  const 关闭 = () => 关闭交互层(层);
  const 标题 = 翻译项目词条('选择语言');
  const 卡 = 块('profile-dialog-card', [
    创建元素('h2', { children: 标题 }),
    语言们.map(([lang, 名]) =>
      Object.assign(
        创建习惯选项按钮(名, lang === 获得当前语言(), () => (lang === 获得当前语言() ? 关闭() : 设置当前语言(lang))),
        { lang },
      ),
    ),
    创建按钮(翻译固定文案('取消'), { 种类: '安静', onclick: 关闭 }),
  ]);
  const 层: HTMLElement = 创建元素('div', {
    className: 'profile-dialog',
    role: 'dialog',
    ariaLabel: 标题,
    children: 卡,
    // Taps inside the card bubble up here with another target, so just a tap on the backdrop
    // closes the dialog.
    onclick: ({ target }: MouseEvent) => void (target === 层 && 关闭()),
  });
  打开交互层(根, 层, 卡, 'confirm');
}

type 偏好行 = { 标题: string; 说明: string; 图标?: 图标名; 试一下?: () => void };
/**
 * A function, so the texts are looked up when a row is built and follow the language in use then.
 */
const 偏好行们 = (): Record<偏好开关, 偏好行> => ({
  soundEnabled: {
    标题: 翻译固定文案('音效'),
    说明: 翻译固定文案('遵守手机静音键，不会打断你正在听的音乐。'),
    试一下: () => 播放音效('成功'),
  },
  hapticsEnabled: {
    标题: 翻译固定文案('震动'),
    说明: 翻译固定文案('点击和完成任务时的触感反馈。'),
    试一下: 轻触反馈,
  },
  optionalAnalyticsEnabled: {
    标题: 双语('使用分析', 'Usage analytics'),
    说明: 双语('统计打开了哪些页面，不含你写的和拍的', 'Counts the pages you open, never what you write or photograph'),
    图标: 'bars',
  },
});

/** 没选过的当作开着。 */
function 创建偏好行({ 用户 }: 个人页面, 开关: 偏好开关): HTMLElement {
  const { 标题, 说明, 图标, 试一下 } = 偏好行们()[开关];
  // The preference is saved before the sample plays, and switching off plays nothing.
  const 变了 = (开: boolean) => {
    更新账号偏好(用户.id, { [开关]: 开 });
    if (开) 试一下?.();
  };
  // Just a stored false shows as off; undefined counts as on.
  return 创建开关行(标题, 说明, 读取本机偏好(用户.id)[开关] !== false, 变了, 图标);
}

function 打开声音与震动(页: 个人页面): void {
  const 行们 = [创建偏好行(页, 'soundEnabled'), 创建偏好行(页, 'hapticsEnabled')];
  打开资料详情页(页.根, 翻译固定文案('声音与震动'), 创建卡片(行们, { className: 'profile-rows' }));
}

/**
 * The layer opens before the guide is downloaded, so the tap has an immediate effect. Whether the
 * guide ends, fails or cannot be loaded, the finally block removes the layer again.
 */
async function 重看组件引导(根: ShadowRoot): Promise<void> {
  const 层 = 创建元素('div', { className: 'profile-detail', role: 'dialog', ariaLabel: 翻译固定文案('添加桌面组件') });
  打开交互层(根, 层, 层, 'fade');
  try {
    await (await import('../finale/widget-guide')).运行桌面组件引导(层);
  } finally {
    关闭交互层(层, true);
  }
}

const 说明块们 = [
  ['document', '我们会看什么', '你与 Mirvo 的聊天内容、AI 处理过程，以及当时使用的记忆和档案摘要。'],
  ['shield', '不会做什么', '不用于广告或向无关人员开放；仅授权人员可查看，每次查看都有记录。'],
  ['lock', '你可以随时关闭', '默认开启，关闭后不再查看你的聊天原文。'],
] as const;

function 打开体验优化页(页: 个人页面, 变了: () => void): void {
  const 切换 = async (enabled: boolean, 开关: 开关组件) => {
    轻触反馈();
    开关.设置禁用(true);
    // Null stands for a failed request. False is a real answer, which is why the test below
    // compares with null instead of checking truthiness.
    const 现在的 = await 切换体验优化(enabled).catch(() => null);
    if (现在的 !== null) 页.改用户({ experienceImprovementEnabled: 现在的 });
    开关.设置禁用(false);
    // Taken from the user object, which was patched above if an answer came. After a failure it
    // still holds the old value, so the switch moves back.
    开关.设置值(页.用户.experienceImprovementEnabled);
    变了();
    // The success text needs the answer to equal the request; a reply with the opposite state also
    // shows the failure text.
    显示短提示(现在的 === enabled ? 开关字(enabled) : 翻译固定文案('设置失败，请稍后重试。'));
  };
  打开资料详情页(页.根, 翻译固定文案('数据用于优化体验'), [
    创建卡片(
      说明块们.map(([图标, 标题, 文字]) =>
        创建列表行({ 开头: 创建线条图标(图标, 21, 1.8), 标题: 翻译固定文案(标题), 说明: 翻译固定文案(文字) }),
      ),
      { className: 'profile-rows' },
    ),
    创建卡片(创建开关行(翻译固定文案('允许数据用于优化体验'), undefined, 页.用户.experienceImprovementEnabled, 切换), {
      className: 'profile-rows',
    }),
    创建按钮(翻译固定文案('查看隐私政策'), {
      种类: '安静',
      onclick: () => 打开协议文档(页.根, '隐私政策', '/privacy/#experience-improvement'),
    }),
  ]);
}

async function 切换毒舌(根: ShadowRoot, 开: boolean, 开关: 开关组件): Promise<void> {
  // Switching on asks for confirmation first; switching off goes through without a dialog.
  const 要开 =
    开 &&
    (await 显示应用确认框(
      根,
      翻译固定文案('毒舌模式警报'),
      翻译固定文案('打开毒舌模式说明'),
      翻译固定文案('打开'),
      undefined,
      true,
      true,
    ));
  // Puts the switch back to off if the dialog was declined.
  开关.设置值(要开);
  // Skips the call when the tone already matches, for instance after a declined dialog.
  if (要开 !== (当前对话语气() === '毒舌')) 设置毒舌模式(要开);
}

/** 同意页问过的才有得改。 */
function 创建广告效果行(): HTMLElement | null {
  // The row needs all three: Android, the measurement being wanted, and an existing install
  // record. Without the record there is no earlier answer to change.
  if (获得平台() !== 'android' || !要统计广告效果() || 读取存储(存储键.归因安装记录) === null) return null;
  try {
    return 创建开关行(
      双语('广告效果统计', 'Ad measurement'),
      翻译固定文案('不允许也能正常使用。'),
      !获得归因安装记录().disabled,
      广告归因控制器.记下广告效果回答,
      'target',
    );
  } catch {
    // 读不懂的记录不会被用上，也不该挡住别的设置。
    return null;
  }
}

function 创建账户与服务区(页: 个人页面, 重画: () => void, 关上: () => Promise<void>): HTMLElement[] {
  // The page's user and deletion id are passed on, while sign-out is wrapped so that it starts
  // after this layer has finished closing.
  const { 根, 用户, 删除操作id } = 页;
  // 先关上这一层：它的那条历史不该留到登录页上。
  const 要走的: 账号页面 = { 根, 用户, 删除操作id, 退出登录: () => 关上().then(() => 页.退出登录()) };
  // Two elements that stay in their rows. Child pages receive the function below as a callback and
  // refill them, so the rows and their switches need not be rebuilt.
  const [号码, 体验] = [创建元素('span'), 创建元素('span')];
  const 写尾部 = () => {
    号码.textContent = 遮盖手机号(当前手机号(页) ?? '');
    体验.textContent = 开关字(用户.experienceImprovementEnabled);
  };
  写尾部();
  // Entries may be false or null where a condition fails, so a group can hold fewer rows than are
  // written here.
  const 各组 = [
    [
      创建设置行({
        图标: 'globe',
        标题: 双语('语言', 'Language'),
        尾部: 语言们.find(([代码]) => 代码 === 获得当前语言())?.[1],
        点击: () => 选择语言(根),
      }),
      在手机上() &&
        创建设置行({
          图标: 'widgets',
          标题: 翻译固定文案('添加桌面组件'),
          说明: 翻译固定文案('把连续天数和今天的进度放到手机桌面'),
          点击: () => 重看组件引导(根),
        }),
      创建设置行({ 图标: 'speaker', 标题: 翻译固定文案('声音与震动'), 点击: () => 打开声音与震动(页) }),
      创建开关行(
        翻译固定文案('毒舌模式'),
        翻译固定文案('说话刻薄刁钻，专挑你的毛病'),
        当前对话语气() === '毒舌',
        (开, 开关) => 切换毒舌(根, 开, 开关),
        'flame',
      ),
    ],
    [
      有远端服务 &&
        创建设置行({
          图标: 'phone',
          标题: 翻译项目词条('手机号'),
          尾部: 号码,
          点击: () => 打开手机号绑定(页, 写尾部),
        }),
      创建设置行({
        图标: 'sparkle',
        标题: 双语('撤回 AI 数据处理同意', 'Withdraw AI consent'),
        点击: () => 撤回AI同意(页),
      }),
      创建设置行({
        图标: 'shield',
        标题: 翻译固定文案('数据用于优化体验'),
        说明: 翻译固定文案('了解团队可查看的内容与授权边界'),
        尾部: 体验,
        点击: () => 打开体验优化页(页, 写尾部),
      }),
      创建偏好行(页, 'optionalAnalyticsEnabled'),
      创建广告效果行(),
    ],
    [
      创建设置行({ 图标: 'info', 标题: 翻译固定文案('关于绒豆协议'), 点击: () => 打开关于页(根) }),
      创建设置行({
        图标: 'sync',
        标题: 双语('清除本机缓存', 'Clear data on this device'),
        // Redraws after the clearing has finished, because the rows read stored preferences and
        // tone again when they are built.
        点击: () => 清除缓存(页).then(重画),
      }),
      创建设置行({ 图标: 'sign-out', 标题: 翻译固定文案('退出登录'), 点击: () => 退出账号(要走的) }),
      有远端服务 &&
        创建设置行({
          图标: 'trash',
          标题: 双语('删除账号', 'Delete account'),
          危险: true,
          点击: () => 删除账号(要走的),
        }),
      (!有远端服务 || 环境变量.NODE_ENV === 'development') &&
        创建设置行({
          图标: 'warning',
          标题: 双语('重置为全新安装', 'Reset to a fresh install'),
          危险: true,
          点击: () => 重置为全新安装(页),
        }),
    ],
  ];
  return 各组.map((各行) => 创建卡片(各行, { className: 'profile-rows' }));
}

export function 打开账户与设置(页: 个人页面): void {
  const 区 = 块('profile-form', null);
  // The closing function is wrapped in an arrow because the first drawing below happens before it
  // is assigned. Passing it directly would read the constant too early and throw.
  const 画 = () => 区.replaceChildren(...创建账户与服务区(页, 画, () => 关上()));
  画();
  const 关上 = 打开资料详情页(页.根, 翻译固定文案('账户与设置'), [区, 创建联系卡()], 'settings');
}
