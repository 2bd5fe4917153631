/*
 * Lists the generation flow's step names, onboarding ones first, and builds the type, the runtime
 * check and two behaviour sets on that list.
 */
import { 资料步骤们 } from '../../questions/onboarding/step-names';

export const 生成步骤们 = [
  ...资料步骤们,
  '安全确认',
  '来源问卷',
  '类别多选',
  '推荐加护肤品',
  '准备清单',
  '再次生成起始',
  '肤质结果',
  '生成',
  '复盘',
  '说明书',
  '说明书草稿',
] as const;
export type 生成步骤 = (typeof 生成步骤们)[number];

export const 是生成步骤 = (名: string): 名 is 生成步骤 => (生成步骤们 as readonly string[]).includes(名);

/** 走过就不再退回去的：返回键不该让人重测一遍，或者再生成一次。 */
export const 不留历史的步骤: ReadonlySet<生成步骤> = new Set(['肤质测试', '肤质结果', '定位引导', '生成']);

/** 服务在写说明书、在排计划时，人停在这两步。 */
export const 在等服务的步骤: ReadonlySet<生成步骤> = new Set(['生成', '说明书']);
