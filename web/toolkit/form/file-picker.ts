/*
 * Lets the user pick or drop files, checks each one, lists the accepted ones and hands them to a
 * configured upload command. Both ways in meet in one method that builds a new list; replacing the
 * list redraws the view and announces the change. The abort controller doubles as the uploading
 * flag: while it is set, the list is frozen and the picker is blocked. Each upload run remembers
 * its own controller, so a cancelled run that ends late can't disturb a newer one. View state is
 * recomputed in one place after every such change.
 */
import { 警告提示组件 } from '../alert';
import { 创建元素, 应用宿主样式, type 样式, 组件基类 } from '../base';
import { 主要按钮, 按钮基类, 文本按钮 } from '../buttons';
import { 是中止错误 } from '../contracts/abort';
import { 创建图标 } from '../icons';
import { 选择语言文案 } from '../texts/pair';
import type { 可缺 } from './control';
import { 创建文件行 } from './file-row';
import { type 文件限制, 校验文件 } from './file-rules';

/**
 * Cancelling only aborts the signal; the command has to listen to it if the transfer itself is to
 * stop.
 */
type 上传命令 = (文件列表: File[], 选项: { 信号: AbortSignal; 报告进度: (百分比: number) => void }) => Promise<unknown>;

export type 文件选择器配置 = 文件限制 &
  可缺<{
    允许多选: boolean;
    提示文本: string;
    上传命令: 上传命令;
    上传按钮文本: string;
    禁用: boolean;
    宿主样式: 样式;
  }>;

const 拖放区样式: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 'var(--间距-2)',
  width: '100%',
  minHeight: '132px',
  padding: 'var(--间距-4)',
  border: '2px dashed var(--边框颜色)',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--次要背景颜色)',
  color: 'var(--文字颜色)',
  font: 'inherit',
  transition: 'border-color var(--动画-快)',
};
const 隐藏样式: 样式 = {
  position: 'absolute',
  width: '1px',
  height: '1px',
  overflow: 'hidden',
  clipPath: 'inset(50%)',
};
const 轨道样式: 样式 = {
  height: '8px',
  overflow: 'hidden',
  borderRadius: '4px',
  background: 'var(--轨道颜色)',
};
const 进度样式: 样式 = {
  width: '0',
  height: '100%',
  borderRadius: 'inherit',
  background: 'var(--主色调)',
  transition: 'width var(--动画-快)',
};

const 文案 = () =>
  选择语言文案(
    () => ({
      选择: '选择或拖拽文件',
      选择器: '选择待上传文件',
      清空: '清空',
      取消: '取消上传',
      上传: '开始上传',
      完成: '文件上传完成',
      已取消: '文件上传已取消',
      失败: '文件上传失败：',
    }),
    () => ({
      选择: 'Choose or drop files',
      选择器: 'Choose files to upload',
      清空: 'Clear',
      取消: 'Cancel upload',
      上传: 'Upload',
      完成: 'Upload complete',
      已取消: 'Upload cancelled',
      失败: 'Upload failed: ',
    }),
  );

/**
 * 点击或拖放选择文件，检查后列出，由 `上传命令` 上传。
 * 事件：`变化`、`校验失败`、`上传开始`、`上传进度`、`上传完成`、`上传取消`、`上传失败`。
 */
export class 文件选择器 extends 组件基类 {
  private readonly 配置: 文件选择器配置;
  private 文件列表: File[] = [];
  /** 有它就是正在上传。 */
  private 上传控制器: AbortController | null = null;

