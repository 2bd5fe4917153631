/*
 * Recognizes a long press by pointer, keyboard or context menu and calls 触发. 按下 draws a ring and
 * starts a timer; unless a release, movement or interruption cancels it, 长按到了 fires. 吞掉 then
 * decides from 已触发 and 吞下次点击 whether the click that follows may reach the element's own handlers.
 * 计时 being set also serves as the sign that a hold is still running.
 */
import { 应用样式 } from '../../../../toolkit/base';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 轻触反馈 } from '../../native/haptics';
import { 画长按环, 长按毫秒, type 长按环 } from './ring';

/** 松得比它早就是普通的一点；比它晚又没按满，是反悔了，什么也不做。 */
const 轻点毫秒 = 250;
const 允许移动 = 8;

export type 长按配置 = { 元素: HTMLElement; 反馈元素: HTMLElement; 触发: () => void };

const 是点的键 = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' ';

/** 用手指、鼠标、回车和空格按住，右键和键盘的菜单键，都算长按；跟着长按来的那一次点击会被吞掉。随元素一起消失。 */
export function 安装长按手势({ 元素, 反馈元素, 触发 }: 长按配置): void {
  let 计时: ReturnType<typeof setTimeout> | undefined;
  let 忘记计时: ReturnType<typeof setTimeout> | undefined;
  let 起点 = { x: 0, y: 0, 时刻: 0 };
  let 已触发 = false;
  let 吞下次点击 = false;
  let 环: 长按环 | null = null;

  const 停表 = () => {
    clearTimeout(计时);
    计时 = undefined;
  };
  /** 点击没有跟来时，别把下一次吞掉。 */
  const 稍后忘记 = (毫秒: number) => {
    clearTimeout(忘记计时);
    忘记计时 = setTimeout(() => {
      已触发 = false;
      吞下次点击 = false;
    }, 毫秒);
  };
  const 取消 = () => {
    停表();
    环?.画满前移除();
    环 = null;
    // 菜单盖上来以后，松手的事件未必还送到这里，离开的总会来。
    if (已触发) 稍后忘记(500);
  };
  const 长按到了 = () => {
    停表();
    环?.立即移除();
    环 = null;
    已触发 = true;
    if (!元素.isConnected) return;
    轻触反馈();
    // 触发时元素也许当场重画：松手的点击会落在顶替它的那个上。
    const 不再等 = new AbortController();
    const 选项 = { capture: true, signal: 不再等.signal };
    addEventListener('pointerdown', () => 不再等.abort(), 选项);
    addEventListener(
      'click',
      (事件) => {
        不再等.abort();
        吞掉(事件);
      },
      选项,
    );
    触发();
  };
  const 吞掉 = (事件: MouseEvent) => {
    const 要吞 = 已触发 || 吞下次点击;
    已触发 = false;
    // Both flags are cleared before the decision, so one press swallows at most one click here.
    吞下次点击 = false;
    // 键盘的点击不会是长按带来的。
    if (!要吞 || 事件.detail === 0) return;
    事件.preventDefault();
    事件.stopImmediatePropagation();
  };

  应用样式(元素, { userSelect: 'none', webkitUserSelect: 'none' });
  元素.style.setProperty('-webkit-touch-callout', 'none');

  if (!元素.title) 元素.setAttribute('aria-description', 双语('按住有更多选择', 'Hold for more options'));

  // Capturing puts this ahead of the element's ordinary click handlers, which 吞掉 can then cut off.
  元素.addEventListener('click', 吞掉, true);
  元素.addEventListener('contextmenu', (事件) => {
    事件.preventDefault();
    // The system may send its menu event after the timer has already fired for the same press;
    // that must not trigger twice.
    if (已触发) return;
    // 右键和菜单键没有“松手”。
    if (计时 === undefined) 稍后忘记(500);
    长按到了();
  });
  const 按下 = () => {
    停表();
    clearTimeout(忘记计时);
    已触发 = false;
    吞下次点击 = false;
    环?.立即移除();
    环 = 画长按环(反馈元素);
    计时 = setTimeout(长按到了, 长按毫秒);
  };
  元素.addEventListener('pointerdown', (事件) => {
    if (!事件.isPrimary || 事件.button !== 0) return;
    起点 = { x: 事件.clientX, y: 事件.clientY, 时刻: 事件.timeStamp };
    按下();
  });
  // 浏览器一按下回车就算点了，等不到看它按了多久：松开时再点。
  元素.addEventListener('keydown', (事件) => {
    if (!是点的键(事件)) return;
    事件.preventDefault();
    if (!事件.repeat) 按下();
  });
  元素.addEventListener('keyup', (事件) => {
    if (!是点的键(事件)) return;
    事件.preventDefault();
    // Read before 取消 clears it: a timer still set means the hold was not completed, so the click
    // is made by hand. Its detail is 0, so 吞掉 lets it pass.
    const 只是点 = 计时 !== undefined;
    取消();
    if (只是点) 元素.click();
  });
  元素.addEventListener('blur', 取消);
  元素.addEventListener('pointermove', (事件) => {
    // Measured straight from the starting point, not added up along the way: 8px still counts as
    // holding, 9px cancels.
    if (计时 !== undefined && Math.hypot(事件.clientX - 起点.x, 事件.clientY - 起点.y) > 允许移动) 取消();
  });
  元素.addEventListener('pointerup', (事件) => {
    // 手指按了多久，看事件自己的时刻：手机正忙时，事件会晚到。
    if (计时 !== undefined && 事件.timeStamp - 起点.时刻 > 轻点毫秒) {
      // A release after 300 ms is past 250 while the hold is still running, so its click is
      // swallowed although nothing fired. This check has to precede 取消, which clears 计时.
      吞下次点击 = true;
      稍后忘记(300);
    }
    取消();
  });
  元素.addEventListener('pointercancel', 取消);
  元素.addEventListener('pointerleave', 取消);
}
