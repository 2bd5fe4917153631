import { 对比们 as 展柜 } from './cabinet';
import { 对比们 as 布料 } from './cloth';
import { 对比们 as 元素 } from './elements';
import { 打卡, 对比们 as 本地服务 } from './local-service';
import { type 对比结果, 比较, 比较增长 } from './run-in-page';
import { 对比们 as 查看器 } from './viewers';

/** 由 scripts/bench.ts 在浏览器里调用；名字里含有筛选词的才跑。 */
export async function 全部比较(筛选: string): Promise<对比结果[]> {
  const 结果们: 对比结果[] = [];
  for (const 项 of [...元素, ...查看器, ...布料, ...展柜, ...本地服务, 打卡].filter(({ 名称 }) =>
    名称.includes(筛选),
  )) {
    结果们.push(...(await ('做' in 项 ? 比较增长(项) : 比较(项))));
  }
  return 结果们;
}