  private readonly 系统选择器 = 创建元素('input', { type: 'file', tabIndex: -1, style: 隐藏样式 });
  private readonly 拖放区 = 创建元素('button', { style: 拖放区样式 });
  private readonly 列表 = 创建元素('div', {
    style: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 'var(--间距-2)' },
  });
  private readonly 填充 = 创建元素('div', { style: 进度样式 });
  /**
   * Initialisers run in order and this one reads the fill element, so it must stay below that
   * field.
   */
  private readonly 进度条 = this.创建进度();
  private readonly 消息区 = 创建元素('div');
  private readonly 外框 = 创建元素('div', {
    tabIndex: -1,
    style: { position: 'relative', display: 'flex', flexDirection: 'column', gap: 'var(--间距-3)' },
  });
  private readonly 清空按钮 = new 文本按钮({
    文本: 文案().清空,
    自动加载: false,
    点击处理函数: () => this.清空(),
  });
  private readonly 取消按钮 = new 文本按钮({
    文本: 文案().取消,
    自动加载: false,
    点击处理函数: () => this.取消上传(),
  });
  private readonly 上传按钮: 主要按钮 | undefined;

  static {
    组件基类.注册组件('tovk-file-picker', 文件选择器);
  }

  constructor(配置: 文件选择器配置 = {}) {
    super();
    this.配置 = { ...配置 };
    if (配置.上传命令) {
      this.上传按钮 = new 主要按钮({
        文本: 配置.上传按钮文本 ?? 文案().上传,
        自动加载: false,
        // 不等它：按钮在处理函数结束前不接受点击，而取消后要能马上重来。
        点击处理函数: () => void this.安全执行(() => this.上传()),
      });
    }
  }

  获得文件列表(): File[] {
    // A copy, so callers can sort or empty the result without touching the picker's list.
    return [...this.文件列表];
  }

  清空(): void {
    if (!this.上传控制器) this.换文件列表([]);
  }

  移除文件(序号: number): void {
    // Ignored during an upload and for positions that hold no file, so neither case fires a change
    // event.
    if (this.上传控制器 || !this.文件列表[序号]) return;
    this.换文件列表(this.文件列表.filter((_, 位置) => 位置 !== 序号));
  }

  设置禁用(禁用: boolean): void {
    this.配置.禁用 = 禁用;
    this.更新视图();
  }

  async 上传(): Promise<void> {
    const { 上传命令 } = this.配置;
    // The controller check keeps two runs from overlapping; after a cancel it is already null, so
    // a retry passes.
    if (!上传命令 || this.配置.禁用 || this.文件列表.length === 0 || this.上传控制器) return;
    // A snapshot for the events of this run. The command gets another copy below, so reordering or
    // emptying its array doesn't alter what the events report.
    const 文件列表 = this.获得文件列表();
    const 控制器 = new AbortController();
    const 信号 = 控制器.signal;
    const 报告进度 = (百分比: number) => {
      // A cancelled command may go on reporting; its numbers must not move the bar of a later
      // upload.
      if (!信号.aborted) this.更新进度(百分比);
    };
    // Set before the view is refreshed, because the refresh reads it to disable the inputs and
    // enable the cancel button.
    this.上传控制器 = 控制器;
    this.更新视图();
    this.更新进度(0);
    this.派发事件('上传开始', { 文件列表 });
    try {
      await 上传命令([...文件列表], { 信号, 报告进度 });
      // The command may resolve although it was cancelled; such a run must not be shown as
      // complete.
      if (信号.aborted) return;
      this.更新进度(100);
      this.显示提示(文案().完成, '成功');
      this.派发事件('上传完成', { 文件列表 });
    } catch (错误) {
      // A rejection after cancelling counts as cancelled whatever the error is, and so does one
      // recognised as an abort error.
      if (信号.aborted || 是中止错误(错误, 信号)) {
        // 取消后又开始了新的上传，旧的就不再说话。
        if (!this.上传控制器 || this.上传控制器 === 控制器) this.显示提示(文案().已取消, '信息');
        this.派发事件('上传取消', { 文件列表 });
        return;
      }
      this.显示提示(`${文案().失败}${错误 instanceof Error ? 错误.message : String(错误)}`, '错误');
      this.派发事件('上传失败', { 错误 });
    } finally {
      // Only the run that still owns the controller clears it; otherwise an old run ending late
      // would unlock the picker in the middle of a new upload.
      if (this.上传控制器 === 控制器) this.上传控制器 = null;
      this.更新视图();
    }
  }

  取消上传(): void {
    this.上传控制器?.abort();
    // Released right away instead of waiting for the command to settle, which is what makes an
    // immediate retry possible.
    this.上传控制器 = null;
    this.更新视图();
  }

  更新进度(百分比: number): void {
    // Keeps the value within 0 to 100: 140 becomes 100 and -5 becomes 0. The bar, aria-valuenow
    // and the event all use this result.
    const 值 = Math.max(0, Math.min(100, 百分比));
    this.进度条.hidden = false;
    this.进度条.setAttribute('aria-valuenow', String(值));
    this.填充.style.width = `${值}%`;
    this.派发事件('上传进度', { 百分比: 值 });
  }

  显示校验失败(消息: string): void {
    this.显示提示(消息, '错误');
    this.派发事件('校验失败', { 消息 });
  }

  显示消息(元素: HTMLElement): void {
    this.消息区.replaceChildren(元素);
  }

  protected override 当加载时(): void {
    const { 允许多选 = false, 接受类型 = '', 提示文本, 宿主样式 } = this.配置;
    应用宿主样式(this.style, 宿主样式);
    const { 选择, 选择器 } = 文案();
    Object.assign(this.系统选择器, { multiple: 允许多选, accept: 接受类型, ariaLabel: 选择器 });
    this.系统选择器.onchange = () => {
      // Copied into an array first, because resetting the input's value on the next line empties
      // its file list.
      const 文件们 = [...(this.系统选择器.files ?? [])];
      this.系统选择器.value = ''; // 再选同一个文件也要算一次
      this.追加文件(文件们);
    };
    const 图标 = 创建图标('upload-cloud', 32);
    图标.style.color = 'var(--主色调)';
    this.拖放区.replaceChildren(
      图标,
      创建元素('strong', { children: 选择 }),
      创建元素('span', { hidden: !提示文本, style: { color: 'var(--次要文字颜色)' }, children: 提示文本 }),
    );
    this.拖放区.onclick = () => this.系统选择器.click();
    const 落点 = 创建元素('div', { children: this.拖放区 });
    this.绑定拖拽事件(落点);
    this.外框.replaceChildren(this.系统选择器, 落点, this.列表, this.进度条, this.创建操作区(), this.消息区);
    this.shadow.append(this.外框);
    this.更新视图();
    // Removing the component aborts a running upload, so it doesn't carry on without a view.
    this.注册清理(() => this.取消上传());
  }

  private 已阻止(): boolean {
    return Boolean(this.配置.禁用) || this.上传控制器 !== null;
  }

  private 创建操作区(): HTMLElement {
    return 创建元素('div', {
      style: { display: 'flex', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 'var(--间距-2)' },
      children: [this.清空按钮, this.取消按钮, this.上传按钮],
    });
  }

  private 创建进度(): HTMLElement {
    return 创建元素('div', {
      role: 'progressbar',
      'aria-valuemin': 0,
      'aria-valuemax': 100,
      hidden: true,
      style: 轨道样式,
      children: this.填充,
    });
  }

  /** 听的是外面一层：禁用的按钮收不到拖放，浏览器就会离开页面去打开文件。 */
  private 绑定拖拽事件(落点: HTMLElement): void {
    const 显示边框 = (颜色: string) => {
      this.拖放区.style.borderColor = 颜色;
    };
    落点.addEventListener('dragover', (事件) => {
      // Without this the browser wouldn't treat the area as a drop target. It runs even while
      // blocked, so that the drop event still arrives and can be stopped.
      事件.preventDefault();
      if (!this.已阻止()) 显示边框('var(--主色调)');
    });
    落点.addEventListener('dragleave', () => 显示边框('var(--边框颜色)'));
    落点.addEventListener('drop', (事件) => {
      事件.preventDefault();
      显示边框('var(--边框颜色)');
      if (!this.已阻止()) this.追加文件([...(事件.dataTransfer?.files ?? [])]);
    });
  }

  /** 只选一个时，新的选择总是替换旧的，取第一个合格的文件。 */
  private 追加文件(文件们: readonly File[]): void {
    const { 允许多选 = false } = this.配置;
    // With single selection the count starts from zero, so the file being replaced doesn't use up
    // the limit.
    const 新列表 = 允许多选 ? this.获得文件列表() : [];
    for (const 文件 of 文件们) {
      // Gets the length of the list being built, so files accepted earlier in the same batch count
      // towards the maximum.
      const 拒绝原因 = 校验文件(文件, 新列表.length, this.配置);
      if (拒绝原因 !== null) {
        this.显示校验失败(拒绝原因);
        continue;
      }
      // The same name and size counts as the same file and is skipped without a message; a changed
      // file of equal size under that name is skipped too.
      if (!新列表.some(({ name, size }) => name === 文件.name && size === 文件.size)) 新列表.push(文件);
      // Reached only after a file has passed, so rejected ones before it are reported and passed
      // over: a.txt, b.png, c.png with '.png' gives b.png.
      if (!允许多选) break;
    }
    this.换文件列表(新列表);
  }

  private 换文件列表(列表: File[]): void {
    this.文件列表 = 列表;
    this.更新视图();
    this.派发事件('变化', { 文件列表: this.获得文件列表() });
  }

  private 更新视图(): void {
    const 已阻止 = this.已阻止();
    const 空 = this.文件列表.length === 0;
    // Read before anything changes, since disabling or replacing the focused element below can
    // make the browser drop focus.
    const 原焦点 = this.shadow.activeElement;
    this.系统选择器.disabled = 已阻止;
    this.拖放区.disabled = 已阻止;
    this.拖放区.style.cursor = 已阻止 ? 'not-allowed' : 'pointer';
    this.拖放区.style.opacity = 已阻止 ? '0.6' : '1';
    this.清空按钮.设置禁用(已阻止 || 空);
    this.取消按钮.设置禁用(!this.上传控制器);
    this.上传按钮?.设置禁用(已阻止 || 空);
    // Rows are rebuilt on each refresh, so the position captured by a remove handler matches the
    // current list.
    this.列表.replaceChildren(
      ...this.文件列表.map((文件, 序号) => 创建文件行(文件, this.上传控制器 !== null, () => this.移除文件(序号))),
    );
    // 手上的按钮不见了或禁用了，焦点留在这里，下一个 Tab 从头走起。
    if (原焦点 && (!原焦点.isConnected || 是禁用按钮(原焦点))) this.外框.focus({ preventScroll: true });
  }

  private 显示提示(内容: string, 类型: '成功' | '信息' | '错误'): void {
    this.显示消息(new 警告提示组件({ 内容, 类型 }));
  }
}

function 是禁用按钮(元素: Element): boolean {
  // The toolkit's buttons are custom elements whose disabled state is asked for through their own
  // method; native elements are tested with :disabled.
  return 元素 instanceof 按钮基类 ? 元素.获得禁用() : 元素.matches(':disabled');
}
