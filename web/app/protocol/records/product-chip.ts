import { 创建元素 } from '../../../toolkit/base';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../../shell/native/haptics';

/** `user_assets` 里建议条要看的部分。 */
export type 装备文档 = { assets: readonly { id: string; name: string; status: string }[] };

const 外观 = {
  position: 'relative',
  display: 'inline-flex',
  alignItems: 'center',
  maxWidth: '100%',
  minHeight: '26px',
  padding: '3px 10px',
  border: '0',
  borderRadius: '999px',
  font: 'inherit',
  fontSize: '12px',
  fontWeight: '600',
  lineHeight: '1.35',
  textAlign: 'left',
  overflowWrap: 'anywhere',
};
const 上色 = (颜色: string) => ({ color: 颜色, background: `color-mix(in srgb, ${颜色} 10%, transparent)` });
const 说法 = { 建议使用: 'var(--成功前景)', 今日禁用: 'var(--错误前景)' } as const;

/** 任务提到用户的哪件产品：建议用，还是今天别用。没提到时为 null。 */
export function 创建产品建议(
  { linkedAssetId, linkedAssetAction }: 协议任务项,
  装备: 装备文档 | null,
  点击: (产品id: string) => void,
): HTMLElement | null {
  if (!linkedAssetId || !linkedAssetAction) return null;
  const 产品 = 装备?.assets.find(({ id, status }) => id === linkedAssetId && status === 'active');
  if (!产品) {
    return 创建元素('span', {
      className: 'protocol-chip',
      style: { ...外观, ...上色('var(--警告前景)') },
      children: 翻译项目词条('装备已不可用'),
    });
  }
  const 标签 = 翻译项目词条(linkedAssetAction);
  return 创建元素('button', {
    type: 'button',
    className: 'protocol-chip',
    ariaLabel: `${标签}：${产品.name}`,
    style: { ...外观, ...上色(说法[linkedAssetAction]), cursor: 'pointer' },
    onclick: () => {
      轻触反馈();
      点击(产品.id);
    },
    children: `${标签} · ${产品.name}`,
  });
}
