/*
 * Runs the panel for one meal of one day, joining text, photo and manual input to a shared
 * candidate list and showing what is already recorded. Each input path ends in 清单.显示候选, and saving
 * there calls 刷新, which rereads the day, redraws through 显示 and passes the new data to the page.
 * Parts share one 环境 object and one status line. The constructor draws the day already at hand,
 * and 打开 then raises the sheet.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 当前网络不可用, 监听网络变化 } from '../../../toolkit/request/network-state';
import { 双语, 格式化数字 } from '../../../toolkit/texts';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import type { 饮食记录 } from '../../shell/data/diet-shape';
import { 创建胶囊 } from '../../shell/kit/controls';
import { 创建设计图标 } from '../../shell/kit/design-icons';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 排好 } from '../../shell/kit/patch';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 失败反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 业务日期标签 } from '../../shell/session/date-label';
import { 示例照片地址 } from '../camera/capture';
import type { 确认界面 } from '../camera/options';
import { 留住写到一半的 } from '../half-typed';
import { type 一天的餐, 取出一餐, 读取一天的餐 } from '../meal-data';
import { 餐次名称 } from '../meals';
import type { 练习饮食数据 } from '../practice';
import { 翻译固定文案 } from '../texts';
import { 三大营养, 合计, 缺营养的条数 } from '../totals';
import { 候选清单 } from './candidate-list';
import { type 一次拍照, 认出几项 } from './candidates';
import type { 面板环境 } from './context';
import { 提示喂食 } from './feed-prompt';
import { 创建消息行 } from './fields';
import { 创建手动表单 } from './manual-form';
import { type 一批照片的结果, 餐照识别 } from './photo-batches';
import { type 面板句柄, 餐照条 } from './photo-strip';
import { 解析饮食描述 } from './recognition';
import { 已记食物行 } from './recorded-row';
import { 清单样式, 面板样式 } from './style';
import { 文字输入 } from './text-entry';

type 餐次面板配置 = Pick<面板环境, '餐次' | '练习' | '教学' | '宿主' | '去小窝'> & {
  /** 页面手里现成的：面板不用等网络就能打开。 */
  这一天: 一天的餐;
  读到了(这一天: 一天的餐): void;
  /** 标过了，或者还不知道标过哪些，就没有。 */
  标没吃(): (() => void) | null;
  关闭后(): void;
};

const 练习的识别 = (练习: 练习饮食数据) => async (照片: File) => ({
  文件: { id: 'practice-photo', url: 示例照片地址(undefined), mimeType: 照片.type, size: 照片.size },
  食物组: 练习.照片食物(),
  识别错误: null,
});

/**
 * Each sum is rounded for display, and a note is added when some record lacks nutrients, because
 * the sums then cover known values only.
 */
function 营养小结(记录组: readonly 饮食记录[]): string {
  const [碳水, 蛋白, 脂肪] = 三大营养.map((名) => Math.round(合计(记录组, 名)));
  const 不全 = 缺营养的条数(记录组) > 0 ? 双语('（仅汇总已知值）', ' (known values only)') : '';
  return (
    双语(`碳水 ${碳水}g · 蛋白 ${蛋白}g · 脂肪 ${脂肪}g`, `Carbs ${碳水}g · Protein ${蛋白}g · Fat ${脂肪}g`) + 不全
  );
}

