import { 组件基类 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';
import { 表单 } from '../../toolkit/form/form';
import type { 校验器 } from '../../toolkit/form/form-item';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 开关组件 } from '../../toolkit/form/switch';
import { 关闭模态框 } from '../../toolkit/overlay/panel';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 表格组件 } from '../../toolkit/table';
import { 写成地址, 显示编辑面板, 校验地址 } from './edit-panel';
import { 保存更新设置, type 更新平台, type 更新渠道, 读取更新设置 } from './settings-data';

const 平台名: Record<更新平台, string> = { android: '安卓', ios: 'iOS', harmony: '鸿蒙', electron: '桌面' };

type 行 = 更新渠道 & { 平台: 更新平台 };
type 填写 = { version: string; downloadUrl: string; storeName: string; forceUpdate: boolean };

const 校验版本: 校验器 = async (值) =>
  /^(0|[1-9]\d*)(\.(0|[1-9]\d*)){2}$/.test(String(值)) ? null : '版本要写成 主.次.修订，例如 2.3.0';

/** 各平台的最新版本：应用启动时照它提醒更新。 */
export class 应用更新设置卡 extends 组件基类 {
  private readonly 表格: 表格组件<行> = new 表格组件<行>({
    可访问名称: '应用更新',
    行键: ({ 平台 }) => 平台,
    列最小宽度: '66px',
    列配置: [
      { 字段名: '平台', 显示名: '平台', 列最大宽度: '56px', 格式化: (平台) => 平台名[平台 as 更新平台] },
      {
        字段名: 'version',
        显示名: '最新版本',
        列最大宽度: '92px',
        渲染函数: (版本, { forceUpdate }) => `${版本}${forceUpdate ? ' 强制' : ''}`,
      },
      { 字段名: 'downloadUrl', 显示名: '下载地址', 格式化: (地址) => String(地址 ?? '未配置') },
    ],
    加载数据: async ({ 信号 }) => {
      const 各平台 = await 读取更新设置(信号);
      const 数据 = (Object.keys(平台名) as 更新平台[]).map((平台) => ({ 平台, ...各平台[平台] }));
      return { 数据, 总数: 数据.length };
    },
    操作列表: [{ 名称: '编辑', 回调: (行) => this.编辑(行) }],
  });

  static {
    组件基类.注册组件('vorbel-app-update-settings', 应用更新设置卡);
  }

  protected override 当加载时(): void {
    const 描述 = '版本比手机上的新，又有下载地址，应用就会提醒更新。';
    this.shadow.append(new 卡片组件({ 标题: '应用更新', 描述, 内容: this.表格 }));
  }

  private 编辑({ 平台, ...渠道 }: 行): void {
    const 有商店 = 渠道.storeName !== undefined;
    const 内容 = new 表单<填写>({
      项列表: [
        { 键: 'version', 标签: '最新版本', 必填: true, 校验器们: [校验版本], 组件: new 普通输入框() },
        ...(有商店 ? [{ 键: 'storeName', 标签: '商店名称', 必填: true, 组件: new 普通输入框() }] : []),
        {
          键: 'downloadUrl',
          标签: '下载地址',
          宽度: 2,
          校验器们: [校验地址],
          组件: new 普通输入框({ 类型: 'url', 占位符: 'https://' }),
        },
        { 键: 'forceUpdate', 宽度: 2, 组件: new 开关组件({ 标签: '强制更新：不更新就不能继续使用' }) },
      ],
      初始数据: { ...渠道, downloadUrl: 渠道.downloadUrl ?? '' },
    });
    const 保存 = async () => {
      const 成功 = await 内容.提交(({ downloadUrl, ...其余 }) =>
        保存更新设置(平台, { ...其余, downloadUrl: 写成地址(downloadUrl) }),
      );
      if (!成功) return;
      await 关闭模态框();
      成功提示('已保存');
      await this.表格.刷新数据();
    };
    显示编辑面板(`${平台名[平台]}的更新`, 内容, { 文本: '保存', 点击: 保存 });
  }
}
