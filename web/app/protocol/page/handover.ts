/** 别的页面打开计划页之前留下的话：看哪份计划、哪一天。 */
const 键 = { 计划: 'vorbel_selected_protocol_id', 日: 'vorbel_selected_protocol_day' } as const;

function 取出(键: string): string | null {
  try {
    return sessionStorage.getItem(键);
  } catch {
    return null;
  }
}

/** 存储关着时，就打开今天。 */
export function 选定计划日(日序号: number): void {
  try {
    sessionStorage.setItem(键.日, String(日序号));
  } catch {
    // 没有别的办法告诉那一页。
  }
}

export const 读取选定计划 = (): string | null => 取出(键.计划) || null;

/** 只用一次；不是 0 到 6 的整数就当没说。 */
export function 取走选定日(): number | null {
  const 值 = 取出(键.日);
  if (值 === null) return null;
  sessionStorage.removeItem(键.日);
  return /^[0-6]$/.test(值) ? Number(值) : null;
}
