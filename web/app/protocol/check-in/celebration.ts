/*
 * Plays the check-in sound that was held back, provided the date is still today's business day and
 * 仍需要 agrees.
 */
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 播放音效 } from '../../shell/sound/effects';

export type 庆祝请求 = {
  业务日期: string;
  /** 没有庆祝时，补上刚才没响的打卡声。 */
  补打卡音: boolean;
  仍需要: () => boolean;
};

/** 今天的最后一项有了交代。庆祝的画面还没有，先只补上声音；做好后从这里打开。 */
export async function 安排今日庆祝({ 业务日期, 补打卡音, 仍需要 }: 庆祝请求): Promise<void> {
  if (业务日期 !== 取用户业务日期() || !仍需要()) return;
  if (补打卡音) 播放音效('打卡勾选');
}
