/*
 * Carries out the pet actions by changing the local snapshot first and settling it with the
 * server's answer later. Each write hands 排队宠物写操作 a request, its group names and three callbacks:
 * 先改 makes the early change, 成功 takes over the server's data and 失败 undoes the change. Server
 * lists replace local ones only when 空闲 answers true for the group. Purchases, make-up check-ins
 * and collected coins share one balance, which 余额版本 and 在途花费 guard against outdated figures.
 */
import {
  买装饰契约,
  删水契约,
  喂食契约,
  换造型契约,
  摆放装饰契约,
  收团币契约,
  补签契约,
  记水契约,
} from '../../../toolkit/contracts/api/pet';
import { 业务日期偏移, 计算用户业务日起始时间 } from '../../../toolkit/contracts/business-date';
import { 新操作编号 } from '../../../toolkit/request/operation-id';
import { 取用户业务日期, 补上日期, 账号时区 } from '../../shell/session/business-day';
import { 监听会话重置 } from '../../shell/session/signals';
import { 不再接着做, 临时前缀, 写宠物, type 宠物接口结果, 排队宠物写操作 } from './chain';
import { 刷新喂食视图 } from './feeding';
import { 显示小窝提示 } from './messages';
import {
  type 今日菜项,
  取今日宠物状态,
  取宠物状态,
  type 商店项,
  喝水临时id表,
  type 喝水记录项,
  type 处理名单项,
  宠物业务日,
  带摘要,
  应用喝水,
  应用打卡,
  type 待收团币项,
  找新的一杯,
  时刻标签,
  更新宠物状态,
  转处理名单,
  转摆放,
} from './state';

/** 每个写操作都先改快照，再排队去问服务。 */

/** 服务每报一次余额加一：动画放完时，手里那个数也许已经旧了。 */
let 余额版本 = 0;
/** 已经先扣下、服务还没答的花费。 */
let 在途花费 = 0;

// Raising the version, not zeroing it, makes a 收团币 that is still waiting for its animation fail
// its version check, so the old session's balance is not written into the new one.
监听会话重置(() => {
  余额版本 += 1;
  在途花费 = 0;
});

/** 设备的钟点，但不早于账号的这个业务日：两边的时区可以不同。 */
function 喝水时刻(补记时间: string | null): number {
  const 现在 = Date.now();
  if (!补记时间) return 现在;
  const [时 = 0, 分 = 0] = 补记时间.split(':').map(Number);
  const 那时 = new Date(现在);
  那时.setHours(时, 分, 0, 0);
  // A typed time later than now can only mean yesterday: at 00:30, an entry of 23:50 moves back
  // one day.
  if (那时.getTime() > 现在) 那时.setDate(那时.getDate() - 1);
  // Raises a time from before the business day to its start. With matching time zones and a 03:00
  // start, 02:00 typed at 10:00 becomes 03:00.
  return Math.max(那时.getTime(), 计算用户业务日起始时间(取用户业务日期(现在), 账号时区()));
}

/** 设备的日期调错了，服务也认得是今天的几点。 */
const 服务的时刻 = (时刻: number) => new Date(补上日期(时刻)).toISOString();

const 喝过的 = () => 取宠物状态().今日喝水记录;

type 服务端水 = Parameters<typeof 应用喝水>[0];

/** `没成` 在退回改动之后调用。 */
export function 添加喝水记录(毫升: number, 补记时间: string | null = null, 没成?: () => void): 喝水记录项 {
  const 时刻 = 喝水时刻(补记时间);
  const operationId = 新操作编号();
  // The operation id is kept inside the temporary id so that 删除喝水记录 can cut it out again.
  const 记录 = { id: 临时前缀 + operationId, 时间: 时刻标签(时刻), 时刻, 毫升 };
  void 排队宠物写操作(
    写宠物(记水契约, { operationId, amountMl: 毫升, ...(补记时间 && { drankAt: 服务的时刻(时刻) }) }),
    {
      分组: ['喝水'],
      先改() {
        const { 今日喝水记录, 喝水记录所属日 } = 取今日宠物状态();
        更新宠物状态({ 喝水记录所属日, 上次喝水量: 毫升, ...带摘要([...今日喝水记录, 记录]) });
      },
      成功({ water, id }, 空闲) {
        // This has to run before 应用喝水 replaces the list. Without an id in the answer, the new cup
        // is found as one with the same amount and an unknown id, and after the replacement every
        // id would be known.
        const 新id = id ?? 找新的一杯(water, 毫升);
        if (新id) 喝水临时id表.set(记录.id, 新id);
        if (空闲('喝水')) 更新宠物状态(应用喝水(water));
      },
      失败() {
        更新宠物状态(带摘要(喝过的().filter(({ id }) => id !== 记录.id)));
        没成?.();
      },
    },
  );
  return 记录;
}

