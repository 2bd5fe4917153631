/*
 * Keeps questionnaire answers on the device, sends them to the profile in order, and brings period
 * records and the memory book along. An answer enters through 记下回答, which notes what the user was
 * looking at, queues it in the outbox and publishes the new profile without waiting for the save;
 * the outbox then calls 存下. Merging happens against a freshly read profile, so later changes made
 * elsewhere survive. Refused body-related answers move to a per-user list so they can be asked
 * again. Code that needs the answers on the service must await 存好回答 first.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 删除记忆契约, 添加记忆契约, 记忆列表契约 } from '../../../toolkit/contracts/api/memory';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 认定用户 } from '../../../toolkit/request/call';
import { 接口请求错误, 网络请求错误, 超时码 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 问法 } from '../../shell/data/document-store';
import { 发件箱, type 谁 } from '../../shell/data/outbox';
import { type 上次生理期, 写下上次生理期, 改过以后, type 生理期记录, 读取生理期记录 } from '../../shell/data/periods';
import { 改写用户档案, type 档案字段, type 用户档案, 用户档案模式, 读取用户档案 } from '../../shell/data/profiles';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 提示没留住 } from '../../shell/kit/toasts/short-toast';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建信号 } from '../../shell/session/signals';
import { 创建独跑任务 } from '../../shell/session/user-tasks';
import { 写入存储, 每用户存储键, 用户键, 读取存储列表 } from '../../shell/storage-keys';
import { 解析过敏摘要 } from '../onboarding/allergy-summary';
import { 困扰说法, 在意的困扰 } from './concerns';
import { 肤质变了 } from './marks';
import { type 中英, 对, 说 } from './types';

export const 没有细节 = {
  averageCycleLength: null,
  averagePeriodDuration: null,
  dysmenorrheaLevel: null,
  moodFluctuationLevel: null,
  periodAcneLevel: null,
  helpPreferences: [],
};
/** 这几样是一组一组的：只写答到的成员，别的照现在的。 */
const 各组 = {
  onboardTasks: { info: false, skinTest: false, menstrual: false, gear: false },
  menstrual: 没有细节,
  onboardingStages: {},
  onboardingDecisions: {},
};
type 组名 = keyof typeof 各组;

export type 一页回答 = {
  字段?: 档案字段;
  并入?: Partial<Record<组名, object>>;
  经期?: 上次生理期 | null;
  /** 困扰和过敏也写进记忆书；都写好了，基本信息才算答完。“过敏”是在“我的”里改的，别的不动。 */
  记住?: boolean | '过敏';
};
type 一组值 = Record<string, unknown>;
type 排着的回答 = 一页回答 & {
  编号: string;
  收回: string[];
  /** 什么时候答的，答的时候这几样是什么。以前的版本没记。 */
  时间: number;
  看到的: 一组值;
};

/**
 * Queued items are read back through this schema. An item without 时间 gets 0, so against a profile
 * with a positive updatedAt it counts as older and may only fill gaps or replace what still
 * matches 看到的.
 */
const 排着的回答模式 = z.object({
  编号: z.string(),
  字段: z.custom<档案字段>((值) => typeof 值 === 'object').optional(),
  并入: z.partialRecord(z.enum(Object.keys(各组) as 组名[]), z.looseObject({})).optional(),
  经期: z.object({ _id: z.string(), startDate: z.string().nullable(), 原来: z.string().nullable() }).nullish(),
  记住: z.union([z.boolean(), z.literal('过敏')]).optional(),
  收回: z.array(z.string()),
  时间: z.number().default(0),
  看到的: z.record(z.string(), z.unknown()).default({}),
}) as unknown as z.ZodType<排着的回答>;

/** 有的服务把没有写成空的一列、空的一句。 */
const 认 = (值: unknown) => (String(值 ?? '') === '' ? null : JSON.stringify(值));

