/*
 * Draws the question pages of the generation flow: categories, skincare, the checklist and the
 * opening of a repeat round. Each function replaces the container's content and returns a promise
 * that settles with the button pressed. The pages save nothing and request nothing; the caller
 * acts on the answer. Once a forward button is pressed the page stays locked, so the caller has to
 * draw something new afterwards.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import type { 生成预检 } from '../../../toolkit/contracts/api/guide';
import type { 计划类别 } from '../../../toolkit/contracts/guide-document';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 资料步骤 } from '../../questions/onboarding/step-names';
import { 取清单项, type 清单种类 } from '../../shell/kit/checklist';
import { 创建列表行, 创建按钮 } from '../../shell/kit/controls';
import { 创建引导页框, 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触反馈, 选中反馈 } from '../../shell/native/haptics';
import { 计划类别图标 } from '../guide-records';
import { 列出名称 } from '../preview/texts';
import { 翻译固定文案 } from './texts';

type 步骤页 = {
  阶段: number;
  标题: string;
  姿势: 素材名<'姿势'>;
  气泡: string;
  内容: 子内容;
  主按钮: HTMLElement;
  次按钮?: HTMLElement;
  返回(): void;
};

export function 显示步骤页(容器: HTMLElement, { 阶段, 姿势, 内容, ...其余 }: 步骤页): void {
  // Whatever was in the container is dropped. If an earlier page had not been answered, its
  // promise stays unsettled.
  容器.replaceChildren(创建引导页框({ ...其余, 步骤: 阶段, 姿势: 吉祥物姿势图[姿势], 卡内容: 内容 }));
}

/** 按下去以后流程可能要问服务：按钮一直忙到换页，另外的去处也先不能按。 */
export function 前进按钮(文字: string, 动作: () => void, 种类: '主要' | '安静' = '主要'): HTMLButtonElement {
  const 按钮 = 创建按钮(文字, {
    种类,
    大小: 种类 === '主要' ? '大' : '中',
    通栏: true,
    onclick: () => {
      轻触反馈();
      按钮.ariaBusy = 'true';
      按钮.disabled = true;
      // The query takes in the footer buttons, this one included, and the back button. Nothing
      // here enables them again: the page is expected to be replaced.
      const 去处们 = 按钮
        .closest('.guided-page')
        ?.querySelectorAll<HTMLButtonElement>('footer button, [data-focus="back"]');
      for (const 去处 of 去处们 ?? []) 去处.disabled = true;
      动作();
    },
  });
  return 按钮;
}

/**
 * The empty alt marks the picture as decoration, so a screen reader goes straight to the text
 * beside it.
 */
const 图 = (src: string) => 创建元素('img', { src, alt: '', draggable: false });
const 勾 = () => 创建元素('span', { className: 'flow-tick', children: 创建线条图标('check', 14, 3) });
const 各行 = (行们: HTMLElement[]) => 创建元素('div', { className: 'flow-rows', children: 行们 });
const 一行 = (图片: string, 标题: string, 说明?: string) => 创建列表行({ 开头: 图(图片), 标题, 说明 });

type 文案 = [中文: string, 英文: string];
const 类别表: Record<计划类别, [名称: 文案, 说明: 文案]> = {
  护肤: [
    ['护肤', 'Skincare'],
    ['早晚用什么，按什么顺序', 'What to use, morning and night'],
  ],
  饮食: [
    ['饮食', 'Diet'],
    ['多吃一点什么，少吃一点什么', 'What to eat more and less of'],
  ],
  运动: [
    ['运动', 'Exercise'],
    ['每天动一动，量力而行', 'A little movement each day'],
  ],
  睡眠: [
    ['睡眠', 'Sleep'],
    ['几点睡，睡得怎么样', 'When and how well you sleep'],
  ],
  补剂: [
    ['补剂', 'Supplements'],
    ['手上的补剂什么时候吃', 'When to take the ones you have'],
  ],
};
/**
 * The key order of the table is both the order of the rows and the order in which chosen
 * categories are reported.
 */
const 类别们 = Object.keys(类别表) as 计划类别[];

