import { isDeepStrictEqual } from 'node:util';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { 设置 } from '../dev/remote/settings';
import { 准备替身 } from '../dev/remote/test-remote';
import { 计算用户业务日期 } from '../web/toolkit/contracts/business-date';
import type { 标准接口响应 } from '../web/toolkit/contracts/envelope';
import { 超时码 } from '../web/toolkit/request/failure-texts';
import { 登记认得重复 } from '../web/toolkit/request/safe-repeats';
import { 世界, 重来 } from './fake-service';

/** 拿着一个人的令牌直接问替身，不经过页面。 */
// biome-ignore lint/suspicious/noExplicitAny: 各条路径的回答样子不同，由看的人来挑。
export type 问替身 = (路径: string, 正文: object) => Promise<any>;

export type 一件事 = {
  /** 用页面的数据模块去做；要先备好什么，就直接问替身。 */
  做: (问: 问替身) => Promise<unknown>;
  /** 同时在另一台设备上做的：两件都要留下。 */
  别处: (问: 问替身) => Promise<unknown>;
  /** 服务手里剩下什么：只挑和这两件有关的。 */
  看: (问: 问替身) => Promise<unknown>;
  /** 做完又改了主意：反着做，或者改成别的。不写就只有 `别处` 改过。 */
  再改?: (问: 问替身) => Promise<unknown>;
  /** 没等到回答页面就没了，再打开时接着做的；一个请求就做完的不用写。 */
  重开?: (问: 问替身) => Promise<unknown>;
  /** 哪个接口或服务函数的头一次写入出事；不写就是文档库。 */
  写到?: string;
  种子?: string;
  /** 等满了时限，去看也还没有：迟到的那次可以说没成。 */
  迟到算没成?: true;
};

/** 只照约定的服务上也要过的。 */
const 常有的 = ['丢了回答', '九秒才答'] as const;
const 坏法们 = [
  ...常有的,
  '半分钟后才送到',
  '别处先写了',
  '改过以后旧的才送到',
  '没等到回答就刷新',
  '浏览器自己送了两遍',
] as const;
type 坏法 = '好日子' | (typeof 坏法们)[number] | '换了人';

const 断了 = { status: 'unexpected', data: 'TypeError: 断了' } as const;

/**
 * 一件事在每种坏日子里各做一遍：服务手里剩下的和好日子一样，做的人听到的也是“成了”。
 * 半路换了人，要么做完，要么一点没做，也碰不到下一个人。用它的文件照旧 `vi.mock` 请求客户端。
 * 只照约定的服务上，丢了回答和慢的日子也这样过一遍。
 */
