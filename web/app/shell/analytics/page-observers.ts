/*
 * Reports a changed tone or costume when the user leaves the page where it is set. Both observers
 * come from 比较进出, which compares the value on entry with the value on leaving.
 */
import type { 埋点页面 } from '../../../toolkit/contracts/analytics-events';
import { 当前对话语气 } from '../session/tone';
import type { 埋点跟踪器, 页面观察 } from './tracker';

/** 宠物那边载入了状态才知道穿着什么；null 是原味。 */
export const 造型来源: { 读取: () => string | null | undefined } = { 读取: () => undefined };

/** 进这一页时记下一个值，去别的页时变了才算；回桌面不算离开。读不到的一次不比。 */
function 比较进出<值>(页面: 埋点页面, 读取: () => 值 | undefined, 变了: (新的: 值) => void): 页面观察 {
  let 进来时: 值 | undefined;
  return {
    页面,
    进入(原因) {
      // Coming back to the foreground must not read again, or a change made before the trip would
      // be lost.
      if (原因 === '进入页面') 进来时 = 读取();
    },
    离开(去向) {
      if (去向 === 'background') return;
      const 现在 = 读取();
      // Only undefined means unreadable; null is a real value and is compared.
      if (进来时 !== undefined && 现在 !== undefined && 现在 !== 进来时) 变了(现在);
      进来时 = undefined;
    },
  };
}

export function 安装页面观察(跟踪器: 埋点跟踪器): void {
  跟踪器.注册页面观察(
    比较进出(
      'settings',
      () => 当前对话语气() === '毒舌',
      (enabled) => 跟踪器.记录('toxic_mode_change', { enabled }, 'settings'),
    ),
  );
  跟踪器.注册页面观察(
    比较进出(
      'wardrobe',
      () => 造型来源.读取(),
      (造型) => 跟踪器.记录('costume_change', { itemCount: 造型 === null ? 0 : 1 }, 'wardrobe'),
    ),
  );
}
