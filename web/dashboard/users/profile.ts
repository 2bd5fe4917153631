/*
 * Builds three pages of one user's record in the dashboard: overview, usage time and
 * announcements. The page functions take the same context, request data with its abort signal and
 * hand a drawing callback to 显示档案页, which draws nothing once the context is no longer current. The
 * overview and usage pages limit their request to the chosen dates through 此人区间, while the
 * announcement page asks by page number and attaches its container before the first load. The
 * placeholder and the logged-view notice are exported because the timeline page draws them too.
 */
import type { 子内容 } from '../../toolkit/base';
import { 用户时长契约, 用户概况契约, type 用户行 } from '../../toolkit/contracts/api/dashboard';
import { 用户公告契约 } from '../../toolkit/contracts/api/dashboard-notices';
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
} from '../kit/blocks';
import { 创建按天柱图 } from '../kit/chart';
import { 创建条数分页条, 块, 字, 换内容, 每页条数, type 状态行 } from '../kit/controls';
import { 占比文案, 合计, 完整时间, type 日期范围, 格式化时长, 秒数时长文案, 计数文案, 请求区间 } from '../kit/formats';
import { 开关文案, 页面键文案 } from '../kit/labels';
import { 最新加载 } from '../kit/view';
import { 公告时间, 公告标题, 公告状态徽标, 阅读徽标 } from '../notices/shared';
import { 后台文案, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { 手机号查看按钮 } from './list';

/**
 * 信号 goes into the requests, while 仍有效 is a function rather than a flag, so that asking it after
 * an await gives the state at that moment and not the state when the page was opened.
 */
export type 档案页上下文 = {
  用户: 用户行;
  日期: 日期范围;
  信号: AbortSignal;
  仍有效: () => boolean;
  状态: 状态行;
  结果区域: HTMLElement;
};

/**
 * The user id and the date fields end up side by side in one flat object, so a caller can spread
 * it and add further request fields next to them.
 */
export const 此人区间 = ({ 用户, 日期 }: 档案页上下文) => ({ userId: 用户.id, ...请求区间(日期) });

/**
 * Content comes as a callback so that nothing is built for a page that is gone: validity is
 * checked first, then the status line is cleared, then the result area is replaced. Callers fetch
 * their data before calling this, unless they want an empty frame up first, as 用户公告页 does.
 */
export function 显示档案页({ 仍有效, 状态, 结果区域 }: 档案页上下文, 画: () => 子内容): void {
  if (!仍有效()) return;
  状态.说('');
  换内容(结果区域, 画());
}

/**
 * Takes the place of the figures when the answer says analytics are off, because zeros there would
 * read as a user who did nothing.
 */
export const 创建可选分析关闭占位 = () =>
  创建数据面板(
    { 标题: 双语('该用户已关闭可选分析', 'This user has turned off optional analytics') },
    创建待定提示(
      双语(
        '用户在 App 设置里关掉后，不再上报使用时长和行为，所以这里没有数据，也不会留下查看记录。',
        'Once turned off in App settings, usage time and behavior are no longer reported, so there is no data here and no view record is written.',
      ),
    ),
  );

/**
 * Belongs next to real data only: both pages that use it leave it out when analytics are off, in
 * line with the placeholder's text that no view record is written then.
 */
export const 创建已记录提示 = () =>
  块(
    'ds-warning',
    双语('这是一个人的行为，这次查看已经记下。', 'This is one person’s behavior. Your view has been logged.'),
  );

export async function 用户概况页(上下文: 档案页上下文): Promise<void> {
  const 回答 = await 后台调用(用户概况契约, 此人区间(上下文), 上下文.信号);
  const 他 = 回答.user;
  // Without app tracking a count of 0 would not mean that the app was never opened, so the text
  // replaces the number.
  const 报了的 = (文字: string) => (他.appTracked ? 文字 : 双语('未上报', 'Not reported'));
  const 一行 = (名称: string, 值: 子内容) => 块('ds-lrow', 字('ds-muted', 名称), 字('', 值));
  const 开关 = (开着: boolean) => 创建状态标签(开关文案(String(开着)), 开着 ? 'on' : 'mute');
  // The language is set whatever language the dashboard is in, which lets browsers pick Chinese
  // glyphs and screen readers a Chinese voice for this label.
  const 地区 = Object.assign(字('', 他.regionLabel), { lang: 'zh-CN' });
  // Null and 0 mean different things here. A day without tasks gives the chart null, while a day
  // with 3 tasks and none done gives 0. Likewise voiceSeconds of 0 still gets its voice note, and
  // only null leaves it out.
  显示档案页(上下文, () => [
    创建指标卡组([
      {
        标题: 双语('打开次数', 'Opens'),
        值: 报了的(计数文案(他.openCount)),
        说明: 他.appTracked ? 秒数时长文案(他.appSeconds) : [],
      },
      {
        标题: 双语('协议完成', 'Tasks done'),
        值: `${他.completedTasks} / ${他.taskCount}`,
        说明: 占比文案(他.completedTasks, 他.taskCount),
      },
      {
        标题: 双语('三餐齐全', 'Days with all meals'),
        值: `${他.completeDietDays} / ${他.dietDays}`,
        说明: 双语('在记过饮食的天数里', 'Of the days with any meal'),
      },
      {
        标题: 双语('聊天', 'Chats'),
        值: 计数文案(他.chatCount),
        说明: 他.voiceSeconds === null ? [] : `${双语('语音', 'Voice')} ${秒数时长文案(他.voiceSeconds)}`,
      },
      { 标题: 双语('新增 / 持有装备', 'Products added / held'), 值: `${他.assetCount} / ${他.assetTotal}` },
    ]),
    创建面板网格('g12', [
      块(
        'ds-stack',
        创建数据面板(
          { 标题: 双语('每天完成的任务', 'Tasks done per day'), 来源: ['biz'] },
          创建按天柱图(回答, (天) => (天.taskCount > 0 ? 天.completedTasks : null)),
        ),
        创建数据面板(
          { 标题: 双语('每天记了几餐', 'Meals logged per day'), 来源: ['biz'] },
          创建按天柱图(回答, (天) => 天.meals),
        ),
      ),
      创建数据面板(
        { 标题: 双语('账号', 'Account') },
        块(
          '',
          一行(双语('手机号', 'Phone'), 手机号查看按钮(他.id, 他.phone)),
          一行(双语('注册', 'Signed up'), 完整时间(他.createdAt)),
          一行(双语('最近活跃', 'Last active'), 他.lastActiveAt ? 完整时间(他.lastActiveAt) : '—'),
          一行(双语('地区', 'Region'), 地区),
          一行(双语('时区', 'Time zone'), 他.timeZone),
          一行(双语('设备', 'Devices'), 他.brands.join(', ') || '—'),
          一行(双语('建档', 'Onboarding'), 他.hasOnboarded ? 双语('已完成', 'Done') : 双语('未完成', 'Not done')),
          一行(双语('可选分析', 'Optional analytics'), 开关(回答.analyticsEnabled)),
          一行(翻译固定文案('数据用于优化体验'), 开关(回答.experienceImprovementEnabled)),
        ),
      ),
    ]),
  ]);
}

export async function 用户时长页(上下文: 档案页上下文): Promise<void> {
  const 回答 = await 后台调用(用户时长契约, 此人区间(上下文), 上下文.信号);
  const { days, pages } = 回答;
  // The average divides these two sums: 90,000 ms over 3 opens gives 30,000 ms each. With no opens
  // a dash is shown, which avoids dividing by zero.
  const [次数, 毫秒] = [合计(days.map(({ opens }) => opens)), 合计(days.map(({ foregroundMs }) => foregroundMs))];
  // Shares are taken of the page total, not of the foreground time, so they add up to a whole:
  // pages of 30,000 and 10,000 ms are measured against 40,000.
  const 各页毫秒 = 合计(pages.map(({ durationMs }) => durationMs));
  const 各页 = pages.map(({ page, durationMs }) =>
    创建横条(页面键文案(page), durationMs, 各页毫秒, 格式化时长(durationMs), 占比文案(durationMs, 各页毫秒)),
  );
  // The daily chart gets minutes: 90,000 ms becomes 1.5 and keeps its decimal, while 744,000 ms
  // becomes 12.4 and is labelled 12, since values from 10 up are rounded to whole minutes. Days
  // without opens pass null instead of 0.
  显示档案页(上下文, () =>
    回答.analyticsEnabled
      ? [
          创建指标卡组([
            { 标题: 双语('使用时长', 'Usage time'), 值: 格式化时长(毫秒) },
            { 标题: 双语('打开次数', 'Opens'), 值: 计数文案(次数) },
            { 标题: 双语('平均每次', 'Per open'), 值: 次数 > 0 ? 格式化时长(毫秒 / 次数) : '—' },
            {
              标题: 双语('打开过的天数', 'Active days'),
              值: `${days.filter(({ opens }) => opens > 0).length} / ${days.length}`,
            },
          ]),
          创建数据面板(
            {
              标题: 双语('每天用了多久', 'Time per day'),
              来源: ['event'],
              口径: 双语('柱顶单位：分钟', 'Bar labels in minutes'),
            },
            创建按天柱图(
              回答,
              (天) => (天.opens > 0 ? 天.foregroundMs / 60_000 : null),
              (分) => 分.toFixed(分 < 10 ? 1 : 0),
            ),
          ),
          创建数据面板(
            { 标题: 双语('花在哪些页面', 'Time by page'), 来源: ['event'] },
            各页.length > 0 ? 创建横条列表(各页) : 创建待定提示(后台文案('还没有数据')),
          ),
          创建已记录提示(),
        ]
      : 创建可选分析关闭占位(),
  );
}

export async function 用户公告页(上下文: 档案页上下文): Promise<void> {
  const [区域, 加载] = [块('ds-stack'), new 最新加载()];
  // Passes itself to the pager as the handler for turning pages. Each turn fetches the totals
  // along with the rows, so cards and table come from the same answer; 12 received and 5 read
  // gives 7 unread.
  const 翻到 = (page: number): Promise<void> =>
    加载.填入(
      区域,
      () => 后台调用(用户公告契约, { userId: 上下文.用户.id, page, size: 每页条数 }, 上下文.信号),
      ({ total, read, items }) => [
        创建指标卡组([
          { 标题: 双语('收到的公告', 'Received'), 值: 计数文案(total) },
          { 标题: 双语('已读', 'Read'), 值: 计数文案(read), 说明: 占比文案(read, total) },
          { 标题: 双语('未读', 'Unread'), 值: 计数文案(total - read) },
        ]),
        创建数据面板({ 标题: 双语('公告阅读', 'Announcement reads'), 来源: ['biz'] }, [
          total === 0
            ? 创建待定提示(双语('还没有发给这位用户的公告。', 'No announcement has been sent to this user.'))
            : 创建表格(
                [
                  双语('公告标题', 'Title'),
                  双语('状态', 'Status'),
                  双语('发布时间', 'Published at'),
                  双语('阅读状态', 'Read status'),
                  双语('首次阅读时间', 'First read at'),
                ],
                items.map((条) => [
                  公告标题(条),
                  公告状态徽标(条.status),
                  公告时间(条.publishedAt),
                  阅读徽标(条.readAt),
                  公告时间(条.readAt),
                ]),
              ),
          创建条数分页条({ 总数: total, 行们: items, 页码: page }, 翻到),
        ]),
        创建说明行(双语('说明：不分日期，撤回了的也列在这里。', 'Note: all dates, revoked announcements included.')),
      ],
    );
  // The container is attached while still empty, and page turns then refill that same element
  // without going through 显示档案页 again.
  显示档案页(上下文, () => 区域);
  await 翻到(1);
}
