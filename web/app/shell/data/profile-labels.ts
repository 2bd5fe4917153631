/** 档案文字前面可能带着的标签。 */
const 已知标签 = ['过敏信息', '过敏', '皮肤困扰', '健康困扰', '运动', '睡眠', '作息', '性别', '身高', '体重', '生日'];

/** “过敏信息：花粉”只留“对花粉过敏”；不认得的标签原样留下。 */
export function 去除档案标签前缀(文本: string, 标签?: string): string {
  let 文字 = 文本.trim();
  // Labels can be nested, so up to three are peeled: “皮肤困扰：过敏：花粉” ends as “花粉”.
  for (let 次数 = 0; 次数 < 3; 次数 += 1) {
    const 位置 = 文字.search(/[：:]/);
    if (位置 < 1 || 位置 > 12) break;
    const 前缀 = 文字.slice(0, 位置).trim();
    if (前缀 !== 标签?.trim() && !已知标签.includes(前缀)) break;
    const 其余 = 文字.slice(位置 + 1).trim();
    // A label with nothing behind it stays, so the result does not become empty.
    if (!其余) break;
    if (前缀 === '过敏信息') return /^对.*过敏$/s.test(其余) ? 其余 : `对${其余}过敏`;
    文字 = 其余;
  }
  return 文字;
}
