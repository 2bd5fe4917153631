/*
 * Keeps one person's box: progress from finished days, layers torn and figures drawn. The
 * constructor is private, so 打开 is the way in; it loads the rows, settles days up to two days
 * back, trims the layers and grants memorial figures before handing out the object. Settled days
 * live in the row's progress, while yesterday and today stay pending and are added on reading.
 * Writes to the row go through 改 and new figures through 收下, which also update the copies in
 * memory. One action spans several writes, hence the need for a transaction.
 */
import { randomUUID } from 'node:crypto';
import type { Kysely } from 'kysely';
import {
  抽取盲盒绒豆,
  type 日子记录,
  type 绒豆引用,
  结算盲盒进度,
  计算盲盒显示进度,
} from '../../../service/model/collection/box-rules';
import type { 盲盒状态, 绒豆记录 } from '../../../web/toolkit/contracts/api/collection';
import { 层序列 } from '../../../web/toolkit/contracts/box-layers';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 取系列目录 } from '../../../web/toolkit/contracts/collectibles';
import { 读取每日结果, 读取第一天 } from '../model/daily-results';
import type { 全部表 } from '../model/schema';

const 最多天数 = 7;
const 纪念系列 = 'identity-1';
const 几天一只纪念 = 7;

export const 第一个盒子 = {
  box_number: 1,
  progress: 0,
  settled_to: null,
  opened_layers: 0,
  torn_on: null,
  bonus_boxes: 0,
};

const 绒豆的列 = [
  'id',
  'series_id as seriesId',
  'figure_id as figureId',
  'box_number as boxNumber',
  'obtained_at as obtainedAt',
  'revealed_at as revealedAt',
] as const;

/** 一个人的盒子和玩偶，在一个事务里。 */
export class 盲盒 {
  private readonly 库: Kysely<全部表>;
  private readonly user_id: string;
  private readonly 日历上的今天: string;
  /** 往西飞，日期会退回一天；已经做过或拆过的那一天，盒子照样当作今天。 */
  private 今天: string;
  private 行: 全部表['remote_box'];
  /** 从第一份计划起，到盒子的今天。 */
  private 日子们: 日子记录[] = [];
  private 绒豆们: 绒豆记录[] = [];

  private constructor(库: Kysely<全部表>, user_id: string, 今天: string) {
    this.库 = 库;
    this.user_id = user_id;
    this.日历上的今天 = 今天;
    this.今天 = 今天;
    this.行 = { user_id, ...第一个盒子 };
  }

  /** 读出来，并且把过去的日子结清。昨天还能补签，先不结。 */
  static async 打开(库: Kysely<全部表>, user_id: string, 今天: string): Promise<盲盒> {
    const 盒 = new 盲盒(库, user_id, 今天);
    await 盒.读();
    // With today the 10th this settles through the 8th. It must follow 读, which may move 今天, and
    // precede the trimming, which uses the settled progress.
    await 盒.结算(业务日期偏移(盒.今天, -2), null);
    // 拆掉的层跟着进度退；今天拆的留到明天再看。
    if (盒.行.torn_on !== 盒.今天) await 盒.改({ opened_layers: Math.min(盒.行.opened_layers, 盒.进度(null)) });
    await 盒.发纪念();
    return 盒;
  }

  状态(系列ids: readonly string[]): Omit<盲盒状态, 'marks'> {
    const 已集齐 = this.抽(系列ids) === null;
    const 进度 = this.进度(this.待定(this.今天), 已集齐);
    // today is looked up by the calendar date, while openedToday and the progress use the box's
    // own 今天, which may be one day ahead.
    return {
      boxNumber: this.行.box_number,
      requiredDays: this.所需天数,
      displayProgress: 进度,
      openedLayers: this.行.opened_layers,
      openedToday: this.行.torn_on === this.今天,
      allCollected: 已集齐,
      giftBoxState: this.是否赠送盒 ? (进度 >= this.所需天数 ? '可拆' : '等待') : null,
      bonusBoxCount: 已集齐 ? 0 : this.行.bonus_boxes,
      today: this.日子们.find(({ 日期 }) => 日期 === this.日历上的今天)?.结果 ?? '没计划',
      figures: this.绒豆们,
    };
  }

