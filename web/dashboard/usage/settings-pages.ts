/*
 * Draws the usage pages for home-screen widgets, system notifications and toxic mode. Each page
 * combines two sources: the last state reported on the latest day, which tells how many people
 * have something on now, and events summed over the range, which tell what people did. Shares of
 * states are measured against the people who reported a state that day, not against all users.
 */
import type { 子内容 } from '../../toolkit/base';
import { 通知权限模式 } from '../../toolkit/contracts/analytics-events';
import type { 使用详情答复 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建横条,
  创建横条列表,
  创建状态标签,
  创建表格,
  创建说明行,
  创建面板网格,
  用户格,
} from '../kit/blocks';
import { 块 } from '../kit/controls';
import { 人数文案, 人次文案, 占比文案, 合计, 完整时间, type 日期范围, 英文几个, 计数文案 } from '../kit/formats';
import { 组件种类文案, 通知权限文案, 通知种类文案 } from '../kit/labels';
import { 后台文案 } from '../texts';
import { 业务日口径, 创建分布, 创建按天面板, 取数, 整百分数, 没有状态文案, 百分之 } from './parts';

/**
 * States the day and the number of people behind a snapshot, as the panels using it cover a single
 * day and not the whole range.
 */
const 状态口径 = ({ date, values }: 使用详情答复['latest']) =>
  双语(
    `取每天最后一次上报的状态 · ${date ?? ''} 共 ${计数文案(values.state_users ?? 0)} 人`,
    `Last reported state per day · ${英文几个(values.state_users ?? 0, 'user')} on ${date ?? ''}`,
  );

/**
 * Makes a card from the latest snapshot only. With 120 people reporting and 30 of them matching,
 * it shows 30 people and the share 30/120.
 */
function 现在的人数卡(标题: string, { date, values }: 使用详情答复['latest'], 指标: string) {
  const [全部, 人] = [取数(values)('state_users'), 取数(values)(指标)];
  // No date means no state was reported in the range. A dash is shown because 0 people would be a
  // false statement.
  if (!date) return { 标题, 值: '—', 说明: 没有状态文案() };
  const 占 = 占比文案(人, 全部);
  return {
    标题,
    值: 人数文案(人),
    说明: 双语(
      `占上报状态的 ${计数文案(全部)} 人的 ${占}（${date}）`,
      `${占} of ${英文几个(全部, 'reporting user')} (${date})`,
    ),
  };
}

export function 渲染桌面组件页(回答: 使用详情答复): 子内容 {
  const { latest, totals, kindTotals } = 回答;
  // Two separate sets of numbers: 总 covers the range, while 全部 is the people who reported a state
  // on the latest day.
  const [总, 全部] = [取数(totals), 取数(latest.values)('state_users')];
  // The widget part of all opens, read from the totals by its dotted name; the card divides it by
  // all opens.
  const 点开 = 总('open_source.widget');
  // The installed card adds up people per widget kind, so someone with two kinds counts twice and
  // the sum can exceed the number of people. For the same reason the distribution gets 全部 as its
  // base, and its shares need not add up to 100%. The panel of opens has no such overlap and uses
  // its own sum.
  return [
    创建指标卡组([
      现在的人数卡(双语('装了组件', 'Have a widget'), latest, 'state_widget_users'),
      {
        标题: 双语('装着的组件', 'Widgets installed'),
        值: latest.date ? 计数文案(合计(Object.values(latest.dims.state_widget ?? {}))) : '—',
        说明: 双语('一个人装几种就算几个', 'One per person and kind'),
      },
      {
        标题: 双语('从组件打开', 'Opens from a widget'),
        值: 计数文案(点开),
        说明: 双语(`占全部打开的 ${占比文案(点开, 总('opens'))}`, `${占比文案(点开, 总('opens'))} of all opens`),
      },
    ]),
    创建面板网格('', [
      创建数据面板(
        { 标题: 双语('各种组件装了多少人', 'People per widget'), 来源: ['snap'], 口径: 状态口径(latest) },
        全部 === 0 ? 创建待定提示(没有状态文案()) : 创建分布(latest.dims.state_widget, 组件种类文案, 全部),
      ),
      创建数据面板(
        { 标题: 双语('点开按组件', 'Opens by widget'), 来源: ['event'], 口径: 业务日口径() },
        创建分布(kindTotals.widget_open_kind, 组件种类文案),
      ),
    ]),
    创建按天面板(
      { 标题: 双语('每天装着组件的占比', 'Share with a widget per day'), 来源: ['snap'] },
      回答,
      百分之('state_widget_users', 'state_users'),
      整百分数,
    ),
    创建说明行(
      双语(
        '口径：只算当天打开过 App 的人；装了组件却没打开的，不会上报。',
        'Basis: only people who opened the app that day; a widget alone reports nothing.',
      ),
    ),
  ];
}

/**
 * Permission cards and bars come from the latest snapshot, the on/off changes and the opens from
 * the whole range.
 */
