/** 两种做法在同一页、同一轮里交替跑，只比较比值：机器快慢不影响结论。 */
export type 对比 = {
  名称: string;
  /** 我们 / 对照 的中位数不可超过它。 */
  上限: number;
  轮数?: number;
  我们: () => unknown;
  对照: () => unknown;
};

export type 对比结果 = { 名称: string; 上限: number; 我们毫秒: number; 对照毫秒: number; 比值: number };

const 中位数 = (值们: number[]) => 值们.sort((甲, 乙) => 甲 - 乙)[Math.floor(值们.length / 2)] ?? Number.NaN;

async function 计时(函数: () => unknown): Promise<number> {
  document.body.replaceChildren();
  await new Promise((完成) => setTimeout(完成));
  const 开始 = performance.now();
  await 函数();
  // 读一次高度，逼浏览器排完版。
  void document.body.offsetHeight;
  return performance.now() - 开始;
}

export async function 比较({ 名称, 上限, 轮数 = 21, 我们, 对照 }: 对比): Promise<对比结果> {
  for (let 热身 = 0; 热身 < 4; 热身 += 1) {
    await 计时(我们);
    await 计时(对照);
  }
  const 我们的: number[] = [];
  const 对照的: number[] = [];
  for (let 轮 = 0; 轮 < 轮数; 轮 += 1) {
    // 先后交替，免得后跑的总是替先跑的收垃圾。
    const 顺序 = [() => 计时(我们).then((值) => 我们的.push(值)), () => 计时(对照).then((值) => 对照的.push(值))];
    if (轮 % 2) 顺序.reverse();
    for (const 跑 of 顺序) await 跑();
  }
  const 我们毫秒 = 中位数(我们的);
  const 对照毫秒 = 中位数(对照的);
  return { 名称, 上限, 我们毫秒, 对照毫秒, 比值: 我们毫秒 / 对照毫秒 };
}
