/*
 * Builds the control endpoints under /api/dev/ and the entry that serves their page. Most come
 * from one helper that validates the JSON, awaits the action and replies with a fresh snapshot, so
 * a caller sees the effect of a change in the same answer. The page and the seed reset are built
 * separately because they answer with something else: HTML, and the user id and token that follow
 * a reset.
 */
import * as z from 'zod';
import { 虚拟文件返回器 } from '../../../service/framework/host/file-returners';
import { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../service/framework/plugins';
import { Right } from '../../../service/framework/result';
import { 常用接口返回器 } from '../../../service/framework/returner';
import { 消息最长 } from '../../../web/toolkit/contracts/api/chat';
import { 手机号模式 } from '../../../web/toolkit/contracts/api/sign-in';
import { 语言模式 } from '../../../web/toolkit/contracts/language';
import { 限长文本 } from '../../../web/toolkit/contracts/limited-text';
import { 拨动时钟, 获得时钟偏移 } from '../../clock';
import { 进行中的通话 } from '../model/simulated-call';
import { 列出种子, 种子名们, 重置到种子 } from '../seeds';
import { 设置 } from '../settings';
import { 断网 } from './offline';
import { 控制页 } from './page';
import { 列出规则, 添加规则, 清除规则, 规则模式 } from './rules';
import { 关上场景, 列出场景, 场景名们, 打开场景 } from './scenarios';

/**
 * Read anew for each reply. Rules are copied one level deep, and an empty contract mode is
 * reported as null.
 */
const 读取现状 = () => ({
  clock: { offset: 获得时钟偏移(), now: new Date().toISOString() },
  rules: 列出规则().map((规则) => ({ ...规则 })),
  scenarios: 列出场景(),
  seeds: 列出种子(),
  plain: 设置.只照约定 || null,
  calls: [...进行中的通话].map(([userId, { 收到的 }]) => ({ userId, received: 收到的 })),
});

/**
 * A loose object with no declared members accepts whatever the snapshot holds, so new fields need
 * no change here.
 */
const 现状模式 = z.looseObject({});

/** 一条控制：查过参数，做完，回答现在的样子。 */
function 控制<模式 extends z.ZodType>(路径: string, 方法: string, 模式: 模式, 做: (参数: z.output<模式>) => unknown) {
  const 逻辑 = 接口逻辑.构造([new JSON参数解析插件(模式)], async ({ json }) => {
    // Must finish before the snapshot is read, or the reply would show the old state.
    await 做(json);
    return new Right(读取现状());
  });
  return new 接口(`/api/dev/${路径}`, 方法, 逻辑, new 常用接口返回器(z.never(), 现状模式));
}

const 空 = z.object({});

const 重置参数 = new JSON参数解析插件(
  z.strictObject({ seed: z.enum(种子名们), phone: 手机号模式.optional(), language: 语言模式.optional() }),
);

const 重置 = 接口逻辑.构造([重置参数], async ({ json: { seed, phone, language } }) => {
  return new Right(await 重置到种子(seed, { 手机号: phone, 语言: language }));
});

/** 只有替身才有：页面在 /api/dev/，其余是它用的接口，测试也用。 */
export const 控制接口列表: readonly 接口[] = [
  new 接口(
    '/api/dev/',
    'get',
    接口逻辑.构造([], async () => new Right({ fileContent: 控制页, MIMEType: 'text/html; charset=utf-8' })),
    new 虚拟文件返回器(),
  ),
  控制('state', 'get', 空, () => undefined),
  控制('rules', 'post', 规则模式, 添加规则),
  控制('rules', 'delete', z.object({ path: 规则模式.shape.path.optional() }), ({ path }) => {
    // The path goes through the same transform as when a rule is added, so the short form 'me'
    // matches the stored full path. Without a path, scenarios are switched off along with the
    // rules.
    清除规则(path);
    if (path === undefined) 关上场景();
  }),
  控制('scenarios', 'post', z.strictObject({ scenario: z.enum(场景名们) }), ({ scenario }) => 打开场景(scenario)),
  控制(
    'clock',
    'post',
    z.union([z.strictObject({ offset: z.int() }), z.strictObject({ at: z.iso.datetime({ offset: true }) })]),
    (参数) => {
      // Date.now() already includes the current offset, so it is taken off first. With real time
      // 10:00 and an offset of one hour, asking for 12:00 gives 12:00 − 10:00 = two hours, not one
      // hour more on top.
      const 真的现在 = Date.now() - 获得时钟偏移();
      拨动时钟('offset' in 参数 ? 参数.offset : Date.parse(参数.at) - 真的现在);
    },
  ),
  控制('say', 'post', z.strictObject({ text: 限长文本(消息最长, z.string().trim()).min(1) }), ({ text }) =>
    Promise.all([...进行中的通话.values()].map((通话) => 通话.听见(text))),
  ),
  控制('offline', 'post', z.strictObject({ seconds: z.number().positive().max(3600) }), ({ seconds }) => 断网(seconds)),
  控制(
    'plain',
    'post',
    z.strictObject({ on: z.boolean(), unknown: z.enum(['ignore', 'refuse']).default('ignore') }),
    ({ on, unknown }) => {
      // The empty string means off; the other two values say how unknown members are treated.
      设置.只照约定 = on ? unknown : '';
    },
  ),
  new 接口(
    '/api/dev/seeds',
    'post',
    重置,
    new 常用接口返回器(z.never(), z.object({ userId: z.string(), token: z.string() })),
  ),
];