/** 答了以后别处又写过：只改没有的，和答的时候看到的还一样的。 */
const 没人动过的 = (改动: 一组值, 现在的: 一组值, 看到的: 一组值): 一组值 =>
  Object.fromEntries(
    Object.entries(改动).filter(([名]) => (现在的[名] ?? null) === null || 认(现在的[名]) === 认(看到的[名])),
  );

/**
 * Turns one page into the fields to write. An answer older than the profile's updatedAt is
 * filtered member by member: weight seen as 50, answered 51 and now 53 stays 53, while height seen
 * as 160 and still 160 becomes 161. Without 时间 the default is infinity, so the change applies in
 * full.
 */
function 合上(
  现在: Partial<用户档案> | 档案字段 | null,
  { 字段 = {}, 并入 = {}, 时间 = Number.POSITIVE_INFINITY, 看到的 = {} }: 一页回答 & Partial<排着的回答>,
): 档案字段 {
  const 要改的 = 时间 < Number(现在?.updatedAt ?? 0) ? 没人动过的 : (改动: 一组值) => 改动;
  const 几组 = Object.entries(并入).map(([名, 改动]) => {
    const 默认 = 各组[名 as 组名];
    const 现在的 = { ...默认, ...现在?.[名 as 组名] };
    // Defaults lie under both the current and the seen group, so a mark absent from both compares
    // as false with false and can be set. The whole group is returned because callers merge only
    // the top level and would otherwise lose its other members.
    return [名, { ...现在的, ...要改的({ ...改动 }, 现在的, { ...默认, ...(看到的[名] as object) }) }];
  });
  return { ...要改的(字段, { ...现在 }, 看到的), ...Object.fromEntries(几组) };
}

export const 带上记号 = (现在: 用户档案 | null, 改动: Partial<typeof 各组.onboardTasks>): 档案字段 =>
  合上(现在, { 并入: { onboardTasks: 改动 } });

const 过敏说法 = ({ allergies: 过敏 }: Partial<用户档案>): 中英[] =>
  解析过敏摘要(过敏) ? [对(`对${过敏}过敏`, `Allergic to ${过敏}`)] : [];

/** 记忆书里该有的几句。三个习惯是一起答的：过敏还空着，就还没写过。 */
const 该记住的 = (档案: Partial<用户档案> | null): 中英[] =>
  档案?.allergies ? [...在意的困扰(档案.skinConcerns ?? []).map(困扰说法), ...过敏说法(档案)] : [];
const 说法们 = (几句: 中英[]) => 几句.flatMap(({ 中, 英 }) => [中, 英]);
const 两种说法 = (档案: Partial<用户档案> | null) => 说法们(该记住的(档案));

const [告诉, 听变化] = 创建信号<(现在: 用户档案 | null) => 用户档案 | null>();
/** 一答完就能换上新的档案：往下走的人不必等它存好，也不必再读回来。 */
export const 监听档案变化 = 听变化;

/** 这个页面最后知道的档案：人是看着它答的。 */
let 知道的: 用户档案 | null = null;

/** 读到的档案，加上答过还没存好的。 */
export function 带上没存的(用户id: string, 档案: 用户档案 | null): 用户档案 | null {
  知道的 = 答案箱.排着的(用户id).reduce((现在, 回答) => 补上(用户id, 现在, 回答), 档案);
  return 知道的;
}

/** 没存的先看好再去读：读到的是存之前还是之后的，补上都对。 */
export async function 读取答过的经期(): Promise<生理期记录[]> {
  const 没存的 = 答案箱.排着的(获得当前用户id() ?? '');
  return 没存的.reduce((现在, { 经期 }) => (经期 ? 改过以后(经期, 现在) : 现在), await 读取生理期记录());
}

function 补上(用户id: string, 现在: Partial<用户档案> | null, 回答: 一页回答): 用户档案 {
  const 新的 = { ...现在, ...合上(现在, 回答), _id: 用户id };
  // Only the local view shows info as done right away; the stored mark waits until the memory book
  // has been updated.
  if (回答.记住 === true) 新的.onboardTasks = { ...各组.onboardTasks, ...新的.onboardTasks, info: true };
  return 用户档案模式.parse(新的);
}

