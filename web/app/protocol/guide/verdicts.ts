/*
 * Draws the advice for each skincare item as a grid of tiles and lets the user change a verdict in
 * a popup. A tile's pill hands the asset id to the caller, which opens the popup and fills it from
 * 创建判决弹层内容; a choice there runs 提交装备判决, which awaits the caller's 改判决 and passes the returned
 * document back. The busy flag, error text and picked step live in the caller's 状态, so a change
 * shows only after 渲染.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import {
  type 判决,
  type 判决条目,
  type 护肤品类别,
  护肤品类别模式,
  有效判决,
  type 说明书,
} from '../../../toolkit/contracts/guide-document';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 加说明, 双语 } from '../../../toolkit/texts/pair';
import { 创建胶囊 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 产品图片, 块, 段, 点了, 粗 } from './blocks';
import { 判决原因英文兜底, 判决文案, 护肤品类别文案 } from './labels';
import { 类别配图 } from './pictures';
import { 创建药丸按钮 } from './pieces';

export const 判决样式 = css`
  .guide-choice:disabled {
    opacity: 0.5;
  }
  .guide-heading {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    justify-content: space-between;
    padding-top: 6px;
  }
  .guide-heading > div {
    gap: 4px;
  }
  .guide-grid {
    display: grid;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: 8px;
  }
  .guide-tile.guide-product {
    display: grid;
    align-content: space-between;
    gap: 8px;
    padding: 10px;
    font-size: var(--字号-说明);
    line-height: var(--行高-紧凑);
  }
  .guide-product > div {
    gap: 6px;
  }
  .guide-choice {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 12px;
    min-height: 50px;
    padding: 8px 14px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 16px;
    background: none;
    font: inherit;
    text-align: end;
    cursor: pointer;
  }
  .guide-choice strong {
    flex: none;
  }
  .guide-choice[aria-pressed="true"] {
    border-color: var(--主色调);
    background: var(--主色调-极淡);
  }
`;

export type 改判决 = (assetId: string, 判决: 判决, 类别?: 护肤品类别) => Promise<说明书>;

export type 改判决上下文 = {
  改判决: 改判决 | undefined;
  状态: { 提交中: boolean; 提示: string; 选中步骤: 护肤品类别 | undefined };
  设说明书(说明书: 说明书): void;
  收起装备(): void;
  渲染(): void;
};

const 判决色: Record<判决, string> = {
  主力: 'var(--成功颜色)',
  备用: 'var(--信息颜色)',
  减频: 'var(--警告颜色)',
  暂停: 'var(--次要文字颜色)',
  不建议用: 'var(--错误颜色)',
};
/**
 * Offered in this order. 不建议用 is left out, so a user can see that verdict but cannot pick it.
 */
const 可选判决: [判决, 中文: string, 英文: string][] = [
  ['主力', '排进流程，照常用', 'Part of your routine'],
  ['减频', '排进流程，少用几天', 'In your routine, on fewer days'],
  ['备用', '先不排，需要时再用', 'Off the plan until you need it'],
  ['暂停', '这一期不用', 'Not this week'],
];
/**
 * Keyed by the message of the thrown error. A match is a refusal with its own wording; anything
 * else counts as a failed save.
 */
const 拒绝的话 = new Map<string, [string, string]>([
  [
    'verdict_conflicts_schedule',
    [
      '这一期只排一种功效，想换成这件，等这一期复盘时再调。',
      'Only one active product this cycle. You can switch at the weekly review.',
    ],
  ],
  ['verdict_change_not_allowed', ['这件护肤品的判断不能这样调整。', 'This product cannot be changed that way.']],
]);

export async function 提交装备判决(条目: 判决条目, 判决: 判决, 上下文: 改判决上下文): Promise<void> {
  const { 改判决, 状态 } = 上下文;
  if (!改判决 || 状态.提交中) return;
  // Set before the render: 提交中 disables the choice buttons and the emptied 提示 removes the previous
  // error.
  Object.assign(状态, { 提交中: true, 提示: '' });
  上下文.渲染();
  try {
    // The picked step is sent only for an item still filed as 未分类.
    上下文.设说明书(await 改判决(条目.assetId, 判决, 条目.role === '未分类' ? 状态.选中步骤 : undefined));
    上下文.收起装备();
    // Cleared only after success, so a failed attempt keeps the pick for another try.
    状态.选中步骤 = undefined;
  } catch (错误) {
    // A known refusal shows just as a toast. Other errors are logged and also kept in 提示, which
    // the popup repeats inline.
    const 拒绝 = 错误 instanceof Error && 拒绝的话.get(错误.message);
    if (!拒绝) {
      void 获得网页日志().error('修改装备判决失败', 错误);
      状态.提示 = 双语('修改没成功，请稍后再试。', 'Could not save the change. Please try again.');
    }
    警告提示(拒绝 ? 双语(...拒绝) : 状态.提示);
  } finally {
    // Must precede the render, or the buttons would be drawn disabled and stay that way.
    状态.提交中 = false;
    上下文.渲染();
  }
}

