/*
 * Turns a 首页协议状态 into a finished card. 写状态 picks the texts and buttons for the state, and 创建协议状态卡
 * adds a way to the current plan before handing everything to 创建状态卡. The buttons act through the
 * callbacks in 状态卡环境, or load the guide viewer on demand through 打开说明书. Building the card for an
 * outdated draft also records a funnel event.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 生成流程选项 } from '../../protocol/generation/resume';
import { 翻译固定文案 } from '../../protocol/generation/texts';
import { 写日期, 期号文案, 草稿过期说明 } from '../../protocol/preview/texts';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 创建状态卡, type 卡上按钮, type 状态卡内容 } from './plan-cards';
import type { 首页协议状态 } from './plan-state';

export type 状态卡环境 = {
  宿主: ShadowRoot;
  用户id: string;
  有协议: boolean;
  打开计划(): void;
  走流程(选项?: 生成流程选项): void;
  重读(): void;
};

/**
 * The viewer module loads on first use. One catch covers both a failed load and a failed opening,
 * so the returned promise still resolves after the warning and a following .then runs either way.
 */
const 打开说明书 = (做: (模块: typeof import('../../protocol/generation/open-guide')) => Promise<void>) =>
  import('../../protocol/generation/open-guide').then(做).catch((错误: unknown) => {
    void 获得网页日志().warn('首页打开说明书失败', 错误);
    警告提示(翻译固定文案('这份皮肤说明书打不开，请稍后再试。'));
  });

function 写期号({
  说明书: { periodNumber, periodStart, periodEnd },
}: Extract<首页协议状态, { 报告id: string }>): string {
  const 期 = 期号文案(periodNumber);
  const 写 = (日期: string) => 写日期(日期, { month: 'short', day: 'numeric' });
  // Both dates are needed for the range; if either is empty, the period label stands alone.
  return periodStart && periodEnd ? `${期} · ${写(periodStart)} – ${写(periodEnd)}` : 期;
}

function 写状态(状态: 首页协议状态, { 宿主, 用户id, 打开计划, 走流程, 重读 }: 状态卡环境): 状态卡内容 {
  const [进行中, 没成] = [翻译固定文案('进行中'), 双语('没有完成', 'Not finished')];
  const 看进度 = 双语('查看进度', 'See progress');
  const 回答还在 = 翻译固定文案('你的回答都还在，不用重填。');
  // There is no default branch. Under strict null checks a new state without a case leaves a path
  // with no return value, which the type checker reports.
  switch (状态.状态) {
    case '旧生成中':
      return {
        徽章: 进行中,
        标题: 翻译固定文案('正在排你的护肤计划'),
        说明: 双语('排好以后会自动出现在这里。', 'It appears here when it is ready.'),
        忙: true,
        按钮们: [[看进度, 打开计划]],
      };
    case '进行中':
      // 采用中 separates two waits: arranging the plan, which takes seconds, and writing the guide,
      // which takes minutes.
      return {
        徽章: 进行中,
        标题: 状态.采用中 ? 翻译固定文案('正在排你的护肤计划') : 翻译固定文案('正在写你的皮肤说明书'),
        说明: 状态.采用中 ? 翻译固定文案('通常只要几秒钟。') : 翻译固定文案('大约 1～3 分钟，写好会替你留着。'),
        忙: true,
        按钮们: [[看进度, () => 走流程()]],
      };
    case '草稿': {
      // The home page is read again once the viewer promise settles, also when opening failed and
      // the user only saw the warning.
      const 查看 = () => 打开说明书(({ 打开说明书草稿 }) => 打开说明书草稿(宿主, 状态.报告id, 状态.说明书)).then(重读);
      return {
        抬头: 写期号(状态),
        徽章: 双语('等你确认', 'To review'),
        标题: 翻译固定文案('你的皮肤说明书写好了'),
        说明: 翻译固定文案('看一看，确认以后排成七天的计划。'),
        按钮们: [[翻译固定文案('查看说明书'), 查看]],
      };
    }
    case '草稿过期': {
      const { 过期, 识别中数量: 识别中 } = 状态;
      // Logged while the content is being built, so each build of this card counts as one showing.
      void 记录漏斗事件(用户id, 'draft_stale_shown', { where: 'home' });
      // Records the tap first without waiting for it, then passes 直接生成, unlike the progress
      // buttons, which start the flow with no options.
      const 重新生成 = () => {
        void 记录漏斗事件(用户id, 'draft_stale_regenerate', { where: 'home' });
        走流程({ 直接生成: true });
      };
      const 横幅 = 双语(
        '这份皮肤说明书已经过期，只能查看，不能按它排计划。回到首页重新生成一份就能对上最新情况。',
        'This skin guide is out of date, so it is view only and cannot be used as your plan. Go back and regenerate it to match your latest details.',
      );
      // The English text starts with a space because it is appended to the reason sentence. With 2
      // items pending it adds " Still reading 2 of your products."; with 0 nothing is added.
      const 还在认 = 双语(`还有 ${识别中} 件护肤品在识别中。`, ` Still reading ${识别中} of your products.`);
      return {
        抬头: 写期号(状态),
        徽章: 双语('已过期', 'Out of date'),
        标题: 双语('皮肤说明书该更新了', 'Your skin guide needs a refresh'),
        说明: 草稿过期说明(过期) + (识别中 > 0 ? 还在认 : ''),
        按钮们: [
          [翻译固定文案('重新生成'), 重新生成],
          [
            双语('看看旧的', 'View the old one'),
            () => 打开说明书(({ 只读查看说明书 }) => 只读查看说明书(状态.说明书, 横幅)),
          ],
        ],
      };
    }
    // The retry hands back the 原因 and 复盘 of the failed attempt, so the new one runs for the same
    // cause.
    case '说明书失败':
      return {
        徽章: 没成,
        标题: 翻译固定文案('皮肤说明书没有写成'),
        说明: 回答还在,
        按钮们: [[翻译固定文案('重试'), () => 走流程({ 原因: 状态.原因, 复盘: 状态.复盘, 直接生成: true })]],
      };
    case '失败':
      return {
        徽章: 没成,
        标题: 翻译固定文案('护肤计划没有排成功'),
        说明: 回答还在,
        按钮们: [[翻译固定文案('重试'), () => 走流程()]],
      };
    case '待生成':
      return {
        徽章: 双语('资料齐了', 'All set'),
        标题: 双语('可以生成你的护肤计划了', 'Ready to build your plan'),
        说明: 状态.已有装备
          ? 双语('Mirvo 会按你的肤质和手上的护肤品来排。', 'Mirvo builds it from your skin and the products you own.')
          : 双语(
              'Mirvo 会按你的肤质来排，护肤品以后再加也行。',
              'Mirvo builds it from your skin. Products can come later.',
            ),
        按钮们: [[翻译固定文案('生成护肤计划'), () => 走流程()]],
      };
  }
}

export function 创建协议状态卡(状态: 首页协议状态, 环境: 状态卡环境): HTMLElement {
  const 内容 = 写状态(状态, 环境);
  // 这张卡占了周卡的位置：手上的计划照样要进得去。
  const 去计划: 卡上按钮[] =
    环境.有协议 && 状态.状态 !== '旧生成中' ? [[双语('当前计划', 'Current plan'), 环境.打开计划]] : [];
  // The plan button goes last because 创建状态卡 treats index 0 as the main one. On an outdated draft
  // it becomes the third button, plan-2.
  return 创建状态卡({ ...内容, 按钮们: [...内容.按钮们, ...去计划] });
}