export function 显示类别多选(
  容器: HTMLElement,
  起初: 计划类别[],
  变化时: (类别组: 计划类别[]) => void,
): Promise<'next' | 'close'> {
  return new Promise((答) => {
    // A copy, so tapping rows never alters the caller's array.
    const 选中 = new Set(起初);
    const 主按钮 = 前进按钮(翻译固定文案('下一步'), () => 答('next'));
    // At least one category is needed to go on; the same test runs again after each tap.
    主按钮.disabled = 选中.size === 0;
    const 行们 = 类别们.map((类别) => {
      const [名称, 说明] = 类别表[类别];
      const 行 = 创建元素('button', {
        className: 'kit-row',
        ariaPressed: String(选中.has(类别)),
        onclick: () => {
          选中反馈();
          // delete answers false when the item was not in the set, so this one line switches a row
          // on or off.
          if (!选中.delete(类别)) 选中.add(类别);
          行.ariaPressed = String(选中.has(类别));
          主按钮.disabled = 选中.size === 0;
          // Filtering the full list keeps table order whatever the tapping order: 睡眠 first and 护肤
          // second is still reported as 护肤, 睡眠.
          变化时(类别们.filter((项) => 选中.has(项)));
        },
        children: [
          图(计划类别图标[类别]),
          创建元素('span', {
            className: 'kit-row-text',
            children: [双语(...名称), 创建元素('small', { children: 双语(...说明) })],
          }),
          勾(),
        ],
      });
      return 行;
    });
    显示步骤页(容器, {
      阶段: 3,
      标题: 双语('计划里放些什么', 'What goes in your plan'),
      姿势: '歪头',
      气泡: 双语('想管哪些，都选上。', 'What should I help with? Pick any.'),
      内容: 各行(行们),
      主按钮,
      // The answer carries no selection. Changes have already been passed on through 变化时, so going
      // back does not undo them.
      返回: () => 答('close'),
    });
  });
}

export function 显示护肤品建议(
  容器: HTMLElement,
  { activeSkincare: 件数, lackingIngredients: 缺成分表的 = [], pendingAssets: 待确认 }: 生成预检,
): Promise<'add' | 'next' | 'close'> {
  return new Promise((答) => {
    // Adding and building swap places with the shelf: with nothing on it, adding is the main
    // button and skipping the quiet one; with one item or more, building comes first.
    const 添加 = (种类?: '安静') =>
      前进按钮(件数 > 0 ? 双语('再加几件', 'Add more') : 双语('添加护肤品', 'Add my skincare'), () => 答('add'), 种类);
    // Skipping answers 'next' just as building does. The caller has to look at the shelf count to
    // tell them apart.
    const 生成 = (种类?: '安静') =>
      前进按钮(件数 > 0 ? 双语('开始生成', 'Build my guide') : 双语('先跳过', 'Skip for now'), () => 答('next'), 种类);
    const 架子 = 块(
      'flow-shelf',
      [计划类别图标.护肤, 素材地址('清单', '面霜'), 素材地址('安全筛查', 'acneMedication')].map(图),
    );
    显示步骤页(容器, {
      阶段: 3,
      标题: 翻译固定文案('你的护肤品'),
      姿势: 件数 > 0 ? '比耶' : '招手',
      气泡:
        件数 === 0
          ? 双语('加上在用的护肤品，计划会更准。', 'Add what you use and your plan will fit better.')
          : 缺成分表的.length > 0
            ? 双语(
                `架上有 ${件数} 件护肤品，${缺成分表的.length} 件还差成分表。`,
                `${件数} on your shelf, ${缺成分表的.length} without an ingredient list.`,
              )
            : 双语(
                `架上有 ${件数} 件护肤品，我按它们来排。`,
                `I'll plan around the ${件数 === 1 ? 'one' : 件数} on your shelf.`,
              ),
      内容: [
        架子,
        缺成分表的.length > 0 &&
          创建元素('p', {
            className: 'flow-note',
            children: 双语(
              `${列出名称(缺成分表的)}还没有成分表，补上才排得进计划。`,
              `No ingredient list yet: ${列出名称(缺成分表的)}. Add it and the plan can include it.`,
            ),
          }),
        待确认 > 0 &&
          创建元素('p', {
            className: 'flow-note',
            role: 'status',
            children: 双语(`还有 ${待确认} 件等你确认。`, `${待确认} still to confirm.`),
          }),
        各行([
          一行(
            素材地址('等待步骤', 'default'),
            双语('哪些适合你', 'Which ones suit you'),
            双语('每一件都给个说法', 'A verdict on every product'),
          ),
          一行(
            素材地址('等待步骤', 'questionnaire'),
            双语('什么时候用', 'When to use them'),
            双语('早晚的顺序都排好', 'In order, morning and night'),
          ),
        ]),
      ],
      主按钮: 件数 > 0 ? 生成() : 添加(),
      次按钮: 件数 > 0 ? 添加('安静') : 生成('安静'),
      返回: () => 答('close'),
    });
  });
}

