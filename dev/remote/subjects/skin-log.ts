/*
 * Saves a user's skin record for a weekly report and reads back the two records to compare. 保存记录
 * works in one transaction: it finds the report's skin task, marks it completed and replaces the
 * stored record. 读对比 takes the latest earlier record or baseline as day 1 and the report's own
 * record as day 7, and 写成记录 shapes both for the reply. 放种子 fills the same tables with sample rows,
 * finding its tasks through the query that saving uses.
 */
import { Left, Right } from '../../../service/framework/result';
import { 办在事务里, 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 设置协议任务完成状态 } from '../../../service/interface-logic/project/protocol-checkin';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 保存肤质记录契约, type 服务端肤质记录, 肤质记录对比契约 } from '../../../web/toolkit/contracts/api/skin-log';
import { 业务日期偏移, 计算用户业务日起始时间 } from '../../../web/toolkit/contracts/business-date';
import { 肤质记录类别 } from '../../../web/toolkit/contracts/plan-document';
import { 认得远端表, 远端句柄 } from '../model/schema';
import { type 主题, 写迁移, 属于用户 } from './subject';

/**
 * Merges this table into the shared 远端表 interface so that queries on it are type-checked. Either
 * content column may be null: a saved body without fileId or without choices leaves that column
 * empty.
 */
declare module '../model/schema' {
  interface 远端表 {
    remote_skin_record: {
      user_id: string;
      report_id: string;
      file_id: string | null;
      choices_json: string | null;
      created_at: number;
    };
  }
}

type 库 = ReturnType<typeof 远端句柄>;

/** 新的计划在前。 */
const 记录任务们 = (库: 库, 用户id: string) =>
  库
    .selectFrom('vorbel_protocol_task as 任务')
    .innerJoin('vorbel_protocol as 计划', '计划.id', '任务.protocol_id')
    .select(['计划.id as 协议id', '计划.report_id', '任务.source_task_id as 项目id', '任务.business_date'])
    .where('计划.user_id', '=', 用户id)
    .where('任务.category', '=', 肤质记录类别)
    .where('任务.voided_at', 'is', null)
    .orderBy('计划.generated_at', 'desc');

const 保存记录 = 造应用接口(保存肤质记录契约, async (用户id, 正文) => {
  const file_id = 'fileId' in 正文 ? 正文.fileId : null;
  const 哪一条 = { user_id: 用户id, report_id: 正文.reportId };
  return 办在事务里(保存肤质记录契约, 用户id, 正文, async (共用的事务) => {
    const 事务 = 认得远端表(共用的事务);
    // The newest plan comes first, so if several tasks match the report, the one from the latest
    // plan is taken. With no unvoided task the save ends here, before anything is written.
    const 任务 = await 记录任务们(事务, 用户id).where('计划.report_id', '=', 正文.reportId).executeTakeFirst();
    if (!任务) return new Left('协议不存在');
    const 自己的文件 = 事务.selectFrom('vorbel_file').select('id').where('user_id', '=', 用户id);
    // A file id counts only if the file belongs to this user; a record without one skips the
    // query.
    if (file_id && !(await 自己的文件.where('id', '=', file_id).executeTakeFirst()))
      return new Left('肤质记录保存失败');
    const { 协议id, 项目id } = 任务;
    // Completion comes before the deletes and the insert: on any status other than 成功 the function
    // returns that status without touching the stored record.
    const { 状态 } = await 设置协议任务完成状态(事务, { 用户id, 协议id, 项目id, completed: true });
    if (状态 !== '成功') return new Left(状态);
    await 事务
      .deleteFrom('remote_collection_mark')
      .where(({ and }) => and({ user_id: 用户id, kind: '协议任务', protocol_id: 协议id, target_id: 项目id }))
      .execute();
    // The primary key allows one row per user and report, so the old row has to go before the
    // insert. Saving again therefore replaces both the content and the time.
    await 事务
      .deleteFrom('remote_skin_record')
      .where(({ and }) => and(哪一条))
      .execute();
    const choices_json = 'choices' in 正文 ? JSON.stringify(正文.choices) : null;
    await 事务
      .insertInto('remote_skin_record')
      .values({ ...哪一条, file_id, choices_json, created_at: Date.now() })
      .execute();
    return new Right({});
  });
});

type 记录行 = { choices_json: string | null; file_id?: string | null; extension?: string | null };

/**
 * Choices win over a photo. The extension comes from the joined file row, so a missing record, or
 * a photo whose file row is gone, gives null instead of a broken address.
 */
