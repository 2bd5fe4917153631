/*
 * Supplies the settings card with a row for each platform, describing its latest release. 读取各行
 * maps the service's answer to rows, and the base class draws and edits them. A missing download
 * address is null in the data and an empty string in the form, converted on the way in and out.
 */
import { 组件基类 } from '../../toolkit/base';
import type { 校验器 } from '../../toolkit/form/form';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 开关组件 } from '../../toolkit/form/switch';
import { 应用版本模式 } from '../../toolkit/request/app-info';
import { 状态徽标 } from '../../toolkit/status-badge';
import { 创建地址项, 设置卡, type 设置行 } from './settings-card';
import { 保存更新设置, type 更新平台, type 更新渠道, 读取更新设置 } from './settings-data';

const 平台名: Record<更新平台, string> = { android: '安卓', ios: 'iOS', harmony: '鸿蒙', electron: '桌面' };

type 填写 = Omit<更新渠道, 'downloadUrl'> & { downloadUrl: string };

/**
 * Returns null for a valid version and the message to show for any other.
 */
const 校验版本: 校验器 = async (值) =>
  应用版本模式.safeParse(值).success ? null : '版本要写成 主.次.修订，例如 2.3.0';

/** 各平台的最新版本：应用启动时照它提醒更新。 */
export class 应用更新设置卡 extends 设置卡<填写> {
  protected override readonly 标题 = '应用更新';
  protected override readonly 描述 = '版本比手机上的新，又有下载地址，应用就会提醒更新。';

  static {
    组件基类.注册组件('vorbel-app-update-settings', 应用更新设置卡);
  }

  protected override async 读取各行(信号: AbortSignal): Promise<设置行<填写>[]> {
    const 各平台 = await 读取更新设置(信号);
    return (Object.keys(平台名) as 更新平台[]).map((平台) => {
      const 渠道 = 各平台[平台];
      const { version, storeName, downloadUrl, forceUpdate } = 渠道;
      // The summary joins what there is: version "2.3.0" and store name "X" give "2.3.0 · X", and
      // without a store name just "2.3.0".
      return {
        名称: 平台名[平台],
        概要: [version || '还没有发布过', storeName].filter(Boolean).join(' · '),
        徽标: forceUpdate ? new 状态徽标({ 文本: '强制更新', 类型: '警告' }) : undefined,
        地址: downloadUrl,
        初始数据: { ...渠道, downloadUrl: downloadUrl ?? '' },
        // Undefined means the platform has no store name, so the field is left out; an empty
        // string still shows it, to be filled in.
        创建表单项们: () => [
          { 键: 'version', 标签: '最新版本', 必填: true, 校验器们: [校验版本], 组件: new 普通输入框() },
          ...(storeName === undefined
            ? []
            : [{ 键: 'storeName', 标签: '商店名称', 必填: true, 组件: new 普通输入框() }]),
          创建地址项('downloadUrl', '下载地址'),
          { 键: 'forceUpdate', 宽度: 2, 组件: new 开关组件({ 标签: '强制更新：不更新就不能继续使用' }) },
        ],
        // An address that is blank after trimming is saved as null, the value for "not
        // configured".
        保存: (填写) => 保存更新设置(平台, { ...填写, downloadUrl: 填写.downloadUrl.trim() || null }),
      };
    });
  }
}
