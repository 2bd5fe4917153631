/*
 * Holds the page-wide generation flags and the change signal that screens share.
 */
import { 创建信号, 监听会话重置 } from '../../shell/session/signals';

/** 一个页面一份：各个画面从这里得知服务那边做到哪了。 */
export const 生成现场 = {
  /** 自己会把结果显示出来的画面有几个；有，就不另外弹提示。 */
  前台观看数: 0,
  暂不提示生成结果: false,
  流程运行中: false,
  交接中: false,
  /** 这次打开应用已经演过收尾：中途走开的人，下次打开再补。 */
  收尾演过: false,
};

export const [通知生成状态变化, 监听生成状态变化] = 创建信号();

/**
 * Counting lets overlapping viewers coexist, and finally lowers the count even when 做 throws.
 */
export async function 在前台看着<T>(做: () => Promise<T>): Promise<T> {
  生成现场.前台观看数 += 1;
  try {
    return await 做();
  } finally {
    生成现场.前台观看数 -= 1;
  }
}

export const 换了人错误 = (): Error => new DOMException('已经换了人', 'AbortError');

监听会话重置(() => {
  生成现场.暂不提示生成结果 = false;
  生成现场.收尾演过 = false;
});
