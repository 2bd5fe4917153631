import { 创建元素, type 样式 } from '../base';
import { 创建图标 } from '../icons';
import { type 吐司句柄, 显示吐司 } from '../overlay/toast';

type 监听器 = () => void;

const 恢复通知间隔 = 3000;
const 成功通知间隔 = 5000;

/** 由请求的结果决定，不看浏览器的联网标志：设备连着网，服务也可能够不着。 */
let 网络状态: '未知' | '在线' | '离线' = '未知';
let 强制离线 = false;
let 待通知恢复 = false;
let 上次恢复通知 = 0;
let 上次成功通知 = 0;
const 恢复监听器们 = new Set<监听器>();
const 成功监听器们 = new Set<监听器>();

const 图标外框 = {
  display: 'inline-grid',
  placeItems: 'center',
  width: '20px',
  height: '20px',
  color: 'var(--提示信息图标)',
} satisfies 样式;

let 离线提示文字: string | undefined;
let 离线提示条: 吐司句柄 | undefined;

export function 当前网络不可用(): boolean {
  return 强制离线 || 网络状态 === '离线';
}

export function 设置强制离线(离线: boolean): void {
  强制离线 = 离线;
  更新离线提示();
}

export function 记录网络请求成功(): void {
  网络状态 = '在线';
  更新离线提示();
  通知恢复();
  const 现在 = Date.now();
  if (现在 - 上次成功通知 < 成功通知间隔) return;
  上次成功通知 = 现在;
  通知(成功监听器们);
}

export function 记录网络请求失败(): void {
  网络状态 = '离线';
  待通知恢复 = true;
  更新离线提示();
}

export function 监听网络恢复(监听: 监听器): () => void {
  恢复监听器们.add(监听);
  return () => 恢复监听器们.delete(监听);
}

export function 监听请求成功(监听: 监听器): () => void {
  成功监听器们.add(监听);
  return () => 成功监听器们.delete(监听);
}

/** 断网期间在屏幕底部留一条提示；已经装过时保留原来的文字。 */
export function 安装离线提示(文字: string): () => void {
  if (离线提示文字 !== undefined) return () => undefined;
  离线提示文字 = 文字;
  window.addEventListener('online', 当浏览器联网);
  更新离线提示();
  return () => {
    window.removeEventListener('online', 当浏览器联网);
    离线提示文字 = undefined;
    关闭离线提示();
  };
}

/** 设备说连上了，先请各处重试；提示条等真有请求成功才收。 */
function 当浏览器联网(): void {
  const 原先不可用 = 当前网络不可用();
  if (网络状态 === '离线') 网络状态 = '未知';
  if (!原先不可用) return;
  待通知恢复 = true;
  通知恢复();
}

function 通知恢复(): void {
  if (!待通知恢复) return;
  待通知恢复 = false;
  const 现在 = Date.now();
  if (现在 - 上次恢复通知 < 恢复通知间隔) return;
  上次恢复通知 = 现在;
  通知(恢复监听器们);
}

/** 一个监听器出错，不该让成功的请求变成失败，也不该挡住别的监听器。 */
function 通知(监听器们: Set<监听器>): void {
  for (const 监听 of [...监听器们]) {
    try {
      监听();
    } catch (错误) {
      console.error('网络状态监听器出错', 错误);
    }
  }
}

function 更新离线提示(): void {
  if (离线提示文字 === undefined) return;
  if (!当前网络不可用()) return 关闭离线提示();
  离线提示条 ??= 显示吐司(离线提示文字, {
    类型: 'info',
    位置: 'bottom',
    持续时间: 0,
    图标: () => 创建元素('span', { style: 图标外框, children: 创建图标('wifi-off') }),
    可关闭: false,
    紧凑: true,
    底部留白: 76,
  });
}

function 关闭离线提示(): void {
  离线提示条?.关闭();
  离线提示条 = undefined;
}
