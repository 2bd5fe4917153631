/*
 * Shows one user's state day by day and marks what changed since the previous recorded day. The
 * page function loads the answer, stops at a placeholder if the user has analytics off, and
 * otherwise places the table under the summary cards. The table is computed from the oldest day to
 * the newest, because each day needs the one before it, and is then turned round to show the
 * newest first.
 */
import type { 子内容 } from '../../toolkit/base';
import { 组件种类模式 } from '../../toolkit/contracts/analytics-events';
import { type 每日状态, 每日状态契约, type 每日状态答复 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建指标卡组,
  创建数据表,
  创建数据面板,
  创建横向滚动表,
  创建状态标签,
  创建说明行,
  表的各行,
} from '../kit/blocks';
import { 星期, 格式化时区时间, 计数文案 } from '../kit/formats';
import { 平台文案, 开关文案, 组件种类文案, 通知权限文案 } from '../kit/labels';
import { 后台调用 } from '../token';
import { 创建可选分析关闭占位, 创建已记录提示, 显示档案页, type 档案页上下文, 此人区间 } from './profile';

/**
 * null and 0 differ: null means no count is known and gives a dash, 0 means nothing is worn.
 */
export const 穿着文案 = (件数: number | null): string =>
  件数 === null ? '—' : 件数 === 0 ? 双语('原味', 'Plain') : 双语(`${件数} 件`, `${件数}`);

/**
 * Returns six cells in a fixed order: widgets, notifications, tone, analytics, version, platform.
 * The table compares them by position and cuts the list after the fourth, so a new or moved cell
 * must be matched there. An empty widget list reads "None" only if widgets were reported,
 * otherwise it is a dash.
 */
const 状态各格 = (状态: 每日状态): string[] => [
  组件种类模式.options
    .filter((种类) => 状态.widgets?.[种类])
    .map(组件种类文案)
    .join(双语('、', ', ')) || (状态.widgets ? 双语('没装', 'None') : '—'),
  通知权限文案(状态.notificationPermission),
  状态.toxicMode ? 双语('毒舌', 'Toxic') : 双语('温柔', 'Gentle'),
  状态.optionalAnalytics === undefined ? '—' : 开关文案(String(状态.optionalAnalytics)),
  状态.appVersion,
  平台文案(状态.platform),
];

/** 每一天和它前面最近一个有记录的日子比，中间空多少天都一样。 */
export function 创建每日状态表({ days, timeZone }: Pick<每日状态答复, 'days' | 'timeZone'>): HTMLElement {
  // Sorts a copy, so the answer keeps its order. The comparison below depends on going forward in
  // time.
  const 各天 = [...days].sort((甲, 乙) => 甲.date.localeCompare(乙.date));
  // The cells of the latest day that had a state record.
  let 基准: string[] | undefined;
  const 行们 = 各天.map(({ date, hasActivity, state, costumeItemCount }): 子内容[] => {
    const 日期 = `${date} ${星期(date)}`;
    // This return and the next leave 基准 alone, which is how gaps are bridged: version 1.0 on
    // Monday, nothing on Tuesday and 1.1 on Wednesday marks Wednesday. The row is the date, the
    // text and 7 dashes, matching the 9 headings.
    if (!hasActivity) return [日期, 双语('没打开 App', 'App not opened'), ...Array<string>(7).fill('—')];
    const 穿着 = 穿着文案(costumeItemCount);
    // The costume count does not come from the state record, so it can be shown even when that
    // record is missing.
    if (!state) return [日期, 双语('当天没有状态记录', 'No state record that day'), '—', '—', '—', '—', 穿着, '—', '—'];
    const [之前, 现在] = [基准, 状态各格(state)];
    基准 = 现在;
    // The first recorded day has nothing to compare with and gets no tags.
    const 各格 = 现在.map((文字, 序) => (之前 && 之前[序] !== 文字 ? 创建状态标签(文字, 'warn') : 文字));
    // Costume is slipped in between the fourth and fifth cells to match the headings. It is not
    // part of the comparison and so is never tagged.
    return [日期, 格式化时区时间(state.recordedAt, timeZone, '时间'), ...各格.slice(0, 4), 穿着, ...各格.slice(4)];
  });
  const 表 = 创建数据表(
    [
      双语('日期', 'Date'),
      双语('最后记录时间', 'Last recorded'),
      双语('桌面组件', 'Widgets'),
      双语('通知权限', 'Notifications'),
      双语('语气', 'Tone'),
      双语('可选分析', 'Optional analytics'),
      双语('穿的衣服', 'Costume'),
      双语('App 版本', 'App version'),
      双语('平台', 'Platform'),
    ],
    行们.reverse(),
  );
  // The rows stand newest first, so they are reversed again to line up with 各天 by index. Without
  // that, the grey would land on the wrong days.
  for (const [序, 行] of 表的各行(表).reverse().entries()) 行.classList.toggle('gray', !各天[序]?.hasActivity);
  return 创建横向滚动表(表);
}

export async function 用户每日状态页(上下文: 档案页上下文): Promise<void> {
  const 回答 = await 后台调用(每日状态契约, 此人区间(上下文), 上下文.信号);
  // Returns before the table is built, so a user with analytics off gets the placeholder and no
  // figures.
  if (!回答.analyticsEnabled) return 显示档案页(上下文, 创建可选分析关闭占位);
  const { summary, days } = 回答;
  // The last card counts all days returned, including those without activity, so it can be higher
  // than the first.
  显示档案页(上下文, () => [
    创建指标卡组([
      { 标题: 双语('有记录天数', 'Days with records'), 值: 计数文案(summary.activeDays) },
      { 标题: 双语('换装次数', 'Costume changes'), 值: 计数文案(summary.costumeChanges) },
      { 标题: 双语('毒舌模式切换次数', 'Toxic mode switches'), 值: 计数文案(summary.toxicChanges) },
      { 标题: 双语('范围内天数', 'Days in range'), 值: 计数文案(days.length) },
    ]),
    创建数据面板(
      {
        标题: 双语('每日状态', 'Daily state'),
        来源: ['snap'],
        口径: 双语(
          '按用户业务日（凌晨 3 点分界），每天留最后一次切后台时的状态；橙色标签是和前一条有记录的日子相比变了的格子',
          'Per business day (3 AM cut-off), the state at the last backgrounding; orange tags changed versus the previous recorded day',
        ),
      },
      [
        days.length > 0 ? 创建每日状态表(回答) : 创建说明行(双语('所选日期范围内没有数据。', 'No data in the range.')),
        创建说明行(
          双语(
            '快照是每天最后一次切后台时的状态（同一业务日只留最新一条），当天更细的变化看「行为记录」。',
            'A snapshot is the state at the last backgrounding of each day (only the latest per business day); finer changes within a day are in "Activity log".',
          ),
        ),
      ],
    ),
    创建已记录提示(),
    创建说明行(
      双语(
        '口径：桌面组件、通知权限、语气、可选分析、App 版本和平台来自每天最后一条状态记录；穿的衣服是当天最后一次换装后的件数，当天没换装显示「—」；没打开 App 的日子整行灰显。',
        'Basis: widgets, notification permission, tone, optional analytics, app version and platform come from the last state record of the day; costume is the count after the last change that day ("—" if none); days without app activity are greyed out.',
      ),
    ),
  ]);
}
