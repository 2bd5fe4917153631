/*
 * Shows an existing guide in its own layer, either to be signed or just to be read. Both ways go
 * through one wrapper that sets the flags, opens the layer and undoes everything in a finally
 * block. A request to regenerate is acted on after the wrapper has finished, because the new flow
 * needs the layer closed and the flags cleared.
 */
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取强制引导标记 } from '../../shell/data/first-run';
import { 就绪后执行, 有活动流程 } from '../../shell/navigation/router';
import { 开始步骤流程 } from '../../shell/navigation/step-flow';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建说明书视图, 解析说明书 } from '../guide/viewer';
import { 等待毫秒 } from '../preview/motion';
import { 读取采纳中报告id } from './adoption';
import { 显示说明书页, type 说明书页选项 } from './guide-step';
import { 交接到首页 } from './hand-off';
import { 打开生成流程层, type 生成流程层 } from './layer';
import { 开始生成流程 } from './run';
import { 生成现场 } from './state';

let 开着 = false;

/** 说明书的层同时只开一个。这也是一趟流程：底下的首页不能趁采纳完再演一遍收尾。 */
async function 在层里<T>(做: (层: 生成流程层) => Promise<T>): Promise<T> {
  开着 = true;
  生成现场.流程运行中 = true;
  const 层 = 打开生成流程层();
  try {
    return await 做(层);
  } finally {
    层.关闭();
    开着 = false;
    生成现场.流程运行中 = false;
  }
}

export async function 打开说明书草稿(
  宿主: ShadowRoot,
  报告id: string,
  原文: unknown,
  附加: Pick<说明书页选项, '来源' | '接着采纳' | '过期'> = {},
): Promise<void> {
  // There is no await between this check and the flag being set in 在层里, so two quick calls cannot
  // both open a layer.
  const 说明书 = 开着 || 有活动流程() ? null : 解析说明书(原文);
  if (!说明书) return;
  const 回答 = await 在层里(async (层) => {
    const 流程 = 开始步骤流程({ 容器: 层.根, 初始步骤: '说明书草稿', 恢复步骤: () => undefined, 退出: 层.取消 });
    const 签署模式 = 读取强制引导标记(获得当前用户id() ?? '') === 'flow';
    const 接着采纳 = 附加.接着采纳 || 读取采纳中报告id() === 报告id;
    const 选项 = { ...附加, 签署模式, 接着采纳, 还在: 层.还在 };
    // Cancelling does not make the page itself answer; the race is what ends the wait, with
    // 'cancel'.
    const 回答 = await Promise.race([显示说明书页(层, { 报告id, 说明书 }, 选项), 层.取消了]);
    if (回答 === 'accepted') {
      流程.完成(层.根);
      // Awaited here so that the layer is still up during the hand-off; the finally block closes
      // it afterwards.
      await 交接到首页(层);
    } else 流程.退出();
    return 回答;
  });
  if (回答 !== 'regenerate') return;
  const 停稳了 = new Promise<boolean>((答) => 就绪后执行(() => 答(true)));
  // Goes ahead if the router settles within three seconds; otherwise the person is told where to
  // start it by hand.
  if (await Promise.race([停稳了, 等待毫秒(3000)])) await 开始生成流程(宿主, { 直接生成: true });
  else
    警告提示(
      双语('没能开始重新生成，请在首页点“重新生成”。', 'Could not start. Please tap “Regenerate” on the home screen.'),
    );
}

export async function 只读查看说明书(原文: unknown, 过期横幅文字?: string): Promise<void> {
  const 说明书 = 开着 ? null : 解析说明书(原文);
  if (!说明书) return;
  await 在层里((层) => {
    层.容器.append(
      创建说明书视图(null, 说明书, {
        只读: true,
        状态: '草稿',
        返回: 层.取消,
        过期横幅文字,
      }),
    );
    // Returning this promise keeps the layer open until the back button or the exit cancels it.
    return 层.取消了;
  });
}
