import type { 词条表 } from './row';

/** 习惯问卷的选项；它们也作为数据存进档案。 */
export const 习惯词条 = {
  // 皮肤困扰
  出油: ['出油', 'Oiliness'],
  毛孔粗大: ['毛孔粗大', 'Large pores'],
  黑头: ['黑头', 'Blackheads'],
  痘痘: ['痘痘', 'Acne'],
  闭口粉刺: ['闭口粉刺', 'Whiteheads'],
  痘印: ['痘印', 'Acne marks'],
  干燥脱皮: ['干燥脱皮', 'Dry, flaky skin'],
  敏感泛红: ['敏感泛红', 'Sensitive, red'],
  暗沉: ['暗沉', 'Dullness'],
  细纹: ['细纹', 'Fine lines'],
  暂时没大问题: ['暂时没大问题', 'No big issues'],
  暂时没什么大问题: ['暂时没什么大问题', 'No big issues'],
  其他: ['其他', 'Other'],
  色斑晒斑: ['色斑晒斑', 'Dark spots'],
  肤色不均: ['肤色不均', 'Uneven tone'],
  松弛: ['松弛', 'Sagging'],
  黑眼圈: ['黑眼圈', 'Dark circles'],
  眼纹: ['眼纹', 'Eye wrinkles'],
  其他皮肤困扰: ['其他皮肤困扰', 'Other skin concern'],

  // 运动、睡觉与过敏
  '每周 3 次以上': ['每周 3 次以上', '3 or more times a week'],
  '每周 1-2 次': ['每周 1-2 次', 'Once or twice a week'],
  几乎不运动: ['几乎不运动', 'Hardly ever'],
  '11 点前': ['11 点前', 'Before 11 pm'],
  '11 点到 12 点': ['11 点到 12 点', 'Between 11 pm and midnight'],
  '经常熬夜到 12 点以后': ['经常熬夜到 12 点以后', 'Often after midnight'],
  没有过敏: ['没有过敏', 'No allergies'],
  '有过敏：': ['有过敏：', 'Allergic to: '],
  '例如：花生、青霉素': ['例如：花生、青霉素', 'For example: peanuts, penicillin'],
  具体过敏物: ['具体过敏物', 'Allergen'],
  请填写具体过敏物: ['请填写具体过敏物', 'Please enter the specific allergen'],
  请填写其他困扰: ['请填写其他困扰', 'Please describe the other concern'],
  请先选一项: ['请先选一项', 'Please choose one first'],
  可以多选: ['可以多选', 'You can choose more than one'],
  '最多选 3 个': ['最多选 3 个', 'Pick up to 3'],
} satisfies 词条表;
