/*
 * Builds the meshes for the wrappings around a rounded box, with a distance field that both
 * measures and pushes points. 贴到 reads the field and moves a point along its gradient to the
 * wanted offset; 生成面片 does this for a strip along a path, 生成外壳 for a closed skin. 剪开外壳 then splits
 * such a skin along two cuts, so it needs the same e that the skin was built with.
 */
import { BoxGeometry, BufferGeometry, Float32BufferAttribute, Vector3 } from 'three';
import { mergeVertices } from 'three/addons/utils/BufferGeometryUtils.js';
import { 地面, type 距离场 } from '../cloth/solver';
import { 夹, 插值 } from '../math';

/**
 * The box stands on y = 0 and is centred in x and z, so it spans ±1.01, 0 to 1.3 and ±0.585.
 */
export const [半宽, 半高, 前深] = [1.01, 0.65, 0.585];
export const 顶高 = 2 * 半高;
const 棱圆 = 0.03;

/** 到盒面的距离；盒子外面已经包着东西时，用“加厚”把它们也算作盒子。 */
export function 盒距离场(加厚 = 0): 距离场 {
  // One result object serves every call of a field, so a caller must read it before calling again;
  // 贴到 destructures it at once.
  const 出 = { d: 0.5, gx: 0.5, gy: 0.5, gz: 0.5 };
  const [ax, ay, az, 圆] = [半宽 - 棱圆, 半高 - 棱圆, 前深 - 棱圆, 棱圆 + 加厚];
  return (位置, 起) => {
    const x = 位置[起] as number;
    const y = (位置[起 + 1] as number) - 半高;
    const z = 位置[起 + 2] as number;
    const qx = Math.abs(x) - ax;
    const qy = Math.abs(y) - ay;
    const qz = Math.abs(z) - az;
    // 在里面时只有离表面最近的那根轴算数。
    const 深 = Math.min(Math.max(qx, qy, qz) - 1e-6, 0);
    const gx = Math.max(qx - 深, 0);
    const gy = Math.max(qy - 深, 0);
    const gz = Math.max(qz - 深, 0);
    const 长 = Math.sqrt(gx * gx + gy * gy + gz * gz);
    // Inside the box 深 is negative and the nearest axis still leaves 1e-6 in 长, so the divisions
    // below never meet zero. At (0, 0.65, 1) qz is 0.445 and 深 is 0, giving d = 0.445 - 0.03 =
    // 0.415, which is 1 - 0.585.
    出.d = 长 + 深 - 圆;
    出.gx = (x < 0 ? -gx : gx) / 长;
    出.gy = (y < 0 ? -gy : gy) / 长;
    出.gz = (z < 0 ? -gz : gz) / 长;
    return 出;
  };
}

/** 把点挪到离盒面正好这么远的地方，返回那里的外法线。 */
function 贴到(点: Vector3, 场: 距离场, 距离: number, 遍数: number): Vector3 {
  const 法线 = new Vector3();
  for (let 遍 = 0; 遍 < 遍数; 遍 += 1) {
    const { d, gx, gy, gz } = 场(Float32Array.of(点.x, 点.y, 点.z), 0);
    // Repeating the step corrects for a gradient that differs at the new place. The returned
    // normal comes from the reading before the last move.
    点.addScaledVector(法线.set(gx, gy, gz), 距离 - d);
  }
  return 法线;
}

export type 包装几何 = { 几何: BufferGeometry; 抓点: number };

export type 面片参数 = {
  x起: number;
  宽: number;
  路径: readonly (readonly [高: number, 深: number])[];
  偏移: number;
  横段: number;
  纵段: number;
  抓点s: number;
  抓点t: number;
};

