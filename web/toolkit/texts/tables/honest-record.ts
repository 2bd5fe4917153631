import type { 词条表 } from './row';

/** 长按菜单里如实记下做没做。 */
export const 如实记录词条 = {
  长按菜单无障碍: ['更多操作', 'More actions'],
  记录做了: ['做了，去记录', 'Done, log it'],
  今天没做: ['没做', 'Skipped'],
  这顿没吃: 'Skipped this meal',
  没做需要联网: ['联网后才能标记', 'You need to be online to mark this'],
  标记保存失败: ['没有标记成功，请再试一次', 'Could not save the mark. Please try again.'],
} satisfies 词条表;
