/** 卡片跟手、回弹和翻页的算术；长度是像素。 */

export const 夹在 = (值: number, 最小: number, 最大: number): number => Math.min(最大, Math.max(最小, 值));

/** 拉出两头以后越拉越沉。 */
export function 橡皮筋(位置: number, 末页位置: number, 步长: number): number {
  // Past either end the strip moves less and less, and the extra travel never reaches one full
  // step. With a step of 350, pulling 100 too far gives 350 × (1 − 1/1.1), about 32.
  const 幅 = Math.max(步长, 1);
  const 沉 = (超出: number) => 幅 * (1 - 1 / ((0.35 * 超出) / 幅 + 1));
  if (位置 > 0) return 沉(位置);
  return 位置 < 末页位置 ? 末页位置 - 沉(末页位置 - 位置) : 位置;
}

export type 采样 = { 时间: number; x: number };

/** 像素每毫秒；停住了再松手是 0。 */
export function 松手速度(采样们: readonly 采样[], 现在: number): number {
  const [头, 尾] = [采样们[0], 采样们.at(-1)];
  if (!头 || !尾 || 现在 - 尾.时间 > 200 || 尾.时间 === 头.时间) return 0;
  return (尾.x - 头.x) / (尾.时间 - 头.时间);
}

export function 翻页方向(距离: number, 速度: number, 步长: number): -1 | 0 | 1 {
  // 6% of a step, capped at 20: a step of 330 gives 19.8, a step of 350 gives 20.
  const 门槛 = Math.min(0.06 * 步长, 20);
  if (距离 < 0 && (速度 < -0.1 || 距离 < -门槛)) return 1;
  return 距离 > 0 && (速度 > 0.1 || 距离 > 门槛) ? -1 : 0;
}

const 劲 = 20;

/** 临界阻尼，不会冲过头：答某一秒离目标多远，停稳了答 null。 */
export function 创建弹簧(偏离: number, 初速: number): (秒: number) => number | null {
  // A start speed toward the target above 20 × distance would overshoot. Capping it makes 系数 zero,
  // leaving plain decay: offset 100 with speed −3000 is treated as −2000.
  const 太快 = 初速 * 偏离 < 0 && Math.abs(初速) > 劲 * Math.abs(偏离);
  const 系数 = (太快 ? -劲 * 偏离 : 初速) + 劲 * 偏离;
  return (秒) => {
    const 衰减 = Math.exp(-劲 * 秒);
    const 还差 = (偏离 + 系数 * 秒) * 衰减;
    const 速度 = 系数 * 衰减 - 劲 * 还差;
    return 秒 > 1.2 || (Math.abs(还差) < 0.4 && Math.abs(速度) < 8) ? null : 还差;
  };
}
