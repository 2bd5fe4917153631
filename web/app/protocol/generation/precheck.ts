/*
 * Gathers guides, profile, shelf and generation progress in parallel and reduces them to one
 * report on whether generation can start and how far it has got. The newest draft is stale if the
 * shelf differs from its verdicts, if a hash of profile and product data differs from the one
 * stored at first sight, or if the latest safety answers hold a yes that a non-basic guide has not
 * taken in.
 */
import type { 生成预检 } from '../../../toolkit/contracts/api/guide';
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取装备文档 } from '../../shell/data/products';
import type { 用户档案 } from '../../shell/data/profiles';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 取最新草稿, 草稿标识, type 说明书草稿, 读取最近说明书, type 预检结果 } from '../guide/lookups';
import { 读取送过的采纳, 读取采纳中报告id } from './adoption';
import { 确保说明书生成订阅, 说明书生成 } from './guide-task';
import { 最后说的, 读取此刻的档案, 选过的类别 } from './safety-rule';
import { 缺少的步骤 } from './start-step';

/** 只有这一处不答话，不能把人挡在外面。 */
const 最多等进度 = 5000;
const 有成分表 = ({ ingredients }: 装备) => ingredients.length > 0;
const 说了是的 = (安全: Record<string, unknown> = {}) => Object.keys(安全).filter((题) => 安全[题] === true);

/**
 * 说明书里看不出来的，和头一回见到它时比：只记一个数，人的资料不留在设备上。
 * 不比时间：档案上的是设备的钟，说明书上的是服务的钟。先后、空着的写法，服务每次可以不同。
 */
function 资料变过(用户id: string, 标识: string, 资料: unknown[]): boolean {
  const 文字 = 资料.filter(Boolean).sort().join();
  // Rolling 32-bit hash: "ab" gives 97, then 97 * 31 + 98 = 3105. The `| 0` keeps the sum within a
  // signed 32-bit integer.
  const 数 = [...文字].reduce((和, 字) => (Math.imul(和, 31) + 字.charCodeAt(0)) | 0, 0);
  const 键 = 用户键(每用户存储键.草稿照的资料, 用户id);
  // One entry per user holds `标识 数`. An entry for another guide does not split on this 标识, so its
  // number is undefined and the new baseline overwrites it. A mismatch leaves the old number
  // alone, so the draft stays stale on later reads unless the data changes back.
  const 当时 = 读取存储(键)?.split(`${标识} `)[1];
  if (!当时) 写入存储(键, `${标识} ${数}`);
  return Boolean(当时) && 当时 !== String(数);
}

/** 说明书给每件护肤品一个说法：架上多了、少了，它就旧了。没有成分表的本来就不排。 */
function 看草稿({ 报告id, 说明书 }: 说明书草稿, 档案: 用户档案 | null, 在用的: 装备[]): 生成预检['draft'] {
  const { assetVerdicts, unknown } = 说明书;
  const 说到的 = new Set([...assetVerdicts, ...unknown].map(({ assetId }) => assetId));
  const 能排的 = 在用的.filter(有成分表);
  const 多了的 = 能排的.filter(({ id, type }) => type === 'skincare' && !说到的.has(id));
  // Compared with 在用的 rather than 能排的: a product that lost its ingredient list is still on the
  // shelf and does not count as removed.
  const 少了的 = assetVerdicts.filter(({ assetId }) => assetId && !在用的.some(({ id }) => id === assetId));
  const { baumannType, skinConcerns, activityLevel, bedtime, allergies, onboardingStages } = 档案 ?? {};
  // 排成计划就会停着几步的，也旧了。还只在这台设备上说过的不算：采纳以前会请人说完。
  const 不知道 = 说明书.mode !== 'basic' && 说了是的(最后说的('', 档案, 说明书).答案).length > 0;
  // Worked out ahead of the `||` below, so the baseline is stored even when the gear already
  // differs. Supplements with ingredients count here too, so adding one gives the reason 'other'.
  const 变了 = 资料变过(档案?._id ?? '', 草稿标识({ 报告id, 说明书 }), [
    ...[baumannType, activityLevel, bedtime, allergies, ...(skinConcerns ?? [])],
    ...[...选过的类别(档案), ...说了是的(onboardingStages?.safetyScreen)],
    ...能排的.map(({ id, name, ingredients, usage }) => [id, name, usage, ...ingredients].join()),
  ]);
  const [addedGear, removedGear] = [多了的, 少了的].map((们) => 们.map(({ name }) => name)) as [string[], string[]];
  const 换了产品 = 多了的.length + 少了的.length > 0;
  return {
    reportId: 报告id,
    stale: 换了产品 || 变了 || 不知道,
    staleReason: 换了产品 ? 'gear' : 'other',
    addedGear,
    removedGear,
  };
}

/** 现在能不能生成、做到哪了：看档案、架子、最近的说明书，和服务推送的进度。草稿作不作数，最后由服务在采纳时说。 */
export async function 读取生成预检(最近的 = 读取最近说明书(安静取得)): Promise<预检结果> {
  // A failed subscription is logged and ignored, but a rejection from the guides, the profile or
  // the shelf fails the whole check.
  const [说明书们, 档案, 架子] = await Promise.all([
    最近的,
    读取此刻的档案(),
    读取装备文档(false, 安静取得),
    最多等(确保说明书生成订阅().catch(记下失败('没跟上说明书的进度')), 最多等进度),
  ]);
  const 产品们 = 架子?.assets ?? [];
  const 在用的 = 产品们.filter(({ status }) => status === 'active');
  const 护肤品 = 在用的.filter(({ type }) => type === 'skincare');
  const 草稿 = 取最新草稿(说明书们);
  return {
    needsOnboarding: 缺少的步骤(档案).length > 0,
    generating: 说明书生成.当前任务 !== null,
    accepting: 读取采纳中报告id() ?? 读取送过的采纳()?.报告id ?? null,
    draft: 草稿 && 看草稿(草稿, 档案, 在用的),
    firstGenerationDone: 说明书们.length > 0,
    activeSkincare: 护肤品.length,
    lackingIngredients: 护肤品.filter((一件) => !有成分表(一件)).map(({ name }) => name),
    pendingAssets: 产品们.filter(({ status }) => status === 'recognizing' || status === 'pending').length,
    lastCategories: 选过的类别(档案),
    lastSafetyScreen: null,
    档案,
    草稿,
  };
}
