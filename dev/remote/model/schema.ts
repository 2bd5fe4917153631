/*
 * Describes the remote tables to Kysely and offers a handle and a transaction typed for them
 * together with the shared tables. These are compile-time types only: the tables themselves come
 * from migrations.
 */
import type { Kysely, Transaction } from 'kysely';
import { Right } from '../../../service/framework/result';
import { 全局数据库管理器 } from '../../../service/global/global';
import type { 数据库表 } from '../../../service/model/project/schema';

/** 只有远端服务才有的表；列的约定和共用的表一样。各主题用 `declare module` 添上自己的。 */
export interface 远端表 {
  remote_sms_code: {
    id: string;
    phone: string;
    attempts: number;
    /**
     * Milliseconds since the epoch, set from Date.now(), unlike the text timestamps in
     * remote_memory.
     */
    created_at: number;
    expires_at: number;
  };
  remote_sign_up: { user_id: string; platform: string; app_version: string };
  remote_apple_account: { subject: string; user_id: string };
  remote_memory: {
    id: string;
    user_id: string;
    content: string;
    category: string;
    category_v2: string | null;
    source: string;
    weight: number;
    created_at: string;
    updated_at: string;
  };
  remote_collection_mark: {
    user_id: string;
    /**
     * The trigger that clears marks after a check-in compares with the literal '协议任务', so the
     * spelling here and in the SQL must agree.
     */
    kind: '协议任务' | '餐次';
    business_date: string;
    target_id: string;
    protocol_id: string;
  };
  /** 合并过的离线打卡：同一个操作再来一次，照原来的结果回答。 */
  remote_checkin_operation: { id: string; user_id: string; applied: 0 | 1 };
  remote_analytics_event: {
    id: string;
    user_id: string;
    kind: string;
    /**
     * Milliseconds too: the clean-up migration compares it with unixepoch times 1000.
     */
    occurred_at: number;
    /** 按收到时账号的时区。 */
    business_date: string;
    event_json: string;
  };
  remote_usage_record: { id: string; user_id: string; kind: string; record_json: string };
  /** 行已经删了、磁盘上还没删的文件。 */
  remote_deleted_file: { id: string; extension: string };
  remote_setting: { key: string; value_json: string };
}
type 各远端表 = { [名 in keyof 远端表]: 远端表[名] };

export type 全部表 = 数据库表 & 各远端表;

/** 同一个连接，多认得几张表。 */
export const 远端句柄 = (): Kysely<全部表> => 全局数据库管理器.获得句柄().withTables<各远端表>();

/** `造事务接口` 给的事务，也认得这些表。 */
export const 认得远端表 = (事务: Transaction<数据库表>): Transaction<全部表> => 事务.withTables<各远端表>();

/**
 * 执行事务Either works with an Either, so the result is wrapped in Right and unwrapped by try() for
 * the caller. A Left returned by the work, as in 核对验证码, is wrapped as well and reaches the caller
 * as an ordinary value.
 */
export const 远端事务 = async <结果>(工作: (事务: Transaction<全部表>) => Promise<结果>): Promise<结果> =>
  (await 全局数据库管理器.执行事务Either(async (事务) => new Right(await 工作(认得远端表(事务))))).try();
