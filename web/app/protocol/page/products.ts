import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 文档路径, 查询请求体 } from '../../shell/data/document-store';
import type { 装备文档 } from '../records/product-chip';

const 装备们模式 = z.array(
  z.looseObject({ assets: z.array(z.object({ id: z.string(), name: z.string(), status: z.string() })) }),
);

/** 没读到时答 null：那时任务上不提产品，也不说它不可用。 */
export async function 读取装备文档(): Promise<装备文档 | null> {
  const 响应 = await API管理器.请求postJson(文档路径, 查询请求体('user_assets'));
  try {
    if (响应.status !== 'success') throw new Error(JSON.stringify(响应.data));
    return 装备们模式.parse(响应.data.data)[0] ?? { assets: [] };
  } catch (错误) {
    void 获得网页日志().warn('计划页读取装备失败', 错误);
    return null;
  }
}
