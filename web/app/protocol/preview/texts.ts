/*
 * Turns errors, product names, dates and plan changes into the Chinese or English text a plan
 * preview shows. Errors fall through a chain from network trouble to a translated code. Date
 * labels share one UTC formatter, and the out-of-date notice shortens its product lists with 列出名称.
 * No state is kept between calls.
 */
import { 服务不可用码 } from '../../../toolkit/contracts/envelope';
import {
  是网络错误码,
  有话可说,
  网络请求错误,
  翻译错误码,
  解析服务不可用标记,
} from '../../../toolkit/request/failure-texts';
import { 双语, 格式化数字, 格式化日期, 英文单复数 } from '../../../toolkit/texts/pair';

/** 服务没有答话，不等于出了问题。 */
export const 没等到回答 = (错误: unknown): boolean => 错误 instanceof 网络请求错误 && 是网络错误码(错误.错误码);

export function 生成错误文案(错误: unknown, 兜底: string): string {
  // Tested first, so a request that got no answer shows this text even when the error carries a
  // message of its own.
  if (没等到回答(错误))
    return 双语(
      '可能是网慢，也可能是服务正忙。填过的都还在：可以再试一次，也可以先退出，晚点接着来。',
      'The network may be slow, or the service busy. Everything you entered is kept: try again, or leave and come back later.',
    );
  if (!有话可说(错误)) return 兜底;
  // The unavailable state is recognised either by the message itself or by a marker in the error
  // code of a 网络请求错误.
  return 错误.message === 服务不可用码 || (错误 instanceof 网络请求错误 && 解析服务不可用标记(错误.错误码))
    ? 双语(
        '生成服务暂时不可用，请稍后再试。',
        'The generation service is temporarily unavailable. Please try again later.',
      )
    : 翻译错误码(错误.message);
}

/**
 * Names A, B, C give "A, B and more" in English; two names get no suffix and an empty list gives
 * an empty string.
 */
export const 列出名称 = (名字们: readonly string[]): string =>
  名字们.slice(0, 2).join(双语('、', ', ')) + (名字们.length > 2 ? 双语(' 等', ' and more') : '');

/**
 * Parsing and formatting both use UTC, so 2026-03-03 stays 3 March west of Greenwich too. timeZone
 * comes after the spread so that 选项 cannot override it.
 */
export const 写日期 = (日期: string, 选项: Intl.DateTimeFormatOptions): string =>
  格式化日期(new Date(`${日期}T00:00:00Z`), { ...选项, timeZone: 'UTC' });

export const 计划星期标签 = (日期: string): string => 写日期(日期, { weekday: 'short' });
export const 计划日标签 = (日期: string): string =>
  `${计划星期标签(日期)} · ${写日期(日期, { month: 'long', day: 'numeric' })}`;

export const 期号文案 = (期: number): string => 双语(`第 ${期} 期`, `Plan ${期}`);
export const 第几天文案 = (天: number): string => 双语(`第 ${天} 天`, `Day ${天}`);
export const 连续打卡文案 = (天: number): string =>
  双语(`连续打卡 ${格式化数字(天)} 天`, `${格式化数字(天)}-day streak`);

type 过期情况 = { 原因: 'gear' | 'other'; 新增装备: readonly string[]; 移除装备: readonly string[] };

export function 草稿过期说明({ 原因, 新增装备, 移除装备 }: 过期情况): string {
  const [加, 减] = [新增装备.length, 移除装备.length];
  // A 'gear' reason with two empty lists also lands here, so below this point at least one count
  // is above zero.
  if (原因 === 'other' || 加 + 减 === 0) {
    return 双语(
      '你的资料、护肤品的成分表（比如刚补了成分表）或我们排计划的方法有更新，这份皮肤说明书是按旧情况算的，重新生成一份就能对上。',
      'Your info, a product’s ingredient list (for example one you just added) or the way we build plans has been updated, so this skin guide was built on older details. Regenerate it to catch up.',
    );
  }
  const [加的, 减的] = [列出名称(新增装备), 列出名称(移除装备)];
  const 件 = (数: number) => `skincare ${英文单复数(数, 'product', 'products')}`;
  // The three sentences are built before one is picked: 加 = 2 with 减 = 0 picks 只加.
  const 句子 = {
    都有: 双语(
      `你生成皮肤说明书后又加了 ${加} 件护肤品（${加的}），拿掉了 ${减} 件（${减的}），这份说明书还没算进去。`,
      `Since your skin guide was built you added ${加} ${件(加)} (${加的}) and removed ${减} (${减的}), and this guide does not reflect that.`,
    ),
    只加: 双语(
      `你生成皮肤说明书后又加了 ${加} 件护肤品（${加的}），这份说明书还没算进去。`,
      `You added ${加} more ${件(加)} (${加的}) after this skin guide was built, and this guide does not include ${英文单复数(加, 'it', 'them')}.`,
    ),
    只减: 双语(
      `你生成皮肤说明书后拿掉了 ${减} 件护肤品（${减的}），这份说明书里还有${减 === 1 ? '它' : '它们'}。`,
      `You removed ${减} ${件(减)} (${减的}) after this skin guide was built, and this guide still counts ${英文单复数(减, 'it', 'them')}.`,
    ),
  }[减 === 0 ? '只加' : 加 === 0 ? '只减' : '都有'];
  return 句子 + 双语('按最新的护肤架重新生成一份。', ' Regenerate it from your latest skincare shelf.');
}
