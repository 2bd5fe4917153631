/*
 * Supplies the wording of the user agreement in the same shape as the privacy policy, so one
 * renderer serves both. It is pure data: 写成网页 walks the sections in order and takes the Chinese or
 * English side of each pair. None of the sections has an anchor, so a link can open this document
 * but cannot jump to one of its headings.
 */
import type { 协议全文 } from './document';

/**
 * The two sides match in meaning rather than word for word: the Chinese text gives 120 where the
 * English says emergency services. The opening ties the agreement to checking a box, which the
 * login page enforces through 没有同意 before it sends a code or starts Apple sign-in. The sentence on
 * using chats to improve answers, and on turning that off, also appears in the privacy policy, so
 * the two documents have to change together.
 */
export const 用户协议: 协议全文 = {
  标题: ['绒豆协议用户协议', 'Mirvo User Agreement'],
  开头: [
    '这份协议说明你怎样使用绒豆协议（Mirvo），以及我们提供什么、不提供什么。登录并勾选同意后，它就对你和我们生效。',
    'This agreement says how you use Mirvo, what we provide and what we do not. It applies to you and to us once you sign in and check the box.',
  ],
  各节: [
    {
      标题: ['应用能做什么', 'What the app does'],
      段落: [
        [
          '绒豆协议根据你的肤质测试、你有的护肤品和你写下的习惯，给出七天的护肤和生活计划；它还能记录饮食、睡眠和运动，陪你聊天，并用宠物和小收藏鼓励你坚持。',
          'Mirvo turns your skin test, the products you own and the habits you describe into a seven-day plan for skin and daily life. It also logs meals, sleep and exercise, chats with you, and cheers you on with a pet and small figures to collect.',
        ],
      ],
    },
    {
      标题: ['它不是医疗服务', 'It is not medical care'],
      段落: [
        [
          '计划、聊天和营养数字都只供日常参考，不是诊断，也不能代替医生。营养数字是估算，AI 可能会说错。',
          'Plans, chats and nutrition figures are everyday guidance. They are not a diagnosis and do not replace a doctor. Nutrition figures are estimates, and the AI can be wrong.',
        ],
        [
          '呼吸不畅请立即拨打 120。出现严重红肿、疼痛或水疱，请停用产品并尽快就医。怀孕、哺乳、正在用药或有皮肤病时，请先问医生再开始计划。',
          'If you have trouble breathing, call emergency services at once. If you get severe redness, pain or blisters, stop using the product and see a doctor soon. If you are pregnant, breastfeeding, on medication or have a skin condition, ask a doctor before you start a plan.',
        ],
      ],
    },
    {
      标题: ['你的账号', 'Your account'],
      段落: [
        [
          '你用手机号和验证码登录，部分地区可以用 Apple 账号。请不要把验证码告诉别人；用你的账号做的事，会当作是你做的。',
          'You sign in with a phone number and a code, or with an Apple account in some regions. Do not share the code: what is done with your account counts as done by you.',
        ],
        [
          '你可以随时在“我的”页面退出或删除账号。',
          'You can sign out or delete your account at any time on the profile page.',
        ],
      ],
    },
    {
      标题: ['你放进来的内容', 'What you put in'],
      段落: [
        [
          '你写下的文字和上传的照片仍然是你的。我们保存和处理它们，是为了向你提供这些功能；聊天还可能用来改进回答，这一项可以随时关闭。',
          'What you write and the photos you upload stay yours. We store and process them to give you these features. Chats may also be used to improve the answers; you can turn that off at any time.',
        ],
        [
          '请不要上传别人的隐私照片或违法内容，也不要攻击服务或绕过它的限制。',
          'Please do not upload private photos of other people or anything illegal, and do not attack the service or get around its limits.',
        ],
      ],
    },
    {
      标题: ['团币和收藏', 'Coins and figures'],
      段落: [
        [
          '团币和盲盒绒豆靠每天照顾自己得到，装饰用团币换。它们只能在应用里使用，不能买卖，也不能换成钱。',
          'Coins and boxed figures are earned by looking after yourself day by day, and coins buy decorations. They work only inside the app and cannot be sold or exchanged for money.',
        ],
      ],
    },
    {
      标题: ['服务的变化和中断', 'Changes and interruptions'],
      段落: [
        [
          '功能会更新，服务有时需要维护。手机应用断网时，打卡和饮食记录先留在手机里，联网后再保存到账号。',
          'Features change, and the service sometimes needs maintenance. Without a network, the phone app keeps your check-ins and food log on the phone and saves them to your account once you are online.',
        ],
        [
          '协议有重要改动时，我们会在应用里告诉你。',
          'If this agreement changes in a way that matters, we will tell you in the app.',
        ],
      ],
    },
  ],
};
