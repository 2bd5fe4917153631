/*
 * Builds the page where the user chooses between a photo and the picture comparison. The cards are
 * made once and then placed in one of two frames: the guided frame when the test is a step of
 * another task, or the plain page with its own header. Which cards and notes appear depends on the
 * remote service and on an existing skin type.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建引导页框, 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import type { 子任务场合 } from '../../shell/navigation/router';
import { 创建测肤流程头, 小字, 插图 } from './controls';
import { 创建问题气泡, 预取图片组 } from './question-pages';
import { 翻译固定文案 } from './texts';

/**
 * Inside the guided card the entries lose their shadow and use smaller pictures and titles, and
 * windows under 720px high tighten them too.
 */
export const 入口样式 = css`
  .skin-entry {
    user-select: none;
    display: grid;
    grid-template-columns: auto 1fr auto;
    align-items: center;
    gap: 12px;
    padding: 16px 14px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 26px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    color: inherit;
    text-align: left;
  }
  .skin-entry img {
    width: 92px;
    height: 92px;
    border-radius: 22px;
    background: var(--强调背景颜色);
    object-fit: cover;
  }
  .skin-entry b {
    display: block;
    margin-bottom: 4px;
    font-size: 24px;
    line-height: 1.2;
  }
  .skin-entry small {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    line-height: 1.5;
  }
  .skin-entry > svg {
    box-sizing: content-box;
    padding: 6px;
    border-radius: 50%;
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
  }
  .guided-card .skin-entry {
    box-shadow: none;
  }
  .guided-card .skin-entry img {
    width: 64px;
    height: 64px;
  }
  .guided-card .skin-entry b {
    font-size: 19px;
  }
  @media (max-height: 719px) {
    .skin-entry {
      padding: 12px;
    }
    .skin-entry img {
      width: 72px;
      height: 72px;
    }
    .skin-entry b {
      font-size: 19px;
    }
  }
`;

type 入口配置 = {
  场合: 子任务场合 | null;
  /**
   * Null, undefined or empty leaves out the line about the current profile.
   */
  现有类型: string | null | undefined;
  /** 三个小问题答过，只是照片没有了。 */
  答过了: boolean;
  /**
   * Not reachable from this page when there is no remote service, because its card is left out.
   */
  拍照(): unknown;
  对比(): void;
  关闭(): void;
};

export function 创建选择方式页({ 场合, 现有类型, 答过了, 拍照, 对比, 关闭 }: 入口配置): HTMLElement {
  // Requested as soon as the page is built, before the user has chosen a way.
  预取图片组(0);
  // The whole card is one button, so a tap on the picture, the text or the arrow does the same
  // thing.
  const 卡 = (图: string, 标题: string, 说明: string, 动作: () => unknown) =>
    创建元素('button', {
      className: 'skin-entry',
      onclick: 轻触再(动作),
      children: [
        插图(图),
        创建元素('span', { children: [创建元素('b', { children: 标题 }), 创建元素('small', { children: 说明 })] }),
        创建线条图标('arrow-right', 16),
      ],
    });
  // Conditions that fail leave a false or empty entry in the list. The comparison card has no
  // condition, so there is at least one way to go on.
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
  const 平常问 = 场合?.不能退出
    ? 双语('选一种方式测肤质，测完给你报告', 'Pick a way to test, and I will give you a skin report')
    : 翻译固定文案('想用哪种方式了解肤质？');
  // Kept answers take priority over both ordinary questions, even when the task cannot be left.
  const 气泡 = 答过了
    ? 双语('你的回答我都留着，选一种方式接着来。', 'I kept your answers. Pick a way to carry on.')
    : 平常问;
  // In the guided frame 关闭 serves as the back action; on the plain page the same function sits
  // behind the close button.
  if (场合) return 创建引导页框({ 步骤: 1, 返回: 关闭, 标题, 姿势: 吉祥物姿势图.竖食指, 气泡, 卡内容 });
  return 创建元素('main', {
    className: 'skin-flow-page',
    children: [
      创建测肤流程头(标题, 翻译固定文案('鲍曼四维肤质档案'), 关闭),
      创建问题气泡(气泡, 吉祥物姿势图.竖食指),
      卡内容,
    ],
  });
}
