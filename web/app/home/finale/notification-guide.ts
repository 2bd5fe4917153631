/*
 * Reads the notification permission and shows the page that explains the reminders before the
 * system prompt appears. On a phone, agreeing triggers the request and then finishes the page;
 * declining finishes it at once. Elsewhere there is a single button and no request. Plugin
 * failures are logged and do not stop the caller's flow.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 在手机上 } from '../../shell/native/plugins';
import { 通知库 } from '../../shell/reminders/notifications';
import { 别忘了文案 } from '../../shell/reminders/streak-reminders';
import { 创建引导步骤按钮, 创建引导页, 盖上 } from './guide-page';
import { 翻译固定文案 } from './texts';

/**
 * A failed read, including a failure to load the library, becomes 'unknown' instead of an
 * exception.
 */
export async function 通知权限状态(): Promise<string> {
  if (!在手机上()) return 'web';
  try {
    return (await (await 通知库()).LocalNotifications.checkPermissions()).display;
  } catch (错误) {
    void 获得网页日志().warn('读取通知权限失败', 错误);
    return 'unknown';
  }
}

/**
 * Resolves after a refusal or an error as well, because the page waits for it before it finishes.
 */
async function 请求通知(): Promise<void> {
  try {
    const { display } = await (await 通知库()).LocalNotifications.requestPermissions();
    if (display === 'granted') return;
    显示短提示(
      双语(
        '手机没有允许通知，还提醒不了你。可以在系统设置里打开。',
        'Notifications are off, so I can’t remind you yet. You can allow them in your phone’s settings.',
      ),
    );
  } catch (错误) {
    void 获得网页日志().warn('请求通知权限失败', 错误);
  }
}

/** 先说清会提醒什么，再让系统来问。浏览器里发不了提醒，就照实说。 */
export function 通知引导页(宿主: HTMLElement, 用户id: string): Promise<void> {
  const 名字 = 读取绒豆名字(用户id);
  const 样子 = 块('finale-notice', [
    创建元素('img', { src: 素材地址('绒豆', '头像'), alt: '' }),
    创建元素('span', {
      children: [
        创建元素('b', { children: 别忘了文案(名字) }),
        双语('今天的计划还差一点点', "Just a little left on today's plan"),
      ],
    }),
  ]);
  const 说明 = 在手机上()
    ? 双语('早晚护肤、该喂食和没打完卡时，我会提醒你。', 'I’ll remind you about skincare, feeding and unfinished days.')
    : 双语(
        '在手机应用里，早晚护肤、该喂食和没打完卡时，我会提醒你。',
        'In the phone app, I’ll remind you about skincare, feeding and unfinished days.',
      );
  // Only a button settles this promise, and it carries no value, so the caller cannot tell
  // agreement from refusal.
  return new Promise((答) => {
    const 按钮们 = 在手机上()
      ? 创建引导步骤按钮(
          [双语('好，提醒我', 'Yes, remind me'), () => void 请求通知().then(答)],
          [翻译固定文案('下次再说'), 答],
        )
      : 创建引导步骤按钮([翻译固定文案('知道了'), 答]);
    const 月亮 = 创建元素('img', { src: 素材地址('清单', '睡眠'), alt: '', width: 96, height: 96 });
    const 图 = [月亮, 样子, 创建元素('p', { children: 说明 })];
    // The entrance is not awaited, and the page stays in the host after the answer.
    void 盖上(
      宿主,
      创建引导页(双语('忙起来容易忘，\n我来提醒你', 'Busy days happen. Let me remind you.'), 图, 按钮们).页,
    );
  });
}
