import { type 生成预检, 生成预检契约 } from '../../../toolkit/contracts/api/guide';
import { 安静取得 } from '../../../toolkit/request/call';
import { 限时 } from '../../shell/data/time-limit';

export const 读取生成预检 = (): Promise<生成预检> => 安静取得(生成预检契约, {}, 限时);
