/*
 * Builds a four-step page on which a detail layer, a form sheet and a confirm dialog can be
 * stacked. Each advance enters a new state node in the page context, and that node receives 显示 as
 * its activation callback, so the click handler does not redraw the screen itself. The layers are
 * opened on the page's shadow root.
 */
import type { 建页面 } from '../../../web/app/shell/frame/page-element';
import { 创建流程页头, 创建流程页脚 } from '../../../web/app/shell/kit/flow-page';
import { 创建流程角色卡 } from '../../../web/app/shell/kit/mascot-card';
import { 显示应用确认框 } from '../../../web/app/shell/kit/sheets/confirm-dialog';
import { 打开表单底部弹层 } from '../../../web/app/shell/kit/sheets/form-sheet';
import { 显示短提示 } from '../../../web/app/shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../../web/app/shell/layers/interaction-layer';
import type { 页面上下文 } from '../../../web/app/shell/navigation/page-context';
import { 播放音效 } from '../../../web/app/shell/sound/effects';
import { 素材地址 } from '../../../web/toolkit/assets';
import { 创建元素 } from '../../../web/toolkit/base';
import { 块, 按钮, 试验页 } from './kit';

const 姿势们 = ['招手', '思考', '歪头', '比耶'] as const;

/** 四步的流程页；每一步上都能叠详情、表单和确认框。 */
export const 步骤页: 建页面 = (上下文) =>
  new 试验页((根) => {
    const 屏 = 块('屏');
    const 显示 = (步: number) => {
      const 下一步 = () => {
        // Nothing happens, the sound included, when the context reports that it is no longer
        // valid.
        if (!上下文.有效()) return;
        播放音效('下一步');
        上下文.状态节点('回访填写', 步 + 1, { 激活: 显示, 结束: () => undefined }).进入();
      };
      屏.replaceChildren(
        创建流程页头(`第 ${步} 步`, 步, () => 上下文.返回()),
        创建流程角色卡(素材地址('姿势', 姿势们[步 - 1] ?? '招手'), '返回键一次只退一步'),
        块(
          '正文 卡',
          按钮('看详情', () => 打开详情(根, 上下文)),
        ),
        创建流程页脚(
          步 < 4 ? 按钮('下一步', 下一步, '主') : 按钮('完成', () => 上下文.完成(), '主'),
          按钮('不做了', () => 上下文.退出(), '字'),
        ),
      );
    };
    // The page's base content is step 1; later steps belong to their own state nodes.
    上下文.恢复内容(() => 显示(1));
    显示(1);
    return 屏;
  });

function 打开详情(根: ShadowRoot, 上下文: 页面上下文): void {
  // The explicit type breaks a circular inference, since the close callback refers to 层 inside its
  // own initializer.
  const 层: HTMLElement = 块(
    '整屏',
    块(
      '屏',
      创建流程页头('详情', 0, () => 关闭交互层(层), true),
      块(
        '正文',
        按钮('改名字', () => 打开表单(根), '主'),
        按钮('去聊天', () => 上下文.打开('chat')),
        按钮('回首页', () => 上下文.切换主栏('home')),
      ),
    ),
  );
  打开交互层(根, 层, 层, 'detail');
}

function 打开表单(根: ShadowRoot): void {
  const 名字 = 创建元素('input', { type: 'text', ariaLabel: '名字', value: '绒豆' });
  const 清空 = async () => {
    if (await 显示应用确认框(根, '清空名字？', '空着的名字存不了。', '清空', undefined, true)) 名字.value = '';
  };
  const 提交 = async () => {
    // In an async function this becomes a rejected promise, and neither the request nor the
    // success message follows.
    if (!名字.value) throw new Error('名字不能空着');
    // 真的走一趟服务：给这个路径加上延迟，就看得到忙碌时关不掉。
    await fetch('/api/project/is-login', { method: 'POST' });
    显示短提示(`存好了：${名字.value}`);
  };
  const 主体 = 创建元素('div', { children: [名字, 按钮('清空…', 清空, '字')] });
  打开表单底部弹层(根, '改名字', '保存的时候关不掉。', 主体, 提交);
}
