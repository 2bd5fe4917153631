/*
 * Extends a three.js standard material with creases, printed patterns, torn edges and film
 * transparency by inserting GLSL after named shader chunks. The vertex part passes on the rest
 * position and crease weight, and the fragment part derives a height from them that feeds the foil
 * colour and the bent normal. The snippets share variables, so they depend on the order of the
 * chunks. Changing values arrive through the uniform objects in 揉皱值.
 */
import type { IUniform, MeshStandardMaterial, Vector3 } from 'three';

export type 揉皱值 = Record<'uCrumple' | 'uAlpha' | 'uTear' | 'uBump' | 'uBase' | 'uFloor', IUniform<number>> & {
  /** 两道裂口的交点；uTear 是从那里起已经裂开多远。 */
  uCorner: IUniform<Vector3>;
};
export type 包装外观 = { 花纹?: '无' | '锡纸' | '云朵'; 薄膜?: boolean };

/**
 * Both shader stages need identical varyings, hence one string. vWr scales the crease height
 * through uFloor + (1 - uFloor) * clamp(vWr + uCrumple, 0, 1.4); with uFloor 0.2, uCrumple 0 and
 * vWr 0.03 that is 0.224, so flat areas stay nearly smooth until uCrumple rises.
 */
const 共用 = 'varying vec3 vRest;\nvarying float vWr;\n';

// 一切都按静止时的位置算，纸怎么动，皱纹和花样都长在纸上。
const 皱纹 = /* glsl */ `
uniform float uCrumple, uAlpha, uTear, uBump, uBase, uFloor;
uniform vec3 uCorner, uHalf;
uniform mat3 normalMatrix;

float wrHash(vec3 p) {
  p = fract(p * 0.3183099 + 0.1) * 17.0;
  return fract(p.x * p.y * p.z * (p.x + p.y + p.z));
}
float wrNoise(vec3 p) {
  vec3 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec2 o = vec2(0.0, 1.0);
  return mix(
    mix(mix(wrHash(i), wrHash(i + o.yxx), f.x), mix(wrHash(i + o.xyx), wrHash(i + o.yyx), f.x), f.y),
    mix(mix(wrHash(i + o.xxy), wrHash(i + o.yxy), f.x), mix(wrHash(i + o.xyy), wrHash(i + o.yyy), f.x), f.y), f.z);
}
float wrRidge(vec3 p) {
  float r = 1.0 - abs(2.0 * wrNoise(p) - 1.0);
  #ifdef WR_FOIL
    return r;
  #else
    return r * r * r;
  #endif
}
vec3 wrRatios(vec3 p) { return abs(p - vec3(0.0, uHalf.y, 0.0)) / uHalf; }
bool wrOnLid(vec3 r) { return r.y >= r.x && r.y >= r.z; }
float wrHeight(vec3 p, bool lid) {
  vec3 q = p * vec3(0.5, 1.0, lid ? 1.0 : 0.5);
  #ifdef WR_FOIL
    q *= 1.4;
  #endif
  float a = wrRidge(1.6 * q), b = wrRidge(3.0 * q + 5.3), c = wrNoise(1.1 * q);
  #ifdef WR_FOIL
    float h = 0.7 * a + 0.45 * b + 0.14 * wrRidge(7.0 * q + 2.1) + 0.05 * wrRidge(13.0 * q + 8.7) + 0.2 * c;
  #else
    float h = 0.65 * a + 0.3 * b + 0.5 * c;
  #endif
  return h * (uFloor + (1.0 - uFloor) * clamp(vWr + uCrumple, 0.0, 1.4));
}
`;

/**
 * Needs wrNoise, wrRatios and uHalf from 皱纹, so it must be inserted after it. wrPaper projects
 * onto the dominant face and shifts each face by its own offset, so that they do not repeat the
 * same cells. The foil's crimp is centred on z = -0.26, where 生成外壳 raises its seam; move both
 * together.
 */
