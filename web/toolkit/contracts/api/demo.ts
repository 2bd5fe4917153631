/*
 * Defines the example interfaces: adding numbers, logging in, managing users, uploading files,
 * pushing messages and calling the desktop shell. Each contract spells out its full path through
 * 定契约 instead of using the application prefix, and states its own role. Most bodies are strict
 * objects, so an unexpected key is an error rather than being dropped.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 可存标识模式 } from '../storable-id';
import { 定契约 } from './contract';

/**
 * `{ a: 1, b: 2 }` parses, while `{ a: 1, b: 2, c: 3 }` is refused because of the extra key.
 */
export const 加法契约 = 定契约({
  路径: '/api/demo/base/add',
  身份: '公开',
  正文: z.strictObject({ a: z.number(), b: z.number() }),
  成功: z.object({ res: z.number() }),
});

export const 示例登录状态契约 = 定契约({
  路径: '/api/demo/auth/is-login',
  身份: '公开',
  正文: z.strictObject({}),
  成功: z.object({ isLogin: z.boolean() }),
});

export const 示例登录契约 = 定契约({
  路径: '/api/demo/auth/login',
  身份: '公开',
  正文: z.strictObject({ userName: 限长文本(1000), userPassword: 限长文本(1000) }),
  失败: ['用户不存在或密码错误', '尝试次数太多，请稍后再试'],
  成功: z.object({ token: z.string() }),
});

/**
 * Pages start at 1 and hold at most 100 rows. `orderBy` and `filter` are strict inside as well, so
 * sorting by anything but `id` or `name` is refused.
 */
export const 列出用户契约 = 定契约({
  路径: '/api/demo/crud/user/read',
  身份: '管理员',
  正文: z.strictObject({
    page: z.int().min(1),
    size: z.int().min(1).max(100),
    orderBy: z.array(z.strictObject({ field: z.enum(['id', 'name']), direction: z.enum(['asc', 'desc']) })).optional(),
    filter: z.strictObject({ id: z.string().optional(), name: z.string().optional() }).optional(),
  }),
  成功: z.object({ data: z.array(z.object({ id: z.string(), name: z.string() })), total: z.number() }),
});

/**
 * `isAdmin` becomes false when left out, so an admin is created only when asked for explicitly.
 */
export const 新建用户契约 = 定契约({
  路径: '/api/demo/crud/user/create',
  身份: '管理员',
  正文: z.strictObject({ name: 可存标识模式, pwd: z.string(), isAdmin: z.boolean().default(false) }),
  失败: ['用户名已存在', '密码过长'],
  成功: z.object({}),
});

/**
 * `newName` uses the same schema as `name` in 新建用户契约, so a rename can't bring in a name that
 * creation would refuse.
 */
export const 改用户名契约 = 定契约({
  路径: '/api/demo/crud/user/update',
  身份: '管理员',
  正文: z.strictObject({ userId: z.string(), newName: 可存标识模式 }),
  失败: ['用户不存在', '用户名已存在'],
  成功: z.object({}),
});

export const 删除用户契约 = 定契约({
  路径: '/api/demo/crud/user/delete',
  身份: '管理员',
  正文: z.strictObject({ id: z.string() }),
  成功: z.object({}),
});

/**
 * `files` is listed in 文件 and not in 正文, because it travels as a form field; the 正文 type in
 * contract.ts joins the two for callers.
 */
export const 示例上传契约 = 定契约({
  路径: '/api/demo/file/upload-file',
  身份: '公开',
  仅远端: true,
  正文: z.object({ description: 限长文本(10_000).optional() }),
  文件: ['files'],
  成功: z.object({ message: z.string(), files: z.array(z.object({ name: z.string(), size: z.int() })) }),
});

export const 接口类型契约 = 定契约({
  路径: '/api/demo/interface-types',
  身份: '公开',
  仅远端: true,
  正文: z.strictObject({}),
  成功: z.object({ types: z.string() }),
});

/**
 * The final answer is empty; the progress itself arrives as 推送 messages, such as `{ step: 2,
 * total: 5 }`.
 */
export const 示例进度契约 = 定契约({
  路径: '/api/demo/ws/progress',
  身份: '公开',
  仅远端: true,
  正文: z.strictObject({}),
  成功: z.object({}),
  推送: z.object({ step: z.int(), total: z.int() }),
});

export const 示例推送契约 = 定契约({
  路径: '/api/demo/ws/ws-test',
  身份: '公开',
  仅远端: true,
  正文: z.strictObject({}),
  成功: z.object({}),
  推送: z.object({ data: z.string() }),
});

/**
 * `as const` keeps 身份 as the literal `公开`; widened to `string`, it would no longer fit 契约 when
 * spread below.
 */
const 桌面外壳 = { 身份: '公开', 仅远端: true, 成功: z.object({}) } as const;
export const 桌面提示框契约 = 定契约({ ...桌面外壳, 路径: '/api/demo/electron/dialog', 正文: z.strictObject({}) });
export const 桌面焦点契约 = 定契约({
  ...桌面外壳,
  路径: '/api/demo/electron/set-focus',
  正文: z.strictObject({ value: z.boolean() }),
});
