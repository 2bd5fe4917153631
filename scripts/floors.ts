/** 外壳的房间，从下往上：每间只能用排在它前面的。 */
const 外壳的房间 = [
  'storage-keys',
  'native/',
  'session/',
  'data/',
  'layers/',
  'sound/',
  'kit/',
  'legal/',
  'curtain/',
  'reminders/',
  'analytics/',
  'update/',
  'profile/',
  'login/',
  'navigation/',
  'consent/',
  'frame/',
  'practice/',
  'voice/',
  'app/',
];

/** 手机应用的各个区域，从下往上：首页把所有的放在一起，所以在最上面。 */
const 应用的区域 = ['collection/', 'companion/', 'questions/', 'protocol/', 'diet/', 'nest/', 'home/'];

/**
 * 楼层：一个文件只能用同层或更低层的东西；只有动态 import() 可以向上。
 * 先写的前缀先认，所以细的在前、粗的在后。
 */
export const 楼层们: [前缀: string, 楼层: number][] = [
  ['web/toolkit/contracts/', 0],
  ['service/', 1],
  ['web/toolkit/', 2],
  ...外壳的房间.map((房间, 序): [string, number] => [`web/app/shell/${房间}`, 3 + 序 / 100]),
  ['web/app/shell/', 3.99],
  ...应用的区域.map((区域, 序): [string, number] => [`web/app/${区域}`, 4 + 序 / 100]),
  ['web/admin/', 4.5],
  ['web/dashboard/', 4.6],
  ['pages/', 5],
  ['dev/', 6],
  // 构建页面的脚本和服务的替身都从这里取各自的签名密钥。
  ['scripts/signing-key', 6],
];

/** 楼层允许、但仍然不该有的来往。 */
export const 禁止往来: [谁: string, 用谁: string][] = [['web/', 'service/']];
