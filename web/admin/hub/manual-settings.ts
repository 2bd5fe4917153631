/*
 * Supplies the settings card with a row for each language, holding the title and address of its
 * manual. The base class loads, draws and edits; this class turns the service's answer into rows
 * and a filled-in form back into an entry to save.
 */
import { 组件基类 } from '../../toolkit/base';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 创建地址项, 设置卡, type 设置行 } from './settings-card';
import { 保存说明书设置, type 说明书语言, 读取说明书设置 } from './settings-data';

/**
 * The key order is the order of the rows, and the Record type makes a missing language a compile
 * error.
 */
const 语言名: Record<说明书语言, string> = { 'zh-CN': '中文', 'en-US': '英文' };

type 填写 = { title: string; url: string };

/** 每种语言一份使用说明：叫什么，在哪里。 */
export class 说明书设置卡 extends 设置卡<填写> {
  protected override readonly 标题 = '使用说明';
  protected override readonly 描述 = '每种语言各一份。应用里还没有显示它的地方。';

  static {
    组件基类.注册组件('vorbel-app-manual-settings', 说明书设置卡);
  }

  protected override async 读取各行(信号: AbortSignal): Promise<设置行<填写>[]> {
    const 各语言 = await 读取说明书设置(信号);
    return (Object.keys(语言名) as 说明书语言[]).map((语言) => {
      const { title, url } = 各语言[语言];
      return {
        名称: 语言名[语言],
        概要: title,
        地址: url,
        初始数据: { title, url: url ?? '' },
        创建表单项们: () => [
          { 键: 'title', 标签: '标题', 必填: true, 宽度: 2, 组件: new 普通输入框() },
          创建地址项('url', '地址'),
        ],
        // The form can't hold null, so a missing address is edited as an empty string; one that is
        // blank after trimming is saved as null again.
        保存: (填写) => 保存说明书设置(语言, { title: 填写.title, url: 填写.url.trim() || null }),
      };
    });
  }
}