/** 字段照着刚读的档案算；读不到就不写，并且抛出。失败由问问题的那一页来说。 */
export async function 改档案(
  用户id: string | null,
  算字段: (现在: 用户档案 | null) => 档案字段,
  问?: 问法,
): Promise<void> {
  if (!用户id) throw new Error('请先登录');
  // Checked before the rewrite and again after it, because the account can change while the
  // request is running; the second check keeps one user's profile from being published to the
  // next.
  const 还是他 = () => {
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  };
  还是他();
  let 写下的: object = {};
  let 原来的类型: string | null | undefined;
  await 改写用户档案(
    用户id,
    (现在) => {
      const 字段 = 算字段(现在);
      写下的 = { ...现在, ...字段 };
      原来的类型 = 现在?.baumannType;
      return 字段;
    },
    { 问: 问 ?? 认定用户().安静取得, 是回答: 问 !== undefined },
  );
  还是他();
  const 档案 = 用户档案模式.parse({ ...写下的, _id: 用户id });
  if (原来的类型 && 档案.baumannType !== 原来的类型) 肤质变了().写(true);
  const 写好的 = 带上没存的(用户id, 档案);
  告诉(() => 写好的);
}

/** 改了主意的那几句不留；人自己写的、改过的不动。 */
async function 跟上记忆书(要记: 中英[], 收回: string[], 答过: boolean, 问: 问法): Promise<void> {
  if (!有远端服务 || 要记.length + 收回.length === 0) return;
  // 上一回加到了哪一条，只有服务知道：它的回答可能丢在了路上，那时用的也许是另一种语言。
  const 要看 = 收回.length > 0 || (答过 && 要记.length > 0);
  // The list is skipped on a first save with nothing to withdraw. On a retry the profile already
  // has allergies, so 答过 is true and the list shows which sentences were already added.
  const 有的 = 要看 ? (await 问(记忆列表契约, {})).memories : [];
  const 不要的 = 有的.filter(({ source, content }) => ['onboarding', ''].includes(source) && 收回.includes(content));
  const 没记的 = 要记.filter(({ 中, 英 }) => !有的.some(({ content }) => content === 中 || content === 英));
  // 一起办，慢的网络上不用一条等一条。都有了结果才算：还在路上的那条，重试时看不见，会加上两遍。
  const 结果们 = await Promise.allSettled([
    ...不要的.map(({ _id }) => 问(删除记忆契约, { id: _id })),
    ...没记的.map((记忆) =>
      问(添加记忆契约, { content: 说(记忆), category: '困扰', categoryV2: 'concern', source: 'onboarding' }),
    ),
  ]);
  const 没办成 = 结果们.find(({ status }) => status === 'rejected');
  if (没办成?.status === 'rejected') throw 没办成.reason;
}

/**
 * Writes a batch in a fixed order: profile and periods together, then memories, and the info mark
 * last. If a memory request fails, the throw leaves info unset and the pages can be sent again.
 */
async function 存下(几页: readonly 排着的回答[], { 用户id, 问, 补传 }: 谁): Promise<void> {
  const 写经期 = async () => {
    for (const { 经期 } of 几页) if (经期) await 写下上次生理期(经期, 问, 补传);
  };
  const 记住 = 几页.some((一页) => 一页.记住 === true);
  let 答过 = false;
  let 写好的: Partial<用户档案> = {};
  const 写档案 = 改档案(
    用户id,
    (现在) => {
      答过 = Boolean(现在?.allergies);
      const 字段: 档案字段 = {};
      // Each page merges over the result of the ones before it, so weight 50 followed by 51 writes
      // 51, and marks set by different pages end up in one group.
      for (const 一页 of 几页) Object.assign(字段, 合上({ ...现在, ...字段 }, 一页));
      写好的 = { ...现在, ...字段 } as Partial<用户档案>;
      return 字段;
    },
    问,
  );
  await Promise.all([写档案, 写经期()]);
  // 后来又说回来的，还留着。
  const 还说的 = 两种说法(写好的);
  const 收回 = 几页.flatMap((一页) => 一页.收回).filter((话) => !还说的.includes(话));
  const 要记 = 记住 ? 该记住的(写好的) : 几页.some((一页) => 一页.记住) ? 过敏说法(写好的) : [];
  await 跟上记忆书(要记, 收回, 答过, 问);
  if (记住) await 改档案(用户id, (现在) => 带上记号(现在, { info: true }), 问);
}

