/*
 * Shows a diary of the recent days as a dialog, one day per page, with text on the left and a
 * sticker on the right. 打开 resets the state and draws at once; 重绘 starts reading whatever day is
 * still lacking, and 读一天 calls 重绘 again when its data arrives. 各天 is what links the two: no entry
 * means not requested, null means on its way. Swipes and buttons both go through 翻, which guards
 * the range.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语, 是英文, 格式化日期 } from '../../../toolkit/texts/pair';
import { 读取饮食记录 } from '../../shell/data/diet-records';
import { 没吃的餐, 读取如实记录标记 } from '../../shell/data/honest-marks';
import { 填绒豆名字 } from '../../shell/data/mascot-name';
import { 读取餐照记录 } from '../../shell/data/meal-photos';
import { 读取最近护肤计划 } from '../../shell/data/plans';
import { 创建图标按钮 } from '../../shell/kit/controls';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 带减弱动效的动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户 } from '../../shell/session/current-user';
import { 打过卡 } from '../pet/rules';
import { 今日喝水总量, 取宠物状态, 喝水目标, 宠物业务日 } from '../pet/state';
import { 翻译固定文案 } from '../texts';
import { type 一天的事, 写日记, 看护肤, 看来过 } from './entry';

const 翻页距离 = 40;
/** 每天都重做，七天也就这么多份。 */
const 几份计划 = 7;

/** 晚上十点，睡前护肤的提醒也响过了；零点到三点还是同一天。 */
const 夜深了 = (时 = new Date().getHours()): boolean => 时 >= 22 || 时 < 3;
const 贴纸们 = {
  今天: { 图: '记笔记', 字: ['今天还在写', 'Still writing today'] },
  做到: { 图: '捧星', 字: ['闪闪发光的一天', 'A shining day'] },
  平常: { 图: '坐着', 字: ['在小窝等你', 'Waiting in the nest'] },
} as const;

/** 菜名分量大的在前；没读到、只拍了照的就没有。 */
type 一天 = Pick<一天的事, '菜们' | '来过' | '护肤'> & { 有一顿没吃: boolean };

/** 绒豆写的最近七天，一天一页。 */
export class 小窝日记 {
  private readonly 根: ShadowRoot;
  private 开着 = false;
  /** 0 是今天，1 是昨天。 */
  private 往前几天 = 0;
  /** 每次打开重新读；null 是还在读。 */
  private 各天 = new Map<string, 一天 | null>();
  private 计划们: ReturnType<typeof 读取最近护肤计划> | undefined;
  private 标记: ReturnType<typeof 读取如实记录标记> | undefined;
  private 按下: { x: number; 在遮罩上: boolean } | null = null;
  private readonly 左页 = 创建元素('div', { className: '日记左页', ariaLive: 'polite', tabIndex: 0 });
  private readonly 右页 = 创建元素('div', { className: '日记右页' });
  private readonly 本体 = 创建元素('div', { className: '日记本体', children: [this.左页, this.右页] });
  private readonly 点点 = 创建元素('div', { className: '日记点点' });
  private readonly 前一天 = 创建图标按钮('chevron-left', 翻译项目词条('前一天'), { onclick: () => this.翻(1) });
  private readonly 后一天 = 创建图标按钮('chevron-right', 翻译项目词条('后一天'), { onclick: () => this.翻(-1) });
  readonly 元素 = 创建元素('div', {
    className: '日记遮罩',
    role: 'dialog',
    children: [
      this.本体,
      创建元素('p', {
        className: '日记提示',
        children: 双语('左右滑动，翻看这七天', 'Swipe to read the last seven days'),
      }),
      创建元素('div', { className: '日记翻页', children: [this.前一天, this.点点, this.后一天] }),
      创建图标按钮('close', 翻译固定文案('关闭'), { className: '日记关', onclick: () => this.关闭() }),
    ],
  });

  constructor(根: ShadowRoot) {
    this.根 = 根;
    let 该关 = false;
    this.元素.onpointerdown = ({ clientX, target }) => {
      this.按下 = { x: clientX, 在遮罩上: target === this.元素 };
    };
    this.元素.onpointerup = ({ clientX }) => {
      const 滑了 = clientX - (this.按下?.x ?? clientX);
      // A press counts as a tap on the backdrop only if it began there and moved less than 10px.
      // Movements from 10 to 39px neither close the diary nor turn the page.
      该关 = this.按下?.在遮罩上 === true && Math.abs(滑了) < 10;
      this.按下 = null;
      if (Math.abs(滑了) >= 翻页距离) this.翻(Math.sign(滑了));
    };
    // 等到 click 再关：不然这一下会落在屋里的家具上。
    this.元素.onclick = ({ target }) => {
      if (该关 && target === this.元素) this.关闭();
    };
  }

  是否打开(): boolean {
    return this.开着;
  }

  打开(): void {
    if (this.元素.isConnected) return;
    this.开着 = true;
    this.往前几天 = 0;
    // A fresh map, not a cleared one: a read left over from an earlier opening still holds the old
    // map and writes its result there.
    this.各天 = new Map();
    this.计划们 = this.标记 = undefined;
    this.元素.ariaLabel = 填绒豆名字(双语('{pet}的日记', '{pet}’s diary'));
    this.重绘();
    打开交互层(this.根, this.元素, this.本体, 'detail', () => this.关闭());
  }

  关闭(): void {
    if (!this.开着) return;
    // Cleared before the layer is closed, so if closing calls this method again, it returns at
    // once.
    this.开着 = false;
    关闭交互层(this.元素);
  }

