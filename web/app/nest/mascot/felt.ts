import {
  DirectionalLight,
  HemisphereLight,
  MeshLambertMaterial,
  type MeshLambertMaterialParameters,
  type Scene,
  Vector4,
} from 'three';

/** 绒豆无论出现在哪里都用这两盏灯，静态图片才和活的一样。 */
export function 加灯光(场景: Scene): void {
  const 主光 = new DirectionalLight(0xfff4ec, 1.5);
  主光.position.set(-0.55, 0.95, 0.8);
  场景.add(new HemisphereLight(0xfff3ee, 0xdcc8d6, 3.1), 主光, 主光.target);
}

// 光照先换成明暗，再在几种颜色之间过渡：暗处是暖玫瑰色，亮处不发白，边缘有一圈绒毛的柔光。
const 顶点声明 = 'varying vec3 feltPoint;\nvarying vec3 feltNormal;\n';
const 片元声明 = /* glsl */ `
varying vec3 feltPoint;
varying vec3 feltNormal;
uniform vec4 feltBalls[3];
uniform float feltFloor;

float feltNoise(vec3 p) {
  vec3 i = floor(p);
  vec3 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec4 a = vec4(i.x, i.x + 1.0, i.x, i.x + 1.0) + vec4(i.y, i.y, i.y + 1.0, i.y + 1.0) * 57.0 + i.z * 113.0;
  vec4 n0 = fract(sin(a * 0.0173) * 43758.5453);
  vec4 n1 = fract(sin((a + 113.0) * 0.0173) * 43758.5453);
  vec4 n = mix(n0, n1, f.z);
  return mix(mix(n.x, n.y, f.x), mix(n.z, n.w, f.x), f.y);
}
`;
const 着色 = /* glsl */ `
  vec3 feltLight = outgoingLight / max(diffuseColor.rgb, vec3(0.001));
  float feltLevel = dot(feltLight, vec3(0.3333));
  // 手和抱着的东西在身上留下的软影，和贴近地面的暗。
  float feltOpen = 1.0;
  for (int i = 0; i < 3; i++) {
    // 影子往右下偏一点，光从左上来。
    vec3 toBall = feltBalls[i].xyz + vec3(0.014, -0.03, -0.01) - feltPoint;
    float gap = max(length(toBall), 0.001);
    float facing = 0.4 + 0.6 * clamp(dot(normalize(feltNormal), toBall / gap), 0.0, 1.0);
    feltOpen *= 1.0 - 0.85 * facing * (1.0 - smoothstep(0.8, 2.3, gap / max(feltBalls[i].w, 0.0001)));
  }
  feltOpen *= 1.0 - feltFloor * (1.0 - smoothstep(-0.02, 0.2, feltPoint.y));
  feltLevel = feltLevel * mix(0.45, 1.0, feltOpen) + 0.05 * (feltNoise(feltPoint * 150.0) + 0.6 * feltNoise(feltPoint * 310.0) - 0.8);
  vec3 feltTone = mix(vec3(0.68, 0.46, 0.47), vec3(0.95, 0.83, 0.8), smoothstep(0.3, 0.92, feltLevel));
  feltTone = mix(feltTone, vec3(1.045, 1.03, 1.01), smoothstep(0.72, 1.3, feltLevel));
  float feltEdge = pow(1.0 - clamp(dot(normal, geometryViewDir), 0.0, 1.0), 3.0);
  feltTone += feltEdge * vec3(0.13, 0.1, 0.1) * smoothstep(0.5, 1.2, feltLevel);
  outgoingLight = diffuseColor.rgb * feltTone + totalEmissiveRadiance;
  #include <opaque_fragment>
`;

const 没有球 = new Vector4(0, 0, 0, 0);

export type 绒面参数 = MeshLambertMaterialParameters & {
  /** 在表面上留下软影的三个球：xyz 是中心（网格自己的坐标），w 是半径。 */
  遮蔽球?: readonly [Vector4, Vector4, Vector4];
  /** 贴近 y = 0 处暗多少，0 到 1。 */
  贴地暗?: number;
};

/** 哑光的绒面：身体、手和绒豆拿的东西都用它。 */
export function 创建绒面材质({ 遮蔽球, 贴地暗 = 0, ...参数 }: 绒面参数 = {}): MeshLambertMaterial {
  const 材质 = new MeshLambertMaterial(参数);
  材质.onBeforeCompile = (着色器) => {
    着色器.uniforms.feltBalls = { value: 遮蔽球 ?? [没有球, 没有球, 没有球] };
    着色器.uniforms.feltFloor = { value: 贴地暗 };
    着色器.vertexShader = `${顶点声明}${着色器.vertexShader.replace(
      '#include <project_vertex>',
      '#include <project_vertex>\nfeltPoint = transformed;\nfeltNormal = objectNormal;',
    )}`;
    着色器.fragmentShader = `${片元声明}${着色器.fragmentShader.replace('#include <opaque_fragment>', 着色)}`;
  };
  return 材质;
}
