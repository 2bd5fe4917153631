/*
 * Joins reading, writing and revision tracking behind one class. All three share the database
 * handle given to the constructor, so a transaction passed in covers the document together with
 * its revision.
 */
import type { 查询者 } from './own-rows';
import { 换修订, 记住删了 } from './revisions';
import { Vorbel规范读取, type 读取选项 } from './vorbel-normalized-read';
import type { 业务集合, 文档 } from './vorbel-normalized-tools';
import { Vorbel规范写入 } from './vorbel-normalized-write';

export type { 业务集合 } from './vorbel-normalized-tools';

/** 文档在外、表在内：十个集合的文档都从这里进出。 */
export class Vorbel规范存储 {
  private readonly db: 查询者;
  private readonly 读取者: Vorbel规范读取;
  private readonly 写入者: Vorbel规范写入;

  constructor(db: 查询者) {
    this.db = db;
    this.读取者 = new Vorbel规范读取(db);
    this.写入者 = new Vorbel规范写入(db);
  }

  读取(userId: string, 集合: 业务集合, 选项: 读取选项 = {}): Promise<文档[]> {
    return this.读取者.读取(userId, 集合, 选项);
  }

  /** 给出文档实际的编号。文档带着选好的 `revision` 就用它。 */
  async 保存(userId: string, 集合: 业务集合, documentId: string, { revision, ...文档 }: 文档): Promise<string> {
    const 编号 = await this.写入者.保存(userId, 集合, documentId, 文档);
    // Uses the id returned by the write, which may differ from documentId; recording the revision
    // under the requested id would then attach it to the wrong document.
    await 换修订(this.db, userId, 集合, 编号, revision);
    return 编号;
  }

  async 删除(userId: string, 集合: 业务集合, documentId: string): Promise<void> {
    await this.写入者.删除(userId, 集合, documentId);
    await 记住删了(this.db, userId, 集合, documentId);
  }
}
