import { readdir, rm, stat } from 'node:fs/promises';
import { basename, join, parse } from 'node:path';
import { sql } from 'kysely';
import { 数到最新 } from '../dashboard/counting';
import { 没人用 } from '../model/files';
import { 远端句柄 } from '../model/schema';
import { 文件目录, 设置 } from '../settings';

export type 输出日志 = (...内容: unknown[]) => Promise<void>;
/** 做完给出一句结果。 */
export type 工作 = (输出日志: 输出日志) => Promise<string>;

export const 清理过期验证码: 工作 = async () => {
  const 结果 = await 远端句柄().deleteFrom('remote_sms_code').where('expires_at', '<=', Date.now()).executeTakeFirst();
  return `清理了 ${结果.numDeletedRows} 条`;
};

/** 用它的记录也许还在路上，或者在手机上等着网络。 */
const 等记录毫秒 = 86_400_000;

/** 没有行的，和一天里哪条记录都没用上的。 */
export const 清理无主文件: 工作 = async (输出日志) => {
  const 久的 = new Map<string, string>();
  if (设置.只照约定) return '约好的服务不清理';
  for (const 文件名 of await readdir(文件目录())) {
    const 路径 = join(文件目录(), 文件名);
    if (Date.now() - (await stat(路径)).mtimeMs > 等记录毫秒) 久的.set(parse(文件名).name, 路径);
  }
  const 久的编号 = sql<string>`(select value from json_each(${JSON.stringify([...久的.keys()])}))`;
  await 远端句柄().deleteFrom('vorbel_file').where('id', 'in', 久的编号).where(没人用()).execute();
  for (const { id } of await 远端句柄().selectFrom('vorbel_file').select('id').execute()) 久的.delete(id);
  for (const 路径 of 久的.values()) {
    await rm(路径, { force: true });
    await 输出日志('删除了', basename(路径));
  }
  return `清理了 ${久的.size} 个文件`;
};

export const 检查数据库: 工作 = async (输出日志) => {
  const 完整性 = await sql<{ integrity_check: string }>`pragma integrity_check`.execute(远端句柄());
  const 问题们 = 完整性.rows.map((行) => 行.integrity_check).filter((说明) => 说明 !== 'ok');
  const 断了的引用 = await sql<{ table: string; parent: string }>`pragma foreign_key_check`.execute(远端句柄());
  for (const { table, parent } of 断了的引用.rows) 问题们.push(`${table} 有一行指向 ${parent} 里没有的行`);
  for (const 问题 of 问题们) await 输出日志(问题);
  if (问题们.length > 0) throw new Error(`发现 ${问题们.length} 个问题`);
  return '没有发现问题';
};

/** 一个月没人看后台，第一个来看的人也只等一天的。 */
export const 数后台统计: 工作 = async () => {
  await 数到最新();
  return '数完了';
};

const 读取大小 = async (): Promise<number> => {
  const { rows } = await sql<{ 字节: number }>`
    select page_count * page_size as 字节 from pragma_page_count(), pragma_page_size()
  `.execute(远端句柄());
  return Number(rows[0]?.字节);
};

export const 压缩数据库: 工作 = async (输出日志) => {
  const 之前 = await 读取大小();
  await 输出日志(`压缩之前 ${之前} 字节`);
  await sql`vacuum`.execute(远端句柄());
  return `省下 ${之前 - (await 读取大小())} 字节`;
};
