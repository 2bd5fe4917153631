/*
 * Shows two screens in a container: the wait for a photo analysis running in the background, and
 * the finished skin report. 肤质后台分析画面 redraws on each state change and resolves once there is
 * nothing left to wait for, or when the user leaves or chooses a retake. 展示肤质报告 may play a few
 * timed steps, then reveals the picture and explains each dimension, resolving with where to go
 * next. Both draw through 画, which replaces whatever the container held.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 用户档案 } from '../../shell/data/profiles';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 创建引导页框, 吉祥物姿势图, type 引导页配置 } from '../../shell/kit/guided-page';
import { 创建像素加载画布 } from '../../shell/kit/pixel-scene/canvas';
import { 创建步骤行 } from '../../shell/kit/step-row';
import { 减弱动效中 } from '../../shell/layers/motion';
import {
  丢弃肤质后台分析,
  久等以后,
  照片质量错误,
  监听肤质后台状态,
  肤质后台状态,
  肤质后台错误,
  重试肤质后台分析,
} from './background';
import { 在意的困扰 } from './concerns';
import { 创建肤质流程样式, 块, 宽按钮, 小字, 小标题 } from './controls';
import { 夹, 逐帧 } from './frames';
import { 创建提示列表, 创建肤质摘要, 肤质图鉴地址, 肤质档案样式 } from './result-page';
import { 创建卡片揭示, 揭示时刻 } from './reveal';
import { 翻译固定文案 } from './texts';
import { 分界, 是肤质代码, 维度们, 维度字母, 维度词, 肤质画像表, 肤质结果的, 补齐分数, 说 } from './types';

/**
 * --朝向 lets a bar fill leftwards from the middle; without it the gradient runs left to right. The
 * -8px margin centres the 16px knob on its position.
 */
const 报告样式 = css`
  .skin-track {
    position: relative;
    height: 8px;
    border-radius: 4px;
    background: var(--轨道颜色);
  }
  .skin-track i {
    position: absolute;
    top: 0;
    height: 100%;
    border-radius: 4px;
    background: linear-gradient(var(--朝向, 90deg), var(--进度环起色), var(--进度环终色));
  }
  .skin-track b {
    position: absolute;
    top: -4px;
    width: 16px;
    height: 16px;
    margin-left: -8px;
    border: 3px solid #fff;
    border-radius: 50%;
    background: var(--进度环终色);
    box-shadow: var(--浅阴影);
  }
  .skin-dimension {
    display: grid;
    grid-template-columns: 64px 1fr 64px;
    align-items: center;
    gap: 4px 10px;
    font-size: var(--字号-小);
    font-weight: 700;
    line-height: 1.25;
  }
  .skin-dimension > span:last-of-type {
    text-align: right;
  }
  .skin-dimension p {
    grid-column: 1 / -1;
    font-weight: 400;
  }
`;

function 画(容器: HTMLElement, 配置: Omit<引导页配置, '步骤'>): HTMLElement {
  const 页 = 创建引导页框({ 步骤: 1, ...配置 });
  容器.replaceChildren(创建肤质流程样式(肤质档案样式, 报告样式), 页);
  return 页;
}

/** 等移交出去的照片分析；没有要等的就立刻答复。退回去的人，分析还在继续。 */
export function 肤质后台分析画面(容器: HTMLElement, 可返回 = false): Promise<'完成' | '重拍' | 'close'> {
  return new Promise((答复) => {
    // 结束 comes first because it stops listening. If discarding changed the state while 跟上 was
    // still subscribed, it could read '无' and answer '完成' instead.
    const 重拍 = () => {
      结束('重拍');
      丢弃肤质后台分析();
    };
    let 页: HTMLElement | undefined;
    // Starts as a no-op so that 跟上 can cancel the previous timer without checking whether there
    // was one.
    let 不等 = () => {};
    const 跟上 = (久等 = false) => {
      // Cancelling before anything else leaves at most one long-wait timer pending, however often
      // the state changes.
      不等();
      const 状态 = 肤质后台状态();
      // 容器已经给了别的页面，就不再往里画。
      if (页 && !页.isConnected) return 不听();
      if (状态 === '无' || 状态 === '已保存') return 结束('完成');
      // 每一次分析各等各的：重试的那一次从头等起。
      if (状态 === '分析中' && !久等) 不等 = 久等以后(() => 跟上(true));
      // The new page is remembered so that the next call can tell whether the container has since
      // been given to something else.
      页 = 画(容器, {
        标题: 双语('照片分析', 'Photo analysis'),
        姿势: 吉祥物姿势图.托腮,
        返回: 可返回 ? () => 结束('close') : null,
        ...(状态 === '失败' ? 失败卡(重拍) : 等待卡(久等 ? 重拍 : null)),
      });
    };
    const 不听 = 监听肤质后台状态(() => 跟上());
    const 结束 = (结局: '完成' | '重拍' | 'close') => {
      不听();
      不等();
      答复(结局);
    };
    // The first call has to come last: it may finish at once, and 结束 and 不听 are constants that
    // can't be used before their lines have run.
    跟上();
  });
}

