/*
 * Moves pet data between the local state and the service. 写宠物 notes a write in the outbox and
 * returns a function that sends it and resolves lost answers; 排队宠物写操作 changes the state first and
 * then runs such requests one at a time. 重读宠物状态 waits for that queue and applies an answer only if
 * no write or other read has overtaken it. All of them share 当前链, and work that finds its chain
 * replaced after a wait stops there.
 */
import * as z from 'zod';
import type { 回答, 契约, 正文 } from '../../../toolkit/contracts/api/contract';
import {
  买装饰契约,
  删水契约,
  喂食契约,
  宠物状态契约,
  换造型契约,
  摆放装饰契约,
  收团币契约,
  type 服务端宠物,
  来看宠物契约,
  补签契约,
  记水契约,
} from '../../../toolkit/contracts/api/pet';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 列出全部造型, 原味造型id } from '../../../toolkit/contracts/looks';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 认定用户, type 调用者 } from '../../../toolkit/request/call';
import { 接口请求错误, 是网络错误码, 超时码 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 新操作编号 } from '../../../toolkit/request/operation-id';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 发件箱 } from '../../shell/data/outbox';
import { 补上日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置, 通知数据已变 } from '../../shell/session/signals';
import { 每用户存储键 } from '../../shell/storage-keys';
import { 刷新喂食视图, 读取今日饮食, 跟上业务日 } from './feeding';
import { type 宠物失败原因, 是宠物失败原因, 显示宠物失败 } from './messages';
import { 取宠物状态, 应用喝水, 应用打卡, 找新的一杯, 更新宠物状态, 认得的水, 转处理名单, 转摆放 } from './state';

/** `会迟到`：等过了时限，送出的那次也许还在路上。 */
type 没成 = { 成功: false; 原因: 宠物失败原因; 会迟到?: boolean };
export type 宠物接口结果<数据> = { 成功: true; 数据: 数据 } | 没成;
export type 写分组 = '喝水' | '已喂' | '团币' | '装饰' | '造型' | '余额' | '打卡';
/** 提醒也看着这几组：写成了要告诉它们。 */
const 提醒看着的: readonly 写分组[] = ['喝水', '已喂', '打卡'];
/** 这一组里没有更晚的写操作在等。 */
type 分组空闲 = (分组: 写分组) => boolean;
type 宠物写操作<数据> = {
  分组: readonly 写分组[];
  /** 先改快照，不等服务。 */
  先改: () => void;
  成功: (数据: 数据, 空闲: 分组空闲) => void;
  失败: (原因: 宠物失败原因, 空闲: 分组空闲) => void;
};

/** 一个人的写和读。换了人就换一条：旧的不再发请求，回答也不再算数。 */
const 新的链 = () => ({
  链尾: Promise.resolve() as Promise<unknown>,
  待写: new Set<{ 分组: readonly 写分组[] }>(),
  换过几次: 0,
  要重读: false,
  重读: null as Promise<boolean> | null,
});
let 当前链 = 新的链();
监听会话重置(() => {
  当前链 = 新的链();
});

/**
 * Turns each outcome into a result instead of a throw. Only 没回音 leaves open whether the service
 * acted, and 写宠物 looks or sends again just for that reason; 会迟到 is set for timeouts alone.
 */
async function 问宠物<约 extends 契约>(我: 调用者, 约: 约, 体: 正文<约>): Promise<宠物接口结果<回答<约>>> {
  try {
    const 结果 = await 我.安静调用(约, 体);
    if (结果.status === 'success') return { 成功: true, 数据: 结果.data };
    if (结果.status === 'fail') return { 成功: false, 原因: 是宠物失败原因(结果.data) ? 结果.data : '未知' };
    if (是网络错误码(结果.data)) return { 成功: false, 原因: '没回音', 会迟到: 结果.data === 超时码 };
  } catch (错误) {
    void 获得网页日志().warn('宠物接口请求异常', 错误);
  }
  return { 成功: false, 原因: '网络' };
}

