/** 应用还跑得动的最老的浏览器；README 里也这么说。 */
export const 最老的浏览器 = { chrome: 105, safari_ios: 16.4 };

/** 构建出来的语法，它们看得懂。 */
export const 构建目标 = [`chrome${最老的浏览器.chrome}`, `safari${最老的浏览器.safari_ios}`];
