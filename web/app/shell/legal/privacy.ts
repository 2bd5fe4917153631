/*
 * Supplies the wording of the privacy policy as plain data, with no logic of its own. pages.ts
 * passes it to 写成网页 twice, once for the Chinese page and once for the English one, and each pass
 * reads one side of the pairs. Sections and paragraphs are printed in array order, so moving an
 * entry here moves it on the page. The strings are escaped on the way out, which means markup
 * typed into them would show up as literal characters, and a new paragraph needs a new pair.
 */
import type { 协议全文 } from './document';

/**
 * Both sides of a pair must be edited together, Chinese first, because the renderer picks by
 * position and cannot notice a swapped or outdated half. The anchor experience-improvement ends up
 * as the id of its heading, so links ending in that fragment stop landing there if it is renamed.
 * Some statements describe code in the login folder: the sign-in calls send a device value,
 * attribution and the time zone, and the first section mentions a device id, the time zone and
 * where the user heard about the app. Reread that section when 读取登录环境 changes.
 */
export const 隐私政策: 协议全文 = {
  标题: ['绒豆协议隐私政策', 'Mirvo Privacy Policy'],
  开头: [
    '版本 2026-11-24。这里写明绒豆协议（Mirvo）会收集什么、为什么收集，以及你可以怎样管理这些信息。',
    'Version 2026-11-24. This page says what Mirvo collects, why, and how you stay in control.',
  ],
  各节: [
    {
      标题: ['我们保存什么', 'What we store'],
      段落: [
        [
          '账号：手机号或 Apple 账号的编号、昵称、头像、时区、你的各项设置、你从哪里知道我们（连同应用商店的国家），以及你写的反馈。登录时还会收到设备编号。',
          'Account: your phone number or Apple account id, nickname, picture, time zone and settings, where you heard about us (with your app store’s country), and the feedback you write. When you sign in we also receive a device id.',
        ],
        [
          '身体和护肤：性别、生日、身高、体重、作息、过敏、经期、肤质测试的结果和照片，以及你的护肤品和补剂。这些是敏感信息，不填也能使用不依赖它们的功能。',
          'Body and skin: gender, birthday, height, weight, daily rhythm, allergies, periods, skin test results and photos, and your products and supplements. This is sensitive. You can leave it out and still use the features that do not need it.',
        ],
        [
          '每天的记录：计划和打卡、饮食和餐照、睡眠、运动、喝水，以及和 Mirvo 的聊天、通话文字和它记住的事。',
          'Daily life: plans and check-ins, meals and meal photos, sleep, exercise, water, and your chats with Mirvo, call transcripts and what it remembers.',
        ],
      ],
    },
    {
      标题: ['我们用它们做什么', 'What we use it for'],
      段落: [
        [
          '用来提供你看到的功能：生成计划、估算营养、回答你的问题、按时提醒你，以及在换手机后找回记录。此外只用于下文写明的改进回答、使用统计和广告效果统计：前两项可以随时关闭，最后一项只在你同意后进行。发验证码时，手机号会交给短信服务。',
          'To give you the features you see: making plans, estimating nutrition, answering you, reminding you on time, and bringing your records back on a new phone. Beyond that, only as described below: to improve the answers and for usage statistics, both of which you can turn off at any time, and for ad measurement if you agree. To send you a code, your number is passed to a text-message service.',
        ],
      ],
    },
    {
      标题: ['AI 处理', 'AI processing'],
      段落: [
        [
          '聊天、通话、看肤质照片、识别食物、认产品和写计划时，会把所需的文字、声音、照片和档案摘要发给第三方 AI 服务。第一次使用前会单独征求你的同意，同意一次就包括以上各项；你可以在设置里撤回，手动记录不受影响。',
          'For chats, calls, skin photos, food and product recognition and writing plans, the text, sound, photos and profile summary needed are sent to a third-party AI service. We ask for your consent before the first use; one yes covers all of these. You can withdraw it in the settings; logging by hand keeps working.',
        ],
        [
          '语音通话的声音经第三方实时通信服务传送。在浏览器里拨打时，它的客户端会向其提供方发送设备、网络和运行日志；不拨打就不会载入。',
          'The sound of a voice call travels through a third-party real-time communication service. When you call from a browser, its client sends device, network and operation logs to its provider; it is not loaded unless you call.',
        ],
        [
          '用说话来记录一餐时，由手机或浏览器自带的语音识别把声音变成文字，它可能会把声音发给它的提供方。',
          'When you log a meal by speaking, the speech recognition of your phone or browser turns the sound into text, and may send it to its provider.',
        ],
      ],
    },
    {
      标题: ['数据用于优化体验', 'Using data to improve the experience'],
      锚点: 'experience-improvement',
      段落: [
        [
          '为了改进回答，获得授权的团队成员可能查看你与 Mirvo 的聊天内容、AI 处理过程，以及当时使用的记忆和档案摘要。在运营后台的每次查看都有记录；不用于广告，也不向无关人员开放。',
          'To improve the answers, authorized team members may look at your chats with Mirvo, how the AI handled them, and the memories and profile summary it used. Every look through our dashboard is logged. None of it is used for ads or shown to outsiders.',
        ],
        [
          '这一项默认开启。你可以随时在“我的”页面关闭；关闭后，我们不再查看你的聊天原文。',
          'This is on by default. You can turn it off on the profile page at any time; from then on we no longer look at your chats.',
        ],
      ],
    },
    {
      标题: ['手机权限', 'Phone permissions'],
      段落: [
        [
          '相机、相册、麦克风、位置、通知和手机健康数据，都在用到时才询问。位置只用来查当地天气；健康数据只读取睡眠、步数、静息心率和活动消耗。拒绝后，其他功能照常使用。',
          'Camera, photos, microphone, location, notifications and phone health data are asked for only when needed. Location is used for local weather. From health data we read only sleep, steps, resting heart rate and active energy. If you say no, everything else keeps working.',
        ],
      ],
    },
    {
      标题: ['使用统计', 'Usage statistics'],
      段落: [
        [
          '我们统计应用打开了多久、停留在哪些页面、走到了哪一步、通话有多长，以及手机型号和是否开了通知与小组件，用来发现难用的地方；不含你写的和拍的。你可以在设置里关闭。广告效果统计只在你同意后进行。',
          'We count how long the app is open, which pages and steps you reach and how long calls last, and note your phone model and whether notifications and widgets are on, to find what is hard to use. Nothing you write or photograph is included. You can turn this off in the settings. Ad measurement happens only if you agree.',
        ],
      ],
    },
    {
      标题: ['留在你设备上的', 'What stays on your device'],
      段落: [
        [
          '登录状态、语言和主题存在设备上。手机应用还会留一份最近看过的记录，好在没有网时打开，也留着你写到一半的字；退出登录会删掉它们。断网时写下、还没送到的修改，还没用来排计划的安全回答，和还没存好的聊天、通话文字会留着，等你再登录时只送到你的账号。',
          'Your sign-in, language and theme are kept on the device. The phone app also keeps a copy of what you viewed recently, so that it opens without a network, and what you have typed but not sent; signing out deletes both. Changes made offline and not yet sent, safety answers that no plan has used yet, and chat or call text not yet saved, are kept, and go only to your account when you next sign in.',
        ],
      ],
    },
    {
      标题: ['保存、更正和删除', 'Keeping, correcting and deleting'],
      段落: [
        [
          '记录保存到你删除它们或删除账号为止。你可以在应用里查看和更正；删除账号会一起删除记录、照片和记忆，无法恢复。',
          'Records are kept until you delete them or your account. You can view and correct them in the app. Deleting the account deletes the records, photos and memories with it, for good.',
        ],
      ],
    },
    {
      标题: ['未成年人', 'Children'],
      段落: [
        [
          '未满 14 岁的人请不要使用；14 到 18 岁的人请和监护人一起阅读这份政策。',
          'Please do not use the app if you are under 14. If you are 14 to 18, read this policy together with a guardian.',
        ],
      ],
    },
  ],
};
