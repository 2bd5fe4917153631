/*
 * Contracts for checking the login state, signing in locally, and reading or changing the theme.
 * Bodies are strict, so an extra field is refused instead of dropped.
 */
import * as z from 'zod';
import { 定契约 } from './contract';

export const 主题模式 = z.enum(['系统', '亮色', '暗色']);

export const 登录状态契约 = 定契约({
  路径: '/api/project/is-login',
  身份: '公开',
  正文: z.strictObject({}),
  成功: z.object({ isLogin: z.boolean() }),
  可重问: true,
});

export const 本地登录契约 = 定契约({
  路径: '/api/project/local-login',
  身份: '公开',
  正文: z.strictObject({}),
  失败: ['未开启本地模式', '默认系统用户不存在'],
  成功: z.object({ token: z.string() }),
});

export const 用户配置契约 = 定契约({
  路径: '/api/user/get-user-config',
  正文: z.strictObject({}),
  失败: ['用户配置不存在'],
  成功: z.object({ id: z.string(), theme: 主题模式 }),
  可重问: true,
});

/**
 * Setting the same theme again ends in the same state, so a repeat does no harm.
 */
export const 修改用户配置契约 = 定契约({
  路径: '/api/user/update-user-config',
  正文: z.strictObject({ theme: 主题模式 }),
  失败: ['输入参数错误'],
  成功: z.object({}),
  可重问: true,
});
