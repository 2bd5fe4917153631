/*
 * Builds a real director on detached canvases for tests, without the surrounding component. The
 * director's interface callbacks write into one plain object, which tests read back. Time moves
 * only when a test calls 过, and 指 dispatches pointer events on the interaction layer, so a test
 * alternates input and frames and then inspects the record.
 */
import { 取绒豆卡信息 } from '../catalogue';
import { 拆盒导演 } from './director';
import type { 层配置, 平面点, 拆层报告 } from './types';

export const 样品 = {
  common: () => 取绒豆卡信息('flower-1', 'rose'),
  rare: () => 取绒豆卡信息('flower-1', 'snow-lotus'),
  hidden: () => 取绒豆卡信息('flower-1', 'four-season-tree'),
};

/** 测试用：没有组件的一场戏。时间由测试来推，界面上该有什么都记在“界面”里。 */
export function 搭台(层: Partial<层配置> = {}, 减少动态 = false, 补播 = false) {
  const [舞台画布, 特效画布] = [document.createElement('canvas'), document.createElement('canvas')];
  const 交互层 = document.createElement('div');
  const 界面 = {
    提示: '',
    显示提示: false,
    标记: null as 平面点 | null,
    可翻: false,
    结果: false,
    等待: false,
    光晕: 0,
    请求数: 0,
    晃动数: 0,
    报告们: [] as 拆层报告[],
  };
  const 记 =
    <键 extends keyof typeof 界面>(名: 键) =>
    (值: (typeof 界面)[键]) => {
      界面[名] = 值;
    };
  const 导演 = new 拆盒导演({
    舞台画布,
    特效画布,
    交互层,
    减少动态,
    像素比: 1,
    低配: false,
    补播,
    层: { 序列: ['盒盖'], 已拆层数: 0, 可拆层数: 1, ...层 },
    界面: {
      显示撕封条提示: 记('显示提示'),
      放置撕环提示: 记('标记'),
      显示翻面提示: 记('可翻'),
      显示收藏界面: 记('结果'),
      设置等待: 记('等待'),
      设置提示文字: 记('提示'),
      设置光晕: (_x, _y, 浓) => 记('光晕')(浓),
      请求开盒: () => 记('请求数')(界面.请求数 + 1),
      提示晃动: () => 记('晃动数')(界面.晃动数 + 1),
      拆掉一层: (报告) => 界面.报告们.push(报告),
      撕开完成: () => undefined,
      开始拆层: () => undefined,
    },
  });
  导演.调整尺寸(390, 844);

  // 没有显卡的机器上每画一帧都很贵，所以只在要看的时候画。
  const { 渲染器, 场景, 相机 } = 导演.舞台;
  const 真画 = 渲染器.render.bind(渲染器);
  // The director's frames now draw nothing; 画 uses the renderer's own method, bound beforehand.
  渲染器.render = () => undefined;
  const 过 = (秒: number) => {
    // Fixed 60 Hz steps: 0.5 s runs 30 frames, and less than half a frame runs none.
    for (let 帧 = 0; 帧 < Math.round(秒 * 60); 帧 += 1) 导演.帧(1 / 60);
  };
  const 指 = (动作: 'down' | 'move' | 'up' | 'cancel', { x, y }: 平面点, pointerId = 1) =>
    交互层.dispatchEvent(new PointerEvent(`pointer${动作}`, { clientX: x, clientY: y, pointerId }));
  return {
    导演,
    界面,
    舞台画布,
    特效画布,
    过,
    指,
    画: () => 真画(场景, 相机),
    /** 按住标记，分十二帧拖过去，不松手；返回手指停在哪里。 */
    拉(dx: number, dy = 0): 平面点 {
      // The start is captured once, so the drag keeps its path even if the marker is moved or
      // cleared on the way. The twelve frames take 0.2 s.
      const 起 = 界面.标记;
      if (!起) throw new Error('没有可抓的地方');
      const 到 = (k: number) => ({ x: 起.x + k * dx, y: 起.y + k * dy });
      指('down', 起);
      for (let 步 = 1; 步 <= 12; 步 += 1) {
        指('move', 到(步 / 12));
        过(1 / 60);
      }
      return 到(1);
    },
  };
}
