/*
 * Models a face from blended shapes, meshes it and shades it with a custom shader for a named skin
 * condition. 画妆 paints the features on a canvas that the shader projects straight onto the face
 * from the front. Baked shading travels with the vertices, while oil and dryness arrive as
 * uniforms and act on the forehead and nose. Shapes, makeup and shader share one coordinate
 * system, so moving a feature in one means moving it in the others.
 */
import { BufferAttribute, CanvasTexture, Mesh, OrthographicCamera, Scene, ShaderMaterial, SRGBColorSpace } from 'three';
import { 成网格, 烘焙明暗 } from './clay/mesh';
import { 圆柱, 并, type 形, 成对, 挖, 椭球, 球, 移, 胶囊, 转, 软并 } from './clay/shapes';
import { 拍照 } from './picture';

/** 一张虚构的脸：同一副骨架、同一盏灯、同一个取景，只换要比较的那一样。 */
export type 肤况 = { 油: number; 干: number };

/**
 * Both values are strengths from 0 to 1. The sharp part of the shine follows the square of 油, so
 * 0.16 gives about 0.03 of the full effect and 0.55 about 0.3. Oil beads begin above 0.7, so only
 * the last entry shows them.
 */
const 肤况们: Record<string, 肤况> = {
  'skin-tzone-dry': { 油: 0, 干: 1 },
  'skin-tzone-normal': { 油: 0.16, 干: 0 },
  'skin-tzone-slightly-oily': { 油: 0.55, 干: 0 },
  'skin-tzone-very-oily': { 油: 1, 干: 0 },
};

/**
 * The eye sockets are carved out first and the eyelid ellipsoids blended in afterwards. Adding the
 * ellipsoids before 挖 would let the carving cut into them as well.
 */
const 头: 形 = 软并(
  0.24,
  挖(
    0.22,
    软并(0.3, 椭球(0.74, 1.05, 0.8), 移(椭球(0.5, 0.5, 0.6), 0, -0.5, 0.16), 成对(移(球(0.26), 0.4, -0.16, 0.48))),
    成对(移(椭球(0.2, 0.11, 0.16), 0.31, 0.13, 0.88)),
  ),
  成对(移(椭球(0.17, 0.12, 0.12), 0.31, 0.11, 0.62)),
);
const 鼻: 形 = 软并(
  0.1,
  胶囊([0, 0.24, 0.7], [0, -0.13, 0.88], 0.055, 0.085),
  移(球(0.095), 0, -0.17, 0.9),
  成对(移(椭球(0.06, 0.055, 0.07), 0.085, -0.2, 0.84)),
);
const 唇: 形 = 软并(
  0.04,
  成对(移(转(椭球(0.1, 0.032, 0.06), 0, 0, -10), 0.06, -0.45, 0.775)),
  移(椭球(0.13, 0.045, 0.07), 0, -0.505, 0.765),
);
const 脸: 形 = 软并(0.12, 头, 鼻, 唇);
const 发带: 形 = 移(转(椭球(0.86, 0.2, 0.9), -24, 0, 0), 0, 0.86, 0.06);
const 蝴蝶结: 形 = 移(软并(0.04, 成对(移(转(椭球(0.12, 0.08, 0.06), 0, 0, 22), 0.12, 0)), 球(0.05)), 0.3, 0.84, 0.84);
const 脖子: 形 = 移(圆柱(0.34, 1, 0.1), 0, -1.2, -0.1);

const 图边 = 1024;
/**
 * The canvas spans -1 to 1 in model units, matching the shader's vP.xy * 0.5 + 0.5. Changing this
 * alone would slide the makeup off the features.
 */
const 图宽 = 2;

