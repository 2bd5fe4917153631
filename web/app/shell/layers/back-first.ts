const 先接的们: (() => boolean)[] = [];

/**
 * 登录和建档在进应用之前，它们的步骤不在导航里：人在根上按返回时先给它们，退不了就答 false。
 * 给回撤销的函数。
 */
export function 先接返回(接: () => boolean): () => void {
  先接的们.push(接);
  return () => void 先接的们.splice(先接的们.indexOf(接), 1);
}

export const 有人接返回 = (): boolean => 先接的们.some((接) => 接());
