/*
 * Plays a short mascot jump over the page with its sound, then removes the layer.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 减弱动效中, 等待动画 } from '../../../shell/layers/motion';
import { 播放音效 } from '../../../shell/sound/effects';
import { 创建光晕, 块, 插图, 撒纸屑, 跳进来 } from './pieces';
import { 创建庆祝样式 } from './style';
import { 创建时间线 } from './timeline';

const 姿势表 = { wow: { 图: '捧星', 声: 'Mirvo惊喜' } } as const;

/** 绒豆跳出来高兴一下就走，不挡点击；减弱动效时只出声。 */
export async function 播放伙伴庆祝(宿主: ShadowRoot, 姿势: keyof typeof 姿势表): Promise<void> {
  const { 图, 声 } = 姿势表[姿势];
  播放音效(声);
  if (减弱动效中()) return;
  const 绒豆 = 插图(素材地址('绒豆', 图));
  const 舞台 = 块('cheer-figure', 创建光晕(), 绒豆);
  const 层 = 块('cheer-flash', 创建庆祝样式(), 舞台);
  宿主.append(层);
  const 线 = 创建时间线();
  跳进来(线, 绒豆);
  撒纸屑(线, 舞台);
  // Visible by 120 ms, held until 1200 ms and faded out at 1500 ms; the layer, with its styles and
  // confetti, goes only after that.
  await 等待动画(层.animate({ opacity: [0, 1, 1, 0], offset: [0, 0.08, 0.8, 1] }, 1500));
  层.remove();
}
