/*
 * Contracts for password sign-in, registration, a user's own details and the system settings.
 * Bodies are strict, so unknown fields are refused. Resetting a password and reading or changing
 * the full settings need the admin identity, while a separate public contract exposes just the
 * registration switch.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 可存标识模式 } from '../storable-id';
import { 定契约 } from './contract';

const 用户名错误 = ['用户名不能包含空格', '用户名不能为空', '用户名过短', '用户名过长'] as const;

const 密码错误 = ['密码不能包含空格', '密码不能为空', '密码过短', '密码过长'] as const;

/**
 * An unknown user and a wrong password share one failure, so the answer does not reveal which
 * names exist.
 */
export const 密码登录契约 = 定契约({
  路径: '/api/project/login',
  身份: '公开',
  正文: z.strictObject({ userName: 限长文本(1000), userPassword: 限长文本(1000) }),
  失败: ['用户不存在或密码错误', '尝试次数太多，请稍后再试'],
  成功: z.object({ token: z.string() }),
});

/**
 * The limit of 1000 just bounds the request; a name or password too short or too long by the
 * service's own rules comes back as a listed failure. The name also has to pass the storable-id
 * schema.
 */
export const 注册契约 = 定契约({
  路径: '/api/project/register',
  身份: '公开',
  正文: z.strictObject({ userName: 限长文本(1000, 可存标识模式), userPassword: 限长文本(1000) }),
  失败: ['用户名已存在', ...用户名错误, ...密码错误, '注册未启用', '尝试次数太多，请稍后再试'],
  成功: z.object({}),
});

export const 用户信息契约 = 定契约({
  路径: '/api/user/get-user-info',
  正文: z.strictObject({}),
  失败: ['用户不存在'],
  成功: z.object({ id: z.string(), name: z.string(), is_admin: z.boolean() }),
  可重问: true,
});

export const 重设密码契约 = 定契约({
  路径: '/api/user-admin/update-password',
  身份: '管理员',
  正文: z.strictObject({ userId: z.string(), newPassword: z.string() }),
  失败: ['用户不存在', ...密码错误],
  成功: z.object({}),
});

export const 注册开关契约 = 定契约({
  路径: '/api/system/get-enable-registration',
  身份: '公开',
  正文: z.strictObject({}),
  成功: z.object({ enable_register: z.boolean() }),
  可重问: true,
});

export const 系统配置契约 = 定契约({
  路径: '/api/system/get-system-config',
  身份: '管理员',
  正文: z.strictObject({}),
  失败: ['系统配置不存在'],
  成功: z.object({
    id: z.string(),
    is_initialized: z.boolean(),
    enable_register: z.boolean(),
    enable_get_interface_type: z.boolean(),
  }),
  可重问: true,
});

/**
 * Both switches are optional, so one can be sent without restating the other.
 */
export const 修改系统配置契约 = 定契约({
  路径: '/api/system/update-system-config',
  身份: '管理员',
  正文: z.strictObject({ enable_register: z.boolean().optional(), enable_get_interface_type: z.boolean().optional() }),
  失败: ['输入参数错误'],
  成功: z.object({}),
});
