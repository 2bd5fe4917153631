export { 包含元素 as 包含 } from '../../../toolkit/overlay/focus';

/** 一张教学卡片说什么、指着谁、许人做什么。 */
export type 练习指引画面 = {
  目标: HTMLElement;
  标题: string;
  说明: string;
  /** 主按钮上的字；“指引”不给就没有按钮。 */
  行动?: string | undefined;
  形式: '指引' | '邀请' | '完成';
  /** 三个点里走完了几个。它和 `进度格` 都不给，就不画进度。 */
  步数?: number | undefined;
  进度格?: { 总数: number; 当前: number } | undefined;
  /** 不给就是允许。 */
  允许目标操作?: boolean | undefined;
  只允许长按?: boolean | undefined;
  兜底跳过毫秒?: number | undefined;
  /** 盖在目标上，跟着页面滚，而不是浮在它旁边。 */
  内嵌?: boolean | undefined;
  卡片位置?: '上' | '下' | undefined;
  卡片停靠靠顶?: boolean | undefined;
  停靠保留遮罩?: boolean | undefined;
  可退出?: boolean | undefined;
  白绒豆名字?: string | undefined;
  教学名称?: string | undefined;
};

export type 卡片操作 = '开始' | '继续' | '结束' | '暂停';

/**
 * Steps waiting for a long press or a choice pass this delay, so a person who cannot manage them
 * can skip.
 */
export const 兜底跳过毫秒 = 8000;

/**
 * A missing field counts as allowed, hence the comparison with false; an invitation keeps its
 * target locked whatever the field says.
 */
export const 目标可操作 = ({ 形式, 允许目标操作 }: 练习指引画面): boolean => 形式 !== '邀请' && 允许目标操作 !== false;

/**
 * A target already in view does not move, and instant avoids a smooth scroll during which its
 * position would keep changing.
 */
export const 滚到眼前 = (目标: HTMLElement): void => 目标.scrollIntoView({ block: 'nearest', behavior: 'instant' });

/**
 * Under display: none, its own or an ancestor's, an element has no client rects although it is
 * still connected.
 */
export const 有布局 = (元素: Element): boolean => 元素.getClientRects().length > 0;
