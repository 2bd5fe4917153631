/*
 * Builds the first celebration screen: mascot, title, up to three counting cards and a row of
 * marks for the tasks. The numbers come in ready; a total of null drops its card, and a skipped
 * meal switches the whole screen to a quiet version. 播放 then lays out the entrance on one
 * timeline, where the delays are tuned so that title, cards, marks and footer follow each other.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 创建元素 } from '../../../../toolkit/base';
import { 翻译固定文案 } from '../../../../toolkit/texts';
import { 双语, 英文单复数 } from '../../../../toolkit/texts/pair';
import { 缓出, 逐帧 } from '../../../questions/skin/frames';
import { 重触反馈 } from '../../../shell/native/haptics';
import { 播放音效 } from '../../../shell/sound/effects';
import type { 三卡 } from './cards';
import {
  依次浮现,
  创建光晕,
  创建圆勾,
  创建屏,
  创建庆祝底部按钮,
  创建标题,
  块,
  type 庆祝屏,
  弹出,
  插图,
  撒碎片,
  撒纸屑,
  来回,
  跳进来,
} from './pieces';
import { type 今日庆祝时间线, 到时候, 庆祝动画, 最迟到 } from './timeline';

/** 如实说了没做的也算交代过，但不算进做了的数里。 */
export type 今天的数 = { 全部: 三卡; 做了的: 三卡; 没吃: number; 各项做没做: boolean[] };

const 卡表 = {
  护肤: {
    标题: ['护肤', 'Skincare'],
    单位: ['步', 'step', 'steps'],
    底: 'var(--打卡成功-护肤底)',
    色: 'var(--打卡成功-护肤色)',
  },
  饮食: {
    标题: ['饮食', 'Meals'],
    单位: ['顿', 'meal', 'meals'],
    底: 'var(--打卡成功-饮食底)',
    色: 'var(--打卡成功-饮食色)',
  },
  约定: {
    // 补剂、睡眠和运动也数在里面，不能叫“约定”。
    标题: ['其他', 'The rest'],
    单位: ['件', 'done', 'done'],
    底: 'var(--打卡成功-约定底)',
    色: 'var(--打卡成功-约定色)',
  },
} as const;

function 创建卡(名: keyof 三卡, 数: number, 总数: number) {
  const { 标题, 单位, 底, 色 } = 卡表[名];
  const 数字 = 创建元素('b', { className: 'cheer-count', style: { color: 色 }, children: '0' });
  const 根 = 块(
    'cheer-card',
    创建元素('b', { className: 'cheer-pill', style: { color: 色, background: 底 }, children: 双语(标题[0], 标题[1]) }),
    块('', 数字, `/${总数} ${双语(单位[0], 英文单复数(总数, 单位[1], 单位[2]))}`),
  );
  return { 根, 数字, 数 };
}

const 数数 = { 等: 200, 用: 800 };
const 星点 = 4;

/** 数完时顶一下、飞出的星点，都从头排好：到时候才造，三张卡要挤在同一帧里。 */
function 数上去(线: 今日庆祝时间线, { 根, 数字, 数 }: ReturnType<typeof 创建卡>, 是第一张: boolean): void {
  const 写 = (值: number) => {
    // Most frames round to the same number, so the text is touched only when it changes.
    if (数字.textContent !== String(值)) 数字.textContent = String(值);
  };
  // Gives the timeline a way to write the full count, since the frame loop below stops without
  // writing once skipped.
  线.收尾组.push(() => 写(数));
  void 逐帧(根, (毫秒) => {
    if (线.已跳过) return false;
    // Clamped to 0 to 1: 200 ms gives 0, 600 ms gives 0.5 and 1000 ms gives 1, before easing.
    const 进度 = Math.min(1, Math.max(0, (毫秒 - 数数.等) / 数数.用));
    写(Math.round(数 * 缓出(进度)));
    return 进度 < 1;
  });
  const delay = 数数.等 + 数数.用;
  // The cards finish together, so only the first one triggers the haptic.
  if (是第一张) 到时候(线, delay, 重触反馈);
  const 一顶 = ['scale(1)', 'scale(1.07)', 'scale(1)'].map((transform) => ({ transform }));
  // With no fill, the bump holds no transform outside its 150 ms and leaves the card's entrance
  // alone.
  庆祝动画(线, 根, 一顶, { duration: 150, delay, fill: 'none' });
  for (const [序, 点] of 撒碎片(根, 星点, () => 'cheer-dot').entries()) {
    // Starts at the top and goes round in quarter turns: up, right, down, left, each dot flying
    // 64px.
    const 角 = (序 / 星点) * 2 * Math.PI - Math.PI / 2;
    const 帧们 = [
      { opacity: 1, transform: 'translate(0, 0) scale(1)' },
      { opacity: 0, transform: `translate(${Math.cos(角) * 64}px, ${Math.sin(角) * 64}px) scale(0.4)` },
    ];
    庆祝动画(线, 点, 帧们, { duration: 520, delay, easing: 'ease-out', fill: 'forwards' });
  }
}

