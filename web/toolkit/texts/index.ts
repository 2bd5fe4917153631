import { 填入文案, 是英文, 格式化数字 } from './pair';
import { 全部固定词条, 项目词条 } from './tables';
import type { 词条表 } from './tables/row';

export { 填入文案, 格式化数字, 格式化日期, 英文单复数, 选择语言文案 } from './pair';

export type 固定词条键 = keyof typeof 全部固定词条;
export type 项目词条键 = keyof typeof 项目词条;

const 固定文案 = new Map(Object.entries<词条表[string]>(全部固定词条));

export function 翻译固定文案(键: 固定词条键): string {
  return 全部固定词条[键][是英文() ? 1 : 0];
}

/** 键来自数据时用它，例如题目原文、错误种类；没有登记的键会抛错。 */
export function 翻译已登记原文(键: string): string {
  const 文案 = 固定文案.get(键);
  if (!文案) throw new Error(`缺少固定文案词条: ${键}`);
  return 文案[是英文() ? 1 : 0];
}

/** 登记过的原文，或由“、”连起来的几条，会被翻译；其余照原样显示。 */
export function 翻译脚本或保留输入(原文: string): string {
  if (固定文案.has(原文)) return 翻译已登记原文(原文);
  const 各段 = 原文.split('、');
  const 都登记过 = 各段.length > 1 && 各段.every((段) => 固定文案.has(段));
  return 都登记过 ? 各段.map(翻译已登记原文).join(', ') : 原文;
}

export function 翻译项目词条(键: 项目词条键): string {
  return 项目词条[键][是英文() ? 1 : 0];
}

export function 翻译项目数量(键: 项目词条键, 数量: number): string {
  const 文案 = 翻译项目词条(键).replace(/\{count\?([^|}]*)\|([^}]*)\}/g, (_, 单数: string, 复数: string) =>
    数量 === 1 ? 单数 : 复数,
  );
  return 填入文案(文案, { count: 格式化数字(数量) });
}

export function 翻译项目姓名(键: 项目词条键, 姓名: string): string {
  return 填入文案(翻译项目词条(键), { name: 姓名 });
}

export function 翻译项目日期(键: 项目词条键, 日期: string): string {
  return 填入文案(翻译项目词条(键), { date: 日期 });
}

export function 翻译协议完成说明(日期: string, 完成: number, 总数: number): string {
  return 填入文案(翻译项目词条('协议完成说明'), { date: 日期, done: 格式化数字(完成), total: 格式化数字(总数) });
}