/** 睫毛、眉毛、唇色和腮红像化妆一样画上去。 */
function 画妆(): CanvasTexture {
  const 画布 = document.createElement('canvas');
  画布.width = 图边;
  画布.height = 图边;
  const 笔 = 画布.getContext('2d') as CanvasRenderingContext2D;
  const 每 = 图边 / 图宽;
  笔.fillStyle = '#f3c9b2';
  笔.fillRect(0, 0, 图边, 图边);
  笔.translate(图边 / 2, 图边 / 2);
  // One unit becomes 512 pixels and y points up, so everything below is written in model
  // coordinates. Line widths are in units too: 0.017 is about 9 pixels.
  笔.scale(每, -每);
  笔.lineCap = 'round';
  const 晕 = (x: number, y: number, r: number, 色: string) => {
    const 渐变 = 笔.createRadialGradient(x, y, 0, x, y, r);
    渐变.addColorStop(0, 色);
    // Fades to the same colour at zero alpha: rgba(238,134,124,.38) ends as rgba(238,134,124,0).
    // The pattern needs an rgba string with a numeric alpha at the end.
    渐变.addColorStop(1, 色.replace(/[\d.]+\)$/, '0)'));
    笔.fillStyle = 渐变;
    笔.fillRect(x - r, y - r, 2 * r, 2 * r);
  };
  for (const 边 of [-1, 1]) {
    晕(边 * 0.42, -0.16, 0.26, 'rgba(238,134,124,.38)');
    晕(边 * 0.31, 0.16, 0.16, 'rgba(214,140,128,.28)');
    笔.strokeStyle = '#5d3a36';
    笔.lineWidth = 0.017;
    笔.beginPath();
    笔.moveTo(边 * 0.17, 0.085);
    笔.quadraticCurveTo(边 * 0.31, 0.01, 边 * 0.46, 0.095);
    笔.stroke();
    笔.lineWidth = 0.011;
    for (const t of [0.3, 0.5, 0.7, 0.88]) {
      const x = 0.17 + 0.29 * t;
      // Approximates the lid curve drawn above so the lashes grow from it: t 0.5 gives x 0.315 and
      // y 0.0485, where the lid is near 0.05. The lashes point down because the eyes are closed,
      // and they lean further outward as t grows.
      const y = 0.088 - 0.15 * t * (1 - t) - 0.002;
      笔.beginPath();
      笔.moveTo(边 * x, y);
      笔.lineTo(边 * (x + 0.035 * (t - 0.1)), y - 0.04);
      笔.stroke();
    }
    笔.strokeStyle = 'rgba(122,82,70,.78)';
    笔.lineWidth = 0.036;
    笔.beginPath();
    笔.moveTo(边 * 0.15, 0.31);
    笔.quadraticCurveTo(边 * 0.31, 0.385, 边 * 0.49, 0.3);
    笔.stroke();
  }
  笔.fillStyle = 'rgba(222,112,116,.85)';
  笔.beginPath();
  笔.moveTo(-0.17, -0.47);
  笔.bezierCurveTo(-0.09, -0.43, -0.05, -0.4, 0, -0.425);
  笔.bezierCurveTo(0.05, -0.4, 0.09, -0.43, 0.17, -0.47);
  笔.bezierCurveTo(0.09, -0.57, -0.09, -0.57, -0.17, -0.47);
  笔.fill();
  笔.strokeStyle = 'rgba(150,60,70,.6)';
  笔.lineWidth = 0.009;
  笔.beginPath();
  笔.moveTo(-0.15, -0.47);
  笔.quadraticCurveTo(0, -0.49, 0.15, -0.47);
  笔.stroke();
  const 贴图 = new CanvasTexture(画布);
  // Marks the painted colours as sRGB so that sampling gives linear values for the lighting; the
  // shader's last include converts back for output.
  贴图.colorSpace = SRGBColorSpace;
  贴图.anisotropy = 8;
  return 贴图;
}

/**
 * Position and normal are passed on untransformed, and the fragment shader places the light,
 * makeup and oily zone by them. This holds while the meshes and camera are not rotated; turning a
 * mesh would carry its lighting along.
 */
const 顶点 = /* glsl */ `
attribute float open;
varying vec3 vP;
varying vec3 vN;
varying float vOpen;
void main() {
  vP = position;
  vN = normal;
  vOpen = open;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`;

