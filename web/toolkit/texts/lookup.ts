/*
 * Turns word tables into translators. 叠上 builds one layer of lookup over another, so a caller's
 * own tables win over the shared ones beneath. The language is read at each lookup, so a
 * translator made once follows a later language change.
 */
import { 填入文案, 是英文 } from './pair';
import { 固定词条 } from './tables/general';
import { 项目词条 } from './tables/project';
import { 原因词条 } from './tables/reasons';
import { 两种语言, type 词条表 } from './tables/row';

/**
 * The conditional spreads over a union of tables, giving every table's keys; a plain keyof would
 * keep just the keys they share.
 */
type 各表的键<表> = 表 extends unknown ? keyof 表 & string : never;
export type 固定词条键 = 各表的键<typeof 固定词条 | typeof 原因词条>;
export type 项目词条键 = 各表的键<typeof 项目词条>;

type 查 = (键: string) => string | undefined;

/** 同一个键出现在几张表里时，后面的表说了算；都没有再问底下那一层。 */
function 叠上(表们: 词条表[], 底下?: 查): 查 {
  const 行们 = new Map(表们.flatMap((表) => Object.entries(表)));
  return (键) => {
    const 行 = 行们.get(键);
    return 行 === undefined ? 底下?.(键) : 两种语言(键, 行)[是英文() ? 1 : 0];
  };
}

const 查共用固定 = 叠上([原因词条, 固定词条]);
const 查共用项目 = 叠上([项目词条]);

/** 认得共用词条和这几张表的固定文案函数。表跟着调用者一起下载，类型里也只有它们的键。 */
export function 带上固定词条<表们 extends 词条表[]>(...表们: 表们) {
  const 查 = 叠上(表们, 查共用固定);
  return {
    /** 绕过类型给的键若不在表里，什么也得不到。 */
    翻译固定文案: 查 as (键: 固定词条键 | 各表的键<表们[number]>) => string,

    /** 键来自数据时用它，例如题目原文、错误种类；没有登记的键会抛错。 */
    翻译已登记原文(键: string): string {
      const 文案 = 查(键);
      if (文案 === undefined) throw new Error(`缺少固定文案词条: ${键}`);
      return 文案;
    },

    /** 登记过的原文，或由“、”连起来的几条，会被翻译；其余照原样显示。 */
    翻译脚本或保留输入(原文: string): string {
      const 各段 = 原文.split('、').map(查);
      // In English, with 饮食词条 passed in, “鸡蛋、牛奶” gives “Egg, Milk”; one unknown piece keeps the
      // whole input unchanged.
      return 查(原文) ?? (各段.includes(undefined) ? 原文 : 各段.join(', '));
    },
  };
}

/** 同上，给项目词条。 */
export function 带上项目词条<表们 extends 词条表[]>(...表们: 表们) {
  type 键 = 项目词条键 | 各表的键<表们[number]>;
  const 翻译项目词条 = 叠上(表们, 查共用项目) as (键: 键) => string;
  return {
    翻译项目词条,
    翻译项目数量(键: 键, 数量: number): string {
      // Picks the plural branch before filling numbers: “{count} {count?entry has|entries have}”
      // becomes “1 entry has” or “3 entries have”.
      const 文案 = 翻译项目词条(键).replace(/\{count\?([^|}]*)\|([^}]*)\}/g, 数量 === 1 ? '$1' : '$2');
      return 填入文案(文案, { count: 数量 });
    },
    翻译项目姓名: (键: 键, 姓名: string) => 填入文案(翻译项目词条(键), { name: 姓名 }),
    翻译项目日期: (键: 键, 日期: string) => 填入文案(翻译项目词条(键), { date: 日期 }),
  };
}
