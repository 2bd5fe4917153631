import type { 词条表 } from './row';

/** 项目词条里聊天页的那一份。 */
export const 聊天项目词条 = {
  聊天输入提示: ['想和 Mirvo 说点什么？', 'Message Mirvo'],
  发送消息: 'Send message',
  选择聊天照片: 'Choose a photo to send',
  正在处理照片: ['正在处理照片…', 'Preparing your photo…'],
  照片处理中: ['照片还在处理，稍等一下再发送', 'Your photo is still being prepared. Send it in a moment.'],
  照片已选好: 'Photo ready to send',
  待发送照片: ['待发送的照片', 'Photo to send'],
  移除待发送照片: ['移除待发送的照片', 'Remove the photo'],
  选图失败: ['这张照片用不了，请换一张', 'This photo cannot be used. Please pick another one.'],
  照片上传失败: ['没有发送成功，请再试一次', 'Not sent. Please try again.'],
  分析照片请求: ['帮我看看这张照片', 'Please take a look at this photo'],
  聊天字数过多: ['一次最多发送 2000 个字', 'A message can have up to 2,000 characters'],
  健康紧急提示: [
    '这可能要马上处理：请立即拨打 120，或让人陪你去最近的急诊，别一个人等。',
    'This may need care right now. Call your local emergency number or have someone take you to the nearest emergency room.',
  ],
  轻生提示: [
    '别一个人待着：打给信得过的人，或心理援助热线 12356。伤到了自己、吃了药，请立即拨打 120。',
    'Please don’t stay alone. Call someone you trust or a crisis line: 988 (US, Canada), 116 123 (UK, Ireland), 12356 (China). If you’re hurt or took something, call emergency services.',
  ],
  正在加载历史: ['正在加载历史对话', 'Loading past chats'],
  历史对话说明: ['点一段对话，接着往下聊', 'Pick a chat to carry on where you left off'],
  历史加载失败: ['历史对话没有加载出来，请重试', 'Past chats could not load. Please try again.'],
  已开始新对话: 'New chat started',
  已经是新对话: ['已经是新对话了', 'This is already a new chat'],
  新对话失败: ['刚才的对话没有保存，暂时不能开始新对话', 'Your chat was not saved, so a new one cannot start yet'],
  聊天保存失败: ['聊天没有保存，请再试一次', 'Your chat was not saved. Please try again.'],
} satisfies 词条表;
