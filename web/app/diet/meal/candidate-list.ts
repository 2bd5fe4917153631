/*
 * Holds the foods waiting to be confirmed, scales them to the share eaten and saves the checked
 * ones as records. Foods enter through 显示候选 and become rows; each change ends in 更新小结, which
 * derives totals, button state and visibility from 行们 and 正在保存. 保存 sends the checked rows together
 * and then refreshes the day, and that refresh comes back through 让出存下的, which drops rows now
 * present among the records. The camera can borrow the same DOM nodes through 借用确认界面 and gives
 * them back with 归还.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 食物项 } from '../../../toolkit/contracts/api/food';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语, 格式化数字, 英文单复数 } from '../../../toolkit/texts';
import { 添加饮食记录 } from '../../shell/data/diet-records';
import type { 饮食记录 } from '../../shell/data/diet-shape';
import { 创建按钮, 创建胶囊 } from '../../shell/kit/controls';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 失败反馈, 成功反馈, 选中反馈 } from '../../shell/native/haptics';
import type { 确认界面 } from '../camera/options';
import { 要再存一次, 还在眼前 } from '../left-behind';
import { 餐次名称 } from '../meals';
import { 翻译固定文案 } from '../texts';
import { 候选行 } from './candidate-row';
import { type 一次拍照, type 候选来源, 写成饮食输入, 合并候选 } from './candidates';
import type { 面板环境 } from './context';
import { 创建消息行 } from './fields';
import { 清单样式 } from './style';
import { 创建预览图 } from './thumbnail';

const 几个人分 = [1, 2, 3, 4];
const 分食文字 = (人数: number) =>
  人数 === 1 ? 双语('不分食', 'Not shared') : 双语(`1/${人数}分食`, `Share: 1/${人数}`);
const 几项 = (数: number) => `${数} ${英文单复数(数, 'item', 'items')}`;

const 部分失败文字 = (成: number, 败: number) =>
  败 > 0
    ? 双语(
        `已保存 ${成} 项，${败} 项失败，可重试失败项。`,
        `Saved ${几项(成)}; ${败} failed. You can retry the failed ${英文单复数(败, 'item', 'items')}.`,
      )
    : '';
const 刷新失败文字 = (成: number, 败: number) =>
  双语(
    `已保存 ${成} 项，但刷新失败。请关闭后重新打开查看。${败 > 0 ? '未保存的项目仍可重试。' : ''}`,
    `Saved ${几项(成)}, but refresh failed. Close and reopen to view them.${败 > 0 ? ' Unsaved items can be retried.' : ''}`,
  );

const 清单头 = (分食入口: HTMLElement) =>
  块('diet-photo-section-header', 创建元素('h3', { children: 翻译固定文案('餐食明细') }), 分食入口);

/** 不管从哪条路来的食物，都在这里核对、保存；拍照时整个借给相机。 */
export class 候选清单 {
  readonly 根: HTMLElement;
  readonly 保存区域: HTMLElement;
  正在保存 = false;
  private readonly 环境: 面板环境;
  private readonly 状态行: HTMLElement;
  private readonly 在存了: () => void;
  private readonly 保存后: (最大单条热量: number) => void;
  private readonly 元素 = 创建元素('fieldset', { className: 'diet-food-rows' });
  private readonly 消息 = 创建消息行('alert');
  private readonly 小结 = 创建元素('p', { className: 'diet-save-summary' });
  private readonly 保存按钮 = 创建按钮('', {
    大小: '大',
    通栏: true,
    // 连点“添加”的第二下会落在刚出来的它上面。
    onclick: ({ detail }: MouseEvent) => (detail > 1 ? undefined : this.保存()),
  });
  private readonly 分食入口 = 创建胶囊('', {
    onclick: () => this.展开分食(!!this.分食菜单.hidden),
  }) as HTMLButtonElement;
  private readonly 分食菜单 = 创建元素('fieldset', {
    className: 'diet-share-menu',
    ariaLabel: 双语('吃了这份的多少', 'How much of it you ate'),
    children: 几个人分.map((人数) =>
      创建胶囊(人数 === 1 ? 双语('整份', 'All') : `1/${人数}`, {
        onclick: () => {
          选中反馈();
          this.分食(人数);
          // 分食 has just hidden the menu that holds the pressed option, so focus moves to the
          // button that opened it.
          this.分食入口.focus();
        },
      }),
    ),
  });
  private 行们: 候选行[] = [];
  /**
   * Highest 第几次 among the shots whose foods have been shown; 分开各次 uses it to spot results that
   * arrive late.
   */
  private 最近一次 = 0;
  /**
   * Fraction of the whole portion that was eaten, 1 / 人数. Rows added later start with the same
   * fraction.
   */
  private 食用比例 = 1;
  private 照片模式 = false;
  /**
   * Aborting this withdraws the question asked by 说没存上 once no sent row is left to retry.
   */
  private 不用再存 = new AbortController();
  private 保存完成处理: (() => void) | null = null;

