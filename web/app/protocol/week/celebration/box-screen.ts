/*
 * Builds the celebration's box screen: a swaying gift box, a title, one mark per required day and
 * the footer buttons. The box status is first turned into texts and an optional destination, which
 * then decides whether the main button leads somewhere or just closes. Elements are made up front;
 * motion starts when the layer calls 播放 with a timeline.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 当前网络不可用 } from '../../../../toolkit/request/network-state';
import { 双语, 英文单复数 } from '../../../../toolkit/texts/pair';
import { 计算盒子提示, type 读取今日庆祝盒况 } from '../../../collection/boxes/status';
import { 创建按钮 } from '../../../shell/kit/controls';
import { 翻译固定文案 } from '../../texts';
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
  来回,
} from './pieces';
import { type 今日庆祝时间线, 庆祝动画, 最迟到 } from './timeline';

export type 盒况 = NonNullable<Awaited<ReturnType<typeof 读取今日庆祝盒况>>> & {
  /** 三餐都有着落了，问到的盒子却还不知道。 */
  没跟上?: boolean;
};
export type 盒子去处 = { 关闭(): void; 去拆盒(): void; 去记饮食(): void };

/**
 * The order of cases matters: a box that lags behind or a missing network comes before its counts,
 * which may be out of date then.
 */
function 写这一屏({ 情况, 盲盒, 没跟上 }: 盒况): {
  标题: string;
  说明: string;
  去?: readonly [string, keyof 盒子去处] | undefined;
} {
  // 手机上留着的盒子还不知道今天做完了。
  if (没跟上 || 当前网络不可用())
    return {
      标题: 双语('今天先替你记着', 'Today is saved on this phone'),
      说明: 双语('联网以后，盒子就会跟上', 'Your box will catch up once you are online'),
    };
  const { 可拆个数, 还差天数 } = 计算盒子提示(盲盒.数据);
  const 去拆 = 情况 === '能拆了' ? ([双语('去拆盒', 'Unwrap'), '去拆盒'] as const) : undefined;
  if (去拆 && 可拆个数 > 0)
    return {
      标题: 双语('盒子能拆啦', 'Time to unwrap'),
      说明: 双语('里面好像有动静', 'Something is stirring inside'),
      去: 去拆,
    };
  if (情况 === '还差三餐')
    return {
      标题: 翻译固定文案('还差三餐'),
      说明: 翻译固定文案('记好今天的三餐，盒子就攒一层'),
      去: [双语('去记饮食', 'Log meals'), '去记饮食'],
    };
  // Also reached when the status says the box can be opened but the count is 0; the unwrap button
  // then stays with this text. Zero days left gives the see-you-tomorrow line.
  return {
    标题: 双语('盒子又攒了一层', 'You earned another layer'),
    说明: 还差天数
      ? 双语(
          `再 ${还差天数} 天就攒满了`,
          `${还差天数} more ${英文单复数(还差天数, 'day', 'days')} until you can open it`,
        )
      : 双语('明天见', 'See you tomorrow'),
    去: 去拆,
  };
}

function 升起火星(线: 今日庆祝时间线, 容器: HTMLElement): void {
  for (const [序, 火星] of 撒碎片(容器, 5, () => 'cheer-dot cheer-spark').entries()) {
    // Alternates sides and widens: -4, 6, -8, 10, -12 vw for the five sparks.
    const 偏 = (序 % 2 ? 1 : -1) * (4 + 2 * 序);
    const 帧们 = [
      { transform: `translate(${偏}vw, 0) scale(1)`, opacity: 0 },
      { transform: `translate(${偏 * 1.2}vw, -9vw) scale(0.9)`, opacity: 0.9, offset: 0.3 },
      { transform: `translate(${偏 * 0.6}vw, -24vw) scale(0.3)`, opacity: 0 },
    ];
    // Five sparks 380 ms apart fill one 1900 ms cycle, so they keep rising evenly.
    庆祝动画(线, 火星, 帧们, { duration: 1900, delay: 380 * 序, easing: 'ease-out', iterations: Infinity });
  }
}

export function 创建盒子屏(盒况: 盒况, 去处: 盒子去处): 庆祝屏 {
  const { 标题, 说明, 去 } = 写这一屏(盒况);
  const { requiredDays, displayProgress, allCollected } = 盒况.盲盒.数据;
  const 盒子 = 插图(素材地址('礼盒', '登场'));
  const 晃着的 = 块('', 盒子);
  const 光晕 = 创建光晕();
  const 舞台 = 块('cheer-figure', 光晕, 晃着的);
  const 题 = 创建标题(标题, 说明);
  // With 7 required days and progress 3, the first three marks are ticked. A complete collection
  // shows no marks.
  const 格们 = Array.from({ length: allCollected ? 0 : requiredDays }, (_, 序) =>
    创建圆勾(序 + 1 <= displayProgress, 18),
  );
  // Without a destination the button says Done and closes.
  const { 区, 启用 } = 创建庆祝底部按钮(去?.[0] ?? 双语('好的', 'Done'), 去处[去?.[1] ?? '关闭']);
  // 主按钮留在上一屏的原处：连点两下，不会点到这个。
  if (去) 区.prepend(创建按钮(翻译固定文案('稍后再说'), { 种类: '安静', onclick: 去处.关闭 }));
  return {
    根: 创建屏([舞台, 题, 块('cheer-marks cheer-steps', 格们)], 区),
    播放(线) {
      const 闪 = [{ opacity: 0 }, { opacity: 0.85 }, { opacity: 0 }];
      庆祝动画(线, 光晕, 闪, { duration: 1300, iterations: Infinity });
      const 晃 = [{ transform: 'rotate(-1.4deg)' }, { transform: 'rotate(1.4deg)' }];
      // The sway runs on the wrapper and the squash on the picture inside, because two transform
      // animations on one element would override each other.
      庆祝动画(线, 晃着的, 晃, { duration: 1700, direction: 'alternate', easing: 'ease-in-out', iterations: Infinity });
      来回(线, 盒子, 'scale(1.025, 1.05)', 1100);
      升起火星(线, 舞台);
      依次浮现(线, [题]);
      // Marks pop in at 300, 360, 420 ms and so on.
      for (const [序, 格] of 格们.entries()) 弹出(线, 格, 300 + 序 * 60);
      最迟到(线, 500, 启用);
    },
  };
}