const 盒纸着色片段 = /* glsl */ `
vec3 wrLinear(vec3 c) { return pow(c, vec3(2.2)); }
float wrHash2(vec2 v) { return fract(sin(dot(v, vec2(127.1, 311.7))) * 43758.5453); }
float wrCloud(vec2 q, float r) {
  float d = min(length(q) - r, length(q - vec2(-0.95, -0.22) * r) - 0.7 * r);
  d = min(d, min(length(q - vec2(1.0, -0.18) * r) - 0.66 * r, length(q - vec2(0.25, 0.5) * r) - 0.62 * r));
  return max(d, -0.62 * r - q.y);
}
vec3 wrPaper(vec3 p) {
  vec3 r = wrRatios(p);
  vec2 uv = wrOnLid(r) ? vec2(p.x, p.z + 3.0 * sign(p.y - uHalf.y))
    : r.z >= r.x ? vec2(p.x + 5.0 * sign(p.z), p.y) : vec2(p.z + 9.0 * sign(p.x), p.y);
  vec2 cell = floor(uv / 0.6), f = fract(uv / 0.6) - 0.5;
  vec3 c = vec3(0.80, 0.72, 0.96) * (0.93 + 0.1 * wrNoise(vec3(2.3 * uv, 1.0)) + 0.05 * wrNoise(vec3(38.0 * uv, 2.0)));
  vec2 q = f - (vec2(wrHash2(cell + 7.1), wrHash2(cell + 3.3)) - 0.5) * 0.24;
  float cloud = 1.0 - smoothstep(-0.012, 0.012, wrCloud(q, 0.18 + 0.07 * wrHash2(cell + 1.7)));
  c = mix(c, vec3(0.99, 0.94, 0.85), 0.96 * cloud * step(0.16, wrHash2(cell)));
  vec2 s = sqrt(abs(f - (vec2(wrHash2(cell + 11.0), wrHash2(cell + 5.0)) - 0.5) * 0.7));
  c = mix(c, vec3(0.90, 0.72, 0.34), (1.0 - smoothstep(0.26, 0.32, s.x + s.y)) * step(0.3, wrHash2(cell + 9.0)));
  if (p.z >= 0.0 && abs(p.x) <= 1.0 && r.y <= r.z) c *= 1.0 - 0.2 * (1.0 - smoothstep(0.003, 0.011, abs(p.x)));
  if (r.x > r.y && r.x > r.z) {
    float t = (r.z - r.y) * uHalf.y;
    c *= (1.0 - 0.28 * (1.0 - smoothstep(0.004, 0.02, abs(t)))) * (1.0 + 0.07 * sign(t) * smoothstep(0.0, 0.06, abs(t)));
  }
  return wrLinear(c);
}
vec3 wrFoil(vec3 p, float k) {
  float t = 1.5 * k + 0.9 * wrNoise(2.6 * p) + 0.5 * p.y + 0.15 * p.x;
  vec3 rainbow = 0.5 + 0.5 * cos(6.2831853 * (t + vec3(0.0, 0.12, 0.3)));
  vec3 c = mix(mix(vec3(0.82, 0.72, 0.98), 0.7 + 0.3 * rainbow, 0.5), vec3(0.97, 0.80, 0.86), 0.18);
  float crimp = step(2.0 * uHalf.y - 0.06, p.y) * (1.0 - smoothstep(0.05, 0.085, abs(p.z + 0.26)));
  return wrLinear(mix(c, c * (0.72 + 0.4 * (0.5 + 0.5 * sin(150.0 * p.z))) + vec3(0.07, 0.05, 0.0), crimp));
}
// 剪好的刀口是直的；裂到哪里，就在那里把两边啃成毛边。
float wrTear(vec3 p) {
  vec2 d = p.xy - uCorner.xy;
  float toCut = min(d.x, d.y) > 0.0 ? min(d.x, d.y) : length(min(d, 0.0));
  float torn = smoothstep(0.0, 0.3, uTear - distance(p, uCorner));
  float ragged = 0.06 * wrNoise(7.0 * p) + 0.028 * wrNoise(24.0 * p) - 0.015;
  return toCut - mix(-0.05, ragged, torn);
}
`;

/**
 * Before tearing, wrTear returns at least 0.05, so nothing is discarded and the edge colour, which
 * ends at 0.035, stays away too. Once torn, the ragged limit reaches up to 0.073 from the cut and
 * eats into both sides.
 */
const 上色 = (颜色: string, 毛边色: string) => /* glsl */ `
  float wrT = wrTear(vRest);
  if (wrT < 0.0) discard;
  float wrEdge = 1.0 - smoothstep(0.0, 0.035, wrT - 0.012 * wrNoise(90.0 * vRest));
  diffuseColor.rgb = mix(${颜色}, wrLinear(vec3(${毛边色})), wrEdge);
`;
/**
 * The plain variant has no tear test, which is why 盒纸着色片段 can be left out for it.
 */