  /** 别的盒子的、比记着的少的，都不理；也不会超过攒下的天数。 */
  async 记拆层(盒号: number, 已拆: number): Promise<void> {
    // On box 5 with 2 days earned, a request for 9 gives 2. Today's pending day counts as earned
    // here.
    const 层数 = Math.min(已拆, this.进度(this.待定(this.今天)), 层序列(this.所需天数).length - 1);
    if (盒号 !== this.行.box_number || 层数 <= this.行.opened_layers) return;
    await this.改({ opened_layers: 层数, torn_on: this.今天 });
  }

  async 开盒(操作编号: string, 系列ids: readonly string[]) {
    // Checked first so that a retry gets the figure it already drew, although the box has since
    // been reset.
    const 开过的 = await this.开过的(操作编号);
    if (开过的) return 开过的;
    const 抽到的 = this.抽(系列ids);
    if (!抽到的) return '已集齐';
    if (this.进度(this.待定(this.今天)) < this.所需天数) return '盒子还没攒满';
    if (this.行.opened_layers < 层序列(this.所需天数).length - 1) return '包装还没拆完';
    // Closes the pending days in the old box before the reset; otherwise they would still be
    // unsettled and count toward the next one.
    await this.结算(业务日期偏移(this.今天, -1), this.待定(this.今天));
    // Opening box 5 stores 5 on the figure and moves the row to 6.
    const { box_number } = this.行;
    await this.改({ box_number: box_number + 1, progress: 0, opened_layers: 0, torn_on: null });
    return this.收下(抽到的, box_number, 操作编号);
  }

  async 拆送的(操作编号: string, 系列ids: readonly string[]) {
    const 开过的 = await this.开过的(操作编号);
    if (开过的) return 开过的;
    const 抽到的 = this.抽(系列ids);
    if (!抽到的) return '已集齐';
    if (this.行.bonus_boxes < 1) return '没有可拆的盒子';
    await this.改({ bonus_boxes: this.行.bonus_boxes - 1 });
    return this.收下(抽到的, null, 操作编号);
  }

  /** 第一个盒子是见面礼，一天就能拆；以后一个比一个多一天。 */
  private get 所需天数(): number {
    // Box 3 takes 3 days; from box 7 on it stays at 7.
    return Math.min(this.行.box_number, 最多天数);
  }

  private get 是否赠送盒(): boolean {
    return this.行.box_number === 1;
  }

  private async 读(): Promise<void> {
    const { 库, user_id, 今天 } = this;
    // Someone without a row keeps the first-box values from the constructor, and nothing is stored
    // until 改 finds a difference.
    this.行 =
      (await 库.selectFrom('remote_box').selectAll().where('user_id', '=', user_id).executeTakeFirst()) ?? this.行;
    this.绒豆们 = await this.查绒豆().orderBy('obtained_at').execute();
    const 明天 = 业务日期偏移(今天, 1);
    const [那天] = await 读取每日结果(user_id, 明天, 明天, 库);
    // A layer torn or a plan finished on the next date means that day was already lived, so the
    // box stays there. This has to be set before the days are read, as it ends their range.
    if (this.行.torn_on === 明天 || 那天?.结果 === '完成') this.今天 = 明天;
    const 结果们 = await 读取每日结果(user_id, await 读取第一天(user_id, 今天, 库), this.今天, 库);
    this.日子们 = 结果们.map(({ 日期, 结果 }) => ({ 日期, 结果, 协议标完: 结果 === '完成' }));
  }

  private 查绒豆() {
    return this.库.selectFrom('remote_figure').select(绒豆的列).where('user_id', '=', this.user_id);
  }

  private 开过的(操作编号: string): Promise<绒豆记录 | undefined> {
    return this.查绒豆().where('operation_id', '=', 操作编号).executeTakeFirst();
  }

  private async 改(改动: Partial<全部表['remote_box']>): Promise<void> {
    const 新的 = { ...this.行, ...改动 };
    // Spreading keeps the key order, so equal rows give equal text and cause no write.
    if (JSON.stringify(新的) === JSON.stringify(this.行)) return;
    this.行 = 新的;
    await this.库.replaceInto('remote_box').values(新的).execute();
  }

  private 没结的(): 日子记录[] {
    return this.日子们.filter(({ 日期 }) => 日期 > (this.行.settled_to ?? ''));
  }

  /**
   * Null once the day is settled, which keeps a day from counting twice.
   */
  private 待定(哪天: string): 日子记录 | null {
    return this.没结的().find(({ 日期 }) => 日期 === 哪天) ?? null;
  }

