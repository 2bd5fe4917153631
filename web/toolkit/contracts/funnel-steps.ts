import type { 漏斗步骤键 } from './api/dashboard';

/**
 * 漏斗的每一步用哪些事件来数，有一个就算；冒号后面是事件的 step。注册完成和次日回访不靠事件。
 * 后面一步的事件也证明前面的：资料可以在别处填，不排护肤的人见不到护肤品那一页，说明书也会在人离开时写好。
 */
export const 漏斗步骤事件: Partial<Record<漏斗步骤键, [string, ...string[]]>> = {
  profile_1: ['plan_step_submitted:skin'],
  profile_2: ['plan_step_submitted:basic'],
  profile_3: ['plan_prereq_done'],
  profile_4: ['plan_step_submitted:safety'],
  profile_5: ['plan_step_submitted:categories'],
  profile_6: ['plan_step_viewed:gear'],
  profile_7: ['plan_step_submitted:gear', 'plan_step_skipped:gear'],
  generate_start: ['prescription_generate_started'],
  generate_done: ['prescription_generate_succeeded'],
  verdict_opened: ['verdict_opened'],
  verdict_confirmed: ['verdict_confirm_tapped'],
  intro_0: ['home_intro_started'],
  intro_1: ['home_intro_step_next:avatar'],
  intro_2: ['home_intro_step_next:cards'],
  intro_3: ['home_intro_card_tapped'],
};