function 写成记录(行: 记录行 | undefined): 服务端肤质记录 | null {
  if (行?.choices_json) return { kind: 'comparison', choices: JSON.parse(行.choices_json) };
  return 行?.extension ? { kind: 'photo', photoUrl: `/api/project/vorbel/file/${行.file_id}.${行.extension}` } : null;
}

/** 第 1 天：到这一期头一天为止，最近的一次测肤或上一期的第 7 天。 */
const 读对比 = 造应用接口(肤质记录对比契约, async (用户id, { reportId }) => {
  const 库 = 远端句柄();
  const 报告 = await 库
    .selectFrom('vorbel_weekly_report')
    .select('week_start_date')
    .where(({ and }) => and({ id: reportId, user_id: 用户id }))
    .executeTakeFirst();
  // An unknown report, or one of another user, is answered as a success with both days empty.
  if (!报告) return new Right({ day1: null, day7: null });
  const { timeZone } = await 读取用户日历(库 as never, 用户id);
  // An exclusive upper bound: for a report starting on a Monday this is the start of Tuesday in
  // the user's time zone, so a record made late on Monday still counts as day 1.
  const 第二天 = 计算用户业务日起始时间(业务日期偏移(报告.week_start_date, 1), timeZone);
  // Kysely builders are immutable, so this base query can be narrowed twice below. The left join
  // keeps records that have no file.
  const 记录们 = 库
    .selectFrom('remote_skin_record as 记录')
    .leftJoin('vorbel_file as 文件', '文件.id', '记录.file_id')
    .select(['记录.choices_json', '记录.file_id', '记录.created_at', '文件.extension'])
    .where('记录.user_id', '=', 用户id)
    .orderBy('记录.created_at', 'desc')
    .limit(1);
  // Each source yields at most its newest row, so sorting the two puts the later one first. If
  // both are empty, index 0 is undefined and day1 becomes null.
  const 之前的 = [
    ...(await 记录们.where('记录.report_id', '!=', reportId).where('记录.created_at', '<', 第二天).execute()),
    ...(await 库
      .selectFrom('remote_skin_baseline')
      .select(['choices_json', 'created_at'])
      .where('user_id', '=', 用户id)
      .where('created_at', '<', 第二天)
      .orderBy('created_at', 'desc')
      .limit(1)
      .execute()),
  ].sort((甲, 乙) => 乙.created_at - 甲.created_at);
  const 第7天 = await 记录们.where('记录.report_id', '=', reportId).executeTakeFirst();
  return new Right({ day1: 写成记录(之前的[0]), day7: 写成记录(第7天) });
});

/**
 * Scores are matched to dimensions by position: 示例选择(9, 6, 6, 2) stores od 9, sr 6, pn 6 and wt 2.
 */
const 示例选择 = (...分数们: number[]): string =>
  JSON.stringify(['od', 'sr', 'pn', 'wt'].map((dimension, 序) => ({ dimension, score: 分数们[序] })));

export const 肤质记录: 主题 = {
  迁移们: [
    写迁移(
      'remote-skin-log-0001',
      `create table remote_skin_record (${属于用户}, report_id text not null, file_id text, choices_json text,
        created_at integer not null, primary key (user_id, report_id)) strict`,
    ),
  ],
  接口们: [保存记录, 读对比],
  // 打了勾的第 7 天都有记录，头一期之前有一次测肤。
  async 放种子(放) {
    const user_id = 放.用户id;
    const 做过的 = await 记录任务们(放.事务, user_id)
      .innerJoin('vorbel_protocol_checkin as 打卡', '打卡.task_id', '任务.id')
      .where('打卡.completed', '=', 1)
      .execute();
    // The query puts the newest plan first, so the last row belongs to the oldest one.
    const 最早的 = (await 记录任务们(放.事务, user_id).execute()).at(-1);
    if (!最早的) return;
    const created_at = 放.时刻(业务日期偏移(最早的.business_date, -6), 7);
    await 放.事务
      .insertInto('remote_skin_baseline')
      .values({ user_id, choices_json: 示例选择(9, 6, 6, 2), created_at })
      .execute();
    // Every third row, at index 0, 3, 6 and so on, gets an sr of 2 and the others 6, so the
    // samples are not all alike.
    const 行们 = 做过的.map(({ report_id, business_date }, 序) => ({
      user_id,
      report_id: report_id ?? '',
      file_id: null,
      choices_json: 示例选择(6.5, 序 % 3 === 0 ? 2 : 6, 6, 2),
      created_at: 放.时刻(business_date, 21),
    }));
    // An insert with an empty list of values is not valid SQL, hence the guard.
    if (行们.length > 0) await 放.事务.insertInto('remote_skin_record').values(行们).execute();
  },
};
