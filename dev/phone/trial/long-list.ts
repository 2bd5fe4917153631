/*
 * Draws one main element whose buttons open pages through the page context, except the flow, which
 * starts on this page's own shadow root.
 */
import type { 建页面 } from '../../../web/app/shell/frame/page-element';
import { 创建元素 } from '../../../web/toolkit/base';
import { 开始试验流程 } from './flow';
import { 块, 按钮, 试验页 } from './kit';

/**
 * The top inset is added to the padding, so the heading starts below the notch.
 */
const 列表外观 = { display: 'grid', gap: '12px', padding: 'calc(24px + var(--安全区顶部)) 24px 24px' };

/** 别的试验页面的入口，下面是够滚很久的两百行。 */
export const 长列表: 建页面 = (上下文) =>
  new 试验页((根) =>
    创建元素('main', {
      style: 列表外观,
      children: [
        创建元素('h1', { style: { margin: '0' }, children: '长列表' }),
        按钮('步骤、详情和弹层', () => 上下文.打开('journey'), '主'),
        按钮('不肯离开的页面', () => 上下文.打开('gear')),
        按钮('带子任务的流程', () => 开始试验流程(根)),
        按钮('部件和声音', () => 上下文.打开('cabinet')),
        块('卡', '滚到下面，点任何一行打开计划，再退回来。'),
        Array.from({ length: 200 }, (_, 行) => 按钮(`第 ${行 + 1} 行`, () => 上下文.打开('protocol'))),
      ],
    }),
  );
