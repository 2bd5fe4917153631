/*
 * Shows a booking form beside a log that records the form's events. The form is built from a list
 * of entries that pair a key with a control and, where needed, validators; a validator returns
 * null to accept a value or a message to refuse it. The city entry names the meeting way as a
 * dependency, because its validator demands a city only for a visit. Submitting waits a moment and
 * then shows the data in a modal.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 主要按钮, 普通按钮 } from '../../toolkit/buttons';
import { 复选框 } from '../../toolkit/form/checkbox';
import { 复选框组 } from '../../toolkit/form/checkbox-group';
import { 可搜索下拉框 } from '../../toolkit/form/combobox';
import { 可取消等待, type 选项 } from '../../toolkit/form/control';
import { type 日期范围, 日期范围框 } from '../../toolkit/form/date-range';
import { 表单, type 表单项配置 } from '../../toolkit/form/form';
import { 密码输入框, 数字输入框, 普通输入框, 自动伸缩文本框 } from '../../toolkit/form/inputs';
import { 多选下拉框 } from '../../toolkit/form/multi-select';
import { 单选框组 } from '../../toolkit/form/radio-group';
import { 普通下拉框 } from '../../toolkit/form/select';
import { 开关组件 } from '../../toolkit/form/switch';
import { 类型输入框 } from '../../toolkit/form/typed-input';
import { 日志组件 } from '../../toolkit/log-viewer';
import { 双语 } from '../../toolkit/texts/pair';
import { 慢一点 } from './base-section';
import { 显示提交数据 } from './form-section';
import { 创建横排, 创建竖排 } from './layout';

/**
 * Two concerns pass and a third is refused; the check and its message both read this number.
 */
const 最多困扰 = 2;
/**
 * These strings are the event names the form is listened to by, so they must match what it emits
 * exactly.
 */
const 表单事件们 = ['变化', '校验', '提交开始', '提交结束'];

/**
 * The labels are made anew on each call. Every row has three strings, so the empty defaults never
 * apply and only keep the types plain.
 */
const 城市们 = (): 选项[] =>
  [
    ['beijing', '北京', 'Beijing'],
    ['shanghai', '上海', 'Shanghai'],
    ['guangzhou', '广州', 'Guangzhou'],
    ['shenzhen', '深圳', 'Shenzhen'],
    ['chengdu', '成都', 'Chengdu'],
    ['hangzhou', '杭州', 'Hangzhou'],
    ['wuhan', '武汉', 'Wuhan'],
    ['xian', '西安', "Xi'an"],
  ].map(([值 = '', 中文 = '', 英文 = '']) => ({ 值, 文本: 双语(中文, 英文) }));

/** 像真的服务一样慢半拍，这样看得到“正在加载”，也试得出快速打字。 */
async function 查城市(文字: string, { 信号 }: { 信号: AbortSignal }): Promise<选项[]> {
  // Passing the signal on lets an aborted search end its wait before the 400 ms are over.
  await 可取消等待(400, 信号, () => 信号.reason);
  // Identifier and label are searched as one lower-case string: for `beijing北京` both "BEI" and "京"
  // match. Empty or blank input matches all eight cities, since every string includes the empty
  // one.
  return 城市们().filter(({ 值, 文本 }) => `${值}${文本}`.toLowerCase().includes(文字.trim().toLowerCase()));
}