/** 按走到的先后。 */
const 清单步骤: [清单种类, 资料步骤[]][] = [
  ['肤质测试', ['肤质测试']],
  ['基本信息', ['性别昵称', '出生年份', '基本信息']],
  ['生理期', ['生理期']],
  ['加护肤品', []],
];

export function 显示准备清单(
  容器: HTMLElement,
  缺少: 资料步骤[],
  { 男性, 有护肤品 }: { 男性: boolean; 有护肤品: boolean },
): Promise<'next' | 'close'> {
  return new Promise((答) => {
    // For a man the 生理期 row is left out, so three rows are shown where others see four.
    const 行们 = 清单步骤
      .filter(([种类]) => !男性 || 种类 !== '生理期')
      .map(([种类, 步骤们]) => {
        const { 标题, 说明, 图标 } = 取清单项(种类);
        // A row is done when none of its steps is missing: lacking just 出生年份 keeps the whole 基本信息
        // row open. 加护肤品 has no steps, and an empty list would always count as done, so it goes by
        // the shelf.
        const 好了 = 种类 === '加护肤品' ? 有护肤品 : !步骤们.some((步) => 缺少.includes(步));
        const 行 = 一行(图标, 标题, 好了 ? 翻译固定文案('已完成') : 说明);
        if (好了) 行.dataset.state = 'done';
        // The tick is put in every row; data-state is what tells the finished ones apart.
        行.append(勾());
        return 行;
      });
    显示步骤页(容器, {
      阶段: 2,
      标题: 双语('准备一下', 'Getting ready'),
      姿势: '竖食指',
      气泡:
        缺少.length > 0
          ? 双语('还差一点资料，补齐就能开始。', 'A few details to go, then we can start.')
          : 双语('都齐了，我们继续。', 'All there. On we go.'),
      内容: 各行(行们),
      主按钮: 前进按钮(缺少.length > 0 ? 双语('去补齐', 'Fill them in') : 翻译固定文案('下一步'), () => 答('next')),
      // Leaving is always possible here, even when details are missing.
      返回: () => 答('close'),
    });
  });
}

/**
 * Announces the three things that will be checked and asks nothing itself; the rows are plain rows
 * without a handler.
 */
export function 显示再次生成起始(容器: HTMLElement): Promise<'next' | 'close'> {
  return new Promise((答) =>
    显示步骤页(容器, {
      阶段: 2,
      标题: 双语('新的七天', 'A new seven days'),
      姿势: '招手',
      气泡: 双语('你的资料我都记得，确认三件事就好。', 'I remember you. Just three things to check.'),
      内容: [
        各行([
          一行(素材地址('等待步骤', 'allergy'), 双语('身体有没有变化', 'Any changes to your health')),
          一行(素材地址('等待步骤', 'questionnaire'), 双语('这一期想管哪些', 'What to focus on')),
          一行(素材地址('清单', '面霜'), 双语('手上的护肤品', 'The skincare you have')),
        ]),
        创建元素('p', {
          className: 'flow-note',
          children: 双语(
            '确认新的说明书之前，原来的计划不会变。',
            'Your current plan stays until you confirm the new guide.',
          ),
        }),
      ],
      主按钮: 前进按钮(翻译固定文案('开始'), () => 答('next')),
      返回: () => 答('close'),
    }),
  );
}
