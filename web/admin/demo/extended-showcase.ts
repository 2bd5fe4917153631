/*
 * Stacks the remaining component demos as cards in one column. Each card pairs a bilingual title
 * and description with an element, built either by a gallery function or, for the full form, by
 * its own class. The element only arranges them; behaviour such as validation, uploads or drawers
 * belongs to the parts it places.
 */
import { 组件基类 } from '../../toolkit/base';
import { 卡片组件 } from '../../toolkit/card';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建应用套件一览 } from './app-kit-gallery';
import { 创建图标一览, 创建按钮一览 } from './button-gallery';
import { 完整表单演示 } from './full-form-demo';
import { 创建竖排 } from './layout';
import { 创建更多浮层 } from './more-overlays';
import { 创建容器一览, 创建文件选择 } from './widget-gallery';

/** 其余组件各有一处可以试。 */
export class 扩展组件展示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-extended-showcase', 扩展组件展示);
  }

  protected override 当加载时(): void {
    // The contents are live elements and a DOM node can sit in only one place, so they are created
    // here on every load and not shared at module level. The order of the rows is the order on the
    // page.
    const 各卡: [标题: string, 描述: string, 内容: HTMLElement][] = [
      [
        双语('十三种控件', 'All thirteen controls'),
        双语(
          '一张真的表单：互相依赖的校验、查询中的选项、慢的提交。派发的事件都当场记下。',
          'A real form: rules that depend on each other, options that load, a slow submit. Its events are listed as they happen.',
        ),
        new 完整表单演示(),
      ],
      [双语('按钮一览', 'Every button'), 双语('七种按钮，三种尺寸。', 'Seven kinds, three sizes.'), 创建按钮一览()],
      [
        双语('应用的套件', 'The app’s kit'),
        双语('手机上每一页都用它们搭成。', 'What every page of the phone app is built from.'),
        创建应用套件一览(),
      ],
      [双语('图标', 'Icons'), 双语('按一下复制名字。', 'Press one to copy its name.'), 创建图标一览()],
      [
        双语('内容与状态', 'Content and states'),
        双语('手风琴、提醒、结果、空状态和标签页。', 'Accordion, notices, results, empty states and tabs.'),
        创建容器一览(),
      ],
      [
        双语('文件选择器', 'File picker'),
        双语('只收图片，每个不超过 1 MB；上传可以中途取消。', 'Images up to 1 MB each; an upload can be cancelled.'),
        创建文件选择(),
      ],
      [
        双语('更多浮层', 'More layers'),
        双语(
          '抽屉、说明、危险的确认，和接口失败时用户看到的话。',
          'Drawers, hints, dangerous questions, and what people read when a request fails.',
        ),
        创建更多浮层(),
      ],
    ];
    this.shadow.append(
      创建竖排(
        各卡.map(([标题, 描述, 内容]) => new 卡片组件({ 标题, 描述, 内容 })),
        'var(--间距-5)',
      ),
    );
  }
}
