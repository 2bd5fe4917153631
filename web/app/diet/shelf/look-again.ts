import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 读取装备文档, type 问法 } from '../../shell/data/products';

export type 写过的 = { 原来: readonly 装备[]; 新的: readonly 装备[] };

/** 每次写入都会变、却不是人改的那些不算。 */
export const 样子 = ({ version: _版本, updatedAt: _改于, createdAt: _建于, prohibitedToday: _禁用, ...其余 }: 装备) =>
  其余;
const 一样 = (甲: 装备, 乙: 装备 | undefined) => 乙 !== undefined && 排好(甲) === 排好(乙);
const 排好 = (一件: 装备) =>
  JSON.stringify(
    Object.entries(样子(一件))
      .filter(([, 值]) => 值 !== undefined)
      .sort(),
  );

/** 架上现在是不是那次写下的样子：只看那次动过的几件。 */
export function 写成了({ 原来, 新的 }: 写过的, 现在的: readonly 装备[]): boolean {
  const 找 = (装备们: readonly 装备[], id: string) => 装备们.find((一件) => 一件.id === id);
  return (
    新的.every((一件) => 原来.includes(一件) || 一样(一件, 找(现在的, 一件.id))) &&
    原来.every(({ id }) => 找(新的, id) || !找(现在的, id))
  );
}

/**
 * 断了网，看不到存没存下：过一会儿再去看。已经存下了，就把随后的事做完。
 * `问` 认定了原来那个人：换了人就不再看。
 */
export function 回头再看(那次: 写过的, 问: 问法, 随后: () => Promise<void>): void {
  const 节奏 = new 重试节奏(() => void 去看());
  async function 去看(): Promise<void> {
    try {
      if (写成了(那次, (await 读取装备文档(true, 问))?.assets ?? [])) await 随后();
    } catch (错误) {
      if (错误 instanceof 网络请求错误) 节奏.没成();
      else void 获得网页日志().warn('没能接着做完装备的事', 错误);
    }
  }
  节奏.没成();
}