function 写标题({ 没吃, 各项做没做 }: 今天的数): HTMLElement {
  const 都有交代 = 双语('今天都有交代啦', 'Today is wrapped up');
  // Skipped meals are checked first, so a day with one gets the caring text even if its tasks are
  // done.
  if (没吃 > 0)
    return 创建标题(都有交代, 双语('饿了就吃点东西，照顾好自己', 'If you’re hungry, have a bite. Be kind to yourself'));
  if (!各项做没做.every(Boolean)) return 创建标题(都有交代, 双语('如实记下，也是认真', 'An honest log counts too'));
  return 创建标题(
    双语('今天全部做到啦', 'You did it all today'),
    双语('每一件小事，都算数', 'Every small thing counts'),
  );
}

/** 有一顿没吃的一天，安安静静地过完：不撒纸屑，也不夸。 */
export function 创建今天屏(数: 今天的数, 继续: () => void): 庆祝屏 {
  const { 全部, 做了的, 没吃, 各项做没做 } = 数;
  const 卡们 = (Object.keys(卡表) as (keyof 三卡)[]).flatMap((名) => {
    const 总数 = 全部[名];
    // The meal card is always out of 3. A card with a total but nothing done starts from 0.
    return 总数 === null ? [] : 创建卡(名, 做了的[名] ?? 0, 名 === '饮食' ? 3 : 总数);
  });
  const 绒豆 = 插图(素材地址('绒豆', 没吃 > 0 ? '坐着' : '跳起'));
  const 浮着的 = 块('', 绒豆);
  const 舞台 = 块('cheer-figure', 创建光晕(), 浮着的);
  const 标题 = 写标题(数);
  const 勾们 = 各项做没做.map((做了) => 创建圆勾(做了, 12));
  const 卡根们 = 卡们.map(({ 根 }) => 根);
  const { 区, 启用 } = 创建庆祝底部按钮(翻译固定文案('继续'), 继续);
  const 根 = 创建屏([舞台, 标题, 块('cheer-cards', 卡根们), 块('cheer-marks', 勾们)], 区);
  return {
    根,
    播放(线) {
      // The first child is the sky that 创建屏 puts in front of the body.
      庆祝动画(线, 根.firstElementChild as Element, [{ opacity: 0 }, { opacity: 1 }], { duration: 200 });
      // Sound, jump and confetti belong to days without a skipped meal; the rest of the entrance
      // is shared.
      if (没吃 === 0) {
        到时候(线, 100, () => 播放音效('当天完成'));
        跳进来(线, 绒豆);
        撒纸屑(线, 舞台);
      }
      // The title starts at 120 ms and the cards follow at 240, 360 and 480 ms, so they have
      // settled before the bump at 1000 ms.
      依次浮现(线, [标题, ...卡根们]);
      // Floats the wrapper, as the jump already animates the picture's own transform.
      来回(线, 浮着的, 'translateY(-0.7vw)', 2000, 600);
      for (const [序, 卡] of 卡们.entries()) 数上去(线, 卡, 序 === 0);
      for (const [序, 勾] of 勾们.entries()) 弹出(线, 勾, 600 + 序 * 25);
      依次浮现(线, [区], 850);
      最迟到(线, 1100, 启用);
      来回(线, 舞台, 'scale(1.03)', 1800, 1700);
    },
  };
}
