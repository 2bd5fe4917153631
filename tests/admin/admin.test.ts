/*
 * Drives the admin pages for the database, logs and jobs in a browser, and compares what they show
 * with what the service itself returns. Statements sent directly to the service set up tables and
 * read them back behind the page's back. Several tests hold one answer halfway, do something else
 * on the page, then let it go, to fix the order in which answers arrive.
 */
import type { Page, Route } from 'playwright';
import { beforeAll, expect, test } from 'vitest';
import { 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();
const 执行路径 = '/api/admin-sqlite/execute-query';
const 标签 = (页: Page, name: string) => 页.getByRole('tab', { name, exact: true });
let 令牌 = '';

beforeAll(async () => {
  令牌 = (await 旅程.站点.账号('administrator')).token;
});

const 打开 = (路径: string) => 旅程.打开(路径, { 令牌, 宽: 1280, 高: 800 });
const 执行 = async (sql: string) =>
  (await 旅程.站点.请求<{ rows: object[] }>(执行路径, { sql, parameters: [] }, 令牌)).data.rows;

/** 服务照常处理，回答却扣在半路，直到放行。 */
async function 扣住回答(页: Page, 路径: string, 含有 = '') {
  const { promise: 放行了, resolve: 放行 } = 创建约定();
  const { promise: 已扣住, resolve: 扣住了 } = 创建约定();
  await 页.route(`**${路径}`, async (路由: Route) => {
    // A request without a body falls through even when 含有 is empty; with a body, the empty default
    // matches everything.
    if (!路由.request().postData()?.includes(含有)) return 路由.fallback();
    // Fetching first means the service has already acted and the answer's content is settled
    // before 已扣住 resolves.
    const response = await 路由.fetch();
    扣住了();
    // Once released, the promise stays resolved, so later matching requests pass without a wait.
    await 放行了;
    await 路由.fulfill({ response });
  });
  return { 已扣住, 放行 };
}

function 创建约定() {
  let resolve = () => {};
  const promise = new Promise<void>((完成) => {
    // The executor runs synchronously, so the real resolver is in place before the function
    // returns.
    resolve = 完成;
  });
  return { promise, resolve };
}

async function 打开表(表名: string): Promise<Page> {
  const 页 = await 打开('/admin-sqlite.html');
  await 标签(页, '数据库管理').click();
  await 按钮(页, 表名).click();
  return 页;
}

test('每个管理接口都由服务来查管理员', async () => {
  const { token: 普通人 } = await 旅程.站点.账号('new');
  const 渠道 = { version: '9.0.0', downloadUrl: null, forceUpdate: true };
  const 请求们 = Object.entries({
    '/api/admin-log/get-logs': {},
    '/api/admin-sqlite/get-database-info': {},
    '/api/admin-sqlite/get-tables': {},
    '/api/admin-sqlite/get-table-schema': { tableName: 'user' },
    [执行路径]: { sql: 'select * from user', parameters: [] },
    '/api/admin-job/get-instant-jobs': {},
    '/api/admin-job/get-scheduled-jobs': {},
    '/api/admin-job/get-job-log': { id: 'x' },
    '/api/admin-job/run-instant-job': { kind: 'check-database' },
    '/api/admin-job/run-scheduled-job': { id: 'x' },
    'app-update/save': { ios: 渠道 },
    'app-manual/save': {},
  });
  for (const [路径, 正文] of 请求们) {
    // Each path is tried twice, first without a token and then as an ordinary account.
    const 回答们 = await Promise.all([undefined, 普通人].map((谁) => 旅程.站点.请求(路径, 正文, 谁)));
    // The path is part of the comparison so that a failure names the interface concerned.
    expect([路径, ...回答们.map(({ data }) => data)]).toEqual([路径, '未登录', '非管理员']);
  }
});

test('改一格，别的格和别的行原样不动；没改就不发送；行不在了就说失败', async () => {
  // A doubled backtick stands for one, so the table is called 改`行 and the page has to quote it
  // properly. 数 has no type and keeps whatever is stored in it.
  await 执行('create table `改``行` (id integer primary key, 名 text not null, 空 text, 数, 整 int, 多行 text)');
  await 执行(
    "insert into `改``行` values (1, '甲', null, 1.5, '不是数', 'a' || char(13, 10) || 'b'), (2, '乙', '', 7, 3, null)",
  );
  const 读回 = () => 执行('select * from `改``行`');
  // The rows as first stored serve as the reference for cells the edits must leave alone: null,
  // empty text, text in an integer column and a CRLF.
  const [第一行, 第二行] = await 读回();
  const 页 = await 打开表('改`行');
  const 面板 = 页.getByRole('dialog');
  const 写入们: string[] = [];
  // Matches a JSON string that begins with a write verb, which picks out the page's own write
  // statements.
  页.on('request', (请求) => void (/"(UPDATE|INSERT|DELETE)/.test(请求.postData() ?? '') && 写入们.push(请求.url())));
  const 编辑 = async (行号: number, 改动: Record<string, string>) => {
    await 按钮(页, '编辑').nth(行号).click();
    for (const [name, 值] of Object.entries(改动)) await 面板.getByRole('textbox', { name, exact: true }).fill(值);
    await 按钮(面板, '保存').click();
  };

  await 编辑(0, {});
  await 面板.waitFor({ state: 'detached' });
  expect(写入们).toEqual([]);

  await 编辑(0, { 名: '丙', 数: '2.5' });
  await 页.getByRole('cell', { name: '丙' }).waitFor();
  // Compares whole rows, so turning null into empty text or CRLF into LF would fail here. 2.5 has
  // to come back as a number, not text.
  expect(await 读回()).toEqual([{ ...第一行, 名: '丙', 数: 2.5 }, 第二行]);

  await 按钮(页, '添加').click();
  await 按钮(面板, '添加').click();
  await 页.getByText('名 不能为空').waitFor();
  await 面板.getByPlaceholder('请输入 名').fill('丁');
  // Typed key by key like a person would; "5-" is not a number and must be refused.
  await 面板.getByPlaceholder('请输入 整').pressSequentially('5-');
  await 按钮(面板, '添加').click();
  await 页.getByText('整 不是数字').waitFor();
  await 面板.getByPlaceholder('请输入 整').clear();
  await 按钮(面板, '添加').click();
  await 按钮(页.getByRole('row', { name: /丁/ }), '删除').click();
  // Read before the deletion is confirmed below. SQLite assigns id 3 after 1 and 2, and the fields
  // left blank are stored as null.
  expect((await 读回())[2]).toEqual({ id: 3, 名: '丁', 空: null, 数: null, 整: null, 多行: null });
  await 按钮(页, '确定').click();
  await 页.getByText('(总共 2 条)').waitFor();

  // 慢的保存回来时，开着的已经是另一行的面板。
  const { 已扣住, 放行 } = await 扣住回答(页, 执行路径, '慢');
  await 编辑(0, { 名: '慢' });
  await 已扣住;
  // Closes the panel while its save is still on the way, so that the second row's panel is the
  // open one when the answer lands.
  await 页.keyboard.press('Escape');
  await 按钮(页, '编辑').nth(1).click();
  await 面板.getByRole('textbox', { name: '名' }).fill('戊');
  放行();
  // The first row showing 慢 proves that the late answer has been processed before the test goes
  // on.
  await 页.getByText('慢', { exact: true }).waitFor();

  // The row vanishes without the page knowing, so its update matches nothing and must be reported
  // as a failure.
  await 执行('delete from `改``行` where id = 2');
  await 按钮(面板, '保存').click();
  await 页.getByText('保存失败').waitFor();
  // The panel is still open and keeps what was typed, untouched by both the late answer and the
  // failed save.
  expect(await 面板.getByRole('textbox', { name: '名' }).inputValue()).toBe('戊');
});

test('先选的表结构后到：显示的、用来删除的都是后选的表', async () => {
  await 执行('create table 先 (先键 text primary key)');
  await 执行('create table 后 (后键 text, 第二键 int, primary key (后键, 第二键))');
  // Joined with "::", the last two rows would both read x::y::z, so telling rows apart by such a
  // string would mix them up.
  await 执行("insert into 后 values ('k', 1), ('k', 2), ('x::y', 'z'), ('x', 'y::z')");
  const 页 = await 打开表('user');
  // Only the schema request that mentions 先 is held; the one for 后 passes.
  const { 已扣住, 放行 } = await 扣住回答(页, '/api/admin-sqlite/get-table-schema', '先');
  await 按钮(页, '先').click();
  await 已扣住;
  await 按钮(页, '后').click();
  await 按钮(页, '后键').waitFor();
  // Waiting starts before the release, otherwise the response could slip by unnoticed.
  const 到了 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('先') === true);
  放行();
  await 到了;
  await 按钮(页, '删除').first().click();
  await 按钮(页, '确定').click();
  // Just ('k', 1) may go. Deleting by the first key column alone would take ('k', 2) with it.
  await expect.poll(() => 执行("select * from 后 where 后键 = 'k'")).toEqual([{ 后键: 'k', 第二键: 2 }]);
  // Focus has to land on the remaining k row; "k2" is the text of its two cells run together.
  await 页.locator('tr:focus', { hasText: 'k2' }).waitFor();
  await 标签(页, '结构').click();
  await expect
    .poll(() => 页.getByRole('table', { name: '表结构' }).getByRole('cell').allTextContents())
    .toEqual(['后键', 'TEXT', '是', '是', '', '第二键', 'INT', '是', '是', '']);
});

test('查询：晚到的结果回到自己的选项卡，写了一半的语句不丢，拒绝时说明原因', async () => {
  // The recursive query counts from 1 to 45, enough rows for three pages.
  await 执行(
    'create table 数字 as with recursive n(值) as (select 1 union all select 值 + 1 from n where 值 < 45) select * from n',
  );
  const 页 = await 打开('/admin-sqlite.html');
  const 输入框 = 页.getByPlaceholder('输入SQL语句...');
  const 运行 = async (sql: string) => {
    await 输入框.fill(sql);
    await 按钮(页, '执行').click();
  };
  await 标签(页, '查询').click();
  const { 已扣住, 放行 } = await 扣住回答(页, 执行路径, '慢');
  await 运行('select 值 as 慢 from 数字');
  await 已扣住;
  await 按钮(页, '添加查询选项卡').click();
  // Sets three rows to their own value: the count is 3 and the data stays the same.
  await 运行('update 数字 set 值 = 值 where 值 <= 3');
  await 页.getByText('影响行数: 3').waitFor();
  await 输入框.fill('写了一半');
  const 到了 = 页.waitForResponse(`**${执行路径}`);
  放行();
  await 到了;

  await 标签(页, '查询2').click();
  // The second tab ran an update, so a table here would mean that the first tab's late result had
  // strayed into it.
  expect(await 页.getByRole('table').count()).toBe(0);
  await 页.keyboard.press('ArrowRight');
  // The arrow key leads to the tab whose query was held back, and its 45 rows are there.
  await 页.getByText('共 3 页 (总共 45 条)').waitFor();
  await 页.keyboard.press('ArrowLeft');
  expect(await 输入框.inputValue()).toBe('写了一半');

  // 服务只有一个连接：悄悄丢掉的第二条、没有结束的事务，都会害到别人。
  for (const [sql, 说明] of Object.entries({
    'selec 1': 'syntax error',
    "select ';'; delete from 数字": '一次只能执行一条语句',
    begin: '这里不能开始事务',
    ' ': '请输入SQL语句',
  })) {
    await 运行(sql);
    await 页.getByText(说明).waitFor();
  }
  await 旅程.站点.控制('rules', { path: 执行路径, fault: 'maintenance', times: 1 });
  await 运行('select 1');
  await 页.getByText('服务正在升级，请稍后再试。').waitFor();
});

test('日志：比列表先到的推送排在列表后面，只出现一次；之后的不用刷新就出现', async () => {
  // The page is created without navigating, so the socket listener and the held route are in place
  // before it loads.
  const 页 = await (await 旅程.新的人({ 令牌 })).newPage();
  const 推送们: string[] = [];
  页.on('websocket', (连接) => 连接.on('framereceived', ({ payload }) => 推送们.push(String(payload))));
  const 让服务写一行 = (value: boolean) => 旅程.站点.请求('/api/demo/electron/set-focus', { value });
  // Keeps only what follows the last ": " of each row, which leaves out the changing prefix.
  const 看到的 = async () =>
    (await 页.locator('[data-log-row]', { hasText: '桌面外壳' }).allTextContents()).map((行) => 行.split(': ').pop());

  await 让服务写一行(true);
  const { 已扣住, 放行 } = await 扣住回答(页, '/api/admin-log/get-logs');
  await 页.goto('/admin-log.html');
  await 已扣住;
  // Written after the list answer was fetched, so this line can reach the page only as a push.
  await 让服务写一行(false);
  // Makes sure the push has arrived before the older list is let through.
  await expect.poll(async () => 推送们.join()).toContain('窗口不允许焦点');
  放行();
  await expect.poll(看到的).toEqual(['窗口允许焦点', '窗口不允许焦点']);
  await 旅程.站点.请求('/api/demo/electron/dialog');
  await expect.poll(看到的).toEqual(['窗口允许焦点', '窗口不允许焦点', '显示提示框']);

  // The value is both in the statement's text and among its parameters, so the log has to leave
  // out both.
  await 旅程.站点.请求(执行路径, { sql: "select '新密钥', ?", parameters: ['新密钥'] }, 令牌);
  expect(JSON.stringify(await 旅程.站点.请求('/api/admin-log/get-logs', {}, 令牌))).not.toContain('新密钥');
});

test('任务：运行后看得到结果和日志；开着哪一页记在地址里，不留历史', async () => {
  const 页 = await 打开('/admin-job.html?x=1&type=1#end');
  await 按钮(页, '检查数据库').click();
  await 按钮(页.getByRole('row', { name: /已完成.*没有发现问题/ }), '日志').click();
  await 页.getByRole('log').getByText('没有发现问题').waitFor();
  await 页.keyboard.press('Escape');

  await 标签(页, '定时任务').click();
  // Switching tabs rewrites type, keeps x=1 and drops the fragment.
  expect(页.url()).toBe(`${旅程.站点.地址}/admin-job.html?x=1&type=scheduled`);
  // The scheduled job's row can be found after the reload only if the tab is read back from the
  // address.
  await 页.reload();
  const 行 = 页.getByRole('row', { name: /清理无主文件/ });
  await 按钮(行, '立即运行').click();
  await 行.getByRole('cell', { name: '1', exact: true }).waitFor();
  await 页.goBack();
  // One step back leaves the page altogether, so switching the tab added no history entry.
  expect(页.url()).toBe('about:blank');
});

test('在控制台建的表，回到“数据库管理”就看得到；改过的格子留着 CRLF', async () => {
  const 页 = await 打开('/admin-sqlite.html');
  await 标签(页, '数据库管理').click();
  // The table list has loaded before the new table exists, so finding it later proves that the
  // list was read again.
  await 按钮(页, 'user').waitFor();
  await 标签(页, '查询').click();
  await 执行('create table later (id integer primary key, note text)');
  await 执行("insert into later values (1, 'a' || char(13, 10) || 'b')");
  await 标签(页, '数据库管理').click();
  await 按钮(页, 'later').click();
  await 按钮(页, '编辑').click();
  // A textarea hands out line breaks as LF, so saving has to restore the CRLF the cell had before.
  await 页.getByRole('dialog').locator('textarea').fill('a\nc');
  await 按钮(页, '保存').click();
  await expect.poll(() => 执行('select note from later')).toEqual([{ note: 'a\r\nc' }]);
  await 标签(页, '查询').click();
  await 执行("update later set note = 'changed'");
  await 标签(页, '数据库管理').click();
  await 页.getByText('changed', { exact: true }).waitFor();

  // 翻到哪一页、怎样排的，去别处看一眼回来都还在。
  await 执行(
    'insert into later (note) with recursive n(值) as (select 1 union all select 值 + 1 from n where 值 < 30) select 值 from n',
  );
  // The first click sorts ascending and renames the button to "id ▲1"; the second turns the order
  // to descending.
  await 按钮(页, 'id').click();
  await 按钮(页, 'id ▲1').click();
  await 按钮(页, '下一页').click();
  await 页.getByText('第 2 页 / 共 2 页 (总共 31 条)').waitFor();
  await 标签(页, '查询').click();
  // Catches the paged read that returning to the tab triggers, to check that the sort order went
  // along with it.
  const 读了 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('OFFSET') === true);
  await 标签(页, '数据库管理').click();
  expect((await 读了).request().postData()).toContain('ORDER BY `id` DESC');
  await 页.getByText('第 2 页 / 共 2 页 (总共 31 条)').waitFor();
});