/** 首次引导里答过的每一页，按次序存到档案里。 */
export const 答案箱 = new 发件箱<排着的回答>({
  键: 每用户存储键.待存回答,
  模式: 排着的回答模式,
  哪一队: () => '档案',
  /** 存一页的工夫又答了几页：一起存，慢的网络上走到最后的人才不用等上好几遍。 */
  async 送出(回答, 谁): Promise<排着的回答[]> {
    const 排着的: 排着的回答[] = 答案箱.排着的(谁.用户id);
    // The batch is the whole queue when this answer heads it; the returned list holds the pages
    // that were written.
    const 几页 = 排着的[0]?.编号 === 回答.编号 ? 排着的 : [回答];
    try {
      await 存下(几页, 谁);
      return 几页;
    } catch (错误) {
      // 服务不收的只是其中一页：一页一页来，才知道是哪一页。
      if (几页.length === 1 || !(错误 instanceof 接口请求错误)) throw 错误;
    }
    await 存下([回答], 谁);
    return [回答];
  },
});

/** 关系到身体的几页，和认得出它的那个成员：说明书照着它们写。 */
const 身体的几页 = [
  ['性别昵称', 'gender'],
  ['出生年份', 'birthday'],
  ['身高体重', 'height'],
  ['生理期', 'menstrual'],
  ['基本信息', 'allergies'],
] as const;
export type 身体的一页 = (typeof 身体的几页)[number][0];
/**
 * Looks at which keys are present, not at their values, and takes the first match in table order.
 * A page with only baumannType matches none, so it is not put forward for answering again.
 */
const 哪一页 = ({ 字段, 并入 }: 一页回答): 身体的一页 | undefined =>
  身体的几页.find(([, 成员]) => 成员 in { ...字段, ...并入 })?.[0];

const 没收键 = (用户id: string) => 用户键(每用户存储键.没收下的回答, 用户id);
const 没收下的 = (用户id: string) => 读取存储列表(没收键(用户id), 排着的回答模式).filter(哪一页);
const 记没收的 = (用户id: string, 几页: 排着的回答[]) =>
  写入存储(没收键(用户id), 几页.length > 0 ? JSON.stringify(几页) : null);

/** 账号上没有它说的，才算没存下：只是记忆书没跟上的，不用重答。 */
const 账号上有 = (档案: 用户档案 | null, 一页: 一页回答) =>
  档案 !== null && JSON.stringify(用户档案模式.parse({ ...档案, ...合上(档案, 一页) })) === JSON.stringify(档案);

/** 服务没收下、人还没重答的那一页：在那以前不写说明书。 */
export const 要重答的 = (用户id: string): 身体的一页 | undefined => 没收下的(用户id).map(哪一页)[0];

/** 重答的人看到的是他填过的，不用从头写。 */
export const 带上没收下的 = (用户id: string, 档案: 用户档案 | null): 用户档案 | null =>
  没收下的(用户id).reduce<用户档案 | null>((现在, 一页) => 补上(用户id, 现在, 一页), 档案);

