/*
 * Turns a failure into text for the person: validation errors name the limits, others get their
 * own message or a general fallback.
 */
import * as z from 'zod';
import { 双语 } from '../../../toolkit/texts/pair';
import { 取错误文字 } from '../../shell/kit/error-text';

export const 旅程错误文字 = (错误: unknown): string =>
  错误 instanceof z.ZodError
    ? 双语(
        '请填写真实感受；分享标题最多 52 字，每组清单最多三项。',
        'Add your words; titles allow 52 characters, lists up to three items.',
      )
    : 取错误文字(错误, 双语('没有成功，请再试一次。', 'That did not work. Please try again.'));