/**
 * A null 换条路 means the wait is still ordinary: the text is reassuring and there is no button. Once
 * the wait runs long, the same card explains the choices and offers the way out.
 */
const 等待卡 = (换条路: (() => void) | null) => ({
  气泡: 翻译固定文案('再等我一下下。'),
  卡内容: 创建元素('div', {
    className: 'skin-centre',
    role: 'status',
    children: [
      创建像素加载画布('loading'),
      小标题(双语('还在分析你的照片', 'Still analyzing your photo')),
      小字(
        换条路
          ? 双语(
              '这次比平时久。可以接着等，也可以换张照片，或者改用图片对比。',
              'This is taking longer than usual. Keep waiting, take another photo or compare pictures instead.',
            )
          : 双语('一般十几秒就好', 'Usually takes about ten seconds'),
      ),
    ],
  }),
  主按钮: 换条路 ? 宽按钮(双语('换一种方式', 'Try another way'), 换条路) : undefined,
});

function 失败卡(重拍: () => void) {
  const 错误 = 肤质后台错误();
  const 重新拍照 = 翻译固定文案('重新拍照');
  const 气泡 = 翻译固定文案('我们再试一次吧。');
  const 说明 = (标题: string, 文字: string) =>
    创建元素('div', { className: 'skin-centre', role: 'alert', children: [小标题(标题), 小字(文字)] });
  // A photo rejected for its quality would fail again, so this card offers a retake alone; other
  // failures below also offer a retry.
  if (错误 instanceof 照片质量错误)
    return {
      气泡,
      卡内容: 说明(
        双语('这张照片不太适合分析', 'This photo is not suitable'),
        取错误文字(错误, '') + 双语('，请重新拍一张', '. Please retake it'),
      ),
      主按钮: 宽按钮(重新拍照, 重拍),
    };
  return {
    气泡,
    卡内容: 说明(
      双语('照片分析没成功', 'Photo analysis did not work'),
      双语('你的回答已保存，可以重试', 'Your answers are saved. You can retry'),
    ),
    主按钮: 宽按钮(翻译固定文案('重试分析'), 重试肤质后台分析),
    次按钮: 宽按钮(重新拍照, 重拍, { 种类: '安静' }),
  };
}

function 困扰步骤文字(回答们: readonly string[]): string {
  // At most two concerns are named to keep the line short. With none, the empty string selects the
  // general sentence; the English text stays general either way.
  const 在意的 = 在意的困扰(回答们).slice(0, 2).join('、');
  return 双语(
    在意的 ? `正在结合你在意${在意的}这几点` : '正在结合你在意的皮肤问题',
    'Matching it with the skin concerns you picked',
  );
}

/** 分界落在正中间，所以两边的刻度不一样密。 */
const 分数位置 = (分数: number): number => 50 * (分数 < 分界 ? 夹(分数 / 分界) : 1 + 夹((分数 - 分界) / (10 - 分界)));

/**
 * The fill runs between the middle and the score's position. At position 30 it starts at 30% and
 * is 20% wide; at 70 it starts at 50% and is again 20% wide.
 */
function 创建维度条(左: string, 右: string, 分数: number, 解释: string): HTMLElement {
  const 位置 = 分数位置(分数);
  const 填充 = 创建元素('i', { style: { left: `${Math.min(位置, 50)}%`, width: `${Math.abs(位置 - 50)}%` } });
  // Left of the middle the gradient is turned round, so its end colour still meets the knob.
  if (位置 < 50) 填充.style.setProperty('--朝向', '270deg');
  return 块(
    'skin-dimension',
    创建元素('span', { children: 左 }),
    块('skin-track', 填充, 创建元素('b', { style: { left: `${位置}%` } })),
    创建元素('span', { children: 右 }),
    小字(解释),
  );
}

