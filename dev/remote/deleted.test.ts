import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { sql } from 'kysely';
import { beforeAll, expect, test } from 'vitest';
import { 文档表, 照片 } from '../../tests/both-roads/documents';
import type { JSON值, JSON对象 } from '../../web/toolkit/contracts/envelope';
import { 清理无主文件 } from './jobs/works';
import { 远端句柄 } from './model/schema';
import { 数据库文件, 文件目录 } from './settings';
import { 准备替身 } from './test-remote';

/*
 * 一个人在每个字段里写下别处不会有的话、放进别处不会有的图，再一件一件删掉，
 * 然后到数据库的原始文件和照片的文件夹里去找。
 */

const { 发, 来源 } = 准备替身();
let 我: { userId: string; token: string };
let reportId: string;

const 问 = (路径: string, 正文: object = {}) => 发(`project/vorbel/${路径}`, 正文, 我.token);
const 文档库 = (operation: string, collection: string, documentId?: string, data?: object) =>
  问('database', { operation, collection, documentId, data });

type 图 = { id: string; url: string };
function 上传(记号: string, operationId: string = crypto.randomUUID()): Promise<图> {
  const 表单 = new FormData();
  表单.set('operationId', operationId);
  表单.set('kind', 'chat');
  表单.set('files', new Blob([Buffer.from('89504e470d0a1a0a', 'hex'), 记号]), 'a.png');
  return 问('file/upload', 表单);
}

function 在哪里(记号: string): string[] {
  const 文件们 = readdirSync(文件目录()).map((名) => join(文件目录(), 名));
  const 库们 = ['', '-wal', '-journal'].map((尾) => 数据库文件() + 尾).filter((路径) => existsSync(路径));
  const 有它 = (路径: string) => readFileSync(路径).includes(记号);
  return [...(库们.some(有它) ? ['数据库'] : []), ...(文件们.some(有它) ? ['照片'] : [])];
}

beforeAll(async () => {
  我 = await 发('dev/seeds', { seed: 'ended-plan' });
  reportId = (await 文档库('get', 'user_protocols')).data[0].reportId;
});