/** 某一天的某一餐：饮食记录只在这里添加、修改和删除。 */
export class 餐次面板 implements 面板句柄 {
  readonly 餐照条: 餐照条;
  private readonly 配置: 餐次面板配置;
  private 这一天: 一天的餐;
  private readonly 环境: 面板环境;
  private readonly 清单: 候选清单;
  private readonly 文字: 文字输入;
  private readonly 识别: 餐照识别;
  private readonly 手动 = 创建手动表单((食物) => {
    this.清单.显示候选([食物], 'manual');
    this.状态行.textContent = 双语('还没有记下，点保存才算。', 'Not logged yet. Tap save to keep it.');
  });
  private readonly 写着的: ReturnType<typeof 留住写到一半的> | undefined;
  private readonly 状态行 = 创建消息行('status');
  private readonly 日期行 = 创建元素('p');
  private readonly 总热量 = 创建元素('b', { className: 'meal-total' });
  private readonly 营养行 = 创建元素('p', { role: 'note' });
  private readonly 已记 = 创建元素('ul');
  private readonly 已记区 = 创建元素('section', {
    className: 'meal-records',
    tabIndex: -1,
    children: [创建元素('h3', { children: 双语('已记录', 'Logged') }), this.营养行, this.已记],
  });
  /** 没变的记录还是原来那一行：改到一半的数不会丢。 */
  private 记录行们 = new Map<string, HTMLElement>();
  /**
   * The newest refresh; an older one compares itself with it to find out whether it has been
   * overtaken.
   */
  private 最近的刷新 = Promise.resolve();
  /**
   * Number of running recognitions, counted because text and photo work can overlap.
   */
  private 忙着的事 = 0;
  private 正在解析 = false;
  private 关闭: () => void = () => undefined;

  constructor(配置: 餐次面板配置) {
    const { 这一天, 餐次, 练习, 教学, 宿主, 去小窝 } = 配置;
    const { 日期 } = 这一天;
    // Captured once when the panel is built; a different token later means another account, and
    // remaining steps stop.
    const token = API管理器.获得token();
    const 还是这个人 = () => API管理器.获得token() === token;
    this.配置 = 配置;
    this.这一天 = 这一天;
    this.环境 = {
      ...{ 日期, 餐次, 练习, 教学, 宿主, 去小窝, 还是这个人 },
      刷新: () => this.刷新(),
      // A getter, so each read sees the current network state; practice counts as online.
      get 离线() {
        return !练习 && 当前网络不可用();
      },
    };
    // 页面这时没了，也接着存完：那句话再摆出来，就会又记一遍。
    const 在存了 = () => this.写着的?.记下();
    this.清单 = new 候选清单(this.环境, this.状态行, 在存了, (最大单条热量) => {
      if (!练习) 提示喂食({ 日期, 餐次, 最大单条热量 }, 宿主, 去小窝);
    });
    this.文字 = new 文字输入(this.环境, this.状态行, (文字) => void this.解析(文字));
    this.识别 = new 餐照识别(还是这个人, 练习 ? 练习的识别(练习) : undefined);
    this.餐照条 = new 餐照条(this.环境, this, this.手动.入口);
    if (!练习 && !教学) {
      this.写着的 = 留住写到一半的(`meal-${日期}-${餐次}`, this.文字.根, this.手动.表单);
      this.文字.更新();
    }
    this.显示(这一天);
  }

  /** 页面藏着时打不开。 */
  打开(): boolean {
    const { 餐次, 教学, 宿主 } = this.环境;
    const 标题 = 餐次名称(餐次);
    this.营养行.ariaLabel = 双语(`${标题}营养小结`, `${标题} nutrition summary`);
    const 页头 = 块(
      'meal-header',
      创建元素('style', { textContent: 清单样式 + 面板样式 }),
      创建设计图标(餐次, 44),
      创建元素('div', { children: [创建元素('h2', { children: 标题 }), this.日期行] }),
      this.总热量,
    );
    this.关闭 = 升起面板(宿主, {
      标题,
      页头,
      内容: 块('meal-panel', this.文字.根, this.餐照条.根, this.手动.表单, this.状态行, this.清单.根, this.已记区),
      底栏: this.清单.保存区域,
      关闭后: () => {
        // 不再听网络 is assigned further down, so this callback must not run before 升起面板 has returned.
        不再听网络();
        this.文字.放开话筒();
        this.写着的?.忘掉();
        this.配置.关闭后();
      },
    });
    let { 离线 } = this.环境;
    const 不再听网络 = 监听网络变化(() => {
      // Only a real change between online and offline redraws the input and the photo strip.
      if (离线 === this.环境.离线) return;
      离线 = !离线;
      this.文字.更新();
      this.餐照条.跟上网络();
    });
    教学?.注册关闭餐次面板(this.关闭);
    教学?.注册保存结果(this.已记区);
    教学?.餐次就绪(this.文字.根);
    if (教学) this.文字.演示样例输入();
    else if (this.已记区.hidden) this.问没吃();
    // A header that never reached the page means the sheet did not open, so the listener is
    // removed here and the caller gets false.
    if (!页头.isConnected) 不再听网络();
    return 页头.isConnected;
  }

