/*
 * Lets the user pick or drop files, add an optional note and send both to the service. The file
 * list and the uploading flag are the shared state: every action changes one of them and then
 * refreshes the view, which derives the rows, labels and disabled controls from both. Picking and
 * dropping end in the same add method. An upload locks the controls, shows a success or failure
 * box and unlocks them again.
 */
import { css, 创建元素, 应用样式, type 样式, 组件基类 } from '../../toolkit/base';
import { 主要按钮, 文本按钮 } from '../../toolkit/buttons';
import { 示例上传契约 } from '../../toolkit/contracts/api/demo';
import { 格式化字节 } from '../../toolkit/form/file-rules';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 创建图标, type 图标名 } from '../../toolkit/icons';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

const 头部样式: 样式 = { display: 'flex', alignItems: 'center', gap: 'var(--间距-3)' };
const 次要: 样式 = { color: 'var(--次要文字颜色)' };

const 拖放区样式: 样式 = {
  display: 'grid',
  justifyItems: 'center',
  gap: 'var(--间距-1)',
  width: '100%',
  padding: 'var(--间距-5) var(--间距-4)',
  border: '2px dashed var(--边框颜色)',
  borderRadius: 'var(--圆角-大)',
  background: 'var(--次要背景颜色)',
  color: 'var(--文字颜色)',
  font: 'inherit',
  transition: 'border-color var(--动画-快), background-color var(--动画-快)',
};

/**
 * The base look is given as element styles, which a stylesheet rule can only override with
 * `!important`. `:enabled` keeps the highlight away during an upload.
 */
const 拖放区状态 = css`
  button.拖放:enabled {
    cursor: pointer;
  }
  button.拖放:disabled {
    opacity: 0.6;
    cursor: not-allowed;
  }
  button.拖放:enabled:is(:hover, [data-over]) {
    border-color: var(--主色调) !important;
    background: var(--悬浮背景颜色) !important;
  }
`;

const 文件行样式: 样式 = { display: 'flex', alignItems: 'center', gap: 'var(--间距-2)' };
const 文件名样式: 样式 = {
  maxWidth: '300px',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
};

/**
 * `pre-line` keeps the line breaks between the listed files, and `anywhere` lets long file names
 * wrap.
 */
const 结果样式: 样式 = {
  display: 'flex',
  gap: 'var(--间距-2)',
  padding: 'var(--间距-3) var(--间距-4)',
  borderRadius: 'var(--圆角-中)',
  whiteSpace: 'pre-line',
  overflowWrap: 'anywhere',
};
/**
 * `as const` keeps the two keys as literal types, from which 显示结果 takes its parameter type;
 * `satisfies` still checks the icon names.
 */
const 结果外观 = {
  成功: { 角色: 'status', 图标: 'check', 前景: 'var(--提示成功图标)', 背景: 'var(--提示成功底)' },
  失败: { 角色: 'alert', 图标: 'error', 前景: 'var(--提示出错图标)', 背景: 'var(--提示出错底)' },
} as const satisfies Record<string, { 角色: string; 图标: 图标名; 前景: string; 背景: string }>;

/** 选择或拖来几个文件，连同一句说明一起交给服务。 */
export class 上传演示 extends 组件基类 {
  /**
   * Holds no two files with the same name and size. A row refers to its file by position in this
   * array.
   */
  private 文件们: File[] = [];
  private 正在上传 = false;

  private readonly 选择器 = 创建元素('input', { type: 'file', multiple: true, hidden: true });
  private readonly 拖放区 = 创建元素('button', { className: '拖放', style: 拖放区样式 });
  /**
   * Field initialisers run from top to bottom, so this must stay below 拖放区.
   */
  private readonly 落点 = 创建元素('div', { children: this.拖放区 });
  private readonly 列表 = 创建元素('div', { style: { maxHeight: '220px', overflowY: 'auto' } });
  private readonly 清空按钮 = new 文本按钮({
    文本: 双语('清空已选', 'Clear'),
    尺寸: '紧凑',
    自动加载: false,
    点击处理函数: () => {
      this.文件们 = [];
      this.更新界面视图();
    },
  });
  /**
   * The method reads 列表 and 清空按钮, so both must be initialised above this line.
   */
  private readonly 已选区 = this.创建已选区();
  private readonly 说明框 = new 普通输入框({
    占位符: 双语('添加文件说明（可选）...', 'Say what these are (optional)…'),
    可访问名称: 双语('添加文件说明（可选）...', 'Say what these are (optional)…'),
  });
  private readonly 上传按钮 = new 主要按钮({
    自动加载: false,
    点击处理函数: () => this.执行上传操作(),
    宿主样式: { display: 'flex' },
    元素样式: { width: '100%' },
  });
  private readonly 结果区 = 创建元素('div', { hidden: true });

