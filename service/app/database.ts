import { 全局数据库管理器 } from '../global/global';
import { 迁移到最新, 重置数据库 } from '../model/database/migrate';
import { 浏览器迁移列表 } from '../model/project/migrations';

/** 每个宿主在回答第一个请求之前做一次。 */
export const 准备数据库 = (): Promise<void> => 迁移到最新(全局数据库管理器.获得句柄(), 浏览器迁移列表);

/** 所有账号和记录都没有了，像第一次启动一样。 */
export const 清空数据库 = (): Promise<void> => 重置数据库(全局数据库管理器.获得句柄(), 浏览器迁移列表);