  /** `状态行` 是面板的，一起借给相机。 */
  constructor(环境: 面板环境, 状态行: HTMLElement, 在存了: () => void, 保存后: (最大单条热量: number) => void) {
    this.环境 = 环境;
    this.在存了 = 在存了;
    this.状态行 = 状态行;
    this.保存后 = 保存后;
    this.根 = 创建元素('section', {
      className: 'diet-candidates',
      children: [清单头(this.分食入口), this.分食菜单, this.消息, this.元素],
    });
    this.保存区域 = 块('diet-save', this.小结, this.保存按钮);
    this.分食(1);
  }

  /** 接在没存的行后面；只有同一次拍照里重拍的换掉先前认出的，不然克数会翻倍。 */
  显示候选(食物组: readonly 食物项[], 来源: 候选来源, 这一次?: 一次拍照): void {
    const { 候选们, 无效数 } = 合并候选(食物组, 来源);
    if (这一次) {
      // Rows of the same shot leave first. A retake that finds a food already sent then takes over
      // its two ids, so 写成饮食输入 builds the same 操作编号 when the merged ids match, instead of a second
      // record.
      this.去掉(this.行们.filter((行) => 行.这一次 === 这一次));
      for (const 食物 of 候选们) Object.assign(食物, 这一次.送出过的.get(食物.name));
    }
    const 新的 = 候选们.map((食物) => new 候选行(食物, this.食用比例, () => this.更新小结(), 这一次));
    this.行们.push(...新的);
    const 新行们 = 新的.map(({ 根 }) => 根);
    // New rows go above the groups of earlier shots, which stay at the bottom of the list.
    const 早先的 = this.元素.querySelector('.diet-earlier');
    if (早先的) 早先的.before(...新行们);
    else this.元素.append(...新行们);
    if (这一次 && 新的.length > 0) this.分开各次(这一次);
    const 没加入 = 双语(
      `${无效数} 项因缺少每100克口径未加入`,
      `${几项(无效数)} ${英文单复数(无效数, 'was', 'were')} not added because per-100 g nutrition data was missing`,
    );
    this.消息.textContent = 无效数 > 0 ? 没加入 : '';
    this.更新小结();
    if (这一次 || 新的.length === 0) return;
    // With 'nearest' each call scrolls only as far as needed, and the last call has the final say:
    // the end of the new rows, then the status line, then the first new row.
    for (const 处 of [新的.at(-1)?.根, this.状态行, 新的[0]?.根]) 处?.scrollIntoView({ block: 'nearest' });
    this.提示核对(新的[0]);
  }

