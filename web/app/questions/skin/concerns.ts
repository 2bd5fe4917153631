/*
 * Holds the skin concerns a user can pick and turns stored answers into selections and back.
 * 整理困扰选择 reads free strings into known keys plus the user's own words, 合成困扰列表 writes them out
 * again, and 切换困扰选择 applies the rules for one tap. The remaining functions derive labels and care
 * tags from the same keys.
 */
import { 双语 } from '../../../toolkit/texts/pair';
import { type 中英, 对 } from './types';

// biome-ignore format: 一种困扰一行
export const 困扰表 = {
  出油: ['Oiliness', 'drop', '洗得太狠反而更不舒服', 'harsh washing only makes it feel worse'],
  毛孔粗大: ['Large pores', 'pores', '油少一点，就没那么显眼', 'less oil makes them less visible'],
  黑头: ['Blackheads', 'pores', '慢慢疏通，比挤掉管用', 'clearing them slowly beats squeezing'],
  痘痘: ['Acne', 'acne', '别挤，红肿疼痛要看医生', 'hands off; see a doctor if it hurts'],
  闭口粉刺: ['Whiteheads', 'acne', '先换掉太厚重的产品', 'start by dropping heavy products'],
  痘印: ['Acne marks', 'target', '做好防晒，会退得更快', 'they fade faster with sunscreen'],
  干燥脱皮: ['Dry, flaky skin', 'leaf', '趁脸还湿润就涂保湿', 'moisturize while skin is damp'],
  敏感泛红: ['Sensitive, red', 'flame', '少用几样，让皮肤歇一歇', 'fewer products let skin rest'],
  暗沉: ['Dullness', 'moon', '从睡眠和防晒开始', 'begin with sleep and sunscreen'],
  细纹: ['Fine lines', 'waves', '保湿加防晒是基本功', 'moisture and sunscreen come first'],
  色斑晒斑: ['Dark spots', 'sun', '先防晒，再谈淡化', 'protect first, then fade'],
  肤色不均: ['Uneven tone', 'sparkle', '少刺激，多一点耐心', 'less irritation, more patience'],
  松弛: ['Sagging', 'activity', '防晒能让它来得慢一些', 'sun protection helps slow it'],
  黑眼圈: ['Dark circles', 'moon', '睡够，别揉眼睛', 'sleep enough and avoid rubbing'],
  眼纹: ['Eye wrinkles', 'waves', '眼周要轻，也要润', 'be gentle and keep it moisturized'],
  暂时没大问题: ['No big issues', 'check', '把好状态稳稳守住', 'let us keep it that way'],
  其他: ['Other', 'sparkle', '记下了，做计划时会想着', 'noted for your plan'],
} as const;
export type 困扰键 = keyof typeof 困扰表;
export type 困扰选择 = { 选中: 困扰键[]; 其他文字: string };

const 其他前缀 = '其他困扰：';
const 最多困扰数 = 3;
/**
 * Object.hasOwn keeps inherited names such as toString from passing as a concern.
 */
const 是困扰键 = (文字: string): 文字 is 困扰键 => Object.hasOwn(困扰表, 文字);
/**
 * Other wordings of the same concerns. One phrase may stand for two keys, so the value is a list.
 */
const 别名 = new Map<string, 困扰键[]>([
  ['出油、毛孔粗大', ['出油', '毛孔粗大']],
  ['痘痘、闭口', ['痘痘', '闭口粉刺']],
  ['闭口', ['闭口粉刺']],
  ['干燥', ['干燥脱皮']],
  ['泛红', ['敏感泛红']],
  ['色斑', ['色斑晒斑']],
]);
const 不算的 = ['', '暂时没什么大问题', '暂时没大问题'];

