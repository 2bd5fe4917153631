import { type 生成预检, 生成预检契约 } from '../../../toolkit/contracts/api/guide';
import { 安静取得 } from '../../../toolkit/request/call';

let 钟差 = 0;

export async function 读取生成预检(): Promise<生成预检> {
  const 预检 = await 安静取得(生成预检契约, {});
  钟差 = (预检.serverTime ?? Date.now()) - Date.now();
  return 预检;
}

/** 设备的钟不准，也和服务说的是同一刻。 */
export const 服务此刻 = (): number => Date.now() + 钟差;