const 花纹片段 = {
  无: '',
  云朵: `${上色('wrPaper(vRest)', '0.98, 0.96, 0.93')}
    // 纸的背面没有印花。
    if (!gl_FrontFacing) diffuseColor.rgb = mix(diffuseColor.rgb, wrLinear(vec3(0.98, 0.95, 0.92)), 0.8);`,
  锡纸: 上色('wrFoil(vRest, wrK)', '0.78, 0.76, 0.82'),
};

/** 背光的那几面也要看得清花样。 */
const 自亮 = { 无: '0.0', 云朵: '0.1', 锡纸: '0.34' };

/**
 * Declares wrLid and wrK for the pattern and for 起伏, so it has to come first in the fragment's
 * main.
 */
const 量高度 = /* glsl */ `
  bool wrLid = wrOnLid(wrRatios(vRest));
  float wrK = wrHeight(vRest, wrLid);
`;
/**
 * Samples the height 0.02 further along each axis and tilts the normal against the slope. All
 * samples share wrLid, because switching the stretch between two of them would show as a false
 * ridge.
 */
const 起伏 = /* glsl */ `
  vec2 wrStep = vec2(0.02, 0.0);
  vec3 wrSlope = vec3(wrHeight(vRest + wrStep.xyy, wrLid), wrHeight(vRest + wrStep.yxy, wrLid), wrHeight(vRest + wrStep.yyx, wrLid));
  wrSlope = normalMatrix * ((wrSlope - wrK) / 0.02);
  normal = normalize(normal - (wrSlope - normal * dot(wrSlope, normal)) * uBump * 0.06);
`;
/**
 * Seen face on without a highlight, the alpha is just uBase. At 60 degrees the rim adds 0.5 * 0.5³
 * = 0.0625. It stops at 0.92 before uAlpha fades the whole film.
 */
const 薄膜透明 = /* glsl */ `
  float wrRim = pow(1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0), 3.0);
  float wrShine = dot(reflectedLight.directSpecular + reflectedLight.indirectSpecular, vec3(1.0 / 3.0));
  float wrAlpha = (uBase + 0.5 * wrRim + 1.8 * clamp(wrShine, 0.0, 1.0)) * (gl_FrontFacing ? 1.0 : 0.55);
  gl_FragColor.a = clamp(wrAlpha, 0.0, 0.92) * uAlpha;
`;

/**
 * The replacement is a function so that a dollar sign in the code is not read as a pattern. If the
 * chunk name is not found, the source comes back unchanged and without an error.
 */
const 接在 = (源码: string, 段名: string, 代码: string) =>
  源码.replace(`#include <${段名}>`, (原文) => `${原文}\n${代码}`);

/** 给包住整个盒子的那几层加上皱纹、花纹和毛边。半尺寸是外壳的半宽、半高、半深。 */
export function 揉皱着色(
  材质: MeshStandardMaterial,
  值: 揉皱值,
  { 花纹 = '无', 薄膜 = false }: 包装外观,
  半尺寸: Vector3,
): void {
  // three.js reuses compiled programs by this key, and the hook's text is the same for every
  // variant. Anything new that changes the generated code must therefore be added here; uniform
  // values need not be.
  材质.customProgramCacheKey = () => `揉皱/${花纹}/${薄膜}`;
  材质.onBeforeCompile = (着色器) => {
    // The uniform objects are shared, not copied, so a later change to a value reaches the shader
    // without recompiling.
    Object.assign(着色器.uniforms, 值, { uHalf: { value: 半尺寸 } });
    // The geometry must carry aRest and aWr, which 生成外壳 writes and 剪开外壳 copies over.
    const 顶点 = 接在(着色器.vertexShader, 'common', `attribute vec3 aRest;\nattribute float aWr;\n${共用}`);
    着色器.vertexShader = 接在(顶点, 'begin_vertex', 'vRest = aRest;\nvWr = aWr;');
    // WR_FOIL has to stand before 皱纹, whose #ifdef branches read it.
    着色器.fragmentShader = Object.entries({
      common: `${花纹 === '锡纸' ? '#define WR_FOIL\n' : ''}${共用}${皱纹}${花纹 === '无' ? '' : 盒纸着色片段}`,
      color_fragment: 量高度 + 花纹片段[花纹],
      normal_fragment_maps: 起伏,
      emissivemap_fragment: `totalEmissiveRadiance += ${自亮[花纹]} * diffuseColor.rgb;`,
      opaque_fragment: 薄膜 ? 薄膜透明 : '',
    }).reduce((源码, [段名, 代码]) => 接在(源码, 段名, 代码), 着色器.fragmentShader);
  };
}
