/** 打开另一页之前留给它的话：计划页看哪份计划、哪一天，装备库看哪一件。 */
const 键 = {
  计划: 'vorbel_selected_protocol_id',
  日: 'vorbel_selected_protocol_day',
  装备: 'vorbel_protocol_asset_target',
} as const;

function 取出(键: string): string | null {
  try {
    return sessionStorage.getItem(键);
  } catch {
    return null;
  }
}

/** 存储关着时，那一页照常打开，只是不知道要看什么。 */
function 留下(键: string, 值: string): void {
  try {
    sessionStorage.setItem(键, 值);
  } catch {
    // 没有别的办法告诉那一页。
  }
}

export const 选定计划日 = (日序号: number): void => 留下(键.日, String(日序号));
export const 选定装备 = (产品id: string): void => 留下(键.装备, 产品id);

export const 读取选定计划 = (): string | null => 取出(键.计划) || null;

/** 只用一次；不是 0 到 6 的整数就当没说。 */
export function 取走选定日(): number | null {
  const 值 = 取出(键.日);
  if (值 === null) return null;
  sessionStorage.removeItem(键.日);
  return /^[0-6]$/.test(值) ? Number(值) : null;
}