export const 困扰文案 = (键: string): string | undefined => (是困扰键(键) ? 双语(键, 困扰表[键][0]) : undefined);
/** 自己写的话没有另一种说法。 */
export const 困扰说法 = (困扰: string): 中英 => 对(困扰, 是困扰键(困扰) ? 困扰表[困扰][0] : 困扰);

/**
 * Duplicates collapse in the set. For example ['出油、毛孔粗大', '其他困扰：怕晒'] gives 出油, 毛孔粗大 and 其他, with
 * 怕晒 as the text. The limit of three is not applied here.
 */
export function 整理困扰选择(回答们: readonly string[]): 困扰选择 {
  const 键们 = new Set<困扰键>();
  const 自己写的: string[] = [];
  for (const 回答 of 回答们) {
    const 文字 = 回答
      .trim()
      .replace(/^其他困扰：/, '')
      .trim();
    if (不算的.includes(文字)) continue;
    // A bare 其他 is treated as the user's own words, so the text is not left empty.
    const 认得的 = 是困扰键(文字) && 文字 !== '其他' ? [文字] : 别名.get(文字);
    if (认得的) for (const 键 of 认得的) 键们.add(键);
    else 自己写的.push(文字);
  }
  if (自己写的.length > 0) 键们.add('其他');
  return { 选中: 键们.size > 0 ? [...键们] : ['暂时没大问题'], 其他文字: 自己写的.join('、') };
}

/** 真的在意的几件事：困扰的键，和自己写的话。 */
export function 在意的困扰(回答们: readonly string[]): string[] {
  const { 选中, 其他文字 } = 整理困扰选择(回答们);
  // Several own answers come back as one string joined by 、, in the place of 其他.
  return 选中.filter((键) => 键 !== '暂时没大问题').map((键) => (键 === '其他' ? 其他文字 : 键));
}

/** “暂时没大问题”和别的互斥；选满了答 null。 */
export function 切换困扰选择(选中: readonly 困扰键[], 键: 困扰键): 困扰键[] | null {
  // Taking one away is allowed at any time and may leave an empty list.
  if (选中.includes(键)) return 选中.filter((别的) => 别的 !== 键);
  const 留下 = 键 === '暂时没大问题' ? [] : 选中.filter((别的) => 别的 !== '暂时没大问题');
  return 留下.length < 最多困扰数 ? [...留下, 键] : null;
}

const 关注线索 = { oil: /油|毛孔/, dry: /干|脱皮/, acne: /痘|粉刺/, sensitive: /敏|红/ };
export type 关注标签 = keyof typeof 关注线索;

export function 肤质关注标签(类型: string | null | undefined, 困扰们: readonly string[]): 关注标签[] {
  const 标签们 = new Set<关注标签>();
  // Type OSPT gives oil and sensitive, and a concern of 痘印 then adds acne. Oil and dry can both
  // appear, since concerns add to what the type says.
  if (类型?.length === 4) {
    标签们.add(类型[0] === 'O' ? 'oil' : 'dry');
    if (类型[1] === 'S') 标签们.add('sensitive');
  }
  for (const 困扰 of 困扰们)
    for (const [标签, 线索] of Object.entries(关注线索)) if (线索.test(困扰)) 标签们.add(标签 as 关注标签);
  return [...标签们];
}

const 排在最后 = ['暂时没大问题', '其他'];
/**
 * indexOf gives -1 for ordinary keys, so they tie and keep the table's order; the two listed keys
 * get 0 and 1 and go last.
 */
export const 困扰选项列表 = (Object.keys(困扰表) as 困扰键[]).sort(
  (甲, 乙) => 排在最后.indexOf(甲) - 排在最后.indexOf(乙),
);

/**
 * 整理困扰选择 strips this prefix again. If 其他 has no text, only the prefix is written, and reading it
 * back drops it.
 */
export const 合成困扰列表 = (选中: readonly 困扰键[], 其他文字: string): string[] =>
  选中.map((键) => (键 === '其他' ? 其他前缀 + 其他文字.trim() : 键));
