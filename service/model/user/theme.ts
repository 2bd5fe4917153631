/*
 * Restricts the theme setting to system, light or dark.
 */
import * as z from 'zod';

export const 主题模式 = z.enum(['系统', '亮色', '暗色']);
