/*
 * Builds the period card and its editing sheet. The card shows regularity, last start and a rough
 * phase estimated from records and profile. Saving collects the controls into a plain 周期表单, checks
 * it, writes the start date to the period records, then merges the answers into the profile and
 * reloads the page. The records come before the profile, so a failed date write stops the save
 * before the profile is touched.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts/pair';
import { 带上记号 } from '../../questions/skin/answer-box';
import { 写下上次生理期, type 生理期记录 } from '../../shell/data/periods';
import { 改写用户档案, 旧回答让路, type 档案字段, type 用户档案 } from '../../shell/data/profiles';
import { 取经期规律选项 } from '../../shell/kit/checklist';
import { 创建列表行, 创建卡片 } from '../../shell/kit/controls';
import { 包装日期输入 } from '../../shell/kit/date-input';
import { 创建数字框 } from '../../shell/kit/number-input';
import { 打开表单底部弹层 } from '../../shell/kit/sheets/form-sheet';
import { 估算周期阶段, type 周期阶段 } from '../../shell/profile/cycle-phase';
import { 写日期, 问清上次生理期 } from '../../shell/profile/last-period';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { type 个人页面, 创建卡头, 创建字段, 创建小按钮, 小字 } from './kit';
import { 不记周期, 写成周期资料, type 周期表单, 改进周期资料, 检查周期表单 } from './rules';
import { 翻译固定文案, 翻译已登记原文 } from './texts';

type 选项 = { 值: string; 文字: string };
const 一项 = (值: string, 中文: string, 英文: string): 选项 => ({ 值, 文字: 双语(中文, 英文) });
/**
 * Opting out is one more choice in the regularity list, not a separate switch.
 */
const 规律们 = () => [...取经期规律选项(), 一项('opt_out', '不记录生理期', 'Don’t track my period')];
const 程度们 = () => [
  一项('none', '没有', 'None'),
  一项('mild', '轻微', 'Mild'),
  一项('moderate', '明显', 'Noticeable'),
  一项('severe', '严重', 'Severe'),
];
const 帮助们 = () => [
  一项('skincare', '调整护肤', 'Adjusting skincare'),
  一项('diet', '饮食建议', 'Food tips'),
  一项('rest', '运动与休息', 'Exercise and rest'),
  一项('mood', '情绪陪伴', 'Emotional support'),
];
/**
 * Leaves out only unknown, so a phase added to 周期阶段 without a name here fails to compile.
 */
const 阶段名: Record<Exclude<周期阶段, 'unknown'>, [string, string]> = {
  menstrual: ['经期', 'Period'],
  follicular: ['卵泡期', 'Follicular phase'],
  ovulation: ['排卵期', 'Ovulation'],
  luteal: ['黄体期', 'Luteal phase'],
};

function 创建下拉(各项: 选项[], 当前?: string | null): HTMLSelectElement {
  // When 当前 is missing or matches nothing, the browser selects this first option, and the value
  // read on saving is unknown.
  const 全部 = [一项('unknown', '请选择', 'Select'), ...各项];
  return 创建元素('select', {
    className: 'profile-input',
    children: 全部.map(({ 值, 文字 }) => 创建元素('option', { value: 值, selected: 值 === 当前, children: 文字 })),
  });
}

function 创建勾选(文字: string, value: string, checked: boolean) {
  const 方框 = 创建元素('input', { type: 'checkbox', value, checked });
  return { 方框, 元素: 创建元素('label', { className: 'profile-check', children: [方框, 文字] }) };
}

