/*
 * Describes saving and reading the app's update channels and manuals. Saving needs an
 * administrator, while reading is public and fills in defaults for an unpublished channel.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 定契约, 定远端契约, 应用前缀 } from './contract';

/** 应用只打开 https 的地址；空的表示这条渠道还没有配置。 */
const 地址模式 = z.url({ protocol: /^https$/ }).nullable();

/**
 * Exactly three numbers without leading zeros: 2.3.0 passes, 2.03.0 and 2.3.0-beta do not.
 */
const 渠道模式 = z.strictObject({
  version: z.string().regex(/^(0|[1-9]\d*)\.(0|[1-9]\d*)\.(0|[1-9]\d*)$/),
  downloadUrl: 地址模式,
  forceUpdate: z.boolean(),
});

const 安卓渠道模式 = 渠道模式.extend({ storeName: z.string().min(1) });

const 说明书模式 = z.strictObject({ title: z.string(), url: 地址模式 });

/** 没有发布过的渠道，版本还是空的。 */
const 现在的 = 渠道模式.extend({ version: z.string().default(''), forceUpdate: z.boolean().default(false) });
const 现在的安卓 = 现在的.extend({ storeName: z.string().default('') });
export const 更新模式 = z.object({ android: 现在的安卓, ios: 现在的, harmony: 现在的, electron: 现在的 });

export const 各语言说明书模式 = z.record(语言模式, 说明书模式);

/**
 * Strict options make a request save exactly one channel; a body with both ios and android fits
 * none.
 */
export const 保存应用更新契约 = 定远端契约('app-update/save', {
  身份: '管理员',
  正文: z.union([
    z.strictObject({ android: 安卓渠道模式 }),
    z.strictObject({ ios: 渠道模式 }),
    z.strictObject({ harmony: 渠道模式 }),
    z.strictObject({ electron: 渠道模式 }),
  ]),
  成功: z.object({}),
});

/**
 * A request may name just some languages, where z.record over enum keys would demand them all.
 */
export const 保存使用说明契约 = 定远端契约('app-manual/save', {
  身份: '管理员',
  正文: z.partialRecord(语言模式, 说明书模式),
  成功: z.object({}),
});

const 公开设置 = { 身份: '公开', 仅远端: true, 正文: z.object({}), 整份写回: true } as const;
export const 应用更新契约 = 定契约({ ...公开设置, 路径: `${应用前缀}app-update/get`, 成功: 更新模式 });
export const 使用说明契约 = 定契约({ ...公开设置, 路径: `${应用前缀}app-manual/get`, 成功: 各语言说明书模式 });
