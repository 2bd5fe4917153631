/*
 * Provides the shared lights and the soft felt material, made by patching three's Lambert shader.
 * The vertex part passes on each point and the view direction in mesh coordinates; the fragment
 * part turns lighting into a few colour tones and adds grain, contact shadows and a fuzzy rim.
 * When deformation uniforms are given, the vertex shader also bends the mesh as the body bends.
 */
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
  // The light's target joins the scene too, so that its world matrix is kept up to date with the
  // rest.
  场景.add(new HemisphereLight(0xfff3ee, 0xdcc8d6, 3.1), 主光, 主光.target);
}

// feltView 是网格自己坐标里朝向镜头的方向。
const 顶点声明 = 'varying vec3 feltPoint;\nvarying vec3 feltView;\n';
/**
 * The patch goes after projection, when `transformed` already includes any deformation, so shadows
 * and grain use the deformed position. The third row of the model-view matrix gives the view axis
 * in mesh coordinates.
 */
const 顶点 = /* glsl */ `
  #include <project_vertex>
  feltPoint = transformed;
  feltView = normalize(vec3(modelViewMatrix[0].z, modelViewMatrix[1].z, modelViewMatrix[2].z));
`;
// 和 soft-body.ts 是同一套算式，差一点身体就会从衣服里透出来。
const 变形声明 = 'uniform vec4 softA;\nuniform vec4 softB;\n';
/**
 * Flattening widens the body by one over the square root of its height: at 0.8 the width grows by
 * about 1.118, which keeps the volume before the other terms are added. Normals are divided by the
 * scale so they stay perpendicular to the stretched surface. softWide is declared here and used
 * again in 变形位置, so this chunk must come first.
 */
const 变形法线 = /* glsl */ `
  #include <beginnormal_vertex>
  float softSpread = softA.w + max(0.0, 1.0 - softA.x) * 0.9;
  float softWide = inversesqrt(max(0.2, softA.x))
    * (1.0 + 0.3 * softSpread * (1.0 - smoothstep(0.0, 0.4, position.y)))
    * (1.0 + softB.z * smoothstep(0.3, 0.6, position.y));
  objectNormal = normalize(objectNormal / vec3(softWide, softA.x, softWide));
`;
/**
 * Shear grows from nothing at the ground to its full amount at body height; halfway up it is
 * 0.5^1.6, about a third. The lower bound keeps pow away from zero and negative bases. The belly
 * bulge peaks at height 0.3, pushes mainly forwards and widens the sides half as much.
 */
const 变形位置 = /* glsl */ `
  float softLean = pow(max(0.000001, position.y / softB.w), 1.6);
  float softBelly = (position.y - 0.3) / 0.17;
  float softBulge = softB.y * exp(-softBelly * softBelly);
  vec3 transformed = vec3(
    position.x * softWide * (1.0 + 0.5 * softBulge) + softA.y * softLean,
    position.y * softA.x + softB.x,
    position.z * softWide * (1.0 + softBulge * smoothstep(-0.1, 0.3, position.z)) + softA.z * softLean
  );
`;
// 散列不用 sin：手机上它的精度不够，噪点会变成条纹。
const 片元声明 = /* glsl */ `
${顶点声明}
uniform vec4 feltBalls[3];
uniform float feltFloor;
uniform float feltFuzz;

vec4 feltHash(vec4 a) {
  a = fract(a * 0.1031);
  a *= a + 33.33;
  return fract(a * (a + a));
}

float feltNoise(vec3 p) {
  vec3 i = mod(floor(p), 64.0);
  vec3 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec4 a = vec4(0.0, 1.0, 57.0, 58.0) + dot(i, vec3(1.0, 57.0, 113.0));
  vec4 n = mix(feltHash(a), feltHash(a + 113.0), f.z);
  return mix(mix(n.x, n.y, f.x), mix(n.z, n.w, f.x), f.y) - 0.5;
}
`;
// 光照先换成明暗，再在几种颜色之间过渡：暗处是带一点丁香的玫瑰色，亮处不发白。
const 着色 = /* glsl */ `
  float feltLevel = dot((outgoingLight - totalEmissiveRadiance) / max(diffuseColor.rgb, vec3(0.001)), vec3(0.3333));
  float feltOpen = 1.0 - feltFloor * (1.0 - smoothstep(-0.02, 0.2, feltPoint.y));
  // 手和身体同色，全靠这圈影子分开；所以按看过去的远近算，而不是真的距离。
  for (int i = 0; i < 3; i++) {
    vec3 toBall = feltBalls[i].xyz + vec3(0.008, -0.02, 0.0) - feltPoint;
    float gap = length(toBall - 0.8 * feltView * dot(toBall, feltView)) / max(feltBalls[i].w, 0.0001);
    feltOpen *= 1.0 - 0.8 * pow(1.0 - smoothstep(0.5, 2.0, gap), 1.5);
  }
  float feltFacing = clamp(dot(normal, geometryViewDir), 0.0, 1.0);
  float feltGrain = feltNoise(feltPoint * 150.0) + 0.8 * feltNoise(feltPoint.yzx * 290.0);
  feltLevel = feltLevel * mix(0.45, 1.0, feltOpen) + (0.05 + 0.06 * feltFuzz) * feltGrain;
  vec3 feltTone = mix(vec3(0.66, 0.47, 0.54), vec3(0.93, 0.83, 0.84), smoothstep(0.3, 0.92, feltLevel));
  feltTone = mix(feltTone, vec3(1.045, 1.04, 1.04), smoothstep(0.74, 1.32, feltLevel));
  // 绒毛是轮廓上一圈长短不齐、半透明的毛尖；平的底面整个都侧对着镜头，不能算。
  vec3 feltFlat = feltPoint - feltView * dot(feltPoint, feltView);
  // 毛比像素还细时会闪，所以画得越小，毛越齐。
  float feltFine = 1.0 - 0.75 * smoothstep(0.0018, 0.0045, length(dFdx(feltFlat)));
  float feltTip = feltFacing + feltFuzz * (0.17 * feltFine * feltNoise(feltFlat * 340.0) + 0.05 * feltNoise(feltFlat * 110.0));
  diffuseColor.a *= mix(1.0, smoothstep(0.03, 0.29, feltTip), feltFuzz * smoothstep(-0.96, -0.8, normal.y));
  // 边上颜色略深，白的东西放在白底上也看得出轮廓。
  feltTone *= 1.0 - (0.6 + 0.4 * feltFuzz) * vec3(0.11, 0.2, 0.17) * (1.0 - smoothstep(0.1, 0.68, feltTip));
  outgoingLight = diffuseColor.rgb * feltTone + totalEmissiveRadiance;
  #include <opaque_fragment>
`;