export function 删除喝水记录(id: string, 没成?: () => void): void {
  // A caller may still hold the temporary id after the server's list has come in, so the mapped id
  // is tried as well.
  const 记录 = 取今日宠物状态().今日喝水记录.find((杯) => 杯.id === id || 杯.id === 喝水临时id表.get(id));
  if (!记录) return;
  const 是临时的 = 记录.id.startsWith(临时前缀);
  if (是临时的) 不再接着做(记录.id.slice(临时前缀.length));
  let 删: ReturnType<typeof 写宠物<typeof 删水契约>> | undefined;
  const 删掉 = async (): Promise<宠物接口结果<{ water: 服务端水 } | null>> => {
    // Looked up when the request runs, not when the delete is asked for, because the server id of
    // a fresh cup is stored only once its add has been answered.
    const 服务端id = 是临时的 ? 喝水临时id表.get(记录.id) : 记录.id;
    if (服务端id) 删 ??= 写宠物(删水契约, { id: 服务端id });
    // With no server id there is nothing to delete remotely, so this counts as success with null,
    // and 成功 then leaves the list alone.
    return 删?.() ?? { 成功: true, 数据: null };
  };
  void 排队宠物写操作(删掉, {
    分组: ['喝水'],
    先改() {
      const { 今日喝水记录, 喝水记录所属日 } = 取今日宠物状态();
      更新宠物状态({ 喝水记录所属日, ...带摘要(今日喝水记录.filter(({ id }) => id !== 记录.id)) });
    },
    成功(数据, 空闲) {
      if (!数据) return;
      if (空闲('喝水')) 更新宠物状态(应用喝水(数据.water));
    },
    失败() {
      // The cup may already be back through a server list, so it is added only if its id is
      // absent.
      if (!喝过的().some((杯) => 杯.id === 记录.id)) 更新宠物状态(带摘要([...喝过的(), 记录]));
      没成?.();
    },
  });
}

function 换处理名单(处理名单: readonly 处理名单项[]): void {
  更新宠物状态({ 处理名单 });
  刷新喂食视图();
}

export function 处理菜(菜: 今日菜项, 动作: '喂' | '扔'): Promise<boolean> {
  // Feeding is booked on the current business day, throwing away on the day before.
  const 业务日 = 业务日期偏移(宠物业务日(), 动作 === '喂' ? 0 : -1);
  // Reads the snapshot at each call, so an undo keeps entries added meanwhile. Dropping the dish's
  // own entry first also leaves one entry per dish.
  const 别的菜 = () => 取宠物状态().处理名单.filter(({ 饮食记录id }) => 饮食记录id !== 菜.id);
  return 排队宠物写操作(写宠物(喂食契约, { dietRecordId: 菜.id, action: 动作 }), {
    分组: ['已喂'],
    先改: () => 换处理名单([...别的菜(), { 饮食记录id: 菜.id, 业务日, 动作, 热量: 菜.热量 }]),
    成功({ feeds }, 空闲) {
      if (空闲('已喂')) 换处理名单(转处理名单(feeds));
    },
    失败: () => 换处理名单(别的菜()),
  });
}

/** 新的余额等团币飞到了再显示。 */
export async function 收团币(币: 待收团币项, 等: Promise<unknown>): Promise<boolean> {
  const 别的币 = () => 取宠物状态().待收团币.filter(({ id }) => id !== 币.id);
  const 收到: { 余额?: number | undefined; 版本?: number } = {};
  await 排队宠物写操作(写宠物(收团币契约, { coinId: 币.id }), {
    分组: ['团币'],
    先改: () => 更新宠物状态({ 待收团币: 别的币() }),
    成功({ balance }) {
      收到.余额 = balance;
      收到.版本 = ++余额版本;
    },
    失败(原因) {
      // A coin the server does not know stays removed; after other failures it returns to the
      // list.
      if (原因 !== '团币不存在') 更新宠物状态({ 待收团币: [...别的币(), 币] });
    },
  });
  if (收到.余额 === undefined) return false;
  await 等;
  // 飞的时候买了东西：这个余额不知道那一笔，等它的回答。
  if (收到.版本 === 余额版本 && 在途花费 === 0) 更新宠物状态({ 代币: 收到.余额 });
  return true;
}

