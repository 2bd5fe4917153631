/** 正占着屏幕的练习、提示和聚光各在这里记一笔；它们不都是交互层。 */
export const 教学们 = new Set<object>();

/**
 * Passing its own entry lets a lesson ask about the others.
 */
export const 教学进行中 = (除了?: object): boolean => [...教学们].some((教学) => 教学 !== 除了);