  /** 没等到就又拍了一次的，多半还是那一盘：后来才到的站到自己的照片下面，不替人勾上。看过才拍下一盘的不动。 */
  private 分开各次(刚到的: 一次拍照): void {
    // Example: shot 2 is shown first, so 最近一次 is 2. Rows of shot 1 arriving afterwards have 到时 2,
    // and 1 < 2 <= 2 moves them into an unchecked group. Had they arrived before the camera opened
    // again, 到时 would be 1 and they would stay where they are.
    if (刚到的.第几次 > this.最近一次) this.最近一次 = 刚到的.第几次;
    const 早先的 = this.行们.filter(({ 这一次, 到时, 根 }) => {
      // Rows already moved into a group have another parent, so they are not grouped a second
      // time.
      if (!这一次 || 根.parentElement !== this.元素) return false;
      return 这一次.第几次 < this.最近一次 && this.最近一次 <= 到时;
    });
    for (const 这一次 of new Set(早先的.map((行) => 行.这一次))) {
      const 它的 = 早先的.filter((行) => 行.这一次 === 这一次);
      for (const 行 of 它的) 行.不选();
      const 说明 = 双语('先前拍的这张，也吃了就勾上', 'From your earlier photo. Check what you also ate');
      const 页头 = 创建元素('p', { children: [这一次?.照片 && 创建预览图(这一次.照片), 说明] });
      const children = [页头, 它的.map(({ 根 }) => 根)];
      this.元素.append(创建元素('div', { className: 'diet-earlier', role: 'group', ariaLabel: 说明, children }));
    }
  }

  /** 一样食物只站在一处：还在存的留在这里，看见存下了的才让给“已记录”。答该列在那里的。 */
  让出存下的(记录组: readonly 饮食记录[]): 饮食记录[] {
    const 在存的 = this.行们.filter(({ 在存 }) => 在存);
    const 存下的 = this.行们.filter((行) => !行.在存 && 记录组.some((记录) => 行.是它(记录)));
    if (存下的.length > 0) {
      this.去掉(存下的);
      // Nothing sent is still waiting for an answer, so the failure message and the offer to save
      // again no longer apply.
      if (!this.行们.some(({ 送出的 }) => 送出的)) {
        this.消息.textContent = '';
        this.不用再存.abort();
      }
      this.更新小结();
      // While a save is running, 保存 calls the handler itself at its end. This call covers a row
      // that turns up in a later refresh.
      if (this.行们.length === 0 && !this.正在保存) this.保存完成处理?.();
    }
    return 记录组.filter((记录) => !在存的.some((行) => 行.是它(记录)));
  }

  提示核对(先看: 候选行 | undefined = this.行们[0]): void {
    先看?.聚焦();
    this.环境.教学?.核对(this.元素, this.保存按钮);
  }

  /**
   * Lends the live nodes, not copies, so rows keep their state and listeners. A hidden span marks
   * each node's old place, and 归还 swaps the nodes back in; until then the panel lacks them.
   */
  借用确认界面(): 确认界面 {
    const { 状态行 } = this;
    const 座位们 = [this.分食入口, this.分食菜单, 状态行, this.消息, this.元素, this.保存区域].map((节点) => {
      const 座位 = 创建元素('span', { hidden: true });
      节点.before(座位);
      return [座位, 节点] as const;
    });
    const 样式 = 创建元素('style', { textContent: 清单样式 });
    const 元素 = 创建元素('section', {
      className: 'diet-photo-confirmation',
      children: [样式, 清单头(this.分食入口), this.分食菜单, 状态行, this.消息, this.元素],
    });
    this.设置照片模式(true);
    return {
      元素,
      保存区域: this.保存区域,
      正在保存: () => this.正在保存,
      提示核对: () => this.提示核对(),
      设置保存完成处理: (处理) => {
        this.保存完成处理 = 处理;
      },
      归还: () => {
        for (const [座位, 节点] of 座位们) 座位.replaceWith(节点);
        this.保存完成处理 = null;
        this.设置照片模式(false);
      },
    };
  }

  private 设置照片模式(开: boolean): void {
    this.照片模式 = 开;
    this.更新小结();
  }

