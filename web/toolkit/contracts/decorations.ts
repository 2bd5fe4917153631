/**
 * Lists the room decorations with their prices, and the fixed places where they can stand. The two
 * tables are joined only by category: a place has one, a decoration has one or more, and 装饰放得下
 * accepts a pair when the place's category is among the decoration's. Ids are derived from the
 * catalogue's keys, so adding an entry there extends the id type, the id list and the check
 * together.
 */
export type 装饰位类别 = '墙' | '地毯' | '地面' | '台面';
export type 装饰位项 = {
  id: string;
  /**
   * Chinese first, English second; unlike 装饰, the two names are told apart only by position.
   */
  名: readonly [中文: string, 英文: string];
  x: number;
  y: number;
  类别: 装饰位类别;
  缩放: number;
};
export type 装饰 = { 中文名: string; 英文名: string; 价格: number; 类别: readonly 装饰位类别[] };

/**
 * Categories are the trailing arguments. Giving none still compiles, but the decoration would then
 * fit nowhere.
 */
const 一件 = (中文名: string, 英文名: string, 价格: number, ...类别: 装饰位类别[]): 装饰 => ({
  中文名,
  英文名,
  价格,
  类别,
});

/**
 * Left without a type annotation so that the keys stay literal; a Record<string, 装饰> would widen
 * 装饰id to string.
 */
export const 装饰目录 = {
  'flower-rug': 一件('小花地毯', 'Flower rug', 6, '地毯'),
  'egg-rug': 一件('荷包蛋地毯', 'Fried-egg rug', 8, '地毯'),
  'night-rug': 一件('星夜地毯', 'Starry rug', 10, '地毯'),
  'wall-clock': 一件('圆圆挂钟', 'Round clock', 4, '墙'),
  'hill-painting': 一件('小山挂画', 'Hill painting', 5, '墙'),
  'rainbow-hanging': 一件('彩虹挂饰', 'Rainbow hanging', 6, '墙'),
  'flower-wreath': 一件('花环', 'Flower wreath', 5, '墙'),
  'moon-mobile': 一件('月亮吊饰', 'Moon mobile', 8, '墙'),
  'tulip-vase': 一件('郁金香', 'Tulips', 3, '台面', '地面'),
  cactus: 一件('小仙人掌', 'Little cactus', 2, '台面', '地面'),
  candle: 一件('香薰蜡烛', 'Scented candle', 2, '台面'),
  'mushroom-lamp': 一件('蘑菇灯', 'Mushroom lamp', 6, '台面', '地面'),
  radio: 一件('小收音机', 'Little radio', 7, '台面', '地面'),
  'teddy-bear': 一件('小熊玩偶', 'Teddy bear', 9, '台面', '地面'),
  'lemon-tree': 一件('柠檬树', 'Lemon tree', 7, '地面'),
  'floor-lamp': 一件('落地灯', 'Floor lamp', 8, '地面'),
  'star-cushion': 一件('星星抱枕', 'Star cushion', 3, '地面'),
  'play-tent': 一件('小帐篷', 'Play tent', 12, '地面'),
};

export type 装饰id = keyof typeof 装饰目录;
export const 装饰ids = Object.keys(装饰目录) as 装饰id[];
/**
 * Object.hasOwn ignores inherited names, so 'toString' is not taken for a decoration as it would
 * be with the in operator.
 */
export const 是装饰id = (id: string): id is 装饰id => Object.hasOwn(装饰目录, id);

/** 坐标是房间的设计单位，装饰的底边中点落在上面；次序就是从后往前画的次序。 */
export const 装饰位: readonly 装饰位项[] = [
  { id: 'rug', 名: ['地上中间', 'Middle of the floor'], x: 612, y: 1826, 类别: '地毯', 缩放: 1 },
  { id: 'wall-left', 名: ['左边墙上', 'Left wall'], x: 478, y: 890, 类别: '墙', 缩放: 1 },
  { id: 'wall-right', 名: ['右边墙上', 'Right wall'], x: 722, y: 872, 类别: '墙', 缩放: 0.86 },
  { id: 'cabinet-top', 名: ['展柜上', 'On the cabinet'], x: 478, y: 1046, 类别: '台面', 缩放: 0.72 },
  { id: 'table-top', 名: ['餐桌上', 'On the dining table'], x: 262, y: 1572, 类别: '台面', 缩放: 0.66 },
  { id: 'floor-back', 名: ['靠里的地上', 'Back of the floor'], x: 866, y: 1540, 类别: '地面', 缩放: 0.82 },
  { id: 'floor-left', 名: ['左边地上', 'Left side of the floor'], x: 140, y: 1848, 类别: '地面', 缩放: 1 },
  { id: 'floor-right', 名: ['右边地上', 'Right side of the floor'], x: 1066, y: 1848, 类别: '地面', 缩放: 1 },
];

/**
 * Unknown ids give false instead of an error. 'candle' fits 'table-top' but not 'floor-left',
 * while 'radio' fits both.
 */
export function 装饰放得下(装饰id: string, 位id: string): boolean {
  const 位 = 装饰位.find(({ id }) => id === 位id);
  // The id check must come before the lookup, which would otherwise read 类别 from undefined.
  return 位 !== undefined && 是装饰id(装饰id) && 装饰目录[装饰id].类别.includes(位.类别);
}
