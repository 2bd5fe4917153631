/*
 * Contracts for changing the nickname, avatar and phone number. The phone change takes its number
 * rule and code failures from sign-in, so both places give the same messages.
 */
import * as z from 'zod';
import { 限长文本 } from '../limited-text';
import { 定远端契约, 认得才重问 } from './contract';
import { 手机号模式, 验证码错误 } from './sign-in';

export const 昵称最多字数 = 40;

/**
 * Trimming comes before the minimum, so a nickname of spaces is refused.
 */
export const 改昵称契约 = 定远端契约('profile/update', {
  正文: z.object({ nickname: 限长文本(昵称最多字数, z.string().trim()).min(1) }),
  成功: z.object({ nickname: z.string() }),
  办一次: true,
  同一样: () => '昵称',
});

/** 只能是自己传的文件。 */
export const 改头像契约 = 定远端契约('profile/avatar', {
  正文: z.object({ avatarUrl: 限长文本(500) }),
  失败: ['照片不存在'],
  成功: z.object({ avatarUrl: z.string() }),
  办一次: true,
  同一样: () => '头像',
});

/** 已经是自己的号码，再绑一次也算成功。 */
export const 绑定手机号契约 = 定远端契约('me/phone/confirm', {
  正文: z.object({ phone: 手机号模式, code: z.string().regex(/^\d{6}$/), verificationId: 限长文本(100) }),
  失败: [...验证码错误, '这个手机号已绑定其他账号'],
  成功: z.object({ phone: z.string() }),
  可重问: 认得才重问,
});
