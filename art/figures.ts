import {
  Box3,
  Group,
  Mesh,
  type MeshLambertMaterial,
  MeshStandardMaterial,
  Uint8BufferAttribute,
  Vector3,
  WebGLRenderer,
} from 'three';
import { GLTFExporter } from 'three/addons/exporters/GLTFExporter.js';
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 玩偶们 } from './clay/figures';
import { 捏 } from './clay/model';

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
  const 捏好 = 捏(块们, 40, 0.018);
  for (const [序, 子] of [...捏好.children].entries()) {
    const 网格 = 子 as Mesh<Mesh['geometry'], MeshLambertMaterial>;
    const 名 = 块们[序]?.名 ?? `part_${序}`;
    const 颜色 = 网格.geometry.getAttribute('color').array;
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
  for (let i = 0; i < 字节.length; i += 8192) 文 += String.fromCharCode(...字节.subarray(i, i + 8192));
  return `data:model/gltf-binary;base64,${btoa(文)}`;
}

const 卡宽 = 768;
const 卡高 = 1152;
const 档色 = {
  普通: { 底: ['#fdeaf0', '#f3c6d6'], 章: '#c87a97', 名: ['普通', 'Common'] },
  稀有: { 底: ['#efe6fb', '#c9b3ee'], 章: '#8b71bd', 名: ['稀有', 'Rare'] },
  隐藏: { 底: ['#fff1cf', '#f5cf8a'], 章: '#b98434', 名: ['隐藏', 'Secret'] },
} as const;

const 拍好的 = new Map<string, HTMLCanvasElement>();

/** 同一只玩偶的几张卡共用一次拍摄。 */
function 拍玩偶(id: string, 边长: number): HTMLCanvasElement {
  const 已有 = 拍好的.get(id);
  if (已有) return 已有;
  const 模型 = 捏(取(id).捏(), 110);
  const 盒 = new Box3().setFromObject(模型);
  const [大小, 心] = [盒.getSize(new Vector3()), 盒.getCenter(new Vector3())];
  const 边 = Math.max(大小.x, 大小.y) * 1.08;
  const { 场景, 相机, 放置 } = 布景({ 中x: 心.x, 中y: 心.y - 0.03, 宽: 边, 高: 边 });
  放置.add(模型);
  const 渲染器 = new WebGLRenderer({ alpha: true, antialias: true, preserveDrawingBuffer: true });
  渲染器.setSize(边长, 边长, false);
  渲染器.render(场景, 相机);
  拍好的.set(id, 渲染器.domElement);
  return 渲染器.domElement;
}

/** 一张收藏卡：玩偶、名字、档位和编号。 */
export function 画卡(id: string, 英文: boolean, 宽: number): string {
  const { 中文名, 英文名, 序号, 档 } = 取(id);
  const { 底, 章, 名 } = 档色[档];
  const 画布 = document.createElement('canvas');
  画布.width = 宽;
  画布.height = (宽 * 卡高) / 卡宽;
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  笔.scale(宽 / 卡宽, 宽 / 卡宽);
  笔.beginPath();
  笔.roundRect(0, 0, 卡宽, 卡高, 44);
  笔.clip();
  const 渐变 = 笔.createLinearGradient(0, 0, 卡宽 * 0.4, 卡高);
  渐变.addColorStop(0, 底[0]);
  渐变.addColorStop(1, 底[1]);
  笔.fillStyle = 渐变;
  笔.fillRect(0, 0, 卡宽, 卡高);
  笔.strokeStyle = 'rgba(255,255,255,.75)';
  笔.lineWidth = 5;
  笔.beginPath();
  笔.roundRect(28, 28, 卡宽 - 56, 卡高 - 56, 30);
  笔.stroke();
  const 光 = 笔.createRadialGradient(384, 500, 40, 384, 500, 400);
  光.addColorStop(0, 'rgba(255,255,255,.95)');
  光.addColorStop(1, 'rgba(255,255,255,0)');
  笔.fillStyle = 光;
  笔.fillRect(0, 60, 卡宽, 860);
  const 影 = 笔.createRadialGradient(0, 0, 10, 0, 0, 250);
  影.addColorStop(0, 'rgba(120,60,86,.42)');
  影.addColorStop(1, 'rgba(120,60,86,0)');
  笔.save();
  笔.translate(384, 778);
  笔.scale(1, 0.16);
  笔.fillStyle = 影;
  笔.fillRect(-260, -260, 520, 520);
  笔.restore();
  笔.imageSmoothingQuality = 'high';
  笔.drawImage(拍玩偶(id, 1280), 64, 180, 640, 640);
  const 写 = (字: string, x: number, y: number, 号: number, 色: string, 粗 = 700) => {
    笔.font = `${粗} ${号}px "Noto Sans CJK SC", sans-serif`;
    笔.fillStyle = 色;
    笔.textAlign = 'center';
    笔.textBaseline = 'middle';
    笔.fillText(字, x, y);
  };
  写(英文 ? 英文名 : 中文名, 384, 922, 英文 ? 76 : 70, '#5a2f44');
  笔.fillStyle = 章;
  笔.beginPath();
  笔.roundRect(384 - 84, 990, 168, 58, 29);
  笔.fill();
  写(名[英文 ? 1 : 0], 384, 1020, 30, '#fff');
  写(`No. ${String(序号).padStart(2, '0')}`, 384, 96, 34, 章);
  return 画布.toDataURL('image/webp', 0.88);
}
