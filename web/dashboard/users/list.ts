/*
 * Shows the searchable, sortable list of users with their usage figures and a button that reveals
 * a phone number. A change of region, sorting or search calls 打开, which fixes the conditions and
 * loads page 1; the pager then moves through pages under those same conditions. The sort control
 * holds its own field and direction and only tells the page to reload. Phone numbers are masked in
 * the list and fetched one at a time on request.
 */
import { 创建元素 } from '../../toolkit/base';
import { 手机号契约, 用户列表契约, 用户排序字段, type 用户行 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import { 两行, 创建待定提示, 创建数据表, 创建横向滚动表, 创建面板, 靠右 } from '../kit/blocks';
import {
  创建按钮,
  创建搜索框,
  创建用户分页条,
  创建选择框,
  创建链接按钮,
  type 动作,
  块,
  字,
  换选项,
  每页条数,
} from '../kit/controls';
import { 完整时间, 秒数时长文案, 请求区间, 错误文案 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载, type 读取日期 } from '../kit/view';
import { 按表取名, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';

type 排序字段 = (typeof 用户排序字段.options)[number];

const 排序字段文案 = 按表取名({
  lastActive: ['最近活跃', 'Last active'],
  createdAt: ['注册时间', 'Signed up'],
  openCount: ['打开次数', 'Opens'],
  appSeconds: ['使用时长', 'Usage time'],
  completeDietDays: ['三餐齐全', 'Days with all meals'],
  completedTasks: ['协议完成', 'Tasks done'],
  voiceSeconds: ['语音时长', 'Voice time'],
  chatCount: ['聊天次数', 'Chats'],
  assetCount: ['新增装备', 'Products added'],
});
const 地区来源名称 = (来源: string) => ({ store: '应用商店', timeZone: '时区' })[来源] ?? 来源;

export class 用户排序控件 {
  readonly 字段选择: HTMLSelectElement;
  readonly 方向按钮: HTMLButtonElement;
  private 当前方向: 'asc' | 'desc' = 'desc';

  constructor(重新加载: 动作) {
    // The direction is stored before reloading, because the reload reads it through 方向.
    const 改方向 = (方向: 'asc' | 'desc') => {
      this.当前方向 = 方向;
      this.更新方向按钮();
      return 重新加载();
    };
    const 选项们 = 用户排序字段.options.map((值) => ({ 值, 名称: 排序字段文案(值) }));
    // Choosing another field always goes back to descending, even if the previous field was sorted
    // ascending.
    this.字段选择 = 创建选择框(翻译固定文案('排序方式'), 选项们, () => 改方向('desc'));
    // Created without text; 更新方向按钮 at the end of the constructor fills in text and label from the
    // starting direction.
    this.方向按钮 = 创建按钮('', () => 改方向(this.当前方向 === 'asc' ? 'desc' : 'asc'));
    this.方向按钮.lang = 'zh-CN';
    this.更新方向按钮();
  }

  /**
   * Parsing turns the select's plain string into a known field and throws on any other value. As
   * arrow properties, both getters keep their this when passed around.
   */
  字段 = (): 排序字段 => 用户排序字段.parse(this.字段选择.value);
  方向 = () => this.当前方向;

  private 更新方向按钮(): void {
    // The button shows the direction in force, while its label also says what a click will do.
    const [现在, 另一个] = this.当前方向 === 'asc' ? ['升序', '降序'] : ['降序', '升序'];
    this.方向按钮.textContent = 现在;
    this.方向按钮.ariaLabel = `当前${现在}，点击切换为${另一个}`;
  }
}

/** 每看一次都去问服务，它才记得下这一次。 */
export function 手机号查看按钮(用户id: string, 脱敏的: string): HTMLElement {
  const 号码 = 字('', 脱敏的 || '—');
  let 看着 = false;
  // Keeps the flag, the number and the button text in step. It refers to 按钮 before that is
  // declared, which works because it is called only from the click handler.
  const 显示 = (文字: string, 是全号: boolean) => {
    看着 = 是全号;
    号码.textContent = 文字;
    按钮.textContent = 是全号 ? 双语('收起', 'Hide') : 双语('查看', 'Show');
  };
  const 按钮 = 创建链接按钮(双语('查看', 'Show'), async () => {
    // Hiding needs no request, and the full number is not kept, so showing it again asks the
    // server again.
    if (看着) return 显示(脱敏的 || '—', false);
    // Prevents a second click from sending another request while this one is running.
    按钮.disabled = true;
    try {
      // A user without a number still counts as shown, so the button then offers to hide that
      // message.
      显示((await 后台调用(手机号契约, { 用户id })).手机号 ?? 双语('无手机号', 'No phone number'), true);
    } catch (错误) {
      // The error text takes the number's place with the flag off, so the next click tries again.
      显示(错误文案(错误), false);
    } finally {
      按钮.disabled = false;
    }
  });
  return 字('ds-sub', 号码, ' ', 按钮);
}

/**
 * Untracked users get "未上报" in place of a number, because 0 would claim they never used the app; a
 * voice time of null is treated alike. The last-active time appears under the name only while
 * sorting by it. Users without a nickname are listed by the first 8 characters of their ID.
 */
export function 用户使用表({ users }: { users: 用户行[] }, 排序: 排序字段, 打开用户: (用户: 用户行) => unknown) {
  const 数字列们 = ['打开次数', '使用时长', '三餐齐全', '协议完成', '语音', '聊天', '新增 / 持有装备'].map(靠右);
  const 表 = 创建数据表(
    ['用户', '地区', '建档', ...数字列们, '设备'],
    users.map((他) => [
      [
        创建链接按钮(他.nickname || 他.id.slice(0, 8), () => 打开用户(他)),
        手机号查看按钮(他.id, 他.phone),
        排序 === 'lastActive' && 字('ds-sub', 他.lastActiveAt ? 完整时间(他.lastActiveAt) : '尚无记录'),
      ],
      创建元素('div', {
        title: 地区来源名称(他.regionSource),
        children: 两行(他.regionLabel, `来源：${地区来源名称(他.regionSource)}`),
      }),
      他.hasOnboarded ? '已完成' : '未完成',
      他.appTracked ? 他.openCount : '未上报',
      他.appTracked ? 秒数时长文案(他.appSeconds) : '未上报',
      `${他.completeDietDays} / ${他.dietDays} 天`,
      `${他.completedTasks} / ${他.taskCount}`,
      他.voiceSeconds === null ? '未上报' : 秒数时长文案(他.voiceSeconds),
      他.chatCount,
      `${他.assetCount} / ${他.assetTotal}`,
      他.brands.join('、') || '未上报',
    ]),
  );
  表.lang = 'zh-CN';
  表.ariaLabel = 翻译固定文案('用户使用情况');
  // An empty result keeps the table headings and adds the placeholder below them.
  return 创建面板(创建横向滚动表(表), users.length === 0 && 创建待定提示(翻译固定文案('没有匹配的用户。')));
}

export class 用户列表页 implements 后台嵌入视图 {
  readonly 根元素 = 块('ds-stack');
  private readonly 加载 = new 最新加载();
  private readonly 全部地区 = { 值: '', 名称: 双语('全部地区', 'All regions') };
  /**
   * Field order matters from here on: 全部地区 must exist before this select, and 筛选区 has to follow
   * the controls it contains.
   */
  private readonly 地区筛选 = 创建选择框(双语('地区', 'Region'), [this.全部地区], () => this.打开());
  private readonly 排序控件 = new 用户排序控件(() => this.打开());
  private readonly 搜索输入 = 创建搜索框(翻译固定文案('昵称、用户 ID、手机号'), 翻译固定文案('搜索用户'), () =>
    this.打开(),
  );
  /** 放在日期栏的插槽里。 */
  readonly 筛选区 = 块('ds-row', this.地区筛选, this.排序控件.字段选择, this.排序控件.方向按钮, this.搜索输入);
  private readonly 读取日期: 读取日期;
  private readonly 打开用户: (用户: 用户行) => unknown;

  constructor(读取日期: 读取日期, 打开用户: (用户: 用户行) => unknown) {
    this.读取日期 = 读取日期;
    this.打开用户 = 打开用户;
    this.地区筛选.lang = 'zh-CN';
  }

  打开(): Promise<void> {
    // Taken once per opening. Text typed into the search box but not yet submitted therefore does
    // not leak into the next page of the current result.
    const 条件 = {
      ...请求区间(this.读取日期()),
      sortBy: this.排序控件.字段(),
      sortOrder: this.排序控件.方向(),
      search: this.搜索输入.value.trim(),
      region: this.地区筛选.value,
      size: 每页条数,
    };
    // Passed to the pager as its own callback, so each page turn repeats the request with only the
    // page number changed.
    const 翻到 = (page: number): Promise<void> =>
      this.加载.填入(
        this.根元素,
        (信号) => 后台调用(用户列表契约, { ...条件, page }, 信号),
        (回答) => {
          // Regions come with the answer, so the filter's options are refreshed on each load, with
          // "all regions" kept first.
          换选项(this.地区筛选, [this.全部地区, ...回答.regions.map((值) => ({ 值, 名称: 值 }))]);
          return [
            用户使用表(回答, 条件.sortBy, this.打开用户),
            创建用户分页条({ 总数: 回答.total, 行们: 回答.users, 页码: page }, 翻到),
          ];
        },
      );
    return 翻到(1);
  }

  销毁(): void {
    this.加载.取消();
  }
}
