/*
 * Runs one photo through background analysis and draws its status, with the buttons that let the
 * user retry, pick another photo or switch to pictures. 开始 takes a fresh 请求号, and a result is
 * accepted just while that number is current and the page is valid. 作废 and 停下 raise the number, so
 * a late answer is dropped.
 */
import { 取错误文字 } from '../../shell/kit/error-text';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { type 分析状态, 创建分析状态 } from './analysis-status';
import { 丢弃肤质后台分析, 久等以后, 开始肤质后台分析, 照片质量错误 } from './background';
import { 块, 宽按钮 } from './controls';
import { 翻译固定文案 } from './texts';
import { 补齐分数 } from './types';

type 测试页 = {
  有效(): boolean;
  答完了(): boolean;
  分析(照片: File): unknown;
  重新拍照(): unknown;
  重选照片(): void;
  改用对比图(): void;
};

export function 说失败了(): void {
  失败反馈();
  播放音效('错误');
}

/** 一张照片从交出去到有了分数。新的一次、换一条路、人走开，都让上一次不作数。 */
export class 照片分析 {
  状态: 分析状态 = '未开始';
  分数 = 补齐分数();
  /** 问题页和等照片的那一页都带着它。 */
  readonly 状态区 = 块('skin-question-status-slot');
  private readonly 页: 测试页;
  private 照片: { 文件: File; 预览: string } | null = null;
  private 请求号 = 0;
  private 错误: unknown = null;
  private 久等 = false;

  constructor(页: 测试页) {
    this.页 = 页;
  }

  /** 答这一次还作不作数；失败也算有了结果。 */
  async 开始(文件: File): Promise<boolean> {
    // This must precede reading 请求号, since it raises the number and releases the previous preview
    // URL.
    this.作废();
    const { 请求号 } = this;
    const 还是这次 = () => 请求号 === this.请求号 && this.页.有效();
    this.照片 = { 文件, 预览: URL.createObjectURL(文件) };
    Object.assign(this, { 状态: '分析中', 久等: false });
    const 分析 = 开始肤质后台分析(文件);
    const 不等 = 久等以后(() => {
      if (!还是这次()) return;
      this.久等 = true;
      this.重画();
    });
    // Rejection is turned into a plain result, so the timer is cancelled and staleness checked on
    // one path for both outcomes.
    const 结局 = await 分析.then(
      (所见) => ({ 状态: '完成', 分数: 补齐分数(所见) }),
      (错误: unknown) => ({ 状态: '失败', 错误 }),
    );
    不等();
    if (!还是这次()) return false;
    Object.assign(this, 结局);
    if (this.状态 === '完成') 成功反馈();
    else 说失败了();
    return true;
  }

  作废(): void {
    this.请求号 += 1;
    if (this.照片) URL.revokeObjectURL(this.照片.预览);
    this.照片 = null;
  }

  /** 不用照片了。 */
  放弃(): void {
    this.作废();
    丢弃肤质后台分析();
    this.状态 = '未开始';
  }

  /** 照片留着，回来的人可以重试，不必干等。 */
  停下(): void {
    if (!this.照片 || this.状态 !== '分析中') return;
    // Unlike 作废, this keeps the file and preview, which the retry button needs.
    this.请求号 += 1;
    this.没成();
    this.重画();
  }

  没成(): void {
    // A null error can't match 照片质量错误, so 重画 offers a retry with the same file instead of a
    // retake.
    Object.assign(this, { 状态: '失败', 错误: null });
  }

  重画(): void {
    const { 状态, 错误, 久等, 页 } = this;
    const 是质量问题 = 状态 === '失败' && 错误 instanceof 照片质量错误;
    const 重试 = 是质量问题
      ? 宽按钮(翻译固定文案('重新拍照'), () => 页.重新拍照())
      : 宽按钮(翻译固定文案('重试分析'), () => this.照片 && 页.分析(this.照片.文件));
    const 按钮们 = [
      ...(状态 === '失败' ? [重试] : []),
      宽按钮(翻译固定文案('重选照片'), () => 页.重选照片(), { 种类: '次要' }),
      宽按钮(翻译固定文案('改用图片对比'), () => 页.改用对比图(), { 种类: '安静' }),
    ];
    this.状态区.replaceChildren(
      创建分析状态({
        状态,
        答完了: 页.答完了(),
        预览: this.照片?.预览 ?? null,
        错误: 取错误文字(错误, 翻译固定文案('分析失败，请重试')),
        是质量问题,
        按钮们: 状态 === '失败' || (状态 === '分析中' && 久等) ? 按钮们 : [],
      }),
    );
  }
}
