/*
 * Turns clay figures into GLB files and collectible cards, inside a browser page. The model path
 * sculpts a figure, moves its shading into byte colours and exports it as a data URL. The card
 * path photographs the figure once, keeps that photo by id, and paints the card around it in
 * layers from back to front. Cards of every width and language share the same layout coordinates.
 */
import {
  Box3,
  Group,
  Mesh,
  type MeshLambertMaterial,
  MeshStandardMaterial,
  Uint8BufferAttribute,
  Vector3,
} from 'three';
import { GLTFExporter } from 'three/addons/exporters/GLTFExporter.js';
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 玩偶们 } from './clay/figures';
import { 捏 } from './clay/model';
import { 出图, 拍照, 新画布, 查出框 } from './picture';

const 取 = (id: string) => {
  const 玩偶 = 玩偶们[id];
  if (!玩偶) throw new Error(`没有这个玩偶：${id}`);
  return 玩偶;
};

/** 写成 GLB：脚在最低处，面朝 +z，明暗烘在顶点颜色里。 */
export async function 写模型(id: string): Promise<string> {
  const 组 = new Group();
  组.name = id;
  const 块们 = 取(id).捏();
  const 捏好 = 捏(块们, 36, 0.02);
  for (const [序, 子] of [...捏好.children].entries()) {
    const 网格 = 子 as Mesh<Mesh['geometry'], MeshLambertMaterial>;
    // Names are matched by position, so the sculpted children must come in the same order as the
    // lumps.
    const 名 = 块们[序]?.名 ?? `part_${序}`;
    const 颜色 = 网格.geometry.getAttribute('color').array;
    // Normalised bytes take a quarter of the space of floats: 0.5 is stored as 128 and reads back
    // as about 0.502.
    网格.geometry.setAttribute(
      'color',
      new Uint8BufferAttribute(
        Array.from(颜色, (值) => Math.round(值 * 255)),
        3,
        true,
      ),
    );
    const 材质 = new MeshStandardMaterial({
      color: 网格.material.color,
      vertexColors: true,
      roughness: 0.75,
      metalness: 0,
    });
    材质.name = 名;
    const 新 = new Mesh(网格.geometry, 材质);
    新.name = 名;
    组.add(新);
  }
  const 字节 = new Uint8Array((await new GLTFExporter().parseAsync(组, { binary: true })) as ArrayBuffer);
  let 文 = '';
  // Converted in slices, because spreading a whole file into one call can exceed the engine's
  // argument limit.
  for (let i = 0; i < 字节.length; i += 8192) 文 += String.fromCharCode(...字节.subarray(i, i + 8192));
  return `data:model/gltf-binary;base64,${btoa(文)}`;
}

const 卡宽 = 768;
const 卡高 = 1152;
const 档色 = {
  普通: { 底: ['#fdeaf0', '#f3c6d6'], 章: '#b25f80', 名: ['普通', 'Common'] },
  稀有: { 底: ['#efe6fb', '#c9b3ee'], 章: '#8b71bd', 名: ['稀有', 'Rare'] },
  隐藏: { 底: ['#fff1cf', '#f5cf8a'], 章: '#b98434', 名: ['隐藏', 'Secret'] },
} as const;

const 玩偶边长 = 660;
const 地面y = 780;
/** 光点：x，y，大小。 */
const 光点们 = [
  [132, 250, 22],
  [176, 196, 11],
  [640, 290, 17],
  [606, 214, 10],
  [92, 730, 12],
  [682, 716, 14],
] as const;

const 拍好的 = new Map<string, { 图: HTMLCanvasElement; 脚下: number }>();

/** 同一只玩偶的几张卡共用一次拍摄；脚下是地面在图里的高度。 */
function 拍玩偶(id: string) {
  const 已有 = 拍好的.get(id);
  if (已有) return 已有;
  const 模型 = 捏(取(id).捏(), 110);
  const 盒 = new Box3().setFromObject(模型);
  const [大小, 心] = [盒.getSize(new Vector3()), 盒.getCenter(new Vector3())];
  // A square around the longer side with 8% to spare, so both wide and tall figures fit.
  const 边 = Math.max(大小.x, 大小.y) * 1.08;
  const { 场景, 相机, 放置 } = 布景({ 中x: 心.x, 中y: 心.y, 宽: 边, 高: 边 });
  放置.add(模型);
  const 图 = 查出框(拍照(场景, 相机, 玩偶边长, 玩偶边长), id).canvas;
  // Finds the row where height 0 falls. With the centre at 0.9 and a side of 2, that is 660 × 0.95
  // = 627.
  const 拍好 = { 图, 脚下: 玩偶边长 * (0.5 + 心.y / 边) };
  拍好的.set(id, 拍好);
  return 拍好;
}

