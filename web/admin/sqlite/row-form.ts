/*
 * Edits or creates a table row in a panel with one input per column. Once the form has
 * initialised, its displayed texts are recorded; 读取改动 compares against that record and returns
 * just the altered columns, converted back to column values. 读取新行 instead leaves out empty fields
 * and names a column that must be filled. The caller's confirm callback receives the form and can
 * read it either way.
 */
import { 动态表单 } from '../../toolkit/form/form';
import { 普通输入框, 自动伸缩文本框 } from '../../toolkit/form/inputs';
import { 关闭模态框 } from '../../toolkit/overlay/panel';
import { 警告提示 } from '../../toolkit/overlay/toast';
import { 显示编辑面板 } from '../hub/edit-panel';
import type { 列值, 列记录, 数据行 } from './database';
import { 可以不填 } from './statements';

type 填写 = Record<string, string>;

export function 获得输入框类型(声明类型: string): 'number' | 'text' {
  return /int|float|double|decimal/i.test(声明类型) ? 'number' : 'text';
}

/** 原来是数字的，改过之后还是数字；清空的数字是空值，不是空文字。 */
function 写回列值(文字: string, 原值: 列值 | undefined, 声明类型: string): 列值 {
  if (文字 === '' && (typeof 原值 === 'number' || 获得输入框类型(声明类型) === 'number')) return null;
  // 文本框把换行都读成 LF；原来用 CRLF 的照旧。
  if (typeof 原值 === 'string' && 原值.includes('\r\n')) return 文字.replace(/\r?\n/g, '\r\n');
  // A number is restored only if it reads back exactly: '42' becomes 42, but '007' and digits
  // beyond number precision stay text.
  return typeof 原值 === 'number' && String(Number(文字)) === 文字 ? Number(文字) : 文字;
}

/** 字节只是写成文字给人看的；照着改了存回去，就成了真的文字。 */
const 是字节 = (值: string, 声明类型: string): boolean => /^$|blob/i.test(声明类型) && /^X'[\dA-F]*'$/.test(值);

/** 一行的每一列各有一个输入框。 */
export class 行表单 {
  private readonly 列列表: readonly 列记录[];
  private readonly 原来的行: 数据行;
  private readonly 表单: 动态表单<填写>;
  private readonly 输入框们 = new Map<string, 普通输入框>();
  /** 输入框会改写放不下的内容，例如换行：和刚显示时相比，才知道哪里是人改的。 */
  private 刚显示时: 填写 = {};

  /**
   * The default row has no prototype, so a column named constructor reads as undefined and not as
   * an inherited function.
   */
  constructor(列列表: readonly 列记录[], 原来的行: 数据行 = Object.create(null)) {
    this.列列表 = 列列表;
    this.原来的行 = 原来的行;
    this.表单 = new 动态表单({
      // 列可能有几十个：每项下面留给错误的那一行已经够当间隔。
      元素样式: { gap: '0' },
      项列表: 列列表.map(({ name, type }) => {
        const 原值 = 原来的行[name];
        const 值 = String(原值 ?? '');
        // An absent column invites input, a stored null shows NULL, and a stored value, even '',
        // gets no hint.
        const 占位符 = 原值 === undefined ? `请输入 ${name}` : 原值 === null ? 'NULL' : '';
        const 组件 = /[\r\n]/.test(值)
          ? new 自动伸缩文本框({ 值 })
          : new 普通输入框({ 值, 类型: 获得输入框类型(type), 占位符, 自动完成: 'off', 禁用: 是字节(值, type) });
        if (组件 instanceof 普通输入框) this.输入框们.set(name, 组件);
        return { 键: name, 标签: name, 宽度: 2, 组件 };
      }),
    });
  }

  打开(标题: string, 确定文本: string, 确定: (表单: 行表单) => Promise<void>): void {
    const 点击 = async () => {
      // 写错的数字读出来是空的，存下去就把原来的值清掉了。
      const [写错的列] = [...this.输入框们].find(([, 输入框]) => 输入框.是否读不出()) ?? [];
      if (写错的列 === undefined) await 确定(this);
      else 警告提示(`${写错的列} 不是数字`);
    };
    显示编辑面板(标题, this.表单, { 文本: 确定文本, 点击 });
    // Recorded after initialisation, once the inputs hold their own version of the values; 读取改动
    // relies on this to leave untouched columns out.
    void this.表单.等待初始化().then(() => {
      this.刚显示时 = this.表单.获得数据();
    });
  }

  /** 等回答时人可能已经关掉它，又打开了另一个。 */
  async 关闭(): Promise<void> {
    if (this.表单.isConnected) await 关闭模态框();
  }

  /** 没有填的留给数据库；不能不填的，说出是哪一列。 */
  读取新行(): { 数据: 数据行; 缺少的列?: string } {
    const 填写 = this.表单.获得数据();
    // The first such column is reported, and the filled-in data is returned either way.
    const 缺少的 = this.列列表.find((列) => 填写[列.name] === '' && !可以不填(列));
    const 数据 = Object.fromEntries(Object.entries(填写).filter(([, 文字]) => 文字 !== ''));
    return 缺少的 ? { 数据, 缺少的列: 缺少的.name } : { 数据 };
  }

  读取改动(): 数据行 {
    const 填写 = this.表单.获得数据();
    const 改过的 = this.列列表.filter(({ name }) => 填写[name] !== this.刚显示时[name]);
    return Object.fromEntries(
      改过的.map(({ name, type }) => [name, 写回列值(填写[name] ?? '', this.原来的行[name], type)]),
    );
  }
}
