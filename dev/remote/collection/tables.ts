/*
 * Declares the tables for boxes, settled days, join dates and figures, once as row types and once
 * as the SQL that creates them. The types are not derived from the SQL, so a column changed in one
 * place has to be changed in the other.
 */
import { 写迁移, 属于用户 } from '../subjects/subject';

declare module '../model/schema' {
  interface 远端表 {
    /** 一个人正在攒的盒子。 */
    remote_box: {
      user_id: string;
      box_number: number;
      /** 到 settled_to 那天为止的进度。 */
      progress: number;
      settled_to: string | null;
      opened_layers: number;
      /** 最近拆掉一层的那一天。 */
      torn_on: string | null;
      bonus_boxes: number;
    };
    /** 一天只记一次。 */
    remote_box_day: { user_id: string; business_date: string; result: string; progress_after: number };
    /** 人是哪天来的。档案可以由他自己删掉重写，这里只记头一回。 */
    remote_joined: { user_id: string; joined_on: string };
    remote_figure: {
      user_id: string;
      id: string;
      series_id: string;
      figure_id: string;
      /**
       * Null for figures that come from no numbered box. SQLite treats nulls as distinct under a
       * unique constraint, so one person can hold several.
       */
      box_number: number | null;
      /**
       * Unique per person, so one operation cannot store two figures.
       */
      operation_id: string | null;
      obtained_at: string;
      revealed_at: string | null;
    };
  }
}

export const 盲盒表迁移 = 写迁移(
  'remote-box-0001',
  `create table remote_box (${属于用户}, box_number integer not null, progress integer not null, settled_to text,
    opened_layers integer not null, torn_on text, bonus_boxes integer not null, primary key (user_id)) strict`,
  `create table remote_box_day (${属于用户}, business_date text not null, result text not null,
    progress_after integer not null, primary key (user_id, business_date)) strict`,
  `create table remote_figure (${属于用户}, id text not null primary key, series_id text not null,
    figure_id text not null, box_number integer, operation_id text, obtained_at text not null, revealed_at text,
    unique (user_id, series_id, figure_id), unique (user_id, box_number), unique (user_id, operation_id)) strict`,
);

/**
 * Fills in people already present from their profile dates, then leaves new ones to the trigger. A
 * profile removed and added again hits the conflict and keeps the first date.
 */
export const 来的日子迁移 = 写迁移(
  'remote-box-0002',
  `create table remote_joined (${属于用户}, joined_on text not null, primary key (user_id)) strict, without rowid`,
  'insert into remote_joined select user_id, date(created_at) from vorbel_profile',
  `create trigger note_joined after insert on vorbel_profile
  begin
    insert into remote_joined select new.user_id, date(new.created_at) where true on conflict do nothing;
  end`,
);
