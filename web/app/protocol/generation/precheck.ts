import { type 生成预检, 生成预检契约 } from '../../../toolkit/contracts/api/guide';
import { 安静取得 } from '../../../toolkit/request/call';

export const 读取生成预检 = (): Promise<生成预检> => 安静取得(生成预检契约, {});
