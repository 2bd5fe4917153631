// 这里的正则不用后行断言：旧网页视图正是不认识它的那些。

const 新视口单位 = /(\d\.?)[dsl](v(?:h|w|min|max))\b/gi;
/**
 * The first group stands for the start or a character that can't belong to a name, so "a2cqw" is
 * left alone. It is captured because the replacement has to put it back.
 */
const 容器单位 = /(^|[^\w.\-\u0080-\uffff])([+-]?(?:\d+\.?\d*|\.\d+))cq(w|i|h|b|min|max)\b/gi;

/** 容器单位的后半 → 容器元素上的变量，以及不在容器里时用的视口单位。 */
const 容器换算: Record<string, [变量: string, 后备: string]> = {
  w: ['--compat-cqw', '1vw'],
  i: ['--compat-cqw', '1vw'],
  h: ['--compat-cqh', '1vh'],
  b: ['--compat-cqh', '1vh'],
  min: ['--compat-cqmin', '1vmin'],
  max: ['--compat-cqmax', '1vmax'],
};

export function 含视口新单位(文本: string): boolean {
  return /\d\.?[dsl]v(?:h|w|min|max)\b/i.test(文本);
}

export function 视口单位降级(文本: string): string {
  // "100dvh" becomes "100vh".
  return 文本.replace(新视口单位, '$1$2');
}

export function 含容器单位(文本: string): boolean {
  return /\d\.?cq(?:w|i|h|b|min|max)\b/i.test(文本);
}

export function 容器单位降级(文本: string): string {
  return 文本.replace(容器单位, (原文, 前: string, 数: string, 单位: string) => {
    const [变量, 后备] = 容器换算[单位.toLowerCase()] ?? [];
    // "50cqw" becomes "calc(var(--compat-cqw, 1vw) * 50)".
    return 变量 ? `${前}calc(var(${变量}, ${后备}) * ${数})` : 原文;
  });
}