export const 读取宠物状态 = (): Promise<宠物接口结果<服务端宠物>> => 问宠物(认定用户(), 宠物状态契约, {});

type 看得出<约 extends 契约> = (状态: 服务端宠物, 体: 正文<约>, 那时的水: string[]) => boolean;
/**
 * The cast lets checks for different contracts share one list. Each still gets a fitting 体,
 * because 办成了 compares 路径 before calling it.
 */
const 一种写 = <约 extends 契约>(约: 约, 办成了: 看得出<约>) => ({ 约, 办成了: 办成了 as 看得出<契约> });
/** 每一种写，办成了从现在的状态里看得出来：回答丢了，先看再说。 */
const 写的 = [
  一种写(记水契约, ({ water }, { amountMl }, 那时的水) => 找新的一杯(water, amountMl, 那时的水) !== undefined),
  一种写(删水契约, ({ water }, { id }) => !water.some((杯) => 杯.id === id)),
  一种写(喂食契约, ({ feeds }, 菜) =>
    feeds.some(({ dietRecordId, action }) => dietRecordId === 菜.dietRecordId && action === 菜.action),
  ),
  一种写(收团币契约, ({ coins }, { coinId }) => !coins.pending.some(({ id }) => id === coinId)),
  一种写(买装饰契约, ({ decorations }, { itemId }) => decorations.some(({ id }) => id === itemId)),
  一种写(摆放装饰契约, ({ decorations }, 摆) => 转摆放(decorations)[摆.slotId] === (摆.decorationId ?? undefined)),
  一种写(换造型契约, (状态, { costumeId }) => 状态.costumeId === costumeId),
  一种写(补签契约, ({ checkin }) => checkin.madeupThisWeek),
];

const 项模式 = z.object({
  路径: z.string(),
  体: z.looseObject({ operationId: z.string() }),
  记于: z.number(),
  /** 有它就是送出过，服务可能已经办了；里面是那时已有的几杯水。 */
  那时的水: z.array(z.string()).optional(),
});
type 一件 = z.infer<typeof 项模式>;
const 办成了 = ({ 路径, 体, 那时的水 = [] }: 一件, 状态: 服务端宠物): boolean =>
  写的.some((写) => 写.约.路径 === 路径 && 写.办成了(状态, 体, 那时的水));

/**
 * The absolute value also makes an item look old when the clock has been set back.
 */
const 隔了 = ({ 记于 }: 一件): number => Math.abs(Date.now() - 记于);
/** 也许还在路上，或者另一个标签页正要送。 */
const 也许在办 = 60_000;
/** 隔久了，水照喝的时候记；别的不接着做：别处也许又改过，人也看见没做成。 */
const 太久 = 10 * 60_000;
/**
 * The spread comes last, so a drankAt already in the body wins over the one derived from 记于.
 */
const 要送的 = (项: 一件) =>
  项.路径 === 记水契约.路径 && 隔了(项) > 太久
    ? { drankAt: new Date(补上日期(项.记于)).toISOString(), ...项.体 }
    : 项.体;

/** 点得快的，后一下等着前一下的回答：这时刷新了页面，再打开接着做。 */
export const 小窝箱 = new 发件箱<一件>({
  键: 每用户存储键.小窝里做的,
  模式: 项模式,
  哪一队: ({ 路径 }) => 路径,
  // 再记一次的，留在原来的位置。
  合入: (排着的, 新的) => [...new Map([...排着的, 新的].map((项) => [项.体.operationId, 项])).values()],
  // An item without 那时的水 was never sent, so there is nothing to ask the service about.
  先看: async (项, { 问 }) => 项.那时的水 !== undefined && 办成了(项, await 问(宠物状态契约, {})),
  async 送出(项, { 问 }) {
    if (!服务认得重复() && 隔了(项) < 也许在办) return [];
    const 约: 契约 | undefined = 写的.find((写) => 写.约.路径 === 项.路径)?.约;
    if (!约 || (隔了(项) > 太久 && 约 !== 记水契约)) throw new 接口请求错误('隔得太久了');
    await 问(约, 要送的(项));
    // 正在读的那次也许不知道这一下：送完以后再读，就不会又是它。
    await 当前链.重读;
    return undefined;
  },
});

