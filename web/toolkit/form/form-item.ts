/*
 * Turns the configuration of a form item into the mutable record that the form works with, and
 * supplies the value check and value copy around it. The record's check closes over the
 * configuration and takes a data snapshot and an abort signal on each run, so the record itself
 * stores no value.
 */
import type { 样式 } from '../base';
import { 双语 } from '../texts/pair';
import type { 可缺, 表单控件协议 } from './control';

export type 表单数据 = Record<string, unknown>;
export type 表单控件 = HTMLElement & 表单控件协议;

/** 写成方法的类型，校验器才能把值写成它自己的类型。 */
export type 校验器 = {
  校验(值: unknown, 数据: 表单数据, 选项: { 信号: AbortSignal }): Promise<string | null>;
}['校验'];

export type 表单项配置 = { 键: string; 组件: 表单控件 } & 可缺<{
  标签: string;
  必填: boolean;
  帮助文本: string;
  额外提示: string;
  /** 大于 1 时占满一行。 */
  宽度: number;
  校验器们: readonly 校验器[];
  /** 这些项变化时，本项的校验作废，可能重新校验。 */
  依赖字段: readonly string[];
  变化时校验: boolean;
  校验防抖毫秒: number;
}>;

export type 表单配置 = { 项列表: readonly 表单项配置[] } & 可缺<{ 初始数据: 表单数据; 元素样式: 样式; 宿主样式: 样式 }>;

/** 一项在表单里的状态。 */
export type 运行项 = {
  键: string;
  组件: 表单控件;
  校验: (数据: 表单数据, 信号: AbortSignal) => Promise<string | null>;
  依赖字段: ReadonlySet<string>;
  变化时校验: boolean;
  校验防抖毫秒: number;
  错误元素: HTMLElement | null;
  当前错误: string | null;
  描述元素标识列表: string[];
  描述文本列表: string[];
  已触碰: boolean;
  已修改: boolean;
  校验代次: number;
  校验控制器: AbortController | null;
};

export function 创建运行项(项: 表单项配置): 运行项 {
  const { 键, 组件, 依赖字段 = [], 变化时校验 = false, 校验防抖毫秒 = 0 } = 项;
  return {
    键,
    组件,
    校验: (数据, 信号) => 校验值(项, 数据, 信号),
    依赖字段: new Set(依赖字段),
    变化时校验,
    校验防抖毫秒,
    错误元素: null,
    当前错误: null,
    描述元素标识列表: [],
    描述文本列表: [],
    已触碰: false,
    已修改: false,
    校验代次: 0,
    校验控制器: null,
  };
}

async function 校验值(项: 表单项配置, 数据: 表单数据, 信号: AbortSignal): Promise<string | null> {
  const { 键, 标签 = 键, 必填 = false, 校验器们 = [] } = 项;
  const 值 = 数据[键];
  // An empty control has to report null, '' or []; undefined is taken as a missing key and rejects
  // the whole check.
  if (值 === undefined) throw new Error(`表单数据缺少字段: ${键}`);
  if (必填 && 是空值(值)) {
    return 双语(`${标签}为必填项`, `${标签} is required`);
  }
  // Validators run one at a time in list order and the first message ends the run, so a later one
  // may rely on the earlier ones having passed.
  for (const 校验 of 校验器们) {
    const 错误 = await 校验(值, 数据, { 信号 });
    if (错误 !== null) return 错误;
  }
  return null;
}

/** false 和 0 是值。 */
function 是空值(值: unknown): boolean {
  if (typeof 值 === 'string') return 值.trim() === '';
  return 值 === null || (Array.isArray(值) && 值.length === 0);
}

/**
 * Copies arrays and plain records at every depth, so that editing the original leaves the copy
 * alone; class instances stay shared.
 */
export function 复制值(值: unknown): unknown {
  if (Array.isArray(值)) return 值.map(复制值);
  if (typeof 值 !== 'object' || 值 === null) return 值;
  // 文件、日期之类不是记录，拆开就坏了。
  const 原型 = Object.getPrototypeOf(值);
  if (原型 !== Object.prototype && 原型 !== null) return 值;
  return Object.fromEntries(Object.entries(值).map(([键, 成员]) => [键, 复制值(成员)]));
}
