import * as z from 'zod';
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';
import { 示例接口表 } from './requests';

const 代码样式: 样式 = {
  maxHeight: '320px',
  margin: '0',
  padding: 'var(--间距-3) var(--间距-4)',
  overflow: 'auto',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--次要背景颜色)',
  fontFamily: 'ui-monospace, monospace',
  fontSize: '13px',
  lineHeight: 'var(--行高-正文)',
  userSelect: 'text',
};

type 模式 = z.core.JSONSchema.BaseSchema;

/** 把校验数据的那份模式写成 TypeScript 类型。 */
export function 写成类型({ type, enum: 选项, properties = {}, required = [], items }: 模式): string {
  if (选项) return 选项.map((值) => JSON.stringify(值)).join(' | ');
  if (type === 'array') {
    const 成员 = items as 模式;
    return 成员.enum ? `(${写成类型(成员)})[]` : `${写成类型(成员)}[]`;
  }
  if (type !== 'object') return type === 'integer' ? 'number' : String(type);
  const 成员们 = Object.entries(properties).map(
    ([名, 值]) => `${名}${required.includes(名) ? '' : '?'}: ${写成类型(值 as 模式)}`,
  );
  return 成员们.length === 0 ? '{}' : `{ ${成员们.join('; ')} }`;
}

export function 导出接口类型(): string {
  const 写 = (模式: z.ZodType) => 写成类型(z.toJSONSchema(模式, { io: 'input' }) as 模式);
  const 各条 = Object.values(示例接口表).map(
    ({ 路径, 请求, 回答 }) => `  '${路径}': {\n    request: ${写(请求)};\n    answer: ${写(回答)};\n  };`,
  );
  return `export type DemoInterfaces = {\n${各条.join('\n')}\n};`;
}

/** 接口的类型由页面实际用来校验的模式写出，不会与它们不同。 */
export class 接口类型演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-interface-types-demo', 接口类型演示);
  }

  protected override 当加载时(): void {
    const 类型们 = 导出接口类型();
    this.shadow.append(
      创建竖排([
        创建元素('pre', { tabIndex: 0, style: 代码样式, children: 类型们 }),
        创建元素('div', {
          children: new 普通按钮({
            文本: 双语('复制类型', 'Copy the types'),
            点击处理函数: async () => {
              await navigator.clipboard.writeText(类型们);
              成功提示(双语('已复制到剪贴板', 'Copied'));
            },
          }),
        }),
      ]),
    );
  }
}
