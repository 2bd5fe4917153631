import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建引导页框, 可在标点后断行, 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建像素加载画布 } from '../../shell/kit/pixel-scene/canvas';
import { 选中反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import {
  创建上一题按钮,
  创建勾选项按钮,
  创建测肤流程头,
  创建测肤进度条,
  块,
  小字,
  小标题,
  插图,
  轻触后,
  type 进度请求,
} from './controls';
import { 测肤模式 } from './marks';
import { 肤质图片题组, 补充问卷题组, type 题目 } from './questions';
import { 翻译固定文案 } from './texts';
import { type 维度, 说 } from './types';

export function 创建问题气泡(问题: string, 姿势 = 吉祥物姿势图.托腮): HTMLElement {
  return 创建元素('section', {
    className: 'skin-question-hero',
    children: [
      创建元素('h2', {
        className: 'skin-question-bubble',
        id: 'skin-current-question',
        tabIndex: -1,
        children: 可在标点后断行(问题),
      }),
      插图(姿势, 姿势 === 吉祥物姿势图.托腮 ? 翻译固定文案('托腮思考的 Mirvo') : ''),
    ],
  });
}

const 预取过的 = new Map<string, HTMLImageElement>();
/** 下一题的图，趁这一题还在看的时候取来。 */
function 预取图片组(序号: number): void {
  for (const { 地址 } of 肤质图片题组[序号]?.图片组 ?? []) if (!预取过的.has(地址)) 预取过的.set(地址, 插图(地址));
}

type 入口配置 = {
  现有类型: string | null | undefined;
  /** 三个小问题答过，只是照片没有了。 */
  答过了: boolean;
  拍照(): unknown;
  对比(): void;
  关闭(): void;
};

export function 创建选择方式页({ 现有类型, 答过了, 拍照, 对比, 关闭 }: 入口配置): HTMLElement {
  预取图片组(0);
  const 卡 = (图: string, 标题: string, 说明: string, 动作: () => unknown) =>
    创建元素('button', {
      type: 'button',
      className: 'skin-entry',
      onclick: 轻触后(动作),
      children: [
        插图(图),
        创建元素('span', { children: [创建元素('b', { children: 标题 }), 创建元素('small', { children: 说明 })] }),
        创建线条图标('arrow-right', 16),
      ],
    });
  const 卡内容 = [
    有远端服务 &&
      卡(
        素材地址('清单', '相机'),
        翻译固定文案('拍照智能分析'),
        翻译固定文案('拍摄一张清晰正脸照片，AI 观察可见肤质，再通过 3 个问题校准结果。'),
        拍照,
      ),
    卡(
      素材地址('肤况', 'skin-tzone-normal'),
      翻译固定文案('图片对比测试'),
      翻译固定文案('不上传自己的照片，对照 4 组肤质照片选择最接近的状态，再回答 3 个校准问题。'),
      对比,
    ),
    小字(翻译固定文案('检测结果仅用于日常护理参考，不代替专业诊断。')),
    现有类型 &&
      小字(
        双语(
          `当前档案：${现有类型}。重新检测后可覆盖保存。`,
          `Current profile: ${现有类型}. A new assessment can replace it when saved.`,
        ),
      ),
  ];
  const 标题 = 翻译固定文案('肤质测试');
  const 平常问 = 测肤模式.生成流程禁止退出
    ? 双语('选一种方式测肤质，测完给你报告', 'Pick a way to test, and I will give you a skin report')
    : 翻译固定文案('想用哪种方式了解肤质？');
  const 气泡 = 答过了
    ? 双语('你的回答我都留着，选一种方式接着来。', 'I kept your answers. Pick a way to carry on.')
    : 平常问;
  if (测肤模式.测肤在生成流程中)
    return 创建引导页框({ 步骤: 1, 返回: 关闭, 标题, 姿势: 吉祥物姿势图.竖食指, 气泡, 卡内容 });
  return 创建元素('main', {
    className: 'skin-flow-page',
    children: [
      创建测肤流程头(标题, 翻译固定文案('鲍曼四维肤质档案'), 关闭),
      创建问题气泡(气泡, 吉祥物姿势图.竖食指),
      卡内容,
    ],
  });
}

type 题页 = {
  标题: string;
  说明: string;
  气泡: string;
  问题: string;
  进度: HTMLElement | null;
  内容: 子内容;
  底部?: string;
  关闭(): void;
  返回: (() => void) | null;
};

/** 同一道题，在生成流程里是一张卡，单独打开时是一整页。 */
function 创建题页({ 标题, 说明, 气泡, 问题, 进度, 内容, 底部, 关闭, 返回 }: 题页): HTMLElement {
  if (测肤模式.测肤在生成流程中) {
    const 题头 = Object.assign(小标题(问题), { id: 'skin-current-question', tabIndex: -1 });
    return 创建引导页框({ 步骤: 1, 标题, 姿势: 吉祥物姿势图.托腮, 气泡, 返回, 卡内容: [进度, 题头, 内容] });
  }
  return 创建元素('main', {
    className: 'skin-flow-page skin-question-page skin-questionnaire-page',
    children: [
      创建测肤流程头(标题, 说明, 关闭),
      进度,
      创建问题气泡(问题),
      内容,
      创建上一题按钮(返回),
      底部 && 小字(底部),
    ],
  });
}

/** 一页只答一次：标出所选，等进度条走完再交出去。 */
function 选定(按钮们: HTMLButtonElement[], 序: number): void {
  for (const [位, 按钮] of 按钮们.entries()) {
    按钮.ariaPressed = String(位 === 序);
    按钮.classList.toggle('selected', 位 === 序);
    按钮.disabled = true;
  }
  const 页 = 按钮们[序]?.closest('.guided-page, .skin-flow-page');
  for (const 返回 of 页?.querySelectorAll<HTMLButtonElement>('.skin-previous, [data-focus="back"]') ?? [])
    返回.disabled = true;
}

export function 渲染图片对比题(
  序号: number,
  回答: (维度: 维度, 分数: number) => void,
  关闭: () => void,
  返回: (() => void) | null,
  已选分数?: number,
  记录选项?: { 标题: string; 说明: string; 底部提示: string },
): HTMLElement {
  const 组 = 肤质图片题组[序号];
  if (!组) throw new Error('肤质图片题号越界');
  预取图片组(序号 + 1);
  const 进度 = 创建测肤进度条({
    对比总数: 肤质图片题组.length,
    补充总数: 记录选项 ? 0 : 补充问卷题组.length,
    当前: { 组: '对比', 序号 },
  });
  const 按钮们: HTMLButtonElement[] = 组.图片组.map(({ 地址, 标签, 说明, 分数 }, 序) =>
    创建元素('button', {
      type: 'button',
      className: 分数 === 已选分数 ? 'skin-picture-choice selected' : 'skin-picture-choice',
      ariaLabel: `${说(标签)}${双语('，', ', ')}${说(说明)}`,
      ariaPressed: String(分数 === 已选分数),
      children: [
        插图(地址),
        创建元素('b', { children: 说(标签) }),
        创建元素('small', { children: 说(说明) }),
        创建元素('span', { children: 创建线条图标('check', 14, 3) }),
      ],
      onclick: () => {
        选中反馈();
        播放音效('选项选中', { 音高序号: 序 });
        选定(按钮们, 序);
        进度.完成当前题(() => 回答(组.维度, 分数));
      },
    }),
  );
  return 创建题页({
    标题: 记录选项?.标题 ?? 翻译固定文案('肤质快测'),
    说明: 记录选项?.说明 ?? 翻译固定文案('不用拍照，也能了解你的肤感'),
    气泡: 说(组.气泡),
    问题: 说(组.提示),
    进度: 进度.元素,
    内容: [
      块(按钮们.length === 3 ? 'skin-pictures skin-three' : 'skin-pictures', 按钮们),
      小字(翻译固定文案('点选最接近的一项，继续下一题')),
    ],
    底部: 记录选项?.底部提示 ?? 翻译固定文案('第一步 · 4 组图片对比 → 第二步 · 3 个小问题'),
    关闭,
    返回,
  });
}

type 问题配置 = Pick<题页, '说明' | '关闭' | '返回'> & {
  /** 没有题目，就是答完了在等照片。 */
  题目: 题目 | null;
  进度: 进度请求;
  已选分数: number | undefined;
  状态区: HTMLElement | null;
  没分析成: boolean;
  回答(分数: number): void;
};

export function 创建问题页({ 题目, 进度: 请求, 已选分数, 状态区, 没分析成, 回答, ...其余 }: 问题配置): HTMLElement {
  const 进度 = 创建测肤进度条({ ...请求, 完成文字: 双语('问题答完啦', 'All answered') });
  const 按钮们: HTMLButtonElement[] = (题目?.选项组 ?? []).map(({ 标签, 分数 }, 序) =>
    创建勾选项按钮(说(标签), 分数 === 已选分数, () => {
      选定(按钮们, 序);
      进度.完成当前题(() => 回答(分数));
    }),
  );
  return 创建题页({
    ...其余,
    标题: 翻译固定文案('肤质测试'),
    气泡: 题目
      ? 双语('凭平时的感觉选就好', 'Just go with what is usual for you')
      : 没分析成
        ? 双语('我们再试一次吧。', 'Let us try again.')
        : 双语('再等我一下下。', 'Just a moment.'),
    问题: 题目 ? 说(题目.问题) : 双语('就差照片这一步了', 'Only the photo is left'),
    进度: 进度.元素,
    内容: [题目 && 块('skin-question-options', 按钮们), 状态区],
  });
}

export type 分析状态 = '未开始' | '分析中' | '完成' | '失败';
type 状态内容 = {
  状态: 分析状态;
  答完了: boolean;
  预览: string | null;
  错误: string;
  是质量问题: boolean;
  按钮们: HTMLElement[];
};

/** 浏览器显示不了的照片不留一个破图标。 */
function 创建预览(地址: string): HTMLImageElement {
  const 图 = 插图(地址);
  图.onerror = () => 图.remove();
  return 图;
}

export function 创建分析状态({ 状态, 答完了, 预览, 错误, 是质量问题, 按钮们 }: 状态内容): HTMLElement {
  const 原因 = 错误.trim().replace(/[。．.！!]+$/, '');
  const 内容 = {
    未开始: () => 翻译固定文案('结合图片对比与回答，了解你的肤质'),
    分析中: () => [
      创建元素('i', { className: 'skin-spinner' }),
      答完了 ? 翻译固定文案('照片正在分析，请稍候') : 翻译固定文案('照片正在分析，回答可以先继续'),
    ],
    完成: () => [创建线条图标('check', 16), 翻译固定文案('照片分析已完成，继续回答即可')],
    失败: () =>
      是质量问题
        ? 双语(
            `照片不太适合分析：${原因}。请正对镜头、光线均匀、露出整张脸后重新拍照。已回答的内容会保留。`,
            `This photo isn't suitable for analysis: ${原因}. Face the camera, use even lighting and show your whole face, then retake it. Your answers have been saved.`,
          )
        : 双语(`${原因}。已回答的内容会保留。`, `${原因}. Your answers have been saved.`),
  }[状态]();
  return 创建元素('footer', {
    className: 'skin-analysis-status',
    children: [
      答完了 && 状态 === '分析中' && 块('skin-centre', 创建像素加载画布('loading')),
      创建元素('p', { role: 状态 === '失败' ? 'alert' : 'status', children: [预览 && 创建预览(预览), 内容] }),
      按钮们,
    ],
  });
}
