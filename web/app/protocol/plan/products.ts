/*
 * Collects what the pause decision rests on: products, a pregnancy reason by product id, and the
 * profile. 读取停用依据 takes the reasons as a promise, joins the profile and goes through the offline
 * read cache; 存着的停用依据 reads back with the same name and schema.
 */
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取装备文档 } from '../../shell/data/products';
import { 用户档案模式 } from '../../shell/data/profiles';
import { 离线读缓存读取, 读取缓存值 } from '../../shell/data/read-cache';
import { 读取此刻的档案 } from '../generation/safety-rule';

/** 孕期为什么不能用，按产品编号，不论是谁都有；档案里有账号上说没说怀孕。 */
const 停用依据模式 = z.object({
  孕期提醒们: z.record(z.string(), z.string().nullable()),
  档案: 用户档案模式.nullable(),
});
export type 停用依据 = z.infer<typeof 停用依据模式>;
const 留着的 = { 接口: 'plan/paused', 校验: 停用依据模式 };

/** 只给显示用：没读到时答 null，不惊动人。孕期的提醒和护肤架说的一样。 */
export async function 安静读取装备() {
  try {
    const [文档, { 孕期停用原因 }] = await Promise.all([
      读取装备文档(false, 安静取得),
      import('../../diet/shelf/pairing'),
    ]);
    // A null document gives empty results, so null from this function means that something threw.
    const { assets } = 文档 ?? { assets: [] };
    return { assets, 孕期提醒们: Object.fromEntries(assets.map((一件) => [一件.id, 孕期停用原因(一件)])) };
  } catch (错误) {
    void 获得网页日志().warn('计划页读取装备失败', 错误);
    return null;
  }
}

/** 手机上留着：断了网也不劝她用。 */
export const 读取停用依据 = (读提醒们: Promise<停用依据['孕期提醒们']>) => {
  const 加载 = async () => ({ 档案: await 读取此刻的档案(), 孕期提醒们: await 读提醒们 });
  return 离线读缓存读取<停用依据>({ ...留着的, 加载 });
};
export const 存着的停用依据 = (用户id: string) => 读取缓存值(用户id, 留着的.接口, 留着的.校验);
