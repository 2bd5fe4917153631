/*
 * Decides whether advertising measurement applies, going by a configured advertiser id, and asks
 * for permission through a forced choice dialog. Asking does not check the id itself, so callers
 * need to test that first.
 */
import * as z from 'zod';
import { getRawEnv } from '../../../toolkit/contracts/settings';
import { 创建图标 } from '../../../toolkit/icons';
import { 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';
import { 创建选择正文, 询问必选 } from './forced-choice';

/** 没有投放广告，就没有效果要统计，也就不问。 */
export const 要统计广告效果 = (): boolean =>
  getRawEnv(z.object({ VORBEL_XHS_ADVERTISER_ID: z.string() })).VORBEL_XHS_ADVERTISER_ID !== '';

/**
 * Resolves to true for allowing and false for refusing; nothing is stored here.
 */
export function 询问广告效果统计(根: HTMLElement | ShadowRoot): Promise<boolean> {
  const 请求 = 选择语言文案(
    () => '想用设备的广告标识（OAID），以及应用的激活和注册，来了解小红书广告有没有效果。',
    () =>
      'We would like to use the device advertising identifier (OAID) and the app’s activation and sign-up events to see whether our ads on Xiaohongshu work.',
  );
  return 询问必选(根, {
    标题: 翻译固定文案('允许广告效果统计？'),
    消息: '',
    图标: 创建图标('lock', 27),
    正文元素: 创建选择正文(
      [请求, 翻译固定文案('不含聊天、照片或健康正文。你可以随时在应用设置中修改选择。')],
      翻译固定文案('不允许也能正常使用。'),
    ),
    取消文本: 翻译固定文案('不允许'),
    确定文本: 翻译固定文案('允许'),
  });
}
