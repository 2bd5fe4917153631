/*
 * Holds the wording, icon and colours of each task group in one table, and small functions that
 * read it. Titles go through 翻译固定文案, while counts choose a language with 双语 and then fill in the
 * numbers.
 */
import type { 任务组 } from '../../../toolkit/contracts/plan-document';
import { 填入文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 线条图标名 } from '../../shell/kit/line-icons';
import { 翻译固定文案 } from '../texts';

type 文案 = readonly [中文: string, 英文: string];
/**
 * 标题 is a key for 翻译固定文案, not the text shown.
 */
type 组的样子 = { 标题: Parameters<typeof 翻译固定文案>[0]; 计数: 文案; 图标: 线条图标名; 色: string; 底: string };

/**
 * Shared by 早 and 晚, which both count steps.
 */
const 步数: 文案 = ['已完成 {done} / 共 {n} 步', '{done} of {n} steps done'];

/**
 * Record demands an entry for every 任务组, so a new group without one does not compile.
 */
const 组表: Record<任务组, 组的样子> = {
  早: {
    标题: '分组早上',
    计数: 步数,
    图标: 'sun',
    色: 'var(--打卡成功-护肤色)',
    底: 'var(--打卡成功-护肤底)',
  },
  晚: {
    标题: '分组晚上',
    计数: 步数,
    图标: 'moon',
    色: 'var(--打卡成功-约定色)',
    底: 'var(--打卡成功-约定底)',
  },
  约定: {
    标题: '分组约定',
    计数: ['守住了 {done} / 共 {n} 条', 'Kept {done} of {n}'],
    图标: 'hand',
    色: 'var(--打卡成功-护肤色)',
    底: 'var(--打卡成功-护肤底)',
  },
  记录: {
    标题: '分组记录',
    计数: ['已记 {done} / 共 {n} 条', '{done} of {n} logged'],
    图标: 'bars',
    色: 'var(--成功前景)',
    底: 'var(--提示成功底)',
  },
  补剂: {
    标题: '分组补剂',
    计数: ['已完成 {done} / 共 {n} 项', '{done} of {n} done'],
    图标: 'leaf',
    色: 'var(--信息前景)',
    底: 'var(--提示信息底)',
  },
};

export const 组标题 = (组: 任务组): string => 翻译固定文案(组表[组].标题);
/**
 * For 早 with 2 and 3 this gives “已完成 2 / 共 3 步”.
 */
export const 组计数 = (组: 任务组, done: number, n: number): string => 填入文案(双语(...组表[组].计数), { done, n });
export const 组图标 = (组: 任务组): 线条图标名 => 组表[组].图标;
export const 组颜色 = (组: 任务组): { 色: string; 底: string } => ({ 色: 组表[组].色, 底: 组表[组].底 });
