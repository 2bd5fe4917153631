/*
 * Builds a trial page around one text field whose content decides whether leaving needs a
 * confirmation, with buttons that finish or cancel through the page context.
 */
import type { 建页面 } from '../../../web/app/shell/frame/page-element';
import { 创建流程页头 } from '../../../web/app/shell/kit/flow-page';
import { 显示应用确认框 } from '../../../web/app/shell/kit/sheets/confirm-dialog';
import { 创建元素 } from '../../../web/toolkit/base';
import { 块, 按钮, 试验页 } from './kit';

/** 写了字就不肯直接离开；也是流程的子任务。 */
export const 草稿页: 建页面 = (上下文) =>
  new 试验页((根) => {
    const 草稿 = 创建元素('input', { type: 'text', ariaLabel: '草稿', placeholder: '写点什么，再按返回' });
    // An empty field answers true at once; otherwise the result of the confirm dialog is the
    // answer.
    上下文.离开许可(() => !草稿.value || 显示应用确认框(根, '丢掉草稿？', '写下的字不会留着。', '丢掉', '留下'));
    return 块(
      '屏',
      创建流程页头('草稿', 0, () => 上下文.返回(), true),
      块(
        '正文',
        按钮('完成', () => 上下文.完成(), '主'),
        按钮('取消', () => 上下文.退出()),
        创建元素('p', {
          className: '卡',
          style: { minHeight: '50vh' },
          children: '键盘出来时，下面的输入框不会被盖住。',
        }),
        草稿,
      ),
    );
  });
