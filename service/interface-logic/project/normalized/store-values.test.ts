/*
 * Tests how documents are converted, stored and read back, mostly on a fresh in-memory database
 * with the browser migrations applied. The cases cover single value conversions, incremental
 * updates, the user's business day, the survival of an AI analysis, and the rule that whatever a
 * write accepts can also be read.
 */
import { expect, test } from 'vitest';
import { 创建文件数据库适配器 } from '../../../../dev/remote/database';
import { 文档表, 照片 } from '../../../../tests/both-roads/documents';
import { 文档请求 } from '../../../../web/toolkit/contracts/api/documents';
import { type JSON值, 是记录 } from '../../../../web/toolkit/contracts/envelope';
import { Right } from '../../../framework/result';
import { 数据库管理器 } from '../../../model/database/manager';
import { 迁移到最新 } from '../../../model/database/migrate';
import { 浏览器迁移列表 } from '../../../model/project/migrations';
import { 装备内容指纹 } from '../../../model/project/vorbel-prescription/asset-analysis';
import { 规整AI输出 } from '../../../model/project/vorbel-prescription/attribute-analysis-rule';
import { 编码成分列 } from '../asset/vorbel-asset-analysis-codec';
import { Vorbel文档服务, 应用增量更新 } from '../vorbel-document-service';
import { 规整写入业务日期, 读取用户日历 } from '../vorbel-user-calendar-service';
import { Vorbel规范存储 } from './vorbel-normalized-store';
import { 字符串, 布尔, 文件编号, 时间文本, 解析对象 } from './vorbel-normalized-tools';

test('列和文档之间的换算', () => {
  expect(字符串({ a: '' }, 'a')).toBeNull();
  expect(() => 字符串({ a: 5 }, 'a')).toThrow();
  expect(布尔({ a: undefined }, 'a')).toBe(false);
  expect(() => 布尔({ a: null }, 'a')).toThrow();
  expect(时间文本(0)).toBe('1970-01-01T00:00:00.000Z');
  expect(() => 时间文本(null)).toThrow('时间必须是字符串或时间戳');
  expect(() => 时间文本('abc')).toThrow('时间格式无效');
  expect(解析对象(null)).toEqual({});
  for (const 坏的 of ['null', '[]', '5', '{"经期'])
    expect(() => 解析对象(坏的)).toThrow('存储数据必须是有效的 JSON 对象');

  const 编号 = '0a1b2c3d-0000-4000-8000-0123456789ab';
  expect(文件编号(`https://x/api/file/${编号}.jpg?v=1`)).toBe(编号);
  // One hex digit short, and upper case in the next check: neither counts as a file id.
  expect(文件编号(`/file/${编号.slice(1)}.jpg`)).toBeNull();
  expect(文件编号(`/file/${编号.toUpperCase()}.jpg`)).toBeNull();
});

test('增量按样子认出，其余整个换掉', () => {
  const 加二 = { operator: 'increment', amount: 2, 多余: 1 };
  // The extra key does not stop an increment from being recognised: 5 + 2 gives 7. Text and a
  // missing member count from 0 and give 2. 嵌 is not an increment, so it is replaced whole and its
  // a disappears.
  expect(应用增量更新({ 数: 5, 文: '五', 嵌: { a: 1 } }, { 数: 加二, 文: 加二, 新: 加二, 嵌: { b: null } })).toEqual({
    数: 7,
    文: 2,
    新: 2,
    嵌: { b: null },
  });
});

test('业务日在用户当地凌晨三点翻过去，没有文档记在明天', async () => {
  const 管理器 = new 数据库管理器(() => 创建文件数据库适配器(':memory:'));
  const db = 管理器.获得句柄();
  await 迁移到最新(db, 浏览器迁移列表);
  await db.insertInto('user').values({ id: '甲', time_zone: 'America/New_York' }).execute();
  // At 02:30 in New York, 2 May has not begun as a business day, so the date is Wednesday 1 May
  // and the week starts on Monday 29 April.
  const 两点半 = Date.parse('2024-05-02T02:30:00-04:00');
  await expect(读取用户日历(db, '甲', 两点半)).resolves.toEqual({
    timeZone: 'America/New_York',
    businessDate: '2024-05-01',
    weekStartDate: '2024-04-29',
  });
  // A date ahead of the business day is pulled back to it.
  await expect(规整写入业务日期(db, '甲', '2024-05-02', 两点半)).resolves.toBe('2024-05-01');
  // 1,800,000 ms is half an hour, which lands exactly on 03:00: the new day includes that moment.
  await expect(规整写入业务日期(db, '甲', '2024-05-02', 两点半 + 1_800_000)).resolves.toBe('2024-05-02');
  // Earlier dates stay as given, but one that does not exist, such as 30 February, is refused.
  await expect(规整写入业务日期(db, '甲', '2024-04-30', 两点半)).resolves.toBe('2024-04-30');
  await expect(规整写入业务日期(db, '甲', '2024-02-30', 两点半)).rejects.toThrow('日期不合法');
  await 管理器.关闭();
});

