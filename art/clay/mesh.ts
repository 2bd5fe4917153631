/*
 * Turns a distance function into a triangle mesh and works out how much light reaches each vertex.
 * 成网格 finds the occupied box, samples the function on a regular grid, puts one vertex in each cell
 * the surface crosses, and joins neighbouring cells with quads. The vertices are then pulled onto
 * the true surface. 烘焙明暗 needs the positions and normals of that mesh, and it samples the union of
 * the given shapes again so that separate pieces darken one another.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import { 并, type 形 } from './shapes';

/**
 * Half the edge of the cube that gets searched; clay beyond 1.6 from the origin on some axis is
 * cut off.
 */
const 范围 = 1.6;
const 块 = 6;

type 盒 = { 最小: [number, number, number]; 最大: [number, number, number] };

/** 先粗看一遍，找到这团泥占的地方。 */
function 找范围(形: 形): 盒 {
  const 步 = 范围 / 24;
  // Starts inside out, so the first sample close enough sets both ends.
  const 盒: 盒 = { 最小: [范围, 范围, 范围], 最大: [-范围, -范围, -范围] };
  for (let x = -范围; x <= 范围; x += 步)
    for (let y = -范围; y <= 范围; y += 步)
      for (let z = -范围; z <= 范围; z += 步) {
        // The coarse step is about 0.067, so no point in the cube is further than 0.058 from a
        // sample. The limit of 0.063 is a little above that, which keeps thin parts from slipping
        // between samples as long as the function does not overstate distance.
        if (形(x, y, z) > 步 * 0.95) continue;
        for (const [轴, 值] of [x, y, z].entries()) {
          盒.最小[轴] = Math.min(盒.最小[轴] ?? 0, 值 - 步);
          盒.最大[轴] = Math.max(盒.最大[轴] ?? 0, 值 + 步);
        }
      }
  return 盒;
}

/** 把一团泥变成网格；格数是最长一边分几格，最细步让小部件不必那么细。 */
export function 成网格(形: 形, 格数: number, 最细步 = 0): BufferGeometry {
  const { 最小, 最大 } = 找范围(形);
  const 边 = 最大.map((值, 轴) => 值 - (最小[轴] ?? 0)) as [number, number, number];
  // A longest side of 1.2 with 44 cells gives steps of 0.027. A larger 最细步 wins, so small lumps do
  // not get needlessly fine meshes.
  const 步 = Math.max(最细步, Math.max(...边) / 格数);
  if (!(步 > 0)) throw new Error('这团泥是空的，或者出了画布');
  // Cells are rounded up to whole blocks of 6, plus one because samples sit at both ends: 44 cells
  // become 48, hence 49 samples.
  const [nx, ny, nz] = 边.map((长) => Math.ceil(长 / 步 / 块) * 块 + 1) as [number, number, number];
  const 值 = new Float32Array(nx * ny * nz).fill(1);
  const 号 = (x: number, y: number, z: number) => (z * ny + y) * nx + x;
  const 在 = (轴: 0 | 1 | 2, 格: number) => 最小[轴] + 格 * 步;
  // 离表面远的整块跳过。
  for (let bz = 0; bz < nz; bz += 块)
    for (let by = 0; by < ny; by += 块)
      for (let bx = 0; bx < nx; bx += 块) {
        const 心 = 形(在(0, bx + 块 / 2), 在(1, by + 块 / 2), 在(2, bz + 块 / 2));
        // Samples of a block lie at most 5.2 steps from its centre, yet skipping needs 11.4. The
        // margin allows for shapes whose distance is only approximate. A skipped block takes the
        // centre value, so its sign stays right and no crossing is lost.
        const 远 = Math.abs(心) > 块 * 步 * 1.9;
        for (let z = bz; z < Math.min(nz, bz + 块); z += 1)
          for (let y = by; y < Math.min(ny, by + 块); y += 1)
            for (let x = bx; x < Math.min(nx, bx + 块); x += 1)
              值[号(x, y, z)] = 远 ? 心 : 形(在(0, x), 在(1, y), 在(2, z));
      }
  const 点号 = new Int32Array(值.length).fill(-1);
  const 位置: number[] = [];
  // Offsets of a cell's eight corners. Bit 0 of the corner number means +x, bit 1 +y and bit 2 +z,
  // and the crossing code below reads the bits back, so the order must not change.
  const 角 = [0, 1, nx, nx + 1, nx * ny, nx * ny + 1, nx * ny + nx, nx * ny + nx + 1];
  const 棱 = [
    [0, 1],
    [2, 3],
    [4, 5],
    [6, 7],
    [0, 2],
    [1, 3],
    [4, 6],
    [5, 7],
    [0, 4],
    [1, 5],
    [2, 6],
    [3, 7],
  ] as const;
  for (let z = 0; z < nz - 1; z += 1)
    for (let y = 0; y < ny - 1; y += 1)
      for (let x = 0; x < nx - 1; x += 1) {
        const 此 = 号(x, y, z);
        const 和 = [0, 0, 0, 0] as [number, number, number, number];
        for (const [a, b] of 棱) {
          const va = 值[此 + (角[a] ?? 0)] as number;
          const vb = 值[此 + (角[b] ?? 0)] as number;
          if (va < 0 === vb < 0) continue;
          // Linear guess at where the value reaches zero: -0.01 at one end and 0.03 at the other
          // gives t = 0.25.
          const t = va / (va - vb);
          for (const 轴 of [0, 1, 2] as const) {
            const [p, q] = [(a >> 轴) & 1, (b >> 轴) & 1];
            和[轴] += p + (q - p) * t;
          }
          和[3] += 1;
        }
        // Cells without a crossing keep -1 in 点号. The others get a single vertex at the average of
        // their crossings.
        if (和[3] === 0) continue;
        点号[此] = 位置.length / 3;
        位置.push(在(0, x + 和[0] / 和[3]), 在(1, y + 和[1] / 和[3]), 在(2, z + 和[2] / 和[3]));
      }
  const 面: number[] = [];
  // Joins the vertices of the four cells round one grid edge. 反 swaps the winding, so the
  // triangles face outward whichever end of the edge is inside.
  const 加面 = (a: number, b: number, c: number, d: number, 反: boolean) => {
    const [p, q, r, s] = [点号[a], 点号[b], 点号[c], 点号[d]] as [number, number, number, number];
    if (!反) 面.push(p, r, q, p, s, r);
    else 面.push(p, q, r, p, r, s);
  };
  const [Y, Z] = [nx, nx * ny];
  // Starting at 1 keeps the neighbours at i - 1, i - Y and i - Z inside the grid.
  for (let z = 1; z < nz - 1; z += 1)
    for (let y = 1; y < ny - 1; y += 1)
      for (let x = 1; x < nx - 1; x += 1) {
        const i = 号(x, y, z);
        const 内 = (值[i] as number) < 0;
        if (内 !== (值[i + 1] as number) < 0) 加面(i, i - Y, i - Y - Z, i - Z, 内);
        if (内 !== (值[i + Y] as number) < 0) 加面(i, i - Z, i - Z - 1, i - 1, 内);
        if (内 !== (值[i + Z] as number) < 0) 加面(i, i - 1, i - 1 - Y, i - Y, 内);
      }
  const 法线 = new Float32Array(位置.length);
  const e = 步 * 0.35;
  for (let i = 0; i < 位置.length; i += 3) {
    const [x, y, z] = 位置.slice(i, i + 3) as [number, number, number];
    // The pull is limited to one step, so a function that misjudges distance cannot throw a vertex
    // far away. Everything is measured from the copied x, y and z, before the position is
    // overwritten.
    const d = 形(x, y, z);
    const 向 = [
      形(x + e, y, z) - 形(x - e, y, z),
      形(x, y + e, z) - 形(x, y - e, z),
      形(x, y, z + e) - 形(x, y, z - e),
    ] as const;
    // Where the gradient is zero, dividing by 1 leaves a zero normal instead of NaN.
    const 长 = Math.hypot(...向) || 1;
    for (const 轴 of [0, 1, 2] as const) {
      法线[i + 轴] = 向[轴] / 长;
      // 贴回真正的表面，少许格子也能很圆。
      位置[i + 轴] = (位置[i + 轴] as number) - (Math.max(-步, Math.min(步, d)) * 向[轴]) / 长;
    }
  }
  const 几何 = new BufferGeometry();
  几何.setAttribute('position', new BufferAttribute(new Float32Array(位置), 3));
  几何.setAttribute('normal', new BufferAttribute(法线, 3));
  几何.setIndex(面);
  return 几何;
}

