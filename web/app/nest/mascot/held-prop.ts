/*
 * Keeps a held object at the hand while it swings, dodges the face and stays measurable against
 * the ground. The constructor reduces the geometry to a few outline points, which both later
 * checks reuse. 跟手 must place the group first; 最低点 then reads that placement, and the caller may
 * lift the group afterwards.
 */
import { type BufferGeometry, type Group, MathUtils, type Matrix4, Vector3 } from 'three';
import type { 拿法 } from '../../../toolkit/contracts/collectibles';
import { type 点, 趋近 } from '../../shell/three/outline';
import { 算避脸 } from './avoidance';

const 采样格 = 0.04;
/** 让得比这还远就不像拿在手里了，不如先收起来。 */
const 最远让开 = 0.14;
/**
 * Shared scratch vector: its content lasts only until the next use, so results that are kept need
 * their own vector.
 */
const 暂存 = new Vector3();

/** 每一小格只留最靠外的一个顶点：几十个点就够描出道具的外形。 */
function 采样(几何们: readonly BufferGeometry[]): Vector3[] {
  const 各格 = new Map<string, Vector3>();
  for (const 几何 of 几何们) {
    const 位置 = 几何.getAttribute('position');
    几何.computeBoundingSphere();
    const 中心 = 几何.boundingSphere?.center ?? new Vector3();
    for (let 序 = 0; 序 < 位置.count; 序 += 1) {
      const 点 = new Vector3().fromBufferAttribute(位置, 序);
      // Floor, not truncation, keeps cells equal in size around zero: x = 0.05 falls in cell 1 and
      // x = -0.01 in cell -1.
      const 格 = 暂存.copy(点).divideScalar(采样格).floor().toArray().join();
      const 已有 = 各格.get(格);
      if (!已有 || 点.distanceToSquared(中心) > 已有.distanceToSquared(中心)) 各格.set(格, 点);
    }
  }
  return [...各格.values()];
}

/** 拿在手里的东西，原点就是握着的地方：跟着手甩，不挡眼睛，不插进地里。 */
export class 手持道具 {
  readonly 组: Group;
  readonly 手: '左' | '右';
  private readonly 点: Vector3[];
  private readonly 外歪: number;
  private readonly 靠中补歪: number;
  private 时间 = 0;
  private 滑vx = 0;
  private 上x = 0;
  private 角 = 0;
  private 避脸 = 0;
  private 缩 = 1;

  constructor(组: Group, 几何们: readonly BufferGeometry[], { 手, 外歪度 = 0, 靠中补歪 = 0 }: 拿法) {
    const 往外 = 手 === '左' ? 1 : -1;
    this.组 = 组;
    this.手 = 手;
    this.点 = 采样(几何们);
    this.外歪 = 往外 * MathUtils.degToRad(外歪度);
    this.靠中补歪 = 往外 * 靠中补歪;
  }

  /** dt 是 0 就直接摆到位。 */
  跟手(手: 点, dt: number): void {
    if (dt > 0) {
      this.时间 += dt;
      // Dividing by dt is why this sits behind dt > 0. A hand speed of 1 aims for a swing of 0.3
      // rad; from 1.5 upwards the limit of 0.45 holds.
      this.滑vx = 趋近(this.滑vx, (手.x - this.上x) / dt, 12 * dt);
      this.角 = 趋近(this.角, MathUtils.clamp(0.3 * this.滑vx, -0.45, 0.45), 10 * dt);
    }
    this.上x = 手.x;
    const { 组 } = this;
    组.rotation.z =
      this.外歪 + this.靠中补歪 * Math.max(0, 0.4 - Math.abs(手.x)) + this.角 + 0.03 * Math.sin(1.7 * this.时间);

    const 朝向 = this.手 === '左' ? -1 : 1;
    let 推 = 0;
    // Measured with the new rotation but at the hand's own position, so the previous dodge does
    // not feed back into this one. The largest push among the points wins.
    for (const 点 of this.点) 推 = Math.max(推, 算避脸(暂存.copy(点).applyQuaternion(组.quaternion).add(手), 朝向));
    const 收起 = 推 > 最远让开;
    const 比例 = dt > 0 ? 14 * dt : 1;
    this.避脸 = 趋近(this.避脸, 收起 ? 0 : 推, 比例);
    this.缩 = 趋近(this.缩, 收起 ? 0 : 1, 比例);
    // Position is set afresh on each call, so a lift added from outside for the ground does not
    // accumulate.
    组.position.set(手.x + 朝向 * this.避脸, 手.y, 手.z);
    // A scale of exactly 0 would make the matrix singular, so a tiny size remains and visibility
    // does the hiding.
    组.scale.setScalar(Math.max(0.001, this.缩));
    组.visible = this.缩 > 0.02;
  }

  /** `转` 把绒豆自己的坐标转到地面的方向上。 */
  最低点(转: Matrix4): number {
    this.组.updateMatrix();
    let 最低 = Number.POSITIVE_INFINITY;
    for (const 点 of this.点) 最低 = Math.min(最低, 暂存.copy(点).applyMatrix4(this.组.matrix).applyMatrix4(转).y);
    return 最低;
  }
}