test('AI 的分析不能重做：产品换了步骤，它也还在', async () => {
  const 管理器 = new 数据库管理器(() => 创建文件数据库适配器(':memory:'));
  const db = 管理器.获得句柄();
  await 迁移到最新(db, 浏览器迁移列表);
  await db.insertInto('user').values({ id: '甲' }).execute();
  const 存储 = new Vorbel规范存储(db);
  const 产品 = { id: '1', type: 'skincare', name: '精华', brand: null, role: '精华', ingredients: ['水'] };
  await 存储.保存('甲', 'user_assets', '甲', { assets: [产品] });
  const 分析 = 规整AI输出({ 护肤品: '是', 成分表可用: false, 风险: ['香精'] }, 产品);
  // The fingerprint covers name, brand and ingredients but not role, so the change of role below
  // leaves it valid.
  const ingredients_json = 编码成分列(产品.ingredients, 分析, 装备内容指纹(产品.name, null, 产品.ingredients));
  // Needs no where clause because the table holds only this one product.
  await db.updateTable('vorbel_asset').set({ ingredients_json }).execute();
  // Saves the product without an analysis; the stored one has to survive this write.
  await 存储.保存('甲', 'user_assets', '甲', { assets: [{ ...产品, role: '乳霜' }] });
  await expect(存储.读取('甲', 'user_assets')).resolves.toMatchObject([
    { assets: [{ role: '乳霜', analysis: { flags: ['香精'] } }] },
  ]);
  await 管理器.关闭();
});

/** 每次只把一处换成 `坏值`，从外到里都换一遍。 */
function* 逐处换掉(值: JSON值, 坏值: JSON值): Generator<JSON值> {
  // For { a: [1] } and the bad value x this yields x, then { a: x }, then { a: [x] }.
  yield 坏值;
  if (typeof 值 !== 'object' || 值 === null) return;
  for (const [键, 项] of Object.entries(值)) {
    for (const 新项 of 逐处换掉(项, 坏值)) {
      // Builds a copy each time, so the shared test documents stay unchanged between variants.
      yield Array.isArray(值) ? Object.assign([...值], { [键]: 新项 }) : { ...值, [键]: 新项 };
    }
  }
}

test('收下的文档都读得出来：一处坏值锁不住整个集合', async () => {
  const 管理器 = new 数据库管理器(() => 创建文件数据库适配器(':memory:'));
  const db = 管理器.获得句柄();
  await 迁移到最新(db, 浏览器迁移列表);
  await db.insertInto('user').values({ id: '甲' }).execute();
  await db
    .insertInto('vorbel_file')
    .values(照片.map((id) => ({ id, user_id: '甲', extension: 'jpg' })))
    .execute();
  // Parsing happens inside the async callback, so a request the schema refuses becomes a rejected
  // promise, which the loop below can catch.
  const 执行 = (请求: object) =>
    管理器.执行事务Either(async (事务) => new Right(await new Vorbel文档服务(事务).执行('甲', 文档请求.parse(请求))));
  for (const { collection, data } of 文档表) {
    let 收下 = 0;
    for (const 文档 of [null, '', 'x', -1, true, [], {}].flatMap((坏值) => [...逐处换掉(data, 坏值)])) {
      // Replacing the outermost value can leave something that is no document at all; those are
      // skipped.
      if (!是记录(文档)) continue;
      const 请求 = { operation: 'set', collection, documentId: '一', data: 文档 };
      // A refused write is fine here; only accepted documents have to be readable.
      if (!(await 执行(请求).catch(() => null))) continue;
      收下++;
      // Reads the whole collection, since one unreadable document would make the entire list fail.
      // The request is the message, so a failure shows which variant caused it.
      await expect(执行({ operation: 'get', collection }), JSON.stringify(请求)).resolves.toBeDefined();
    }
    // Guards against an empty success: if every variant were refused, nothing would have been
    // read.
    expect(收下, collection).toBeGreaterThan(0);
  }
  await 管理器.关闭();
});
