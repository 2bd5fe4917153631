/*
 * Walks a person through a pretend phone call, using the real call panel's view but filling in
 * status, duration and subtitles by hand. Each step waits for a tap on the highlighted control and
 * then changes the view, so awaits and updates must stay in this order.
 */
import { 应用样式 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建通话面板视图 } from '../../companion/call/view';
import type { 练习会话 } from '../../shell/practice/session';
import { 创建首页练习画面 } from './home-replica';
import { 翻译固定文案 as 说 } from './texts';

/** `接着练`：前面的练习已经把人带到了电话，练完也不退出。 */
export async function 电话练习脚本(练习: 练习会话, 接着练 = false): Promise<void> {
  // Run alone, the practice starts from a home page replica with default content, where the call
  // button has to be pressed first.
  if (!接着练) {
    const { 通话 } = 创建首页练习画面(练习, null);
    await 练习.讲解(通话, 说('给我打个电话？'), 说('先练一次，不会打开麦克风。'), 说('试试电话'), '邀请');
    await 练习.等操作(通话, 说('从首页打给我。'), 说('点 Mirvo 下面的语音按钮。'));
  }
  const 视图 = 创建通话面板视图();
  const { 面板, 状态, 静音, 字幕按钮, 挂断 } = 视图;
  面板.open = true;
  应用样式(面板, { position: 'relative', height: 'var(--主页面可用高度)' });
  视图.提示.textContent = 说('示例通话 · 不录音、不拨打真实电话');
  练习.正式页面('', null, 面板);
  // A false answer ends the script here, before the panel is shown as connected.
  if (!(await 练习.指引.等待(1400))) return;

  状态.textContent = 说('示例通话已接通');
  视图.时长.textContent = '00:01';
  静音.disabled = false;
  视图.更新字幕(true, 说('今天想早点休息。'));
  视图.更新字幕(false, 说('好呀，给自己留一点放松的时间。'));
  const 接通了 = 双语('接通后，直接说话。', 'Once connected, just talk.');
  await 练习.讲解(状态, 接通了, 说('正式通话需允许麦克风。这里的对话是示例字幕。'), 说('试试静音'));

  await 练习.等操作(静音, 说('暂时不想被听到？'), 说('点静音。'), 1);
  // The label and pressed state change only after the awaited tap, and the second tap reverses
  // them.
  视图.更新静音(双语('取消静音', 'Unmute'), true);
  状态.textContent = 说('已静音');
  await 练习.等操作(静音, 说('现在听不到你了。'), 说('再点一次，恢复说话。'), 1);
  视图.更新静音(双语('静音', 'Mute'), false);
  状态.textContent = 说('示例通话中');

  await 练习.等操作(字幕按钮, 说('想让画面清爽一点？'), 说('点“字幕”收起对话文字。'), 2);
  视图.显示字幕区(false);
  await 练习.等操作(字幕按钮, 说('字幕收起来了。'), 说('再点一下，就能重新看见。'), 2);
  视图.显示字幕区(true);

  await 练习.等操作(挂断, 说('聊完，就点这里。'), 说('红色按钮会结束这次通话。'), 2);
  状态.textContent = 说('通话已结束');
  if (接着练) await 练习.讲解(状态, 说('语音也会了。'), 说('回首页，接下来学怎么打开和使用装备。'), 说('回到首页'));
  else await 练习.完成(状态, 说('下次，直接说给我听。'), 说('正式电话仍会由你主动拨打。'));
}
