/** 两种做法在同一页、同一轮里交替跑，只比较比值：机器快慢不影响结论。 */
export type 对比 = {
  名称: string;
  /** 我们 / 对照 的中位数不可超过它。 */
  上限: number;
  /** 第 95 百分位也另作一行，受同样的限制。 */
  也看慢的?: boolean;
  轮数?: number;
  准备?: (最多几轮: number) => Promise<void>;
  /** 每一轮之后做，不计时。 */
  收拾?: () => void;
  我们: () => unknown;
  对照: () => unknown;
};

/** 同一件事做很多次，比较最后一百次和最初一百次：不该越做越慢。 */
export type 增长 = {
  名称: string;
  上限: number;
  次数: number;
  准备: (最多几轮: number) => Promise<void>;
  做: (序: number) => Promise<unknown>;
};

export type 对比结果 = { 名称: string; 上限: number; 我们毫秒: number; 对照毫秒: number; 比值: number };

/**
 * Sorts a copy, so the caller's order is kept. Of 21 values, the median is index 10 and the 95th
 * percentile index 19 (21 × 0.95 = 19.95, rounded down). An empty list gives NaN.
 */
export const 排在 = (位置: number, 值们: readonly number[]) =>
  [...值们].sort((甲, 乙) => 甲 - 乙)[Math.floor(值们.length * 位置)] ?? Number.NaN;
export const 中位数 = (值们: readonly number[]) => 排在(0.5, 值们);

function 比(位置: number, 我们的: readonly number[], 对照的: readonly number[]) {
  const 我们毫秒 = 排在(位置, 我们的);
  const 对照毫秒 = 排在(位置, 对照的);
  return { 我们毫秒, 对照毫秒, 比值: 我们毫秒 / 对照毫秒 };
}

async function 计时(函数: () => unknown): Promise<number> {
  // Each run starts with an empty body, and the timeout lets pending work have its turn before the
  // clock starts.
  document.body.replaceChildren();
  await new Promise((完成) => setTimeout(完成));
  const 开始 = performance.now();
  // Accepts plain and async functions alike; for an async one the time runs until its promise
  // resolves.
  await 函数();
  // 读一次高度，逼浏览器排完版。
  void document.body.offsetHeight;
  return performance.now() - 开始;
}

export async function 比较(
  { 名称, 上限, 也看慢的, 轮数 = 21, 准备, 收拾, 我们, 对照 }: 对比,
  最多几轮: number,
): Promise<对比结果[]> {
  await 准备?.(最多几轮);
  // Up to four rounds go unrecorded, so first-time compiling stays out of the figures.
  for (let 热身 = 0; 热身 < Math.min(4, 最多几轮); 热身 += 1) {
    await 计时(我们);
    await 计时(对照);
    收拾?.();
  }
  const 我们的: number[] = [];
  const 对照的: number[] = [];
  for (let 轮 = 0; 轮 < Math.min(轮数, 最多几轮); 轮 += 1) {
    // 先后交替，免得后跑的总是替先跑的收垃圾。
    const 顺序 = [() => 计时(我们).then((值) => 我们的.push(值)), () => 计时(对照).then((值) => 对照的.push(值))];
    if (轮 % 2) 顺序.reverse();
    for (const 跑 of 顺序) await 跑();
    收拾?.();
  }
  const 结果们 = [{ 名称, 上限, ...比(0.5, 我们的, 对照的) }];
  if (也看慢的) 结果们.push({ 名称: `${名称}, 95th percentile`, 上限, ...比(0.95, 我们的, 对照的) });
  return 结果们;
}

export async function 比较增长({ 名称, 上限, 次数, 准备, 做 }: 增长, 最多几轮: number): Promise<对比结果[]> {
  await 准备(最多几轮);
  const 毫秒们: number[] = [];
  for (let 序 = 0; 序 < Math.min(次数, 最多几轮); 序 += 1) 毫秒们.push(await 计时(() => 做(序)));
  // The two samples are separate only from 200 runs on. With 100 or fewer both slices hold the
  // same runs, and the ratio is 1.
  return [{ 名称, 上限, ...比(0.5, 毫秒们.slice(-100), 毫秒们.slice(0, 100)) }];
}
