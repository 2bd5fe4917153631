/*
 * Describes the in-memory data and the callbacks used while someone practises the diet pages, and
 * offers the first practice run.
 */
import type { 食物项 } from '../../toolkit/contracts/api/food';
import type { 练习饮食记录 } from '../shell/data/diet-records';
import { 邀请首次练习 } from '../shell/practice/first-practice';
import type { 相机教学钩子 } from './camera/options';

/** 练习时代替服务：记录和标记只在内存里，认出的食物是备好的。 */
export type 练习饮食数据 = 练习饮食记录 & {
  没吃标记: Set<string>;
  文字食物(): 食物项[];
  照片食物(): 食物项[];
};

/** 饮食页、餐次面板和相机在这些时刻告诉带练习的人。 */
export type 饮食教学钩子 = 相机教学钩子 & {
  激活(): void;
  停用(): void;
  注册首页(早餐入口: HTMLElement): void;
  /**
   * Takes a getter, so the target is looked up when needed and may be null.
   */
  注册没吃入口(取目标: () => HTMLElement | null): void;
  处理没吃长按(记下: () => void): boolean;
  餐次就绪(目标: HTMLElement): void;
  文字输入就绪(发送按钮: HTMLElement): void;
  核对(目标: HTMLElement, 确认目标: HTMLElement): void;
  保存成功(): void;
  注册保存结果(元素: HTMLElement): void;
  注册拍照入口(按钮: HTMLElement): void;
  注册关闭餐次面板(关闭: () => void): void;
  进入拍照(): void;
};

/**
 * The tutorial module is imported inside the callback, so its code loads only when that callback
 * runs.
 */
export function 邀请饮食练习(宿主: ShadowRoot, 用户id: string): void {
  邀请首次练习(宿主, 用户id, 'diet', async () => (await import('./tutorial/open')).打开饮食教学练习(宿主, 用户id));
}