let 说过没存上 = false;
/** 存着的时候人早就往下走了：没存成，就在他所在的地方说。从不抛出。 */
export const 送出回答 = 创建独跑任务(async (用户id) => {
  const { 不收的 } = await 答案箱.送出排着的(用户id);
  const 还有 = 答案箱.排着的(用户id).length > 0;
  const [没收] = 不收的;
  // 答过的不算了：接着看到的，是服务手里真的有的。
  if (没收 && 获得当前用户id() === 用户id) {
    // If this read fails, refused pages count as not stored and listeners keep the profile they
    // have.
    const 档案 = await 读取用户档案().catch(() => null);
    const 没有的 = 不收的.map(({ 项 }) => 项).filter((项) => 哪一页(项) && !账号上有(档案, 项));
    记没收的(用户id, [...没收下的(用户id), ...没有的]);
    const 换上的 = 档案 && 带上没存的(用户id, 档案);
    告诉((现在) => 换上的 ?? 现在);
  }
  const 话 = 没收
    ? 双语(
        `有一个回答没能存下：${取错误文字(没收.错误, '')}`,
        `One answer could not be saved. ${取错误文字(没收.错误, '')}`,
      )
    : 还有 && !说过没存上
      ? 双语('回答先留在这台设备上，连上了就存。', 'Your answers are kept on this device until they can be saved.')
      : '';
  // Remembering that answers were left over limits the offline notice to once until the queue is
  // empty again.
  说过没存上 = 还有;
  if (话 && 获得当前用户id() === 用户id) 提示没留住(话);
  return 还有;
});

async function 排上(用户id: string, 一页: 一页回答, 收回: string[], 看着的: 一组值 = {}): Promise<void> {
  const 看到的 = Object.fromEntries(Object.keys({ ...一页.字段, ...一页.并入 }).map((名) => [名, 看着的[名]]));
  const 回答 = { ...一页, 编号: 新编号(), 收回, 时间: Date.now(), 看到的 };
  // When the device cannot store the item, the caller waits for the direct send instead, and its
  // failure reaches the caller.
  if (答案箱.试着记下(用户id, 回答)) void 送出回答(用户id);
  else await 答案箱.做(用户id, 回答);
}

/** 答完一页：记在设备上就往下走，存在后面做。记不下来，才等它存好。`档案` 说了是谁的，就只写给他。 */
export async function 记下回答(档案: Partial<用户档案> | null, 这一页: 一页回答): Promise<void> {
  const 用户id = 档案?._id ?? 获得当前用户id();
  if (!用户id || 用户id !== 获得当前用户id()) throw new Error('请先登录');
  const 新的 = 补上(用户id, 档案, 这一页);
  // The profile last known here supplies the seen values the caller left out, but only for the
  // same user.
  const 看着的 = { ...(知道的?._id === 用户id && 知道的), ...档案 };
  const 还说的 = 两种说法(新的);
  const 没收的 = 没收下的(用户id);
  const 重答的 = 没收的.filter((一页) => 哪一页(一页) === 哪一页(这一页));
  const 说过的 = [...两种说法(档案), ...重答的.flatMap((一页) => 一页.收回)];
  const 收回 = 说过的.filter((话) => !还说的.includes(话));
  const 别的页 = 没收的.filter((一页) => !重答的.includes(一页));
  记没收的(用户id, 别的页);
  知道的 = 补上(用户id, 看着的, 这一页);
  await 排上(用户id, 这一页, 收回, 看着的);
  // Published last, so an answer that could be neither queued nor sent is not shown as given.
  告诉((现在) => 补上(用户id, 现在, 这一页));
}

/** 接下来的事要服务手里真的有这些回答：都存好了才答，没存好就抛出。 */
export async function 存好回答(用户id: string): Promise<void> {
  if (答案箱.排着的(用户id).length > 0 && (await 送出回答(用户id)))
    throw new 网络请求错误(
      双语('回答还没有存好，请再试一次。', 'Your answers are not saved yet. Please try again.'),
      超时码,
    );
}

/** 过敏在“我的”里改了，档案已经存好：记忆书在后面跟上，没送到的下次接着。 */
export function 记忆书跟上过敏(原来的: 用户档案, allergies: string): Promise<void> {
  const 还说的 = 说法们(过敏说法({ allergies }));
  const 收回 = 说法们(过敏说法(原来的)).filter((话) => !还说的.includes(话));
  return 排上(原来的._id, { 记住: '过敏' }, 收回);
}
