/*
 * Writes the starting box and figures for the example accounts listed in 收藏表. 放收藏 looks up the
 * seed name, inserts the box row, then the figures, and for seeds with 说了没做 also marks past tasks
 * that were left undone. All of it goes through the placer's transaction.
 */
import { sql } from 'kysely';
import { 全部系列 } from '../../../web/toolkit/contracts/collectibles';
import type { 全部表 } from '../model/schema';
import type { 放置者 } from '../seeds/placer';
import { 第一个盒子 } from './box';

/** 玩偶从早到晚排，一天一只；盒子的进度结到昨天为止。 */
type 收藏 = {
  玩偶们: string[];
  盒子: Partial<全部表['remote_box']>;
  最后一只没揭晓?: true;
  /** 以前没做的，都如实说了。 */
  说了没做?: true;
};

const 几只 = 'hyaluronic milk-pudding sunny rose ceramide strawberry-acid rainbow centella sakura retinol'.split(' ');
const 全部 = 全部系列.flatMap(({ id: series_id, 绒豆 }) => 绒豆.map(({ id }) => ({ series_id, figure_id: id })));

const 收藏表: Record<string, 收藏> = {
  'three-months': { 玩偶们: 几只, 盒子: { box_number: 11, progress: 3, opened_layers: 2 } },
  'three-years': { 玩偶们: 几只, 盒子: { box_number: 11 }, 说了没做: true },
  'five-day-box': { 玩偶们: 几只.slice(0, 4), 盒子: { box_number: 5 } },
  'given-boxes': { 玩偶们: 几只.slice(0, 2), 盒子: { box_number: 3, progress: 3, bonus_boxes: 2 } },
  unrevealed: { 玩偶们: 几只.slice(0, 3), 盒子: { box_number: 4 }, 最后一只没揭晓: true },
  'all-figures': { 玩偶们: 全部.map(({ figure_id }) => figure_id), 盒子: { box_number: 全部.length + 1 } },
};

/** 表里没有的示例账号，还守着第一个盒子。 */
export async function 放收藏(放: 放置者, 种子: string): Promise<void> {
  const 收藏 = 收藏表[种子];
  if (!收藏) return;
  const { 事务, 用户id: user_id } = 放;
  // Later spreads win: the seed's values override the first box, while settled_to is yesterday
  // unless the seed sets it, leaving today still to count.
  await 事务
    .insertInto('remote_box')
    .values({ user_id, ...第一个盒子, settled_to: 放.日期(-1), ...收藏.盒子 })
    .execute();
  const 行们 = 收藏.玩偶们.flatMap((id, 序, { length }) => {
    // Four figures land on days -4 to -1, at hour 21.
    const obtained_at = new Date(放.时刻(放.日期(序 - length), 21)).toISOString();
    const revealed_at = 收藏.最后一只没揭晓 && 序 === length - 1 ? null : obtained_at;
    const 记录 = {
      user_id,
      id: 放.编号(`玩偶:${id}`),
      box_number: 序 + 1,
      operation_id: null,
      obtained_at,
      revealed_at,
    };
    // Finds the series for the figure id; an id outside the catalogue adds no row.
    return 全部.filter(({ figure_id }) => figure_id === id).map((玩偶) => ({ ...记录, ...玩偶 }));
  });
  await 事务.insertInto('remote_figure').values(行们).execute();
  if (!收藏.说了没做) return;
  // The left join keeps tasks without a check-in; their completed is null, which "is not 1" also
  // accepts.
  await sql`insert into remote_collection_mark (user_id, kind, business_date, target_id, protocol_id)
    select 计划.user_id, '协议任务', 任务.business_date, 任务.source_task_id, 计划.id
    from vorbel_protocol 计划
      join vorbel_protocol_task 任务 on 任务.protocol_id = 计划.id and 任务.business_date < ${放.日期(0)}
      left join vorbel_protocol_checkin 打卡 on 打卡.task_id = 任务.id
    where 计划.user_id = ${user_id} and 打卡.completed is not 1`.execute(事务);
}