  private 展开分食(展开: boolean): void {
    this.分食菜单.hidden = !展开;
    this.分食入口.ariaExpanded = String(展开);
  }

  /**
   * Converts the number of sharers into a fraction and rescales the rows: with 4 sharers a 200 g
   * portion becomes 50 g. It also closes the menu, which is why the constructor calls it with 1 to
   * set the initial state.
   */
  private 分食(人数: number): void {
    this.食用比例 = 1 / 人数;
    for (const 行 of this.行们) 行.改比例(this.食用比例);
    for (const [序, 选项] of [...this.分食菜单.children].entries()) 选项.ariaPressed = String(几个人分[序] === 人数);
    this.分食入口.replaceChildren(分食文字(人数), 创建线条图标('chevron-down', 14));
    this.展开分食(false);
    this.更新小结();
  }

  /**
   * Removes the rows from both the page and 行们; the two must stay in step because the summary and
   * saving work from the array.
   */
  private 去掉(行们: readonly 候选行[]): void {
    for (const { 根 } of 行们) 根.remove();
    this.行们 = this.行们.filter((行) => !行们.includes(行));
  }

  private 更新小结(): void {
    const { 正在保存 } = this;
    const 选的 = this.行们.filter(({ 已选 }) => 已选);
    // An empty or invalid box makes this sum NaN. The text built from it is used only when every
    // checked row is filled in correctly.
    const 总热量 = 格式化数字(选的.reduce((和, { 份量 }) => 和 + Math.round(份量.热量), 0));
    const 合计 = 选的.every(({ 填对了 }) => 填对了)
      ? 双语(`合计 ${总热量} kcal`, `Total: ${总热量} kcal`)
      : 翻译固定文案('请检查份量与热量');
    this.小结.replaceChildren(
      创建元素('span', { children: 双语(`已选 ${选的.length} 项`, `${选的.length} selected`) }),
      创建元素('b', { children: 合计 }),
    );
    const 餐 = 餐次名称(this.环境.餐次);
    const 平时 = this.照片模式 ? 双语(`确认记录${餐}`, `Save ${餐}`) : 翻译固定文案('保存所选食物');
    this.保存按钮.textContent = 正在保存 ? 翻译固定文案('正在保存…') : 平时;
    this.保存按钮.ariaBusy = String(正在保存);
    this.保存按钮.disabled = 正在保存 || 选的.length === 0;
    this.元素.disabled = this.分食菜单.disabled = this.分食入口.disabled = 正在保存;
    this.分食入口.hidden = this.元素.hidden = this.行们.length === 0;
    // True for an empty list as well, so the save bar disappears once there is nothing left to
    // save, but stays while a save is running.
    this.保存区域.hidden = !正在保存 && this.行们.every(({ 存好了 }) => 存好了);
    this.根.hidden = this.行们.length === 0 && !this.消息.textContent;
  }