  static {
    组件基类.注册组件('tovk-file-upload-demo', 上传演示);
  }

  /**
   * Compares with the growing list, so duplicates within one batch are caught too. Name and size
   * decide, not content: a.txt with 3 bytes, again with 3 bytes and then with 9 bytes gives two
   * entries.
   */
  追加文件(新文件们: readonly File[]): void {
    for (const 文件 of 新文件们) {
      if (!this.文件们.some(({ name, size }) => name === 文件.name && size === 文件.size)) this.文件们.push(文件);
    }
    this.更新界面视图();
  }

  移除文件(序号: number): void {
    // Ignores positions without a file. Without this check, -1 would make `splice` remove the last
    // file.
    if (!this.文件们[序号]) return;
    this.文件们.splice(序号, 1);
    this.更新界面视图();
  }

  更新界面视图(): void {
    const { 正在上传 } = this;
    const 数量 = this.文件们.length;
    this.拖放区.disabled = 正在上传;
    this.已选区.hidden = 数量 === 0;
    this.清空按钮.设置禁用(正在上传 || 数量 === 0);
    // Rows are rebuilt each time because each remembers its position: once row 0 is removed, the
    // former row 1 must answer to 0.
    this.列表.replaceChildren(...this.文件们.map((文件, 序号) => this.创建文件行(文件, 序号)));
    this.上传按钮.设置禁用(正在上传 || 数量 === 0);
    const 可以上传 = 数量 === 0 ? 双语('请先选择文件', 'Choose files first') : this.写数量(数量);
    this.上传按钮.设置文本(正在上传 ? 双语('正在上传中...', 'Uploading…') : 可以上传);
  }

  async 执行上传操作(): Promise<void> {
    // The flag is set before the first await, so a second call during an upload returns here.
    if (this.正在上传 || this.文件们.length === 0) return;
    this.正在上传 = true;
    this.更新界面视图();
    this.结果区.hidden = true;
    try {
      // A note of spaces trims to an empty string and becomes undefined, so no description is
      // sent.
      const description = this.说明框.获得值().trim() || undefined;
      const { message, files } = await 调用(示例上传契约, { files: this.文件们, description });
      const 各行 = files.map(({ name, size }) => `• ${name} (${格式化字节(size)})`);
      this.显示结果('成功', `${双语('上传成功: ', 'Uploaded: ')}${message}`, 各行.join('\n'));
      // Reached only after success. A failed call jumps to the catch block, leaving files and note
      // in place for another try.
      this.文件们 = [];
      this.说明框.设置值('');
    } catch (错误) {
      const 原因 = 错误 instanceof Error ? 错误.message : String(错误);
      this.显示结果('失败', 双语('上传失败', 'Upload failed'), 原因);
    } finally {
      // Must come before the refresh, which would otherwise draw everything as still uploading.
      this.正在上传 = false;
      this.更新界面视图();
    }
  }

  protected override 当加载时(): void {
    this.构建界面结构();
    this.绑定事件处理器();
    this.更新界面视图();
  }

