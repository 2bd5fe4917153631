/*
 * Shows the safety questions and, before a guide is adopted, decides whether they must be shown.
 * The rule module owns the answers: 显示安全确认 gets one 答案 object from 摆出安全题, the rows change it in
 * place, and 点了 or 确认 stores it, so that object must not be replaced by a copy. 采纳前再确认 hands 排计划之前
 * a callback that opens the page only when asking is needed, and turns a cancel into “close”.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 安全回答 } from '../../../toolkit/contracts/api/guide';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 用户档案 } from '../../shell/data/profiles';
import { 创建流程占位背景 } from '../../shell/kit/flow-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建双选切换 } from '../../shell/kit/two-way-toggle';
import { 轻触再 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 安全筛查图标 } from '../guide-records';
import type { 步骤宿主 } from './layer';
import { 前进按钮, 显示步骤页 } from './pages';
import { 排计划之前, 摆出安全题, type 答过的安全, 该问的题 } from './safety-rule';

type 题目 = keyof 安全回答;

/**
 * The short text goes on the row and into the summary of last time; the full question goes to the
 * toggle.
 */
const 题目表: Record<题目, { 短: [string, string]; 全: [string, string] }> = {
  pregnancy: {
    短: ['怀孕、备孕或哺乳中', 'Pregnant, trying or nursing'],
    全: ['你正在怀孕、备孕或哺乳吗？', 'Are you pregnant, trying to conceive or breastfeeding?'],
  },
  acneMedication: {
    短: ['在用祛痘处方药', 'On prescription acne medicine'],
    全: ['你正在用治疗痘痘的处方药吗？', 'Are you using prescription acne medicine?'],
  },
  activeCondition: {
    短: ['皮炎、湿疹等正在发作', 'Eczema or rosacea flaring'],
    全: ['湿疹、皮炎或玫瑰痤疮正在发作吗？', 'Is eczema, dermatitis or rosacea flaring right now?'],
  },
  recentProcedure: {
    短: ['两周内做过医美', 'Skin procedure in the last 2 weeks'],
    全: [
      '最近两周做过激光、刷酸等医美项目吗？',
      'Have you had a laser, peel or other procedure in the last two weeks?',
    ],
  },
  severeLesion: {
    短: ['有破溃、化脓或大片红肿', 'Open, oozing or swollen skin'],
    全: ['脸上有破溃、化脓或大片红肿吗？', 'Do you have open, oozing or badly swollen skin on your face?'],
  },
};

export function 创建安全筛查题组(题目组: 题目[], 答案: 答过的安全, 变化时: () => void): HTMLElement {
  function 创建行(题: 题目): HTMLElement {
    const 选了 = (值: 'yes' | 'no') => {
      答案[题] = 值 === 'yes';
      // Focus is checked before the row is replaced, because taking it out of the page loses the
      // focus. The new row then focuses the button just chosen, 0 for yes and 1 for no.
      const [新行, 有焦点] = [创建行(题), 行.matches(':focus-within')];
      行.replaceWith(新行);
      if (有焦点) 新行.querySelectorAll('button')[值 === 'yes' ? 0 : 1]?.focus();
      // Runs after 答案 holds the new value, since the callback stores that object and decides
      // whether the main button may be enabled.
      变化时();
    };
    const 切换 = 创建双选切换(
      [
        { 值: 'yes', 文字: 双语('是', 'Yes'), 选中色: 'var(--警告颜色)' },
        { 值: 'no', 文字: 双语('否', 'No'), 选中色: 'var(--主色调)' },
      ],
      答案[题] === undefined ? null : 答案[题] ? 'yes' : 'no',
      选了,
      双语(...题目表[题].全),
      100,
    );
    // The row is rebuilt on every choice so that the warning appears with “yes” and is gone with
    // “no”.
    const 行 = 块(
      'safety-row',
      创建元素('img', { src: 安全筛查图标[题], alt: '' }),
      创建元素('span', { children: 双语(...题目表[题].短) }),
      切换,
      答案[题] &&
        创建元素('p', {
          role: 'status',
          children: [创建线条图标('alert', 16), 翻译固定文案('只给基础的清洁、保湿、防晒，建议先问医生。')],
        }),
    );
    return 行;
  }
  return 创建元素('div', { children: 题目组.map(创建行) });
}

