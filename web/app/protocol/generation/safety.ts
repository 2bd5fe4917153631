import { 创建元素 } from '../../../toolkit/base';
import { type 安全回答, 说明书刚写好毫秒 } from '../../../toolkit/contracts/api/guide';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 创建流程占位背景 } from '../../shell/kit/flow-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建双选切换 } from '../../shell/kit/two-way-toggle';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键 } from '../../shell/storage-keys';
import { 安全筛查图标 } from '../guide-records';
import type { 步骤宿主 } from './layer';
import { 前进按钮, 显示步骤页 } from './pages';
import { 服务此刻, 读取生成预检 } from './precheck';
import { 读取生成流程续接 } from './resume';
import { 上次的安全, 作数的安全, 存生成设置, 此刻确认, 没确认的安全, type 答过的安全, 补全安全 } from './safety-rule';

type 题目 = keyof 安全回答;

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
  上次答案: 答过的安全 | undefined;
  档案: 用户档案 | null;
  草稿?: 答过的安全 | undefined;
  变化时?: (草稿: 答过的安全) => void;
};

/** 答 null 是返回。上次都答过、这次还没动过的人，可以一下沿用。 */
export function 显示安全确认(
  容器: HTMLElement,
  { 上次答案, 档案, 草稿, 变化时 }: 安全确认参数,
): Promise<答过的安全 | null> {
  return new Promise((答) => {
    const 题目组 = (Object.keys(题目表) as 题目[]).filter((题) => 档案?.gender !== 'male' || 题 !== 'pregnancy');
    const 可沿用 = !草稿 && 上次答案 && 补全安全(上次答案, 档案) ? 上次答案 : null;
    const 答案: 答过的安全 = { ...(草稿 ?? 可沿用) };
    let 展开 = !可沿用;
    const 题组 = 创建安全筛查题组(题目组, 答案, () => {
      变化时?.({ ...答案 });
      更新();
    });
    const 主按钮 = 前进按钮('', () => 答(展开 ? 答案 : 可沿用));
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
      主按钮.disabled = 展开 && !补全安全(答案, 档案);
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

/**
 * 计划照着草稿排，草稿照着那时的身体写：那些回答过了一天，或者人改到一半，先问有没有变化。
 * 答 back 是人还想再看看；变了就要重写。
 */
export async function 采纳前再确认(
  { 容器, 取消了 }: 步骤宿主,
  写于: number,
): Promise<'照排' | 'regenerate' | 'back' | 'close'> {
  const 用户id = 获得当前用户id() ?? '';
  const 草稿 = 没确认的安全(读取生成流程续接(用户id)?.状态补充);
  if (!草稿 && 服务此刻() - 写于 < 说明书刚写好毫秒) return '照排';
  容器.replaceChildren(创建流程占位背景(2, 双语('安全确认', 'Safety check')));
  const [档案, 预检] = await Promise.all([读取用户档案(), 读取生成预检()]);
  const 上次 = 上次的安全(档案);
  if (!草稿 && 作数的安全(上次, 档案)) return '照排';
  const 答的 = await Promise.race([显示安全确认(容器, { 上次答案: 上次, 档案, 草稿 }), 取消了]);
  if (答的 === 'cancel') return 'close';
  const 现在的 = 答的 && 补全安全(此刻确认(答的), 档案);
  if (!现在的) return 'back';
  await 存生成设置(预检.lastCategories, 现在的);
  // 改到一半的就是这一份：重写的时候不再问一遍。
  写入存储(用户键(每用户存储键.流程续接, 用户id), null);
  const 原来的 = 补全安全(上次, 档案);
  return (Object.keys(题目表) as 题目[]).every((题) => 原来的?.[题] === 现在的[题]) ? '照排' : 'regenerate';
}