/**
 * A radius of 0 makes the scaled gap in the shader huge, so an unused slot casts no shadow.
 */
const 没有球 = new Vector4(0, 0, 0, 0);

export type 绒面参数 = MeshLambertMaterialParameters & {
  /** 在表面上留下软影的三个球：xyz 是中心（网格自己的坐标），w 是半径。 */
  遮蔽球?: readonly [Vector4, Vector4, Vector4];
  /** 贴近 y = 0 处暗多少，0 到 1。 */
  贴地暗?: number;
  /** 绒豆自己是毛茸茸的；泥捏的东西不是。 */
  绒毛?: boolean;
  /** 跟着身体变形：甲是压扁、剪切x、剪切z、摊开，乙是抬、鼓肚、圆顶、身高。 */
  变形统一?: { 甲: Vector4; 乙: Vector4 };
};

/** 哑光的绒面：身体、手和绒豆拿的东西都用它。 */
export function 创建绒面材质({
  遮蔽球,
  贴地暗 = 0,
  绒毛 = false,
  变形统一,
  ...参数
}: 绒面参数 = {}): MeshLambertMaterial {
  // Fuzz needs blending for its half-transparent tips. Options passed by the caller come later and
  // can override this.
  const 材质 = new MeshLambertMaterial({ transparent: 绒毛, ...参数 });
  材质.onBeforeCompile = (着色器) => {
    // The caller's vectors are used directly, so moving a ball later changes the shadow without
    // recompiling.
    着色器.uniforms.feltBalls = { value: 遮蔽球 ?? [没有球, 没有球, 没有球] };
    着色器.uniforms.feltFloor = { value: 贴地暗 };
    着色器.uniforms.feltFuzz = { value: Number(绒毛) };
    // The replaced text contains the original include again, so three's own projection code still
    // runs.
    着色器.vertexShader = `${顶点声明}${着色器.vertexShader.replace('#include <project_vertex>', 顶点)}`;
    着色器.fragmentShader = `${片元声明}${着色器.fragmentShader.replace('#include <opaque_fragment>', 着色)}`;
    if (!变形统一) return;
    着色器.uniforms.softA = { value: 变形统一.甲 };
    着色器.uniforms.softB = { value: 变形统一.乙 };
    // 变形位置 declares `transformed` itself, which is why it replaces the begin_vertex chunk instead
    // of following it.
    着色器.vertexShader = `${变形声明}${着色器.vertexShader}`
      .replace('#include <beginnormal_vertex>', 变形法线)
      .replace('#include <begin_vertex>', 变形位置);
  };
  // The compile hook has the same source text in both cases, so three could not tell the two
  // shaders apart without this key. Everything else the hook sets is a uniform, so materials that
  // differ just in those values can share a program. A new branch that alters shader text needs
  // its own key.
  材质.customProgramCacheKey = () => (变形统一 ? 'felt-soft' : 'felt');
  return 材质;
}