/**
 * Gives false for an empty list, so no heading appears without tiles.
 */
export function 创建用法建议区({ assetVerdicts }: 说明书, 可改: boolean, 打开: (assetId: string) => void): 子内容 {
  const 一格 = (条目: 判决条目) => {
    const 判决 = 有效判决(条目);
    const 不建议 = 条目.verdict === '不建议用';
    let 药丸 = 创建元素('span', {
      className: 'guide-status',
      style: { color: 判决色[判决] },
      children: 判决文案(判决),
    });
    // A 不建议用 item gets a button even when nothing may be edited, because its popup gives the
    // reason. Other items stay plain text unless 可改.
    if (不建议 || 可改) {
      药丸 = 创建药丸按钮(判决文案(判决), () => 打开(条目.assetId), 不建议 ? 'info' : 'chevron-down', 判决色[判决]);
      const 能做的 = 不建议 ? 双语('看原因', 'See why') : 双语('调整', 'Change');
      药丸.ariaLabel = 加说明(条目.name, `${判决文案(判决)}${双语('，', ', ')}${能做的}`);
      // A redraw replaces this button, so focus finds its successor through this key.
      药丸.dataset.focus = `verdict-${条目.assetId}`;
    }
    return 块(
      'guide-tile guide-product',
      块('guide-row', 产品图片(条目.imageUrl, 类别配图(条目.role), 26), 段(条目.name, 'guide-clamp')),
      药丸,
    );
  };
  return (
    assetVerdicts.length > 0 && [
      块(
        'guide-heading',
        创建元素('h3', { children: 双语('用法建议', 'Usage advice') }),
        可改 && 块('guide-row guide-muted', 创建线条图标('hand', 14), 双语('点状态可以调整', 'Tap a status to change')),
      ),
      块('guide-grid', assetVerdicts.map(一格)),
    ]
  );
}

export function 创建判决弹层内容(条目: 判决条目, 上下文: 改判决上下文): 子内容 {
  const { 状态 } = 上下文;
  const 可改 = 上下文.改判决 && 条目.verdict !== '不建议用';
  const 要选步骤 = 可改 && 条目.role === '未分类';
  const 选步骤 = (类别: 护肤品类别) =>
    创建胶囊(护肤品类别文案(类别), {
      选中: 状态.选中步骤 === 类别,
      'data-focus': `role-${类别}`,
      onclick: 点了(() => {
        状态.选中步骤 = 类别;
        上下文.渲染();
      }),
    });
  // While an unfiled item has no step picked, 主力 and 减频 are disabled, since they put it into the
  // routine and that needs a step. 备用 and 暂停 stay usable.
  const 选判决 = ([判决, 中文, 英文]: (typeof 可选判决)[number]) =>
    创建元素('button', {
      className: 'guide-choice',
      'data-focus': `choice-${判决}`,
      ariaPressed: String(判决 === 有效判决(条目)),
      disabled: 状态.提交中 || (要选步骤 && !状态.选中步骤 && (判决 === '主力' || 判决 === '减频')),
      onclick: 点了(() => 提交装备判决(条目, 判决, 上下文)),
      children: [
        创建元素('strong', { style: { color: 判决色[判决] }, children: 判决文案(判决) }),
        段(双语(中文, 英文), 'guide-muted'),
      ],
    });
  return [
    块(
      'guide-tile guide-row',
      产品图片(条目.imageUrl, 类别配图(条目.role), 48),
      块(
        'guide-grow',
        粗(`${护肤品类别文案(条目.role)} · ${判决文案(条目.verdict)}`),
        条目.reason && 段(判决原因英文兜底(条目.reason, 条目.verdict)),
      ),
    ),
    要选步骤 && [
      粗(双语('它用在哪一步？', 'Which step is it for?')),
      块('guide-chips', 护肤品类别模式.exclude(['未分类']).options.map(选步骤)),
    ],
    可改 && 可选判决.map(选判决),
    状态.提示 && 创建元素('p', { className: 'guide-error', role: 'alert', children: 状态.提示 }),
  ];
}
