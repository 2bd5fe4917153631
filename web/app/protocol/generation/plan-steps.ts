/*
 * Holds the steps of the generation flow from the safety questions to the signed guide. A step
 * draws a page, waits for the answer through 控制, and then moves on, goes back or replaces itself;
 * ending without any of these leaves the person where they are. The steps share 场, whose flags
 * 直接生成 and 要生成 decide which questions are skipped and whether a new guide is written. Paths to a
 * new guide pass through 准备生成 or 取得生成, which check safety answers and consent. Throwing 流程已取消错误
 * ends the flow.
 */
import type { 安全回答 } from '../../../toolkit/contracts/api/guide';
import type { 计划类别 } from '../../../toolkit/contracts/guide-document';
import { 获得网页日志, 记下失败 } from '../../../toolkit/contracts/log';
import { 认定用户 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 要重答的 } from '../../questions/skin/answer-box';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { 写入强制引导标记 } from '../../shell/data/first-run';
import { 改写用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 创建流程占位背景 } from '../../shell/kit/flow-page';
import { 首次引导已看 } from '../first-guide';
import { 草稿标识, type 说明书草稿, 读取可续接草稿, 读取待复盘上一期 } from '../guide/lookups';
import { 复盘问卷 } from '../week/review/form';
import { 读取肤质记录对比 } from '../week/skin-log/records';
import { 读取采纳中报告id } from './adoption';
import { 流程已取消错误 } from './controller';
import { 显示不用AI页, 显示生成错误页, 显示还在处理页 } from './error-pages';
import { 等待并交接首页 } from './first-wait';
import { 显示无护肤品提示 } from './gear-gate';
import { 显示说明书页 } from './guide-step';
import { 说明书生成, type 说明书生成任务 } from './guide-task';
import { 启动说明书生成 } from './launch';
import { 显示护肤品建议, 显示类别多选 } from './pages';
import { 读取生成预检 } from './precheck';
import { 检查生成资料, 载入下一步 } from './profile-steps';
import { 拒绝原因文案 } from './refusals';
import { 显示安全确认 } from './safety';
import { 作数的安全, 存生成设置, 最后说的 } from './safety-rule';
import { 去别的页面, type 步骤, type 流程现场 } from './scene';
import { 缺少的步骤 } from './start-step';
import { 在前台看着 } from './state';
import { 翻译固定文案 } from './texts';
import { 显示生成等待页 } from './waiting';
import { 说明书等待配置, 首次说明书等待配置 } from './waiting-configs';
import { 收进进度卡 } from './waiting-motion';

/** 消息就是给人看的话。 */
class 步骤没做成 extends Error {}

const 默认类别: 计划类别[] = ['护肤', '饮食', '睡眠'];
const 最长等待毫秒 = 600_000;

/**
 * This round's choice comes first, then last time's, then the default. An empty list from last
 * time counts as no choice.
 */
const 取类别 = ({ 回答, 预检 }: 流程现场): 计划类别[] =>
  回答.类别组 ?? (预检.lastCategories.length > 0 ? 预检.lastCategories : 默认类别);
const 没写成 = () => 双语('皮肤说明书没有写成，请再试一次。', 'Your skin guide could not be built. Please try again.');

export const 安全确认: 步骤 = async (场) => {
  const { 控制 } = 场;
  // 缺的马上去补；都答过的不用等它们存好，生成之前再核对。
  if ((缺少的步骤(场.档案).length > 0 || 要重答的(场.用户id)) && !(await 检查生成资料(场))) return;
  void 记录漏斗事件(场.用户id, 'plan_prereq_done', 场.漏斗字段);
  if (场.资料变过) await 控制.等(载入下一步().then(({ 记下转入生成 }) => 记下转入生成(场.档案)));
  if (!场.直接生成 || !作数的安全(场.用户id, 场.档案)) {
    if (!(await 控制.等(显示安全确认(场.层.容器, 场.用户id, 场.档案)))) {
      // Backing out of the questions also gives up the direct route, so the next pass goes through
      // the normal pages.
      场.直接生成 = false;
      return 控制.返回();
    }
    // 走到一半就离开的人，别的设备和聊天也要知道。
    const 安全 = 作数的安全(场.用户id, 场.档案);
    // Not waited for, and a failure is just logged: 准备生成 saves the settings again before anything
    // is generated.
    if (安全) 存生成设置(取类别(场), 安全).catch(记下失败('没能先存下安全回答'));
  }
  if (场.直接生成) {
    await 准备生成(场);
    // Cleared after the call and not before, because 准备生成 reads the flag to skip the skincare
    // question and the reuse of an old draft.
    场.直接生成 = false;
    return;
  }
  const 问来源 = 场.强制引导 && (await 控制.等((await 载入下一步()).需要来源问卷(场.用户id)));
  控制.前进(问来源 ? '来源问卷' : '类别多选');
};

