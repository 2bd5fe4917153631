/*
 * Works out what the plan area of the home page has to say. 推导首页协议状态 folds the plan flag, the
 * profile summary and the generation status into one tagged state, or null when no special card is
 * due. 选引导气泡 then reads that state, together with the first-guide phase, to pick a hint. Nothing
 * is stored here, so the same input gives the same answer.
 */
import type { 生成预检 } from '../../../toolkit/contracts/api/guide';
import type { 说明书 } from '../../../toolkit/contracts/guide-document';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 首次引导阶段 } from '../../protocol/first-guide';
import type { 生成缘由 } from '../../protocol/generation/guide-task';
import { 翻译固定文案 } from '../../protocol/generation/texts';
import type { 说明书草稿 } from '../../protocol/guide/lookups';
import type { 首页摘要 } from '../../shell/frame/home-summary';

/** 服务那边正在替这个人做的、做完了等他看的。 */
export type 首页生成状态 = {
  协议生成: 'generating' | 'failed' | null;
  任务: (生成缘由 & { 采纳中: boolean }) | null;
  草稿: 说明书草稿 | null;
  最近失败: 生成缘由 | null;
  预检: Pick<生成预检, 'draft' | 'pendingAssets' | 'generating' | 'accepting'> | null;
};
export const 无事发生: 首页生成状态 = { 协议生成: null, 任务: null, 草稿: null, 最近失败: null, 预检: null };

type 过期 = { 原因: 'gear' | 'other'; 新增装备: string[]; 移除装备: string[] };
type 有草稿 = { 报告id: string; 说明书: 说明书 };
/**
 * 状态 is the tag: checking it tells TypeScript which other fields exist, such as 说明书 on the two
 * draft states.
 */
export type 首页协议状态 =
  | { 状态: '旧生成中' }
  | ({ 状态: '进行中'; 采用中: boolean } & 生成缘由)
  | ({ 状态: '草稿过期'; 过期: 过期; 识别中数量: number } & 有草稿)
  | ({ 状态: '草稿' } & 有草稿)
  | ({ 状态: '说明书失败' } & 生成缘由)
  | { 状态: '失败' | '待生成'; 已有装备: boolean };

/** 建档的几步，各自做没做完；生理期只问女生。 */
export const 列出建档步骤 = (摘要: 首页摘要) =>
  (
    [
      ['肤质测试', 摘要.肤质完成],
      ['基本信息', 摘要.基本资料完成],
      ['生理期', 摘要.生理期完成],
      ['装备添加', 摘要.装备选择完成],
    ] as const
  ).filter(([名]) => 名 !== '生理期' || 摘要.性别 === 'female');

/** 先对上的规则算数；都对不上，就是平常的周卡或建档进度。 */
export function 推导首页协议状态(有协议: boolean, 摘要: 首页摘要, 生成: 首页生成状态): 首页协议状态 | null {
  const { 协议生成, 任务, 草稿, 最近失败, 预检 } = 生成;
  // This comes first, so it hides even a finished draft or an existing plan.
  if (协议生成 === 'generating') return { 状态: '旧生成中' };
  // Someone who already has a plan doesn't see a running task; the checks go on to the draft
  // below.
  if (!有协议 && 任务) return { 状态: '进行中', 采用中: 任务.采纳中, 原因: 任务.原因, 复盘: 任务.复盘 };
  // The preflight may describe another report. With a draft '新' and a stale preflight for '别的',
  // the ids differ and the draft counts as current.
  if (草稿 && 预检?.draft?.stale && 预检.draft.reportId === 草稿.报告id) {
    const { staleReason = 'other', addedGear, removedGear } = 预检.draft;
    const 过期 = { 原因: staleReason, 新增装备: addedGear, 移除装备: removedGear };
    return { 状态: '草稿过期', ...草稿, 过期, 识别中数量: 预检.pendingAssets };
  }
  if (草稿) return { 状态: '草稿', ...草稿 };
  // Drafts are handled above, so they show even beside a plan; the failures and the ready-to-build
  // state below are for people without one.
  if (有协议) return null;
  // Checked before the profile steps, so a failed guide stays visible even when the profile is
  // incomplete.
  if (最近失败) return { 状态: '说明书失败', ...最近失败 };
  if (!列出建档步骤(摘要).every(([, 完成]) => 完成)) return null;
  return { 状态: 协议生成 === 'failed' ? '失败' : '待生成', 已有装备: 摘要.装备数 > 0 };
}

/** 第一份计划的路上，绒豆在卡片下面指路。 */
export function 选引导气泡(阶段: 首次引导阶段 | null, 状态: 首页协议状态 | null, 要说计划好了: boolean): string | null {
  if (阶段 === 'active' && 状态?.状态 === '进行中' && !状态.采用中)
    return 双语('先回家等一会儿', 'Let’s wait at home for now');
  if (阶段 === 'active' && 状态?.状态 === '草稿') return 翻译固定文案('皮肤说明书好了，先看看');
  // A null 阶段 passes this test too; what blocks the hint is 'done' or any card state.
  if (阶段 !== 'done' && !状态 && 要说计划好了)
    return 双语('护肤计划生成好啦，带你去看看', 'Your plan is ready, let me show you');
  return null;
}
