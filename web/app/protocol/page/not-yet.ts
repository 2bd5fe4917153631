/*
 * Gives two unfinished features a callable entry: one answers a tap with a toast, the other writes
 * a debug line, and both ignore their arguments.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 信息提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';

// 这一页通向的、还没有做好的地方，每处一个函数；做好了就在这里接上。人点了的说一声，页面自己要的只记日志。

/** 关上以后要重读盒子的状态。 */
export function 打开连续拆盒(_关闭后: () => void): void {
  信息提示(双语('盒子先替你留着，很快就能拆', 'Your box is safe. You can open it soon.'));
}

/** 不记“看过”：练习做好以后，每个人都还会被邀请一次。 */
export function 邀请护肤计划教学(_宿主: ShadowRoot, _用户id: string): void {
  void 获得网页日志().debug('护肤计划的练习还没有');
}