/** 服务还没给编号的一杯，用记它那一次的。 */
export const 临时前缀 = 'tmp-';

/** 刷新以前记下、还没送出的几杯：人已经喝过了。 */
const 等着送的水 = (): 服务端宠物['water'] =>
  小窝箱.排着的(获得当前用户id() ?? '').flatMap((项) => {
    const { data } = 记水契约.正文.safeParse(项.体);
    // A cup that was sent is left out, since the service's list may already contain it and it
    // would show twice.
    if (项.路径 !== 记水契约.路径 || !data || 项.那时的水 || 隔了(项) > 太久) return [];
    const { amountMl, drankAt = new Date(项.记于).toISOString() } = data;
    return { id: 临时前缀 + 项.体.operationId, amountMl, drankAt };
  });

/** 反悔了的，刷新以后也不做。 */
export function 不再接着做(operationId: string): void {
  const 用户id = 获得当前用户id() ?? '';
  const 它 = 小窝箱.排着的(用户id).filter(({ 体 }) => 体.operationId === operationId);
  小窝箱.划掉(用户id, 它);
}

/** 断在半路的一杯，服务也许正在记：过一会儿再看。 */
const 也许正在记 = 2000;

/**
 * 先记在设备上，轮到了才送。没有回音就去看：服务那里有了就是成了，没有就再送一次。
 * 答的函数可以再叫：人要再试一次，也先看上次的成了没有。
 */
export function 写宠物<约 extends 契约>(约: 约, 体: 正文<约>): () => Promise<宠物接口结果<回答<约>>> {
  type 结果 = 宠物接口结果<回答<约>>;
  // User and chain are fixed when the write is made, so a later retry still belongs to the same
  // session.
  const [我, 链] = [认定用户(), 当前链];
  const 用户id = 获得当前用户id() ?? '';
  // The operation number is made once and travels with each resend, which lets the service
  // recognise a repeat.
  const 项: 一件 = { 路径: 约.路径, 体: { operationId: 新操作编号(), ...(体 as object) }, 记于: Date.now() };
  const 看一眼 = () => 问宠物(我, 宠物状态契约, {});
  const 送 = () => 问宠物(我, 约, 要送的(项) as 正文<约>);
  /** 别的送两次还是一件，水会成了两杯。 */
  const 会成两杯 = () => 约.路径 === 记水契约.路径 && !服务认得重复();
  let 做完 = 小窝箱.接手(用户id, 项);
  let 送过的: 一件 | undefined;

  // Settles a missing answer. If the service recognises repeats, looking is needless and the
  // failure goes back so the caller can resend; otherwise the current state decides, and a failed
  // look gives 看不到, which stops any resend.
  async function 看过(没成: 没成): Promise<结果> {
    // 再送一次，答的就是上一次的结果。
    if (服务认得重复()) return 没成;
    if (会成两杯()) await new Promise((到了) => setTimeout(到了, 也许正在记));
    const 现在 = await 看一眼();
    if (!现在.成功) return { 成功: false, 原因: '看不到' };
    if (!送过的 || !办成了(送过的, 现在.数据)) return 没成;
    // The write's own reply was lost, so the fresh state stands in for it, with the balance lifted
    // to where a write reply carries it.
    return { 成功: true, 数据: { ...现在.数据, balance: 现在.数据.coins.balance } as 回答<约> };
  }

  async function 办(): Promise<结果> {
    let 结果: 结果 = { 成功: false, 原因: '没回音' };
    // Only the first call sends straight away. A retry finds 送过的 set, keeps 没回音 as its starting
    // result, and so checks the earlier attempt before sending again.
    if (!送过的) {
      // 丢过一个回答，不等于网还断着；水要先知道已有哪几杯，才认得出新的。
      const 先看 = 当前网络不可用() || (会成两杯() && !取宠物状态().已载入) ? await 看一眼() : null;
      if (先看?.成功 === false && 先看.原因 === '没回音') return { 成功: false, 原因: '离线' };
      送过的 = { ...项, 那时的水: [...认得的水(), ...(先看?.成功 ? 先看.数据.water : []).map(({ id }) => id)] };
      小窝箱.试着记下(用户id, 送过的);
      结果 = await 送();
    }
    if (结果.成功 || 结果.原因 !== '没回音') return 结果;
    结果 = await 看过(结果);
    // A cup that timed out may still arrive, so without repeat recognition it is not sent a second
    // time.
    if (结果.成功 || 结果.原因 === '看不到' || (结果.会迟到 && 会成两杯())) return 结果;
    结果 = await 送();
    return 结果.成功 ? 结果 : 看过(结果);
  }

  return async () => {
    if (送过的) 做完 = 小窝箱.接手(用户id, 送过的);
    const 结果 = await 办();
    // 退出了登录，就没听到回答：留着，回来了再看。
    做完(链 === 当前链 ? [送过的 ?? 项] : []);
    return 结果;
  };
}