  显示(这一天: 一天的餐): void {
    const { 日期, 餐次 } = this.环境;
    this.日期行.textContent = 业务日期标签(日期);
    if (这一天.日期 !== 日期) return;
    this.这一天 = 这一天;
    const { 记录组: 全部, 照片们 } = 取出一餐(这一天, 餐次);
    // Must come before the rows are drawn: it removes candidates that are now recorded and holds
    // back records whose request is still pending, so a food appears in one place.
    const 记录组 = this.清单.让出存下的(全部);
    this.记录行们 = new Map(
      记录组.map((记录) => {
        // The full content is the key, so a changed record gets a new row and an unchanged one
        // keeps its element along with any edit in progress.
        const 样子 = JSON.stringify(记录);
        return [样子, this.记录行们.get(样子) ?? 已记食物行(记录, this.环境)];
      }),
    );
    排好(this.已记, [...this.记录行们.values()]);
    // With the records unread and none at hand the total is unknown, so a dash is shown instead of
    // a misleading 0.
    const 不知道 = 这一天.缺记录 && 记录组.length === 0;
    this.总热量.textContent = `${不知道 ? '—' : 格式化数字(合计(记录组, 'calories'))} kcal`;
    this.营养行.textContent = 营养小结(记录组);
    this.已记区.hidden = 记录组.length === 0;
    // 存好以后焦点到这里：听得到已经记下了。
    this.已记区.ariaLabel = 双语(`已记录 ${记录组.length} 样`, `${记录组.length} logged`);
    this.餐照条.更新(照片们);
  }

  /** 别的日子的一餐，只是打开看看、什么也没在写：过了很久就不再摆着，人会以为是今天的。 */
  收起没动的(): void {
    if (this.环境.日期 === 取用户业务日期()) return;
    const 对话框 = this.已记区.closest('dialog');
    if (!对话框 || 对话框 !== 获得最上层模态对话框() || this.忙着的事 > 0) return;
    // offsetParent is null for inputs that are not displayed. A checkbox has the value "on" by
    // default, so a visible candidate row also keeps the panel open.
    const 在写 = [...对话框.querySelectorAll('input')].some(({ value, offsetParent }) => value && offsetParent);
    if (!在写) this.关闭();
  }

  正忙(): boolean {
    return this.正在解析;
  }

  /** 关上了也接着存：再打开这一餐，还要用这一个。 */
  正在保存(): boolean {
    return this.清单.正在保存;
  }

  显示手动输入(): void {
    this.手动.显示();
  }

  聚焦已记录(): void {
    const 给谁 = this.已记区.hidden ? this.已记区.closest('dialog') : this.已记区;
    给谁?.focus({ preventScroll: true });
  }

  借用确认界面(): 确认界面 {
    return this.清单.借用确认界面();
  }

  async 识别照片(照片们: File[], 这一次: 一次拍照): Promise<一批照片的结果> {
    // 先问：不同意不是哪一张照片的失败，相机要直接收起。
    if (!this.环境.练习) await 确保AI同意('food');
    // Numbered after consent, so a refusal uses up no number. If photo 2 is sent while 1 is still
    // being read, 第几张 becomes 2 and the result of 1 is returned without touching the list.
    const 第几张 = ++这一次.第几张;
    这一次.照片 = 照片们[0];
    this.文字.输入.placeholder = 翻译固定文案('可补充文字(回车识别)');
    const 结果 = await this.忙着(翻译固定文案('正在识别餐照中的食物…'), () => this.识别.识别(照片们));
    if (第几张 !== 这一次.第几张) return 结果;
    const { 结果组, 食物数, 失败说明 } = 结果;
    this.清单.显示候选(
      结果组.flatMap(({ 食物组 }) => 食物组),
      'ai_photo',
      这一次,
    );
    // If some foods were found despite a failure, the closing full stop is cut off so the second
    // half of the sentence can follow.
    this.状态行.textContent =
      失败说明 && 食物数 > 0 ? 失败说明.replace(/[。.]$/, '') + 翻译固定文案('；已识别的食物请确认。') : 失败说明;
    return 结果;
  }

