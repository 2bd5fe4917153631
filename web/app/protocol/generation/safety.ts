import { 创建元素 } from '../../../toolkit/base';
import { type 安全回答, 安全回答模式 } from '../../../toolkit/contracts/api/guide';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建双选切换 } from '../../shell/kit/two-way-toggle';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 安全筛查图标 } from '../guide-records';
import { 显示步骤页 } from './pages';
import type { 流程回答 } from './resume';

type 题目 = keyof 安全回答;
type 安全草稿 = NonNullable<流程回答['安全草稿']>;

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

export function 创建安全筛查题组(题目组: 题目[], 答案: 安全草稿, 变化时: () => void): HTMLElement {
  function 创建行(题: 题目): HTMLElement {
    const 选了 = (值: 'yes' | 'no') => {
      答案[题] = 值 === 'yes';
      const [新行, 有焦点] = [创建行(题), 行.matches(':focus-within')];
      行.replaceWith(新行);
      if (有焦点) 新行.querySelectorAll('button')[值 === 'yes' ? 0 : 1]?.focus();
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
    const 提醒 = 双语(
      '只给基础的清洁、保湿、防晒，建议先问医生。',
      'Basic cleansing, moisturizing and sunscreen only. Please ask a doctor first.',
    );
    const 行 = 创建元素('div', {
      className: 'safety-row',
      children: [
        创建元素('img', { src: 安全筛查图标[题], alt: '' }),
        创建元素('span', { children: 双语(...题目表[题].短) }),
        切换,
        答案[题] && 创建元素('p', { role: 'status', children: [创建线条图标('alert', 16), 提醒] }),
      ],
    });
    return 行;
  }
  return 创建元素('div', { children: 题目组.map(创建行) });
}

type 安全确认参数 = {
  上次答案: 安全回答 | null;
  男性: boolean;
  草稿: 安全草稿 | undefined;
  变化时(草稿: 安全草稿, 答全的: 安全回答 | undefined): void;
};

/** 答 null 是返回。上次答过、这次还没动过的人，可以一下沿用。 */
export function 显示安全确认(
  容器: HTMLElement,
  { 上次答案, 男性, 草稿, 变化时 }: 安全确认参数,
): Promise<安全回答 | null> {
  return new Promise((答) => {
    const 题目组 = (Object.keys(题目表) as 题目[]).filter((题) => !男性 || 题 !== 'pregnancy');
    const 可沿用 = 草稿 ? null : 上次答案;
    // 替男性填的“否”不进草稿：退回去改了性别，这一题要真的问。
    const 答案: 安全草稿 = { ...(草稿 ?? 可沿用) };
    const 答全的 = (某份: 安全草稿 | null = 答案) =>
      安全回答模式.safeParse({ ...某份, ...(男性 && { pregnancy: false }) }).data;
    let 展开 = !可沿用;
    const 题组 = 创建安全筛查题组(题目组, 答案, () => {
      变化时({ ...答案 }, 答全的());
      更新();
    });
    const 主按钮 = 创建按钮('', { 大小: '大', 通栏: true, onclick: () => 答(答全的(展开 ? 答案 : 可沿用) ?? null) });
    const 展开按钮 =
      可沿用 &&
      创建元素('button', {
        type: 'button',
        className: 'kit-row safety-more',
        onclick: () => {
          轻触反馈();
          展开 = !展开;
          更新();
        },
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
      展开按钮?.setAttribute('aria-expanded', String(展开));
      主按钮.textContent = 展开 ? 翻译固定文案('下一步') : 双语('和上次一样，没变', 'Same as last time');
      主按钮.disabled = 展开 && !答全的();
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
      内容: [展开按钮, 题组],
      主按钮,
      返回: () => 答(null),
    });
  });
}