/** 一个答完再发下一个；有没成的，等都答完了向服务问一次实情。 */
export function 排队宠物写操作<数据>(
  请求: () => Promise<宠物接口结果<数据>>,
  操作: 宠物写操作<数据>,
): Promise<boolean> {
  const 链 = 当前链;
  // Runs at once, even while earlier writes are still waiting for their turn.
  操作.先改();
  链.待写.add(操作);
  const 空闲: 分组空闲 = (名) => ![...链.待写].some(({ 分组 }) => 分组.includes(名));
  const 这一步 = 链.链尾.then(async () => {
    if (链 !== 当前链) return false;
    const 结果 = await 请求().catch((错误: unknown): 宠物接口结果<数据> => {
      void 获得网页日志().warn('宠物写操作异常', 错误);
      return { 成功: false, 原因: '网络' };
    });
    if (链 !== 当前链) return false;
    // Removed before the callbacks, so 空闲 answers only for the writes still waiting.
    链.待写.delete(操作);
    // A read started earlier compares this count and learns that its answer may predate the write.
    链.换过几次 += 1;
    链.要重读 ||= !结果.成功;
    try {
      if (结果.成功) 操作.成功(结果.数据, 空闲);
      else {
        操作.失败(结果.原因, 空闲);
        // A retry joins the end of the queue as a new write, 先改 included, and asks for a reread
        // even if it succeeds.
        void 显示宠物失败(结果.原因, () => {
          if (链 !== 当前链) return;
          链.要重读 = true;
          void 排队宠物写操作(请求, 操作);
        });
      }
    } catch (错误) {
      void 获得网页日志().error('宠物写操作收尾失败', 错误);
    }
    if (结果.成功 && 操作.分组.some((组) => 提醒看着的.includes(组))) 通知数据已变();
    // With writes still waiting the flag stays set, and the last of them starts the single reread.
    if (链.待写.size === 0 && 链.要重读) {
      链.要重读 = false;
      重读宠物状态().catch((错误: unknown) => 获得网页日志().warn('宠物写操作失败后重新读取状态失败', 错误));
    }
    return 结果.成功;
  });
  // The tail swallows a rejection, so the next write still gets its turn.
  链.链尾 = 这一步.catch(() => undefined);
  return 这一步;
}

/**
 * Replaces the local picture with the service's, adding cups that are noted but not yet sent. 痘痘调整
 * survives only within the same business day and with no broken days, and an unknown costume falls
 * back to 原味造型id.
 */
