/*
 * Lists the call and memory screens for the screen walk. 通话 prepares consent and, if named, a
 * scenario on the site; 说一句 connects and speaks one sentence; the memory screens start from 记忆书
 * and override what differs.
 */
import { 同意AI } from '../chat/steps.ts';
import { 下午 } from '../helpers.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 在通话里说, 拖到上面, 拨号, 接通, 星球 } from './steps.ts';

const 通话 = (等到: string, 步骤: (场: 现场) => Promise<unknown>, 场景?: string) =>
  ({
    ...{ 种子: 'mid-plan', 等到, 步骤 },
    async 准备({ 站点, 令牌 }) {
      await 同意AI(站点, 令牌);
      if (场景) await 站点.控制('scenarios', { scenario: 场景 });
    },
  }) satisfies 画面状态;

/**
 * Returns the step and does not run it; the call begins when the walk reaches that screen.
 */
const 说一句 = (中文: string, 英文: string) => async (场: 现场) => {
  await 接通(场.页);
  await 在通话里说(场.站点, 场.说(中文, 英文));
};

const 记忆书 = { 种子: 'three-months', 地址: '/#memory-book' } as const;

export const 画面们 = {
  undo: 通话('.action-undo', 说一句('我中午吃了一碗米饭', 'I had a bowl of rice for lunch')),
  confirm: { ...通话('.action-confirm', 说一句('删掉今天的午餐', 'Delete today’s lunch')), 时刻: 下午 },
  urgent: 通话('.call-urgent:not(:empty)', 说一句('我喘不上气，脸也肿了', 'I can’t breathe and my face is swelling')),
  refused: {
    ...通话('.call-button[data-kind="dial"]:enabled', ({ 页 }) => 拨号(页), 'call-microphone'),
    手机: { 许可们: { 通知: 'granted', 定位: 'denied', 健康: 'denied', 跟踪: 'denied', 麦克风: 'denied' } },
  },
  universe: { ...记忆书, 等到: '.memory-planet' },
  planet: { ...记忆书, 种子: 'mid-plan', 等到: '.memory-dialog', 步骤: ({ 页 }) => 星球(页).first().click() },
  dragging: {
    ...{ ...记忆书, 等到: '.memory-delete-zone[data-over]' },
    // One memory is removed first and another is then dragged without letting go, so the zone
    // stays marked as hovered.
    async 步骤({ 页, 按 }) {
      await 按('缩小', 'Zoom out');
      await 星球(页).first().press('Delete');
      await 拖到上面(页, '');
    },
  },
  thoughts: { ...记忆书, 等到: '.memory-thought', 步骤: ({ 按 }) => 按('思绪', 'Thoughts') },
  add: { ...记忆书, 种子: 'mid-plan', 等到: '.memory-dialog', 步骤: ({ 按 }) => 按('添加记忆', 'Add a memory') },
} satisfies 画面表;