// 油是 T 区一层会反光的膜，高光又亮又实；干是翘起的白屑和细纹，没有光泽。
const 片元 = /* glsl */ `
varying vec3 vP;
varying vec3 vN;
varying float vOpen;
uniform sampler2D makeup;
uniform vec3 tint;
uniform float skin;
uniform float oil;
uniform float dry;

float hash(vec3 p) { return fract(sin(dot(p, vec3(127.1, 311.7, 74.7))) * 43758.5453); }
float noise(vec3 p) {
  vec3 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(mix(hash(i), hash(i + vec3(1,0,0)), f.x), mix(hash(i + vec3(0,1,0)), hash(i + vec3(1,1,0)), f.x), f.y),
             mix(mix(hash(i + vec3(0,0,1)), hash(i + vec3(1,0,1)), f.x), mix(hash(i + vec3(0,1,1)), hash(i + vec3(1,1,1)), f.x), f.y), f.z);
}
float fbm(vec3 p) { return 0.55 * noise(p) + 0.3 * noise(p * 2.1) + 0.15 * noise(p * 4.3); }

void main() {
  vec3 light = normalize(vec3(-0.45, 0.7, 0.75));
  vec3 view = vec3(0.0, 0.0, 1.0);
  // T 区：额头一片，加鼻梁到鼻尖。
  float forehead = smoothstep(0.3, 0.42, vP.y) * (1.0 - smoothstep(0.34, 0.6, abs(vP.x)));
  float nose = (1.0 - smoothstep(0.06, 0.16, abs(vP.x))) * smoothstep(-0.3, -0.2, vP.y) * (1.0 - smoothstep(0.42, 0.5, vP.y));
  float zone = skin * max(forehead, nose);

  vec3 n = normalize(vN);
  float pores = noise(vP * 95.0) - 0.5;
  float bump = skin * 0.045;
  n = normalize(n + bump * vec3(noise(vP * 60.0) - 0.5, noise(vP * 60.0 + 9.0) - 0.5, 0.0));

  vec3 base = mix(tint, texture2D(makeup, vP.xy * 0.5 + 0.5).rgb, skin);
  float lit = dot(n, light) * 0.5 + 0.5;
  vec3 shade = mix(vec3(0.56, 0.34, 0.32), vec3(1.04, 1.02, 1.0), smoothstep(0.2, 0.95, lit * mix(0.55, 1.0, vOpen)));
  vec3 colour = base * shade * (1.0 + 0.05 * pores * skin);

  // 干：一片片起皮，边缘发白，底下发红发暗，横着几道细纹。
  float patches = smoothstep(0.45, 0.6, fbm(vP * vec3(7.0, 8.0, 7.0)));
  float flake = smoothstep(0.52, 0.6, fbm(vP * vec3(34.0, 40.0, 34.0) + 3.0));
  float lines = smoothstep(0.84, 1.0, sin(vP.y * 62.0 + 5.0 * noise(vP * vec3(4.0, 9.0, 4.0)))) * forehead;
  float dryness = dry * zone;
  colour = mix(colour, colour * vec3(0.96, 0.79, 0.75), dryness * (0.25 + 0.75 * patches));
  colour = mix(colour, vec3(0.99, 0.94, 0.9) * (0.72 + 0.3 * lit), dryness * flake * (0.12 + 0.5 * patches));
  colour *= 1.0 - 0.2 * dryness * lines;

  // 光泽：柔光箱在湿润皮肤上的倒影。
  vec3 h = normalize(light + view);
  float nh = max(dot(n, h), 0.0);
  float satin = pow(nh, 14.0) * 0.1 * (1.0 - dry);
  float film = oil * zone;
  vec3 h2 = normalize(normalize(vec3(0.7, 0.3, 0.7)) + view);
  float nh2 = max(dot(n, h2), 0.0);
  float sheen = pow(nh, 20.0) * 0.34 + pow(nh2, 30.0) * 0.16;
  float crisp = smoothstep(0.982, 0.997, nh) * 0.42 + smoothstep(0.986, 0.998, nh2) * 0.26;
  // 很油时冒出一粒粒小油珠。
  vec3 cell = floor(vP * 26.0);
  vec2 off = vec2(hash(cell), hash(cell + 7.0)) * 0.5 + 0.25;
  float bead = 1.0 - smoothstep(0.1, 0.2, length(fract(vP.xy * 26.0) - off));
  bead *= step(0.62, hash(cell + 3.0)) * smoothstep(0.7, 1.0, oil) * zone;
  colour = mix(colour, colour * vec3(1.02, 0.92, 0.8), film * 0.5);
  colour += (skin * satin + film * sheen + film * film * crisp + bead * 0.2) * vec3(1.0, 0.98, 0.93);

  gl_FragColor = vec4(colour, 1.0);
  #include <colorspace_fragment>
}`;

/** 画出一种肤况；方形，正中是额头和鼻子。 */
export function 画肤况(名: string, 边长: number): string {
  const 况 = 肤况们[名];
  if (!况) throw new Error(`没有这种肤况：${名}`);
  const 场景 = new Scene();
  const 全部 = [脸, 发带, 脖子];
  const 妆 = 画妆();
  // The face and neck form one mesh, so the skin has no seam between them. The third value marks
  // skin, and the fourth is the grid count for meshing, highest for the face.
  for (const [形, 色, 是皮肤, 格数] of [
    [并(脸, 脖子), [0.9, 0.58, 0.44], 1, 150],
    [发带, [0.58, 0.44, 0.78], 0, 90],
    [蝴蝶结, [0.84, 0.36, 0.5], 0, 60],
  ] as const) {
    const 几何 = 成网格(形, 格数);
    const 明暗 = 烘焙明暗(几何, 全部, 0.35);
    // One value per vertex. The shader scales the light term from 0.55 at 0 to 1 at 1, so enclosed
    // places darken without going black.
    几何.setAttribute('open', new BufferAttribute(明暗, 1));
    // With skin at 0 the shader takes tint instead of the makeup, and its zone becomes 0, so oil
    // and dryness cannot reach the headband or bow. With skin at 1 the tint has no effect.
    const 材质 = new ShaderMaterial({
      vertexShader: 顶点,
      fragmentShader: 片元,
      uniforms: {
        makeup: { value: 妆 },
        tint: { value: 色 },
        skin: { value: 是皮肤 },
        oil: { value: 况.油 },
        dry: { value: 况.干 },
      },
    });
    场景.add(new Mesh(几何, 材质));
  }
  // Both sides of the view measure 1.52 units, so a square picture is not stretched. The vertical
  // centre is 0.17, above the model's origin, which favours the forehead.
  const 相机 = new OrthographicCamera(-0.76, 0.76, 0.93, -0.59, -10, 10);
  相机.position.z = 3;
  return 拍照(场景, 相机, 边长, 边长, 0.88, '#f7e9ee');
}
