/*
 * Remembers on the device which tutorial hints a user has seen. Simple marks have a key of their
 * own with a fixed value, while staged marks share one record and bring their own check and write.
 * 写下教程标记 checks before it writes, which is what keeps shared records from moving backwards. Hidden
 * item ids are kept apart, as one list per user and set.
 */
import * as z from 'zod';
import { 项目标识 } from '../../../toolkit/contracts/identity';
import { 写入存储, 读取存储, 读取存储JSON } from '../storage-keys';

type 存法 = { 键: (用户id: string) => string; 值: string };
/**
 * For user u1, 练习('home') gives a key ending in ':first-practice:u1:home' with the value 'shown'.
 */
const 练习 = (名: string): 存法 => ({ 键: (用户id) => `${项目标识}:first-practice:${用户id}:${名}`, 值: 'shown' });
const 提示 = (种类: string, 值: string): 存法 => ({ 键: (用户id) => `${项目标识}:${种类}:${用户id}`, 值 });

/** 看过就记一次的提示；键和值是早先的版本定下的，换了就等于全都没看过。 */
const 简单标记 = {
  home: 练习('home'),
  diet: 练习('diet'),
  memory: 练习('memory'),
  protocol: 提示('protocol-hint', 'shown'),
  'blindbox-unbox': 提示('blindbox-hint:拆层教学', 'seen'),
  'blindbox-cabinet': 提示('blindbox-hint:展柜教学', 'seen'),
  'blindbox-makeup': 提示('blindbox-hint:补打窗口', 'seen'),
  'collection-honest': 提示('honest-longpress-hint', 'shown'),
  'diet-meals': 提示('meal-skip-hint', 'shown'),
  'protocol-draft': 提示('verdict-guide-seen', 'true'),
  'practice-chat': 练习('chat'),
  'practice-voice': 练习('voice'),
  'practice-gear': 练习('gear'),
  'practice-gear-result': 练习('gear-result'),
  'practice-gear-used': 练习('gear-used'),
  'practice-cabinet': 练习('cabinet'),
  'first-guide': 提示('first-guide-seen', 'true'),
  'gift-box-bubble': { 键: (用户id: string) => `vorbel_gift_box_bubble_seen:${用户id}`, 值: 'true' },
  'gift-box-cutscene': 提示('gift-box-cutscene-played', 'true'),
} satisfies Record<string, 存法>;
export type 简单标记名 = keyof typeof 简单标记;

/** 一步步走的，几个标记合用一条记录；只前进，不后退。 */
const 引导阶段们 = ['active', 'draft-seen', 'done'] as const;
/**
 * A missing or unknown stage gives -1 and so counts as before 'active'. With 'draft-seen' stored
 * the position is 1, so 'active' (0) is reached and 'done' (2) is not.
 */
const 引导阶段位置 = (阶段: string | null) => (引导阶段们 as readonly (string | null)[]).indexOf(阶段);
const 引导阶段键 = (用户id: string) => `${项目标识}:first-guide-stage:${用户id}`;
const 饮食教学键 = (用户id: string) => `${项目标识}:diet-teaching:${用户id}`;
const 饮食教学模式 = z.object({ 已邀请: z.boolean(), 进度: z.enum(['未开始', '进行中', '已完成']) });
const 读取饮食教学 = (用户id: string) =>
  读取存储JSON(饮食教学键(用户id), 饮食教学模式) ?? { 已邀请: false, 进度: '未开始' as const };

type 阶段标记 = { 已设置(用户id: string): boolean; 设置(用户id: string): void };
/**
 * 设置 overwrites the stage without comparing, so it must be called through 写下教程标记; a direct call
 * with 'active' would undo 'done'.
 */
const 引导阶段 = (阶段: (typeof 引导阶段们)[number]): 阶段标记 => ({
  已设置: (用户id) => 引导阶段位置(读取存储(引导阶段键(用户id))) >= 引导阶段位置(阶段),
  设置: (用户id) => 写入存储(引导阶段键(用户id), 阶段),
});
type 饮食教学 = z.infer<typeof 饮食教学模式>;
/**
 * 改成 receives the record as stored now, so a step can keep the part it does not change, as the
 * invitation does with 进度.
 */
const 饮食阶段 = (已设置: (现在: 饮食教学) => boolean, 改成: (现在: 饮食教学) => 饮食教学): 阶段标记 => ({
  已设置: (用户id) => 已设置(读取饮食教学(用户id)),
  设置: (用户id) => 写入存储(饮食教学键(用户id), JSON.stringify(改成(读取饮食教学(用户id)))),
});

const 分段标记 = {
  'first-guide-stage-active': 引导阶段('active'),
  'first-guide-stage-draft-seen': 引导阶段('draft-seen'),
  'first-guide-stage-done': 引导阶段('done'),
  'diet-teaching-invited': 饮食阶段(
    ({ 已邀请 }) => 已邀请,
    (现在) => ({ ...现在, 已邀请: true }),
  ),
  'diet-teaching-started': 饮食阶段(
    ({ 进度 }) => 进度 !== '未开始',
    () => ({ 已邀请: true, 进度: '进行中' }),
  ),
  'diet-teaching-done': 饮食阶段(
    ({ 进度 }) => 进度 === '已完成',
    () => ({ 已邀请: true, 进度: '已完成' }),
  ),
} satisfies Record<string, 阶段标记>;

export type 教程标记 = 简单标记名 | keyof typeof 分段标记;
export const 教程标记们 = [...Object.keys(简单标记), ...Object.keys(分段标记)] as 教程标记[];
/**
 * Tells the two tables apart by key, so a name must not appear in both; a staged name would hide
 * the simple one.
 */
const 是分段 = (标记: 教程标记): 标记 is keyof typeof 分段标记 => 标记 in 分段标记;

export function 教程标记键(用户id: string, 标记: 简单标记名): [键: string, 值: string] {
  const { 键, 值 } = 简单标记[标记];
  return [键(用户id), 值];
}

export function 教程标记已设置(用户id: string, 标记: 教程标记): boolean {
  if (是分段(标记)) return 分段标记[标记].已设置(用户id);
  const [键, 值] = 教程标记键(用户id, 标记);
  // The stored value must match exactly; any other content counts as not seen.
  return 读取存储(键) === 值;
}

export function 写下教程标记(用户id: string, 标记: 教程标记): void {
  // Besides saving a write, this protects progress: after '已完成', 'diet-teaching-started' already
  // counts as set and cannot put 进度 back to '进行中'.
  if (教程标记已设置(用户id, 标记)) return;
  if (是分段(标记)) 分段标记[标记].设置(用户id);
  else 写入存储(...教程标记键(用户id, 标记));
}

export type 已看集合名 = 'journeyHidden';
const 已看键 = (用户id: string, 集合: 已看集合名) => `${项目标识}:seen:${集合}:${用户id}`;

export function 读取已看记录(用户id: string, 集合: 已看集合名): Set<string> {
  return new Set(读取存储JSON(已看键(用户id, 集合), z.array(z.string())) ?? []);
}

export function 保存已看记录(用户id: string, 集合: 已看集合名, 项目id: string): void {
  const 已看 = 读取已看记录(用户id, 集合);
  // An id already in the set causes no write; new ids go at the end, so the list keeps the order
  // in which they were added.
  if (已看.has(项目id)) return;
  写入存储(已看键(用户id, 集合), JSON.stringify([...已看, 项目id]));
}
