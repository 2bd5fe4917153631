/*
 * Writes a panel's title and a small note on the right along its arched top edge. 引导线 samples a
 * curve inside the arch and 画面板头 hangs each text on its own curve. Each call replaces the header's
 * content, then measures it, so the SVG must already be laid out in the page for the overlap check
 * to mean something.
 */
import { 创建图形 } from '../../shell/kit/svg';

const 拱高 = 64;
const 两边留空 = 74;

/** 沿着面板的拱往里挪 `内移` 的一条线。 */
function 引导线(宽: number, 内移: number) {
  const 半宽 = 宽 / 2;
  const 点们: { x: number; y: number; 长: number }[] = [];
  for (let k = 0; k <= 120; k++) {
    const 角 = Math.PI - (Math.PI * k) / 120;
    // The inward normal of the half ellipse, later scaled to the length 内移. With 38 the line
    // starts at x 38, y 64 and peaks at y 38, an even distance that a smaller ellipse would not
    // keep.
    const [法x, 法y] = [-拱高 * Math.cos(角), 半宽 * Math.sin(角)];
    const 倍 = 内移 / (Math.hypot(法x, 法y) || 1);
    const x = 半宽 + 半宽 * Math.cos(角) + 法x * 倍;
    const y = 拱高 - 拱高 * Math.sin(角) + 法y * 倍;
    const 前 = 点们.at(-1);
    点们.push({ x, y, 长: 前 ? 前.长 + Math.hypot(x - 前.x, y - 前.y) : 0 });
  }
  return {
    d: 点们.map(({ x, y }, k) => `${k ? 'L' : 'M'} ${x.toFixed(1)} ${y.toFixed(1)}`).join(' '),
    // startOffset counts along the path, not across, so a horizontal position is converted to the
    // length at the first sample reaching it. A position past the end gives 0.
    走到: (横: number) => (点们.find(({ x }) => x >= 横)?.长 ?? 0).toFixed(1),
  };
}

export function 画面板头(头: SVGSVGElement, 宽: number, 标题: string, 右上: string): void {
  // The texts find their paths by id, so headers in one tree need different prefixes. Padding
  // keeps six characters when the random string is short.
  const 前缀 = `面板弧${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;
  // A panel 320 wide starts its title at 52 instead of 74; from 342 on it is 74.
  const 沿线写 = (id: string, 内移: number, 横: number, 类名: string, 对齐: string, 文字: string) => {
    const { d, 走到 } = 引导线(宽, 内移);
    const 沿线 = 创建图形('textPath', { href: `#${id}`, startOffset: 走到(横) }, 文字);
    return {
      线: 创建图形('path', { id, d, fill: 'none' }),
      字: 创建图形('text', { class: 类名, 'text-anchor': 对齐 }, 沿线),
    };
  };
  // 窄屏上标题往外挪，不然英文的两句会叠在一起。
  const 左 = 沿线写(`${前缀}a`, 38, Math.min(两边留空, 宽 - 268), '面板标题', 'start', 标题);
  const 右 = 沿线写(`${前缀}b`, 34, 宽 - 两边留空, '面板右上', 'end', 右上);
  头.setAttribute('class', '面板头');
  头.setAttribute('width', String(宽));
  头.setAttribute('height', '120');
  头.replaceChildren(创建图形('defs', {}, 左.线, 右.线), 左.字, 右.字);
  // 名字长的标题写得到右边：那句小字让开。
  if (左.字.getBoundingClientRect().right > 右.字.getBoundingClientRect().left) 右.字.remove();
}
