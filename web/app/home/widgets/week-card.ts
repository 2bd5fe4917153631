import { 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 格式化日期, 翻译项目数量, 翻译项目词条 } from '../../../toolkit/texts';
import { 数完成 } from '../../protocol/check-in/day-complete';
import { 轻触反馈 } from '../../shell/native/haptics';

export type 首页周卡 = { 页面: HTMLElement; 日期按钮: HTMLElement[] };

const 卡片外观 = {
  display: 'grid',
  gap: '14px',
  padding: '16px',
  border: '1px solid var(--首页卡片边框)',
  borderRadius: '24px',
  background: 'var(--首页协议卡片)',
  boxShadow: 'var(--首页卡片阴影)',
};
const 头外观 = {
  display: 'grid',
  gap: '2px',
  width: '100%',
  padding: '0',
  border: '0',
  background: 'none',
  color: 'var(--首页标题)',
  font: 'inherit',
  textAlign: 'left',
};
const 小字 = { fontSize: '13px', color: 'var(--首页次要文字)' };
const 日外观 = {
  display: 'grid',
  gap: '6px',
  justifyItems: 'center',
  padding: '8px 0',
  borderRadius: '14px',
  fontSize: '12px',
  color: 'var(--首页次要文字)',
};
const 今日外观 = { background: 'var(--首页打卡背景)', color: 'var(--首页打卡文字)', fontWeight: '700' };
const 柱外观 = {
  width: '22px',
  height: '4px',
  borderRadius: '999px',
  background: 'linear-gradient(to right, var(--首页强调) var(--今日完成进度), var(--轨道颜色) var(--今日完成进度))',
};

function 今日状态({ 完成, 总数 }: { 完成: number; 总数: number }): string {
  if (总数 === 0) return 翻译项目词条('今天未安排');
  return 完成 === 总数 ? 翻译项目词条('今天很完美') : 翻译项目数量('未完成项目', 总数 - 完成);
}

function 创建一天(协议: 协议文档, 开始日期: string, 序号: number, 今天: boolean): HTMLElement {
  const { 完成, 总数 } = 数完成({ 协议, 日序号: 序号 });
  const 日期 = new Date(`${业务日期偏移(开始日期, 序号)}T00:00:00Z`);
  const 星期 = 格式化日期(日期, { weekday: 'short', timeZone: 'UTC' });
  const 一天 = 创建元素('div', {
    className: 'home-day',
    role: 'img',
    ariaLabel: `${星期}，${翻译项目词条('已完成进度')} ${完成}/${总数}`,
    ariaCurrent: 今天 ? 'date' : null,
    style: { ...日外观, ...(今天 ? 今日外观 : {}) },
    children: [星期, 创建元素('span', { style: 柱外观 }), `${完成}/${总数}`],
  });
  一天.style.setProperty('--今日完成进度', `${总数 === 0 ? 0 : (完成 / 总数) * 100}%`);
  return 一天;
}

function 创建空卡(打开回调?: (日序号: number) => void): 首页周卡 {
  const 按钮 = 创建元素('button', {
    type: 'button',
    className: 'home-week-open',
    disabled: !打开回调,
    style: { ...头外观, cursor: 打开回调 ? 'pointer' : 'default' },
    onclick: () => {
      轻触反馈();
      打开回调?.(0);
    },
    children: [
      创建元素('b', { children: 翻译项目词条('本周协议') }),
      创建元素('span', { style: 小字, children: 翻译项目词条('周计划为空') }),
    ],
  });
  const 页面 = 创建元素('section', {
    className: 'home-week',
    ariaLabel: 翻译项目词条('查看本周协议'),
    style: 卡片外观,
    children: 按钮,
  });
  return { 页面, 日期按钮: [] };
}

/** 这一周走到哪里；点它打开今天。日序号小于 0 是还没开始，大于 6 是已经过完。 */
export function 创建首页周卡(协议: 协议文档 | null, 日序号: number, 打开回调?: (日序号: number) => void): 首页周卡 {
  const 周 = 协议?.weeklyProtocol;
  if (!协议 || !周) return 创建空卡(打开回调);
  const 进行中 = 日序号 >= 0 && 日序号 < 7;
  const 没开始 = 日序号 < 0;
  const 标题 = 进行中 ? 翻译项目数量('本周第几天', 日序号 + 1) : 翻译项目词条(没开始 ? '本周即将开始' : '上组协议结束');
  const 说明 = 进行中 ? 今日状态(数完成({ 协议, 日序号 })) : 翻译项目词条(没开始 ? '点击查看协议' : '查看完成情况');
  const 日期按钮 = 周.days.map((_任务们, 序号) => 创建一天(协议, 周.startDate, 序号, 序号 === 日序号));
  const 打开 = () => {
    轻触反馈();
    打开回调?.(Math.min(6, Math.max(0, 日序号)));
  };
  const 页面 = 创建元素('section', {
    className: 'home-week',
    role: 'button',
    ariaLabel: 翻译项目词条('查看今天的协议'),
    style: { ...卡片外观, cursor: 打开回调 ? 'pointer' : 'default' },
    children: [
      创建元素('div', {
        className: 'home-week-open',
        style: 头外观,
        children: [创建元素('b', { children: `${标题} ›` }), 创建元素('span', { style: 小字, children: 说明 })],
      }),
      创建元素('div', {
        className: 'home-week-days',
        style: { display: 'grid', gridTemplateColumns: 'repeat(7, 1fr)', gap: '4px' },
        children: 日期按钮,
      }),
    ],
  });
  if (!打开回调) {
    页面.ariaDisabled = 'true';
    return { 页面, 日期按钮 };
  }
  页面.tabIndex = 0;
  页面.dataset.pressable = 'true';
  页面.onclick = 打开;
  页面.onkeydown = (事件) => {
    if (事件.key !== 'Enter' && 事件.key !== ' ') return;
    事件.preventDefault();
    打开();
  };
  return { 页面, 日期按钮 };
}