/** 每一项都说出来：刚怀孕的人读到这两个字，才想得起哪里变了。 */
const 上次的回答 = (题目组: 题目[], 答案: 答过的安全): string =>
  [
    双语('上次你说：', 'Last time you said:'),
    ...题目组.map((题) => 双语(...题目表[题].短) + (答案[题] ? 双语('：是', ': yes') : 双语('：否', ': no'))),
  ].join('\n');

/** 答 false 是返回。 */
export function 显示安全确认(容器: HTMLElement, 用户id: string, 档案: 用户档案 | null): Promise<boolean> {
  return new Promise((答) => {
    const 题目组 = 该问的题(档案);
    const { 答案, 答全了, 可沿用, 点了, 确认 } = 摆出安全题(用户id, 档案);
    // Questions start folded only when there is a complete, confirmed answer to reuse.
    let 展开 = !可沿用;
    const 题组 = 创建安全筛查题组(题目组, 答案, () => {
      点了();
      // 改过了，就不能再收起来说“没变”。
      展开按钮.disabled = true;
      更新();
    });
    const 主按钮 = 前进按钮('', () => {
      确认();
      答(true);
    });
    // Built once from the answers at opening. It is not seen out of date: answers change only
    // while it is hidden, and after a change it stays hidden.
    const 上次的 = 创建元素('p', { className: 'safety-last', children: 上次的回答(题目组, 答案) });
    const 展开按钮 = 创建元素('button', {
      className: 'kit-row safety-more',
      onclick: 轻触再(() => {
        展开 = !展开;
        更新();
      }),
      children: [
        创建线条图标('document', 20),
        创建元素('span', {
          className: 'kit-row-text',
          children: 双语(`想修改？展开 ${题目组.length} 个问题`, `Want to change? Show ${题目组.length} questions`),
        }),
        创建线条图标('chevron-down', 18),
      ],
    });
    function 更新(): void {
      题组.hidden = !展开;
      上次的.hidden = 展开;
      展开按钮.ariaExpanded = String(展开);
      主按钮.textContent = 展开 ? 翻译固定文案('下一步') : 双语('和上次一样，没变', 'Same as last time');
      // Folded answers are known to be complete, so only the open list can block the button.
      主按钮.disabled = 展开 && !答全了();
    }
    更新();
    显示步骤页(容器, {
      阶段: 2,
      标题: 双语('安全确认', 'Safety check'),
      姿势: '竖食指',
      气泡: 可沿用
        ? 双语('有什么变化吗？', 'Anything changed?')
        : 双语(
            '这几项关系到哪些成分能用，请如实选。',
            'These decide which ingredients are safe for you, so answer honestly.',
          ),
      内容: [...(可沿用 ? [上次的, 展开按钮] : []), 题组],
      主按钮,
      返回: () => 答(false),
    });
  });
}

export async function 采纳前再确认(
  { 容器, 取消了 }: 步骤宿主,
  写于: number,
): Promise<'照排' | 'regenerate' | 'back' | 'close'> {
  const 用户id = 获得当前用户id() ?? '';
  // 多半马上就知道了：那样说明书一直在眼前。
  const 久了 = setTimeout(() => 容器.replaceChildren(创建流程占位背景(2, 双语('安全确认', 'Safety check'))), 300);
  const 问 = (档案: 用户档案 | null) => {
    // Otherwise the placeholder could replace the questions when its 300 ms run out.
    clearTimeout(久了);
    return 显示安全确认(容器, 用户id, 档案);
  };
  const 结果 = await Promise.race([排计划之前(用户id, 写于, 问), 取消了]).finally(() => clearTimeout(久了));
  return 结果 === 'cancel' ? 'close' : 结果;
}