  重绘(): void {
    if (!this.开着) return;
    const 日子们 = this.日子们();
    // The list runs from oldest to today: with seven days and 往前几天 at 2, this gives index 4. An
    // empty list gives 0, and the defaults below then show today with no plan.
    const 序 = Math.max(0, 日子们.length - 1 - this.往前几天);
    const { date = 宠物业务日(), status = '没计划' } = 日子们[序] ?? {};
    // Also reads the day before the one shown, so that turning back usually finds its text ready.
    // The has check stops the redraw after each read from requesting the same day again.
    for (const 天 of [date, 日子们[序 - 1]?.date]) if (天 && !this.各天.has(天)) void this.读一天(天);
    const 是今天 = date === 宠物业务日();
    // Noon local time keeps the calendar day right; a bare date string would be parsed as UTC and
    // could show the day before in western time zones.
    const 日期 = new Date(`${date}T12:00:00`);
    this.左页.replaceChildren(
      创建元素('span', { className: '日记日期', children: 格式化日期(日期, { month: 'short', day: 'numeric' }) }),
      创建元素('span', { className: '日记周几', children: 格式化日期(日期, { weekday: 'short' }) }),
      this.创建正文(date, status, 是今天),
    );
    const 那天 = this.各天.get(date);
    // Unknown facts do not count against the day: while it is still being read, a checked-in
    // status alone earns the better sticker.
    const 做到了 = 打过卡(status) && 那天?.护肤 !== '没做' && !那天?.有一顿没吃;
    const { 图, 字 } = 贴纸们[是今天 ? '今天' : 做到了 ? '做到' : '平常'];
    const 绒豆 = 创建元素('img', { src: 素材地址('绒豆', 图), alt: '', draggable: false });
    this.右页.replaceChildren(
      创建元素('div', { className: '日记贴纸', children: 创建元素('div', { className: '贴纸绒豆', children: 绒豆 }) }),
      创建元素('span', { className: '日记贴纸字', children: 双语(字[0], 字[1]) }),
    );
    this.点点.replaceChildren(...日子们.map((_, 它) => 创建元素('i', { className: 它 === 序 ? '点 亮' : '点' })));
    this.前一天.ariaDisabled = String(序 === 0);
    // These attributes only mark the buttons as disabled. A click still reaches 翻, which does its
    // own range check.
    this.后一天.ariaDisabled = String(this.往前几天 === 0);
  }

  private 日子们() {
    return 取宠物状态().打卡?.recent7 ?? [];
  }

  private 创建正文(日期: string, status: string, 是今天: boolean): HTMLElement {
    const 那天 = this.各天.get(日期);
    if (!那天) return 创建元素('div', { className: '日记正文' });
    const 水 = 是今天 && 取宠物状态().已载入 && { 水: { 毫升: 今日喝水总量(), 目标: 喝水目标 } };
    const 名字 = 获得当前用户()?.nickname?.trim() || 双语('你', 'my friend');
    const 过完了 = !是今天 || 夜深了();
    const 句子们 = 写日记({ ...那天, 日期, 是今天, 过完了, status, ...水 }, 名字, 是英文() ? '英' : '中');
    return 句子们.length > 0
      ? 创建元素('div', { className: '日记正文', children: 句子们.map((句) => 创建元素('p', { children: 句 })) })
      : 创建元素('div', { className: '日记空', children: 双语('这一页还空着', 'This page is still blank') });
  }

  private async 读一天(日期: string): Promise<void> {
    const { 各天 } = this;
    各天.set(日期, null);
    // Marks and plans cover all the days, so the first day read starts them and the others share
    // the same promises until the next 打开.
    this.标记 ??= 读取如实记录标记();
    this.计划们 ??= 读取最近护肤计划(几份计划);
    const 读计划 = this.计划们.catch(记下失败('小窝日记读取护肤计划失败'));
    const 读记录 = 读取饮食记录(日期).catch(记下失败('小窝日记读取饮食记录失败'));
    const [计划们 = [], 标记, 记录们] = await Promise.all([读计划, this.标记, 读记录]);
    // Sorts a copy, leaving the records that were read in their order; a dish without calories
    // counts as 0 and goes last.
    const 大的在前 = 记录们 && [...记录们].sort((甲, 乙) => (乙.calories ?? 0) - (甲.calories ?? 0));
    // Photos matter only when the records were read and are empty. Two photographed meals leave 菜们
    // undefined but make 来过 true, no photos give an empty list, and a failed photo read also
    // leaves 菜们 undefined, so the diary does not claim that nothing was eaten.
    const 只拍了几餐 = 记录们?.length === 0 ? (await 读取餐照记录(日期).catch(() => null))?.length : 0;
    各天.set(日期, {
      菜们: 只拍了几餐 === 0 ? 大的在前?.map(({ foodName }) => foodName) : undefined,
      来过: !!只拍了几餐 || 看来过(计划们, 标记, 日期, 取用户业务日期),
      护肤: 看护肤(计划们, 日期),
      有一顿没吃: 没吃的餐(标记, 日期, new Set(记录们?.map(({ meal }) => meal))).length > 0,
    });
    this.重绘();
  }

  /**
   * Positive numbers go into the past, so a swipe to the right passes 1 and the page slides in
   * from the left, along with the finger. With seven days, 往前几天 stays within 0 to 6.
   */
  private 翻(天数: number): void {
    const 到 = this.往前几天 + 天数;
    if (到 < 0 || 到 >= this.日子们().length) return;
    轻触反馈();
    this.往前几天 = 到;
    this.重绘();
    const 进来 = [
      { opacity: 0, transform: `translateX(${-10 * 天数}px)` },
      { opacity: 1, transform: 'none' },
    ];
    for (const 页 of [this.左页, this.右页]) void 带减弱动效的动画(页, 进来, 240);
  }
}
