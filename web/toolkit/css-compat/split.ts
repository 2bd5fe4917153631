/** 在引号和括号外面切开文字；给空白时按连续空白切，并丢掉空片段。 */
export function 顶层拆分(文本: string, 分隔: ',' | ';' | '空白'): string[] {
  const 片段: string[] = [];
  let 开始 = 0;
  逐字顶层(文本, 0, (字, 位置, 深度) => {
    // Returning false keeps the walk going to the end. In "a(b, c), d" the first comma sits at
    // depth 1 and is passed over, leaving "a(b, c)" and " d".
    if (深度 > 0 || !(分隔 === '空白' ? /\s/.test(字) : 字 === 分隔)) return false;
    片段.push(文本.slice(开始, 位置));
    开始 = 位置 + 1;
    return false;
  });
  片段.push(文本.slice(开始));
  return 分隔 === '空白' ? 片段.filter(Boolean) : 片段;
}

/** 从括号里的第一个字找它的右括号；没有就是 -1。 */
export function 找右括号(文本: string, 开始: number): number {
  return 逐字顶层(文本, 开始, (字, _, 深度) => 字 === ')' && 深度 === 0);
}

/** 走过引号外的每个字，连同它所在的括号深度；看过说是时停下，答那个位置。 */
function 逐字顶层(文本: string, 开始: number, 看过: (字: string, 位置: number, 深度: number) => boolean): number {
  let 深度 = 0;
  let 引号 = '';
  for (let 位置 = 开始; 位置 < 文本.length; 位置 += 1) {
    const 字 = 文本.charAt(位置);
    if (引号) {
      if (字 === '\\') 位置 += 1;
      else if (字 === 引号) 引号 = '';
      continue;
    }
    // Depth changes after the call, so in "b(c))" the first closing bracket is seen at depth 1 and
    // the last at 0, the one 找右括号 wants.
    if (看过(字, 位置, 深度)) return 位置;
    if (字 === '"' || 字 === "'") 引号 = 字;
    else if (字 === '(') 深度 += 1;
    else if (字 === ')') 深度 = Math.max(0, 深度 - 1);
  }
  return -1;
}
