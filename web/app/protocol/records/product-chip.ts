/*
 * Builds the small chip that links a task to one of the user's products, or to a notice that the
 * product is no longer available.
 */
import { 创建元素 } from '../../../toolkit/base';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译项目词条 } from '../texts';

/** `user_assets` 里建议条要看的部分。 */
export type 装备文档 = {
  assets: readonly { id: string; name: string; status: string; imageUrl?: string | null | undefined }[];
};

const 说法 = { 建议使用: 'protocol-chip chip-use', 今日禁用: 'protocol-chip chip-avoid' } as const;

/** 任务提到用户的哪件产品：建议用，还是今天别用；先停着的只说是哪件。没提到时为 null。 */
export function 创建产品建议(
  { linkedAssetId, linkedAssetAction }: 协议任务项,
  装备: 装备文档 | null,
  点击: (产品id: string) => void,
  停着 = false,
): HTMLElement | null {
  if (!linkedAssetId || !linkedAssetAction) return null;
  // A product that is not active is treated like a missing one, and so is a list that is still
  // null.
  const 产品 = 装备?.assets.find(({ id, status }) => id === linkedAssetId && status === 'active');
  if (!产品) {
    return 创建元素('span', {
      className: 'protocol-chip chip-gone',
      children: 翻译项目词条('装备已不可用'),
    });
  }
  // A paused product takes the avoid style whatever its action says, and its text drops the action
  // word.
  return 创建元素('button', {
    className: 说法[停着 ? '今日禁用' : linkedAssetAction],
    onclick: 轻触再(() => 点击(产品.id)),
    children: 停着 ? 产品.name : `${翻译项目词条(linkedAssetAction)} · ${产品.name}`,
  });
}