export const 类别多选: 步骤 = async (场) => {
  const { 控制, 回答 } = 场;
  场.直接生成 = false;
  const 变化时 = (类别组: 计划类别[]) => {
    回答.类别组 = 类别组;
    控制.保存();
  };
  if ((await 控制.等(显示类别多选(场.层.容器, 取类别(场), 变化时))) === 'close') return 控制.返回();
  // 不排护肤也不排补剂，就用不着问手上有什么。
  if (取类别(场).some((类别) => 类别 === '护肤' || 类别 === '补剂')) 控制.前进('推荐加护肤品');
  else await 准备生成(场);
};

async function 去装备(场: 流程现场): Promise<void> {
  await 场.控制.等(去别的页面('gear'));
  // 原来那一页已经答过了，按钮不再管用。
  场.层.容器.replaceChildren(创建流程占位背景(3, 翻译固定文案('你的护肤品')));
  // The shelf may have changed on the other page, and later checks count items from 预检, so it has
  // to be read afresh.
  场.预检 = await 场.控制.等(读取生成预检());
}

export const 推荐加护肤品: 步骤 = async (场) => {
  const 回答 = await 场.控制.等(显示护肤品建议(场.层.容器, 场.预检));
  if (回答 === 'close') return 场.控制.返回();
  // With nothing on the shelf the 'next' button reads as skipping, so it is recorded as 'skip'.
  const choice = 回答 === 'next' && 场.预检.activeSkincare === 0 ? 'skip' : 回答;
  void 记录漏斗事件(场.用户id, 'gear_step_choice', { ...场.漏斗字段, choice });
  return 回答 === 'add' ? 去装备(场) : 准备生成(场);
};

/** 没有作数的安全回答，就先去问；问完接着生成，不必再走一遍别的。 */
function 取安全(场: 流程现场): 安全回答 | null {
  const 安全 = 作数的安全(场.用户id, 场.档案);
  if (!安全) {
    场.直接生成 = true;
    场.控制.替换('安全确认');
  }
  // Null means the move to 安全确认 has already been made; the caller must stop without moving
  // anywhere else.
  return 安全;
}

/**
 * Answers null on any failure, including one in reading the previous period after the settings
 * were saved. Success is an object even when there is nothing to review, so the two cannot be
 * confused.
 */
export async function 保存生成设置(类别组: 计划类别[], 安全: 安全回答) {
  try {
    await 存生成设置(类别组, 安全);
    const 上一期 = await 读取待复盘上一期();
    return { 待复盘: 上一期?.上一期 ?? null, 约定守住: 上一期?.约定守住 ?? [] };
  } catch (错误) {
    void 获得网页日志().warn('保存生成设置失败', 错误);
    return null;
  }
}

/** 被带着走的人不同意，就不再带：首页的卡片等着他。别的人留在原来那一步。 */
async function 不用AI({ 控制, 层, 用户id, 强制引导 }: 流程现场): Promise<void> {
  if (!强制引导 || (await 控制.等(显示不用AI页(层))) !== 'home') return;
  写入强制引导标记(用户id, null);
  const 不再带 = (现在的: 用户档案 | null) => ({ onboardingStages: { ...现在的?.onboardingStages, forcedV3: false } });
  // The local mark is already gone by now, so the flow ends without waiting for the profile to be
  // saved.
  改写用户档案(用户id, 不再带, { 问: 认定用户().安静取得 }).catch(记下失败('没能记下不再带着走'));
  throw new 流程已取消错误();
}

