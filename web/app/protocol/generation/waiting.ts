/*
 * Shows the page a person watches while a generation task runs, and reports how the wait ended.
 * 显示生成等待页 builds the page, ticks it on an interval and races the task against a time limit, the
 * leave button, removal of the page and the host's cancel signal. Each tick turns elapsed time
 * into a 进度 pair, and the rows are rebuilt only when that pair differs from the last one drawn.
 * The closing steps are registered in 等待页表 under the page's root element.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建流程页头 } from '../../shell/kit/flow-page';
import { 可在标点后断行 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建步骤行 } from '../../shell/kit/step-row';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 播放说明书写好动画, 收尾等待页, 等待页表 } from '../guide/effects';
import { 等待毫秒 } from '../preview/motion';
import type { 步骤宿主 } from './layer';
import { 在前台看着 } from './state';
import { 翻译固定文案 } from './texts';
import type { 等待步骤, 等待页配置 } from './waiting-configs';
import { 跟着浮动进度 } from './waiting-motion';

export type 等待结果 = { 状态: 'done' | 'timeout' | 'leave' | 'cancel' };
/** 露出了几步，其中几步做完了。 */
type 进度 = { 露出: number; 完成: number };

const 详情预计秒数 = 45;

export function 格式化等待时长(秒: number, 英文单位 = ['m', 's']): string {
  const [分, 余] = [Math.floor(秒 / 60), 秒 % 60];
  // Zero seconds are dropped only when there are minutes: 60 gives just the minute, 75 gives both
  // parts, and 0 still gives zero seconds.
  const 各段 = [
    分 > 0 && 双语(`${分} 分`, `${分}${英文单位[0]}`),
    (余 > 0 || 分 === 0) && 双语(`${余} 秒`, `${余}${英文单位[1]}`),
  ];
  return 各段.filter(Boolean).join(' ');
}

/** 光凭时间，最后一步永远不算做完：那要等结果。 */
export function 等待进度({ 步骤组, 点亮秒数, 逐条内容, 详情 }: 等待页配置, 毫秒: number): 进度 {
  const 总数 = 步骤组.length;
  // 完成 doubles as the index of the current step, hence the minus one: marks [0, 30, 75] at 30
  // seconds give 1, so one step is done and the second is current.
  if (!逐条内容 && !详情) return { 露出: 总数, 完成: 点亮秒数.filter((秒) => 秒 * 1000 <= 毫秒).length - 1 };
  // 详情 spreads the 45 seconds evenly, so three steps take 15 each and second 20 shows two.
  // Otherwise a new step appears every 1.5 seconds.
  const 露出 = Math.min(总数, Math.floor(毫秒 / (详情 ? (详情预计秒数 * 1000) / 总数 : 1500)) + 1);
  // 详情 holds back the last two ticks for 收尾: at 40 seconds all three steps are out but only one is
  // done. The outer max keeps a one-step list from going to -1.
  return { 露出, 完成: 详情 ? Math.max(0, Math.min(总数 - 2, 露出 - 1)) : 露出 - 1 };
}

function 计时文案({ 详情, 预计 }: 等待页配置, 秒: number): string {
  if (!详情) return `${预计} · ${双语('已等待', 'Waiting')} ${格式化等待时长(秒, [' min', ' s'])}`;
  const 已等 = 格式化等待时长(秒);
  return 秒 < 详情预计秒数
    ? 双语(`预计约 ${详情预计秒数} 秒 · 已等待 ${已等}`, `About ${详情预计秒数}s · ${已等} so far`)
    : 双语(`比预计久一点，马上就好 · 已等待 ${已等}`, `Taking a bit longer than expected · ${已等} so far`);
}

const 创建药丸行 = ({ 文字, 图片, 图标 = 'list' }: 等待步骤, 状态: 'done' | 'now' | 'next') =>
  创建元素('div', {
    className: 'wait-step',
    'data-state': 状态,
    ariaCurrent: 状态 === 'now' ? 'step' : null,
    children: [
      创建元素('span', {
        className: 'wait-badge',
        children: 图片 ? 创建元素('img', { src: 图片, alt: '' }) : 创建线条图标(图标, 24),
      }),
      创建元素('span', { children: 文字() }),
      状态 === 'done' && 创建元素('span', { className: 'flow-tick', children: 创建线条图标('check', 14) }),
    ],
  });

