/*
 * Shows notices, confirmations and text prompts as modal layers that answer through a promise. The
 * exported functions differ in what they hand to 打开对话框, above all how a confirmed result is
 * computed and which value stands for cancelling. Buttons, Enter in the field and close requests
 * from the overlay manager all meet in one finishing function.
 */
import { 创建元素 } from './base';
import { 密码输入框, 普通输入框 } from './form/inputs';
import { 创建确认卡片, 创建确认遮罩样式, 播放确认入场 } from './overlay/confirm-card';
import { 浮层管理器 } from './overlay/manager';
import { 选择语言文案 } from './texts/pair';

type 确认选项 = { 标题?: string; 取消文本?: string; 确定文本?: string; 危险?: boolean };
type 对话框<T> = {
  消息: string;
  提示?: string | undefined;
  选项?: 确认选项;
  输入框?: 普通输入框;
  /** 只有一个“确定”。 */
  只通知?: boolean;
  /**
   * A function, so that the field is read at the moment of confirming and not when the dialog
   * opens.
   */
  确定结果: () => T;
  取消结果: T;
};

const 读取文案 = () =>
  选择语言文案(
    () => ({ 确定: '确定', 取消: '取消', 输入: '请输入内容', 再想想: '再想想', 删除: '删除' }),
    () => ({ 确定: 'OK', 取消: 'Cancel', 输入: 'Enter a value', 再想想: 'Not now', 删除: 'Delete' }),
  );

/** 三种对话框共用的一层：第一次有结果就关闭，关好后才交出结果。 */
function 打开对话框<T>(参数: 对话框<T>): Promise<T> {
  const { 消息, 提示, 选项 = {}, 输入框, 只通知 = false, 确定结果, 取消结果 } = 参数;
  const { 危险 = false } = 选项;
  const 文案 = 读取文案();
  const { 面板, 取消按钮, 确定按钮 } = 创建确认卡片({
    消息,
    提示,
    标题: 选项.标题,
    输入元素: 输入框,
    危险,
    取消文本: 选项.取消文本 ?? (危险 ? 文案.再想想 : 文案.取消),
    确定文本: 选项.确定文本 ?? (危险 ? 文案.删除 : 文案.确定),
  });
  if (只通知) 取消按钮.remove();
  const 遮罩 = 创建元素('div', { style: 创建确认遮罩样式(), children: 面板 });

  return new Promise((完成, 失败) => {
    let 已结束 = false;
    const 结束 = (结果: T) => {
      // Another click or a close request during closing is ignored and can't change the result.
      if (已结束) return;
      已结束 = true;
      // 句柄 is declared further down, so nothing may finish the dialog before 打开 has returned. A
      // failed close rejects the promise.
      句柄.关闭().then(() => 完成(结果), 失败);
    };
    取消按钮.onclick = () => 结束(取消结果);
    确定按钮.onclick = () => 结束(确定结果());
    输入框?.监听发出事件('回车', () => 结束(确定结果()));
    播放确认入场(面板, 遮罩);
    const 句柄 = 浮层管理器.打开({
      根元素: 遮罩,
      内容元素: 面板,
      模态: true,
      外部关闭: 危险 ? '不关闭' : '仅遮罩',
      初始焦点: 输入框 ?? (只通知 ? 确定按钮 : 取消按钮),
      // Closing from outside the buttons counts as cancelling, hence false or null for the caller.
      请求关闭: () => 结束(取消结果),
    });
  });
}

export function 显示对话框(消息: string): Promise<void> {
  return 打开对话框<void>({ 消息, 只通知: true, 确定结果: () => undefined, 取消结果: undefined });
}

/** 只有按下确定才是 true。危险的确认不会因为点到遮罩而关闭。 */
export function 显示确认对话框(消息: string, 提示?: string, 选项: 确认选项 = {}): Promise<boolean> {
  return 打开对话框<boolean>({ 消息, 提示, 选项, 确定结果: () => true, 取消结果: false });
}

/** 确定或回车给出文字，可能是空的；取消给出 null。`密码` 时看不见打的字。 */
export function 显示输入对话框(
  消息: string,
  默认值 = '',
  提示?: string,
  { 密码 = false } = {},
): Promise<string | null> {
  const 控件 = 密码 ? 密码输入框 : 普通输入框;
  // The message doubles as the field's accessible name.
  const 输入框 = new 控件({ 值: 默认值, 占位符: 读取文案().输入, 可访问名称: 消息 });
  return 打开对话框<string | null>({ 消息, 提示, 输入框, 确定结果: () => 输入框.获得值(), 取消结果: null });
}