  /**
   * Passing null for 今天待定 leaves today out; 打开 does so to find how many layers the earlier days
   * still support.
   */
  private 进度(今天待定: 日子记录 | null, 已集齐 = false): number {
    const { 所需天数, 是否赠送盒 } = this;
    const 昨天待定 = this.待定(业务日期偏移(this.今天, -1));
    return 计算盲盒显示进度({ 已结算进度: this.行.progress, 所需天数, 是否赠送盒, 已集齐, 昨天待定, 今天待定 });
  }

  private async 结算(到哪天: string, 今天待定: 日子记录 | null): Promise<void> {
    const { 所需天数, 是否赠送盒, user_id } = this;
    const { progress, settled_to, opened_layers, torn_on } = this.行;
    const { 行组, 新结算到, 最终进度 } = 结算盲盒进度({
      起始进度: progress,
      待补日子: this.没结的().filter(({ 日期 }) => 日期 <= 到哪天),
      所需天数,
      是否赠送盒,
      今天待定,
      原结算到: settled_to ?? '',
    });
    if (行组.length === 0) return;
    // The table allows one row per person and day. settled_to moves forward below, so a later call
    // does not insert the same dates again.
    await this.库
      .insertInto('remote_box_day')
      .values(行组.map((一行) => ({ user_id, ...一行 })))
      .execute();
    // 拆过以后进度低到过哪里，层就包回到哪里，哪怕后来又攒回来了。
    const 拆过以后 = 行组.filter(({ business_date }) => business_date >= (torn_on ?? ''));
    // With 3 layers torn and progress_after of 2, 1, 2, one layer remains. With no settled days
    // since the tear, opened_layers stands.
    const 还拆着 = Math.min(opened_layers, ...拆过以后.map(({ progress_after }) => progress_after));
    await this.改({ progress: 最终进度, settled_to: 新结算到, opened_layers: 还拆着 });
  }

  private 抽(系列ids: readonly string[]): 绒豆引用 | null {
    const 已拥有 = this.绒豆们.map(({ seriesId, figureId }) => ({ 系列id: seriesId, 绒豆id: figureId }));
    return 抽取盲盒绒豆(已拥有, false, Math.random, 系列ids);
  }

  private async 收下({ 系列id, 绒豆id }: 绒豆引用, box_number: number | null, operation_id: string | null) {
    const 记录 = await this.库
      .insertInto('remote_figure')
      .values({
        user_id: this.user_id,
        id: randomUUID(),
        series_id: 系列id,
        figure_id: 绒豆id,
        box_number,
        operation_id,
        obtained_at: new Date().toISOString(),
        revealed_at: null,
      })
      .returning(绒豆的列)
      .executeTakeFirstOrThrow();
    // Keeps the loaded list current, so 状态 and the ownership checks see the new figure without
    // another query.
    this.绒豆们.push(记录);
    return 记录;
  }

  /** 纪念系列抽不到：每连续做满七天，按顺序发一只。人来以前的日子是后来编的，不算；时区差着，宽一天。 */
  private async 发纪念(): Promise<void> {
    const 来 = await this.库
      .selectFrom('remote_joined')
      .select('joined_on')
      .where('user_id', '=', this.user_id)
      .executeTakeFirst();
    // Someone who joined on the 10th has days counted from the 9th.
    const 算起 = 来 ? 业务日期偏移(来.joined_on, -1) : '';
    let 连续 = 0;
    let 该有几只 = 0;
    for (const { 日期, 结果 } of this.日子们) {
      if (日期 < 算起) continue;
      // Only 未完成 breaks the run; a day that is neither 完成 nor 未完成 leaves the count as it was.
      if (结果 === '未完成') 连续 = 0;
      if (结果 === '完成' && ++连续 % 几天一只纪念 === 0) 该有几只 += 1;
    }
    // Fourteen days in a row give the first two of the series. The count is redone at each 打开, so
    // figures already owned are skipped.
    for (const { id } of 取系列目录(纪念系列).绒豆.slice(0, 该有几只)) {
      const 有了 = this.绒豆们.some(({ seriesId, figureId }) => seriesId === 纪念系列 && figureId === id);
      if (!有了) await this.收下({ 系列id: 纪念系列, 绒豆id: id }, null, null);
    }
  }
}
