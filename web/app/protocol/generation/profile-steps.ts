/*
 * Implements the flow steps that collect a person's profile, and the check that decides whether it
 * is complete enough to generate. A step shows its page, waits through 控制, then moves forward,
 * back or replaces itself; answers to profile questions pass through 答完了, which picks the next
 * step. 检查生成资料 saves pending answers, rereads the service's view when needed and sends the person
 * to what is missing. The shared 场 carries the checklist flag and the set of steps already made
 * up.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 资料步骤 } from '../../questions/onboarding/step-names';
import { 存好回答, 带上没收下的, 要重答的 } from '../../questions/skin/answer-box';
import { 创建整理中页 } from '../../questions/skin/controls';
import { 创建流程占位背景 } from '../../shell/kit/flow-page';
import { 流程已取消错误 } from './controller';
import { 显示生成错误页 } from './error-pages';
import { 显示再次生成起始, 显示准备清单 } from './pages';
import { 读取生成预检 } from './precheck';
import { 去别的页面, type 步骤, type 流程现场 } from './scene';
import { 缺少的步骤, 资料情况 } from './start-step';
import type { 生成步骤 } from './step-names';

export const 载入下一步 = () => import('../../questions/onboarding/next-step');
/** `决定下一步骤` 不会挑这两步。 */
const 紧接着: Partial<Record<生成步骤, 生成步骤>> = { 打招呼: '功能介绍', 困扰: '共鸣', 来源问卷: '类别多选' };

/** 刚写下的档案已经在 `场` 里了，不必再读。 */
async function 答完了(场: 流程现场, 步: 资料步骤 | '来源问卷'): Promise<void> {
  const { 控制 } = 场;
  const 指定的 = 紧接着[步];
  场.资料变过 = true;
  if (指定的) return 控制.前进(指定的);
  // On the checklist, going back reopens the list, which then offers the next missing item; the
  // skin test shows its result first.
  if (场.清单模式) return 步 === '肤质测试' ? 控制.前进('肤质结果') : 控制.返回();
  // 后面的他早就答过了。
  if (场.已补资料.has(步)) return 控制.前进(步 === '肤质测试' ? '肤质报告' : '安全确认');
  const 决定 = await 控制.等((await 载入下一步()).决定下一步骤(步, 场.档案));
  控制.前进(决定.动作 === '前进' ? 决定.下一页 : '安全确认');
}

/** 等着照片分析的工夫档案会变：用到的时候才取。 */
const 步骤环境 = (场: 流程现场, 可返回 = 场.控制.可返回() || !场.强制引导) => ({
  可返回,
  get 档案() {
    return 带上没收下的(场.用户id, 场.档案);
  },
});

/** 这些页面各自保存自己的回答。 */
export const 首轮页 =
  (步: Exclude<资料步骤, '肤质测试'> | '来源问卷'): 步骤 =>
  async (场) => {
    const { 控制, 层 } = 场;
    const { 首轮页面表 } = await 控制.等(import('../../questions/onboarding/steps'));
    const 回答 = await 控制.等(首轮页面表[步](层.容器, 步骤环境(场)));
    if (回答 === 'close') return 控制.返回();
    return 回答 === '重拍' ? 控制.替换('肤质测试') : 答完了(场, 步);
  };

export const 肤质测试: 步骤 = async (场) => {
  场.层.容器.replaceChildren(创建流程占位背景(1, 翻译固定文案('肤质测试')));
  const 结果 = await 场.控制.等(去别的页面('skin-test', { 不能退出: 场.强制引导, 做完就回来: true }));
  if (结果 !== '完成') return 场.控制.返回();
  场.层.容器.replaceChildren(创建整理中页());
  return 答完了(场, '肤质测试');
};

export const 肤质结果: 步骤 = async (场) => {
  const { 控制, 层 } = 场;
  const { 首轮页面表 } = await 控制.等(import('../../questions/onboarding/steps'));
  const 回答 = await 控制.等(首轮页面表.肤质报告(层.容器, 步骤环境(场, true)));
  if (回答 === '重拍') return 控制.替换('肤质测试');
  // When this is the first step there is nothing to go back to, so the checklist takes its place.
  return 控制.可返回() ? 控制.返回() : 控制.替换('准备清单');
};

export const 准备清单: 步骤 = async (场) => {
  const 缺少 = 缺少的步骤(场.档案);
  场.清单模式 = true;
  const 情况 = { 男性: 资料情况(场.档案).男性, 有护肤品: 场.预检.activeSkincare > 0 };
  if ((await 场.控制.等(显示准备清单(场.层.容器, 缺少, 情况))) === 'close') return 场.控制.返回();
  场.控制.前进(缺少[0] ?? '安全确认');
};

export const 再次生成起始: 步骤 = async ({ 控制, 层 }) =>
  (await 控制.等(显示再次生成起始(层.容器))) === 'close' ? 控制.返回() : 控制.前进('安全确认');

/** 资料够不够，服务说了算。答 false 时已经安排好人去哪。 */
export async function 检查生成资料(场: 流程现场): Promise<boolean> {
  const { 控制, 层 } = 场;
  await 控制.等(存好回答(场.用户id));
  const 重答 = 要重答的(场.用户id);
  if (重答) {
    // Marked as made up, so 答完了 can skip the questions that follow it.
    场.已补资料.add(重答);
    警告提示(双语('这一页刚才没能存下，请再答一次。', 'This page could not be saved. Please answer it again.'));
    控制.替换(重答);
    return false;
  }
  if (场.资料变过 || 场.预检.needsOnboarding) {
    场.预检 = await 控制.等(读取生成预检());
    // The local copy is replaced only when the service finds a gap, because the missing steps must
    // then be worked out from its version.
    if (场.预检.needsOnboarding) 场.档案 = 场.预检.档案;
    场.资料变过 = false;
  }
  if (!场.预检.needsOnboarding) return true;
  const [缺] = 缺少的步骤(场.档案);
  // A step is asked for once. If it is still missing after that, the code falls through to the
  // error page instead of looping.
  if (缺 && !场.已补资料.has(缺)) {
    场.已补资料.add(缺);
    // The test leads to its report page, which must count as made up too, or 答完了 would go on to
    // the questions behind it.
    if (缺 === '肤质测试') 场.已补资料.add('肤质报告');
    警告提示(
      场.清单模式
        ? 双语(
            '有资料没记全，请重新做一下清单里的项目。',
            'Some info is missing. Please redo the items on the checklist.',
          )
        : 双语('有资料没记全，先补一下。', 'Some info is missing. Please fill it in first.'),
    );
    控制.替换(场.清单模式 ? '准备清单' : 缺);
    return false;
  }
  void 获得网页日志().warn('补完资料后后端仍判断档案不完整');
  const 文案 = 资料情况(场.档案).性别
    ? 双语(
        '你的资料还不完整，请到“我的”页检查基本信息、肤质和生理期后再试。',
        'Your profile is still incomplete. Check your basic info, skin type and cycle in Profile, then try again.',
      )
    : 双语(
        '还没有你的性别资料，请到“我的”页设置性别后再生成。',
        'Your gender is not set yet. Set it in Profile, then try again.',
      );
  if ((await 控制.等(显示生成错误页(层, 文案))) !== 'retry') throw new 流程已取消错误();
  // A retry clears the set, so the same step may be asked for again.
  场.已补资料.clear();
  return false;
}
