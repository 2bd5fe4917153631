/*
 * Runs one SQL statement given as text and returns either its rows, in values that JSON can carry,
 * or the number of rows it changed.
 */
import { CompiledQuery } from 'kysely';
import type { 列值 } from '../../../service/model/database/executor';
import { 远端句柄 } from './schema';

type 回答值 = string | number | null;
type 查询回答 = { rows: Record<string, 回答值>[]; numAffectedRows?: number };

/** 引号里的文字、带引号的名字和注释。 */
const 不看的部分 = /'(?:[^']|'')*'|"(?:[^"]|"")*"|`(?:[^`]|``)*`|\[[^\]]*\]|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$)/g;

/** SQLite 只执行第一条，其余的不声不响地丢掉。 */
function 有第二条(sql: string): boolean {
  // Quoted parts become x and comments a space, so semicolons inside them do not count: "select
  // ';' -- a;b" keeps none.
  const 骨架 = sql.replace(不看的部分, (部分) => (/^(--|\/\*)/.test(部分) ? ' ' : 'x'));
  const 触发器 = /^\s*create\s+(temp\s+|temporary\s+)?trigger\b/i.test(骨架);
  // A trigger body has semicolons of its own, so everything up to the last "end" is cut first.
  // 'select 1;' passes, while 'select 1; select 2' is caught.
  return /;\s*[^\s;]/.test(触发器 ? 骨架.replace(/^[\s\S]*\bend\b/i, '') : 骨架);
}

/** JSON 里没有大整数、字节和无穷大：写成文字，好歹看得见。 */
function 写成回答值(值: 列值): 回答值 {
  // The bytes 1 and 171 become X'01AB'.
  if (值 instanceof Uint8Array) return `X'${Buffer.from(值).toString('hex').toUpperCase()}'`;
  return typeof 值 === 'bigint' || (typeof 值 === 'number' && !Number.isFinite(值)) ? String(值) : 值;
}

/** 只执行一条；没有改动行时也说出改了几行。 */
export function 执行一条语句(sql: string, 参数: readonly (回答值 | boolean)[]): Promise<查询回答> {
  if (有第二条(sql)) throw new Error('一次只能执行一条语句');
  return 远端句柄()
    .connection()
    .execute(async (连接) => {
      const 执行 = (语句: string, 值们: readonly unknown[] = []) =>
        连接.executeQuery<Record<string, 列值>>(CompiledQuery.raw(语句, [...值们]));
      const 数改动 = async () => (await 执行('select total_changes() as 总数, changes() as 上次')).rows[0];
      const 之前 = await 数改动();
      const { rows } = await 执行(
        sql,
        参数.map((值) => (typeof 值 === 'boolean' ? Number(值) : 值)),
      );
      const 之后 = await 数改动();
      // 整个服务只有这一个连接：留下没有结束的事务，后面的请求就都存不进去了。
      const 留下了事务 = await 执行('rollback').then(
        () => true,
        () => false,
      );
      // Rollback fails when no transaction is open, which is the normal case. If it succeeds, the
      // statement had opened one, and its changes are already undone.
      if (留下了事务) throw new Error('这里不能开始事务');
      if (rows.length > 0) {
        return {
          rows: rows.map((行) => Object.fromEntries(Object.entries(行).map(([列, 值]) => [列, 写成回答值(值)]))),
        };
      }
      // changes() keeps the count of the last write, so after a three-row update a 'create table'
      // would still report 3. An unchanged total_changes() shows that nothing was written, and the
      // answer is 0.
      return { rows: [], numAffectedRows: 之前?.总数 === 之后?.总数 ? 0 : Number(之后?.上次) };
    });
}