export function 渲染系统通知页(回答: 使用详情答复): 子内容 {
  const { latest, totals, kindTotals } = 回答;
  // 权限 looks up people by permission state, and a state nobody reported counts as 0.
  const [总, 权限, 全部] = [取数(totals), 取数(latest.dims.state_notify), 取数(latest.values)('state_users')];
  // The sum over all notification kinds, used both on the card and in the panel header so that the
  // two agree.
  const 点开 = 合计(Object.values(kindTotals.notify_open_kind ?? {}));
  // Only the first card passes a note, the snapshot date, which then covers the other two. Without
  // a snapshot the note is dropped along with the number.
  const 权限卡 = (标题: string, 值: string, 附注 = '') =>
    latest.date ? { 标题, 值: 人数文案(权限(值)), 说明: 占比文案(权限(值), 全部) + 附注 } : { 标题, 值: '—' };
  // Goes through the states in the contract's order, so a state with 0 people still gets a bar.
  // 创建分布 would sort by size and list only the keys present. When 全部 is 0 these bars are not shown.
  const 各权限 = 通知权限模式.options.map((值) =>
    创建横条(通知权限文案(值), 权限(值), 全部, 计数文案(权限(值)), 占比文案(权限(值), 全部)),
  );
  // The daily chart reads state_notify.granted from each day's values, the dotted form of the
  // figure that the first card takes from latest.dims. Days on which nobody reported a state stay
  // empty.
  return [
    创建指标卡组([
      权限卡(双语('权限开着', 'Permission on'), 'granted', ` · ${latest.date}`),
      权限卡(双语('权限关着', 'Permission off'), 'denied'),
      权限卡(双语('还没问过', 'Not asked yet'), 'not_asked'),
      {
        标题: 双语('新开 / 关掉', 'Turned on / off'),
        值: `${计数文案(总('notify_gained'))} / ${计数文案(总('notify_lost'))}${双语('人', ' users')}`,
        说明: 双语('前后两天状态对比，区间合计', 'Day-over-day comparison, range total'),
      },
      {
        标题: 双语('点开通知', 'Opened from notifications'),
        值: 计数文案(点开),
        说明: 双语('区间合计，点通知打开 App', 'Range total, app opened by tapping a notification'),
      },
    ]),
    创建面板网格('', [
      创建数据面板(
        { 标题: 双语('权限状态占比', 'Permission state share'), 来源: ['snap'], 口径: 状态口径(latest) },
        全部 === 0 ? 创建待定提示(没有状态文案()) : 创建横条列表(各权限),
      ),
      创建数据面板(
        {
          标题: 双语('点开通知按类型', 'Opens by notification type'),
          来源: ['event'],
          口径: `${业务日口径()} · ${双语(`共 ${计数文案(点开)} 次`, 英文几个(点开, 'open'))}`,
        },
        创建分布(kindTotals.notify_open_kind, 通知种类文案),
      ),
    ]),
    创建按天面板(
      { 标题: 双语('每天权限开着的占比', 'Share with permission on per day'), 来源: ['snap'] },
      回答,
      百分之('state_notify.granted', 'state_users'),
      整百分数,
      创建说明行(
        双语(
          '新开的人，一部分是点了权限弹窗的同意，一部分是去系统设置里自己打开的，这里不区分。',
          'People who turned it on either agreed in the permission prompt or enabled it in system settings; not distinguished here.',
        ),
      ),
    ),
    创建说明行(
      双语(
        '说明：推送发出的条数没有记录表（本地提醒是手机自己定时弹的，服务器不知道），所以这里不显示发出数和点开率。',
        'Note: there is no table of sent notifications (local reminders fire on the phone itself), so sent counts and open rates are not shown.',
      ),
    ),
  ];
}

/**
 * Unlike the other renderers here it also needs the date range, which the panel of recent changes
 * prints in its header.
 */
export function 渲染毒舌模式页(回答: 使用详情答复, 范围: 日期范围): 子内容 {
  const 总 = 取数(回答.totals);
  // The number of switches and the number of people come from a pair of totals: 'toxic_on' is read
  // with 'toxic_on_users'. A new metric used here needs both names.
  const 次数卡 = (标题: string, 指标: string) => ({
    标题,
    值: 计数文案(总(指标)) + 双语(' 次', ''),
    说明: 人次文案(总(`${指标}_users`)),
  });
  // The chart keeps 0 for a day when people reported but none had the mode on, and leaves a day
  // without reports empty.
  return [
    创建指标卡组([
      现在的人数卡(双语('现在开着', 'On now'), 回答.latest, 'state_toxic_users'),
      次数卡(双语('区间新开', 'Turned on'), 'toxic_on'),
      次数卡(双语('区间关掉', 'Turned off'), 'toxic_off'),
    ]),
    创建按天面板(
      { 标题: 双语('每天开着毒舌的人数', 'People with toxic mode on per day'), 来源: ['snap'] },
      回答,
      (取) => (取('state_users') > 0 ? 取('state_toxic_users') : null),
    ),
    创建数据面板(
      {
        标题: 双语('最近开关毒舌的用户', 'Recent toxic mode changes'),
        来源: ['event'],
        口径: `${业务日口径()} · ${范围.开始} — ${范围.结束}`,
      },
      [
        块(
          'ds-warning',
          双语('这里是单个用户的行为，属于敏感信息。', 'This shows per-user behavior, which is sensitive.'),
        ),
        回答.recentChanges.length === 0
          ? 创建待定提示(后台文案('还没有数据'))
          : 创建表格(
              [双语('用户', 'User'), 双语('操作', 'Action'), 双语('时间（北京时间）', 'Time (Beijing)')],
              回答.recentChanges.map(({ user, enabled, at }) => [
                用户格(user.nickname, user.userId),
                enabled
                  ? 创建状态标签(双语('打开', 'Turned on'), 'on')
                  : 创建状态标签(双语('关掉', 'Turned off'), 'warn'),
                完整时间(at),
              ]),
            ),
      ],
    ),
    创建说明行(
      双语(
        '口径：开关事件在离开设置页时最终有变化才记一次；「开着」取每天最后一次上报的状态。',
        'Basis: a switch event is recorded when leaving settings with a final change; "on" uses the last reported state of each day.',
      ),
    ),
  ];
}
