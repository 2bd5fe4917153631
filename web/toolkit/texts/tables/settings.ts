import type { 词条表 } from './row';

/** 账户与设置，以及个人档案页打开的面板。 */
export const 设置词条 = {
  // 账户与设置
  账户与设置: 'Account & settings',
  设置页联系客服: ['联系我们', 'Contact us'],
  设置页邮件联系说明: ['遇到问题或有建议，写邮件告诉我们。', 'Questions or ideas? Send us an email.'],
  设置页联系扫码提示: ['微信扫一扫，添加客服', 'Scan with WeChat to reach us'],
  '昵称会显示在首页和个人档案中。': 'Your nickname appears on Home and in your profile.',
  '昵称最多 40 个字': 'A nickname can have up to 40 characters',
  了解团队可查看的内容与授权边界: 'What our team can see, and its limits',
  '设置失败，请稍后重试。': 'Could not change the setting. Please try again later.',

  // 头像
  '头像已更新。': 'Your picture was updated.',
  '头像上传失败，请检查图片格式和大小。': 'Your picture could not be uploaded. Check its format and size.',
  裁剪头像: 'Crop picture',
  调整头像: 'Adjust your picture',
  '拖动照片调整位置，滑动调整大小。': 'Drag the photo to move it, slide to resize.',
  拖动头像调整裁剪位置: 'Drag to move the crop',
  头像缩放: 'Zoom',
  使用头像: 'Use picture',

  // 手机号
  新手机号: 'New phone number',
  '输入 11 位手机号': '11-digit phone number',
  '输入 6 位验证码': '6-digit code',
  '本地测试验证码已自动填入，没有发送短信。': 'The local test code was filled in. No text message was sent.',
  '验证码已发送，5 分钟内有效。': 'Code sent. It is valid for 5 minutes.',
  '验证码发送失败，请稍后重试。': 'The code could not be sent. Please try again later.',
  更换手机号: 'Change phone number',
  确认更换: 'Change number',
  绑定手机号: 'Add phone number',
  '绑定后可直接使用手机号登录并找回账号。': 'With a phone number you can sign in and recover your account.',
  确认绑定: 'Add number',
  '手机号已更换。': 'Your phone number was changed.',
  '手机号已绑定。': 'Your phone number was added.',

  // AI 数据处理
  '下次使用 AI 功能时会再次向你说明并征求同意。': 'You will be asked again the next time you use an AI feature.',
  '撤回第三方 AI 数据处理同意？': 'Withdraw consent to third-party AI processing?',
  '撤回后不会再向第三方 AI 发送新的文字、照片或档案数据；手动记录、档案查看等功能不受影响。':
    'No new text, photos or profile data will be sent to third-party AI. Logging by hand and viewing your profile still work.',
  '已撤回。下次使用 AI 功能前会重新征求同意。': 'Withdrawn. You will be asked again before the next AI feature.',

  // 关于
  关于绒豆协议: 'About Mirvo',
  '应用版本：读取失败': 'App version: unavailable',
  健康内容来源: 'Where our health content comes from',
  '中国居民膳食指南、国家药品监督管理局化妆品监管资料、中国皮肤清洁指南及世界卫生组织健康饮食资料。内容仅用于健康管理辅助，不替代医疗诊断。':
    'Dietary Guidelines for Chinese Residents, cosmetics guidance of the National Medical Products Administration, the Chinese skin cleansing guidelines and the World Health Organization on healthy diets. For everyday wellness only; not a substitute for a medical diagnosis.',

  // 意见反馈
  意见反馈: 'Feedback',
  '你的建议会直接保存到反馈列表。': 'Your message goes straight to our feedback list.',
  请描述遇到的问题或建议: 'Tell us what went wrong or what you’d like to see',
  '可附加最多 3 张图片': 'You can add up to 3 pictures',
  '反馈已提交，谢谢你。': 'Feedback sent. Thank you!',

  // 缓存、退出与删除账号
  '确认清除本机缓存？': 'Clear data on this device?',
  '将清除本机草稿、历史、待同步协议打卡、分析设置和缓存；不会退出账号或删除云端数据。':
    'This removes drafts, history, check-ins not yet synced and cached data from this device. You stay signed in and your cloud data is kept.',
  '本机数据已清除。': 'Data on this device was cleared.',
  '确认退出账号？': 'Sign out?',
  '退出不会删除数据，重新登录后仍可恢复。': 'Nothing is deleted. Everything is back when you sign in again.',
  确认删除账号: 'Delete your account?',
  '此操作会永久删除档案、协议、装备、记忆、聊天、饮食、照片、报告、健康、周期资料、成就和反馈，无法恢复；退出账号或清除本机缓存不会执行这些删除。':
    'This permanently deletes your profile, plans, products, memories, chats, food log, photos, reports, health and cycle data, achievements and feedback. It cannot be undone. Signing out or clearing this device does not delete them.',
  永久删除: 'Delete forever',
  清除: 'Clear',
  '确认重置为全新安装状态？': 'Reset to a fresh install?',
  '将永久删除云端账号及档案、协议、记忆、聊天、饮食、照片和报告等全部业务数据，同时清除手机上的登录信息、本地数据库、草稿、历史、离线缓存和本地通知，然后退出应用。此操作无法恢复。':
    'This permanently deletes your cloud account and all its data, including profile, plans, memories, chats, food log, photos and reports. It also removes sign-in, local database, drafts, history, offline data and notifications from this phone, then closes the app. It cannot be undone.',

  // 档案里的卡片
  肤质资料变化提示: ['肤质资料有变化', 'Your skin profile changed'],
  肤质结果已更新: 'Your skin result was updated',
  '已有报告和本周协议仍保留生成时的旧资料，不会自动清空打卡或改写内容。需要时可主动重新生成。':
    'Existing guides and this week’s plan keep the details they were built from. Your check-ins stay. Regenerate whenever you like.',
  前往协议重新生成: 'Go to the plan to regenerate',
  健康数据: 'Health data',
  连接: 'Connect',
  同步中: 'Syncing',
  小时: ' h',
  '次/分': ' bpm',
  请选择周期规律性: 'Choose how regular your cycle is',
  上次生理期第一天不能为空且不能晚于今天: 'Enter the first day of your last period, today at the latest',
  '平均经期持续天数必须在 2 到 10 天之间': 'Period length must be between 2 and 10 days',
  '平均周期长度必须在 21 到 45 天之间': 'Cycle length must be between 21 and 45 days',

  // 周期阶段估算
  '资料不足，暂不估算周期阶段。': 'Not enough records yet to estimate your cycle phase.',
  '根据最近记录估算当前可能处于经期。': 'Going by your latest entry, you may be on your period.',
  '根据周期记录估算为经期。': 'Going by your records, you are likely on your period.',
  '根据周期记录估算为卵泡期。': 'Going by your records, you are likely in the follicular phase.',
  '根据周期记录估算为排卵期。': 'Going by your records, you may be near ovulation.',
  '根据周期记录估算为黄体期。': 'Going by your records, you are likely in the luteal phase.',
} satisfies 词条表;
