import { v4 as 新编号 } from 'uuid';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 写入存储, 尽量写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';

const 编号键 = (用户id: string, 盒号: number) => `${用户键(每用户存储键.拆盒操作编号, 用户id)}:${盒号}`;
/** 存储关着时，至少这一页里的重试用的是同一个。 */
const 存不下的编号 = new Map<string, string>();

const 留着的 = (键: string) => 读取存储(键) ?? 存不下的编号.get(键);

/** 有就是去开过这个盒子，还没看到揭晓：回答也许丢了，盒子也许已经开了。 */
export const 留着的编号 = (用户id: string, 盒号: number): string | undefined => 留着的(编号键(用户id, 盒号));

/** 从第一次请求留到揭晓：回答丢了再问，得到的还是那一只。 */
export function 取操作编号(用户id: string, 盒号: number): string {
  const 键 = 编号键(用户id, 盒号);
  const 编号 = 留着的(键) ?? 新编号();
  尽量写入存储(键, 编号);
  if (读取存储(键) === null) 存不下的编号.set(键, 编号);
  return 编号;
}

/** `编号` 已经不是留着的那个，就是下一个盒子的了：不动它。 */
export function 丢掉操作编号(用户id: string, 盒号: number, 编号: string | undefined): void {
  const 键 = 编号键(用户id, 盒号);
  if (留着的(键) !== 编号) return;
  存不下的编号.delete(键);
  try {
    写入存储(键, null);
  } catch (错误) {
    void 获得网页日志().warn('清除拆盒操作编号失败', 错误);
  }
}
