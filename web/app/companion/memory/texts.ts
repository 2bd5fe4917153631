/*
 * Holds the memory wording and the small rules for reading a memory's category, text and weight,
 * shared by the universe and thoughts views so that both judge a record alike.
 */
import { 双语, 带上固定词条 } from '../../../toolkit/texts';
import { 记忆词条 } from '../../../toolkit/texts/tables/memory';
import type { 长期记忆 } from '../../shell/data/memories';

export const { 翻译固定文案 } = 带上固定词条(记忆词条);

export const 记忆分类组 = ['最近', '习惯', '偏好', '困扰'];

const 分类英文 = new Map(
  Object.entries({
    ...{ 最近: 'Lately', 习惯: 'Habits', 偏好: 'Likes', 困扰: 'Concerns' },
    ...{ 爱好: 'Hobbies', 未分类: 'Unsorted', 记忆: 'Memory' },
  }),
);

/** 服务自己起的分类名照原样显示。 */
export const 记忆分类文案 = (分类: string): string => 双语(分类, 分类英文.get(分类) ?? 分类);
/**
 * `||` also replaces an empty category, so each memory has a group to land in.
 */
export const 取分类 = ({ category }: 长期记忆): string => category || '未分类';
export const 记忆展示文本 = ({ content }: 长期记忆): string => content.trim();
/**
 * A missing weight counts as 1, which is not important; 2 is.
 */
export const 是重点 = ({ weight }: 长期记忆): boolean => (weight ?? 1) > 1;
