import type { 餐次 } from '../../../../web/app/shell/data/diet-shape';

/** 三种过法，一天换一种；说的都是食物表认得的。 */
export const 三餐: readonly (readonly [餐次, 钟点: number, 各天吃的: readonly string[]])[] = [
  ['breakfast', 8, ['燕麦粥，水煮蛋', '三明治，豆浆', '酸奶']],
  ['lunch', 12.5, ['咖喱饭，西兰花', '牛肉面', '炒饭，黄瓜']],
  ['dinner', 19, ['清蒸鲈鱼，杂粮饭', '麻婆豆腐，红薯', '馄饨']],
];
