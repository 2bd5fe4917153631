/*
 * Runs the whole generation flow, from the request for a plan to the hand-over to the home page.
 * It covers the screen with a layer, reads profile and service state to find the starting step,
 * then loops: the current step from the table runs and moves 控制 on, and the loop takes whatever
 * step is current next. Answers sit in one object shared by the steps and the saving of positions.
 * Cancellation travels as errors, and the entry function closes the layer and clears the running
 * flag at the end.
 */
import { v4 as 新编号 } from 'uuid';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 带上没存的, 监听档案变化 } from '../../questions/skin/answer-box';
import { 读取测肤存档, 读取首轮记号 } from '../../questions/skin/marks';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 读取强制引导标记 } from '../../shell/data/first-run';
import { 创建流程占位背景 } from '../../shell/kit/flow-page';
import { 进度布局 } from '../../shell/kit/progress';
import { 有活动流程 } from '../../shell/navigation/router';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建生成步骤控制, 步骤已取消错误, 流程已取消错误 } from './controller';
import { 显示没做成 } from './error-pages';
import { 交接到首页 } from './hand-off';
import { 打开生成流程层, type 生成流程层 } from './layer';
import { 复盘, 安全确认, 推荐加护肤品, 生成, 类别多选, 说明书 } from './plan-steps';
import { 读取生成预检 } from './precheck';
import { 再次生成起始, 准备清单, 肤质测试, 肤质结果, 首轮页 } from './profile-steps';
import {
  保存生成流程续接,
  决定续接位置,
  指定了起点,
  type 生成流程选项,
  type 续接位置,
  读取生成流程续接,
} from './resume';
import type { 步骤, 流程现场 } from './scene';
import { 决定生成起始步骤, type 本机进展, 缺少的步骤 } from './start-step';
import { 生成现场 } from './state';
import type { 生成步骤 } from './step-names';

const 步骤表: Record<生成步骤, 步骤> = {
  打招呼: 首轮页('打招呼'),
  功能介绍: 首轮页('功能介绍'),
  困扰: 首轮页('困扰'),
  共鸣: 首轮页('共鸣'),
  困扰回应: 首轮页('困扰回应'),
  肤质测试,
  肤质报告: 首轮页('肤质报告'),
  性别昵称: 首轮页('性别昵称'),
  出生年份: 首轮页('出生年份'),
  身高体重: 首轮页('身高体重'),
  生理期: 首轮页('生理期'),
  基本信息: 首轮页('基本信息'),
  定位引导: 首轮页('定位引导'),
  基本信息回报: 首轮页('基本信息回报'),
  安全确认,
  来源问卷: 首轮页('来源问卷'),
  类别多选,
  推荐加护肤品,
  准备清单,
  再次生成起始,
  肤质结果,
  复盘,
  生成,
  说明书,
  说明书草稿: 说明书,
};

/** 漏斗里数的那几步。 */
const 漏斗步骤名: Partial<Record<生成步骤, string>> = {
  肤质测试: 'skin',
  基本信息: 'basic',
  安全确认: 'safety',
  类别多选: 'categories',
  推荐加护肤品: 'gear',
  准备清单: 'checklist',
};

async function 做一步(场: 流程现场): Promise<void> {
  const { 控制 } = 场;
  const 这一步 = 控制.当前();
  const step = 漏斗步骤名[这一步];
  const 记录 = (事件: Parameters<typeof 记录漏斗事件>[1]) =>
    step && void 记录漏斗事件(场.用户id, 事件, { ...场.漏斗字段, step });
  记录('plan_step_viewed');
  try {
    await 步骤表[这一步](场);
    const 跳过了 = 这一步 === '推荐加护肤品' && 场.预检.activeSkincare === 0;
    // A step that ends where it began counts as neither submitted nor skipped.
    if (控制.当前() !== 这一步) 记录(跳过了 ? 'plan_step_skipped' : 'plan_step_submitted');
  } catch (错误) {
    if (错误 instanceof 步骤已取消错误) return;
    // A closed layer counts as leaving too: whatever the step threw then, there is no page left to
    // show an error on.
    if (错误 instanceof 流程已取消错误 || 是中止错误(错误) || !场.层.还在()) {
      记录('plan_step_exited');
      throw new 流程已取消错误();
    }
    void 获得网页日志().warn('生成流程的一步没做成', 这一步, 错误);
    const 兜底 = 双语('没能继续，请再试一次。', 'Could not continue. Please try again.');
    // After a retry the function returns normally with the step unchanged, so the loop in 运行流程
    // runs the same step again.
    if ((await 控制.等(显示没做成(场.层, 错误, 兜底))) !== 'retry') throw new 流程已取消错误();
  }
}

/** 没人带着、自己从头开始的人，先看一眼要做哪几件事。 */
async function 介绍计划({ 容器, 取消了 }: 生成流程层, { 漏斗字段 }: Pick<流程现场, '漏斗字段'>): Promise<boolean> {
  const { 显示计划介绍页 } = await import('../../questions/onboarding/steps');
  return (await Promise.race([显示计划介绍页(容器, { ...漏斗字段, step: 'intro' }), 取消了])) === 'start';
}

