/*
 * Maps each guide target the chat can suggest to its card texts and to the step that opens the
 * matching place in the app, and remembers which one was followed. The texts come out through
 * 带路卡文案, the jump itself through 执行带路目标. The last jump sits in one module variable, which the next
 * jump replaces, a session reset drops and 取走带路记录 hands out once.
 */
import type { 带路目标 } from '../../../toolkit/contracts/api/chat';
import type { 语言 } from '../../../toolkit/contracts/language';
import type { 文案对 } from '../../../toolkit/texts/pair';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 监听会话重置 } from '../../shell/session/signals';
import { 按语言 } from '../actions/rules';

const 回报有效毫秒 = 7_200_000;

type 带路 = { 卡片标签: 文案对; 说明: 文案对; 按钮文字: 文案对; 去: (导航: 页面上下文, 宿主: ShadowRoot) => unknown };

const 带路表: Record<带路目标, 带路> = {
  new_protocol: {
    卡片标签: ['带路：生成护肤计划', 'Guide: build your plan'],
    说明: [
      '先把护肤计划生成出来，做完回来我接着帮你',
      'Build your plan first, then come back and I will pick up from here',
    ],
    按钮文字: ['去生成护肤计划', 'Build my plan'],
    // Imported at the moment of the jump, so this module does not pull in the generation flow up
    // front. This target needs the host root and ignores the navigation.
    去: async (_导航, 宿主) => (await import('../../protocol/generation/run')).开始生成流程(宿主),
  },
  skin_test: {
    卡片标签: ['带路：肤质测试', 'Guide: skin test'],
    说明: [
      '先做个肤质测试，做完回来我接着帮你',
      'Take the skin test first, then come back and I will pick up from here',
    ],
    按钮文字: ['去做肤质测试', 'Take the skin test'],
    去: (导航) => 导航.打开('skin-test'),
  },
  gear: {
    卡片标签: ['带路：护肤架页', 'Guide: shelf page'],
    说明: [
      '先去护肤架页确认护肤品，确认完回来我接着帮你',
      'Confirm your products on the shelf page, then come back and I will pick up from here',
    ],
    按钮文字: ['去护肤架页确认护肤品', 'Confirm my products'],
    去: (导航) => 导航.打开('gear'),
  },
  profile: {
    卡片标签: ['带路：我的页', 'Guide: Me page'],
    说明: [
      '先去「我的」页补充资料，弄好回来我接着帮你',
      'Update your info on the Me page, then come back and I will pick up from here',
    ],
    按钮文字: ['去「我的」页', 'Go to Me'],
    去: (导航) => 导航.切换主栏('profile'),
  },
  diet_photo: {
    卡片标签: ['带路：拍照记饮食', 'Guide: log a meal'],
    说明: ['拍张照就能记下这一餐', 'Snap a photo to log this meal'],
    按钮文字: ['去拍照记饮食', 'Log a meal'],
    去: (导航) => 导航.切换主栏('diet'),
  },
};

export function 带路卡文案(目标: 带路目标, 语言: 语言): { 卡片标签: string; 说明: string; 按钮文字: string } {
  const { 卡片标签, 说明, 按钮文字 } = 带路表[目标];
  return { 卡片标签: 按语言(语言, 卡片标签), 说明: 按语言(语言, 说明), 按钮文字: 按语言(语言, 按钮文字) };
}

export async function 执行带路目标(宿主: ShadowRoot, 导航: 页面上下文, 目标: 带路目标): Promise<void> {
  await 带路表[目标].去(导航, 宿主);
}

/** 比聊天页活得久：人跟着卡片走了，回来时要告诉伙伴一声。 */
let 带路记录: { 目标: 带路目标; 记录时间: number } | undefined;
监听会话重置(() => {
  带路记录 = undefined;
});

export function 记下带路(目标: 带路目标): void {
  // A meal photo leaves no record, and an earlier record stays as it was.
  if (目标 !== 'diet_photo') 带路记录 = { 目标, 记录时间: Date.now() };
}

export function 取走带路记录(): 带路目标 | undefined {
  const 记录 = 带路记录;
  // Cleared before the age is checked, so a second call gets undefined even if the first one found
  // the record too old. At exactly two hours the record still counts, one millisecond later it
  // does not.
  带路记录 = undefined;
  return 记录 && Date.now() - 记录.记录时间 <= 回报有效毫秒 ? 记录.目标 : undefined;
}