/** 要排护肤却一件护肤品也没有，先问一声。 */
async function 检查护肤品门槛(场: 流程现场, 类别组: 计划类别[]): Promise<'放行' | '重来' | '确认不加'> {
  if (!类别组.includes('护肤') || 场.预检.activeSkincare > 0) return '放行';
  const 回答 = await 场.控制.等(显示无护肤品提示(场.层.容器, 场.强制引导));
  if (回答 === 'add') await 去装备(场);
  // Coming back from adding skincare is also '重来': the person sees the step again with the new
  // count. Just an explicit 'generate' goes on with an empty shelf.
  return 回答 === 'generate' ? '确认不加' : '重来';
}

/** 保存设置、过护肤品的门槛、征得同意；哪一关没过，人就留在原来那一步。 */
async function 准备生成(场: 流程现场): Promise<void> {
  const { 控制, 回答 } = 场;
  const [类别组, 安全] = [取类别(场), 取安全(场)];
  if (!安全) return;
  // Started before the profile check so that both run together. 保存生成设置 catches its own errors, so
  // returning early below leaves no unhandled rejection.
  const 在存 = 保存生成设置(类别组, 安全);
  if (!(await 检查生成资料(场))) return;
  const 存下的 = await 控制.等(在存);
  if (!存下的) {
    const 没存上 = 双语(
      '没能保存你的选择，请检查网络后重试。',
      'Could not save your choices. Check your connection and try again.',
    );
    // “再试一次”就是再存一次，不退回上一页。
    if ((await 控制.等(显示生成错误页(场.层, 没存上))) !== 'retry') throw new 流程已取消错误();
    // Starts over from the top, so the safety answers and profile are checked again along with the
    // save.
    return 准备生成(场);
  }
  Object.assign(回答, 存下的);
  if (!场.直接生成 && !回答.不加护肤品) {
    const 结果 = await 检查护肤品门槛(场, 类别组);
    if (结果 === '重来') return;
    回答.不加护肤品 = 结果 === '确认不加';
    控制.保存();
  }
  // 看过说明书退回来的人，回答没变，那一份就还作数：再写会顶掉它。
  const 写好的 = !场.直接生成 && 回答.草稿 && 读取可续接草稿(await 控制.等(读取生成预检()));
  // The draft just read must be the very one the person was shown. If another has taken its place,
  // the marks differ and a new guide is generated.
  if (写好的 && 草稿标识(写好的) === 草稿标识(回答.草稿)) {
    回答.草稿 = 写好的;
    return 控制.前进('说明书');
  }
  if (!(await 控制.等(征求AI同意('protocol')))) return 不用AI(场);
  场.要生成 = true;
  // The review is asked for when there is a previous period and no review has been handed in yet.
  控制.前进(回答.待复盘 && !回答.复盘 ? '复盘' : '生成');
}

/** 交了的问卷不留在历史里：从说明书退回去，不用再答一遍。 */
export const 复盘: 步骤 = async ({ 控制, 回答, 层, 档案 }) => {
  const { 待复盘, 约定守住 = [] } = 回答;
  if (待复盘) {
    const 肤质记录 = await 控制.等(读取肤质记录对比(待复盘.报告id));
    const 提交 = await 控制.等(复盘问卷(层.容器, { 说明书: 待复盘.说明书, 约定守住, 肤质记录, 档案 }));
    if (!提交) return 控制.返回();
    回答.复盘 = 提交;
  }
  控制.替换('生成');
};

/** 要等的那一次生成；重新打开的人可能刚好错过了结尾，那就是写好的草稿。答 null 是还有话要问。 */
async function 取得生成(场: 流程现场): Promise<说明书生成任务 | 说明书草稿 | null> {
  const { 控制, 回答, 用户id, 预检 } = 场;
  if (!场.要生成) {
    // Set before anything can fail, so running the step again after an error starts a new guide
    // instead of looking for the missing one.
    场.要生成 = true;
    const 已有的 = 说明书生成.当前任务 ?? 读取可续接草稿(await 控制.等(读取生成预检()));
    if (已有的) return 已有的;
    throw new 步骤没做成(没写成());
  }
  // With a task already running, neither safety nor consent is asked again; 启动说明书生成 will return
  // that same task.
  if (!说明书生成.当前任务) {
    if (!取安全(场)) return null;
    if (!(await 控制.等(征求AI同意('protocol')))) throw new 流程已取消错误();
  }
  const 漏斗 = {
    用户id,
    首次: !预检.firstGenerationDone,
    类别数: 取类别(场).length,
    有护肤品: 预检.activeSkincare > 0,
    共同字段: 场.漏斗字段,
  };
  return 启动说明书生成({ ...回答, 原有草稿: 草稿标识(回答.草稿 ?? 预检.草稿) }, 漏斗);
}

