import { type 生成预检, 生成预检契约 } from '../../../toolkit/contracts/api/guide';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取集合 } from '../../shell/data/document-store';
import { type 用户档案, 用户档案模式 } from '../../shell/data/profiles';

let 钟差 = 0;

export async function 读取生成预检(): Promise<生成预检> {
  const 预检 = await 安静取得(生成预检契约, {});
  钟差 = (预检.serverTime ?? Date.now()) - Date.now();
  return 预检;
}

/** 要照它写计划，就得是服务此刻的：手机上读不到时，`读取用户档案` 答的是从前的。 */
export async function 读取此刻的档案(): Promise<用户档案 | null> {
  const [档案 = null] = await 读取集合('user_profiles', 用户档案模式, {}, 安静取得);
  return 档案;
}

/** 设备的钟不准，也和服务说的是同一刻。 */
export const 服务此刻 = (): number => Date.now() + 钟差;
