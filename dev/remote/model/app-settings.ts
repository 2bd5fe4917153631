/*
 * Reads and changes settings that are stored as one JSON value per key, with defaults in code for
 * keys that have no row.
 */
import type * as z from 'zod';
import { 各语言说明书模式, 更新模式 } from '../../../web/toolkit/contracts/api/app-settings';
import { version } from '../../../web/toolkit/contracts/identity';
import { 远端事务, 远端句柄 } from './schema';

/** 开发时装着的就是最新的。 */
const 最新 = { version, downloadUrl: null, forceUpdate: false };

/** 由管理员修改的设置，各占一行；没有改过时用这里的。 */
const 应用设置们 = {
  'app-update': {
    模式: 更新模式,
    默认: { android: { ...最新, storeName: '应用商店' }, ios: 最新, harmony: 最新, electron: 最新 },
  },
  'app-manual': {
    模式: 各语言说明书模式,
    默认: { 'zh-CN': { title: '使用说明', url: null }, 'en-US': { title: 'User guide', url: null } },
  },
};

type 设置键 = keyof typeof 应用设置们;
type 设置值<键 extends 设置键> = z.infer<(typeof 应用设置们)[键]['模式']>;

/**
 * Stored values and defaults both pass through the schema, so a row that no longer fits it makes
 * the read throw.
 */
export async function 读取应用设置<键 extends 设置键>(键: 键, db = 远端句柄()): Promise<设置值<键>> {
  const 行 = await db.selectFrom('remote_setting').select('value_json').where('key', '=', 键).executeTakeFirst();
  const { 模式, 默认 } = 应用设置们[键];
  return 模式.parse(行 ? JSON.parse(行.value_json) : 默认) as 设置值<键>;
}

/** 只换给出的几项，其余照旧。 */
export function 修改应用设置<键 extends 设置键>(键: 键, 改动: Partial<设置值<键>>): Promise<void> {
  return 远端事务(async (事务) => {
    // Reading inside the same transaction keeps the merge consistent. It is shallow: a change to
    // ios replaces the whole ios entry and leaves android alone. The full value is stored, so
    // later edits to the defaults no longer reach this key.
    const value_json = JSON.stringify({ ...(await 读取应用设置(键, 事务)), ...改动 });
    await 事务
      .insertInto('remote_setting')
      .values({ key: 键, value_json })
      .onConflict((冲突) => 冲突.column('key').doUpdateSet({ value_json }))
      .execute();
  });
}
