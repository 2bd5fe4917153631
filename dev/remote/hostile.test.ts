/*
 * Sends oversized, deeply nested and far-future bodies from an ordinary account to the endpoints,
 * then checks that none answers 5xx and that the admin pages read as they did before. The setup
 * takes a baseline of those pages once both accounts and the contracts are ready. The tests share
 * that baseline and one backend without a reset in between, so whatever one flavour stored is
 * still there for the next. The last test writes broken rows for another user, which would upset a
 * baseline check placed after it.
 */
import { beforeAll, expect, test } from 'vitest';
import { 读出契约们 } from '../../tests/all-contracts';
import { type 口味, 日期, 某编号 as 编号, 造正文 } from '../../tests/made-bodies';
import { 删除账号契约 } from '../../web/toolkit/contracts/api/account';
import { 使用记录契约 } from '../../web/toolkit/contracts/api/analytics';
import type { 契约 } from '../../web/toolkit/contracts/api/contract';
import { 用户列表契约 } from '../../web/toolkit/contracts/api/dashboard';
import { 加法契约 } from '../../web/toolkit/contracts/api/demo';
import { 业务集合组, 文档契约 } from '../../web/toolkit/contracts/api/documents';
import { 远端句柄 } from './model/schema';
import { 重置到种子 } from './seeds';
import { 准备替身 } from './test-remote';

const { 来源 } = 准备替身();
let 管理员: string;
let 他: { userId: string; token: string };
let 契约们: 契约[];
let 之前: Awaited<ReturnType<typeof 看后台>>;

beforeAll(async () => {
  管理员 = (await 重置到种子('operations')).token;
  他 = await 重置到种子('new');
  契约们 = (await 读出契约们()).map(([, 约]) => 约);
  之前 = await 看后台();
  // The total minus one shows that the single page of 200 held all the other users, so later
  // comparisons miss nobody.
  expect([之前.坏的, 之前.别人.length]).toEqual([[], 之前.总数 - 1]);
});

const 区间 = { start: 日期(-29), end: 日期(0) };
/** 一份文档里写上十几处，也还在请求体的上限以内。 */
const 长文 = '豆'.repeat(200_000);
const 二零三一年 = Date.UTC(2031, 0);

const 事件 = (occurredAt: number) => ({
  ...{ eventId: crypto.randomUUID(), sessionId: 编号, deviceId: 编号, page: 'home', appVersion: '2.3.0' },
  ...{ platform: 'ios', kind: 'page_leave', occurredAt, data: { durationMs: 1, to: 'home' } },
});
/**
 * 深的(2) gives { 里: { 里: 1 } }; the recursion goes as deep as the nesting.
 */
const 深的 = (层数: number): unknown => (层数 === 0 ? 1 : { 里: 深的(层数 - 1) });
/** 哪个集合都收的一份文档：文字写成 `文`，时间写成 `时刻`。 */
function 文档(文: string, 时刻: number) {
  const 天 = new Date(时刻).toISOString().slice(0, 10);
  return {
    ...{
      nickname: 文,
      vorbelName: 文,
      eventName: 文,
      step: 文,
      content: 文,
      title: 文,
      foodName: 文,
      calories: 1.7e308,
    },
    ...{ createdAt: 时刻, updatedAt: 时刻, recordedAt: 时刻, date: 天, startDate: 天, weekStart: 天 },
    ...{ type: 'text', meal: 'lunch', photos: [], conversationId: 编号, messages: [{ role: 'user', content: 文 }] },
    assets: [{ id: 编号, type: 'skincare', name: 文, createdAt: 时刻 }],
  };
}

const 口味们 = {
  过大: {
    文们: [长文, ...[50_000, 2000, 200, 40].map((长) => '豆'.repeat(长))],
    数们: [1.7e308, 1e15],
    随便: 文档(长文, 0),
  },
  过深: { 文们: [], 数们: [], 随便: 深的(1100) },
  太远: { 文们: ['2031-01-01T00:00:00Z', '2031-01-01'], 数们: [二零三一年], 随便: 事件(二零三一年) },
} satisfies Record<string, 口味>;
async function 送(约: 契约, 体: unknown, 令牌: string): Promise<{ 状态: number; 文本: string }> {
  // A form gets no content-type here, because fetch has to add the multipart boundary itself.
  const headers = { authorization: `Bearer ${令牌}`, ...(!约.文件 && { 'content-type': 'application/json' }) };
  const 表单 = new FormData();
  if (约.文件) for (const [名, 值] of Object.entries(体 as object)) 表单.set(名, String(值));
  const json = JSON.stringify(约.函数名 ? { name: 约.函数名, data: 体 } : 体);
  const 回应 = await fetch(来源() + 约.路径, { method: 'POST', headers, body: 约.文件 ? 表单 : json });
  return { 状态: 回应.status, 文本: await 回应.text() };
}