function 编辑周期(页: 个人页面, 档案: 用户档案, 记录们: readonly 生理期记录[]): void {
  const 原来 = 档案.menstrual;
  const 规律性 = 创建下拉(规律们(), 原来?.cycleRegularity);
  const 日期标签 = 双语('上次生理期第一天', 'First day of your last period');
  const 日期 = 创建元素('input', {
    type: 'date',
    ariaLabel: 日期标签,
    max: 取用户业务日期(),
    value: 记录们[0]?.startDate ?? '',
  });
  const 天数 = (标签: string, 值: number) => {
    const { 输入, 取值 } = 创建数字框('天', 值, { className: 'profile-input', ariaLabel: 标签, inputMode: 'numeric' });
    return { 取值, 字段: 创建字段(标签, 输入) };
  };
  // With nothing stored the form starts at 5 period days and a 28 day cycle.
  const 经期 = 天数(双语('经期天数', 'Period length (days)'), 原来?.averagePeriodDuration ?? 5);
  const 周期 = 天数(双语('周期天数', 'Cycle length (days)'), 原来?.averageCycleLength ?? 28);
  const [痛经, 情绪, 长痘] = [
    创建下拉(程度们(), 原来?.dysmenorrheaLevel),
    创建下拉(程度们(), 原来?.moodFluctuationLevel),
    创建下拉(程度们(), 原来?.periodAcneLevel),
  ];
  const 帮助 = 帮助们().map(({ 值, 文字 }) => 创建勾选(文字, 值, 原来?.helpPreferences.includes(值) ?? false));
  const 跳过 = 创建勾选(双语('跳过下面的细节', 'Skip the details below'), '', false);
  const 细节 = 块('profile-form', [
    创建字段(双语('痛经', 'Cramps'), 痛经),
    创建字段(双语('情绪波动', 'Mood swings'), 情绪),
    创建字段(双语('经期长痘', 'Period breakouts'), 长痘),
    小字(双语('那几天，希望 Mirvo 帮你', 'On those days, Mirvo could help with')),
    块(
      'profile-pair',
      帮助.map(({ 元素 }) => 元素),
    ),
  ]);
  const 要记的 = 块('profile-form', [
    创建字段(日期标签, 包装日期输入(日期)),
    块('profile-pair', [经期.字段, 周期.字段]),
    跳过.元素,
    细节,
  ]);
  const 主体 = 块('profile-form', [创建字段(双语('周期规律吗', 'How regular is your cycle?'), 规律性), 要记的]);
  // Only visibility changes. Hidden controls keep their values and are still read on saving, so
  // the form also carries 规律性 and 跳过细节.
  const 显隐 = () => {
    要记的.hidden = 不记周期(规律性.value);
    周期.字段.hidden = 规律性.value !== 'regular';
    细节.hidden = 跳过.方框.checked;
  };
  // Change events bubble, so one handler on the body covers the selects and the checkbox.
  主体.onchange = 显隐;
  显隐();

  const 保存 = async () => {
    const 表单: 周期表单 = {
      规律性: 规律性.value,
      开始日期: 日期.value,
      经期天数: 经期.取值(),
      周期天数: 周期.取值(),
      跳过细节: 跳过.方框.checked,
      程度: { dysmenorrheaLevel: 痛经.value, moodFluctuationLevel: 情绪.value, periodAcneLevel: 长痘.value },
      帮助: 帮助.filter(({ 方框 }) => 方框.checked).map(({ 方框 }) => 方框.value),
    };
    // 在别的时区记的那天，没动过就不用查。
    const 今天 = 表单.开始日期 === 记录们[0]?.startDate ? 表单.开始日期 : 取用户业务日期();
    // With a record dated 2025-06-11 on a user day of 2025-06-10, the untouched date is checked
    // against itself; a newly picked one is checked against the 10th.
    const 问题 = 检查周期表单(表单, 今天);
    if (问题) throw new Error(翻译固定文案(问题));
    // Taken before the first await, so both writes go through the same user.
    const 我 = 认定用户();
    // Opting out skips the question and leaves the period records alone.
    const 改动 = 不记周期(表单.规律性) ? null : await 问清上次生理期(页.根, 表单.开始日期, 记录们);
    if (改动) {
      await 写下上次生理期(改动, 我.安静取得);
      旧回答让路(档案._id, { 经期: true });
    }
    const 新的 = 写成周期资料(表单);
    // Called with the profile current at the write. 改进周期资料 gets the new answers, the values the
    // form opened with and the current ones, so a change made elsewhere can be told from one made
    // here.
    const 改 = (现在的: 用户档案 | null): 档案字段 => ({
      menstrual: 改进周期资料(新的, 原来, 现在的?.menstrual),
      ...带上记号(现在的, { menstrual: true }),
    });
    await 改写用户档案(档案._id, 改, { 问: 我.安静取得 });
    await 页.重载();
  };
  打开表单底部弹层(页.根, 翻译固定文案('生理期'), '', 主体, 保存);
}

export function 创建周期卡(页: 个人页面, 档案: 用户档案, 记录们: readonly 生理期记录[]): HTMLElement {
  const [上一次] = 记录们;
  const { menstrual: 资料 } = 档案;
  const 规律 = 规律们().find(({ 值 }) => 值 === 资料?.cycleRegularity);
  // Needs a known regularity, no opt-out and at least one record; this also lets the row below
  // read 上一次.startDate.
  const 在记 = 规律 !== undefined && !不记周期(规律.值) && 上一次 !== undefined;
  // Runs even with nothing recorded; the result is shown only when 在记 holds and the phase is
  // known.
  const { 阶段, 说明 } = 估算周期阶段({
    日期: 取用户业务日期(),
    最近开始日期: 上一次?.startDate,
    平均经期天数: 资料?.averagePeriodDuration,
    平均周期天数: 资料?.averageCycleLength,
    规律性: 规律?.值,
  });
  const 动作 = 规律 ? 双语('修改', 'Edit') : 双语('设置', 'Set up');
  return 创建卡片([
    创建卡头(
      翻译固定文案('生理期'),
      创建小按钮(动作, () => 编辑周期(页, 档案, 记录们), 双语(`${动作}生理期`, `${动作} period`)),
    ),
    小字(规律?.文字 ?? 双语('记下周期，排计划时会参考。', 'Add your cycle and your plan can keep it in mind.')),
    在记 && 创建列表行({ 标题: 双语('上次开始', 'Last started'), 结尾: 写日期(上一次.startDate) }),
    在记 &&
      阶段 !== 'unknown' &&
      创建列表行({
        标题: 双语('现在大约是', 'Roughly now'),
        说明: 翻译已登记原文(说明) + 双语('不能用来避孕。', ' Not for contraception.'),
        结尾: 双语(...阶段名[阶段]),
      }),
  ]);
}
