import { 装备文档模式 } from '../../../toolkit/contracts/api/products';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取装备文档 } from '../../shell/data/products';
import { 离线读缓存读取, 读取缓存值 } from '../../shell/data/read-cache';

const 架子 = { 接口: 'user_assets', 校验: 装备文档模式.pick({ assets: true }) };

/** 手机上存着的，不问服务。 */
export const 存着的装备 = (用户id: string) => 读取缓存值(用户id, 架子.接口, 架子.校验)?.assets ?? [];

/** 只给显示用：没读到时答 null，不惊动人。 */
export async function 安静读取装备() {
  try {
    return await 离线读缓存读取({
      ...架子,
      加载: async () => (await 读取装备文档(false, 安静取得)) ?? { assets: [] },
    });
  } catch (错误) {
    void 获得网页日志().warn('计划页读取装备失败', 错误);
    return null;
  }
}
