/*
 * Builds the cards that report background guide and plan work or ask the user to act on it. 创建后台面板
 * looks up the wording by name and produces either a card with an action button or a plain waiting
 * card, both assembled by 创建面板. Each card carries its own stylesheet, and the data-above attribute
 * switches it to the compact layout.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建图标按钮, 创建按钮 } from '../../shell/kit/controls';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 协议生成进度条 } from './progress-bar';
import { type 流程文案键, 翻译固定文案 } from './texts';

/**
 * The :last-child rules expect the button or progress element to be the final child, so anything
 * appended after it would take over its spacing and full-width row.
 */
const 面板样式 = css`
  .tracker {
    position: relative;
    display: grid;
    gap: 6px;
    justify-items: center;
    margin: 0 0 14px;
    padding: 28px 20px 22px;
    text-align: center;
  }
  .tracker img {
    width: 76px;
    height: 76px;
    border-radius: 50%;
    background: var(--头像圆底颜色);
    animation: vorbel-float 3s ease-in-out infinite;
  }
  .tracker p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-wrap: balance;
  }
  .tracker b {
    font-size: var(--字号-强调);
    text-wrap: balance;
  }
  .tracker > :last-child {
    margin-top: 10px;
  }
  .tracker-shimmer {
    width: 100%;
    height: 4px;
    border-radius: 999px;
    background: linear-gradient(90deg, var(--轨道颜色) 30%, var(--主色调), var(--轨道颜色) 70%) 0 0 / 200% 100%;
    animation: vorbel-shimmer 1.4s linear infinite;
  }
  .tracker .kit-icon-button {
    position: absolute;
    top: 4px;
    right: 4px;
    color: var(--次要文字颜色);
  }
  .tracker[data-above] {
    grid-template-columns: 48px 1fr;
    gap: 0 12px;
    justify-items: start;
    padding: 14px 16px;
    text-align: left;
  }
  .tracker[data-above] img {
    grid-row: span 2;
    align-self: center;
    width: 48px;
    height: 48px;
    animation: none;
  }
  .tracker[data-above] b {
    padding-right: 28px;
  }
  .tracker[data-above] > :last-child {
    grid-column: 1 / -1;
  }
`;

/** 标题、说明；提醒还有按钮上的字。 */
const 面板们 = {
  重排: ['正在重排你的计划', '排好以后会自动更新。'],
  载入协议: ['正在载入新的计划', '马上就好。'],
  采纳: ['正在排你的护肤计划', '通常只要几秒钟。'],
  生成: ['正在写你的皮肤说明书', '大约 1～3 分钟，写好会替你留着。'],
  重排状态失败: ['暂时看不到计划的进度', '检查一下网络，再刷新看看。', '刷新查看'],
  重排读取失败: ['新的计划还没读出来', '检查一下网络，再刷新看看。', '刷新查看'],
  重排中断: ['计划的重排中断了', '已有的计划和打卡都还在。', '刷新查看'],
  重排失败: ['计划没有重排成功', '已有的计划和打卡都还在。', '刷新查看'],
  采纳失败: ['护肤计划没有排成功', '说明书还替你留着。', '重试'],
  生成失败: ['皮肤说明书没有写成', '你的回答都还在，不用重填。', '重试'],
  草稿就绪: ['你的皮肤说明书写好了', '看一看，确认以后排成七天的计划。', '查看说明书'],
} satisfies Record<string, [标题: 流程文案键, 说明: 流程文案键, 按钮?: 流程文案键]>;
export type 面板名 = keyof typeof 面板们;

const 创建面板 = (标题: string, 说明: string, 结尾: (HTMLElement | undefined)[]) =>
  创建元素('section', {
    className: 'kit-card tracker',
    role: 'status',
    children: [
      创建元素('style', { textContent: 面板样式 }),
      创建元素('img', { src: 素材地址('绒豆', '头像'), alt: '' }),
      创建元素('b', { children: 标题 }),
      创建元素('p', { children: 说明 }),
      ...结尾,
    ],
  });

export const 创建计划生成等待面板 = (
  标题 = 双语('Mirvo 正在整理你的专属计划', 'Mirvo is putting your plan together'),
  说明 = 双语(
    '把身体、肤质和生活记录放在一起考虑，需要一点时间。',
    'Your body, skin and daily records are considered together. This takes a moment.',
  ),
  带进度 = false,
): HTMLElement =>
  创建面板(标题, 说明, [带进度 ? new 协议生成进度条() : 创建元素('div', { className: 'tracker-shimmer' })]);

/** 给了 `收起`，就是摆在一份计划上方的。 */
export function 创建后台面板(名: 面板名, 动作?: () => Promise<void>, 收起?: () => void): HTMLElement {
  // Names without a third text leave 按钮字 undefined, so they become waiting cards even if an action
  // is passed.
  const [标题 = '', 说明 = '', 按钮字] = 面板们[名].map(翻译固定文案);
  const 按钮 =
    动作 &&
    按钮字 &&
    创建按钮(按钮字, {
      通栏: true,
      className: 'protocol-generate',
      onclick: () => {
        轻触反馈();
        // The handler runs after 按钮 has been assigned; the check is needed because its type also
        // allows undefined.
        if (按钮)
          void 以忙碌状态执行(按钮, 按钮字, 动作, (错误) => 获得网页日志().warn('刷新专属协议任务状态失败', 错误));
      },
    });
  // Only cards with a button get the dismiss icon, so work in progress cannot be dismissed.
  const 面板 = 按钮
    ? 创建面板(标题, 说明, [收起 && 创建图标按钮('close', 双语('收起', 'Dismiss'), { onclick: 收起 }), 按钮])
    : 创建计划生成等待面板(标题, 说明);
  // Depends on 收起 being passed, not on the icon being drawn, so a waiting card above a plan is
  // compact too.
  面板.toggleAttribute('data-above', 收起 !== undefined);
  return 面板;
}
