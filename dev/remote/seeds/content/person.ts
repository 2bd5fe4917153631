import { 文 } from './bilingual';

/** 建过档的示例用户；和示例说明书说的是同一个人。 */
export const 档案 = {
  nickname: 文('小满', 'Mina'),
  gender: 'female',
  birthday: '1998-05-21',
  height: 165,
  weight: 56,
  activityLevel: 'moderate',
  bedtime: '00:00',
  wakeTime: '07:30',
  allergies: '',
  baumannType: 'OSNT',
  baumannLabel: 文('露水草地', 'Dewy Meadow'),
  baumannScores: { od: 7, sr: 6.5, pn: 4, wt: 3 },
  baumannDescription: 文('油性 · 敏感 · 非色素 · 紧致', 'Oily · Sensitive · Non-pigmented · Firm'),
  baumannAdvice: [
    文('温和控油，不追求洗得干干净净', 'Keep oil down gently; squeaky clean is not the aim'),
    文('少用刺激的产品', 'Go easy on harsh products'),
    文('先把屏障养好', 'Look after the barrier first'),
  ],
  skinConcerns: ['痘痘', '出油'],
  healthConcerns: [],
  profileVersion: 1,
  onboardTasks: { info: true, skinTest: true, menstrual: true, gear: true },
  onboardingDecisions: { gear: 'add', protocol: 'generate' },
  onboardingStages: {
    firstGenerationDone: true,
    protocolPreferences: { categories: ['护肤', '饮食', '运动', '睡眠', '补剂'], updatedAt: 0 },
  },
  vorbelName: 文('团团', 'Dumpling'),
  menstrual: {
    enabled: true,
    cycleRegularity: 'regular',
    averageCycleLength: 28,
    averagePeriodDuration: 5,
    dysmenorrheaLevel: 'mild',
    moodFluctuationLevel: 'mild',
    periodAcneLevel: 'moderate',
    helpPreferences: [],
  },
};
