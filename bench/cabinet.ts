/*
 * Sets the script time of ten cabinet frames against ten frames of a single mascot. Preparation
 * builds both scenes and leaves one closure for each in module variables, which the timed
 * functions then repeat, so it must finish before either is run. The renderers are kept as well,
 * because the cleanup step needs their contexts to wait for the graphics card.
 */
import { WebGLRenderer } from 'three';
import { 展柜渲染器 } from '../web/app/collection/cabinet/stage/renderer';
import { 种子随机 } from '../web/app/collection/scene/math';
import { 小窝主角模型 } from '../web/app/nest/mascot/mascot';
import { 头像取景, 布景 } from '../web/app/nest/mascot/portrait-view';
import { 取系列目录 } from '../web/toolkit/contracts/collectibles';
import type { 对比 } from './run-in-page';

const 帧数 = 10;
const 一步 = 1 / 60;

let 满柜的一帧: () => void;
let 绒豆的一帧: () => void;
let 渲染器们: WebGLRenderer[] = [];

const 连着画 = (一帧: () => void) => {
  for (let 帧 = 0; 帧 < 帧数; 帧 += 1) 一帧();
};

export const 对比们: 对比[] = [
  {
    名称: `script of ${帧数} frames: full cabinet / plain mascot`,
    上限: 4,
    // The cast must be exactly one larger than the list of ids, or preparation throws rather than
    // let a half-empty cabinet be timed. The warm-up then simulates thirty seconds in steps of
    // 1/60, about 1800 steps, without drawing.
    async 准备() {
      const 柜 = await 展柜渲染器.创建(false, 种子随机(1));
      柜.设置画面比例(0.1);
      柜.设置允许进柜(true);
      const 全员 = 取系列目录('skincare-1').绒豆.map(({ id }) => id);
      await 柜.切换系列('skincare-1', 全员);
      if (柜.演员表.length !== 全员.length + 1) throw new Error('柜子没有满');
      // 等它们都走动起来。
      for (let 秒 = 0; 秒 < 30; 秒 += 一步) 柜.模拟(一步);
      满柜的一帧 = () => {
        柜.模拟(一步);
        柜.舞台.渲染器.render(柜.舞台.场景, 柜.舞台.相机);
        柜.获得头顶列表();
      };

      const [主角, 渲染器] = [await 小窝主角模型.创建(), new WebGLRenderer()];
      const { 场景, 相机, 放置 } = 布景(头像取景);
      放置.add(主角.根);
      绒豆的一帧 = () => {
        主角.更新(一步);
        渲染器.render(场景, 相机);
      };
      渲染器们 = [柜.舞台.渲染器, 渲染器];
    },
    // 读一个像素就等到了显卡画完；不然积下的活会算到后面几轮的脚本头上。
    收拾() {
      for (const 渲染器 of 渲染器们) {
        const gl = 渲染器.getContext();
        gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
      }
    },
    我们: () => 连着画(满柜的一帧),
    对照: () => 连着画(绒豆的一帧),
  },
];