/** 答 null 是人不等了，或者已经回首页去等了。 */
async function 等说明书(场: 流程现场, { 任务 }: 说明书生成任务): Promise<说明书草稿 | null> {
  const { 控制, 层, 用户id, 强制引导, 预检 } = 场;
  // Sorts failures for the error page: a refusal gets its own words where there are any, a network
  // error passes through unchanged, and anything else becomes the general message.
  const 草稿 = 任务.then(
    (结果) => {
      if (结果.成功) return 结果;
      throw new 步骤没做成(拒绝原因文案(结果.错误码, 结果.待确认数量) ?? 没写成());
    },
    (错误: unknown) => Promise.reject(错误 instanceof 网络请求错误 ? 错误 : new 步骤没做成(没写成())),
  );
  const 配置 = (强制引导 ? 首次说明书等待配置 : 说明书等待配置)();
  const 头一回 = (强制引导 || !预检.firstGenerationDone) && !首次引导已看(用户id);
  const 接着 = 头一回 ? await 等待并交接首页(场, 草稿, 配置) : '继续等待';
  // 起名的时候已经说过写好了：不再说一遍正在写。
  if (接着 === '写好了') return 草稿;
  if (接着 !== '继续等待') return null;
  for (;;) {
    // Gives up after 600,000 ms, which is ten minutes. Choosing to retry then waits on the same
    // promise for another ten; it does not start a second guide.
    const { 状态 } = await 控制.等(显示生成等待页(层, 草稿, 配置, 最长等待毫秒));
    if (状态 === 'done') return 草稿;
    if (状态 !== 'timeout' || (await 控制.等(显示还在处理页(层))) !== 'retry') return null;
  }
}

export const 生成: 步骤 = async (场) => {
  const { 控制 } = 场;
  const 生成的 = await 取得生成(场);
  if (!生成的) return;
  // A task has the 任务 key and a finished draft does not, so a draft goes straight on without a
  // waiting page.
  const 草稿 = '任务' in 生成的 ? await 在前台看着(() => 等说明书(场, 生成的)) : 生成的;
  // The flow may have ended during the long wait, and then nothing here may move it any more.
  if (控制.已结束()) return;
  if (!草稿) {
    if (场.层.还在()) await 收进进度卡(场.层);
    throw new 流程已取消错误();
  }
  Object.assign(场.回答, { 草稿, 从草稿恢复: false, 接着采纳: false });
  控制.前进('说明书');
};

export const 说明书: 步骤 = async (场) => {
  const { 控制, 回答, 强制引导 } = 场;
  const { 草稿, 接着采纳, 从草稿恢复 } = 回答;
  if (!草稿) return 控制.替换('类别多选');
  // 点了、还没按下一步的：这一份不知道，先请人说完。
  if (!接着采纳 && 最后说的(场.用户id, 场.档案).确认于 === undefined) return 控制.替换('安全确认');
  const 选项 = {
    接着采纳,
    还在: 控制.本步还在(),
    播放完成音: !从草稿恢复 && !接着采纳,
    来源: 从草稿恢复 ? 'draft' : 'generation',
    签署模式: 强制引导,
  };
  const 结果 = await 控制.等(显示说明书页(场.层, 草稿, 选项));
  if (结果 === 'accepted') return 控制.完成();
  if (结果 === 'regenerate') {
    // Without this, 取得生成 would pick up the existing draft and show the same guide again.
    场.要生成 = true;
    return 控制.替换('生成');
  }
  // Guided people, and anyone whose adoption is still under way, leave the flow here instead of
  // going back to the questions.
  if (强制引导 || 读取采纳中报告id()) throw new 流程已取消错误();
  return 控制.返回();
};
