/** 留在底栏上的四个主页；它们没有来源，返回到此为止。 */
export const 主栏页面们 = ['home', 'diet', 'memory', 'profile'] as const;
export type 主栏页面 = (typeof 主栏页面们)[number];

/** 盖在主页上的流程页。 */
const 流程页面们 = [
  'cabinet',
  'wardrobe',
  'memory-book',
  'chat',
  'gear',
  'protocol',
  'skin-test',
  'journey',
  'guide',
] as const;
export type 流程页面 = (typeof 流程页面们)[number];
export type 页面名 = 主栏页面 | 流程页面;

/**
 * Typed as a set of strings so that has() accepts unchecked text from an address.
 */
const 全部: ReadonlySet<string> = new Set([...主栏页面们, ...流程页面们]);

export function 是主栏页面(名: string): 名 is 主栏页面 {
  return (主栏页面们 as readonly string[]).includes(名);
}

/** 地址里的页面；认不出的都是主页。 */
export function 解析地址页面(散列: string): 页面名 {
  // '#/diet?from=x' becomes 'diet', while 'Diet' is not in the set and gives 'home'.
  const 名 = 散列.replace(/^#?\/?/, '').split('?')[0];
  if (名 === undefined) throw new Error('页面地址解析失败');
  return 全部.has(名) ? (名 as 页面名) : 'home';
}
