/*
 * Builds the mascot holding a box, with a bubble beside it for a guiding sentence or the box
 * progress. Mascot and bubble share one click handler that gives feedback, records the lesson and
 * then calls back. A bubble that belongs to a lesson is also watched, and removes itself once it
 * has been in view long enough.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 填入文案 } from '../../../toolkit/texts/pair';
import { 新手引导中 } from '../../shell/data/first-run';
import { 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 播放音效 } from '../../shell/sound/effects';
import { type 教学场景, 教学标记 } from './home-questions';
import { 翻译固定文案 } from './texts';

export type 抱盒引导 = { 文字: string; 教学场景?: 教学场景 | null };
export type 抱盒状态 = { 主行?: string | null; 次行?: string | null };

const 看够毫秒 = 8000;

/** 教学的话被看见八秒就自己收起；只有新手这样就算看过，别的人下次还会看到。 */
function 看够了就收(气泡: HTMLElement, 用户id: string, 记下: () => void): void {
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 到时 = async () => {
    // An IntersectionObserver does not notice a hidden page or `visibility: hidden`, so both are
    // checked when time is up, then again every second.
    if (气泡.isConnected && (document.hidden || getComputedStyle(气泡).visibility === 'hidden')) {
      计时 = setTimeout(到时, 1000);
      return;
    }
    观察器.disconnect();
    if (!气泡.isConnected || !新手引导中(用户id)) return 气泡.remove();
    // Recorded before the fade, so leaving during the animation still counts.
    记下();
    if (!减弱动效中()) await 等待动画(气泡.animate({ opacity: 0 }, { duration: 240, fill: 'forwards' }));
    气泡.remove();
  };
  const 观察器 = new IntersectionObserver(
    (报告们) => {
      // Each report restarts the countdown: going from 70% to fully visible begins the eight
      // seconds anew.
      clearTimeout(计时);
      if (!气泡.isConnected) return 观察器.disconnect();
      // Reports may arrive in a batch, and the last one is the current state.
      const 最新 = 报告们.at(-1);
      if (最新?.isIntersecting && 最新.intersectionRatio >= 0.6) 计时 = setTimeout(到时, 看够毫秒);
    },
    { threshold: [0, 0.6, 1] },
  );
  观察器.observe(气泡);
}

/** 抱着盒子的绒豆，旁边是一句引导，或者盒子攒到了哪里。样子在首页的样式表里。 */
export function 创建抱盒绒豆按钮(
  用户id: string,
  引导: 抱盒引导 | null,
  点击: () => void,
  状态: 抱盒状态 | null = null,
): HTMLElement {
  const 场景 = 引导?.教学场景;
  const 记下 = () => {
    if (场景) 设置教程标记(用户id, 教学标记[场景]);
  };
  const onclick = () => {
    轻触反馈();
    播放音效('抱盒子');
    记下();
    点击();
  };
  const 按钮 = (类名: string, children: 子内容) => 创建元素('button', { className: 类名, onclick, children });

  const 图 = 创建元素('img', {
    ...{ src: 素材地址('绒豆', '抱盒'), alt: '', draggable: false },
    onerror: () => 图.remove(),
  });
  const 绒豆 = 按钮('home-box-hit', 图);
  绒豆.ariaLabel = 填入文案(翻译固定文案('绒豆抱盒无障碍'), { name: 读取绒豆名字(用户id) });

  // Empty rows are dropped before numbering, so a lone 次行 gets the main style.
  const 行们 = [状态?.主行, 状态?.次行]
    .filter((行) => 行)
    .map((行, 序) =>
      创建元素('span', {
        className: 序 === 0 ? 'home-box-status-row home-box-status-main' : 'home-box-status-row home-box-status-sub',
        children: 行,
      }),
    );
  // A guide takes precedence over the status; with neither, there is no bubble.
  const 气泡 = 引导
    ? 按钮('home-guide-bubble home-box-plain-bubble', 引导.文字)
    : 行们.length > 0 && 按钮('home-guide-bubble home-box-status-bubble', 行们);
  if (气泡 && 场景) {
    气泡.style.whiteSpace = 'pre-line';
    看够了就收(气泡, 用户id, 记下);
  }
  return 创建元素('div', { className: 'home-guide-vorbel home-box-vorbel', children: [绒豆, 气泡] });
}
