/*
 * Offers a group of native radio inputs from which one text can be picked. The base class's group
 * builder receives two callbacks, one that makes an input and one that gives its caption. A
 * listener on the container stores the checked value in the config and then sends 变化. The config
 * also carries a value set before loading, which decides the input that starts out checked.
 */
import { 创建元素, 组件基类 } from '../base';
import { 选项组基类, type 选项组配置 } from './choice-group';
import type { 可缺 } from './control';

export type 单选框组配置 = 选项组配置 &
  可缺<{ 值: string; 方向: '横' | '竖'; 选项翻译: Readonly<Record<string, string>>; 标签: string }>;

let 组数量 = 0;

/** 几个文字里选一个。事件：`变化`、`失焦`。 */
export class 单选框组 extends 选项组基类<单选框组配置> {
  /** 同名的圆钮由浏览器保证只选中一个。 */
  private readonly 组名: string;

  static {
    组件基类.注册组件('tovk-form-radio-group', 单选框组);
  }

  constructor(配置: 单选框组配置 = {}) {
    super(配置);
    组数量 += 1;
    this.组名 = `radio-group-${组数量}`;
  }

  获得值(): string {
    // With no input checked, the stored value is returned, even when it matches no option: after
    // 设置值('x') without an option 'x', this gives 'x'.
    return this.输入们.find((输入) => 输入.checked)?.value ?? this.配置.值 ?? '';
  }

  设置值(值: string): void {
    this.配置.值 = 值;
    for (const 输入 of this.输入们) 输入.checked = 输入.value === 值;
  }

  protected override 当加载时(): void {
    const { 值, 方向, 选项翻译 = {}, 标签, 额外提示 } = this.配置;
    if (标签 || 额外提示) {
      this.shadow.append(
        创建元素('div', {
          style: { display: 'flex', gap: 'var(--间距-1)', marginBottom: 'var(--间距-1)', fontSize: 'var(--字号-正文)' },
          children: [标签, 额外提示 && this.创建提示图标(额外提示)],
        }),
      );
    }
    const 容器 = this.创建选项组(
      'radiogroup',
      方向 === '横'
        ? { flexWrap: 'wrap', columnGap: 'var(--间距-4)' }
        : { flexDirection: 'column', alignItems: 'flex-start' },
      (文本) => 创建元素('input', { type: 'radio', name: this.组名, checked: 文本 === 值 }),
      (文本) => 选项翻译[文本] ?? 文本,
    );
    容器.addEventListener('change', () => {
      const 新值 = this.输入们.find((输入) => 输入.checked)?.value ?? '';
      this.配置.值 = 新值;
      this.派发事件('变化', 新值);
    });
    this.shadow.append(容器);
  }
}