  private 构建界面结构(): void {
    this.拖放区.replaceChildren(
      创建图标('upload-cloud', 32),
      创建元素('strong', { children: 双语('点击或将文件拖拽到此处上传', 'Press here, or drop files') }),
      创建元素('span', { style: 次要, children: 双语('支持多文件组合上传', 'As many as you like') }),
    );
    const 图标 = 创建图标('upload-cloud', 28);
    应用样式(图标, { color: 'var(--主色调)' });
    this.shadow.append(
      创建元素('style', { textContent: 拖放区状态 }),
      创建元素('div', {
        style: { maxWidth: '640px' },
        children: 创建竖排(
          [
            创建元素('div', {
              style: 头部样式,
              children: [
                图标,
                创建元素('div', {
                  children: [
                    创建元素('strong', { children: 双语('文件上传测试', 'Upload files') }),
                    创建元素('div', {
                      style: 次要,
                      children: 双语('支持选择或拖拽多个文件进行上传', 'Choose several, or drop them'),
                    }),
                  ],
                }),
              ],
            }),
            this.选择器,
            this.落点,
            this.已选区,
            创建竖排([双语('文件描述（可选）', 'Description (optional)'), this.说明框], 'var(--间距-1)'),
            this.上传按钮,
            this.结果区,
          ],
          'var(--间距-4)',
        ),
      }),
    );
  }

  private 绑定事件处理器(): void {
    this.拖放区.onclick = () => this.选择器.click();
    this.选择器.onchange = () => {
      // Copied into an array first, because resetting the value on the next line empties the
      // input's file list.
      const 新文件们 = [...(this.选择器.files ?? [])];
      this.选择器.value = ''; // 再选同一个文件也要算一次
      this.追加文件(新文件们);
    };
    // 听的是外面一层：上传时按钮禁用，收不到拖放，浏览器就会离开页面去打开文件。
    const 悬在上面 = (是: boolean) => this.拖放区.toggleAttribute('data-over', 是);
    // Without `preventDefault` here the browser does not accept the element as a drop target, and
    // `ondrop` never fires.
    this.落点.ondragover = (事件) => {
      事件.preventDefault();
      悬在上面(true);
    };
    this.落点.ondragleave = () => 悬在上面(false);
    this.落点.ondrop = (事件) => {
      事件.preventDefault();
      悬在上面(false);
      // A drop during an upload is swallowed but adds nothing, so the array handed to the request
      // stays unchanged.
      if (!this.正在上传) this.追加文件([...(事件.dataTransfer?.files ?? [])]);
    };
  }

  private 写数量(数量: number): string {
    return 双语(`开始上传 (${数量} 个文件)`, `Upload ${数量} ${数量 === 1 ? 'file' : 'files'}`);
  }

  private 创建已选区(): HTMLElement {
    return 创建竖排(
      [
        创建元素('div', {
          style: { display: 'flex', justifyContent: 'space-between', alignItems: 'center' },
          children: [创建元素('strong', { children: 双语('待上传文件', 'To upload') }), this.清空按钮],
        }),
        this.列表,
      ],
      'var(--间距-1)',
    );
  }

  private 创建文件行({ name, size }: File, 序号: number): HTMLElement {
    const 标题 = 双语(`移除文件 ${name}`, `Remove ${name}`);
    return 创建元素('div', {
      style: 文件行样式,
      children: [
        创建图标('file'),
        创建元素('span', { style: 文件名样式, title: name, children: name }),
        创建元素('span', { style: { ...次要, flex: '1 0 auto' }, children: `(${格式化字节(size)})` }),
        new 文本按钮({
          图标: 创建图标('close', 16),
          标题,
          ariaLabel: 标题,
          尺寸: '紧凑',
          禁用: this.正在上传,
          自动加载: false,
          // The position is fixed when the row is built and stays right only because every list
          // change redraws the rows.
          点击处理函数: () => this.移除文件(序号),
        }),
      ],
    });
  }

  /**
   * The role decides how screen readers announce the box: `status` waits politely, `alert`
   * interrupts. The old box is replaced, so only the latest result is visible.
   */
  private 显示结果(种类: keyof typeof 结果外观, 标题: string, 内容: string): void {
    const { 角色, 图标, 前景, 背景 } = 结果外观[种类];
    const 图 = 创建图标(图标, 20);
    应用样式(图, { color: 前景 });
    this.结果区.hidden = false;
    this.结果区.replaceChildren(
      创建元素('div', {
        role: 角色,
        style: { ...结果样式, background: 背景 },
        children: [
          图,
          创建元素('div', { children: [创建元素('strong', { children: 标题 }), 创建元素('div', { children: 内容 })] }),
        ],
      }),
    );
  }
}
