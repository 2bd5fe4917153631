/**
 * Holds the shared record of opened layers and the contract with navigation. The list keeps order,
 * the map finds a record by its layer, and both must change together.
 */
export type 交互层形式 = 'sheet' | 'detail' | 'confirm' | 'fade';

/** 导航通过它显示、收起和结束一层。 */
export type 交互层钩子 = { 激活(): void; 暂停(): void; 结束(): void; 允许离开(): boolean };
/** `关闭` 答 false 表示导航不让这一层现在关。 */
export type 导航句柄 = { 返回(): void; 关闭(作为完成?: boolean): boolean };

export type 交互层记录 = {
  层: HTMLElement;
  对话框: HTMLDialogElement;
  内容: HTMLElement;
  形式: 交互层形式;
  请求关闭: () => void;
  允许关闭: () => boolean;
  正在关闭: boolean;
  关闭后: (() => void)[];
  /**
   * The dialog is closed for now, but the record stays in the list and map.
   */
  挂起: boolean;
  导航: 导航句柄 | null;
};

/** 按打开的先后排列；最上面的是最后一个仍然打开着的。 */
export const 交互层列表: 交互层记录[] = [];
export const 交互层表 = new Map<HTMLElement, 交互层记录>();

/** 导航和使用分析各自在这里接上；没有它们，交互层照样能用。 */
export const 交互层接口: {
  导航登记: ((层: HTMLElement, 钩子: 交互层钩子) => 导航句柄) | null;
  可见观察者: { 显示(层: HTMLElement): void; 隐藏(层: HTMLElement): void } | null;
} = { 导航登记: null, 可见观察者: null };

export function 获得最上层交互层(): 交互层记录 | undefined {
  // Suspended layers remain in the list with a closed dialog, so the last record is not
  // necessarily the top one.
  return 交互层列表.findLast(({ 对话框 }) => 对话框.isConnected && 对话框.open);
}
