/*
 * Describes the pet tables twice, as row types merged into 远端表 and as the SQL that creates them,
 * so a column change has to be made in both places.
 */
import { 写迁移, 属于用户 } from '../subjects/subject';

declare module '../model/schema' {
  interface 远端表 {
    /** 团币的流水：花掉的是负数；还躺在地上的 collected 是 0。 */
    remote_pet_coin: { user_id: string; id: string; amount: number; collected: 0 | 1 };
    remote_pet_drink: { user_id: string; id: string; business_date: string; amount_ml: number; drank_at: string };
    /**
     * The key is user plus diet record, without the action, so a record can be fed or thrown once
     * but not both.
     */
    remote_pet_feed: {
      user_id: string;
      diet_record_id: string;
      business_date: string;
      action: '喂' | '扔';
      calories: number;
    };
    /**
     * A null slot_id is a decoration that is owned but not placed. The unique pair (user_id,
     * slot_id) limits a slot to one decoration, yet SQLite treats nulls as distinct, so several
     * can stay unplaced.
     */
    remote_pet_decoration: { user_id: string; id: string; slot_id: string | null };
    remote_pet_costume: { user_id: string; costume_id: string };
    /** 补上的那一天。 */
    remote_pet_makeup: { user_id: string; business_date: string };
  }
}

export const 宠物表迁移 = 写迁移(
  'remote-pet-0001',
  `create table remote_pet_coin (${属于用户}, id text not null, amount integer not null, collected integer not null,
    primary key (user_id, id)) strict`,
  `create table remote_pet_drink (${属于用户}, id text not null, business_date text not null,
    amount_ml integer not null, drank_at text not null, primary key (user_id, business_date, id)) strict`,
  `create table remote_pet_feed (${属于用户}, diet_record_id text not null, business_date text not null,
    action text not null, calories integer not null, primary key (user_id, diet_record_id)) strict`,
  `create table remote_pet_decoration (${属于用户}, id text not null, slot_id text,
    primary key (user_id, id), unique (user_id, slot_id)) strict`,
  `create table remote_pet_costume (${属于用户} primary key, costume_id text not null) strict`,
  `create table remote_pet_makeup (${属于用户}, business_date text not null, primary key (user_id, business_date)) strict`,
);
