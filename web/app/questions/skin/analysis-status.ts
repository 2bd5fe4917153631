/*
 * Renders the footer that tells the user how a photo analysis stands while questions are being
 * answered. The caller passes the state, an optional preview, the error and any buttons; the
 * function picks the matching text, then assembles the footer around it without keeping state of
 * its own.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建像素加载画布 } from '../../shell/kit/pixel-scene/canvas';
import { 块, 插图 } from './controls';
import { 翻译固定文案 } from './texts';

export const 分析状态样式 = css`
  .skin-analysis-status {
    display: grid;
    gap: 10px;
    padding: 12px 14px;
    border-radius: 20px;
    background: var(--柔和卡片背景);
    font-size: var(--字号-说明);
    line-height: 1.5;
  }
  .skin-analysis-status:not(:has(img)) {
    justify-content: center;
    background: none;
    color: var(--次要文字颜色);
    text-align: center;
    text-wrap: balance;
  }
  .skin-analysis-status p {
    display: flex;
    align-items: center;
    gap: 10px;
    margin: 0;
  }
  .skin-analysis-status img {
    flex: none;
    width: 44px;
    height: 44px;
    border-radius: 12px;
    object-fit: cover;
  }
`;

export type 分析状态 = '未开始' | '分析中' | '完成' | '失败';
type 状态内容 = {
  状态: 分析状态;
  答完了: boolean;
  预览: string | null;
  错误: string;
  是质量问题: boolean;
  按钮们: HTMLElement[];
};

export function 创建分析状态({ 状态, 答完了, 预览, 错误, 是质量问题, 按钮们 }: 状态内容): HTMLElement {
  // The sentences below add their own full stop, so trailing ones are removed first: "太暗了。！"
  // becomes "太暗了". Trimming has to come before that, since the pattern matches only at the very
  // end.
  const 原因 = 错误.trim().replace(/[。．.！!]+$/, '');
  // Entries are functions, so only the current state's text and icons are created.
  const 内容 = {
    未开始: () => 翻译固定文案('结合图片对比与回答，了解你的肤质'),
    分析中: () => [
      创建元素('i', { className: 'kit-spinner' }),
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
      创建元素('p', { role: 状态 === '失败' ? 'alert' : 'status', children: [预览 && 插图(预览), 内容] }),
      按钮们,
    ],
  });
}
