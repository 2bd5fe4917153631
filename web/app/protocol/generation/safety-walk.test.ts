/*
 * Plays random but repeatable walks of one person with two devices against an in-memory service,
 * and checks that a plan rests on what she last said. 走一趟 draws steps from a seeded generator; the
 * steps drive the real rule functions, while 服务 holds what the service knows and 各台 what each
 * device was told. 说了 numbers the statements, and 存 carries them to the other device when a save
 * gets through. After each step 看计划 checks the paused tasks, and at the end the walk must still be
 * able to reach a plan.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import type { 安全回答 } from '../../../toolkit/contracts/api/guide';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 改写用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { type 当前用户, 设置当前用户 } from '../../shell/session/current-user';
import { 重置会话数据 } from '../../shell/session/signals';
import { 清掉存储 } from '../../shell/storage-keys';
import { 读取最近说明书 } from '../guide/lookups';
import type { 说明书概要 } from '../guide-records';
import { 看停用 } from '../plan/paused';
import { 更新计划状态 } from '../plan/state';
import { 计划已换新 } from './adoption';
import { 作数的安全, 存生成设置, 排计划之前, 摆出安全题, type 答过的安全, 读取此刻的档案 } from './safety-rule';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/overlay/toast', () => ({ 成功提示: () => undefined, 警告提示: () => undefined }));

const 小时 = 3_600_000;
const 题们 = ['pregnancy', 'acneMedication', 'activeCondition', 'recentProcedure', 'severeLesion'] as const;

/** 同一个种子总是走同一趟。 */
function 造随机(种子: number) {
  let 状 = 种子 * 2_654_435_761;
  const 随机 = () => {
    状 = (状 + 0x6d2b79f5) | 0;
    let 值 = Math.imul(状 ^ (状 >>> 15), 1 | 状);
    值 = (值 + Math.imul(值 ^ (值 >>> 7), 61 | 值)) ^ 值;
    // The unsigned shift and the division give a number from 0 up to but not including 1, so 挑
    // cannot index past the end of its list.
    return ((值 ^ (值 >>> 14)) >>> 0) / 2 ** 32;
  };
  return {
    会: (机会: number) => 随机() < 机会,
    挑: <T>(几个: readonly T[]) => 几个[Math.floor(随机() * 几个.length)] as T,
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  重来();
  登录('甲');
  设置当前用户({ id: '甲' } as 当前用户);
});
afterEach(() => vi.useRealTimers());

/** 路上的等待不用真的等。 */
async function 拨着钟等<T>(事: Promise<T>): Promise<T> {
  let 完了 = false;
  const 听 = () => {
    完了 = true;
  };
  // Both outcomes end the loop; a rejection still reaches the caller, because 事 itself is
  // returned.
  事.then(听, 听);
  for (let 几回 = 1; !完了; 几回 += 1) {
    // Awaiting null lets pending promises run without moving the clock. Only every 200th turn
    // jumps to the next fake timer, for code that is really waiting on one.
    if (几回 % 200 === 0) await vi.advanceTimersToNextTimerAsync();
    else await null;
  }
  return 事;
}

/**
 * 一个人拿着两台设备随便走：点、退、重开、没存上、存到一半重开、丢了回答、读不到档案、退出再登录、改了性别、过了一天；
 * 每台上流程开着两个标签页。
 * 这里的服务不看说明书旧没旧：计划照的是不是她最后说的，全靠页面。
 */
