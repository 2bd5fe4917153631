/*
 * Builds two months of activity for sixty users in memory, then swaps it into the database in one
 * transaction. One 编排 holds the clock, the random sequence and the rows per table, and the
 * builders mostly work by adding rows to it. A user goes through sign-up and funnel, then day by
 * day from the oldest to today, with habits, plan and conversation carried forward. Notices come
 * last because their recipients depend on sign-up times. Since the draws come from one sequence, a
 * change in one builder shifts what follows.
 */
import { sql } from 'kysely';
import { v5 as 由名字得编号 } from 'uuid';
import { type 埋点平台, 组件种类模式, 通知种类模式 } from '../../../web/toolkit/contracts/analytics-events';
import { 漏斗步骤键 } from '../../../web/toolkit/contracts/api/dashboard';
import { 业务日期偏移, 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import { 漏斗步骤事件 } from '../../../web/toolkit/contracts/funnel-steps';
import { version } from '../../../web/toolkit/contracts/identity';
import { 一天, 北京零点, 时间文本 } from '../dashboard/query';
import { type AI轮次, 记录AI轮次 } from '../model/ai-turns';
import { 远端事务 } from '../model/schema';
import { 示例公告们 } from './notices';
import { 编一轮 } from './operations-chats';

const 人数 = 60;
const 小时 = 3_600_000;
const 一步用时 = 20_000;
const 编号 = (名字: string) => 由名字得编号(名字, '0b6f6d0a-51c4-4d0c-8a55-3c1e5b7f9a21');
/**
 * Depends on the index alone, so a later run arrives at the same users and can delete them first.
 */
export const 运营用户id = (序: number): string => 编号(`用户${序}`);

/** 前几个人各有一处特别，而且天天都来。 */
export const 特别的人 = { 常客: 0, 不给看原文: 1, 不给分析: 2, 没有昵称: 3, 没有手机号: 4, 在纽约: 5, 没有记忆: 6 };
/**
 * Also serves as the bound in 序 < 特别的人数, so the values above must run from 0 without gaps.
 */
const 特别的人数 = Object.keys(特别的人).length;

const 名字们 = '阿棠 阿梨 Mia 桃子 依依 Noah 栗子 安安 Ivy 团团 小鹿 Zoe 柚子 麦麦 Leo 晚晚 青禾 Ava 米粒 可可'.split(
  ' ',
);
const 来源们 =
  'xiaohongshu xiaohongshu xiaohongshu douyin douyin wechat friend friend app_store_search creator tiktok other other skipped'.split(
    ' ',
  );
const 其他来源们 = ['播客里听到的', '皮肤科门口的海报', '室友在用', 'A newsletter I read'];
const 页面们 = 'home home home protocol protocol diet diet chat nest gear cabinet profile'.split(' ');
const 记忆们 = ['对酒精敏感', '喜欢清爽的质地', '周三晚上常加班', '在戒奶茶', '换季容易泛红'];
const 锁用途们 = [
  ['chat', 'recall', 'read'],
  ['chat', 'recall', 'read'],
  ['extract', 'save', 'write'],
  ['app', 'list', 'read'],
] as const;
/** 走到这一步的人里留下多少；没写的是 0.99。 */
const 留下的: Partial<Record<漏斗步骤键, number>> = {
  intro_3: 0.93,
  profile_1: 0.84,
  profile_7: 0.93,
  generate_done: 0.95,
};

type 行 = Record<string, string | number | null>;

/** 先在内存里编好，再一张表一句话地写进去。随机数是固定的，每次编出来都一样。 */
class 编排 {
  /**
   * Tables are written in the order they were first used, which puts remote_source_time in before
   * vorbel_signup_source.
   */
  readonly 各表 = new Map<string, 行[]>();
  readonly 轮次们: [用户id: string, AI轮次][] = [];
  readonly 现在 = Date.now();
  readonly 今天 = 计算用户业务日期(this.现在, 'Asia/Shanghai');
  private 状态 = 20_260_101;
  private 流水 = 0;

  /**
   * A multiplicative generator whose products stay below 2^53, so the arithmetic is exact. The
   * first draw is 870275986 / 2147483647, about 0.405. Results lie strictly between 0 and 1, which
   * keeps the index in 挑 inside its list; a state of 0 would stay 0 for good.
   */
  readonly 随机 = (): number => {
    this.状态 = (this.状态 * 48_271) % 2_147_483_647;
    return this.状态 / 2_147_483_647;
  };
  碰上 = (概率: number) => this.随机() < 概率;
  挑 = <项>(项们: readonly 项[]) => 项们[Math.floor(this.随机() * 项们.length)] as 项;
  新编号 = () =>
    `${Math.floor(this.随机() * 2 ** 32)
      .toString(16)
      .padStart(8, '0')}-0000-4000-8000-${String(++this.流水).padStart(12, '0')}`;

  /** 某个业务日白天里的一刻；今天的不会晚于现在。 */
  时刻(几天前: number): number {
    // An earlier day gives 07:00 to 22:00. Today starts at 03:00 and ends at the present: at 10:00
    // the span is seven hours.
    const 起 = 北京零点(this.今天) - 几天前 * 一天 + (几天前 === 0 ? 3 : 7) * 小时;
    return Math.round(起 + this.随机() * Math.min(15 * 小时, this.现在 - 起));
  }

  放(表: string, 行: 行): void {
    // push returns the new length, never 0, so the fallback runs only for a table's first row.
    if (!this.各表.get(表)?.push(行)) this.各表.set(表, [行]);
  }
}

type 人 = {
  序: number;
  user_id: string;
  时区: string;
  platform: 埋点平台;
  appVersion: string;
  注册几天: number;
  注册于: number;
};

function 编账号(编: 编排, 序: number): 人 {
  const user_id = 运营用户id(序);
  // The special users joined 59 to 53 days ago. For the rest the power crowds sign-ups towards
  // today: index 7 gives 48 days, index 30 gives 17 and index 59 gives 0.
  const 注册几天 = 序 < 特别的人数 ? 59 - 序 : Math.floor(((人数 - 1 - 序) / (人数 - 特别的人数)) ** 1.7 * 50);
  const 注册于 = 编.时刻(注册几天);
  const 时区 = 序 === 特别的人.在纽约 ? 'America/New_York' : 'Asia/Shanghai';
  // In every twenty users this gives 10 ios, 8 android, 1 web and 1 harmony; the first two tests
  // take 11 and 17 out of ios.
  const platform = 序 % 20 === 11 ? 'web' : 序 % 20 === 17 ? 'harmony' : 序 % 5 < 3 ? 'ios' : 'android';
  const appVersion = 注册几天 > 30 ? '2.2.0' : version;
  编.放('user', {
    id: user_id,
    nickname: 序 === 特别的人.没有昵称 ? null : `${名字们[序 % 名字们.length]}${序 < 名字们.length ? '' : 序}`,
    phone: 序 === 特别的人.没有手机号 ? null : `+861370010${String(序).padStart(4, '0')}`,
    time_zone: 时区,
    has_onboarded: 1,
    experience_improvement_enabled: Number(序 !== 特别的人.不给看原文),
    optional_analytics_enabled: 序 === 特别的人.不给分析 ? 0 : null,
  });
  编.放('user_config', { id: 编.新编号(), user_id });
  编.放('vorbel_profile', { user_id, created_at: 时间文本(注册于), updated_at: 时间文本(注册于) });
  编.放('remote_sign_up', { user_id, platform, app_version: appVersion });
  const option = 编.挑(来源们);
  const 国家 = platform === 'ios' ? 编.挑(['CHN', 'CHN', 'CHN', 'CHN', 'USA', 'GBR', 'SGP']) : null;
  // 时间先放：问卷的触发器就不再记成现在。
  编.放('remote_source_time', { user_id, answered_at: 注册于 });
  编.放('vorbel_signup_source', {
    user_id,
    option,
    other_text: option === 'other' ? 编.挑(其他来源们) : null,
    language: 国家 === null || 国家 === 'CHN' ? 'zh-CN' : 'en-US',
    store_country: 国家,
  });
  return { 序, user_id, 时区, platform, appVersion, 注册几天, 注册于 };
}

/** 照应用里的先后，一步一步走；答他确认了计划没有。 */
function 编漏斗(编: 编排, { 序, user_id, 注册于 }: 人): boolean {
  let 走到 = 注册于;
  let 确认了 = false;
  // Takes kind:step; without a colon step is undefined and JSON drops it, leaving {}.
  const 记 = (事件: string) => {
    const [kind = '', step] = 事件.split(':');
    const created_at = 时间文本(走到);
    编.放('vorbel_event', { id: 编.新编号(), user_id, kind, data_json: JSON.stringify({ step }), created_at });
  };
  for (const 键 of 漏斗步骤键.options) {
    const 步 = 漏斗步骤事件[键];
    if (!步) continue;
    // Special users never drop out. At the default 0.99 nearly all go on, while profile_1 loses
    // about 16 in 100.
    if (序 >= 特别的人数 && !编.碰上(留下的[键] ?? 0.99)) {
      if (键 === 'generate_done') 记('prescription_generate_failed');
      break;
    }
    // Someone who joined moments ago would otherwise get steps in the future.
    走到 = Math.min(走到 + 一步用时, 编.现在);
    记(步[0]);
    确认了 ||= 键 === 'verdict_confirmed';
    if (键 !== 'profile_7' || 编.碰上(0.35)) continue;
    记('gear_saved');
    const created_at = 时间文本(走到);
    for (const name of ['温和洁面', '保湿面霜', '防晒乳'].slice(编.挑([0, 1, 2]))) {
      编.放('vorbel_asset', { id: 编.新编号(), user_id, kind: 'skincare', name, created_at, updated_at: created_at });
    }
  }
  return 确认了;
}

/**
 * One object per user, changed in place by 编一天的事件, so a switch made on one day holds on the next.
 */
type 习惯 = { toxicMode: boolean; notificationPermission: string; 组件们: string[] };

function 编一天的事件(编: 编排, 他: 人, 几天前: number, 习惯: 习惯): void {
  const { user_id, platform, appVersion } = 他;
  let 时刻 = 0;
  const 记 = (kind: string, page: string, data: object) => {
    const [id, occurredAt] = [编.新编号(), Math.min(时刻, 编.现在)];
    const 事件 = {
      eventId: id,
      occurredAt,
      sessionId: user_id,
      deviceId: user_id,
      page,
      appVersion,
      platform,
      kind,
      data,
    };
    // Uses the user's own zone: 10:00 in Shanghai is still the evening before in New York, so the
    // date can differ from the day being built.
    const business_date = 计算用户业务日期(occurredAt, 他.时区);
    编.放('remote_analytics_event', {
      id,
      user_id,
      kind,
      occurred_at: occurredAt,
      business_date,
      event_json: JSON.stringify(事件),
    });
  };
  const 各次 = Array.from({ length: 编.挑([1, 1, 2, 3]) }, () => Math.max(他.注册于, 编.时刻(几天前)));
  for (const startedAt of 各次.sort((甲, 乙) => 甲 - 乙)) {
    时刻 = startedAt;
    let page = 'home';
    // A start of 2 gives three page_leave events: two lead to other pages, the last to background.
    // page is left alone that time, so app_session names the page the visit ended on.
    for (let 还有 = 编.挑([1, 2, 3]); 还有 >= 0; 还有 -= 1) {
      const durationMs = 4000 + Math.round(编.随机() * (page === 'chat' ? 150_000 : 50_000));
      const to = 还有 === 0 ? 'background' : 编.挑(页面们.filter((别的) => 别的 !== page));
      时刻 += durationMs;
      if (page === 'nest' && 编.碰上(0.5)) 记('costume_change', 'wardrobe', { itemCount: 编.挑([0, 1, 2, 2, 3]) });
      if (page === 'profile' && 编.碰上(0.2)) {
        习惯.toxicMode = !习惯.toxicMode;
        记('toxic_mode_change', 'settings', { enabled: 习惯.toxicMode });
      }
      记('page_leave', page, { durationMs, to });
      if (还有 > 0) page = to;
    }
    // With widgets and permission both present, 30% come from a widget, 17.5% (0.7 × 0.25) from a
    // notification and the rest from the icon.
    const 来源 =
      习惯.组件们.length > 0 && 编.碰上(0.3)
        ? { source: 'widget', widgetKind: 编.挑(习惯.组件们), widgetState: 's1' }
        : 习惯.notificationPermission === 'granted' && 编.碰上(0.25)
          ? { source: 'notification', notificationKind: 编.挑(通知种类模式.options.slice(0, 5)) }
          : { source: 'icon' };
    记('app_session', page, { startedAt, foregroundMs: 时刻 - startedAt, ...来源 });
  }
  if (编.碰上(0.04)) 习惯.notificationPermission = 编.挑(['granted', 'granted', 'denied']);
  const widgets = Object.fromEntries(组件种类模式.options.map((种类) => [种类, 习惯.组件们.includes(种类)]));
  const { toxicMode, notificationPermission } = 习惯;
  记('daily_state', 'home', { widgets, toxicMode, notificationPermission, optionalAnalytics: true });
}

function 编一天的记录(编: 编排, { 序, user_id, platform }: 人, 几天前: number, 上个会话: string | undefined) {
  const business_date = 业务日期偏移(编.今天, -几天前);
  const 时间 = 时间文本(编.时刻(几天前));
  for (const [meal, food_name] of Object.entries({ breakfast: '燕麦粥', lunch: '番茄鸡蛋面', dinner: '清蒸鱼' })) {
    if (!编.碰上(0.7)) continue;
    const 记录 = { id: 编.新编号(), user_id, business_date, meal, food_name };
    编.放('vorbel_diet_record', { ...记录, created_at: 时间, updated_at: 时间 });
  }
  if (编.碰上(0.06)) {
    const brand = platform === 'ios' ? 'Apple' : ['Xiaomi', 'OPPO', 'HUAWEI'][序 % 3];
    const 通话 = { brand, platform, date: business_date, startedAt: 时间, seconds: 30 + Math.round(编.随机() * 400) };
    编.放('remote_usage_record', { id: 编.新编号(), user_id, kind: 'voice_call', record_json: JSON.stringify(通话) });
  }
  // On a day without a chat the earlier conversation is handed back, so a later one can still
  // continue from it.
  if (!编.碰上(序 < 特别的人数 && 几天前 === 0 ? 1 : 0.25)) return 上个会话;
  const conversationId = 编.新编号();
  const 压缩来的 = 上个会话 &&
    编.碰上(0.15) && { predecessorId: 上个会话, summary: '之前聊过泛红和作息，建议过先停酸。' };
  const 各轮 = Array.from({ length: 编.挑([1, 2, 3]) }, () => 编.时刻(几天前)).sort((甲, 乙) => 甲 - 乙);
  for (const [第几轮, startedAt] of 各轮.entries()) {
    const 轮 = 编一轮(编.随机, { requestId: 编.新编号(), conversationId, startedAt });
    编.轮次们.push([user_id, { ...轮, ...(第几轮 === 0 && 压缩来的) }]);
    const [source, operation, access] = 编.挑(锁用途们);
    // The fourth power keeps most waits short: a draw of 0.5 gives 5.6 ms, and only draws near 1
    // approach 90.
    const 用时 = { wait_ms: 编.随机() ** 4 * 90, hold_ms: 8 + 编.随机() * (access === 'write' ? 900 : 120) };
    编.放('remote_lock_sample', {
      started_at: startedAt,
      source,
      operation,
      access,
      ...用时,
      succeeded: Number(编.碰上(0.99)),
    });
  }
  return conversationId;
}

function 编记忆(编: 编排, { 序, user_id, 注册于 }: 人): void {
  const 线索们 = [编.新编号(), 编.新编号(), 编.新编号()];
  // Two users in three have a vector everywhere; those with an index divisible by three miss about
  // half.
  const 有向量 = () => Number(序 % 3 !== 0 || 编.碰上(0.5));
  const created_at = 时间文本(注册于);
  for (const id of 线索们) 编.放('remote_memory_clue', { id, user_id, has_vector: 有向量() });
  for (const content of 记忆们.slice(序 % 4)) {
    const id = 编.新编号();
    const 记忆 = { id, user_id, content, category: 'preference', source: 'chat', weight: 编.挑([1, 1, 2, 3]) };
    编.放('remote_memory', { ...记忆, created_at, updated_at: created_at });
    if (有向量()) 编.放('remote_memory_vector', { memory_id: id });
    编.放('remote_memory_link', { memory_id: id, clue_id: 编.挑(线索们), has_vector: 有向量() });
  }
}

function 编一个人(编: 编排, 序: number): 人 {
  const 他 = 编账号(编, 序);
  const { user_id } = 他;
  const 有计划 = 编漏斗(编, 他);
  const 常来 = 序 < 特别的人数 ? 0.9 : 有计划 ? 0.45 + 编.随机() * 0.45 : 0.12;
  const 习惯 = {
    toxicMode: 编.碰上(0.2),
    notificationPermission: 编.挑(['granted', 'granted', 'granted', 'denied', 'not_asked']),
    组件们: 编.碰上(0.5) ? 组件种类模式.options.filter((_, 位) => 编.碰上(0.7 / (位 + 1))) : [],
  };
  let 会话: string | undefined;
  let protocol_id = '';
  for (let 几天前 = 他.注册几天; 几天前 >= 0; 几天前 -= 1) {
    const 来了 = 编.碰上(常来) || 几天前 === 他.注册几天 || (几天前 === 0 && 序 < 特别的人数);
    if (来了 && 序 !== 特别的人.不给分析) 编一天的事件(编, 他, 几天前, 习惯);
    if (!有计划) continue;
    if (来了) 会话 = 编一天的记录(编, 他, 几天前, 会话);
    const business_date = 业务日期偏移(编.今天, -几天前);
    // True on the sign-up day, so protocol_id is set before the first task uses it. Someone who
    // joined 16 days ago gets plans 16, 9 and 2 days back.
    if ((他.注册几天 - 几天前) % 7 === 0) {
      protocol_id = 编.新编号();
      const 时间 = 时间文本(编.时刻(几天前));
      const 计划 = { id: protocol_id, user_id, week_start_date: business_date };
      编.放('vorbel_protocol', { ...计划, generated_at: 时间, created_at: 时间, updated_at: 时间 });
    }
    // Tasks exist for missed days too; only check-ins need a visit, which leaves those days
    // undone.
    for (const [position, content] of ['早间护肤', '晚间护肤', '按时睡觉'].entries()) {
      const id = 编.新编号();
      编.放('vorbel_protocol_task', {
        id,
        protocol_id,
        source_task_id: id,
        business_date,
        position,
        category: 'skincare',
        content,
      });
      if (来了 && 编.碰上(0.92)) 编.放('vorbel_protocol_checkin', { task_id: id, completed: 1 });
    }
  }
  if (有计划 && 序 !== 特别的人.没有记忆) 编记忆(编, 他);
  return 他;
}

/** 发布了的、撤回了的，和一份草稿。 */
function 编公告(编: 编排, 人们: 人[]): void {
  for (const [序, status] of (['published', 'revoked', 'draft'] as const).entries()) {
    const notice_id = `operations-${status}`;
    // The revoked notice is twelve days old, so its withdrawal one day later is already in the
    // past.
    const 时刻 = 编.时刻([2, 12, 0][序] ?? 0);
    const [时间, 是草稿] = [时间文本(时刻), status === 'draft'];
    编.放('remote_notice', {
      id: notice_id,
      ...示例公告们[序],
      status,
      audience: 是草稿 ? 'selected' : 'all',
      created_at: 时间,
      updated_at: 时间,
      published_at: 是草稿 ? null : 时间,
      revoked_at: status === 'revoked' ? 时间文本(时刻 + 一天) : null,
    });
    const 名单 = 人们.filter(({ 注册于 }) => 是草稿 || 注册于 < 时刻);
    for (const [position, { user_id }] of 名单.entries()) {
      const read_at = !是草稿 && 编.碰上(0.6) ? 时间文本(时刻 + Math.round(编.随机() * 20 * 小时)) : null;
      编.放('remote_notice_recipient', { notice_id, user_id, position, read_at });
    }
  }
}

/** 六十个人用了六十天留下的行；再放一次，就换掉上一次的。 */
export async function 放运营数据(): Promise<void> {
  const 编 = new 编排();
  const 人们 = Array.from({ length: 人数 }, (_, 序) => 编一个人(编, 序));
  编公告(编, 人们);
  await 远端事务(async (事务) => {
    await sql`delete from user where id in (${sql.join(人们.map(({ user_id }) => user_id))})`.execute(事务);
    await sql`delete from remote_notice where id like 'operations-%'`.execute(事务);
    // Lock samples name no user, so the whole table is emptied, whatever filled it.
    await sql`delete from remote_lock_sample`.execute(事务);
    // SQLite then checks foreign keys at commit, so tables may be filled in order of first use.
    // The setting lasts only for this transaction.
    await sql`pragma defer_foreign_keys = on`.execute(事务);
    for (const [表, 行们] of 编.各表) {
      // The first row sets the columns for its table. Rows put later need the same keys: an extra
      // one would be dropped and a missing one become null.
      const 列们 = Object.keys(行们[0] ?? {});
      await sql`insert into ${sql.table(表)} (${sql.join(列们.map((列) => sql.id(列)))})
        select ${sql.join(列们.map((列) => sql`value ->> ${sql.lit(列)}`))} from json_each(${JSON.stringify(行们)})`.execute(
        事务,
      );
    }
    for (const [用户id, 轮] of 编.轮次们) await 记录AI轮次(用户id, 轮, 事务);
  });
}
