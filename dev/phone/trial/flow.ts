/*
 * Opens a layer and runs four steps in it, redrawing one screen element for each step and for each
 * subtask result.
 */
import { 创建流程页头, 创建流程页脚 } from '../../../web/app/shell/kit/flow-page';
import { 关闭交互层, 打开交互层 } from '../../../web/app/shell/layers/interaction-layer';
import { 打开子任务 } from '../../../web/app/shell/navigation/router';
import { 开始步骤流程 } from '../../../web/app/shell/navigation/step-flow';
import { 块, 按钮 } from './kit';

/** 像做计划那样的流程：在一层里一步步走，中途去别的页面做一件事再回来。 */
export function 开始试验流程(根: ShadowRoot): void {
  const 屏 = 块('屏');
  const 层 = 块('整屏', 屏);
  层.dataset.pauseDelayMs = '320';
  打开交互层(根, 层, 层, 'detail');
  const 显示 = (步: number, 结果 = '还没有去过') => {
    const 下一步 = () => {
      // The step travels as a string, and 恢复步骤 turns it back into a number.
      流程.前进(String(步 + 1));
      显示(步 + 1);
    };
    屏.replaceChildren(
      创建流程页头(`流程 ${步}`, 步, () => 流程.返回()),
      块(
        '正文',
        块('卡', `子任务：${结果}`),
        按钮('去做子任务', () => 打开子任务('gear', (结果) => 显示(步, 结果 ?? '退回来了'))),
      ),
      创建流程页脚(
        步 < 4 ? 按钮('下一步', 下一步, '主') : 按钮('完成', () => 流程.完成(), '主'),
        按钮('不做了', () => 流程.退出(), '字'),
      ),
    );
  };
  // 显示 and 流程 refer to each other, which works because 显示 touches 流程 only inside callbacks.
  const 流程 = 开始步骤流程({
    容器: 层,
    初始步骤: '1',
    恢复步骤: (步) => 显示(Number(步)),
    退出: () => 关闭交互层(层),
  });
  显示(1);
}
