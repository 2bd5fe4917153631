/** 调用的人借给结果屏的表单；节点会搬进相机的影子根，自己的样式要带在 `元素` 里。 */
export type 确认界面 = {
  元素: HTMLElement;
  保存区域: HTMLElement;
  正在保存(): boolean;
  提示核对(): void;
  /** 真的存好了才运行它。 */
  设置保存完成处理(处理: () => void): void;
  归还(): void;
};

export type 相机教学钩子 = {
  允许教学动效(): boolean;
  操作前退场(): Promise<boolean>;
  指引(目标: HTMLElement, 标题?: string, 说明?: string): void;
  返回餐次(): void;
  收起(): void;
};

export type 照片来源 = 'camera' | 'album';
export type 产品的面 = '正面' | '背面';
export type 识别结局 = { 成功: boolean; 说明: string };

export type 食物相机配置 = {
  /** 不给就是拍一餐。 */
  用途?: '装备' | undefined;
  /**
   * Printed as month and day when it parses as a business date; any other string is shown
   * unchanged.
   */
  日期: string;
  餐次名称: string;
  /** 当作刚从相册选的。 */
  初始文件组?: readonly File[];
  /**
   * A non-null value puts a sample image where the live video would go, marks the album and manual
   * buttons hidden and leaves out the retake row.
   */
  教学?: 相机教学钩子 | null | undefined;
  识别命令(文件组: File[]): Promise<识别结局>;
  借用确认界面(): 确认界面;
  打点?: ((事件: { 类型: '拍照'; 来源: 照片来源 }) => void) | undefined;
  正面已拍?: ((文件: File) => Promise<unknown>) | undefined;
};
