/*
 * Moves the guided pages in and out: switching pages, turning the introduction into the naming
 * card, playing an entrance backwards, and flying the mascot to its place on the home page. Pages
 * being left are made inert first, so nothing on them can be pressed while they move. Most
 * movement goes through one helper that animates all matches of a selector together. The flight
 * measures real positions on screen, so the home page must already be laid out under the layer.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 入场动画参数, 收集入场标记元素 } from '../../shell/layers/entrance';
import { 减弱动效中, 带减弱动效的动画 } from '../../shell/layers/motion';
import { 查找首页引导伙伴图, 淡入替换页面, 等待图片解码 } from '../preview/motion';

const 淡入: Keyframe[] = [{ opacity: 0 }, { opacity: 1 }];
/**
 * Copied before reversing, because reverse works in place and would turn 淡入 round as well.
 */
const 淡出 = [...淡入].reverse();
/**
 * Used both to place the flying picture and to work out its final scale, so the width it is drawn
 * at has to agree.
 */
const 抱盒图宽 = 150;

/**
 * With no match this resolves at once, so callers can name parts that a page may not have.
 */
const 播 = (根: ParentNode, 选择器: string, 帧们: Keyframe[], 毫秒: number, 延迟 = 0, 缓动?: string) =>
  Promise.all([...根.querySelectorAll(选择器)].map((元素) => 带减弱动效的动画(元素, 帧们, 毫秒, 延迟, 缓动)));
const 移开 = (纵: number): Keyframe[] => [
  { opacity: 1, transform: 'none' },
  { opacity: 0, transform: `translateY(${纵}px)` },
];

export function 切换引导页(新页: HTMLElement, 父元素: HTMLElement): Promise<void> {
  for (const 旧页 of 父元素.querySelectorAll<HTMLElement>(':scope > *')) 旧页.inert = true;
  新页.style.visibility = 'hidden';
  父元素.append(新页);
  return 淡入替换页面(新页, 父元素);
}

export async function 换到起名卡(当前页: HTMLElement, 起名页: HTMLElement): Promise<void> {
  当前页.inert = true;
  当前页.querySelector('.ob-bg')?.remove();
  当前页.before(起名页);
  const 冒出来 = [
    { opacity: 0, transform: 'translateY(210px) scale(0.7)' },
    { opacity: 1, transform: 'translateY(-22px) scale(1.04)', offset: 0.62 },
    { opacity: 1, transform: 'none' },
  ];
  await Promise.all([
    播(当前页, ':scope > *', 移开(-10), 420),
    播(起名页, '.ob-card, :scope > button', 淡入, 420, 160),
    播(起名页, '.ob-name-card', 移开(26).reverse(), 520, 160),
    播(起名页, '.ob-peek', 冒出来, 760, 90, 'cubic-bezier(.3,.7,.3,1)'),
  ]);
  当前页.remove();
}

/** 入场倒着放：最后进来的先走。 */
export async function 引导页退场(页: HTMLElement): Promise<void> {
  页.inert = true;
  const 减弱 = 减弱动效中();
  // Rebuilds the entrance delays. Options add 45 ms each up to the sixth and nothing after; other
  // blocks add 60 for a card or 50 otherwise, except the very first. A card followed by two
  // options gives 0, 45 and 90.
  let [累计, 选项数] = [0, 0];
  const 各块 = (收集入场标记元素(页) ?? []).map(({ 元素, 种类 }, 序) => {
    if (种类 === 'opt') 累计 += ++选项数 <= 6 ? 45 : 0;
    else if (序 > 0) 累计 += 种类 === 'card' ? 60 : 50;
    return { 元素, 延迟: 累计, ...入场动画参数(种类) };
  });
  // A cancelled animation rejects its finished promise; allSettled lets the page be removed all
  // the same.
  await Promise.allSettled(
    各块.map(({ 元素, 延迟, 毫秒, 帧 }) => {
      // Turns the delays round: 0, 45 and 90 become 90, 45 and 0.
      const 时序 = 减弱 ? { duration: 150 } : { duration: 毫秒, delay: 累计 - 延迟 };
      return 元素.animate(减弱 ? 淡入 : 帧, { ...时序, direction: 'reverse', fill: 'both' }).finished;
    }),
  );
  await 播(页, '.ob-bg', 淡出, 减弱 ? 150 : 220, 0, 'ease-out');
  页.remove();
}

