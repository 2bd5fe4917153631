/*
 * Defines the shape of the summary handed to pages as a zod schema, derives the type from it and
 * supplies an empty value.
 */
import * as z from 'zod';

/** 外壳在启动时读好、交给各页的一份概况；怎么读是首页的事。 */
export const 首页摘要模式 = z.object({
  /** 只数到 1：用它的人只问有没有，数全了要把每份计划整个读来。 */
  协议数: z.number(),
  /** 今天的。 */
  饮食记录数: z.number(),
  记忆数: z.number(),
  装备数: z.number(),
  基本资料完成: z.boolean(),
  肤质完成: z.boolean(),
  生理期完成: z.boolean(),
  性别: z.enum(['male', 'female']).nullable(),
  功能引导完成: z.boolean(),
  装备选择完成: z.boolean(),
  今日餐次数: z.number(),
  /** 有照片、还没记食物的。 */
  今日只拍了的餐: z.array(z.string()).default([]),
  今日热量: z.number(),
  今日饮食照片: z.array(z.string()),
  装备照片: z.array(z.string()),
  首页标签: z.array(z.string()),
});
export type 首页摘要 = z.infer<typeof 首页摘要模式>;

/**
 * One shared object, arrays included, so changing it in place would show up for everyone who uses
 * it. 今日只拍了的餐 must be written out because the default applies only when parsing.
 */
export const 空首页摘要: 首页摘要 = {
  协议数: 0,
  饮食记录数: 0,
  记忆数: 0,
  装备数: 0,
  基本资料完成: false,
  肤质完成: false,
  生理期完成: false,
  性别: null,
  功能引导完成: false,
  装备选择完成: false,
  今日餐次数: 0,
  今日只拍了的餐: [],
  今日热量: 0,
  今日饮食照片: [],
  装备照片: [],
  首页标签: [],
};
