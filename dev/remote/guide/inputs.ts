/*
 * Turns the stored profile and product shelf, both of unknown shape, into the checked facts a
 * skincare guide is written from. Zod schemas replace damaged optional fields with empty values,
 * and 认步骤 settles each product's routine step while the shelf is being parsed. 整理资料 then filters
 * the shelf, gathers the result into 依据 and reports what still needs confirming.
 */
import * as z from 'zod';
import { 名单识别 } from '../../../service/model/project/vorbel-prescription/ingredient-list';
import { 安全回答有效毫秒, 安全回答模式, 安全确认模式 } from '../../../web/toolkit/contracts/api/guide';
import { type 护肤品类别, 护肤品类别模式, 计划类别模式 } from '../../../web/toolkit/contracts/guide-document';
import { 设置 } from '../settings';
import { 先后, 步骤的叫法, 治痘的说法 } from './tables';
import { type 产品, type 依据, 刺激 } from './writer';

const 文字 = z.string().catch('');
/**
 * The catch sits on each nested level, so a bad safety answer clears only itself and leaves the
 * category choices beside it intact.
 */
const 或没有 = <T extends z.ZodType>(模式: T) => 模式.optional().catch(undefined);

const 档案模式 = z.object({
  gender: 文字,
  birthday: 文字,
  baumannType: 文字,
  activityLevel: 文字,
  bedtime: 文字,
  allergies: 文字,
  skinConcerns: z.array(z.string()).catch([]),
  onboardTasks: 或没有(z.object({ menstrual: z.boolean() })),
  onboardingDecisions: 或没有(z.object({ gear: z.string() })),
  onboardingStages: 或没有(
    z.object({
      protocolPreferences: 或没有(z.object({ categories: z.array(计划类别模式) })),
      safetyScreen: 或没有(安全确认模式),
    }),
  ),
});

type 架上的 = Pick<产品, 'type' | 'role' | 'name'> & Partial<Pick<产品, 'ingredients'>>;
/** 架上写着的步骤；没写，或写的是自己的说法，就照平常的叫法认。再看是不是治痘的；治别的病的药，问一声再排。 */
export function 认步骤({ type, role, name, ingredients = [] }: 架上的): 护肤品类别 | undefined {
  const 写着的 = 护肤品类别模式.exclude(['未分类']).safeParse(role).data;
  if (写着的 || type !== 'skincare') return 写着的;
  // The role is tried before the name, and a matching row without 步骤 still ends the search with
  // undefined. A role of “洗脸后点涂” loses “洗脸后” first, otherwise 洗脸 would make it a 洁面.
  const 叫法 = [role.replace(先后, ''), name].flatMap((话) => 步骤的叫法.find(({ 认 }) => 认.test(话)) ?? [])[0];
  if (叫法) return 叫法.步骤;
  const 药效 = 名单识别(ingredients, false, name).活性.flatMap(({ 强度, 作用 }) => (强度 === '高' ? 作用 : []));
  // This comes before the acne check, so a product whose strong ingredients treat acne and
  // something else stays unplaced.
  if (药效.includes('其他') || 药效.includes('美白')) return undefined;
  const 说的是 = 治痘的说法.test(`${role}\n${name}`) || 刺激({ id: '', type, role, name, ingredients: [] }, '功效');
  return 说的是 || 药效.includes('祛痘') ? '功效' : undefined;
}

/**
 * Only id and type have no fallback: one product without them fails the whole parse.
 */
const 产品们模式 = z.array(
  z
    .object({
      id: z.string(),
      type: z.string(),
      name: 文字,
      role: 文字,
      status: 文字,
      ingredients: z.array(z.string()).catch([]),
      usage: 或没有(z.string()),
      imageUrl: 或没有(z.string()),
    })
    .transform((产品) => ({ ...产品, role: 认步骤(产品) ?? 产品.role })),
);

/** 档案和架子里，写说明书要看的那些。 */
export function 整理资料(档案文档: unknown, 架子: unknown) {
  const 档案 = 档案模式.parse(档案文档 ?? {});
  const 全部产品 = 产品们模式.parse(架子 ?? []);
  const 在用的 = 全部产品.filter(({ status }) => status === 'active');
  // 护肤架上说了：没有成分表的护肤品先不排进计划。
  const 缺成分表的 = 在用的.filter(({ type, ingredients }) => type === 'skincare' && ingredients.length === 0);
  const 选过的类别 = 档案.onboardingStages?.protocolPreferences?.categories ?? [];
  const 安全 = 档案.onboardingStages?.safetyScreen;
  const 依据: 依据 = {
    肤质: 档案.baumannType,
    困扰: 档案.skinConcerns,
    运动: 档案.activityLevel,
    就寝: 档案.bedtime,
    过敏: 档案.allergies,
    类别: [...new Set(['护肤', ...选过的类别])],
    安全: 安全 ? 安全回答模式.parse(安全) : null,
    产品们: 在用的.filter((产品) => !缺成分表的.includes(产品)),
  };
  const 待确认 = 全部产品.filter(({ status }) => status === 'recognizing' || status === 'pending').length;
  // With no stored confirmation the age is counted from time 0.
  const 要确认安全 = !设置.只照约定 && Date.now() - (安全?.confirmedAt ?? 0) > 安全回答有效毫秒;
  return { 档案, 依据, 在用的, 缺成分表的, 待确认, 选过的类别, 要确认安全 };
}
