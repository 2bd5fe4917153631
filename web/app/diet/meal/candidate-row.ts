/*
 * Shows one food as an editable row and keeps its grams, calories and share consistent. The
 * whole-portion values are the source, and the boxes show them multiplied by the share; an edit is
 * divided back into a whole-portion value. Calories follow the grams until the person types their
 * own. The list reads the row's state through its getters, and 送出的 ties the row to the record it
 * may have become.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts';
import { 写下份量, type 饮食记录, type 饮食输入 } from '../../shell/data/diet-shape';
import { 创建数字框, type 数字框 } from '../../shell/kit/number-input';
import { 翻译固定文案 } from '../texts';
import { 两位小数 } from '../totals';
import { 一次拍照, type 份量, 估算热量, type 候选食物, 克数可用, 最多, 热量可用, 热量离谱 } from './candidates';
import { 创建消息行, 创建食物数值栏 } from './fields';

function 小字({ 候选来源, calories, 使用默认克数 }: 候选食物): string {
  if (候选来源 === 'manual') return 翻译固定文案('营养数据未提供');
  return `${Math.round(calories)} kcal / 100 g${使用默认克数 ? 翻译固定文案(' · 估算值，可修改') : ''}`;
}

let 行号 = 0;

/** 清单里的一行：克数跟着分食走，热量跟着克数走，除非人自己改过它。 */
export class 候选行 {
  readonly 食物: 候选食物;
  /** 从照片来的：是哪一次拍的。 */
  readonly 这一次: 一次拍照 | undefined;
  readonly 根: HTMLFieldSetElement;
  readonly 错误 = 创建消息行('alert');
  /** 这一行到的时候，相机开过几次：后来又开的，是人看过它才拍的。 */
  readonly 到时 = 一次拍照.开过几次;
  /** 送出去的那份记录；服务不收、人又改过，就没有了。 */
  送出的: 饮食输入 | null = null;
  /**
   * True while the request is pending; 是它 then matches by operation number alone.
   */
  在存 = false;
  private readonly 选中: HTMLInputElement;
  private readonly 克数: 数字框;
  private readonly 实际热量: 数字框;
  private 食用比例: number;
  private 整份克数: number;
  /** 人自己改过才有。 */
  private 整份热量: number | null = null;

  constructor(食物: 候选食物, 食用比例: number, 变了: () => void, 这一次?: 一次拍照) {
    const { name, estimatedGrams, 候选来源 } = 食物;
    this.食物 = 食物;
    this.这一次 = 这一次;
    this.食用比例 = 食用比例;
    // Recognised grams are rounded but kept at 1 or more, so 0.3 becomes 1. Manual values and 0
    // stay as they are.
    this.整份克数 = 候选来源 === 'manual' || !estimatedGrams ? estimatedGrams : Math.max(1, Math.round(estimatedGrams));
    this.错误.id = `diet-food-error-${++行号}`;
    this.选中 = 创建元素('input', {
      type: 'checkbox',
      checked: true,
      'aria-describedby': this.错误.id,
      ariaLabel: 双语(`选择 ${name}`, `Select ${name}`),
    });
    this.克数 = 创建数字框('g', 两位小数(this.整份克数 * 食用比例) || null, {
      ariaLabel: 双语(`${name}克数`, `Grams of ${name}`),
      required: true,
    });
    this.实际热量 = 创建数字框('kcal', null, {
      ariaLabel: 双语(`${name}实际热量`, `Actual calories for ${name}`),
      required: true,
    });
    this.根 = 创建元素('fieldset', {
      className: 'diet-food-row',
      ariaLabel: 双语(`待确认食物 ${name}`, `Food to confirm: ${name}`),
      'data-saved': false,
      'data-unchecked': false,
      children: [
        创建元素('label', {
          className: 'diet-food-heading',
          children: [this.选中, 创建元素('b', { children: name }), 创建元素('small', { children: 小字(食物) })],
        }),
        创建食物数值栏(翻译固定文案('份量'), 'g', this.克数),
        创建食物数值栏(翻译固定文案('估算热量'), 'kcal', this.实际热量),
        this.错误,
      ],
    });
    this.根.oninput = ({ target }) => {
      // Input events bubble up from the checkbox and both boxes, so any edit breaks the link to
      // the record sent earlier.
      this.送出的 = null;
      // Example: 150 kcal typed at a share of 1/2 is kept as 300 for the whole. Clearing the box
      // stores NaN, not null, so the estimate does not overwrite what the person is typing.
      if (target === this.实际热量.输入) this.整份热量 = this.份量.热量 / this.食用比例;
      if (target === this.克数.输入) this.整份克数 = this.份量.克数 / this.食用比例;
      this.根.dataset.unchecked = String(!this.已选);
      this.重新估算();
      // While typing, validation runs only once everything is right, to clear old errors without
      // flagging a half-typed number.
      if (this.填对了) this.校验();
      变了();
    };
    this.重新估算();
    // 认出来的数不可能：不替人勾上。
    if (!this.校验()) this.不选();
  }

