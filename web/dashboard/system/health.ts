/*
 * Builds the dashboard page that shows how much analytics data is arriving. One call for the
 * chosen dates brings back user totals, days, event kinds and app versions, and the render
 * callback turns that single answer into cards, a daily chart, two tables and a closing note. The
 * two tables share their number columns, so headings and cells come from a pair of helpers that
 * must stay in step.
 */
import { 埋点事件种类组 } from '../../toolkit/contracts/analytics-events';
import { 上报情况契约 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建状态标签,
  创建表格,
  创建说明行,
  创建面板网格,
  靠右,
} from '../kit/blocks';
import { 创建按天柱图 } from '../kit/chart';
import { 占比文案, 合计, 短时间, 计数文案, 请求区间 } from '../kit/formats';
import { 事件种类文案, 平台文案 } from '../kit/labels';
import { 后台数据视图, type 读取日期 } from '../kit/view';
import { 后台文案 } from '../texts';
import { 后台调用 } from '../token';

/**
 * Has to list as many columns, in the same order, as 数字格 returns cells.
 */
const 数字列 = () => [靠右(双语('条数', 'Events')), 靠右(双语('人数', 'Users')), 双语('最近一条', 'Latest')];
/**
 * With no row for a kind it gives dashes and a warning tag instead of zeros, still three cells
 * wide so the table keeps its shape.
 */
const 数字格 = (行?: { count: number; users: number; lastAt: string }) =>
  行
    ? [计数文案(行.count), 计数文案(行.users), 短时间(行.lastAt)]
    : ['—', '—', 创建状态标签(双语('没有上报', 'None'), 'warn')];

export const 创建上报情况页 = (读取日期: 读取日期) =>
  new 后台数据视图(
    读取日期,
    (范围, 信号) => 后台调用(上报情况契约, 请求区间(范围), 信号),
    ({ users, days, kinds, versions }) => {
      // The base is all users, not only the reporting ones: 30 people out of a total of 120 gives
      // the share 30/120.
      const 占全部 = (数: number) =>
        双语(`占全部用户 ${占比文案(数, users.total)}`, `${占比文案(数, users.total)} of all users`);
      // Kinds are listed from the contract, not from the answer, so a kind nobody sent still gets
      // a row. Versions have no such list and appear only once reported, hence the placeholder.
      // The last card compares silent days with the days returned: counts of 5, 0, 2, 0 read "2 /
      // 4".
      return [
        创建指标卡组([
          { 标题: 双语('收到的事件', 'Events received'), 值: 计数文案(合计(days.map(({ count }) => count))) },
          { 标题: 双语('有上报的人', 'Reporting users'), 值: 计数文案(users.reporting), 说明: 占全部(users.reporting) },
          {
            标题: 双语('关了可选分析', 'Analytics turned off'),
            值: 计数文案(users.analyticsOff),
            说明: 占全部(users.analyticsOff),
          },
          {
            标题: 双语('没有事件的天数', 'Days without events'),
            值: `${days.filter(({ count }) => count === 0).length} / ${days.length}`,
          },
        ]),
        创建数据面板(
          { 标题: 双语('每天的事件', 'Events per day'), 来源: ['event'] },
          创建按天柱图({ days }, ({ count }) => count),
        ),
        创建面板网格('', [
          创建数据面板(
            { 标题: 双语('按种类', 'By kind'), 来源: ['event'] },
            创建表格(
              [双语('事件', 'Event'), ...数字列()],
              埋点事件种类组.map((种类) => [事件种类文案(种类), ...数字格(kinds.find(({ kind }) => kind === 种类))]),
            ),
          ),
          创建数据面板(
            { 标题: 双语('按平台和版本', 'By platform and version'), 来源: ['event'] },
            versions.length === 0
              ? 创建待定提示(后台文案('还没有数据'))
              : 创建表格(
                  [双语('版本', 'Version'), ...数字列()],
                  versions.map((行) => [`${平台文案(行.platform)} ${行.appVersion}`, ...数字格(行)]),
                ),
          ),
        ]),
        创建说明行(
          双语(
            '口径：按事件发生的业务日，时间是北京时间；离线时记下的事件，联网后才补上来。',
            'Basis: by the business day of the event, times in Beijing time. Events logged offline arrive once the phone is back online.',
          ),
        ),
      ];
    },
  );
