/*
 * Builds the pages that offer two ways on when generation cannot simply continue. Each exported
 * page supplies its texts and answer values to one shared builder, which fills the step's
 * container and resolves with the chosen value. It does not take the page away afterwards; what is
 * drawn next is up to the calling step.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 失败反馈 } from '../../shell/native/haptics';
import { 创建简单流程页 } from '../guide/blocks';
import { 没等到回答, 生成错误文案 } from '../preview/texts';
import type { 步骤宿主 } from './layer';
import { 翻译固定文案 } from './texts';

type 出路<答 extends string> = [答: 答, 文字: string];

/** 说一件事，给两条路；返回就是第二条。 */
function 显示两条路<答 extends string>(
  { 容器, 取消了 }: 步骤宿主,
  标题: string,
  文案: string,
  主: 出路<答>,
  次: 出路<答>,
): Promise<答 | 'cancel'> {
  return new Promise((答) => {
    // Cancellation and the buttons resolve the same promise, and the first one to do so wins;
    // later calls have no effect.
    void 取消了.then(答);
    const 按钮 = ([值, 文字]: 出路<答>, 种类: '主要' | '安静') =>
      创建按钮(文字, { 种类, 大小: 种类 === '主要' ? '大' : '中', 通栏: true, onclick: () => 答(值) });
    // 断着网时没有这张图。
    const 图: HTMLElement = 创建元素('img', { src: 素材地址('姿势', '托腮'), alt: '', onerror: () => 图.remove() });
    const 内容 = 块('flow-trouble', 图, 创建元素('p', { role: 'alert', children: 文案 }));
    const 底部 = [按钮(主, '主要'), 按钮(次, '安静')];
    容器.replaceChildren(创建简单流程页({ 标题, 内容: [内容], 返回: () => 答(次[0]), 底部 }));
  });
}

export function 显示生成错误页(宿主: 步骤宿主, 文案: string, 标题 = 双语('出了点问题', 'Something went wrong')) {
  失败反馈();
  return 显示两条路<'retry' | 'leave'>(
    宿主,
    标题,
    文案,
    ['retry', 双语('再试一次', 'Try again')],
    ['leave', 翻译固定文案('先退出')],
  );
}

export function 显示没做成(宿主: 步骤宿主, 错误: unknown, 兜底: string) {
  // Undefined, unlike null, lets the default title of the error page apply.
  const 标题 = 没等到回答(错误) ? 双语('还没等到回答', 'No answer yet') : undefined;
  return 显示生成错误页(宿主, 生成错误文案(错误, 兜底), 标题);
}

export const 显示草稿过期页 = (宿主: 步骤宿主, 标题: string, 说明: string) =>
  显示两条路<'regenerate' | 'back'>(
    宿主,
    标题,
    说明,
    ['regenerate', 翻译固定文案('重新生成')],
    ['back', 翻译固定文案('回到皮肤说明书')],
  );

/**
 * Runs through the error page, so it also gives the failure feedback and answers with retry, leave
 * or cancel.
 */
export const 显示还在处理页 = (宿主: 步骤宿主) =>
  显示生成错误页(
    宿主,
    双语(
      '这次等得比平时久。可以再试一次接着等，也可以先退出，排好后会替你留着。',
      'This is taking longer than usual. Try again to keep waiting, or leave and your plan will be kept.',
    ),
    双语('还在处理中', 'Still working'),
  );

/** 不同意用 AI 的人：计划做不了，别的都还能用。 */
export const 显示不用AI页 = (宿主: 步骤宿主) =>
  显示两条路<'home' | 'back'>(
    宿主,
    双语('先不用 AI', 'Without AI for now'),
    双语(
      '护肤计划要由 AI 来写，先不做也没关系。饮食记录、护肤架和小窝照样能用；想好了，从首页的卡片随时回来。',
      'Your plan is written by AI. You can skip it for now: your food log, shelf and nest still work. Start any time from Home.',
    ),
    ['home', 双语('先去首页', 'Go to Home')],
    ['back', 双语('再想想', 'Back')],
  );
