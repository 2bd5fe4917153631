/**
 * Turns a box's required days, progress and layers already removed into its wrapping, outermost
 * first, and the number of layers that may come off now.
 */
export type 层种类 = '丝带' | '包装纸' | '塑封膜' | '封口贴' | '火漆印' | '锡纸袋' | '盒盖';
export type 层配置 = { 序列: readonly 层种类[]; 已拆层数: number; 可拆层数: number };
export type 拆层状态 = 层配置 & { 总层数: number };

/** 从外到里；盒子至少要几天才有这一层。 */
const 各层: [种类: 层种类, 起用天数: number][] = [
  ['塑封膜', 5],
  ['丝带', 3],
  ['火漆印', 6],
  ['包装纸', 2],
  ['锡纸袋', 7],
  ['封口贴', 4],
  ['盒盖', 1],
];

/** 一天正好一层：多了盒子永远拆不开，少了没攒满就摸到了盒盖。 */
export function 层序列(所需天数: number): 层种类[] {
  const 层数 = Math.max(1, Math.floor(所需天数));
  const 里面的 = 各层.filter(([, 起用天数]) => 起用天数 <= 层数).map(([种类]) => 种类);
  // Nine days keep the seven named layers and put two extra 包装纸 outside them; one to seven days
  // need no filling.
  return [...Array<层种类>(层数 - 里面的.length).fill('包装纸'), ...里面的];
}

export function 计算拆层状态(所需天数: number, 进度: number, 已拆: number): 拆层状态 {
  const 序列 = 层序列(所需天数);
  const 总层数 = 序列.length;
  const 已拆层数 = Math.min(已拆, 总层数);
  return { 序列, 总层数, 已拆层数, 可拆层数: Math.max(0, Math.min(Math.floor(进度), 总层数) - 已拆层数) };
}
