/*
 * Takes a finished day from request to celebration: rule out stale requests, mark the day as
 * waiting, then hand a check and a play callback to the idle prompt. The returned promise settles
 * on whichever comes first: no longer needed, played, failed or timed out.
 */
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 等空闲再提示 } from '../../../shell/practice/idle';
import { 取用户业务日期 } from '../../../shell/session/business-day';
import { 播放音效 } from '../../../shell/sound/effects';
import { 今日庆祝已播, type 庆祝导航, type 庆祝请求, 记下等着庆祝, 还要庆祝 } from './request';

const 最多等毫秒 = 90_000;

/** 今天的最后一项有了交代。庆祝完了、不用庆祝了，或者等够了，就算完成；从不抛出。 */
export async function 安排今日庆祝(导航: 庆祝导航, 请求: 庆祝请求): Promise<void> {
  const { 宿主, 用户id, 业务日期 } = 请求;
  if (业务日期 !== 取用户业务日期()) return;
  // 庆祝过以后取消又勾上的，也该响一声。
  if (请求.补打卡音 && 今日庆祝已播(用户id, 业务日期) && 请求.仍需要()) 播放音效('打卡勾选');
  if (!还要庆祝(请求)) return;
  // Written before the wait, so the mark remains if the celebration never gets to play.
  记下等着庆祝(请求);
  let 计时: ReturnType<typeof setTimeout> | undefined;
  await new Promise<void>((完成) => {
    // Timing out only resolves the promise; it does not withdraw the prompt handed over below.
    计时 = setTimeout(完成, 最多等毫秒);
    const 还要 = () => {
      if (还要庆祝(请求)) return true;
      完成();
      return false;
    };
    const 播放 = () =>
      import('./play')
        .then(({ 播放今日庆祝 }) => 播放今日庆祝(导航, 请求))
        .catch((错误: unknown) => 获得网页日志().warn('今日庆祝展示失败', 错误))
        .finally(完成);
    等空闲再提示(`day-complete:${用户id}`, 宿主, 用户id, true, 还要, 播放);
  });
  clearTimeout(计时);
}
