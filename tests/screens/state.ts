/*
 * Describes a screen state as data and turns it into a browser page ready to open. 布置状态 resets the
 * service, then sets its clock, signs in the seed account and runs 准备, and after that makes the
 * browser context. Navigation and 步骤 wait until the caller runs 走到, and the caller owns the
 * context and must close it.
 */
import type { Browser, Page } from 'playwright';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import { 收集错误, 新的人, type 页面选项 } from '../browser.ts';
import { 按 } from '../helpers.ts';
import type { 站点 } from '../site.ts';

/** 页面打开之前就有的东西。 */
export type 布景 = {
  站点: 站点;
  /** 没有种子时是空的。 */
  令牌: string;
  英文: boolean;
  /** 取这一回的语言。 */
  说: (中文: string, 英文: string) => string;
};
export type 现场 = 布景 & { 页: Page; 按: (中文: string, 英文: string) => Promise<void> };

/** 一个画面的一种状态：谁、在哪里、做了什么以后看到的。 */
export type 画面状态 = Pick<页面选项, '手机' | '摄像头'> & {
  /** 以这个示例账号登录着，内容跟着界面的语言；不写就是头一回来的人。 */
  种子?: 种子名;
  /** 默认是 `/`。 */
  地址?: string;
  /** 在桌面大小的窗口里看。 */
  桌面?: boolean;
  /** 服务和页面的钟都拨到这里，带时区的 ISO 写法。 */
  时刻?: string;
  /** 页面打开之前：加故障、选情景、放数据。 */
  准备?: (布景: 布景) => Promise<unknown>;
  步骤?: (现场: 现场) => Promise<unknown>;
  /** 这个选择器看得见，状态就到了。 */
  等到: string;
  /** 应用从这里开始，没有更外面的地方可去。 */
  是起点?: true;
  /** 本来就只有中文的页面。 */
  只有中文?: boolean;
  /** 英文界面里可以留着的中文：人自己写的话。 */
  可留中文?: RegExp;
  /** 这个状态本来就会写进控制台的错。 */
  预期错误?: RegExp;
  /** axe 的规则 → 不受它管的元素（选择器）；旁边写明原因。 */
  免检?: Record<string, string>;
};
export type 画面表 = Record<string, 画面状态>;

export type 变体 = { 小: boolean; 深色: boolean; 英文: boolean };
const 两面 = [false, true];
/**
 * Eight combinations, from all false to all true; the diagonal filter below keeps just those two
 * ends, in that order.
 */
export const 全部变体: 变体[] = 两面.flatMap((小) => 两面.flatMap((英文) => 两面.map((深色) => ({ 小, 深色, 英文 }))));
/** 两种大小、主题和语言各见一次。 */
export const 两个对角 = 全部变体.filter(({ 小, 深色, 英文 }) => 小 === 深色 && 深色 === 英文);

const 尺寸们 = {
  手持: { 大: { 宽: 390, 高: 844 }, 小: { 宽: 360, 高: 640 } },
  桌面: { 大: { 宽: 1280, 高: 800 }, 小: { 宽: 1024, 高: 640 } },
};
export const 尺寸 = (状态: 画面状态, { 小 }: 变体) => 尺寸们[状态.桌面 ? '桌面' : '手持'][小 ? '小' : '大'];

/** 摆好服务，备好一张空白页；`走到` 才打开它，所以可以单给这一段计时。用完关掉 `页.context()`。 */
export async function 布置状态(
  浏览器: Browser,
  站: 站点,
  状态: 画面状态,
  变体: 变体 = { 小: false, 深色: false, 英文: false },
  更多: 页面选项 = {},
) {
  const { 种子, 时刻, 手机, 摄像头 = false } = 状态;
  // A Chinese-only state turns 英文 off here, so the account language, 说 and the browser context all
  // agree.
  const 英文 = 变体.英文 && !状态.只有中文;
  const 说 = (中文: string, 英语: string) => (英文 ? 英语 : 中文);
  // Must come before the clock, account and 准备, or it would undo what they set up.
  await 站.复原();
  if (时刻) await 站.控制('clock', { at: new Date(时刻).toISOString() });
  const 令牌 = 种子 ? (await 站.账号(种子, { language: 英文 ? 'en-US' : 'zh-CN' })).token : '';
  const 布景 = { 站点: 站, 令牌, 英文, 说 };
  await 状态.准备?.(布景);

  // Later spreads win, so 更多 can override the state and variant. A phone gets its time as an
  // offset from now, which the state's own 手机 settings may replace; other pages get theirs from
  // setSystemTime below.
  const 人 = await 新的人(浏览器, {
    ...尺寸(状态, 变体),
    ...{ 地址: 站.地址, 深色: 变体.深色, 少动: true, 英文, 令牌, 摄像头 },
    ...(手机 && { 手机: { ...(时刻 && { 时钟偏移: Date.parse(时刻) - Date.now() }), ...手机 } }),
    ...更多,
  });
  if (时刻 && !手机) await 人.clock.setSystemTime(时刻);
  const 页 = await 人.newPage();
  // Listening starts before 走到 navigates, so errors during loading are caught too.
  const 错误们 = 收集错误(页);
  async function 走到(): Promise<void> {
    await 页.goto(状态.地址 ?? '/');
    await 状态.步骤?.({ ...布景, 页, 按: (中文, 英语) => 按(页, 说(中文, 英语)) });
    await 页.locator(状态.等到).filter({ visible: true }).first().waitFor();
  }
  return { 页, 错误们, 英文, 走到 };
}
