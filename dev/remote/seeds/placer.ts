/*
 * Writes sample content into one account through a transaction the caller owns, so nothing here
 * commits. Dates are counted from today and turned into times in Asia/Shanghai, and names are
 * turned into ids under the user's id. Products, plans with reports, and meals are built as
 * documents on that basis and saved through 写入.
 */
import type { Transaction } from 'kysely';
import { v5 as 由名字得编号 } from 'uuid';
import { Vorbel规范写入 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-write';
import {
  业务日期偏移,
  业务日起始小时,
  计算用户业务日期,
  计算用户业务日起始时间,
} from '../../../web/toolkit/contracts/business-date';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { 说明书读取模式 } from '../../../web/toolkit/contracts/guide-document';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 写成记录 } from '../food/records';
import type { 步骤 } from '../guide/plan';
import { 写复盘, type 复盘回答 } from '../guide/review';
import type { 全部表 } from '../model/schema';
import { 三餐 } from './content/meals';
import { 创建示例计划 } from './content/plan';
import { 列出产品 } from './content/shelf';

const 时区 = 'Asia/Shanghai';
const 小时 = 3_600_000;

type 集合 = Parameters<Vorbel规范写入['保存']>[1];

/** 往一个账号里放示例内容；写法和页面保存文档时是同一套。 */
export class 放置者 {
  readonly 事务: Transaction<全部表>;
  readonly 用户id: string;
  readonly 语言: 语言;
  private readonly 写入: Vorbel规范写入;

  constructor(事务: Transaction<全部表>, 用户id: string, 语言: 语言) {
    this.事务 = 事务;
    this.用户id = 用户id;
    this.语言 = 语言;
    this.写入 = new Vorbel规范写入(事务);
  }

  /** 离今天几天的业务日期；负数是过去。 */
  日期(天数: number): string {
    return 业务日期偏移(计算用户业务日期(Date.now(), 时区), 天数);
  }

  /**
   * The base is the start of the business day, 业务日起始小时, and not midnight, so that hour is taken
   * off. A smaller 钟点 falls before the day begins.
   */
  时刻(日期: string, 钟点: number): number {
    return 计算用户业务日起始时间(日期, 时区) + (钟点 - 业务日起始小时) * 小时;
  }

  /** 每次重置都一样，页面和测试记住的编号还能用。 */
  编号(名字: string): string {
    // The user id is the namespace: the same name gives another id in another account.
    return 由名字得编号(名字, this.用户id);
  }

  async 保存(集合: 集合, 名字: string, 文档: JSON对象): Promise<void> {
    await this.写入.保存(this.用户id, 集合, this.编号(名字), 文档);
  }

  async 放产品(): Promise<void> {
    const 时间 = this.时刻(this.日期(-100), 10);
    const assets = 列出产品(this.语言, (名) => this.编号(名)).map((一件) => ({
      ...一件,
      ...{ version: 1, createdAt: 时间, updatedAt: 时间 },
    }));
    // One document holds all products and goes by the user id itself, not by an id made from a
    // name.
    await this.写入.保存(this.用户id, 'user_assets', this.用户id, { assets });
  }

  async 放一期计划(开始日期: string, 期数: number, 做了: (天: number, 步骤: 步骤) => boolean, 复盘?: 复盘回答) {
    const 计划编号 = this.编号(`计划${期数}`);
    const 报告编号 = this.编号(`报告${期数}`);
    const { 计划, 报告 } = 创建示例计划({
      语言: this.语言,
      计划编号,
      报告编号,
      期数,
      开始日期,
      时间: this.时刻(开始日期, 8),
      产品编号: (产品) => this.编号(产品),
      做了,
    });
    const { agreements = [] } = 说明书读取模式.parse(报告.prescription);
    // Without answers there is no review and the report is saved without that field. With them it
    // is dated 08:00 seven days after the start.
    const review =
      复盘 &&
      写复盘({ ...计划, userId: this.用户id }, agreements, 复盘, this.语言, this.时刻(业务日期偏移(开始日期, 7), 8));
    await this.保存('user_weekly_reports', `报告${期数}`, { ...报告, ...(review && { review }) });
    await this.保存('user_protocols', `计划${期数}`, 计划);
  }

  /** 最近这些天的三餐；今天只有已经过了的。 */
  async 放饮食(天数: number): Promise<void> {
    for (let 天 = 0; 天 < 天数; 天 += 1) {
      const 日期 = this.日期(-天);
      for (const [餐次, 钟点, 各天吃的] of 三餐) {
        const 时间 = this.时刻(日期, 钟点);
        if (时间 > Date.now()) continue;
        // Menus repeat by distance from today: with a list of three, days 0 and 3 eat the same.
        const 句子 = 各天吃的[天 % 各天吃的.length] ?? '';
        for (const [序号, 记录] of 写成记录(句子, this.语言, 日期, 餐次).entries()) {
          const 名字 = `饮食:${日期}:${餐次}:${序号}`;
          await this.保存('diet_records', 名字, {
            ...记录,
            source: 'manual',
            operationId: this.编号(`操作:${名字}`),
            createdAt: 时间,
            updatedAt: 时间,
          });
        }
      }
    }
  }
}
