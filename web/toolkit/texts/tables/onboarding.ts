import type { 词条表 } from './row';

/** 建档、签约与桌面组件引导。 */
export const 新手引导词条 = {
  '基础档案不完整，请返回补充。': 'Your basic profile is incomplete. Go back and fill in the rest.',
  '你好，我是 Mirvo': 'Hi, I’m Mirvo',
  '你的专属 AI 护肤伙伴。欢迎来到我的世界，让我们一起悄悄变美吧！':
    'Your very own AI skincare companion. Welcome to my world. Let’s glow up together!',
  '你好 Mirvo！': 'Hi Mirvo!',
  昵称: 'Nickname',
  '以后 Mirvo 就这样称呼你。': 'That’s what Mirvo will call you.',
  我叫: 'I’m',
  '你是男生还是女生？': 'Are you male or female?',
  '让 Mirvo 更了解你一点。': 'Help Mirvo get to know you.',
  女生: 'Female',
  男生: 'Male',

  // 签约、通知与桌面组件
  按住签下: 'Hold to sign',
  继续按住: 'Keep holding',
  已签下: 'Signed',
  下次再说: 'Maybe later',
  已添加: 'Added',
  放好了: 'Done',
  先这样: 'Leave it for now',
  去桌面: 'Go to home screen',
  再看一遍: 'Watch again',
  现在回到桌面: 'Now go back to your home screen',
  '教学小窗没打开，直接回到桌面照着做就行':
    'The tutorial window could not open. Just go to your home screen and follow the steps',
} satisfies 词条表;
