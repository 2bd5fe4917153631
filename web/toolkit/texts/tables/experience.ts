import type { 词条表 } from './row';

/** 同意把数据用于优化体验。 */
export const 体验优化词条 = {
  数据用于优化体验: 'Use data to improve the experience',
  我们会看什么: 'What we look at',
  '你与 Mirvo 的聊天内容、AI 处理过程，以及当时使用的记忆和档案摘要。':
    'Your chats with Mirvo, how the AI handled them, and the memories and profile summary it used.',
  不会做什么: 'What we never do',
  '不用于广告或向无关人员开放；仅授权人员可查看，每次查看都有记录。':
    'Use it for ads or show it to outsiders. Only authorized people can look, and every look is logged.',
  你可以随时关闭: 'You can turn it off any time',
  '默认开启，关闭后不再查看你的聊天原文。': 'It is on by default. Once off, we no longer look at your chats.',
  允许数据用于优化体验: 'Allow data to be used to improve the experience',
  查看隐私政策: 'Read the Privacy Policy',
} satisfies 词条表;