/** 后台的每一页；`别人` 是用户列表里除了他的那些。 */
async function 看后台() {
  const 万能的 = {
    ...{
      ...区间,
      page: 1,
      size: 200,
      userId: 他.userId,
      用户id: 他.userId,
      id: 'x',
      eventGroupId: 'x',
      sessionId: 'x',
    },
    ...{
      sortBy: 'createdAt',
      sortOrder: 'asc',
      language: 'all',
      platform: 'all',
      filter: 'all',
      search: '',
      keyword: '',
    },
    ...{ status: null, kind: 'all', 起始用户id: null, 用户数: 1, 运行id: 'x' },
  };
  const 坏的: string[] = [];
  for (const 约 of 契约们.filter(({ 路径 }) => 路径.includes('/dashboard/'))) {
    const 候选们 = [万能的, { ...万能的, kind: 'app_session' }, { ...万能的, sortBy: undefined }];
    const 体 = 候选们.find((候选) => 约.正文.safeParse(候选).success);
    // A page that accepts none of the candidates is skipped, so a page with a new required field
    // goes unchecked until that field is added to 万能的.
    if (!体) continue;
    const { 状态, 文本 } = await 送(约, 体, 管理员);
    if (状态 !== 200 || 文本.length > 1_000_000) 坏的.push(`${约.路径} ${状态} ${文本.length}`);
  }
  const 列表 = JSON.parse((await 送(用户列表契约, 万能的, 管理员)).文本).data;
  const 是他 = ({ id }: { id: string }) => id === 他.userId;
  const 他的 = 列表.users.find(是他);
  if (JSON.stringify(他的).length > 1000) 坏的.push(`他的一行有 ${JSON.stringify(他的).length} 字`);
  if (他的.lastActiveAt > 日期(2)) 坏的.push(`他最近在 ${他的.lastActiveAt} 来过`);
  // His own row may change with what he sent, so it is kept out of the comparison and just bounded
  // above.
  const 别人 = 列表.users.filter((行: { id: string }) => !是他(行));
  return { 坏的, 总数: 列表.total, 别人 };
}

/**
 * 1.7e308 is finite and valid JSON, but two such calls add up to Infinity; that is why they are
 * used in pairs.
 */
const 通话 = (id: string) => ({
  ...{ id, deviceId: 编号, brand: 'x', model: 'x', platform: 'ios', appVersion: '2.3.0', timeZone: 'Asia/Shanghai' },
  ...{ kind: 'voice_call', date: 日期(0), startedAt: new Date().toISOString(), seconds: 1.7e308, finished: true },
});

/** 两个数加出无穷大，只是他自己没有答案；账号要留到最后。 */
const 不送的 = new Set([加法契约.路径, 删除账号契约.函数名, 文档契约.路径]) as Set<string | undefined>;

test.each(Object.entries(口味们))('普通账号把%s的正文送遍每个接口，后台照样对', async (名, 口味) => {
  // Keyed the same way as 不送的: the function name if there is one, otherwise the path.
  const 送得到的 = 契约们.filter(({ 身份, 路径, 函数名 }) => 身份 !== '管理员' && !不送的.has(函数名 ?? 路径));
  const data = { ...文档(名 === '过大' ? 长文 : 'x', 二零三一年), ...(名 === '过深' && { 深: 深的(1100) }) };
  const 要送的: [契约, unknown][] = [
    ...送得到的.map((约): [契约, unknown] => [约, 造正文(约.正文, 口味)]),
    [使用记录契约, { records: [通话('甲'), 通话('乙')] }],
    // 文档放在最后，免得又被别的接口改回去。
    ...业务集合组.map((collection): [契约, unknown] => [
      文档契约,
      { operation: 'set', collection, documentId: crypto.randomUUID(), data },
    ]),
  ];
  const 出错的: string[] = [];
  for (const [约, 体] of 要送的) {
    const { 状态 } = await 送(约, 体, 他.token);
    // A 4xx is fine here, since refusing a bad body is a proper answer. The body is cut to 80
    // characters to keep the report readable.
    if (状态 >= 500) 出错的.push(`${约.函数名 ?? 约.路径} ${JSON.stringify(体).slice(0, 80)}`);
  }
  expect(出错的).toEqual([]);
  expect(await 看后台()).toEqual(之前);
});

test('早先就存坏了的一行，只少了它自己', async () => {
  const [坏的人, ...别人] = 之前.别人;
  const 行 = (id: string) => ({
    ...{ id, user_id: 坏的人.id, kind: 'voice_call' },
    record_json: JSON.stringify({ ...通话(id), seconds: 1.7e308 }),
  });
  await 远端句柄()
    .insertInto('remote_usage_record')
    .values([行('甲'), 行('乙')])
    .execute();
  // The total has to stay the same although one row is gone: the list loses the row, not the
  // count.
  expect(await 看后台()).toEqual({ ...之前, 别人 });
});
