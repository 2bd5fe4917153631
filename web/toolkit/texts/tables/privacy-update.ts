import type { 词条表 } from './row';

/** 登录着、却还没同意现行隐私政策的人看到的话。 */
export const 隐私更新词条 = {
  隐私更新标题: ['隐私政策有了新版本', 'Our Privacy Policy has been updated'],
  隐私首次同意标题: ['请阅读隐私政策', 'Please read our Privacy Policy'],
  隐私更新说明: [
    '里面写明我们保存什么、为什么保存，以及你可以怎样管理这些信息。',
    'It says what we store, why, and how you stay in control.',
  ],
  隐私更新不同意说明: [
    '不同意会退出登录，你的记录都会留着。',
    'If you don’t agree you’ll be signed out. Your records are kept.',
  ],
} satisfies 词条表;