export function 摆放装饰(位id: string, 装饰id: string | null): Promise<boolean> {
  const 原来 = 取宠物状态().已摆放;
  // Removes both the target slot's content and the decoration's previous slot, so one decoration
  // never stands in two places. With a null 装饰id only the slot is cleared.
  const 其余 = Object.entries(原来).filter(([位, id]) => 位 !== 位id && id !== 装饰id);
  return 排队宠物写操作(写宠物(摆放装饰契约, { slotId: 位id, decorationId: 装饰id }), {
    分组: ['装饰'],
    先改: () => 更新宠物状态({ 已摆放: Object.fromEntries(装饰id ? [...其余, [位id, 装饰id]] : 其余) }),
    成功({ decorations }, 空闲) {
      if (空闲('装饰')) 更新宠物状态({ 已摆放: 转摆放(decorations) });
    },
    失败(_原因, 空闲) {
      // 原来 is the whole earlier layout, so restoring it while other placements are pending would
      // wipe those out too.
      if (空闲('装饰')) 更新宠物状态({ 已摆放: 原来 });
    },
  });
}

/** 先扣下；服务答了，用它的余额，没成就退回。 */
function 先扣(花费: number) {
  在途花费 += 花费;
  更新宠物状态({ 代币: 取宠物状态().代币 - 花费 });
  return {
    结清(余额: number, 空闲: boolean) {
      在途花费 -= 花费;
      余额版本 += 1;
      // While other balance writes are pending, the snapshot keeps its own deductions, because
      // this answer may not include them.
      if (空闲) 更新宠物状态({ 代币: 余额 });
    },
    退回() {
      在途花费 -= 花费;
      // Adds the cost to the current balance instead of restoring an old one: from 100, spending
      // 30 and then 20 leaves 50, and refunding the 30 gives 80.
      更新宠物状态({ 代币: 取宠物状态().代币 + 花费 });
    },
  };
}

const 拥有 = (已拥有装饰: readonly string[]) => ({
  已拥有装饰,
  今日商店: 取宠物状态().今日商店.map((项) => ({ ...项, 已买: 已拥有装饰.includes(项.id) })),
});

export async function 买装饰({ id, 价格 }: Pick<商店项, 'id' | '价格'>): Promise<boolean> {
  const { 已拥有装饰, 代币 } = 取宠物状态();
  // An owned item counts as bought, with no request and no second deduction.
  if (已拥有装饰.includes(id)) return true;
  if (代币 < 价格) {
    显示小窝提示('小窝代币不足');
    return false;
  }
  let 这一笔: ReturnType<typeof 先扣>;
  return 排队宠物写操作(写宠物(买装饰契约, { itemId: id }), {
    分组: ['余额', '装饰'],
    先改() {
      这一笔 = 先扣(价格);
      更新宠物状态(拥有([...取宠物状态().已拥有装饰, id]));
    },
    成功({ balance, decorations }, 空闲) {
      这一笔.结清(balance, 空闲('余额'));
      if (空闲('装饰')) 更新宠物状态({ ...拥有(decorations.map((件) => 件.id)), 已摆放: 转摆放(decorations) });
    },
    失败() {
      这一笔.退回();
      更新宠物状态(拥有(取宠物状态().已拥有装饰.filter((件) => 件 !== id)));
    },
  });
}

const 补签之后 = {
  canMakeup: false,
  yesterdayNeedsMakeup: false,
  madeupThisWeek: true,
  brokenDays: 0,
  recoverNeededDays: 0,
  recoverDoneDays: 0,
};

export async function 提交补签(): Promise<boolean> {
  const { 打卡, 痘痘调整 } = 取宠物状态();
  if (!打卡) return false;
  let 这一笔: ReturnType<typeof 先扣>;
  return 排队宠物写操作(写宠物(补签契约, {}), {
    分组: ['余额', '打卡'],
    先改() {
      这一笔 = 先扣(打卡.makeupCost);
      更新宠物状态({ ...应用打卡({ ...打卡, ...补签之后 }), 痘痘调整: 2 });
    },
    成功({ balance, checkin }, 空闲) {
      这一笔.结清(balance, 空闲('余额'));
      if (空闲('打卡')) 更新宠物状态(应用打卡(checkin));
    },
    失败() {
      这一笔.退回();
      // The check-in data and 痘痘调整 come from the copies taken before the early change, which had
      // set the latter to 2.
      更新宠物状态({ ...应用打卡(打卡), 痘痘调整 });
    },
  });
}

export function 换造型(造型id: string): Promise<boolean> {
  const 原来 = 取宠物状态().当前造型;
  return 排队宠物写操作(写宠物(换造型契约, { costumeId: 造型id }), {
    分组: ['造型'],
    先改: () => 更新宠物状态({ 当前造型: 造型id }),
    成功({ costumeId }, 空闲) {
      if (空闲('造型')) 更新宠物状态({ 当前造型: costumeId });
    },
    失败(_原因, 空闲) {
      if (空闲('造型')) 更新宠物状态({ 当前造型: 原来 });
    },
  });
}