function 飞行帧(从: DOMRect, 到: DOMRect): Keyframe[] {
  // Distances run from centre to centre, as scaling does by default. From a box 150 wide at left
  // 100 to one 75 wide at left 300, the shift is 162.5 and the scale 0.5; halfway it is 81.25 and
  // 0.81.
  const 横 = 到.left + 到.width / 2 - (从.left + 从.width / 2);
  const 纵 = 到.top + 到.height / 2 - (从.top + 从.height / 2);
  const 比 = 到.width / 抱盒图宽;
  return [
    { transform: 'none' },
    { transform: `translate(${横 / 2}px, ${纵 / 2 - 46}px) scale(${(1 + 比) / 2 + 0.06})` },
    { transform: `translate(${横}px, ${纵}px) scale(${比})` },
  ];
}

/** 首页已经在层的下面：绒豆抱起盒子，飞到它在首页上的位置。 */
export async function 起名卡飞回首页(层根: HTMLElement, 起名页: HTMLElement): Promise<void> {
  起名页.inert = true;
  void 播(层根, '.ob-pill', 淡出, 260);
  const [名字卡, 探头] = ['.ob-name-card', '.ob-peek'].map((名) => 起名页.querySelector(名)?.getBoundingClientRect());
  const 首页图 = 减弱动效中() ? null : await 查找首页引导伙伴图();
  // 层比页面宽，两边的底色要和页面的一起淡掉。
  const 底色褪去 = (毫秒: number, 延迟: number) => {
    const { backgroundColor } = getComputedStyle(层根);
    层根.animate(
      { backgroundColor: [backgroundColor, 'transparent'] },
      { duration: 毫秒, delay: 延迟, fill: 'both', easing: 'ease-out' },
    );
    return 播(起名页, '.ob-bg', 淡出, 毫秒, 延迟);
  };
  if (!首页图 || !名字卡 || !探头) {
    await Promise.all([底色褪去(260, 0), 播(起名页, '.ob-name-wrap', 淡出, 260)]);
    return;
  }

  const 抱盒图 = 创建元素('img', {
    className: 'ob-flyer',
    src: 素材地址('绒豆', '抱盒'),
    alt: '',
    style: { left: `${探头.left + (探头.width - 抱盒图宽) / 2}px`, top: `${名字卡.top + 26 - 抱盒图宽}px` },
  });
  const 首页气泡 = 首页图.closest('.home-guide-vorbel')?.querySelector('.home-guide-bubble');
  // Hidden by an animation that holds opacity 0 instead of by a style, so cancelling it after the
  // flight brings back whatever the page had.
  const 藏着 = [首页图, 首页气泡].map((元素) => 元素?.animate({ opacity: [0, 0] }, { fill: 'forwards' }));
  层根.append(抱盒图);
  首页图.scrollIntoView({ block: 'nearest' });
  await 等待图片解码(层根);
  await Promise.all([
    播(起名页, '.ob-name-card', 移开(30), 360),
    播(起名页, '.ob-peek', 淡出, 220),
    带减弱动效的动画(抱盒图, 淡入, 220),
  ]);
  // 首页这工夫重画过，就没有地方可落了。
  const 帧们 = 首页图.isConnected ? 飞行帧(抱盒图.getBoundingClientRect(), 首页图.getBoundingClientRect()) : 淡出;
  await Promise.all([底色褪去(620, 60), 带减弱动效的动画(抱盒图, 帧们, 780, 0, 'cubic-bezier(.45,.05,.25,1)')]);
  for (const 动画 of 藏着) 动画?.cancel();
  抱盒图.remove();
  首页气泡?.animate(
    { opacity: [0, 1, 1], scale: [0.82, 1.04, 1], transformOrigin: ['left', 'left', 'left'], offset: [0, 0.65, 1] },
    { duration: 380, easing: 'ease-out' },
  );
}
