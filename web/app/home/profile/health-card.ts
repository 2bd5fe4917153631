/*
 * Draws the health tiles and fills them from the phone's health store. On the web the tiles stay
 * empty and there is no button. Elsewhere the last summary, kept in the module, is shown at once,
 * a quiet read follows, and the button starts a read that asks for permission first. Each outcome
 * goes through 说, which sets button text and note together.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语, 格式化数字 } from '../../../toolkit/texts/pair';
import { 创建卡片 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 失败反馈 } from '../../shell/native/haptics';
import { type 健康日摘要, 请求健康数据权限, 读取健康日摘要 } from '../../shell/native/health';
import { 获得平台 } from '../../shell/native/plugins';
import { 监听会话重置 } from '../../shell/session/signals';
import { 创建卡头, 创建小按钮, 小字 } from './kit';
import { 翻译固定文案 } from './texts';

const 整 = (值: number) => 格式化数字(Math.round(值));
/**
 * Field, icon, title pair and formatter. The step unit tests the rounded number, so 1.2 reads as 1
 * step; 7.46 hours of sleep shows as 7.5.
 */
const 指标们 = [
  [
    'steps',
    'footprint',
    ['今日步数', 'Steps today'],
    (值: number) => 整(值) + 双语('步', 整(值) === '1' ? ' step' : ' steps'),
  ],
  [
    'sleepHours',
    'moon',
    ['昨晚睡眠', 'Sleep last night'],
    (值: number) => 格式化数字(Math.round(值 * 10) / 10) + 翻译固定文案('小时'),
  ],
  ['restingHeartRate', 'pulse', ['心率', 'Heart rate'], (值: number) => 整(值) + 翻译固定文案('次/分')],
  ['activeCalories', 'flame', ['活动卡路里', 'Active calories'], (值: number) => `${整(值)} kcal`],
] as const;

/** 重画时先显示上一次读到的。 */
let 留着的: 健康日摘要 | null = null;
// Keeps one session's numbers from showing up in the next.
监听会话重置(() => {
  留着的 = null;
});

const 创建指标 = (摘要: 健康日摘要 | null) =>
  指标们.map(([字段, 图标, [中文, 英文], 写]) => {
    const 值 = 摘要?.[字段];
    // Tests the type, so a measured 0 is shown as 0 and only a missing value becomes a dash.
    const [标题, 文字] = [双语(中文, 英文), typeof 值 === 'number' ? 写(值) : null];
    return 创建元素('div', {
      className: 'profile-tile',
      role: 'img',
      ariaLabel: 标题 + (摘要 ? ', ' : 双语('，', ', ')) + (文字 ?? 双语('暂无健康数据', 'no health data yet')),
      children: [
        创建元素('small', { children: [创建线条图标(图标, 15), 标题] }),
        创建元素('b', { children: 文字 ?? '—' }),
      ],
    });
  });

export function 健康数据卡(): HTMLElement {
  const 格子 = 块('profile-pair', 创建指标(null));
  if (获得平台() === 'web') return 创建卡片([创建卡头(翻译固定文案('健康数据')), 格子]);
  const 名 = 获得平台() === 'ios' ? 双语('Apple 健康', 'Apple Health') : 'Health Connect';
  const 提示 = 小字('');
  const 按钮 = 创建小按钮(翻译固定文案('连接'), () => void 读(true));
  const 说 = (按钮字: string, 中文: string, 英文: string) => {
    按钮.textContent = 按钮字;
    提示.textContent = 双语(中文, 英文);
  };
  const 请连接 = () =>
    说(翻译固定文案('连接'), `连接 ${名}，了解身体的每一天`, `Connect ${名} to view your daily health data`);
  const 显示 = (摘要: 健康日摘要) => {
    格子.replaceChildren(...创建指标(摘要));
    if (Object.values(摘要).some((值) => typeof 值 === 'number'))
      说(双语('刷新', 'Refresh'), `数据来自 ${名}`, `Data from ${名}`);
    else 说(翻译固定文案('连接'), `${名} 中暂无可显示的数据`, `No data to display from ${名}`);
  };
  async function 读(连接: boolean): Promise<void> {
    按钮.disabled = true;
    // A quiet read with a kept summary leaves its text in place.
    if (连接) 说(翻译固定文案('同步中'), `正在连接 ${名}`, `Connecting to ${名}`);
    else if (!留着的) 说(翻译固定文案('同步中'), `正在读取 ${名} 数据`, `Reading ${名} data`);
    try {
      if (连接) await 请求健康数据权限();
      留着的 = await 读取健康日摘要();
      显示(留着的);
    } catch (错误) {
      // Permission not yet decided is no failure for a quiet read, so it invites the user to
      // connect without logging. The finally block still enables the button.
      if (!连接 && (错误 as { code?: unknown } | null)?.code === 'authorizationNotDetermined') return 请连接();
      void 获得网页日志().warn('读取健康数据失败', 错误);
      if (连接) 失败反馈();
      说(翻译固定文案('重试'), `连接 ${名} 失败，请稍后重试`, `Could not connect to ${名}. Try again later.`);
    } finally {
      按钮.disabled = false;
    }
  }
  if (留着的) 显示(留着的);
  void 读(false);
  return 创建卡片([创建卡头(名, 按钮), 格子, 提示]);
}