  get 已选(): boolean {
    return this.选中.checked && !this.存好了;
  }

  get 存好了(): boolean {
    return this.根.dataset.saved === 'true';
  }

  get 份量(): 份量 {
    return { 克数: this.克数.取值() ?? Number.NaN, 热量: this.实际热量.取值() ?? Number.NaN };
  }

  get 填对了(): boolean {
    return this.克数对 && this.热量对;
  }

  private get 克数对(): boolean {
    return 克数可用(this.份量.克数) && this.份量.克数 <= 最多.克数;
  }

  private get 热量对(): boolean {
    const { 热量 } = this.份量;
    // An implausible recognised density blocks the row until the person has entered calories of
    // their own.
    return 热量可用(热量) && 热量 <= 最多.热量 && (this.整份热量 !== null || !热量离谱(this.食物));
  }

  /** 留到在“已记录”里看得见为止。 */
  标为存好(): void {
    this.根.dataset.saved = 'true';
    this.根.disabled = true;
  }

  聚焦(): void {
    this.选中.focus({ preventScroll: true });
  }

  不选(): void {
    this.选中.checked = false;
    this.根.dataset.unchecked = 'true';
  }

  改比例(食用比例: number): void {
    if (this.存好了) return;
    this.送出的 = null;
    this.食用比例 = 食用比例;
    const { 整份克数, 整份热量 } = this;
    // An unusable whole value leaves its box untouched, so a wrong entry stays visible for
    // correction.
    if (克数可用(整份克数)) this.克数.输入.value = String(两位小数(整份克数 * 食用比例));
    if (热量可用(整份热量)) this.实际热量.输入.value = String(Math.round(整份热量 * 食用比例));
    this.重新估算();
  }

  /** 没等到回答的，数也要对得上：服务手里的也许是改之前的那份。 */
  是它(记录: 饮食记录): boolean {
    const { 送出的 } = this;
    if (!送出的 || 记录.operationId !== 送出的.操作编号) return false;
    const { 克数: amount, 热量: calories } = 送出的;
    // With the request pending or confirmed, the number is enough. After an unanswered one the
    // amounts must agree too, because a retry reuses the number with possibly edited values.
    return this.在存 || this.存好了 || 写下份量(记录) === 写下份量({ amount, calories });
  }

  /** 标出填错的栏；都对就擦掉上次的话。 */
  校验(): boolean {
    const { 克数, 热量 } = this.份量;
    const 都是数 = 克数可用(克数) && 热量可用(热量);
    const 毛病 = 翻译固定文案(都是数 ? '请检查份量与热量' : '请输入大于 0 的份量和不小于 0 的热量。');
    this.克数.输入.ariaInvalid = String(!this.克数对);
    this.实际热量.输入.ariaInvalid = String(!this.热量对);
    this.错误.textContent = this.填对了 ? '' : 毛病;
    return this.填对了;
  }

  private 重新估算(): void {
    const { 克数 } = this.份量;
    // Example: 250 kcal per 100 g at 150 g gives 375.
    if (this.整份热量 === null && 克数可用(克数)) this.实际热量.输入.value = String(估算热量(this.食物, 克数));
  }
}
