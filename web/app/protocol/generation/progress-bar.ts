/*
 * Shows an estimated progress bar that a one-second timer redraws from the request state and the
 * elapsed time. Time alone stops at 90 percent; 100 needs a succeeded state. Because that state
 * can outlive a request, the element notes when it appeared and ignores an outcome that belongs to
 * an earlier run. The timer ends on failure or through the registered cleanup.
 */
import { css, 创建元素, 组件基类 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 协议生成开始时间, 读取协议生成状态 } from './plan-request';
import { 翻译固定文案 } from './texts';

const 进度条样式 = css`
  :host {
    display: block;
    width: 100%;
  }
  .progress-track {
    height: 6px;
    overflow: hidden;
    border-radius: 999px;
    background: var(--轨道颜色);
  }
  .progress-track div {
    height: 100%;
    border-radius: inherit;
    background: var(--主色调);
    transition: width 600ms;
  }
  p {
    margin: 8px 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-variant-numeric: tabular-nums;
  }
`;

/** 只是估计：没有做完，就不过九成。 */
export const 预估百分比 = (秒: number): number =>
  秒 >= 100 ? 90 : Math.min(90, Math.floor(5 + 85 * (1 - Math.exp(-秒 / 22))));

export class 协议生成进度条 extends 组件基类 {
  private readonly 用户id: string | undefined;

  static {
    组件基类.注册组件('vorbel-protocol-progress', 协议生成进度条);
  }

  constructor(用户id?: string) {
    super();
    this.用户id = 用户id;
  }

  protected override 当加载时(): void {
    const [填充, 说明, 出现时] = [创建元素('div'), 创建元素('p'), Date.now()];
    const 轨道 = 创建元素('div', {
      className: 'progress-track',
      role: 'progressbar',
      ariaLabel: 翻译固定文案('协议生成预估进度'),
      ariaValueMin: '0',
      ariaValueMax: '100',
      children: 填充,
    });
    const 更新 = () => {
      const 状态 = 读取协议生成状态(this.用户id);
      const 开始 = 协议生成开始时间(this.用户id) ?? 出现时;
      // 上一次请求的结局不算这一次的。
      const 这次的 = 开始 >= 出现时 || 状态 === 'generating' || 轨道.dataset.live !== undefined;
      if (状态 === 'generating') 轨道.dataset.live = '';
      if (这次的 && 状态 === 'failed') {
        说明.textContent = 翻译固定文案('生成未完成，请重试');
        return clearInterval(计时);
      }
      const 秒 = (Date.now() - (这次的 ? 开始 : 出现时)) / 1000;
      // At 22 seconds the estimate is 5 + 85 * (1 - 1/e) = 58.7, shown as 58.
      const p = 这次的 && 状态 === 'succeeded' ? 100 : 预估百分比(秒);
      填充.style.width = `${p}%`;
      轨道.ariaValueNow = String(p);
      if (p === 100) 说明.textContent = 翻译固定文案('100% · 协议已准备好');
      else if (秒 >= 90)
        说明.textContent = 双语(
          `${p}% · 预估进度，还在生成，比平时久一些`,
          `${p}% estimated · Taking a little longer than usual`,
        );
      else
        说明.textContent = 双语(
          `${p}% · 预估进度，完成后会自动更新`,
          `${p}% estimated · Updates automatically when ready`,
        );
    };
    // Must come before the first 更新 call, because the failed branch there clears 计时, and reading
    // it before its declaration would throw.
    const 计时 = setInterval(更新, 1000);
    this.注册清理(() => clearInterval(计时));
    更新();
    this.shadow.append(创建元素('style', { textContent: 进度条样式 }), 轨道, 说明);
  }
}