export function 生成面片({ x起, 宽, 路径, 偏移, 横段, 纵段, 抓点s, 抓点t }: 面片参数, 场: 距离场): 包装几何 {
  let 全长 = 0;
  const 段们 = 路径.slice(1).map((止, 序) => {
    const 起 = 路径[序];
    if (!起) throw new Error('面片路径无效');
    const 段 = { 起, 止, 起长: 全长, 长: Math.hypot(止[0] - 起[0], 止[1] - 起[1]) };
    全长 += 段.长;
    return 段;
  });
  const [位置, uv, 索引]: [number[], number[], number[]] = [[], [], []];
  let [抓点, 最近] = [0, Number.POSITIVE_INFINITY];
  for (let 行 = 0; 行 < 纵段; 行 += 1) {
    const v = 行 / (纵段 - 1);
    // Rows are spaced by arc length. With segments of length 1 and 3 and v = 0.5 the target is 2,
    // so the second is taken with k = (2 - 1) / 3. The fallback covers rounding at v = 1.
    const 段 = 段们.find(({ 起长, 长 }) => 起长 + 长 >= v * 全长) ?? 段们.at(-1);
    if (!段) throw new Error('面片路径为空');
    const k = 段.长 > 0 ? 夹((v * 全长 - 段.起长) / 段.长) : 0;
    for (let 列 = 0; 列 < 横段; 列 += 1) {
      // 横段 and 纵段 count points, not cells, so both must be at least 2 or the division yields NaN.
      const [u, i] = [列 / (横段 - 1), 行 * 横段 + 列];
      const 点 = new Vector3(x起 + u * 宽, 插值(段.起[0], 段.止[0], k), 插值(段.起[1], 段.止[1], k));
      贴到(点, 场, 偏移, 5);
      位置.push(...点);
      uv.push(u, 1 - v);
      if (行 < 纵段 - 1 && 列 < 横段 - 1) 索引.push(i, i + 横段, i + 1, i + 1, i + 横段, i + 横段 + 1);
      const 远 = Math.hypot(u - 抓点s, v - 抓点t);
      if (远 < 最近) [抓点, 最近] = [i, 远];
    }
  }
  const 几何 = new BufferGeometry().setIndex(索引);
  几何.setAttribute('position', new Float32BufferAttribute(位置, 3));
  几何.setAttribute('uv', new Float32BufferAttribute(uv, 2));
  return { 几何, 抓点 };
}

const [横格, 竖格, 深格] = [22, 14, 12];
const 钟形 = (x: number, 宽: number) => Math.exp(-((x / 宽) ** 2));

/** 离盒角多近（0 到 1），以及那里放射状的褶子鼓出多少。 */
function 角褶(点: Vector3, 角: Vector3): { 近: number; 鼓: number } {
  const 偏 = 点.clone().sub(角);
  if (偏.length() > 0.45) return { 近: 0, 鼓: 0 };
  const 对角 = new Vector3(角.x, 角.y - 半高, 角.z).normalize();
  const t1 = (Math.abs(对角.y) > 0.9 ? new Vector3(1, 0, 0) : new Vector3(0, 1, 0)).cross(对角).normalize();
  const 方位 = Math.atan2(偏.dot(对角.cross(t1)), 偏.dot(t1));
  const 近 = 钟形(偏.length(), 0.26);
  // The cosine gives two ridges per turn around the corner, and its bracket runs from 0.4 to 1, so
  // the bulge stays within 0.03.
  return { 近, 鼓: 0.03 * 近 * (0.4 + 0.6 * (0.5 + 0.5 * Math.cos(2 * 方位 + 0.6))) };
}

