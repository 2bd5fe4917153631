/*
 * Asks in a sheet how to go on when no skincare has been added, with wording that depends on
 * whether guidance is forced.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 打开说明书弹层 } from '../guide/blocks';

export function 显示无护肤品提示(容器: HTMLElement, 强引导: boolean): Promise<'add' | 'generate' | 'dismiss'> {
  return new Promise((答) => {
    // Buttons only store their value and close the sheet; the close callback gives the answer.
    // Closing it without a button therefore answers 'dismiss', and there is one place that
    // resolves the promise.
    let 回答: 'add' | 'generate' | 'dismiss' = 'dismiss';
    const 选 = (值: typeof 回答) => () => {
      回答 = 值;
      弹层.关闭();
    };
    const 说明 = 强引导
      ? 双语(
          '没加护肤品，计划会先按常见用法来写，之后加上会更准。',
          'Without skincare, your plan starts from common routines. Adding some later makes it more accurate.',
        )
      : 双语(
          '皮肤说明书按你手上的护肤品来排。现在一件都没有，护肤部分只能用通用做法顶着。',
          'Your skin guide is built around the skincare you have. With none yet, the skincare part can only use generic basics.',
        );
    const 按钮们 = [
      创建按钮(双语('去添加', 'Add products'), { 大小: '大', onclick: 选('add') }),
      创建按钮(
        强引导 ? 双语('手边没有，先继续', 'None on hand, continue') : 双语('先不加，直接生成', 'Skip, build anyway'),
        { 种类: '安静', onclick: 选('generate') },
      ),
    ];
    const 内容 = [创建元素('p', { className: 'flow-sheet-text', children: 说明 }), ...按钮们];
    const 弹层 = 打开说明书弹层(容器, 双语('还没有护肤品', 'No skincare yet'), 内容, () => 答(回答), 强引导);
  });
}
