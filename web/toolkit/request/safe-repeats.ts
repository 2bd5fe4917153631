/**
 * 服务在账号的回答里说它认得重复的：带编号的写入再来只答那一次的，文档带修订。
 * 没说的服务，写入只送一次：慢就等着，丢了回答先去看。
 */
let 认得 = false;

export const 服务认得重复 = (): boolean => 认得;

/**
 * undefined resets an earlier true to false, since only true counts.
 */
export const 登记认得重复 = (说的: boolean | undefined): void => {
  认得 = 说的 === true;
};
