/*
 * Contracts for a virtual pet: one call reads its whole state, and the others act on it by
 * feeding, logging water, collecting coins, decorating or making up a missed day. The field
 * schemas are shared, so an action answers with the same `water`, `feeds`, `decorations`,
 * `balance` or `checkin` shape that the state holds, and the page can swap in that part. Reading
 * the state and visiting may be asked again; the other calls are marked to be done once.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { type 回答, 定远端契约 } from './contract';

const 业务日期 = z.string();
const 编号 = 限长文本(200);
const 空 = z.object({});

/** 计划里每一项都做了的一天，有一枚；三餐都说了没吃的那天没有，连续天数照算。 */
export const 完美打卡来源 = '完美打卡';

const 动作 = z.enum(['喂', '扔']);
const checkin = z.object({
  todayHasPlan: z.boolean(),
  todayChecked: z.boolean(),
  streakDays: z.int(),
  /** 从旧到新。"没计划" 之外的状态文字由服务定。 */
  recent7: z.array(z.object({ date: 业务日期, status: z.string() })),
  brokenDays: z.int(),
  canMakeup: z.boolean(),
  yesterdayNeedsMakeup: z.boolean(),
  madeupThisWeek: z.boolean(),
  /** 恢复的那一天两个数相等且大于 0，过后都是 0。 */
  recoverNeededDays: z.int(),
  recoverDoneDays: z.int(),
  makeupCost: z.int(),
});
const calories = z.int().default(300);
/** 今天和昨天的；少了昨天的，昨天吃掉的菜会变质了回来。没写热量的，和端上桌时一样算。 */
const feeds = z.array(z.object({ businessDate: 业务日期, action: 动作, dietRecordId: z.string(), calories }));
/** 只有今天的。 */
const water = z.array(z.object({ id: z.string(), amountMl: z.int(), drankAt: z.string() }));
/** 拥有的每一件，摆没摆都在。 */
const decorations = z.array(z.object({ id: z.string(), slotId: z.string().nullish() }));
const balance = z.int();

export const 宠物状态契约 = 定远端契约('pet/state', {
  正文: 空,
  成功: z.object({
    businessDate: 业务日期,
    coins: z.object({
      balance,
      pending: z.array(z.object({ id: z.string(), source: z.string(), amount: z.int() })),
      visitedToday: z.boolean(),
    }),
    checkin,
    feeds,
    water,
    shop: z.array(z.object({ id: z.string(), price: z.int(), owned: z.boolean() })),
    decorations,
    costumeId: z.string().default(''),
  }),
  可重问: true,
});
export type 服务端宠物 = 回答<typeof 宠物状态契约>;

/** 一个业务日只算一次。 */
export const 来看宠物契约 = 定远端契约('pet/visit', { 正文: 空, 成功: 空, 可重问: true });

/**
 * The answer may lack `id`, so a caller has to cope with not knowing which entry in `water` is the
 * new one.
 */
export const 记水契约 = 定远端契约('pet/water/add', {
  正文: z.object({ amountMl: z.int(), drankAt: 编号.optional() }),
  成功: z.object({ water, id: z.string().optional() }),
  失败: ['参数不合法', '喝水时间不合法'],
  办一次: true,
});

export const 删水契约 = 定远端契约('pet/water/delete', {
  正文: z.object({ id: 编号 }),
  成功: z.object({ water }),
  失败: ['喝水记录不存在'],
  办一次: true,
});

/**
 * The last failure means the record was fed or thrown away before, which after a lost answer may
 * have been this very request.
 */
export const 喂食契约 = 定远端契约('pet/feed', {
  正文: z.object({ dietRecordId: 编号, action: 动作 }),
  成功: z.object({ feeds }),
  失败: ['饮食记录不存在', '只能喂今天的', '只能扔昨天的', '已经处理过'],
  办一次: true,
});

/**
 * A missing `balance` means it was not told, not that it is zero.
 */
export const 收团币契约 = 定远端契约('pet/coin/collect', {
  正文: z.object({ coinId: 编号 }),
  成功: z.object({ balance: balance.optional() }),
  失败: ['团币不存在'],
  办一次: true,
});

export const 摆放装饰契约 = 定远端契约('pet/decoration/place', {
  正文: z.object({ slotId: 编号, decorationId: 编号.nullish() }),
  成功: z.object({ decorations }),
  失败: ['还没有这件装饰', '装饰位不合法', '这件装饰放不了这个位置'],
  办一次: true,
  /** 一件换了位置，原来的位置也变了：整间屋子算一样。 */
  同一样: () => '屋子',
});

/**
 * Balance and owned pieces come back together, so one reply updates both sides of the purchase.
 */
export const 买装饰契约 = 定远端契约('pet/shop/buy', {
  正文: z.object({ itemId: 编号 }),
  成功: z.object({ balance, decorations }),
  失败: ['今天没有这件商品', '已经拥有', '团币不足'],
  办一次: true,
});

export const 换造型契约 = 定远端契约('pet/costume/set', {
  正文: z.object({ costumeId: 编号 }),
  成功: z.object({ costumeId: z.string() }),
  失败: ['造型不存在', '还没有解锁这个造型'],
  办一次: true,
  // The key ignores the body, so choosing another costume still concerns the same thing.
  同一样: () => '造型',
});

/**
 * The body is empty because the day is not the caller's to choose: the failures show that it
 * concerns yesterday, is limited to once a week and costs coins.
 */
export const 补签契约 = 定远端契约('pet/checkin/makeup', {
  正文: 空,
  成功: z.object({ balance, checkin }),
  失败: ['本周已补签', '昨天不用补签', '团币不足'],
  办一次: true,
});