function 创建等待页(配置: 等待页配置, 退出: () => void) {
  const { 步骤组, 详情 } = 配置;
  const 逐条 = 详情 || 配置.逐条内容;
  const 气泡 = 创建元素('p', { role: 'status', children: 可在标点后断行(配置.气泡) });
  const 绒豆 = 创建元素('img', { src: 素材地址('姿势', '思考'), alt: '' });
  const 列表 = 创建元素('div', { className: 逐条 ? 'kit-card' : 'wait-steps' });
  const 填充 = () => 创建元素('div', { className: 'wait-fill' });
  const 条 = 创建元素('div', { className: 'wait-bar', hidden: 详情 !== true, children: 填充() });
  const 浮动条 = 创建元素('div', { className: 'wait-bar wait-float', hidden: true, children: 填充() });
  const 钟 = 创建元素('p', { className: 'wait-clock', role: 'timer', hidden: 配置.逐条内容 === true });
  const 说明 = 创建元素('p', { className: 'flow-note' });
  const 离开 = 创建按钮(翻译固定文案('先退出'), { 种类: '安静', className: 'wait-leave', onclick: 退出 });
  const 根 = 创建元素('section', {
    className: 'wait-page',
    children: [
      创建流程页头(配置.标题, 4),
      创建元素('main', {
        className: 'wait-body',
        children: [
          创建元素('div', { className: 'wait-mascot', children: [绒豆, 气泡] }),
          浮动条,
          创建元素('div', { className: 'wait-scroll', tabIndex: 0, children: [列表, 条, 钟, 说明] }),
        ],
      }),
      离开,
    ],
  });
  // No real progress on a non-empty list equals this pair, so the first 画步骤 gets past its equality
  // check.
  let 画着: 进度 = { 露出: 0, 完成: -1 };

  const 填到 = (比: number) => 根.style.setProperty('--等待进度', String(比));

  function 画步骤({ 露出, 完成 }: 进度): void {
    if (露出 === 画着.露出 && 完成 === 画着.完成) return;
    const 行 = (步: 等待步骤, 序: number) =>
      逐条
        ? 创建步骤行(步, 序 < 完成 ? 'done' : 'now', 序 >= 画着.露出, 序 > 0)
        : 创建药丸行(步, 序 < 完成 ? 'done' : 序 === 完成 ? 'now' : 'next');
    列表.replaceChildren(...步骤组.slice(0, 露出).map(行));
    // Updated after the rows are built, because they compare their index with the old 露出 to tell
    // which rows are new.
    画着 = { 露出, 完成 };
    列表.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }

  function 走钟(): void {
    // A start time ahead of the device clock counts as zero.
    const 毫秒 = Math.max(0, Date.now() - 配置.开始时间);
    const 秒 = Math.floor(毫秒 / 1000);
    画步骤(等待进度(配置, 毫秒));
    钟.textContent = 计时文案(配置, 秒);
    说明.textContent = 秒 >= 配置.较慢秒数 ? 配置.较慢说明 : 配置.说明;
    // Levels off at 0.88, reaching about 0.56 after 20 seconds; the rest is filled by 收尾 once the
    // result is in.
    if (详情) 填到(0.88 * (1 - Math.exp(-毫秒 / 20_000)));
  }

  async function 收尾(): Promise<void> {
    const 停 = (毫秒: number) => 等待毫秒(减弱动效中() ? 0 : 毫秒);
    for (const 元素 of [钟, 说明, 离开]) 元素.style.visibility = 'hidden';
    // Brings out the rows time had not reached. Without 详情 each new row also ticks the one before
    // it. The pill layout shows all its rows from the start and skips this loop.
    while (画着.露出 < 步骤组.length) {
      画步骤({ 露出: 画着.露出 + 1, 完成: 详情 ? 画着.完成 : 画着.露出 });
      await 停(详情 ? 280 : 250);
    }
    while (详情 && 画着.完成 < 步骤组.length) {
      画步骤({ ...画着, 完成: 画着.完成 + 1 });
      await 停(400);
    }
    画步骤({ 露出: 步骤组.length, 完成: 步骤组.length });
    填到(1);
    if (详情) await 停(450);
    绒豆.src = 素材地址('姿势', '比耶');
    播放说明书写好动画(根, 条, 逐条, 配置.做好了);
  }

  /** 等得久的人可能早看向别处了：写好以后由他自己点开。 */
  async function 等看完(): Promise<'button' | 'closed'> {
    if (!配置.继续) return 'closed';
    const 看完 = 创建待定<'button' | 'closed'>();
    const 按钮 = 创建按钮(配置.继续, { 大小: '大', 通栏: true, onclick: () => 看完.完成('button') });
    const 按钮条 = 提示停在上面(创建元素('footer', { className: 'wait-continue', children: 按钮 }));
    离开.replaceWith(按钮条);
    // Polls for the page being removed, so the promise settles even if the button is never
    // pressed.
    const 看着 = setInterval(() => 根.isConnected || 看完.完成('closed'), 300);
    const 结果 = await 看完.结果;
    clearInterval(看着);
    按钮条.style.visibility = 'hidden';
    return 结果;
  }

  let 停止浮动: (() => void) | undefined;
  function 挂到(容器: HTMLElement): void {
    容器.replaceChildren(根);
    if (详情) 停止浮动 = 跟着浮动进度(条, 浮动条, 气泡);
  }

  等待页表.set(根, { 收尾, 等看完 });
  return { 根, 挂到, 走钟, 停下: () => 停止浮动?.() };
}

/**
 * 等 `任务` 做完；它失败，这里也失败，不会说“写好了”。离开不会取消它。
 * `不显示`：屏幕上正放着别的过场，只等不画。
 */
export function 显示生成等待页(
  { 容器, 取消了 }: 步骤宿主,
  任务: Promise<unknown>,
  配置: 等待页配置,
  最长等待毫秒: number,
  不显示 = false,
): Promise<等待结果> {
  return 在前台看着(async () => {
    const 结束 = 创建待定<等待结果['状态']>();
    const 页 = 不显示 ? null : 创建等待页(配置, () => 结束.完成('leave'));
    页?.挂到(容器);
    // A page that something else took out of the document counts as cancelled. Without a page
    // there is nothing to tick.
    const 走 = () => (页 && !页.根.isConnected ? 结束.完成('cancel') : 页?.走钟());
    走();
    const 钟 = setInterval(走, 配置.详情 || 配置.逐条内容 ? 300 : 1000);
    const 限时 = setTimeout(结束.完成, 最长等待毫秒, 'timeout');
    try {
      // A failed task rejects here and passes on to the caller. The timers are cleared before the
      // closing steps, so 走钟 cannot redraw over them.
      const 状态 = await Promise.race([任务.then(() => 'done' as const), 结束.结果, 取消了]).finally(() => {
        clearInterval(钟);
        clearTimeout(限时);
      });
      if (状态 === 'done' && 页?.根.isConnected) await 收尾等待页(容器);
      return { 状态 };
    } finally {
      页?.停下();
    }
  });
}
