/** 开场之前只能猜：内存或核心少的设备，先按低配来。 */
export function 初始低配(): boolean {
  const { deviceMemory = 4, hardwareConcurrency = 4 } = navigator as Navigator & { deviceMemory?: number };
  return deviceMemory <= 2 || hardwareConcurrency <= 2;
}

/** 跳过开头的 0.8 秒，量 1.2 秒；每秒不到 30 帧的话，答一次 true。 */
export function 创建帧率探针(): (dt: number) => boolean {
  const 帧统计 = { 累计: 0, 次数: 0, 已检测: false, 总时间: 0 };
  return (dt) => {
    if (帧统计.已检测) return false;
    帧统计.总时间 += dt;
    if (帧统计.总时间 < 0.8) return false;
    帧统计.累计 += dt;
    帧统计.次数 += 1;
    // Setting the flag in the same call that compares allows one true at most; at 25 fps, about 30
    // frames over 1.2 seconds give 25, below 30.
    帧统计.已检测 = 帧统计.累计 >= 1.2;
    return 帧统计.已检测 && 帧统计.次数 / 帧统计.累计 < 30;
  };
}
