import { 组件基类 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';
import { 表单 } from '../../toolkit/form/form';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 关闭模态框 } from '../../toolkit/overlay/panel';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 表格组件 } from '../../toolkit/table';
import { 写成地址, 显示编辑面板, 校验地址 } from './edit-panel';
import { 保存说明书设置, type 说明书, type 说明书语言, 读取说明书设置 } from './settings-data';

const 语言名: Record<说明书语言, string> = { 'zh-CN': '中文', 'en-US': '英文' };

type 行 = 说明书 & { 语言: 说明书语言 };

/** 每种语言一份使用说明：叫什么，在哪里。 */
export class 说明书设置卡 extends 组件基类 {
  private readonly 表格: 表格组件<行> = new 表格组件<行>({
    可访问名称: '使用说明',
    行键: ({ 语言 }) => 语言,
    列最小宽度: '72px',
    列配置: [
      { 字段名: '语言', 显示名: '语言', 列最大宽度: '56px', 格式化: (语言) => 语言名[语言 as 说明书语言] },
      { 字段名: 'title', 显示名: '标题' },
      { 字段名: 'url', 显示名: '地址', 格式化: (地址) => String(地址 ?? '未配置') },
    ],
    加载数据: async ({ 信号 }) => {
      const 各语言 = await 读取说明书设置(信号);
      const 数据 = (Object.keys(语言名) as 说明书语言[]).map((语言) => ({ 语言, ...各语言[语言] }));
      return { 数据, 总数: 数据.length };
    },
    操作列表: [{ 名称: '编辑', 回调: (行) => this.编辑(行) }],
  });

  static {
    组件基类.注册组件('vorbel-app-manual-settings', 说明书设置卡);
  }

  protected override 当加载时(): void {
    this.shadow.append(new 卡片组件({ 标题: '使用说明', 描述: '每种语言各一份。', 内容: this.表格 }));
  }

  private 编辑({ 语言, title, url }: 行): void {
    const 内容 = new 表单<{ title: string; url: string }>({
      项列表: [
        { 键: 'title', 标签: '标题', 必填: true, 宽度: 2, 组件: new 普通输入框() },
        {
          键: 'url',
          标签: '地址',
          宽度: 2,
          校验器们: [校验地址],
          组件: new 普通输入框({ 类型: 'url', 占位符: 'https://' }),
        },
      ],
      初始数据: { title, url: url ?? '' },
    });
    const 保存 = async () => {
      const 成功 = await 内容.提交((填写) => 保存说明书设置(语言, { title: 填写.title, url: 写成地址(填写.url) }));
      if (!成功) return;
      await 关闭模态框();
      成功提示('已保存');
      await this.表格.刷新数据();
    };
    显示编辑面板(`${语言名[语言]}的使用说明`, 内容, { 文本: '保存', 点击: 保存 });
  }
}
