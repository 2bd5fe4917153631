/*
 * Measures the service that runs in the browser: reading documents is compared with replaying just
 * the SQL behind the same request, and repeated check-ins are watched for slowing down. Test
 * content is created once and shared by all items. To learn the SQL, a second copy of the service
 * runs in the page on a thread that records each statement. Content must exist before that, since
 * both copies log in with the same account.
 */
import { 设置宿主 } from '../service/global/host';
import { SQLite适配器 } from '../service/model/database/dialect';
import type { 语句结果 } from '../service/model/database/executor';
import { 处理纯前端消息 } from '../service/worker/message-handler';
import { 数据库文件名 } from '../service/worker/sqlite-adapter';
import { SQLite线程 } from '../service/worker/sqlite-thread';
import type { JSON对象 } from '../web/toolkit/contracts/envelope';
import { 环境变量 } from '../web/toolkit/contracts/settings';
import { 请求纯前端接口 } from '../web/toolkit/request/local-road';
import type { 增长, 对比 } from './run-in-page';

const 文档路径 = '/api/project/vorbel/database';
const 账号 = { userName: 'bench', userPassword: 'six-or-more' };

/**
 * Stays empty until login; meanwhile requests go out without an authorization header.
 */
let 令牌 = '';

async function 请求(路径: string, 正文: JSON对象): Promise<JSON对象> {
  const 头们 = 令牌 ? { authorization: `Bearer ${令牌}` } : {};
  const 回答 = await 请求纯前端接口(路径, 头们, 'POST', JSON.stringify(正文));
  if (回答.status !== 'success') throw new Error(`${路径}: ${JSON.stringify(回答)}`);
  return 回答.data;
}

const 今天 = new Date().toISOString().slice(0, 10);
const 昨天 = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10);

/** 一周的计划，每天八项；三个月的饮食，每天四样。 */
async function 放入内容(最多几样: number): Promise<void> {
  // The reply to registration is not examined, whereas the login after it throws on any status but
  // success.
  await 请求纯前端接口('/api/project/register', {}, 'POST', JSON.stringify(账号));
  令牌 = String((await 请求('/api/project/login', 账号)).token);
  const days = Array.from({ length: 7 }, (_, 天) =>
    Array.from({ length: 8 }, (_, 序) => ({
      id: `d${天}-${序}`,
      category: '护肤',
      slot: '晚',
      content: `第 ${序} 步`,
    })),
  );
  // The plan starts yesterday and has seven days, so today is its second day.
  await 请求(文档路径, {
    operation: 'set',
    collection: 'user_protocols',
    documentId: 'bench-plan',
    data: { weeklyProtocol: { startDate: 昨天, days } },
  });
  // Four records share a date: numbers 0 to 3 fall on today and 359 falls 89 days back, so the
  // full 360 cover 90 days. A short run creates fewer.
  for (let 序 = 0; 序 < Math.min(360, 最多几样); 序 += 1) {
    const date = new Date(Date.now() - Math.floor(序 / 4) * 86_400_000).toISOString().slice(0, 10);
    await 请求(文档路径, {
      operation: 'set',
      collection: 'diet_records',
      documentId: `bench-${序}`,
      data: { foodName: '燕麦粥', date, calories: 180 },
    });
  }
}

let 内容: Promise<void> | undefined;
const 有内容 = (最多几样: number): Promise<void> => {
  // The promise is stored before the work is done, so callers that overlap wait for the same
  // filling. The first caller's count decides how much is created; later counts are ignored.
  内容 ??= 放入内容(最多几样);
  return 内容;
};

/** 记下经过的每一句 SQL。 */
class 旁听线程 extends SQLite线程 {
  readonly 语句们: [sql: string, 参数: readonly unknown[]][] = [];
  override 执行(sql: string, 参数: readonly unknown[]): Promise<语句结果> {
    // Noted before it is passed on, so a statement that fails is on the list too.
    this.语句们.push([sql, 参数]);
    return super.执行(sql, 参数);
  }
}

let 线程: 旁听线程 | undefined;

/** 在页面里跑同一个服务，听它为这个请求用了哪几句 SQL。 */
async function 听出语句(正文: JSON对象) {
  // Thread and host are set up on the first call and reused by later ones.
  if (!线程) {
    线程 = new 旁听线程(
      数据库文件名(环境变量.DB_PATH),
      new URL('/worker-assets/local-sqlite-worker.js', document.baseURI),
    );
    const 适配器 = new SQLite适配器(线程);
    设置宿主({ 签名密钥: '性能对比自己的签名密钥，够长了', 创建数据库适配器: () => 适配器 });
  }
  const 发送 = async (path: string, 体: JSON对象, token = '') => {
    const 消息 = { id: 0, path, method: 'POST', headers: { authorization: token }, body: JSON.stringify(体) };
    return JSON.parse((await 处理纯前端消息(消息)).body);
  };
  const { data } = await 发送('/api/project/login', 账号);
  // Drops the statements that login produced, leaving just those of the request under test.
  线程.语句们.length = 0;
  const { status } = await 发送(文档路径, 正文, data.token);
  if (status !== 'success') throw new Error('没有听到语句');
  // A copy is needed because the replay runs on this same recording thread and would otherwise
  // lengthen the list while walking through it.
  return [...线程.语句们];
}

function 读文档(名称: string, 正文: JSON对象): 对比 {
  let 语句们: Awaited<ReturnType<typeof 听出语句>> = [];
  return {
    名称: `${名称}: service in the page / the same SQL`,
    上限: 2,
    也看慢的: true,
    轮数: 200,
    async 准备(最多几轮) {
      await 有内容(最多几轮);
      语句们 = await 听出语句(正文);
    },
    我们: () => 请求(文档路径, 正文),
    async 对照() {
      // Statements are replayed one after another, in the order the service issued them.
      for (const 语句 of 语句们) await 线程?.执行(...语句);
    },
  };
}

export const 对比们: 对比[] = [
  读文档('read a week’s plan', { operation: 'get', collection: 'user_protocols' }),
  读文档('read a day’s meals', { operation: 'get', collection: 'diet_records', filters: { date: 今天 } }),
];

export const 打卡: 增长 = {
  名称: '1,000 check-ins: last 100 / first 100',
  上限: 1.2,
  次数: 1000,
  准备: 有内容,
  // The pattern repeats every sixteen calls: 0 to 7 tick the eight items of the first day and 8 to
  // 15 untick them, so no call in the run asks for the state an item already has from the call
  // before it.
  做: (序) =>
    请求('/api/project/vorbel/protocol/toggle', {
      documentId: 'bench-plan',
      itemId: `d0-${序 % 8}`,
      completed: 序 % 16 < 8,
    }),
};
