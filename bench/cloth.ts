/*
 * Weighs one step of the wrapper cloth against one mascot frame, once with a small grab radius and
 * once with a large one. Each comparison starts with empty functions that its preparation
 * replaces, so running it unprepared would time nothing. Both sides are repeated ten times per
 * run, which leaves their ratio unchanged.
 */
import { WebGLRenderer } from 'three';
import { 手感表 } from '../web/app/collection/scene/cloth/feel';
import { 布料 } from '../web/app/collection/scene/cloth/solver';
import { 剪开外壳, 生成外壳, 盒距离场 } from '../web/app/collection/scene/wrappers/geometry';
import { 小窝主角模型 } from '../web/app/nest/mascot/mascot';
import { 头像取景, 布景 } from '../web/app/nest/mascot/portrait-view';
import type { 对比 } from './run-in-page';

/** 一步太短，钟量不准。 */
const 连做 = (做: () => void) => {
  for (let 次 = 0; 次 < 10; 次 += 1) 做();
};

/** 撕到一半时只有一角在动；飞走时每个点都脱开了，是最费的时候。 */
function 布料对比(何时: string, 半径: number): 对比 {
  let [走一步, 绒豆一帧] = [() => {}, () => {}];
  return {
    名称: `one cloth step (1,500 points, ${何时}) / one mascot frame`,
    上限: 4,
    async 准备() {
      const { 几何, 抓点 } = 剪开外壳(生成外壳(0.03, 盒距离场(), false), 0.03, 3, 4);
      const 布 = new 布料(
        几何.getAttribute('position').array,
        几何.index?.array ?? [],
        抓点,
        手感表.包装纸,
        盒距离场(0.03),
      );
      // The radius also decides the flutter: 1.5 sets it to 0, while 10 takes the value from the
      // feel table.
      Object.assign(布, { 半径, 按住: true, 飘动: 半径 > 5 ? 手感表.包装纸.飘动 : 0 });
      布.目标.set(0.3, 1.2, 1);
      // Pin weights are refreshed before every step, so that work is part of the measured time.
      走一步 = () => {
        布.更新钉权();
        布.步进();
      };
      // 画布只有一个像素：量的是脚本，不是显卡。
      const 渲染器 = new WebGLRenderer();
      渲染器.setSize(1, 1);
      const [绒豆, { 场景, 相机, 放置 }] = [await 小窝主角模型.创建(), 布景(头像取景)];
      放置.add(绒豆.根);
      绒豆一帧 = () => {
        绒豆.更新(1 / 60);
        渲染器.render(场景, 相机);
      };
    },
    我们: () => 连做(走一步),
    对照: () => 连做(绒豆一帧),
  };
}

export const 对比们 = [布料对比('in hand', 1.5), 布料对比('flying off', 10)];
