/*
 * Manages one user's guide reports and weekly plans inside a single transaction. A draft is
 * written from the current profile and shelf, may be edited, and is then accepted, which lays out
 * a seven-day plan from it. Accepting first compares the draft's stored basis with the present
 * one, so a draft that no longer fits is refused. Steps learned for products along the way are
 * copied back to the shelf.
 */
import { sql, type Transaction } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import { 换修订 } from '../../../service/interface-logic/project/normalized/revisions';
import type { 读取选项 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-read';
import { Vorbel规范存储 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-store';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import {
  type 生成入参,
  type 生成错误回答,
  说明书刚写好毫秒,
  说明书过期码,
} from '../../../web/toolkit/contracts/api/guide';
import { 计算日期字符串差 } from '../../../web/toolkit/contracts/business-date';
import { type JSON对象, 是记录 } from '../../../web/toolkit/contracts/envelope';
import { 说明书读取模式 } from '../../../web/toolkit/contracts/guide-document';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { type 协议文档, 协议文档模式 } from '../../../web/toolkit/contracts/plan-document';
import { type 全部表, 远端事务 } from '../model/schema';
import { 设置 } from '../settings';
import { 整理资料, 认步骤 } from './inputs';
import { 存成文档, 排计划 } from './plan';
import { 写复盘, type 复盘回答 } from './review';
import { type 产品, 写说明书, type 底稿, 比较依据 } from './writer';

type 报告 = { id: string; 文档: JSON对象; 底稿: 底稿 };

/** 一个人的说明书和计划，在一个事务里读写。 */
class 书桌 {
  private readonly 事务: Transaction<全部表>;
  private readonly 用户id: string;
  private readonly 存储: Vorbel规范存储;

  constructor(事务: Transaction<全部表>, 用户id: string) {
    this.事务 = 事务;
    this.用户id = 用户id;
    this.存储 = new Vorbel规范存储(事务);
  }

  private 读(集合: Parameters<Vorbel规范存储['读取']>[1], 选项?: 读取选项) {
    return this.存储.读取(this.用户id, 集合, 选项);
  }

  private 存报告(id: string, 文档: object) {
    return this.存储.保存(this.用户id, 'user_weekly_reports', id, 存成文档({ ...文档, updatedAt: Date.now() }));
  }

  /**
   * Uses the user's own calendar to decide which day it is, not the server's date.
   */
  private async 今天(): Promise<string> {
    return (await 读取用户日历(this.事务 as never, this.用户id)).businessDate;
  }

  async 资料() {
    return 整理资料((await this.读('user_profiles'))[0], (await this.读('user_assets'))[0]?.assets);
  }

  /** 认出来的、说过一次的步骤写回架子：架上看得到，下一期不再问。 */
  private async 记步骤(产品们: readonly 产品[]): Promise<void> {
    const 认得的 = new Map(产品们.map(({ id, role }) => [id, role]));
    const 架子 = ((await this.读('user_assets'))[0]?.assets ?? []) as unknown as 产品[];
    // A role the recogniser already understands stays in the owner's wording. Otherwise the role
    // learned for the same id is filled in, and products without one keep what they had.
    const assets = 架子.map((它) => (它.role && 认步骤(它) ? 它 : { ...它, role: 认得的.get(它.id) ?? 它.role }));
    // Saves only when some role really differs.
    if (assets.some(({ role }, 序号) => role !== 架子[序号]?.role))
      await this.存储.保存(this.用户id, 'user_assets', this.用户id, 存成文档({ assets }));
  }

  /** 新的在前；不是这里写的不算。 */
  async 报告们(选项?: 读取选项): Promise<报告[]> {
    return (await this.读('user_weekly_reports', 选项))
      .filter(({ prescription: 它 }) => 说明书读取模式.safeParse(它).success && 是记录(它) && 它.generatorRaw)
      .map((文档) => ({ id: String(文档._id), 文档, 底稿: 文档.prescription as unknown as 底稿 }))
      .sort((甲, 乙) => 乙.底稿.createdAt - 甲.底稿.createdAt);
  }

  /** 新的在前。 */
  private async 计划们(): Promise<协议文档[]> {
    const 计划们 = 协议文档模式.array().parse(await this.读('user_protocols'));
    return 计划们.sort((甲, 乙) => 乙.generatedAt - 甲.generatedAt);
  }

  /** 一个人只有一份草稿：新的顶掉旧的；约好的服务写进同一份报告里。 */
  async 写草稿(语言: 语言, { review }: 生成入参): Promise<string> {
    const 报告们 = await this.报告们();
    const 上一期 = 报告们.find(({ 底稿 }) => 底稿.status === 'accepted');
    // The review belongs to the accepted period, so it is stored on that report, not on the new
    // draft.
    if (上一期 && review) await this.存复盘(上一期, review, 语言);
    const 旧稿们 = 报告们.filter(({ 底稿 }) => 底稿.status === 'draft');
    for (const { id } of 旧稿们) await this.存储.删除(this.用户id, 'user_weekly_reports', id);
    // 上一期 was loaded before the review was saved, so the fresh answer has to take precedence over
    // the one in memory.
    const 复盘 = review ?? 上一期?.文档.review;
    const id = (设置.只照约定 && 旧稿们[0]?.id) || randomUUID();
    // Counts on from the last accepted period: after period 2 comes 3, and with none accepted the
    // first is 1. Discarded drafts do not use up a number.
    const [日期, 时间, 期数] = [await this.今天(), Date.now(), (上一期?.底稿.periodNumber ?? 0) + 1];
    // 这一期还没过完就重新生成：皮肤该歇的，还歇着。
    const 有刺激 = 是记录(复盘) ? 复盘.irritation === true : (上一期?.底稿.generatorRaw.有刺激 ?? false);
    const { 依据 } = await this.资料();
    await this.记步骤(依据.产品们);
    const prescription = 写说明书(依据, { 语言, 期数, 日期, 时间, 有刺激, 上一份: 上一期?.底稿 });
    const 报告 = { weekStart: 日期, reportNumber: 期数, generationSource: 'prescription', createdAt: 时间 };
    await this.存报告(id, { ...报告, prescription });
    await this.事务
      .updateTable('vorbel_profile')
      .set({
        onboarding_state_json: sql`json_set(coalesce(onboarding_state_json, '{}'), '$.firstGenerationDone', json('true'))`,
      })
      .where('user_id', '=', this.用户id)
      .execute();
    await 换修订(this.事务, this.用户id, 'user_profiles', this.用户id);
    return id;
  }

  private async 存复盘({ id, 文档, 底稿 }: 报告, 回答: 复盘回答, 语言: 语言): Promise<void> {
    const 计划 = (await this.计划们()).find(({ reportId }) => reportId === id);
    const review = 写复盘(计划, 底稿.agreements, 回答, 语言, Date.now());
    await this.存报告(id, { ...文档, review });
  }

  /**
   * 改 returns either a new version or an error code as a string; with a code nothing is saved.
   */
  async 改草稿(报告id: string, 改: (底稿: 底稿) => 底稿 | string) {
    const 报告 = (await this.报告们()).find(({ id, 底稿 }) => id === 报告id && 底稿.status === 'draft');
    if (!报告) return { error: 'draft_not_found' };
    const prescription = 改(报告.底稿);
    if (typeof prescription === 'string') return { error: prescription };
    await this.存报告(报告id, { ...报告.文档, prescription });
    // 只记刚说的：别的也许已经在架上改过了。
    const 原来的 = 报告.底稿.generatorRaw.依据.产品们;
    // Compares by object identity, so an edit must replace the product it changes and reuse the
    // untouched objects; otherwise shelf roles could be overwritten with older ones.
    await this.记步骤(prescription.generatorRaw.依据.产品们.filter((它) => !原来的.includes(它)));
    return { success: true as const, prescription: 说明书读取模式.parse(存成文档(prescription)) };
  }

  async 采纳(报告id: string): Promise<生成错误回答 | { success: true; protocolId: string }> {
    const 报告 = (await this.报告们()).find(({ id }) => id === 报告id);
    if (!报告) return { error: 'draft_not_found' };
    // Looked up before the staleness check: repeating an acceptance returns the plan already made,
    // even if the shelf has changed since.
    const 已有的 = (await this.计划们()).find(({ reportId }) => reportId === 报告id);
    if (已有的) return { success: true, protocolId: 已有的._id };
    const { 依据, 要确认安全 } = await this.资料();
    // 回答太旧了也说成过期：装着上一版应用的手机只认得它，会重新问一遍再写。
    const 太旧 = 要确认安全 && Date.now() - 报告.底稿.createdAt > 说明书刚写好毫秒;
    const 过期 = 比较依据(报告.底稿.generatorRaw.依据, 依据) ?? (太旧 && { staleReason: 'other' as const });
    if (过期) return { error: 说明书过期码, ...过期 };
    return { success: true, protocolId: await this.排(报告) };
  }

  /** 从今天起排七天。今天在上一份里做过的都算数；说了没做的不带过来，也许换了产品。 */
  async 排({ id, 文档, 底稿 }: 报告): Promise<string> {
    const [计划编号, 开始日期] = [randomUUID(), await this.今天()];
    const 周 = (await this.计划们())[0]?.weeklyProtocol;
    // The day difference serves as the index into the previous plan: three days after its start,
    // days[3] is today. Outside that week there is no entry and nothing is carried over.
    const 做了的 = 周?.days[计算日期字符串差(周.startDate, 开始日期)]?.filter(({ completed }) => completed);
    const { 计划, 报告 } = 排计划(底稿, {
      计划编号,
      报告编号: id,
      开始日期,
      时间: Date.now(),
      // slice(3) strips the day prefix, so "d4-sleep" from the old plan matches the step "sleep"
      // on day one of the new one.
      做过: (天, 步骤) => (天 === 0 && 做了的?.find((任务) => 任务.id.slice(3) === 步骤.id)) || null,
    });
    await this.存报告(id, { ...文档, ...报告 });
    return this.存储.保存(this.用户id, 'user_protocols', 计划编号, 计划);
  }
}

/**
 * The class is not exported, so other modules reach a desk only through this function, with its
 * transaction already open.
 */
export const 在书桌上 = <结果>(用户id: string, 做: (桌: 书桌) => Promise<结果>): Promise<结果> =>
  远端事务((事务) => 做(new 书桌(事务, 用户id)));