async function 运行流程(层: 生成流程层, 起点: 续接位置, 现成的: Omit<流程现场, '层' | '控制'>): Promise<void> {
  const 从头开始 = !现成的.强制引导 && 起点.当前 === '打招呼';
  if (从头开始 && !(await 介绍计划(层, 现成的))) return;
  // The callback saves 现成的.回答, the same object that 场.回答 refers to. Steps must change it in place;
  // replacing 场.回答 would leave the stored answers out of date.
  const 控制 = 创建生成步骤控制(层, 起点, (位置) => 保存生成流程续接(现成的.用户id, 位置, 现成的.回答));
  const 场 = { ...现成的, 层, 控制 };
  const 不听了 = 监听档案变化((换) => {
    场.档案 = 换(场.档案);
  });
  try {
    while (!控制.已结束()) {
      // A cancelled step lets the loop go on with whatever step is current; any other error ends
      // the flow through 退出.
      await 做一步(场).catch((错误: unknown) => 错误 instanceof 步骤已取消错误 || 控制.退出());
    }
  } finally {
    不听了();
  }
  if (控制.已完成() && 层.还在()) await 交接到首页(层);
}

function 读取本机进展(): 本机进展 {
  const { 已打招呼, 共鸣, 报告未看 } = 读取首轮记号();
  return { 打过招呼: 已打招呼, 答完共鸣: 共鸣.length >= 3, 测到一半: 读取测肤存档() !== null, 报告未看 };
}

/** 服务和档案都说了现在到哪一步，流程才知道从哪里走起。 */
async function 看看到哪了(用户id: string, 强制引导: boolean, 选项: 生成流程选项) {
  const 预检 = await 读取生成预检();
  const 档案 = 带上没存的(用户id, 预检.档案);
  const 再次生成 = 预检.firstGenerationDone && !强制引导;
  const 记着的 = 读取生成流程续接(用户id);
  // 头一回走到一半，却在别的设备上走完了：不再从这里接着。
  const 走完了 = 再次生成 && 记着的 && [...记着的.历史, 记着的.当前].includes('打招呼');
  // First match wins: unfinished work on the service, then the stored position, then the step
  // worked out from the profile. The stored one is passed over when the caller named a start or
  // the first run was already completed.
  const 起点: 续接位置 = 决定续接位置(预检, 选项) ??
    (指定了起点(选项) || 走完了 ? null : 记着的) ?? {
      ...决定生成起始步骤(档案, 再次生成, 选项, 读取本机进展()),
      状态补充: {},
    };
  return { 预检, 档案, 再次生成, 起点 };
}

/** 答 null 是人不等了。读不到就说出来，让人决定再试还是先走。 */
async function 备好起点(层: 生成流程层, 马上: boolean, 看: () => ReturnType<typeof 看看到哪了>) {
  for (;;) {
    层.容器.replaceChildren(创建流程占位背景(undefined, '', 马上));
    try {
      const 到哪了 = await Promise.race([看(), 层.取消了]);
      return 到哪了 === 'cancel' ? null : 到哪了;
    } catch (错误) {
      if (是中止错误(错误) || !层.还在()) return null;
      void 获得网页日志().warn('开始生成协议失败', 错误);
      const 兜底 = 双语('没能开始生成，请稍后再试。', 'Could not start. Please try again later.');
      if ((await 显示没做成(层, 错误, 兜底)) !== 'retry') return null;
    }
  }
}

/** 从想要一份计划，到一份采纳了的说明书。同时只走一趟；走完或退出才答复，从不抛出。 */
export async function 开始生成流程({ host }: ShadowRoot, 选项: 生成流程选项 = {}): Promise<void> {
  const 用户id = 获得当前用户id();
  // No await lies between this check and setting the flag, so two quick calls cannot both start a
  // flow.
  if (生成现场.流程运行中 || !用户id || !host.isConnected || 有活动流程()) return;
  if (!有远端服务) return void 警告提示(双语('这里不能生成计划', 'Plan building is not available here'));
  生成现场.流程运行中 = true;
  const 强制引导 = 读取强制引导标记(用户id) === 'flow';
  // 先盖住再去读：底下的页面还点得了的话，一下就把流程点没了。
  const 层 = 打开生成流程层(强制引导);
  try {
    const 到哪了 = await 备好起点(层, 强制引导, () => 看看到哪了(用户id, 强制引导, 选项));
    // The reads take time: the person may have left, or another account may be signed in by now.
    if (!到哪了 || !层.还在() || 用户id !== 获得当前用户id()) return;
    const { 预检, 档案, 再次生成, 起点 } = 到哪了;
    进度布局.值 = 再次生成 && 缺少的步骤(档案).length === 0 ? 'repeat' : 'full';
    await 运行流程(层, 起点, {
      用户id,
      强制引导,
      预检,
      档案,
      回答: { 原因: 选项.原因, 复盘: 选项.复盘, ...起点.状态补充 },
      清单模式: [...起点.历史, 起点.当前].some((步) => 步 === '准备清单' || 步 === '肤质结果'),
      资料变过: !再次生成,
      已补资料: new Set(),
      直接生成: 选项.直接生成 === true,
      要生成: false,
      漏斗字段: { flow_run_id: 新编号(), first_time: !再次生成 },
    });
  } catch (错误) {
    if (!是中止错误(错误)) void 获得网页日志().warn('生成流程没能走完', 错误);
  } finally {
    // Runs on success, early return and error alike; a flag left true would block later flows.
    层.关闭();
    生成现场.流程运行中 = false;
    进度布局.值 = 'full';
  }
}
