/*
 * Runs the celebration for a finished day from start to end. Queued check-ins and meals are sent
 * first, then box status and meals are read together and turned into counts, and the screens
 * follow in turn: day, streak, box. The promise settles once the user has left the last step,
 * including an unwrapping or the move to the diet page.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 记下失败 } from '../../../../toolkit/contracts/log';
import { 读取任务完成 } from '../../../../toolkit/contracts/plan-document';
import { 最多等 } from '../../../../toolkit/contracts/waiting';
import { 当前网络不可用, 服务好着 } from '../../../../toolkit/request/network-state';
import { 读取今日庆祝盒况 } from '../../../collection/boxes/status';
import { 排着的行 } from '../../../shell/app/outbox-table';
import { 三餐, 收成标记集, 没吃的餐 } from '../../../shell/data/honest-marks';
import { 取用户业务日期 } from '../../../shell/session/business-day';
import { 播放音效 } from '../../../shell/sound/effects';
import { 每用户存储键 } from '../../../shell/storage-keys';
import { 读取记过的餐 } from '../../records/diet-check';
import { 创建盒子屏, type 盒况 } from './box-screen';
import { 今日庆祝三卡 } from './cards';
import { type 今天的数, 创建今天屏 } from './day-screen';
import { 打开庆祝层 } from './layer';
import { type 庆祝导航, type 庆祝请求, 记下今日庆祝, 还要庆祝 } from './request';
import { 计算连续打卡周格, type 连续打卡周格 } from './streak';
import { 创建火花屏 } from './streak-screen';

/** 火花到这时还没读到，就不给人看那一屏。 */
const 最多等毫秒 = 1500;

/** 吃了的才数进去；说了没吃的另外说。标记和盒子是刚刚一起问到的，页面手里的可能旧了。 */
function 数三餐(业务日期: string, { 情况, 盲盒 }: 盒况, 记过的: ReadonlySet<string | undefined> | null) {
  const 没吃 = 没吃的餐(收成标记集(盲盒.数据.marks), 业务日期, 记过的 ?? new Set()).length;
  if (记过的) return { 没吃, 吃了: 三餐.filter((餐) => 记过的.has(餐)).length };
  // Without the meal list, an openable box implies that the three meals are settled, so 1 skipped
  // means 2 eaten. In other states the number stays unknown.
  return { 没吃, 吃了: 情况 === '能拆了' ? 3 - 没吃 : null };
}

function 数今天(
  { 业务日期, 日序号, 读取协议 }: 庆祝请求,
  盒况: 盒况,
  记过的: Set<string | undefined> | null,
): 今天的数 {
  const { 协议, 元数据组 } = 读取协议();
  const 任务们 = 协议?.weeklyProtocol?.days[日序号] ?? [];
  const 做了的 = 任务们.filter(({ id }) => 协议 && 读取任务完成(协议, 日序号, id));
  const { 吃了, 没吃 } = 数三餐(业务日期, 盒况, 记过的);
  return {
    全部: 今日庆祝三卡(任务们, 元数据组, 吃了),
    做了的: 今日庆祝三卡(做了的, 元数据组, 吃了),
    没吃,
    各项做没做: 任务们.map((任务) => 做了的.includes(任务)),
  };
}

