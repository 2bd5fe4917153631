import type { 查询者 } from './own-rows';
import { Vorbel规范读取, type 读取选项 } from './vorbel-normalized-read';
import type { 业务集合, 文档 } from './vorbel-normalized-tools';
import { Vorbel规范写入 } from './vorbel-normalized-write';

export type { 业务集合 } from './vorbel-normalized-tools';

/** 文档在外、表在内：十个集合的文档都从这里进出。 */
export class Vorbel规范存储 {
  private readonly 读取者: Vorbel规范读取;
  private readonly 写入者: Vorbel规范写入;

  constructor(db: 查询者) {
    this.读取者 = new Vorbel规范读取(db);
    this.写入者 = new Vorbel规范写入(db);
  }

  读取(userId: string, 集合: 业务集合, 选项: 读取选项 = {}): Promise<文档[]> {
    return this.读取者.读取(userId, 集合, 选项);
  }

  /** 给出文档实际的编号。 */
  保存(userId: string, 集合: 业务集合, documentId: string, 文档: 文档): Promise<string> {
    return this.写入者.保存(userId, 集合, documentId, 文档);
  }

  删除(userId: string, 集合: 业务集合, documentId: string): Promise<void> {
    return this.写入者.删除(userId, 集合, documentId);
  }
}
