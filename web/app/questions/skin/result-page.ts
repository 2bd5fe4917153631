/*
 * Builds the skin profile page and the pieces it shares with the report: the picture address, the
 * summary and the tip list. 创建肤质档案页 turns a result and an optional save state into a static page;
 * it doesn't update itself, so a changed save state needs a new page. Leaving, retesting and
 * retrying a save go back to the caller through callbacks.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 创建卡片, 创建胶囊 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建测肤流程头, 块, 宽按钮, 小字, 小标题, 插图 } from './controls';
import { 翻译固定文案 } from './texts';
import { 是肤质代码, type 肤质结果 } from './types';

/**
 * The image is positioned so that it paints above the orbit and pearls, which come before it and
 * would otherwise cover it. The second pearl is placed by an adjacent-sibling rule, so the two
 * pearls must stay next to each other in the markup.
 */
export const 肤质档案样式 = css`
  /* 记号 .skin-result-page .skin-flow-primary .skin-flow-secondary */
  .skin-result-hero {
    position: relative;
    display: grid;
    place-items: center;
    height: clamp(160px, 29dvh, 260px);
  }
  .skin-result-hero img {
    position: relative;
    height: clamp(160px, 29dvh, 260px);
  }
  .skin-result-hero i {
    position: absolute;
    border-radius: 50%;
  }
  .skin-orbit {
    width: 88%;
    height: 44%;
    border: 1.5px solid var(--进度环起色);
    rotate: -12deg;
    opacity: 0.6;
  }
  .skin-pearl {
    top: 26%;
    right: 9%;
    width: 22px;
    height: 22px;
    background: radial-gradient(circle at 32% 28%, #fff, #e3d7f6 55%, #f0a9bd);
  }
  .skin-pearl + .skin-pearl {
    inset: auto auto 24% 10%;
    width: 13px;
    height: 13px;
  }
  .skin-summary {
    display: grid;
    gap: 6px;
    justify-items: center;
    text-align: center;
  }
  .skin-summary h2 {
    margin: 0;
    font-size: var(--字号-大题);
    font-weight: 800;
    line-height: 1.2;
  }
  .skin-summary p {
    margin: 0;
    line-height: 1.6;
    text-wrap: balance;
  }
  .skin-result-code {
    color: var(--主色调);
    font-weight: 800;
    letter-spacing: 0.24em;
  }
  .skin-result-tags {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: 6px;
  }
  .skin-advice {
    display: grid;
    gap: 10px;
    margin: 10px 0 0;
    padding: 0;
    font-size: var(--字号-正文);
    line-height: 1.5;
    list-style: none;
  }
  .skin-advice li {
    display: flex;
    gap: 10px;
  }
  .skin-advice svg {
    flex: none;
    margin-top: 3px;
    color: var(--主色调);
  }
  @media (prefers-reduced-motion: no-preference) {
    .skin-result-hero img {
      animation: skin-float 4s ease-in-out infinite;
    }
  }
`;

/**
 * A failure has to carry its message and its own retry callback, so the page can't show an error
 * without a way to try again.
 */
export type 保存状态 = { 状态: '未开始' | '保存中' | '已保存' } | { 状态: '失败'; 错误: string; 重试(): void };
const 来源说明 = {
  ai: '照片观察与补充回答的综合结果',
  comparison: '图片对比与补充回答的综合结果',
  questionnaire: '问卷综合结果',
} as const;

/**
 * Throws on an unknown code, which is why the report checks the code before asking for the
 * picture. The check also backs the cast: asset names are the codes in lower case.
 */
export function 肤质图鉴地址(代码: string): string {
  if (!是肤质代码(代码)) throw new Error(`未配置肤质图鉴：${代码}`);
  return 素材地址('肤质图鉴', 代码.toLowerCase() as 素材名<'肤质图鉴'>);
}

/**
 * Tags come from splitting 描述 on a middle dot with a space on each side: "a · b" gives two
 * capsules, while text without that exact separator stays as one.
 */
export const 创建肤质摘要 = ({ 标签, 代码, 描述 }: 肤质结果): HTMLElement =>
  块(
    'skin-summary',
    创建元素('h2', { children: 标签 }),
    块('skin-result-code', 代码),
    块(
      'skin-result-tags',
      描述.split(' · ').map((词) => 创建胶囊(词)),
    ),
  );

export const 创建提示列表 = (提示们: readonly string[]): HTMLElement =>
  创建元素('ul', {
    className: 'skin-advice',
    children: 提示们.map((提示) => 创建元素('li', { children: [创建线条图标('check', 16, 3), 提示] })),
  });

export function 创建肤质档案页(
  结果: 肤质结果,
  来源: keyof typeof 来源说明,
  { 返回, 重测, 保存状态, 查看已存报告 }: { 返回(): void; 重测(): void; 保存状态?: 保存状态; 查看已存报告?: boolean },
): HTMLElement {
  // With no save state there is nothing to wait for, so the bottom return button is enabled. When
  // a state is given, it stays disabled until '已保存', including after a failure, where retrying is
  // offered.
  const 可离开 = !保存状态 || 保存状态.状态 === '已保存';
  // Retesting is blocked just during the save itself, so it remains possible after a failure.
  const 保存中 = 保存状态?.状态 === '保存中';
  // Viewing a stored report leaves out the save messages and the bottom return button; the header
  // still returns and retesting stays available. Status and error texts use different roles, so a
  // failure is announced more urgently than progress.
  return 创建元素('main', {
    className: 'skin-flow-page skin-result-page',
    children: [
      创建测肤流程头(
        翻译固定文案('你的肤质档案'),
        查看已存报告 ? 翻译固定文案('已保存的肤质档案') : 翻译固定文案(来源说明[来源]),
        返回,
      ),
      创建元素('div', {
        className: 'skin-result-hero',
        'aria-hidden': 'true',
        children: [
          ['skin-orbit', 'skin-pearl', 'skin-pearl'].map((className) => 创建元素('i', { className })),
          插图(肤质图鉴地址(结果.代码)),
        ],
      }),
      创建肤质摘要(结果),
      创建卡片([小标题(翻译固定文案('日常护理提示')), 创建提示列表(结果.建议组)]),
      块(
        'skin-stack',
        !查看已存报告 && [
          保存中 && 创建元素('p', { className: 'skin-note', role: 'status', children: 翻译固定文案('正在保存…') }),
          保存状态?.状态 === '失败' && [
            创建元素('p', { className: 'skin-save-error', role: 'alert', children: 保存状态.错误 }),
            宽按钮(翻译固定文案('重试保存肤质档案'), 保存状态.重试, { 种类: '次要' }),
          ],
          宽按钮(翻译固定文案('返回'), 返回, { className: 'skin-flow-primary', disabled: !可离开 }),
        ],
        宽按钮(翻译固定文案('重新测试'), 重测, { 种类: '次要', className: 'skin-flow-secondary', disabled: 保存中 }),
      ),
      小字(翻译固定文案('结果用于日常护理参考，不构成医疗诊断。')),
    ],
  });
}