/** 答 false 表示没放完页面就不在了。 */
async function 播放肤质分析步骤(容器: HTMLElement, 档案: 用户档案, 时长 = 4000): Promise<boolean> {
  const 步骤们 = [
    { 文字: () => 翻译固定文案('正在整理你的回答'), 图片: 素材地址('等待步骤', 'questionnaire') },
    { 文字: () => 困扰步骤文字(档案.skinConcerns ?? []) },
    {
      文字: () => 双语('正在找属于你的那片风景', 'Finding the landscape that is yours'),
      图片: 素材地址('运动强度', 'walk'),
    },
  ];
  const [列表, 条] = [创建元素('div'), 创建元素('i', { style: { width: '4%' } })];
  画(容器, {
    标题: 翻译固定文案('肤质报告'),
    姿势: 吉祥物姿势图.思考,
    气泡: 翻译固定文案('让我想一想……'),
    卡内容: [块('skin-track', 条), 列表],
  });
  // No step count equals -1, so the first frame draws the list.
  let 画过 = -1;
  await 逐帧(列表, (毫秒) => {
    // The exponent makes progress slightly quicker at the start. Halfway through the time it is 1
    // - 0.5 ** 1.2, about 0.56; times three steps that is 1.69, so one step is done and the second
    // is current.
    const 进度 = 1 - (1 - 夹(毫秒 / 时长)) ** 1.2;
    const 完成 = Math.floor(进度 * 步骤们.length);
    条.style.width = `${Math.max(4, 100 * 进度)}%`;
    // Rows are rebuilt just when a step completes; doing it on each frame would restart whatever
    // the rows animate.
    if (完成 !== 画过)
      列表.replaceChildren(
        ...步骤们.slice(0, 完成 + 1).map((步, 序) => 创建步骤行(步, 序 < 完成 ? 'done' : 'now', 序 === 完成, 序 > 0)),
      );
    画过 = 完成;
    // The extra half second leaves all three steps visibly done before the report replaces them.
    return 毫秒 < 时长 + 500;
  });
  return 列表.isConnected;
}

/** `回放` 是回头看存着的报告：不在做计划的路上，也没有什么要再分析。 */
export async function 展示肤质报告(
  容器: HTMLElement,
  档案: 用户档案,
  { 可返回 = false, 回放 = false } = {},
): Promise<'next' | 'close'> {
  const 代码 = 档案.baumannType;
  // Without a valid code there is nothing to show, so the flow moves on and the container stays
  // untouched.
  if (!是肤质代码(代码)) return 'next';
  // Requesting the picture now lets it load while the steps play.
  new Image().src = 肤质图鉴地址(代码);
  // The order of the tests matters: replays and reduced motion skip the steps, and 'close' comes
  // back just when the page disappeared while they were playing.
  if (!回放 && !减弱动效中() && !(await 播放肤质分析步骤(容器, 档案))) return 'close';
  const 结果 = 肤质结果的(代码, 补齐分数(档案.baumannScores ?? {}));
  const { 画像, 维度, 注意 } = 肤质画像表[代码];
  const 摘要 = 创建肤质摘要(结果);
  摘要.append(创建元素('p', { children: 说(画像) }));
  // Listed in order of appearance, since each item's index sets its delay: with 揭示时刻 at 2.2 the
  // summary starts at 2.6s and the first dimension at 2.68s.
  const 揭晓的 = [
    摘要,
    ...维度们.map((维, 序) => {
      const [左, 右] = 维度字母[维];
      // 维度 is read by the same index as 维度们, so the two must stay in the same order. A missing
      // explanation becomes an empty line.
      return 创建维度条(说(维度词[左]), 说(维度词[右]), 结果.分数[维], 维度[序] ? 说(维度[序]) : '');
    }),
    创建元素('div', {
      children: [小标题(双语('平时留意这三件事', 'Three things to keep in mind')), 创建提示列表(注意.map(说))],
    }),
    小字(翻译固定文案('结果用于日常护理参考，不构成医疗诊断。')),
  ];
  // 名字等风景出来以后再说。
  for (const [序, 元素] of 揭晓的.entries()) 元素.style.animationDelay = `${揭示时刻 + 0.4 + 序 * 0.08}s`;
  return new Promise((答复) =>
    画(容器, {
      标题: 翻译固定文案('肤质报告'),
      姿势: 吉祥物姿势图.比耶,
      气泡: 双语('你的皮肤，是这样一片风景', 'Here’s the landscape of your skin'),
      留空进度: 回放,
      返回: 可返回 ? () => 答复('close') : null,
      卡内容: [创建卡片揭示(肤质图鉴地址(代码)), 揭晓的],
      主按钮: 宽按钮(翻译固定文案('继续'), () => 答复('next')),
    }),
  );
}