export function 走遍坏日子(各件: Record<string, 一件事>): void {
  const { 来源 } = 准备替身();

  async function 送(路径: string, 正文: object, token: string | null): Promise<标准接口响应> {
    const 是表单 = 正文 instanceof FormData;
    // For a form, fetch has to set the Content-Type itself, because the header carries the
    // boundary between the parts.
    const headers = { ...(!是表单 && { 'Content-Type': 'application/json' }), authorization: `Bearer ${token}` };
    const body = 是表单 ? 正文 : JSON.stringify(正文);
    const 回应 = await fetch(来源() + 路径, { method: 'POST', headers, body });
    return (await 回应.json()) as 标准接口响应;
  }

  // 服务的钟在这一天的下午：不论几点跑，样例账号都吃过了早饭和午饭。
  beforeAll(async () => {
    await 送('/api/dev/clock', { at: `${计算用户业务日期(Date.now(), 'Asia/Shanghai')}T15:00:00+08:00` }, null);
    下一个 = await 来一个人('english');
  });

  let 下一个: Awaited<ReturnType<typeof 来一个人>>;
  let 上一个 = 'english';
  // 留下的东西编号都一样，下一件用别的样例账号，就撞上了。
  afterEach(() => 来一个人(上一个));

  /** 每次都从样例账号原来的样子开始。 */
  async function 来一个人(seed: string) {
    const { token } = (await 送('/api/dev/seeds', { seed }, null)).data as { token: string };
    // Only data is passed on, so a caller of 问 does not see the status: a refusal arrives as its
    // text.
    const 问: 问替身 = async (路径, 正文) => (await 送(`/api/project/vorbel/${路径}`, 正文, token)).data;
    return { token, 问 };
  }

  async function 过一天(一件: 一件事, 坏法: 坏法, 改主意 = false) {
    const { 做, 别处, 看, 再改, 重开, 写到 = 'database', 种子 = 'mid-plan' } = 一件;
    重来();
    上一个 = 种子;
    登记认得重复(!设置.只照约定);
    世界.在手机上 = false;
    const 我 = await 来一个人(种子);
    const 下一个人的 = await 看(下一个.问);
    世界.token = 我.token;
    let 出事的: string | undefined;
    let 丢过了 = false;
    let 迟到的: (() => Promise<unknown>) | undefined;
    let 别处做过 = false;
    /** 页面没了的那一刻，设备上存着的。 */
    let 留在设备上: object | undefined;
    世界.其余路径 = async (体, _用户id, { 路径, token }) => {
      const 办 = () => 送(路径, 体, token);
      const 原文 = JSON.stringify(体);
      const 是它 = 路径.replace(/\?.*/, '').endsWith(`/${写到}`) || 体.name === 写到;
      // 出事的 stays undefined until the first matching write, so one request per replay is picked;
      // reads through the document store never count.
      const 头一次写 = 出事的 === undefined && 是它 && 体.operation !== 'get';
      if (头一次写) 出事的 = 原文;
      if (头一次写 && 坏法 === '别处先写了') {
        别处做过 = true;
        await 别处(我.问);
      }
      if (头一次写 && 坏法 === '半分钟后才送到') {
        迟到的 = 办;
        return { status: 'unexpected', data: 超时码 };
      }
      if (头一次写 && 坏法 === '改过以后旧的才送到') {
        迟到的 = 办;
        return 断了;
      }
      if (头一次写 && 坏法 === '浏览器自己送了两遍') await 办();
      // Once the page is gone, its later requests fail too, until the stored copy is put back and
      // this is cleared. Even an empty copy is an object and so counts as true.
      if (留在设备上) return 断了;
      const 响应 = await 办();
      if (头一次写 && 坏法 === '九秒才答') await vi.advanceTimersByTimeAsync(9000);
      // 上一天在后台问的，这时才到：不算半路。
      if (坏法 === '换了人' && token === 我.token) 世界.token = 下一个.token;
      if (头一次写 && 坏法 === '没等到回答就刷新') {
        留在设备上 = { ...localStorage };
        return 断了;
      }
      // The service has already done the work here; only the answer is lost. A resend has the same
      // text as 出事的, but 丢过了 lets its answer through.
      if (坏法 !== '丢了回答' || 原文 !== 出事的 || 丢过了) return 响应;
      丢过了 = true;
      return 断了;
    };
    if (坏法 === '九秒才答')
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'], shouldAdvanceTime: true });
    const 听到的 = await 做(我.问).then(
      () => '成了',
      (错误: unknown) => String(错误),
    );
    vi.useRealTimers();
    if (留在设备上) {
      // Anything stored after the page was gone has to vanish, or 重开 would start from a state no
      // reload could see.
      for (const 键 of Object.keys(localStorage)) localStorage.removeItem(键);
      Object.assign(localStorage, 留在设备上);
      留在设备上 = undefined;
      await 重开?.(我.问);
    }
    if (改主意) await 再改?.(我.问);
    // Both deeds must happen once in each replay; under 别处先写了 this one already ran in the middle.
    if (!别处做过) await 别处(我.问);
    // The held-back write goes last, after the change of mind and the other device, when it could
    // do the most damage.
    await 迟到的?.();
    expect(await 看(下一个.问)).toEqual(下一个人的);
    return { 听到的, 剩下: await 看(我.问) };
  }

  for (const [名字, 一件] of Object.entries(各件)) {
    test.each([
      ['认得重复的服务', '', 坏法们],
      ['只照约定的服务', 'refuse', 常有的],
    ] as const)(`${名字}：%s`, async (_哪种, 只照约定, 这几种) => {
      设置.只照约定 = 只照约定;
      const 好日子 = await 过一天(一件, '好日子');
      expect(好日子.听到的).toBe('成了');
      const 没做 = await 过一天({ ...一件, 做: async () => undefined }, '好日子');
      // Guards the comparison itself: if 看 could not tell done from not done, every check below
      // would pass for nothing.
      expect(没做.剩下).not.toEqual(好日子.剩下);
      const 改了主意 = 一件.再改 && !只照约定 ? await 过一天(一件, '好日子', true) : 好日子;
      for (const 坏法 of 这几种) {
        const 改过 = 坏法 === '改过以后旧的才送到';
        const { 听到的, 剩下 } = await 过一天(一件, 坏法, 改过);
        const 不用说 = 坏法 === '没等到回答就刷新';
        const 说了实话 = 听到的 === '成了' || 不用说 || (坏法 === '半分钟后才送到' && 一件.迟到算没成 === true);
        // 说了没成，那就也可以真的没成：例如迟到的那次用的照片已经删了。
        const 算没做 = 听到的 !== '成了' && !不用说 && isDeepStrictEqual(剩下, 没做.剩下);
        // A late write reported as failed may leave the state of 没做. If it did leave something
        // else, that must equal the good day, or the changed-mind run where 再改 took part.
        const 该剩下 = 算没做 ? 没做.剩下 : (改过 ? 改了主意 : 好日子).剩下;
        // 坏法 and 听到的 stand on both sides only so that a failing diff shows them.
        expect({ 坏法, 听到的, 说了实话, 剩下 }).toEqual({ 坏法, 听到的, 说了实话: true, 剩下: 该剩下 });
      }
      // When the person changes midway, both done and not done are fine, but nothing in between.
      if (!只照约定) expect([好日子.剩下, 没做.剩下]).toContainEqual((await 过一天(一件, '换了人')).剩下);
    });
  }
}