/** 一张收藏卡：拱门里站在圆台上的玩偶，名字、档位和编号。 */
export async function 画卡(id: string, 英文: boolean, 宽: number): Promise<string> {
  const { 中文名, 英文名, 序号, 档 } = 取(id);
  const { 底, 章, 名 } = 档色[档];
  // Canvas text does not wait for fonts, so the face must be loaded before anything is written.
  document.fonts.add(await new FontFace('卡面', 'url(/fonts/round-latin.woff2)', { weight: '200 1000' }).load());
  const 笔 = 新画布(宽, (宽 * 卡高) / 卡宽);
  // Everything below is laid out at 768×1152. A width of 256 gives a 256×384 canvas scaled by a
  // third.
  笔.scale(宽 / 卡宽, 宽 / 卡宽);
  const 填 = (色: string | CanvasGradient, 描: () => void) => {
    笔.fillStyle = 色;
    笔.beginPath();
    描();
    笔.fill();
  };
  const 竖渐变 = (上: string, 下: string) => {
    const 渐变 = 笔.createLinearGradient(0, 0, 0, 卡高);
    渐变.addColorStop(0, 上);
    渐变.addColorStop(1, 下);
    return 渐变;
  };
  // The end angle of 7 is just past a full turn, which closes the ellipse.
  const 椭圆 = (色: string, y: number, 横: number, 竖: number) => 填(色, () => 笔.ellipse(384, y, 横, 竖, 0, 0, 7));
  const 写 = (字: string, y: number, 号: number, 色: string) => {
    Object.assign(笔, { font: `800 ${号}px 卡面, "Noto Sans CJK SC"`, textAlign: 'center', textBaseline: 'middle' });
    笔.fillStyle = 色;
    // The last argument squeezes longer text into 648 units.
    笔.fillText(字, 384, y, 卡宽 - 120);
  };

  填(竖渐变(底[0], 底[1]), () => 笔.roundRect(0, 0, 卡宽, 卡高, 44));
  笔.strokeStyle = '#ffffffc0';
  笔.lineWidth = 5;
  笔.beginPath();
  笔.roundRect(26, 26, 卡宽 - 52, 卡高 - 52, 26);
  笔.stroke();
  // Radii of 270 on a box 540 wide make the top a half circle, and the box ends at the ground
  // line.
  填(竖渐变('#ffffffff', '#ffffff20'), () => 笔.roundRect(114, 150, 540, 地面y - 150, [270, 270, 0, 0]));
  for (const [x, y, r] of 光点们)
    填(`${章}80`, () => {
      // Starts at the top point and curves through right, bottom, left and back; pulling each
      // curve to the centre makes a four-pointed sparkle.
      笔.moveTo(x, y - r);
      for (const 角 of [0, 1, 2, 3])
        笔.quadraticCurveTo(x, y, x + r * Math.cos((角 * Math.PI) / 2), y + r * Math.sin((角 * Math.PI) / 2));
    });
  // The darker ellipse sits 22 lower, so it shows as the rim below the pale top.
  椭圆(`${章}70`, 地面y + 22, 300, 62);
  椭圆('#fffaf8', 地面y, 300, 62);
  // Filters ignore the canvas scale, so the blur is scaled by hand: 12 pixels at full width, 4 at
  // 256. It must be switched off again before the figure is drawn.
  笔.filter = `blur(${(12 * 宽) / 卡宽}px)`;
  椭圆('#8f4f6a80', 地面y + 6, 196, 34);
  笔.filter = 'none';
  const { 图, 脚下 } = 拍玩偶(id);
  // Lines up the photo's ground row with the stand; a row of 627 puts the photo's top at 153.
  笔.drawImage(图, (卡宽 - 玩偶边长) / 2, 地面y - 脚下);
  写(`No. ${String(序号).padStart(2, '0')}`, 98, 38, 章);
  写(英文 ? 英文名 : 中文名, 950, 英文 ? 84 : 72, '#5a2f44');
  填(章, () => 笔.roundRect(384 - 96, 1026, 192, 60, 30));
  写(名[英文 ? 1 : 0], 1057, 32, '#fff');
  return 出图(笔);
}
