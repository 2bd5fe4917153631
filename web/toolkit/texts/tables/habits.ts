import type { 词条表 } from './row';

/** 习惯问卷的选项；它们也作为数据存进档案。 */
export const 习惯词条 = {
  // 皮肤困扰
  其他皮肤困扰: 'Other skin concern',

  // 运动、睡觉与过敏
  '平时运动多吗？': 'How often do you exercise?',
  '有没有对什么过敏？': 'Are you allergic to anything?',
  '一般几点睡？': 'When do you usually go to bed?',
  '每周 3 次以上': '3 or more times a week',
  '每周 1-2 次': 'Once or twice a week',
  几乎不运动: 'Hardly ever',
  '11 点前': 'Before 11 pm',
  '11 点到 12 点': 'Between 11 pm and midnight',
  '经常熬夜到 12 点以后': 'Often after midnight',
  没有过敏: 'No allergies',
  '有过敏：': 'Allergic to: ',
  '例如：花生、青霉素': 'For example: peanuts, penicillin',
  具体过敏物: 'Allergen',
  请填写具体过敏物: 'Please enter the specific allergen',
  请填写其他困扰: 'Please describe the other concern',
  请先选一项: 'Please choose one first',
  可以多选: 'You can choose more than one',
  '最多选 3 个': 'Pick up to 3',
} satisfies 词条表;