const 光向 = [-0.405, 0.7, 0.589] as const;

/** 每个点有多少光照得到：缝里暗一些，被别的部分挡住主光也暗一些。 */
export function 烘焙明暗(几何: BufferGeometry, 形们: 形[], 挡光 = 0.55): Float32Array {
  const 全部 = 并(...形们);
  const 位置 = 几何.getAttribute('position').array;
  const 法线 = 几何.getAttribute('normal').array;
  const 明暗 = new Float32Array(位置.length / 3);
  for (let i = 0; i < 明暗.length; i += 1) {
    const [x, y, z] = [位置[i * 3], 位置[i * 3 + 1], 位置[i * 3 + 2]] as [number, number, number];
    const [nx, ny, nz] = [法线[i * 3], 法线[i * 3 + 1], 法线[i * 3 + 2]] as [number, number, number];
    let 缝 = 0;
    for (let 次 = 1; 次 <= 5; 次 += 1) {
      const h = 0.035 * 次;
      // Compares the free space along the normal with what an open surface would have. If the
      // field reads 0.035 at h = 0.07, the second round adds 0.035 / (0.07 × 4) = 0.125. Nearer
      // samples weigh more.
      缝 += Math.max(0, h - 全部(x + nx * h, y + ny * h, z + nz * h)) / (h * 2 ** 次);
    }
    let 影 = 1;
    for (let t = 0.05, 次 = 0; t < 1.6 && 次 < 24 && 影 > 0.02; 次 += 1) {
      const d = 全部(x + nx * 0.02 + 光向[0] * t, y + ny * 0.02 + 光向[1] * t, z + nz * 0.02 + 光向[2] * t);
      // A near miss darkens partly, and the same gap counts for less further along the ray, which
      // gives soft shadow edges. The 0.15 keeps a ray that just touches a surface from going fully
      // black.
      影 = Math.min(影, Math.max(0, (d * 5) / t + 0.15));
      t += Math.max(0.03, d);
    }
    const 迎光 = Math.max(0, nx * 光向[0] + ny * 光向[1] + nz * 光向[2]);
    // Surfaces turned away from the light get little cast shadow. A fully blocked point facing it,
    // with no crevice, ends at 0.45 under the default 挡光.
    明暗[i] = Math.max(0, 1 - 0.95 * 缝) * (1 - 挡光 * (1 - 影) * Math.min(1, 迎光 * 2));
  }
  return 明暗;
}
