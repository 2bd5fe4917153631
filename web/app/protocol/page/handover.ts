/*
 * Passes small one-time messages between pages through tab storage, and keeps a per-user mark for
 * a new plan nobody has looked at yet. The sender writes a key before navigating; the receiver
 * takes it, which also clears it, so a later visit does not repeat it.
 */
import { 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { 监听会话重置 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 更新首次引导阶段 } from '../first-guide';

/** 打开另一页之前留给它的话：计划页看哪份计划、哪一天、要不要马上生成，装备库看哪一件，饮食页看哪一天。 */
const 键 = {
  计划: 'vorbel_selected_protocol_id',
  日: 'vorbel_selected_protocol_day',
  生成: 'vorbel_generate_initial_protocol',
  装备: 'vorbel_protocol_asset_target',
  饮食日: 'vorbel_protocol_diet_day',
} as const;

/** 只用一次的话。 */
function 取走(名: string): string | null {
  const 值 = 标签页存储.读(名);
  标签页存储.写(名, null);
  return 值;
}

export const 选定计划日 = (日序号: number): void => 标签页存储.写(键.日, String(日序号));
export const 选定装备 = (产品id: string): void => 标签页存储.写(键.装备, 产品id);
export const 选定饮食日 = (日期: string): void => 标签页存储.写(键.饮食日, 日期);
export const 取走选定饮食日 = (): string | null => 取走(键.饮食日);
export const 取走选定装备 = (): string | null => 取走(键.装备);

export const 清除选定计划 = (): void => void 取走(键.计划);
// Drops every pending message, so nothing chosen in one session reaches the next.
监听会话重置(() => {
  for (const 名 of Object.values(键)) 取走(名);
});

/**
 * Reads without clearing, unlike the 取走 functions; the choice lasts until 清除选定计划 or a session
 * reset.
 */
export const 读取选定计划 = (): string | null => 标签页存储.读(键.计划) || null;
export const 取走生成请求 = (): boolean => 取走(键.生成) === 'true';

/** 不是 0 到 6 的整数就当没说。 */
export function 取走选定日(): number | null {
  const 值 = 取走(键.日) ?? '';
  return /^[0-6]$/.test(值) ? Number(值) : null;
}

export const 标记新计划未看 = (用户id: string): void => 写入存储(用户键(每用户存储键.新计划未看, 用户id), 'unseen');

/**
 * Only the presence of a value counts, not its text.
 */
export const 新计划未看 = (用户id: string): boolean => 读取存储(用户键(每用户存储键.新计划未看, 用户id)) !== null;

/** 后台做好的计划，人看过以后首页就不再提醒。 */
export function 清除新计划标记(用户id: string): void {
  const 标记 = 用户键(每用户存储键.新计划未看, 用户id);
  // Without a mark it stops here, so the first-use stage moves to done only when there was an
  // unseen plan.
  if (读取存储(标记) === null) return;
  写入存储(标记, null);
  更新首次引导阶段(用户id, 'done');
}