  private async 保存(): Promise<void> {
    const { 教学 } = this.环境;
    if (教学 && !((await 教学.操作前退场()) && this.保存按钮.isConnected)) return;
    // Read after the wait above, since the selection may have changed or another press may have
    // started saving in the meantime.
    const 选的 = this.行们.filter(({ 已选 }) => 已选);
    if (this.正在保存 || 选的.length === 0) return;
    // 等的工夫里相机也许关了，又为另一盘打开。
    const { 保存完成处理 } = this;
    this.正在保存 = true;
    this.状态行.textContent = '';
    this.更新小结();
    // 一起存：几样先都记在设备上，页面这时没了也一样不少。
    const 在存 = 选的.map((行) => this.保存一行(行));
    // Each 保存一行 runs synchronously up to its request, so every valid row has been handed to 添加饮食记录
    // before the draft text is marked as recorded.
    this.在存了();
    await Promise.all(在存);
    const 存好的 = 选的.filter(({ 存好了 }) => 存好了);
    if (存好的.length > 0) await this.存后刷新(存好的);
    // 没等到回答的，也许刚才也读到了。
    const 没存上 = 选的.filter((行) => !行.存好了 && this.行们.includes(行));
    // A successful refresh takes saved rows out of the list, so a saved row still standing here
    // means the refresh failed.
    const 没读到 = this.行们.some(({ 存好了 }) => 存好了);
    const [成, 败] = [选的.length - 没存上.length, 没存上.length];
    // 还在路上的，过一会儿也许就到了。
    if (没存上.some(({ 送出的 }) => 送出的)) 说没读全(this.环境.宿主.host);
    // 往后再拍到同名的就是另一份了。
    if (败 === 0) for (const { 这一次, 食物 } of 选的) 这一次?.送出过的.delete(食物.name);
    this.消息.textContent = 没读到 ? 刷新失败文字(成, 败) : 部分失败文字(成, 败);
    (败 > 0 ? 失败反馈 : 成功反馈)();
    this.正在保存 = false;
    // 分食说的是这几样；下一样不该悄悄只算一半。
    if (this.行们.length === 0) this.分食(1);
    this.更新小结();
    // Rows that failed count as 0, so only calories that were really recorded can lead to the
    // feeding prompt.
    if (成 > 0 && !没读到) this.保存后(Math.max(...选的.map((行) => (没存上.includes(行) ? 0 : 行.份量.热量))));
    if (败 > 0) return this.说没存上(没存上);
    if (没读到) return;
    // The handler is called only if it is still the one seen at the start; a camera opened for
    // another plate has its own.
    if (this.保存完成处理 === 保存完成处理) 保存完成处理?.();
    教学?.保存成功();
  }

  /** 再试时还是同一个操作编号：上一次其实存下了，也只有一条。 */
  private async 保存一行(行: 候选行): Promise<void> {
    const { 日期, 餐次, 练习, 还是这个人 } = this.环境;
    // Cleared first so that an early return leaves no old record behind; 保存 then counts the row as
    // failed.
    行.送出的 = null;
    if (!还是这个人() || !行.校验()) return;
    const { name, 来源编号, 自编号 } = 行.食物;
    // Noted before the request, so a retake made while the answer is pending can already reuse the
    // ids.
    行.这一次?.送出过的.set(name, { 来源编号, 自编号 });
    行.送出的 = 写成饮食输入(行.食物, 行.份量, this.食用比例, { 日期, 餐次 });
    行.在存 = true;
    try {
      await 添加饮食记录(行.送出的, 练习);
      行.标为存好();
    } catch (错误) {
      // After a network error the service may still have stored the record, so 送出的 is kept for
      // matching in a later refresh. Any other error means it was not accepted.
      if (!(错误 instanceof 网络请求错误)) 行.送出的 = null;
      行.错误.textContent = 翻译固定文案('这项未保存，请重试。');
    }
    行.在存 = false;
  }

  private async 说没存上(行们: readonly 候选行[]): Promise<void> {
    // If the save button is still in view, the first failed row gets focus. Otherwise a prompt
    // asks whether to save again, and the account is checked before asking.
    if (还在眼前(this.保存按钮)) {
      行们[0]?.聚焦();
      return this.消息.scrollIntoView({ block: 'nearest' });
    }
    const 餐 = 餐次名称(this.环境.餐次);
    const 文字 = 双语(`${餐}有 ${行们.length} 样没存上`, `${餐}: ${几项(行们.length)} not saved`);
    this.不用再存 = new AbortController();
    if (this.环境.还是这个人() && (await 要再存一次(文字, this.不用再存.signal))) await this.保存();
  }

  private async 存后刷新(存好的: readonly 候选行[]): Promise<void> {
    try {
      await this.环境.刷新();
      // 别处刚删掉的，等不到它出现。
      this.去掉(存好的);
    } catch (错误) {
      // The error stops here: the records are saved, and the rows left in the list tell 保存 that
      // the refresh failed.
      void 获得网页日志().warn('饮食记录保存后刷新失败', 错误);
    }
  }
}
