const 全部: Map<string, unknown>[] = [];

/** 按用户编号记在内存里的东西；账号删掉时一起忘掉。 */
export function 每用户内存<值>(): Map<string, 值> {
  const 表 = new Map<string, 值>();
  全部.push(表);
  return 表;
}

export function 忘掉用户(用户id: string): void {
  for (const 表 of 全部) 表.delete(用户id);
}
