import type { 词条表 } from './row';

/** 和 Mirvo 的对话与语音通话。 */
export const 聊天词条 = {
  // 对话
  聊天消息列表: 'Messages',
  'Mirvo 正在思考': 'Mirvo is thinking',
  '和 Mirvo 的对话': 'Chat with Mirvo',
  '请先发送或清空当前输入，再展开恢复方案。': 'Send or clear what you typed first, then open the recovery plan.',
  '这次聊天暂未整理，请稍后重试。': 'Nothing from this chat has been remembered yet. Please try again later.',
  历史对话: 'Past chats',
  过程: 'Steps',
  没成功: 'Failed',
  过程查看: ['查看过程', 'Show steps'],
  过程正在组织回答: ['正在组织回答', 'Putting an answer together'],

  // 语音通话
  语音通话: 'Voice call',
  '正在呼叫 Mirvo…': 'Calling Mirvo…',
  挂断: 'Hang up',
  返回通话: 'Back to call',
  '收起通话，返回首页': 'Minimize the call and go Home',
  隐藏字幕: 'Hide captions',
  显示字幕: 'Show captions',
  静音: 'Mute',
  取消静音: 'Unmute',
  '麦克风已关闭，点击静音按钮恢复': 'Microphone off. Tap Unmute to turn it back on',
  '麦克风已打开，可以继续说话': 'Microphone on. Go ahead and talk',
  '麦克风切换失败，请重试': 'Could not switch the microphone. Please try again',
  'Mirvo 在听': 'Mirvo is listening',
  'Mirvo 想一想…': 'Mirvo is thinking…',
  'Mirvo 正在说': 'Mirvo is talking',
  'Mirvo 正在说话': 'Mirvo is talking',
  'Mirvo 正在想怎么回答…': 'Mirvo is thinking about an answer…',
  '我在听，你慢慢说': 'I’m listening. Take your time',
  '已静音，Mirvo 还在陪你': 'You’re muted. Mirvo is still here',
  '接通后，直接说话。': 'Once connected, just talk.',
  '下面可以静音、收起字幕，红色按钮挂断。': 'Mute and captions are below. The red button hangs up.',
  '正在接收 Mirvo 的声音…': 'Waiting for Mirvo’s voice…',
  '声音正在通过投屏播放，请打开电脑的监听音量':
    'Sound is playing through screen sharing. Turn up the volume on your computer',
  '设备音量为零，请按音量键调高': 'Your volume is at zero. Turn it up with the volume keys',
  '浏览器需要点击按钮才能播放 Mirvo 的声音': 'Tap the button so your browser can play Mirvo’s voice',
  '播放声音失败，请再次点击': 'The sound did not play. Please tap again',
  '暂未收到 Mirvo 的声音，可以挂断后重试': 'No sound from Mirvo yet. You can hang up and try again',
  '已检测到你的声音，暂未收到回复，可以挂断后重试':
    'We hear you, but there is no answer yet. You can hang up and try again',
  '连接异常，请重新拨打': 'Connection trouble. Please call again',
  '上一通话正在结束，请稍后再试': 'The last call is still ending. Please try again in a moment',
  这次没能顺利接通: 'The call did not go through',
  '别着急，我们再试一次': 'No worries, let’s try again',
  重新拨打: 'Call again',
  '正在结束通话…': 'Ending the call…',
  '通话记录保存失败，本次内容无法自动补写记忆': 'The call could not be saved, so nothing from it will be remembered',
  '通话已保存，记忆整理失败；稍后打开聊天可重试':
    'The call was saved, but nothing from it has been remembered yet. Open the chat later to try again',
} satisfies 词条表;