async function 走一趟(种子: number): Promise<string[]> {
  const { 会, 挑 } = 造随机(种子);
  const 经过: string[] = [];
  // 服务的钟：设备的常常准，也有差几小时的（人到了别处，自己拨的），差几天的。
  const 钟差 = 挑([0, 0, -3, 3, -8, 8, -36, 36]) * 小时;
  // 钟差 is added to the device time: at 3 hours, a device showing 12:00 faces a service at 15:00.
  const 服务此刻 = () => Date.now() + 钟差;
  const 服务: {
    安全?: (答过的安全 & { confirmedAt?: number }) | undefined;
    说明书?: { id: string; 照的: 答过的安全; createdAt: number; 写在第几句后: number } | undefined;
    写过: number;
    存在第几句后: number;
    计划?: { mode: 'basic' | 'full'; createdAt: number; acceptedAt: number; 写在第几句后: number };
  } = { 写过: 0, 存在第几句后: 0 };
  const 多半没有 = 会(0.7);
  let 男 = 会(0.4);
  let 性别改过 = false;
  const 有是 = (答案: 答过的安全) => 题们.some((题) => 答案[题] && !(男 && 题 === 'pregnancy'));
  const 写成字 = (答案: 答过的安全 | undefined) =>
    题们.map((题) => (男 && 题 === 'pregnancy' ? '不问' : (答案?.[题] ?? '没答'))).join(' ');
  /** 每台设备，它的存储，和它知道得到的、最后站在她眼前的回答；流程里拿在手上的档案，两个标签页各一份。 */
  const 各台 = [0, 1].map(() => ({
    存储: Object.create(Object.getPrototypeOf(localStorage)) as Storage,
    她说的: {} as 答过的安全,
    何时: 0,
    /** 这台知道的那个“是”，是从哪天起的。 */
    是从: '',
    各页: new Map<number, 用户档案 | null>(),
    上回读到的档案: null as 用户档案 | null,
  }));
  let 这台 = 各台[0] as (typeof 各台)[number];
  globalThis.localStorage = 这台.存储;
  vi.setSystemTime('2026-12-26T15:00:00+08:00');
  重置会话数据();
  let 第几句 = 0;
  let 末次说是 = 0;
  const 说了 = (答案: 答过的安全) => {
    第几句 += 1;
    // 是从 moves only when a “yes” appears where this device had none; a further “yes” keeps the
    // earlier day.
    if (有是(答案) && !有是(这台.她说的)) 这台.是从 = 取用户业务日期();
    if (有是(答案)) 末次说是 = 第几句;
    Object.assign(这台, { 她说的: { ...答案 }, 何时: 第几句 });
  };
  // 多半是用了一阵的人：前天都答了“否”，排了一份平常的。
  if (会(0.7)) {
    const 前天 = Date.now() - 48 * 小时;
    const 都否 = Object.fromEntries(题们.map((题) => [题, false]));
    服务.安全 = { ...都否, confirmedAt: 前天 + 钟差 };
    服务.计划 = { mode: 'full', createdAt: 前天 + 钟差 + 1000, acceptedAt: 前天, 写在第几句后: 0 };
    for (const 一台 of 各台) 一台.她说的 = 都否;
  }
  let 计划们 = 0;
  let 保存会 = '成' as '成' | '拒绝' | '丢了';
  let 读不到 = false;
  const 存 = (安全: 安全回答) => {
    vi.setSystemTime(Date.now() + 2000);
    服务.安全 = { ...安全, ...{ confirmedAt: 服务此刻() } };
    服务.存在第几句后 = 第几句;
    const { 她说的, 何时 } = 这台;
    // A device that heard something later keeps it. Otherwise the statement arrives together with
    // the day its “yes” began, unless that device already knew a “yes”.
    for (const 别的 of 各台)
      if (别的.何时 < 何时) Object.assign(别的, { 她说的, 何时, 是从: 有是(别的.她说的) ? 别的.是从 : 这台.是从 });
  };
  const 写说明书 = () => {
    vi.setSystemTime(Date.now() + 1000);
    服务.写过 += 1;
    // 照的 is a copy of the answers at this moment, so later saves leave it unchanged and 排计划 can
    // compare it with what she says by then.
    服务.说明书 = { id: `第${服务.写过}份`, 照的: { ...服务.安全 }, createdAt: 服务此刻(), 写在第几句后: 第几句 };
  };
  const 档案 = () => ({
    _id: '甲',
    gender: 男 ? 'male' : 'female',
    onboardingStages: 服务.安全 ? { safetyScreen: 服务.安全 } : {},
  });
  世界.路径表.set('database', ({ operation, collection, data }) => {
    if (读不到) return { status: 'unexpected', data: 'TypeError: Failed to fetch' };
    if (collection === 'user_weekly_reports') {
      const 写过的 = [服务.计划, 服务.说明书].filter((一份) => 一份 !== undefined);
      // 有的服务写的，说明书页读不懂，计划却照样过着。
      const 各份 = 写过的.map(({ createdAt }) => ({ ...(种子 % 4 && 老样子的说明书), createdAt }));
      return 成功({ data: 各份.map((prescription, 序) => ({ _id: String(序), prescription })) });
    }
    if (operation === 'get') return 成功({ data: [档案() as unknown as JSON对象] });
    const { gender, onboardingStages } = data as ReturnType<typeof 档案>;
    男 = gender === 'male';
    if (onboardingStages) 服务.安全 = onboardingStages.safetyScreen;
    return 成功({ updated: 1 });
  });
  世界.路径表.set('call-function', ({ data }) => {
    // A refusal returns before 存, so nothing changes. A lost reply comes after it: the service has
    // the answers while the app sees a failure.
    if (保存会 === '拒绝') return 拒绝('写不下');
    存((data as unknown as { safetyScreen: 安全回答 }).safetyScreen);
    return 保存会 === '丢了'
      ? { status: 'unexpected', data: 'TypeError: Failed to fetch' }
      : 成功({ result: { success: true } });
  });

  const 全关了 = () => 这台.各页.clear();

  /** 答 true 是按了下一步。 */
  function 看安全题(档案: 用户档案 | null): boolean {
    const 题 = 摆出安全题('甲', 档案);
    经过.push(`题：${写成字(题.答案)}${题.可沿用 ? '，可沿用' : ''}`);
    if (题.可沿用) expect(写成字(题.答案), '沿用的不是最后说的').toBe(写成字(这台.她说的));
    if (!题.可沿用 || 会(0.4)) {
      const 都好了 = 会(0.3);
      for (const 哪题 of 题们.filter((题) => 档案?.gender !== 'male' || 题 !== 'pregnancy')) {
        // Unanswered questions are not skipped. An answered one is passed over about 70% of the
        // time, unless 都好了 is set, which also turns each new answer into “no”.
        if (题.答案[哪题] !== undefined && 会(0.7) && !都好了) continue;
        if (会(0.1)) return false;
        题.答案[哪题] = !都好了 && 会(多半没有 ? 0.1 : 0.4);
        题.点了();
        说了(题.答案);
        经过.push(`点：${写成字(这台.她说的)}`);
      }
    }
    if (!题.答全了() || 会(0.2)) return false;
    题.确认();
    说了(题.答案);
    经过.push('下一步');
    return true;
  }

  async function 生成(档案: 用户档案 | null): Promise<void> {
    for (let 次 = 0; 次 < 3; 次 += 1) {
      const 安全: 安全回答 | null = 作数的安全('甲', 档案);
      if (!安全) {
        if (!看安全题(档案)) return;
        continue;
      }
      const 存上了 = await 存生成设置([], 安全).then(
        () => true,
        () => false,
      );
      经过.push(存上了 ? '存上了' : `没存上（${保存会}）`);
      // After a failed save half of the walks stop here, and half of those also close the tabs;
      // the rest retry with a newly drawn service mood.
      if (!存上了 && 会(0.5)) return 会(0.5) ? 全关了() : undefined;
      if (!存上了) {
        保存会 = 挑(['成', '成', '拒绝', '丢了']);
        continue;
      }
      // 不同意 AI、没写成：从前的说明书还在。
      if (会(0.2)) return;
      写说明书();
      经过.push(`写了${服务.说明书?.id}`);
      return;
    }
  }

  async function 走进流程(): Promise<void> {
    const 哪页 = 会(0.3) ? 1 : 0;
    await 读取最近说明书();
    // An open tab keeps the profile it first read, so it may be working from answers the other tab
    // has since replaced.
    const 档案 = 这台.各页.get(哪页) ?? (await 读取此刻的档案());
    这台.各页.set(哪页, 档案);
    if (!作数的安全('甲', 档案) || 会(0.5)) {
      if (!看安全题(档案)) return;
      // 按了下一步就先存一回：存没存上，都接着走。
      const 安全 = 作数的安全('甲', 档案);
      if (安全) await 存生成设置([], 安全).catch(() => undefined);
      if (会(0.3)) return;
    }
    await 生成(档案);
  }

  async function 排计划(): Promise<void> {
    const { 说明书 } = 服务;
    if (!说明书) return;
    await 读取最近说明书();
    for (let 次 = 0; 次 < 2; 次 += 1) {
      // “back” uses up one of two tries; “regenerate” goes on with a freshly read profile and
      // makes no plan in this step.
      const 能 = await 排计划之前('甲', 说明书.createdAt, async (档案) => 看安全题(档案));
      经过.push(`排${说明书.id}：${能}`);
      if (能 === 'regenerate') return 生成(await 读取此刻的档案());
      if (能 === 'back') continue;
      expect(写成字(说明书.照的), '计划照的不是最后说的').toBe(写成字(这台.她说的));
      计划们 += 1;
      const [mode, acceptedAt] = [有是(说明书.照的) ? ('basic' as const) : ('full' as const), Date.now()];
      服务.计划 = { ...说明书, mode, acceptedAt };
      服务.说明书 = undefined;
      全关了();
      return 计划已换新('甲');
    }
  }

  const 重开 = async () => 全关了();
  const 退出再登录 = async () => {
    全关了();
    // 她说的 is not reset here, so the walk expects unsaved answers to outlive a logout.
    清掉存储('退出');
  };
  const 换一台 = async () => {
    全关了();
    // 别的设备后来改的，这一台不知道说明书旧了：服务会说。
    if (写成字(服务.说明书?.照的) !== 写成字(服务.安全)) 服务.说明书 = undefined;
    这台 = 各台.find((别的) => 别的 !== 这台) as typeof 这台;
    globalThis.localStorage = 这台.存储;
    // Memory belongs to the old device, so it is cleared along with the switch of storage.
    重置会话数据();
    经过.push(`换到${各台.indexOf(这台)}号`);
  };
  /** 按错了改对，只有一回。 */
  const 改性别 = async () => {
    if (性别改过) return;
    await 改写用户档案('甲', () => ({ gender: 男 ? 'female' : 'male' }));
    // Set only after the write succeeds; a failed one throws first and may be tried again in a
    // later step.
    性别改过 = true;
    for (const { 各页 } of 各台) 各页.clear();
    经过.push(男 ? '改成男' : '改成女');
  };
  const 服务重排 = async () => {
    if (服务.计划) 服务.计划.acceptedAt = Date.now();
    经过.push('服务重排了计划');
  };
  /** 正过着的计划里，平常的那一步先停着没有。 */
  function 看计划(): void {
    const { 计划 } = 服务;
    if (!计划) return;
    const 说明书 = { ...计划, taskMeta: { 一步: { slot: '晚', role: '功效' } } } as unknown as 说明书概要;
    更新计划状态({ 用户id: '甲', 档案: 这台.上回读到的档案, 说明书 });
    const 停着 = (哪天: string) => 看停用(哪天)({ id: '一步' } as 协议任务项) !== null;
    const 今天 = 取用户业务日期();
    // 计划比档案先到；头一回看计划的设备，等着档案。
    const 没说过是 = 末次说是 <= 计划.写在第几句后;
    if (没说过是 && 这台.上回读到的档案) expect(停着(今天), '没说过“是”，档案还没读到，却停了').toBe(false);
    这台.上回读到的档案 = 档案() as 用户档案;
    // The plan was first shown with the older profile, or none; now the fresh one arrives and the
    // checks below must hold.
    更新计划状态({ 档案: 这台.上回读到的档案 });
    // 别处后来又把“否”存了一遍：是不是她改了口，这台分不清。
    const 分得清 = 有是(服务.安全 ?? {}) || 这台.何时 > 服务.存在第几句后;
    // A full plan has to pause the step after a “yes”; a basic plan was already written for it and
    // must not.
    if (有是(这台.她说的) && 分得清) expect(停着(今天), '说了“是”，没有停').toBe(计划.mode === 'full');
    else if (没说过是) expect(停着(今天), '没说过“是”，却停了').toBe(false);
    const 昨天 = 业务日期偏移(今天, -1);
    if (!钟差 && 昨天 < 这台.是从) expect(停着(昨天), '说“是”以前的日子也停了').toBe(false);
  }

  const 过一阵 = async () => void vi.setSystemTime(Date.now() + 挑([0.1, 2, 20, 30]) * 小时);
  try {
    for (let 步 = 0; 步 < 25; 步 += 1) {
      vi.setSystemTime(Date.now() + 1000);
      保存会 = 挑(['成', '成', '成', '拒绝', '丢了']);
      读不到 = 会(0.1);
      // Repeats are weights: with twelve entries, entering the flow and planning have 3 in 12
      // each, the others 1 in 12.
      const 做 = 挑([
        走进流程,
        走进流程,
        走进流程,
        排计划,
        排计划,
        排计划,
        重开,
        退出再登录,
        换一台,
        改性别,
        过一阵,
        服务重排,
      ]);
      await 拨着钟等(做()).catch((错误: unknown) => {
        // Failures caused by the simulated service are part of the walk; only a broken expectation
        // ends it.
        if (错误 instanceof Error && 错误.name === 'AssertionError') throw 错误;
        经过.push('出了点问题');
      });
      看计划();
    }
    // 总走得到头：好日子里照着问的答，三回之内排得成。
    [保存会, 读不到] = ['成', false];
    const 已有 = 计划们;
    for (let 次 = 0; 次 < 40 && 计划们 === 已有; 次 += 1) await 拨着钟等(服务.说明书 ? 排计划() : 走进流程());
    expect(计划们, '一直排不成').toBeGreaterThan(已有);
  } catch (错误) {
    throw new Error(`种子 ${种子}：${(错误 as Error).message}\n${经过.join('\n')}`);
  }
  return 经过;
}

/** 改了规则，先用 `WALKS=5000` 走一遍，再用 `SEED=` 换一批种子。 */
const [几趟, 从] = [Number(process.env.WALKS ?? 300), Number(process.env.SEED ?? 1)];
test(`随便怎么走（${几趟} 趟），计划照的都是她最后说的`, async () => {
  // WALKS=5000 with SEED=301 runs seeds 301 to 5300, one after another.
  for (let 种子 = 从; 种子 < 从 + 几趟; 种子 += 1) await 走一趟(种子);
}, 900_000);
