/*
 * Defines the shape that each subject fills in: its migrations, endpoints, functions, scenarios
 * and seeding step. All parts are optional, so a subject supplies only what it needs. 写迁移 wraps
 * plain SQL as a migration.
 */
import { CompiledQuery } from 'kysely';
import type * as z from 'zod';
import type { 接口 } from '../../../service/framework/interface';
import type { 迁移 } from '../../../service/model/project/migrations';
import type { 规则模式 } from '../control/rules';
import type { 具名函数 } from '../functions/function';
import type { 放置者 } from '../seeds/placer';

/** 一条规则说不清的情形。规则按先后起作用；`函数` 顶替同名的那个服务函数。 */
export type 场景 = {
  说明: string;
  规则们?: z.input<typeof 规则模式>[];
  函数?: 具名函数;
  验证码?: string;
};

/** 替身里关于一件事的全部。 */
export type 主题 = {
  /** 接在共用的迁移之后；改表就加一条，不改旧的。 */
  迁移们?: readonly 迁移[];
  接口们?: readonly 接口[];
  函数们?: readonly 具名函数[];
  场景们?: Record<string, 场景>;
  /** 每个示例账号放好之后，在同一个事务里再放自己的行。 */
  放种子?: (放: 放置者, 种子: string) => Promise<void>;
};

/** 有这一列的表，账号删掉时行跟着删。 */
export const 属于用户 = 'user_id text not null references user (id) on delete cascade';

export const 写迁移 = (名称: string, ...语句们: string[]): 迁移 => ({
  名称,
  async 执行(事务) {
    // Statements run one after another in the transaction passed in, so a later one can rely on a
    // table created by an earlier one.
    for (const 语句 of 语句们) await 事务.executeQuery(CompiledQuery.raw(语句));
  },
});
