/*
 * Reads a daily health summary through the native plugin. The permission request and the read both
 * run the availability check first, and each failed condition throws an error with translated
 * text.
 */
import * as z from 'zod';
import { 翻译脚本或保留输入 } from '../../../toolkit/texts';
import { VorbelHealth, 在手机上, 有插件, 获得平台 } from './plugins';

const 要读的 = {
  ios: [
    'HKCategoryTypeIdentifierSleepAnalysis',
    'HKQuantityTypeIdentifierStepCount',
    'HKQuantityTypeIdentifierRestingHeartRate',
    'HKQuantityTypeIdentifierActiveEnergyBurned',
  ],
  android: ['sleep', 'steps', 'restingHeartRate', 'activeCalories'],
};
const 可用模式 = z.object({ available: z.boolean(), reason: z.string().optional() });
const 说 = (文字: string) => new Error(翻译脚本或保留输入(文字));

export async function 检查健康数据可用(): Promise<'ios' | 'android'> {
  if (!在手机上()) throw 说('当前平台不支持读取手机健康数据');
  // Every phone platform other than iOS takes the Android path.
  const 系统 = 获得平台() === 'ios' ? 'ios' : 'android';
  const 来源 = 系统 === 'ios' ? 'Apple 健康' : 'Health Connect';
  // Must come before isAvailable, which cannot be asked of a plugin the installed package lacks.
  if (!有插件('VorbelHealth')) throw 说(`当前安装包暂不支持 ${来源}，请更新后再试。`);
  const { available, reason } = 可用模式.parse(await VorbelHealth.isAvailable());
  if (available) return 系统;
  if (系统 === 'android' && reason === 'providerUpdateRequired') throw 说('请安装或更新 Health Connect 后重试');
  throw 说(`当前设备不支持 ${来源}`);
}

export async function 请求健康数据权限(): Promise<void> {
  const 系统 = await 检查健康数据可用();
  const 回答 = await VorbelHealth.requestAuthorization({ read: 要读的[系统] });
  // Looks only at whether the request completed, not at which of the requested types were granted.
  if (!z.object({ completed: z.boolean() }).parse(回答).completed) throw 说('健康数据权限请求未完成');
}

const 可空数 = z.number().nullish();
/**
 * Missing and null values both pass, so a day without sleep data is no error; a number sent as
 * text is.
 */
const 日摘要模式 = z.object({ steps: 可空数, sleepHours: 可空数, restingHeartRate: 可空数, activeCalories: 可空数 });
export type 健康日摘要 = z.infer<typeof 日摘要模式>;

export async function 读取健康日摘要(): Promise<健康日摘要> {
  await 检查健康数据可用();
  return 日摘要模式.parse(await VorbelHealth.readDailySummary());
}