/** 今天、火花、盒子，一屏接一屏；盒子在最后，它的按钮通向别处。 */
function 走过各屏(导航: 庆祝导航, 请求: 庆祝请求, 盒况: 盒况, 数: 今天的数, 火花: Promise<连续打卡周格 | null>) {
  const { 宿主, 用户id, 业务日期, 重新渲染 } = 请求;
  return new Promise<void>((完成, 失败) => {
    const 收场 = new AbortController();
    const 结束 = () => {
      // Removes the visibility listener below.
      收场.abort();
      重新渲染();
      完成();
    };
    const 层 = 打开庆祝层(宿主, 结束);
    // No layer means its end callback will not come, so the promise is resolved here.
    if (!层) return 完成();
    // 没按完就放下了手机：第二天不再说“今天”。到了三点还看着的，不打断。
    const 过了一天就收 = () => 业务日期 !== 取用户业务日期() && 层.关闭();
    document.addEventListener('visibilitychange', 过了一天就收, { signal: 收场.signal });
    // The end callback is passed on to the unwrapping, so the celebration counts as over only
    // after it; a failed import rejects the promise.
    const 拆盒 = () =>
      import('../../../collection/boxes/chain')
        .then(({ 打开连续拆盒 }) => 打开连续拆盒(导航, 宿主, 用户id, 盒况.盲盒, 结束))
        .catch(失败);
    const 记饮食 = () => {
      导航.切换主栏('diet');
      结束();
    };
    let 按过继续 = false;
    const 到火花 = async () => {
      // A second tap during the wait would otherwise start another reveal.
      if (按过继续) return;
      按过继续 = true;
      // 火花屏 and 到盒子 are declared further down; this works because the function runs on a tap,
      // after they have been set.
      const 亮出火花 = await 最多等(火花屏, 最多等毫秒);
      // A missing or late streak goes straight to the box.
      (亮出火花 || 到盒子)();
    };
    // 三餐都没吃的一天，连续天数和盒子照样算，只是不拿来庆祝。
    if (数.没吃 === 三餐.length) return 层.垫上(创建今天屏(数, () => 层.关闭()))();
    层.垫上(创建今天屏(数, () => void 到火花()))();
    // The box is placed before the streak screen, so the streak lies above it and its button can
    // reveal the box.
    const 到盒子 = 层.垫上(
      创建盒子屏(盒况, { 关闭: () => 层.关闭(), 去拆盒: () => 层.关闭(拆盒), 去记饮食: () => 层.关闭(记饮食) }),
    );
    const 火花屏 = 火花.then((连续) => 连续 && 层.垫上(创建火花屏(连续, 到盒子)));
  });
}

/** 勾和饭还排在手机上，服务就不知道今天做完了。网络也许只是闪了一下：问一声再说。 */
async function 先送排着的({ 用户id, 重新渲染 }: 庆祝请求): Promise<void> {
  if (当前网络不可用()) await 最多等(服务好着(), 最多等毫秒);
  if (当前网络不可用()) return;
  const 今天的: string[] = [每用户存储键.打卡队列, 每用户存储键.饮食队列];
  const 要送的 = 排着的行(用户id).filter(({ 键 }) => 今天的.includes(键));
  // Waits for each send to settle; a failed one does not stop the celebration.
  await Promise.allSettled(要送的.map(({ 送出 }) => 送出(用户id, 重新渲染)));
}

export async function 播放今日庆祝(导航: 庆祝导航, 请求: 庆祝请求): Promise<void> {
  // Starts loading both pictures early, while the requests below are still running.
  for (const src of [素材地址('绒豆', '跳起'), 素材地址('礼盒', '登场')]) Object.assign(new Image(), { src });
  await 先送排着的(请求);
  // 一起问：勾上最后一项的人正等着。
  const 火花 = 计算连续打卡周格();
  const 读餐 = 读取记过的餐(请求.业务日期).catch(记下失败('读取三餐进度失败'));
  const [盒况, 记过的 = null] = await Promise.all([读取今日庆祝盒况(请求.用户id), 读餐]);
  // Asked again after the waits, as the situation may have changed meanwhile.
  if (!还要庆祝(请求)) return;
  // Without a box status there is no celebration; the check sound is played if the request asks
  // for it.
  if (!盒况) {
    if (请求.补打卡音) 播放音效('打卡勾选');
    return;
  }
  记下今日庆祝(请求);
  const 数 = 数今天(请求, 盒况, 记过的);
  // With 2 eaten and 1 skipped the meals add up to 3, so a box still missing meals is behind.
  const 没跟上 = 盒况.情况 === '还差三餐' && (数.全部.饮食 ?? 0) + 数.没吃 === 3;
  await 走过各屏(导航, 请求, { ...盒况, 没跟上 }, 数, 火花);
}
