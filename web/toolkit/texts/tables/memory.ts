import type { 词条表 } from './row';

/** 记忆宇宙。 */
export const 记忆词条 = {
  添加记忆: 'Add a memory',
  保存记忆: 'Save memory',
  删除记忆: 'Delete memory',
  记忆内容: 'What to remember',
  记忆分类: 'Category',
  记录一件值得记住的事: 'Something worth remembering',
  重点记住: 'Mark as important',
  '正在记住…': 'Marking…',
  已重点记住: 'Marked as important',
  'Mirvo 会重点记住这件事': 'Mirvo will keep this in mind',
  '删除这条记忆？': 'Delete this memory?',
  记忆视图: 'Memory view',
  绒豆系: 'Vorbel system',
  思绪: 'Thoughts',
  'Mirvo 脑子里关于你的一切': 'Everything Mirvo knows about you',
  'Mirvo 陪你记录': 'Mirvo remembers with you',
  '慢慢来\n我会陪着你': 'Take your time\nI’m here with you',
  '和 Mirvo 聊聊你的日常\n我会慢慢记住你': 'Tell Mirvo about your days\nI’ll get to know you bit by bit',
  拖动或双指缩放记忆宇宙: 'Drag or pinch to explore the memory universe',
  记忆: 'Memory',
  正在整理长期记忆: 'Loading your memories',
} satisfies 词条表;