function 应用服务端状态({
  businessDate,
  coins,
  checkin,
  feeds,
  water,
  shop,
  decorations,
  costumeId,
}: 服务端宠物): void {
  const { 业务日, 痘痘调整 } = 取宠物状态();
  // Counts as a change too, so a parallel read that answers later will not put an older picture
  // over this one.
  当前链.换过几次 += 1;
  更新宠物状态({
    已载入: true,
    业务日: businessDate,
    代币: coins.balance,
    待收团币: coins.pending.map(({ id, source, amount }) => ({ id, 来源: source, 数量: amount })),
    来看过今天: coins.visitedToday,
    ...应用打卡(checkin),
    处理名单: 转处理名单(feeds),
    ...应用喝水([...water, ...等着送的水()]),
    喝水记录所属日: businessDate,
    今日商店: shop.map(({ id, price, owned }) => ({ id, 价格: price, 已买: owned })),
    已拥有装饰: decorations.map(({ id }) => id),
    已摆放: 转摆放(decorations),
    当前造型: 列出全部造型().some(({ id }) => id === costumeId) ? costumeId : 原味造型id,
    痘痘调整: 业务日 === businessDate && checkin.brokenDays === 0 ? 痘痘调整 : null,
  });
  刷新喂食视图();
  void 跟上业务日();
}

async function 读并应用(链: typeof 当前链): Promise<boolean> {
  await 链.链尾;
  if (链 !== 当前链) return false;
  // If the count was 3 here and is 4 after the answer with nothing waiting, the read is repeated.
  // If writes are still waiting, the answer is dropped, the reread is left to the last of them,
  // and the result is still true.
  const 读之前换过的 = 链.换过几次;
  const 结果 = await 读取宠物状态();
  if (链 !== 当前链 || !结果.成功) return false;
  if (链.待写.size > 0) 链.要重读 = true;
  // 路上又写完了一个，或者另一次先答了：这份回答也许比屏幕上的还旧。
  else if (链.换过几次 !== 读之前换过的) return 读并应用(链);
  else 应用服务端状态(结果.数据);
  return true;
}

/** 同一时间只读一次，也从不盖掉还没写完的改动。`另问`：人按了重试，不只等悬着的那次，哪次先答算哪次。 */
export function 重读宠物状态(另问 = false): Promise<boolean> {
  const 链 = 当前链;
  const 悬着的 = 链.重读;
  if (悬着的 && !另问) return 悬着的;
  const 这次 = 读并应用(链);
  // The first answer wins, except that a false from the older read is ignored and this one
  // decides. With no older read, both entries follow 这次.
  链.重读 = Promise.race([这次, (悬着的 ?? 这次).then((好) => 好 || 这次)]).finally(() => {
    链.重读 = null;
  });
  return 链.重读;
}

/** 菜等宠物的状态，只等这么久；都一起问，屋子的图又挤不进来。 */
const 菜最多等 = 2000;

export async function 宠物同步(用户id: string, 另问 = false): Promise<'成功' | '失败'> {
  const 链 = 当前链;
  // The visit is sent without waiting, so it runs alongside the state read.
  const 来看过 = 问宠物(认定用户(), 来看宠物契约, {});
  const 状态 = 重读宠物状态(另问);
  // Food loads once the state is read or the wait runs out, but not after a failed read or a
  // session reset.
  const 饮食 = 最多等(状态, 菜最多等, true).then(async (读) => {
    if (读 && 链 === 当前链) await 读取今日饮食(用户id);
  });
  if (!(await 状态)) return '失败';
  // 读到的还不知道刚才来看过：地上也许多了一枚团币。
  if (!取宠物状态().来看过今天 && (await 来看过).成功 && !(await 重读宠物状态())) return '失败';
  await 饮食;
  return '成功';
}