  private async 解析(文字: string): Promise<void> {
    const { 练习, 教学 } = this.环境;
    if (教学 && !((await 教学.操作前退场()) && this.文字.根.isConnected)) return;
    this.正在解析 = true;
    try {
      const 说明 = 翻译固定文案(练习 ? '正在展开这份练习餐…' : 'AI 正在解析饮食描述…');
      // In practice the prepared foods are used and the description is not sent for parsing.
      const 食物组 = await this.忙着(说明, async () => 练习?.文字食物() ?? 解析饮食描述(文字));
      const 数 = 食物组.length;
      this.状态行.textContent = 数 === 0 ? 翻译固定文案('没有找到食物，请换种描述。') : 认出几项(数);
      if (数 === 0 && this.已记区.hidden) this.问没吃();
      // 留着这句话，再按一下就是同样的食物又来一遍。
      if (数 > 0) this.文字.填入('');
      this.清单.显示候选(食物组, 'ai_parse');
    } catch (错误) {
      失败反馈();
      this.状态行.textContent = 取错误文字(错误, 翻译固定文案('处理失败，请稍后重试。'));
    }
    this.正在解析 = false;
  }

  /** 打开一餐来说“没吃”的人，不一定知道能长按相机。 */
  private 问没吃(): void {
    const 标没吃 = this.配置.标没吃();
    const onclick = () => {
      this.关闭();
      标没吃?.();
    };
    if (标没吃) this.状态行.append(' ', 创建胶囊(翻译固定文案('这顿没吃'), { onclick }));
  }

  private async 忙着<T>(说明: string, 做: () => Promise<T>): Promise<T> {
    // Controls come back only when the count returns to 0: with two overlapping jobs it goes 1, 2,
    // 1, 0, and the first to finish unlocks nothing.
    const 记下 = (几件: number) => {
      this.忙着的事 += 几件;
      this.手动.入口.disabled = this.忙着的事 > 0;
      this.文字.设置忙碌(this.忙着的事 > 0);
    };
    this.状态行.textContent = 说明;
    记下(1);
    try {
      return await 做();
    } finally {
      记下(-1);
    }
  }

  /** 被后来的赶过了，就等后来的画好。 */
  private 刷新(): Promise<void> {
    // The callback refers to the promise being created here. That works because 读一遍 calls it only
    // after its first await, when the assignment is done.
    const 这一次: Promise<void> = this.读一遍(() => this.最近的刷新 !== 这一次);
    this.最近的刷新 = 这一次;
    return 这一次;
  }

  private async 读一遍(过时了: () => boolean): Promise<void> {
    const { 日期, 练习, 宿主, 还是这个人 } = this.环境;
    if (!还是这个人()) return;
    // The current day is passed along so its photos can stand in when they cannot be read. A
    // failure is announced and thrown on, letting 存后刷新 keep the saved rows.
    const 这一天 = await 读取一天的餐(日期, 练习, this.这一天).catch((错误: unknown) => {
      说没读全(宿主.host);
      throw 错误;
    });
    // Returning the newest refresh makes this caller wait for it, so older data is not drawn over
    // newer data.
    if (过时了()) return this.最近的刷新;
    this.显示(这一天);
    this.配置.读到了(这一天);
    this.接住焦点();
  }

  /** 按过的按钮跟着它那一行收走了，画过这一帧焦点才掉：交给记下的几样；一样也没有了，就给整个面板。 */
  private 接住焦点(): void {
    requestAnimationFrame(() =>
      setTimeout(() => {
        // Focus on body means the focused element is gone; focus the person has placed elsewhere
        // is left alone.
        if (document.activeElement === document.body) this.聚焦已记录();
      }),
    );
  }
}
