/**
 * 楼层：一个文件只能用同层或更低层的东西；只有动态 import() 可以向上。
 * 先写的前缀先认，所以细的在前、粗的在后。
 */
export const 楼层们: [前缀: string, 楼层: number][] = [
  ['web/toolkit/contracts/', 0],
  ['service/', 1],
  ['web/toolkit/', 2],
  ['web/app/shell/', 3],
  ['web/app/', 4],
  ['web/dashboard/', 4],
  ['web/admin/', 4],
  ['pages/', 5],
  ['dev/', 6],
  // 构建页面的脚本和服务的替身都从这里取各自的签名密钥。
  ['scripts/signing-key', 6],
];

/** 楼层允许、但仍然不该有的来往。 */
export const 禁止往来: [谁: string, 用谁: string][] = [['web/', 'service/']];
