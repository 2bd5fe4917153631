/*
 * Turns a seed name into an account filled with sample content and a signed token for it. Entries
 * with a phone number become app accounts, which are deleted and rebuilt under the same id; the
 * others run their own filler, if they have one, and sign in as the administrator. Both ways end
 * in a user id, from which the login claims are read and signed. A first start walks the same
 * table and skips entries marked as on request.
 */
import { compare } from 'bcryptjs';
import { v5 as 由名字得编号 } from 'uuid';
import { JWT管理器 } from '../../../service/app/token/manager';
import { 全局数据库管理器 } from '../../../service/global/global';
import { 获得宿主 } from '../../../service/global/host';
import { 旧客户端时区 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 重置管理员密码 } from '../../../service/interface-logic/user/account';
import type { 登录声明 } from '../../../service/interface-logic/user/login-claims';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 环境变量 } from '../../../web/toolkit/contracts/settings';
import { 删除应用账号, 按手机号找账号, 新建应用账号, 读登录声明 } from '../model/accounts';
import { 远端事务, 远端句柄 } from '../model/schema';
import { 管理员密码 } from '../settings';
import { 主题们 } from '../subjects';
import { 放建过档的人, 放很多期, 放计划中, 放计划已结束, 放计划第一天 } from './accounts';
import { 放一群人 } from './crowd';
import { 放运营数据 } from './operations';
import { 放置者 } from './placer';

type 应用种子 = {
  说明: string;
  手机号: string;
  语言?: 语言;
  /** 第一次启动时不放，要了才放。 */
  要了才放?: true;
  /**
   * Runs inside the account's transaction once its user exists, so a filler that throws takes the
   * new account back with it.
   */
  放入?: (放: 放置者) => Promise<void>;
};
/** 不是应用的账号：随后都以管理员登录。 */
type 后台种子 = { 说明: string; 登录名?: string; 密码?: string; 要了才放?: true; 放入?: () => Promise<void> };

/** 加一个示例账号，就加一行。 */
const 种子表 = {
  new: { 说明: '刚注册，还没建档', 手机号: '13800000001' },
  'mid-plan': { 说明: '计划进行到第 4 天', 手机号: '13800000002', 放入: 放计划中 },
  'ended-plan': { 说明: '计划已结束，等着复盘', 手机号: '13800000003', 放入: 放计划已结束 },
  'three-months': { 说明: '三个月的记录', 手机号: '13800000004', 放入: (放) => 放很多期(放, 13) },
  'three-years': {
    说明: '三年的记录，量速度用',
    手机号: '13800000012',
    要了才放: true,
    放入: (放) => 放很多期(放, 156),
  },
  english: { 说明: '计划进行到第 4 天，内容是英文的', 手机号: '13800000005', 语言: 'en-US', 放入: 放计划中 },
  'no-plan': {
    说明: '资料齐了，还没有计划，也没看过教学',
    手机号: '13800000011',
    放入: (放) => 放建过档的人(放, false),
  },
  'five-day-box': {
    说明: '计划的第一天，五天的盒子还空着',
    手机号: '13800000006',
    要了才放: true,
    放入: 放计划第一天,
  },
  'given-boxes': {
    说明: '两个送的盒子，当前的也攒满了',
    手机号: '13800000007',
    要了才放: true,
    放入: 放计划中,
  },
  unrevealed: { 说明: '有一只抽到了还没揭晓', 手机号: '13800000008', 要了才放: true, 放入: 放计划中 },
  'all-figures': { 说明: '玩偶全部集齐', 手机号: '13800000010', 要了才放: true, 放入: 放计划中 },
  administrator: {
    说明: '管理员，用名字和密码登录',
    登录名: 环境变量.DEFAULT_SYSTEM_USER,
    密码: 管理员密码,
  },
  crowd: { 说明: '一万个只有名字的用户，给表格翻页用', 要了才放: true, 放入: 放一群人 },
  operations: { 说明: '六十个用户六十天的记录，给运营后台用', 要了才放: true, 放入: 放运营数据 },
} satisfies Record<string, 应用种子 | 后台种子>;

