import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取装备文档 } from '../../shell/data/products';
import type { 装备文档 } from '../records/product-chip';

/** 只给显示用：没读到时答 null，不惊动人。 */
export async function 安静读取装备(): Promise<装备文档 | null> {
  try {
    return (await 读取装备文档(false, 安静取得)) ?? { assets: [] };
  } catch (错误) {
    void 获得网页日志().warn('计划页读取装备失败', 错误);
    return null;
  }
}