/** 离盒面 e 远、整个包住盒子的一张皮：面上微鼓，角上打褶，可以在顶上压一道封边。 */
export function 生成外壳(e: number, 场: 距离场, 压边: boolean, 皱 = 1): BufferGeometry {
  const [a, b, c] = [半宽 + e, 半高 + e, 前深 + e];
  const 方盒 = new BoxGeometry(2 * a, 2 * b, 2 * c, 横格, 竖格, 深格);
  // BoxGeometry repeats vertices along its edges with different normals and uvs. Dropping both
  // attributes first lets the copies merge, so the six faces become one connected skin.
  const 几何 = mergeVertices(方盒.deleteAttribute('normal').deleteAttribute('uv').translate(0, 半高, 0), 1e-4);
  几何.clearGroups();
  const 位置 = 几何.getAttribute('position');
  if (!位置) throw new Error('外壳缺少顶点');
  const 角们 = [-1, 1].flatMap((sx) =>
    [-1, 1].flatMap((sz) => [1.31, -0.01].map((y) => new Vector3(sx * (a - 0.02), y, sz * (c - 0.02)))),
  );
  const 皱权 = Array.from({ length: 位置.count }, (_, i) => {
    const 点 = new Vector3().fromBufferAttribute(位置, i);
    const 法线 = 贴到(点, 场, e, 4);
    const 近边 = (值: number, 半: number) => 钟形(半 - Math.abs(值), 0.15);
    const [wx, wy, wz] = [近边(点.x, a), 近边(点.y - 半高, b), 近边(点.z, c)];
    const 棱 = Math.max(wx * wy, wx * wz, wy * wz);
    const 褶们 = 角们.map((角) => 角褶(点, 角));
    const 封边 = 压边 && 法线.y > 0.6 ? 钟形(点.z + 0.26, 0.045) : 0;
    点.addScaledVector(法线, 皱 * 褶们.reduce((和, { 鼓 }) => 和 + 鼓, 0.013 * (1 - 棱)) + 0.024 * 封边);
    位置.setXYZ(i, 点.x, Math.max(点.y, 地面), 点.z);
    return 夹(0.03 + 0.55 * 棱 ** 2 + 1.1 * Math.max(...褶们.map(({ 近 }) => 近)) + 1.2 * 封边);
  });
  几何.setAttribute('aWr', new Float32BufferAttribute(皱权, 1));
  // The copy keeps the rest shape when the positions are later deformed; the shader places its
  // pattern by it.
  几何.setAttribute('aRest', new Float32BufferAttribute(位置.array.slice(), 3));
  return 几何;
}

/**
 * 封闭的皮怎么拉都只会变成帐篷，所以先沿网格线剪好：从正面第“列”列、第“行”行的交点起，
 * 一刀向右绕过盒子，一刀向上翻过盒顶，只在背面连着。抓住这个角，右上那一大片就能真的掀起来。
 */
export function 剪开外壳(外壳: BufferGeometry, e: number, 列: number, 行: number): 包装几何 & { 裂角: Vector3 } {
  const 裂角 = new Vector3((半宽 + e) * ((2 * 列) / 横格 - 1), 半高 + (半高 + e) * ((2 * 行) / 竖格 - 1), 前深 + e);
  const 位置 = 外壳.getAttribute('position');
  const 点们 = Array.from({ length: 位置.count }, (_, i) => new Vector3().fromBufferAttribute(位置, i));
  const 取点 = (i: number) => 点们[i] ?? 裂角;
  const 索引 = Array.from(外壳.index?.array ?? []);
  // Whole triangles are sorted by their centre, so each one lies on a single side. With 列 = 11 and
  // 行 = 7 the corner is at x = 0, y = 0.65, and triangles right of and above it lift, back face
  // included.
  const 会掀起 = 索引.map((_, 序) => {
    const 三角 = 索引.slice(序 - (序 % 3), 序 - (序 % 3) + 3);
    const 心 = 三角.reduce((和, i) => 和.addScaledVector(取点(i), 1 / 3), new Vector3());
    return 心.x > 裂角.x && 心.y > 裂角.y;
  });
  const 留下的 = new Set(索引.filter((_, 序) => !会掀起[序]));
  /** 新网格的每个点出自原来的哪个点；刀口上的点一边一个。 */
  const 出处 = [...点们.keys()];
  const 分身 = new Map<number, number>();
  const 新索引 = 索引.map((i, 序) => {
    // Points used by both sides are doubled along the cut, except behind the box, where sharing
    // them keeps the flap attached.
    if (!会掀起[序] || !留下的.has(i) || 取点(i).z < -前深) return i;
    // push returns the new length, so with 100 points the first copy gets index 100.
    if (!分身.has(i)) 分身.set(i, 出处.push(i) - 1);
    return 分身.get(i) ?? i;
  });
  const 几何 = new BufferGeometry().setIndex(新索引);
  for (const [名, { array, itemSize }] of Object.entries(外壳.attributes)) {
    const 值们 = 出处.flatMap((i) => [...array.slice(i * itemSize, (i + 1) * itemSize)]);
    几何.setAttribute(名, new Float32BufferAttribute(值们, itemSize));
  }
  // Picks the copy on the lifting side nearest the corner. Without any doubled point this reduce
  // throws, as it has no start value.
  const 角点 = [...分身].reduce((甲, 乙) => (取点(乙[0]).distanceTo(裂角) < 取点(甲[0]).distanceTo(裂角) ? 乙 : 甲));
  return { 几何, 抓点: 角点[1], 裂角 };
}