export type 种子名 = keyof typeof 种子表;
/**
 * Key order is table order, which sets both the listing and the order of first-start seeding.
 */
export const 种子名们 = Object.keys(种子表) as [种子名, ...种子名[]];
/**
 * Widens the exact entry to the union, so optional members can be read whichever name is given.
 */
const 取种子 = (名: 种子名): 应用种子 | 后台种子 => 种子表[名];

/** 有哪些示例账号，怎样登录。 */
export const 列出种子 = () =>
  种子名们.map((seed) => {
    const 种子 = 取种子(seed);
    if ('手机号' in 种子) return { seed, description: 种子.说明, login: 种子.手机号 };
    // 密码单独一项：日志按名字把它藏起来。
    const { 说明: description, 登录名: login = '', 密码: password } = 种子;
    return { seed, description, login, ...(password !== undefined && { password }) };
  });

/**
 * Changing this gives new ids only to phone numbers without an account, since an existing
 * account's id is looked up first.
 */
const 编号空间 = '5f0c9c1e-7d0b-4a57-9d43-0e6f2f1b6a10';

type 重置选项 = { 手机号?: string | undefined; 语言?: 语言 | undefined };

/**
 * 把一个账号清空，换成示例内容；给了手机号，就换那个号码的账号。
 * 用户编号不变，已经登录的页面刷新一下就行。
 */
export async function 重置到种子(名: 种子名, 选项: 重置选项 = {}): Promise<{ userId: string; token: string }> {
  const 种子 = 取种子(名);
  if (!('手机号' in 种子)) await 种子.放入?.();
  const userId = '手机号' in 种子 ? await 重置应用账号(名, 种子, 选项) : await 重置管理员();
  const 令牌 = new JWT管理器<登录声明>(获得宿主().签名密钥, 环境变量.JWT_EXPIRES_IN);
  return { userId, token: await 令牌.异步签名(await 读登录声明(userId)) };
}

/**
 * An option left out or passed as undefined falls back to the seed's own value, and the language
 * then to zh-CN.
 */
async function 重置应用账号(
  名: 种子名,
  种子: 应用种子,
  { 手机号 = 种子.手机号, 语言 = 种子.语言 ?? 'zh-CN' }: 重置选项,
): Promise<string> {
  // The lookup comes before the deletion, because afterwards the id in use could no longer be
  // found by phone number.
  const id = (await 按手机号找账号(手机号)) ?? 由名字得编号(手机号, 编号空间);
  await 删除应用账号(id);
  await 远端事务(async (事务) => {
    await 新建应用账号(事务, { id, 手机号, 时区: 旧客户端时区 });
    const 放 = new 放置者(事务, id, 语言);
    await 种子.放入?.(放);
    for (const 主题 of 主题们) await 主题.放种子?.(放, 名);
  });
  return id;
}

async function 重置管理员(): Promise<string> {
  const 读 = () => 远端句柄().selectFrom('user').select(['id', 'pwd']).where('name', '=', 环境变量.DEFAULT_SYSTEM_USER);
  // 重设一次，登录着的管理员就都出去了。
  const 原来的 = await 读().executeTakeFirst();
  if (原来的?.pwd && (await compare(管理员密码, 原来的.pwd))) return 原来的.id;
  (await 重置管理员密码(全局数据库管理器, 管理员密码)).tryAndWrap();
  return (await 读().executeTakeFirstOrThrow()).id;
}

/** 新的数据库里一个应用账号也没有：把示例都放进去，打开就有内容。 */
export async function 第一次启动时放种子(): Promise<void> {
  // Looks for a phone number and not for any row, so an administrator already in the table does
  // not hold the seeding back.
  const 有人 = await 远端句柄().selectFrom('user').select('id').where('phone', 'is not', null).executeTakeFirst();
  if (有人) return;
  for (const 名 of 种子名们) if (!取种子(名).要了才放) await 重置到种子(名);
}
