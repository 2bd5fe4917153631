import { sql } from 'kysely';
import type * as z from 'zod';
import { Left, Right } from '../../../service/framework/result';
import { 即时任务管理器, 定时任务管理器, 日志模型实例 } from '../../../service/global/global';
import {
  任务日志契约,
  type 列模式,
  即时任务契约,
  定时任务契约,
  执行语句契约,
  数据库信息契约,
  表名契约,
  表结构契约,
  运行即时任务契约,
  运行定时任务契约,
  运行日志契约,
} from '../../../web/toolkit/contracts/api/admin';
import {
  使用说明契约,
  保存使用说明契约,
  保存应用更新契约,
  应用更新契约,
} from '../../../web/toolkit/contracts/api/app-settings';
import { 造管理接口 } from '../interface/admin-endpoint';
import { 读取并跟随日志 } from '../interface/follow-log';
import { 造公开接口 } from '../interface/remote-endpoint';
import { 服务即时任务 } from '../jobs/instant';
import { 服务定时任务 } from '../jobs/scheduled';
import { 执行一条语句 } from '../model/admin-query';
import { 修改应用设置, 读取应用设置 } from '../model/app-settings';
import { 远端句柄 } from '../model/schema';
import type { 主题 } from './subject';

const 运行日志 = 造管理接口(
  运行日志契约,
  async (_正文, 推送通道, 管理员id) => new Right(await 读取并跟随日志(日志模型实例, 推送通道, 管理员id)),
);

const 数据库信息 = 造管理接口(数据库信息契约, async () => {
  const { rows } = await sql<{ version: string }>`select sqlite_version() as version`.execute(远端句柄());
  return new Right({ version: rows[0]?.version ?? '' });
});

const 数据库的表 = 造管理接口(表名契约, async () => {
  const { rows } = await sql<{ name: string }>`
      select name from sqlite_schema where type = 'table' and name not like 'sqlite\\_%' escape '\\' order by name
    `.execute(远端句柄());
  return new Right({ tables: rows.map(({ name }) => name) });
});

const 表结构 = 造管理接口(表结构契约, async ({ tableName }) => {
  const { rows } = await sql<z.infer<typeof 列模式>>`
      select name, type, "notnull", pk, dflt_value from pragma_table_info(${tableName}) order by cid
    `.execute(远端句柄());
  return rows.length > 0 ? new Right({ columns: rows }) : new Left('表不存在');
});

/** 管理员的语句照原样执行；被拒绝时说明原因。 */
const 执行语句 = 造管理接口(执行语句契约, async ({ sql, parameters }) => {
  try {
    return new Right(await 执行一条语句(sql, parameters));
  } catch (错误) {
    return new Left({ 错误: '查询失败', 详情: 错误 instanceof Error ? 错误.message : String(错误) });
  }
});

const 定时任务们 = 造管理接口(定时任务契约, async () => {
  const jobs = 定时任务管理器.获取任务列表().map((信息) => ({
    id: 信息.id,
    name: 信息.名称,
    cron: 信息.表达式,
    status: 信息.状态,
    nextRunAt: 信息.下次执行时间?.getTime() ?? null,
    lastRunAt: 信息.最后执行时间?.getTime() ?? null,
    runCount: 信息.执行次数,
  }));
  return new Right({ jobs });
});

/** 等它做完再回答；没做成的原因在它的日志里。 */
const 运行定时任务 = 造管理接口(运行定时任务契约, async ({ id }) =>
  (await 定时任务管理器.手动触发任务(id)) ? new Right({}) : new Left('任务没有成功'),
);

/** 最新的在前。 */
const 即时任务们 = 造管理接口(即时任务契约, async () => {
  const 任务们 = 即时任务管理器.获得所有任务列表().filter((任务) => 任务 instanceof 服务即时任务);
  const jobs = 任务们.reverse().map((任务) => ({
    id: 任务.获得id(),
    kind: 任务.种类,
    name: 任务.获得名称(),
    status: 任务.获得当前状态(),
    createdAt: 任务.获得创建时间().getTime(),
    startedAt: 任务.获得开始时间()?.getTime() ?? null,
    endedAt: 任务.获得结束时间()?.getTime() ?? null,
    result: 任务.获得结果(),
  }));
  return new Right({ jobs });
});

/** 排进去就回答，不等它做完。 */
const 运行即时任务 = 造管理接口(
  运行即时任务契约,
  async ({ kind }) => new Right({ id: 即时任务管理器.提交任务(new 服务即时任务(kind)) }),
);

const 任务日志 = 造管理接口(任务日志契约, async ({ id }, 推送通道, 管理员id) => {
  const 任务 = 定时任务管理器.通过id获得任务(id) ?? 即时任务管理器.查询任务((项) => 项.获得id() === id)[0];
  if (!(任务 instanceof 服务定时任务 || 任务 instanceof 服务即时任务)) return new Left('任务不存在');
  return new Right(await 读取并跟随日志(任务.日志, 推送通道, 管理员id));
});

export const 管理中心: 主题 = {
  接口们: [
    运行日志,
    数据库信息,
    数据库的表,
    表结构,
    执行语句,
    定时任务们,
    运行定时任务,
    即时任务们,
    运行即时任务,
    任务日志,
    造公开接口(使用说明契约, async () => new Right(await 读取应用设置('app-manual'))),
    造公开接口(应用更新契约, async () => new Right(await 读取应用设置('app-update'))),
    // 只改给出的语言、给出的平台。
    造管理接口(保存使用说明契约, async (改动) => {
      await 修改应用设置('app-manual', 改动);
      return new Right({});
    }),
    造管理接口(保存应用更新契约, async (改动) => {
      await 修改应用设置('app-update', 改动);
      return new Right({});
    }),
  ],
};