/** 预约一次皮肤咨询：十三种控件各做自己最擅长的事。 */
const 预约项们 = (): 表单项配置[] => [
  {
    键: 'name',
    标签: 双语('称呼', 'Name'),
    必填: true,
    组件: new 普通输入框({ 占位符: 双语('怎么称呼你', 'What should we call you?') }),
  },
  {
    键: 'age',
    标签: 双语('年龄', 'Age'),
    帮助文本: 双语('18 到 99 岁', '18 to 99'),
    组件: new 数字输入框({ 最小值: '18', 最大值: '99', 步长: '1' }),
    变化时校验: true,
    校验防抖毫秒: 300,
    校验器们: [
      async (值) =>
        typeof 值 === 'number' && 值 >= 18 && 值 <= 99 ? null : 双语('请填 18 到 99', 'Enter an age from 18 to 99'),
    ],
  },
  {
    键: 'way',
    标签: 双语('方式', 'How'),
    组件: new 单选框组({
      选项列表: ['video', 'visit'],
      选项翻译: { video: 双语('视频', 'Video call'), visit: 双语('到店', 'In person') },
      值: 'video',
      方向: '横',
    }),
  },
  {
    键: 'city',
    标签: 双语('城市', 'City'),
    额外提示: 双语(
      '到店才需要。换一种方式，这一项会重新检查。',
      'Only for a visit. Changing how you meet checks this again.',
    ),
    依赖字段: ['way'],
    组件: new 可搜索下拉框({ 加载选项命令: 查城市, 占位符: 双语('打字查找', 'Type to search') }),
    校验器们: [
      async (值, { way }) =>
        way === 'visit' && 值 === '' ? 双语('到店请选择城市', 'Choose a city for a visit') : null,
    ],
  },
  {
    键: 'days',
    标签: 双语('哪几天有空', 'Free between'),
    组件: new 日期范围框(),
    校验器们: [
      async (值) => {
        // Compares only when both ends are filled, so an open range passes. So does a range of a
        // single day, because only an end before the start fails.
        const [开始, 结束] = 值 as 日期范围;
        return 开始 && 结束 && 结束 < 开始 ? 双语('结束日期早于开始日期', 'The end is before the start') : null;
      },
    ],
  },
  { 键: 'time', 标签: 双语('几点', 'Time'), 组件: new 类型输入框('time', { 值: '20:00' }) },
  {
    键: 'skin',
    标签: 双语('肤质', 'Skin type'),
    必填: true,
    组件: new 普通下拉框({
      占位符: 双语('请选择', 'Choose one'),
      选项列表: [
        { 值: 'dry', 文本: 双语('干性', 'Dry') },
        { 值: 'oily', 文本: 双语('油性', 'Oily') },
        { 值: 'mixed', 文本: 双语('混合性', 'Combination') },
        { 值: 'sensitive', 文本: 双语('敏感性', 'Sensitive') },
      ],
    }),
  },
  {
    键: 'products',
    标签: 双语('在用的产品', 'Products in use'),
    组件: new 多选下拉框({
      选项列表: [
        { 值: 'cleanser', 文本: 双语('洁面', 'Cleanser') },
        { 值: 'toner', 文本: 双语('化妆水', 'Toner') },
        { 值: 'serum', 文本: 双语('精华', 'Serum') },
        { 值: 'cream', 文本: 双语('面霜', 'Cream') },
        { 值: 'sunscreen', 文本: 双语('防晒', 'Sunscreen') },
        { 值: 'old', 文本: 双语('已停产', 'Discontinued'), 禁用: true },
      ],
    }),
  },
  {
    键: 'concerns',
    标签: 双语('困扰', 'Concerns'),
    变化时校验: true,
    组件: new 复选框组({
      选项列表: [双语('干燥', 'Dryness'), 双语('泛红', 'Redness'), 双语('痘痘', 'Spots'), 双语('暗沉', 'Dullness')],
    }),
    校验器们: [
      async (值) =>
        (值 as string[]).length > 最多困扰 ? 双语(`最多选 ${最多困扰} 项`, `Choose up to ${最多困扰}`) : null,
    ],
  },
  {
    键: 'code',
    标签: 双语('查询密码', 'Passcode'),
    帮助文本: 双语('至少 6 位，查看结果时用', 'At least 6 characters. You need it to read the result'),
    组件: new 密码输入框({ 自动完成: 'new-password' }),
    校验器们: [async (值) => (String(值).length < 6 ? 双语('至少 6 位', 'At least 6 characters') : null)],
  },
  {
    键: 'note',
    标签: 双语('想问什么', 'What would you like to ask?'),
    宽度: 2,
    组件: new 自动伸缩文本框({ 占位符: 双语('写多少都可以', 'Take all the room you need') }),
  },
  { 键: 'remind', 组件: new 开关组件({ 标签: 双语('提前一小时提醒我', 'Remind me an hour before') }) },
  {
    键: 'agree',
    组件: new 复选框({ 标签: 双语('同意把这些内容交给咨询师', 'Share this with the adviser') }),
    变化时校验: true,
    校验器们: [async (值) => (值 === true ? null : 双语('同意后才能预约', 'Needed before you can book'))],
  },
];

/** 表单的每个事件都当场记下来。 */
export class 完整表单演示 extends 组件基类 {
  /**
   * The entries contain live controls, so the list is built for each instance and not shared.
   */
  private readonly 预约表单 = new 表单({ 项列表: 预约项们() });
  private readonly 日志 = new 日志组件();

  static {
    组件基类.注册组件('tovk-full-form-demo', 完整表单演示);
  }

  protected override 当加载时(): void {
    // Listeners are attached before the form enters the page, so events from its first moments
    // there are logged too.
    for (const 类型 of 表单事件们) {
      this.预约表单.监听发出事件(类型, ({ detail }) => this.日志.添加日志(`${类型} ${JSON.stringify(detail)}`));
    }
    const 按钮们 = 创建横排([
      new 主要按钮({
        文本: 双语('预约', 'Book'),
        // The submit callback finishes only after the pause and the opening of the modal, and the
        // handler awaits the whole submit.
        点击处理函数: async () => {
          await this.预约表单.提交(async (数据) => {
            await 慢一点(1500);
            显示提交数据(数据);
          });
        },
      }),
      new 普通按钮({ 文本: 双语('重置', 'Reset'), 自动加载: false, 点击处理函数: () => this.预约表单.重置() }),
    ]);
    // The two columns share spare width 3 to 1. With 880 px left beside the gap, 200 px are spare:
    // the form gets 420 + 150 = 570 and the log 260 + 50 = 310. Below 680 px plus the gap the log
    // wraps under the form.
    this.shadow.append(
      创建元素('div', {
        style: { display: 'flex', flexWrap: 'wrap', gap: 'var(--间距-5)' },
        children: [
          创建元素('div', {
            style: { flex: '3 1 420px', minWidth: '0' },
            children: 创建竖排([this.预约表单, 按钮们]),
          }),
          创建元素('div', {
            style: {
              flex: '1 1 260px',
              minWidth: '0',
              height: '420px',
              borderRadius: 'var(--圆角-中)',
              background: 'var(--次要背景颜色)',
              fontSize: 'var(--字号-小)',
            },
            children: this.日志,
          }),
        ],
      }),
    );
  }
}