/** 每个文字成员都试着换成 `记号`，服务收就留着。 */
async function 写满(值: JSON对象 | JSON值[], 记号: string, 收不收: () => Promise<boolean>): Promise<void> {
  for (const [键, 项] of Object.entries(值)) {
    if (typeof 项 === 'object' && 项 !== null) await 写满(项, 记号, 收不收);
    if (typeof 项 !== 'string' || /^[0-9a-f-]{36}$|\/file\//.test(项) || 键 === '_id') continue;
    Object.assign(值, { [键]: 记号 });
    if (!(await 收不收())) Object.assign(值, { [键]: 项 });
  }
}

/** 写下一件，答怎样把它删掉。 */
type 写下 = (记号: string) => Promise<() => Promise<unknown>>;

/** 档案不能删，清空就是删掉。 */
const 空档案 = { vorbelName: null, onboardingStages: {} };

const 写文档 =
  ({ collection, data }: (typeof 文档表)[number]): 写下 =>
  async (记号) => {
    let 文本 = JSON.stringify(data).replaceAll('.jpg', '.png');
    for (const 旧的 of 照片) if (文本.includes(旧的)) 文本 = 文本.replaceAll(旧的, (await 上传(记号)).id);
    const 整份 = JSON.parse(文本);
    let documentId = collection === 'user_profiles' ? 我.userId : crypto.randomUUID();
    await 写满(整份, 记号, async () => {
      const { id } = await 文档库('set', collection, documentId, 整份);
      documentId = id ?? documentId;
      return id !== undefined;
    });
    if (collection === 'user_profiles') return () => 文档库('set', collection, documentId, 空档案);
    return () => 文档库('remove', collection, documentId);
  };

async function 聊(message: string, 其余: object = {}): Promise<{ requestId: string; conversationId: string }> {
  const 一轮 = {
    conversationId: '',
    requestId: crypto.randomUUID(),
    locale: 'zh-CN',
    tone: '温柔',
    navigateTargets: [],
  };
  const { result } = await 问('call-function', { name: 'chat', data: { message, ...一轮, ...其余 } });
  return { requestId: 一轮.requestId, conversationId: result.conversationId };
}

const 旅程内容 = { energy: 3, direction: 'skin', template: 'list', showWords: true, showEnergy: true, showDay: true };
async function 存旅程(字: string, photoId: string | null): Promise<unknown> {
  const 读到 = await 问('journey', { request: { operation: 'list' } });
  const content = { ...旅程内容, words: 字, title: 字, less: [字], more: [字] };
  const expectedVersion = 读到.entries[0]?.version ?? 0;
  return 问('journey', { request: { operation: 'save', milestone: 0, expectedVersion, content, photoId } });
}

const 改昵称 = (nickname: string, operationId: string) => 问('profile/update', { nickname, operationId });

/** 每种记录一行。 */
const 各种记录: Record<string, 写下> = {
  ...Object.fromEntries(文档表.map((行) => [行.collection, 写文档(行)])),
  async 记忆(记号) {
    await 问('memory/add', { content: 记号, category: 记号, source: 'manual', operationId: '甲.1' });
    const { memories } = await 问('memory/list');
    const { _id: id } = memories.find(({ content }: { content: string }) => content === 记号);
    return () => 问('memory/delete', { id });
  },
  async 旅程(记号) {
    await 存旅程(记号, (await 上传(记号)).id);
    return () => 存旅程('好', null);
  },
  /** 头一问的回答丢了，接着又问一句：一段对话，两个会话。 */
  async 聊天(记号) {
    const imageId = (await 上传(记号)).id;
    const 头一问 = await 聊(`以后叫我${记号}吧`);
    const 再问的 = await 聊(记号, { imageId });
    const messages = [头一问, 再问的].map(({ requestId }) => ({ role: 'user', content: 记号, requestId, imageId }));
    const { conversationId } = 再问的;
    const { id } = await 文档库('add', 'user_chat_conversations', undefined, { conversationId, messages });
    return () => 文档库('remove', 'user_chat_conversations', id);
  },
  /** 在另一台设备上改掉。 */
  async 昵称(记号) {
    await 改昵称(记号, '甲.1');
    return () => 改昵称('好', '乙.1');
  },
};

const 各行 = Object.entries(各种记录).map(([名, 写], 序) => ({ 名, 写, 记号: `紫藤${序 + 10}号` }));
const 删掉 = new Map<string, () => Promise<unknown>>();

/** 这样起名的列，记的是编号、日期和挑好的一项。 */
const 不是话的列 = /(^|_)(id|at|on|to|date|day|kind|status|source|language|platform|version|zone)$/;
const 没有话的表 = [
  // 契约只收挑好的选项、次数和型号。
  ...['remote_analytics_event', 'remote_box_day', 'remote_pet_feed', 'remote_skin_baseline', 'remote_skin_record'],
  'remote_profile_times',
  ...[
    'remote_crowd_day',
    'remote_state_day',
    'remote_usage_record',
    'user_config',
    'vorbel_file',
    'vorbel_protocol_checkin',
  ],
  // 只能跟着账号走的。
  ...['remote_apple_account', 'vorbel_signup_source'],
];

test('一个人的话会存进的每张表，都有一种记录写到过', async () => {
  for (const { 名, 写, 记号 } of 各行) 删掉.set(名, await 写(记号));
  const { rows } = await sql<{ 表: string; 列: string }>`
    select t.name as 表, c.name as 列 from sqlite_schema t join pragma_table_info(t.name) c
    where t.type = 'table' and c.type = 'TEXT' and exists (select 1 from pragma_foreign_key_list(t.name))
  `.execute(远端句柄());
  const 没写到的 = new Set(rows.filter(({ 列 }) => !不是话的列.test(列)).map(({ 表 }) => 表));
  for (const { 表, 列 } of rows) {
    const 写到了 = await sql`select 1 from ${sql.id(表)} where instr(${sql.id(列)}, '紫藤') limit 1`.execute(
      远端句柄(),
    );
    if (写到了.rows.length > 0) 没写到的.delete(表);
  }
  expect([...没写到的].toSorted()).toEqual(没有话的表.toSorted());
});

test.each(各行.map((行) => [行.名, 行.记号]))('%s 删掉以后，哪里都读不出', async (名, 记号) => {
  expect(在哪里(记号)).toContain('数据库');
  await 删掉.get(名)?.();
  await expect.poll(() => 在哪里(记号), { timeout: 5000 }).toEqual([]);
});

test('架子上删一件，是连着名字标上“删了”再存一遍：只留下记号', async () => {
  const 写了的 = { name: '紫藤精华', brand: '紫藤精华', instructions: '紫藤精华', ingredients: ['紫藤精华'] };
  const 存 = (status: string) =>
    文档库('add', 'user_assets', undefined, { assets: [{ id: '一件', type: 'skincare', ...写了的, status }] });
  await 存('active');
  expect(在哪里('紫藤精华')).toEqual(['数据库']);
  await 存('deleted');
  await expect.poll(() => 在哪里('紫藤精华'), { timeout: 5000 }).toEqual([]);
  expect((await 文档库('get', 'user_assets')).data[0].assets).toMatchObject([{ id: '一件', status: 'deleted' }]);
});

test('在聊天里换掉的昵称，记着办过什么的地方也不留', async () => {
  await 改昵称('紫藤小姐', '丙.1');
  expect(在哪里('紫藤小姐')).toEqual(['数据库']);
  await 聊('以后叫我好吧');
  await expect.poll(() => 在哪里('紫藤小姐'), { timeout: 5000 }).toEqual([]);
});

/** 用上一张照片的每一种办法；答怎样放下它。 */
const 用法们: Record<string, (图: 图) => Promise<() => Promise<unknown>>> = {
  async 聊天({ id: imageId }) {
    const { id } = await 文档库('add', 'user_chat_conversations', undefined, {
      messages: [{ content: '看', imageId }],
    });
    return () => 文档库('remove', 'user_chat_conversations', id);
  },
  async 重试的话({ id: retryImageId }) {
    const 写 = (messages: object[]) => 文档库('set', 'user_chat_conversations', '重试', { messages });
    await 写([{ content: '没答成', retryImageId }]);
    return () => 写([{ content: '答好了' }]);
  },
  async 餐照({ url }) {
    const 写 = (photos: string[]) =>
      文档库('add', 'meal_photos', undefined, { date: '2026-01-05', meal: 'lunch', photos });
    await 写([url]);
    return () => 写([]);
  },
  async 反馈({ url }) {
    const { id } = await 文档库('add', 'user_feedback', undefined, { content: '看图', images: [url] });
    return () => 文档库('remove', 'user_feedback', id);
  },
  async 产品({ url: imageUrl }) {
    const 精华 = { id: '精华', type: 'skincare', name: '精华' };
    const 写 = (...assets: object[]) => 文档库('add', 'user_assets', undefined, { assets });
    // 用完的，页面不带上它也留着：撤销时还要用。
    await 写({ ...精华, imageUrl, status: 'used_up' });
    await 写();
    return () => 写({ ...精华, status: 'deleted' });
  },
  async 头像({ url: avatarUrl }) {
    await 问('profile/avatar', { avatarUrl });
    return async () => 问('profile/avatar', { avatarUrl: (await 上传('新头像')).url });
  },
  async 旅程({ id }) {
    await 存旅程('有照片', id);
    return () => 存旅程('没有了', null);
  },
  async 第七天的脸({ id: fileId }) {
    await 问('skin/record-save', { reportId, fileId });
    const choices = ['od', 'sr', 'pn', 'wt'].map((dimension) => ({ dimension, score: 5 }));
    return () => 问('skin/record-save', { reportId, choices });
  },
};

test('每个指向照片的列，上面都有一种用法', async () => {
  const { id, url } = await 上传('每一列');
  const 放下们: (() => Promise<unknown>)[] = [];
  for (const 用 of Object.values(用法们)) 放下们.push(await 用({ id, url }));
  const { rows } = await sql<{ 表: string; 列: string }>`
    select tbl_name as 表, replace(replace(name, 'let_go_' || tbl_name || '_', ''), '_delete', '') as 列
    from sqlite_schema where type = 'trigger' and name like 'let_go_%_delete'`.execute(远端句柄());
  const 没用上的: string[] = [];
  for (const { 表, 列 } of rows) {
    const 用上了 = await sql`select 1 from ${sql.id(表)} where instr(${sql.id(列)}, ${id})`.execute(远端句柄());
    if (用上了.rows.length === 0) 没用上的.push(`${表}.${列}`);
  }
  expect([rows.length > 0, 没用上的]).toEqual([true, []]);
  for (const 放下 of 放下们) await 放下();
});

test.each(Object.keys(用法们))('一张照片处处用着：只剩%s在用也留着，它也放下才没有', async (最后的) => {
  const 记号 = `只剩${最后的}`;
  const 图 = await 上传(记号);
  const 放下 = new Map<string, () => Promise<unknown>>();
  for (const [名, 用] of Object.entries(用法们)) 放下.set(名, await 用(图));
  for (const [名, 放] of 放下) if (名 !== 最后的) await 放();
  const 读 = async () => (await fetch(来源() + 图.url, { headers: { authorization: `Bearer ${我.token}` } })).status;
  expect([await 读(), 在哪里(记号)]).toEqual([200, ['照片']]);
  await 放下.get(最后的)?.();
  expect(await 读()).toBe(404);
  await expect.poll(() => 在哪里(记号), { timeout: 5000 }).toEqual([]);
});

test('同一次上传又送来一遍，只存一份；中间删掉过的，照片又在了', async () => {
  const 头次 = await 上传('又来的', '这一次');
  expect(await 上传('又来的', '这一次')).toEqual(头次);
  await 问('file/delete', { id: 头次.id });
  await expect.poll(() => 在哪里('又来的'), { timeout: 5000 }).toEqual([]);
  const { url } = await 上传('又来的', '这一次');
  const 回答 = await fetch(来源() + url, { headers: { authorization: `Bearer ${我.token}` } });
  expect(await 回答.text()).toContain('又来的');
});

test('传上来一天没有记录用的删掉；手机上等着网络的记录，当天送到还找得到照片', async () => {
  const [没人用的, 餐照, 问题] = [await 上传('没人用的'), await 上传('路上的餐照'), await 上传('路上的问题')];
  const 过了 = async (小时: number) => {
    await 发('dev/clock', { offset: 小时 * 3_600_000 });
    await 清理无主文件(async () => undefined);
    return ['没人用的', '路上的餐照', '路上的问题', '刚传的'].filter((记号) => 在哪里(记号).includes('照片'));
  };
  expect(await 过了(20)).toEqual(['没人用的', '路上的餐照', '路上的问题']);
  await 用法们.餐照?.(餐照);
  await 上传('刚传的');
  expect(await 过了(25)).toEqual(['路上的餐照', '刚传的']);
  expect(await 问('file/delete', { id: 没人用的.id })).toEqual({});
  // 照片等不到了，话还在。
  const 对话 = { messages: [{ content: '两天前问的', imageId: 问题.id }] };
  const { id } = await 文档库('add', 'user_chat_conversations', undefined, 对话);
  expect((await 文档库('get', 'user_chat_conversations', id)).data).toMatchObject([{ messageCount: 1 }]);
  await 发('dev/clock', { offset: 0 });
});

test('“数据用于优化体验”关着的时候说的，运营者的表里没有；再打开也没有', async () => {
  const 开关 = (enabled: boolean) => 问('me/experience-improvement', { enabled });
  await 开关(false);
  const { conversationId } = await 聊('关着说的');
  await 开关(true);
  await 聊('打开说的', { conversationId });
  const { rows } = await sql<{ 原文: string }>`
    select content_json as 原文 from remote_ai_turn where session_id = ${conversationId} order by started_at
  `.execute(远端句柄());
  expect(rows).toEqual([{ 原文: '{}' }, { 原文: expect.stringContaining('打开说的') }]);
});
