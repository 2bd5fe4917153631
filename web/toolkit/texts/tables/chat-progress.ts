import type { 词条表 } from './row';

/** AI 准备回复时轮换的短句：温柔语气 9 句，毒舌语气 7 句。 */
export const 过程状态词条 = {
  过程状态温柔1: ['火速打开手机', 'Grabbing my phone'],
  过程状态温柔2: ['打字中', 'Typing...'],
  过程状态温柔3: ['正在组织高情商发言', 'Crafting a high-EQ reply'],
  过程状态温柔4: ['正在看你的消息', 'Reading your message'],
  过程状态温柔5: ['放空 ing', 'Zoning out'],
  过程状态温柔6: ['打了个哈欠', 'Just yawned'],
  过程状态温柔7: ['刚刚伸完懒腰', 'Just finished stretching'],
  过程状态温柔8: ['正在查阅参考资料', 'Looking up references'],
  过程状态温柔9: ['打了个喷嚏，请稍候', 'Sneezed, one sec'],
  过程状态毒舌1: ['正在阅读阴阳百科全书', 'Reading the Encyclopedia of Sarcasm'],
  过程状态毒舌2: ['在思考如何损你', 'Thinking how to roast you'],
  过程状态毒舌3: ['很不耐烦地打字中', 'Typing very impatiently'],
  过程状态毒舌4: ['翻了个白眼ing', 'Rolling my eyes'],
  过程状态毒舌5: ['正在把嘴磨锋利', 'Sharpening my tongue'],
  过程状态毒舌6: ['正在喝高浓度绿茶', 'Sipping extra-strong green tea'],
  过程状态毒舌7: ['组织低情商发言ing', 'Composing a low-EQ reply'],
} satisfies 词条表;
